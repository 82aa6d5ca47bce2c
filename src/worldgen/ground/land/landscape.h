#pragma once
// How the land differs from place to place: where the poison has soaked in, how high it lies and what grows there. It depends on
// the map's seed and the place alone, and only changes how a map looks. Ground, grass and trees all ask here, so they wither in
// the same places.

#include "core/geometry.h"

namespace worldgen {

enum class blight { none, fringe, withered, mire };

// About a third of a map is withered or worse.
blight blight_at(point place);

// The same for what grows on wild land. Where meadows are wide, neither healthy nor poisoned plants stand as islands among the
// others.
blight poison_around(point place);

// Healthy ground in the city comes in three kinds, which lie in patches: 0 in hollows, 1 mostly, 2 where it is dry.
int lie_at(point place);

// How high the ground lies, from 0 in broad hollows to 1 on plateaus some 200 px wide.
double height_at(point place);

// How lush the grass is at a place, from 0 on calm ground to 1 in the middle of a clump.
double growth_at(point place);

// White, yellow and blue flowers stand in drifts some 100 px wide: how thickly, from 0 to 1, and which of the three kinds.
struct flower_drift {
    double thickness = 0;
    int kind = 0;
};
flower_drift flowers_at(point place);

// Which trees stand at a place, in stands some 150 px wide.
enum class stand { mixed, spruces, pines, broadleaves };
stand stand_at(point place);

// Do glades and thickets take turns on this map? In glades, what lies about has sunk into tall grass.
bool has_glades();

// Are those glades calm meadows that reach up to the thickets, with scenes (`meadow_scenes.h`)? They are in the camp and around
// the works.
bool has_wide_meadows();

// How open the land is, from 0 in the heart of a thicket to 1 in the middle of a glade. Both are some 200 px wide and more.
double openness_at(point place);
constexpr double thicket_below = 0.455, glade_from = 0.53;

// How high the grass of a glade stands, from 0 where it is short to 1. It lies around the glade like a belt that is broad here
// and open there, and in islands.
double high_grass_at(point place);

// How much sun reaches the ground of the woods, from 0 in the heart of a stand to 1 in the middle of a clearing. Leaves and
// boughs add a little to it or take it away, so that there are flecks along the edge of a stand.
double sun_in_the_woods(point place);
double sun_through_leaves(point place);

// Wide meadows reach up to the thickets, while elsewhere plain soil lies between them.
double meadow_from();

// Has green closed over whatever lies about? It has in thickets and around them, on about three fifths of a map.
bool is_overgrown(point place);

// Which plants have closed over it, counted from 0: the kinds of tools/art/thicket_plants.h, of which each half has as many.
constexpr int kinds_of_thicket = 4;
int thicket_at(point place);

// Do dead trees still stand? They do in groves of their own, and have fallen elsewhere.
bool is_dead_grove(point place);

// How high trees grow on wild land, from 0 for saplings to 1: groups have old trees in their middle, and glades only young ones.
double stature_at(point place);

// Has a stand turned golden or rust-red, though it is healthy?
bool is_autumnal(point place);

// From 0 to 1, by parts of the map that are wider than two views.
double region_at(point place);

}
