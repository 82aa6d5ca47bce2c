/*
 * Works out how armour meets a bullet: the chance that it gets through, the factor for durability
 * loss, and the absorbing, healing and flash of the Horizon armours.
 */
#include "combat/bullets/armor.h"

#include "environment/effects/particle_registry.h"
#include "foundation/helpers.h"
#include "items/item_getters.h"

namespace {

const item_id horizon("armor_horizon"), horizon_boss("armor_horizon_boss");

}

double armor_pass_chance(double penetration, double armor_class, double durability)
{
    constexpr double wear_when_outclassed = 0.15;
    if (durability <= 0)
        return 1;
    const double lead = penetration - 10 * armor_class;
    // This is 0 at full durability and 2 at 10. Penetration 20 against class 4 at durability 50
    // gives 0.9 - 1 + 0.6, so about 0.5.
    const double wear = -2 * std::log10(durability / 100);
    return std::clamp(0.9 + lead / 20 + wear * (lead > 0 ? wear_when_outclassed : 1), 0.0, 1.0);
}

double armor_wear_factor(item_id armor) { return (item_armor_get_dur_damage(armor) + 100) / 100; }

bool horizon_armor_absorb_bullet(item_id armor)
{
    constexpr double percent = 15;
    return (armor == horizon || armor == horizon_boss) && chance(percent);
}

double horizon_armor_healing(item_id armor, double damage) { return armor == horizon_boss ? damage / 4 : 0; }

void horizon_armor_absorbed(point wearer) { create_particle(particle_slot::absorb_flash, wearer - point{0, 6}); }
