#pragma once
// What lies over the room while one plays, in the hub and on raids. The controller calls these; without a local player they do
// nothing.

void raid_hud_step();  // in the end step: what moves by itself
void raid_hud_draw_room();
void raid_hud_draw_under_screens();
void raid_hud_draw_over_screens();
