/*
 * Checks that paired settings in a tuning are in the right order, such as a minimum and its
 * maximum. A table names the pairs as text; on first use they are resolved to groups and keys, and
 * that list is kept for later calls. A pair out of order is reported to the audit and its whole
 * group is reset, because the settings in a group depend on one another.
 */
#include "ai/profile/consistency.h"

#include "ai/profile/tuning_keys.h"

namespace {

// One rule of the table: lower must not exceed upper, and must not equal it either when
// may_be_equal is false.
struct ordered_pair {
    std::string_view group, lower, upper;
    std::string_view message = "minimum exceeds maximum; using safe group";
    bool may_be_equal = true;
};

constexpr std::string_view bad_retreat = "expected minimum range < preferred range and gain <= minimum move <= maximum move";
constexpr std::string_view bad_defence = "minimum distances exceed maximum move; using safe group";
constexpr std::string_view bad_spacing = "expected near < far and minimum distances <= maximum move; using safe group";
constexpr std::string_view bad_hold = "expected minimum hold <= maximum hold; using safe group";

// clang-format off
constexpr ordered_pair ordered_pairs[] = {
    {"shoot_retreat", "min_distance_px", "preferred_distance_px", bad_retreat, false},
    {"shoot_retreat", "min_move_px", "distance_px", bad_retreat},
    {"shoot_retreat", "distance_gain_px", "min_move_px", bad_retreat},
    {"defensive_reposition", "min_move_px", "max_move_px", bad_defence},
    {"defensive_reposition", "min_gain_px", "max_move_px", bad_defence},
    {"spacing", "near_ratio", "far_ratio", bad_spacing, false},
    {"spacing", "min_move_px", "max_move_px", bad_spacing},
    {"spacing", "min_gain_px", "max_move_px", bad_spacing},
    {"interception", "hold_min_seconds", "hold_max_seconds", bad_hold},
    {"abandonment", "min_move_px", "distance_px"},
    {"abandonment", "distance_gain_px", "min_move_px"},
    {"firing", "close_reflex_min_seconds", "close_reflex_max_seconds"},
    {"firing", "heard_peek_min_seconds", "heard_peek_max_seconds"},
    {"flash_push", "min_target_distance_px", "max_target_distance_px"},
    {"heal_push", "reaction_seconds", "opportunity_seconds"},
    {"covering_fire", "reserve_rounds", "min_rounds"},
    {"relocation", "route_min_seconds", "route_max_seconds"},
    {"relocation", "route_min_angle", "route_max_angle"},
    {"relocation", "min_move_px", "distance_px"},
    {"relocation", "contact_seconds", "memory_seconds"},
    {"scatter", "repeat_min_seconds", "repeat_max_seconds"},
    {"pursuit", "hold_min_seconds", "hold_max_seconds"},
    {"flank", "min_target_distance_px", "max_target_distance_px"},
    {"hunter", "peek_min_seconds", "peek_max_seconds"},
    {"flash_push", "reaction_seconds", "opportunity_seconds"},
    {"reload_push", "reaction_seconds", "opportunity_seconds"},
    {"firing", "burst_min_seconds", "burst_max_seconds"},
    {"search", "radius_min_px", "radius_max_px"},
    {"search", "pause_min_seconds", "pause_max_seconds"},
    {"hit_reaction", "rookie_min_seconds", "rookie_max_seconds"},
    {"hit_reaction", "skilled_min_seconds", "skilled_max_seconds"},
    {"hit_reaction", "master_min_seconds", "master_max_seconds"},
    {"peek", "fire_min_seconds", "fire_max_seconds"},
    {"awareness", "scan_min_seconds", "scan_max_seconds"},
    {"hit_reaction", "fire_angle_degrees", "rear_angle_degrees"},
    {"peek", "distance_px", "max_path_px"},
    {"peek", "feint_min_seconds", "feint_max_seconds"},
    {"peek", "wait_min_seconds", "wait_max_seconds"},
};
// clang-format on

struct found_pair {
    const ordered_pair* rule;
    const ai::tuning_group* group;
    const ai::tuning_key *lower, *upper;
};

// The group and key names in the table must exist among the tuning keys, as the results of the
// lookups are used unchecked. Misspelling one breaks the first call of ai_profile_make_consistent,
// not the build. The rule pointers stay valid because the table is static.
std::vector<found_pair> find_pairs()
{
    std::vector<found_pair> pairs;
    for (const ordered_pair& rule : ordered_pairs) {
        const ai::tuning_group* const group = ai::find_tuning_group(key(rule.group));
        pairs.push_back({&rule, group, group->find(key(rule.lower)), group->find(key(rule.upper))});
    }
    return pairs;
}

}

void ai_profile_make_consistent(ai::tuning& config, ai::audit_record& audit)
{
    // Resolved once for the whole program, since the names do not depend on the tuning being
    // checked.
    static const std::vector<found_pair> pairs = find_pairs();
    for (const found_pair& pair : pairs) {
        // Read anew for each pair, so once a group has been reset its later pairs are judged by
        // the reset values and not by the rejected ones.
        const double lower = pair.lower->read(config), upper = pair.upper->read(config);
        // States what is accepted, not what is wrong, so a NaN fails both comparisons and leads to
        // a reset. Equal values pass for radius_min_px and radius_max_px, but not for near_ratio
        // and far_ratio.
        if (lower < upper || (lower == upper && pair.rule->may_be_equal))
            continue;
        __ai_profile_error(audit, pair.rule->group, pair.rule->message);
        // Resets more than the two keys: a min_move_px of 200 against a distance_px of 150 in
        // shoot_retreat also discards that group's preferred_distance_px.
        pair.group->reset(config);
    }
}
