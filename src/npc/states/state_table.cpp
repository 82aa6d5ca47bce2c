/*
 * Runs the function that belongs to an NPC's current state. The first call of npc_run_state()
 * gathers the rows of all listed files into one array indexed by state, and later calls only look
 * the step up there.
 */
#include "npc/states/state_table.h"

#include "ai/core/ai_human.h"
#include "npc/actors/npc.h"
#include "npc/weighted_ai/weighted_ai.h"

#include <array>

namespace {

void do_nothing(npc&) {}

void human_general(npc& self)
{
    // The older mutant code runs only when the dispatcher declines the NPC; others that it
    // declines do nothing in this frame.
    if (!ai_human_dispatch(self) && self.faction == factions::mutants)
        ai_legacy_mutant_general(self);
}

npc_state_rows general_states()
{
    static constexpr npc_state_row rows[] = {
        {npc_state::dummy, do_nothing},
        {npc_state::deactivate, do_nothing},
        {npc_state::human_general, human_general},
    };
    return rows;
}

// clang-format off
constexpr npc_state_rows (*files[])() = {
    general_states,
    post_states,
    leisure_states,
    fight_states,
    mutant_states,
    wraith_states,
    wolf_states,
    animal_states,
};
// clang-format on

auto steps_by_state()
{
    // Starts out all null, which is how a state without a row is recognised later. If two rows
    // name the same state, the later one wins.
    std::array<void (*)(npc&), npc_state_count> steps{};
    for (const auto rows : files)
        for (const npc_state_row& row : rows())
            steps[static_cast<std::size_t>(row.state)] = row.step;
    return steps;
}

}

void npc_run_state(npc& self)
{
    static const auto steps = steps_by_state();
    const auto step = steps[static_cast<std::size_t>(self.state)];
    // The error must end the run, because the call below would go through a null pointer.
    if (!step)
        trace_error("State \"", npc_state_name(self.state), "\" unhandled");
    step(self);
}
