// The controller's slower work. No timer runs while the game is paused.

#include "core/random.h"
#include "engine/input/input.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/controller.h"
#include "game/culling.h"
#include "game/raid/air_drop.h"
#include "game/raid/raid_result.h"
#include "npc/spawning/periodic_spawns.h"
#include "quests/quest_progress.h"
#include "world/debug_mode.h"
#include "world/location.h"
#include "worldgen/map_generator.h"
#include "worldgen/motion_grid.h"

namespace {

// Frames.
constexpr double recount_period = 120, deferred_save_period = 200;
constexpr double arrival = 10;  // by then everybody in the hub has drawn his goods and quests
constexpr double culling_period = 20, low_spec_culling_period = 60;
constexpr double mall_wave_period = 3600, city_wave_period = 7200;
constexpr double air_drop_unit = 9000;  // the drop comes after two to five of these

// Rolled once, when the air drop's timer rings, so about one raid in five that lasts that long and
// has a place for it gets a drop.
constexpr double air_drop_percent = 20;

}

void controller::arm_timers()
{
    if (!is_in_raid())  // the generator arms it once the map stands
        set_timer(timer_motion_grid, is_in_hub() ? 1 : 10);
    set_timer(timer_quest_items, 60);
    // whole(1, 4) plus one gives 2 to 5 units, so the drop is decided between 18000 and 45000
    // frames after arrival.
    set_timer(timer_air_drop, air_drop_unit * static_cast<double>(1 + game_random().whole(1, 4)));
    set_timer(timer_culling, 15);
    // Only the first wave comes this soon; on_timer sets the longer period of the map for those
    // after it.
    set_timer(timer_periodic_spawns, 600);
    set_timer(timer_deferred_saves, is_in_hub() ? arrival : deferred_save_period);
}

// Work that repeats sets its own timer again. The motion grid, the start of raid culling and the
// air drop don't, so they happen once for each time they are armed.
void controller::on_timer(int number)
{
    switch (number) {
    case timer_motion_grid: return make_motion_grid();
    case timer_quest_items:
        set_timer(timer_quest_items, recount_period);
        // The timer keeps running after the result is saved, but the quest items are no longer
        // counted.
        if (!raid_result_is_saved())
            quest_items_recount();
        return;
    // From now on cull() chooses cull_raid.
    case timer_raid_culling: this_room().disattiva = true; return;
    case timer_air_drop: return maybe_drop_supplies();
    case timer_culling: return cull();
    case timer_periodic_spawns:
        // On other maps the timer isn't set again, so its first ring is also its last.
        if (map_is(area_id::mall) || map_is(area_id::city)) {
            set_timer(timer_periodic_spawns, map_is(area_id::mall) ? mall_wave_period : city_wave_period);
            periodic_spawns();
        }
        return;
    case timer_deferred_saves: set_timer(timer_deferred_saves, deferred_save_period); return db_force_save_flush_soft();
    default: return instance::on_timer(number);
    }
}

void controller::cull()
{
    set_timer(timer_culling, settings_get(setting::low_spec) ? low_spec_culling_period : culling_period);
    // Leaves out this pass in the frame in which Escape goes down, since that key may also begin a
    // pause. The timer is already set, so the next pass comes as usual.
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
    // An airdrop_x of 0 means that the map has no place for a drop.
    if (!raid || airdrop_created_ || raid->airdrop_x == 0)
        return;
    // Debug mode skips the roll, so the drop is certain there.
    if (!general_debug() && !game_random().chance(air_drop_percent))
        return;
    airdrop_created_ = true;
    drop_supplies(raid->airdrop_x, raid->airdrop_y);
}
