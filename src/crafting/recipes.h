#pragma once
// Everything that the workbench can make.

#include "items/item_id.h"
#include "progression/hub_base.h"
#include "progression/skills.h"

#include <optional>
#include <span>
#include <vector>

// The tab that lists a recipe. Mods know the tabs by number. `repair_gear` and `mod_weapons` list the
// player's gear instead of recipes.
enum class crafting_type {
    medication,
    ammunition,
    food,
    repair_kit,
    repair_gear,
    mod_weapons,
    modules_tier_1,
    modules_tier_2,
    modules_tier_3,
    container,
    extras
};

struct crafting_material {
    item_id item;
    double amount = 0;
};

struct required_module {
    base_component kind = base_component::none;
    int level = 0;
};

struct crafting_requirements {
    std::vector<crafting_material> materials;  // all are used up, tools too; each amount is above 0
    required_module module = {};
    std::optional<legacy_skill> skill = {};  // only shown, never tested
    int skill_level = 0;
};

struct crafting_recipe {
    item_id output;
    double amount = 1;
    crafting_type type = crafting_type::extras;
    crafting_requirements needs;
};

void lista_craft();  // builds the table from the built-in recipes, those learnt from quests and those of mods
std::span<const crafting_recipe> crafting_recipes();

// A record {crafting_type, required_module, required_module_level, required_items: [[id, amount], ...], output_item: [id,
// amount]}. It is checked, and enters the table, at the next `lista_craft`.
void crafting_add_mod_recipe(const std::string& mod_name, const value& recipe);
void crafting_forget_mod_recipes();
