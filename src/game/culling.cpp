/*
 * Puts instances outside the active area to sleep and wakes those inside it. Both cull functions
 * work in the same order: first they put to sleep broadly, then they wake the area, and then the
 * kinds that have to run wherever they are.
 */
#include "game/culling.h"

#include "ai/core/ai_world.h"
#include "combat/bullets/casing.h"
#include "engine/world/sleep.h"
#include "game/controller.h"
#include "npc/off_screen.h"
#include "player/local_player.h"
#include "quests/quest_state.h"
#include "world/families.h"
#include "world/kind_register.h"
#include "world/location.h"

#include <span>

namespace {

constinit kind_ref camera_kind{"camera"}, lighthouse_kind{"faro"};

void wake_kinds(std::span<const kind_id> kinds)
{
    for (const kind_id kind : kinds)
        wake_kind(kind);
}

// True when the lighthouse is in sight during the quest "clear_swamp", in which the player switches it on. Its beam falls far up
// the map, so the active area has to reach further there.
bool shows_lighthouse_beam(point centre)
{
    constexpr double in_sight = 270;
    // Searches sleeping instances too, since the tower may have been culled already and its beam
    // would then never bring it back.
    const instance* tower = map_is(area_id::swamp) ? nearest(lighthouse_kind, centre, nullptr, who::asleep_too) : nullptr;
    return tower && distance(tower->position(), centre) < in_sight && quest_is_active("clear_swamp");
}

}

rectangle active_area_around(point centre)
{
    constexpr double across = 480, down = 270;
    // The area is normally 960 by 540. With the beam in sight it reaches 810 up instead of 270,
    // which makes it 960 by 1080.
    const double up = shows_lighthouse_beam(centre) ? 3 * down : down;
    return {centre.x - across, centre.y - up, centre.x + across, centre.y + down};
}

void before_cull(const rectangle& area)
{
    combat_before_cull(area);
    ai_human_before_cull(area);
}

void wake_singletons() { wake_kinds(never_asleep_kinds()); }
void wake_room_parts() { wake_kinds(never_culled_kinds()); }

void cull_raid(const controller& room)
{
    const rectangle area = active_area_around(room.position());
    before_cull(area);
    sleep_outside(area, &room);
    wake_singletons();
    wake_kind(family::player_parent);
    npc_off_screen_spread(area);
    wake_inside(area);
    wake_room_parts();
    // Comes last, as the waking above would otherwise undo the sleep of the NPCs.
    if (player_all_dead()) {
        ai_human_before_cull(area, true);
        sleep_kind(family::npc_parent);
    }
}

void cull_hub(const controller& room)
{
    if (!exists(camera_kind))
        return;
    // All walls and lights fall asleep for a moment, and the next call wakes the near ones.
    sleep_kind(family::solid);
    sleep_kind(family::light);
    wake_inside(active_area_around(room.position()));
    wake_singletons();
    wake_kind(family::player_parent);
    wake_room_parts();
}
