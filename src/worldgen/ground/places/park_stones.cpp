#include "worldgen/ground/places/park_stones.h"

#include "world/families.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/places/centrepiece_sites.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/wild/meadow_light.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace worldgen;

namespace {

// What stands in place of what, with the same box. Its last frames show crystals, which every other piece of concrete has.
struct furniture {
    std::string_view replaced, picture;
    bool is_concrete = false;
    int with_crystals = 0;  // how many frames have them
};
constexpr std::array<furniture, 8> furnishings{{{"s_concrete_32x16", "s_park_low", true, 1},
    {"s_concrete_16x32", "s_park_narrow", true, 1}, {"s_concrete_32x48", "s_park_tall", true, 2},
    {"s_brick_2x1", "s_park_low", false, 1}, {"s_brick_1x2", "s_park_narrow", false, 1}, {"s_brick_2x2", "s_park_square"},
    {"s_container_distrutto_small", "s_park_small"}, {"s_container_distrutto_big", "s_park_long"}}};

// In gardens and in the sun of a scene stands what catches the eye, and elsewhere what shrubs have overgrown.
bool leads(const map_generator& map, point place)
{
    using namespace centrepiece_sites;
    constexpr double around_a_scene = 90;
    constexpr point around_a_garden{1.2 * half_width * tile_size, 1.2 * half_height * tile_size};
    return distance_to_scene(place) < around_a_scene || std::ranges::any_of(clearings_on(map), [&](const site& garden) {
        const point aside = place - garden.middle.corner();
        return std::hypot(aside.x / around_a_garden.x, aside.y / around_a_garden.y) < 1;
    });
}

// The first frames of each picture are rockeries: one for green land, and one for withered land.
int frame_of(const furniture& own, bool is_leading, bool has_crystals, point place)
{
    constexpr int green = 0, withered = 1, first_leading = 2;
    const int plain = sprite_info(own.picture).frames - own.with_crystals;
    if (has_crystals)
        return is_leading ? plain : plain + own.with_crystals - 1;
    return is_leading                              ? int(looks_of(cell_at(place)).whole(first_leading, plain - 1))
        : poison_around(place) >= blight::withered ? withered
                                                   : green;
}

void furnish(const map_generator& map, instance& piece, const furniture& own)
{
    constexpr colour leading = rgb(222, 218, 200), in_the_background = rgb(186, 190, 176);
    const point place = piece.position();
    const bool has_crystals = own.is_concrete && int(piece.frame) % 2 == 0, is_leading = leads(map, place);
    piece.set_sprite(own.picture);
    piece.frame = frame_of(own, is_leading, has_crystals, place);
    piece.tint = in_light_of_meadow(is_leading ? leading : in_the_background, place);
}

}

void furnish_park(const map_generator& map)
{
    constexpr point inwards{8, -8};  // from its lower left corner
    if (map.area != area_id::mall)
        return;
    for (instance& piece : each(family::decor_parent, who::asleep_too)) {
        const auto own =
            std::ranges::find(furnishings, piece.sprite(), [](const furniture& one) { return sprite_id(one.replaced); });
        if (own != furnishings.end() && is_natural_soil(map, cell_at(piece.position() + inwards)))
            furnish(map, piece, *own);
    }
}
