#pragma once
// Everything that the player carries: one list of stacks in the database that inventory_target_db() names. It holds the very
// records that screens show and hands use, so a change to a stack is a change of the inventory.
//
// In play, items come and go only through these functions, the inventory's screen, the use of items, and trade. The functions
// may be called while a database is open.

#include "inventory/placements.h"
#include "items/loot.h"

#include <string_view>

class container;

// Stacks that were used up stay for a while with quantity 0: they take no room and count nowhere.
ref<array> inventory_get_items();

// Fills stacks of the same item first, then free cells. Units without room go through `inventory_set_aside`. If `where` names a
// slot that is free or holds the same item, that is filled before all others. `cooked` marks food that the player made. True
// when something was stored, or when `quantity` is 0.
bool inventory_add_item(item_id item, double quantity, double durability = 100, key where = {}, bool cooked = false);

// Puts down a stack for which the player has no room. On a raid it becomes a pile at his feet, which is returned. In the bunker
// it goes to the stash, because the floor is cleared while the player is away, and null is returned.
container* inventory_set_aside(const loot& stack);

enum class take_from { stored_order, slots_last };  // `slots_last` takes equipment and quick slots only when all else is gone

// Removes as many units as there are, up to `quantity`. Test the total first if it must be all or nothing.
void inventory_remove_item(item_id item, double quantity);  // never out of containers
// Takes units out of containers, too, and in the hub also out of the stash. True when all of `quantity` was removed.
bool inventory_and_stash_remove_item(item_id item, double quantity, take_from order = take_from::stored_order);
void inventory_clean_up_empty_items();
void inventory_forget_stack(const loot& stack);  // removes this stack, not an equal one

// Takes one unit out of a stack, wherever that lies, for the player to eat or throw. The unit becomes a stack of its own in
// the inventory, so it is saved and has its weight, but no screen shows it and no other units join it. With the placement
// `hands` it isn't counted either.
loot inventory_take_unit(const loot& stack);
void inventory_put_back_unit(const loot& unit, key where = {});  // as inventory_add_item

double inventory_get_total_of_item(item_id item);  // with what containers hold
double inventory_and_stash_get_total_of_item(item_id item);
double inventory_get_total_value();
bool inventory_item_exists(item_id item);
bool inventory_category_exists(std::string_view category);
loot inventory_find_loot(key where);                                        // the first there; none in an empty slot
int inventory_find_loot_index_in_position(const array& stacks, key where);  // -1 when there is none

// Attachments that fit there, one stack of each; its quantity counts the stacks that were found.
ref<array> inventory_and_stash_get_mod_array(item_id weapon, key position);

// Whether all of it could be added without anything landing on the ground.
bool inventory_check_for_space(item_id item, double quantity = 1);
// Does the same for one record {item, amount} or a list of them. Amounts are multiplied by
// `factor`, rounded up, and at least 1.
bool inventory_check_for_space_for_quest(const value& entries, double factor = 1);
