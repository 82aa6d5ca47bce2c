#pragma once
// What the right stick and the shoulder buttons do; run by the gamepad service, the aiming before the other.

void gamepad_step_aiming();
void gamepad_step_radial_menus();

// What the aim assist wants of the stick's next move. It is used once.
struct stick_aim_correction {
    double aim_assist_override_angle = 0;        // degrees added to the stick's
    double aim_assist_override_distance = 9999;  // px from the player, at most
};
stick_aim_correction& gamepad_aim_correction();

void gamepad_push_back_aim(double recoil_factor = 1);  // a shot pushes the stick's aim point outwards for a moment
