/*
 * Ties each workbench tab to the function that lists its entries, the one that acts on an entry
 * and the one that supplies its screen. Callers pass a macro, which is looked up in one constant
 * table, and the call goes on through that row. Listing a tab clears the stored requirements and
 * lets the generator store new ones, so an entry should be tested or crafted while its list is the
 * latest.
 */
#include "crafting/crafting_modes.h"

#include "crafting/crafting.h"
#include "crafting/repair.h"
#include "game_ui/inventory/workbench_buttons.h"
#include "inventory/inventory.h"
#include "inventory/stash_pages.h"
#include "items/weapons.h"
#include "ui/state.h"
#include "world/location.h"

namespace {

// Turns a recipe type into a function without parameters, the form that the table's pointer needs.
template <crafting_type Type> std::vector<loot> recipes_of() { return crafting_loot_array_from_type(Type); }

// The defaults suit tabs that make items from recipes, so those rows give three values. Repair
// replaces the crafting function. Modding replaces the screen as well, and its crafting function
// does nothing.
struct class_crafting_mode {
    std::string_view name, macro;
    std::vector<loot> (*loot_generator_function)();
    void (*crafting_function)(const loot& entry) = crafting_craft;
    ui_class& (*ui_constructor)() = ui_class::of<class_ui_loot_crafting>;
};

// clang-format off
constexpr class_crafting_mode modes[] = {
    {"Medication",      "medication",     recipes_of<crafting_type::medication>},
    {"Ammunition",      "ammunition",     recipes_of<crafting_type::ammunition>},
    {"Food",            "food",           recipes_of<crafting_type::food>},
    {"Repair Kit",      "repair_kit",     recipes_of<crafting_type::repair_kit>},
    {"Repair Gear",     "repair_gear",    inventory_and_stash_get_repairable_array, crafting_repair},
    {"Mod Weapons",     "mod_weapons",    inventory_and_stash_get_moddable_array, [](const loot&) {},
        ui_class::of<class_ui_loot_crafting_go_to_modding>},
    {"Modules Tier 1",  "modules_tier_1", recipes_of<crafting_type::modules_tier_1>},
    {"Modules Tier 2",  "modules_tier_2", recipes_of<crafting_type::modules_tier_2>},
    {"Modules Tier 2+", "modules_tier_3", recipes_of<crafting_type::modules_tier_3>},
    {"Containers",      "container",      recipes_of<crafting_type::container>},
    {"Extras",          "extras",         recipes_of<crafting_type::extras>},
};
// clang-format on

const class_crafting_mode& mode_of(std::string_view macro)
{
    for (const class_crafting_mode& mode : modes)
        if (mode.macro == macro)
            return mode;
    // No return follows, so this relies on trace_error not coming back.
    trace_error("Crafting mode \"", macro, "\" not recognised");
}

std::vector<loot> owned_stacks(bool (*wanted)(const loot&))
{
    std::vector<ref<array>> lists = is_in_hub() ? stash_get_unlocked_pages() : std::vector<ref<array>>{};
    // Goes in front of the stash pages, so carried stacks are listed first.
    lists.insert(lists.begin(), inventory_get_items());
    std::vector<loot> found;
    // The quantity is tested before `wanted`, so the filter is not called for empty stacks.
    for (const ref<array>& list : lists)
        for (const value& stored : list->items)
            if (const loot stack(stored); stack.quantity() > 0 && wanted(stack))
                found.push_back(stack);
    return found;
}

}

void crafting_initialize()
{
    uiGetData().set("crafting_loot", value());
    crafting_forget_entries();
}

ref<array> crafting_get_modes()
{
    const ref<array> macros = make_ref<array>();
    for (const class_crafting_mode& mode : modes)
        macros->push(mode.macro);
    return macros;
}

// The text belongs to the constant table, so the view stays valid for the whole run.
std::string_view crafting_mode_get_name(std::string_view macro) { return mode_of(macro).name; }

std::vector<loot> crafting_mode_get_loot_array(std::string_view macro)
{
    const class_crafting_mode& mode = mode_of(macro);
    // Must come before the generator, which stores the requirements of the new entries; clearing
    // afterwards would lose them.
    crafting_forget_entries();
    return mode.loot_generator_function();
}

const ui_class& crafting_mode_get_ui_constructor(std::string_view macro) { return mode_of(macro).ui_constructor(); }
void crafting_mode_execute(std::string_view macro, const loot& entry) { mode_of(macro).crafting_function(entry); }

std::vector<loot> crafting_loot_array_from_type(crafting_type type)
{
    std::vector<loot> entries;
    // A recipe with amount 0 gets no entry, while one with amount 30 becomes a single stack of 30.
    for (const crafting_recipe& recipe : crafting_recipes())
        if (recipe.type == type && recipe.amount > 0) {
            // crafting_craft takes the item, quantity, durability and ownership mark from this
            // stack, so what is set here is what the player receives.
            const loot made = class_loot(recipe.output, recipe.amount);
            // Only food that is marked as the player's own gains from Cooking and Chef.
            made.set(loot_key::created_from_player, item_fits_category(made.item(), "consumable"));
            loot_add_crafting_data(made, recipe.needs);
            entries.push_back(made);
        }
    return entries;
}

std::vector<loot> inventory_and_stash_get_repairable_array()
{
    // The cost is worked out for each damaged stack and stored like a recipe's needs, so the same
    // lookup serves both.
    const std::vector<loot> damaged = owned_stacks(crafting_can_repair);
    for (const loot& gear : damaged)
        loot_add_crafting_data(gear, craft_get_repair_cost(gear));
    return damaged;
}

std::vector<loot> inventory_and_stash_get_moddable_array()
{
    // No requirements are stored for these stacks, so testing them outside debug mode needs
    // `allow_missing` to be true.
    return owned_stacks([](const loot& stack) -> bool { return item_weapon_get_moddable(stack.item()); });
}
