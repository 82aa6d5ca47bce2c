#include "game/menu/pause.h"

#include "core/clock.h"
#include "core/lifetime.h"
#include "dialogue/guidance.h"
#include "engine/audio/audio.h"
#include "engine/system/window.h"
#include "engine/world/camera.h"
#include "engine/world/sleep.h"
#include "game/controller.h"
#include "game/culling.h"
#include "game/menu/main_menu.h"
#include "game/saves/hub_savers.h"
#include "game_ui/aim_cursor.h"
#include "progression/hub_base.h"
#include "world/families.h"
#include "world/location.h"
#include "world/raid_tally.h"
#include "worldgen/map_generator.h"

#include <cmath>

namespace {

constexpr double menu_depth = -10000;

struct pause_state {
    point aim;
    double began = 0;  // ms
};
room_state<pause_state> state;

bool may_pause()
{
    const map_generator* raid = is_in_raid() ? raid_map() : nullptr;
    return this_room().can_pause && !exists(family::exit_screen) && !(raid && raid->state < map_generator::waiting_for_player);
}

void pause_room(const controller& room)
{
    if (is_in_hub()) {
        save_hub_state();
    } else {
        save_skill_and_base();  // stays in memory until the raid is over
        save_ftue();
        before_cull(active_area_around(room.position()));  // those outside the active area stay asleep after the pause
    }
    state->began = milliseconds();
    pause_all_sounds();
    sleep_all();
    wake_singletons();
    const rectangle view = camera_view();
    move_camera(std::round(view.left), std::round(view.top));
    create(family::main_menu, room.position(), menu_depth);
}

}

void game_pause()
{
    if (const controller* room = the_controller(); room && !game_is_paused() && may_pause())
        pause_room(*room);
    state->aim = aim_cursor_position();
}

void game_unpause()
{
    const instance* menu = first(family::main_menu);
    if (!menu || is_in_menu())
        return;
    resume_all_sounds();
    raid_tally_now().run_start_time += milliseconds() - state->began;  // a pause is no time survived
    if (is_in_hub()) {
        wake_all();
    } else {
        wake_inside(active_area_around(menu->position()));
        wake_room_parts();  // light and sound don't wait for the next cull
    }
    if (controller* room = the_controller()) {
        wake(*room);
        this_room().can_pause = false;  // the press that closes the menu would open it again
    }
    destroy(*menu);
    move_cursor_room_with_reset(state->aim);
}

bool game_in_focus() { return window_focused(); }
