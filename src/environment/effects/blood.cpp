/*
 * Throws drops of blood that slide to a halt, and stamps each into the room's decal map when it is
 * destroyed. The creator sets speed and directions after on_create() has run, and on_step() uses
 * them from then on.
 */
#include "environment/effects/blood.h"

#include "core/random.h"
#include "environment/effects/particle_registry.h"
#include "world/room_services.h"

namespace {

constinit kind_ref blood_kind{"blood"};
constexpr double friction = 0.2, frames_until_dry = 300, below_walkers = 16;

}

void part_create_blood(point place, double min_dir, double max_dir, int amount)
{
    for (int i = 0; i < amount && kind_id(blood_kind); ++i) {
        auto& drop = create_as<blood>(blood_kind, place);
        drop.depth = -place.y;
        drop.spd = cosmetic_random().real(1, 4);
        drop.min_dir = min_dir;
        drop.max_dir = max_dir;
        drop.frame = static_cast<double>(cosmetic_random().whole(0, sprite_info(drop.sprite()).frames - 1));
    }
    create_particle(particle_slot::blood_splash, place);
}

void blood::on_create()
{
    // Holds the picture still, so the drop keeps the frame picked at random for it.
    set_frame_speed(0);
    set_timer(0, frames_until_dry);
}

void blood::on_step()
{
    // A drop starting at 4 loses 0.2 a step and stops after about 20 steps and 38 pixels.
    spd = std::max(0.0, spd - friction);
    if (spd > 0)
        move_by(step_towards(static_cast<double>(cosmetic_random().whole(std::lround(min_dir), std::lround(max_dir))), spd));
    depth = -y() + below_walkers;
}

void blood::on_destroy()
{
    if (auto& stains = this_room().debris_decal_map)
        stains->stamp(sprite(), frame, position(), x_scale(), y_scale(), angle());
}
