// The moves of a fight, each from the choice to the place where it ends.

#include "fight_scene.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/daily_life/return_home.h"
#include "ai/perception/player_signals.h"
#include "ai/spatial/places.h"
#include "engine/world/camera.h"
#include "game_ui/hud/overlays.h"

using ai::action;
using ai::tactic;

namespace {

// Open ground at 16 px a cell. From 'P' it is 32 px to 'n', 144 px to 'a' and 208 px to 'f', which
// makes them too close, in between and too far for the weapon ranges set below.
constexpr const char* field = R"(
    ######################
    #....................#
    #....................#
    #....................#
    #....................#
    #....................#
    #..P.n......a...f....#
    #....................#
    #....................#
    #....................#
    #....................#
    #....................#
    ######################)";

// The pillar hides 'h' from 'P', and the wall hides 'x' from all that is east of it.
constexpr const char* yard = R"(
    ######################
    #....................#
    #..x#................#
    #...#................#
    #...#......a.........#
    #....................#
    #..P......#h.........#
    #....................#
    #....................#
    #....................#
    #....................#
    ######################)";

// What a fighter did during one action.
struct deed {
    point from, to;
    // Counts frames in which the ammunition went down, so several rounds in one frame are one shot
    // here.
    int shots = 0, shots_on_the_move = 0;
    // The longest way covered between two looks at the fighter, in px.
    double top_speed = 0;
    bool saw_player = false;

    // The straight line from start to end, so a fighter who goes out and comes back has a way of
    // about 0.
    double way() const { return distance(from, to); }
    // Positive when the fighter ended nearer to the player. It measures from where the player
    // stands when it is asked, so he should not be moved before the checks.
    double gain() const { return distance(from, player()) - distance(to, player()); }
    // How far the fighter went round the player, in degrees and without regard to the side.
    double swing() const { return std::abs(angle_difference(direction(player(), from), direction(player(), to))); }
    static point player() { return fight_scene::hero().position(); }
};

// Waits for the action to start, then records it frame by frame until its token changes. If it
// doesn't start, or doesn't end within 600 frames, the test stops here. An action that is already
// running is picked up from where the fighter stands now.
deed follow(fight_scene& room, const ai::execution_record& e, action awaited)
{
    REQUIRE(room.watch(e, awaited, 600));
    deed done{.from = e.npc.position(), .to = e.npc.position()};
    int rounds = e.npc.ammo_now;
    const ai::bt_token token = e.commands.token;
    REQUIRE(room.watch(
        [&] {
            // The exchange hands back the old position while it stores the new one, so this is the
            // step made since the last look.
            const double speed = distance(std::exchange(done.to, e.npc.position()), e.npc.position());
            // Going from 30 to 29 rounds is a shot, while a reload from 0 to 30 raises the count
            // and is none.
            const bool fired = std::exchange(rounds, e.npc.ammo_now) > e.npc.ammo_now;
            done.shots += fired;
            done.shots_on_the_move += fired && speed > 0;
            done.top_speed = std::max(done.top_speed, speed);
            done.saw_player |= e.knowledge.visible;
            // Asked last, so the frame in which the action gives way is still part of the record.
            return e.commands.token != token;
        },
        600));
    return done;
}

// One step that is more than a fifth longer than a walking step is enough.
bool ran(const deed& done, const ai::execution_record& e) { return done.top_speed > ai_commands_walk_speed(e) * 1.2; }

// It has fired its first shots, so it knows the player and has got over its reaction time.
ai::execution_record& engaged(fight_scene& room, char mark)
{
    // The other moves are held back here, so the fighter should still be near his mark when the
    // test raises the weight it is interested in.
    ai::execution_record& e = room.fighter(mark, only_shoots);
    REQUIRE(room.watch([&] { return e.npc.ammo_now < room.magazine; }, 300));
    // A fixed range makes the distances in the tests independent of the gun. Tests that need
    // another one set it after this call.
    e.combat.weapon_range = 160;
    return e;
}

// Beside a weight of 2 for shooting, something else is drawn about twice in a million times. A
// tactic that has to rest is still left out.
constexpr double always = 1e6;  // as a weight

}

