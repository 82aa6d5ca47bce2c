#pragma once
// The meadows of camp, works and forest have a scene in each view: an old tree or a group of them in calm grass, and around it
// flowers of the one colour that leads in that part of the map. They get fewer outwards, and the meadow between two scenes is
// calm. In the mall, a scene is a place among the wrecks where the sun falls.

#include "core/geometry.h"

#include <cstddef>
#include <vector>

// Blue, white and red take turns across the camp, pink, white and yellow around the works.
enum class leading_colour { blue, white, red, yellow, pink, colours };
constexpr auto leading_colours = std::size_t(leading_colour::colours);

struct meadow_scene {
    point middle;
    leading_colour flowers = leading_colour::blue;
    bool is_there = false;  // there is none where wood, water and ways leave no room
};
const meadow_scene& nearest_scene(point place);
std::vector<point> middles_of_scenes();

// The colour that leads at a place, whether there is a scene or not.
leading_colour flowers_around(point place);

// How far a place is from the middle of the nearest scene, in px. It is more than any scene is wide where there is none.
double distance_to_scene(point place);

// How thickly the flowers of the nearest scene stand, from 0 to 1.
double flowers_of_scene(point place);

// What grows in the middle of the forest's scenes: old trees of one kind, shrubs in blossom, or silver trees on poisoned soil.
enum class scene_trees { none, oaks, birches, pines, blossom, silver };
scene_trees trees_of_scene(point place);  // none where the place lies outside
