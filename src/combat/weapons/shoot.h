#pragma once
// One shot, the player's or an NPC's: sound, casing, flash, bullets, noise. Whether it may be fired, and what it costs in
// ammunition, recoil and wear, is the caller's business.

#include "engine/world/instance.h"
#include "items/item_id.h"

constexpr double weapon_drop = 5;  // px from its owner's origin down to the grip

// The scale at which a weapon's sprite is drawn in the hand: 0.4, and less for a long one of the game's own, which would be
// longer than its owner is tall.
double weapon_scale(item_id weapon);

// `shooter` is a player or an NPC. Damage and spread (degrees) are those of the whole shot, before the ammunition's modifiers.
void shoot(instance& shooter, double direction, double damage, double spread);
void spawn_shell(instance& shooter);  // ejects one casing

// Where the barrel of `weapon` ends when `holder` points it in that direction.
point muzzle_point(const instance& holder, item_id weapon, double direction);

class muzzle_fire : public instance {
public:
    void on_create() override;
    void on_timer(int) override;
};
