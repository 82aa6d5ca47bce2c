// Groups on a real map: how they travel, come and go, answer gunfire, fight unseen, and stand over their dead.

#include <doctest/doctest.h>

#include "goods.h"
#include "gunnery.h"
#include "traffic_watch.h"

#include "ai/core/execution.h"
#include "ai/roaming/claims.h"
#include "ai/roaming/departures.h"
#include "ai/roaming/mod_interface.h"
#include "ai/roaming/places.h"
#include "ai/roaming/roaming.h"
#include "ai/roaming/roaming_file.h"
#include "ai/roaming/roaming_off_screen.h"
#include "engine/space/collision.h"
#include "engine/space/paths.h"
#include "engine/world/rooms.h"
#include "environment/weather/emission.h"
#include "foundation/difficulty.h"
#include "game_ui/hud/speech_text.h"
#include "inventory/containers/container.h"
#include "mods/mod_events.h"
#include "npc/actors/npc_setup.h"
#include "npc/npc_roster.h"
#include "player/player.h"
#include "world/families.h"

namespace {

// The forest with nobody in it but those whom a test brings.
struct empty_forest : traffic_watch {
    // Enters the forest as usual and then undoes its population: the NPCs are removed, arrivals
    // are cancelled and old noise is forgotten. With both rest times at 0 a later rest takes no
    // time.
    empty_forest()
    {
        difficulty_set("npc_claim_bodies", true);
        difficulty_set("npc_loot_amount", 1);
        enter(area_id::forest, 3);
        for (npc& who : each_npc(who::asleep_too))
            remove(who);
        state().offscreen_fight_deaths = 0;  // some may have met during the ride
        state().arrivals.reset();
        state().noise_spots.clear();
        state().config.rest_seconds_min = state().config.rest_seconds_max = 0;
        put_player(middle());
        wait(1);
    }

    static ai::roaming_room_state& state() { return ai_roaming_state(); }
    static point middle() { return {room_width() / 2, raid_map_height() / 2}; }
    static point here() { return local_player()->position(); }

    // Takes an NPC out with delete_npc set and its roster entry marked dead. body_killed_by()
    // destroys its victim without these two marks, because there a body is wanted.
    static void remove(npc& who)
    {
        who.delete_npc = true;
        roster_mark_dead(who);
        destroy(who);
    }

    // It stays until something calls it away.
    static ai::roaming_group& bring(const char* name, point near)
    {
        REQUIRE(ai_roaming_mod_spawn_group(name, ai_roaming_pick_cell_near(near, 0, 40).value()).is_record());
        // The new group is the last in the list. A rest of 1000 seconds outlasts the waits in
        // these tests; one that wants the group to travel sets rest_until_step to 0.
        state().groups.back().rest_until_step = state().in_seconds(1000);
        return state().groups.back();
    }

    static npc& first_of(const ai::roaming_group& group) { return *group.members.at(0)->living(); }

    container& body_killed_by(const npc& killer, point near)
    {
        npc& victim = npc_create_by_id("bandit_veteran", ai_roaming_pick_cell_near(near, 0, 16).value());
        // Has to be set before destroy(), so that the killer is known when the body is made.
        victim.id_of_the_killer = killer;
        destroy(victim);
        auto& body = static_cast<container&>(*nth(family::chest_general, count(family::chest_general) - 1));
        body.generate_loot();
        return body;
    }
};

// The members are initialised in the order in which they are declared, after the base has emptied
// the forest: the body needs the killer, and before needs the body. Goods are counted before the
// first wait, while nothing can have been taken.
struct fresh_kill : empty_forest {
    fresh_kill() { wait(1); }

    npc& killer = first_of(bring("loner_1", here() + point{150, 0}));
    container& body = body_killed_by(killer, killer.position() + point{70, 0});
    const goods before = goods_of(container_get_items(body));
};

}

