#pragma once
// The small moves that the states of monsters and animals are made of.

#include "npc/actors/npc.h"

#include <string_view>

inline constinit kind_ref brown_wolf{"enemy_wolf_brown"}, common_ghoul{"enemy_ghoul"}, devourer{"enemy_big"};

point jittered(point place, int across, int down);  // by whole pixels, up to so many to either side
inline point jittered(point place, int reach) { return jittered(place, reach, reach); }

void halt(npc& self);                                       // ends its path, and sets its speed to 0
void roam(npc& self);                                       // one frame of wandering, off any path
void head_for(npc& self, point goal);                       // the next enemy_path searches the way at once
void follow_goal(npc& self);                                // enemy_path, unless there is no goal yet
void steer_to_goal(npc& self);                              // one step at a run, around what stands in the way
void lunge(npc& self, const instance& prey, double speed);  // sets `dir_attack`, and the speed for `collision`
void spend_attack(npc& self, double recovery);              // allows no other attack for so many frames

// Chooses the goal of a monster that moves by steer_to_goal(). With the chances in its definition this becomes the place of the
// prey, or a point up to `spread` px from it.
void stalk(npc& self, const instance& prey, int spread);

bool is_at_goal(const npc& self, double reach);  // on both axes
bool shows_last_frames(const npc& self, int frames = 1);

// Returns one of the sounds whose names are the stem and a number from 1 to `variants`. With 0 the stem is the whole name.
asset_id any_sound(std::string_view stem, int variants = 0);
void cry(const npc& self, asset_id sound, double priority);     // heard nearby
void bellow(const npc& self, asset_id sound, double priority);  // heard as far as a shot
