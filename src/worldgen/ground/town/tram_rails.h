#pragma once

class map_generator;

// The tram's rails where they cross a street of the city.
void draw_rails_on_streets(const map_generator& map);
