// The functions that the scripts of inventory screens call.

#include "world/screen_call.h"

#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/sort.h"
#include "inventory/loot_actions.h"
#include "inventory/scrapping.h"
#include "ui/layers.h"

namespace {

// Also deletes the layer of the screen that calls it, since the workbench and similar screens use this too.
void close_from_script()
{
    const key caller = uiOnionCurrentLayer();
    ui_inventory_close_all();
    uiDefaultOnion().LayerDelete(caller);
}

value sort(const value&, arguments given)
{
    const key grid = item_id(argument(given, 1));
    return ui_inventory_sort(sort_mode(argument(given, 0).whole()), grid ? grid : placement::grid);
}

ref<array> actions_of(const loot& stack)
{
    const ref<array> names = make_ref<array>();
    for (const std::string_view name : loot_action_get_array(stack))
        names->push(name);
    return names;
}

constexpr ui_exposed_function rows[] = {
    {"InventoryClose", call<close_from_script>},
    {"InventorySort", sort},
    {"InventoryStashChangePage", call<ui_stash_populate>},
    {"InventoryStashUnlocked", call<ui_stash_unlocked>},
    {"PlayerRecalculateWeight", call<ui_inventory_check_weight>},
    {"LootActionGetArray", call<actions_of>},
    {"LootActionGetYOffset", call<loot_action_get_y_offset>},
    {"LootActionExecute", call<loot_action_execute>},
    {"LootActionScrapNow", call<loot_action_scrap_now>},
};

}

function_table inventory_screen_functions() { return rows; }
