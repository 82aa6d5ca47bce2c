#pragma once

class instance;
class sound_emitter;

// As NPC definitions number them. Every other number is silent too.
enum class footstep_type : int { silent = 0, ground = 1, dog = 2, big = 5, large_monster = 6 };

// Plays one footstep on the walker's emitter. In the hub everybody sounds like the floor. A player's bags rattle.
void choose_footstep_sound(const instance& walker, footstep_type type, const sound_emitter& emitter_walk);
