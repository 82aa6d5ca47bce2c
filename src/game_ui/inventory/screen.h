#pragma once
// The screen that shows the inventory beside the ground, a container, a stash page or a trader. It is the layer "inventory
// layer". The player's actions open the layer and then fill it with these functions. Its elements hold the stored stacks
// themselves, and every move is written back at once, so the stored lists are right whenever the game is saved or ends.

#include "items/loot.h"

class container;
class uiClassRoot;

inline const key inventory_layer("inventory layer");
uiClassRoot* ui_inventory_root();  // null while no such screen is open

// Shows the player's stacks. Without `show_equipment`, the stacks in equipment slots are hidden, and stay as they are.
void ui_player_inventory_populate(bool show_equipment);
void ui_chest_populate(container& opened);
void ui_stash_populate(int page);  // first writes back the page that was shown before

bool ui_stash_is_open();
bool ui_stash_unlocked(int page);
void ui_stash_close();
void ui_chest_close();  // stacks on the ground become a pile at the player's feet

// Writes both sides back, removes the layer and its menus, and lets the player move. It can be called at any time.
void ui_inventory_close_all();
void ui_pda_close();  // writes an open inventory back and removes all layers: for a death, a raid's result or the last scene

// Call this after a stack has moved or changed on the screen. It updates the stored lists of both sides and the weight.
void ui_inventory_changed();
void ui_inventory_check_weight();  // updates the carried weight and its limit