TEST_CASE_FIXTURE(traffic_watch, "six minutes of a forest: groups come, travel and leave, and nothing goes astray")
{
    // Puts the weight on rush and takes it from the other characters named, so that groups arrive
    // within the six minutes.
    const char* const hurried = R"({"usage": "roaming", "data": {"spawning": {"maps": {"forest": {"character_weights":
        {"standard": 0, "feud": 0, "occupied": 0, "hungry": 0, "rush": 1}}}}}})";
    REQUIRE(ai_roaming_apply_mod_file("Test", json_parse(hurried)));
    std::vector<value> arrived;
    mods_listen("roaming_group_arrived", [&](std::span<const value> given) { arrived.push_back(given[0]); });
    enter(area_id::forest, 1);
    const int planned = ai_roaming_state().arrivals->groups_left;
    tour(6);
    CAPTURE(report());
    CHECK(faults == std::vector<std::string>{});
    REQUIRE_FALSE(arrived.empty());
    CHECK(arrived[0]["members_alive"].number() > 0);
    CHECK(ai_roaming_state().arrivals->groups_left == planned - ai_roaming_state().arrived_group_count);
    CHECK(ai_roaming_state().routes_given > 10);

    ai::roaming_room_state& state = ai_roaming_state();
    // An arrival is made due at once, with room for 100 living groups and one group left to come.
    // The deadly emission is then the thing that holds it back, and groups_left stays at 1.
    state.arrivals->next_arrival_step = 0;
    state.arrivals->groups_left = 1;
    state.arrivals->max_living_groups = 100;
    emission().emission_make_npc_die = true;
    ai_roaming_step(local_player()->position());
    CHECK(state.arrivals->groups_left == 1);

    // The watch itself notices when the groups stand still.
    state.config.offscreen_speed_multiplier = 0;
    // With a speed of 0 the sleeping groups no longer move. If the watch reported nothing now, its
    // empty list of faults above would prove nothing.
    CHECK(wait_until([&] { return !faults.empty(); }, 300));
}

TEST_CASE_FIXTURE(empty_forest, "each motive answers gunfire in its own time and stops at its own distance")
{
    // Takes chance out of the test and lets three groups answer, as many as have a motive.
    state().config.noise_response_chance_percent = 100;
    state().config.noise_responders_per_spot = 3;
    const point fight = here();
    std::vector<ai::roaming_group*> groups;
    for (const ai::motive why : {ai::motive::aggressive, ai::motive::patient, ai::motive::scavenger, ai::motive::none}) {
        // The pointers are kept while further groups are brought in, so this relies on the list
        // not moving its elements.
        groups.push_back(&bring("loner_1", fight + point{700, 0}));
        groups.back()->noise_motive = why;
    }
    leave_for_the_far_side();
    ai_roaming_noise_add(fight);
    // The second shot, 200 away from the first, is counted to the same spot, so one spot remains.
    ai_roaming_noise_add(fight + point{200, 0});
    REQUIRE(state().noise_spots.size() == 1);

    wait(2);
    CHECK(distance(groups[0]->destination, fight) < 110);
    // Doctest's epsilon is relative: 0.25 at 300 lets through distances from about 225 to 400.
    CHECK(distance(groups[1]->destination, fight) == doctest::Approx(300).epsilon(0.25));
    CHECK_FALSE(groups[2]->on_noise_trip);
    CHECK(wait_until([&] { return distance(first_of(*groups[0]).position(), fight) < 110; }, 28));
    // The scavenger waits for quiet: at 2 seconds it hasn't set out, and when it does, the last
    // shot must be at least 30 seconds past.
    CHECK(wait_until([&] { return groups[2]->on_noise_trip; }, 30));
    CHECK(state().seconds_since(state().noise_spots[0].last_shot_step) >= 30);
    // Without a motive the group ignores the shots and goes on with its long rest.
    CHECK(groups[3]->state == ai::group_state::resting);
}

