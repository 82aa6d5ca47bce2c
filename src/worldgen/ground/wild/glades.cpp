#include "worldgen/ground/wild/glades.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/meander.h"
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
    if (!ground.is_wild)
        return {};
    // A half cell lies three times as close to the middle of its own cell as to those of its neighbours.
    const int across = half.column % 2 ? 1 : -1, down = half.row % 2 ? 1 : -1;
    const auto openness = [&](int column, int row) { return ground_shown_on(map, own + cell{column, row}).openness; };
    const double here = std::lerp(
        std::lerp(ground.openness, openness(across, 0), 0.25), std::lerp(openness(0, down), openness(across, down), 0.25), 0.25);
    const bool is_dead = ground.poison >= blight::withered;
    if (here < thicket_below)
        return {is_dead ? dead_thicket : thicket, here < heart_of_thicket};
    if (here > glade_from)
        return {is_dead ? straw : glade, here > heart_of_glade};
    return {};
}

// Where a carpet is thick, its foot lies in its own shade, and its far rim in the light. Then come its outer part and its heart.
enum class part { rim, outside, heart };
struct layer {
    part where;
    point shift;
    std::array<colour, 2> tints;  // of thickets, whose heart is the darkest, and of glades, whose heart is the brightest
};
constexpr std::array<layer, 4> layers{{{part::rim, {1, 2}, {rgb(112, 118, 136), rgb(112, 118, 136)}},
    {part::rim, {-1, -1}, {white, rgb(232, 232, 224)}}, {part::outside, {0, 1}, {rgb(232, 232, 232), rgb(178, 186, 192)}},
    {part::heart, {0, 1}, {rgb(188, 196, 200), rgb(200, 204, 204)}}}};

// Floors of fern are cool in hollows and mossy where it is dry, by the lie of the land: first their outer parts, then their
// hearts.
constexpr std::array<std::array<colour, 3>, 2> tints_of_fern{
    {{rgb(218, 226, 232), rgb(232, 232, 232), rgb(248, 242, 216)}, {rgb(178, 190, 200), rgb(188, 196, 200), rgb(206, 206, 186)}}};

constexpr bool is_dead(carpet kind) { return kind == dead_thicket || kind == straw; }
constexpr carpet living(carpet kind) { return is_dead(kind) ? carpet(kind - 1) : kind; }

void add_carpets(const map_generator& map, const cell_area& view, std::vector<growth>& growths)
{
    static const sprite_id picture("s_floor_carpet"), edge("s_floor_carpet_edge");
    constexpr int variants = 4, edges = 2;
    const cell_area halves{view.left * 2 - 2, view.top * 2 - 2, view.right * 2 + 3, view.bottom * 2 + 3}, known = halves.grown(1);
    grid<land> lands(known.right - known.left + 1, known.bottom - known.top + 1, {}, {});
    each_cell(known, [&](cell half) { lands.set(half.column - known.left, half.row - known.top, land_on(map, half)); });
    const auto at = [&](int column, int row) { return lands.get(column - known.left, row - known.top); };
    const auto neighbours_of = [&](cell half) {
        return neighbours(half, [&](int column, int row) { return at(column, row).lies == at(half.column, half.row).lies; });
    };
    // What is dead has no rim of its own: it thins out into what is alive.
    const auto kin_of = [&](cell half) {
        const carpet own = living(at(half.column, half.row).lies);
        return neighbours(half, [&](int column, int row) { return living(at(column, row).lies) == own; });
    };
    std::array<std::array<std::vector<growth>, layers.size()>, carpets> laid;
    std::array<std::vector<growth>, carpets> clumps;
    const auto lay = [&](land what, point middle, const neighbours& same, random_source looks) {
        const int own_place = place_of(map.area) * carpets + what.lies;
        const double growth_here = ground_shown_on(map, cell_at(middle)).growth;
        const int variant = std::clamp(int(growth_here * variants) + int(looks.whole(-1, 1)), 0, variants - 1);
        const double flip = looks.chance(50) ? -1 : 1;
        constexpr double ragged = 20;  // so that no straight line parts cool floors from mossy ones
        const point beside = middle + point{looks.real(-ragged, ragged), looks.real(-ragged, ragged)};
        const int lie = ground_shown_on(map, cell_at(beside)).lie;
        const bool has_rim = !same.all() && !is_dead(what.lies) && meander(middle * 0.6) > 0;
        for (std::size_t number = 0; number < layers.size(); ++number) {
            const auto& [where, shift, tints] = layers[number];
            const colour tint = what.lies == thicket && where != part::rim ? tints_of_fern[what.is_heart][std::size_t(lie)]
                                                                           : tints[what.lies >= glade];
            if (where == part::rim ? has_rim : what.is_heart == (where == part::heart))
                laid[what.lies][number].push_back({picture, double(own_place * variants + variant), middle + shift, flip, tint});
        }
        constexpr double in_groups = 80, between = 18;
        if (!same.all() && looks.chance(meander({middle.y, middle.x}) > -0.1 ? in_groups : between)) {
            const double outwards = looks.real(6, 12);
            const point out{double(same.left - same.right), double(same.up - same.down)};
            clumps[what.lies].push_back({edge, double(own_place * edges + looks.whole(0, edges - 1)), middle + out * outwards,
                flip, layers[1].tints[what.lies >= glade]});
        }
    };
    each_cell(view.grown(1), [&](cell c) {
        const cell first{c.column * 2, c.row * 2};
        const land own = at(first.column, first.row);
        bool is_whole = true;
        each_cell(block_of(c, 2),
            [&](cell half) { is_whole = is_whole && at(half.column, half.row) == own && neighbours_of(half).all(); });
        if (is_whole && own.lies != bare)
            return lay(own, c.middle(), neighbours_of(first), looks_of(first));
        each_cell(block_of(c, 2), [&](cell half) {
            const land what = at(half.column, half.row);
            const neighbours same = neighbours_of(half);
            if (what.lies == bare || (same.all() && (half.column + half.row) % 2))  // the others cover it
                return;
            random_source looks = looks_of(half);
            const point aside{double(looks.whole(-2, 2)), double(looks.whole(-2, 2))};
            const point middle = point{(half.column + 0.5) * half_cell, (half.row + 0.5) * half_cell} + aside;
            const neighbours kin = kin_of(half);
            const neighbours alive(half, [&](int column, int row) { return at(column, row).lies == living(what.lies); });
            if (is_dead(what.lies) && alive.any())
                lay({living(what.lies), what.is_heart}, middle, kin, looks);
            lay(what, middle, is_dead(what.lies) ? same : kin, looks);
        });
    });
    for (int kind = 0; kind < carpets; ++kind) {
        for (const std::vector<growth>& layer : laid[std::size_t(kind)])
            growths.insert(growths.end(), layer.begin(), layer.end());
        growths.insert(growths.end(), clumps[std::size_t(kind)].begin(), clumps[std::size_t(kind)].end());
    }
}

