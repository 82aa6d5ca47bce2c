#pragma once
// The mall lies in a park. Where one has sat there, benches, urns and fountains of pale stone stand in place of rocks and rubble.

class instance;
class map_generator;

// Gives every such piece its picture, before scenery is put together. Their boxes stay the same.
void furnish_park(const map_generator& map);
