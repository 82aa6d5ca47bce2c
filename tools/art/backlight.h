#pragma once
// How light falls on what stands between it and the eye.

#include "growth.h"
#include "horizons.h"

// The sun, or the moon after a death.
struct disk_of_light {
    double x, y, size;
};

// The side from which it lights what stands at `x`: -1 for the left, 1 for the right.
inline int lit_side(const disk_of_light& sun, double x) { return sun.x < x ? -1 : 1; }

// Three planes on something round: light, its own colour, shade.
void round_off(canvas& part, int side, rgba light, rgba shade);
// Shows its front, which has no light: a few dark tones, and a broken rim on the edges that face the disk.
void stand_against(canvas& thing, const mood& m, const disk_of_light& sun, double middle);
// A broken stone, whose top and whose side towards the light are bright.
void broken_stone(canvas& c, const mood& m, spot middle, double half, double high, int side);
// What stands at `foot` darkens the ground towards the eye, as far as it reaches.
void cast_shadow(canvas& ground, const canvas& thing, spot foot, int reach, const disk_of_light& sun, rgba dark);

// Living crystal behind so much haze, from 0 to 1. Its body is dark, and only its edges are light.
inline ramp crystal_in_haze(const mood& m, double share)
{
    ramp haze{}, dark{};
    haze.steps.fill(m.haze);
    dark.steps.fill(mix(m.dark, violet[2], 0.6));
    ramp colours = faded(faded(faded(amethyst, violet, 0.6), dark, 0.74), haze, share);
    colours.steps[6] = mix(violet[5], m.haze, share);
    return colours;
}

// Leaves little of its colours, and a thin bright rim on its edges.
void against_light(canvas& thing, const mood& m, double dark);
// A lamp lights what is filled around it, most of all the edges that face it.
void shine_on(canvas& things, spot lamp, double reach, rgba colour);
// Still water draws its light out, from one line to another, and breaks it.
void glint_on_water(canvas& c, int x, int from, int to, rgba colour);
// It also lies on their planes in few broad steps, whose edges are straight on walls and waver on smoke.
void flood(canvas& things, spot lamp, double reach, rgba colour, double waver = 0);
// Clouds or smoke, made of `lumps`; the colours run from their shadow to the edge on which the light falls. Nothing is below
// `base`.
void billows(canvas& c, const std::vector<clump>& lumps, spot light, const std::array<rgba, 4>& colours, double base = tall);
