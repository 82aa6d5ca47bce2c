#pragma once
// The eight daily quests of the networker, two for each of four factions. They are drawn anew every morning.

#include "items/item_id.h"

#include <vector>

// Draws today's quests unless the slot has them already. Quests that the player holds stay as they are.
void generate_dailies();

int daily_return_map();  // a random one of the maps that the story has opened, without the city and the power plant

// Everything that exists for daily quests alone. None of it can be sold, scrapped or dropped.
std::vector<item_id> daily_quest_things();
