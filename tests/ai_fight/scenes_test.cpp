/*
 * Plays short fights on small text maps and checks which actions the AI picks and what they lead
 * to. The cases build a fight_scene from a map, put NPCs on lettered cells with edited profiles,
 * and advance the game until a condition holds or a limit runs out. The execution_record of a
 * fighter is the shared view: the cases read its running action, ammunition, knowledge and combat
 * state, and write to some of them to set up a situation. State carries over from one watch to the
 * next, so the order of calls within a case matters.
 */
#include "fight_scene.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/daily_life/return_home.h"
#include "ai/core/ai_human.h"
#include "ai/perception/player_signals.h"
#include "ai/spatial/places.h"
#include "combat/weapons/reload.h"
#include "combat/weapons/shoot.h"
#include "engine/graphics/recording.h"
#include "engine/world/frame.h"
#include "game_ui/hud/overlays.h"
#include "gunnery.h"
#include "inventory/inventory.h"
#include "items/weapons.h"
#include "player/item_use.h"

using ai::action;

namespace {

// 'h' is behind the pillar as the player sees it.
constexpr const char* pillar = R"(
    ######################
    #....................#
    #....................#
    #....................#
    #..........a.........#
    #..........b.........#
    #..P......#h.........#
    #....................#
    #....................#
    #....................#
    #....................#
    ######################)";

// No wall stands inside the border, so this map offers nothing to hide behind. 'n', 'a' and 'f'
// lie on the player's own row, 3, 10 and 14 cells away, and 'b' is right below 'a', which makes
// those two a bunched pair.
constexpr const char* wide_field = R"(
    ########################
    #......................#
    #......................#
    #......................#
    #......................#
    #......................#
    #..P..n......a...f.....#
    #............b.........#
    #......................#
    #......................#
    #......................#
    #......................#
    ########################)";

void never_misses_an_opening(ai::profile_config& config)
{
    // Runs before the other settings so that these win wherever both touch the same field.
    only_shoots(config);
    config.training = ai::training_tier::master;
    config.opportunity_response.enabled = true;
    // A chance of 1 takes luck out of the decision, so a push that fails to come is a real failure
    // and not an unlucky draw.
    config.reload_push.direct_chance = 1;
    config.heal_push.direct_chance = 1;
}

}

TEST_CASE("a rifleman takes cover, peeks out to fire and ducks back")
{
    fight_scene room(pillar);
    ai::execution_record& e = room.fighter('a', [](ai::profile_config& config) {
        only_shoots(config);
        config.training = ai::training_tier::skilled;
        // Both weights are far above ordinary values, so that going to cover and then peeking wins
        // over the other choices.
        config.tactics.cover_weight = config.tactics.peek_weight = 1000;
        config.peek.fire_chance = 1;
    });
    REQUIRE(room.watch(e, action::peek, 600));
    CHECK(room.is_hidden(e));
    // Position and rounds are noted while it is still hidden. They are what the return to cover
    // and the number of shots are measured against further down.
    const point cover = e.npc.position();
    const int rounds = e.npc.ammo_now;

    // The drop in ammunition marks the moment of a shot. The checks after it must look at that
    // very moment, since the fighter is hidden again once the peek is over.
    REQUIRE(room.watch([&] { return e.npc.ammo_now < rounds; }, 300));
    CHECK(e.running() == action::peek);
    CHECK_FALSE(room.is_hidden(e));
    REQUIRE(room.watch_end(e, 120));
    CHECK(room.is_hidden(e));
    CHECK(distance(e.npc.position(), cover) < 2);
    // Compares the count from before the peek with the one after its end, so it covers the whole
    // peek and not just the first shot.
    CHECK(rounds - e.npc.ammo_now <= e.config().peek.shots);
}

