/*
 * Keeps the scenery pieces in one list and files the number of each in the 256-pixel cells that
 * its area touches, so that a search looks at few pieces. Adding, removing and searching share
 * each_cell(), which has to find the same cells for the same area each time. That holds because
 * neither the grid nor the area of a listed piece changes.
 */
#include "engine/world/scenery.h"

#include "core/grid.h"
#include "engine/space/masks.h"
#include "engine/world/rooms.h"
#include "engine/world/world_parts.h"

#include <algorithm>

namespace {
constexpr double cell_size = 256;

struct {
    std::vector<scenery_piece> pieces;
    int changes = 0;
    grid<std::vector<int>> cells;  // made for the first piece; those outside the room are in the outermost cells
} scenery_grid;

template <typename Visit> void each_cell(const rectangle& area, Visit visit)
{
    auto& cells = scenery_grid.cells;
    // Clamping puts what lies outside into the border cells, for pieces and searches alike, so
    // they still meet. A room 480 wide has columns 0 and 1; x = 700 would be column 2 and goes to
    // 1.
    const auto column = [&](double x) { return std::clamp(cell_of(x, cell_size), 0, cells.columns() - 1); };
    const auto row = [&](double y) { return std::clamp(cell_of(y, cell_size), 0, cells.rows() - 1); };
    for (int r = row(area.top); r <= row(area.bottom); ++r)
        for (int c = column(area.left); c <= column(area.right); ++c)
            visit(cells.cells()[std::size_t(r) * cells.columns() + c]);
}
}

scenery_piece scenery_like(const instance& piece)
{
    return {piece.kind(), piece.sprite(), piece.frame, piece.position(), piece.x_scale(), piece.y_scale(), piece.angle(),
        piece.depth, piece.tint, picture_area(piece)};
}

int add_scenery(const instance& like)
{
    // Made once from the room's size at this moment. Removed pieces keep their record, so the list
    // does not become empty again before forget_scenery().
    if (scenery_grid.pieces.empty())
        scenery_grid.cells = {cell_of(room_width(), cell_size) + 1, cell_of(room_height(), cell_size) + 1, {}, {}};
    const int piece = scenery_count();
    ++scenery_grid.changes;
    scenery_grid.pieces.push_back(scenery_like(like));
    each_cell(scenery_grid.pieces.back().area, [piece](std::vector<int>& cell) { cell.push_back(piece); });
    return piece;
}

void remove_scenery(int piece)
{
    if (!scenery(piece))
        return;
    // Has to come before the record is emptied, since the stored area tells which cells hold the
    // number. The empty kind then marks the piece as removed.
    each_cell(scenery_grid.pieces[piece].area, [piece](std::vector<int>& cell) { std::erase(cell, piece); });
    scenery_grid.pieces[piece] = {};
    ++scenery_grid.changes;
}

const scenery_piece* scenery(int piece)
{
    return piece >= 0 && piece < scenery_count() && scenery_grid.pieces[piece].kind ? &scenery_grid.pieces[piece] : nullptr;
}

int scenery_count() { return static_cast<int>(scenery_grid.pieces.size()); }
int scenery_changes() { return scenery_grid.changes; }

void scenery_in(const rectangle& area, std::vector<int>& pieces)
{
    pieces.clear();
    // Without cells the clamp in each_cell() would get an upper bound below its lower one, which
    // is undefined.
    if (scenery_grid.pieces.empty())
        return;
    const auto touches = [&](int piece) { return scenery_grid.pieces[piece].area.overlaps(area); };
    each_cell(
        area, [&](const std::vector<int>& cell) { std::copy_if(cell.begin(), cell.end(), std::back_inserter(pieces), touches); });
    // A piece that spans several cells is found once in each. From cells with 0, 2 and 1, 2 comes
    // 0, 2, 1, 2, which ends as 0, 1, 2. unique() drops only neighbours, so sorting comes first.
    std::sort(pieces.begin(), pieces.end());
    pieces.erase(std::unique(pieces.begin(), pieces.end()), pieces.end());
}

bool scenery_is_near(point place, double reach, kind_id kind)
{
    std::vector<int> pieces;
    scenery_in(square_around(place, reach), pieces);
    return std::ranges::any_of(pieces, [&](int number) {
        const scenery_piece& piece = scenery_grid.pieces[number];
        // The search goes by picture, this test by `place`: a wide picture that reaches into the
        // square does not count by itself.
        return is_a(piece.kind, kind) && distance(piece.place, place) < reach;
    });
}

void forget_scenery() { scenery_grid = {}; }
