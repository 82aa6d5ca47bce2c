/*
 * Puts beasts into a small walled field with the player, lets frames pass and checks their states,
 * the harm they do and what they leave behind. Most tests set a beast's state, target or position
 * by hand to reach one moment quickly. room.watch then plays frames until its condition holds or
 * the given number has passed, and tells whether it held; room.harm collects the harm done and is
 * set to 0 before a stretch that is measured. The last tests build whole maps and look at
 * spawners, waves and life far from the player. A beast that may die is held by a handle, because
 * its reference would outlive it.
 */
#include "npc/states/beast_mind.h"
#include "people_scene.h"

#include "combat/bullets/bullet.h"
#include "combat/bullets/npc_damage.h"
#include "core/text.h"
#include "devtools/debug_switches.h"
#include "engine/graphics/recording.h"
#include "engine/space/collision.h"
#include "engine/world/sleep.h"
#include "environment/effects/particle_registry.h"
#include "environment/hazards/anomalies.h"
#include "foundation/difficulty.h"
#include "gunnery.h"
#include "inventory/placements.h"
#include "items/item_getters.h"
#include "npc/actors/monster.h"
#include "npc/npc_roster.h"
#include "npc/spawning/periodic_spawns.h"
#include "npc/spawning/spawn_tables.h"
#include "npc/spawning/spawning.h"
#include "npc/weighted_ai/sub_states.h"
#include "player/loadout.h"
#include "survey.h"
#include "world/raid_tally.h"
#include "worldgen/motion_grid.h"
#include "worldgen/objects/entrance.h"
#include "worldgen/raid_map.h"

namespace {

// 'a' to 'c' see the player, 'f' is too far off, and 'h' is walled in.
constexpr const char* clearing = R"(
    ##############################
    #............................#
    #............................#
    #............................#
    #..................#####.....#
    #............b.....#...#.....#
    #.....P......a.....#.h.#..f..#
    #............c.....#...#.....#
    #..................#####.....#
    #............................#
    #............................#
    #............................#
    ##############################)";

// Sleeping instances count as well, so something that has gone out of view isn't mistaken for
// something that is gone.
int all(std::string_view kind) { return count(kind_by_name(kind), who::asleep_too); }
double from_player(const instance& who) { return player_distance_local(who.position()); }

}

TEST_CASE("each monster hunts in its own way, dies, and leaves what it should, once")
{
    // A row without a missile expects nothing to be thrown. A missile can be any kind that
    // appears, such as the ghouls of the nest. A row without a carcass expects no body, but one
    // hud_outer_deity instead.
    const struct {
        const char* kind;
        npc_state attack;
        const char* missile;
        const char* carcass;
    } rows[] = {
        {"enemy_boar", npc_state::boar_frenata, nullptr, "boar"},
        {"enemy_boar_zombie", npc_state::boar_frenata, nullptr, "boar"},
        {"enemy_ghoul", npc_state::ghoul_attack1, "bullet_ghoul", "ghoul"},
        {"enemy_ghoul_2", npc_state::mutant_alert, nullptr, "ghoul"},
        {"enemy_rat", npc_state::mutant_alert, nullptr, "rat"},
        {"rat_v2", npc_state::mutant_alert, nullptr, "rat"},
        {"enemy_spider", npc_state::mutant_alert, nullptr, "spider"},
        {"enemy_spine", npc_state::mutant_alert, nullptr, "spider"},
        {"enemy_blink", npc_state::blink_attack1, nullptr, "blink"},
        {"enemy_big", npc_state::big_attack1, nullptr, "devourer"},
        {"enemy_anomaly_fire", npc_state::wraith_fire_alert, "bullet_wraith_fire", "cristallo_red"},
        {"enemy_anomaly_electric", npc_state::wraith_electric_alert, "light_electric_spark", "cristallo_blu"},
        {"enemy_infestation", npc_state::infestation_idle, "enemy_ghoul", "ghoul"},
        {"enemy_crystal_violet", npc_state::crystal_violet_alert, "bullet_crystal_violet", nullptr},
    };
    people_scene room(clearing);
    for (const auto& row : rows) {
        INFO(std::string(row.kind));
        npc& beast = room.person(row.kind, 'a');
        beast.move_by(-16, 32);  // the crystal needs the height
        room.harm = 0;
        // Both flags stay set once they are true, because attack, missile and harm needn't fall
        // into the same frame. Without a missile to wait for, the second starts as true.
        bool attacked = false, threw = !row.missile;
        CHECK(room.watch(
            [&] {
                attacked = attacked || beast.state == row.attack;
                threw = threw || all(row.missile) > 0;
                return attacked && threw && room.harm > 0;
            },
            2400));

        // The beast is stopped and put into the walled cell, so that it dies there from one known
        // shot and its carcass lies apart from the player.
        beast.state = npc_state::dummy;
        beast.stop_path();
        beast.set_position(room.place('h'));
        room.watch(1);
        beast.hp = 1;
        const npc& shooter = put_target(room.place('f'));
        // The bullet starts inside the cell, close to the beast, since a shot from outside would
        // hit the wall. It counts as the player's side although an npc fires it.
        bullet_create(bullet_kind::regular, room.place('h') - point{22, 0}, 0, 10, 10, shooter, factions::player);
        // Death removes the beast, so from here only the handle may be asked whether it still
        // lives.
        const handle<npc> doomed = beast;
        REQUIRE(room.watch([&] { return !doomed.living(); }, 10));
        CHECK(all_bodies_look_dead());
        // Plays a few more frames before counting, so that a second carcass would have appeared by
        // then.
        room.watch(3);
        REQUIRE(count(family::chest_general) == (row.carcass ? 1 : 0));
        if (const auto* const carcass = first_as<container>(family::chest_general)) {
            CHECK(carcass->tipo == row.carcass);
            CHECK(sprite_name(carcass->sprite()) != "s_vuoto");
        }
        CHECK(all("hud_outer_deity") == (row.carcass ? 0 : 1));
        // Clears everything for the next row, or its counts of bodies and missiles would include
        // those of this one.
        npc_delete(family::npc_parent);
        destroy_all(family::chest_general);
        destroy_all(family::bullet_parent);
    }
}

