/*
 * Places people in small rooms drawn as text, or on whole generated maps, runs the game frame by
 * frame and checks what they do. A letter in the drawing is a mark where someone can be put or
 * moved to. Waiting with watch heals the player in every frame and adds the damage up in harm, so
 * a test can tell whether shots hit; step and until run frames without that help. Many tests set
 * fields directly to reach a situation quickly, then wait for a condition within a limit of
 * frames.
 */
#include "people_scene.h"

#include "ai/core/ai_signals.h"
#include "dialogue/story_actions.h"
#include "engine/input/input_feed.h"
#include "engine/world/sleep.h"
#include "environment/hazards/anomalies.h"
#include "environment/light/light.h"
#include "environment/weather/emission.h"
#include "foundation/difficulty.h"
#include "game/menu/pause.h"
#include "game/raid/air_drop.h"
#include "game_ui/hud/speech_text.h"
#include "gunnery.h"
#include "modder.h"
#include "mods/mod_events.h"
#include "npc/actors/activity_arms.h"
#include "npc/actors/npc_setup.h"
#include "npc/actors/solid_movement.h"
#include "npc/npc_roster.h"
#include "npc/states/navigation.h"
#include "npc/states/position_searches.h"
#include "npc/states/targets.h"
#include "npc/weighted_ai/sub_states.h"
#include "npc/weighted_ai/weighted_searches.h"
#include "progression/kills.h"
#include "progression/statistics.h"
#include "survey.h"
#include "world/raid_tally.h"
#include "worldgen/free_spot.h"
#include "worldgen/raid_map.h"

namespace {

// The player in the west, walls to hide behind in the east, and a closed cell with 'h' in it.
constexpr const char* yard = R"(
    ############################
    #..........................#
    #.........b................#
    #............##............#
    #............##.......####.#
    #..P.....a............#.h#.#
    #............##.......####.#
    #............##............#
    #.........c......d.........#
    #..........................#
    ############################)";

// Two columns of three face each other across open ground, while the player sits in a walled cell
// out of sight and out of the line of fire.
constexpr const char* field = R"(
    ######################
    #..a..........x....###
    #..b..........y....#P#
    #..c..........z....###
    ######################)";

// As a definition or a mod may ask for, in place of the AI.
npc& by_older_states(npc& person)
{
    person.state = npc_state::human_patrol;
    return person;
}

int bullets() { return count(family::bullet_parent); }
// Sleeping torches count too, so one that was left behind asleep still shows up in the total.
int torches() { return count(kind_by_name("light_enemy_torch"), who::asleep_too); }

}

TEST_CASE("in the older states a bandit sees the player, shoots, takes cover, reloads, searches and gives up")
{
    people_scene room(yard);
    npc& bandit = by_older_states(room.person("bandit_preset_skilled", 'a'));
    REQUIRE(room.watch([&] { return room.harm > 0; }, 900));

    const auto is_hidden = [&] { return !instance_line_of_sight(bandit.position(), *local_player()); };
    CHECK(room.watch(is_hidden, 3000));

    // An empty magazine forces a reload, which shows as ammunition coming back.
    bandit.ammo_now = 0;
    CHECK(room.watch([&] { return bandit.ammo_now > 0; }, 1200));

    // Inside the closed cell the player can no longer be seen, so the bandit has to go from
    // fighting to searching.
    local_player()->set_position(room.place('h'));
    REQUIRE(room.watch([&] { return bandit.state == npc_state::human_look_around; }, 9000));
    // The fight above has already added to harm. From zero, the last check shows that no shot hit
    // during the search.
    room.harm = 0;
    bandit.set_position(room.place('d'));
    CHECK(room.watch([&] { return bandit.state == npc_state::human_general && !bandit.target.living(); }, 2000));
    CHECK(room.harm == 0);
}

