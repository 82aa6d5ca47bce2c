/*
 * Lays out a valley's ground pictures once, then draws those in view. The first call to any of the
 * functions that ask for the road fills `known_road` with flowers along the track, four stretches
 * of brook with their fords, and three wayside things, one with a field. Later calls read the same
 * layout. Besides the pictures it keeps two lists for other code: ellipses that should stay bare
 * and places that should be sunny. Pictures are painted in the order in which they were added, so
 * the order of the building steps decides what covers what.
 */
#include "worldgen/ground/wild/valley_road.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/centrepiece_sites.h"
#include "worldgen/ground/ways/cart_tracks.h"
#include "worldgen/ground/wild/brook_pictures.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <numbers>
#include <optional>
#include <vector>

using namespace worldgen;
using namespace brook_pictures;

namespace {

struct valley_road {
    // In drawing order: a later part covers an earlier one.
    std::vector<laid_part> parts;
    std::vector<bare_spot> bare;
    std::vector<point> sunny;
};
room_state<std::optional<valley_road>> known_road;

// The valley's land is the same for every seed. The brook comes out below the wood on one side and vanishes on the other.
struct reach_of_the_brook {
    cell from, to;
};
// The two ends of a stretch must differ, as `add_brook` divides by the distance between them.
constexpr std::array<reach_of_the_brook, 4> brook{{
    {{81, 95}, {77, 113}},
    {{119, 115}, {138, 120}},
    {{84, 160}, {102, 155}},
    {{46, 89}, {62, 86}},
}};

// Each call takes a number from `looks`, so one part more or less can change the variants and
// places of those that follow on the same stretch.
void add_part(piece part, point at, random_source& looks, std::vector<laid_part>& laid)
{
    static const sprite_id picture("s_floor_valley_brook");
    laid.push_back(whole_picture(picture, double(frame_of(part, int(looks.whole(0, variants - 1)))), at));
}

// The step of a track that is nearest to any place of the brook.
const step_of_track* ford_of(const std::vector<step_of_track>& steps, const std::vector<point>& course)
{
    // Only steps nearer than 12 px to the course count, and without one the result is null: the
    // track doesn't cross this stretch. The pointer leads into `steps` and holds no longer than
    // that vector.
    constexpr double farthest = 12;
    const step_of_track* ford = nullptr;
    double least = farthest;
    for (const step_of_track& step : steps)
        for (const point at : course)
            if (const double away = distance(step.place, at); away < least) {
                least = away;
                ford = &step;
            }
    return ford;
}

void add_brook(const map_generator& map, const reach_of_the_brook& reach, valley_road& road)
{
    constexpr double half_of_the_water = 13, half_its_height = 10;
    std::vector<laid_part>& laid = road.parts;
    constexpr double stride = 3, swing = 15, between_glints = 27, between_herbs = 12, from_the_ford = 34;
    random_source looks = looks_of(reach.from);
    const point from = reach.from.middle(), way = reach.to.middle() - from;
    const double length = std::hypot(way.x, way.y);
    // `aside` is `ahead` turned by a quarter. The two waves below add up to at most 21 px to
    // either side of the straight line, and their different lengths keep the bends from looking
    // regular.
    const point ahead = way * (1 / length), aside{-ahead.y, ahead.x};
    std::vector<point> course;
    for (double far = 0; far < length; far += stride)
        course.push_back(from + ahead * far + aside * (swing * std::sin(far / 37) + 6 * std::sin(far / 16 + 1)));
    for (const point at : course)
        road.bare.push_back({at, half_of_the_water, half_its_height});
    // Each layer runs along the whole course before the next one starts. If all layers were laid
    // place by place, the wide meadow of one place would cover the water of the place before it.
    // This relies on the order of the `piece` values from `wet_meadow` to `deep`.
    for (int part = wet_meadow; part <= deep; ++part)
        for (const point at : course)
            add_part(piece(part), at + point{0, part >= shoal ? 1.0 : 0.0}, looks, laid);
    const step_of_track* ford = ford_of(tracks_on(map), course);
    const auto is_at_the_ford = [&](point at) { return ford && distance(at, ford->place) < from_the_ford; };
    // Visits the course at multiples of `px`, leaving out that much at both ends. Places lie
    // `stride` apart, so 27 px along is place 9, and the index stays within the course because
    // `far` is less than `length`.
    const auto every = [&](double px, auto visit) {
        for (double far = px; far < length - px; far += px)
            visit(course[std::size_t(far / stride)]);
    };
    every(between_glints, [&](point at) {
        if (!is_at_the_ford(at))
            add_part(glint, at + point{double(looks.whole(-3, 3)), double(looks.whole(-1, 2))}, looks, laid);
    });
    every(between_herbs, [&](point at) {
        // Herbs stand 15 to 20 px from the middle of the brook, beyond the 13 px that count as
        // water.
        const double side = looks.chance(50) ? 1 : -1;
        const point place = at + aside * (side * double(looks.whole(15, 20)));
        if (looks.chance(62) && !is_at_the_ford(place))
            add_part(herbs, place, looks, laid);
    });
    if (ford) {
        road.sunny.push_back(ford->place);
        // Five stones, 12 px apart, reach 24 px to both sides of the ford along the track. Glints
        // and herbs keep 34 px away, which leaves them clear.
        for (int stone = -2; stone <= 2; ++stone)
            add_part(
                stepping_stone, ford->place + ford->ahead * (stone * 12.0) + aside * double(looks.whole(-2, 2)), looks, laid);
    }
}

// The frames of `s_floor_wayside`. Each thing lies where there is most room around a place.
enum thing { plough, road_sign, grave, furrows };
// A `thing` is both the index here and the frame of the picture, so the order must match.
// `furrows` is only a frame and has no cell.
constexpr std::array<cell, 3> things{{{64, 103}, {94, 105}, {48, 77}}};

// The last field was never finished. Its furrows bend with the slope and end unevenly. They are cut out of one picture, and the
// plough lies before the lowest one.
void add_field(point end, valley_road& road)
{
    constexpr int rows = 10, row_height = 8, rows_drawn = 8, shortest = 138;
    const sprite_id picture("s_floor_wayside");
    const double length_of_picture = sprite_info(picture).width, widest = 6;
    random_source looks = looks_of(cell_at(end));
    for (int row = 0; row < rows; ++row) {
        // Rows in the middle are longest: the bulge is about 6 px at each end of the first row and
        // 20 px in the fifth. The random cuts below then make the ends uneven.
        const double bulge = 20 * std::sin((row + 1.0) / (rows + 1) * std::numbers::pi);
        const double left = std::round(end.x - shortest / 2.0 - bulge + double(looks.whole(0, 14))),
                     right = std::round(end.x + shortest / 2.0 + bulge - double(looks.whole(0, 22)));
        // The last row starts 8 px above `end`, so before bending the field ends just where the
        // plough lies. The picture has 8 rows of furrows, and rows 8 and 9 use its first two
        // again.
        const double y = end.y + (row - rows) * row_height;
        for (double x = left; x < right;) {
            // The cut follows from x alone, so the pattern runs on through all rows. A strip also
            // stops at the picture's edge: were it 100 px wide, x = 298 would give `from` 98 and a
            // width of 2, and the next strip would begin at 0.
            const double from = x - std::floor(x / length_of_picture) * length_of_picture,
                         width = std::min({widest, length_of_picture - from, right - x});
            // Each narrow strip is moved up or down as a whole, by up to 9 px. The shift depends
            // only on x, so the rows stay parallel.
            const double bend = std::round(9 * std::sin((x - end.x) / 58 + 0.6));
            road.parts.push_back(
                {picture, double(furrows), from, double(row % rows_drawn * row_height), width, row_height, {x, y + bend}});
            x += width;
        }
    }
    constexpr double half_across = 76, half_down = 42;
    const point middle = end - point{0, rows * row_height / 2.0};
    road.bare.push_back({middle, half_across, half_down});
    road.sunny.push_back(middle);
}

void add_things(const map_generator& map, valley_road& road)
{
    constexpr int around = 2;
    constexpr double half_across = 44, half_down = 32;
    constexpr std::array beddings{bedding::lawn};
    const sprite_id picture("s_floor_wayside");
    for (const thing one : {plough, road_sign, grave}) {
        const cell_area middles = area_of(things[one]).grown(around);
        const point place = centrepiece_sites::best_among(map, middles, beddings).middle.corner();
        // The field comes before the plough's own picture, or its furrows would cover the plough.
        if (one == plough)
            add_field(place, road);
        road.parts.push_back(whole_picture(picture, one, place));
        road.bare.push_back({place, half_across, half_down});
        road.sunny.push_back(place);
    }
}

// Flowers stand in long drifts, now on one side of the track and now on the other, in the colour of their meadow.
void add_flowers(const map_generator& map, valley_road& road)
{
    constexpr int apart = 7;  // steps
    constexpr double from_the_track = 34, in_a_drift = 0.1, in_its_heart = 0.45, half_a_picture = 24, half_its_height = 15;
    constexpr std::array kinds{flower_field::daisies, flower_field::lupins, flower_field::tansy, flower_field::poppies};
    constexpr colour shaded = rgb(216, 212, 214);
    const sprite_id picture("s_floor_flower_field");
    for (const step_of_track& step : tracks_on(map)) {
        if (step.number % apart != 0)
            continue;
        random_source looks = looks_of(cell_at(step.place));
        // The sign chooses the side of the track and the size the fullness. Values near zero are
        // skipped further down, which leaves a gap where a drift changes sides.
        const double drift = meander(step.place * 0.5);
        const point at = step.beside((drift > 0 ? 1 : -1) * (from_the_track + double(looks.whole(-5, 9))));
        const cell c = cell_at(at);
        // Spots are widened by half a flower picture, so that its edge stays out and not just its
        // middle: a figure's 46 by 38 becomes 70 by 53.
        const bool hides_something = std::ranges::any_of(road.bare, [&](const bare_spot& one) {
            return bare_spot{one.middle, one.half_across + half_a_picture, one.half_down + half_its_height}.covers(at);
        });
        if (std::abs(drift) < in_a_drift || hides_something || !map.is_walkable(c))
            continue;
        const int size = std::abs(drift) > in_its_heart ? 2 : int(looks.whole(0, 1));
        const flower_field::bloom kind = kinds[std::size_t(flowers_at(at).kind) % kinds.size()];
        road.parts.push_back(whole_picture(picture, flower_field::frame_of(kind, size), at, shaded));
    }
}

// The middle of each figure in a clearing shows, too.
void keep_figures_bare(const map_generator& map, std::vector<bare_spot>& bare)
{
    constexpr double half_across = 46, half_down = 38;
    for (const centrepiece_sites::site& where : centrepiece_sites::clearings_on(map))
        if (where.room >= centrepiece_sites::room_for_a_figure)
            bare.push_back({where.middle.corner() + where.shift, half_across, half_down});
}

const valley_road& road_through(const map_generator& map)
{
    if (*known_road)
        return **known_road;
    // The empty road is stored before it is filled. Figures must come first, since `add_flowers`
    // reads `bare`, which holds only their spots at that time. Brook and things follow, and so are
    // painted over the flowers.
    valley_road& road = known_road->emplace();
    keep_figures_bare(map, road.bare);
    add_flowers(map, road);
    for (const reach_of_the_brook& reach : brook)
        add_brook(map, reach, road);
    add_things(map, road);
    return road;
}

}

