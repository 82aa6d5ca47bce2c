#pragma once

class map_generator;

// What lies over roads, rails and car parks: rain, ash, plants, and what has been lost there.
void draw_cover_of_ways(const map_generator& map);
