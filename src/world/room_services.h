#pragma once
// Data that the instances of a played room share. It ends with the room. The controller
// runs the queued functions at its place in the frame.

#include "core/grid.h"
#include "engine/effects/decals.h"
#include "world/interactions.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

struct room_services {
    // Work for the controller's next step or end step. Each function runs once, in order.
    std::vector<std::function<void()>> function_queue_step, function_queue_end_step;

    bool can_pause = true;   // for this frame
    bool disattiva = false;  // culling is on: the raid beyond the active area sleeps
    double show_quickbar_alpha = 1;
    grid<std::int8_t> grid_motion{0, 0, 0, -1};  // cells of 16 px: 0 free, -1 blocked or outside
    std::optional<decal_map> debris_decal_map;   // from the controller's creation on
    instance_id marked_object_id;                // target of a quest that wants a mark placed
    interaction_offer interactions;
};
room_services& this_room();

// The controller's timers. Setting one to 1 lets it run in the next frame.
enum controller_timer : int {
    timer_motion_grid = 0,
    timer_quest_items = 1,
    timer_raid_culling = 2,
    timer_air_drop = 3,
    timer_culling = 4,
    timer_periodic_spawns = 7,
    timer_deferred_saves = 9
};
constexpr double timer_never = 99999;  // as the culling timer it stops the culling for the rest of the room
void set_controller_timer(controller_timer timer, double frames);  // nothing happens in a room without a controller

// Call this after the player was moved far away. The instances around the new place wake before the frame is drawn.
void wake_surroundings(point place);

void create_draw_layers();  // of the HUD, the light and the mouse
