#pragma once
// The radial menus of the two shoulder buttons and what they offer; run by the gamepad service.

void gamepad_step_radial_menus();
