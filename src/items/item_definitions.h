#pragma once
// What the game data says about an item.

#include "engine/sprites.h"

#include <string_view>

bool item_exists_in_db(std::string_view id);
sprite_id item_get_sprite_inv(std::string_view id);        // its picture in the inventory
