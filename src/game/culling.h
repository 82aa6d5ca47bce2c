#pragma once
// Culling: instances that are far from the player are put to sleep.

#include "core/geometry.h"

class controller;

rectangle active_area_around(point centre);  // half a view beyond the view on every side

// Ends or suspends what can't simply stop when the instances outside fall asleep.
void before_cull(const rectangle& active_area);

void wake_singletons();  // they run as long as the program does, paused or not
void wake_room_parts();  // instances that a room needs wherever they are, such as the camera

void cull_raid(const controller& room);
void cull_hub(const controller& room);  // only walls and lights fall asleep there
