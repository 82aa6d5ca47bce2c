#pragma once
// The fields of instances as scripts read and write them. A field of a mod's own takes anything. One that the game works with
// refuses, with a report, what would stop the game or spoil a save later on.

#include "engine/world/instance.h"

value mods_get_field(const instance& of, key name);
void mods_set_field(instance& of, key name, const value& content);
bool mods_field_is_read_only(key name);  // for scripts, even where the game itself can set it