TEST_CASE("who steps out to see the player doesn't stop just short of the corner")
{
    fight_scene room(pillar);
    // doctest runs the case again from the top for each subcase, so this starts as a peek in both
    // runs and is changed in the second.
    action look = action::peek;
    SUBCASE("a peek") {}
    SUBCASE("a new angle") { look = action::find_angle; }

    // From some of these places the spot that is found has only just a view.
    for (double aside = 0; aside < 8; aside += 0.5) {
        CAPTURE(aside);
        ai::execution_record& e = room.fighter('h', [&](ai::profile_config& config) {
            // The conditional in the next statement yields a reference, so just the weight that
            // leads to the wanted action is raised.
            only_shoots(config);
            (look == action::peek ? config.tactics.peek_weight : config.engagement.angle_weight) = 1e6;
            // Equal bounds leave no range to draw from and pin the time at 2 seconds.
            config.peek.feint_min_seconds = config.peek.feint_max_seconds = 2;
            config.engagement.contact_grace_seconds = 8;
        });
        // Shifts the start along the pillar's side: aside runs from 0 to 7.5, so the 16 starts lie
        // between 4 before the middle of the place and 3.5 past it.
        e.npc.set_position(room.place('h') + point{0, aside - 4});
        room.alert(e, false);
        REQUIRE(room.watch(e, look, 60));
        // The token stands for this one command. If it changes, the wait ends as well, so a view
        // gained by some later command isn't credited to this look. The result of the watch is
        // ignored because the check after it tells the two endings apart.
        const ai::bt_token token = e.commands.token;
        room.watch([&] { return !room.is_hidden(e) || e.commands.token != token; }, 300);
        CHECK_FALSE(room.is_hidden(e));
        // The scene outlives the loop, so the fighter has to go before the next one is put on the
        // same cell.
        destroy(e.npc, farewell::quiet);
    }
}

TEST_CASE("cover that the player has walked round is given up")
{
    fight_scene room(pillar);
    ai::execution_record& e = room.fighter('a', [](ai::profile_config& config) {
        only_shoots(config);
        config.tactics.peek_weight = 1e6;
    });
    // Plants a false belief: 'a' stands two rows off the line from the player to the pillar, so
    // its own position gives no cover. The optional has to be empty again at the end.
    e.combat.cover = e.npc.position();
    room.watch(300);
    CHECK_FALSE(e.combat.cover);
}

TEST_CASE("who finds no cover from a player in plain view shoots instead of standing idle")
{
    fight_scene room(wide_field);
    ai::execution_record& e = room.fighter('a', [](ai::profile_config& config) {
        only_shoots(config);
        // With such weights it keeps wanting cover on a map that has none. The case is about what
        // it does when that wish can't be met.
        config.tactics.cover_weight = config.tactics.peek_weight = 1e6;
    });
    SUBCASE("in the open") {}
    // Cover remembered at a place in plain view must not hold it there idle either.
    SUBCASE("at a place that was cover once") { e.combat.cover = e.npc.position(); }
    room.alert(e);
    REQUIRE(room.watch(e, action::position, 60));
    room.watch(120);
    CHECK_FALSE(room.actions.contains(action::idle));
    // Not being idle isn't enough. Rounds must have left the gun too.
    CHECK(e.npc.ammo_now < room.magazine);
}

TEST_CASE("a boss gives up its pose for the gun while it has an enemy")
{
    fight_scene room(wide_field);
    set_drawing(true);
    record_drawing(true);
    ai::execution_record& boss = room.shipped(npc_key("killa"), "akm", 'a');
    // shipped takes no callback for the profile, so the config is changed in place once the boss
    // exists.
    only_shoots(boss.profile.config);
    boss.npc.weapon_pointing_direction = 0;
    room.step(3);
    REQUIRE(was_drawn("s_killa_idle"));

    room.alert(boss);
    REQUIRE(room.watch([&] { return boss.npc.ammo_now < room.magazine; }, 300));
    CHECK(was_drawn("s_killa_idle_armed"));
    // The same sprite was required a moment ago, before the alert. The check therefore relies on
    // was_drawn speaking of recent drawing and not of the whole recording.
    CHECK_FALSE(was_drawn("s_killa_idle"));
    record_drawing(false);
}