TEST_CASE("every beast lives beside the player, and one that is removed leaves nothing")
{
    people_scene room(clearing);
    for (const char* kind : {"enemy_wolf_brown", "enemy_wolf_brown", "enemy_boar", "enemy_boar_zombie", "enemy_rabbit",
             "enemy_crow", "enemy_ghoul", "enemy_ghoul_2", "enemy_rat", "rat_v2", "enemy_spider", "enemy_spine", "enemy_blink",
             "enemy_big", "enemy_anomaly_electric", "enemy_anomaly_fire", "enemy_infestation_port_1", "enemy_crystal_violet"})
        room.put(kind, 'a');
    room.watch(600);
    CHECK(room.harm > 100);
    // Deleting is not dying: neither carcasses nor the crystal's successor may appear.
    npc_delete(family::npc_parent);
    CHECK(count(family::chest_general) == 0);
    CHECK(all("hud_outer_deity") == 0);
}

TEST_CASE("a pack of wolves growls, circles, leaps and howls; a lone wolf runs")
{
    people_scene room(clearing);
    npc& wolf = room.person("enemy_wolf_brown", 'a');
    // Starts at full alertness, so that the wolf doesn't first have to notice the player.
    wolf.alert_player = wolf.alert_player_max;
    REQUIRE(room.watch([&] { return wolf.state == npc_state::wolf_ringhio; }, 60));
    // The test runs from the top for each subcase, so each starts with a single growling wolf.
    SUBCASE("alone")
    {
        CHECK(room.watch([&] { return wolf.state == npc_state::wolf_run_to_amico; }, 300));
        // A wolf without a pack must not leap at all within these 900 frames.
        CHECK_FALSE(room.watch([&] { return wolf.state == npc_state::wolf_attack_1; }, 900));
    }
    SUBCASE("three")
    {
        room.put("enemy_wolf_brown", 'b');
        room.put("enemy_wolf_brown", 'c');
        CHECK(room.watch([&] { return wolf.state == npc_state::wolf_attack_1; }, 1500));
        room.watch(600);
        CHECK(room.harm > 20);
        wolf.state = npc_state::wolf_ululato;
        // Shortens the howl to 60 frames, so that a wait of 90 is enough to see it end.
        wolf.beast->wolf_ululato_max = 60;
        CHECK(room.watch([&] { return wolf.state != npc_state::wolf_ululato; }, 90));
    }
}

TEST_CASE("two wolves with the player between them meet and attack, instead of changing places again and again")
{
    people_scene room(clearing);
    const point middle = room.place('a') - point{0, 64};
    local_player()->set_position(middle);
    npc &left = room.person("enemy_wolf_brown", 'a'), &right = room.person("enemy_wolf_brown", 'a');
    // The wolves stand 220 pixels apart with the player exactly halfway, so neither side is
    // favoured.
    left.set_position(middle - point{110, 0});
    right.set_position(middle + point{110, 0});
    const auto leaps = [](const npc& wolf) { return wolf.state == npc_state::wolf_attack_1; };
    CHECK(room.watch([&] { return leaps(left) || leaps(right); }, 400));
}

TEST_CASE("a beast whose prey dies under its leap doesn't fly on across the field")
{
    people_scene room(clearing);
    // The player is walled in, so the prey is the one that the beast can reach.
    local_player()->set_position(room.place('h'));
    for (const auto& [kind, leap] :
        {std::pair("enemy_wolf_brown", npc_state::wolf_attack_1), {"enemy_big", npc_state::big_attack1}}) {
        INFO(std::string(kind));
        npc& beast = room.person(kind, 'a');
        npc& prey = put_target(beast.position() - point{60, 0});
        prey.faction = factions::bandits;
        beast.target = beast.search_target_id = prey;
        // The speed points to the left, where the prey stands 60 pixels away, so the beast is in
        // the middle of its leap when the prey dies.
        beast.hspd = -3;
        beast.state = leap;
        room.watch(1);
        prey.hp = 0;
        room.watch(2);
        const point there = beast.position();
        room.watch(20);
        // The bound is the way that the beast could walk in these 20 frames. Keeping the speed of
        // 3 from the leap would carry it 60 pixels.
        CHECK(distance(beast.position(), there) <= 20 * beast.spd_not_alerted());
        npc_delete(beast);
    }
}

TEST_CASE("a ghoul's spit hits a player who stands still, from every side")
{
    people_scene room(clearing);
    for (const double side : {0, 90, 180, 270}) {
        INFO(side);
        npc& ghoul = room.person("enemy_ghoul", 'a');
        // Puts the ghoul 60 pixels from the player, in each of the four directions in turn.
        ghoul.set_position(room.place('P') + step_towards(side, 60));
        ghoul.target = local_player();
        ghoul.state = npc_state::ghoul_attack1;
        REQUIRE(room.watch([&] { return ghoul.state != npc_state::ghoul_attack1; }, 60));
        CHECK(all("bullet_ghoul") == 1);
        // The ghoul is stopped after its one spit, and the harm counted so far is dropped, so that
        // what follows comes from the missile in flight.
        ghoul.state = npc_state::dummy;
        room.harm = 0;
        CHECK(room.watch([&] { return room.harm > 0; }, 30));
        npc_delete(family::npc_parent);
    }
}

