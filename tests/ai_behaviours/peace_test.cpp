/*
 * Checks how NPCs live mostly outside a fight: they follow routes, settle at a home, pass the
 * time, mind the dead and each other, answer an aimed gun and hold a post. Most cases put a few of
 * them on a small map and wait for a state; the raid case builds a whole area. Putting NPCs to
 * sleep has an order that the cases keep: ai_human_before_cull first, then sleep, after which
 * ai_routes_offscreen can carry a sleeper along its route until it is woken.
 */
#include "ai/core/ai_human.h"
#include "ai/roaming/roaming_file.h"
#include "behaviour_scene.h"
#include "engine/world/sleep.h"
#include "game/menu/pause.h"
#include "game_ui/hud/speech_text.h"
#include "gunnery.h"
#include "npc/actors/activity_arms.h"
#include "npc/npc_roster.h"
#include "player/interact/screen_actions.h"
#include "quests/unique_flags.h"
#include "survey.h"
#include "ui/layers.h"
#include "world/room_services.h"

#include <set>

using ai::action;
using ai::routine_kind;

namespace {

// The wall between 'b' and 'z' forces a way round it, and 'P' is closed in on all sides, so no
// route leads there.
constexpr std::string_view winding_way = R"(
    ###...................
    #P#...................
    ###.......#...........
    .a..b.....#.......z...
    ..........#...........
    ......................
    .....m................)";

// Gives only the goals and asks for the path between them to be worked out. Cases that write
// lista_path themselves skip that stage.
void send(ai::execution_record& e, std::vector<point> waypoints)
{
    e.npc.path_goto = std::move(waypoints);
    e.npc.follow_path = true;
    e.npc.path_create_now = true;
}

// Silence gives -1, which is none of the line ids that the cases wait for.
int line_of(const ai::execution_record& e)
{
    const speech_text* const said = speech_text_of(e.npc);
    return said ? said->text_id : -1;
}

}

TEST_CASE("a route is walked without a halt, and ends at its last point, which is home from then on")
{
    behaviour_scene room(winding_way);
    ai::execution_record& e = room.driven('a');
    e.profile.config.pursuit.max_distance_px = 64;
    ai_home_create(e);
    // The sleeping walk needs this slot, and the entry is compared with the NPC at the end.
    const int slot = roster_add(e.npc);
    send(e, {room.place('m'), room.place('z')});
    REQUIRE(room.watch([&] { return e.commands.moving; }, 30));

    SUBCASE("awake")
    {
        int halts = 0;
        point before;
        REQUIRE(room.watch(
            [&] {
                // exchange hands back the last frame's position and stores the present one, so a
                // frame without movement adds one.
                halts += std::exchange(before, e.npc.position()) == e.npc.position();
                return !e.npc.follow_path;
            },
            1200));
        // With 40 waypoints reached, at most 9 halts would pass.
        CHECK(halts < e.route.waypoints_reached / 4);
    }
    SUBCASE("past somebody who stands on it")
    {
        // The second NPC stands right on the first waypoint, so the walker must get by without
        // waiting for it to leave.
        room.driven('m');
        REQUIRE(room.watch([&] { return !e.npc.follow_path; }, 1500));
    }
    SUBCASE("asleep, no farther in a turn than any walker")
    {
        ai_human_before_cull({}, true);
        sleep(e.npc);
        ai_routes_offscreen(e, slot, 10);
        CHECK(e.route.offscreen_distance == doctest::Approx(10));
        // Asks for 500 but may gain no more than the limit for one turn. The check for more than
        // 200 makes sure that the turn was cut short and not dropped.
        ai_routes_offscreen(e, slot, 500);
        CHECK(e.route.offscreen_distance <= 10 + ai::most_px_off_screen);
        CHECK(e.route.offscreen_distance > 200);
        // This turn has to cover the rest, since the checks after the subcases expect a finished
        // route.
        ai_routes_offscreen(e, slot, 500);
        wake(e.npc);
    }
    // From here on the checks hold for all three subcases.
    CHECK(e.route.last_reason == "complete");
    CHECK(raid_npc_roster()[slot].x == e.npc.x());
    CHECK_FALSE(raid_npc_roster()[slot].follow_path);
    // With its home still at 'a' it would walk back in this time; staying within 1 of 'z' shows
    // that home has moved.
    room.watch(120);
    CHECK(distance(e.npc.position(), room.place('z')) <= 1);
}

