#include "worldgen/ground/town/paving_drawing.h"

#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/town/broken_slabs.h"
#include "worldgen/ground/town/paved_view.h"
#include "worldgen/ground/town/paving_litter.h"

#include <functional>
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
    draw_sprite_part(picture, frame_of_pattern(picture, c), hang.x, hang.y, tile_size, tile_size, c.corner());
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
        draw_sprite_part(picture, frame, left, hang.y + row, width, 1, place, 1, 1, layer.tint);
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

// The floor images reach over the soil where paving ends, and show a kerb there with a dark face below. Between paved cells, that
// edge is hidden by the cells themselves.
void draw_with_kerbs(const paved_view& seen)
{
    constexpr layer face{{1, 2}, face_colour};
    const auto is_paved = [&](cell c) { return seen.is_paved(c); };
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

}

void draw_paving(const map_generator& map)
{
    const paved_view seen(map);
    if (map.area == area_id::city || map.area == area_id::mall)
        draw_with_kerbs(seen);
    else
        draw_broken_slabs(seen);
    draw_paving_litter(seen);
}

paved_view::paved_view(const map_generator& map) : map(map), slab(slab_of(map.area))
{
    each_cell(cells_in_view(map), [&](cell c) {
        const neighbours beside(c, [&](cell near) { return is_paved(near); });
        if (is_paved(c))
            (beside.all() ? inner : ends).push_back(c);
        else if (beside.any())
            bare_beside.push_back(c);
    });
}

bool paved_view::is_paved(cell c) const { return has_slabs(map, c); }
