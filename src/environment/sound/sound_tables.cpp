/*
 * Builds the lists of sounds for bullets, picks one at random from a list, and tells from a floor
 * tile's place in the tile set what footsteps sound like there.
 */
#include "environment/sound/sound_tables.h"

#include "core/lifetime.h"
#include "core/random.h"
#include "engine/audio/audio.h"

#include <array>
#include <string>

namespace {

using sound_list = std::vector<asset_id>;

sound_list joined(sound_list first, const sound_list& second)
{
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

struct bullet_sounds {
    sound_list flesh = numbered_sounds("snd_bullet_flesh", 7), near = numbered_sounds("snd_bullet_near", 15);
    // Must stay declared before `impact`, whose initialiser copies both lists; members are
    // initialised in the order of their declaration.
    sound_list metal = numbered_sounds("snd_bullet_impact_metal", 4), glass = numbered_sounds("snd_bullet_impact_glass", 8);
    // The position in this array is the material number, so entries can't be reordered: 3 is
    // metal, 5 glass, and 6 draws from both.
    std::array<sound_list, 8> impact{sound_list{sound_by_name("snd_vuoto")}, numbered_sounds("snd_bullet_impact_concrete", 8),
        numbered_sounds("snd_bullet_impact_wood", 8), metal, numbered_sounds("snd_bullet_impact_dirt", 4), glass,
        joined(glass, metal), numbered_sounds("snd_bullet_flesh_bloody", 4)};
};
run_state<bullet_sounds> bullets;

// Where the tile set of floors has something else than concrete.
struct floor_area {
    // Columns and rows of the tile set, with both ends included.
    tile left, top, right, bottom;
    footstep_material material;
};
constexpr floor_area floor_areas[] = {{0, 12, 1, 13, footstep_material::wood}, {17, 23, 20, 23, footstep_material::wood},
    {9, 16, 14, 19, footstep_material::metal}, {15, 10, 20, 10, footstep_material::metal}};

}

std::vector<asset_id> numbered_sounds(std::string_view stem, int count)
{
    sound_list sounds;
    for (int number = 1; number <= count; ++number)
        sounds.push_back(sound_by_name(std::string(stem) + std::to_string(number)));
    return sounds;
}

std::span<const asset_id> bullet_hit_flesh() { return bullets->flesh; }
std::span<const asset_id> bullet_hit_near() { return bullets->near; }

std::span<const asset_id> bullet_impact(int material)
{
    // A negative number becomes a huge unsigned one, so the single comparison below sends it to
    // entry 0 like any number that is too large.
    const auto number = static_cast<std::size_t>(material);
    return bullets->impact[number < bullets->impact.size() ? number : 0];
}

asset_id any_sound_of(std::span<const asset_id> sounds)
{
    // An empty list gives no choice, and the caller gets an empty asset.
    const asset_id* chosen = cosmetic_random().pick(sounds);
    return chosen ? *chosen : asset_id{};
}

footstep_material grid_footstep(tile floor)
{
    // The mask leaves only the tile's index. If a row held 32 tiles, index 385 would be column 1
    // of row 12, which lies in the first area: wood.
    const tile number = floor & tile_index_mask, column = number % tiles_in_a_row, row = number / tiles_in_a_row;
    for (const floor_area& area : floor_areas)
        if (column >= area.left && column <= area.right && row >= area.top && row <= area.bottom)
            return area.material;
    return footstep_material::concrete;
}
