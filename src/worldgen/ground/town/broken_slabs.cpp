#include "worldgen/ground/town/broken_slabs.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/town/paved_view.h"

#include <array>
#include <cmath>
#include <vector>

using namespace worldgen;

namespace {

constexpr int piece_size = 16;

// A piece of the rim lies as a whole or not at all.
struct piece {
    point middle;
    bool lies = false, is_loose = false, is_cracked = false;
};

class rim {
public:
    rim(const paved_view& seen, const rectangle& area)
        : seen_(seen), first_(cell_at({area.left, area.top}, piece_size) + cell{-1, -1}),
          pieces_(int(area.right - area.left) / piece_size + 4, int(area.bottom - area.top) / piece_size + 4, {}, {})
    {
        for (int row = 0; row < pieces_.rows(); ++row)
            for (int column = 0; column < pieces_.columns(); ++column)
                pieces_.set(column, row, break_off(first_ + cell{column, row}));
    }

    enum look { soil, slab, crack };
    look at(point place) const
    {
        constexpr double soil_reaches = 7, gap = 1.6, hair = 1;
        const bool is_paved = paved_at(place);
        const auto [nearest, to_the_next] = nearest_to(place);
        if (is_paved && !nearest->lies)
            return is_near(place, soil_reaches, false) ? soil : slab;
        if (!nearest->lies || (nearest->is_loose && to_the_next < gap))
            return soil;
        return nearest->is_cracked && to_the_next < hair ? crack : slab;
    }

private:
    struct found {
        const piece* nearest;
        double to_the_next;  // how much farther the next one is
    };

    bool paved_at(point place) const { return seen_.is_paved(cell_of(place.x, tile_size), cell_of(place.y, tile_size)); }

    // Is there paving or soil within a distance?
    bool is_near(point place, double far, bool paving) const
    {
        for (const double aside : {-far, 0.0, far})
            for (const double down : {-far, 0.0, far})
                if (paved_at(place + point{aside, down}) == paving)
                    return true;
        return false;
    }

    piece break_off(cell of_lattice) const
    {
        constexpr double slid = 9, burst = 12, loose_ones = 45, cracked_ones = 40;
        random_source looks = looks_of(of_lattice * 3);
        const point middle = (of_lattice.as_point() + point{looks.real(0.1, 0.9), looks.real(0.1, 0.9)}) * piece_size;
        const bool is_loose = !paved_at(middle) && looks.chance(loose_ones) && is_near(middle, slid, true);
        return {middle, is_loose || paved_at(middle), is_loose, looks.chance(cracked_ones) && is_near(middle, burst, false)};
    }

    found nearest_to(point place) const
    {
        const cell own = cell_at(place, piece_size) + first_ * -1;
        const piece* nearest = nullptr;
        double least = 1e9, second = 1e9;
        each_cell(area_of(own).grown(1), [&](cell near) {
            const piece& one = pieces_.cells()[std::size_t(near.row * pieces_.columns() + near.column)];
            const double away = distance(one.middle, place);
            if (away < least) {
                second = least;
                least = away;
                nearest = &one;
            } else if (away < second)
                second = away;
        });
        return {nearest, second - least};
    }

    const paved_view& seen_;
    cell first_;
    grid<piece> pieces_;
};

// What a row of pixels shows. One sees the front of the slabs below their lower edges, and light lies along all others.
enum class shown { nothing, slab, crack, lit, edge, front, foot };

struct run {
    shown what;
    point at;
    double width;
};

void find_runs(const rim& broken, cell c, std::vector<run>& runs)
{
    constexpr int thick = 4, high = tile_size + thick + 1, wide = tile_size + 2;
    std::array<std::array<rim::look, wide>, high> looks;  // from `thick` px above the cell to 1 px below it
    for (int y = 0; y < high; ++y)
        for (int x = 0; x < wide; ++x)
            looks[std::size_t(y)][std::size_t(x)] = broken.at(c.corner() + point{x - 0.5, y - thick + 0.5});
    const auto is_soil = [&](int x, int y) { return looks[std::size_t(y + thick)][std::size_t(x + 1)] == rim::soil; };
    const auto what_at = [&](int x, int y) {
        if (is_soil(x, y)) {
            for (int up = 1; up <= thick; ++up)
                if (!is_soil(x, y - up))
                    return up < thick ? shown::front : shown::foot;
            return shown::nothing;
        }
        if (is_soil(x, y + 1))
            return shown::edge;
        if (is_soil(x, y - 1) || is_soil(x - 1, y))
            return shown::lit;
        return looks[std::size_t(y + thick)][std::size_t(x + 1)] == rim::crack ? shown::crack : shown::slab;
    };
    for (int y = 0; y < tile_size; ++y)
        for (int x = 0, from = 0; x < tile_size; from = x) {
            const shown what = what_at(x, y);
            while (x < tile_size && what_at(x, y) == what)
                ++x;
            if (what != shown::nothing)
                runs.push_back({what, c.corner() + point{double(from), double(y)}, double(x - from)});
        }
}

void draw_runs(const paved_view& seen, const std::vector<run>& runs)
{
    struct paint {
        colour tint;
        double alpha;
    };
    constexpr std::array<paint, 7> paints{{{}, {}, {rgb(40, 38, 44), 0.55}, {rgb(226, 214, 184), 0.2}, {rgb(226, 214, 184), 0.42},
        {rgb(72, 66, 68), 1}, {rgb(36, 34, 42), 0.8}}};
    static const sprite_id pixel("s_1pixel");
    for (const run& one : runs)
        if (one.what != shown::front && one.what != shown::foot)
            draw_part_of_pattern(seen.slab, 0, one.at, {one.width, 1});
    for (const run& one : runs)
        if (const auto& [tint, alpha] = paints[std::size_t(one.what)]; alpha > 0)
            draw_sprite(pixel, 0, one.at.x, one.at.y, one.width, 1, 0, tint, alpha);
}

}

void draw_broken_slabs(const paved_view& seen)
{
    const cell_area view = cells_in_view(seen.map);
    const rim broken(seen, pixels_of(view.grown(2)));
    std::vector<run> runs;
    each_cell(view, [&](cell c) {
        int paved = 0;
        each_cell(area_of(c).grown(1), [&](cell near) { paved += seen.is_paved(near.column, near.row); });
        if (paved == 9)
            draw_part_of_pattern(seen.slab, 0, c.corner(), {tile_size, tile_size});
        else if (paved > 0)
            find_runs(broken, c, runs);
    });
    draw_runs(seen, runs);
}
