#pragma once
// The middle of the city's squares and lawns: a star of stones, a dry fountain, a bed of roses, a field of poppies. Each stretch
// of the city has one at most, where there is most room for it.

class map_generator;

enum class bedding { lawn, paving };

void draw_centrepieces(const map_generator& map, bedding below);