// The spot is an ellipse, and its rim isn't part of it. With halves of 13 and 10, a place 12
// across and 5 down gives about 1.05 and is outside, though it lies within the box.
bool bare_spot::covers(point at) const { return std::hypot((at.x - middle.x) / half_across, (at.y - middle.y) / half_down) < 1; }

// The reference leads into the kept road and ends with it.
const std::vector<point>& sunny_places_on_the_road(const map_generator& map) { return road_through(map).sunny; }

// Compares the boxes around the ellipses, so a spot may be returned that only comes near a corner
// of `area`. `covers` gives the exact answer for a place.
std::vector<bare_spot> bare_spots_in(const map_generator& map, const rectangle& area)
{
    std::vector<bare_spot> found;
    std::ranges::copy_if(road_through(map).bare, std::back_inserter(found), [&](const bare_spot& one) {
        const auto& [middle, across, down] = one;
        return area_around(middle, across, down).overlaps(area);
    });
    return found;
}

void draw_valley_road(const map_generator& map)
{
    const cell_area view = cells_in_view(map, 0);
    const rectangle seen = pixels_of(view);
    for (const laid_part& part : road_through(map).parts)
        if (seen.overlaps({part.at.x, part.at.y, part.at.x + part.width, part.at.y + part.height}))
            part.draw();
}
