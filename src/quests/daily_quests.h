#pragma once
// The networker's eight jobs, two for each of four factions, drawn anew every morning.

#include <vector>

// Unless the slot has today's. Those that the player holds stay as they are.
void generate_dailies();

std::vector<int> daily_open_maps();  // those that the story has opened, without the city and the power plant
int daily_return_map();              // one of them
