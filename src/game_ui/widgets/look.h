#pragma once
// The scale, fonts and colours that the game's widgets share.

#include "core/geometry.h"

constexpr double art_scale = 4;  // screen pixels for one sprite pixel
constexpr const char* game_font = "font_munro_32px";
constexpr const char* large_font = "font_munro_64px";
constexpr colour selected_colour = rgb(255, 252, 64);
