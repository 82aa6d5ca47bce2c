/*
 * Fills the hub and the test room from tables of parts, where a row names a kind and may add a
 * layer and a place. Both functions create the draw layers before the parts, since some rows name
 * the layer they go on.
 */
#include "game/room_set_up.h"

#include "engine/world/instance.h"
#include "engine/world/rooms.h"
#include "world/room_services.h"

#include <span>

namespace {

constexpr const char* hud = "layer_draw_inv_hud";

struct part {
    const char* kind;
    const char* layer = nullptr;
    point place = {};
};

void create_parts(std::span<const part> parts)
{
    for (const part& p : parts) {
        const kind_id kind = kind_by_name(p.kind);
        if (p.layer)
            create_on(p.layer, kind, p.place);
        else
            create(kind, p.place);
    }
}

}

void set_up_hub_room()
{
    create_draw_layers();
    constexpr part parts[] = {{"sound_controller", hud}, {"particles_controller", hud}, {"light_controller", "layer_light"},
        {"jump_to_prologue"}, {"object_shadow"}, {"vertex_props"}, {"minimap"}, {"surface_aim"}, {"shader_controller"},
        {"meteo_controller"}, {"camera", nullptr, {671, 943}}, {"mouse", "layer_mouse"}};
    create_parts(parts);
}

void set_up_test_room()
{
    create_draw_layers();
    // Can't be constexpr like the hub's table, as the camera's place is worked out at run time:
    // {320, 240} in a room of 640 by 480.
    const part parts[] = {{"controller", hud}, {"sound_controller", hud}, {"particles_controller", hud},
        {"light_controller", "layer_light"}, {"object_shadow"}, {"surface_aim"}, {"shader_controller"}, {"meteo_controller"},
        {"minimap"}, {"camera", nullptr, {room_width() / 2, room_height() / 2}}, {"mouse", "layer_mouse"}};
    create_parts(parts);
}