TEST_CASE("a rifleman who sees the player moves as the tactic says")
{
    // Doctest runs the case anew for each subcase, so every move starts in a fresh scene.
    fight_scene room(field);
    SUBCASE("strafe")
    {
        ai::execution_record& e = engaged(room, 'a');
        e.profile.config.strafe.weight = always;
        const deed step = follow(room, e, action::combat_move);
        // A sidestep of roughly 36 to 44 px that leaves the distance to the player nearly as it
        // was.
        CHECK(step.way() == doctest::Approx(40).epsilon(0.1));
        CHECK(std::abs(step.gain()) < 8);
        CHECK(step.shots_on_the_move > 0);
        // The weight is still enormous, so only the rest after a strafe can keep the next one away
        // for 200 frames.
        CHECK_FALSE(room.watch(e, action::combat_move, 200));
    }
    SUBCASE("spacing closes in at a run")
    {
        ai::execution_record& e = engaged(room, 'f');
        // At a range of 100 the 208 px from 'f' are too far. The dash has to stop about 130 px
        // from the player, give or take 4, and not run up to him.
        e.combat.weapon_range = 100;
        e.profile.config.spacing.weight = always;
        const deed dash = follow(room, e, action::combat_move);
        CHECK(room.gap(e) == doctest::Approx(130).epsilon(0.03));
        CHECK(ran(dash, e));
    }
    SUBCASE("spacing backs off")
    {
        ai::execution_record& e = engaged(room, 'n');
        e.combat.weapon_range = 200;
        e.profile.config.spacing.weight = always;
        CHECK(follow(room, e, action::combat_move).shots_on_the_move > 0);
        // He started 32 px away, so the distance must at least have doubled.
        CHECK(room.gap(e) > 64);
    }
    SUBCASE("push")
    {
        ai::execution_record& e = engaged(room, 'a');
        // A push gets a weight only while spacing is off; with spacing on, the huge weight would
        // have no effect.
        e.profile.config.spacing.enabled = false;
        e.profile.config.tactics.push_weight = always;
        const deed push = follow(room, e, action::position);
        CHECK(push.gain() >= 12);
        CHECK(push.shots_on_the_move > 0);
    }
    SUBCASE("reposition")
    {
        ai::execution_record& e = engaged(room, 'a');
        // Repositioning stands in for strafing in the same way, so strafing has to be disabled and
        // not just weigh nothing.
        e.profile.config.strafe.enabled = false;
        e.profile.config.tactics.reposition_weight = always;
        const deed move = follow(room, e, action::position);
        CHECK(move.way() >= 12);
        CHECK(move.shots_on_the_move > 0);
    }
    SUBCASE("flank")
    {
        ai::execution_record& e = engaged(room, 'a');
        e.profile.config.engagement.flank_weight = always;
        const deed flank = follow(room, e, action::flank);
        // He has to come at the player from a direction that differs by more than 20 degrees,
        // whatever the distance.
        CHECK(flank.swing() > 20);
        CHECK(ran(flank, e));
    }
}

TEST_CASE("an interception waits with the gun on the corner, and fires sooner than at first sight")
{
    fight_scene room(yard);
    ai::execution_record& e = engaged(room, 'a');
    // Taken from the first sighting, before the player hides, as the measure for the second one.
    const double first_reaction = e.commands.reflex_required;
    // With the other ways to wait for a hidden player at zero and the chance at 1, interception is
    // what remains.
    e.profile.config.engagement.angle_weight = 0;
    e.profile.config.engagement.hold_weight = 0;
    e.profile.config.interception.chance = 1;
    room.hero().set_position(room.place('x'));
    // Being on the way to the post is not enough: the checks below need him to have settled there.
    REQUIRE(room.watch(
        [&] { return e.running() == action::interception && e.running_data()->phase == ai::action_phase::hold; }, 200));
    const int rounds = e.npc.ammo_now;
    room.watch(60);
    CHECK(e.running() == action::interception);
    // The gun has to stay on 'P', where the player was last seen, and must not follow him to 'x'
    // behind the wall.
    CHECK(std::abs(angle_difference(e.npc.weapon_pointing_direction, direction(e.npc.position(), room.place('P')))) < 2);
    CHECK(e.npc.ammo_now == rounds);

    room.hero().set_position(room.place('P'));
    // The whole time allowed is the old reaction time, and the shot itself has to fall within it,
    // so the reaction has to be shorter.
    CHECK(room.watch([&] { return e.npc.ammo_now < rounds; }, static_cast<int>(first_reaction)));
}

