/*
 * Puts at most one puddle into each box of the map and paints it in level runs of pixels.
 * find_puddle looks for a kerb, or failing that for open slabs, and only the place and size of the
 * water are kept. Each time a puddle is drawn, draw_puddle works out its shoreline again from the
 * looks of its cell, so it comes out the same. water_on_slabs tells for each pixel whether it is
 * dry, wet, shore or water, and that decides between a plain tint and the mirrored sky.
 */
#include "worldgen/ground/town/kerb_puddles.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/centrepieces.h"
#include "worldgen/ground/town/paved_view.h"
#include "worldgen/ground/town/square_pattern.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

// Water that lies along a level line. `out` leads down from the kerb over the slabs, or up; without a kerb it is zero.
struct puddle {
    // In px. It lies on the kerb itself, or in the centre of the water if there is no kerb.
    point middle;
    int out = 0;
    int half_length = 0;
    // Px that the water reaches from the kerb, or its full breadth in the open, before the
    // shoreline is shaped.
    double widest = 0;
};

room_state<kept_by_box<std::optional<puddle>>> known_puddles;
constexpr cell box_size{15, 10};

// Slabs that no street covers.
bool is_open_slab(const paved_view& seen, cell c)
{
    const map_generator& map = seen.map;
    return seen.is_paved(c) && map.is_walkable(c) && map.layer_tileset_road->at(c.middle()) == 0
        && map.layer_tileset_parking->at(c.middle()) == 0;
}

bool is_plain_around(cell c)
{
    // Tests the cell and those three to its left and right, not the ones between.
    constexpr int across = 3;
    return is_plain_paving(c) && is_plain_paving(c + cell{across, 0}) && is_plain_paving(c + cell{-across, 0});
}

// For seven cells in a row, the cell and the next one outwards must be open slabs, and the one
// behind must be something else that can be walked on. That lets a street pass, but not a wall.
bool is_along_a_kerb(const paved_view& seen, cell c, int out)
{
    constexpr int half = 3;
    for (int aside = -half; aside <= half; ++aside) {
        const cell here = c + cell{aside, 0}, beyond = here + cell{0, -out};
        if (!is_open_slab(seen, here) || !is_open_slab(seen, here + cell{0, out}) || is_open_slab(seen, beyond)
            || !seen.map.is_walkable(beyond))
            return false;
    }
    return is_plain_around(c) && !lies_in_a_centrepiece(seen.map, c);
}

// Slabs reach up to the kerb of a street, which lies inside of the street's tiles.
point kerb_beside(const map_generator& map, cell c, int out)
{
    constexpr double in_a_tile = 14;
    // The border between the cell and its neighbour on the kerb's side. One px further on is the
    // neighbour's tile, and if that is a street, the kerb is 14 px into it.
    const point edge = c.middle() - point{0, out * tile_size / 2.0};
    return map.layer_tileset_road->at(edge - point{0, double(out)}) ? edge - point{0, out * in_a_tile} : edge;
}

// One lies in each box of the map at most, at a kerb if there is one.
std::optional<puddle> find_puddle(const paved_view& seen, cell box)
{
    constexpr int salt = 3181, tries = 40, in_the_open = 10;
    constexpr double share_of_boxes = 60;  // percent
    if (!looks_of(box).chance(share_of_boxes))
        return {};
    // Other looks than those that decided whether the box has a puddle, so that the place does not
    // depend on that throw.
    random_source looks = looks_of(box + cell{salt, 0});
    for (int i = 0; i < tries; ++i) {
        const cell c{box.column * box_size.column + int(looks.whole(0, box_size.column - 1)),
            box.row * box_size.row + int(looks.whole(0, box_size.row - 1))};
        for (const int out : {1, -1})
            if (is_along_a_kerb(seen, c, out))
                return puddle{kerb_beside(seen.map, c, out), out, int(looks.whole(38, 66)), looks.real(15, 26)};
        // Only the last ten of the forty tries accept a place without a kerb, so a kerb has thirty
        // tries to itself.
        if (i >= tries - in_the_open && is_open_slab(seen, c) && is_plain_around(c) && !lies_in_a_centrepiece(seen.map, c))
            return puddle{c.middle(), 0, int(looks.whole(30, 54)), looks.real(17, 27)};
    }
    return {};
}

// Water stops at a joint that lies close to its shore.
double up_to_a_joint(double reach)
{
    constexpr double apart = 16, close = 4;
    // A reach of 19 is 3 px from the joint at 16 and becomes 16; a reach of 22 is 6 px away and
    // stays. Joint 0 does not count, or the thin ends of the water would vanish.
    const double joint = apart * std::round(reach / apart);
    return joint > 0 && std::abs(joint - reach) <= close ? joint : std::round(reach);
}

// How far the water reaches over the slabs at each px of its length. It has a bay.
std::vector<double> reach_of(const puddle& one, random_source& looks)
{
    const double phase = looks.real(0, 6), lean = looks.real(-0.35, 0.35);
    std::vector<double> reach;
    // Px `along` is stored at along + half_length, which depth_at relies on. The half length must
    // not be 0, as the share is divided by it.
    for (int along = -one.half_length; along <= one.half_length; ++along) {
        const double share = double(along) / one.half_length, swing = std::sin(along / 18.0 + phase),
                     round = std::sqrt(std::max(0.0, 1 - share * share));
        // `round` closes the water at both ends. The factor lies between 0.72 - 0.2 - 0.35 = 0.17
        // and 1.27, so the reach does not turn negative.
        reach.push_back(up_to_a_joint(one.widest * round * (0.72 + 0.2 * swing + lean * share)));
    }
    return reach;
}