TEST_CASE("a boar paws the ground, charges faster than it runs, and slides past")
{
    people_scene room(clearing);
    npc& boar = room.person("enemy_boar", 'a');
    // Two cells more distance give the boar room to get up to speed before it reaches the player.
    boar.move_by(32, 0);
    boar.target = local_player();
    boar.state = npc_state::boar_raspare;
    const point start = boar.position();
    REQUIRE(room.watch([&] { return boar.state == npc_state::boar_carica; }, 90));
    // While it paws the ground it must stay almost where it began; the charge starts only
    // afterwards.
    CHECK(distance(boar.position(), start) < 4);
    room.watch(30);
    // After 30 frames the boar must have covered at least 1.3 times what running would give,
    // measured from the place where it pawed.
    CHECK(distance(boar.position(), start) > 30 * 1.3 * boar.spd_alerted());
    REQUIRE(room.watch([&] { return boar.state == npc_state::mutant_patrol; }, 200));
    CHECK(room.harm > 0);
    // It came from the right, so ending more than 16 pixels to the left of the player means that
    // it went past him.
    CHECK(boar.x() < local_player()->x() - 16);
}

TEST_CASE("a boar that was shot while it slid slides as far the next time")
{
    people_scene room(clearing);
    npc& boar = room.person("enemy_boar", 'a');
    // Starting the charge 6 pixels from the player makes the slide begin almost at once.
    boar.set_position(local_player()->position() + point{6, 0});
    boar.target = local_player();
    boar.state = npc_state::boar_carica;
    const auto slides = [&] { return boar.state == npc_state::boar_frenata; };
    REQUIRE(room.watch(slides, 10));
    room.watch(40);
    REQUIRE(slides());
    // The shot does only 1 damage. It is there to break off a slide that has already lasted 40
    // frames.
    bullet_create(bullet_kind::regular, boar.position() - point{22, 0}, 0, 10, 1, *local_player(), factions::player);
    REQUIRE(room.watch([&] { return !slides(); }, 10));
    REQUIRE(room.watch(slides, 600));
    // Time left over from the broken slide would end this one after a few frames, so it has to
    // last for 50 frames from its start.
    CHECK_FALSE(room.watch([&] { return !slides(); }, 50));
}

TEST_CASE("a boar keeps its hide while it paws the ground")
{
    people_scene room(clearing);
    record_drawing(true);
    // Each kind of boar has its own sprite for pawing, and the one drawn must belong to the kind
    // that was created.
    for (const auto& [kind, shown] :
        {std::pair("enemy_boar", "s_enemy_cinghiale_raspare"), {"enemy_boar_zombie", "s_boar_zombie_raspare"}}) {
        npc& boar = room.person(kind, 'a');
        boar.target = local_player();
        boar.state = npc_state::boar_raspare;
        room.watch(5);
        CHECK(was_drawn(shown));
        boar.delete_npc = true;
        destroy(boar);
        room.step(2);
    }
}

TEST_CASE("a boar that is too big for the gap in which the player hides paces before it, instead of trembling")
{
    people_scene room(clearing);
    player& hidden = *local_player();
    const rectangle body = hidden.bounding_box();
    // Two rows of blocks form a passage. Around the player it leaves 1 pixel above and below his
    // body; from column 1 on, to his right, it leaves 6 above and 12 below, so the boar can come
    // near but not reach him.
    for (int column = -1; column <= 4; ++column) {
        const double above = column < 1 ? 1 : 6, below = column < 1 ? 1 : 12;  // the way to the gap is wider
        create(family::solid, {hidden.x() - 8 + 16 * column, body.top - above - 16});
        create(family::solid, {hidden.x() - 8 + 16 * column, body.bottom + below});
    }
    npc& boar = room.person("enemy_boar", 'a');
    boar.set_position(hidden.position() + point{30, 0});
    boar.target = hidden;
    boar.state = npc_state::boar_alert;
    int turns = 0;
    double last_step = 0;
    room.watch(
        [&] {
            // Frames without vertical movement are skipped, so last_step keeps the last real step.
            // A turn is counted when the sign changes: steps of 2, 2 and -1 make one turn.
            if (const double step = boar.y() - boar.previous_position().y; step != 0) {
                turns += step * last_step < 0;
                last_step = step;
            }
            // Never ends the watch early, so the turns are counted over all 300 frames.
            return false;
        },
        300);
    CHECK(boar.state == npc_state::boar_alert);
    // Fewer than 16 turns in 300 frames means that the boar keeps a direction for about 19 frames
    // on average. Trembling would turn it nearly every frame.
    CHECK(turns < 16);
}

TEST_CASE(
    "a monster faces where it goes, not where it is jostled or doubles back at once, and at rest stays as a script has turned it")
{
    people_scene room(clearing);
    npc& boar = room.person("enemy_boar", 'f');
    boar.state = npc_state::dummy;
    // Moves the boar one frame for each step and gives the side that it faces afterwards. The boar
    // keeps its state between calls, so the checks below depend on their order.
    const auto side_after = [&](std::initializer_list<double> steps) {
        for (const double step : steps) {
            boar.set_velocity({step, 0});
            room.step();
        }
        return boar.x_scale();
    };
    CHECK(side_after({-2, -2, -2}) == -1);
    // Four frames to the right directly after it turned left are too soon to turn it again.
    CHECK(side_after({2, 2, 2, 2}) == -1);
    CHECK(side_after({-2, -2, -2, -2}) == -1);
    // Steps that alternate are jostling and must not turn it either, while the three steady ones
    // that follow must.
    CHECK(side_after({2, -2, 2, -2}) == -1);
    CHECK(side_after({2, 2, 2}) == 1);
    // Turned by hand as a script would do it, and then left at rest: frames without movement must
    // not turn it back.
    boar.set_scale(-1, 1);
    CHECK(side_after({0, 0}) == -1);
}

