/*
 * Puts patches and fields of anomalies, radiation and shock waves near a player and measures what
 * they do over a counted number of frames: harm, sound, blocked paths, particles and painted soil.
 * Most tests build a small room from a text map, whose letters give the places, and step it by
 * hand; those that need the raid map or a death run in the whole game. Harm is read as the drop in
 * hp, so what else could hurt is removed before measuring.
 */
#include "engine/audio/audio.h"
#include "engine/graphics/recording.h"
#include "engine/graphics/surfaces.h"
#include "engine/space/paths.h"
#include "environment/hazards/anomalies.h"
#include "environment/hazards/anomaly_emitters.h"
#include "environment/hazards/dead_ground.h"
#include "environment/hazards/radiation.h"
#include "environment/weather/emission.h"
#include "foundation/settings.h"
#include "inventory/inventory.h"
#include "items/item_getters.h"
#include "player/equipment.h"
#include "player/interact/interact.h"
#include "player/loadout.h"
#include "scene.h"
#include "world/raid_tally.h"
#include "world/room_services.h"
#include "zone.h"

namespace {

constexpr const char* yard = R"(
    ..............................
    ..............................
    ..P.................a#........
    ..............................
    ..............................)";

// Refills hp to 100 before stepping, so each call measures its own frames and earlier harm doesn't
// count.
double harm_in(running_game& game, int frames)
{
    local_player()->hp = 100;
    game.step(frames);
    return 100 - local_player()->hp;
}

}

TEST_CASE("a patch hurts in every frame, less through armour, which it wears out")
{
    scene room(yard);
    for (const auto& [kind, damage] : {std::pair{"anomaly_fire", 1.0}, {"anomaly_gas", 1.0}, {"anomaly_electric", 0.6}}) {
        local_player()->armor_now = no_item;
        const instance_id patch = create_anomaly_emitter(kind_by_name(kind), room.place('P'));
        // Ten frames cost 10 hp in fire or gas and 6 in the electric patch.
        CHECK(harm_in(room, 10) == doctest::Approx(10 * damage).epsilon(0.02));
        CHECK(count(kind_by_name("hud_get_hit_flesh")) == 1);
        // Without this the next kind's harm would come on top of this one's.
        destroy(patch);
    }

    const item_id armor = "armor_rotking";
    // The slot is emptied first, if anything is in it, so that the new armour at full durability
    // is what gets worn.
    if (const loot worn = inventory_find_loot(placement::armor))
        inventory_forget_stack(worn);
    inventory_add_item(armor, 1, 100, placement::armor);
    player_init_load_items();
    // The last argument is the patch's life in frames. Twenty steps outlast it, so the harm is
    // that of ten burning frames: 10 * (1 - a / 100) for an armour value a, for example 7 at a
    // value of 30. The same ten frames cost 0.3 of durability.
    create_anomaly_emitter(anomaly_fire_kind, room.place('P'), 11);
    CHECK(harm_in(room, 20) == doctest::Approx(10 - item_armor_get_anomaly(armor) / 10).epsilon(0.05));
    CHECK(player_loadout_get_durability(*local_player(), placement::armor) == doctest::Approx(99.7));

    create_anomaly_emitter(anomaly_gas_kind, room.place('P'));
    // Starts low to leave hp room to rise: in this armour ten frames of gas have to give back more
    // than 1.9 hp.
    local_player()->hp = 20;
    room.step(10);
    CHECK(local_player()->hp > 21.9);
}

TEST_CASE("gas hisses around the player, and no longer once its cloud is gone or left behind a door")
{
    scene room(yard);
    const asset_id hiss = sound_by_name("snd_chemical_collision");
    create_anomaly_emitter(anomaly_gas_kind, room.place('P'), 40);
    // One frame short of the cloud's life of 40, so it still hisses; five frames later it has to
    // be silent.
    room.step(39);
    REQUIRE(is_playing(hiss));
    room.step(5);
    CHECK_FALSE(is_playing(hiss));

    this_room().disattiva = true;  // the test room has no culling of its own
    create_anomaly_emitter(anomaly_gas_kind, room.place('P'));
    room.step(5);
    REQUIRE(is_playing(hiss));
    player_arrive_at(*local_player(), room.place('P') + point{1200, 0});
    room.step(5);
    CHECK_FALSE(is_playing(hiss));
}

TEST_CASE("fire and gas block paths until the last patch over a cell is gone")
{
    scene room(yard);
    const point place = room.place('a') - point{8, 0}, wall = room.place('#');
    const instance_id fire = create_anomaly_emitter(anomaly_fire_kind, place),
                      gas = create_anomaly_emitter(anomaly_gas_kind, place);
    room.step(2);
    CHECK(anomaly_hazard_on_line(place - point{40, 0}, place + point{40, 0}));
    CHECK(anomaly_hazard_near_point(place - point{18, 0}, 12));
    // The gas still covers the cell, so it has to stay blocked. Removing one patch may not simply
    // mark its cells as free.
    destroy(fire);
    CHECK_FALSE(room_path_grid()->is_free_at(place));
    destroy(gas);
    CHECK(room_path_grid()->is_free_at(place));
    // Releasing the patches' cells must not open a wall next to them.
    CHECK_FALSE(room_path_grid()->is_free_at(wall));

    create_anomaly_emitter(kind_by_name("anomaly_electric"), place);
    // A patch placed inside a wall removes itself within two frames. The electric patch stays, but
    // counts neither as a hazard for paths nor as a blocked cell.
    const instance_id on_wall = create_anomaly_emitter(anomaly_fire_kind, wall);
    room.step(2);
    CHECK(is_gone(on_wall));
    CHECK_FALSE(anomaly_hazard_at_point(place));
    CHECK(room_path_grid()->is_free_at(place));
}