TEST_CASE("in the older states nobody is noticed from behind, and a shout brings the others in")
{
    people_scene room(yard);
    npc& dozing = by_older_states(room.person("bandit_preset_rookie", 'c', 0));
    // The helper sets the direction of the weapon but not this angle. With both at 0 the bandit
    // looks east, away from the player in the west.
    dozing.weapon_pointing_angle = 0;
    room.watch(60);
    CHECK(dozing.state == npc_state::human_patrol);

    // This one faces west and sees the player. The first still has its back turned, so it can get
    // the target so soon only from its companion.
    by_older_states(room.person("bandit_preset_rookie", 'a'));
    CHECK(room.watch([&] { return dozing.target.id() == player_get_local(); }, 60));
}

TEST_CASE("two armies fight it out, and the winners calm down")
{
    people_scene room(field);
    for (const char mark : {'a', 'b', 'c'})
        room.person("green_army_preset_expert", mark, 0);
    for (const char mark : {'x', 'y', 'z'})
        room.person("crimson_preset_expert", mark, 180);
    const auto left_of = [](const char* kind) { return count(kind_by_name(kind)); };
    REQUIRE(room.watch([&] { return left_of("green_army_preset_expert") == 0 || left_of("crimson_preset_expert") == 0; }, 12000));
    // Six went in, so with two survivors there must be four bodies: one for each of the dead.
    CHECK(count(family::chest_general) == 6 - count(family::npc_parent));

    // Time for the last bullets to vanish and for the winners to forget their targets.
    room.watch(700);
    CHECK(bullets() == 0);
    // One torch for each survivor means that the dead took theirs with them.
    CHECK(torches() == count(family::npc_parent));
    for (const npc& winner : each_npc())
        CHECK(ai_human_contact(winner).target == instance_id{});
    // The player had no part in these deaths, so they must not move the standing from 300.
    CHECK(faction_get_rep(factions::player, factions::crimson) == 300);
}

TEST_CASE("in the older states a hunter only aims at the player, until the two are enemies")
{
    people_scene room(yard);
    const npc& hunter = by_older_states(room.person("hunter_preset_skilled", 'a'));
    room.watch(300);
    CHECK(hunter.state == npc_state::human_aim_neutral_target);
    // The smallest turn between the two angles is compared, so 359 and 1 would count as 2 degrees
    // apart and not 358.
    CHECK(std::abs(angle_difference(hunter.weapon_pointing_direction, direction(hunter.position(), room.place('P')))) < 1);
    CHECK(room.harm == 0);

    // The grudge is set from the loners towards the player, and is enough to turn aiming into
    // shooting.
    faction_set_rep_temp(factions::loners, factions::player, 0);
    CHECK(room.watch([&] { return room.harm > 0; }, 900));
}

TEST_CASE("the dead leave what they carried, once; the removed leave nothing")
{
    people_scene room(field);
    std::vector<std::string> events;
    mods_listen("npc_spawned", [&](auto given) { events.push_back("spawned " + to_text(given[1])); });
    mods_listen("npc_died", [&](auto given) { events.push_back("died " + to_text(given[1])); });

    npc& boss = room.person("boss_killa", 'a');
    room.step(3);
    // Copied, because the boss must not be read any more once the frames below have removed it.
    const std::string name = boss.npc_name;
    boss.hp = 0;
    room.step(4);
    // A body is found by the key of the person, killa, and not by the name of the kind that was
    // placed, boss_killa.
    const container* const body = body_of("killa");
    REQUIRE(body);
    CHECK(body->name_chest == name);
    const ref<array> contents = container_get_items(*body);
    const auto gun = std::ranges::find_if(*contents, [](const value& stack) { return stack["item"].text() == "rpk"; });
    REQUIRE(gun != contents->end());
    CHECK((*gun)["mods"]["scope"].text() == "mod_scope_mrs");

    npc& leaving = room.person("loner_novice", 'b');
    // Marks a removal in place of a death, and has to be set before the destroy, which would
    // otherwise be free to leave a body.
    leaving.delete_npc = true;
    destroy(leaving);
    room.step(3);
    CHECK(count(family::chest_general) == 1);
    CHECK(torches() == 0);
    // The novice is missing from the list because it was gone before its first frame: a spawn is
    // announced in a later step, not at creation.
    CHECK(events == std::vector<std::string>{"spawned killa", "died killa"});
}

