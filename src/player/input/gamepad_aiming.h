#pragma once
// Aims with the right stick. The gamepad service calls this in every frame.

#include "core/geometry.h"

void gamepad_step_aiming();

// The aim assist's correction of the stick's next aim. It is used once.
struct stick_aim_correction {
    double aim_assist_override_angle = 0;        // degrees added to the stick's
    double aim_assist_override_distance = 9999;  // px from the player, at most
};
stick_aim_correction& gamepad_aim_correction();

// A shot has kicked the aim. The stick brings it back little by little, and the shot also pushes it outwards for a moment.
void gamepad_push_back_aim(point kick, double strength);