TEST_CASE("a wolf stands still after its leap instead of running on the spot, and a pawing boar isn't hidden by its dust")
{
    people_scene room(clearing);
    npc& wolf = room.person("enemy_wolf_brown", 'a');
    wolf.target = *local_player();
    wolf.state = npc_state::wolf_attack_1;
    REQUIRE(room.watch([&] { return wolf.state == npc_state::wolf_alert; }, 120));
    // Equal positions in two frames mean that the wolf stands, so the sprite for moving would show
    // it running on the spot.
    CHECK(wolf.position() == wolf.previous_position());
    CHECK(wolf.sprite() != wolf.sprite_move);
    destroy(wolf, farewell::quiet);

    npc& boar = room.person("enemy_boar", 'b');
    boar.target = *local_player();
    boar.state = npc_state::boar_raspare;
    REQUIRE(room.watch([&] { return boar.state == npc_state::boar_carica; }, 120));
    CHECK(boar.x_scale() == -1);  // it looks at its prey
    // The dust must be visible, which needs at least 4 grains, but stay thin enough that the boar
    // can be seen through it.
    const std::size_t grains = particles_system(particle_slot::boar_dust)->count();
    CHECK(grains >= 4);
    CHECK(grains <= 12);
}

TEST_CASE("a blink that strikes again at once swings its claws as long as before")
{
    people_scene room(clearing);
    npc& blink = room.person("enemy_blink", 'a');
    blink.target = *local_player();
    // With almost no recovery the next blow follows at once, which is when something left over
    // from the last one could cut it short.
    blink.beast->attack_recovery = 1;
    blink.set_position(local_player()->position() + point{10, 0});
    blink.state = npc_state::mutant_alert;
    for (int blow = 0; blow < 3; ++blow) {
        REQUIRE(room.watch([&] { return blink.state == npc_state::blink_attack1; }, 10));
        // Each blow has to last for another 15 frames and then end within 30. The second and third
        // are the ones that follow another blow directly.
        for (int frame = 0; frame < 15; ++frame) {
            room.step();
            REQUIRE(blink.state == npc_state::blink_attack1);
        }
        REQUIRE(room.watch([&] { return blink.state == npc_state::mutant_alert; }, 30));
    }
}

TEST_CASE("a spider rears up for its bite, and doesn't flicker at the edge of its reach")
{
    people_scene room(clearing);
    npc& spider = room.person("enemy_spider", 'a');
    spider.target = *local_player();
    // Puts the spider at a given distance with its way and goal cleared, plays one frame and tells
    // whether the rearing sprite was drawn. Whether it reared before is carried over from call to
    // call.
    const auto rears_at = [&](double away) {
        spider.state = npc_get_state_alert(spider.npc_id);
        spider.stop_path();
        spider.move_point = {};
        spider.set_position(local_player()->position() + point{away, 0});
        record_drawing(true);
        room.watch(1);
        const bool rears = was_drawn("s_spider_move_rearing");
        record_drawing(false);
        return rears;
    };
    CHECK_FALSE(rears_at(46));
    CHECK(rears_at(34));
    // The same 46 pixels give two answers: no rearing when it comes from outside, but it goes on
    // when the spider was already up at 34. The limit for ending lies beyond the one for starting,
    // so small movements at the edge don't switch it.
    CHECK(rears_at(46));
    CHECK_FALSE(rears_at(70));
}

TEST_CASE("a greater ghoul that hunts rouses the ghouls around it, and only those")
{
    people_scene room(clearing);
    npc& leader = room.person("enemy_ghoul_2", 'P');
    npc &beside = room.person("enemy_ghoul", 'P'), &far = room.person("enemy_ghoul", 'f');
    // Both ghouls are put into an idle state, so that the rousing must come from the leader.
    beside.state = far.state = npc_state::dummy;
    CHECK(room.watch([&] { return beside.beast->ghoul_buffed_timer > 0; }, 400));
    CHECK(far.beast->ghoul_buffed_timer == 0);
    CHECK(leader.beast->ghoul_buffed_timer == 0);
}

TEST_CASE("however hard the hit, the blood is a handful of drops")
{
    people_scene room(clearing);
    const npc& shooter = put_target(room.place('f'));
    const handle<npc> boar = room.person("enemy_boar", 'h');
    // The damage is enormous, so a number of drops that grew with it would fill the room.
    bullet_create(bullet_kind::regular, room.place('h') - point{22, 0}, 0, 10, 30000, shooter, factions::player);
    REQUIRE(room.watch([&] { return !boar.living(); }, 10));
    CHECK(all("blood") > 0);
    CHECK(all("blood") < 100);
}

