/*
 * Lays what people have left in the clearings of the works and the park, or flowers where no
 * figure belongs. lay_on_meadows goes through the map's clearings in order, spaces the figures so
 * that a view holds one, and lays those in the stretch asked for. Which figure it is follows from
 * the clearing's place and the map's seed. The football field depends on the order of that same
 * list, so the two must be changed together.
 */
#include "worldgen/ground/places/meadow_centrepieces.h"

#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/clearing_figures.h"
#include "worldgen/ground/places/leading_flowers.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace worldgen;
using namespace centrepiece_sites;

namespace {

// A track leads to the turntable from both sides. It bends away and gets lost in the grass.
void lay_siding(const map_generator& map, const site& where, std::vector<laid_part>& parts)
{
    static const sprite_id sleeper("s_floor_siding");
    constexpr colour sunk_in = rgb(186, 186, 172);
    constexpr double from = 92, to = length_of_siding * tile_size, apart = 8, lost_at_the_end = 25;
    random_source looks = looks_of(where.middle + cell{2, 0});
    // Both sides start straight at 92 px, and the square of `along` bends them more and more, by
    // 10 to 34 px at the end. Sleepers go missing the same way: about 6 in 100 halfway, and up to
    // 25 near the end.
    for (const double side : {-1.0, 1.0}) {
        const double far = looks.real(10, 34), bend = far * either_way(looks);
        for (double out = from; out < to; out += apart) {
            const double along = (out - from) / (to - from);
            const point at = where.middle.corner() + point{side * out, bend * along * along};
            // Frame and loss are drawn before the ground is tested, so a sleeper that finds no
            // soil does not change the ones after it.
            const double frame = any_frame(sleeper, looks);
            const bool is_lost = looks.chance(lost_at_the_end * along * along);
            if (!is_lost && is_natural_soil(map, cell_at(at)) && is_bedding(map, cell_at(at), where.below))
                parts.push_back(whole_picture(sleeper, frame, at, sunk_in));
        }
    }
}

constexpr int field_columns = 16, field_rows = 8;  // cells

// Figures take turns, so that the next ones on all sides differ.
std::size_t turn_of(cell middle)
{
    // Whole blocks of 20 by 14 cells count: a middle at (45, 30) gives 2 + 2 plus the seed. One
    // block to the right or down is one turn further.
    constexpr cell apart{20, 14};
    return std::size_t(middle.column / apart.column + middle.row / apart.row) + map_seed();
}

// It takes the place of what would be lost on such a wide lawn: the floor of a house, or a pylon.
bool has_a_football_field(const map_generator& map, const site& where)
{
    constexpr double enough = 0.78;
    // Turns 2 and 3 of four are the house and the pylon in the list of figures_at. Changing that
    // list's order or length would make the field replace others.
    return map.area == area_id::industrial_area && where.room > enough && turn_of(where.middle) % 4 >= 2;
}

// The lines end where the lawn does.
void lay_football_field(const map_generator& map, const site& where, std::vector<laid_part>& parts)
{
    static const sprite_id field("s_floor_chalk_field");
    constexpr double above_the_lines = 26;
    // The site's middle is a corner between cells, so eight columns and four rows on each side
    // centre the field exactly.
    const cell first = where.middle + cell{-field_columns / 2, -field_rows / 2};
    each_cell(area_of(first, field_columns, field_rows), [&](cell c) {
        const point from = c.corner() - first.corner();
        // Each cell shows its own tile of the large picture, so cells without soil leave holes and
        // the other lines stay in place.
        if (is_natural_soil(map, c) && is_bedding(map, c, where.below))
            parts.push_back({field, 0, from.x, from.y + above_the_lines, tile_size, tile_size, c.corner()});
    });
}

// Cushions of grass and ferns have closed over long pieces of the border.
void let_grass_over_the_rim(const map_generator& map, const site& where, std::vector<laid_part>& parts)
{
    constexpr double across = 92, down = 76, apart = 0.07, open_below = -0.15;
    static const sprite_id herbs("s_floor_herbs");
    // At least 1, as a picture with a single frame would otherwise leave an empty range to draw
    // from.
    const int living = std::max(1, sprite_info(herbs).frames / 2);  // the second half is withered
    random_source looks = looks_of(where.middle + cell{3, 0});
    // Takes 90 places about 6 px apart or less, each moved in or out a little. The noise, not
    // chance, decides which stay bare, so gaps and cushions come in long pieces.
    for (double angle = 0; angle < 2 * std::numbers::pi; angle += apart) {
        const double out = looks.real(0.88, 1.08);
        const point at = where.middle.corner() + point{std::cos(angle) * across, std::sin(angle) * down} * out;
        const int frame = int(looks.whole(0, living - 1));
        if (meander(at * 0.9) > open_below && is_bedding(map, cell_at(at), where.below))
            parts.push_back(whole_picture(herbs, frame, at, ground_shown_on(map, cell_at(at)).tint));
    }
}

// The park's flowers stand thick in a few hearts, with the meadow between them, and get few and small towards the rim.
void lay_airy_field(const map_generator& map, const site& where, const plants_of_a_field& plants, std::vector<laid_part>& parts)
{
    constexpr point reach{112, 80};
    constexpr double ragged = 0.35, gaps = 0.9, thinnest = 0.2;
    using flower_field::sizes;
    // In the mall, figures_at passes the frame after the smallest one, for borders without tiny
    // plants. Here one is taken off again, so that all sizes can occur. With flowers from
    // elsewhere this would reach the wrong frame.
    const int smallest = plants.first - 1;
    random_source looks = looks_of(where.middle);
    each_plant(plants, where.middle.corner(), reach, looks, [&](point place, point aside, int) {
        const double out = std::hypot(aside.x, aside.y) + ragged * meander(place * 1.7);
        // Without a gap, 0.4 out gives a thickness of 0.75 and the full chance of 85 in 100, and
        // 0.85 out gives 0.3 and 39 in 100. From 0.95 on nothing grows. Swapped coordinates keep
        // the gaps from following the ragged rim.
        const double thick = 1.15 - out - gaps * std::max(0.0, meander({place.y * 0.9, place.x * 0.7}));
        const bool stands = looks.chance(100 * std::min(0.85, thick * 1.3));
        const int size = std::clamp(int(thick * sizes + looks.real(-0.7, 0.7)), 0, sizes - 1);
        const cell c = cell_at(place);
        const bool is_poisoned = ground_shown_on(map, c).poison >= blight::withered;
        if (thick > thinnest && stands && !is_poisoned && is_bedding(map, c, where.below))
            parts.push_back(whole_picture(plants.picture, smallest + size, place, plants.tint));
    });
}

// A view has one figure, and fields of flowers around it.
bool lies_in_one_view(point a, point b)
{
    constexpr double width = 480, height = 270;
    // An ellipse: 400 px aside is within one view, at 0.83, but 300 px down is not, at 1.11.
    return std::hypot((a.x - b.x) / width, (a.y - b.y) / height) < 1;
}

// Figures take turns, each with the flowers that have come into it. Without a figure, they grow in a field.
struct meadow_figure {
    // With `no_sprite` here, the clearing has flowers only, though it still takes a turn.
    sprite_id quarters;
    int number;
    plants_of_a_field flowers;
    bool has_siding = false, is_whole = false;  // a whole picture has no quarters
};

// What gardeners have left in the park around the mall. The same flowers lead in a whole stretch of land.
std::vector<meadow_figure> figures_in_the_park(const plants_of_a_field& flowers)
{
    // These numbers are frames, and must stay equal to those of the same figures in the city,
    // which uses the same picture.
    enum { fountain = 2, roses, labyrinth = 6, marigolds };  // of `park`
    const sprite_id park("s_floor_centrepiece"), clearing("s_floor_clearing");
    const meadow_figure field{no_sprite, 0, flowers};
    return {field, {park, labyrinth, flowers}, {clearing, clearing_figures::basin, flowers}, field, {park, roses, flowers}, field,
        {park, fountain, flowers}, {park, marigolds, flowers}};
}

std::vector<meadow_figure> figures_at(const map_generator& map, point middle)
{
    constexpr colour shaded = rgb(206, 202, 206);
    constexpr double apart = 0.5;
    using enum clearing_figures::figure;
    const sprite_id field("s_floor_flower_field"), clearing("s_floor_clearing");
    const auto flowers = [&](int first) { return plants_of_a_field{field, first, 2, apart, shaded}; };
    // In the mall this adds 1 to the first frame, so the two sizes around a figure are the larger
    // ones.
    const plants_of_a_field leading = flowers(flowers_that_lead(middle) + (map.area == area_id::mall));
    if (map.area == area_id::mall)
        return figures_in_the_park(leading);
    return {{clearing, turntable, leading, true}, {clearing, basin, leading}, {clearing, house, leading},
        {"s_floor_pylon", 0, leading, false, true}};
}

void lay_flowers(const map_generator& map, const site& where, const plants_of_a_field& flowers, std::vector<laid_part>& parts)
{
    if (map.area == area_id::mall)
        lay_airy_field(map, where, flowers, parts);
    else
        lay_field(map, where, flowers, parts);
}

void lay_with_figure(const map_generator& map, const site& where, const meadow_figure& own, std::vector<laid_part>& parts)
{
    constexpr double border = 0.5;
    constexpr colour weathered = rgb(212, 216, 206);
    // The field replaces the whole figure, so this comes before anything is laid. A whole picture
    // returns early too, and gets no flowers.
    if (has_a_football_field(map, where))
        return lay_football_field(map, where, parts);
    if (own.is_whole)
        return parts.push_back(whole_picture(own.quarters, own.number, where.middle.corner()));
    lay_figure(map, where, own.quarters, own.number, parts);
    if (own.has_siding)
        lay_siding(map, where, parts);
    let_plants_in(map, where, own.flowers, parts, border);
    if (map.area != area_id::mall)
        return;
    // Comes before the grass on the rim is added, so that the cushions keep the tint of the ground
    // they stand on.
    for (laid_part& part : parts)
        part.tint = part.tint & weathered;
    let_grass_over_the_rim(map, where, parts);
}

}