TEST_CASE("a mod may take a person's gun in mid-fight, or most of the loot: the body holds no gun")
{
    people_scene room(yard);
    npc& bandit = room.person("bandit_preset_skilled", 'a');
    // Remembered now, since most of the cases below overwrite the field, and the body is searched
    // for this very gun at the end.
    const item_id gun = bandit.arma_now;
    const auto disarm_when_it_fires = [&] {
        REQUIRE(room.watch([] { return bullets() > 0; }, 600));
        set_field(bandit.id(), key("arma_now"), "no_item");
        // Lets the reload come due in the next frame, when there is no gun left to load.
        bandit.set_timer(npc::timer_reload, 1);
        room.watch(120);
        CHECK(bullets() == 0);
    };
    // The whole test runs again from the top for each subcase, so every one has a fresh room and
    // bandit and ends with the same search of the body.
    SUBCASE("driven by the AI") { disarm_when_it_fires(); }
    SUBCASE("in the older states")
    {
        by_older_states(bandit);
        disarm_when_it_fires();
    }
    SUBCASE("before it has a cartridge") { set_field(bandit.id(), key("arma_now"), "no_item"); }
    SUBCASE("marked as dead out of sight") { set_field(bandit.id(), key("dead_outside_game_window"), true); }

    bandit.hp = 0;
    room.step(4);
    const container* const body = body_of("bandit_skilled");
    REQUIRE(body);
    // The array is held by a reference of its own for as long as the loop runs over its stacks.
    for (const ref<array> contents = container_get_items(*body); const value& stack : *contents)
        CHECK(stack["item"].text() != gun.view());
}

TEST_CASE("an armed mutant that is hit from behind, by whatever gun, turns round before it hides")
{
    people_scene room(yard);
    npc& zombie = room.person("enemy_zombie", 'c', 0);
    zombie.faction = factions::mutants;
    zombie.weapon_pointing_angle = 0;
    // A gun that still needs loading would give the zombie something else to do, so the hit waits
    // until it is ready.
    REQUIRE(room.watch([&] { return !zombie.have_to_reload && !zombie.reloading; }, 400));
    room.watch(10);
    // Target, relation and hit are written by hand, as if the shot had just landed; the zombie
    // itself looks the other way and has seen nobody.
    zombie.target = local_player();
    zombie.target_relation = relation::hostile;
    constexpr int silenced = 2;
    zombie.just_shot = silenced;
    CHECK(room.watch([&] { return zombie.weighted->human_state_now == sub_state::look; }, 10));
}

TEST_CASE("the difficulty scales hit points once, and revives nobody")
{
    people_scene room(field);
    difficulty_set("enemy_human_hp", 1.5);
    npc& living = room.person("bandit_preset_skilled", 'a');
    // Dead before its first frame, so scaling must not lift its hit points above zero.
    room.person("bandit_preset_rookie", 'b').hp = 0;
    room.step(2);
    // Makes the settling run a second time. Scaled once, 100 becomes 150; scaled again it would be
    // 225.
    living.set_timer(npc::timer_settle, 1);
    room.step(2);
    CHECK(living.hp == 150);
    CHECK(body_of("bandit_rookie"));
}

TEST_CASE("the legs of one who halts for single frames behind another go on walking")
{
    people_scene room(field);
    npc& walker = put_target(room.place('a'));
    // Keeps the walker facing right throughout, so that going left means walking backwards.
    walker.target_for_image_scale = walker.x() + 100;
    room.step(5);
    CHECK(walker.sprite() == walker.sprite_idle);
    for (const double way : {1.0, -1.0})
        for (int frame = 0; frame < 30; ++frame) {
            // Moves in one frame out of three. The two still frames between must not bring back
            // the idle sprite, though ten of them do further down.
            walker.set_velocity({frame % 3 == 0 ? way : 0.0, 0});
            room.step();
            REQUIRE(walker.sprite() == walker.sprite_move);
            // The animation has to run in the direction of travel: backwards, with a negative
            // speed, when the way is -1.
            REQUIRE(walker.frame_speed() * way > 0);
        }
    walker.set_velocity({});
    room.step(10);
    CHECK(walker.sprite() == walker.sprite_idle);
}

