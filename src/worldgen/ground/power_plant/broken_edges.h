#pragma once

class map_generator;

// Nothing that was laid at the power plant ends along a ruler. Slabs and asphalt have broken into plates along their edges. Some
// are gone, so that the land shows, others lie before the edge.
void draw_broken_edges(const map_generator& map);
