#pragma once
// The power plant's open land lies in steps. Each has a lip in the light and throws a shade onto the lower one.

#include "core/geometry.h"
#include "engine/graphics/draw.h"

#include <array>
#include <cstddef>

enum class wasteland { ash, salt, red_grass, river_bed };
wasteland wasteland_at(point place);

// How far a place lies within salt, grass and the river, within drifts and brine on the salt, and within hollows in the grass:
// more or less in pixels, and negative outside.
struct lie_of_wasteland {
    static constexpr double far_off = -60;

    double salt = 0, grass = 0, river = far_off, drift = far_off, brine = far_off, hollow = far_off;
};
lie_of_wasteland lie_in_wastelands(point place);

struct land_step {
    wasteland land;
    double lie_of_wasteland::*inside;
    double from;  // so far inside it begins
    int height;   // above the ash; only which of two steps is higher counts
    colour tint;
    double thickness = 1;  // where grass is thin, ash shows through it
};
inline constexpr std::array land_steps{
    land_step{wasteland::ash, &lie_of_wasteland::salt, -1000, 0, white},
    land_step{wasteland::salt, &lie_of_wasteland::salt, 0, 5, rgb(172, 164, 174)},
    land_step{wasteland::salt, &lie_of_wasteland::brine, -84, 4, rgb(148, 141, 160)},
    land_step{wasteland::salt, &lie_of_wasteland::brine, -42, 3, rgb(124, 120, 147)},
    land_step{wasteland::salt, &lie_of_wasteland::drift, 0, 5, rgb(186, 152, 158)},
    land_step{wasteland::salt, &lie_of_wasteland::drift, 9, 5, rgb(192, 166, 166)},
    land_step{wasteland::salt, &lie_of_wasteland::drift, 22, 5, rgb(194, 180, 178)},
    land_step{wasteland::salt, &lie_of_wasteland::brine, -3, 3, rgb(222, 208, 202)},
    land_step{wasteland::salt, &lie_of_wasteland::brine, 0, 2, rgb(136, 112, 166)},
    land_step{wasteland::salt, &lie_of_wasteland::brine, 4, 2, rgb(104, 100, 170)},
    land_step{wasteland::salt, &lie_of_wasteland::brine, 14, 2, rgb(84, 112, 172)},
    land_step{wasteland::salt, &lie_of_wasteland::brine, 27, 2, rgb(84, 136, 178)},
    land_step{wasteland::salt, &lie_of_wasteland::brine, 44, 2, rgb(90, 148, 172)},
    land_step{wasteland::red_grass, &lie_of_wasteland::grass, 0, 0, rgb(190, 170, 190), 0.5},
    land_step{wasteland::red_grass, &lie_of_wasteland::grass, 9, 1, rgb(200, 190, 200)},
    land_step{wasteland::red_grass, &lie_of_wasteland::grass, 34, 1, rgb(232, 226, 226)},
    land_step{wasteland::red_grass, &lie_of_wasteland::hollow, 0, 1, rgb(198, 188, 206)},
    land_step{wasteland::red_grass, &lie_of_wasteland::hollow, 16, 1, rgb(168, 156, 188)},
    land_step{wasteland::river_bed, &lie_of_wasteland::river, 0, -1, rgb(190, 184, 196)},
    land_step{wasteland::river_bed, &lie_of_wasteland::river, 12, -2, rgb(232, 226, 222)},
};
std::size_t step_at(const lie_of_wasteland& here);  // its place in the table
