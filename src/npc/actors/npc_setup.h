#pragma once
// Makes NPCs from their definitions.

#include "npc/actors/npc.h"

#include <functional>

// Gives the NPC the name, faction, clothes, hit points, first state, sprites and aim of a definition. If a mod has set the
// NPC's `npc_override`, that definition is taken instead.
void npc_setup(npc& self, npc_key id);

// Calls `change_language`, and then puts the names of all NPCs into the new language. Random names stay, in the new spelling.
void npc_translate_names_over(const std::function<void()>& change_language);

// Gives a person the weapon of its definition; to be called after npc_setup(). If the weapon's attachments are drawn, the
// game's random source is seeded anew with the NPC's `weapon_seed`.
void npc_setup_weapon(npc& self);

// Creates a person from any definition, with its weapon, as an instance of the kind "mod_npc".
npc& npc_create_by_id(npc_key id, point place);

item_id npc_set_backpack(npc_key id);  // draws whether the NPC has its backpack; "no_item" if not

// Return the definition's sprite, or that of the armour where the definition says "{use_armor}".
sprite_id npc_set_sprite_idle(npc_key id, item_id armor);
sprite_id npc_set_sprite_move(npc_key id, item_id armor);
sprite_id npc_set_sprite_dead(npc_key id, item_id armor);
