#pragma once
// Computes the textures of the particle shapes.

#include "engine/effects/particles.h"

constexpr int particle_shape_size = 64;

// One page holds all of them, also at a half, a quarter and an eighth of their size, so that small particles
// stay smooth when they move.
texture_id particle_shapes_page();
rectangle particle_shape_place(particle_shape shape, double drawn_size);  // in texture coordinates
