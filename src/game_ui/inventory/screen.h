#pragma once
// The inventory beside the ground, a container, a stash page or a trader: the layer "inventory layer". The player's actions open
// the layer and then fill it with these functions. Its elements hold the stored stacks themselves, and every move is
// written back at once, so the stored lists are right at whatever moment the game is saved or ends.

#include "items/loot.h"

class container;
class uiClassRoot;

inline const key inventory_layer("inventory layer");
uiClassRoot* ui_inventory_root();  // null while no such screen is open

// Without the equipment, what lies in slots is hidden, and written back unchanged.
void ui_player_inventory_populate(bool show_equipment);
void ui_chest_populate(container& opened);
void ui_stash_populate(int page);  // writes back the page shown before

bool ui_stash_is_open();
bool ui_stash_unlocked(int page);
void ui_stash_close();
void ui_chest_close();  // what is left on the ground becomes a pile at the player's feet

// Writes both sides back, takes the layer and its menus away and lets the player move. May be called at any time.
void ui_inventory_close_all();
void ui_pda_close();  // the raid is over: writes an open inventory back and clears every layer

// After a stack has moved or changed on the screen: brings the stored lists of both sides and the weight up to date.
void ui_inventory_changed();
void ui_inventory_check_weight();  // the player's weight and its limit, as the open screen has them