TEST_CASE_FIXTURE(empty_forest, "a whole group turns to a player who aims at one of them, and only that one speaks")
{
    const ai::roaming_group& group = bring("green_army_1", here());
    npc& aimed_at = first_of(group);
    npc& mate = *group.members.at(1)->living();
    // One to the left of the player and one to the right, so aiming at the first points away from
    // the mate.
    aimed_at.set_position(here() + point{-30, 0});
    mate.set_position(here() + point{30, 0});
    arm_player("akm");
    REQUIRE(wait_until(
        [&] {
            aim_at(aimed_at.position());
            return mate.ai_execution && mate.ai_execution->running() == ai::action::aim_reaction;
        },
        3));
    wait(0.5);
    CHECK(std::abs(angle_difference(mate.weapon_pointing_direction, direction(mate.position(), here()))) < 8);
    CHECK(speech_text_of(aimed_at));
    CHECK_FALSE(speech_text_of(mate));
}

TEST_CASE_FIXTURE(empty_forest, "a traveller stays for a talk and then goes on")
{
    ai::roaming_group& group = bring("loner_1", here());
    npc& traveller = first_of(group);
    const auto travels = [&] { return traveller.ai_execution && traveller.ai_execution->running() == ai::action::route; };
    group.rest_until_step = 0;
    REQUIRE(wait_until(travels, 10));
    local_player()->set_position(traveller.position() + point{12, 0});
    press('F');
    REQUIRE(local_player()->state == player_state::talk);
    wait(8);
    CHECK(distance(traveller.position(), here()) < 24);
    press(keys::escape);
    CHECK(wait_until(travels, 5));
}

TEST_CASE_FIXTURE(empty_forest, "a beast that falls asleep beside a rock doesn't walk into it")
{
    npc& beast = first_of(bring("ghoul_1", here()));
    int rocks = 0;
    for (const instance& rock : each(kind_by_name("rock_small"), who::asleep_too)) {
        const rectangle box = rock.bounding_box();
        // One pixel to the left of the rock and two below its top edge. Spots that are solid
        // themselves, or that have no free cell 16 further left, are passed over.
        const point beside{box.left - 1, box.top + 2};
        if (at_point(beside, family::solid, {.seen = who::asleep_too}) || !room_path_grid()->is_free_at(beside - point{16, 0}))
            continue;
        ++rocks;
        beast.set_position(beside);
        // The route leads 100 to the right, straight through the rock.
        beast.lista_path = {beside, beside + point{100, 0}};
        beast.path_position_now = 0;
        beast.follow_path = true;
        ai_roaming_walk_offscreen(beast, *beast.ai_roster_index, 4);
        CHECK_FALSE(at_point(beast.position(), family::solid, {.seen = who::asleep_too}));
    }
    CHECK(rocks > 0);
}

TEST_CASE_FIXTURE(empty_forest, "a pack that has travelled to one spot doesn't wake as one beast")
{
    ai::roaming_group& pack = bring("wolf_1", here());
    const point meeting = first_of(pack).position();
    leave_for_the_far_side();
    REQUIRE(wait_until([&] { return first_of(pack).is_asleep(); }, 5));
    // Sets the whole pack on one point while it sleeps; waking has to spread it out again.
    for (const ai::member_ref& wolf : pack.members)
        wolf->living()->set_position(meeting);
    put_player(meeting + point{250, 0});
    REQUIRE(wait_until([&] { return first_of(pack).is_active(); }, 5));
    for (const ai::member_ref& wolf : pack.members)
        for (const ai::member_ref& other : pack.members)
            CHECK((wolf == other || distance(wolf->living()->position(), other->living()->position()) > 8));

    // In sight of the player they walk on. Only the sleeping are moved in leaps.
    const npc& wolf = first_of(pack);
    pack.rest_until_step = 0;
    step();
    // False is the good result: for three seconds no frame moved the wolf by more than 8.
    CHECK_FALSE(wait_until([&] { return distance(wolf.position(), wolf.previous_position()) > 8; }, 3));
}

TEST_CASE_FIXTURE(empty_forest, "a sleeping NPC stays where it is when a mod leaves it a senseless route")
{
    npc& beast = first_of(bring("ghoul_1", here()));
    const point start = beast.position();
    // An empty route, and one whose two points have no valid x. The index of -5 lies outside both.
    for (const std::vector<point>& route : {std::vector<point>(), std::vector<point>(2, point{NAN, 0})}) {
        beast.lista_path = route;
        beast.path_position_now = -5;
        beast.follow_path = true;
        ai_roaming_walk_offscreen(beast, *beast.ai_roster_index, 100);
        // A position that had become NaN would fail here too, as a comparison with NaN is false.
        CHECK(distance(beast.position(), start) < 32);
    }
}

