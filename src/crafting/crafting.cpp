/*
 * Keeps a list that pairs stacks with what they cost, tests the player's modules and materials
 * against it, and carries out the craft. Code that lists entries must first store their
 * requirements through loot_add_crafting_data, as the tests and the removal of materials look them
 * up by stack. A craft passes through the requirements, then the module level and the free space,
 * and changes the inventory after all of these have passed.
 */
#include "crafting/crafting.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/text.h"
#include "crafting/workbench_screens.h"
#include "foundation/language.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "inventory/room_for_items.h"
#include "items/item_getters.h"
#include "items/loot_accessors.h"
#include "mods/held_events.h"
#include "mods/mod_events.h"
#include "progression/achievements.h"
#include "world/debug_mode.h"
#include "world/location.h"

#include <algorithm>

namespace {

struct crafting_entry {
    loot stack;
    crafting_requirements needs;
};
room_state<std::vector<crafting_entry>> entries;

// A mod's recipe may name a material twice.
std::vector<crafting_material> added_up(const std::vector<crafting_material>& materials)
{
    // Without the sum, each line would be tested alone. With 3 owned, lines of 2 and 3 of the same
    // item would both pass, though together they take 5.
    std::vector<crafting_material> totals;
    for (const crafting_material& material : materials) {
        if (crafting_material* known = find_in(totals, material.item, &crafting_material::item))
            known->amount += material.amount;
        else
            totals.push_back(material);
    }
    return totals;
}

bool is_at_hand(const crafting_material& material)
{
    // The stash counts in the hub alone; elsewhere the player must carry the materials.
    const double owned =
        is_in_hub() ? inventory_and_stash_get_total_of_item(material.item) : inventory_get_total_of_item(material.item);
    return owned >= material.amount;
}

bool has_module(const required_module& module)
{
    // A module that is not installed fails here whatever its level, and one above the required
    // level passes.
    return module.kind == base_component::none
        || (base_module_get_installed(module.kind) && base_module_get_level(module.kind) >= module.level);
}

// Null when there is nothing to test.
const crafting_requirements* requirements_to_test(const loot& entry, bool allow_missing)
{
    // This comes before the lookup, so in debug mode an entry without requirements is not fatal
    // either.
    if (general_debug())
        return nullptr;
    const crafting_requirements* const needs = loot_get_crafting_data(entry);
    if (!needs && !allow_missing)
        trace_error("Loot doesn't have an array of required items");
    return needs;
}

const char* what_lacks(const crafting_requirements& needs)
{
    // The module goes first, so a player who lacks both module and materials is told about the
    // module. An empty list of materials passes.
    if (!has_module(needs.module))
        return "You don't have the required base module";
    return std::ranges::all_of(added_up(needs.materials), is_at_hand) ? nullptr : "You don't have enough raw materials";
}

// The module that a kit upgrades, and the level that it upgrades from.
std::optional<required_module> upgrade_of(const loot& entry)
{
    if (!item_fits_category(entry.item(), "upgrade_base_kit"))
        return {};
    const std::optional<base_component> module = base_find_component(item_base_upgrade_get_id(entry.item()).view());
    if (!module)  // a mod's item may have the category and nothing else
        return {};
    return required_module{*module, static_cast<int>(item_base_upgrade_get_lvl_req(entry.item()))};
}

const char* reason_to_refuse(const loot& entry)
{
    // The order matters for the message. With a kit that upgrades from level 1 and an installed
    // module at level 2, both tests return true, and the second would wrongly ask for previous
    // levels.
    if (crafting_check_already_installed_module(entry))
        return "You already have this module installed";
    if (crafting_check_level2_module(entry))
        return "You have to install previous levels first";
    // Space is judged while the materials are still in the inventory, so slots that they would
    // free do not count.
    const ref<array> carried = inventory_get_items();
    return room_for_items(*carried, entry.created_from_player()).take(entry.item(), entry.quantity())
        ? nullptr
        : "Not enough inventory space!";
}

}

