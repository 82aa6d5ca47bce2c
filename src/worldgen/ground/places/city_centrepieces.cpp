/*
 * Chooses and lays the centrepiece for one stretch of the city. The roomiest site of the stretch
 * gets a kind from a fixed repeating row; that kind is swapped if the ground does not suit it, and
 * is then laid as a worn figure, a market, a round bed or a field of plants. The lay functions
 * append their pictures to one shared list of parts, so what is called first comes first in it.
 * Their random looks are drawn from the site's middle and not from a running sequence.
 */
#include "worldgen/ground/places/city_centrepieces.h"

#include "worldgen/ground/land/fallen_petals.h"
#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/market_stalls.h"
#include "worldgen/ground/ways/foot_paths.h"

#include <array>
#include <numbers>
#include <utility>

using namespace worldgen;
using namespace centrepiece_sites;

namespace {

constexpr double whole_turn = 2 * std::numbers::pi;
constexpr double stride = 8;  // along a path

enum class growth { poppies, petals, willowherb, daisies, grass };

// Grass leaves the switch and takes the last return, which also catches a value that no case
// names.
plants_of_a_field plants_of(growth kind)
{
    constexpr colour shaded = rgb(214, 210, 216), trodden = rgb(218, 192, 176);
    switch (kind) {
    case growth::poppies: return all_frames_of("s_floor_poppies");
    case growth::petals: return {"s_floor_petals", fallen_petals::below_trees, fallen_petals::drifts, 0.8, trodden};
    case growth::willowherb: return {"s_floor_flower_field", flower_field::frame_of(flower_field::willowherb), 2, 0.5, shaded};
    case growth::daisies:
        return {"s_floor_flower_field", flower_field::frame_of(flower_field::daisies), flower_field::sizes, 0.5, shaded};
    case growth::grass: break;
    }
    return {"s_floor_spill", 0, 5, 0.6};
}

// The wind has swept petals into one large drift, and smaller ones around it.
void lay_petals(const map_generator& map, const site& where, std::vector<laid_part>& parts)
{
    struct drift {
        int size;
        point aside;
    };
    constexpr std::array<drift, 8> drifts{{{2, {-66, -40}}, {1, {18, -46}}, {0, {-16, -10}}, {0, {22, 2}}, {1, {-52, 12}},
        {2, {84, -14}}, {1, {50, 34}}, {2, {-24, 48}}}};
    const plants_of_a_field petals = plants_of(growth::petals);
    random_source looks = looks_of(where.middle);
    const double side = either_way(looks);
    // A drift is dropped when its middle lies on other ground than the site; its edges are not
    // tested. Only x is mirrored: with side at -1, {84, -14} lands at {-84, -14}.
    for (const auto& [size, aside] : drifts)
        if (const point at = where.middle.corner() + point{aside.x * side, aside.y}; is_bedding(map, cell_at(at), where.below))
            parts.push_back(whole_picture(petals.picture, petals.first + size, at, petals.tint));
}

void lay_path(const map_generator& map, const site& where, std::vector<step_of_track> steps, std::vector<laid_part>& parts)
{
    // Steps on other ground go before the path is made. The remaining ones keep the numbers they
    // got when they were planned, so these may have gaps.
    std::erase_if(steps, [&](const step_of_track& step) { return !is_bedding(map, cell_at(step.place), where.below); });
    std::vector<laid_picture> laid;
    add_park_paths(map, steps, laid);
    for (const laid_picture& one : laid)
        parts.push_back(whole_picture(one.picture, one.frame, one.at, one.tint));
}

// Whoever is in a hurry goes straight across a lawn. On slabs, such a path would look like a fallen trunk.
void tread_across(const map_generator& map, const site& where, std::vector<laid_part>& parts)
{
    constexpr double far = 118, beside_the_middle = 20, swing = 12, bend = 40;
    random_source looks = looks_of(where.middle + cell{1, 1});
    // Dividing by the length makes `ahead` a unit vector, so steps stay 8 px apart along the line,
    // however steep it is.
    const double steepness = looks.real(0.35, 0.75), rise = steepness * (looks.chance(50) ? 1 : -1), length = std::hypot(1, rise);
    const point ahead{1 / length, rise / length}, aside{-ahead.y, ahead.x};
    std::vector<step_of_track> steps;
    // Runs from -118 to 114 in 30 steps. The sine sways by 12 around an offset of 20, so the path
    // keeps 8 to 32 px to one side of the middle.
    for (double along = -far; along <= far; along += stride) {
        const point place = where.middle.corner() + ahead * along + aside * (swing * std::sin(along / bend) + beside_the_middle);
        steps.push_back({place, ahead, int(steps.size())});
    }
    lay_path(map, where, std::move(steps), parts);
}

// Paths meet at a round bed, which has run wild.
void lay_round_bed(const map_generator& map, const site& where, growth kind, std::vector<laid_part>& parts)
{
    // The ring is an ellipse walked by angle. 8 / 68 is about 0.118, which gives 54 steps, 8 px
    // apart at the top and bottom and about 6 px at the sides.
    constexpr double across = 68, down = 52, apart = stride / across, share_of_a_field = 0.78;
    constexpr double path_from = 1.1, path_to = 1.9, bend = 0.3;
    constexpr std::array ways_out{0.5, 2.4, 3.7, 5.6};
    std::vector<step_of_track> steps;
    const auto add = [&](point from_middle, point ahead) {
        steps.push_back({where.middle.corner() + from_middle, ahead, int(steps.size())});
    };
    for (double angle = 0; angle < whole_turn; angle += apart)
        add({across * std::cos(angle), down * std::sin(angle)}, {-std::sin(angle), std::cos(angle)});
    // Each way out starts just beyond the ring, at 1.1 times its size, and takes seven steps. Its
    // angle grows with the distance, by 0.03 at the start and about 0.24 at the end, which bends
    // the path.
    for (const double angle : ways_out)
        for (double out = path_from; out < path_to; out += apart) {
            const double bent = angle + bend * (out - 1);
            add({out * across * std::cos(bent), out * down * std::sin(bent)}, {std::cos(bent), std::sin(bent)});
        }
    lay_field(map, where, plants_of(kind), parts, share_of_a_field);
    lay_path(map, where, std::move(steps), parts);
}

// Those before the poppies are figures, in the order of their frames, and the first three of these are out of stone alone.
enum kind {
    star,
    sun,
    fountain,
    roses,
    cornflowers,
    sunflower,
    labyrinth,
    marigolds,
    poppies,
    petals,
    willowherb,
    round_bed,
    market,
    kinds
};

// What grows where a kind has no room, and where it is a field anyway.
constexpr std::array fields{growth::daisies, growth::petals, growth::daisies, growth::poppies, growth::willowherb, growth::petals,
    growth::willowherb, growth::poppies, growth::poppies, growth::petals, growth::willowherb, growth::daisies, growth::poppies};
// `fields` is indexed by kind, so both must keep the same order. This checks only that their
// lengths agree.
static_assert(fields.size() == kinds);

// From left to right. Each row of stretches is the one above it, moved three to the right, so that equal kinds lie three views
// apart.
constexpr std::array row_of_kinds{star, petals, roses, market, sunflower, marigolds, willowherb, fountain, petals, labyrinth,
    cornflowers, market, sun, willowherb};
// Going one row down adds 11, which in a row of 14 is the same as going back three, without a
// negative remainder. With no shift by the seed, stretch (0, 0) has the star, and so has (3, 1),
// as 3 + 11 = 14.
constexpr int all_in_a_row = int(row_of_kinds.size()), further_down = all_in_a_row - 3;

void lay_worn_figure(const map_generator& map, const site& where, kind figure, std::vector<laid_part>& parts)
{
    constexpr std::array invaders{growth::poppies, growth::petals, growth::daisies};
    constexpr int kinds_of_plants = int(invaders.size()), fates = kinds_of_plants + 2;
    lay_figure(map, where, "s_floor_centrepiece", figure, parts);
    // Fates 0 to 2 let poppies, petals or daisies in over a large part. Fate 3 treads a path
    // across a lawn, and fate 4 leaves a lawn's figure whole. On paving these last two let plants
    // into a smaller part instead, and the remainder makes them poppies and petals.
    const int fate = int(looks_of(where.middle).whole(0, fates - 1));
    constexpr double half_of_it = 0.16, one_corner = 0.62;
    if (fate < kinds_of_plants || where.below == bedding::paving)
        let_plants_in(map, where, plants_of(invaders[std::size_t(fate % kinds_of_plants)]), parts,
            fate < kinds_of_plants ? half_of_it : one_corner);
    else if (fate == kinds_of_plants)
        tread_across(map, where, parts);
}

}

