/*
 * Holds the one tally of the current raid, and a keep request makes the next begin leave it
 * untouched, once, instead of starting afresh.
 */
#include "game/raid_tally.h"

#include "core/clock.h"

#include <memory>
#include <utility>

namespace {

struct tally_state { raid_tally now; bool keep = false; };

tally_state& state()
{
    static tally_state s;
    return s;
}

}

raid_tally& raid_tally_now() { return state().now; }
void raid_tally_keep() { state().keep = true; }

void raid_tally_begin()
{
    if (std::exchange(state().keep, false))
        return;
    state().now = {};
    state().now.run_start_time = milliseconds();
}