TEST_CASE_FIXTURE(empty_forest, "enemies who meet unseen fight, and the loser's body waits for the player")
{
    state().config.offscreen_fight_chance_percent = 100;
    std::vector<bool> deaths_off_screen;
    mods_listen("npc_died", [&](std::span<const value> given) { deaths_off_screen.push_back(given[3].boolean()); });
    const point meeting = here();
    leave_for_the_far_side();
    wait(1);
    const ai::member_ref loner = bring("loner_1", meeting).members[0];
    // Puts a second loner on the same spot. Two of a kind don't fight, even with the chance at 100
    // percent, so ten seconds pass without a death.
    bring("loner_1", meeting).members[0]->living()->set_position(loner->living()->position());
    wait(10);
    REQUIRE(state().offscreen_fight_deaths == 0);

    remove(first_of(state().groups.back()));
    npc& bandit = npc_create_by_id("bandit_master", loner->living()->position() + point{0, 1});
    bandit.state = npc_state::dummy;
    raid_npc_roster().at(std::size_t(roster_add(bandit))).power = 1e9;
    // Taken before the fight, because the member no longer leads to its NPC once that is dead.
    const handle<npc> loser = loner->living();
    const item_id gun = loner->living()->arma_now;
    REQUIRE(wait_until([&] { return !loner->living(); }, 20));
    CHECK(goods_of(bandit.carried_loot).units[gun.str()] == 1);
    // To its group the loser is dead, but its instance sleeps on until the player comes near and
    // it turns into a body.
    CHECK(loser.living()->is_asleep());

    remove(bandit);
    put_player(meeting);
    REQUIRE(wait_until([&] { return !loser.living(); }, 2));
    const instance& body = *nth(family::chest_general, count(family::chest_general) - 1);
    wait(1);
    // The winner took the gun, so it mustn't turn up a second time in the body.
    CHECK_FALSE(goods_of(container_get_items(body)).units.contains(gun.str()));
    // One event in all, sent for the death out of sight; the waking sends no second one.
    CHECK(deaths_off_screen == std::vector{true});
}

TEST_CASE_FIXTURE(empty_forest, "after a fight the badly hurt walk out, but never vanish before the player's eyes")
{
    difficulty_set("enemy_human_hp", 2);  // that makes nobody leave earlier
    state().config.departure_timeout_seconds = 5;
    ai::roaming_group& group = bring("green_army_1", here());
    wait(1);
    const auto wound = [&](std::size_t member, double left_percent) -> npc& {
        npc& who = *group.members[member]->living();
        who.hp = npc_get_hp(who.npc_id) * left_percent / 100;
        return who;
    };
    // The two lie on either side of the limit: at 30 percent one leaves, at 31 the other stays.
    const handle<npc> hurt = wound(0, 30);
    wound(1, 31);
    // Stands for a fight whose last contact is now; the badly hurt are sent away once it is over.
    group.in_combat = true;
    group.last_contact_step = state().step_count;
    REQUIRE(wait_until([&] { return !state().departing.empty(); }, 10));
    CHECK(group.members.size() == 2);
    remove(*group.members[1]->living());  // for whose way the other doesn't wait
    CHECK(wait_until([&] { return group.state == ai::group_state::travelling; }, 5));

    // Eight seconds outlast the departure timeout of 5, and the player stays on top of the leaver
    // throughout, so it must not be taken away.
    for (int second = 0; second < 8; ++second) {
        put_player(hurt.living()->position());
        wait(1);
        REQUIRE(hurt.active());
    }
    CHECK(std::ranges::any_of(state().exits, [&](point exit) { return distance(hurt.living()->lista_path.back(), exit) < 64; }));
    const int bodies = count(family::chest_general, who::asleep_too);
    leave_for_the_far_side();
    wait(1);
    CHECK_FALSE(hurt.living());
    // It left the map and didn't die, so the number of bodies is the same.
    CHECK(count(family::chest_general, who::asleep_too) == bodies);
}

