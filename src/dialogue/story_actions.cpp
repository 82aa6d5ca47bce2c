#include "dialogue/story_actions.h"

namespace {

std::array<bool, story_action_count> done{};       // of the slot being played

}

std::array<bool, story_action_count>& story_actions_done() { return done; }
