#include "game/leave_to_menu.h"

#include "engine/audio.h"
#include "engine/frame.h"
#include "engine/instance.h"
#include "engine/rooms.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/hub_savers.h"
#include "game/location.h"
#include "game/pause.h"
#include "game/raid_result.h"
#include "player/local_player.h"
#include "platform/platform.h"
#include "ui/layers.h"

#include <utility>

namespace {

struct leaving_state { bool ask_difficulty = false, closing = false; };

leaving_state& state()
{
    static leaving_state s;
    return s;
}

void enter_menu()
{
    uiDefaultOnion().Clear();
    go_to_room(menu_room);
}

}

void exit_to_main_menu()
{
    if (is_in_hub()) {
        save_player_status();
        db_force_save("pre_raid");
    }
    stop_all_sounds();
    enter_menu();
}

void exit_to_main_menu_permadeath()
{
    db_file_delete("shared");
    enter_menu();
}

void game_end() { db_quit_with_flush(); }

void game_close()
{
    if (auto* result = dynamic_cast<exit_screen*>(first(kind_by_name("exit_screen"), who::asleep_too)))
        result->store();                           // the raid is over, only the button was not pressed
    else if (is_in_hub() && player_exists_local())
        save_hub_state();
    settings_set_write_to_disk(true);              // the page with the settings held them back
    db_quit_with_flush();
    // A change of rooms that was asked for in the same frame must not win.
    if (!std::exchange(state().closing, true))
        every_frame([] {
            if (platform_cloud_pending() == 0)
                end_game();
        });
}

void ask_difficulty_after_prologue() { state().ask_difficulty = true; }
bool take_difficulty_after_prologue() { return std::exchange(state().ask_difficulty, false); }