TEST_CASE("a peeking hunter fires at the last sighting without seeing anybody")
{
    fight_scene room(yard);
    ai::execution_record& e = engaged(room, 'a');
    ai::profile_config& config = e.profile.config;
    config.training = ai::training_tier::skilled;
    config.engagement.contact_grace_seconds = 8;
    config.tactics.peek_weight = always;
    config.peek.fire_chance = 1;
    // Both are moved after the first shots, so the last sighting is still 'P' while the player is
    // really at 'x'.
    e.npc.set_position(room.place('h'));
    room.hero().set_position(room.place('x'));

    SUBCASE("hunter")
    {
        config.hunter.enabled = true;
        const deed peek = follow(room, e, action::peek);
        // Without this the shots could be aimed at the player himself and would prove nothing
        // about firing from memory.
        CHECK_FALSE(peek.saw_player);
        CHECK(peek.shots > 0);
        CHECK(peek.shots <= config.hunter.prefire_shots);
        // He steps out and comes back to the spot where he began.
        CHECK(peek.way() < 2);
    }
    SUBCASE("not at a sighting that is stale")
    {
        config.hunter.enabled = true;
        // Makes the sighting older by the whole memory span, so it is too old to fire at.
        e.perception.last_direct_at -= config.hunter.prefire_memory_seconds;
        CHECK(follow(room, e, action::peek).shots == 0);
    }
    // The fire chance is still 1, so it is the lack of a hunter profile alone that keeps him from
    // firing unseen.
    SUBCASE("nobody else does") { CHECK(follow(room, e, action::peek).shots == 0); }
}

TEST_CASE("only a hunter runs while it reloads")
{
    fight_scene room(yard);
    ai::execution_record& e = engaged(room, 'a');
    SUBCASE("hunter") { e.profile.config.hunter.enabled = true; }
    // Does nothing, but gives the code below a second run with the hunter switched off.
    SUBCASE("rifleman") {}
    e.npc.ammo_now = 0;
    const deed reload = follow(room, e, action::reload);
    // One check for both runs: the hunter must run, and the rifleman must not.
    CHECK(ran(reload, e) == e.config().hunter.enabled);
    CHECK(e.npc.ammo_now == room.magazine);
    CHECK(room.is_hidden(e));
    // The mark that belongs to a hunter's reload must not outlast it.
    CHECK_FALSE(e.combat.hunter_reload);
}

TEST_CASE("a flank is dropped for a player who is blinded")
{
    fight_scene room(field);
    ai::execution_record& e = engaged(room, 'a');
    e.profile.config.engagement.flank_weight = always;
    REQUIRE(room.watch(e, action::flank, 200));
    room.watch(10);
    ai_perception_bind_player_flash(room.hero(), show_flash(300));
    // The flank is only about 10 frames old, and 12 frames are left for the change, so it has to
    // be broken off and not played to its end.
    REQUIRE(room.watch(e, action::flash_push, 12));
    // The rush is already running, so the record begins at once.
    const deed rush = follow(room, e, action::flash_push);
    CHECK(room.gap(e) < 100);
    CHECK(rush.gain() > 40);
}

TEST_CASE("a searcher who runs into the player fires at once")
{
    fight_scene room(yard);
    ai::execution_record& e = engaged(room, 'a');
    const double first_reaction = e.commands.reflex_required;
    e.profile.config.engagement.angle_weight = 0;
    room.hero().set_position(room.place('x'));
    // He has to be walking, as a searcher who stands and waits would not run into anybody.
    REQUIRE(room.watch([&] { return e.running() == action::investigate && e.commands.moving; }, 600));
    room.watch(10);
    const int rounds = e.npc.ammo_now;
    // Puts the player 48 px in front of the muzzle, so no time goes into turning.
    room.hero().set_position(e.npc.position() + step_towards(e.npc.weapon_pointing_direction, 48));
    REQUIRE(room.watch(e, action::shoot, 8));
    CHECK(e.combat.decision_reason == "close_threat");
    // Half of the reaction time at first sight has to be enough for the shot.
    CHECK(room.watch([&] { return e.npc.ammo_now < rounds; }, static_cast<int>(first_reaction / 2)));
    CHECK(e.commands.reflex_required > 4);  // but not in the frame in which he sees him
}

