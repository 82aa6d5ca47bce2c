#pragma once
// Instances and objects as arguments, and the making of instances for a script. Each raises an error in the script that calls.

#include "engine/world/instance.h"

kind_id object_argument(arguments given, std::size_t index);
instance& context_instance(const value& self);

bool scripts_may_create(kind_id kind);  // not the player, and nothing that runs the game

// Before a script creates an instance: the kind must be one that can stand here, and there must be room for one more.
void allow_new_instance(kind_id kind);