TEST_CASE("one who slept through culling comes back with gun and torch")
{
    people_scene room(yard);
    npc& bandit = room.person("bandit_preset_skilled", 'h');
    room.step(5);
    sleep(bandit);
    room.step(200);
    // Put to sleep apart from its owner, so waking the bandit has to bring the torch back as well.
    sleep_kind(kind_by_name("light_enemy_torch"));
    bandit.set_position(room.place('a'));
    bandit.weapon_pointing_direction = 180;
    wake(bandit);
    room.step(2);
    // Sleepers are counted, so a new torch made beside the old one would give 2.
    REQUIRE(torches() == 1);
    const instance* const torch = first(kind_by_name("light_enemy_torch"));
    REQUIRE(torch);
    CHECK(torch->position() == bandit.position());
    CHECK(room.watch([] { return bullets() > 0; }, 600));
}

TEST_CASE("a mod may turn a kind into another NPC, but not into nonsense")
{
    const modder mods;  // reports of mistakes go into its own folder
    people_scene room(field);
    value wanted = "bandit_master";
    // The listener refers to the variable and not to a copy, so the change to it below decides
    // what the second person is asked to become.
    mods_listen_to_object(key("loner_novice"), object_event::create, [&](auto given) {
        CHECK(get_field(given[0].instance(), key("state")).text() == "dummy");
        set_field(given[0].instance(), key("npc_override"), wanted);
    });
    npc& changed = room.person("loner_novice", 'a');
    CHECK(changed.faction == factions::bandits);
    wanted = "nobody";
    // An unknown name is passed over and the person stays what it was.
    CHECK(room.person("loner_novice", 'b').npc_id == "loner_novice");

    // A state that does not exist and a number for a container must do no harm, even when the
    // person dies and leaves a body. The field after them is valid and has to arrive.
    set_field(changed, key("state"), "dancing");
    set_field(changed, key("mod_container"), 5);
    set_field(changed, key("move_point_y"), 40);
    CHECK(changed.move_point.y == 40);
    changed.hp = 0;
    CHECK_NOTHROW(room.step(5));
}

TEST_CASE("activities hide the gun behind a pair of arms, until an enemy comes")
{
    people_scene room(yard);
    npc& scientist = room.person("scientist_2", 'a');
    room.watch(120);
    CHECK(count(kind_by_name("arms_scientist_working")) == 1);
    CHECK_FALSE(scientist.draw_weapon);

    // With the gun hidden, the scientist must first drop the activity before a bullet can appear;
    // the arms are gone by then.
    faction_set_rep_temp(factions::scientists, factions::player, 0);
    CHECK(room.watch([] { return bullets() > 0; }, 600));
    CHECK(count(kind_by_name("arms_scientist_working")) == 0);
}

TEST_CASE("a scientist who is spoken to on a raid stands still")
{
    people_scene room(yard);
    npc& scientist = room.person("scientist", 'a');
    const point place = scientist.position();
    // Sets up the talk by hand, without opening a dialogue: the nearest speaker and the state of
    // the player are what count.
    speaker_nearest() = scientist.id();
    local_player()->state = player_state::talk;
    room.watch(900);
    CHECK(distance(scientist.position(), place) < 1);
    // The second half shows that it was the talk that held the scientist, and not a lack of
    // anywhere to go.
    local_player()->state = player_state::move;
    room.watch(900);
    CHECK(distance(scientist.position(), place) > 1);
}

