// Feeds broken scripts and JSON to the script engine for a while. Build with the sanitizers on:
//
//     cmake -S . -B build/sanitize -G Ninja -DMORVAST_SANITIZE=ON && ninja -C build/sanitize fuzz_script
//     ASAN_OPTIONS=detect_leaks=0 build/sanitize/tools/fuzz/fuzz_script SECONDS [SEED]
//
// Leaks are no news: records that hold themselves are never freed.
// The input under test stands in fuzz_script.txt of the build folder, so that it is there after a crash.

#include "fuzz/mutation.h"

#include "core/log.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <fcntl.h>
#include <fstream>
#include <unistd.h>

int main(int count, char** arguments)
{
    const double seconds = count > 1 ? std::atof(arguments[1]) : 60;
    const unsigned seed = count > 2 ? std::atoi(arguments[2]) : 1;
    set_log_echo(false);

    mutation fuzz(seed);
    const auto start = std::chrono::steady_clock::now();
    const auto passed = [&] { return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count(); };
    double slowest = 0;
    long inputs = 0;
    const int current = open(BUILD_FOLDER "/fuzz_script.txt", O_CREAT | O_TRUNC | O_WRONLY, 0644);
    for (; passed() < seconds; ++inputs) {
        const std::string input = fuzz.next();
        if (pwrite(current, input.data(), input.size(), 0) < 0 || ftruncate(current, input.size()) < 0) {
            std::puts("fuzz_script.txt can't be written");
            return 1;
        }
        const double before = passed();
        fuzz.run(input);
        if (const double took = passed() - before; took > slowest) {
            slowest = took;
            std::ofstream(BUILD_FOLDER "/fuzz_script_slowest.txt", std::ios::binary) << input;
        }
    }
    std::printf("%ld inputs, %ld of them ran to an end, the slowest took %.2f s\n", inputs, fuzz.ended(), slowest);
}
