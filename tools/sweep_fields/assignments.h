#pragma once

#include "engine/world/instance.h"

#include <string>
#include <vector>

std::vector<std::string> own_fields_of(kind_id object);  // those that its class lists, sorted

// Pieces of script such as ".`hp` = 0 / 0": each field of the object, the built-in ones too, with each wrong or absurd value.
std::vector<std::string> assignments_for(kind_id object);