TEST_CASE("scientists who stroll beside the fire that they study don't walk into it")
{
    people_scene room(yard);
    // Handles and not references, because someone who walks into the fire could die and be
    // removed.
    std::vector<handle<npc>> team;
    for (int i = 0; i < 4; ++i)
        team.push_back(room.person("scientist", 'a'));
    for (const point beside : {point{40, 0}, point{-40, 0}, point{0, 40}, point{0, -40}, point{40, 40}, point{-40, -40}})
        create_anomaly_emitter(kind_by_name("anomaly_fire"), room.place('a') + beside);
    room.step(5);
    // Read after a few frames, when the hit points have settled, and not at creation.
    const double unhurt = team.front().living()->hp;
    room.watch(3600);
    for (const handle<npc>& scientist : team) {
        REQUIRE(scientist.living());
        CHECK(scientist.living()->hp == unhurt);
        // Without this the test would also pass for people who never took a step.
        CHECK(scientist.living()->position() != room.place('a'));
    }
}

TEST_CASE("whom fire or gas breaks out under strolls out of it")
{
    for (const char* hazard : {"anomaly_fire", "anomaly_gas"})
        for (const char* kind : {"scientist", "enemy_ghoul"}) {
            INFO(std::string(kind), " in ", std::string(hazard));
            people_scene room(yard);
            npc& self = room.person(kind, 'c');
            // Out of sight in the closed cell, the player gives the ghoul nothing to chase, so it
            // leaves for the sake of the hazard alone.
            local_player()->set_position(room.place('h'));
            create_anomaly_emitter(kind_by_name(hazard), self.position());
            const auto has_left = [&] {
                // Healed in every frame, since dying in the fire would end the walk before it is
                // out.
                self.hp = 100;
                return !anomaly_hazard_near_point(self.position(), 2);
            };
            CHECK(room.until(has_left, 3600));
        }
}

TEST_CASE("who is caught between two clouds of gas strolls out between them")
{
    people_scene room(yard);
    for (const char* kind : {"scientist", "enemy_ghoul"}) {
        INFO(std::string(kind));
        npc& self = room.person(kind, 'c');
        local_player()->set_position(room.place('h'));
        const point place = self.position();
        // One cloud 18 to the left and one 18 to the right leave the gap up and down as the way
        // out.
        for (const double side : {-18, 18})
            create_anomaly_emitter(kind_by_name("anomaly_gas"), place + point{side, 0});
        const auto has_left = [&] {
            self.hp = 100;
            return distance(self.position(), place) > 40;
        };
        CHECK(room.until(has_left, 3600));
        // Both kinds use the same room, so the gas and the first person must be gone before the
        // second arrives.
        destroy_all(kind_by_name("anomaly_gas"));
        destroy(self);
    }
}

TEST_CASE("a hunter at rest plays the guitar by the fire, and the tune ends with the hunter")
{
    people_scene room(yard);
    room.put("barrel_acciaio_fire", 'a');
    npc& hunter = room.person("hunter_preset_rookie", 'c', 90);
    REQUIRE(room.watch(guitar_is_played, 12000));
    game_pause();  // the menu plays the same tune
    // Closing the menu must not silence the guitar along with the menu's own music.
    room.step(3);
    game_unpause();
    room.step(3);
    CHECK(is_playing(sound_by_name("snd_main_menu")));
    hunter.hp = 0;
    room.step(3);
    CHECK_FALSE(is_playing(sound_by_name("snd_main_menu")));
}

TEST_CASE("a throw of the older AI releases one grenade and gives the gun back")
{
    people_scene room(field);
    npc& thrower = room.person("bandit_preset_rookie", 'b');
    // Keeps the AI from choosing something else while the throw is driven from here.
    thrower.state = npc_state::dummy;
    thrower.weighted->human_state_now = 32;
    // The cast holds because this activity creates arms of that type. What to throw and where to
    // is filled in before the first frame.
    auto& arms = static_cast<arms_grenade&>(npc_create_animation(thrower, activity::grenade));
    arms.set_sprite("s_arms_grenade_rgd");
    arms.grenade_id = "grenade_rgd5";
    arms.target = room.place('y');
    room.step(60);
    // Counts one exactly, so a grenade that is released again in a later frame fails too.
    CHECK(count(family::grenade_parent) == 1);
    CHECK(thrower.draw_weapon);
}

