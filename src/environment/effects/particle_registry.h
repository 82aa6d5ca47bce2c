#pragma once
// The particles of all effects. Each slot has a type and a system of its own for as long as the room lasts; in a room without a
// `particles_controller` nothing is emitted.
//
//     create_particle(particle_slot::frag_fireball, position(), 1);
//     burst_particles(particle_slot::train_smoke, square_around(chimney, 2), 1, emitter_shape::ellipse);

#include "engine/effects/particles.h"

// Mods know the slots by number.
// clang-format off
enum class particle_slot : int {
    blood_drop = 0, blood_splash, nest_blood, rain_drop, rain_splash,
    snow_drop = 5, rad_rain_drop, rad_rain_splash, wraith_crackle, wraith_flicker,
    electric_spark = 10, fire_smoke, fire_flames, fire_anomaly_sparks, fire_anomaly_embers,
    fire_haze = 15, gas_haze, gas_bubble, gas_droplets, gas_bursts,
    electric_crackle = 20,
    wraith_flames = 22, wraith_smoke, wraith_trail,
    wraith_death = 25, ghoul_trail,
    train_smoke = 28, wreck_smoke,
    muzzle_sparks = 30, spider_trail, green_flash,
    fog = 34,
    rad_fog = 35, forest_drift, extraction_smoke, green_sparks, violet_puff,
    cloud_puff = 40, cigarette_smoke, lair_fuse, lair_debris, muzzle_smoke,
    boar_dust = 46, crows, emission_streaks, emission_front,
    frag_ring = 50, explosion_smoke, frag_fireball, chemical_ring, chemical_cloud,
    chemical_fireball = 55, flash_ring, flash_glow, flash_spark, smoke_cloud,
    crystal_glitter = 60, crystal_trail, block_dust, buff_ring, buff_flare,
    end_vortex = 65, end_glow, end_halo, snow_burst, snow_drift,
    absorb_flash = 70, purple_rain_drop, purple_rain_splash,
};
// clang-format on
constexpr int particle_slot_count = 73;
constexpr int particle_fire_amount = 5;  // for the sparks and embers of a fire anomaly

void create_particle(particle_slot slot, point place, int count = 1);
void burst_particles(particle_slot slot, const rectangle& region, int count, emitter_shape shape = emitter_shape::rectangle,
    emitter_spread spread = emitter_spread::linear);
int particle_amount(particle_slot slot);  // its usual burst; 0 for slots without one

// These change all later particles of the slot, whoever emits them.
void set_particle_direction(particle_slot slot, double from, double to);
void set_particle_orientation(particle_slot slot, double from, double to);

const particle_system* particles_system(particle_slot slot);  // null without a registry, and for numbers that are no slot

// Only `particles_controller` calls this. The registry ends with the room.
void particle_registry_create();
