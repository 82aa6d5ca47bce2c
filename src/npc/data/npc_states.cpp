/*
 * Maps NPC states to names and back through one array that is built from the same macro list as
 * the enum, so a name's place in the array is its state's number.
 */
#include "npc/data/npc_states.h"

#include "core/log.h"
#include "mods/mod_errors.h"

#include <algorithm>

namespace {

#define X(name) #name,
constexpr std::string_view names[] = {MORVAST_NPC_STATES(X)};
#undef X

}

// `state` must be a real state: `count` has no name, and the index isn't checked.
std::string_view npc_state_name(npc_state state) { return names[static_cast<std::size_t>(state)]; }

std::optional<npc_state> npc_state_by_name(std::string_view name)
{
    const auto found = std::ranges::find(names, name);
    if (found == std::end(names))
        return std::nullopt;
    // `human_general` is found at place 2, which is also its value in the enum.
    return static_cast<npc_state>(found - std::begin(names));
}

value field_value(npc_state state) { return npc_state_name(state); }

void read_field(const value& from, npc_state& into)
{
    if (const std::optional<npc_state> state = npc_state_by_name(from.text()))
        into = *state;
    else
        mods_trace_error(join_text({"State \"", from, "\" unhandled"}));
}