TEST_CASE("searches name only places that can be used")
{
    people_scene room(yard);
    npc& self = room.person("bandit_preset_rookie", 'd');
    self.state = npc_state::dummy;
    self.target = local_player();
    self.set_position(room.place('h') - point{48, 0});
    for (int i = 0; i < 40; ++i) {
        // The first search writes its result into move_point; the other two return a place, or
        // nothing if there is none.
        enemy_search_cover_position(self);
        path way;
        REQUIRE(room_path_grid()->search(self.position(), self.move_point, way));
        CHECK(way.length() < 96);
        // The two searches ask for opposite things: cover must not see the player, a place to
        // shoot from must.
        CHECK_FALSE(instance_line_of_sight(enemy_search_cover_position_2(self).value(), *local_player()));
        CHECK(instance_line_of_sight(enemy_search_shoot_position_2(self).value(), *local_player()));
    }
    self.target = nullptr;
    CHECK_FALSE(enemy_search_shoot_position_2(self));

    // No path leads into the closed cell, so enemy_path has to settle for a point outside it, or
    // the person would never count as arrived.
    self.move_point = room.place('h');
    enemy_path(self);
    CHECK(enemy_has_arrived(self, 4));  // as near as it will ever get

    // Sight is 250 along the level and shrinks to the alert distance straight up or down, so 45
    // degrees gives the mean of the two.
    CHECK(npc_oval_view(250, 45) == doctest::Approx((250 + npc_get_alert_visual_distance_h()) / 2));
    CHECK(npc_oval_view(250, 180) == 250);
    // A full turn and a quarter, 450 degrees, must give the same as 90.
    self.weapon_pointing_direction = 360 + 90;
    CHECK(npc_view_triangle(self).length == doctest::Approx(npc_get_alert_visual_distance_h()));
}

TEST_CASE("the forest trader and the gate guards greet a stranger once, and an acquaintance otherwise")
{
    people_scene room(yard);
    story_actions_done()[story_first_extraction] = true;  // the first way out led past no guard
    // Order matters: the first greeting of a pair is for a stranger and the second for an
    // acquaintance. The host is made anew in between, so the memory of the meeting lies outside
    // the person.
    const std::pair<const char*, int> greetings[] = {
        {"forest_trader", 127}, {"forest_trader", 129}, {"guardia_ingresso_2", 144}, {"guardia_ingresso_2", 151}};
    for (const auto& [kind, greeting] : greetings) {
        CAPTURE(greeting);
        npc& host = room.person(kind, 'P');
        host.set_position(room.place('P') - point{0, 10});
        room.step(3);
        CHECK(speech_text_shown(greeting));
        remove_speech_texts(host);
        // With the text removed, any new greeting within these frames would be seen.
        room.step(30);
        CHECK_FALSE(speech_text_of(host));
        host.delete_npc = true;
        destroy(host);
    }
}

TEST_CASE("guards stop who comes near: one bars the way, one asks for a toll and fights an enemy")
{
    constexpr int stop_right_there = 119, pay_to_pass = 162;
    people_scene room(yard);
    npc &sentry = room.person("guardia_iniziale", 'd'), &toll = room.person("crimson_guardia_ingresso", 'b');
    // From their marks both are too far away to speak, which shows that it is nearness that brings
    // the words on.
    room.watch(30);
    CHECK_FALSE(speech_text_of(sentry));
    CHECK_FALSE(speech_text_of(toll));
    sentry.set_position(room.place('P') + point{32, 0});
    CHECK(room.watch([] { return speech_text_shown(stop_right_there); }, 5));
    sentry.delete_npc = true;
    destroy(sentry);

    toll.set_position(room.place('P') + point{48, 0});
    CHECK(room.watch([] { return speech_text_shown(pay_to_pass); }, 5));
    // Asking for the toll is no attack: only after the grudge below may the guard do harm.
    CHECK_FALSE(room.watch([&] { return room.harm > 0; }, 200));
    faction_set_rep_temp(toll.faction, factions::player, 0);
    CHECK(room.watch([&] { return room.harm > 0; }, 900));
}

