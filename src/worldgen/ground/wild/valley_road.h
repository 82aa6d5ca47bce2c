#pragma once
// What makes the road through the prologue's valley a string of small places: a brook that crosses it, things that were left
// beside it, and flowers that lead along it.

class map_generator;

void draw_valley_road(const map_generator& map);
