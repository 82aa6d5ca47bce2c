/*
 * Lays a sign on the ground cell by cell. The letter picks the picture, the cell's looks pick one
 * of its variants, and a letter without a picture, a cell out of view or ground of another kind is
 * skipped.
 */
#include "worldgen/ground/places/painted_signs.h"

#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/patterned_ground.h"

using namespace worldgen;

void draw_painted_sign(const map_generator& map, const cell_area& view, const painted_sign& shown, cell middle, bedding below)
{
    constexpr std::string_view pieces = "#abcd/-|";  // in the order of the pictures
    constexpr int variants = 4;
    static const sprite_id paint("s_floor_paint_pieces"), plants_and_rain("s_floor_concrete_cover");
    // The first row sets the width, so a sign needs at least one row, and no other may be shorter.
    const int width = int(shown.rows[0].size()), height = int(shown.rows.size());
    const cell first = middle + cell{-width / 2, -height / 2};
    each_cell(area_of(first, width, height), [&](cell c) {
        const char letter = shown.rows[std::size_t(c.row - first.row)][std::size_t(c.column - first.column)];
        const std::size_t piece = pieces.find(letter);
        if (piece == pieces.npos || !view.contains(c) || !centrepiece_sites::is_bedding(map, c, below))
            return;
        // The letter b has index 2, so its variants start at frame 8.
        const double worn = ground_shown_on(map, c).growth,
                     frame = double(int(piece) * variants + looks_of(c).whole(0, variants - 1));
        draw_sprite(paint, frame, c.corner(), 1, 1, 0, shown.tint, 1 - 0.2 * worn);
        if (below == bedding::paving)
            draw_part_of_pattern(plants_and_rain, 0, c.corner(), {tile_size, tile_size});
    });
}
