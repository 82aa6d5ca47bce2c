#pragma once
// The mall lies in a park. Beds, urns and fountains of pale stone stand there in place of rocks and rubble.

class map_generator;

// Gives every such piece its picture, before scenery is put together. Their boxes stay the same.
void furnish_park(const map_generator& map);
