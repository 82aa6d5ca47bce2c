/*
 * Works the workbench by clicking in its grids, while materials go straight into the stash.
 * open_workbench comes first, since pick and listed read the grid on the screen.
 */
#include "craftsman.h"

#include "crafting/recipes.h"
#include "game_ui/inventory/loot_look.h"
#include "inventory/stash_pages.h"
#include "player/interact/screen_actions.h"
#include "player/player.h"

#include <algorithm>

void craftsman::open_workbench(const char* tab)
{
    if (local_player()->state != player_state::craft)
        player_action_open_crafting();
    choose(tab);
    step(2);
}

bool craftsman::pick(item_id item, const char* grid)
{
    for (const ui_element& button : find(grid)->children())
        if (ui_element_loot(*button).item() == item) {
            uiClassCommon& view = *find(grid)->parent();
            // Scrolls until the button's lower edge meets that of the view: an edge at 300 in a
            // view 200 high gives 100, one at 150 gives 0. The click needs the position after the
            // scroll, hence the frames between.
            view.Set(key("scrollY"), std::max(0.0, button->local.bottom - view.height()));
            step(2);
            click(button->world.centre());
            step(2);
            return true;
        }
    return false;
}

void craftsman::give_materials(item_id output)
{
    const std::span<const crafting_recipe> recipes = crafting_recipes();
    // The output must have a recipe, as the search result is used unchecked.
    for (const crafting_material& material : std::ranges::find(recipes, output, &crafting_recipe::output)->needs.materials)
        stash(material.item, material.amount);
}

loot craftsman::stash(item_id item, double quantity)
{
    const loot stack = class_loot(item, quantity, 0, 0, 0, placement::other_side);
    const ref<array> page = stash_get_page(0);
    page->push(stack.data());
    stash_set_page(0, page);
    return stack;
}

std::vector<loot> craftsman::listed(const char* grid) const
{
    std::vector<loot> stacks;
    for (const ui_element& button : find(grid)->children())
        stacks.push_back(ui_element_loot(*button));
    return stacks;
}
