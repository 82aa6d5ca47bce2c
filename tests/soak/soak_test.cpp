// A short piece of the long runs, and that their checks notice what they are there for.

#include "endurance.h"
#include "kills.h"

#include "core/files.h"
#include "core/json.h"
#include "core/log.h"
#include "foundation/game_databases.h"
#include "foundation/save_files.h"

#include <doctest/doctest.h>

#include <csignal>

namespace {

// The sittings report how many seeds went well, so a single bad seed makes the whole part unsound.
bool is_sound(sitting part, const std::function<void(sitting)>& play)
{
    return play_sittings(part, part.seeds, 1, play) == part.seeds;
}

// Spoils the save in slot 1 by adding a copy of the first stack in the inventory, which therefore
// must not be empty. The copy is deep, so the two entries share nothing.
void double_a_stack()
{
    const std::string slot = db_path(slot_file_name(1));
    const value saved = json_read(slot).content;
    array& stacks = *saved["data"]["pre_raid"]["Inventory"]["items"].as_array();
    stacks.push(deep_copy(stacks.items.front()));
    write_file(slot, json_write_compact(saved));
}

}

TEST_CASE("soak: a raid and some keys at random")
{
    constexpr std::uint32_t truck_at_the_stop = 155;  // the wreck would stand where the player gets off
    CHECK(is_sound({truck_at_the_stop, 1}, [](sitting part) { play_raids(part, area_id::forest); }));
    CHECK(is_sound({2, 1}, [](sitting part) { play_at_random(part.first_seed, 1200); }));
}

TEST_CASE("soak: the slot continues after each kill, with the goods that it should hold")
{
    CHECK(is_sound({21, 3}, [](sitting part) { kill_again_and_again(part); }));
}

// The same play as above, but with the save spoiled by double_a_stack. It has to fail, or the
// check of the goods would prove nothing.
TEST_CASE("soak: doubled goods are noticed after a kill")
{
    CHECK_FALSE(is_sound({3, 1}, [](sitting part) { kill_again_and_again(part, double_a_stack); }));
}

TEST_CASE("soak: a fault, a crash, a hang and a leak each fail their own sitting and no other")
{
    const auto play = [](sitting part) {
        switch (part.first_seed) {
        case 2: throw fatal_error("as it should");
        // This signal can't be caught and ends the process, so the test itself lives on only if
        // sittings run in processes of their own.
        case 3: raise(SIGKILL); break;
        case 4: raise(SIGALRM); break;
        default: break;
        }
        memory_watch memory;
        std::vector<std::string> kept;
        for (int round = 0; round < 20; ++round) {
            // Seed 5 keeps one more MiB in each round, 20 in the end, while the others keep
            // nothing and must pass the same watch.
            if (part.first_seed == 5)
                kept.emplace_back(1 << 20, 'x');
            memory.check();
        }
    };
    // Of the seeds 1 to 6, those from 2 to 5 fail, which leaves 1 and 6.
    CHECK(play_sittings({1, 6}, 1, 2, play) == 2);
}
