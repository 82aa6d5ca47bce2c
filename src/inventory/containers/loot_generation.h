#pragma once
// What a container holds when it is first filled: items drawn by rarity, what the dead had on them, and the type's special items.

#include "core/value.h"

class container;

// Laid out on the container's grid. Empties `extra_items`. Spoilt stacks stay in the list with the quantity 0.
ref<array> container_generate_contents(container& chest);

// Each stack from `first` on is emptied with this chance.
void loot_array_decay(const array& stacks, double percent, std::size_t first = 0);
