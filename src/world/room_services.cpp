/*
 * Gives access to the room's shared data and to its controller, which is found even when asleep.
 */
#include "world/room_services.h"

#include "core/lifetime.h"
#include "engine/world/layers.h"
#include "world/families.h"

namespace {

room_state<room_services> services;

}

room_services& this_room() { return *services; }

void set_controller_timer(controller_timer timer, double frames)
{
    if (instance* controller = first(family::controller, who::asleep_too))
        controller->set_timer(timer, frames);
}

void wake_surroundings(point place)
{
    // The function runs after this call has returned, so it holds its own copy of `place`. The
    // controller has to move first, because the culling that follows directly should find it at
    // the new place.
    this_room().function_queue_end_step.push_back([place] {
        if (instance* controller = first(family::controller, who::asleep_too)) {
            controller->set_position(place);
            controller->on_timer(timer_culling);
        }
    });
}

void create_draw_layers()
{
    create_layer("layer_mouse", -15991);
    create_layer("layer_draw_item", -15970);
    create_layer("layer_draw_inv_hud", -15960);
    create_layer("layer_light", -15920);
}
