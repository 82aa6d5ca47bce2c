/*
 * Drops spent casings and clears up what leaves the active area. A casing falls until it reaches
 * `stop_y`, hops once with a sound that suits the ground, and comes to rest when it is next found
 * at or below that height. Its picture is stamped into the room's debris map when it is destroyed.
 */
#include "combat/bullets/casing.h"

#include "combat/weapons/grenade.h"
#include "core/random.h"
#include "core/text.h"
#include "engine/audio/audio.h"
#include "environment/sound/sound_tables.h"
#include "world/families.h"
#include "world/location.h"
#include "world/room_services.h"
#include "worldgen/map_generator.h"
#include "worldgen/raid_map.h"

namespace {

constexpr double gravity = 0.25, hop_speed = 1.5;

std::string ground_below(point casing)
{
    const point ground = casing - point{0, 4};
    if (!is_indoors(casing))
        return floor_kind_at(ground) == floor_kind::concrete || is_road_at(casing) ? "concrete" : "grass";
    // Indexed by the result of `grid_footstep`, so the order here must match the values of that
    // enumeration.
    constexpr const char* floors[] = {"concrete", "wood", "metal"};
    return floors[static_cast<int>(grid_footstep(raid_map()->layer_tileset_floor_indoor->at(ground)))];
}

void play_landing(point casing)
{
    constexpr double priority = 12;
    play_sound(sound_by_name("snd_shell_" + ground_below(casing) + "_" + to_text(cosmetic_random().whole(1, 3))), priority);
}

}

void bullet_shell::on_create()
{
    constexpr int lifetime = 600, most_casings = 200;
    set_frame_speed(0);
    set_timer(0, lifetime);
    // Above 200 casings, each new one removes the first in the list, which still leaves its
    // picture through `on_destroy`.
    if (count(kind()) > most_casings)
        destroy(first(kind())->id());
}

void bullet_shell::on_step()
{
    if (y() < stop_y) {
        depth = -y();
        set_velocity(velocity() + point{0, gravity});
    } else if (!has_bounced_) {
        has_bounced_ = true;
        set_velocity({velocity().x, -hop_speed});
        if (audio_can && is_in_raid())
            play_landing(position());
    } else {
        set_velocity({});
        depth = -y() + 15;
    }
}

void bullet_shell::on_destroy()
{
    if (this_room().debris_decal_map)
        this_room().debris_decal_map->stamp(sprite(), frame, position(), x_scale(), y_scale(), angle());
}

// Must run before the cull, while sleeping bullets and casings outside the area are still there to
// be destroyed.
void combat_before_cull(const rectangle& active_area)
{
    static constinit kind_ref casing{"bullet_shell"};
    for (const kind_id kind : {kind_id(family::bullet_parent), kind_id(casing)})
        for (const instance& flying : each(kind, who::asleep_too))
            if (!active_area.contains(flying.position()))
                destroy(flying.id());
    grenades_go_off_outside(active_area);
}