TEST_CASE("a wraith is hit where it glows, from whichever side of its middle")
{
    people_scene room(clearing);
    const npc& shooter = put_target(room.place('f'));
    for (const char* kind : {"enemy_anomaly_fire", "enemy_anomaly_electric"}) {
        npc& wraith = room.person(kind, 'a');
        wraith.state = npc_state::dummy;
        for (const point aside : {point{0, -7}, {0, 7}, {-7, 0}, {7, 0}}) {
            // For a point above or below the middle the shot flies level, and for one to the side
            // it flies along the other axis. Each bullet so passes 7 pixels beside the middle.
            const double aim = aside.x == 0 ? 0 : 90, hp = wraith.hp;
            // Goes 30 pixels back from the aimed point against the flight. For the point 7 above
            // the middle and an aim of 0, the muzzle lies 30 to the left and 7 up.
            const point muzzle = wraith.position() + aside - step_towards(aim, 30);
            bullet_create(bullet_kind::regular, muzzle, aim, 10, 5, shooter, factions::player);
            CHECK(room.watch([&] { return wraith.hp < hp; }, 10));
        }
        npc_delete(wraith);
    }
}

TEST_CASE("under automatic fire a beast flashes at every hit, but the large violet crystals are no strobe lights")
{
    people_scene room(clearing);
    constexpr std::pair<const char*, int> cases[] = {
        {"enemy_wolf_brown", 8}, {"enemy_crystal_violet", 2}, {"enemy_crystal_violet_npp", 2}};
    for (const auto& [kind, expected] : cases) {
        npc& target = room.person(kind, 'a');
        int flashes = 0;
        for (int hit = 0; hit < 8; ++hit) {
            target.flash(hit_flash::normal);
            // Asks directly after each hit whether the flash was taken. The 6 frames that follow
            // must let it fade, or the next hit would be counted without a flash of its own.
            flashes += target.shader_hit == hit_flash::normal;
            room.step(6);
        }
        CHECK(flashes == expected);
        npc_delete(target);
    }
}

TEST_CASE("wolves eat the dead, two at a time")
{
    people_scene room(clearing);
    for (int i = 0; i < 4; ++i)
        room.put("enemy_wolf_brown", 'f');
    // A single body for four wolves, so that they have to compete for it.
    container_create(room.place('f') + point{0, 32}, key("bandit_rookie_normal"));
    int most = 0;
    room.watch(
        [&] {
            int eaters = 0;
            for (const npc& wolf : each_npc())
                eaters += wolf.state == npc_state::wolf_eat;
            // Keeps the highest number of eaters seen at the same time. A result of exactly 2
            // proves both that wolves do eat and that a third is never let in.
            most = std::max(most, eaters);
            return false;
        },
        400);
    CHECK(most == 2);
}

TEST_CASE("rabbits and crows flee, and a crow leaves nothing")
{
    people_scene room(clearing);
    npc& rabbit = room.person("enemy_rabbit", 'P');
    room.put("enemy_crow", 'P');
    CHECK(room.watch([&] { return from_player(rabbit) > 64 && all("enemy_crow") == 0; }, 900));
    // This crow is killed instead of flying off, to show that its death leaves no body. The rabbit
    // below must leave one.
    room.person("enemy_crow", 'f').hp = 0;
    room.watch(4);
    CHECK(room.harm == 0);
    CHECK(count(family::chest_general) == 0);
    rabbit.hp = 0;
    room.watch(4);
    CHECK(count(family::chest_general) == 1);
}

TEST_CASE("a crow in the air flies on when whoever startled it dies")
{
    people_scene room(clearing);
    const handle<npc> crow = room.person("enemy_crow", 'f');
    npc& passer_by = put_target(room.place('f') + point{0, 40});
    passer_by.faction = factions::bandits;
    // It is the bandit 40 pixels away who startles the crow, so his death takes away the reason
    // for its flight.
    REQUIRE(room.watch([&] { return crow.living()->state == npc_state::crow_escape; }, 60));
    room.watch(20);
    passer_by.hp = 0;
    // Any state other than the escape while the crow lives would fail. The test for life comes
    // first, because the crow is removed in the course of this watch.
    CHECK_FALSE(room.watch([&] { return crow.living() && crow.living()->state != npc_state::crow_escape; }, 400));
    CHECK(!crow.living());
}

TEST_CASE("a nest lets out three ghouls, then one at a time up to fifteen, and only while it sees prey")
{
    people_scene room(clearing);
    // A nest inside the walls sees nobody, so it must stay quiet for as long as the second one is
    // given to begin.
    room.put("enemy_infestation", 'h');
    room.watch(200);
    REQUIRE(all("enemy_ghoul") == 0);
    room.put("enemy_infestation", 'a');
    REQUIRE(room.watch([] { return all("enemy_ghoul") > 0; }, 200));
    // The first three come in the same frame, so the count is 3 as soon as it is above 0.
    CHECK(all("enemy_ghoul") == 3);
    for (const npc& ghoul : each_npc(kind_by_name("enemy_ghoul")))
        CHECK_FALSE(at_point(ghoul.position(), family::npc_parent, {.except = &ghoul}));
    room.watch(600);
    // The watch goes on long enough for the nest to reach its limit and stay there.
    CHECK(all("enemy_ghoul") == 15);
}

TEST_CASE("a monster gives up prey that hides, and goes for people too")
{
    people_scene room(clearing);
    npc& spider = room.person("enemy_spider", 'a');
    REQUIRE(room.watch([&] { return spider.state == npc_state::mutant_alert; }, 200));
    room.watch(10);
    // The way covered in one frame equals the alerted speed, so the spider is really hunting and
    // not just in that state.
    CHECK(distance(spider.position(), spider.previous_position()) == doctest::Approx(spider.spd_alerted()));
    local_player()->set_position(room.place('h'));
    // With the player out of sight the hunt has to go on for 110 frames, and then end within the
    // next 20.
    CHECK_FALSE(room.watch([&] { return spider.state == npc_state::mutant_patrol; }, 110));
    CHECK(room.watch([&] { return spider.state == npc_state::mutant_patrol; }, 20));
    CHECK(spider.alert_player < spider.alert_player_max);  // it has calmed down

    npc& victim = put_target(spider.position() + point{-40, 0});
    victim.faction = factions::bandits;
    CHECK(room.watch([&] { return damage_taken(victim) > 0; }, 400));
}

