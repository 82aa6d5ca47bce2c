/*
 * Breaks the border between paving and soil into irregular pieces, pixel by pixel, and draws the
 * paving of the view. A rim is built for the view on each call: it notes which cells are paved,
 * scatters one piece per cell, and gives each pixel near the border to the piece whose middle is
 * nearest. Cells on the border then become horizontal runs of equal pixels, while paved cells away
 * from it are drawn whole. The runs come last, with the pattern of the slabs beneath their tints.
 */
#include "worldgen/ground/town/broken_slabs.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/town/paved_view.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <utility>
#include <vector>

using namespace worldgen;

namespace {

enum class look : std::uint8_t { soil, slab, crack };

// A piece of the rim, one for each cell. It lies as a whole or not at all.
struct piece {
    // In pixels from the rim's first cell on, not in places of the map.
    point middle;
    bool lies = false, is_loose = false, is_cracked = false;
};

// What each pixel of an area shows.
class rim {
public:
    rim(const paved_view& seen, const cell_area& area)
        : first_{area.left - around, area.top - around},
          paved_(area.right - area.left + 1 + 2 * around, area.bottom - area.top + 1 + 2 * around, false, false),
          pieces_(paved_.columns(), paved_.rows(), {}, {}),
          looks_(paved_.columns() * tile_size, paved_.rows() * tile_size, look::soil, look::soil)
    {
        // Each pass reads the neighbours of a cell in the result of the pass before, so each
        // covers a ring less than the last. With three cells around, the looks still reach one
        // cell beyond the view, which shown_at needs when it glances up, down or left.
        each_cell(whole(paved_), [&](cell c) { paved_.set(c, seen.is_paved(first_ + c)); });
        each_cell(whole(paved_).grown(-1), [&](cell c) { pieces_.set(c, break_off(c)); });
        each_cell(whole(paved_).grown(-2), [&](cell c) {
            if (is_rim(c))
                crumble(c);
            else if (paved_.get(c))
                looks_.fill(c.column * tile_size, c.row * tile_size, (c.column + 1) * tile_size - 1, (c.row + 1) * tile_size - 1,
                    look::slab);
        });
    }

    look at(point place) const { return looks_.get(place.x - first_.column * tile_size, place.y - first_.row * tile_size); }
    bool ends_at(cell c) const { return is_rim(c + first_ * -1); }
    bool is_paved(cell c) const { return paved_.get(c.column - first_.column, c.row - first_.row); }

private:
    static constexpr int around = 3;  // cells: the rows above an area, and the pieces around those

    // Places inside count from the first cell on.
    bool paved_at(point place) const { return paved_.get(cell_of(place.x, tile_size), cell_of(place.y, tile_size)); }

    // Is there paving or soil within a distance?
    bool is_near(point place, double far, bool paving) const
    {
        // Nine points are tried, the place itself among them, and not the whole square. For a
        // distance of 9 the corners are nearly 13 pixels away.
        for (const double aside : {-far, 0.0, far})
            for (const double down : {-far, 0.0, far})
                if (paved_at(place + point{aside, down}) == paving)
                    return true;
        return false;
    }

    // True on both sides of the border, so pieces can also lie on the soil next to the paving.
    bool is_rim(cell c) const { return holds(paved_, area_of(c).grown(1), !paved_.get(c)); }

    piece break_off(cell c) const
    {
        constexpr double slid = 9, burst = 12, loose_ones = 45, cracked_ones = 40;
        // The cell of the map goes in, not the one counted from first_, so a piece keeps its shape
        // when the view moves.
        random_source looks = looks_of((c + first_) * 3);
        const point middle = c.corner() + point{looks.real(0.1, 0.9), looks.real(0.1, 0.9)} * tile_size;
        const bool is_loose = !paved_at(middle) && looks.chance(loose_ones) && is_near(middle, slid, true);
        // A loose piece lies on soil itself, so it passes the test for nearby soil and can be
        // cracked as well.
        return {middle, is_loose || paved_at(middle), is_loose, looks.chance(cracked_ones) && is_near(middle, burst, false)};
    }

    void crumble(cell c)
    {
        // The pieces of the cell and its eight neighbours. Crumbling stays one ring inside the
        // filled pieces, so find has one for each.
        std::array<piece, 9> near;
        each_cell(area_of(c).grown(1),
            [&, next = near.begin()](cell beside) mutable { *next++ = *pieces_.find(beside.column, beside.row); });
        for (int y = c.row * tile_size; y < (c.row + 1) * tile_size; ++y)
            for (int x = c.column * tile_size; x < (c.column + 1) * tile_size; ++x)
                looks_.set(x, y, look_among(near, {x + 0.5, y + 0.5}));
    }

