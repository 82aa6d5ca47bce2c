#pragma once
// The bunker and its yard, as content/rooms/hub.txt describes them.

#include "engine/world/rooms.h"

room_plan hub_room_plan();
