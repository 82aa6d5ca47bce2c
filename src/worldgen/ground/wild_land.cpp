/*
 * Adds the carpets of thicket and glade, and the plants that stand on them, to a list of growths
 * for the cells in view. land_on turns the openness and poison of the ground into one kind of land
 * for each half cell, and add_carpets and add_plants both go by its answer, so that plants agree
 * with the carpet below them. add_carpets works out the land with a margin around the view,
 * gathers the pictures by kind and layer, and appends them in that order. The plants follow after
 * all carpets, because add_wild_land calls the two in turn.
 */
#include "worldgen/ground/wild_land.h"

#include "worldgen/ground/cell_looks.h"
#include "worldgen/ground/ground_shown.h"
#include "worldgen/ground/large_places.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace worldgen;

namespace {

// In the order in which they are laid. Each map has these four in `s_floor_carpet`.
enum carpet { thicket, dead_thicket, glade, straw, carpets, bare = carpets };

constexpr int half_cell = tile_size / 2;  // carpets are cut out in half cells, which give them a round outline
constexpr double heart_of_thicket = 0.31, heart_of_glade = 0.65;

// The block of frames for an area. Areas without a block of their own share the last one, so a new
// number here needs frames to match in the carpet, edge and field sprites.
int place_of(area_id area) { return area == area_id::mall ? 0 : area == area_id::makeshift_camp ? 1 : 2; }

struct land {
    carpet lies = bare;
    bool is_heart = false;
    // Equal means the same kind and the same heart. The neighbour test in add_carpets compares
    // `lies` alone, so no rim is laid between a heart and its outer part.
    friend bool operator==(land, land) = default;
};

land land_on(const map_generator& map, cell half)
{
    const cell own{cell_of(half.column, 2), cell_of(half.row, 2)};
    const ground_shown ground = ground_shown_on(map, own);
    if (!ground.takes_carpet)
        return {};
    // A half cell lies three times as close to the middle of its own cell as to those of its neighbours.
    const int across = half.column % 2 ? 1 : -1, down = half.row % 2 ? 1 : -1;
    const auto openness = [&](int column, int row) { return ground_shown_on(map, own + cell{column, row}).openness; };
    // The weights come to 9/16 for the own cell, 3/16 for each of the two beside it and 1/16 for
    // the diagonal one. With 0.8 here and 0.4 in the other three the result is 0.625, just short
    // of a glade's heart.
    const double here = std::lerp(
        std::lerp(ground.openness, openness(across, 0), 0.25), std::lerp(openness(0, down), openness(across, down), 0.25), 0.25);
    const bool is_dead = ground.poison >= blight::withered;
    if (here < thicket_below)
        return {is_dead ? dead_thicket : thicket, here < heart_of_thicket};
    if (here > glade_from)
        return {is_dead ? straw : glade, here > heart_of_glade};
    return {};
}

// The foot of a carpet lies in its own shade, and its far rim in the light. Then come its outer part and its heart.
enum class part { rim, outside, heart };
struct layer {
    part where;
    point shift;
    std::array<colour, 2> tints;  // of thickets, whose heart is the darkest, and of glades, whose heart is the brightest
};
constexpr std::array<layer, 4> layers{{{part::rim, {1, 3}, {rgb(92, 96, 120), rgb(92, 96, 120)}},
    {part::rim, {-1, -1}, {white, rgb(232, 232, 224)}}, {part::outside, {0, 1}, {rgb(232, 232, 232), rgb(178, 186, 192)}},
    {part::heart, {0, 1}, {rgb(188, 196, 200), rgb(200, 204, 204)}}}};

void add_carpets(const map_generator& map, const cell_area& view, std::vector<growth>& growths)
{
    static const sprite_id picture("s_floor_carpet"), edge("s_floor_carpet_edge");
    constexpr int variants = 4, edges = 2;
    // `halves` is the view grown by one cell, in half cells, and `known` adds one more on each
    // side, so that the neighbours of the outermost ones are worked out too. A view from column 0
    // to 9 gives -2 to 21 and -3 to 22.
    const cell_area halves{view.left * 2 - 2, view.top * 2 - 2, view.right * 2 + 3, view.bottom * 2 + 3}, known = halves.grown(1);
    grid<land> lands(known.right - known.left + 1, known.bottom - known.top + 1, {}, {});
    each_cell(known, [&](cell half) { lands.set(half.column - known.left, half.row - known.top, land_on(map, half)); });
    const auto at = [&](int column, int row) { return lands.get(column - known.left, row - known.top); };
    const auto neighbours_of = [&](cell half) {
        return neighbours(half, [&](int column, int row) { return at(column, row).lies == at(half.column, half.row).lies; });
    };
    std::array<std::array<std::vector<growth>, layers.size()>, carpets> laid;
    std::array<std::vector<growth>, carpets> clumps;
    const auto lay = [&](cell c, land what, point middle, const neighbours& same, random_source looks) {
        // Frames are sorted by place, then kind, then variant. A glade in the forest has own_place
        // 2 * 4 + 2 = 10, so its carpet frames are 40 to 43 and its edge frames 20 and 21. `bare`
        // has no frames and no list in `laid`, so it must not get here.
        const int own_place = place_of(map.area) * carpets + what.lies;
        // Denser growth picks a later variant, give or take one: growth 0.6 gives 2, and so a
        // variant from 1 to 3.
        const int variant = std::clamp(int(ground_shown_on(map, c).growth * variants) + int(looks.whole(-1, 1)), 0, variants - 1);
        const double flip = looks.chance(50) ? -1 : 1;
        for (std::size_t number = 0; number < layers.size(); ++number) {
            const auto& [where, shift, tints] = layers[number];
            // Relies on the order of the enum: both thickets take the first tint, glade and straw
            // the second.
            const colour tint = tints[what.lies >= glade];
            // Both rim layers are laid only where some neighbour differs. Of the other two,
            // exactly one is laid, by whether this is heart.
            if (where == part::rim ? !same.all() : what.is_heart == (where == part::heart))
                laid[what.lies][number].push_back({picture, double(own_place * variants + variant), middle + shift, flip, tint});
        }
        if (!same.all() && looks.chance(45)) {
            constexpr double outwards = 9;
            // Points to the side where the carpet ends: if the left neighbour is the same and the
            // right one isn't, x is 1. Where both sides agree it is 0, and the clump stays in line
            // with the middle.
            const point out{double(same.left - same.right), double(same.up - same.down)};
            clumps[what.lies].push_back({edge, double(own_place * edges + variant % edges), middle + out * outwards, flip,
                layers[1].tints[what.lies >= glade]});
        }
    };
    each_cell(view.grown(1), [&](cell c) {
        const cell first{c.column * 2, c.row * 2};
        const land own = at(first.column, first.row);
        bool is_whole = true;
        each_cell(block_of(c, 2),
            [&](cell half) { is_whole = is_whole && at(half.column, half.row) == own && neighbours_of(half).all(); });
        // One picture replaces four where the whole cell and all that surrounds it are of one
        // kind. The heart must agree within the cell too, since a single picture has a single
        // tint.
        if (is_whole && own.lies != bare)
            return lay(c, own, c.middle(), neighbours_of(first), looks_of(first));
        each_cell(block_of(c, 2), [&](cell half) {
            const neighbours same = neighbours_of(half);
            // Inside a carpet only every other half cell is laid, as on a chessboard. At its
            // border each one is, or the outline would have gaps.
            if (same.all() && (half.column + half.row) % 2)  // the others cover it
                return;
            // The numbers come from the half cell itself, so a carpet doesn't change its looks
            // when the view moves.
            random_source looks = looks_of(half);
            const point aside{double(looks.whole(-2, 2)), double(looks.whole(-2, 2))};
            const point middle{(half.column + 0.5) * half_cell, (half.row + 0.5) * half_cell};
            if (const land what = at(half.column, half.row); what.lies != bare)
                lay(c, what, middle + aside, same, looks);
        });
    });
    // Kind by kind, so a later carpet comes after the whole of an earlier one, including its
    // clumps.
    for (int kind = 0; kind < carpets; ++kind) {
        for (const std::vector<growth>& layer : laid[std::size_t(kind)])
            growths.insert(growths.end(), layer.begin(), layer.end());
        growths.insert(growths.end(), clumps[std::size_t(kind)].begin(), clumps[std::size_t(kind)].end());
    }
}

// Ferns and leaves lie in thickets, and glades have fields of flowers.
void add_plants(const map_generator& map, const cell_area& view, std::vector<growth>& growths)
{
    static const sprite_id scatter("s_floor_scatter"), field("s_floor_flower_field");
    constexpr int ferns = 0, leaves = 12, variants = 4, withered = 16, sizes = 3;  // frames of these
    constexpr box_of_places undergrowth{4, 3, 80}, flowers{2, 1, 80};
    const auto add = [&](sprite_id picture, int frame, cell c, random_source& looks) {
        constexpr colour calm = rgb(206, 208, 204);  // so that people stand out from a field in the sun
        growths.push_back({picture, double(frame), c.middle(), looks.chance(50) ? -1.0 : 1.0, calm});
    };
    // The upper left half cell speaks for the whole cell.
    const auto land_at = [&](cell c) { return land_on(map, {c.column * 2, c.row * 2}).lies; };
    each_large_place(view, undergrowth, 3, [&](cell c, random_source& looks) {
        const carpet lies = land_at(c);
        if (lies == thicket || lies == dead_thicket)
            add(scatter, int(looks.whole(0, variants - 1)) + (lies == thicket ? ferns : leaves + withered), c, looks);
    });
    each_large_place(view, flowers, 0, [&](cell c, random_source& looks) {
        const double thickness = flowers_at(c.middle()).thickness;
        if (thickness > 0 && land_at(c) == glade)
            add(field, place_of(map.area) * sizes + std::min(int(thickness * 2 * sizes), sizes - 1), c, looks);
    });
}

}

void add_wild_land(const map_generator& map, const cell_area& view, std::vector<growth>& growths)
{
    add_carpets(map, view, growths);
    add_plants(map, view, growths);
}
