#pragma once
// Arms that eat, treat or throw are sprites of their own, which are drawn over the body. This returns the one among them whose
// sleeves match the body's coat.

#include "engine/world/instance.h"

sprite_id with_sleeves_of(const instance& wearer, sprite_id arms);
