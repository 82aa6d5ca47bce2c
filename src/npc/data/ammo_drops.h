#pragma once

#include "items/item_id.h"
#include "npc/data/npc_fields.h"

// Returns the cartridge that this NPC fires, and leaves with its body, instead of the weapon's usual one. The higher its
// `ammo_value`, the better the cartridge.
item_id npc_get_ammo_drop(item_id ammo_item, npc_key id);
