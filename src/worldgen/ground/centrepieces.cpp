#include "worldgen/ground/centrepieces.h"

#include "core/lifetime.h"
#include "engine/space/masks.h"
#include "engine/world/instance.h"
#include "engine/world/scenery.h"
#include "engine/world/tiles.h"
#include "world/families.h"
#include "worldgen/ground/carpets.h"
#include "worldgen/ground/cart_tracks.h"
#include "worldgen/ground/cell_looks.h"
#include "worldgen/ground/ground_shown.h"
#include "worldgen/ground/meander.h"
#include "worldgen/ground/patterned_ground.h"
#include "worldgen/ground/paving_drawing.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <numbers>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

constinit kind_ref anomaly_fire{"anomaly_fire"}, anomaly_gas{"anomaly_gas"};

constexpr cell stretch{33, 21};                 // the cells that have one centrepiece at most
constexpr int half_width = 6, half_height = 5;  // cells
constexpr cell first_fire{48, 106};             // where the prologue begins

// A piece of a picture, from `left` and `top`.
struct laid_part {
    sprite_id picture;
    double frame, left, top, width, height;
    point at;
    double x_scale = 1;
    colour tint = white;
};

struct centrepiece {
    bedding below = bedding::paving;
    std::vector<laid_part> parts;
};
room_state<grid<std::optional<centrepiece>>> known;  // by stretch
room_state<std::optional<std::vector<rectangle>>> covered;

bool is_bedding(const map_generator& map, cell c, bedding wanted)
{
    const bool is_slab = has_slabs(map, c.column, c.row);
    return map.grid_tile.inside(c.column, c.row) && is_slab == (wanted == bedding::paving) && !map.is_water(c.column, c.row)
        && (map.area == area_id::city || map.is_walkable(c.column, c.row));
}

// Roads and parking spaces are drawn over the ground.
bool is_free(const map_generator& map, cell c, bedding wanted)
{
    constexpr double muddy_bank = -9;
    if (map.area == area_id::swamp && depth_of_pool(c.middle()) > muddy_bank)
        return false;
    const bool is_built_up = (map.area == area_id::forest || map.area == area_id::swamp)
        && (map.is_road(c.column / tiles_a_way, c.row / tiles_a_way) || map.grid_building.get(c.column, c.row) == occupied);
    return !is_built_up && is_bedding(map, c, wanted) && map.is_walkable(c.column, c.row)
        && map.layer_tileset_road->at(c.middle()) == 0 && map.layer_tileset_parking->at(c.middle()) == 0;
}

// The cells of a centrepiece around the corner `middle`.
template <typename Visit> void each_cell_around(cell middle, Visit visit)
{
    each_cell(area_of(middle + cell{-half_width, -half_height}, 2 * half_width, 2 * half_height), [&](cell c) {
        const double across = (c.column - middle.column + 0.5) / half_width, down = (c.row - middle.row + 0.5) / half_height;
        if (std::hypot(across, down) < 1.1)
            visit(c);
    });
}

struct site {
    cell middle;
    bedding below = bedding::paving;
    double room = 0;  // the share of it that one sees
    point shift = {};
};
room_state<std::optional<std::vector<site>>> clearings;  // of the woods

// What cars, trees, houses, fires and cart tracks cover when the first ground is drawn. To go through all of them takes some
// milliseconds.
const std::vector<rectangle>& covered_ground(const map_generator& map)
{
    constexpr double smallest = 24;
    if (*covered)
        return **covered;
    std::vector<rectangle>& all = covered->emplace();
    const auto add = [&all](const rectangle& area) {
        if (area.right - area.left > smallest)
            all.push_back(area);
    };
    for (int number = 0; number < scenery_count(); ++number)
        if (const scenery_piece* piece = scenery(number))
            add(piece->area);
    for (const instance& piece : each(family::decor_parent, who::asleep_too))
        add(picture_area(piece));
    for (const kind_ref& hazard : {anomaly_fire, anomaly_gas})
        for (const instance& one : each(hazard, who::asleep_too)) {
            constexpr double scorched = 50;
            add({one.x() - scorched, one.y() - scorched, one.x() + scorched, one.y() + scorched});
        }
    constexpr double half_a_track = 14;
    for (const step_of_track& step : tracks_on(map))
        if (step.number % 4 == 0)
            add({step.place.x - half_a_track, step.place.y - half_a_track, step.place.x + half_a_track,
                step.place.y + half_a_track});
    if (map.area == area_id::prologue) {
        constexpr point around{150, 120};
        const point fire = first_fire.corner();
        add({fire.x - around.x, fire.y - around.y, fire.x + around.x, fire.y + around.y});
    }
    return all;
}

