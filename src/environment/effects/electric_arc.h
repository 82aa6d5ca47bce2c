#pragma once

#include "core/geometry.h"

void create_spark(point from, double length, double direction);  // a jagged line of sparks that lights its surroundings
