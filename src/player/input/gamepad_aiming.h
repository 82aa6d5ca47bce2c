#pragma once
// What the right stick and the shoulder buttons do; run by the gamepad service, the aiming before the other.

void gamepad_step_aiming();
void gamepad_step_radial_menus();
