#pragma once
// Two things can't wait for the next decision: a blinded contact within reach, and one that turns up right in front of the gun.

namespace ai {
struct execution_record;
}

bool ai_human_flash_close(const ai::execution_record& e);  // the blinded contact is so near that there is no need to push
bool ai_human_urgent_opening(ai::execution_record& e);     // true when it has aborted the running action