TEST_CASE("after two peeks that find nobody it tries another spot")
{
    fight_scene room(pillar);
    ai::execution_record& e = room.fighter('h', [](ai::profile_config& config) {
        only_shoots(config);
        config.training = ai::training_tier::skilled;
        config.tactics.peek_weight = 1000;
        config.peek.fire_chance = 1;
        config.engagement.contact_grace_seconds = 8;
    });
    room.alert(e, false);
    // Moved after the alert, so the fighter still expects the player at the old place while its
    // peeks find nobody there.
    room.hero().set_position({-100, -100});
    REQUIRE(room.watch(e, action::peek_reposition, 480));
    // With a fire chance of 1, a peek that saw the player would have cost rounds. The full
    // magazine shows that the peeks found no target.
    CHECK(e.npc.ammo_now == room.magazine);
    REQUIRE(room.watch_end(e, 300));
    // The new spot has to be clearly elsewhere, not a small step within the old one.
    CHECK(distance(e.npc.position(), room.place('h')) >= 32);
}

TEST_CASE("near the enemy an empty gun is reloaded behind cover")
{
    fight_scene room(pillar);
    ai::execution_record& e = room.fighter('a', only_shoots);
    // One round is left instead of none, so the fighter empties the gun itself in the open and the
    // reload begins in the player's view.
    e.npc.ammo_now = 1;
    REQUIRE(room.watch(e, action::reload, 300));
    CHECK_FALSE(room.is_hidden(e));
    // Waits for the reload to fill the gun. Had it begun with the round still in, this would
    // return at once and the comparison with the full magazine would fail.
    REQUIRE(room.watch([&] { return e.npc.ammo_now > 0; }, 300));
    CHECK(e.npc.ammo_now == room.magazine);
    CHECK(room.is_hidden(e));
}

TEST_CASE("a rifleman pushes on a player who reloads, heals or is blinded")
{
    fight_scene room(wide_field);
    // The handle is kept because the reload subcase has to empty this very gun.
    const loot gun = arm_player("ak_74");
    ai::execution_record& e = room.fighter('a', never_misses_an_opening);
    room.watch(150);
    // It must hold its ground until an opening appears. Otherwise the gap noted next could shrink
    // without any push.
    REQUIRE(distance(e.npc.position(), room.place('a')) == 0);
    const double before = room.gap(e);

    action push = action::reload_push;
    SUBCASE("reload")
    {
        // A reload needs room in the gun and matching ammunition at hand, so both are arranged
        // before it is asked for. The REQUIRE below catches a reload that was refused.
        gun.set_ammo_quantity(0);
        inventory_add_item(item_weapon_get_ammo(gun.item()), 30);
        player_action_reload(room.hero());
        REQUIRE(room.hero().reloading);
    }
    SUBCASE("medicine")
    {
        push = action::heal_push;
        REQUIRE(player_use_item(class_loot("bandage_sterilizzata", 2, 0, 0, 0, {})));
    }
    SUBCASE("flash")
    {
        push = action::flash_push;
        ai_perception_bind_player_flash(room.hero(), show_flash(240));
    }
    REQUIRE(room.watch(e, push, 30));
    room.watch(120);
    // Together with the next check this bounds the push on both sides. From a gap of 200 it would
    // have to end below 176 but above 60: clearly closer, yet not on top of the player.
    CHECK(room.gap(e) < before - 24);
    CHECK(room.gap(e) > 60);
    CHECK(room.watch(e, action::shoot, 400));
}

