#pragma once
// The slot's statistics, by the names of the game data's "stats".

#include "core/value.h"

#include <string_view>

ref<record> statistics();               // the live record
void stat_reset_all_values();           // to 0
void stat_import(const value& stored);  // from a slot; unknown names and what is no number are left out
void save_stat();                       // into the slot; always counts as a change

// A name that the game data doesn't define is fatal.
void stat_increment(std::string_view id);
void stat_add_value(std::string_view id, double amount);  // times the difficulty's "pro_exp_multiplier"
void stat_set_value(std::string_view id, double amount);
void stat_max_value(std::string_view id, double amount);  // raises it to the amount, but never lowers it
double stat_get_value(std::string_view id);               // four of them are worked out from others
std::string stat_get_name(std::string_view id);           // in the player's language
int stat_count();
value stat_get_id(int index);  // undefined for an index outside
