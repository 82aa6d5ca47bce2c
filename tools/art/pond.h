#pragma once
// Natural water: what lies between the land and the middle of a pond.

#include "weathering.h"

namespace pond {

constexpr rgba damp_soil = mix(mix(earth[1], earth[2], 0.7), olive[1], 0.3), wet_mud = mix(earth[1], olive[1], 0.35);
constexpr rgba bank_face = mix(earth[1], earth[2], 0.35), reed_green = mix(mix(water[3], olive[3], 0.45), moss[3], 0.25);
constexpr rgba murk = mix(mix(lamp[2], water[3], 0.45), olive[3], 0.2), shallows = mix(murk, reed_green, 0.5);
constexpr rgba deep = mix(mix(mix(water[2], water[3], 0.2), blue[2], 0.15), murk, 0.35);
constexpr rgba deepest = mix(mix(mix(water[1], water[2], 0.8), blue[2], 0.15), deep, 0.25);
constexpr rgba sky = mix(mix(water[4], snow[2], 0.45), blue[3], 0.2), glint = mix(water[6], snow[5], 0.5);

// Of a pixel that lies so far outside the edge of the land.
rgba mud(int x, int y, double outside);

// A small pond for pictures of a whole place; raids put theirs together from layers.
void paint(canvas& c, double x, double y, double rx, double ry, std::uint32_t seed);

// What rises from the water above the row `waterline` stands on its head below it, in strokes that waver. Rings of light lie
// where it touches the surface.
void mirror(canvas& c, int waterline, rgba light, rgba dark);

}
