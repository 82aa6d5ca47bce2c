#pragma once
// The text of all shaders. shaders.cpp adds the parts that they share.

#include <initializer_list>
#include <span>
#include <vector>

struct shader_uniform {
    const char* name;
    int count;                   // numbers in it; more than 4 make an array of floats
    std::vector<float> resting;  // the values at rest; 0 for those that are left out
};

struct shader_program {
    const char* name;
    std::vector<shader_uniform> uniforms;
    const char* vertex;                     // changes `place` (room position and depth); may be null
    const char* fragment;                   // gives `picture` another colour, premultiplied like all colours
    double contour = 0;                     // texels drawn around the sprite, or
    const char* contour_uniform = nullptr;  // the uniform that says how many
};

std::span<const shader_program> shader_programs();
