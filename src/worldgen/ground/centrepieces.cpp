#include "worldgen/ground/centrepieces.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/wild/wood_carpets.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <vector>

using namespace worldgen;
using namespace centrepiece_sites;

namespace {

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
    std::vector<cell> middles;
};
room_state<kept_by_cell<centrepiece>> known;  // by stretch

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

// The prologue begins at a fire in the middle of a sun of stones. Each other large clearing of the woods has the floor of a
// house, a garden or a labyrinth, and smaller ones have a field of flowers.
centrepiece lay_in_the_woods(const map_generator& map, cell number)
{
    enum { sun, house, kinds = 4 };
    constexpr double enough = 0.84;
    constexpr colour shaded = rgb(200, 196, 206);
    const plants_of_a_field fields[] = {all_frames_of("s_floor_poppies"), {"s_floor_flower_field", 6, 2, 0.55, shaded},
        {"s_floor_flower_field", 0, 3, 0.55, shaded}};  // willowherb, daisies
    centrepiece laid{bedding::lawn, {}, {}};
    int next_to_others = int(map_seed() % 60);
    for (const site& where : clearings_on(map)) {
        const int kind = next_to_others++ % (kinds - house);
        if (where.middle.column / stretch.column != number.column || where.middle.row / stretch.row != number.row)
            continue;
        laid.middles.push_back(where.middle);
        const bool is_beginning = map.area == area_id::prologue && where.middle == first_fire;
        if (where.room >= enough) {
            lay_figure(map, where, "s_floor_clearing", is_beginning ? sun : house + kind, laid.parts);
            let_carpets_creep(map, where, laid.parts);
        } else
            lay_field(map, where, fields[std::size_t(kind)], laid.parts);
    }
    return laid;
}

centrepiece lay_centrepiece(const map_generator& map, cell number)
{
    if (map.area != area_id::city)
        return lay_in_the_woods(map, number);
    enum kind { star, sun, fountain, roses, cornflowers, poppies, leaves };
    constexpr std::array on_paving{star, roses, fountain, cornflowers, sun};
    constexpr std::array on_lawn{poppies, roses, leaves, cornflowers};
    constexpr double enough = 0.77, enough_for_a_field = 0.45;
    const site where = best_in(map, number);
    centrepiece laid{where.below, {}, {}};
    if (where.room < enough_for_a_field)
        return laid;
    laid.middles.push_back(where.middle);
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

// Calls `visit` for each stretch whose centrepiece may reach into an area of cells.
template <typename Visit> void each_centrepiece_near(const map_generator& map, const cell_area& cells, Visit visit)
{
    const int columns = map.grid_tile_w / stretch.column + 1, rows = map.grid_tile_h / stretch.row + 1;
    const cell_area view = cells.grown(half_width);
    const cell first{std::max(0, view.left / stretch.column), std::max(0, view.top / stretch.row)},
        last{std::min(view.right / stretch.column, columns - 1), std::min(view.bottom / stretch.row, rows - 1)};
    each_cell({first.column, first.row, last.column, last.row},
        [&](cell number) { visit(known->at(number, columns, rows, [&] { return lay_centrepiece(map, number); })); });
}

}

void draw_centrepieces(const map_generator& map, bedding below)
{
    each_centrepiece_near(map, cells_in_view(map), [&](const centrepiece& one) {
        if (one.below != below)
            return;
        for (const laid_part& part : one.parts)
            draw_sprite_part(part.picture, part.frame, part.left, part.top, part.width, part.height, part.at.x, part.at.y,
                part.x_scale, 1, part.tint);
    });
}

bool lies_in_a_centrepiece(const map_generator& map, cell c)
{
    bool lies_there = false;
    each_centrepiece_near(map, area_of(c), [&](const centrepiece& one) {
        for (const cell middle : one.middles)
            lies_there |=
                std::hypot(double(c.column - middle.column) / half_width, double(c.row - middle.row) / half_height) < 1.2;
    });
    return lies_there;
}
