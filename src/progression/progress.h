#pragma once
// What the player has become, as the slot remembers it.

#include "core/value.h"

#include <string_view>
#include <vector>

// Each base skill is followed by its specialisations. Saves know them by number.
// clang-format off
enum class legacy_skill : int {
    fitness, jogger, mule, sprinter,
    style, loot_goblin, stealth, scout,
    shooting, gun_operator, fast_hands, sniper,
    charisma, charm, storage, workaholic,
    medicine, field_medic, pharmacist,
    cooking, chef, nutritionist,
    gunsmith, modder, gear_lover,
    count
};
enum class base_module : int {
    none = -1,
    med_station = 1, storage, bed, kitchen, recycling, gym, shooting_range, forge, scavenger, garden, ammo, workshop
};
// clang-format on

double skill_level(legacy_skill skill);  // -1 for a specialisation that was not chosen
void skills_clamp_levels();              // to their maxima
int base_module_get_level(base_module module);

struct numbered_level {
    int id;
    double level;
};                                           // skills rise by fractions
std::vector<numbered_level> skill_levels();  // in the order of the table
std::vector<numbered_level> base_module_levels();

struct base_slot {
    int id;
    int module;
    int occupied;
};  // module -1: free
std::vector<base_slot> base_slots();

// From the slot, in this order.
void lista_skill();
void lista_skill_2();
void skills_load();
void lista_base();

void skills_reset();  // the base skills at 0, nothing else learnt
void base_reset();    // nothing built but the first storage

// Gun skills, masteries and perks.
void load_player_skills();  // with each new player
void skill_hunter_grant(std::string_view perk);
void save_player_skills();
void skills_update_masteries();  // after a raid's kills were counted
