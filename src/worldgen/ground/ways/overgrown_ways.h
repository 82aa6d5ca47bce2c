#pragma once
// Roads and railways through the wild: the green on them, brooks, words, broken plates and the light of the sun.

class map_generator;

void draw_overgrown_ways(const map_generator& map);
