#pragma once
// A clearing at night that shows the engine at work. `enter_showroom()` needs a window, the sprites of content/art and the sounds
// of content/sounds; then each step_frame() is a frame of it.

void enter_showroom();
