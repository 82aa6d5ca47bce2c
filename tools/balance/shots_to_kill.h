#pragma once
// Measures by firing real bullets. Needs a running `scene` with open ground to the right of the player.

#include "items/item_id.h"

#include <optional>

// On average, for a player who stands still and aims each shot at the centre of somebody with 100 health, in the armour that the
// shooting range has for that class. None when 150 shots don't do it.
std::optional<double> shots_to_kill(item_id weapon, int armor_class, double range);
