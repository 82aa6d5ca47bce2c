#pragma once
// The HUD, which lies over the room during play, in the hub as well as on raids. The controller calls these functions. They do
// nothing without a local player.

void raid_hud_step();  // called in the end step; moves the parts that move by themselves
void raid_hud_draw_room();
void raid_hud_draw_under_screens();
void raid_hud_draw_over_screens();