// Ferns, logs, fungi and flecks of sun lie in groups in thickets, with calm ground between them. Glades have fields of flowers,
// which are thickest in the middle, and a few stray ones around.
void add_plants(const map_generator& map, const cell_area& view, std::vector<growth>& growths)
{
    static const sprite_id scatter("s_floor_scatter"), field("s_floor_flower_field"), find("s_floor_thicket_find"),
        sun("s_floor_sun_flecks");
    constexpr int ferns = 0, leaves = 12, variants = 4, withered = 16, sizes = 3, lupins = 3;  // frames of these
    constexpr box_of_places undergrowth{4, 3, 80}, flowers{2, 1, 80}, flecks{5, 4, 85};
    constexpr double stray = 7;
    const auto add = [&](sprite_id picture, int frame, cell c, random_source& looks) {
        constexpr colour calm = rgb(206, 208, 204);  // so that people stand out from a field in the sun
        growths.push_back({picture, double(frame), c.middle(), looks.chance(50) ? -1.0 : 1.0, calm});
    };
    const auto land_at = [&](cell c) { return land_on(map, {c.column * 2, c.row * 2}).lies; };
    each_large_place(view, flecks, 1, [&](cell c, random_source& looks) {
        if (land_at(c) == thicket && meander(c.middle() * 0.3) < 0.1)
            add(sun, int(looks.whole(0, std::max(1, sprite_info(sun).frames) - 1)), c, looks);
    });
    each_large_place(view, undergrowth, 3, [&](cell c, random_source& looks) {
        const carpet lies = land_at(c);
        const bool is_in_a_group = meander(c.middle() * 0.3) > 0;
        if (lies == dead_thicket && is_in_a_group)
            add(scatter, int(looks.whole(0, variants - 1)) + leaves + withered, c, looks);
        else if (lies == thicket && is_in_a_group && looks.chance(60))
            add(find, int(looks.whole(0, std::max(1, sprite_info(find).frames) - 1)), c, looks);
        else if (lies == thicket && looks.chance(is_in_a_group ? 100 : 25))
            add(scatter, int(looks.whole(0, variants - 1)) + ferns, c, looks);
    });
    each_large_place(view, flowers, 0, [&](cell c, random_source& looks) {
        const auto [thickness, kind] = flowers_at(c.middle());
        if (land_at(c) != glade || (thickness == 0 && !looks.chance(stray)))
            return;
        const int place = map.area == area_id::mall && kind == 1 ? lupins : place_of(map.area);
        add(field, place * sizes + std::min(int(thickness * 2 * sizes), sizes - 1), c, looks);
    });
}

}

void add_glades(const map_generator& map, const cell_area& view, std::vector<growth>& growths)
{
    add_carpets(map, view, growths);
    add_plants(map, view, growths);
}

// Feet have worn a pale middle into the soil. Some stretches are wide, and over others grass has closed again.
void add_glade_paths(const map_generator& map, std::span<const step_of_track> steps, std::vector<growth>& growths)
{
    static const sprite_id path("s_floor_park_path");
    enum part { edge, middle, stone, grass, parts };
    const int variants = std::max(1, sprite_info(path).frames / parts);
    struct layer {
        part what;
        int every;        // steps
        double from, to;  // how worn the path is there, from -1 to 1
        double chance, to_a_side;
    };
    constexpr layer layers[] = {{edge, 2, -0.3, 1, 100, 0}, {edge, 3, -0.55, -0.3, 70, 2}, {edge, 3, 0.25, 1, 100, 5},
        {middle, 2, -0.1, 1, 100, 1}, {middle, 3, 0.25, 1, 90, 5}, {grass, 5, -0.3, 1, 45, 12}, {grass, 3, -0.7, -0.1, 60, 5}};
    for (const auto& [what, every, from, to, chance, to_a_side] : layers)
        for (const step_of_track& step : steps) {
            const cell c = cell_at(step.place);
            const double worn = meander(step.place * 0.45);
            random_source looks = looks_of({step.number, int(what) + int(step.place.y) / 16});
            if (step.number % every || worn < from || worn > to || !looks.chance(chance)
                || is_paved(ground_shown_on(map, c).floor) || !map.is_walkable(c.column, c.row) || map.is_water(c.column, c.row))
                continue;
            const point at = step.place + point{-step.ahead.y, step.ahead.x} * (looks.chance(50) ? to_a_side : -to_a_side);
            growths.push_back({path, double(what * variants + looks.whole(0, variants - 1)), {std::round(at.x), std::round(at.y)},
                1, rgb(216, 216, 210)});
        }
}
