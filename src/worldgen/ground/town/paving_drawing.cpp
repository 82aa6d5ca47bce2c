#include "worldgen/ground/town/paving_drawing.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/town/paved_view.h"
#include "worldgen/ground/town/paving_litter.h"

#include <algorithm>
#include <cmath>
#include <vector>

using namespace worldgen;

namespace {

// Paving is drawn twice, first its dark face.
struct layer {
    point shift;
    colour tint = white;
};
constexpr colour face_colour = rgb(84, 79, 86);

// Leaves out what hangs over the neighbours.
void draw_patterned_cell(sprite_id picture, cell c)
{
    const point hang = sprite_info(picture).origin;
    draw_sprite_part(picture, frame_of_pattern(picture, c), hang.x, hang.y, tile_size, tile_size, c.corner().x, c.corner().y);
}

sprite_id slab_of(area_id area)
{
    switch (area) {
    case area_id::mall: return "s_floor_pavers";
    case area_id::city: return "s_floor_setts";
    case area_id::power_plant: return "s_floor_graphite";
    default: return "s_floor_concrete";
    }
}

// Fills the corner of a cell of soil, where paving lies on two sides, up to the diagonal. So kerbs run slantwise around beds and
// playgrounds, not in steps. What hangs over the end of each row is the kerb; the dark face below it is seen from the front only.
void draw_slanting_end(sprite_id picture, cell c, const neighbours& paved, const layer& face)
{
    const point hang = sprite_info(picture).origin, at = c.corner();
    const double frame = frame_of_pattern(picture, c);
    const auto draw_row = [&](int row, double left, double width, double x, const layer& layer) {
        const point place = point{x, at.y + row} + layer.shift;
        draw_sprite_part(picture, frame, left, hang.y + row, width, 1, place.x, place.y, 1, 1, layer.tint);
    };
    const auto draw_kerb = [&](int row, double filled, const layer& layer) {
        if (paved.left)
            draw_row(row, hang.x + tile_size, hang.x, at.x + filled, layer);
        else
            draw_row(row, 0, hang.x, at.x + tile_size - filled - hang.x, layer);
    };
    for (int row = 0; paved.up && row < tile_size - int(face.shift.y); ++row)
        draw_kerb(row, tile_size - 1 - row, face);
    for (int row = 0; row < tile_size; ++row) {
        const double filled = paved.up ? tile_size - 1 - row : row, from = paved.left ? 0 : tile_size - filled;
        draw_row(row, hang.x + from, filled, at.x + from, {{}, white});
        draw_kerb(row, filled, {{}, white});
    }
}

// A break across the corners of a cell: how far it reaches down and across from each.
struct broken_corners {
    struct corner {
        double down = 0, across = 0;
    };
    corner upper_left, upper_right, lower_left, lower_right;

    // A corner breaks where `test` passes for both cells beside it.
    template <typename Test> broken_corners(cell c, Test test)
    {
        random_source looks = looks_of(c);
        const neighbours beside(c, test);
        const auto broken = [&looks](bool breaks) {
            const double down = double(looks.whole(3, 9)), across = double(looks.whole(3, 9));
            return breaks ? corner{down, across} : corner{};
        };
        upper_left = broken(beside.up && beside.left);
        upper_right = broken(beside.up && beside.right);
        lower_left = broken(beside.down && beside.left);
        lower_right = broken(beside.down && beside.right);
    }
    bool any() const { return upper_left.down + upper_right.down + lower_left.down + lower_right.down > 0; }

