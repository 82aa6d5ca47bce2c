#pragma once
// Helpers for API functions that take or create instances. When something is wrong, they raise an error in the calling script.

#include "engine/world/instance.h"

kind_id object_argument(arguments given, std::size_t index);
instance& context_instance(const value& self);

bool scripts_may_create(kind_id kind);  // false for the player and for instances that run the game

// Call this before a script creates an instance. It raises an error when scripts can't create this kind here, or when there are
// too many instances of it.
void allow_new_instance(kind_id kind);
