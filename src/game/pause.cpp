/*
 * Pauses by putting the room to sleep and creating the menu over it; that the menu exists is
 * itself the paused state, with no flag beside it. game_pause first saves what the hub or the raid
 * has to keep, and game_unpause wakes the room, destroys the menu and puts the cursor back where
 * game_pause last noted it.
 */
#include "game/pause.h"

#include "dialogue/guidance.h"
#include "engine/audio.h"
#include "engine/camera.h"
#include "engine/sleep.h"
#include "engine/window.h"
#include "foundation/save_files.h"
#include "game/controller.h"
#include "game/culling.h"
#include "game/hub_savers.h"
#include "game/location.h"
#include "game/main_menu.h"
#include "game_ui/aim_cursor.h"
#include "worldgen/map_generator.h"

#include <cmath>

namespace {

constinit kind_ref menu_kind{"main_menu"}, result_kind{"exit_screen"};
constexpr double menu_depth = -10000;

struct pause_state { point aim; };

pause_state& state()
{
    static pause_state s;
    return s;
}

bool may_pause(const controller& room)
{
    // Without a map there is nothing to wait for; one that hasn't reached waiting_for_player
    // forbids the pause.
    const map_generator* raid = is_in_raid() ? raid_map() : nullptr;
    return room.can_pause && !exists(result_kind) && !(raid && raid->state < map_generator::waiting_for_player);
}

void pause_room(const controller& room)
{
    if (is_in_hub()) {
        save_hub_state();
    } else {
        save_skill_and_base();                     // stays in memory until the raid is over
        save_ftue();
    }
    pause_all_sounds();
    sleep_all();
    wake_singletons();
    const rectangle view = camera_view();
    move_camera(std::round(view.left), std::round(view.top));
    // Created after sleep_all, or it would be put to sleep too. It stands where the controller
    // does, because game_unpause wakes the area around it.
    create(menu_kind, room.x(), room.y(), menu_depth);
}

}

void game_pause()
{
    if (const controller* room = the_controller(); room && !game_is_paused() && may_pause(*room))
        pause_room(*room);
    state().aim = aim_cursor_position();
}

void game_unpause()
{
    const instance* menu = first(menu_kind);
    // In the menu's own room the menu is no pause, and destroying it would leave that room without
    // one.
    if (!menu || is_in_menu())
        return;
    resume_all_sounds();
    if (is_in_hub()) {
        wake_all();
    } else {
        wake_inside(active_area_around(menu->position()));
        wake_room_parts();                         // light and sound don't wait for the next cull
    }
    if (controller* room = the_controller()) {
        wake(*room);
        room->can_pause = false;                   // the press that closes the menu would open it again
    }
    destroy(*menu);
    move_cursor_room_with_reset(state().aim);
}

bool game_is_paused() { return exists(menu_kind); }
bool game_in_focus() { return window_focused(); }