    // How many px of a row are broken off at the left and at the right; `y` counts from the cell's upper edge.
    static double taken(const corner& upper, const corner& lower, double y)
    {
        const auto share = [](const corner& one, double from_corner) {
            return one.down > 0 ? std::round(one.across * (1 - from_corner / one.down)) : -tile_size;
        };
        return std::max(share(upper, y), share(lower, tile_size - 1 - y));
    }
    double left(double y) const { return taken(upper_left, lower_left, y); }
    double right(double y) const { return taken(upper_right, lower_right, y); }
};

// One row of a pattern's picture, from `left` to `right` px of the cell.
void draw_row(sprite_id picture, cell c, double y, double left, double right, point shift, colour tint)
{
    const point hang = sprite_info(picture).origin, at = c.corner() + shift;
    if (left < right)
        draw_sprite_part(
            picture, frame_of_pattern(picture, c), left + hang.x, y + hang.y, right - left, 1, at.x + left, at.y + y, 1, 1, tint);
}

// What is left of a slab without its corners. `overhang` says how far it reaches beyond its cell.
void draw_broken_slab(
    sprite_id picture, cell c, const broken_corners& gone, double overhang, point shift = {}, colour tint = white)
{
    for (double y = -overhang; y < tile_size + overhang; ++y)
        draw_row(picture, c, y, std::max(-overhang, gone.left(y)), tile_size + std::min(overhang, -gone.right(y)), shift, tint);
}

// Pieces of slabs that reach into a bare cell from its corners.
void draw_corner_pieces(sprite_id picture, cell c, const broken_corners& lying, point shift, colour tint)
{
    for (double y = 0; y < tile_size; ++y) {
        draw_row(picture, c, y, 0, std::min(lying.left(y), tile_size * 1.0), shift, tint);
        draw_row(picture, c, y, std::max(tile_size - lying.right(y), 0.0), tile_size, shift, tint);
    }
}

// The floor images reach over the soil where paving ends, and show a kerb there with a dark face below. Between paved cells, that
// edge is hidden by the cells themselves.
void draw_with_kerbs(const paved_view& seen)
{
    constexpr layer face{{1, 2}, face_colour};
    const auto is_paved = [&](int column, int row) { return seen.is_paved(column, row); };
    for (const auto& [shift, tint] : {face, layer{}})
        for (const cell c : seen.ends)
            draw_patterned(seen.slab, c, shift, tint);
    for (const std::vector<cell>& cells : {std::cref(seen.inner), std::cref(seen.ends)})
        for (const cell c : cells)
            draw_patterned_cell(seen.slab, c);
    for (const cell c : seen.bare_beside)
        if (const neighbours paved(c, is_paved); paved.up != paved.down && paved.left != paved.right)
            draw_slanting_end(seen.slab, c, paved, face);
}

// Slabs without a kerb are broken where they end, also across the corners of their cells.
void draw_broken(const paved_view& seen)
{
    constexpr layer face{{0, 2}, rgb(112, 104, 100)};
    const double overhang = sprite_info(seen.slab).origin.x;
    const auto is_paved = [&](int column, int row) { return seen.is_paved(column, row); };
    const auto is_bare = [&](int column, int row) { return !seen.is_paved(column, row); };
    for (const auto& [shift, tint] : {face, layer{}}) {
        for (const cell c : seen.ends)
            if (const broken_corners gone(c, is_bare); gone.any())
                draw_broken_slab(seen.slab, c, gone, overhang, shift, tint);
            else
                draw_patterned(seen.slab, c, shift, tint);
        for (const cell c : seen.bare_beside)
            if (const broken_corners lying(c, is_paved); lying.any())
                draw_corner_pieces(seen.slab, c, lying, shift, tint);
    }
    for (const cell c : seen.inner)
        draw_patterned_cell(seen.slab, c);
    for (const cell c : seen.ends)
        draw_broken_slab(seen.slab, c, broken_corners(c, is_bare), 0);
}

}

void draw_paving(const map_generator& map)
{
    const paved_view seen(map);
    if (map.area == area_id::city || map.area == area_id::mall)
        draw_with_kerbs(seen);
    else
        draw_broken(seen);
    draw_paving_litter(seen);
}

paved_view::paved_view(const map_generator& map) : map(map), slab(slab_of(map.area))
{
    each_cell(cells_in_view(map), [&](cell c) {
        const neighbours beside(c, [&](int column, int row) { return is_paved(column, row); });
        if (is_paved(c.column, c.row))
            (beside.all() ? inner : ends).push_back(c);
        else if (beside.any())
            bare_beside.push_back(c);
    });
}

bool paved_view::is_paved(int column, int row) const { return has_slabs(map, column, row); }
