#pragma once

#include "engine/kinds.h"

// Every kind of the game, after the sprites were loaded.
void register_kinds();

// What a container, a person, a door or a placeholder is made from; see kind_lists.h. Empty when there is nothing of the sort.
std::string_view record_of(kind_id kind);