TEST_CASE_FIXTURE(empty_forest, "bandits who have withdrawn, badly hurt, still travel with their group or walk to an exit")
{
    ai::roaming_group& group = bring("bandit_1", here() + point{60, 0});
    const std::vector<ai::member_ref> bandits = group.members;
    const auto withdraws = [](const ai::member_ref& member) {
        return member->living()->ai_execution && member->living()->ai_execution->withdrawal.active;
    };
    for (const ai::member_ref& member : bandits)
        member->living()->hp *= 0.2;
    // At 0 percent nobody departs for poor health, so the group stays whole until the test itself
    // sends one away.
    state().config.departure_health_percent = 0;
    REQUIRE(wait_until([&] { return std::ranges::all_of(bandits, withdraws); }, 20));
    leave_for_the_far_side();
    wait(10);

    const auto walks_on = [&](const ai::member_ref& member) {
        const point start = member->living()->position();
        return wait_until([&] { return distance(member->living()->position(), start) > 100; }, 30);
    };
    group.rest_until_step = 0;
    CHECK(walks_on(bandits[0]));

    const ai::member_ref leaver = bandits[1];
    // The member is taken out of the group before it is handed to the departures, so just one of
    // the two directs it.
    std::erase(group.members, leaver);
    ai_roaming_member_depart(state(), leaver);
    CHECK(walks_on(leaver));

    // Awake, too, as long as it has nobody to flee from.
    npc& limper = *leaver->living();
    limper.faction = faction_of(*local_player());
    put_player(limper.position() + point{0, 150});
    CHECK(wait_until([&] { return limper.ai_execution->running() == ai::action::route; }, 3));
    CHECK(withdraws(leaver));
}

TEST_CASE_FIXTURE(fresh_kill, "a killer walks to the body and strips it, and whoever kills the killer finds the goods")
{
    int plans = 0;
    mods_listen("roaming_body_looted", [&](std::span<const value> given) {
        ++plans;
        // The third argument is the plan itself, and the listener may strike entries from it; the
        // backpack is then left in the body.
        std::erase(given[2].as_array()->items, value_of(body.backpack_drop));
    });
    REQUIRE(ai_roaming_body_is_marked(body));
    REQUIRE(wait_until([&] { return !ai_roaming_body_is_marked(body); }, 40));
    CHECK(plans == 1);
    CHECK(killer.ai_execution->duty == ai::duty::free);
    const goods taken = goods_of(killer.carried_loot);
    CHECK(taken.units.contains(body.arma_drop.str()));
    CHECK_FALSE(taken.units.contains(body.backpack_drop.str()));
    CHECK(taken + goods_of(container_get_items(body)) == before);

    killer.hp = 0;
    wait(1);
    const goods found = goods_of(container_get_items(*nth(family::chest_general, count(family::chest_general) - 1)));
    // The killer's body has loot of its own besides the goods taken, so it may hold more of an
    // item but not less.
    for (const auto& [item, units] : taken.units)
        CHECK_MESSAGE((found.units.contains(item) && found.units.at(item) >= units), item);
}

TEST_CASE_FIXTURE(fresh_kill, "once the difficulty lets nobody own a kill, those who stand over one let go of it")
{
    // Waits until looting has begun; at that point nothing has been taken yet, as the last check
    // shows.
    REQUIRE(wait_until([&] { return killer.ai_execution->duty == ai::duty::loots_a_body; }, 40));
    difficulty_set("npc_claim_bodies", false);
    step(1);
    CHECK_FALSE(ai_roaming_body_is_marked(body));
    CHECK(killer.ai_execution->duty == ai::duty::free);
    wait(10);
    CHECK(goods_of(container_get_items(body)) == before);
}

