#pragma once
// How the right stick aims; run by the gamepad service.

void gamepad_step_aiming();

// What the aim assist wants of the stick's next move. It is used once.
struct stick_aim_correction {
    double aim_assist_override_angle = 0;        // degrees added to the stick's
    double aim_assist_override_distance = 9999;  // px from the player, at most
};
stick_aim_correction& gamepad_aim_correction();

void gamepad_push_back_aim(double recoil_factor = 1);  // a shot pushes the stick's aim point outwards for a moment
