#pragma once
// The skills that grow by books: seven base skills, each with its specialisations.
// A level may have a fraction, which only some effects count.

#include "core/value.h"

#include <optional>
#include <string>

// Each base skill is followed by its specialisations. Saves, screens and mods know them by number.
// clang-format off
enum class legacy_skill : int {
    fitness, jogger, mule, sprinter,
    style, loot_goblin, stealth, scout,
    shooting, gun_operator, fast_hands, sniper,
    charisma, charm, storage, workaholic,
    medicine, field_medic, pharmacist,
    cooking, chef, nutritionist,
    gunsmith, modder, gear_lover,
};
// clang-format on
constexpr int legacy_skill_count = 25;
constexpr double skill_not_chosen = -1;  // the level of a specialisation before it is chosen

void skills_reset();         // the base skills at 0, no specialisation
void skills_load();          // from the slot
void skills_write();         // into the open database
void skills_clamp_levels();  // to their maxima, every frame

// A number passes through, a name is looked up. None for a name or number that the table doesn't have.
std::optional<legacy_skill> skill_get_index(const value& name);

// These are English texts, which are also keys of the language tables.
std::string skill_get_name(legacy_skill skill);
std::string skill_get_description_a(legacy_skill skill);  // what it is about
std::string skill_get_description_b(legacy_skill skill);  // its numbers

double skill_get_level(legacy_skill skill);
int skill_get_max_level(legacy_skill skill);
void skill_set_level(legacy_skill skill, double level);  // without telling the player

int skill_get_specialization_count(legacy_skill skill);  // 0 for a specialisation
std::optional<legacy_skill> skill_get_specialization_skill(legacy_skill base, int number);
legacy_skill skill_get_specialization(legacy_skill base);  // the chosen one, else the skill itself
bool skill_is_specialized(legacy_skill base);
bool skill_can_specialize(legacy_skill base);  // at its highest level, and none of its specialisations is chosen
void skill_specialize(legacy_skill chosen);    // where its base skill allows it; saves

// The levels that a book's `amount` gives for that skill. For four of the skills the difficulty changes it.
double skill_gain(legacy_skill base, double amount);
// Raises its chosen specialisation instead, if there is one; false when nothing rose.
bool level_up_skill(legacy_skill base, double amount);
bool respec_skill(legacy_skill base);  // false for a base skill without a chosen specialisation
