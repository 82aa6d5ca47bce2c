#pragma once
// Instances as the scripts of mods see them: their fields by name, and `with`.

#include "engine/world/kinds.h"
#include "script/environment.h"

script_host& mods_script_host();

kind_id mods_kind_of(const value& object);  // an object, or the number of one; else none

// False for the game's services. Scripts can't create or destroy those, and they have no fields for them.
bool mods_may_touch(kind_id kind);
