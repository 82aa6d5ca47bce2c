#pragma once
// What has grown on cars in wild land. Each garden is a small picture of its own, and leaves panes, wheels and the nose in sight.

#include "canvas.h"

// How deep these cars have sunk in: up to their hubs, so that one still sees the arches above the wheels.
constexpr int sunk_to_the_hubs = 2;

struct season {
    ramp leaves, young_leaves, blossoms;
    int meadow;  // the kind of grass, see blades_of_meadow
};
extern const season summer, late_summer;

// All coordinates are those of a car that has sunk to its hubs and fills a picture of 56 x 32 px.
using garden = void (*)(canvas& c, const season& now);

void moss_like_velvet(canvas& c, const season& now);
void moss_and_mushrooms(canvas& c, const season& now);
void nest_on_the_roof(canvas& c, const season& now);
void climbers_at_the_tail(canvas& c, const season& now);
void climbers_at_the_nose(canvas& c, const season& now);
void roses_on_the_roof(canvas& c, const season& now);
void creeper_on_the_frame(canvas& c, const season& now);
void flowers_in_the_bed(canvas& c, const season& now);
void pond_in_the_cabin(canvas& c, const season& now);
void leaves_on_the_roof(canvas& c, const season& now);
void high_grass(canvas& c, const season& now);
// For those that accompany the others: moss, warm rust and some ivy.
void at_rest(canvas& c, const season& now);

// Grass and a few flowers before its wheels and bumpers, at most 5 px high, so that one sees how far the car reaches.
void grass_before_it(canvas& c, const season& now);
// The same in the shade of a thicket, where ferns and brambles lean against both ends.
void thicket_around_it(canvas& c, const season& now);
