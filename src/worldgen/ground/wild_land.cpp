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

int place_of(area_id area) { return area == area_id::mall ? 0 : area == area_id::makeshift_camp ? 1 : 2; }

struct land {
    carpet lies = bare;
    bool is_heart = false;
    friend bool operator==(land, land) = default;
};

land land_on(const map_generator& map, cell half)
{
    const cell own{cell_of(half.column, 2), cell_of(half.row, 2)};
    const ground_shown ground = ground_shown_on(map, own);
    if (is_paved(ground.floor) || ground.surface == blight::mire
        || (map.area == area_id::makeshift_camp && ground.floor == floor_kind::dirt))  // which is a yard
        return {};
    // A half cell lies three times as close to the middle of its own cell as to those of its neighbours.
    const int across = half.column % 2 ? 1 : -1, down = half.row % 2 ? 1 : -1;
    const auto openness = [&](int column, int row) { return ground_shown_on(map, own + cell{column, row}).openness; };
    const double here = std::lerp(std::lerp(ground.openness, openness(across, 0), 0.25),
        std::lerp(openness(0, down), openness(across, down), 0.25), 0.25);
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
constexpr std::array<layer, 4> layers{{{part::rim, {1, 3}, {rgb(92, 96, 120), rgb(92, 96, 120)}}, {part::rim, {-1, -1}, {white, white}},
    {part::outside, {0, 1}, {rgb(232, 232, 232), rgb(210, 216, 222)}}, {part::heart, {0, 1}, {rgb(188, 196, 200), white}}}};

void add_carpets(const map_generator& map, const cell_area& view, std::vector<growth>& growths)
{
    static const sprite_id picture("s_floor_carpet"), edge("s_floor_carpet_edge");
    constexpr int variants = 4, edges = 2;
    const cell_area halves = cell_area{view.left * 2, view.top * 2, view.right * 2 + 1, view.bottom * 2 + 1}.grown(1);
    const cell_area known = halves.grown(1);
    grid<land> lands(known.right - known.left + 1, known.bottom - known.top + 1, {}, {});
    each_cell(known, [&](cell half) { lands.set(half.column - known.left, half.row - known.top, land_on(map, half)); });
    const auto at = [&](int column, int row) { return lands.get(column - known.left, row - known.top); };
    for (int kind = 0; kind < carpets; ++kind) {
        const int own_place = place_of(map.area) * carpets + kind;
        const auto is_same = [&](int column, int row) { return at(column, row).lies == kind; };
        std::vector<growth> rim;
        for (const auto& [where, shift, tints] : layers)
            each_cell(halves, [&](cell half) {
                const land own = at(half.column, half.row);
                if (own.lies != kind || (where != part::rim && own.is_heart != (where == part::heart)))
                    return;
                const neighbours same(half, is_same);
                if (same.all() && (where == part::rim || (half.column + half.row) % 2))  // the others cover it
                    return;
                random_source looks = looks_of(half);
                const double full = ground_shown_on(map, {cell_of(half.column, 2), cell_of(half.row, 2)}).growth;
                const int variant = std::clamp(int(full * variants) + int(looks.whole(-1, 1)), 0, variants - 1);
                const point middle{(half.column + 0.5) * half_cell, (half.row + 0.5) * half_cell};
                const double flip = looks.chance(50) ? -1 : 1;
                const point aside{double(looks.whole(-2, 2)), double(looks.whole(-2, 2))};
                const colour tint = tints[kind >= glade];
                growths.push_back({picture, double(own_place * variants + variant), middle + aside + shift, flip, tint});
                if (!same.all() && where != part::rim && looks.chance(45)) {
                    constexpr double outwards = 9;
                    const point out{double(same.left - same.right), double(same.up - same.down)};
                    rim.push_back({edge, double(own_place * edges + variant % edges), middle + out * outwards + aside, flip, tint});
                }
            });
        growths.insert(growths.end(), rim.begin(), rim.end());
    }
}

// Ferns and leaves lie in thickets, and glades have fields of flowers.
void add_plants(const map_generator& map, const cell_area& view, std::vector<growth>& growths)
{
    static const sprite_id scatter("s_floor_scatter"), field("s_floor_flower_field");
    constexpr int ferns = 0, leaves = 12, variants = 4, withered = 16, sizes = 3;  // frames of these
    constexpr box_of_places undergrowth{4, 3, 80}, flowers{2, 1, 80};
    const auto add = [&](sprite_id picture, int frame, cell c, random_source& looks) {
        growths.push_back({picture, double(frame), c.middle(), looks.chance(50) ? -1.0 : 1.0});
    };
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