// How much of each cell one sees: nothing behind houses, and less where cars and trees stand.
grid<float> cells_seen(const map_generator& map, const cell_area& area)
{
    constexpr double house_width = 80, house_height = 60;
    constexpr float behind_a_house = 0;
    const float below_a_car = map.area == area_id::swamp ? 0.1F : 0.6F;  // what lies there is small
    grid<float> seen(area.right - area.left + 1, area.bottom - area.top + 1, 1, 0);
    const point from = cell{area.left, area.top}.corner(), to = cell{area.right + 1, area.bottom + 1}.corner();
    const rectangle all{from.x, from.y, to.x, to.y};
    for (const rectangle& one : covered_ground(map)) {
        if (!one.overlaps(all))
            continue;
        const bool is_house = one.right - one.left > house_width && one.bottom - one.top > house_height;
        const float left_over = is_house ? behind_a_house : below_a_car;
        const cell first = cell_at({one.left, one.top}), last = cell_at({one.right - 1, one.bottom - 1});
        each_cell({first.column, first.row, last.column, last.row}, [&](cell c) {
            const cell own{c.column - area.left, c.row - area.top};
            seen.set(own.column, own.row, std::min(seen.get(own.column, own.row), left_over));
        });
    }
    return seen;
}

site best_site(const map_generator& map, cell number)
{
    constexpr cell apart{8, 6};  // from the next stretch
    const cell_area around = area_of({number.column * stretch.column, number.row * stretch.row}, stretch.column, stretch.row);
    const cell_area middles{
        around.left + apart.column, around.top + apart.row, around.right - apart.column, around.bottom - apart.row};
    const cell_area all = middles.grown(half_width);
    const grid<float> seen = cells_seen(map, all);
    site best;
    for (const bedding below : {bedding::paving, bedding::lawn}) {
        grid<float> free = seen;
        each_cell(all, [&](cell c) {
            if (!is_free(map, c, below))
                free.set(c.column - all.left, c.row - all.top, 0);
        });
        each_cell(middles, [&](cell middle) {
            double room = 0;
            int cells = 0;
            each_cell_around(middle, [&](cell c) {
                room += free.get(c.column - all.left, c.row - all.top);
                ++cells;
            });
            if (room / cells > best.room)
                best = {middle, below, room / cells};
        });
    }
    return best;
}

// One quarter is drawn for the far left and one for the near left; the right half mirrors them. Each cell shows its own part, so
// that the figure ends at kerbs.
void lay_figure(const map_generator& map, const site& where, sprite_id quarters, int figure, std::vector<laid_part>& parts)
{
    each_cell_around(where.middle, [&](cell c) {
        if (!is_bedding(map, c, where.below))
            return;
        const int across = c.column - where.middle.column, down = c.row - where.middle.row;
        const bool is_near = down >= 0, is_right = across >= 0;
        const double left = (is_right ? half_width - 1 - across : across + half_width) * tile_size,
                     top = (is_near ? down : down + half_height) * tile_size;
        parts.push_back({quarters, double(2 * figure + is_near), left, top, tile_size, tile_size,
            c.corner() + where.shift + point{is_right ? double(tile_size) : 0, 0}, is_right ? -1.0 : 1.0});
    });
}

