#pragma once

class instance;
class sound_emitter;

// The numbers that NPC definitions use for `footstep_sound`. Every other number is silent too.
enum class footstep_type : int { silent = 0, ground = 1, dog = 2, big = 5, large_monster = 6 };

// Plays one footstep on the walker's emitter. In the hub the sound depends on the floor only. A player's equipment
// rattles as well.
void choose_footstep_sound(const instance& walker, footstep_type type, const sound_emitter& emitter_walk);
