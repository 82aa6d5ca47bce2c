#include "game/location.h"

#include "engine/rooms.h"

bool is_in_hub() { return current_room_name() == hub_room; }