TEST_CASE("a shot in the back, or bullets that keep passing, send a rifleman behind cover")
{
    fight_scene room(pillar);
    arm_player("ak_74");
    SUBCASE("hit")
    {
        ai::execution_record& e = room.fighter('a', only_shoots, 0);
        room.watch(5);
        // Enough health to outlive the bullet, since a dead rifleman could show no reaction.
        e.npc.hp = 1000;
        shoot(room.hero(), direction(room.hero().position(), e.npc.position()), 1, 0);
        REQUIRE(room.watch(e, action::hit_reaction, 90));
        REQUIRE(room.watch_end(e, 200));
        CHECK(ai_human_in_cover(e));
    }
    SUBCASE("near misses")
    {
        ai::execution_record& e = room.fighter('a', only_shoots);
        REQUIRE(room.watch(e, action::shoot, 200));
        // Stops as soon as the reaction has been seen, so that further bullets don't disturb it.
        // Eight shots are the most it may take.
        for (int shots = 0; shots < 8 && !room.actions.contains(action::suppression_cover); ++shots) {
            // Aims 22 beside the rifleman's position along the vertical, so the bullets pass close
            // by instead of hitting.
            shoot(room.hero(), direction(room.hero().position(), e.npc.position() - point{0, 22}), 1, 0);
            room.watch(10);
        }
        REQUIRE(e.running() == action::suppression_cover);
        REQUIRE(room.watch_end(e, 200));
        CHECK(ai_human_in_cover(e));
    }
}

TEST_CASE("who sees the enemy takes cover from it, and not from where the bullets seem to come from")
{
    fight_scene room(pillar);
    // Goes through eight directions, 0 to 315 in steps of 45, so that at least some of them would
    // suggest cover on the wrong side.
    for (int heading = 0; heading < 360; heading += 45) {
        CAPTURE(heading);
        ai::execution_record& e = room.fighter('a', only_shoots);
        REQUIRE(room.watch(e, action::shoot, 200));
        // Refilled because an empty gun also sends a rifleman behind cover, which would hide the
        // cause under test.
        e.npc.ammo_now = room.magazine;
        // Sends just as many near misses as the fighter's own config asks for, so the case still
        // fits when that number is tuned.
        for (int bullet = 0; bullet < e.config().suppression.near_misses; ++bullet) {
            // The bullets are reported from a point 36 away from the player. Hiding from that
            // point instead of the player fails the check below for some heading.
            ai_human_ingest(e.npc, room.hero(), room.hero().position() + step_towards(heading, 36), "near_miss", 0);
            room.watch(2);
        }
        CHECK(room.watch([&] { return room.is_hidden(e); }, 120));
        destroy(e.npc, farewell::quiet);
    }
}

TEST_CASE("two who stand bunched spread out, and one covers the other's reload")
{
    fight_scene room(wide_field);
    const auto soldier = [](ai::profile_config& config) {
        only_shoots(config);
        config.scatter.enabled = true;
        config.scatter.repeat_chance = 0;
        config.approach.enabled = true;
        config.covering_fire.enabled = true;
        // A minimum of 0 lets any teamwork trait qualify, whatever value the fighter has.
        config.covering_fire.teamwork_min = 0;
    };
    ai::execution_record& first = room.fighter('a', soldier);
    ai::execution_record& second = room.fighter('b', soldier);
    // They start on neighbouring cells, so a distance above 64 can't be there from the beginning.
    REQUIRE(room.watch([&] { return distance(first.npc.position(), second.npc.position()) > 64; }, 400));
    CHECK(room.actions.contains(action::scatter));

    room.watch(120);
    first.npc.ammo_now = 0;
    // The second gun is full so that its owner can cover and has no reload of its own to do.
    // Clearing covering_until drops what is left of earlier covering.
    second.npc.ammo_now = room.magazine;
    second.combat.covering_until = 0;
    REQUIRE(room.watch(second, action::covering_fire, 120));
    const int rounds = second.npc.ammo_now;
    CHECK(room.watch([&] { return second.npc.ammo_now < rounds; }, 60));

    destroy(first.npc, farewell::quiet);
    // With the mate gone there is nobody to cover, and the action must end within two steps
    // instead of running out its time.
    CHECK(room.watch_end(second, 2));
}

