/*
 * Keeps a list of spots where shots were fired and decides whether a group goes to one. A new shot
 * either refreshes a spot close to it or adds one, and a spot expires after a time without shots.
 * A group that is free to react goes through the spots, rolls once for each suitable one, and on
 * success is sent off through the path queue. The spots are shared by the groups, while each group
 * remembers which of them it has considered.
 */
#include "ai/roaming/noise.h"

#include "ai/core/ai_world.h"
#include "ai/roaming/path_queue.h"
#include "ai/roaming/places.h"
#include "ai/roaming/roaming.h"
#include "core/find.h"
#include "devtools/debug_switches.h"
#include "foundation/helpers.h"
#include "npc/actors/npc.h"

using namespace ai;

namespace {

bool is_of_interest(const roaming_room_state& state, const roaming_group& group, const roaming_noise_spot& spot)
{
    const roaming_config& config = state.config;
    const auto& considered = group.noise_spot_ids_considered;
    if (contains(considered, spot.spot_id) || spot.responder_count >= config.noise_responders_per_spot)
        return false;
    // The first member must be living, as its position stands for the whole group.
    if (distance(group.members.front()->living()->position(), spot.place) > config.noise_hearing_range_px)
        return false;
    // A scavenger needs enough silence, the other motives a recent shot. With limits of 30 and 20
    // seconds, a spot that has been silent for 25 suits neither, and from 30 on it suits
    // scavengers.
    const double quiet = state.seconds_since(spot.last_shot_step);
    return group.noise_motive == motive::scavenger ? quiet >= config.noise_scavenger_quiet_seconds
                                                   : quiet <= config.noise_active_seconds;
}

std::optional<point> place_to_go(const roaming_config& config, motive why, point spot)
{
    if (why != motive::patient)
        return ai_roaming_pick_cell_near(spot, 0, config.noise_arrival_radius_px);
    // A distance of 600 and a spread of 25 percent give a ring from 450 to 750. A spread above 100
    // percent would make the inner edge negative, hence the limit at 0.
    const double ring = config.noise_patient_distance_px, spread = config.noise_patient_distance_spread_percent / 100;
    return ai_roaming_pick_cell_near(spot, ring * std::max(0.0, 1 - spread), ring * (1 + spread));
}

void answer(roaming_room_state& state, roaming_group& group, roaming_noise_spot& spot, point destination)
{
    const roaming_config& config = state.config;
    ++spot.responder_count;
    ++state.noise_response_count;
    group.noise_cooldown_until_step = state.in_seconds(config.noise_response_cooldown_seconds);
    group.next_rest_seconds.reset();
    if (group.noise_motive == motive::patient)
        group.next_rest_seconds = config.noise_patient_wait_seconds;
    ai_roaming_group_send_to(state, group, destination, config.noise_travel_speed_multiplier);
    // Sending the group clears this flag, so it has to be set afterwards.
    group.on_noise_trip = true;
}

}

void ai_roaming_noise_add(point gunshot)
{
    roaming_room_state* const state = ai_roaming_existing_state();
    if (!state || !debug_switches().roaming_enabled || !ai_roaming_is_on_the_map(gunshot))
        return;
    std::vector<roaming_noise_spot>& spots = state->noise_spots;
    for (roaming_noise_spot& spot : spots)
        if (distance(spot.place, gunshot) <= state->config.noise_merge_distance_px) {
            spot.last_shot_step = state->step_count;
            ++spot.shot_count;
            return;
        }
    // At the limit, the spot with the oldest last shot makes way. The test for an empty list keeps
    // erase from getting the end iterator when the limit is 0.
    if (!spots.empty() && static_cast<double>(spots.size()) >= state->config.noise_spot_limit)
        spots.erase(std::ranges::min_element(spots, {}, &roaming_noise_spot::last_shot_step));
    spots.push_back({state->next_noise_spot_id++, gunshot, state->step_count});
}

bool ai_roaming_group_consider_noise(roaming_room_state& state, roaming_group& group)
{
    // A group with requests still in the path queue is left alone, since sending it again would
    // restart the count from which those requests are taken off.
    if (group.noise_motive == motive::none || group.state == group_state::waiting_for_path
        || state.step_count < group.noise_cooldown_until_step)
        return false;
    for (roaming_noise_spot& spot : state.noise_spots) {
        if (!is_of_interest(state, group, spot))
            continue;
        // Noted before the roll, so a failed roll or a missing destination is final for this group
        // and spot, even if more shots are fired there.
        group.noise_spot_ids_considered.push_back(spot.spot_id);
        if (!chance(state.config.noise_response_chance_percent))
            continue;
        if (const std::optional<point> destination = place_to_go(state.config, group.noise_motive, spot.place)) {
            answer(state, group, spot, *destination);
            return true;
        }
    }
    return false;
}

void ai_roaming_noise_forget_old_spots(roaming_room_state& state)
{
    if (state.step_count % frames_a_second == 0)
        std::erase_if(state.noise_spots, [&](const roaming_noise_spot& spot) {
            return state.seconds_since(spot.last_shot_step) > state.config.noise_spot_lifetime_seconds;
        });
}
