/*
 * Plays the game for long stretches and stops at the first fault. play_raids() takes one autopilot
 * through a round for each seed, while play_at_random() lets a monkey press keys until its frames
 * are used up. Both check the log after each piece of play, and both keep one memory_watch for the
 * whole sitting, so that growth is measured across rounds.
 */
#include "endurance.h"

#include "jobs.h"
#include "monkey.h"

#include <malloc.h>

#include <cmath>

#ifdef MORVAST_SANITIZE
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
#endif

namespace {

constexpr int checks_to_settle = 2;
constexpr double most_growth_in_megabytes = 16;

// The address sanitizer has a heap of its own.
std::size_t bytes_on_the_heap()
{
#ifdef MORVAST_SANITIZE
    return __sanitizer_get_current_allocated_bytes();
#else
    const struct mallinfo2 heap = mallinfo2();
    // hblkhd adds the blocks that malloc has mapped on their own, which uordblks leaves out.
    return heap.uordblks + heap.hblkhd;
#endif
}

void play_round(autopilot& pilot, area_id area, std::uint32_t seed, memory_watch& memory)
{
    const bool hardy = seed % 2 == 1;
    pilot.depart(area, seed);
    const raid_report raid = pilot.play_raid({.containers = 6, .long_way = hardy, .hardy = hardy});
    pilot.come_home();
    if (raid.survived && goods_carried() != raid.carried_at_end)
        trace_error("On the way home the goods changed by ", (goods_carried() - raid.carried_at_end).text());
    const trade_report deals = pilot.run_errands();
    check_log(pilot);
    memory.check();
    say(join_text({"map ", int(area), ", seed ", double(seed), ": ", raid.text(), "; ", deals.text(), "; ", memory.text()}));
}

}

void play_raids(sitting part, std::optional<area_id> only_map)
{
    autopilot pilot;
    draw_now_and_then();
    memory_watch memory;
    for (std::uint32_t seed = part.first_seed; seed < part.first_seed + std::uint32_t(part.seeds); ++seed) {
        // Depends on the seed alone: seed 1 gets the first map, and a seed gets the same map in
        // whichever sitting it falls.
        const area_id area = only_map.value_or(raid_maps[(seed - 1) % std::size(raid_maps)]);
        expect_progress();
        try {
            play_round(pilot, area, seed, memory);
        } catch (const fatal_error& fault) {
            trace_error("map ", int(area), ", seed ", double(seed), ": ", fault.what());
        }
    }
}

void play_at_random(std::uint32_t seed, int frames)
{
    monkey player(seed);
    draw_now_and_then();
    memory_watch memory;
    bool was_in_hub = false;
    while (player.frames_played < frames) {
        expect_progress();
        player.play(1);
        check_log(player);
        // Asked once on each arrival, since frames spent standing in the hub would use up the two
        // settling checks at once.
        if (is_in_hub() && !was_in_hub)
            memory.check();
        was_in_hub = is_in_hub();
    }
    if (is_in_hub())
        memory.check();
    std::string places;
    for (const auto& [place, spent] : player.frames_in)
        places += join_text({" ", place, " ", spent});
    say(join_text({"seed ", double(seed), ": ", player.frames_played, " frames, ", memory.text(), ";", places}));
}

void memory_watch::check()
{
    last_ = double(bytes_on_the_heap()) / (1 << 20);
    // The first two checks set the level, and later ones compare with it, not with each other:
    // settled at 300, a check at 316 passes and one at 317 throws. Slow growth therefore adds up
    // until it is caught.
    if (++checks_ <= checks_to_settle)
        settled_ = last_;
    else if (last_ > settled_ + most_growth_in_megabytes)
        trace_error("Memory grew from ", settled_, " to ", last_, " MB");
}

std::string memory_watch::text() const
{
    const auto tenths = [](double megabytes) { return std::round(megabytes * 10) / 10; };
    return join_text({tenths(last_), " MB (settled at ", tenths(settled_), ")"});
}
