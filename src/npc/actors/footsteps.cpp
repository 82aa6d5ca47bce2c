#include "npc/actors/footsteps.h"

#include "core/log.h"
#include "core/random.h"
#include "core/text.h"
#include "engine/audio/audio.h"
#include "engine/world/instance.h"
#include "engine/world/tiles.h"
#include "player/local_player.h"
#include "world/location.h"

#include <algorithm>
#include <string>

namespace {

constexpr double step_priority = 5, bag_priority = 11;

// Where the tile set of floors has something else than concrete.
struct floor_area {
    tile left, top, right, bottom;
    const char* material;
};
constexpr floor_area floor_areas[] = {
    {0, 12, 1, 13, "wood"}, {17, 23, 20, 23, "wood"}, {9, 16, 14, 19, "metal"}, {15, 10, 20, 10, "metal"}};

std::string floor_material(tile floor)
{
    const tile number = floor & tile_index_mask, column = number % tiles_in_a_row, row = number / tiles_in_a_row;
    const auto found = std::ranges::find_if(floor_areas,
        [&](const floor_area& a) { return column >= a.left && column <= a.right && row >= a.top && row <= a.bottom; });
    return found == std::end(floor_areas) ? "concrete" : found->material;
}

std::string ground_below(const instance& walker)
{
    constexpr double to_the_feet = 8, hub_floor_ends = 1195;
    if (!is_in_hub()) {
        NOT_BUILT("the ground of a raid that steps are heard on");
        return "grass";
    }
    const tile_map* floor = tile_map_on("Floor");
    return floor && walker.y() < hub_floor_ends ? floor_material(floor->at({walker.x(), walker.y() + to_the_feet})) : "dirt";
}

void play_one_of_four(const std::string& sounds, double priority)
{
    play_sound(sound_by_name(sounds + to_text(cosmetic_random().whole(1, 4))), priority);
}

}

void choose_footstep_sound(const instance& walker, footstep_type, const sound_emitter&)
{
    constexpr double clips_in_percent = 35;
    play_one_of_four("snd_walk_" + ground_below(walker) + "_", step_priority);
    if (!object_is_player(walker))
        return;
    play_one_of_four("snd_equipment_rattle_", bag_priority);
    if (cosmetic_random().chance(clips_in_percent))
        play_one_of_four("snd_equipment_metal_clip_", bag_priority);
}
