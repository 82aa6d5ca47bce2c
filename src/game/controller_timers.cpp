// The controller's slower work. No timer runs while the game is paused.

#include "core/random.h"
#include "engine/input/input.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/controller.h"
#include "game/culling.h"
#include "game/raid/air_drop.h"
#include "npc/spawning/periodic_spawns.h"
#include "quests/quest_progress.h"
#include "world/debug_mode.h"
#include "world/location.h"
#include "worldgen/map_generator.h"
#include "worldgen/motion_grid.h"

void controller::on_timer(int number)
{
    switch (number) {
    case timer_motion_grid: return make_motion_grid();
    case timer_quest_items: set_timer(timer_quest_items, 120); return quest_items_recount();
    case timer_raid_culling: this_room().disattiva = true; return;
    case timer_air_drop: return maybe_drop_supplies();
    case timer_culling: return cull();
    case timer_periodic_spawns:
        if (map_is(area_id::mall) || map_is(area_id::city)) {
            set_timer(timer_periodic_spawns, map_is(area_id::mall) ? 3600 : 7200);
            periodic_spawns();
        }
        return;
    case timer_deferred_saves: set_timer(timer_deferred_saves, 200); return db_force_save_flush_soft();
    default: return instance::on_timer(number);
    }
}

void controller::cull()
{
    set_timer(timer_culling, settings_get(setting::low_spec) ? 60 : 20);
    if (key_pressed(keys::escape))
        return;
    if (this_room().disattiva)
        cull_raid(*this);
    else if (is_in_hub())
        cull_hub(*this);
}

void controller::maybe_drop_supplies()
{
    const map_generator* raid = is_in_raid() ? raid_map() : nullptr;
    if (!raid || airdrop_created_ || raid->airdrop_x == 0)
        return;
    if (!general_debug() && !game_random().chance(20))
        return;
    airdrop_created_ = true;
    drop_supplies(raid->airdrop_x, raid->airdrop_y);
}
