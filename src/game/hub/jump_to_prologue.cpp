/*
 * Sends a slot that still owes the prologue from the hub to the raid room. on_create decides
 * whether it is needed, the timer prepares the inventory and leaves, and until then on_gui_end
 * covers the screen in black.
 */
#include "game/hub/jump_to_prologue.h"

#include "engine/graphics/draw.h"
#include "engine/world/rooms.h"
#include "foundation/save_database.h"
#include "foundation/save_files.h"
#include "game/menu/quit_prompts.h"
#include "game_ui/hud/screen_space.h"
#include "inventory/inventory_target.h"
#include "inventory/pre_raid_backup.h"
#include "ui/layers.h"
#include "world/location.h"

void jump_to_prologue::on_create()
{
    constexpr int frames_for_the_hub_to_settle = 30;
    if (!db_read_ext("general", "prologue", "play").truthy() || db_read_ext("general", "prologue", "map_done").truthy())
        return destroy(*this);
    set_timer(0, frames_for_the_hub_to_settle);
}

// Unlike a departure by train this counts no raid.
void jump_to_prologue::on_timer(int)
{
    // Has to be read before the target changes: inventory_target_db() names another database after
    // inventory_set_target_db_to_raid, and the loadout is written there.
    const value loadout = db_read_ext(inventory_target_db(), "loadout", "id", "equipment_1");
    {
        const db_batch batch;
        db_write_ext("raid", "Map", "Map id", static_cast<int>(area_id::prologue));
        inventory_handle_pre_raid_backup(true);
    }
    last_run_succeeded() = false;
    inventory_set_target_db_to_raid();
    db_write_ext(inventory_target_db(), "loadout", "id", loadout);
    uiDefaultOnion().Clear();
    go_to_room(raid_room);
}

void jump_to_prologue::on_gui_end() const
{
    const gui_scope hud(hud_width, hud_height);
    const draw_scope scope;
    drawing().colour = black;
    drawing().alpha = 1;
    // Reaches 10 beyond each edge, so that no strip of the hub shows.
    draw_rectangle(-10, -10, hud_width + 10, hud_height + 10);
}