// The carpets of a clearing creep over what lies in it, so that no two look the same.
void let_carpets_creep(const map_generator& map, const site& where, std::vector<laid_part>& parts)
{
    static const sprite_id tufts("s_floor_tuft");
    constexpr double across = 90, down = 72, apart = 0.11;
    constexpr colour lit = rgb(206, 208, 204);
    const sprite_facts& picture = sprite_info(tufts);
    const int variants = std::max(1, picture.frames / int(carpet::none));
    random_source looks = looks_of(where.middle + cell{1, 0});
    for (double angle = 0; angle < 2 * std::numbers::pi; angle += apart) {
        const point way{std::cos(angle), std::sin(angle)};
        const double out = 1.12 + 0.2 * meander(where.middle.corner() + way * 60) - 0.01 * double(looks.whole(0, 9));
        const point at = where.middle.corner() + where.shift + point{way.x * across, way.y * down} * out;
        const carpet own = carpet_on(map, cell_at(at));
        const int frame = int(own) * variants + int(looks.whole(0, variants - 1));
        if (own != carpet::none && out < 1.08)
            parts.push_back({tufts, double(frame), 0, 0, double(picture.width), double(picture.height),
                {std::round(at.x - picture.origin.x), std::round(at.y - picture.origin.y)}, 1,
                mix_colours(ground_shown_on(map, cell_at(at)).tint, white, 0.5) & lit});
    }
}

// Frames of a picture from `first` on. They lie `apart` by a share of their size.
struct plants_of_a_field {
    sprite_id picture;
    int first, count;
    double apart = 0.4;
    colour tint = white;
};
plants_of_a_field all_frames_of(sprite_id picture) { return {picture, 0, sprite_info(picture).frames}; }

// Plants stand close together in the middle and thin out towards a ragged edge.
void lay_field(const map_generator& map, const site& where, const plants_of_a_field& plants, std::vector<laid_part>& parts)
{
    constexpr double across = 92, down = 70;
    const sprite_facts& picture = sprite_info(plants.picture);
    const double apart = picture.width * plants.apart, rows_apart = picture.height * plants.apart;
    const point middle = where.middle.corner();
    random_source looks = looks_of(where.middle);
    for (double y = -down; y <= down; y += rows_apart)
        for (double x = -across; x <= across; x += apart) {
            const point at = middle + point{x + looks.whole(-4, 4), y + looks.whole(-3, 3)};
            const double out = std::hypot(x / across, y / down) + 0.35 * meander(at * 2.2);
            const int frame = plants.first + int(looks.whole(0, plants.count - 1));
            const bool stands = looks.chance(out < 0.6 ? 96 : 78);
            if (out < 0.86 && stands && is_bedding(map, cell_at(at), where.below))
                parts.push_back({plants.picture, double(frame), 0, 0, double(picture.width), double(picture.height),
                    {std::round(at.x - picture.origin.x), std::round(at.y - picture.origin.y)}, 1, plants.tint});
        }
}

// Clearings lie anywhere, so the woods are searched as a whole: the places with most room come first, a view apart.
std::vector<site> find_clearings(const map_generator& map)
{
    constexpr int step = 3;
    const bool is_bog = map.area == area_id::swamp;  // whose places are smaller, and have nothing in their middle
    const double enough = is_bog ? 0.35 : 0.52, across = is_bog ? 310 : 384, down = is_bog ? 200 : 256;
    constexpr double half_a_picture = 3.5, half_its_height = 2.5, clear_from = 0.93;
    const cell_area all = whole(map.grid_tile);
    grid<float> free = cells_seen(map, all);
    each_cell(all, [&](cell c) {
        if (!is_free(map, c, bedding::lawn))
            free.set(c.column, c.row, 0);
    });
    struct candidate {
        site where;
        double far_and_wide;  // the room in a larger area, which is greatest in the middle of a clearing
    };
    std::vector<candidate> found;
    for (cell c{half_width, half_height}; c.row < map.grid_tile_h - half_height; c.row += step)
        for (c.column = half_width; c.column < map.grid_tile_w - half_width; c.column += step) {
            double room = 0, beyond = 0, in_the_middle = 0;
            int cells = 0, middle_cells = 0;
            if (free.get(c.column, c.row) == 0)
                continue;
            each_cell_around(c, [&](cell near) {
                const cell aside{near.column - c.column, near.row - c.row};
                room += free.get(near.column, near.row);
                if (std::abs(aside.column) < half_a_picture && std::abs(aside.row) < half_its_height) {
                    in_the_middle += free.get(near.column, near.row);
                    ++middle_cells;
                }
                beyond += free.get(near.column + aside.column, near.row + aside.row);
                ++cells;
            });
            if (room / cells > enough && (!is_bog || in_the_middle / middle_cells > clear_from))
                found.push_back({{c, bedding::lawn, room / cells}, (room + beyond) / cells});
        }
    std::ranges::stable_sort(found, std::greater{}, &candidate::far_and_wide);
    std::vector<site> clearings;
    if (map.area == area_id::prologue)
        clearings.push_back({first_fire, bedding::lawn, 1, {8, -5}});
    for (const candidate& one : found)
        if (std::ranges::none_of(clearings, [&](const site& other) {
                const point aside = other.middle.corner() - one.where.middle.corner();
                return std::hypot(aside.x / across, aside.y / down) < 1;
            }))
            clearings.push_back(one.where);
    return clearings;
}

