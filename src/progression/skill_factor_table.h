#pragma once
// What each skill and each module of the base does to the skill factors.

#include "progression/hub_base.h"
#include "progression/skill_factors.h"
#include "progression/skills.h"

#include <array>
#include <optional>

using skill_factor_set = std::array<double, sk_k_count>;
using skill_level_set = std::array<double, legacy_skill_count>;

skill_factor_set default_skill_factors();  // 1 where the game multiplies, 0 where it adds
skill_factor_set skill_factors_from(const skill_level_set& levels);
void add_module_factors(skill_factor_set& factors, base_component module, int level);  // a level holds nothing of those below it
double nutritionist_factor(sk factor, double level);  // it holds only while the player is fed and watered

std::string_view sk_na(sk factor);  // its label, for developers and in the placeholders of texts

// What a term adds, by the label of its factor. For a skill, "stamina" is the gain at first and "stamina/level" that of each
// level.
std::optional<double> skill_figure(legacy_skill skill, std::string_view name);
std::optional<double> module_figure(base_component module, int level, std::string_view name);
