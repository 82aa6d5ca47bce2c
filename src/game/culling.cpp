#include "game/culling.h"

#include "ai/ai_world.h"
#include "engine/sleep.h"
#include "game/controller.h"
#include "game/location.h"
#include "player/local_player.h"
#include "quests/quest_state.h"

#include <span>

namespace {

constexpr const char* singletons[] = {
    "platform_pump", "gamepad", "cursor", "sprite_downloader", "action_prompt", "LootLocker", "mods", "news"};
constexpr const char* room_parts[] = {"map_generator", "loading_map", "mouse", "sound_controller", "light_controller",
    "meteo_controller", "snow_draw", "minimap", "surface_aim", "shader_controller", "object_shadow", "camera", "vertex_props",
    "train"};

void wake_kinds(std::span<const char* const> names)
{
    for (const char* name : names)
        wake_kind(kind_by_name(name));
}

// The lighthouse throws its light up the map.
void wake_lighthouse_beam(const controller& room, const rectangle& area)
{
    static constinit kind_ref faro{"faro"};
    const instance* tower = map_is(area_id::swamp) ? nearest(faro, room.position(), nullptr, who::asleep_too) : nullptr;
    if (tower && distance(tower->position(), room.position()) < 270 && quest_is_active("clear_swamp"))
        wake_inside({area.left, area.top - area.height(), area.right, area.top});
}

}

rectangle active_area_around(point centre) { return {centre.x - 480, centre.y - 270, centre.x + 480, centre.y + 270}; }

void wake_singletons() { wake_kinds(singletons); }
void wake_room_parts() { wake_kinds(room_parts); }

void cull_raid(const controller& room)
{
    const rectangle area = active_area_around(room.position());
    ai_human_before_cull(area);
    sleep_outside(area, &room);
    wake_singletons();
    wake_kind(kind_by_name("player_parent"));
    wake_inside(area);
    wake_room_parts();
    wake_lighthouse_beam(room, area);
    if (player_all_dead()) {
        ai_human_before_cull(area, true);
        sleep_kind(kind_by_name("npc_parent"));
    }
}

void cull_hub(const controller& room)
{
    if (!exists(kind_by_name("camera")))
        return;
    sleep_kind(kind_by_name("solid"));
    sleep_kind(kind_by_name("light"));
    wake_inside(active_area_around(room.position()));
    wake_singletons();
    wake_kind(kind_by_name("player_parent"));
    wake_room_parts();
}
