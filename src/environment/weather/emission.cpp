/*
 * Drives an emission through a table of numbered states, each with a length, a tint that changes
 * over it and perhaps a sound. A timer armed by emission_arm_roll leads to a roll by map, and a
 * lucky roll calls emission_start. From there emission_next_state enters one state after another,
 * setting the timer for the next each time, until the table ends in radioactive rain. Progress and
 * tint are worked out from the state number and its frame count, and the shock wave instance deals
 * its damage on its own.
 */
#include "environment/weather/emission.h"

#include "combat/bullets/npc_damage.h"
#include "core/lifetime.h"
#include "core/random.h"
#include "engine/audio/audio.h"
#include "engine/space/collision.h"
#include "environment/hazards/anomalies.h"
#include "environment/weather/weather_runtime.h"
#include "game_ui/hud/overlays.h"
#include "player/player.h"
#include "world/families.h"
#include "world/location.h"
#include "world/raid_tally.h"

namespace {

room_state<emission_state> state;
constinit kind_ref meteo{"meteo_controller"};

struct state_row {
    int frames;
    bool has_shader = false;
    // The tint slides from the first to the second over the state's frames. Where a row starts
    // with the tint that the row before ended in, the picture doesn't jump.
    emission_tint from = {}, to = {};
    const char* cue = nullptr;  // sounds at its beginning
};

constexpr double bright = 0.55, medium = 0.3, low = 0.1, hard = 0.3, firm = 0.22, soft = 0.1;
constexpr emission_tint flash{bright, firm}, afterglow{medium, firm}, purple{-0.15, soft, 1.35, 0.9, 1.35};
// clang-format off
constexpr state_row states[emission_state_last + 1] = {
    {1},
    {1200},                                                              // 1: the crows flee
    {60, false, {}, {}, "snd_rumble_deep"},
    {240, true, {}, {bright, hard}},                                     // 3: the sky turns white
    {30, true, {bright, hard}, {medium, soft}},
    {15, true, {medium, soft}, flash, "snd_thunder_emission"},
    {3, true, flash, {low, 0}},
    {8, false, {}, {}, "snd_emission_explosion"},
    {4, true, {}, flash}, {4, true, flash, {}}, {20},                    // 8: two flashes; a second must not hold more than three
    {4, true, {}, flash}, {4, true, flash, {}}, {8},
    {12, true, {}, afterglow}, {180, true, afterglow, {}},
    {180},                                                               // 16: calm
    {180, true, {}, purple},
    {600, true, purple, purple}, {900, true, purple, purple},            // 18: the storm rises
    {10800, true, purple, purple},                                       // 20: shock waves
    {120, true, purple, {}},
    {180},
};

// A map that isn't listed gets no emission from the roll.
constexpr std::pair<area_id, double> emission_chance[] = {
    {area_id::forest, 8}, {area_id::makeshift_camp, 15}, {area_id::industrial_area, 15}, {area_id::swamp, 20},
    {area_id::mall, 15}, {area_id::city, 16}, {area_id::power_plant, 30},
};
// clang-format on

const state_row& row_of(int number) { return states[std::clamp(number, 0, emission_state_last)]; }

void set_meteo_timer(meteo_controller::timer timer, double frames)
{
    // A sleeping controller has to be found as well. In a room without one no timer is set.
    if (instance* controller = first(meteo, who::asleep_too))
        controller->set_timer(timer, frames);
}

}

emission_state& emission() { return *state; }

void emission_arm_roll()
{
    constexpr int minutes[] = {14, 18, 20};
    // Timers count frames, 3600 to a minute: 14 minutes are 50400.
    set_meteo_timer(meteo_controller::timer_emission_roll, *game_random().pick(minutes) * 3600);
}

void emission_roll()
{
    for (const auto& [area, chance] : emission_chance)
        if (map_is(area) && game_random().chance(chance))
            emission_start();
}

bool emission_start()
{
    if (!is_in_raid() || state->is_emission_now)
        return false;
    // The emission doesn't begin in this call: is_emission_now stays false until the timer runs
    // emission_next_state.
    set_meteo_timer(meteo_controller::timer_emission_step, 1);
    return true;
}

void emission_next_state()
{
    constexpr double cue_priority = 20;
    state->emission_timer_now = 0;
    // The number goes up before the comparison, so state 0 leads to 1, and 22 leads to 23, which
    // ends the emission.
    state->is_emission_now = ++state->state_emission_now <= emission_state_last;
    if (!state->is_emission_now) {
        // Back to 0, so that another emission would begin with state 1. No timer is set here,
        // which ends the chain.
        state->state_emission_now = 0;
        return weather_force_radiation_rain();
    }
    const state_row& row = row_of(state->state_emission_now);
    if (row.cue)
        play_sound(sound_by_name(row.cue), cue_priority);
    // The lengths of states 1 to 22 add up to 14752 frames, a little over four minutes at 60 a
    // second.
    set_meteo_timer(meteo_controller::timer_emission_step, row.frames);
}

int emission_timer(int number) { return row_of(number).frames; }
double emission_progress()
{
    // The limit holds progress at 1 if the count runs past the length. Row 0 is one frame long, so
    // there is no division by zero when no emission runs.
    return std::min(1.0, double(state->emission_timer_now) / emission_timer(state->state_emission_now));
}
bool emission_has_shader() { return row_of(state->state_emission_now).has_shader; }

emission_tint emission_tint_now()
{
    const state_row& row = row_of(state->state_emission_now);
    // Blends one field, chosen by a pointer to member. After 120 of the 240 frames of state 3,
    // brightness is 0.275 and contrast 0.15.
    const auto now = [&](double emission_tint::*part) { return mix(row.from.*part, row.to.*part, emission_progress()); };
    return {now(&emission_tint::brightness), now(&emission_tint::contrast), now(&emission_tint::red), now(&emission_tint::green),
        now(&emission_tint::blue)};
}

void emission_hitbox::on_create()
{
    // At the speed of 8 that send_wave sets, 120 frames carry the wave 960 px before its timer
    // destroys it.
    constexpr int life = 120;
    set_timer(0, life);
}

void emission_hitbox::on_step()
{
    // The front moves 8 px a frame and is 32 wide, so it covers a fixed point for about four
    // frames, or 40 damage. A wide NPC takes more.
    constexpr double width = 32, damage_to_player = 50, damage_to_npc = 10;  // the NPC's in every frame
    move_by(hspd, 0);
    const rectangle front{x(), y(), x() + width, y() + emission_wave_height};
    const player* victim = local_player();
    if (victim && !player_hitted && !victim->emission_riparato && front.overlaps(victim->bounding_box())
        && hazards_can_touch(*victim)) {
        // One wave hurts the player once, however long they overlap. The damage source is set
        // before the damage, so it is in place if the hit kills.
        player_hitted = true;
        raid_tally_now().last_damage_source = "emission";
        player_damage_local(damage_to_player);
        show_flesh_hit();
    }
    hit_list caught;
    hits_in_rectangle(front, family::npc_parent, caught);
    for (const hit& each_one : caught)
        npc_damage(*each_one.object, damage_to_npc, this);
}
