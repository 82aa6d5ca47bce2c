#include "world/raid_tally.h"

#include "core/clock.h"
#include "core/lifetime.h"

#include <utility>

namespace {

struct tally_state {
    raid_tally now;
    bool keep = false;
};
slot_state<tally_state> state;

}

raid_tally& raid_tally_now() { return state->now; }
void raid_tally_keep() { state->keep = true; }

void raid_tally_begin()
{
    if (std::exchange(state->keep, false))
        return;
    state->now = {};
    state->now.run_start_time = milliseconds();
}
