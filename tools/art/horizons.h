#pragma once
// What painted views of the Zone are made of: skies, ridges of trees, ruins on the horizon, and people who look at them.

#include "canvas.h"

inline constexpr int wide = 480, tall = 270;

// From the zenith to the horizon, then the haze between the hills and the light that falls on edges.
struct mood {
    std::array<rgba, 5> sky;
    rgba haze, dark, rim;
};

inline const mood dusk{
    {hex(0x0d1522), hex(0x16283a), hex(0x2b4553), hex(0x6a6a62), hex(0xc08a54)}, hex(0x4e5a58), hex(0x0a1116), hex(0xf0b070)};
inline const mood poisoned{
    {hex(0x0b1718), hex(0x12302c), hex(0x255241), hex(0x5a7f4a), hex(0xb4bd68)}, hex(0x45644a), hex(0x08120f), hex(0xd8e48a)};
inline const mood cold{
    {hex(0x0c111d), hex(0x17243a), hex(0x2c4560), hex(0x567486), hex(0x9db4b0)}, hex(0x4a6272), hex(0x090e16), hex(0xc8e0dc)};
inline const mood burnt{
    {hex(0x160f18), hex(0x331a22), hex(0x63302a), hex(0xa95a34), hex(0xeaa85a)}, hex(0x6e453a), hex(0x100b10), hex(0xffd08a)};
inline const mood violet_night{
    {hex(0x0b0a18), hex(0x1a1536), hex(0x38255c), hex(0x6c4088), hex(0xb678b4)}, hex(0x433560), hex(0x080710), hex(0xe8b8f0)};

// --- far away
void sky(canvas& c, const mood& m, double sun_x, double sun_y, double size, rgba sun);
void fir(canvas& c, double x, double foot, double height, rgba colour, std::uint32_t seed);
// A ridge of trees; the nearer, the larger and darker.
void forest(canvas& c, int horizon, double size, rgba colour, std::uint32_t seed, double gap = 1);
void far_hills(canvas& c, const mood& m, int horizon);
void fog(canvas& c, int from, int to, rgba colour, std::uint32_t seed);
// Something one sees through, in steps that mingle where they meet; `most` is its alpha at full strength.
rgba veil(rgba colour, int most, double strength, int x, int y);

// --- what stands on the horizon
void cooling_tower(canvas& c, double x, double foot, double height, rgba colour, rgba edge);
// What is left of a house: some have lost a corner, behind very few panes somebody lives.
void lit_block(canvas& c, int x, int foot, int width, int height, rgba colour, rgba edge, rgba window, std::uint32_t seed);
void skyline(canvas& c, const mood& m, double tallest);
void smoke(canvas& c, double x, double y, double size, rgba colour, std::uint32_t seed);
void lighthouse(canvas& c, const mood& m, int x);
void lighthouse_beam(canvas& c, int x, int way);  // -1 to the left, 1 to the right
void crystal_beam(canvas& c, int x, int foot);    // the light that rises over the power plant
void lattice_mast(canvas& c, double x, double foot, double height, rgba colour);

// --- the foreground
// The loading screen lays its tip and its bar over everything below this line, so whoever matters stands on a rock above it.
inline constexpr int lookout = 174;

void near_trees(canvas& c, const mood& m, int top);
void ground(canvas& c, int top, rgba colour, rgba edge, std::uint32_t seed);
void outcrop(canvas& c, const mood& m, int middle, int half_width);
// A wanderer from behind: hood, pack with a blanket on it, coat, rifle. The light falls on his right side, or on his left.
void wanderer(canvas& c, double x, double foot, double size, rgba dark, rgba glow, bool rifle = true, bool from_left = false);
void watcher(canvas& c, const mood& m, int x, bool lit_from_left);  // on a rock
void fire_light(canvas& c, double x, double y, double radius, rgba colour);
void frame_of_trees(canvas& c, rgba dark, rgba rim);  // at both sides
void darken_corners(canvas& c);