    look look_among(const std::array<piece, 9>& pieces, point place) const
    {
        constexpr double soil_reaches = 7, gap = 1.6, hair = 1;
        const piece* nearest = nullptr;
        double least = 1e9, second = 1e9;  // squares of distances
        for (const piece& one : pieces) {
            const point way = one.middle - place;
            const double away = way.x * way.x + way.y * way.y;
            if (away < least) {
                second = std::exchange(least, away);
                nearest = &one;
            } else
                second = std::min(second, away);
        }
        // Where the nearest piece is gone, paving stays if no soil is found 7 pixels away;
        // otherwise the soil eats into it.
        if (!nearest->lies)
            return paved_at(place) && !is_near(place, soil_reaches, false) ? look::slab : look::soil;
        if (!nearest->is_loose && !nearest->is_cracked)
            return look::slab;
        // This is zero where two pieces meet and grows away from there. At distances of 10 and
        // 11.2 it is 1.2: soil beside a loose piece, but still slab on one that is merely cracked.
        // Looseness is asked first, and its gap is wider than the hair.
        const double to_the_next = std::sqrt(second) - std::sqrt(least);
        return nearest->is_loose && to_the_next < gap   ? look::soil
            : nearest->is_cracked && to_the_next < hair ? look::crack
                                                        : look::slab;
    }

    cell first_;
    // Must stay declared before the two grids below, whose sizes are taken from it while they are
    // built.
    grid<bool> paved_;
    grid<piece> pieces_;
    grid<look> looks_;
};

// What a row of pixels shows. One sees the front of the slabs below their lower edges, and light lies along all others.
enum class shown { nothing, slab, crack, lit, edge, front, foot };

// Equal pixels side by side in one row, at most a cell wide; at is the leftmost.
struct run {
    shown what;
    point at;
    double width;
};

shown shown_at(const rim& broken, point place)
{
    constexpr int thick = 4;
    const auto is_soil = [&](int aside, int down) { return broken.at(place + point{double(aside), double(down)}) == look::soil; };
    if (is_soil(0, 0)) {
        // Soil one to three pixels below a slab shows its front, and the fourth its foot. Farther
        // down it is bare.
        for (int up = 1; up <= thick; ++up)
            if (!is_soil(0, -up))
                return up < thick ? shown::front : shown::foot;
        return shown::nothing;
    }
    // Asked before the light, so a sliver one pixel high becomes a lower edge.
    if (is_soil(0, 1))
        return shown::edge;
    if (is_soil(0, -1) || is_soil(-1, 0))
        return shown::lit;
    return broken.at(place) == look::crack ? shown::crack : shown::slab;
}

void find_runs(const rim& broken, cell c, std::vector<run>& runs)
{
    for (int y = 0; y < tile_size; ++y)
        for (int x = 0; x < tile_size; ++x) {
            const point place = c.corner() + point{double(x), double(y)};
            const shown what = shown_at(broken, place);
            // The list is shared by all cells, so x > 0 keeps a run from growing out of the cell
            // before.
            if (x > 0 && !runs.empty() && runs.back().what == what && runs.back().at.y == place.y)
                ++runs.back().width;
            else
                runs.push_back({what, place, 1});
        }
}

void draw_runs(const paved_view& seen, const std::vector<run>& runs)
{
    struct paint {
        colour tint;
        double alpha;
    };
    // By what is shown: nothing and slabs need none.
    constexpr std::array<paint, 7> paints{{{}, {}, {rgb(40, 38, 44), 0.55}, {rgb(226, 214, 184), 0.2}, {rgb(226, 214, 184), 0.42},
        {rgb(72, 66, 68), 1}, {rgb(36, 34, 42), 0.8}}};
    static const sprite_id pixel("s_1pixel");
    // Relies on the order of shown: slab, crack, lit and edge lie on the pattern, while front and
    // foot are tint alone.
    for (const run& one : runs)
        if (one.what >= shown::slab && one.what <= shown::edge)
            draw_part_of_pattern(seen.slab, 0, one.at, {one.width, 1});
    for (const run& one : runs)
        if (const auto& [tint, alpha] = paints[std::size_t(one.what)]; alpha > 0)
            draw_sprite(pixel, 0, one.at, one.width, 1, 0, tint, alpha);
}

}

void draw_broken_slabs(const paved_view& seen)
{
    const cell_area view = cells_in_view(seen.map);
    const rim broken(seen, view);
    std::vector<run> runs;
    each_cell(view, [&](cell c) {
        if (broken.ends_at(c))
            find_runs(broken, c, runs);
        else if (broken.is_paved(c))
            draw_part_of_pattern(seen.slab, 0, c.corner(), {tile_size, tile_size});
    });
    draw_runs(seen, runs);
}
