/*
 * Owns the single set of switches that debug_switches() returns by reference.
 */
#include "devtools/debug_switches.h"

#include "core/lifetime.h"

namespace {

run_state<debug_switch_set> all_switches;

}

debug_switch_set& debug_switches() { return *all_switches; }
