/*
 * Keeps the tally of the present raid and a flag that lets it pass into the next room.
 */
#include "world/raid_tally.h"

#include "core/clock.h"
#include "core/lifetime.h"

#include <utility>

namespace {

struct tally_state {
    raid_tally now;
    bool keep = false;
};
slot_state<tally_state> tally;

}

raid_tally& raid_tally_now() { return tally->now; }
void raid_tally_keep() { tally->keep = true; }

void raid_tally_begin()
{
    // Reading the flag also clears it, so one `raid_tally_keep` spares the tally for one room
    // only.
    if (std::exchange(tally->keep, false))
        return;
    tally->now = {};
    tally->now.run_start_time = milliseconds();
}