TEST_CASE_FIXTURE(
    empty_forest, "an owner warns the player off once, then turns on him; a claim is inherited, and ends with its body")
{
    ai::roaming_group& group = bring("green_army_1", here() + point{110, 0});
    wait(1);
    npc& owner = first_of(group);
    container& body = body_killed_by(owner, here());
    local_player()->set_position(body.position());
    REQUIRE(wait_until([&] { return speech_text_of(owner) != nullptr; }, 5));
    CHECK(ai_roaming_body_needs_warning(body));
    const auto is_too_close = [&] { return distance(owner.position(), here()) < 20; };
    // The result is ignored on purpose: the wait ends by either condition, and the next check
    // tells which it was.
    wait_until([&] { return is_too_close() || state().claims.at(0)->owner_warning_done; }, 5);
    CHECK_FALSE(is_too_close());
    REQUIRE(wait_until([&] { return state().claims.at(0)->loot_started_step.has_value(); }, 15));
    // The first press spends the warning and opens nothing. The second opens the body, which ends
    // the claim and makes the player a target.
    press('F');
    CHECK(local_player()->state == player_state::move);
    CHECK_FALSE(ai_roaming_body_needs_warning(body));
    press('F');
    CHECK(local_player()->state == player_state::inventory);
    CHECK_FALSE(ai_roaming_body_is_marked(body));
    press(keys::escape);
    CHECK(wait_until([&] { return owner.ai_execution->knowledge.target.id() == local_player()->id(); }, 10));

    const container& second = body_killed_by(owner, here());
    ai_roaming_claim_on_interact(second, *local_player());
    remove(owner);
    step(1);
    REQUIRE(state().claims.size() == 1);
    npc& heir = *state().claims[0]->owner_member->living();
    const container& third = body_killed_by(heir, here());
    // Two claims would be open now; the one on the third body has to go with it.
    destroy(third);
    step(1);
    CHECK(state().claims.size() == 1);

    // The last owner dies in the very frame in which the player tries again.
    for (const ai::member_ref& member : group.members)
        if (member->living())
            remove(*member->living());
    // No step has run since the removals, so the call has to find out by itself that no owner is
    // left, and drop the claim.
    CHECK_FALSE(ai_roaming_claim_on_interact(second, *local_player()));
    CHECK(state().claims.empty());
}

TEST_CASE_FIXTURE(empty_forest, "a mod's group needs a place on the map and a template that exists")
{
    // Not a number, infinite, left of the map and below it. Each refusal writes one line, four in
    // all, and shots there leave no noise spot.
    for (const point nowhere : {point{std::nan(""), 0}, {INFINITY, 9}, {-5, 500}, {500, raid_map_height() + 50}}) {
        CHECK(ai_roaming_mod_spawn_group("wolf_1", nowhere).is_undefined());
        ai_roaming_noise_add(nowhere);
    }
    CHECK(std::ranges::count(log, R"(Roaming: a mod asked for the group "wolf_1" inside a building or off the map)") == 4);
    CHECK(state().noise_spots.empty());
    constexpr point rock_around_the_map{60, 60};
    CHECK(ai_roaming_mod_spawn_group("wolf_1", rock_around_the_map).is_undefined());
    CHECK(log.back() == R"(Roaming: a mod asked for the group "wolf_1" where no way leads out)");
    CHECK(ai_roaming_mod_spawn_group("dragons").is_undefined());
    CHECK(log.back() == R"(Roaming: a mod asked for the group "dragons", which cannot be created)");

    const instance* const wall = nearest(family::solid, here(), nullptr, who::asleep_too);
    // The centre of a wall is no place to stand, so the group is moved to free ground nearby, and
    // the answer gives the place it got.
    const value stray = ai_roaming_mod_spawn_group("loner_1", wall->bounding_box().centre());
    const point beside{stray["x"].number(), stray["y"].number()};
    CHECK(distance(beside, wall->position()) < 120);
    CHECK_FALSE(at_point(beside, family::solid));

    // Without a place the game picks one itself, out of the player's way.
    const value pack = ai_roaming_mod_spawn_group("wolf_1");
    CHECK(pack["members_alive"] == value(5));
    CHECK(distance({pack["x"].number(), pack["y"].number()}, here()) > 900);
    CHECK(ai_roaming_mod_groups()->size() == 2);
    CHECK(ai_roaming_mod_raid_info()["groups_alive"] == value(2));
}