TEST_CASE("every person lives beside the player, and leaves a body")
{
    people_scene room(yard);
    std::vector<handle<npc>> crowd;
    for (const npc_key id : npc_get_ids()) {
        if (npc_get_preset(id) == "beast")
            continue;
        // The marks are used in turn, so the crowd is spread over a, b, c and d.
        npc& made = npc_create_by_id(id, room.place("abcd"[crowd.size() % 4]));
        // They would otherwise kill one another before the end. Writing hp directly, as done
        // below, still works.
        made.can_be_damaged = false;
        crowd.push_back(made);
    }
    // Not watch, which would set the player back to 100; so large a crowd could do more harm than
    // that in one frame.
    room.until(
        [] {
            local_player()->hp = 1e6;
            return false;
        },
        600);
    for (const handle<npc>& one : crowd) {
        REQUIRE(one.active());
        one.active()->state = npc_state::dummy;
        one.active()->hp = 0;
    }
    // The bodies are checked after the very first frame, and counted after three more to show that
    // nobody leaves two.
    room.watch(1);
    CHECK(all_bodies_look_dead());
    room.watch(3);
    CHECK(count(family::chest_general) == static_cast<int>(crowd.size()));
    CHECK(story_actions_done()[story_junk_trader_killed]);
}

TEST_CASE("on a raid people wait for the map, are drawn by tier, and their deaths are counted once")
{
    map_survey game;
    game.build(area_id::forest, 3);
    game.go_in();
    const point here = local_player()->position();
    // Sleepers are included, since people far from the player must be woken from waiting too.
    for (const npc& someone : each_npc(family::npc_human_parent, who::asleep_too))
        CHECK(someone.state != npc_state::dummy);
    for (int i = 0; i < 30; ++i) {
        npc& soldier = create_as<npc>(kind_by_name("green_army_soldier1"), here);
        // The kind leaves the tier open, so one of two is drawn. Thirty draws make a wrong third
        // one likely to show.
        CHECK((soldier.npc_id == "green_army_rookie" || soldier.npc_id == "green_army_intermediate"));
        destroy(soldier, farewell::quiet);
    }

    npc& bandit = create_as<npc>(kind_by_name("bandit_preset_skilled"), here);
    const int slot = roster_add(bandit);
    // No credit for the living, credit once for the dead, and none the second time, so experience
    // and statistics rise by a single kill.
    CHECK_FALSE(credit_kill(bandit));
    bandit.hp = 0;
    CHECK(credit_kill(bandit));
    CHECK_FALSE(credit_kill(bandit));
    CHECK(raid_tally_now().xp_kill == npc_get_experience("bandit_skilled"));
    CHECK(stat_get_value("bandit") == 1);
    game.step(2);
    // The roster has to learn of the death, by the slot that was handed out when the bandit was
    // added.
    CHECK(raid_npc_roster()[slot].hp == roster_dead_hp);

    const handle<npc> outdoors = npc_create_by_id("loner_novice", here);
    emission().emission_make_npc_die = true;
    game.step(2);
    CHECK_FALSE(outdoors.living());
}

TEST_CASE("supplies fall beside those who want them")
{
    map_survey game;
    game.build(area_id::forest, 3);
    // The map has chests and people of its own, so the drop is measured by the difference.
    const int chests = count(family::chest_general), people = count(family::npc_human_parent);
    const free_spot spot = get_random_free_spot().value();
    drop_supplies(spot.gx, spot.gy);
    CHECK(count(family::chest_general) == chests + 1);
    const int guards = count(family::npc_human_parent) - people;
    CHECK((guards > 0 && guards <= 9));
}

