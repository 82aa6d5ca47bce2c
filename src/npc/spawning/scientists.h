#pragma once

#include "core/geometry.h"

void create_scientist_near_anomaly(point field, int radius);  // three of them, just outside so many cells
