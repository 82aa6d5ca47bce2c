#pragma once

#include "sittings.h"

// One slot, and for each seed a kill of the real program that plays it. Throws `fatal_error` when the slot can't be continued, or
// holds more or less than it should. Tests do harm to the saves in `after_a_kill`.
void kill_again_and_again(sitting part, const std::function<void()>& after_a_kill = {});
