#pragma once
// Rain wets the ground, and afterwards it dries slowly. Each room keeps its own wetness, which only changes how things look.

void let_ground_soak_or_dry();  // once a frame

double wetness_of_ground();  // from 0 to 1; 0 when the player doesn't want to see rain
bool is_raining();