TEST_CASE("beasts bite whoever leans on a wall as often as anybody, but don't follow into a fire")
{
    people_scene room(clearing);
    const point here = local_player()->position(), nearby = here + point{56, 0};
    const auto beast = [&](std::string_view kind) -> npc& { return create_as<npc>(kind_by_name(kind), nearby); };
    SUBCASE("a wall that juts out of its own cells")
    {
        // The row of blocks starts 21 pixels above the player, not at a multiple of 16 from him,
        // so it stands across two rows of cells.
        for (int beside = -3; beside <= 3; ++beside)
            create(family::solid, {here.x - 8 + 16 * beside, here.y - 21});
        // The ways are searched on this grid, so it must be made again after the walls were
        // placed.
        make_motion_grid();
        for (const char* kind : {"enemy_rat", "rat_v2", "enemy_spider"}) {
            INFO(std::string(kind));
            const instance_id biter = beast(kind).id();
            room.harm = 0;
            room.watch(900);
            // With one bite in thirty frames, 900 frames allow 30 bites at most. At least 8 are
            // asked for, so that the approach and some misses don't fail the test.
            CHECK(room.harm >= 8 * npc_get_damage_melee("rat") * difficulty_get(difficulty::enemy_mutant_damage));
            npc_delete(biter);
        }
    }
    SUBCASE("a yard whose gaps are too narrow for ways")
    {
        for (int beside = -2; beside <= 2; ++beside) {
            create(family::solid, {here.x - 8 + 16 * beside, here.y - 21});
            // The two outer blocks stand 16 pixels higher than those between them. With blocks 16
            // pixels high, 13 pixels stay open at the ends and 29 in the middle.
            create(family::solid, {here.x - 8 + 16 * beside, here.y + (std::abs(beside) == 2 ? 8 : 24)});
        }
        make_motion_grid();
        create_anomaly_emitter(kind_by_name("anomaly_fire"), here - point{0, 36});  // behind the wall, and not in the way
        npc& boar = beast("enemy_boar");
        // Target and charge are set by hand, so that the boar comes straight at the player and not
        // along a way from the grid.
        boar.target = *local_player();
        boar.state = npc_state::boar_carica;
        CHECK(room.watch([&] { return room.harm > 0; }, 200));
    }
    SUBCASE("a fire")
    {
        double radius = 0;
        // An empty subcase is enough here: the radius stays 0 and all eight fires burn at one
        // point. The other subcase makes a ring of them, one for every 45 degrees.
        SUBCASE("at his feet") {}
        SUBCASE("all around him") { radius = 40; }
        for (int way = 0; way < 360; way += 45)
            create_anomaly_emitter(kind_by_name("anomaly_fire"), here + step_towards(way, radius));
        const handle<npc> rat = beast("enemy_rat");
        room.watch(900);
        REQUIRE(rat.living());
        // The rat must still be hunting and unhurt after 900 frames, so it neither ran into the
        // fire nor gave up.
        CHECK(rat.living()->state == npc_state::mutant_alert);
        CHECK(rat.living()->hp >= npc_get_hp("rat"));
    }
}

TEST_CASE("bites: one in thirty frames whatever the pack, less through armour, more from a roused ghoul; the biter is named")
{
    people_scene room(clearing);
    const auto chew = [&](int frames) {
        room.watch([] { return !local_player()->hit; }, 1);
        room.harm = 0;
        room.watch(frames);
        return room.harm;
    };
    npc& ghoul = room.person("enemy_ghoul", 'P');
    // Both ghouls stand on the player in an idle state, so what he suffers comes from touching
    // them and not from an attack of their own.
    ghoul.state = room.person("enemy_ghoul", 'P').state = npc_state::dummy;
    const double raw = npc_get_damage_melee("ghoul") * difficulty_get(difficulty::enemy_mutant_damage);
    dress_player("armor_bandit_1");
    // The armour takes its share off each bite: a value of 0.25 would let three quarters of the
    // raw damage through.
    const double bite = raw * (1 - item_armor_get_pierce("armor_bandit_1"));
    room.watch(5);
    // 90 frames hold three bites of one in thirty. Two ghouls biting independently would make it
    // six.
    CHECK(chew(90) == doctest::Approx(3 * bite).epsilon(0.03));
    CHECK(local_player()->mutant_slow_multiplier == 0.5);
    CHECK(player_loadout_get_durability(*local_player(), placement::armor) < 100);
    // A single roused ghoul in the pair is enough to make the next bite half as strong again.
    ghoul.beast->ghoul_buffed_timer = 1;
    CHECK(chew(30) == doctest::Approx(1.5 * bite).epsilon(0.03));

    killer_record& killer = raid_tally_now().who_killed_player;
    // Filled with a weapon beforehand, so that "no_weapon" below shows that the bite overwrites
    // it.
    killer.weapon_id = "makarov";
    local_player()->hp = 1;
    REQUIRE(room.until([&] { return killer.show; }, 40));
    CHECK(killer.npc_id == "ghoul");
    CHECK(killer.weapon_id == "no_weapon");
    CHECK(raid_tally_now().last_damage_source == "mutant_melee");
}

