/*
 * Picks a set of sounds for one footstep and plays a random clip from it. The choice narrows step
 * by step: the hub first, then the walker's footstep type, and for the ground type the surface
 * underfoot. A set without variants means silence, and it ends the call before a player's
 * equipment can rattle.
 */
#include "npc/actors/footsteps.h"

#include "core/random.h"
#include "engine/audio/audio.h"
#include "engine/world/tiles.h"
#include "environment/sound/sound_tables.h"
#include "player/local_player.h"
#include "world/location.h"
#include "worldgen/map_generator.h"

namespace {

constinit kind_ref sound_controller_kind{"sound_controller"};

constexpr double step_priority = 5, bag_priority = 11, clips_in_percent = 35;
constexpr point to_the_feet{0, 8};
constexpr double hub_floor_ends = 1195;  // the yard lies below

// Sounds whose names end in 1 to `variants`.
struct sound_set {
    std::string_view name;
    int variants = 4;
};
constexpr sound_set silence{"", 0};
constexpr sound_set grass{"snd_walk_grass_"}, concrete{"snd_walk_concrete_"}, mud{"snd_walk_mud_"}, dirt{"snd_walk_dirt_"},
    wood{"snd_walk_wood_"}, metal{"snd_walk_metal_"}, snow{"snd_walk_snow_"};
constexpr sound_set dog{"snd_walk_dog_", 5}, big{"snd_walk_big_"}, large_monster{"snd_walk_large_monster_", 5};
constexpr sound_set rattle{"snd_equipment_rattle_"}, metal_clip{"snd_equipment_metal_clip_"};

sound_set floor_sounds(const tile_map* floor, point feet)
{
    // A missing floor layer is treated like tile 0.
    switch (grid_footstep(floor ? floor->at(feet) : 0)) {
    case footstep_material::concrete: return concrete;
    case footstep_material::wood: return wood;
    case footstep_material::metal: return metal;
    }
    return silence;
}

// The first match wins: indoor floor, snow, road, then floor kind. A road under snow therefore
// sounds like snow. Indoors and road are tested at the walker's own position, the rest 8 px lower
// at the feet.
sound_set ground_sounds(point walker)
{
    const map_generator* const map = raid_map();
    const point feet = walker + to_the_feet;
    // Without a raid map there is no indoor layer to ask, so the outdoor tests decide.
    if (map && is_indoors(walker))
        return floor_sounds(map->layer_tileset_floor_indoor, feet);
    if (is_snow_at(feet))
        return snow;
    if (is_road_at(walker))
        return concrete;
    switch (floor_kind_at(feet)) {
    case floor_kind::dirt:
    case floor_kind::swamp_dirt: return dirt;
    case floor_kind::concrete: return concrete;
    case floor_kind::grass: return grass;
    // Floor kinds that aren't listed sound like mud in the swamp and like grass elsewhere.
    default: return map_is(area_id::swamp) ? mud : grass;
    }
}

sound_set step_sounds(point walker, footstep_type type)
{
    // At y 1194 the tile of the "Floor" layer decides, and from 1195 on it is dirt.
    if (is_in_hub())
        return walker.y < hub_floor_ends ? floor_sounds(tile_map_on("Floor"), walker + to_the_feet) : dirt;
    switch (type) {
    case footstep_type::ground: return ground_sounds(walker);
    case footstep_type::dog: return dog;
    case footstep_type::big: return big;
    case footstep_type::large_monster: return large_monster;
    default: return silence;
    }
}

void play_one_of(sound_set set, double priority, const sound_emitter* from = nullptr)
{
    // Clip numbers start at 1, so `grass` gives "snd_walk_grass_1" to "snd_walk_grass_4". An empty
    // set must not get here, because its range would run from 1 to 0.
    const std::string name = std::string(set.name) + to_text(cosmetic_random().whole(1, set.variants));
    play_sound(sound_by_name(name), priority, false, 1, 1, from);
}

}

void choose_footstep_sound(const instance& walker, footstep_type type, const sound_emitter& emitter_walk)
{
    const sound_set steps = step_sounds(walker.position(), type);
    // Tested before the first clip, so without a sound controller neither steps nor rattle are
    // heard.
    if (steps.variants == 0 || !exists(sound_controller_kind))
        return;
    play_one_of(steps, step_priority, &emitter_walk);
    if (!object_is_player(walker))
        return;
    // Equipment is played without an emitter and at priority 11 against 5 for the step.
    play_one_of(rattle, bag_priority);
    if (cosmetic_random().chance(clips_in_percent))
        play_one_of(metal_clip, bag_priority);
}