// What one sees of a puddle. Pixels count from its middle.
class water_on_slabs {
public:
    // Ordered from the outside inwards.
    enum kind { dry, wet_slab, far_shore, near_shore, shoal, deep_water };

    // Takes its numbers from `looks` at once, so what the caller draws afterwards depends on it.
    // The puddle is held by reference and must outlive this.
    water_on_slabs(const puddle& one, random_source& looks) : one_(one), reach_(reach_of(one, looks)) {}

    kind at(int along, int down) const
    {
        constexpr double shallow = 1;
        const double depth = depth_at(along, down);
        if (depth <= -damp)
            return dry;
        if (depth <= 0)
            return wet_slab;
        // The shores are found from the pixels above and below. Water only one px high counts as
        // far shore, since that is asked first.
        if (depth_at(along, down - 1) <= 0)
            return far_shore;
        if (depth_at(along, down + 1) <= 0)
            return near_shore;
        return depth <= shallow ? shoal : deep_water;
    }

    int first_row() const  // that the water may reach
    {
        const int highest = int(std::ranges::max(reach_));
        // The top row of the sky picture goes here: at the kerb if the water leads down from it,
        // at the farthest reach if it leads up, and half the reach above the middle in the open.
        return one_.out > 0 ? 0 : one_.out < 0 ? -highest : -highest / 2;
    }

    static constexpr int damp = 3;  // px of wet slabs around the water

private:
    // In px from the shore, and negative outside.
    double depth_at(int along, int down) const
    {
        // One px beyond the damp rim, so that at() calls it dry.
        constexpr double far_outside = -damp - 1;
        // The second test cuts off the far side of the kerb. In the open `out` is 0 and the
        // product is never negative, so both sides stay.
        if (std::abs(along) > one_.half_length || down * one_.out < 0)
            return far_outside;
        const double here = reach_[std::size_t(along + one_.half_length)];
        // At a kerb, with a reach of 20, the px 5 rows out is 15 deep. In the open the same reach
        // is split into 10 px on each side of a wavy middle line.
        return one_.out ? here - down * one_.out : here / 2 - std::abs(down - 3 * std::sin(along / 17.0));
    }

    const puddle& one_;
    std::vector<double> reach_;
};

void draw_puddle(const puddle& one)
{
    static const sprite_id sky("s_floor_mirrored_sky");
    const sprite_facts& picture = sprite_info(sky);
    random_source looks = looks_of(cell_at(one.middle));
    const water_on_slabs water(one, looks);
    const double frame = double(looks.whole(0, picture.frames - 1));
    // Must cover the reach, the 4 px that a joint may add and the damp rim, or the shore is cut
    // off. A widest reach of 15 gives 24 + 3 = 27 rows.
    const int half_width = one.half_length, half_height = int(one.widest * 1.6) + water_on_slabs::damp;
    const int first_row = water.first_row();
    const draw_scope scope;
    for (int down = -half_height; down <= half_height; ++down)
        for (int from = -half_width, to = from; from <= half_width; from = to) {
            // Gathers neighbouring pixels of one kind into a single run. The first pixel always
            // matches itself, so `to` moves on by at least one and the loop ends.
            const water_on_slabs::kind what = water.at(from, down);
            while (to <= half_width && water.at(to, down) == what)
                ++to;
            const point at = one.middle + point{double(from), double(down)};
            const auto fill = [&](colour tint, double alpha) {
                drawing().colour = tint;
                drawing().alpha = alpha;
                draw_rectangle(at.x, at.y, at.x + to - from - 1, at.y);
            };
            const auto mirror_sky = [&](double alpha) {
                // Water taller than the picture repeats its last row. Columns count from the left
                // end of the water, so `left` is not negative.
                const int row = std::clamp(down - first_row, 0, picture.height - 1), left = (from + half_width) % picture.width;
                draw_sprite_part(sky, frame, left, row, std::min(to - from, picture.width - left), 1, at, 1, 1, white, alpha);
            };
            switch (what) {
            case water_on_slabs::dry: break;
            case water_on_slabs::wet_slab: fill(rgb(20, 26, 44), 0.3); break;
            case water_on_slabs::far_shore: fill(rgb(20, 26, 44), 0.42); break;
            case water_on_slabs::near_shore: fill(rgb(150, 176, 190), 0.26); break;
            case water_on_slabs::shoal: mirror_sky(0.58); break;
            case water_on_slabs::deep_water: mirror_sky(0.84); break;
            }
        }
}

}

void draw_kerb_puddles(const paved_view& seen)
{
    // A puddle may stretch up to 66 px to either side of its middle, so one from outside of the
    // view can still be seen.
    constexpr int reach = 5;  // cells
    known_puddles->each_near(
        cells_in_view(seen.map).grown(reach), box_size, {seen.map.grid_tile_w, seen.map.grid_tile_h},
        [&](cell box) { return find_puddle(seen, box); },
        [](const std::optional<puddle>& one) {
            if (one)
                draw_puddle(*one);
        });
}
