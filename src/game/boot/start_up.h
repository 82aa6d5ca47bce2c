#pragma once
// Starts up the program, in one visible order. Tests begin with the same calls.

#include "platform/platform.h"

#include <span>

// Content is read from the working directory. Window, devices and the save area have to exist already. The first frame leads
// into the boot screen, which does the rest.
void start_up_game(platform_set_up platform = {});
void shut_down_game();

// The steps of start_up_game after the platform has started, as a list that the benchmark can time.
struct start_up_step {
    const char* name;
    void (*body)();
};
std::span<const start_up_step> start_up_steps();
