#pragma once
// Noise that depends on nothing but its place and a seed: the same picture every time, on every machine.

#include <cmath>
#include <cstdint>
#include <string_view>

constexpr std::uint32_t scramble(std::uint32_t x)
{
    x ^= x >> 16;
    x *= 0x7feb352du;
    x ^= x >> 15;
    x *= 0x846ca68bu;
    return x ^ (x >> 16);
}

constexpr std::uint32_t seed_of(std::string_view name)
{
    std::uint32_t h = 2166136261u;
    for (const char c : name)
        h = (h ^ std::uint8_t(c)) * 16777619u;
    return scramble(h);
}

// From 0 to below 1, unrelated from point to point.
constexpr double speck(int x, int y, std::uint32_t seed = 0)
{
    return scramble(std::uint32_t(x) * 0x9e3779b1u ^ scramble(std::uint32_t(y) + seed * 0x85ebca77u)) / 4294967296.0;
}

// Smooth hills of `size` pixels; with `period` (in hills) it repeats without a seam.
inline double hills(double x, double y, double size, std::uint32_t seed = 0, int period = 0)
{
    const double u = x / size, v = y / size;
    const int column = int(std::floor(u)), row = int(std::floor(v));
    const auto smooth = [](double t) { return t * t * (3 - 2 * t); };
    const auto wrap = [period](int i) { return period ? (i % period + period) % period : i; };
    const auto at = [&](int i, int j) { return speck(wrap(column + i), wrap(row + j), seed); };
    const double s = smooth(u - column), t = smooth(v - row);
    const double top = at(0, 0) + (at(1, 0) - at(0, 0)) * s, bottom = at(0, 1) + (at(1, 1) - at(0, 1)) * s;
    return top + (bottom - top) * t;
}

// An even 4 x 4 pattern, 0 to below 1: compare a strength with it to dither.
constexpr double dither(int x, int y)
{
    constexpr int pattern[16] = {0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5};
    return (pattern[(y & 3) * 4 + (x & 3)] + 0.5) / 16;
}
