/*
 * Builds the table of weights from which a tactic is drawn. ai_human_tactic_weights first fills it
 * by calling the function in each row of weight_rules, then the steps of weighing multiply, cancel
 * or merge entries in a fixed order. A zero stays zero under scaling, so scaling can't revive a
 * tactic that its own function ruled out. When several steps give a reason, the last one wins.
 * Later, tactic_weights::at walks the same rows to turn a share into a tactic.
 */
#include "ai/behaviours/tactics/tactic_weights.h"

#include "ai/behaviours/fighting/angles.h"
#include "ai/behaviours/fighting/grenade_tactic.h"
#include "ai/behaviours/fighting/peek.h"
#include "ai/behaviours/fighting/shoot.h"
#include "ai/behaviours/moving/combat_move.h"
#include "ai/behaviours/moving/flank.h"
#include "ai/behaviours/moving/position.h"
#include "ai/behaviours/moving/relocation.h"
#include "ai/behaviours/moving/scatter.h"
#include "ai/behaviours/searching/chase.h"
#include "ai/behaviours/searching/interception.h"
#include "ai/behaviours/tactics/cover_assessment.h"
#include "ai/behaviours/tactics/maneuver.h"
#include "ai/core/execution.h"

#include <numeric>
#include <utility>

namespace {

using ai::tactic;

double grenade_weight(ai::execution_record& e, const ai::situation&) { return ai_grenade_weight(e); }
double relocation_weight(ai::execution_record& e, const ai::situation&) { return ai_human_relocation_weight(e); }

// Gives a weight that only reads the record the type of the others, for the table below.
template <double (*Weight)(const ai::execution_record&, const ai::situation&)>
double by(ai::execution_record& e, const ai::situation& facts)
{
    return Weight(e, facts);
}

// A new weighted tactic needs a row in the table below. The array has a fixed size, so a missing
// row would compile and leave a null function pointer, which ai_human_tactic_weights would call.
struct weight_rule {
    tactic of;
    double (*weight)(ai::execution_record&, const ai::situation&);
};

// clang-format off
constexpr weight_rule weight_rules[ai::weighted_tactic_count] = {
    {tactic::shoot,                by<ai_human_shoot_weight>},
    {tactic::reposition,           by<ai_human_reposition_weight>},
    {tactic::cover,                by<ai_human_cover_weight>},
    {tactic::peek,                 by<ai_human_peek_weight>},
    {tactic::push,                 by<ai_human_push_weight>},
    {tactic::grenade,              grenade_weight},
    {tactic::strafe,               by<ai_human_strafe_weight>},
    {tactic::spacing,              by<ai_human_spacing_weight>},
    {tactic::angle,                by<ai_human_angle_weight>},
    {tactic::hold_angle,           by<ai_human_hold_angle_weight>},
    {tactic::advance,              by<ai_human_advance_weight>},
    {tactic::flank,                ai_human_flank_weight},
    {tactic::interception,         by<ai_human_interception_weight>},
    {tactic::defensive_reposition, by<ai_human_defense_weight>},
    {tactic::relocation,           relocation_weight},
};
// clang-format on

// Computes the weights for one choice. Each step adjusts the result of the steps before it.
struct weighing {
    ai::execution_record& e;
    const ai::situation& facts;
    const ai::profile_config& config = e.config();
    ai::tactic_weights weights = {};

    void scale(std::initializer_list<tactic> tactics, double factor)
    {
        for (const tactic scaled : tactics)
            weights.of[scaled] *= factor;
    }

    void shun_risks_under_fire()
    {
        // Without pressure the factor is 1, at full pressure it is the floor. A floor of 0.4 at
        // pressure 0.5 gives 0.7.
        scale({tactic::peek, tactic::push, tactic::angle, tactic::advance, tactic::flank, tactic::relocation},
            mix(1, config.suppression.risk_floor, facts.pressure));
    }

    void leave_a_spent_spot()
    {
        constexpr double after_failure = 0.25;
        // The spot is only marked down when the NPC has a relocation to turn to; otherwise angle
        // and peek keep their weights.
        if (weights.of[tactic::relocation] <= 0)
            return;
        const bool peeks_failed = ai_human_peeks_failed(e);
        if (e.combat.angle_failed || peeks_failed)
            scale({tactic::angle}, after_failure);
        if (peeks_failed || (config.hunter.enabled && e.combat.hunter.cover_peeks >= config.hunter.cover_peek_limit))
            weights.of[tactic::peek] = 0;
        if (ai_human_maneuver_reason(e) == ai::relocation_reason::stalled_contact) {
            // This can come on top of the scaling above, which leaves angle with 0.25 * 0.25 =
            // 0.0625 of its weight.
            scale({tactic::angle}, after_failure);
            scale({tactic::hold_angle, tactic::interception, tactic::peek}, config.flank_opportunity.hold_multiplier);
        }
    }

    void keep_watch_when_alone()
    {
        if (facts.defensive && facts.in_cover)
            scale({tactic::peek}, config.defensive_reposition.watch_peek_multiplier);
    }