TEST_CASE("a route that can't be walked ends where the NPC stands")
{
    behaviour_scene room(winding_way);
    // The second field goes into path_position_now, the place in the path: 0 is the first point,
    // where the NPC stands, and -2 lies outside the path. The leash of 100 counts only in the last
    // row, whose goal is the same 'z' as in the row before.
    struct {
        point waypoint;
        int reached;
        bool leashed;
        std::string_view reason;
    } const rows[] = {{room.place('P'), 0, false, "blocked_route"}, {{2, 50}, 0, false, "invalid_waypoint"},
        {room.place('z'), -2, false, "invalid_cursor"}, {room.place('z'), 0, true, "outside_leash"}};
    // Takes the player off the map, so that the NPC has nobody to react to.
    room.hero().set_position({-100, -100});
    for (const auto& row : rows) {
        ai::execution_record& e = room.driven('a', "loner_regular");
        e.npc.leash_to_spawn = row.leashed;
        e.npc.leash_radius = 100;
        e.npc.lista_path = {room.place('a'), row.waypoint};
        e.npc.path_position_now = row.reached;
        e.npc.follow_path = true;
        REQUIRE(room.watch([&] { return !e.npc.follow_path; }, 300));
        CHECK(e.route.last_reason == row.reason);
        CHECK(e.npc.position() == room.place('a'));
        // Each row starts on 'a', so the last NPC has to be gone before the next one is made.
        destroy(e.npc, farewell::quiet);
    }
}

TEST_CASE("who has walked far before it first wakes is at home where it is")
{
    behaviour_scene room(winding_way);
    // Made without driven(), which would prepare it at once on 'a'. Here it has to be moved before
    // it is prepared.
    npc& walker = npc_create_by_id("bandit_skilled", room.place('a'));
    walker.lista_path = {room.place('a'), room.place('z'), room.place('m')};
    walker.follow_path = true;
    walker.set_position(room.place('z'));
    ai_human_prepare(walker);
    // Home is neither the start of the path nor its end at 'm', but the place where it woke.
    CHECK(walker.ai_execution->assignment.place == room.place('z'));
}

TEST_CASE("a squad that walked to one point in its sleep wakes as several people")
{
    behaviour_scene room(winding_way);
    bool travels = true;
    // The empty body is enough: doctest runs the case once for each subcase, and this run keeps
    // travels true.
    SUBCASE("on the way") {}
    SUBCASE("at its goal") { travels = false; }
    const std::vector<npc*> squad{&room.driven('a').npc, &room.driven('b').npc, &room.driven('m').npc};
    for (npc* const member : squad)
        send(*member->ai_execution, {room.place('z')});
    room.watch(5);
    ai_human_before_cull({}, true);
    for (npc* const member : squad) {
        sleep(*member);
        // Sleepers don't push each other apart, so three routes to one goal can end on the same
        // spot. That is set up by hand here.
        member->set_position(room.place('b'));
        member->follow_path = travels;
    }
    for (npc* const member : squad)
        wake(*member);
    room.watch(2);
    // Compares every pair but skips a member with itself, whose distance is 0.
    for (const npc* const member : squad)
        for (const npc* const other : squad)
            CHECK((member == other || distance(member->position(), other->position()) > 8));
}

TEST_CASE("at its post a loner strolls, smokes, eats, drinks and plays the guitar, unless it has a duty")
{
    behaviour_scene room(open_field);
    ai::execution_record& e = room.driven('a', "loner_regular");
    ai::profile_config& config = e.profile.config;
    config.routines.wander_chance = 0.5;
    config.routines.leisure_chance = 0.6;
    // No pause between pastimes, so that the different kinds turn up within the frame limit.
    config.routines.leisure_interval_seconds = 0;
    std::set<routine_kind> done;
    // Collects the kinds seen so far and also checks two rules in each frame: the gun is out
    // exactly when the routine holds nothing in its hands, and the loner stays within 100 of its
    // post.
    const auto kinds_done = [&] {
        if (e.routines.active)
            done.insert(e.routines.kind);
        REQUIRE(e.npc.draw_weapon == !e.routines.arms.active());
        REQUIRE(distance(e.npc.position(), room.place('a')) < 100);
        return done.size();
    };
    CHECK(room.watch([&] { return kinds_done() == 5; }, 6000));

    // With a fire close by a sixth kind joins the five. One frame has to show both the full count
    // and the guitar being played.
    room.put("barrel_acciaio_fire", 'c');
    CHECK(room.watch([&] { return kinds_done() == 6 && guitar_is_played(); }, 6000));

    // The duty comes in the middle of the playing. Within ten frames the guitar must stop and the
    // gun come back, and after that no routine may start.
    e.duty = ai::duty::loots_a_body;
    room.watch(10);
    CHECK_FALSE(guitar_is_played());
    CHECK(e.npc.draw_weapon);
    CHECK_FALSE(room.watch_for(e, action::routine, 600));
}

