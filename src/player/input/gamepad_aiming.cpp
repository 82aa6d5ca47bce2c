#include "player/input/gamepad_aiming.h"

#include "core/log.h"

void gamepad_step_aiming() { NOT_BUILT("aiming with the right stick"); }
void gamepad_step_radial_menus() { NOT_BUILT("radial menus"); }
