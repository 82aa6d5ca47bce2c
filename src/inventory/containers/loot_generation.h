#pragma once
// Fills a container for the first time: with items drawn by rarity, the equipment of the dead, and
// the special items of its type.

#include "core/value.h"

class container;

// Returns the stacks, laid out on the container's grid, and empties `extra_items`. Spoilt stacks stay
// in the list with the quantity 0.
ref<array> container_generate_contents(container& chest);

// Each stack from `first` on is emptied with this chance.
void loot_array_decay(const array& stacks, double percent, std::size_t first = 0);
