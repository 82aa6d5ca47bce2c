/*
 * Gives barrels, wrecks, fly swarms and lamps their light, sound and particles. What lasts is set
 * up once in on_create: lights are instances of their own, and a sound is handed to a timer that
 * starts it some frames later. What moves is emitted anew in on_step, through the shared slots of
 * the registry or, for the flies, through a system of the swarm's own.
 */
#include "environment/effects/emitting_props.h"

#include "core/random.h"
#include "environment/effects/particle_registry.h"
#include "environment/light/light.h"

namespace {

constexpr double sound_priority = 5;

// The origin of scenery lies in a corner of its sprite.
point top_middle_of(const instance& prop)
{
    const sprite_facts& picture = sprite_info(prop.sprite());
    // With an origin at x 0, a sprite 32 wide has its middle 16 to the right; at an x scale of -1
    // it is 16 to the left, where the mirrored picture lies. The height isn't scaled.
    return prop.position() + point{(picture.width / 2.0 - picture.origin.x) * prop.x_scale(), -picture.origin.y};
}

point mouth_of(const instance& barrel) { return top_middle_of(barrel) + point{0, 3}; }

}

void sounding_decor::loop_sound(const char* sound, point place, falloff reach, int in_frames)
{
    sound_ = sound_by_name(sound);
    emitter_ = sound_emitter(place, reach);
    // The sound starts when this timer runs out, so a class that overrides on_timer must pass its
    // number on.
    set_timer(timer_sound, in_frames);
}

void sounding_decor::on_timer(int number)
{
    if (number == timer_sound)
        play_sound(sound_, sound_priority, true, 1, 1, &emitter_);
    else
        decor::on_timer(number);
}

void burning_barrel::on_create()
{
    decor::on_create();
    // A barrel further down the room gets a lower depth and so covers what stands behind it.
    depth = -y();
    fire_light_ = create_light("fire_barrel", {mouth_of(*this).x, y()});
    loop_sound("snd_fire1", mouth_of(*this), {16, 128, 1}, 2);
}

void burning_barrel::on_step()
{
    const point mouth = mouth_of(*this);
    // The embers glow inside the barrel. Higher up they would hide the flames, which are part of its picture.
    create_particle(particle_slot::fire_flames, mouth + point{cosmetic_random().real(-2, 2), 6}, 3);
    create_particle(particle_slot::fire_smoke, mouth + point{cosmetic_random().real(-4, 4), -5});
}

void burning_barrel::on_destroy()
{
    decor::on_destroy();
    // The light is an instance of its own and would go on shining without the barrel.
    destroy(fire_light_);
}

void wrecked_helicopter::on_step()
{
    // Both fires lie to the right of the origin; the scale moves them to the left on a mirrored
    // wreck.
    for (const point fire : {point{47, -28}, point{72, -24}})
        burst_particles(particle_slot::wreck_smoke, square_around(position() + point{fire.x * x_scale(), fire.y}, 2), 1,
            emitter_shape::rectangle, emitter_spread::gaussian);
}

void fly_swarm::on_create()
{
    decor::on_create();
    need_to_check = false;
    decor_id = 561;
    fly_ = {.sprite = "s_particle_flies",
        .life = {60, 80},
        .size = {0.5, 1, 0, 0.2},
        .speed = {0.1, 0.25, 0, 0.5},
        .direction = {0, 360, 0, 90},
        .orientation = {0, 360, 0, 30},
        .alphas = {1, 0.6}};
    loop_sound("snd_flies", position(), {8, 64, 1}, 10);
}

void fly_swarm::on_step()
{
    random_source& random = cosmetic_random();
    if (random.chance(50)) {
        const double down = random.real(-8, 8), across = random.real(-8, 8);
        flies_.create(fly_, position() + point{across, down});
    }
}

void wall_lamp::on_create()
{
    decor::on_create();
    const point bulb = top_middle_of(*this) + point{0, sprite_info(sprite()).height / 2.0};
    for (const char* kind : {"light_wall_lamp_bulb", "light_wall_lamp_light"})
        create(kind_by_name(kind), bulb, -y());
}

void street_lamp::on_create()
{
    constexpr double height = 38;
    decor::on_create();
    create(kind_by_name("light_lampione_2"), {top_middle_of(*this).x, y() - height});
}