// The prologue begins at a fire in the middle of a sun of stones. Each other large clearing of the woods has the floor of a
// house, a garden or a labyrinth, and smaller ones have a field of flowers.
centrepiece lay_in_the_woods(const map_generator& map, cell number)
{
    enum { sun, house, kinds = 4 };
    constexpr double enough = 0.84;
    constexpr colour shaded = rgb(200, 196, 206);
    const plants_of_a_field fields[] = {all_frames_of("s_floor_poppies"), {"s_floor_flower_field", 6, 2, 0.55, shaded},
        {"s_floor_flower_field", 0, 3, 0.55, shaded}};  // willowherb, daisies
    if (!*clearings)
        *clearings = find_clearings(map);
    centrepiece laid{bedding::lawn, {}};
    int next_to_others = int(map_seed() % 60);
    for (const site& where : **clearings) {
        const int kind = next_to_others++ % (kinds - house);
        if (where.middle.column / stretch.column != number.column || where.middle.row / stretch.row != number.row)
            continue;
        const bool is_beginning = map.area == area_id::prologue && where.middle == first_fire;
        if (where.room >= enough) {
            lay_figure(map, where, "s_floor_clearing", is_beginning ? sun : house + kind, laid.parts);
            let_carpets_creep(map, where, laid.parts);
        } else
            lay_field(map, where, fields[std::size_t(kind)], laid.parts);
    }
    return laid;
}

// Each cell shows its own part of the picture, so that nothing lies on water or rails.
void lay_picture(const map_generator& map, const site& where, sprite_id pictures, int frame, std::vector<laid_part>& parts)
{
    const sprite_facts& picture = sprite_info(pictures);
    const int columns = int(picture.width) / tile_size, rows = int(picture.height) / tile_size;
    const bool is_turned = looks_of(where.middle).chance(50);
    const cell first = where.middle + cell{-columns / 2, -rows / 2};
    each_cell(area_of(first, columns, rows), [&](cell c) {
        const cell part = c + cell{-first.column, -first.row};
        if (is_bedding(map, c, where.below))
            parts.push_back({pictures, double(frame), double((is_turned ? columns - 1 - part.column : part.column) * tile_size),
                double(part.row * tile_size), tile_size, tile_size, c.corner() + point{is_turned ? double(tile_size) : 0, 0},
                is_turned ? -1.0 : 1.0});
    });
}

