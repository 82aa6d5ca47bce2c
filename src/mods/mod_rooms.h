#pragma once
// Rooms that a mod's function fills. They act for the current mod, but scripts have no names for them.

#include "core/value.h"

#include <string>

void RoomCreate(const std::string& name, const value& set_up = {});
void RoomGoto(const std::string& name);  // the function runs once, when the empty room for mods starts
