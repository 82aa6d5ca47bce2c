/*
 * Setup joins the raid's preset, a randomly drawn rhythm and the raid's character into one
 * schedule. The step function then works in two phases. When a group is due, it picks a template
 * and a place and creates the group without members; in the steps after that it spawns one member
 * at a time until the group is complete. No further group begins while one is still arriving.
 */
#include "ai/roaming/arrivals.h"

#include "ai/roaming/mod_interface.h"
#include "ai/roaming/path_queue.h"
#include "ai/roaming/places.h"
#include "ai/roaming/templates.h"
#include "core/random.h"
#include "environment/weather/emission.h"
#include "mods/mod_events.h"

using namespace ai;

namespace {

// Subtracts one because the drawn size includes the group that opens the cluster. A draw of 3
// leaves 2: the first group comes after the long interval, the other two each after
// cluster_gap_seconds.
void plan_cluster(const roaming_room_state& state, roaming_arrival_schedule& schedule)
{
    schedule.groups_left_in_cluster =
        static_cast<int>(game_random().whole(schedule.cluster_size_min, schedule.cluster_size_max)) - 1;
    const double interval = game_random().real(schedule.interval_seconds_min, schedule.interval_seconds_max);
    schedule.next_arrival_step = state.in_seconds(interval * schedule.interval_multiplier);
}

value draw_rhythm(roaming_room_state& state)
{
    const value& spawning = state.config.spawning;
    const std::string name = ai_roaming_weighted_pick(ai_roaming_weights(spawning["arrival_rhythm_weights"])).value_or("");
    const value rhythm = spawning["arrival_rhythms"][name];
    state.rhythm_name = rhythm.is_record() ? name : "steady";
    return rhythm;
}

void bring_next_member(roaming_room_state& state)
{
    // This refers to the group itself and not to state.arriving, so it can still be used after the
    // reset below.
    roaming_group& group = *state.arriving->group;
    ai_roaming_roster_add(*ai_roaming_spawn_member(group, state.arriving->spawn_points));
    if (--state.arriving->members_left > 0)
        return;
    ai_roaming_group_rest(state, group, 0);
    state.arriving.reset();
    mods_perform_event("roaming_group_arrived", ai_roaming_mod_group_info(group));
}

// Moves only the due step. The counts of groups left stay as they are, so the postponed group is
// not lost.
void try_again_later(const roaming_room_state& state, roaming_arrival_schedule& schedule)
{
    schedule.next_arrival_step =
        state.in_seconds(ai_roaming_field(state.config.spawning["arrival_placement"], "retry_seconds", 30));
}

void begin_arrival(roaming_room_state& state, roaming_arrival_schedule& schedule)
{
    // After an emission every NPC outdoors dies, and so would the newcomers.
    if (emission().emission_make_npc_die || ai_roaming_living_group_count(state) >= schedule.max_living_groups)
        return try_again_later(state, schedule);
    // A retry would draw from the same weights, so a draw without a result calls off the rest of
    // the arrivals.
    const std::optional<std::string> name = ai_roaming_weighted_pick(state.arrival_weights);
    if (!name) {
        schedule.groups_left = 0;
        return;
    }
    const std::optional<point> place = ai_roaming_pick_arrival_position(state);
    if (!place)
        return try_again_later(state, schedule);

    roaming_group& group = ai_roaming_group_create(*name);
    group.state = group_state::arriving;
    state.arriving = {&group, ai_roaming_spawn_points(*place), ai_roaming_template(*name).members};
    --schedule.groups_left;
    ++state.arrived_group_count;
    // The group just created was the last of its cluster, so the next cluster is drawn now and its
    // long interval starts here.
    if (schedule.groups_left_in_cluster <= 0)
        return plan_cluster(state, schedule);
    --schedule.groups_left_in_cluster;
    schedule.next_arrival_step = state.in_seconds(schedule.cluster_gap_seconds);
}

}

void ai_roaming_arrivals_setup(roaming_room_state& state)
{
    const value preset = state.config.spawning["population_presets"][state.preset_name]["arrivals"];
    if (!preset.is_record())
        return;
    // A copy, so that ruling out unique templates and those that can't arrive leaves
    // template_weights unchanged.
    state.arrival_weights = state.template_weights;
    for (named_weight& entry : state.arrival_weights)
        if (const roaming_template kind = ai_roaming_template(entry.name); kind.unique || !kind.can_arrive)
            entry.weight = 0;

    const value rhythm = draw_rhythm(state);
    const value character = state.config.spawning["raid_characters"][state.character_name]["arrivals"];
    // Brings each count of groups under the same cap. The total is rounded first: 10 groups times
    // 1.25 is 12.5, which becomes 13.
    const auto groups = [](double count) { return whole_up_to(count, most_roaming_groups); };
    state.arrivals = {
        .groups_left =
            groups(std::round(ai_roaming_field(preset, "total_groups", 0) * ai_roaming_field(character, "total_multiplier", 1))),
        .interval_seconds_min = ai_roaming_field(preset, "interval_seconds_min", 180),
        .interval_seconds_max = ai_roaming_field(preset, "interval_seconds_max", 300),
        .interval_multiplier =
            ai_roaming_field(rhythm, "interval_multiplier", 1) * ai_roaming_field(character, "interval_multiplier", 1),
        .max_living_groups = groups(ai_roaming_field(preset, "max_living_groups", 14)),
        .cluster_size_min = groups(ai_roaming_field(rhythm, "cluster_size_min", 1, 1)),
        .cluster_size_max = groups(ai_roaming_field(rhythm, "cluster_size_max", 1, 1)),
        .cluster_gap_seconds = ai_roaming_field(rhythm, "cluster_gap_seconds", 20),
    };
    plan_cluster(state, *state.arrivals);
    // The character's delay replaces only the first interval, and the drawn cluster size stays. A
    // delay of 0 counts as given; the fallback -1 means there is none.
    if (const double first_delay = ai_roaming_field(character, "first_delay_seconds", -1); first_delay >= 0)
        state.arrivals->next_arrival_step = state.in_seconds(first_delay);
}

void ai_roaming_arrivals_step(roaming_room_state& state)
{
    if (state.arriving)
        bring_next_member(state);
    else if (state.arrivals && state.arrivals->groups_left > 0 && state.step_count >= state.arrivals->next_arrival_step)
        begin_arrival(state, *state.arrivals);
}
