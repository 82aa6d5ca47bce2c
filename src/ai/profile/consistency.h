#pragma once
// Tests pairs of tuning keys that must agree, such as a minimum and its maximum. This comes after the last layer, as each key
// of a pair may have been set by another one.

#include "ai/profile/tuning.h"
#include "ai/profile/value_checks.h"

// A group whose keys disagree goes back to its built-in values.
void ai_profile_make_consistent(ai::tuning& config, ai::audit_record& audit);