TEST_CASE("shooting a friend costs standing, and the friends shoot back")
{
    people_scene room(yard);
    const handle<npc> victim = room.person("hunter_preset_rookie", 'a');
    room.person("hunter_preset_skilled", 'c');
    room.step(5);
    // Without armor and with one hit point, a single bullet is enough.
    victim.active()->armor_id = no_item;
    victim.active()->hp = 1;
    arm_player("makarov");
    room.step(60);
    room.aim_at(victim.active()->position());
    feed_button(buttons::left, true);
    REQUIRE(room.watch([&] { return !victim.living(); }, 60));
    // Released at once, or the player would go on firing and could change the standing further.
    feed_button(buttons::left, false);
    // The kill costs 2 from the 300 at the start.
    CHECK(faction_get_rep(factions::player, factions::loners) == 298);
    CHECK(stat_get_value("loner") == 1);
    CHECK(room.watch([&] { return room.harm > 0; }, 1200));
}

TEST_CASE("people fade behind walls, and come back in plain view")
{
    people_scene room(yard);
    npc& hidden = room.person("quest_dealer", 'h');
    room.step(80);
    // Completely faded after 80 frames behind the wall; in plain view, 15 are enough to come back.
    CHECK(hidden.alpha == 0);
    hidden.set_position(room.place('a'));
    room.aim_at(room.place('a'));
    room.step(15);
    CHECK(hidden.alpha == 1);
    CHECK(hidden.hover_frames > 0);
}

TEST_CASE("the aim wanders near a target, widens with shots and settles again")
{
    people_scene room(yard);
    class_npcr_recoil& aim = room.person("bandit_preset_rookie", 'a').NPCrecoil;
    // Both values are copied into the list before the loop changes anything. The second pass makes
    // the largest radius equal to the smallest, leaving no range to shrink through.
    for (const double widest : {aim.base_radius_max, aim.base_radius_min}) {
        aim.base_radius_max = widest;
        aim.IncreaseRadius(1000);
        for (int frame = 0; frame < 400; ++frame) {
            // Takes back a little of the widening in each frame, until the radius rests on its
            // lower bound.
            aim.IncreaseRadius(aim.radius_decreasing_value);
            aim.NewCenter(*local_player());
            aim.MoveCrosshair();
            aim.StuckCheck();
        }
        CHECK(aim.radius_now == aim.radius_min);
        // The crosshair may overshoot the circle by one step of its speed before it is turned
        // back.
        CHECK(distance(aim.cross_center + aim.cross, room.place('P')) < aim.radius_max + aim.cross_speed_max);
    }
}

TEST_CASE("nobody shoots behind himself at somebody who stands before him")
{
    people_scene room(yard);
    npc& gunman = room.person("bandit_preset_rookie", 'a');
    class_npcr_recoil& aim = gunman.NPCrecoil;
    local_player()->set_position(gunman.position() + point{12, 0});
    aim.cross_center = local_player()->position();
    for (const double around : {0.0, 90.0, 180.0, 270.0}) {
        // The target stands 12 to the right and the crosshair 40 from it. At 180 degrees it lies
        // 28 behind the gunman, yet the shot must still go to the right.
        aim.cross = step_towards(around, 40);
        aim.SetAimDirection();
        CHECK(std::abs(angle_difference(aim.direction_aim, 0)) < 90);
    }
}

TEST_CASE_FIXTURE(map_survey, "people who stroll through the base stand still while the player talks to them")
{
    tell_story(30);
    step(200);
    int talks = 0;
    for (npc& soldier : each_npc()) {
        if (soldier.npc_id != "hub_green_army")
            continue;
        local_player()->set_position(soldier.position() + point{10, 0});
        step(2);
        press('F');
        // Counted only if the talk opened with this very soldier, as another could stand nearer.
        talks += local_player()->state == player_state::talk && speaker_nearest() == soldier.id();
        const point place = soldier.position();
        step(600);
        CHECK(distance(soldier.position(), place) < 1);
        // Ends the talk, so that the next soldier is approached by a player who is free to move.
        press(keys::escape);
        step(5);
    }
    // Guards against a pass in which no soldier was ever spoken to.
    CHECK(talks > 0);
}