TEST_CASE("an armed mutant weighs its options")
{
    people_scene room(clearing);
    npc& zombie = room.person("enemy_zombie", 'a');
    zombie.faction = factions::mutants;
    // Tells whether the given sub-state comes up within so many frames. The checks made with it
    // depend on the reload, with which each subcase begins.
    const auto does = [&](int code, int frames) {
        return room.watch([&] { return zombie.weighted->human_state_now == code; }, frames);
    };
    REQUIRE(does(sub_state::reload, 2));

    SUBCASE("it shoots, and goes back to its patrol when the enemy is gone")
    {
        CHECK(room.watch([&] { return room.harm > 0; }, 3000));
        local_player()->set_position(room.place('h'));
        // Besides walling the player in, this makes the zombie forget him at once, so that the way
        // back to the patrol can begin.
        zombie.target = nullptr;
        CHECK(does(sub_state::patrol, 900));
    }
    SUBCASE("only a flash ends a reload early")
    {
        zombie.force_moving_towards_player = true;
        // The order to move towards the player is given, but it must not break off the reload that
        // is under way.
        CHECK_FALSE(does(sub_state::approach, 20));
        zombie.grenade_flash = true;
        CHECK(does(sub_state::flashed, 9));
        CHECK(room.watch([&] { return !zombie.grenade_flash; }, 301));
    }
    SUBCASE("it gives up a way that there is not")
    {
        local_player()->set_position(room.place('h'));
        REQUIRE(does(sub_state::patrol, 300));
        // The timer runs out in the next frame. The test lets that happen first and only then sets
        // the state and the order to approach.
        zombie.set_timer(npc::timer_hunt_player, 1);
        room.watch(1);
        zombie.state = npc_state::human_general;
        zombie.force_moving_towards_player = true;
        REQUIRE(does(sub_state::approach, 10));
        // The player is behind walls, so there is no way to him, and the approach has to end by
        // itself within 70 frames.
        CHECK(room.watch([&] { return zombie.weighted->human_state_now != sub_state::approach; }, 70));
    }
}

TEST_CASE("outside a raid spawners bring nobody, and dens only those without a tier")
{
    people_scene room(clearing);
    for (const char* marker : {"enemy_spawner_general_bandit", "enemy_spawner_electric_anomaly", "spawn_crimson"})
        room.put(marker, 'f');
    room.watch(11);
    CHECK(count(family::npc_parent) == 0);
    // The spawners must have removed themselves, even though they brought nobody.
    CHECK(all("enemy_spawner_parent") == 0);
    // The size of a pack varies between 3 and 5, so the den is tried many times. Comparing with
    // the number of wolves shows that nothing else came with them.
    for (int i = 0; i < 20; ++i) {
        room.put("wolf_spawn", 'f');
        const int pack = count(family::npc_parent);
        CHECK((pack >= 3 && pack <= 5 && pack == all("enemy_wolf_brown")));
        npc_delete(family::npc_parent);
    }
}

TEST_CASE("a raid: spawners, hunters and life off screen")
{
    map_survey game;
    game.build(area_id::forest, 3);
    game.go_in();
    // The condition sets the player's health to 100 in each frame and then compares it with 0,
    // which is never true. All the frames are therefore played, and the player can't die in them.
    const auto live = [&](int frames) { game.until([] { return (local_player()->hp = 100) == 0; }, frames); };
    CHECK(all("enemy_wolf_brown") > 0);
    CHECK(all("enemy_spawner_parent") == 0);

    const int bandits = all("enemy_human_bandit_novice");
    create(kind_by_name("enemy_spawner_general_bandit"), {400, 400});
    CHECK(all("enemy_human_bandit_novice") == bandits + 1);

    npc_spawn_near_player(kind_by_name("enemy_spine"), 3, true);
    // The newest of a kind has the highest index, so count - 1 is the one spawned last.
    const npc& hunter = *as_npc(nth(kind_by_name("enemy_spine"), count(kind_by_name("enemy_spine")) - 1));
    // The tolerance of 0.08 allows about 21 pixels either way, so roughly 239 to 281 pixels from
    // the player.
    CHECK(from_player(hunter) == doctest::Approx(260).epsilon(0.08));
    CHECK(check_position_free(hunter.position()));
    live(6);
    CHECK(hunter.target.id() == player_get_local());
    npc_delete(family::npc_parent);

    // Far from the player, by the older rules: a devourer on a route, and a bandit and a trader beside it.
    debug_switches().roaming_enabled = false;
    // The place is chosen on the other side of x = 2000, which keeps it at least 1000 pixels from
    // the player wherever he entered.
    const point far{local_player()->x() > 2000 ? 700.0 : 3000.0, 1500};
    // Puts a new npc to sleep before it joins the roster, as its life off screen is what is
    // tested. Only mutants follow a route.
    const auto enrol = [&](const char* kind) -> npc& {
        npc& made = create_as<npc>(kind_by_name(kind), far);
        made.follow_path = made.is_a(family::enemy_mutant_parent);
        sleep(made);
        roster_add(made);
        return made;
    };
    npc& walker = enrol("enemy_big");
    walker.lista_path = {far, far + point{8, 0}};
    npc& bandit = enrol("enemy_human_bandit_regular");
    const npc& trader = enrol("forest_trader");
    // Without any power the bandit must lose the fight against the beast that passes.
    raid_npc_roster()[static_cast<std::size_t>(*bandit.ai_roster_index)].power = 0;
    // Both have to happen: the bandit dies and the walker gets to the second point of its route, 8
    // pixels further on.
    CHECK(game.until([&] { return bandit.hp < 0 && walker.path_position_now == 1; }, 4000));
    CHECK(walker.x() > far.x + 5);
    CHECK(walker.hp > 0);
    CHECK(trader.hp > 0);
    // A dead npc must leave the roster, while the trader beside him was not attacked at all.
    CHECK(roster_npc(*bandit.ai_roster_index) == nullptr);
}

