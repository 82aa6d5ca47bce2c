#pragma once
// Everything that the player carries: one list of stacks in the database that inventory_target_db() names. It holds the very
// records that screens show and hands use, so a change to a stack is a change of the inventory.
//
// Nothing appears or vanishes but by these functions, item use and trade. They may be called while a database is open.

#include "inventory/placements.h"
#include "items/loot.h"

#include <string_view>

class container;

// Stacks that were used up stay for a while with quantity 0: they take no room and count nowhere.
ref<array> inventory_get_items();

// Fills stacks of the same item first, then free cells; what finds no room is set aside. With a slot's name it goes
// there when the slot is free or holds the same. True when something was stored, or nothing asked for.
// `cooked` marks it as made by the player.
bool inventory_add_item(item_id item, double quantity, double durability = 100, key where = {}, bool cooked = false);

// What is the player's and finds no room on him: a pile at his feet. The bunker's floor is swept while he is away, so there it
// goes to the stash, and no pile is given.
container* inventory_set_aside(const loot& stack);

enum class take_from { stored_order, slots_last };  // the second spares what is worn or in a quick slot as long as it can

// Takes what there is. For all or nothing, ask for the total first.
void inventory_remove_item(item_id item, double quantity);  // never out of containers
// The stash only in the hub; true when all went.
bool inventory_and_stash_remove_item(item_id item, double quantity, take_from order = take_from::stored_order);
void inventory_clean_up_empty_items();
void inventory_forget_stack(const loot& stack);  // this very one

// Takes one unit out of a stack, wherever that lies, before anything else can happen to the stack. The unit is carried and saved
// like everything else, but lies in no box and joins nothing; `placement::hands` also keeps it from being counted.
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
// For one record {item, amount} or a list of them; amounts are multiplied and rounded up, and at least 1.
bool inventory_check_for_space_for_quest(const value& entries, double factor = 1);
