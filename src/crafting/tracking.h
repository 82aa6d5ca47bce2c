#pragma once
// The items that the player is looking for: a quest in the log asks for them, or a recipe that he tracks needs them.
// Each reason is an entry {track_type, item_req, item_req_n}, with the `questid` of a quest or the `item_get` of a recipe.

#include "items/item_id.h"

void item_tracking_reset();  // called whenever the quests in the log change
void load_tracked_craft();   // called whenever the recipes change

// Whether the player tracks the recipe that makes `output`. The slot keeps it.
bool item_get_tracking_materials(item_id output);
void item_set_tracking_materials(item_id output, bool tracked);

bool item_is_tracked(item_id item);
value item_is_tracked_material(item_id item);     // its entries, or false
ref<array> item_tracked_get_array(item_id item);  // those of quests first
int item_tracked_get_array_length(item_id item);

value item_tracked_get_track_type(item_id item, int entry);
value item_tracked_get_track_req_amount(item_id item, int entry);
value item_tracked_get_track_quest_id(item_id item, int entry);
value item_tracked_get_track_craft_item(item_id item, int entry);