TEST_CASE("every map has its inhabitants, each with room to stand, and none of them stays parked")
{
    const struct {
        area_id area;
        std::string_view kinds;
    } rows[] = {
        {area_id::forest, "enemy_human_bandit_boss enemy_human_bandit_novice enemy_wolf_brown enemy_boar enemy_rabbit"},
        {area_id::makeshift_camp, "boss_arman enemy_human_bandit_boss_outpost enemy_human_bandit_novice enemy_ghoul"},
        {area_id::industrial_area, "enemy_human_bandit_novice enemy_blink enemy_spider enemy_boar"},
        {area_id::swamp, "boss_phantom enemy_big enemy_blink enemy_ghoul enemy_spider"},
        {area_id::mall, "boss_killa enemy_ghoul enemy_anomaly_electric scientist scientist_2"},
        {area_id::city, "boss_city enemy_boss_city_guard enemy_ghoul rat_v2"},
        {area_id::power_plant, "watcher_general enemy_anomaly_fire enemy_spine enemy_boar_zombie"},
    };
    map_survey game;
    for (const auto& row : rows) {
        game.build(row.area, 1);
        // Looked at before the player goes in. Two npcs at exactly the same point would mean that
        // one was placed on top of the other.
        for (const npc& one : each_npc())
            if (const instance* const other = nearest(family::npc_parent, one.position(), &one))
                CHECK_MESSAGE(
                    other->position() != one.position(), facts_of(one.kind()).name, " on map ", static_cast<int>(row.area));
        game.go_in();
        for (const std::string_view kind : split_words(row.kinds))
            CHECK_MESSAGE(all(kind) > 0, std::string(kind), " on map ", static_cast<int>(row.area));
        // Sleeping npcs are included, since those far from the player are the ones most likely to
        // be left in the idle state.
        for (const npc& one : each_npc(who::asleep_too))
            CHECK(one.state != npc_state::dummy);
    }
}

TEST_CASE("waves come to the mall out of the player's sight, and everybody has room to stand, even where a fire burns")
{
    map_survey game;
    game.build(area_id::mall, 1);
    for (const npc& ghoul : each_npc(kind_by_name("enemy_ghoul")))
        CHECK_FALSE(at_point(ghoul.position(), family::npc_parent, {.except = &ghoul}));
    game.go_in();
    const point here = local_player()->position(), gate = here - point{500, 0};
    // Calls the spawning ten times and gives the growth in number, so that a single call which
    // brings nobody doesn't decide the result.
    const auto newcomers = [] {
        const int before = count(family::npc_parent);
        for (int i = 0; i < 10; ++i)
            periodic_spawns();
        return count(family::npc_parent) - before;
    };
    // With the gate as the only point nobody comes. With the player's own place as a second one
    // they do come, but at the gate and not beside him.
    waves_of_this_map().points = {gate};
    CHECK(newcomers() == 0);
    waves_of_this_map().points = {here, gate};
    // Plays one frame, then looks at everybody within 200 pixels of the gate. Nobody there may
    // stand in a fire or touch another npc, asleep or awake.
    const auto check_room_to_stand = [&] {
        game.step();
        for (const npc& one : each_npc())
            if (distance(one.position(), gate) < 200) {
                CHECK_FALSE(anomaly_hazard_at_point(one.position()));
                CHECK_FALSE(at_point(one.position(), family::npc_parent, {.except = &one, .seen = who::asleep_too}));
            }
    };
    // A sleeping ghoul already takes up the very spot at the gate, so the newcomers have to be
    // placed around it.
    sleep(create(kind_by_name("enemy_ghoul"), gate));
    CHECK(newcomers() > 0);
    CHECK_FALSE(at_point(here, family::npc_parent));
    CHECK(at_point(gate, family::npc_parent));
    check_room_to_stand();
    // The second wave comes to the same gate with a fire burning on it, and the check for room is
    // made again.
    create_anomaly_emitter(kind_by_name("anomaly_fire"), gate);
    CHECK(newcomers() > 0);
    check_room_to_stand();
}

TEST_CASE("who hunts the player in a large interior comes from that interior")
{
    map_survey game;
    game.build(area_id::mall, 1);
    game.go_in();
    const kind_id spine = kind_by_name("enemy_spine");
    int hunted_indoors = 0;
    for (const instance& thing : each(kind_by_name("indoor"), who::asleep_too)) {
        const auto* const door = dynamic_cast<const entrance*>(&thing);
        // Doors without a destination and those that don't lead indoors say nothing about large
        // interiors.
        if (!door || !door->leads_somewhere() || !is_indoors(door->arrival()))
            continue;
        local_player()->set_position(door->arrival());
        const int before = all("enemy_spine");
        npc_spawn_near_player(spine);
        // Nobody may come if there is no fitting place, so such a door is passed over.
        if (all("enemy_spine") == before)
            continue;
        path way;
        // If the grid has a way from the player to the newest spine, both are in the same
        // interior.
        CHECK(room_path_grid()->search(local_player()->position(), nth(spine, count(spine) - 1)->position(), way));
        ++hunted_indoors;
    }
    // Without this the test would pass even if each door had been skipped.
    CHECK(hunted_indoors > 0);
}
