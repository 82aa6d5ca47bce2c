#include "game/menu/leaving.h"

#include "core/clock.h"
#include "core/lifetime.h"
#include "dialogue/end_game.h"
#include "engine/audio/audio.h"
#include "engine/system/window.h"
#include "engine/world/frame.h"
#include "engine/world/instance.h"
#include "engine/world/rooms.h"
#include "foundation/difficulty.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/boot/boot.h"
#include "game/menu/main_menu.h"
#include "game/menu/pause.h"
#include "game/menu/quit_prompts.h"
#include "game/raid/raid_result.h"
#include "game/saves/hub_savers.h"
#include "game_ui/inventory/screen.h"
#include "platform/platform.h"
#include "player/input/key_bindings.h"
#include "player/item_arms.h"
#include "player/local_player.h"
#include "player/vitals.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/location.h"
#include "worldgen/raid_map.h"

#include <utility>

namespace {

constexpr double between_requests = 750;  // milliseconds; keys that are held repeat after 660 at most
run_state<double> last_request;           // when the player last asked to close the window
run_state<frame_function> kept_request;   // looks whether the map is ready; 0 for none
run_state<bool> closing;                  // all is saved, and the game ends once the cloud has it

void enter_menu()
{
    uiDefaultOnion().Clear();
    go_to_room(menu_room);
}

// False when the game can't be paused, as behind the choices at the end of the story.
bool pause_from_any_screen()
{
    if (game_is_paused())
        return true;
    if (player_local_state_is(player_state::inventory, player_state::pda, player_state::talk, player_state::craft)) {
        ui_inventory_close_all();
        uiDefaultOnion().Clear();
    }
    if (!uiDefaultOnion().HasInputReceiver())
        game_pause();
    return game_is_paused();
}

// While its map is being built, a raid can't be paused, so nobody can be asked yet. The request waits until the map is ready.
void close_when_map_is_ready()
{
    if (*kept_request)
        return;
    *kept_request = every_frame([] {
        if (raid_is_being_built())
            return;
        stop_every_frame(std::exchange(*kept_request, 0));
        game_close_by_hand();
    });
}

// Food that is being eaten goes back into the bag. Goods that were laid out to be bought
// go back to the trader, as they are no longer in his stock.
void put_away_what_is_in_hand()
{
    const player* const who = local_player();
    if (!who || !is_in_hub())
        return;
    player_stop_using_item(*who);
    if (ui_inventory_root())
        ui_inventory_close_all();
}

// False when the player has to be told first that something can't be saved.
bool save_pages_and_quit()
{
    // The pages of the difficulty and of the settings hold changes back until they are left, and may still be open.
    if (is_in_hub_or_in_raid() && game_is_paused())
        difficulty_sandbox_save();
    if (!db_may_leave())
        return false;
    // They aren't loaded yet early in the start.
    if (const database_record* settings = db_find("local settings"); settings && settings->loaded)
        settings_set_write_to_disk(true);
    db_quit_with_flush();
    return true;
}

}

void exit_to_main_menu()
{
    put_away_what_is_in_hand();
    if (is_in_hub()) {
        save_player_status();
        db_force_save("pre_raid");
    }
    if (!db_may_leave())
        return;
    stop_all_sounds();
    enter_menu();
}

void exit_to_main_menu_permadeath()
{
    db_file_delete("shared");
    enter_menu();
}

void game_end()
{
    put_away_what_is_in_hand();
    save_pages_and_quit();
}

void game_close_by_hand()
{
    if (raid_is_being_built())
        return close_when_map_is_ready();
    static const key question("leave hunt");
    const bool was_asked = uiLayerGetRoot(question) || quit_prompt_is_open();
    // The desktop repeats Alt+F4 while the keys are held. That is no answer.
    const double now = milliseconds(), before = std::exchange(*last_request, now);
    if (was_asked && now - before < between_requests)
        return;
    if (!is_in_raid() || was_asked || !pause_from_any_screen())
        return game_close();
    show_window();     // it may have been closed from the task bar
    keybind_cancel();  // otherwise the press that answers the question would be bound to an action
    uiGetData().set("leave_hunt_by", "menu.quit");
    open_screen("modal_leave_hunt.ui", "leave hunt");
}

void game_close()
{
    startup_given_up();
    put_away_what_is_in_hand();
    end_game_finish_credits();  // the story is over, so the raid and the wish count
    if (auto* result = dynamic_cast<exit_screen*>(first(kind_by_name("exit_screen"), who::asleep_too)))
        result->store();  // the raid is over, only the button was not pressed
    else if (is_in_hub() && player_exists_local())
        save_hub_state();
    if (!save_pages_and_quit())
        return;
    *closing = true;
    // A change of rooms that was asked for in the same frame must not win.
    every_frame([] {
        if (platform_cloud_pending() == 0)
            end_game();
    });
}

bool game_is_closing() { return *closing; }
