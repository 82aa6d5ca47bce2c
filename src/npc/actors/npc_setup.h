#pragma once
// From a definition to a living NPC.

#include "npc/actors/npc.h"

#include <functional>

// Name, faction, clothes, hit points, first state, sprites and aim. A mod's `npc_override` wins over the id.
void npc_setup(npc& self, npc_key id);

// Runs what changes the language, after which people go by their definitions' names in the new one. Generated names stay.
void npc_translate_names_over(const std::function<void()>& change_language);

// Afterwards, for the armed. A weapon with attachments seeds the game's random source anew, with the NPC's `weapon_seed`.
void npc_setup_weapon(npc& self);

// A person of any definition, with weapon, as an instance of "mod_npc".
npc& npc_create_by_id(npc_key id, point place);

item_id npc_set_backpack(npc_key id);  // "no_item" when chance gives none

// The definition's sprite, or that of the armour where it says "{use_armor}".
sprite_id npc_set_sprite_idle(npc_key id, item_id armor);
sprite_id npc_set_sprite_move(npc_key id, item_id armor);
sprite_id npc_set_sprite_dead(npc_key id, item_id armor);
