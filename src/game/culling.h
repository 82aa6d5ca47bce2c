#pragma once
// Only what is near the player lives.

class controller;

void cull_raid(const controller& room);
void cull_hub(const controller& room);             // walls and lights alone