TEST_CASE("a marksman who is rushed regains the distance before it fires")
{
    fight_scene room(wide_field);
    ai::execution_record& e = room.fighter('n', [](ai::profile_config& config) { config.shoot_retreat.enabled = true; });
    REQUIRE(room.watch(e, action::shoot_retreat, 120));
    REQUIRE(room.watch_end(e, 400));
    CHECK(room.gap(e) > 96);
    // The full magazine after the retreat shows that no shot was fired on the way.
    CHECK(e.npc.ammo_now == room.magazine);
}

TEST_CASE("without an investigation a lost enemy is chased, searched for and forgotten, and even the slow get home")
{
    fight_scene room(wide_field);
    ai::execution_record& e = room.fighter('f', [](ai::profile_config& config) {
        config.investigation.enabled = false;
        config.pursuit.direct_chase_chance = 1;
        config.pursuit.search_seconds = 4;
    });
    room.alert(e, false);
    // The player leaves after the alert, so the chase starts from a remembered place and finds
    // nobody.
    room.hero().set_position({-400, -400});
    REQUIRE(room.watch([&] { return !e.knowledge.valid; }, 1200));
    CHECK(room.actions.contains(action::chase));
    CHECK(room.actions.contains(action::search));
    // Home must be a real walk away, or the return below would prove nothing.
    REQUIRE(distance(e.npc.position(), room.place('f')) > 100);

    e.profile.config.hunter.enabled = true;
    e.profile.config.hunter.sprint_multiplier = 0.2;
    // Also stops at the first failed return, which the next check then reports, instead of waiting
    // out 3000 steps.
    CHECK(room.watch([&] { return ai_human_at_home(e) || e.combat.return_failures > 0; }, 3000));
    CHECK(e.combat.return_failures == 0);
}

TEST_CASE("an enemy who has fled too far is searched for, however fresh a mate's report is")
{
    fight_scene room(wide_field);
    ai::execution_record& e = room.fighter('f', [](ai::profile_config& config) {
        config.investigation.enabled = false;
        config.pursuit.direct_chase_chance = 1;
        config.engagement.contact_grace_seconds = 0;
    });
    room.alert(e, false);
    // Puts the place where the fight began twice the permitted distance away. With a limit of 800
    // that is 1600, so the enemy counts as having fled too far.
    e.knowledge.engagement = room.place('f') + point{2 * e.config().pursuit.max_distance_px, 0};
    // The report carries the current frame, so it couldn't be fresher. It must be written before
    // the player is moved, because it takes the player's position as the place.
    e.team.support = {.frame = ai_world_frame(), .target = room.hero(), .place = room.hero().position()};
    room.hero().set_position({-400, -400});
    REQUIRE(room.watch(e, action::search, 60));
    room.watch(60);
    // Looks again after 60 more steps, since the fresh report could turn the search into a chase a
    // little later.
    CHECK(e.running() == action::search);
    CHECK_FALSE(room.actions.contains(action::chase));
}

TEST_CASE("who is shot at in the last moment of a search doesn't forget the enemy, and may now go after it")
{
    for (const bool investigates : {false, true}) {
        CAPTURE(investigates);
        fight_scene room(wide_field);
        ai::execution_record& e = room.fighter('f', [&](ai::profile_config& config) {
            config.investigation.enabled = investigates;
            config.pursuit.direct_chase_chance = 1;
            config.pursuit.chase_aggression_min = 0;
            config.pursuit.chase_chance = 1;
            config.pursuit.lost_contact_seconds = 2;
            config.pursuit.search_seconds = 4;
        });
        room.alert(e, false);
        // Forbids the pursuit at first, so the fighter gets to its search without a chase. The
        // damage reported below has to lift this.
        e.combat.pursuit_allowed = false;
        room.hero().set_position({-400, -400});
        // Both values are on the same clock in seconds. If the search runs until 12, the wait ends
        // once the time passes 11.5; the test above 0 leaves out the time before a search has been
        // set.
        REQUIRE(room.watch([&] { return e.perception.search_until > 0 && e.now > e.perception.search_until - 0.5; }, 1200));
        REQUIRE(e.running() == action::search);
        ai_human_ingest(e.npc, room.hero(), room.place('P'), "damage", 24);
        CHECK(room.watch(e, investigates ? action::investigate : action::chase, 3 * 60));
        CHECK(e.knowledge.valid);
        // The renewed memory must fade too, so the damage buys time and not an endless hunt.
        CHECK(room.watch([&] { return !e.knowledge.valid; }, 1200));
    }
}

