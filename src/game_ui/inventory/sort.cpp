/*
 * Plans a new layout for a grid first and touches the stacks last. The first plan follows the
 * wished order and merges. If it doesn't fit, a second one goes by size. Both planners get the
 * list by value, so quantities merged in a failed first plan are dropped with it. The chosen plan
 * is then written into the stacks, and the elements are built again.
 */
#include "game_ui/inventory/sort.h"

#include "core/random.h"
#include "game_ui/inventory/item.h"
#include "game_ui/inventory/item_elements.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/message_box.h"
#include "inventory/prices.h"
#include "items/item_getters.h"
#include "items/loot_accessors.h"
#include "items/loot_grid.h"
#include "ui/building.h"
#include "ui/widgets/grid_inventory.h"

#include <algorithm>
#include <tuple>

namespace {

// The new quantity and place of a stack. The stacks themselves only change when all have a place.
struct planned_stack {
    loot stack;
    double quantity = 0;
    int cells = 0;
    double number = 0;  // stacks are sorted by this number or by `text`, as the mode says
    std::string text = {};
    loot_place place = {};
};
using plan = std::vector<planned_stack>;

// The text is used by the category mode alone, where the number stays 0 for all stacks. An unknown
// mode is logged and then gets random numbers, just like the random mode.
void give_key(planned_stack& entry, sort_mode mode)
{
    const loot& stack = entry.stack;
    switch (mode) {
    case sort_mode::value: entry.number = loot_get_value(stack); return;
    case sort_mode::weight: entry.number = loot_get_weight(stack); return;
    case sort_mode::category: entry.text = loot_get_category(stack).str() + loot_get_name(stack); return;
    case sort_mode::size: entry.number = entry.cells; return;
    case sort_mode::durability: entry.number = stack.durability(); return;
    case sort_mode::quantity: entry.number = stack.quantity(); return;
    case sort_mode::random: break;
    default: trace("NO ORDER");
    }
    entry.number = double(cosmetic_random().whole(0, 999));
}

// Fills up each stack from those after it. Stacks that the player hasn't searched yet are left out.
void merge(plan& stacks)
{
    // With a maximum of 60, stacks of 40, 30 and 20 become 60, 30 and 0: the second gives 20 to
    // the first, then the third gives all its 20 to the second. The lower limit of 0 keeps an
    // overfull taker from passing goods backwards. An emptied taker is skipped, so it stays empty.
    for (auto giver = stacks.begin(); giver != stacks.end(); ++giver) {
        const item_id item = giver->stack.item();
        for (auto taker = stacks.begin(); taker != giver; ++taker) {
            if (!loot_stacks_with(taker->stack, giver->stack) || taker->quantity <= 0 || !taker->stack.seen()
                || !giver->stack.seen())
                continue;
            const double moved = std::clamp(item_get_stack_max(item) - taker->quantity, 0.0, giver->quantity);
            taker->quantity += moved;
            giver->quantity -= moved;
        }
    }
}

bool find_places(plan& stacks, const uiClassDnDInventory& grid)
{
    class_loot_grid cells(grid.cellCountX, grid.cellCountY);
    for (planned_stack& entry : stacks) {
        if (entry.quantity <= 0)
            continue;
        const auto place = cells.TryPlace(entry.stack.item());
        if (!place)
            return false;
        entry.place = *place;
        cells.Place(*place, entry.stack.item());
    }
    return true;
}

std::optional<plan> plan_by_key(plan stacks, sort_mode mode, const uiClassDnDInventory& grid)
{
    for (planned_stack& entry : stacks)
        give_key(entry, mode);
    // Compares number, then text, then cells, all descending, so names run from Z to A. Full ties
    // keep their order. Merging comes afterwards because it fills the stacks in front from those
    // behind.
    std::ranges::stable_sort(stacks, std::greater(), [](const planned_stack& s) { return std::tie(s.number, s.text, s.cells); });
    merge(stacks);
    return find_places(stacks, grid) ? std::optional(stacks) : std::nullopt;
}

std::optional<plan> plan_by_size(plan stacks, const uiClassDnDInventory& grid)
{
    // A selection sort: each step swaps the largest remaining stack forward, so that big stacks
    // are placed while the grid is still empty enough.
    for (auto next = stacks.begin(); next != stacks.end(); ++next)
        std::iter_swap(next, std::ranges::max_element(next, stacks.end(), {}, &planned_stack::cells));
    return find_places(stacks, grid) ? std::optional(stacks) : std::nullopt;
}

}

bool ui_inventory_sort(sort_mode mode, key grid_name)
{
    auto* const grid = dynamic_cast<uiClassDnDInventory*>(uiFindRelaxed(ui_inventory_root(), grid_name));
    if (!grid)
        return false;
    plan stacks;
    for (const ui_element& child : grid->children()) {
        const auto* const item = dynamic_cast<class_ui_item*>(child.get());
        if (!item)
            return false;  // a trader's goods can't be sorted
        const loot_footprint size = loot_get_footprint(item->stack().item());
        stacks.push_back({item->stack(), item->stack().quantity(), size.width * size.height});
    }
    std::optional<plan> chosen = plan_by_key(stacks, mode, *grid);
    if (!chosen)
        chosen = plan_by_size(stacks, *grid);
    if (!chosen) {
        draw_text_with_box("Not enough inventory space!");
        return false;
    }

    grid->ChildrenClear();
    for (const planned_stack& entry : *chosen) {
        // A stack emptied by merging has its 0 written too, but gets no element below, so it is
        // gone from the grid when ui_inventory_changed runs.
        entry.stack.set_quantity(entry.quantity);
        entry.stack.move_to(entry.place.x * loot_cell, entry.place.y * loot_cell, entry.place.rot);
        if (entry.quantity > 0)
            ui_convert_loot_to_element(entry.stack, *grid);
    }
    ui_inventory_changed();
    return true;
}