TEST_CASE("fields lay out their patches and crystals, and the electric one strikes within 112 px")
{
    scene room(yard);
    create(kind_by_name("anomaly_gas_generator_medium"), {420, 200});
    room.step(3);
    CHECK(count(anomaly_gas_kind) == 10);
    CHECK(count(kind_by_name("chest_cristallo_verde")) == 2);

    local_player()->armor_now = no_item;
    instance& field = create(kind_by_name("anomaly_electric_generator"), room.place('P') + point{112, 0});
    room.step();
    CHECK(count(kind_by_name("chest_cristallo_blu")) == 3);
    CHECK(count(family::npc_parent) >= 1);
    // The creatures that the field brought along would add their own harm to the measurement
    // below.
    destroy_all(family::npc_parent, farewell::quiet);
    CHECK(harm_in(room, 100) < 0.5);
    particle_registry_create();
    // At 112 px the field did next to nothing; a single pixel closer it has to strike.
    field.move_by(-1, 0);
    // That is 42 hp in 200 frames. The tolerance is wide, since strikes don't come evenly.
    CHECK(harm_in(room, 200) == doctest::Approx(200 * 0.35 * 0.6).epsilon(0.25));
    const double halfway = (field.x() + room.place('P').x) / 2;  // to the victim
    // Looks for sparks within 4 px of the middle between field and player, so an arc that shows
    // only at its two ends would fail.
    const auto strikes = [&](const auto& spark) { return std::abs(spark.x - halfway) < 4; };
    CHECK(std::ranges::any_of(particles_system(particle_slot::electric_spark)->particles(), strikes));
    CHECK(count(kind_by_name("hud_get_hit")) <= 1);  // many in a row would cover the view
}

TEST_CASE("in low-spec mode a field has no haze, and its patches still bubble")
{
    scene room(yard);
    particle_registry_create();
    settings_set("low spec", true);
    room.put("anomaly_gas_generator_medium", 'a');
    room.step(200);
    CHECK(particles_system(particle_slot::gas_haze)->count() == 0);
    CHECK(particles_system(particle_slot::gas_droplets)->count() > 0);
    // Puts the shared setting back, and shows that the same field gets its haze without being made
    // anew.
    settings_set("low spec", false);
    CHECK(room.until([] { return particles_system(particle_slot::gas_haze)->count() > 0; }));
}

TEST_CASE_FIXTURE(zone, "radiation lies in disks, and outlasts its source")
{
    CHECK(radiation_get_amount() == 0);
    go_on_raid();
    const point feet = local_player()->position() + point{0, 8};
    // The map's own radiation would falsify the exact amounts below.
    raid_map()->grid_radiation.clear();
    set_radiation_disk(feet, 88, 3);
    CHECK(radiation_get_amount() == 88);
    // About 58.7 is left 48 px from the centre, and nothing at 104 px.
    CHECK(radiation_at(feet + point{48, 0}) == doctest::Approx(88 * 2 / 3.0));
    CHECK(radiation_at(feet + point{104, 0}) == 0);

    const instance_id source = create(kind_by_name("rad_50"), feet);
    step(300);
    CHECK(is_gone(source));
    // The source is gone by now, but what it added on top of the disk's 88 stays in the ground.
    CHECK(radiation_get_amount() > 88);
}

TEST_CASE_FIXTURE(zone, "hazards that reach the body don't change the cause of death")
{
    go_on_raid();
    raid_tally_now().last_damage_source = "grenade";
    local_player()->hp = 0;
    // Death takes some frames. The hazards may come only once the exit screen is up, while the
    // player still exists as a body.
    REQUIRE(until([] { return exists(family::exit_screen); }));
    REQUIRE(local_player());
    const point body = local_player()->position();
    // The test runs from the top for each subcase, so each body meets one hazard.
    SUBCASE("a patch") { create_anomaly_emitter(anomaly_fire_kind, body); }
    SUBCASE("arcs") { create(kind_by_name("anomaly_electric_generator"), body); }
    // It starts up and to the left of the body; at 8 px a frame it travels 240 px in the 30 frames
    // and so sweeps across it.
    SUBCASE("a shock wave") { create_as<emission_hitbox>(kind_by_name("emission_hitbox"), body - point{60, 60}).hspd = 8; }
    step(30);
    CHECK(raid_tally_now().last_damage_source == "grenade");
}

TEST_CASE("scorched soil goes with its patch, also when another one comes at once")
{
    scene room(yard);
    owned_surface view;
    view.ensure(480, 270);
    const target_scope target(view);
    // Tells whether this call painted soil anew, not whether soil is there: without a change since
    // the last call nothing is painted, which is why the second check below expects false.
    const auto is_painted = [] {
        record_drawing(true);
        draw_dead_soil();
        const bool painted = was_drawn("s_scorched_soil");
        record_drawing(false);
        return painted;
    };
    const instance_id patch = create_anomaly_emitter(kind_by_name("anomaly_electric"), room.place('P'));
    CHECK(is_painted());
    CHECK_FALSE(is_painted());

    destroy(patch);
    // One patch goes and another comes between two paintings, so their number is the same as
    // before. A repaint that depended on the number alone would leave the old stain.
    create_anomaly_emitter(kind_by_name("anomaly_electric"), room.place('a'));
    CHECK(is_painted());
}
