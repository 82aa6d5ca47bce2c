/*
 * Holds the one set of exit functions that `the_exits()` hands out for calling and replacing.
 */
#include "world/room_exits.h"

#include "core/lifetime.h"

namespace {

run_state<room_exits> exits;

}

room_exits& the_exits() { return *exits; }