TEST_CASE("a dead friend is looked at once, and who stands too close steps aside")
{
    behaviour_scene room(open_field);
    ai::execution_record& e = room.driven('a', "loner_regular");
    room.driven('c', "loner_novice").npc.hp = 0;
    REQUIRE(room.watch([&] { return line_of(e) == 15; }, 600));
    CHECK(distance(e.npc.position(), room.place('c')) < 20);
    // Idling shows that the look is over. Only then can the next 400 frames prove that the same
    // body isn't visited again.
    REQUIRE(room.watch([&] { return e.routines.active && e.routines.kind == routine_kind::idle; }, 600));
    CHECK_FALSE(room.watch([&] { return e.routines.kind == routine_kind::investigate_body; }, 400));

    // Made on the first loner's own mark, so the two are too close and the newcomer has to move
    // off.
    const ai::execution_record& newcomer = room.driven('a', "loner_novice");
    CHECK(room.watch([&] { return distance(newcomer.npc.position(), e.npc.position()) > 14; }, 120));
    CHECK(newcomer.routines.kind == routine_kind::separate);
}

TEST_CASE("two walkers who came to rest on one spot part for good")
{
    behaviour_scene room(open_field);
    ai::execution_record& one = room.driven('a');
    ai::execution_record& other = room.driven('a');
    for (ai::execution_record* const e : {&one, &other}) {
        e->profile.config.awareness.enabled = false;
        // Both get the same spot as home, so simply walking home would bring them together again.
        // The 600 frames at the end check that it doesn't.
        ai_home_settle(*e);
    }
    const auto too_close = [&] { return distance(one.npc.position(), other.npc.position()) < 14; };
    REQUIRE(room.watch([&] { return !too_close(); }, 300));
    room.hero().set_position({-100, -100});
    CHECK_FALSE(room.watch(too_close, 600));
}

TEST_CASE("a neutral turns to a player who aims at it, warns, and goes on afterwards")
{
    behaviour_scene room(open_field);
    // Faces right while the player is on its left, so it has to turn to 180 to answer the gun.
    ai::execution_record& e = room.driven('c', "loner_regular", 0);
    room.aim_at(e.npc.position());
    SUBCASE("empty hands are no threat")
    {
        empty_inventory();
        CHECK_FALSE(room.watch_for(e, action::aim_reaction, 60));
    }
    SUBCASE("nor is the pointer that goes through an open bag")
    {
        arm_player("akm");
        player_action_open_inventory();
        REQUIRE(uiDefaultOnion().HasInputReceiver());
        // Aimed again with the bag open, since now the pointer belongs to the menu.
        room.aim_at(e.npc.position());
        CHECK_FALSE(room.watch_for(e, action::aim_reaction, 60));
    }
    SUBCASE("a gun is")
    {
        arm_player("akm");
        REQUIRE(room.watch_for(e, action::aim_reaction, 60));
        room.watch(30);
        REQUIRE(speech_text_of(e.npc));
        CHECK(speech_text_of(e.npc)->bark_kind.starts_with("aimed_at_"));
        CHECK(std::abs(angle_difference(e.npc.weapon_pointing_direction, 180)) < 8);
        // Points the gun away from the NPC, to a spot above the player.
        room.aim_at(room.hero().position() - point{0, 60});
        // The reaction outlasts the threat: no routine for the first 100 frames, but one within
        // the 40 after them.
        CHECK_FALSE(room.watch_for(e, action::routine, 100));
        CHECK(room.watch_for(e, action::routine, 40));
    }
}

TEST_CASE("an army warns its own soldier as a comrade, however little it thinks of him")
{
    behaviour_scene room(open_field);
    faction_set_rep(factions::player, factions::green_army, 460);
    const npc& soldier = room.driven('c', "green_army_rookie").npc;
    CHECK(ai_routines_player_relation(soldier, room.hero()) == relation::neutral);
    // The case sets no new reputation; joining is what turns neutral into friendly.
    REQUIRE(faction_join(factions::green_army));
    CHECK(ai_routines_player_relation(soldier, room.hero()) == relation::friendly);
}

