#pragma once
// Records what NPCs may notice about a player: footsteps, and being blinded by a flash.

#include "engine/world/instance.h"

class hud_effect_flash;
class player;

namespace ai {

struct footstep {
    handle<> target;
    point place;
    bool running = false;
    int frame = 0, serial = 0;
};

}

// Records a footstep. False when the player makes no sound: in the hub, standing, dead
// or out of the world, or for the second time in a frame.
bool ai_hearing_emit(const player& walker, bool running);
const ai::footstep* ai_hearing_last_footstep(handle<> walker);  // null when none is among the room's last sixteen

// Notes which flash blinds the player. Of several it is the one that lasts longest.
void ai_perception_bind_player_flash(player& victim, hud_effect_flash& effect);
double ai_perception_blind_seconds(const player& victim);