centrepiece lay_in_the_city(const map_generator& map, cell number)
{
    constexpr double enough = 0.72, enough_for_a_field = 0.45;
    const site where = best_in(map, number);
    centrepiece laid{where.below, {}, {}};
    // Below 0.45 the stretch stays empty and reports no middle. From there to 0.72 it gets a
    // field, and only from 0.72 on a figure, a market or a round bed.
    if (where.room < enough_for_a_field)
        return laid;
    laid.middles.push_back(where.middle);
    // The seed moves the whole pattern sideways, so maps differ while the distances between equal
    // kinds stay.
    const int next_to_others = (number.column + further_down * number.row + int(map_seed() % all_in_a_row)) % all_in_a_row;
    const kind own = row_of_kinds[std::size_t(next_to_others)];
    // Depends on star, sun and fountain being the first three kinds. The row has no round bed of
    // its own; it comes only from this swap.
    const kind wanted = where.below == bedding::lawn && own <= fountain ? round_bed : own;
    const bool has_room = where.room >= enough;
    if (has_room && wanted < poppies)
        lay_worn_figure(map, where, wanted, laid.parts);
    else if (has_room && wanted == market && where.below == bedding::paving)
        lay_market(map, where, laid.parts);
    else if (has_room && wanted == round_bed)
        lay_round_bed(map, where, own == star ? growth::willowherb : growth::poppies, laid.parts);
    else {
        const bool is_windy = where.below == bedding::paving;  // petals stay on a lawn only below their tree
        // For example, a sunflower without enough room becomes petals on paving, but daisies on a
        // lawn. A market on a lawn ends here too and becomes poppies.
        const growth plants = fields[wanted] == growth::petals && !is_windy ? growth::daisies : fields[wanted];
        if (plants == growth::petals) {
            lay_petals(map, where, laid.parts);
            return laid;
        }
        // The grass has to go into the parts before the willowherb, since it is the ground beneath
        // it.
        if (plants == growth::willowherb && where.below == bedding::paving)  // between whose stalks one would see the slabs
            lay_field(map, where, plants_of(growth::grass), laid.parts);
        lay_field(map, where, plants_of(plants), laid.parts);
    }
    return laid;
}
