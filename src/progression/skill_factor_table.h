#pragma once
// The effects of each skill and each module of the base on the skill factors.

#include "progression/hub_base.h"
#include "progression/skill_factors.h"
#include "progression/skills.h"

#include <array>
#include <optional>

using skill_factor_set = std::array<double, sk_k_count>;
using skill_level_set = std::array<double, legacy_skill_count>;

skill_factor_set default_skill_factors();  // 1 where the game multiplies, 0 where it adds
skill_factor_set skill_factors_from(const skill_level_set& levels);
// Adds the amounts of exactly this level, as each level's amounts include those of the levels below.
void add_module_factors(skill_factor_set& factors, base_component module, int level);
double nutritionist_factor(sk factor, double level);  // counts only while the player has eaten and drunk enough

std::string_view sk_na(sk factor);  // its label, for developers and in the placeholders of texts

// The amount that a skill or module adds to a factor, which is named by its label. For a skill, "stamina" is the fixed amount
// and "stamina/level" the one for each level.
std::optional<double> skill_figure(legacy_skill skill, std::string_view name);
std::optional<double> module_figure(base_component module, int level, std::string_view name);
