#pragma once
// What a player can do with a stack: the entries of its context menu. An action's name is also its label.

#include "items/loot.h"

#include <span>
#include <string_view>
#include <vector>

std::vector<std::string_view> loot_action_get_array(const loot& stack);
double loot_action_get_y_offset(const loot& stack, double row_height);  // lifts a menu at the pointer onto the screen
void loot_action_execute(const loot& stack, std::string_view action);   // an unknown action is fatal

void loot_action_container_collect(const loot& box);  // gathers its item from the open screen and the stash
// Puts a weapon's rounds back; false, and a message, when there is no room for them.
bool loot_action_unload_now(const loot& weapon, bool quiet = false);

// The places of attachments that the player can empty on a raid, too, and the action that empties each. The result is
// empty for other places and actions.
std::span<const key> moddable_pos_in_raid();
std::string_view get_detach_type_from_mod_pos(key position);
key get_mod_pos_from_detach_type(std::string_view action);
