#pragma once
// Functions that the benchmarks share: the median of several runs, and one line a figure.

#include "core/log.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <vector>

#include <malloc.h>

// Silences the log, and keeps freed memory as the game does, since fresh pages are slow.
inline void begin_benchmark()
{
    set_log_echo(false);
    mallopt(M_MMAP_THRESHOLD, 1 << 30);
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
}

// Milliseconds that `work` takes: the median of `runs`, after one run that warms up.
template <typename Work> double median_milliseconds(Work work, int runs = 9)
{
    work();
    std::vector<double> times;
    for (int i = 0; i < runs; ++i) {
        const auto start = std::chrono::steady_clock::now();
        work();
        times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    std::nth_element(times.begin(), times.begin() + runs / 2, times.end());
    return times[runs / 2];
}

inline void print_figure(const char* name, double figure, const char* unit) { std::printf("%s %.3f %s\n", name, figure, unit); }

// Runs both in turns, so that a busy machine slows both alike, and prints "NAME ratio R": our time divided by the peer's.
template <typename Ours, typename Peer> double print_ratio(const char* name, Ours ours, Peer peer, int runs = 9)
{
    std::vector<double> ratios;
    double our_time = 0, peer_time = 0;
    for (int i = 0; i < runs; ++i) {
        our_time = median_milliseconds(ours, 1);
        peer_time = median_milliseconds(peer, 1);
        ratios.push_back(our_time / peer_time);
    }
    std::nth_element(ratios.begin(), ratios.begin() + runs / 2, ratios.end());
    std::printf("%s ratio %.2f   (last run: %.2f ms, peer %.2f ms)\n", name, ratios[runs / 2], our_time, peer_time);
    return ratios[runs / 2];
}
