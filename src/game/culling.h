#pragma once
// Only what is near the player lives.

#include "core/geometry.h"

class controller;

rectangle active_area_around(point centre);  // half a view beyond the view on every side

void before_cull(const rectangle& active_area);  // ends or suspends what must not simply fall asleep outside

void wake_singletons();  // they run as long as the program does, paused or not
void wake_room_parts();  // what each room has one of and needs wherever it stands

void cull_raid(const controller& room);
void cull_hub(const controller& room);  // walls and lights alone
