/*
 * Asks the rules of fighting for their answers directly, without running the game. Each test takes
 * a fighter in a known state at second 10, changes a few fields or the clock by hand, and compares
 * weights, chances or choices with numbers worked out beforehand. Times in the tests are therefore
 * absolute: a cooldown of 11 has one second left, and one of 10 is over. Tables list the cases
 * where a rule depends on several things at once.
 */
#include "fight_scene.h"

#include "ai/behaviours/fighting/hit_reaction.h"
#include "ai/behaviours/moving/combat_move.h"
#include "ai/behaviours/moving/suppression.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/behaviours/tactics/hunter.h"
#include "ai/behaviours/tactics/openings.h"
#include "ai/behaviours/tactics/pressure.h"
#include "ai/behaviours/tactics/tactic_choice.h"
#include "ai/behaviours/tactics/tactic_weights.h"
#include "ai/core/ai_signals.h"

using ai::adaptation_kind;
using ai::spacing_direction;
using ai::tactic;
using ai::training_tier;
using doctest::Approx;

namespace {

// The world stands still: the rules are asked directly.
struct range : fight_scene {
    range()
        : fight_scene(R"(
            ################
            #..............#
            #.P.......a....#
            #..............#
            ################)")
    {
    }

    // 128 px from the player, with a weapon range of 160, ten seconds into its life.
    ai::execution_record& fresh(const tuning& tune = {})
    {
        // May be called several times in a test: each call puts another fighter on the same mark,
        // with the next random seed and none of the earlier changes.
        ai::execution_record& e = fighter('a', tune);
        e.profile.config.firing.camera_enabled = false;
        e.combat.weapon_range = 160;
        e.now = 10;
        return e;
    }

    static ai::hostile_event shot(int frame, double angle = 0, double distance = 128)
    {
        // The frame number is what tells two shots apart, so repeating it means the same shot.
        return {.target = hero(), .place = hero().position(), .frame = frame, .hit_angle = angle, .hit_distance = distance};
    }

    static tactic choose(ai::execution_record& e, ai::bt_status expected = ai::bt_status::success)
    {
        ai::bt_slot slot;
        // A choice is made once for each decision, so without a new number the rule would not draw
        // again.
        ++e.decision_count;
        CHECK(ai_human_choose_tactic(e, slot) == expected);
        // Worth reading only if the choice succeeded.
        return e.combat.tactic;
    }
};

}

// Compares rows with the plain case "in the open". A wounded target doubles the flank from 0.45 to
// 0.9, while being outranged under fire doubles cover from 0.75 to 1.5, cuts the flank to a
// quarter, 0.1125, and takes shooting out altogether.
TEST_CASE_FIXTURE(range, "the weights follow the situation")
{
    using facts = ai::situation;
    using mind = ai::execution_record;
    struct row {
        const char* name;
        bool visible;
        // A plain function pointer, so the lambdas in the table can't capture anything and work
        // only on the two arguments.
        void (*change)(mind&, facts&);
        std::vector<std::pair<tactic, double>> weights;  // all others are 0
    };
    // clang-format off
    const row rows[] = {
        {"in the open", true, [](mind&, facts&) {},
            {{tactic::shoot, 2}, {tactic::cover, 0.75}, {tactic::strafe, 0.75}, {tactic::flank, 0.45}}},
        {"in cover", true, [](mind&, facts& f) { f.in_cover = true; },
            {{tactic::shoot, 2}, {tactic::peek, 3}, {tactic::flank, 0.45}}},
        {"without strafing and spacing", true,
            [](mind& e, facts&) { e.profile.config.strafe.enabled = e.profile.config.spacing.enabled = false; },
            {{tactic::shoot, 2}, {tactic::cover, 0.75}, {tactic::reposition, 0.75}, {tactic::push, 1}, {tactic::flank, 0.45}}},
        {"too far, and the target is wounded", true,
            [](mind&, facts& f) { f.spacing = spacing_direction::close_in; f.vulnerability = 1; },
            {{tactic::shoot, 2}, {tactic::cover, 0.75}, {tactic::strafe, 0.75}, {tactic::spacing, 1.5}, {tactic::flank, 0.9}}},
        {"outranged under fire", true, [](mind&, facts& f) { f.outranged = true; f.pressure = 1; },
            {{tactic::cover, 1.5}, {tactic::strafe, 0.75}, {tactic::flank, 0.1125}}},
        {"outranged with nothing else left", true,
            [](mind& e, facts& f) { f.outranged = true; e.combat.cooldowns.numbers.fill(11); e.combat.cooldowns[tactic::shoot] = 10; },
            {{tactic::shoot, 2}}},
        {"hidden", false, [](mind&, facts&) {},
            {{tactic::angle, 2.25}, {tactic::hold_angle, 1}, {tactic::flank, 0.45}}},
        {"hidden, and holding has to rest", false, [](mind& e, facts&) { e.combat.cooldowns[tactic::hold_angle] = 11; },
            {{tactic::angle, 2.25}, {tactic::hold_angle, 0.40625}, {tactic::flank, 0.45}}},
        {"heard by a rookie", false, [](mind&, facts& f) { f.heard = true; },
            {{tactic::angle, 2.25}, {tactic::hold_angle, 0.825}, {tactic::advance, 1.4}, {tactic::flank, 0.315}}},
        {"behind cover without an angle", false, [](mind& e, facts& f) { f.in_cover = e.combat.angle_failed = true; },
            {{tactic::cover, 0.75}, {tactic::peek, 3}, {tactic::angle, 2.25}, {tactic::hold_angle, 1}, {tactic::advance, 2},
             {tactic::flank, 0.45}}},
    };
    // clang-format on
    for (const row& r : rows) {
        INFO(std::string(r.name));
        mind& e = fresh();
        alert(e, r.visible);
        // Written by hand and not taken from the scene, so a row can claim cover or pressure that
        // the little map doesn't offer.
        facts f{.visible = r.visible, .distance = 128, .may_move = true, .may_approach = true, .aggression = 0.5};
        r.change(e, f);
        ai::tactic_table expected;
        for (const auto& [which, weight] : r.weights)
            expected[which] = weight;
        const ai::tactic_weights weights = ai_human_tactic_weights(e, f);
        // Goes through the zeros as well, so a tactic that gets a weight it should not have fails
        // the row.
        for (std::size_t i = 0; i < ai::weighted_tactic_count; ++i) {
            INFO(ai_tactic_name(static_cast<tactic>(i)));
            CHECK(weights.of.numbers[i] == Approx(expected.numbers[i]));
        }
    }
}

TEST_CASE_FIXTURE(range, "a draw falls on the tactics in their order, and interception takes its share of holding")
{
    // Without the flank the weights are 2 for shooting and 0.75 each for cover and strafing, 3.5
    // in all.
    ai::execution_record& e = fresh([](ai::profile_config& config) { config.flank.enabled = false; });
    alert(e);
    const ai::tactic_weights seen = ai_human_tactic_weights(e, ai_human_situation(e, false));
    // Dividing by 3.5 turns a place on the row of weights into a draw from 0 to 1. Shooting ends
    // at 2 and cover at 2.75, so 1.99, 2.01 and 2.76 fall just before or after a border.
    CHECK(seen.at(1.99 / 3.5) == tactic::shoot);
    CHECK(seen.at(2.01 / 3.5) == tactic::cover);
    CHECK(seen.at(2.76 / 3.5) == tactic::strafe);

    alert(e, false);
    // Holding weighs 1 and interception 0.40625, so interception gets about 29 percent of the
    // draws that fall on holding.
    CHECK(ai_human_tactic_weights(e, ai_human_situation(e, false)).interception_share == Approx(0.40625 / 1.40625));
}

// The test clears nothing between the steps. Each new cause is added to those before it and has to
// win over them, so the order of the steps is the order of rank from low to high.
TEST_CASE_FIXTURE(range, "special cases come before the draw, in their order")
{
    ai::execution_record& e = fresh([](ai::profile_config& config) { config.opportunity_response.enabled = true; });
    e.profile.config.training = training_tier::master;
    // A chance of 1 for both pushes keeps luck out of the choice.
    e.profile.config.reload_push.direct_chance = e.profile.config.heal_push.direct_chance = 1;
    alert(e);
    const auto notice = [&](adaptation_kind kind) {
        REQUIRE(ai_human_opportunity_notice(e, kind, hero(), hero().position(), 0.5, false));
    };

    notice(adaptation_kind::reload_push);
    CHECK(choose(e) == tactic::reload_push);
    notice(adaptation_kind::heal_push);
    CHECK(choose(e) == tactic::heal_push);
    // Lasts until second 11, and the clock stands at 10, so the panic is still on in the steps
    // that follow.
    e.combat.scatter = {.panic = true, .until = 11};
    CHECK(choose(e) == tactic::panic);
    e.perception.close_ready_until = 11;
    CHECK(choose(e) == tactic::shoot);
    CHECK(e.combat.decision_reason == "close_threat");
    notice(adaptation_kind::flash_push);
    CHECK(choose(e) == tactic::flash_push);
    e.profile.config.shoot_retreat.enabled = true;
    CHECK(choose(e) == tactic::shoot_retreat);
}

TEST_CASE_FIXTURE(range, "with nothing useful to do the choice fails, and is not made again before the next decision")
{
    ai::execution_record& e = fresh();
    alert(e, false);
    // Everything has to rest for another second.
    e.combat.cooldowns.numbers.fill(11);
    // Out of sight, holding the angle is the way out even though it is resting too, and the reason
    // says so.
    CHECK(choose(e) == tactic::hold_angle);
    CHECK(e.combat.decision_reason == "waiting_for_useful_action");

    alert(e);
    // In sight of the player there is no such way out, so the choice fails and the fighter stops
    // engaging.
    choose(e, ai::bt_status::failure);
    CHECK_FALSE(e.combat.engaging);
    e.combat.cooldowns = {};
    ai::bt_slot slot;
    // The cooldowns are gone, but the decision is still the same one, so the failure stands. The
    // last line raises the count and gets a choice.
    CHECK(ai_human_choose_tactic(e, slot) == ai::bt_status::failure);
    choose(e);
}

TEST_CASE_FIXTURE(range, "spacing leaves a band around the weapon's range alone")
{
    const ai::execution_record& e = fresh();
    // At a range of 160 the lower edge of the band lies between 31 and 32.5 px and the upper one
    // between 232 and 233. The 128 px of a fresh fighter are well inside.
    CHECK(ai_human_spacing_direction(e, 31) == spacing_direction::back_off);
    CHECK(ai_human_spacing_direction(e, 32.5) == spacing_direction::comfortable);
    CHECK(ai_human_spacing_direction(e, 232) == spacing_direction::comfortable);
    CHECK(ai_human_spacing_direction(e, 233) == spacing_direction::close_in);
    // Only the order of the guns is fixed here, so their ranges can be tuned without touching the
    // test.
    CHECK(ai_human_weapon_range("toz34") < ai_human_weapon_range("akm"));
    CHECK(ai_human_weapon_range("akm") < ai_human_weapon_range("svd"));
}

// A hit gives a rookie of middling temper 0.45. No tolerance for risk makes that 0.54, a fifth
// more. Full tolerance takes off a fifth, and a master's training another 15 percent: 0.45 * 0.8 *
// 0.85 = 0.306.
TEST_CASE_FIXTURE(range, "pressure rises by temper and training, once a frame, and falls with time")
{
    struct row {
        double risk_tolerance;
        training_tier tier;
        bool hit;
        // A hit that is reported a second late has already lost 0.18, and one that is 1.5 seconds
        // old counts for nothing.
        double age, pressure;
    };
    // clang-format off
    constexpr row rows[] = {
        {0.5, training_tier::rookie,  true,  0,   0.45},
        {0.5, training_tier::skilled, false, 0,   0.25},
        {0,   training_tier::rookie,  true,  0,   0.54},
        {1,   training_tier::master,  true,  0,   0.306},
        {0.5, training_tier::rookie,  true,  1,   0.27},
        {0.5, training_tier::rookie,  true,  1.5, 0},
    };
    // clang-format on
    for (const row& r : rows) {
        ai::execution_record& e = fresh();
        e.profile.personality.traits.risk_tolerance = r.risk_tolerance;
        e.profile.config.training = r.tier;
        ai_human_pressure_add(e, shot(1), r.age, r.hit);
        // The same shot again must add nothing, or the pressure would be twice that of the row.
        ai_human_pressure_add(e, shot(1), r.age, r.hit);
        CHECK(ai_human_pressure(e) == Approx(r.pressure));
    }

    ai::execution_record& e = fresh();
    ai_human_pressure_add(e, shot(1), 0, true);
    ai_human_pressure_add(e, shot(2), 0, true);
    // Two hits make 0.9, which falls by 0.18 a second. After 1.6 seconds 0.612 is left and still
    // counts as high; after 1.7 seconds it is 0.594 and doesn't.
    e.now += 1.6;
    CHECK(ai_human_pressure_high(e));
    e.now += 0.1;
    CHECK_FALSE(ai_human_pressure_high(e));
    // Switching the rule off hides the pressure that is still left from the two hits.
    e.profile.config.suppression.pressure_enabled = false;
    CHECK(ai_human_pressure(e) == 0);
}

TEST_CASE_FIXTURE(range, "who notices an opening")
{
    struct row {
        adaptation_kind kind;
        bool reported, drilled;
        training_tier tier;
        double aggression, teamwork, chance;
    };
    // clang-format off
    constexpr row rows[] = {
        {adaptation_kind::reload_push, false, false, training_tier::rookie,  0,   0.5, 0.325},
        {adaptation_kind::reload_push, false, false, training_tier::rookie,  1,   0.5, 0.65},
        {adaptation_kind::reload_push, false, false, training_tier::expert,  0,   0.7, 1},
        {adaptation_kind::reload_push, false, true,  training_tier::expert,  0,   0.7, 0.65 * 0.95},
        {adaptation_kind::heal_push,   true,  false, training_tier::master,  1,   0.5, 0},
        {adaptation_kind::heal_push,   true,  false, training_tier::skilled, 1,   0.8, 0.64},
        {adaptation_kind::heal_push,   true,  true,  training_tier::expert,  0.5, 0.7, 1},
        {adaptation_kind::flash_push,  true,  false, training_tier::rookie,  0,   0,   1},
    };
    // clang-format on
    ai::execution_record& e = fresh();
    // One fighter serves all rows, as each row overwrites the flag, the tier and both traits.
    for (const row& r : rows) {
        e.profile.config.opportunity_response.enabled = r.drilled;
        e.profile.config.training = r.tier;
        e.profile.personality.traits = {.aggression = r.aggression, .teamwork = r.teamwork};
        // For a rookie who sees a reload, aggression from 0 to 1 doubles the chance from 0.325 to
        // 0.65. A flash needs neither temper nor training: the last row has nothing of either and
        // still gets 1.
        CHECK(ai_human_opportunity_chance(e, r.kind, r.reported) == Approx(r.chance));
    }
}

TEST_CASE_FIXTURE(range, "a cue holds from the reaction time to the end of its window")
{
    ai::execution_record& e = fresh([](ai::profile_config& config) { config.training = training_tier::expert; });
    // Full teamwork, so that a notice doesn't fail by a lost draw while the times are tested.
    e.profile.personality.traits.teamwork = 1;
    alert(e);
    const auto notice = [&](double age) { return ai_human_reload_notice(e, hero(), hero().position(), age, true); };
    CHECK_FALSE(notice(1.7));  // too late to react
    REQUIRE(notice(0.1));
    // The cue was 0.1 seconds old at second 10, so it began at 9.9. It opens about 0.15 seconds
    // after that, at 10.05, and closes about 1.8 seconds after it, at 11.7.
    const std::pair<double, bool> moments[] = {{10.04, false}, {10.06, true}, {11.69, true}, {11.71, false}};
    for (const auto& [time, open] : moments) {
        e.now = time;
        CHECK(ai_human_opening_ready(e) == open);
    }

    // A notice that lost its draw keeps the next one out too.
    e.now = 14.1;
    // By 14.1 the wait after the first notice is over, so this one fails by its draw. It still
    // starts a new wait of about 4 seconds, which is why 18 is too early and 18.2 is not.
    e.profile.personality.traits.teamwork = 0;
    CHECK_FALSE(notice(0));
    e.profile.personality.traits.teamwork = 1;
    e.now = 18;
    CHECK_FALSE(notice(0));
    e.now = 18.2;
    CHECK(notice(0));
}

TEST_CASE_FIXTURE(range, "which hits call for a reaction")
{
    struct row {
        bool directional, has_contact;
        training_tier tier;
        double angle, distance;
        bool reacts, surprised;
    };
    // clang-format off
    constexpr row rows[] = {
        {false, false, training_tier::rookie,  170, 100, true,  false},
        {false, true,  training_tier::rookie,  170, 200, false, false},
        {true,  false, training_tier::rookie,  30,  100, false, false},  // it can answer
        {true,  false, training_tier::rookie,  30,  200, true,  false},
        {true,  true,  training_tier::rookie,  60,  100, true,  true},
        {true,  true,  training_tier::skilled, 170, 100, false, false},
        {true,  true,  training_tier::master,  100, 128, true,  true},
    };
    // clang-format on
    for (const row& r : rows) {
        ai::execution_record& e = fresh();
        e.profile.config.hit_reaction.directional_enabled = r.directional;
        e.profile.config.training = r.tier;
        if (r.has_contact)
            alert(e);
        // The range of the fighter is 160, so he can answer a hit from 100 px at 30 degrees, but
        // not one from 200 px, which makes him react.
        ai_human_hit_schedule(e, shot(1, r.angle, r.distance), 0);
        CHECK(e.bridge.hit.surprised == r.surprised);
        // Scheduling only notes the hit. Nobody reacts in the same moment, and asking too early
        // must not use the hit up.
        CHECK_FALSE(ai_human_hit_step(e));
        // A master gets only 0.15 seconds before he must have reacted, the others 0.4.
        e.now += r.tier == training_tier::master ? 0.15 : 0.4;
        CHECK(ai_human_hit_step(e) == r.reacts);
    }
}

TEST_CASE_FIXTURE(range, "three near misses within the window suppress who stands still")
{
    ai::execution_record& e = fresh();
    alert(e);
    // Frame 2 comes twice but counts once, so these are two near misses and not three.
    for (const int frame : {1, 2, 2})
        ai_human_near_miss(e, shot(frame), 0);
    CHECK_FALSE(ai_human_can_suppress(e));
    // By now the first two have left the window. If they still counted, frames 3 and 4 would make
    // four and suppress him.
    e.now += 1.3;
    for (const int frame : {3, 4})
        ai_human_near_miss(e, shot(frame), 0);
    CHECK_FALSE(ai_human_can_suppress(e));
    ai_human_near_miss(e, shot(5), 0);
    CHECK(ai_human_can_suppress(e));
    // The three misses still stand, and moving alone takes the effect away.
    e.commands.moving = true;
    CHECK_FALSE(ai_human_can_suppress(e));
}

TEST_CASE_FIXTURE(range, "a loss of sight is registered once, and only what is uncertain takes a draw")
{
    ai::execution_record& e = fresh([](ai::profile_config& config) { config.pursuit.direct_chase_scale = 0; });
    alert(e, false);
    // A copy that is moved on by a single draw, to be compared with the fighter's own stream after
    // the calls.
    ai::random_stream expected = e.rng;
    ai_profile_random(expected);  // the time that it holds
    // With no scale for a direct chase the answer is certain, so it must not take a draw, or the
    // streams would differ below.
    CHECK(ai_human_pursuit_allowed(e));
    e.now += 3;
    ai_human_lost_contact_step(e);
    // The second call has to find the loss registered already; another draw would move the stream
    // on and set a new time.
    ai_human_lost_contact_step(e);
    CHECK(e.rng.state == expected.state);
    // The loss is registered at second 13, and the search starts 5 seconds later. At 17 he
    // therefore still holds.
    CHECK(e.combat.lost_contact.search_at == Approx(18));
    e.now += 4;
    CHECK(ai_human_should_hold(e));
    // Holding is a wait before the pursuit, so it ends early when no pursuit is allowed.
    e.combat.pursuit_allowed = false;
    CHECK_FALSE(ai_human_should_hold(e));
}

TEST_CASE_FIXTURE(range, "a hunter plans by the player's condition and its own")
{
    ai::execution_record& e = fresh([](ai::profile_config& config) { config.hunter.enabled = true; });
    // Each call moves the clock on by a quarter of a second and sees the player anew, so the
    // hunter can compare two sightings. The calls build on each other and can't be reordered.
    const auto plan = [&] {
        e.now += 0.25;
        alert(e);
        ai_hunter_step(e);
        return ai_hunter_choose(e) ? e.combat.decision_reason : "none";
    };
    CHECK(plan() == "none");
    // A hit that did no damage gives no advantage, so the plan stays at none.
    ai_hunter_confirm_hit(e.npc, hero(), 0);
    CHECK(plan() == "none");
    ai_hunter_confirm_hit(e.npc, hero(), 10);
    CHECK(plan() == "hunter_winning_exchange");
    hero().hp = hero().hp_max * 0.6;  // weak, as long as the hit is recent
    CHECK(plan() == "hunter_pressure");
    CHECK(e.combat.tactic == tactic::push);
    // The player is as weak as before, but the hit is no longer recent, and without it the
    // weakness doesn't count.
    e.now += 2;
    CHECK(plan() == "none");
    // Stepping back 14 px between two sightings is enough to be taken as moving away, and the
    // hunter tries to cut him off.
    hero().move_by(-14, 0);
    CHECK(plan() == "hunter_intercept");
    // His own bad state goes before any plan against the player.
    e.npc.hp *= 0.3;
    CHECK(plan() == "hunter_recover");

    // The player is now 142 px away, outside the radius of 100, so what the hunter sees is no
    // longer fresh knowledge and even the recovery is dropped.
    e.profile.config.hunter.intel_radius_px = 100;
    CHECK(plan() == "none");
    CHECK_FALSE(ai_hunter_intel_fresh(e));
}
