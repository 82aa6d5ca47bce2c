#pragma once
// A weapon together with its attachments. Results are cached for each set of attachments until something changes, so calling
// these for every shot is cheap.

#include "engine/graphics/draw.h"
#include "items/item_id.h"

struct class_weapon_stats {
    double recoil = 0, ergo = 0, acc = 0, damage = 0;
    double reload_speed = 0;  // frames that the attachments add to the reload time
    double reload_time = 0;   // frames, including those of the attachments
};

// Without `mods` the weapon counts as bare.
class_weapon_stats item_weapon_get_modded_stats(item_id weapon, const ref<record>& mods);
int item_weapon_get_modded_magazine_size(item_id weapon, const ref<record>& mods);
bool item_weapon_get_modded_silenced(item_id weapon, const ref<record>& mods);
bool item_weapon_can_fire(item_id weapon, const ref<record>& mods);               // false while a part that it needs is missing
point item_weapon_get_modded_brake_pos(item_id weapon, const ref<record>& mods);  // where the muzzle device sits, in px
double item_weapon_get_modded_overhang(item_id weapon, const ref<record>& mods);  // px of attachments beyond its own barrel

// Draws the weapon's body and its attachments over it, unrotated.
void item_weapon_draw_modded(
    item_id weapon, const ref<record>& mods, double x = 0, double y = 0, double scale = 1, colour tint = white, double alpha = 1);
// Returns a number for the weapon's look. It stays the same for the same weapon and attachments until an item changes.
std::uint64_t item_weapon_look(item_id weapon, const ref<record>& mods);
