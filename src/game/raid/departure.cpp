#include "game/raid/departure.h"

#include "core/log.h"
#include "dialogue/guidance.h"
#include "dialogue/services.h"
#include "engine/world/rooms.h"
#include "foundation/save_files.h"
#include "game/menu/leaving.h"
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

constexpr const char *free_kit = "free kit", *was_due = "was due";

// Leaving the game on a raid costs as much as a death, so it gives the right to another free kit, too. But the slot isn't written
// then, so it has the right from the departure on. A survivor gets back what "raid" remembers.
void promise_free_kit()
{
    db_write_ext("raid", free_kit, was_due, free_kit_is_due());
    set_free_kit_due(true);
}

}

void restore_free_kit_right() { set_free_kit_due(db_read_ext("raid", free_kit, was_due, true).truthy()); }

void go_to_map(area_id area, bool skip_backup)
{
    if (!map_exists(area)) {
        trace("There is no way to map ", static_cast<int>(area));
        return;
    }
    if (game_is_closing())  // the slot would lose what is at risk on a raid that never begins
        return;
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
