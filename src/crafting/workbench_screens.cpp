/*
 * Fills the grids of two screens with buttons for recipes, materials and attachments. The selected
 * entry, the weapon and the mod position live in the shared UI data, so separate calls and the
 * screens can reach them. A change of tab fills the recipe grid and then clears the selection
 * through ui_crafting_requirements_populate(). For modding, crafting_go_to_modding() has to store
 * the weapon before ui_modding_populate() can list anything, since that reads it back.
 */
#include "crafting/workbench_screens.h"

#include "crafting/crafting.h"
#include "crafting/crafting_modes.h"
#include "game_ui/inventory/item_elements.h"
#include "game_ui/inventory/workbench_buttons.h"
#include "inventory/inventory.h"
#include "items/attachments.h"
#include "items/item_definitions.h"
#include "items/mod_container.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "ui/widgets/grid_inventory.h"
#include "world/debug_mode.h"

#include <cmath>

namespace {

const key crafting_layer("crafting layer"), modding_layer("modding layer");
const key crafting_loot("crafting_loot"), modding_loot("modding_loot"), modding_mod_pos("modding_mod_pos");

// Gives null for an element that isn't a grid as well as for a missing one, so callers have to
// test the result.
uiClassDnDInventory* grid_named(key layer, const char* name)
{
    return dynamic_cast<uiClassDnDInventory*>(uiFindRelaxed(uiLayerGetRoot(layer), name));
}

// Adds rows until the button fits. The limit is the present rows plus the height of the button in
// cells, rounded up: with 5 rows, cells of 24 and a button of 60, it is 5 + 3 = 8. That many new
// rows hold any button that isn't wider than the grid, and a wider one can't keep the loop
// running.
void make_room(uiClassDnDInventory& grid, const uiClassCommon& button)
{
    const double top = grid.local.top;
    const int most_rows = grid.cellCountY + static_cast<int>(std::ceil(button.height() / grid.cellHeight));
    while (grid.cellCountY < most_rows && !grid.FindRoom(button, false))
        ++grid.cellCountY;
    // The grid is positioned by its centre, so it has to move down by half of its growth to keep
    // its top edge in place. With the top at 100, growing from 200 to 240 moves the centre from
    // 200 to 220.
    grid.UpdateSize();
    grid.move_to(grid.local.centre().x, top + grid.height() / 2);
}

void fill_grid(key layer, const char* name, const std::vector<loot>& stacks, const ui_class& type)
{
    uiClassDnDInventory* const grid = grid_named(layer, name);
    if (!grid)
        return;
    grid->ChildrenClear();
    for (const loot& stack : stacks) {
        const ui_element button = ui_convert_loot_to_element(stack, *grid, type);
        make_room(*grid, *button);
        // The cast isn't checked: `type` has to be a class derived from
        // class_ui_loot_button_shared. Room is made first, because a full grid has no place to
        // find.
        static_cast<class_ui_loot_button_shared&>(*button).AutoPlace(*grid);
    }
}

// The items that were just made or used up may change which recipes the player can afford.
void judge_recipes_again()
{
    if (const uiClassDnDInventory* const grid = grid_named(crafting_layer, "craft inventory"))
        for (const ui_element& child : grid->children())
            if (auto* const recipe = dynamic_cast<class_ui_loot_crafting*>(child.get()))
                recipe->judge();
}

std::vector<loot> attachments_for(item_id weapon, key position)
{
    std::vector<loot> attachments;
    // In debug mode the list has one of each fitting item, whether or not the player owns it.
    if (general_debug()) {
        for (const item_id item : item_ids())
            if (item_mod_fits_weapon(item, weapon) && item_mod_fits_position(item, position))
                attachments.push_back(class_loot(item, 1));
        return attachments;
    }
    const ref<array> owned = inventory_and_stash_get_mod_array(weapon, position);
    for (const value& stack : owned->items)
        attachments.emplace_back(stack);
    return attachments;
}

void rebuild(const char* name, const std::string& path)
{
    if (uiClassCommon* const element = uiFindRelaxed(uiLayerGetRoot(modding_layer), name))
        element->ReplaceFromFile(path);
}

}

loot ui_crafting_selection() { return loot(uiGetData().get(crafting_loot)); }

void ui_crafting_populate(std::string_view mode)
{
    const std::vector<loot> entries = crafting_mode_get_loot_array(mode);
    fill_grid(crafting_layer, "craft inventory", entries, crafting_mode_get_ui_constructor(mode));
    ui_crafting_requirements_populate({});
}

void ui_crafting_requirements_populate(const loot& entry)
{
    // An empty entry clears the selection.
    uiGetData().set(crafting_loot, entry.data());
    fill_grid(crafting_layer, "requirements inventory", loot_get_crafting_requirement_items(entry),
        ui_class::of<class_ui_loot_crafting_requirement>());
    judge_recipes_again();
}

void crafting_go_to_modding(const loot& weapon)
{
    if (!weapon)
        return;
    // The data comes before the layer, so the screen can read it while it loads. Deleting the old
    // layer makes sure that a screen for another weapon doesn't stay.
    uiGetData().set(modding_loot, weapon.data());
    uiGetData().set(modding_mod_pos, value());
    uiDefaultOnion().LayerDelete(modding_layer);
    uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/modding.ui", modding_layer);
}

void ui_modding_populate(key position)
{
    uiGetData().set(modding_mod_pos, value(position));
    const loot weapon(uiGetData().get(modding_loot));
    if (!weapon)
        return;
    fill_grid(modding_layer, "mod inventory", attachments_for(weapon.item(), position), ui_class::of<class_ui_loot_modding>());

    std::vector<loot> installed;
    if (const item_id mounted = loot_mod_cont_get(weapon.mods(), position); item_exists(mounted))
        installed.push_back(class_loot(mounted, 1));
    fill_grid(modding_layer, "installed mod inventory", installed, ui_class::of<class_ui_loot_installed_mod>());

    // These parts are loaded again last, when the position and both grids are up to date.
    rebuild("mod position list", "ZU_vuvudad/ui/modding_exec_mod_position_list.ui");
    rebuild("mod stats", "ZU_vuvudad/ui/modding_exec_stats.ui");
}
