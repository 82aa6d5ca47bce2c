/*
 * Plays the visible and audible part of a detonation, chosen by the instance's kind from one
 * table. Creation plays the row's sounds, emits its bursts and starts the timer that ends the
 * instance. Smoke also gets a hiss and a second timer that renews itself with each puff, while
 * rows that chatter add ricochets step by step.
 */
#include "combat/weapons/grenade_effects.h"

#include "combat/bullets/impacts.h"
#include "core/random.h"
#include "environment/effects/particle_registry.h"

struct detonation_look {
    std::string_view kind;
    struct {
        // A null name marks an unused entry, as a count of 0 does among the bursts.
        const char* name = nullptr;
        double gain = 1;
    } sounds[2];
    struct {
        particle_slot slot = {};
        int count = 0;
    } bursts[3];
    bool chatters = false;  // fragments whine for a second
    bool smokes = false;
};

namespace {

using enum particle_slot;

// clang-format off
constexpr detonation_look looks[] = {
    {"grenade_effect_explosion", {{"snd_grenade_explosion_1", 1.5}},
        {{frag_fireball, 1}, {frag_ring, 10}, {explosion_smoke, 4}}, true},
    {"grenade_effect_explosion_chemical", {{"snd_grenade_explosion_1", 1.5}},
        {{chemical_fireball, 1}, {chemical_ring, 10}, {chemical_cloud, 4}}, true},
    {"grenade_effect_explosion_christmas", {{"snd_grenade_explosion_1", 0.5}, {"snd_grenade_christmas_2"}},
        {{snow_burst, 40}, {snow_drift, 20}, {explosion_smoke, 4}}},
    {"grenade_effect_flash", {{"snd_grenade_flashbang_1"}}, {{flash_ring, 10}, {flash_glow, 4}, {flash_spark, 4}}},
    {"grenade_effect_smoke", {{"snd_grenade_flashbang_1"}}, {{smoke_cloud, 2}}, false, true},
};
// clang-format on

constexpr falloff blast_reach{200, 500}, hiss_reach{100, 300};
constexpr double blast_priority = 20;
constexpr int chatter_frames = 60, frames_between_puffs = 15;

}

void grenade_effect::on_create()
{
    constexpr int lifetime = 180;
    // Each kind of this class needs a row in `looks`: without one the search returns the end of
    // the table, which the next lines would read.
    look_ = std::ranges::find(looks, facts_of(kind()).name, &detonation_look::kind);
    for (const auto& sound : look_->sounds)
        if (sound.name)
            play_sound_at(sound_by_name(sound.name), position(), blast_reach, blast_priority, false, sound.gain);
    for (const auto& burst : look_->bursts)
        if (burst.count > 0)
            create_particle(burst.slot, position(), burst.count);
    set_timer(timer_end, lifetime);
    if (!look_->smokes)
        return;
    hiss_ = sound_emitter(position(), hiss_reach);
    play_sound(sound_by_name("snd_grenade_smoke_1"), blast_priority, false, 1, 1, &hiss_);
    set_timer(timer_puff, frames_between_puffs);
}

void grenade_effect::on_timer(int number)
{
    if (number == timer_end)
        return destroy(id());
    // Only `timer_puff` gets here. It rearms itself until `timer_end` destroys the instance.
    create_particle(smoke_cloud, position());
    set_timer(timer_puff, frames_between_puffs);
}

void grenade_effect::on_step()
{
    constexpr double percent = 15, priority = 15;
    random_source& random = cosmetic_random();
    // The age is tested before the dice, so the rolls stop after 60 frames. At 15 percent a frame
    // that makes about 9 ricochets.
    if (look_->chatters && ++age_ <= chatter_frames && random.chance(percent))
        play_ricochet(position(), blast_reach, priority, random.real(0.7, 1), random.real(0.7, 1.2));
}
