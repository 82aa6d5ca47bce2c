/*
 * Tries small helpers of the foundation, each by itself: the log file, random numbers, lists, the
 * queue of jobs, and the buffers saved and loaded through that queue. Clock, random seed and
 * launch arguments are set by the tests, so the results are exact and repeatable. Queued work
 * moves on only when callback_process is called, which here stands for one frame.
 */
#include "save_area.h"

#include "core/clock.h"
#include "core/random.h"
#include "foundation/buffer_queue.h"
#include "foundation/callback_queue.h"
#include "foundation/helpers.h"
#include "foundation/log_file.h"

#include <doctest/doctest.h>

#include <cmath>

TEST_CASE("the log file holds every line from its first on")
{
    save_area area;
    const auto clock = std::make_shared<manual_clock>();
    clock->date = {2026, 3, 4, 5, 6, 7};
    set_game_clock(clock);
    const char* options[] = {"morvast", "-log_to_file"};
    set_launch_arguments(2, options);
    scan_for_log_to_file();
    trace("one ", 1.5);
    // The clock moves on between the lines, yet all of them must land in the file named after the
    // first moment. A name made anew for each line would scatter them.
    ++clock->date.second;
    trace();
    trace("two");
    // Numbers are written with two decimals, a trace without arguments gives an empty line, and
    // the date in the file's name has no leading zeros.
    CHECK(read_file(area.folder + "2026-3-4_5-6-7.log").value_or("") == "one 1.50\n\ntwo\n");
    // A count of 1 hides the option from the scan, which has to switch the file off again.
    set_launch_arguments(1, options);
    scan_for_log_to_file();
    CHECK_FALSE(trace_to_file());
    set_game_clock(nullptr);
}

TEST_CASE("a normal distribution has its mean and deviation")
{
    game_random().seed(7);
    double sum = 0, squares = 0;
    constexpr int draws = 20000;
    for (int i = 0; i < draws; ++i) {
        const double drawn = gauss(10, 2);
        sum += drawn;
        // Measured from the true mean of 10, not from the mean of the draws, so an error in the
        // mean would show here as well.
        squares += (drawn - 10) * (drawn - 10);
    }
    // The mean of 20000 draws strays by about 2 / sqrt(20000) = 0.014, far less than the tolerance
    // of roughly 0.1.
    CHECK(sum / draws == doctest::Approx(10).epsilon(0.01));
    CHECK(std::sqrt(squares / draws) == doctest::Approx(2).epsilon(0.02));
    CHECK(gauss(0, 0) == 0);
}

TEST_CASE("lists are searched as the game compares values")
{
    const ref<record> one = make_ref<record>();
    // The list holds near matches on purpose: the search for 5 must stop at index 1, before
    // 5.000001 and the text "5". Records count as equal only when they are the same one, so a
    // second empty record isn't found.
    array items{3, 5, 5.000001, "5", one};
    CHECK(array_find_index_our(items, 5) == 1);
    CHECK(array_contains_our(items, one));
    CHECK_FALSE(array_contains_our(items, make_ref<record>()));
    array_push_unique(items, 3);
    CHECK(items.size() == 5);
    array few{1, 2, 3};
    array_move_down_value(few);
    // Each value is overwritten by the one behind it, and the last stays: 1,2,3 becomes 2,3,3.
    CHECK(to_text(ref<array>(new array{few.at(0), few.at(1), few.at(2)})) == "[2,3,3]");
    CHECK(concat("a", 1, "b", ref<record>(new record{{"c", 2}})) == "a1b{\"c\":2}");
}

TEST_CASE("jobs wait for one another unless they may run beside")
{
    std::string log;
    const auto job = [&](char name, int frames, bool async) {
        return callback_job{
            .start = [&log, name](callback_job&) { log += name; },
            .step =
                [frames](callback_job& j) {
                    // The count lives in the job's own variables, and unset counts as 0. With
                    // frames = 2 the first step gives 1 and goes on, the second gives 2 and ends
                    // the job.
                    j.variables->set("frames", j.variables->get("frames").number() + 1);
                    return j.variables->get("frames").number() >= frames;
                },
            .complete = [&log, name](callback_job&) { log += static_cast<char>(name - 'a' + 'A'); },
            .async_allowed = async,
        };
    };
    callback(job('a', 2, false));
    callback(job('b', 1, false));
    callback(job('c', 1, true));  // starts at once, but stands behind the others
    for (int frame = 0; frame < 6; ++frame) {
        log += '.';
        callback_process();
    }
    // A dot is a frame, a small letter a start, a capital a completion. Job a starts in frame 1,
    // steps in 2 and completes in 3; b takes frames 4 and 5. Job c started before the first frame
    // but completes only in frame 6, when nothing stands before it.
    CHECK(log == "c.a..A.b.B.C");
}

TEST_CASE_FIXTURE(save_area, "buffers are saved and loaded in later frames, in order, and only inside the save folder")
{
    // Shared ownership keeps the texts alive for the jobs, which use them in later frames.
    const auto written = std::make_shared<std::string>(9000, 'x'), read = std::make_shared<std::string>();
    std::string answers;
    const auto note = [&](callback_job& job) { answers += to_text(job.variables->get("success").truthy() ? 1 : 0); };
    buffer_save_callback(written, "a.bin", "buffers", true, note);
    buffer_load_callback(read, "a.bin", "buffers", true, note);
    buffer_save_callback(written, "a.bin", "..", false, note);
    buffer_async_load(read, "nothing.bin", key("missing"), true);
    CHECK(answers.empty());
    for (int frame = 0; frame < 8; ++frame)
        callback_process();
    // Save and load succeed, and the save to ".." is refused. The load of the missing file has no
    // callback; its failure is the -1 below.
    CHECK(answers == "110");
    CHECK(*read == *written);
    CHECK(buffer_async_result(key("missing")) == -1);
}
