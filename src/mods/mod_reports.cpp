/*
 * Turns inventory moves and healing into events for mods. A move is judged by its placements
 * before and after, while healing changes the health here and reports only what was really gained.
 */
#include "mods/mod_reports.h"

#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/trade_screen.h"
#include "inventory/placements.h"
#include "mods/mod_events.h"
#include "player/local_player.h"
#include "player/player.h"
#include "player/vitals.h"
#include "ui/layers.h"
#include "ui/state.h"

#include <algorithm>

namespace {

instance_id open_container()
{
    const instance_id container = uiGetData().get("chest_target").instance();
    return uiDefaultOnion().LayerExists(key("inventory layer")) && exists(container) ? container : instance_id{};
}

}

bool mods_inventory_placement_is_player_owned(key where)
{
    // The other side of the screen belongs to the player only while the stash is open, so the
    // answer depends on the current screen.
    return where == placement::grid || where == placement::sell || inventory_position_is_equipment(where)
        || (where == placement::other_side && ui_stash_is_open());
}

void mods_inventory_transfer(item_id item, double quantity, key before, key after)
{
    if (quantity <= 0 || before == after)
        return;
    // Only a change of owner counts as acquired or removed. A move from the grid to an equipment
    // slot sends just "equipment_changed", and one between two such slots sends it twice.
    const bool was_owned = mods_inventory_placement_is_player_owned(before);
    const bool is_owned = mods_inventory_placement_is_player_owned(after);
    if (!was_owned && is_owned)
        mods_perform_event("item_acquired", item, quantity);
    if (was_owned && !is_owned) {
        mods_perform_event("item_removed", item, quantity);
        if (after == placement::other_side && !ui_is_trading() && mods_are_listening("item_dropped"))
            mods_perform_event("item_dropped", item, quantity, open_container());
    }
    if (inventory_position_is_equipment(before))
        mods_perform_event("equipment_changed", player_get_local(), before, item, no_item);
    if (inventory_position_is_equipment(after))
        mods_perform_event("equipment_changed", player_get_local(), after, no_item, item);
}

double mods_player_heal(instance_id patient, double amount)
{
    player* const healed = handle<player>(patient).active();
    if (!healed)
        return 0;
    if (amount <= 0) {
        healed->hp += amount;
        return 0;
    }
    const double before = healed->hp;
    // Wounds lower the cap: with a maximum of 100 and a wound that counts as 30, healing 60 by 20
    // stops at 70 and returns 10.
    const double cap = std::max(0.0, healed->hp_max_total - std::clamp(healed->wound, 0.0, worst_wound));
    healed->hp = std::min(before + amount, cap);
    const double gained = std::max(0.0, healed->hp - before);
    if (gained > 0)
        mods_perform_event("player_healed", patient, gained, healed->hp);
    return gained;
}
