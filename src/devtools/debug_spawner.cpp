/*
 * Lays out the items of each category on pages once and shows one page at a time in the spawner's
 * grid. debug_spawner_initialize() has to run first in a room, because opening, counting pages and
 * filling the grid all look up its lists. A stack carries its own place and page, so showing a
 * page is just a matter of picking the stacks with that number.
 */
#include "devtools/debug_spawner.h"

#include "core/find.h"
#include "core/grid.h"
#include "core/lifetime.h"
#include "devtools/debug_menu.h"
#include "engine/graphics/sprites.h"
#include "engine/world/instance.h"
#include "game_ui/inventory/item_elements.h"
#include "game_ui/inventory/workbench_buttons.h"
#include "game_ui/message_box.h"
#include "items/item_definitions.h"
#include "items/item_lookups.h"
#include "items/loot_grid.h"
#include "player/local_player.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/state.h"

#include <map>

namespace {

constexpr int page_columns = 22, page_rows = 15;
const key spawner_layer("debug layer"), spawner_grid("craft inventory");

// The keys are views of the literals in debug_spawner_array, which outlive the map.
room_state<std::map<std::string_view, std::vector<loot>>> packed;

// Searches row by row from the top left and takes the first place where the whole block is free.
// The loop limits keep the block inside the page: for a width of 4, x goes up to 18, which covers
// columns 18 to 21. Testing the corner alone first saves the larger test for most taken cells.
std::optional<loot_place> first_free_block(const grid<bool>& taken, loot_footprint size)
{
    for (int y = 0; y + size.height <= page_rows; ++y)
        for (int x = 0; x + size.width <= page_columns; ++x)
            if (!taken.get(x, y) && !taken.holds(x, y, x + size.width - 1, y + size.height - 1, true))
                return loot_place{x, y};
    return {};
}

int page_of(const loot& stack) { return static_cast<int>(stack.data()->get(loot_key::page).number(0)); }

const std::vector<loot>& stacks_of(std::string_view category)
{
    const auto* found = find_in(*packed, category);
    if (!found)
        trace_error("Debug spawner category \"", category, "\" not recognised");
    return *found;
}

}

std::vector<loot> debug_spawner_pack(std::span<const key> items)
{
    std::vector<loot> stacks;
    grid<bool> taken(page_columns, page_rows, false, true);
    int page = 0;
    for (const key item : items) {
        const sprite_id sprite = item_get_sprite_inv(item);
        const loot_footprint size{sprite_info(sprite).width / loot_cell, sprite_info(sprite).height / loot_cell};
        // An item larger than a page has to go here, since it wouldn't fit even on the empty page
        // that is begun below.
        if (!sprite_exists(sprite) || size.width > page_columns || size.height > page_rows) {
            trace("The item spawner leaves out ", item, ": its sprite is missing or larger than a page");
            continue;
        }
        const std::optional<loot_place> found = first_free_block(taken, size);
        // The new page is empty and the item is known to fit on one, so its place is the default,
        // (0, 0), with no second search.
        if (!found) {
            ++page;
            taken.clear();
        }
        const loot_place at = found.value_or(loot_place{});
        // The corners are inclusive, hence the -1: a block of 2 x 3 at (4, 1) takes columns 4 to 5
        // and rows 1 to 3.
        taken.fill(at.x, at.y, at.x + size.width - 1, at.y + size.height - 1, true);

        const loot stack = class_loot(item, 1, at.x * loot_cell, at.y * loot_cell, 0, spawner_grid);
        stack.set(loot_key::min_level, 0);
        stack.set(loot_key::page, page);
        stacks.push_back(stack);
    }
    return stacks;
}

// A category without items still gets an empty list, so that stacks_of() finds it. Calling this
// again replaces the lists.
void debug_spawner_initialize()
{
    const auto& lists = item_debug_spawner_data();
    for (const std::string_view category : debug_spawner_array) {
        const auto* items = find_in(lists, category);
        (*packed)[category] = items ? debug_spawner_pack(*items) : std::vector<loot>();
    }
}

// Only opens while the player can move. When the spawner closes, it returns the player to that state, which would be wrong if
// he was doing something else before.
void debug_spawner_open()
{
    if (debug_spawner_is_open())
        return;
    // Has to come before the test of the state: the open menu holds the player in `item_spawn`,
    // and closing it puts him back into `move`.
    debug_menu_close();
    if (!player_local_state_is(player_state::move))
        return draw_text_with_box("Cannot open the item spawner when the player is busy", false);
    if (!uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/debug_spawner.ui", spawner_layer))
        return;
    player_set_local_state(player_state::item_spawn);
    ui_debug_spawner_populate(uiGetData().get("debug_spawner_category").text(), 0);
}

bool debug_spawner_is_open() { return uiDefaultOnion().LayerExists(spawner_layer); }

int debug_spawner_page_count(std::string_view category)
{
    const std::vector<loot>& stacks = stacks_of(category);
    // Pages never decrease along the list, so the last stack is on the last page. Pages count from
    // 0: if it is on page 2, there are 3.
    return stacks.empty() ? 1 : page_of(stacks.back()) + 1;
}

void ui_debug_spawner_populate(std::string_view category, int page)
{
    uiClassCommon* const box = uiFindRelaxed(uiLayerGetRoot(spawner_layer), spawner_grid);
    if (!box)
        return;
    // Without this, the buttons of the previous page would stay under the new ones.
    box->ChildrenClear();
    for (const loot& stack : stacks_of(category))
        if (page_of(stack) == page)
            ui_convert_loot_to_element(stack, *box, ui_class::of<class_ui_loot_debug_spawner>());
}
