#pragma once
// Overgrown tracks that lead across the woods from place to place: from the first hut to the way out, or from houses to the road.
// Where there are glades, they are paths that join these too. One only sees them. They depend on the map alone and are worked out
// once for a room.

#include "core/geometry.h"

#include <vector>

class map_generator;

struct step_of_track {
    point place;
    point ahead;        // one px long
    int number = 0;     // from the track's beginning, one every four px
    int to_an_end = 0;  // steps to the nearer end of the track

    point beside(double px) const { return place + point{-ahead.y, ahead.x} * px; }
};

const std::vector<step_of_track>& tracks_on(const map_generator& map);

// Where they ran before fences, wrecks and rubble lay in their way.
const std::vector<step_of_track>& former_tracks_on(const map_generator& map);
