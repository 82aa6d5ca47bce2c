#pragma once
// Reads and writes the fields of instances for scripts of mods. Fields that a mod has added take any value. For the game's own
// fields, values that could stop the game or spoil a save are refused and reported.

#include "engine/world/instance.h"

value mods_get_field(const instance& of, key name);
void mods_set_field(instance& of, key name, const value& content);
bool mods_field_is_read_only(key name);  // true for fields that only the game may change
