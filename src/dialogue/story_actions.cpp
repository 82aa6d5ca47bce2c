#include "dialogue/story_actions.h"
#include "core/lifetime.h"

namespace {

slot_state<std::array<bool, story_action_count>> done;

}

std::array<bool, story_action_count>& story_actions_done() { return *done; }
