#pragma once
// The player's account at the store, as the workshop needs it.

#include "core/value.h"

#include <string>

std::string steam_get_name_safe();  // the name that others see

// {value, error}: true and "" when something can be sent to the workshop, else a negative number and the reason.
ref<record> steam_ok();
