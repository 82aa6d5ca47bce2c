#pragma once

#include "core/geometry.h"

void create_spark(point from, double length, double direction);  // a jagged line of sparks that lights its surroundings
void create_lightning(point from, point to);                     // the same with one light, where it strikes