    void suit_the_targets_cover()
    {
        // The target's cover counts only while it is out of sight and the focus is no mere clue.
        // Without a cover result the weights stay as they are.
        const ai::cover_result* const cover = facts.visible || facts.focus_is_clue ? nullptr : ai_cover_current(e);
        if (!cover)
            return;
        const auto& tuning = config.cover_assessment;
        if (cover->kind == ai::cover_kind::isolated) {
            scale({tactic::angle}, tuning.isolated_angle_multiplier);
            scale({tactic::advance}, tuning.isolated_advance_multiplier);
            scale({tactic::flank, tactic::relocation}, tuning.isolated_flank_multiplier);
        } else if (cover->kind == ai::cover_kind::continuous)
            scale({tactic::hold_angle}, tuning.continuous_hold_multiplier);
    }

    void press_the_wounded()
    {
        const double press = mix(1, config.vulnerability.approach_multiplier, facts.vulnerability);
        scale({tactic::push, tactic::advance, tactic::flank}, press);
        // Spacing can also mean backing off, and a wounded target must not make that likelier.
        if (facts.spacing == ai::spacing_direction::close_in)
            scale({tactic::spacing}, press);
        scale({tactic::hold_angle, tactic::interception}, mix(1, config.vulnerability.hold_multiplier, facts.vulnerability));
        if (facts.vulnerability > 0)
            weights.reason = "observed_wound_pressure";
    }

    void follow_the_sound()
    {
        if (!facts.heard)
            return;
        const double response = ai::tier_scale(config.hearing, config.training);
        scale({tactic::advance, tactic::flank, tactic::relocation}, config.hearing.approach_multiplier * response);
        // The better the response, the less the NPC waits: a response of 0.5 leaves hold_angle
        // 0.75 of its weight, a response of 1 leaves half.
        scale({tactic::hold_angle}, mix(1, 0.5, response));
        weights.reason = "heard_movement";
    }

    void honour_cooldowns()
    {
        // This must come before the two merges. After them, a tactic that is cooling down would
        // already have handed its weight to another. With relocation at 0 here, angle keeps its
        // own weight.
        for (const weight_rule& rule : weight_rules)
            if (e.combat.cooldowns[rule.of] > e.now)
                weights.of[rule.of] = 0;
    }

    // A relocation by routes may first try an angle nearby, so it takes over the weight of that. It also takes the place of a
    // repeated scatter, which makes it likelier.
    void merge_angle_into_relocation()
    {
        double& relocation = weights.of[tactic::relocation];
        if (!config.relocation.route_enabled || relocation <= 0)
            return;
        // The larger weight is kept, not the sum: relocation 0.3 and angle 0.5 give 0.5. Angle
        // drops to 0, so it can't be drawn as well.
        relocation = std::max(relocation, std::exchange(weights.of[tactic::angle], 0));
        if (e.combat.scatter.repeating && e.combat.scatter.pending && ai_human_can_scatter(e))
            relocation *= 1 + e.traits().reposition_preference;
    }

    void merge_interception_into_hold()
    {
        const double interception = std::exchange(weights.of[tactic::interception], 0);
        double& hold = weights.of[tactic::hold_angle];
        // The share needs the old hold weight, so it comes before the maximum. Hold 0.2 and
        // interception 0.6 give a share of 0.75 and a joint weight of 0.6. The lower bound avoids
        // a division by zero when both are 0.
        weights.interception_share = interception / std::max(0.001, hold + interception);
        hold = std::max(hold, interception);
    }

    void save_rounds_out_of_range()
    {
        if (!facts.outranged)
            return;
        if (facts.pressure > 0)
            scale({tactic::cover}, config.firing.outranged_cover_multiplier);
        // Shooting is taken out first, so that the total shows whether anything else is left. If
        // not, it gets its weight back. As the last step, this sees what cooldowns and merges have
        // removed.
        const double shoot = std::exchange(weights.of[tactic::shoot], 0);
        if (weights.total() > 0)
            weights.reason = "out_of_effective_range";
        else
            weights.of[tactic::shoot] = shoot;
    }
};

}

double ai::tactic_weights::total() const { return std::accumulate(of.numbers.begin(), of.numbers.end(), 0.0); }

std::optional<ai::tactic> ai::tactic_weights::at(double share) const
{
    double rest = share * total();
    for (const weight_rule& rule : weight_rules) {
        rest -= of[rule.of];
        // With shoot 1 and cover 3, a share of 0.5 starts at 2; shoot brings it to 1 and cover to
        // -2, so cover is drawn. The test is strict, so a tactic of weight 0 can't be drawn, even
        // at share 0.
        if (rest < 0)
            return rule.of;
    }
    return std::nullopt;
}

ai::tactic_weights ai_human_tactic_weights(ai::execution_record& e, const ai::situation& facts)
{
    weighing all{e, facts};
    for (const weight_rule& rule : weight_rules)
        all.weights.of[rule.of] = rule.weight(e, facts);
    all.shun_risks_under_fire();
    all.leave_a_spent_spot();
    all.keep_watch_when_alone();
    all.suit_the_targets_cover();
    all.press_the_wounded();
    all.follow_the_sound();
    all.honour_cooldowns();
    all.merge_angle_into_relocation();
    all.merge_interception_into_hold();
    all.save_rounds_out_of_range();
    return all.weights;
}
