#pragma once
// Reads and changes what lies in a player's equipment slots. The slots hold the inventory's
// own stacks, so a change is part of the next save.
//
//     player_loadout_get_ammo(who, who.weapon_slot_now)
//     player_loadout_set_durability(placement::armor, 40);

#include "items/loot.h"

#include <vector>

class player;

// Names a slot by its code (1 and 2 the weapons, 4 to 9 the quick slots, 10 backpack, 11 armour, 12 headset) or by its
// placement. Any other code is fatal. Any other placement means a slot that is always empty.
struct loadout_slot {
    loadout_slot(int code);
    loadout_slot(key placement);
    loadout_slot(const char* placement) : loadout_slot(key(placement)) {}
    key placement() const;

    int code = 0;
};
constexpr int first_quick_slot_code = 4, quick_slot_count = 6;

// No stack for an empty slot; the getters of `loot` then give their defaults.
loot player_loadout_get_loot(const player& who, loadout_slot slot);
item_id player_loadout_get_item(const player& who, loadout_slot slot);
bool player_loadout_exists(const player& who, loadout_slot slot);
item_id player_loadout_get_ammo_item(const player& who, loadout_slot slot);  // "no_item" without one
double player_loadout_get_ammo(const player& who, loadout_slot slot);
double player_loadout_get_durability(const player& who, loadout_slot slot);  // 100 for an empty slot
key player_loadout_get_fire_mode(const player& who, loadout_slot slot);      // empty without one
bool player_loadout_get_jammed(const player& who, loadout_slot slot);
int player_loadout_get_magazine_size(const player& who, loadout_slot slot);
ref<record> player_loadout_get_mod_container(const player& who, loadout_slot slot);
item_id player_loadout_get_mod(const player& who, loadout_slot slot, key position);

// These change the local player's slots and do nothing for an empty one. The first three are fatal when the item is no weapon.
void player_loadout_set_ammo_item(loadout_slot slot, item_id ammo);
void player_loadout_set_ammo(loadout_slot slot, double rounds);
void player_loadout_set_fire_mode(loadout_slot slot, key mode);
void player_loadout_set_durability(loadout_slot slot, double durability);  // kept within 0 and 100
void player_loadout_set_jammed(loadout_slot slot, bool jammed);

void player_loadout_update();  // fills the local player's slots afresh

// Changes the weapon in hand over to that ammunition, when the player has some.
void player_loadout_set_ammo_and_start(item_id ammo);