TEST_CASE("people with a post play their part")
{
    behaviour_scene room(open_field);
    // The post is assigned by npc_id, so an ordinary loner borrows the id for that one call and
    // then gets its own back. The return type is spelled out because plain deduction would return
    // a copy of the record.
    const auto at_post = [&](char mark, npc_key id) -> ai::execution_record& {
        ai::execution_record& e = room.driven(mark, "loner_regular");
        const npc_key own = std::exchange(e.npc_id, id);
        ai_scene_assignments_create(e);
        e.npc_id = own;
        return e;
    };
    SUBCASE("the scientist works and comments")
    {
        const ai::execution_record& e = at_post('c', "scientist_2");
        CHECK(room.watch([&] { return line_of(e) == 117; }, 30));
        CHECK(exists(kind_by_name("arms_scientist_working")));
        // Pushed off its post, it must drop the work and have its gun out again within two frames.
        e.npc.set_x(e.npc.x() + 20);
        room.watch(2);
        CHECK_FALSE(exists(kind_by_name("arms_scientist_working")));
        CHECK(e.npc.draw_weapon);
    }
    SUBCASE("the gate's guard welcomes the player once, and keeps its voice")
    {
        const ai::execution_record& e = at_post('c', "guardia_crimson_base");
        room.hero().set_x(e.npc.x() - 40);
        // The player is already close enough, but the welcome waits for unique flag 70.
        CHECK_FALSE(room.watch([&] { return line_of(e) == 164; }, 30));
        quest_unique_done(70) = true;
        REQUIRE(room.watch([&] { return line_of(e) == 164; }, 30));
        REQUIRE(room.watch([&] { return line_of(e) != 164; }, 600));
        // The player hasn't left, so being near must not set off the same line again.
        CHECK_FALSE(room.watch([&] { return line_of(e) == 164; }, 120));
        CHECK(e.npc.can_talk);
    }
    SUBCASE("the swamp's soldier stands and fires at what comes close")
    {
        const ai::execution_record& e = room.driven('c', "green_army_quest_swamp");
        faction_set_rep_temp(factions::green_army, factions::player, 0);
        REQUIRE(room.watch([&] { return e.commands.last_fire_step > 0; }, 300));
        // Lets it shoot down to its last round or for 300 frames; in either case it must not have
        // left its mark.
        room.watch([&] { return e.npc.ammo_now <= 1; }, 300);
        CHECK(e.npc.position() == room.place('c'));
    }
}

TEST_CASE("the walkers of a raid get on, awake and asleep")
{
    map_survey game;
    // Has to be in place before build, which puts the groups on the map. The huge weight makes
    // bandit_1 the pick over nearly anything else.
    REQUIRE(ai_roaming_apply_mod_file("Bandits", json_parse(R"({"usage": "roaming", "data": {"spawning": {"maps": {"forest":
        {"initial_groups": 3, "weights": {"bandit_1": 1e6}}}}}})")));
    game.build(area_id::forest, 5);
    game.go_in();
    // Without this the culling would put walkers beyond the view to sleep during the steps that
    // are meant for walking awake.
    set_controller_timer(timer_culling, timer_never);
    std::vector<ai::execution_record*> walkers;
    // Only bandits with a route are kept, so nothing else in the area can start a fight or stand
    // in their way.
    for (npc& person : each_npc(who::asleep_too)) {
        if (person.follow_path && person.faction == factions::bandits)
            wake(person);
        else
            destroy(person, farewell::quiet);
    }
    game.step(600);
    game_pause();  // whose end wakes nobody beyond the view
    game.step(2);
    game_unpause();
    ai_human_before_cull({}, true);
    sleep_kind(family::npc_parent);
    // Gathered after the sleep, and only those with a roster index, which the offscreen walk below
    // reads.
    for (npc& person : each_npc(who::asleep_too))
        if (person.ai_execution && person.ai_roster_index)
            walkers.push_back(person.ai_execution.get());
    REQUIRE(walkers.size() > 3);
    for (ai::execution_record* e : walkers) {
        CHECK(e->route.waypoints_reached > 5);
        // A hundred turns at the limit are far more than the rest of a route takes. Turns after
        // the arrival must leave the reason at "complete".
        for (int turn = 0; turn < 100; ++turn)
            ai_routes_offscreen(*e, *e->npc.ai_roster_index, ai::most_px_off_screen);
        CHECK(e->route.last_reason == "complete");
    }
}
