#include "game/raid/departure.h"

#include "core/log.h"
#include "dialogue/guidance.h"
#include "engine/world/rooms.h"
#include "foundation/save_files.h"
#include "game/menu/quit_prompts.h"
#include "game/saves/hub_savers.h"
#include "inventory/inventory.h"
#include "inventory/inventory_target.h"
#include "inventory/pre_raid_backup.h"
#include "player/item_arms.h"
#include "player/local_player.h"
#include "progression/achievements.h"
#include "ui/layers.h"
#include "world/location.h"
#include "world/raid_tally.h"

namespace {

constexpr const char* free_kit = "Can get free equipment";

// Whoever leaves the game on a raid loses as much as in a death, so he may ask for a free kit as well. The slot is sometimes
// written until the hub's room has ended, so it keeps this right throughout the raid. Meanwhile the former one waits in "raid".
void promise_free_kit()
{
    db_write_ext("raid", free_kit, "value", db_read_ext("general", free_kit, "value", true));
    db_write_ext("general", free_kit, "value", true);
}

}

void restore_free_kit_right() { db_write_ext("general", free_kit, "value", db_read_ext("raid", free_kit, "value", true)); }

void go_to_map(area_id area, bool skip_backup)
{
    if (!map_exists(area)) {
        trace("There is no way to map ", static_cast<int>(area));
        return;
    }
    // Already on the way: a second backup would lack what is at risk.
    if (room_change_waits() && inventory_target_db() == "raid")
        return;
    {
        const db_batch batch;  // one write: the slot keeps this moment for the whole raid
        db_write_ext("raid", "Map", "Map id", static_cast<int>(area));
        if (const player* const who = local_player())
            player_stop_using_item(*who);  // on arrival, a full pack would have no room for what is in the hand
        ftue_first_departure();
        save_hub_state();
        welcometozazuzcity_achievement();
        if (!skip_backup) {
            db_write_ext("pre_raid", "inventory_value", "pre_raid", inventory_get_total_value());
            inventory_handle_pre_raid_backup(true);
            promise_free_kit();
            steam_stat_increment("raidsstarted");
        }
    }
    if (skip_backup)
        raid_tally_keep();
    last_run_succeeded() = false;
    inventory_set_target_db_to_raid();
    uiDefaultOnion().Clear();
    go_to_room(raid_room);
}
