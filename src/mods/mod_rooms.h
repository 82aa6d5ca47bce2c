#pragma once
// Rooms that a function of a mod fills. These functions act for the current mod, but scripts can't call them.

#include "core/value.h"

#include <string>

void RoomCreate(const std::string& name, const value& set_up = {});
void RoomGoto(const std::string& name);  // the empty room for mods starts and runs `set_up` once
