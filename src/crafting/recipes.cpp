/*
 * Keeps the table of recipes and the records that mods have handed in. A mod's record is stored
 * raw with the mod's name and is read only when lista_craft rebuilds the table, so one bad record
 * costs a warning and not the rest. The rebuild ends by refreshing the tracked items, which look
 * their materials up in the finished table.
 */
#include "crafting/recipes.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "crafting/recipe_table.h"
#include "crafting/tracking.h"
#include "items/item_definitions.h"
#include "quests/quest_state.h"

#include <cmath>

namespace {

struct mod_crafting_recipe {
    std::string mod_name;
    value fields;
};

run_state<std::vector<crafting_recipe>> table;
run_state<std::vector<mod_crafting_recipe>> mod_recipes;

// The comparison with whole() turns away fractions: 2.5 fails even between 1 and 3.
bool is_whole_between(const value& given, int low, int high)
{
    return given.is_number() && given.number() == given.whole() && given.whole() >= low && given.whole() <= high;
}

// Refuses infinite and undefined amounts here, because rounding later would not remove them.
std::optional<crafting_material> read_pair(const value& pair)
{
    const value amount = pair.at(1);
    if (!pair.at(0).is_text() || !item_exists_in_db(pair.at(0)) || !amount.is_number() || !std::isfinite(amount.number()))
        return {};
    return crafting_material{pair.at(0), amount.number()};
}

// Reads the recipe of a mod. Returns what is wrong with it, or an empty text.
std::string read_mod_recipe(const value& fields, crafting_recipe& recipe)
{
    constexpr int no_module = static_cast<int>(base_component::none);
    const value type = fields["crafting_type"], module = fields["required_module"], materials = fields["required_items"];
    if (!is_whole_between(type, 0, static_cast<int>(crafting_type::extras)))
        return "unknown crafting type " + to_text(type);
    // The number for no module is let through by the first test, so the range can start at 1.
    if (module != value(no_module) && !is_whole_between(module, 1, static_cast<int>(base_component::workshop)))
        return "unknown base module " + to_text(module);
    const std::optional<crafting_material> output = read_pair(fields["output_item"]);
    if (!output)
        return "the output " + to_text(fields["output_item"]) + " is not a known item with an amount";
    if (!materials.is_array())
        return "the materials are not a list";

    // Items can't be divided, so the amount made is rounded down, and the amounts of materials are rounded up.
    recipe = {output->item, std::floor(output->amount), static_cast<crafting_type>(type.whole()), {}};
    if (module != value(no_module))
        recipe.needs.module = {static_cast<base_component>(module.whole()), fields["required_module_level"].whole()};
    for (const value& pair : materials.as_array()->items) {
        const std::optional<crafting_material> material = read_pair(pair);
        if (!material)
            return "the material " + to_text(pair) + " is not a known item with an amount";
        // Amounts of 0 or less are dropped, which keeps the rule that each stored amount is above
        // 0. An amount of 0.2 becomes 1.
        if (material->amount > 0)
            recipe.needs.materials.push_back({material->item, std::ceil(material->amount)});
    }
    return {};
}

}

void lista_craft()
{
    table->clear();
    add_built_in_recipes(*table);
    if (quest_is_complete("chemical_document"))
        add_chemical_recipes(*table);
    for (const mod_crafting_recipe& given : *mod_recipes) {
        // A new one for each record, since a failed read can leave it half filled.
        crafting_recipe recipe;
        if (const std::string fault = read_mod_recipe(given.fields, recipe); fault.empty())
            table->push_back(std::move(recipe));
        else
            trace("Warning! A recipe of the mod ", given.mod_name, " is skipped: ", fault);
    }
    load_tracked_craft();
}

// A view into the table. The next lista_craft invalidates it, so don't keep it.
std::span<const crafting_recipe> crafting_recipes() { return *table; }

void crafting_add_mod_recipe(const std::string& mod_name, const value& recipe) { mod_recipes->push_back({mod_name, recipe}); }
// Recipes already in the table stay there until the next rebuild.
void crafting_forget_mod_recipes() { mod_recipes->clear(); }
