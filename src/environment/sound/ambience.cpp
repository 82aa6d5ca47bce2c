/*
 * Decides again in each step which background loops should sound, from the place, the weather, the
 * hour and the quests. on_create looks up the sounds and the rain limits and starts the timers;
 * on_step then lets the play functions keep wanted loops going and stop those they replace, while
 * on_timer adds crows and distant shots. Whether it is indoors is read from the controller's own
 * position, so on_step calls player_follow_local first. The wind sound, the singing bird and the
 * count to the next thunder are remembered between steps.
 */
#include "environment/sound/ambience.h"

#include "core/random.h"
#include "engine/audio/audio.h"
#include "engine/audio/kept_sounds.h"
#include "environment/hazards/anomalies.h"
#include "environment/sound/sound_tables.h"
#include "environment/time/day_cycle.h"
#include "environment/weather/emission.h"
#include "environment/weather/forecast.h"
#include "environment/weather/weather_particles.h"
#include "environment/weather/weather_runtime.h"
#include "player/interact/outer_deity.h"
#include "player/player.h"
#include "quests/quest_state.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/raid_map.h"

namespace {

constinit kind_ref crystal_boss{"enemy_crystal_violet_npp"};

constexpr const char* sound_groups[] = {"main", "radiation", "heart", "tinnitus"};
constexpr double hum_priority = 1, bunker_priority = 2, bird_priority = 3, water_priority = 10, gunfire_priority = 12,
                 air_priority = 15;
constexpr int counter_thunder_max = 600;

struct thunder_row {
    double chance;  // in a frame, once it is due
    std::span<const char* const> sounds;
};
constexpr const char* thunders[] = {
    "snd_thunder1", "snd_thunder2", "snd_thunder3", "snd_thunder4", "snd_thunder_5", "snd_thunder_8", "snd_thunder_8"};
// Chances are percentages: once thunder is due, 0.5 means a further wait of about 200 frames on
// average, 40 one of two or three. Medium rain draws from the first four sounds only.
constexpr thunder_row medium_thunder{0.5, {thunders, 4}}, heavy_thunder{40, thunders};

// Each map's background sound outdoors, what is heard there now and then, and the background of its interiors.
// clang-format off
constexpr struct {
    area_id area;
    // A row may stop early: the forest names only its outdoor sound, so nothing is heard there now
    // and then and its interiors get the cottage air.
    const char *outdoors, *now_and_then = nullptr, *indoors = "snd_air_cottage";
} airs[] = {
    {area_id::forest, "snd_forest_day_1"},
    {area_id::makeshift_camp, "snd_air_camp"},
    {area_id::industrial_area, "snd_air_industrial"},
    {area_id::swamp, "snd_air_swamp", "snd_swamp_bittern"},
    {area_id::mall, "snd_air_mall", "snd_mall_sign", "snd_air_mall_inside"},
    {area_id::city, "snd_air_city", "snd_city_siren", "snd_air_city_inside"},
    {area_id::power_plant, "snd_air_plant", nullptr, "snd_air_plant_inside"},
};
// clang-format on

bool has_forest()
{
    // Relies on the order of area_id: each area up to swamp counts as forest, so moving an
    // enumerator changes where birds sing and the forest loop plays. Without a map the answer is
    // false.
    const auto area = get_map_now();
    return area && (*area <= area_id::swamp || *area == area_id::prologue);
}

double amount_of(falling what)
{
    // The first record with a positive amount decides; amounts aren't added up. A result of 0
    // means that nothing of this kind is falling.
    for (const weather_particle_record& record : weather_particle())
        if (record.way == what && record.amount_to_create > 0)
            return record.amount_to_create;
    return 0;
}

bool birds_sing()
{
    const bool is_dry = amount_of(falling::drop) == 0 && amount_of(falling::snow) == 0;
    return has_forest() && ciclo_now() == day_phase::day && is_dry && !emission().is_emission_now;
}

const char* wind_sound()
{
    const std::string_view type = weather_get_weather_now().view();
    const double speed = weather_get_wind_now().speed;
    // The two snow types go before the speed, so they are heard even in still air. Otherwise the
    // limits are exclusive: a speed of 1 is still slow wind, and 0.5 is silent.
    if (type == "snow_3")
        return "snd_wind_heavy_snow";
    if (type == "snow_2")
        return "snd_wind_fast";
    if (speed > 2)
        return "snd_wind_storm";
    if (speed > 1)
        return "snd_wind_fast";
    return speed > 0.5 ? "snd_wind_slow" : nullptr;
}

}

void sound_controller::on_create()
{
    for (const char* group : sound_groups)
        load_sound_group(group);
    bunker_ = sound_by_name("snd_bunker_loop1");
    forest_ = sound_by_name("snd_forest_day_1");
    // Outside a raid no row is taken and these sounds stay empty, which play_air and
    // play_now_and_then test for.
    for (const auto& [area, outdoors, now_and_then, indoors] : airs)
        if (is_in_raid() && map_is(area)) {
            air_of_the_map_ = sound_by_name(outdoors);
            if (now_and_then)
                now_and_then_ = sound_by_name(now_and_then);
            air_indoors_ = sound_by_name(indoors);
        }
    birds_ = numbered_sounds("snd_songbird", 7);
    birds_.push_back(sound_by_name("snd_woodpecker"));
    crystal_hum_ = sound_by_name("snd_cristallo_viola");
    rains_ = {sound_by_name("snd_rain_light"), sound_by_name("snd_rain_medium"), sound_by_name("snd_rain_heavy")};
    // A strength without an entry keeps the limit 0. play_rain then steps past it, because it only
    // compares amounts above 0.
    for (std::size_t strength = 0; strength < rain_limits_.size(); ++strength)
        if (const auto entries = weather_get_particle_array(key("rain_" + std::to_string(strength + 1))); !entries.empty())
            rain_limits_[strength] = entries.front().amount;
    set_timer(timer_crows, 120);
    set_timer(timer_gunfire, 240);
}

