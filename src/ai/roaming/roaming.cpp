/*
 * Advances the roaming simulation by one step and prints its counters for debugging. A step raises
 * the step count, stores the player's position and then hands the same shared state to one
 * subsystem after another, so that they all measure time from the same step. The debug text only
 * reads that state. While no state exists yet, it ends after the on/off line.
 */
#include "ai/roaming/roaming.h"

#include "ai/roaming/arrivals.h"
#include "ai/roaming/claims.h"
#include "ai/roaming/departures.h"
#include "ai/roaming/noise.h"
#include "ai/roaming/path_queue.h"
#include "ai/roaming/travel.h"
#include "devtools/debug_switches.h"

using namespace ai;

namespace {

std::string describe_groups(const roaming_room_state& state)
{
    int alive = 0, travelling = 0, resting = 0, waiting = 0;
    for (const roaming_group& group : state.groups) {
        alive += static_cast<int>(std::ranges::count_if(group.members, &roaming_member::living));
        // Groups that don't keep roaming, or have no members left, enter none of the three counts.
        // So these can add up to less than the number of groups.
        if (group.keeps_roaming && !group.members.empty())
            ++(group.state == group_state::travelling ? travelling : group.state == group_state::resting ? resting : waiting);
    }
    return join_text({"\nroamers alive ", alive, " of ", state.roamers_at_start, ", killed off screen ",
        state.offscreen_fight_deaths, "\ngroups travelling ", travelling, ", resting ", resting, ", waiting ", waiting});
}

std::string describe_arrivals(const roaming_room_state& state)
{
    if (!state.arrivals)
        return "\nno arrivals";
    // seconds_since() is negative for a step still to come, and the minus turns that into the time
    // left: 12.3 s ahead gives -12.3, then 12.3, shown as 13. An overdue arrival shows 0.
    const double wait = std::max(0.0, std::ceil(-state.seconds_since(state.arrivals->next_arrival_step)));
    return join_text({"\narrivals (", state.rhythm_name, "): ", state.arrived_group_count, " came, ", state.arrivals->groups_left,
        " left, next in ", wait, " s"});
}

}

void ai_roaming_step(point player)
{
    roaming_room_state& state = ai_roaming_state();
    // This comes before the calls below because in_seconds() and seconds_since() both count from
    // step_count.
    ++state.step_count;
    state.player = player;
    ai_roaming_check_next_group(state);
    ai_roaming_serve_path_queue(state);
    ai_roaming_arrivals_step(state);
    ai_roaming_departures_step(state);
    ai_roaming_claims_step(state);
    ai_roaming_noise_forget_old_spots(state);
}

std::string ai_roaming_debug_text()
{
    if (!debug_switches().roaming_enabled)
        return "roaming: OFF";
    std::string text = "roaming: ON";
    // ai_roaming_state() would create a missing state and load its configuration, which a mere
    // display must not cause.
    if (!ai_roaming_existing_state())
        return text;
    const roaming_room_state& state = ai_roaming_state();
    const int seconds = static_cast<int>(state.seconds_since(0));
    if (state.spawned_from_json)
        text += "\nraid: " + state.preset_name + ", " + state.character_name + " " + state.character_detail;
    // Pads the seconds to two digits: 125 s is shown as 2:05.
    text += join_text({"\ntime ", seconds / 60, seconds % 60 < 10 ? ":0" : ":", seconds % 60});
    text += describe_groups(state);
    text += join_text(
        {"\nroutes ", state.routes_given, ", failed ", state.failed_searches, ", slowest ", state.slowest_path_ms, " ms"});
    text += describe_arrivals(state);
    text += join_text({"\nnoise spots ", state.noise_spots.size(), ", answered ", state.noise_response_count});
    text += join_text({"\nclaims ", state.claims.size(), ", looted ", state.claim_looted_count, ", turned hostile ",
        state.claim_hostile_count});
    text +=
        join_text({"\nregroups ", state.regroup_count, ", leaving ", state.departing.size(), ", left ", state.departed_count});
    return text;
}
