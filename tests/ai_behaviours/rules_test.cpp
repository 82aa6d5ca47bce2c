/*
 * Checks single decisions of the combat AI by calling the functions that make them, on NPCs whose
 * knowledge, clock and health are set by hand. Only the cover case lets frames pass; the others
 * move e.now on themselves where time matters. A record keeps what earlier calls left in it, such
 * as remembered places, thrown grenades or a withdrawal under way, so the order of the checks
 * within a case counts.
 */
#include "ai/behaviours/moving/prepared_approach.h"
#include "ai/behaviours/moving/relocation.h"
#include "behaviour_scene.h"
#include "foundation/difficulty.h"
#include "worldgen/objects/decor.h"

using ai::relocation_reason;

TEST_CASE("an advance needs a quarter of the magazine, and less beside a mate")
{
    // A quarter of 30 is 7.5, which goes up to 8. A quarter of 100 would be 25, but the answer
    // stays at 8, and a magazine of one still asks for its one round.
    struct {
        int capacity, alone, supported;
    } const rows[] = {{30, 8, 3}, {8, 2, 1}, {100, 8, 3}, {1, 1, 1}};
    for (const auto& row : rows) {
        CAPTURE(row.capacity);
        CHECK(ai_human_rounds_for_advance({}, row.capacity, false) == row.alone);
        CHECK(ai_human_rounds_for_advance({}, row.capacity, true) == row.supported);
    }
}

TEST_CASE("the defence mode follows from distance, sight and a wall close by")
{
    behaviour_scene room(R"(
        ................
        .P......#a......
        ................
        .........b......
        ................)");
    // The distances 55 and 57 lie on either side of the limit where the mode changes. Mark 'a' has
    // a wall beside it and 'b' stands in the open, so rows that differ in the mark alone show what
    // the wall does.
    struct {
        char mark;
        double away;
        bool visible;
        ai::defense_mode mode;
    } const rows[] = {{'b', 55, true, ai::defense_mode::fight}, {'a', 55, true, ai::defense_mode::retreat},
        {'b', 55, false, ai::defense_mode::retreat}, {'b', 57, false, ai::defense_mode::cover},
        {'a', 57, false, ai::defense_mode::watch}, {'b', 57, true, ai::defense_mode::watch}};
    for (const auto& row : rows) {
        ai::execution_record& e = room.driven(row.mark);
        // The distance comes from this planted place, not from where the player really stands.
        room.lose_player_at(e, e.npc.position() - point{row.away, 0});
        e.knowledge.visible = row.visible;
        ai_human_defense_step(e);
        // The first step only starts the grace time; the mode is settled by the second one, half a
        // second later.
        CHECK(e.combat.defense.reason == "support_grace");
        e.now += 0.5;
        ai_human_defense_step(e);
        CHECK(e.combat.defense.mode == row.mode);
        CHECK(e.combat.cover.has_value() == (row.mark == 'a'));
        destroy(e.npc, farewell::quiet);
    }
}

