/*
 * Places at most one small pool in each box of cells and draws it with the plants around it.
 * find_site tries random cells of a box and lets step_aside move a hit to a nearby spot that is
 * open to view. sky_pools_in hands find_site to the store of sites as the way to fill a box, and
 * collects the pools around an area. Drawing starts from those middles and repeats the same chance
 * by cell, so a pool looks alike in each frame.
 */
#include "worldgen/ground/swamp/sky_pools.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/space/masks.h"
#include "engine/world/instance.h"
#include "engine/world/scenery.h"
#include "world/families.h"
#include "world/seeds.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/swamp/bog_flower_pictures.h"
#include "worldgen/ground/swamp/bog_places.h"
#include "worldgen/ground/swamp/moorland.h"
#include "worldgen/ground/ways/cart_tracks.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <optional>

using namespace worldgen;

namespace {

// find_site keeps a pool's middle inside its box. Its margin and the reach of step_aside depend on
// each other and on this size.
constexpr int box_columns = 15, box_rows = 11;  // cells, of which one at most has a pool

using pool_site = std::optional<point>;
room_state<kept_by_box<pool_site>> sites;

// On lawns and among heather, away from paths and other water.
bool is_free(const map_generator& map, cell c)
{
    if (!map.grid_tile.inside(c) || !map.is_walkable(c) || !is_natural_soil(map, c))
        return false;
    constexpr double bank = -7;
    // Depth is negative on land, so this asks for at least 7 pixels between the cell's middle and
    // the bank of a shallow pool.
    return depth_of_pool(c.middle()) <= bank && ground_shown_on(map, c).floor != floor_kind::dirt;
}

// Half of {3, 2} means a block of 7 by 5 cells around c, and a single cell that isn't free rules
// it out.
bool has_room(const map_generator& map, cell c, cell half)
{
    bool all_free = true;
    each_cell({c.column - half.column, c.row - half.row, c.column + half.column, c.row + half.row},
        [&](cell near) { all_free = all_free && is_free(map, near); });
    return all_free;
}

std::vector<step_of_track> steps_near(const std::vector<step_of_track>& walks, const rectangle& box)
{
    // This must be no less than the largest reach given to keeps_apart, now 44, or steps just
    // outside the box would be missed.
    constexpr double reach = 70;
    std::vector<step_of_track> near;
    std::ranges::copy_if(walks, std::back_inserter(near), [&](const step_of_track& step) {
        const auto [x, y] = step.place;
        return x > box.left - reach && x < box.right + reach && y > box.top - reach && y < box.bottom + reach;
    });
    return near;
}

// `reach` is half as wide and half as high as what has to stay free of walks.
bool keeps_apart(point middle, const std::vector<step_of_track>& walks, point reach)
{
    return std::ranges::none_of(walks, [&](const step_of_track& step) {
        // Below 1 the step lies inside an ellipse. With a reach of {44, 27}, a step 22 aside and
        // 13.5 down gives about 0.71 and is too near, while one 44 aside gives 1 and is allowed.
        return std::hypot((step.place.x - middle.x) / reach.x, (step.place.y - middle.y) / reach.y) < 1;
    });
}

// No pool lies on what one remembers of a place.
bool lies_near_a_place(const map_generator& map, point middle)
{
    constexpr point reach{70, 70};
    const point corner = middle - reach, end = middle + reach;
    return !bog_places_in(map, {corner.x, corner.y, end.x, end.y}).empty();
}

// Houses, trees, rocks and logs, without crowns.
std::vector<rectangle> things_in(const rectangle& area)
{
    std::vector<rectangle> things;
    const auto add = [&](const rectangle& all) {
        constexpr double widest_crown = 80;
        const bool is_house = all.right - all.left > widest_crown;
        // Of anything up to 80 wide only the middle third and the lower half count. A tree 60 wide
        // and 90 high leaves a trunk 20 wide and 45 high, while a house counts whole.
        const double aside = is_house ? 0 : (all.right - all.left) / 3, down = is_house ? 0 : (all.bottom - all.top) / 2;
        // The whole picture decides whether a thing belongs to the area, though only the trimmed
        // part is kept.
        if (all.overlaps(area))
            things.push_back({all.left + aside, all.top + down, all.right - aside, all.bottom});
    };
    // Things come from two sources, pieces of scenery and decor instances, and both are trimmed
    // alike.
    each_scenery_in(area, [&](const scenery_piece& piece) { add(piece.area); });
    for (const instance& piece : each(family::decor_parent, who::asleep_too))
        add(picture_area(piece));
    return things;
}

// A trunk may stand at one end of a pool, as long as one sees its middle.
bool is_hidden(point middle, const std::vector<rectangle>& things)
{
    constexpr point half_of_it{18, 11};
    const point from = middle - half_of_it, to = middle + half_of_it;
    const rectangle water{from.x, from.y, to.x, to.y};
    return std::ranges::any_of(things, [&](const rectangle& one) { return one.overlaps(water); });
}

// Fire and gas have dried up the pools around them.
bool lies_on_burnt_land(point middle)
{
    constexpr point reach{92, 64};
    bool is_burnt = false;
    for (const instance& hazard : each(kind_by_name("anomaly_emitter_parent"), who::asleep_too)) {
        const point away = hazard.position() - middle;
        is_burnt = is_burnt || std::hypot(away.x / reach.x, away.y / reach.y) < 1;
    }
    return is_burnt;
}

// The nearest place where a pool neither lies under something nor cuts through a walk.
pool_site step_aside(
    const map_generator& map, cell c, const std::vector<rectangle>& things, const std::vector<step_of_track>& walks)
{
    constexpr int farthest = 2;
    constexpr cell half_the_water{3, 2};
    constexpr point water_and_walk{44, 27};
    pool_site best;
    each_cell(area_of(c).grown(farthest), [&](cell near) {
        const point middle = near.middle();
        // The distance is compared first, so that the longer searches run only for cells that
        // would improve on the best one. Of equally near cells the first one found stays.
        if ((!best || distance(middle, c.middle()) < distance(*best, c.middle())) && has_room(map, near, half_the_water)
            && !is_hidden(middle, things) && keeps_apart(middle, walks, water_and_walk))
            best = middle;
    });
    return best;
}

pool_site find_site(const map_generator& map, cell box)
{
    // Tries stay 2 cells away from the box's edge, and step_aside moves at most 2, so the middle
    // can't leave the box: columns 2 to 12 become at most 0 to 14.
    constexpr int tries = 160, from_the_next = 2;
    constexpr point from_walks{40, 40};
    constexpr cell half_with_lawn{3, 2};
    const cell first{box.column * box_columns, box.row * box_rows};
    const rectangle all = pixels_of(area_of(first, box_columns, box_rows));
    const std::vector<rectangle> things = things_in(all);
    // Former tracks only limit where a try may begin. The present ones are tested in step_aside,
    // for the place that the pool really gets.
    const std::vector<step_of_track> former = steps_near(former_tracks_on(map), all), walks = steps_near(tracks_on(map), all);
    // Chance depends on the box, not on when it is asked for, so the order in which boxes are
    // visited doesn't matter.
    random_source looks = looks_of(first + cell{7, 0});
    for (int i = 0; i < tries; ++i) {
        const cell c = first
            + cell{int(looks.whole(from_the_next, box_columns - 1 - from_the_next)),
                int(looks.whole(from_the_next, box_rows - 1 - from_the_next))};
        if (!has_room(map, c, half_with_lawn) || lies_near_a_place(map, c.middle())
            || !keeps_apart(c.middle(), former, from_walks))
            continue;
        if (const pool_site found = step_aside(map, c, things, walks))
            return lies_on_burnt_land(*found) ? pool_site{} : found;
    }
    return {};
}

// Neighbours differ.
double picture_of_pool(sprite_id pool, point middle)
{
    constexpr int to_the_row_below = 3;
    const cell at = cell_at(middle), box{at.column / box_columns, at.row / box_rows};
    // Before the seed is added, box (2, 1) gives 5, the one to its right 6 and the one below 8.
    // Neighbours thus differ as long as the count of frames is neither 1 nor 3.
    return double((box.column + to_the_row_below * box.row + int(map_seed() % 64)) % sprite_info(pool).frames);
}

// What stands around a pool, the far things first.
struct neighbour {
    enum kind { pale_grass, cotton_grass, fungi } what;
    point aside;
    int size;
};
constexpr neighbour behind[] = {{neighbour::pale_grass, {-12, -22}, 4}, {neighbour::pale_grass, {9, -23}, 5},
    {neighbour::pale_grass, {26, -19}, 3}, {neighbour::fungi, {-35, -17}, 0}, {neighbour::pale_grass, {42, -9}, 4}};
constexpr neighbour before[] = {{neighbour::fungi, {48, 5}, 0}, {neighbour::cotton_grass, {-47, 5}, 4},
    {neighbour::cotton_grass, {-37, 16}, 3}, {neighbour::fungi, {-10, 24}, 0}, {neighbour::cotton_grass, {30, 20}, 2}};

// `side` is 1 or -1 and mirrors the whole group together with its pool. `looks` is shared by the
// calls for one pool, so a change in the order or number of neighbours also changes the chance of
// those after it.
void draw_neighbour(const neighbour& one, point middle, double side, random_source& looks)
{
    static const sprite_id flowers("s_floor_bog_flowers"), foxfire("s_floor_foxfire");
    const point at = middle + point{one.aside.x * side + double(looks.whole(-3, 3)), one.aside.y + double(looks.whole(-1, 1))};
    if (one.what == neighbour::fungi)
        return draw_sprite(foxfire, any_frame(foxfire, looks), at);
    const auto kind = one.what == neighbour::pale_grass ? bog_flower_pictures::pale_grass : bog_flower_pictures::cotton_grass;
    laid_picture{flowers, double(bog_flower_pictures::frame_of(kind, one.size)), at}.draw();
}

}

std::vector<point> sky_pools_in(const map_generator& map, const rectangle& area)
{
    constexpr int reach = 5;  // of a pool with what stands around it, in cells
    std::vector<point> found;
    // The area is widened because a pool whose middle lies outside can still reach into it with
    // its plants.
    sites->each_near(
        cells_under(area).grown(reach), {box_columns, box_rows}, {map.grid_tile_w, map.grid_tile_h},
        [&](cell box) { return find_site(map, box); },
        [&](const pool_site& one) {
            if (one)
                found.push_back(*one);
        });
    return found;
}

// Plants behind, water and plants in front are drawn in this order, so that the front ones overlap
// the water and the water overlaps the feet of those behind.
void draw_sky_pools(const map_generator& map)
{
    static const sprite_id pool("s_floor_sky_pool");
    for (const point middle : sky_pools_in(map, visible_area())) {
        random_source looks = looks_of(cell_at(middle));
        const double side = either_way(looks);
        for (const neighbour& one : behind)
            draw_neighbour(one, middle, side, looks);
        laid_picture{pool, picture_of_pool(pool, middle), middle, side}.draw();
        for (const neighbour& one : before)
            draw_neighbour(one, middle, side, looks);
    }
}
