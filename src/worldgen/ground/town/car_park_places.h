#pragma once

class map_generator;

// What one remembers of the mall's car parks: meadows that have burst the tar, and signs that people have painted on it.
void draw_car_park_places(const map_generator& map);
