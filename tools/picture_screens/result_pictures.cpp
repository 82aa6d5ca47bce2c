/*
 * Stages the end of a raid without playing it and photographs the result screen. A result_scene
 * tells how the raid ended, the experience before it, and how long and with which input to wait.
 * For each one take_one overwrites the tally, the experience and the player's state, shows the
 * screen, steps to the wanted moment, saves the picture and destroys the screen again. All scenes
 * share one raid, in which only the map is switched between some of them.
 */
#include "result_pictures.h"

#include "engine/input/input_feed.h"
#include "engine/world/frame.h"
#include "foundation/helpers.h"
#include "game/raid/raid_result.h"
#include "player/player.h"
#include "progression/experience.h"
#include "tour.h"
#include "world/location.h"
#include "world/raid_tally.h"

namespace {

const killer_record marksman{.npc_name = "Kazimir the Locksmith", .weapon_id = "pp19_bizon_9x19", .ammo_id = "ammo_9x19_sub"};
constexpr point on_button{960, 900}, aside{1300, 790};
// Frames to wait, to which take_one adds two drawn ones, and four more with the pad: pictures come
// after 197, 302 or 306 frames.
constexpr int while_counting = 195, at_the_end = 300;

// The scenes are written with designated initialisers, which have to follow the order of these
// fields; moving a field breaks those lists. Fields left out take the defaults given here.
struct result_scene {
    std::string name;
    bool survived;
    player_experience before;
    const char* death = "unknown";
    killer_record killer = {};
    int frames = at_the_end;
    point pointed_at = aside;
    bool by_pad = false;
};

void take_one(running_game& game, const result_scene& scene, const std::string& folder)
{
    raid_tally& raid = raid_tally_now();
    // Emptied first, so that nothing from the scene before shows up in this one.
    raid = {};
    raid.xp_loot = 160;
    raid.last_damage_source = scene.death;
    raid.who_killed_player = scene.killer;
    experience() = scene.before;
    player_set_local_state(scene.survived ? player_state::start : player_state::dead);
    exit_screen* const result = raid_result_show(scene.survived);
    // Written after the screen is made but before its first step. 754000 ms are 12 minutes and 34
    // seconds.
    raid.last_run_survival = 754'000;  // ms
    game.point_at(scene.pointed_at);
    // The long wait goes undrawn, so drawing has to be on again for two frames before there is a
    // picture to save.
    set_drawing(false);
    game.step(scene.frames);
    set_drawing(true);
    game.step(2);
    if (scene.by_pad) {
        feed_pad(0, true);
        feed_pad_axis(0, pad_axis::left_x, 1);
        game.step(2);
        feed_pad_axis(0, pad_axis::left_x, 0);
        game.step(2);
    }
    save_screenshot(concat(folder, "/result_", scene.name, ".png"));
    destroy(*result);
    // One frame without the old screen before the next scene begins.
    game.step(1);
}

}

void take_the_results(running_game& game, const std::string& folder)
{
    // Who has survived is out of the world. Back from there, he would be told that he is stuck, so the deaths come first.
    const result_scene deaths[] = {
        {.name = "died_counting", .survived = false, .before = {0, 0}, .death = "emission", .frames = while_counting},
        {.name = "died_pointed_at", .survived = false, .before = {60, 1}, .death = "bleed", .pointed_at = on_button},
        {.name = "died_pad", .survived = false, .before = {60, 1}, .death = "anomaly", .by_pad = true},
    };
    const result_scene ways_home[] = {
        {.name = "survived_counting", .survived = true, .before = {60, 1}, .frames = while_counting},
        {.name = "survived_pointed_at", .survived = true, .before = {60, 1}, .pointed_at = on_button},
        {.name = "survived_highest_level", .survived = true, .before = {0, 9}},
    };
    go_to(game, tour_start::pause);
    game.choose("resume");
    go_on_raid(game);
    const auto take_each_map = [&](const result_scene& scene) {
        for (const area_id area : {area_id::forest, area_id::makeshift_camp, area_id::industrial_area, area_id::swamp,
                 area_id::mall, area_id::city, area_id::power_plant}) {
            set_map_now(area);
            // A copy, because the map's name is added to it; added to the scene itself, the names
            // would pile up from map to map.
            result_scene here = scene;
            here.name += std::string("_") + std::string(from_map_enum_to_map_macro(area));
            take_one(game, here, folder);
        }
    };
    for (const result_scene& scene : deaths)
        take_one(game, scene, folder);
    take_each_map({.name = "shot", .survived = false, .before = {150, 4}, .death = "human_gunfire", .killer = marksman});
    for (const result_scene& scene : ways_home)
        take_one(game, scene, folder);
    take_each_map({.name = "survived", .survived = true, .before = {60, 1}});
}