void loot_add_crafting_data(const loot& entry, crafting_requirements needs)
{
    // Dropping the old entry first keeps one set of requirements for a stack, so a repeated call
    // replaces them.
    std::erase_if(*entries, [&](const crafting_entry& old) { return old.stack == entry; });
    entries->push_back({entry, std::move(needs)});
}

const crafting_requirements* loot_get_crafting_data(const loot& entry)
{
    // The result points into the vector, which is why adding or clearing entries makes it invalid.
    const auto* found = find_in(*entries, entry, &crafting_entry::stack);
    return found ? &found->needs : nullptr;
}

void crafting_forget_entries() { entries->clear(); }

std::vector<loot> loot_get_crafting_requirement_items(const loot& entry)
{
    std::vector<loot> stacks;
    // A stack without requirements gives an empty list, so the removal below then takes nothing.
    if (const crafting_requirements* const needs = loot_get_crafting_data(entry))
        for (const crafting_material& material : added_up(needs->materials))
            stacks.push_back(class_loot(material.item, material.amount));
    return stacks;
}

bool crafting_meet_requirements(const loot& entry, bool allow_missing, bool show_messages)
{
    if (!entry)
        return false;
    const crafting_requirements* const needs = requirements_to_test(entry, allow_missing);
    // No requirements to test means no lack, which is how debug mode and `allow_missing` lead to
    // true.
    const char* const lack = needs ? what_lacks(*needs) : nullptr;
    if (lack && show_messages)
        draw_text_with_box(lack);
    return !lack;
}

bool crafting_meet_requirements_only_modules(const loot& entry, bool allow_missing)
{
    if (!entry)
        return false;
    const crafting_requirements* const needs = requirements_to_test(entry, allow_missing);
    return !needs || has_module(needs->module);
}

// A module that was taken out of its slot keeps its level, so that level counts too.
bool crafting_check_already_installed_module(const loot& entry)
{
    const std::optional<required_module> upgrade = upgrade_of(entry);
    // For a kit that upgrades from level 1, a module at level 2 gives true and one at level 1
    // gives false.
    return upgrade && base_module_get_level(upgrade->kind) > upgrade->level;
}

bool crafting_check_level2_module(const loot& entry)
{
    const std::optional<required_module> upgrade = upgrade_of(entry);
    // A module out of its slot counts as 0, so a kit from level 1 is refused even if the module
    // kept level 1, while a kit from level 0 passes this test.
    return upgrade && upgrade->level != (base_module_get_installed(upgrade->kind) ? base_module_get_level(upgrade->kind) : 0);
}

void crafting_craft(const loot& entry)
{
    // With `allow_missing` false, an entry must have stored requirements unless debug mode is on.
    if (!crafting_meet_requirements(entry, false, true))
        return;
    // Debug mode does not skip these tests. They must stay ahead of the removal, or a refusal
    // would cost the player materials.
    if (const char* const reason = reason_to_refuse(entry))
        return draw_text_with_box(reason);
    // This object lives until the function returns, so it spans the removal, the new item and the
    // event at the end.
    const held_mod_events events;
    if (!general_debug())
        crafting_remove_raw_materials(entry);
    inventory_add_item(entry.item(), entry.quantity(), entry.durability(), {}, entry.created_from_player());

    const std::string report = replace_first(language_get_string("crafting.crafted_items"), "[ITEM_NAME]", loot_get_name(entry));
    draw_text_with_box(replace_first(report, "[ITEM_AMOUNT]", to_text(entry.quantity())), false);
    blacksmith_achievement();
    // Runs after the inventory has changed, so that the requirements are shown against what is
    // left.
    ui_crafting_requirements_populate(ui_crafting_selection());
    mods_perform_event("craft_completed", entry.item(), entry.quantity());
}

void crafting_remove_raw_materials(const loot& entry)
{
    // The amounts are not checked here, so callers test the requirements first, as crafting_craft
    // does.
    for (const loot& material : loot_get_crafting_requirement_items(entry))
        inventory_and_stash_remove_item(material.item(), material.quantity(), take_from::slots_last);
}
