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
#include <vector>

using namespace worldgen;

namespace {

// What stands in place of what, with the same box. A picture shows a rockery for green and one for withered land, then beds, then
// landmarks. Every other piece of concrete has crystals in a rockery, or in a landmark, which comes last.
struct furniture {
    std::string_view replaced, picture;
    int beds, landmarks = 0, with_crystals = 0;
    bool is_concrete = false;
};
constexpr std::array<furniture, 8> furnishings{{{"s_concrete_32x16", "s_park_low", 3, 0, 1, true},
    {"s_concrete_16x32", "s_park_narrow", 2, 1, 1, true}, {"s_concrete_32x48", "s_park_tall", 1, 2, 3, true},
    {"s_brick_2x1", "s_park_low", 3}, {"s_brick_1x2", "s_park_narrow", 2, 1}, {"s_brick_2x2", "s_park_square", 2, 1},
    {"s_container_distrutto_small", "s_park_small", 1}, {"s_container_distrutto_big", "s_park_long", 2}}};
constexpr int rockeries = 2;

// Beds lie in gardens and in the sun of a scene. Elsewhere, and on roads, there are rockeries.
bool is_tended(const map_generator& map, point place)
{
    using namespace centrepiece_sites;
    constexpr double around_a_scene = 90;
    constexpr point around_a_garden{1.2 * half_width * tile_size, 1.2 * half_height * tile_size};
    const auto lies_around = [&](const site& garden) {
        const point aside = place - garden.middle.corner();
        return std::hypot(aside.x / around_a_garden.x, aside.y / around_a_garden.y) < 1;
    };
    return is_natural_soil(map, cell_at(place))
        && (distance_to_scene(place) < around_a_scene || std::ranges::any_of(clearings_on(map), lies_around));
}

// A piece's own place is its lower left corner.
point inside(const instance& piece) { return piece.position() + point{8, -8}; }

class park {
public:
    explicit park(const map_generator& map) : map_(map) {}

    void furnish(instance& piece, const furniture& own)
    {
        constexpr colour in_front = rgb(222, 218, 200), in_the_background = rgb(186, 190, 176);
        const point place = inside(piece);
        const bool tended = is_tended(map_, place), has_crystals = own.is_concrete && int(piece.frame) % 2 == 0;
        piece.set_sprite(own.picture);
        piece.frame = has_crystals ? frame_with_crystals(own, tended, place) : frame_of(own, tended, place);
        piece.tint = in_light_of_meadow(tended ? in_front : in_the_background, place);
    }

private:
    int frame_of(const furniture& own, bool tended, point place)
    {
        if (!tended)
            return poison_around(place) >= blight::withered;
        const int landmarks_from = rockeries + own.beds;
        return own.landmarks && has_room_for_landmark(place) ? landmarks_from + int(landmarks_.size()) % own.landmarks
                                                             : rockeries + int(looks_of(cell_at(place)).whole(0, own.beds - 1));
    }

    int frame_with_crystals(const furniture& own, bool tended, point place)
    {
        const int first = rockeries + own.beds + own.landmarks, last = first + own.with_crystals - 1;
        if (first == last)
            return first;
        return tended && has_room_for_landmark(place) ? last : int(looks_of(cell_at(place)).whole(first, last - 1));
    }

    // Each view has one.
    bool has_room_for_landmark(point place)
    {
        constexpr double width = 330, height = 200;
        const bool has_room = std::ranges::none_of(
            landmarks_, [&](point other) { return std::hypot((other.x - place.x) / width, (other.y - place.y) / height) < 1; });
        if (has_room)
            landmarks_.push_back(place);
        return has_room;
    }

    const map_generator& map_;
    std::vector<point> landmarks_;
};

}

void furnish_park(const map_generator& map)
{
    if (map.area != area_id::mall)
        return;
    park around_the_mall(map);
    for (instance& piece : each(family::decor_parent, who::asleep_too)) {
        const auto own =
            std::ranges::find(furnishings, piece.sprite(), [](const furniture& one) { return sprite_id(one.replaced); });
        if (own != furnishings.end() && !is_paved(ground_shown_on(map, cell_at(inside(piece))).floor))
            around_the_mall.furnish(piece, *own);
    }
}
