/*
 * Holds one flag and returns a reference, so callers read and switch the same value.
 */
#include "world/debug_mode.h"

#include "core/lifetime.h"

namespace {

run_state<bool> debugging;

}

bool& general_debug() { return *debugging; }
