// What mates do for each other, and the shots at a place where nobody is seen.

#include "ai_fight/fight_scene.h"

#include "ai/behaviours/tactics/combat_memory.h"
#include "ai/perception/player_signals.h"
#include "combat/weapons/reload.h"
#include "game_ui/hud/overlays.h"
#include "gunnery.h"
#include "inventory/inventory.h"
#include "items/weapons.h"

using ai::action;

namespace {

// 'h' is a closed cell. From 'w' the player can't be seen, from the others it can.
constexpr const char* court = R"(
    ########################
    #h#....................#
    ###....................#
    #......................#
    #......................#
    #............b.........#
    #......................#
    #......................#
    #..P...l....a..........#
    #..........#...........#
    #..........#...........#
    #..........#w..........#
    #..........#...........#
    #......................#
    #......................#
    #......................#
    ########################)";

// The base settings come first, so that the lines after them prevail. Hearing is off, which leaves
// sight and the reports of mates as the ways to learn of the player.
void good_mate(ai::profile_config& config)
{
    only_shoots(config);
    config.training = ai::training_tier::master;
    config.hearing.enabled = false;
    config.approach.enabled = true;
}

}

TEST_CASE("covering fire goes to where the player vanished, for a few shots, and never past a friend")
{
    fight_scene room(court);
    ai::execution_record& loader = room.fighter('b', good_mate);
    ai::execution_record& gunner = room.fighter('a', good_mate);
    gunner.profile.config.covering_fire.enabled = true;
    gunner.profile.personality.traits.teamwork = 1;
    // Both have to be in the fight before the player vanishes: the gunner has fired, and the
    // loader has seen the target itself.
    REQUIRE(room.watch([&] { return gunner.npc.ammo_now < room.magazine && loader.knowledge.visible; }, 200));

    bool lane_is_free = true;
    SUBCASE("a free lane") {}
    SUBCASE("a friend in the lane")
    {
        lane_is_free = false;
        // 'l' lies on the straight line from the gunner to the player. The friend is a dummy, so
        // it stays there.
        as_npc(&room.put("bandit_preset_rookie", 'l'))->state = npc_state::dummy;
    }
    room.hero().set_position(room.place('h'));
    // The empty magazine makes the loader reload, which is what the gunner covers. It is emptied
    // after the player has gone, so no one is in sight when the action starts.
    loader.npc.ammo_now = 0;
    REQUIRE(room.watch(gunner, action::covering_fire, 100));
    REQUIRE_FALSE(gunner.knowledge.visible);
    const int rounds = gunner.npc.ammo_now;
    REQUIRE(room.watch_end(gunner, 100));
    const int shots = rounds - gunner.npc.ammo_now;
    // With a friend in the lane the action still begins and ends, but without a shot.
    CHECK((shots > 0) == lane_is_free);
    CHECK(shots <= gunner.config().covering_fire.max_shots);
    // 180 is the direction of the place where the player was last seen. His real place, the cell
    // at 'h', lies about 32 degrees off, so aiming there would show knowledge it can't have.
    CHECK(std::abs(angle_difference(gunner.npc.weapon_pointing_direction, 180)) < 1);
}

