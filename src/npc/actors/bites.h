#pragma once
// A monster hurts whoever it touches. The pause between two bites is the victim's, so a pack bites no faster than one wolf.

#include <string_view>

class instance;
class npc;
class player;

// Rules of collision.
void monster_touches_player(instance& monster, instance& player);
void monster_touches_human(instance& monster, instance& human);

// Takes the hit points as they are, and names cause and killer for the screen at the raid's end.
void monster_hurts_player(const npc& self, const player& victim, double damage, std::string_view cause);
