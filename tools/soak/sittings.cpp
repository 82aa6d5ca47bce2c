/*
 * Cuts a range of seeds into sittings, runs each as a job and counts the seeds whose sitting
 * reported no fault; apart from that, it can thin out the drawing.
 */
#include "sittings.h"

#include "jobs.h"

#include "core/log.h"
#include "engine/world/frame.h"

#include <algorithm>
#include <cstdlib>

int play_sittings(sitting all, int seeds_a_sitting, int jobs, const std::function<void(sitting)>& play)
{
    const auto sitting_number = [&](int number) {
        const int before = number * seeds_a_sitting;
        // Ten seeds from 1, four a sitting, start at 1, 5 and 9, and the last sitting holds 10 - 8
        // = 2.
        return sitting{all.first_seed + std::uint32_t(before), std::min(seeds_a_sitting, all.seeds - before)};
    };
    const auto sit = [&](int number) {
        const sitting part = sitting_number(number);
        setenv("MORVAST_SEED", std::to_string(part.first_seed).c_str(), 1);
        expect_progress();
        play(part);
    };
    int sound = all.seeds;
    // Rounds up, so that a remainder gets its own sitting: (10 + 3) / 4 = 3.
    run_jobs((all.seeds + seeds_a_sitting - 1) / seeds_a_sitting, jobs, sit, [&](int number, const std::string& fault) {
        const sitting part = sitting_number(number);
        say(join_text({"FAULT in the sitting from seed ", double(part.first_seed), ": ", fault}));
        sound -= part.seeds;
    });
    return sound;
}

void draw_now_and_then()
{
    constexpr int frames_between_pictures = 13;  // a prime, so that it falls in step with no animation
    every_frame([] { set_drawing(frame_number() % frames_between_pictures == 0); });
}
