/*
 * Gives scripts a call for adding a crafting recipe. create_recipe sorts trouble into two kinds.
 * Arguments of the wrong shape are reported and end the call before anything is stored, while a
 * type without a tab, a malformed part or a doubtful item only brings a warning. What gets through
 * is packed into one record and handed to crafting_add_mod_recipe under the name of the current
 * mod.
 */
#include "crafting/recipes.h"
#include "foundation/helpers.h"
#include "mods/api/mod_api.h"
#include "mods/mod_data.h"
#include "mods/mod_warnings.h"

namespace {

// Both bounds count as inside, so the result depends on the order of the enum's constants. Text or
// an undefined argument fails at the first test, before its number is read.
bool is_between(const value& given, auto low, auto high)
{
    return given.is_number() && given.number() >= static_cast<int>(low) && given.number() <= static_cast<int>(high);
}

// Never stops the caller: after the warning about the shape, the item is still checked.
void expect_stack(const value& stack)
{
    if (!stack.at(0).is_text() || !stack.at(1).is_number())
        mods_warn("each part of a recipe has to be [item, amount]");
    mods_expect(mod_subject::item, stack.at(0));
}

// create_recipe still adds a recipe for which this is false, after a warning.
bool is_listed(const value& type)
{
    return type != value(static_cast<int>(crafting_type::repair_gear))
        && type != value(static_cast<int>(crafting_type::mod_weapons));
}

// Adds a recipe. Wrong items and quantities only bring a warning here. They are checked when the workbench builds its table, as
// a later mod may create the items.
value create_recipe(const value&, arguments given)
{
    const value type = argument(given, 0), module = argument(given, 1), level = argument(given, 2);
    const value materials = argument(given, 3), output = argument(given, 4);

    // All four results are worked out first, and the loop doesn't stop at a failure: a call with a
    // wrong type and a wrong module brings two reports.
    const std::pair<bool, std::string_view> checks[] = {
        {is_between(type, crafting_type::medication, crafting_type::extras), "crafting type"},
        {is_between(module, base_component::none, base_component::workshop) && module != value(0), "module"},
        {materials.at(0).is_array(), "required item array"},
        {output.is_array() && output.size() == 2, "output item array"},
    };
    bool valid = true;
    for (const auto& [passed, subject] : checks) {
        if (!passed)
            mods_report_misuse(concat("tried to create a crafting recipe with an invalid ", subject, "."));
        valid = valid && passed;
    }
    if (!valid)
        return {};
    if (!is_listed(type))
        mods_warn("no tab of the workbench lists recipes of this type, so nobody can make \"" + to_text(output.at(0)) + "\"");
    // Has to stay behind the early return, because it dereferences the list that the checks have
    // to establish first.
    for (const value& material : *materials.as_array())
        expect_stack(material);
    expect_stack(output);
    crafting_add_mod_recipe(std::string(mods_current_name()),
        new record{{"crafting_type", type}, {"required_items", materials}, {"required_module", module},
            {"required_module_level", level}, {"output_item", output}});
    return {};
}

// clang-format off
constexpr mod_function recipe_functions[] = {
    {"CraftingRecipeCreate(crafting_type, required_module, required_module_level, required_items, output_item)",
        "Adds a recipe to the workbench tab of a `CraftingType_` constant. It needs a `Base_Module_` at that level or above, and uses up "
        "`required_items`, a list of `[item, amount]`. `output_item` is one `[item, amount]`. Recipes for attachments go "
        "among the extras: the tab of `CraftingType_ModWeapon` lists guns, and no recipes.", create_recipe},
};
// clang-format on

}

extern constexpr mod_api_family recipes_api{"Recipes",
    "Recipes of mods follow the game's own in their tab. One that names an unknown item is left out, and the manager says so.",
    recipe_functions};
