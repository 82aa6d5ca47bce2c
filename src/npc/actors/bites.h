#pragma once
// A monster bites the people that it touches. After a bite the victim is safe from all monsters for half a second, so a pack
// bites no faster than one wolf.

#include <string_view>

class instance;
class npc;
class player;

// The collision rules of folder.cpp.
void monster_touches_player(instance& monster, instance& player);
void monster_touches_human(instance& monster, instance& human);

// Takes `damage` from the player's hit points, whatever his armour, and notes cause and killer for the result screen.
void monster_hurts_player(const npc& self, const player& victim, double damage, std::string_view cause);
