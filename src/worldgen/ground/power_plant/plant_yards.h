#pragma once

class map_generator;

// Large figures that tell what the power plant's yards were for.
void draw_plant_yards(const map_generator& map);
