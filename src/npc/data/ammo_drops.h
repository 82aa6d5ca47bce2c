#pragma once

#include "items/item_id.h"
#include "npc/data/npc_fields.h"

// The cartridge that this NPC fires and drops in place of a weapon's usual one: better people have better ones.
item_id npc_get_ammo_drop(item_id ammo_item, npc_key id);