TEST_CASE("a searcher goes to where it has heard the lost enemy shoot since")
{
    fight_scene room(wide_field);
    ai::execution_record& e = room.fighter('n', [](ai::profile_config& config) {
        config.investigation.enabled = false;
        config.pursuit.direct_chase_chance = 1;
        config.pursuit.chase_aggression_min = 0;
        config.pursuit.chase_chance = 1;
        config.pursuit.lost_contact_seconds = 1;
    });
    room.alert(e, false);
    room.hero().set_position({-400, -400});
    REQUIRE(room.watch(e, action::search, 1200));
    const point shot = room.place('f');
    // The widest search radius plus a margin of 5. With a radius of 95 this is 100, and the
    // searcher must begin more than 125 away, so it has to travel to pass.
    const double farthest = e.config().search.radius_max_px + 5;
    REQUIRE(distance(e.npc.position(), shot) > 1.25 * farthest);
    ai_human_ingest(e.npc, room.hero(), shot, "legacy_shot", 0);
    CHECK(room.watch([&] { return distance(e.npc.position(), shot) <= farthest; }, 20 * 60));
}

TEST_CASE("after a wolf has died in sight the player is remembered, whichever of the two was there first")
{
    for (const bool wolf_first : {false, true}) {
        CAPTURE(wolf_first);
        fight_scene room(wide_field);
        // Creation order is the point here: the wolf exists before the fighter in one round and
        // after it in the other, and the outcome must be the same.
        npc* wolf = wolf_first ? as_npc(&room.put("enemy_wolf_brown", 'a')) : nullptr;
        ai::execution_record& e = room.fighter('f');
        if (!wolf)
            wolf = as_npc(&room.put("enemy_wolf_brown", 'a'));
        wolf->state = npc_state::dummy;
        room.alert(e, false);
        room.hero().set_position({-400, -400});
        // The player has left by now, so the wolf in sight becomes the fresher contact while the
        // player is a memory.
        REQUIRE(ai_perception_observe(e, *wolf, wolf->position(), ai::contact_source::sight, e.now));
        room.watch(3);
        REQUIRE(e.knowledge.visible);
        // Killed while still visible, so the fighter sees the death and must fall back to the
        // enemy it knew before.
        wolf->hp = 0;
        room.watch(2);
        CHECK(e.knowledge.target == room.hero());
    }
}

TEST_CASE("a rifleman backs off to reload without a halt, however the player runs about")
{
    fight_scene room(wide_field);
    ai::execution_record& e = room.fighter('n', only_shoots);
    room.alert(e);
    e.npc.ammo_now = 0;
    int departures = 0, frame = 0;
    bool was_moving = false;
    room.watch(
        [&] {
            // The direction flips after every 60 steps: -1.2 for frames 1 to 59, +1.2 for 60 to
            // 119, and so on.
            room.hero().move_by(0, ++frame / 60 % 2 ? 1.2 : -1.2);
            const bool moves = e.npc.position() != e.npc.previous_position();
            // Counts changes from standing to moving. A single unbroken retreat gives 1, and any
            // halt followed by a new start gives 2 or more.
            departures += moves && !was_moving;
            was_moving = moves;
            return e.npc.ammo_now > 0;
        },
        400);
    CHECK(e.npc.ammo_now == room.magazine);
    CHECK(distance(e.npc.position(), room.place('n')) > 24);
    CHECK(departures == 1);
}
