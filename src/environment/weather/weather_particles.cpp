/*
 * Keeps one record for each kind of particle and turns it into bursts around the view. At a new
 * hour weather_particles_begin_hour must save the old goal before weather_add_particle overwrites
 * it; then weather_particle_array_controller mixes the two a little further each frame. The
 * controller object's step reads the mixed amounts and emits them while the player is under the
 * open sky. Snow gets extra care, because its flakes fall too slowly to fill a view that moves.
 */
#include "environment/weather/weather_particles.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/random.h"
#include "engine/world/camera.h"
#include "environment/weather/emission_effects.h"
#include "environment/weather/forecast.h"
#include "environment/weather/weather_runtime.h"
#include "foundation/settings.h"
#include "player/player.h"
#include "world/location.h"
#include "worldgen/raid_map.h"

namespace {

struct falling_weather {
    std::vector<weather_particle_record> records;
    int frames_left = 0;                 // of the transition
    std::optional<rectangle> snowy_air;  // around the view in the frame before, unless there was a roof
};
room_state<falling_weather> particles;

rectangle region_of(falling way)
{
    // All heights count from the top of the view. With a view from x 100 to 580 and its top at y
    // 200, drops start in a strip from x 36 to 644 and y 184 to 200, just out of sight, while
    // splashes reach down to y 470.
    const rectangle view = camera_view();
    const auto band = [&](double beside, double top, double bottom) {
        return rectangle{view.left - beside, view.top + top, view.right + beside, view.top + bottom};
    };
    switch (way) {
    case falling::drop: return band(64, -16, 0);
    case falling::splash: return band(64, -16, 270);
    case falling::snow: return band(150, -16, 100);
    case falling::fog: return band(100, -100, 370);
    }
    return {};
}

// Adds the flakes that would have fallen into this area by now.
void fill_with_snow(const rectangle& air, double flakes_a_pixel)
{
    // A strip on the side the view moved away from has a negative width or height and needs no
    // snow.
    if (air.width() <= 0 || air.height() <= 0)
        return;
    const auto is_here = [&](const particle_system::particle& flake) { return air.contains({flake.x, flake.y}); };
    const auto present = std::ranges::count_if(particles_system(particle_slot::snow_drop)->particles(), is_here);
    const double missing = flakes_a_pixel * air.width() * air.height() - double(present);
    // The random part below 1 keeps the fraction on average: 2.3 missing flakes become 3 in about
    // three cases of ten, otherwise 2. Plain truncation would leave narrow strips too thin.
    if (missing > 0)
        burst_particles(particle_slot::snow_drop, air, static_cast<int>(missing + cosmetic_random().unit()));
}

// The player runs faster than snow falls, and a door may move him far away. So this fills the air with
// snow wherever the view comes to.
void bring_snow_into_view(double flakes_a_frame)
{
    constexpr double beside = 150, fall = 0.6;  // px, and px a frame
    const rectangle view = camera_view();
    const rectangle air{view.left - beside, view.top, view.right + beside, view.bottom};
    // The flakes of one frame spread over the height they fall in that frame. With 3 flakes a
    // frame and air 500 px wide, that is 3 / 0.6 / 500 = 0.01 a pixel, or 1350 flakes in air 270
    // px high.
    const double flakes_a_pixel = flakes_a_frame / fall / air.width();
    const rectangle before = std::exchange(particles->snowy_air, air).value_or(rectangle{});
    if (!air.overlaps(before))
        return fill_with_snow(air, flakes_a_pixel);
    // Only the edges that came into view are filled. If the air moves from 0..500 to 20..520, the
    // left strip is 20 px less than nothing and is skipped, and the right one covers 500 to 520.
    fill_with_snow({air.left, air.top, before.left, air.bottom}, flakes_a_pixel);
    fill_with_snow({before.right, air.top, air.right, air.bottom}, flakes_a_pixel);
    fill_with_snow({air.left, air.top, air.right, before.top}, flakes_a_pixel);
    fill_with_snow({air.left, before.bottom, air.right, air.bottom}, flakes_a_pixel);
}

void emit_weather()
{
    for (const weather_particle_record& record : particles->records) {
        // This also runs while the amount is 0, so the remembered air follows the view and new
        // snow begins at the top instead of filling the screen at once. An amount of 4 at a chance
        // of 50 counts as 2 flakes a frame.
        if (record.part_enum_id == particle_slot::snow_drop)
            bring_snow_into_view(record.amount_to_create * std::min(record.chance_to_create, 100.0) / 100);
        if (record.amount_to_create > 0 && cosmetic_random().chance(record.chance_to_create))
            burst_particles(record.part_enum_id, region_of(record.way), static_cast<int>(record.amount_to_create));
    }
}

}

const std::vector<weather_particle_record>& weather_particle() { return particles->records; }

void gamedata_weather_particle_array()
{
    auto& records = particles->records;
    records.clear();
    for (const key type : weather_types())
        for (const weather_particle_entry& entry : weather_get_particle_array(type))
            if (!contains(records, entry.slot, &weather_particle_record::part_enum_id))
                records.push_back({entry.slot, entry.way});
}

void weather_particle_array_clear()
{
    for (weather_particle_record& record : particles->records)
        record = {record.part_enum_id, record.way};
}

void weather_particles_begin_hour()
{
    particles->frames_left = weather_transition_frames;
    for (weather_particle_record& record : particles->records) {
        record.amount_before = record.amount_now;
        record.chance_before = record.chance_now;
    }
}

void weather_add_particle()
{
    const auto entries = weather_get_particle_array(weather_get_weather_now());
    for (weather_particle_record& record : particles->records) {
        // Slots that the present weather doesn't use keep 0 as their goal, which is how the old
        // particles fade out.
        record.amount_now = record.chance_now = 0;
        for (const weather_particle_entry& entry : entries)
            if (entry.slot == record.part_enum_id) {
                record.amount_now = entry.amount;
                record.chance_now = entry.chance;
            }
    }
}

void weather_particle_array_controller()
{
    constexpr double most = 99999;
    particles->frames_left = std::max(0, particles->frames_left - 1);
    // With 750 frames left the share is 0.25, so an amount going from 0 to 10 stands at 2.5 and is
    // rounded up to 3. When no transition is running the share is 1, and a new goal holds from the
    // next call.
    const double share = 1 - double(particles->frames_left) / weather_transition_frames;
    for (weather_particle_record& record : particles->records) {
        record.amount_to_create = std::clamp(round_up(mix(record.amount_before, record.amount_now, share)), 0.0, most);
        record.chance_to_create = std::clamp(mix(record.chance_before, record.chance_now, share), 0.0, most);
    }
}

void particles_controller::on_step()
{
    constexpr double interior_fog_chance = 50;
    const player* who = local_player();
    if (!who)
        return;
    const bool indoors = is_indoors(who->position());
    const bool under_sky = !indoors && !is_inside_bunker() && settings_get(setting::fog_rain);
    // Forgetting the air under a roof makes the next step outside fill the whole view with snow.
    if (under_sky)
        emit_weather();
    else
        particles->snowy_air.reset();
    if (indoors) {
        emission_effects_silence();
        // This fog depends on the map alone, not on the weather or the player's setting for rain
        // and fog.
        if (map_is(area_id::swamp) && cosmetic_random().chance(interior_fog_chance))
            burst_particles(particle_slot::fog, region_of(falling::fog), particle_amount(particle_slot::fog));
        return;
    }
    if (is_in_raid() && emission().is_emission_now)
        emission_effects_step();
}
