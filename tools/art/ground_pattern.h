#pragma once
// Ground that is one picture of 32 x 32 cells, larger than a view. It repeats without a seam, so slabs, stains and tracks may be
// larger than a cell. The game lays each cell's part of it (`draw_patterned` in src/worldgen/ground/land/patterned_ground.h).

#include "album.h"
#include "weathering.h"

constexpr int pattern_side = 32, pattern_size = pattern_side * 16;

// Noise for such a picture; `size` divides `pattern_size`.
inline double pattern_clouds(int x, int y, double size, std::uint32_t seed) { return clouds(x, y, size, seed, pattern_size); }

canvas ground_pattern(const std::function<rgba(int x, int y)>& colour);

// Lets `draw` paint on a part of the pattern, which may lie across its seams.
void paint_part(canvas& pattern, int x, int y, int width, int height, const std::function<void(canvas& part)>& draw);

struct slab {
    int x, y, width, height;
};
// Divides the pattern into slabs of all sizes. Equal ones would look like graph paper, and rows of them like a wall. They are up
// to `largest` px long, or some px longer, and their joints lie in steps of `measure` px.
std::vector<slab> poured_slabs(int largest, int longer, int measure = 1);

// How the ground ends where another begins.
enum class brink {
    crumbs,  // loose ground peters out
    kerb     // stones that stand up, with a gap here and there
};

// Cuts the pattern into the frames of a floor image.
void lay(album& art, std::string_view name, const canvas& pattern, brink end = brink::crumbs);
