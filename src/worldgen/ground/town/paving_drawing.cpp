#include "worldgen/ground/town/paving_drawing.h"

#include "core/lifetime.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/centrepieces.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/town/yard_composition.h"

#include <algorithm>
#include <cmath>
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

// Little lies in the open. The wind drives leaves against kerbs and walls, where weeds grow, too, and rubble lies on the soil
// before the paving.
template <typename Test> void draw_litter(const map_generator& map, Test is_concrete)
{
    enum where { in_the_open, at_an_end, on_the_soil, places };
    constexpr double chances[places] = {3, 30, 25}, to_the_end = 5;
    const sprite_id litter("s_floor_concrete4");
    const int variants = std::max(1, sprite_info(litter).frames / places);
    const auto is_open = [&](int column, int row) { return is_concrete(column, row) && map.is_walkable(column, row); };
    each_cell(cells_in_view(map), [&](cell c) {
        const bool paved = is_concrete(c.column, c.row);
        const neighbours same(c, [&](int column, int row) { return paved ? is_open(column, row) : !is_concrete(column, row); });
        if (!paved && (same.all() || map.is_water(c.column, c.row)))
            return;
        const where place = !paved ? on_the_soil : same.all() ? in_the_open : at_an_end;
        random_source looks = looks_of(c);
        if (!looks.chance(chances[place]))
            return;
        const point at = c.corner() + point{double(same.left - same.right), double(same.up - same.down)} * to_the_end;
        draw_sprite(litter, double(place * variants + looks.whole(0, variants - 1)), at.x, at.y);
    });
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

// The paved cells in view.
struct paved_view {
    explicit paved_view(const map_generator& map) : map(map), slab(slab_of(map.area))
    {
        each_cell(cells_in_view(map), [&](cell c) {
            const neighbours beside(c, [&](int column, int row) { return is_paved(column, row); });
            if (!is_paved(c.column, c.row)) {
                if (beside.any())
                    bare_beside.push_back(c);
            } else {
                (beside.all() ? inner : ends).push_back(c);
            }
        });
    }
    bool is_paved(int column, int row) const { return has_slabs(map, column, row); }

    const map_generator& map;
    sprite_id slab;
    std::vector<cell> inner, ends, bare_beside;
};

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

// Where half of a yard's edge ends, earth has washed over the slabs and grass grows on it. Each stretch of the edge is either
// bare or grown over.
void draw_verges(const paved_view& seen)
{
    constexpr int stretch = 4;  // cells
    constexpr double chance = 45, outwards = 10;
    const sprite_id verge("s_floor_verge");
    for (const cell c : seen.ends) {
        const neighbours paved(c, [&](int column, int row) { return seen.is_paved(column, row); });
        const point way{double(paved.left - paved.right), double(paved.up - paved.down)};
        random_source of_stretch = looks_of({c.column / stretch * 3, c.row / stretch * 5}), looks = looks_of(c);
        if (!of_stretch.chance(chance) || !seen.map.is_walkable(c.column, c.row))
            continue;
        const point at = c.middle() + way * outwards;
        draw_sprite(verge, double(looks.whole(0, sprite_info(verge).frames - 1)), at.x, at.y, looks.chance(50) ? -1.0 : 1.0, 1, 0,
            ground_shown_on(seen.map, c).tint);
    }
}

// The city's lawns have grown over their kerbs, in stretches of uneven length and in the colours of the ground beside them. Here
// and there, a root has lifted the kerb.
void draw_spills(const paved_view& seen)
{
    constexpr int stretch = 3, kinds = 3;
    constexpr double stretches = 60, in_a_stretch = 90, elsewhere = 22, roots = 1.5;
    static const sprite_id lying("s_floor_spill"), upright("s_floor_spill_upright"), root("s_floor_lifting_root");
    const auto is_lawn = [&](cell c) {
        const tile_map* const ways[] = {seen.map.layer_tileset_road, seen.map.layer_tileset_parking};
        return !seen.is_paved(c.column, c.row) && seen.map.is_walkable(c.column, c.row) && !seen.map.is_water(c.column, c.row)
            && std::ranges::none_of(ways, [&](const tile_map* way) { return way->at(c.middle()) != 0; });
    };
    for (const cell c : seen.ends) {
        random_source of_stretch = looks_of({cell_of(c.column, stretch) * 7, cell_of(c.row, stretch) * 5}), looks = looks_of(c);
        const double chance = of_stretch.chance(stretches) ? in_a_stretch : elsewhere;
        for (const cell way : headings) {
            const cell beside = c + way;
            const bool has_root = looks.chance(roots), grows = looks.chance(chance);
            const double over = looks.real(0, 9), along = looks.real(-6, 6);
            if (!is_lawn(beside) || (!has_root && !grows))
                continue;
            const ground_shown& ground = ground_shown_on(seen.map, beside);
            const int kind = ground.surface == blight::mire ? 2 : ground.surface != blight::none || ground.lie == 2;
            const sprite_id picture = has_root ? root : way.column ? upright : lying;
            const int all = std::max(1, sprite_info(picture).frames), variants = has_root ? all : all / kinds;
            const double frame = double((has_root ? 0 : kind * variants) + looks.whole(0, variants - 1));
            const point outwards{double(way.column), double(way.row)}, aside{outwards.y, outwards.x};
            const point at = c.middle() + outwards * over + aside * along;
            draw_sprite(picture, frame, std::round(at.x), std::round(at.y), looks.chance(50) ? -1.0 : 1.0, 1, 0,
                has_root ? white : ground.tint);
        }
    }
}

// The wind sweeps sand and leaves along the foot of buildings.
void draw_sweepings(const paved_view& seen)
{
    constexpr int narrowest = 80, lowest = 60;  // anything smaller is a tree or a vehicle
    constexpr double apart = 40, chance = 62;
    static const sprite_id sweepings("s_floor_sweepings");
    const cell_area view = cells_in_view(seen.map);
    const point from = cell{view.left, view.top}.corner(), to = cell{view.right + 1, view.bottom + 1}.corner();
    std::vector<int> pieces;
    scenery_in({from.x, from.y, to.x, to.y}, pieces);
    for (const int number : pieces) {
        const scenery_piece& piece = *scenery(number);
        const sprite_facts& picture = sprite_info(piece.sprite);
        if (picture.width < narrowest || picture.height < lowest)
            continue;
        const point corner = piece.place - picture.origin;
        for (double x = 0; x <= picture.width; x += apart) {
            const point at = corner + point{x, picture.height - 2.0};
            const cell below = cell_at(at + point{0, tile_size / 2});
            random_source looks = looks_of(below);
            if (looks.chance(chance) && seen.is_paved(below.column, below.row))
                draw_sprite(sweepings, double(looks.whole(0, sprite_info(sweepings).frames - 1)), at.x, at.y,
                    looks.chance(50) ? -1.0 : 1.0, 1);
        }
    }
}

// Is everything paved where a mark is to lie?
bool has_room_for_a_mark(const paved_view& seen, cell c)
{
    constexpr int columns = 3, rows = 2;
    bool has_room = true;
    each_cell({c.column - columns, c.row - rows, c.column + columns, c.row + rows},
        [&](cell near) { has_room = has_room && seen.is_paved(near.column, near.row); });
    return has_room;
}

// Drains, rain, old rails and flowers lie where a yard is wide.
void draw_marks(const paved_view& seen)
{
    constexpr box_of_places places{14, 9, 95};
    constexpr cell margin{3, 2};  // so that none overlap
    const sprite_id marks("s_floor_yard_marks");
    each_large_place(cells_in_view(seen.map), places, 2, [&](cell c, random_source& looks) {
        const cell box{cell_of(c.column, places.width), cell_of(c.row, places.height)};
        const cell first{box.column * places.width, box.row * places.height};
        const cell at{std::clamp(c.column, first.column + margin.column, first.column + places.width - 1 - margin.column),
            std::clamp(c.row, first.row + margin.row, first.row + places.height - 1 - margin.row)};
        const int next_to_others = box.column * 5 + box.row * 3 + int(looks.whole(0, 1)), all = sprite_info(marks).frames;
        if (has_room_for_a_mark(seen, at))
            draw_sprite(marks, double((next_to_others % all + all) % all), at.middle().x, at.middle().y);
    });
}

// Squares have flowers and leaves between the walk, the rails and the puddles of their pattern.
void draw_finds(const paved_view& seen)
{
    constexpr int pattern = 32;
    constexpr double chance = 88;
    constexpr cell gaps[] = {{14, 6}, {27, 2}, {10, 16}, {3, 11}, {3, 30}};  // of the pattern
    static const sprite_id finds("s_floor_square_marks");
    const cell_area view = cells_in_view(seen.map).grown(3);
    each_cell(
        {cell_of(view.left, pattern), cell_of(view.top, pattern), cell_of(view.right, pattern), cell_of(view.bottom, pattern)},
        [&](cell repeat) {
            int next_to_others = repeat.column * 3 + repeat.row * 5;
            for (const cell gap : gaps) {
                const cell c = cell{repeat.column * pattern, repeat.row * pattern} + gap;
                random_source looks = looks_of(c);
                const int frame = next_to_others + int(looks.whole(0, 1)), all = sprite_info(finds).frames;
                next_to_others += 2;
                if (view.contains(c) && looks.chance(chance) && has_room_for_a_mark(seen, c))
                    draw_sprite(finds, double((frame % all + all) % all), c.middle().x, c.middle().y);
            }
        });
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
    bool is_any_paved = false;
    each_cell(cells_in_view(map).grown(1), [&](cell c) { is_any_paved = is_any_paved || has_slabs(map, c.column, c.row); });
    if (!is_any_paved)
        return;
    const paved_view seen(map);
    if (map.area == area_id::city || map.area == area_id::mall)
        draw_with_kerbs(seen);
    else
        draw_broken(seen);
    if (map.area == area_id::industrial_area || map.area == area_id::power_plant)
        draw_yard_composition(map);
    if (map.area == area_id::industrial_area) {
        draw_marks(seen);
        draw_verges(seen);
        draw_sweepings(seen);
    }
    if (map.area == area_id::city) {
        draw_finds(seen);
        draw_centrepieces(map, bedding::paving);
        draw_spills(seen);
        draw_sweepings(seen);
    }
    draw_litter(map, [&](int column, int row) { return seen.is_paved(column, row); });
}

namespace {

enum class yard : std::int8_t { unknown, bare, paved };
room_state<grid<yard>> yards;

// The works are paved with slabs of two cells or more. A slab lies where most of the ground around it is concrete, so yards end
// along their joints, and only large holes are left.
bool has_whole_slabs(const map_generator& map, int column, int row)
{
    constexpr int slab = 2, around = 2;
    if (!yards->columns())
        *yards = {map.grid_tile_w / slab + 1, map.grid_tile_h / slab + 1, yard::unknown, yard::bare};
    const cell place{cell_of(column, slab), cell_of(row, slab)};
    yard known = yards->get(place.column, place.row);
    if (known == yard::unknown) {
        int paved = 0, all = 0;
        each_cell(block_of(place, slab).grown(around), [&](cell c) {
            paved += map.grid_floor2.get(c.column, c.row) == floor_kind::concrete;
            ++all;
        });
        known = 2 * paved > all ? yard::paved : yard::bare;
        yards->set(place.column, place.row, known);
    }
    return known == yard::paved;
}

}

bool has_slabs(const map_generator& map, int column, int row)
{
    const floor_kind kind = map.grid_floor2.get(column, row);
    if (map.area == area_id::industrial_area)
        return kind != floor_kind::rail_bed && !map.is_water(column, row) && has_whole_slabs(map, column, row);
    return kind == floor_kind::concrete || (kind == floor_kind::rail_bed && map.area == area_id::power_plant);
}
