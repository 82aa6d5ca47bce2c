#pragma once
// Gives the scripts of mods access to instances: their fields by name, and the statement `with`.

#include "engine/world/kinds.h"
#include "script/environment.h"

script_host& mods_script_host();

kind_id mods_kind_of(const value& object);  // takes an object or its number; none for other values

// False for instances that serve the program, such as the cursor or `mods`. Scripts can't create, destroy, read or change them.
bool mods_may_touch(kind_id kind);