TEST_CASE("what an NPC remembers gives it reasons to move, and their weight")
{
    behaviour_scene room(R"(
        ..............
        .......#####..
        .......#...#..
        .P.....#.a.#..
        .......#...#..
        .......#####..)");
    ai::execution_record& e = room.driven('a');
    e.profile.config.relocation.enabled = true;
    const point patch = room.hero().position();
    e.now = 10;
    room.lose_player_at(e, patch);
    CHECK(ai_human_relocation_weight(e) == 0);

    SUBCASE("an enemy who keeps showing up at one patch")
    {
        // Moves the clock on, reports one sighting and returns the count for the patch.
        const auto peeks_after = [&](double seconds, point place) {
            e.now += seconds;
            ai_human_memory_sight(e, place, true);
            return ai_human_memory(e)->peeks;
        };
        CHECK(peeks_after(0, patch) == 1);
        // Only 0.2 seconds after the last sighting, so it is still the same peek.
        CHECK(peeks_after(0.2, patch) == 1);
        // A place 20 away still belongs to the patch and raises the count, while 50 away below
        // starts a new patch at 1.
        CHECK(peeks_after(0.5, patch + point{20, 0}) == 2);
        CHECK(ai_human_relocation_reason(e) == relocation_reason::repeated_enemy_peek);
        CHECK(ai_human_relocation_weight(e) == doctest::Approx(6));
        CHECK(peeks_after(0.5, patch + point{50, 0}) == 1);
    }
    SUBCASE("a spot under fire, until it has moved")
    {
        ai_human_memory_pressure(e, relocation_reason::position_under_fire);
        CHECK(ai_human_relocation_weight(e) == doctest::Approx(4));
        e.knowledge.visible = true;
        // The same pressure weighs 4 with the player out of sight and 1 with him in view.
        CHECK(ai_human_relocation_weight(e) == doctest::Approx(1));
        // Marks the reasons gathered so far as used up, which is what a finished move does to
        // them.
        ai_human_memory(e)->consumed_at = e.now;
        CHECK(ai_human_relocation_weight(e) == 0);
    }
    SUBCASE("three spots are shunned, for eight seconds")
    {
        // Just three spots are kept, so 100 has been pushed out by the time 400 comes in. A place
        // needn't match exactly: 180 is shunned for its nearness to a kept spot.
        for (const double x : {100, 200, 210, 300, 400})
            ai_human_memory_retire(e, {x, 0}, e.now);
        CHECK_FALSE(ai_human_memory_avoid(e, {100, 0}));
        CHECK(ai_human_memory_avoid(e, {180, 0}));
        e.now += 8.1;
        CHECK_FALSE(ai_human_memory_avoid(e, {400, 0}));
    }
    SUBCASE("a fight in which nothing happens")
    {
        e.profile.config.relocation.route_enabled = true;
        e.profile.config.flank_opportunity.enabled = true;
        e.profile.config.training = ai::training_tier::veteran;
        ai_human_maneuver_choose(e);
        CHECK(ai_human_relocation_reason(e) == relocation_reason::seek_new_angle);
        // The first choice merely looks for a new angle; 3.5 seconds without any event turn that
        // into a stalled fight.
        e.now += 3.5;
        ++e.step;
        ai_human_maneuver_choose(e);
        CHECK(ai_human_relocation_reason(e) == relocation_reason::stalled_contact);
        CHECK(ai_human_relocation_weight(e) == doctest::Approx(4 * 1.15 * 3));
    }
}

TEST_CASE("the player's cover is told by its shape")
{
    // A lone block beside the player is isolated cover. A long wall counts as continuous even two
    // rows away from him, and so does one that bends round him.
    struct {
        std::string_view map;
        ai::cover_kind kind;
    } const rows[] = {
        {"................ ................ ....P.........a. ................ ................", ai::cover_kind::open},
        {"................ ................ ...#P.........a. ................ ................", ai::cover_kind::isolated},
        {"#########....... ................ ....P.........a. ................ ................", ai::cover_kind::continuous},
        {"..#####......... ..#............. ..#.P.........a. ..#............. ..#####.........", ai::cover_kind::continuous},
    };
    for (const auto& row : rows) {
        CAPTURE(row.map);
        behaviour_scene room(row.map);
        const ai::execution_record& e = room.driven('a');
        // The cover is worked out while the NPC runs, so the case waits until there is a result.
        REQUIRE(room.watch([&] { return ai_cover_current(e) != nullptr; }, 120));
        CHECK(ai_cover_current(e)->kind == row.kind);
    }
}

TEST_CASE("a grenade is thrown only where it can fly, and hurts no friend")
{
    behaviour_scene room(open_field);
    ai::execution_record& e = room.driven('a');
    e.npc.grenade_amount_max = 1;
    // Plants the player's place to the left of the NPC and returns the reason that the check
    // leaves behind.
    const auto verdict_at = [&](double away) {
        room.lose_player_at(e, e.npc.position() - point{away, 0});
        ai_grenade_ready(e);
        return e.grenade.reason;
    };
    // 79 is too near and 211 too far.
    CHECK(verdict_at(79) == "range");
    CHECK(verdict_at(211) == "range");
    CHECK(verdict_at(150) == "ready");

    decor& fence = create_as<decor>(family::solid, e.npc.position() - point{40, 8});
    // At 40 in front of the thrower a fence of 17 still lets the grenade over, and one of 18 stops
    // it.
    fence.my_height = 17;
    CHECK(verdict_at(150) == "ready");
    fence.my_height = 18;
    CHECK(verdict_at(150) == "blocked_throw");
    destroy(fence);

    // The friend stands 100 away and the grenade would land at 150, so 50 between them is too
    // little.
    room.driven('c').npc.set_x(e.npc.x() - 100);
    CHECK(verdict_at(150) == "ally_near_landing");
    // The friend is still there, so having no grenades left is reported ahead of the danger to
    // him.
    e.npc.grenade_amount_thrown = 1;
    CHECK(verdict_at(150) == "no_grenades");
}

TEST_CASE("only the badly hurt withdraw, however frail the difficulty makes people")
{
    behaviour_scene room(open_field);
    ai::execution_record& e = room.driven('a');
    e.profile.config.abandonment.enabled = true;
    room.lose_player_at(e, room.hero().position());
    const auto withdraws_at = [&](double hp) {
        e.npc.hp = hp;
        ai_withdrawal_step(e);
        return e.withdrawal.active;
    };
    // Even 10 hp isn't enough while the profile isn't named "bandit".
    CHECK_FALSE(withdraws_at(10));
    e.profile.config.profile = "bandit";
    CHECK_FALSE(withdraws_at(26));
    // A withdrawal starts at 25 but holds until above 35, so that small changes in health don't
    // switch it on and off. The order matters: 35 passes only because the call before it started
    // the withdrawal.
    CHECK(withdraws_at(25));
    CHECK(withdraws_at(35));
    CHECK_FALSE(withdraws_at(36));

    difficulty_set("enemy_human_hp", 0.2);
    // Full health is now itself no more than 25, so the fixed limit alone would make an unhurt
    // bandit run.
    const double full = 100 * difficulty_get(difficulty::enemy_human_hp);
    REQUIRE(full <= 25);
    CHECK_FALSE(withdraws_at(full));
    // Once there is a wound, even of a single point, the limit of 25 applies again.
    CHECK(withdraws_at(full - 1));
}