// Toadstools stand around lush moss, with gaps through which one walks in.
void lay_ring_of_toadstools(const map_generator& map, const site& where, std::vector<laid_part>& parts)
{
    static const sprite_id moss("s_floor_tuft"), toadstools("s_floor_toadstools");
    constexpr double across = 44, down = 32, apart = 0.19, row = 8, column = 15;
    constexpr colour lit = rgb(255, 255, 196);
    const point middle = where.middle.corner();
    random_source looks = looks_of(where.middle);
    const auto add = [&](sprite_id picture, double frame, point at, colour tint) {
        const sprite_facts& facts = sprite_info(picture);
        if (is_bedding(map, cell_at(at), where.below))
            parts.push_back({picture, frame, 0, 0, double(facts.width), double(facts.height),
                {std::round(at.x - facts.origin.x), std::round(at.y - facts.origin.y)}, 1, tint});
    };
    for (double y = -down; y <= down; y += row)
        for (double x = -across; x <= across; x += column)
            if (std::hypot(x / across, y / down) < 1.02)
                add(moss, double(looks.whole(0, 7)), middle + point{x + looks.whole(-2, 2), y}, lit);
    std::vector<point> ring;
    for (double angle = 0; angle < 2 * std::numbers::pi; angle += apart) {
        const point way{std::cos(angle), std::sin(angle)};
        const double out = 1 + 0.1 * meander(middle + way * 70);
        if (looks.chance(80))
            ring.push_back(middle + point{way.x * across, way.y * down} * out);
    }
    std::ranges::sort(ring, {}, &point::y);
    for (const point at : ring)
        add(toadstools, double(looks.whole(0, sprite_info(toadstools).frames - 1)), at, white);
}

// Most views of the swamp have a spring, a sunken punt full of water lilies, a spiral of stones or a ring of toadstools.
centrepiece lay_in_the_bog(const map_generator& map, cell number)
{
    enum { spring, punt, spiral, toadstools };
    constexpr std::array order{toadstools, punt, spring, spiral};
    if (!*clearings)
        *clearings = find_clearings(map);
    centrepiece laid{bedding::lawn, {}};
    std::size_t next_to_others = map_seed() % 60;
    for (const site& where : **clearings) {
        const int kind = order[next_to_others++ % order.size()];
        if (where.middle.column / stretch.column != number.column || where.middle.row / stretch.row != number.row)
            continue;
        if (kind == toadstools)
            lay_ring_of_toadstools(map, where, laid.parts);
        else
            lay_picture(map, where, "s_floor_bog_place", kind, laid.parts);
    }
    return laid;
}

centrepiece lay_centrepiece(const map_generator& map, cell number)
{
    if (map.area == area_id::swamp)
        return lay_in_the_bog(map, number);
    if (map.area != area_id::city)
        return lay_in_the_woods(map, number);
    enum kind { star, sun, fountain, roses, cornflowers, poppies, leaves };
    constexpr std::array on_paving{star, roses, fountain, cornflowers, sun};
    constexpr std::array on_lawn{poppies, roses, leaves, cornflowers};
    constexpr double enough = 0.77, enough_for_a_field = 0.45;
    const site where = best_site(map, number);
    centrepiece laid{where.below, {}};
    if (where.room < enough_for_a_field)
        return laid;
    const auto next_to_others = std::size_t(number.column * 2 + number.row + int(map_seed() % 60));
    const kind wanted =
        where.below == bedding::paving ? on_paving[next_to_others % on_paving.size()] : on_lawn[next_to_others % on_lawn.size()];
    if (wanted <= cornflowers && where.room >= enough)
        lay_figure(map, where, "s_floor_centrepiece", wanted, laid.parts);
    else
        lay_field(
            map, where, all_frames_of(wanted == leaves || wanted == sun ? "s_floor_park_leaves" : "s_floor_poppies"), laid.parts);
    return laid;
}

}

void draw_centrepieces(const map_generator& map, bedding below)
{
    if (!known->columns())
        *known = {map.grid_tile_w / stretch.column + 1, map.grid_tile_h / stretch.row + 1, {}, {}};
    const cell_area view = cells_in_view(map).grown(half_width);
    each_cell(
        {std::max(0, view.left / stretch.column), std::max(0, view.top / stretch.row),
            std::min(view.right / stretch.column, known->columns() - 1), std::min(view.bottom / stretch.row, known->rows() - 1)},
        [&](cell number) {
            std::optional<centrepiece>& one =
                known->cells()[std::size_t(number.row) * std::size_t(known->columns()) + std::size_t(number.column)];
            if (!one)
                one = lay_centrepiece(map, number);
            if (one->below == below)
                for (const laid_part& part : one->parts)
                    draw_sprite_part(part.picture, part.frame, part.left, part.top, part.width, part.height, part.at.x, part.at.y,
                        part.x_scale, 1, part.tint);
        });
}