bool lies_on_a_football_field(const map_generator& map, cell c)
{
    return std::ranges::any_of(clearings_on(map), [&](const site& where) {
        // Counts one cell more than half the field on each side, so cells just beyond the lines
        // belong to it as well.
        const cell aside{std::abs(c.column - where.middle.column), std::abs(c.row - where.middle.row)};
        return has_a_football_field(map, where) && aside.column <= field_columns / 2 + 1 && aside.row <= field_rows / 2 + 1;
    });
}

centrepiece lay_on_meadows(const map_generator& map, cell number)
{
    constexpr double enough = 0.6;
    centrepiece laid{bedding::lawn, {}, {}};
    std::vector<point> with_figures;
    for (const site& where : clearings_on(map)) {
        const point middle = where.middle.corner();
        // An earlier clearing in the list wins over a later one in the same view.
        const bool has_figure = where.room >= enough
            && std::ranges::none_of(with_figures, [&](point other) { return lies_in_one_view(other, middle); });
        if (has_figure)
            with_figures.push_back(middle);
        // Clearings of other stretches are passed over only now, as their figures must be known
        // first. Otherwise two neighbouring stretches could each put a figure into the same view.
        if (where.middle.column / stretch.column != number.column || where.middle.row / stretch.row != number.row)
            continue;
        laid.middles.push_back(where.middle);
        const std::vector<meadow_figure> figures = figures_at(map, middle);
        const meadow_figure& own = figures[turn_of(where.middle) % figures.size()];
        // A clearing with room whose turn is a plain field gets flowers. One without a figure gets
        // them only on maps without wide meadows, and otherwise stays as it is, though its middle
        // is reported.
        if (has_figure && own.quarters)
            lay_with_figure(map, where, own, laid.parts);
        else if (has_figure || !has_wide_meadows())  // on which flowers grow anyway
            lay_flowers(map, where, own.flowers, laid.parts);
    }
    return laid;
}
