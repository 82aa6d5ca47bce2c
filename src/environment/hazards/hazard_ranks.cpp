/*
 * Gives every lasting fire or gas vent a rank from how crowded its place is and how near it lies
 * to others of high rank. The ranks of one kind are worked out together and kept for the room. A
 * lookup first brings them up to date, at most once a frame and only if the stamp of that kind has
 * changed, and then reads the rank by instance id.
 */
#include "environment/hazards/hazard_ranks.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "engine/world/frame.h"
#include "environment/hazards/anomaly_emitters.h"
#include "environment/hazards/hazard_land.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <unordered_map>
#include <vector>

namespace {

struct ranked_hazard {
    std::uint64_t id;
    point place;
    std::ptrdiff_t neighbours = 0;
    hazard_rank rank = hazard_rank::low;
};

// Distances on the ground, which one sees at a slant.
double apart(point a, point b) { return std::hypot(a.x - b.x, 1.4 * (a.y - b.y)); }

// Counts `one` itself as soon as its own rank reaches `at_least`, since its distance is 0.
bool has_near(const std::vector<ranked_hazard>& all, const ranked_hazard& one, hazard_rank at_least, double reach)
{
    return std::ranges::any_of(
        all, [&](const ranked_hazard& other) { return other.rank >= at_least && apart(one.place, other.place) < reach; });
}

// The densest place leads. Flames that stand close to it make it one group, and a few more stand by themselves.
std::vector<ranked_hazard> ranked_hazards(kind_id kind)
{
    constexpr double crowd = 60, between_leaders = 230, group = 36, in_a_group = 15, between_groups = 92, around_leader = 80;
    std::vector<ranked_hazard> all;
    for (const instance& patch : each(kind, who::asleep_too))
        if (hazard_lasts(patch))
            all.push_back({patch.id().id, patch.position()});
    for (ranked_hazard& one : all)
        one.neighbours =
            std::ranges::count_if(all, [&](const ranked_hazard& other) { return apart(one.place, other.place) < crowd; });
    // The loops below hand out ranks in this order, so crowded places choose first. Equal counts
    // keep the order in which they were found.
    std::ranges::stable_sort(all, std::greater{}, &ranked_hazard::neighbours);
    // A rank given here counts at once for those that follow. With flames at x = 0, 100 and 240,
    // in that order, the first leads, the second is too close to it, and the third leads again,
    // because only leaders keep others away.
    for (ranked_hazard& one : all)
        if (!has_near(all, one, hazard_rank::leading, between_leaders))
            one.rank = hazard_rank::leading;
    // Beside a lone leader, a flame 20 px away becomes middle, as 20 is not below 15. One at 50 px
    // stays low, and one at 85 px is fading: too near for a group of its own, too far to belong to
    // the leader.
    for (ranked_hazard& one : all) {
        const bool joins_leader = has_near(all, one, hazard_rank::leading, group);
        if (one.rank == hazard_rank::low && !has_near(all, one, hazard_rank::middle, joins_leader ? in_a_group : between_groups))
            one.rank = hazard_rank::middle;
        else if (one.rank == hazard_rank::low && !has_near(all, one, hazard_rank::leading, around_leader))
            one.rank = hazard_rank::fading;
    }
    return all;
}

struct known_ranks {
    std::uint64_t frame = 0, stamp = 0;
    std::unordered_map<std::uint64_t, hazard_rank> by_id;

    void look_at(kind_id kind)
    {
        if (frame == frame_number())
            return;
        frame = frame_number();
        const std::uint64_t now = stamp_of_lasting_hazards(kind);
        if (stamp == now)
            return;
        stamp = now;
        by_id.clear();
        for (const ranked_hazard& one : ranked_hazards(kind))
            by_id.emplace(one.id, one.rank);
    }
};
// Kept apart, so that a new fire doesn't make the vents be ranked again.
room_state<known_ranks> fires, vents;

}

hazard_rank rank_of_hazard(const instance& patch)
{
    const bool burns = patch.is_a(anomaly_fire_kind);
    if (!burns && !patch.is_a(anomaly_gas_kind))
        return hazard_rank::leading;
    known_ranks& known = burns ? *fires : *vents;
    known.look_at(burns ? anomaly_fire_kind : anomaly_gas_kind);
    const auto* found = find_in(known.by_id, patch.id().id);
    // Hazards that end by themselves were never ranked, so they are not found here.
    return found ? *found : hazard_rank::low;
}