TEST_CASE("a rookie who is caught looking away runs for cover without a shot")
{
    fight_scene room(yard);
    const auto nervous = [](ai::profile_config& config) {
        only_shoots(config);
        config.training = ai::training_tier::rookie;
        config.scatter.panic_rookie_chance = 1;
    };
    SUBCASE("looking away")
    {
        ai::execution_record& e = room.fighter('a', nervous, 90);
        // He looks 90 degrees away from the west, where the player stands, so he is told of him
        // here.
        room.alert(e);
        const deed flight = follow(room, e, action::panic);
        CHECK(ran(flight, e));
        CHECK(flight.shots == 0);
        CHECK(room.is_hidden(e));
        // Out of sight is not the whole aim: he must also count as being in cover by the fighters'
        // own rule.
        CHECK(ai_human_in_cover(e));
    }
    SUBCASE("but not with the gun on the player")
    {
        ai::execution_record& e = room.fighter('a', nervous);
        e.combat.weapon_range = 160;
        REQUIRE(room.watch([&] { return e.npc.ammo_now < room.magazine; }, 300));
        // The set holds what was noted all the way to the first shot, so a short panic in between
        // would be found too.
        CHECK_FALSE(room.actions.contains(action::panic));
    }
}

TEST_CASE("a searcher who was interrupted, and sees the player from afar, doesn't walk home")
{
    fight_scene room(yard);
    ai::execution_record& e = engaged(room, 'a');
    e.combat.weapon_range = 32;  // the player stays too far away to end the search
    e.profile.config.engagement.angle_weight = 0;
    room.aim_at(room.place('x') - point{100, 0});
    room.hero().set_position(room.place('x'));
    // Away from home is part of the condition, or there would be no walk home to rule out.
    REQUIRE(room.watch([&] { return e.running() == action::investigate && !ai_human_at_home(e); }, 600));
    room.hero().set_position(room.place('P'));
    REQUIRE(room.watch([&] { return e.knowledge.visible; }, 60));
    // Makes sure that the sighting has not ended the search, as the rest of the test is about
    // resuming it.
    REQUIRE(ai_investigation_committed(e));

    ai_bt_abort(e.tree_context, ai::reasons::preempted);
    // Only what he does after the interruption may count.
    room.actions.clear();
    room.watch(20);
    CHECK_FALSE(room.actions.contains(action::return_assignment));
    CHECK(room.actions.contains(action::investigate));
}

// Nobody may fire from beyond the view, so the distances of the profiles have to fit into it.
TEST_CASE("the game's loners and marksmen fight back, and don't retreat out of the view")
{
    for (const item_id gun : {"makarov", "toz34", "mosin", "svd"}) {
        CAPTURE(gun.view());
        // A new scene for each gun, so neither the last shooter nor his shots are left over.
        fight_scene room(field);
        ai::execution_record& e = room.shipped("hunter_rookie", gun, 'n');
        const int rounds = e.npc.ammo_now;
        CHECK(room.watch([&] { return e.npc.ammo_now <= rounds - 2; }, 600));
        // He starts only 32 px from the player and has reason to back off, but must still be in
        // view once he has fired.
        CHECK(camera_view().contains(e.npc.position()));
    }
}

// The times of the profiles have to fit the speed at which people move.
TEST_CASE("the game's people get round the corner when they peek")
{
    // Peeking gets its weight only after the first shots and just before he is put behind the
    // pillar, so the peek that is followed starts there. The player stays at 'P' all the while.
    fight_scene room(yard);
    const auto peeker = [&](npc_key id, double fire_chance) -> ai::execution_record& {
        ai::execution_record& e = room.shipped(id, "akm", 'a');
        only_shoots(e.profile.config);
        REQUIRE(room.watch([&] { return e.npc.ammo_now < room.magazine; }, 300));
        e.profile.config.tactics.peek_weight = always;
        e.profile.config.peek.fire_chance = fire_chance;
        e.npc.set_position(room.place('h'));
        return e;
    };
    SUBCASE("to look") { CHECK(follow(room, peeker("bandit_rookie", 0), action::peek).saw_player); }
    SUBCASE("to fire") { CHECK(follow(room, peeker("bandit_rookie", 2), action::peek).shots > 0); }
    SUBCASE("before a hunter fires")
    {
        ai::execution_record& e = peeker("hunter_skilled", 1);
        // The plan for firing ahead exists only at times, so it has to be tested before its shots
        // are read.
        REQUIRE(room.watch([&] { return e.combat.hunter.prefire && e.combat.hunter.prefire->shots > 0; }, 300));
        // With the first shot gone the line to the player must be clear, which shows that he fired
        // from round the corner and not into the pillar.
        CHECK_FALSE(room.is_hidden(e));
    }
}