TEST_CASE("a hunter who peeks fires before it can see")
{
    fight_scene room(R"(
        ######################
        #....................#
        #....................#
        #....................#
        #..........a.........#
        #....................#
        #..P......#..........#
        #....................#
        #....................#
        #....................#
        ######################)");
    const ai::execution_record& e = room.fighter('a', [](ai::profile_config& config) {
        only_shoots(config);
        config.training = ai::training_tier::skilled;
        // Weights this large drown out the other choices, so the person goes for the only block in
        // the room and peeks from it.
        config.tactics.cover_weight = config.tactics.peek_weight = 1000;
        config.peek.fire_chance = 1;
        config.hunter.enabled = true;
    });
    // True only in the very step of a shot fired without sight; a shot from an earlier step
    // doesn't count.
    const auto fires_blind = [&] { return e.commands.last_fire_step == e.step && !e.knowledge.visible; };
    REQUIRE(room.watch(fires_blind, 900));
    CHECK(e.running() == action::peek);
    CHECK(e.combat.hunter.prefire);
}

TEST_CASE("a mate behind a wall is told that the player reloads or is blind, and goes for it")
{
    fight_scene room(court);
    const loot gun = arm_player("ak_74");
    ai::execution_record& lookout = room.fighter('b', good_mate);
    ai::execution_record& mate = room.fighter('w', good_mate);
    mate.profile.personality.traits.teamwork = 1;
    mate.profile.config.pursuit.direct_chase_chance = 1;
    // The wall hides the player from 'w', so this contact can only have come from the lookout.
    REQUIRE(room.watch([&] { return mate.knowledge.valid; }, 200));

    action push = action::reload_push;
    // A pointer to the member, so that one set of checks serves both cues; the second case
    // replaces it along with the action.
    auto cue = &ai::adaptation_record::reload_cue;
    SUBCASE("reload")
    {
        // An empty gun and 30 rounds in the bag, so that the reload has a reason to start and
        // something to load.
        gun.set_ammo_quantity(0);
        inventory_add_item(item_weapon_get_ammo(gun.item()), 30);
        player_action_reload(room.hero());
    }
    SUBCASE("flash")
    {
        push = action::flash_push;
        cue = &ai::adaptation_record::flash_cue;
        ai_perception_bind_player_flash(room.hero(), show_flash(240));
    }
    REQUIRE(room.watch([&] { return (mate.combat.adaptation.*cue).has_value(); }, 20));
    // Marked as reported: the mate has it from the lookout and hasn't seen it, as the two checks
    // of sight confirm. The line above must hold first, because an empty cue can't be read.
    CHECK((mate.combat.adaptation.*cue)->reported);
    CHECK_FALSE(mate.knowledge.visible);
    CHECK(lookout.knowledge.visible);
    CHECK(room.watch(mate, push, 40));
}

TEST_CASE("of two mates who want to relocate, only one sets off within a second")
{
    // 'a' and 'b' mirror each other about the row of 's', each with a wall on the side towards it.
    // Neither has a shorter way, so distance can't decide who goes first.
    fight_scene room(R"(
        ###.....................
        #P#.....................
        ###.....................
        ........................
        ........................
        ........................
        ........................
        ...............#b.......
        ........s...............
        ...............#a.......
        ........................
        ........................
        ........................
        ........................
        ........................
        ........................
        ........................)");
    bool staggered = true;
    SUBCASE("staggered") {}
    SUBCASE("not staggered") { staggered = false; }
    // Reads the flag by reference when the fighters are made, so the case must have set it before.
    const auto restless = [&](ai::profile_config& config) {
        config.flank_opportunity.enabled = staggered;
        config.relocation.enabled = true;
        config.relocation.route_enabled = true;
        config.relocation.route_max_seconds = 6;
        config.relocation.weight = 1e6;
        config.pursuit.direct_chase_chance = 1;
        config.scatter.enabled = false;
    };
    const std::array pair{&room.fighter('a', restless), &room.fighter('b', restless)};
    for (ai::execution_record* const e : pair) {
        // The real player is shut in a cell, so both are handed the same sighting at 's'. Clearing
        // the visible flag turns it into a memory, which is the situation for relocating.
        REQUIRE(ai_perception_observe(*e, room.hero(), room.place('s'), ai::contact_source::sight, e->now));
        e->knowledge.visible = false;
        ai_human_memory_shot(*e);
    }
    // Having chosen the action isn't enough; the person must be on the move.
    const auto under_way = [&] {
        return std::ranges::count_if(
            pair, [](const auto* e) { return e->running() == action::relocation && e->commands.moving; });
    };
    // 59 frames are just under a second. Without staggering both must be moving together at some
    // point in it, and with staggering at none.
    CHECK(room.watch([&] { return under_way() == 2; }, 59) == !staggered);
    CHECK(under_way() >= 1);

    // Whoever sees the player close by stops to fight.
    room.hero().set_position(pair[0]->npc.position() + point{30, 0});
    CHECK(room.watch([&] { return pair[0]->combat.decision_reason == "route_close_danger"; }, 60));
}
