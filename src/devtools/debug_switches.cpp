#include "devtools/debug_switches.h"

#include "core/lifetime.h"

namespace {

run_state<debug_switch_set> state;

}

debug_switch_set& debug_switches() { return *state; }
