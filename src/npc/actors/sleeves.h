#pragma once
// Arms at work are pictures of their own, laid over the body: here they get the sleeves of its coat.

#include "engine/world/instance.h"

sprite_id with_sleeves_of(const instance& wearer, sprite_id arms);
