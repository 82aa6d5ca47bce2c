#pragma once
// How the program comes up, in one visible order; tests begin afresh with the same calls.

#include "platform/platform.h"

// Content is read from the working directory; window, devices and the save area exist already.
void start_up_game(platform_set_up platform = {});
void shut_down_game();