void sound_controller::on_timer(int number)
{
    random_source& random = cosmetic_random();
    const bool heard = is_in_raid() && !is_indoors(position()) && !exists(family::exit_screen);
    if (number == timer_crows) {
        if (heard && random.chance(50))
            play_sound(any_sound_of(numbered_sounds("snd_crow", 4)), bird_priority);
        // Set again even when nothing was heard, or the crows would fall silent for good after one
        // visit indoors.
        set_timer(timer_crows, random.real(360, 1080));
    } else if (number == timer_gunfire) {
        if (heard)
            play_sound(any_sound_of(numbered_sounds("snd_bullet_crack", 9)), gunfire_priority);
        set_timer(timer_gunfire, random.chance(25) ? 20 : random.real(600, 1320));  // often a short burst
    }
}

void sound_controller::on_step()
{
    constexpr double drip_chance = 0.5;
    player_follow_local(*this);
    anomaly_hiss_step();
    if (is_inside_bunker()) {
        keep_sound_playing(bunker_, bunker_priority);
        if (cosmetic_random().chance(drip_chance))
            play_sound(any_sound_of(numbered_sounds("snd_drip", 5)), water_priority);
        return play_only_rain(nullptr);
    }
    // While the exit screen is there, the loops below are neither started nor stopped. The bunker
    // is handled before this test, so its sounds go on.
    if (exists(family::exit_screen))
        return;
    stop_sound(bunker_);
    const bool indoors = is_indoors(position());
    play_air(indoors);
    play_now_and_then(indoors);
    play_rain(indoors);
    play_wind(indoors);
    play_crystal_hum();
}

void sound_controller::on_clean_up() { stop_all_sounds(); }

void sound_controller::play_air(bool indoors) const
{
    if (indoors)
        stop_sound(forest_);
    else if (has_forest())
        keep_sound_playing(forest_, air_priority);
    // The air of the other side is stopped before the wanted one is kept going, so passing a door
    // swaps them within one step.
    stop_sound(indoors ? air_of_the_map_ : air_indoors_);
    if (const asset_id air = indoors ? air_indoors_ : air_of_the_map_; air != asset_id{})
        keep_sound_playing(air, air_priority);
}

void sound_controller::play_now_and_then(bool indoors)
{
    // Percentages for each frame: at 60 frames a second, 0.03 percent of 3600 frames is about one
    // hit a minute, and 0.24 percent of 420 frames about one in seven seconds.
    constexpr double once_a_minute = 0.03, every_seven_seconds = 0.24;
    if (indoors) {
        stop_sound(now_and_then_);
        stop_sound(singing_bird_);
        return;
    }
    random_source& random = cosmetic_random();
    if (now_and_then_ != asset_id{} && random.chance(once_a_minute) && !is_playing(now_and_then_))
        play_sound(now_and_then_, air_priority);
    // The voice is kept so that no second bird starts while one sings, and so that going indoors
    // can cut it off.
    if (birds_sing() && random.chance(every_seven_seconds) && !is_playing(singing_bird_))
        singing_bird_ = play_sound(any_sound_of(birds_), bird_priority, false, random.real(0.35, 1), random.real(0.95, 1.05));
}

void sound_controller::play_only_rain(const asset_id* wanted) const
{
    // Compares addresses, not sounds: `wanted` must point into rains_ itself, as a pointer to a
    // copy would stop all three. Null matches none and silences the rain.
    for (const asset_id& rain : rains_)
        if (&rain == wanted)
            keep_sound_playing(rain, water_priority);
        else
            stop_sound(rain);
}

void sound_controller::play_rain(bool indoors)
{
    const double amount = indoors ? 0 : amount_of(falling::drop);
    if (amount == 0)
        return play_only_rain(nullptr);
    std::size_t strength = 0;
    // Finds the weakest rain whose limit isn't exceeded. With limits of 20, 50 and 90, an amount
    // of 50 gives strength 1, medium, and 51 gives 2, heavy.
    while (strength < rains_.size() && amount > rain_limits_[strength])
        ++strength;
    if (strength == rains_.size())
        return;
    play_only_rain(&rains_[strength]);
    const thunder_row& thunder = strength == 1 ? medium_thunder : heavy_thunder;
    // The order of the tests matters: light rain neither counts nor thunders, and the chance is
    // drawn only after 600 counted frames. The reset below makes those 600 frames the least gap
    // between two thunders.
    if (strength > 0 && ++counter_thunder >= counter_thunder_max && cosmetic_random().chance(thunder.chance)) {
        counter_thunder = 0;
        play_sound(sound_by_name(*cosmetic_random().pick(thunder.sounds)), water_priority);
    }
}

void sound_controller::play_wind(bool indoors)
{
    const char* name = indoors ? nullptr : wind_sound();
    const asset_id wanted = name ? sound_by_name(name) : asset_id{};
    // Only a change of sound stops the old wind. Indoors and in calm air the wanted sound is
    // empty, which counts as a change too.
    if (wanted != sound_wind_now)
        stop_sound(std::exchange(sound_wind_now, wanted));
    if (name)
        keep_sound_playing(wanted, air_priority);
}

void sound_controller::play_crystal_hum() const
{
    if (quest_outer_deity_sound())
        keep_sound_playing(crystal_hum_, hum_priority);
    else if (is_playing(crystal_hum_) && !quest_is_active("the_crystal") && !exists(crystal_boss))
        stop_sound(crystal_hum_);
}
