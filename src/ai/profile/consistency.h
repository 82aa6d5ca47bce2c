#pragma once
// Tuning keys that must agree with each other. They are tested after the last layer, as two layers may set one each.

#include "ai/profile/tuning.h"
#include "ai/profile/value_checks.h"

// A group whose keys disagree goes back to its built-in values.
void ai_profile_make_consistent(ai::tuning& config, ai::audit_record& audit);
