/*
 * Lays out the big things that a place is built around: figures in paving or clearings, fields of
 * flowers, round beds and the paths across them. The map is divided into stretches, and each one's
 * centrepiece is worked out as a list of picture parts, kept in `known` under the stretch's
 * number. `lay_centrepiece` picks the manner by area: the city has at most one site to a stretch,
 * while woods and works go through the clearings of the whole map and keep those of their own
 * stretch. Drawing and the question whether a cell lies in a centrepiece both go through
 * `each_centrepiece_near`, so they see the same layout.
 */
#include "worldgen/ground/centrepieces.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/wild/foot_paths.h"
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
    // Where the part's own left top corner goes. With an `x_scale` of -1 the part runs to the left
    // from here.
    point at;
    double x_scale = 1;
    colour tint = white;
};

struct centrepiece {
    // Decides in which pass the parts are drawn, since `draw_centrepieces` is called for one
    // bedding at a time.
    bedding below = bedding::paving;
    std::vector<laid_part> parts;
    // One for each clearing or site that was laid, whether with a figure or a field. Empty where
    // nothing was.
    std::vector<cell> middles;
};
room_state<kept_by_cell<centrepiece>> known;  // by stretch

// One quarter is drawn for the far left and one for the near left; the right half mirrors them. Each cell shows its own part, so
// that the figure ends at kerbs.
void lay_figure(const map_generator& map, const site& where, sprite_id quarters, int figure, std::vector<laid_part>& parts)
{
    each_cell_around(where.middle, [&](cell c) {
        // A cell with another bedding simply has no part; the rest of the figure stays as it is.
        if (!is_bedding(map, c, where.below))
            return;
        // The figure's centre is the corner of the middle cell, so the columns -1 and 0 lie on
        // either side of the seam.
        const int across = c.column - where.middle.column, down = c.row - where.middle.row;
        const bool is_near = down >= 0, is_right = across >= 0;
        // On the left, columns run from 0 at the rim to `half_width` - 1 at the seam. On the right
        // they run backwards: `across` 0 takes `half_width` - 1 as well, and the rim takes 0. Rows
        // are not mirrored, as far and near have quarters of their own.
        const double left = (is_right ? half_width - 1 - across : across + half_width) * tile_size,
                     top = (is_near ? down : down + half_height) * tile_size;
        // Two frames to a figure: figure 3 has 6 for the far quarter and 7 for the near one.
        // Mirrored parts start one tile further right, because they are drawn towards the left.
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
    // The frames are shared out evenly among the carpets, in the order of the enum.
    const int variants = std::max(1, picture.frames / int(carpet::none));
    random_source looks = looks_of(where.middle + cell{1, 0});
    // Once around an ellipse in steps of 0.11, which makes 58 places for a tuft.
    for (double angle = 0; angle < 2 * std::numbers::pi; angle += apart) {
        const point way{std::cos(angle), std::sin(angle)};
        // Only places below 1.08 get a tuft, so the ring has gaps. With a meander of 0, a draw of
        // 5 gives 1.07 and stands, while a draw of 3 gives 1.09 and does not.
        const double out = 1.12 + 0.2 * meander(where.middle.corner() + way * 60) - 0.01 * double(looks.whole(0, 9));
        const point at = where.middle.corner() + where.shift + point{way.x * across, way.y * down} * out;
        const carpet own = carpet_on(map, cell_at(at));
        // Drawn before the test, so that a place without a tuft uses up as many random numbers as
        // one with, and the tufts after it stay as they are.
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

void lay_whole(sprite_id picture, double frame, point at, colour tint, std::vector<laid_part>& parts)
{
    const sprite_facts& facts = sprite_info(picture);
    // The part is placed by its left top corner, so the origin is taken off to bring the picture's
    // origin to `at`. Whole pixels keep it sharp.
    parts.push_back({picture, frame, 0, 0, double(facts.width), double(facts.height),
        {std::round(at.x - facts.origin.x), std::round(at.y - facts.origin.y)}, 1, tint});
}

// Plants stand close together in the middle and thin out towards a ragged edge. `size` is a share of a whole field.
void lay_field(
    const map_generator& map, const site& where, const plants_of_a_field& plants, std::vector<laid_part>& parts, double size = 1)
{
    const double across = 92 * size, down = 70 * size;
    const sprite_facts& picture = sprite_info(plants.picture);
    const double apart = picture.width * plants.apart, rows_apart = picture.height * plants.apart;
    const point middle = where.middle.corner();
    random_source looks = looks_of(where.middle);
    for (double y = -down; y <= down; y += rows_apart)
        for (double x = -across; x <= across; x += apart) {
            const point at = middle + point{x + looks.whole(-4, 4), y + looks.whole(-3, 3)};
            // 0 in the middle and 1 on the ellipse, pushed in or out by the meander. Halfway to
            // the side with a meander of 0.4 this is 0.5 + 0.14 = 0.64: still inside the limit of
            // 0.86, but in the thinner part, where 78 in 100 stand.
            const double out = std::hypot(x / across, y / down) + 0.35 * meander(at * 2.2);
            const int frame = plants.first + int(looks.whole(0, plants.count - 1));
            // Frame and chance are drawn for each place, also for those that stay bare, so a
            // change of bedding at one place leaves the other plants alone.
            const bool stands = looks.chance(out < 0.6 ? 96 : 78);
            if (out < 0.86 && stands && is_bedding(map, cell_at(at), where.below))
                lay_whole(plants.picture, frame, at, plants.tint, parts);
        }
}

// The plants have taken one side of a figure, and grow over its border. `free` says how much of it they have left, from -1 to 1.
void let_plants_in(const map_generator& map, const site& where, const plants_of_a_field& plants, std::vector<laid_part>& parts,
    double free = 0.16)
{
    constexpr double across = 104, down = 86, turns = 2 * std::numbers::pi;
    const sprite_facts& picture = sprite_info(plants.picture);
    const double apart = picture.width * plants.apart, rows_apart = picture.height * plants.apart;
    random_source looks = looks_of(where.middle + cell{0, 1});
    // The direction from which the plants come in, as an angle.
    const double side = looks.real(0, turns);
    for (double y = -down; y <= down; y += rows_apart)
        for (double x = -across; x <= across; x += apart) {
            const point at = where.middle.corner() + point{x + looks.whole(-4, 4), y + looks.whole(-3, 3)};
            // How far a place lies towards that side, from about -1 to 1, with a ragged front. For
            // an angle of 0, a place halfway to the right has 0.5, and passes a `free` of 0.16
            // unless the meander is below -0.68.
            const double to_the_side = x / across * std::cos(side) + y / down * std::sin(side) + 0.5 * meander(at * 1.6);
            const int frame = plants.first + int(looks.whole(0, plants.count - 1));
            // The ellipse bounds the growth; without it the corners of the box would fill up too.
            if (to_the_side > free && std::hypot(x / across, y / down) < 1 && is_bedding(map, cell_at(at), where.below))
                lay_whole(plants.picture, frame, at, plants.tint, parts);
        }
}

constexpr double stride = 8;  // of the paths below

void lay_path(const map_generator& map, const site& where, std::vector<step_of_track> steps, std::vector<laid_part>& parts)
{
    // Steps off the bedding go before the path is made. Those that stay keep the numbers they were
    // given, so the numbers may have gaps.
    std::erase_if(steps, [&](const step_of_track& step) { return !is_bedding(map, cell_at(step.place), where.below); });
    std::vector<laid_picture> laid;
    add_park_paths(map, steps, laid);
    for (const laid_picture& one : laid)
        lay_whole(one.picture, one.frame, one.at, one.tint, parts);
}

// Whoever is in a hurry goes straight across.
void tread_across(const map_generator& map, const site& where, std::vector<laid_part>& parts)
{
    constexpr double far = 118;
    random_source looks = looks_of(where.middle + cell{1, 1});
    const double rise = looks.real(0.35, 0.75) * (looks.chance(50) ? 1 : -1), length = std::hypot(1, rise);
    // `ahead` has the length 1 and `aside` stands square to it: a rise of 0.75 has the length
    // 1.25, which gives (0.8, 0.6) and (-0.6, 0.8).
    const point ahead{1 / length, rise / length}, aside{-ahead.y, ahead.x};
    std::vector<step_of_track> steps;
    for (double along = -far; along <= far; along += stride) {
        // The path swings between 8 and 32 px to one side of the middle and never runs through the
        // centre itself.
        const point place = where.middle.corner() + ahead * along + aside * (12 * std::sin(along / 40) + 20);
        steps.push_back({place, ahead, int(steps.size())});
    }
    lay_path(map, where, std::move(steps), parts);
}

// Paths meet at a round bed, which has run wild.
void lay_round_bed(const map_generator& map, const site& where, const plants_of_a_field& plants, std::vector<laid_part>& parts)
{
    // An angle of `stride / across` moves at most 8 px along the ring, so the steps lie about as
    // close as on a straight path.
    constexpr double across = 68, down = 52, turns = 2 * std::numbers::pi, apart = stride / across;
    std::vector<step_of_track> steps;
    const auto add = [&](point from_middle, point ahead) {
        steps.push_back({where.middle.corner() + from_middle, ahead, int(steps.size())});
    };
    for (double angle = 0; angle < turns; angle += apart)
        add({across * std::cos(angle), down * std::sin(angle)}, {-std::sin(angle), std::cos(angle)});
    // Four paths lead outwards from just beyond the ring. They bend as they go: at 1.5 times the
    // ring's size the angle has grown by 0.15.
    for (const double angle : {0.5, 2.4, 3.7, 5.6})
        for (double out = 1.1; out < 1.9; out += apart) {
            const double bent = angle + 0.3 * (out - 1);
            add({out * across * std::cos(bent), out * down * std::sin(bent)}, {std::cos(bent), std::sin(bent)});
        }
    // The field goes first, so that the path lies on top of it. At 0.78 its edge is some 62 by 47
    // px from the middle, give or take the meander, within the ring of 68 by 52.
    lay_field(map, where, plants, parts, 0.78);
    lay_path(map, where, std::move(steps), parts);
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
    // Counted on for every clearing of the map, also for those of other stretches. Counting only
    // the stretch's own would start each stretch at the same kind.
    int next_to_others = int(map_seed() % 60);
    for (const site& where : clearings_on(map)) {
        const int kind = next_to_others++ % (kinds - house);
        // A clearing belongs to the stretch that its middle lies in, so no two stretches lay the
        // same one.
        if (where.middle.column / stretch.column != number.column || where.middle.row / stretch.row != number.row)
            continue;
        laid.middles.push_back(where.middle);
        // Only this clearing gets the sun, frame pair 0; `house + kind` runs from 1 to 3 and never
        // reaches it.
        const bool is_beginning = map.area == area_id::prologue && where.middle == first_fire;
        if (where.room >= enough) {
            lay_figure(map, where, "s_floor_clearing", is_beginning ? sun : house + kind, laid.parts);
            // After the figure, because parts are drawn in the order of the list and the tufts
            // have to lie over its rim.
            let_carpets_creep(map, where, laid.parts);
        } else
            lay_field(map, where, fields[std::size_t(kind)], laid.parts);
    }
    return laid;
}

constexpr int length_of_siding = 13;  // cells from the middle of a turntable

// A track leads to the turntable from both sides. It bends away and gets lost in the grass.
void lay_siding(const map_generator& map, const site& where, std::vector<laid_part>& parts)
{
    static const sprite_id sleeper("s_floor_siding");
    constexpr double from = 92, to = length_of_siding * tile_size, apart = 8;
    random_source looks = looks_of(where.middle + cell{2, 0});
    for (const double side : {-1.0, 1.0}) {
        // The full bend, reached at the far end and growing with the square of the way: a bend of
        // 20 px is only 5 px at the halfway point.
        const double bend = looks.real(10, 34) * either_way(looks);
        for (double out = from; out < to; out += apart) {
            const double along = (out - from) / (to - from);
            const point at = where.middle.corner() + point{side * out, bend * along * along};
            const double frame = any_frame(sleeper, looks);
            // Sleepers go missing in the same manner, 17.5 in 100 halfway and 70 in 100 at the
            // end.
            if (!looks.chance(70 * along * along) && is_natural_soil(map, cell_at(at))
                && is_bedding(map, cell_at(at), where.below))
                lay_whole(sleeper, frame, at, white, parts);
        }
    }
}

// Meadows around the works have what the railway and the mills have left, and flowers have taken one side of it.
centrepiece lay_by_the_works(const map_generator& map, cell number)
{
    constexpr int house = 1, turntable = 4, basin = 5;
    constexpr std::array figures{turntable, basin, house};
    constexpr double enough = 0.6;
    constexpr colour shaded = rgb(206, 202, 206);
    const plants_of_a_field willowherb{"s_floor_flower_field", 6, 2, 0.5, shaded},
        tansy{"s_floor_flower_field", 12, 2, 0.5, shaded}, yarrow{"s_floor_flower_field", 15, 2, 0.5, shaded};
    // Goes by the same index as `figures`: the turntable has willowherb, the basin yarrow and the
    // house tansy.
    const std::array fields{&willowherb, &yarrow, &tansy};
    centrepiece laid{bedding::lawn, {}, {}};
    constexpr cell apart{20, 14};                          // so that the next ones on all sides differ
    constexpr double view_width = 480, view_height = 270;  // which has one figure, and fields around it
    std::vector<point> with_figures;
    for (const site& where : clearings_on(map)) {
        const point middle = where.middle.corner();
        // A figure must have no earlier one within an ellipse of one view. One that lies 240 px
        // across and 135 px down comes to 0.71 and is too near, so this clearing gets a field.
        const bool has_figure = where.room >= enough && std::ranges::none_of(with_figures, [&](point other) {
            return std::hypot((other.x - middle.x) / view_width, (other.y - middle.y) / view_height) < 1;
        });
        // Has to happen before clearings of other stretches are skipped. Each stretch goes through
        // the whole list and so comes to the same choice of figures; otherwise two neighbours
        // could each put one in the same view.
        if (has_figure)
            with_figures.push_back(middle);
        const int next_to_others = where.middle.column / apart.column + where.middle.row / apart.row;
        // One block of 20 cells to the right or 14 down adds 1. A middle at column 45 and row 30
        // gives 2 + 2 = 4, and with a seed of 0 that is kind 1, the basin.
        const std::size_t kind = (std::size_t(next_to_others) + map_seed()) % figures.size();
        if (where.middle.column / stretch.column != number.column || where.middle.row / stretch.row != number.row)
            continue;
        laid.middles.push_back(where.middle);
        if (has_figure) {
            lay_figure(map, where, "s_floor_clearing", figures[kind], laid.parts);
            if (figures[kind] == turntable)
                lay_siding(map, where, laid.parts);
            // With 0.5 left free, the plants take a smaller share than in the city, where the
            // default is 0.16.
            let_plants_in(map, where, *fields[kind], laid.parts, 0.5);
        } else
            lay_field(map, where, *fields[kind], laid.parts);
    }
    return laid;
}

centrepiece lay_centrepiece(const map_generator& map, cell number)
{
    if (map.area == area_id::industrial_area)
        return lay_by_the_works(map, number);
    if (map.area != area_id::city)
        return lay_in_the_woods(map, number);
    // The first eight are figures, in the order of their frames.
    enum kind {
        // The order matters: the value is the figure's number in the picture, `wanted <=
        // marigolds` tells figures from the rest, and `fields` below has one entry for each kind
        // in this order.
        star,
        sun,
        fountain,
        roses,
        cornflowers,
        sunflower,
        labyrinth,
        marigolds,
        poppies,
        leaves,
        willowherb,
        round_bed
    };
    // Each row is the one above it, moved three to the right, so that equal ones lie three views apart.
    constexpr int kinds = 14, further_down = 11;
    // Moving one row down adds 11, which is 3 less than 14, so column 3 of row 1 has the same
    // entry as column 0 of row 0. On a lawn, a round bed takes the place of the star, the fountain
    // and the sun; the other entries are equal.
    constexpr std::array<kind, kinds> on_paving{star, leaves, roses, poppies, sunflower, marigolds, willowherb, fountain, leaves,
        labyrinth, cornflowers, poppies, sun, willowherb},
        on_lawn{round_bed, leaves, roses, poppies, sunflower, marigolds, willowherb, round_bed, leaves, labyrinth, cornflowers,
            poppies, round_bed, willowherb};
    constexpr double enough = 0.72, enough_for_a_field = 0.45;
    constexpr colour shaded = rgb(214, 210, 216);
    const plants_of_a_field red = all_frames_of("s_floor_poppies"), grass{"s_floor_spill", 0, 6, 0.6},
                            gold{"s_floor_park_leaves", 0, sprite_info("s_floor_park_leaves").frames, 0.26},
                            pink{"s_floor_flower_field", 6, 2, 0.5, shaded}, pale{"s_floor_flower_field", 0, 3, 0.5, shaded};
    // What grows where each kind has no room.
    const plants_of_a_field* const fields[] = {&pale, &gold, &pale, &red, &pink, &gold, &pink, &red, &red, &gold, &pink, &pale};
    const site where = best_in(map, number);
    centrepiece laid{where.below, {}, {}};
    // Too tight even for a field. Leaving before the middle is noted means that
    // `lies_in_a_centrepiece` does not count the spot.
    if (where.room < enough_for_a_field)
        return laid;
    laid.middles.push_back(where.middle);
    // The seed moves the start of the pattern, so that maps differ while neighbours keep their
    // distances.
    const auto next_to_others = std::size_t((number.column + further_down * number.row + int(map_seed() % kinds)) % kinds);
    const kind wanted = (where.below == bedding::paving ? on_paving : on_lawn)[next_to_others];
    const bool has_room = where.room >= enough;
    if (wanted <= marigolds && has_room) {
        lay_figure(map, where, "s_floor_centrepiece", wanted, laid.parts);
        // Something has happened to four figures in five; a draw of 4 leaves the figure as it was
        // laid.
        switch (looks_of(where.middle).whole(0, 4)) {
        case 0: let_plants_in(map, where, red, laid.parts); break;
        case 1: let_plants_in(map, where, gold, laid.parts); break;
        case 2: let_plants_in(map, where, pale, laid.parts); break;
        case 3: tread_across(map, where, laid.parts); break;
        }
    } else if (wanted == round_bed && has_room)
        lay_round_bed(map, where, next_to_others ? red : pink, laid.parts);
    else {
        // These flowers get grass beneath them on paving. It has to be laid first, as later parts
        // cover earlier ones. Comparing addresses is enough, since `fields` points to the local
        // field itself.
        if (fields[wanted] == &pink && where.below == bedding::paving)
            lay_field(map, where, grass, laid.parts);
        lay_field(map, where, *fields[wanted], laid.parts);
    }
    return laid;
}

// Calls `visit` for each stretch whose centrepiece may reach into an area of cells.
template <typename Visit> void each_centrepiece_near(const map_generator& map, const cell_area& cells, Visit visit)
{
    // One more than the division gives, for the incomplete stretch at the right or lower edge.
    const int columns = map.grid_tile_w / stretch.column + 1, rows = map.grid_tile_h / stretch.row + 1;
    // Grown by how far things reach from their middle: in the industrial area the sidings run
    // further out than any figure. If something longer is added, this has to grow with it, or it
    // would vanish while its middle is out of view.
    const cell_area view = cells.grown(map.area == area_id::industrial_area ? length_of_siding : half_width);
    // Held to stretches that exist, because the numbers are used as places in `known`.
    const cell first{std::max(0, view.left / stretch.column), std::max(0, view.top / stretch.row)},
        last{std::min(view.right / stretch.column, columns - 1), std::min(view.bottom / stretch.row, rows - 1)};
    // Stretches where nothing was laid are visited too; they have no parts and no middles.
    each_cell({first.column, first.row, last.column, last.row},
        [&](cell number) { visit(known->at(number, columns, rows, [&] { return lay_centrepiece(map, number); })); });
}

}

void draw_centrepieces(const map_generator& map, bedding below)
{
    each_centrepiece_near(map, cells_in_view(map), [&](const centrepiece& one) {
        // The caller paints each bedding at its own time, so centrepieces on the other one are
        // passed over here.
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
                std::hypot((c.column - middle.column + 0.5) / half_width, (c.row - middle.row + 0.5) / half_height) < 1.2;
    });
    return lies_there;
}
