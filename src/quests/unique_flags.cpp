/*
 * Holds 177 flags; at() throws for any number outside them.
 */
#include "quests/unique_flags.h"

#include "core/lifetime.h"

#include <array>

namespace {

room_state<std::array<bool, 177>> flags;

}

bool& quest_unique_done(int number) { return flags->at(static_cast<std::size_t>(number)); }
