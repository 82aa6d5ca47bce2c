/*
 * Swaps the pictures of rocks and rubble around the mall in two passes. furnish_park first gathers
 * the pieces that the table knows and that don't lie on paving. It then hands the whole list to a
 * park, which remembers those near a scene, and has it furnish them one by one. A tended piece
 * gets a bed, a landmark or a basin, and the others get boulders if their picture has them. What
 * was given out earlier steers later choices, so the order of the pieces counts.
 */
#include "worldgen/ground/places/park_stones.h"

#include "core/find.h"
#include "world/families.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/places/apart.h"
#include "worldgen/ground/places/centrepiece_sites.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/wild/light_on_scenery.h"
#include "worldgen/ground/wild/meadow_light.h"
#include "worldgen/ground/wild/scenery_looks.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <utility>
#include <vector>

using namespace worldgen;

namespace {

// What stands in place of what, with the same box. A picture shows boulders, then beds, then landmarks.
struct furniture {
    std::string_view replaced, picture;
    int beds, landmarks = 0, boulders = 0;
    bool has_basin = false;
    // The basin is the last frame: s_park_tall has one bed and two landmarks, so it is frame 3.
    int basin() const { return boulders + beds + landmarks; }
};
constexpr std::array<furniture, 8> furnishings{{{"s_concrete_32x16", "s_park_low", 4},
    {"s_concrete_16x32", "s_park_narrow", 4, 1}, {"s_concrete_32x48", "s_park_tall", 1, 2, 0, true},
    {"s_brick_2x1", "s_park_low", 4}, {"s_brick_1x2", "s_park_narrow", 4, 1}, {"s_brick_2x2", "s_park_square", 3, 1},
    {"s_container_distrutto_small", "s_park_small", 1, 0, boulders_in_a_park},
    {"s_container_distrutto_big", "s_park_long", 2, 0, boulders_in_a_park}}};

constexpr double around_a_scene = 90;

// Scales the offset so that the edge around a garden becomes a circle of radius 1. Scaled offsets
// of 0.6 in both directions give 0.85 and lie inside, 0.8 in both give 1.13 and lie outside.
bool lies_in_a_garden(const map_generator& map, point place)
{
    using namespace centrepiece_sites;
    constexpr point around_a_garden{1.2 * half_width * tile_size, 1.2 * half_height * tile_size};
    return std::ranges::any_of(clearings_on(map), [&](const site& garden) {
        const point aside = place - garden.middle.corner();
        return std::hypot(aside.x / around_a_garden.x, aside.y / around_a_garden.y) < 1;
    });
}

// A piece's own place is its lower left corner.
point inside(const instance& piece) { return piece.position() + point{8, -8}; }

struct replaced_piece {
    instance* piece;
    const furniture* own;
};

class park {
public:
    park(const map_generator& map, const std::vector<replaced_piece>& pieces) : map_(map)
    {
        // This list is complete before the first piece is furnished, or early pieces would miss
        // neighbours that come later.
        for (const replaced_piece& one : pieces)
            if (const point place = inside(*one.piece); distance_to_scene(place) < around_a_scene)
                in_scenes_.push_back(place);
    }

    void furnish(instance& piece, const furniture& own)
    {
        const point place = inside(piece);
        // Crystals are looked up by the old sprite and frame, which tend may then overwrite.
        if (is_tended(place))
            tend(piece, own, place, has_crystals(piece.sprite(), int(piece.frame)));
        else if (own.boulders) {
            // The light is worked out last, since it reads the new sprite and frame.
            piece.set_sprite(own.picture);
            piece.frame = unlike_others(own.picture, place, 0, own.boulders);
            piece.tint = light_on_scenery_at(piece.position(), piece.sprite(), int(piece.frame));
        }
    }

private:
    // Beds lie in gardens, and together in the sun of a scene. Elsewhere, there are boulders.
    bool is_tended(point place) const
    {
        constexpr double together = 46;
        const auto is_neighbour = [&](point other) { return other != place && distance(other, place) < together; };
        return is_natural_soil(map_, cell_at(place))
            && (lies_in_a_garden(map_, place)
                || (distance_to_scene(place) < around_a_scene && std::ranges::any_of(in_scenes_, is_neighbour)));
    }

    void tend(instance& piece, const furniture& own, point place, bool shines)
    {
        constexpr colour in_front = rgb(222, 218, 200);
        // A shining piece keeps its crystals unless it can become a basin. The basin is tested
        // first because asking for room also claims it.
        if (shines && !(own.has_basin && has_room_for_landmark(place)))
            return;
        piece.set_sprite(own.picture);
        piece.frame = shines ? own.basin() : bed_or_landmark(own, place);
        piece.tint = in_light_of_meadow(in_front, place);
    }

    int bed_or_landmark(const furniture& own, point place)
    {
        // Landmarks take turns by the number of places claimed, this one included: with one
        // claimed, s_park_tall shows frame 0 + 1 + 1 % 2 = 2, with two it shows frame 1. Pieces
        // without landmarks don't ask for room, and so don't use it up.
        return own.landmarks && has_room_for_landmark(place) ? own.boulders + own.beds + int(landmarks_.size()) % own.landmarks
                                                             : unlike_others(own.picture, place, own.boulders, own.beds);
    }

    // Each view has one.
    bool has_room_for_landmark(point place) { return takes_place_apart(landmarks_, place, {330, 200}); }

    // The one of `count` frames whose like stands farthest away.
    int unlike_others(std::string_view picture, point place, int first, int count)
    {
        distances_to_kinds away(count);
        for (int kind = 0; kind < count; ++kind)
            for (const point other : shown_[{picture, first + kind}])
                away.add(kind, distance(other, place));
        const int own = first + away.farthest(count);
        shown_[{picture, own}].push_back(place);
        return own;
    }

    const map_generator& map_;
    std::vector<point> in_scenes_, landmarks_;
    // The keys view the literals in furnishings, which outlive the park.
    std::map<std::pair<std::string_view, int>, std::vector<point>> shown_;  // by picture and frame
};

}

void furnish_park(const map_generator& map)
{
    if (map.area != area_id::mall)
        return;
    std::vector<replaced_piece> pieces;
    for (instance& piece : each(family::decor_parent, who::asleep_too)) {
        const auto* own = find_in(furnishings, piece.sprite(), [](const furniture& one) { return sprite_id(one.replaced); });
        if (own && !lies_on_paving(inside(piece)))
            pieces.push_back({&piece, own});
    }
    // Pieces that can hold a basin choose first, before other landmarks take the room. Otherwise,
    // the order stays as it was.
    std::ranges::stable_partition(pieces, [](const replaced_piece& one) { return one.own->has_basin; });
    park around_the_mall(map, pieces);
    for (const replaced_piece& one : pieces)
        around_the_mall.furnish(*one.piece, *one.own);
}
