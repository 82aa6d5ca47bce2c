#pragma once

#include "core/value.h"

#include <initializer_list>
#include <string_view>

// Calls every enabled mod's handler for the event, in load order. A handler that fails never stops the caller.
void mods_perform_event(std::string_view name, std::initializer_list<value> arguments = {});
