/*
 * Finds one scene for each box of the map, where its land is most open, and answers how flowers,
 * colours and trees lie around it. The scenes are worked out at the first question that can be
 * answered and then kept in a grid. Questions about a place go through nearest_scene, which looks
 * at the box of the place and its neighbours. In the forest, the trees must be scattered before
 * there are any scenes.
 */
#include "worldgen/ground/places/meadow_scenes.h"

#include "core/lifetime.h"
#include "engine/world/instance.h"
#include "world/location.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>

using namespace worldgen;

namespace {

// The map is divided into boxes, each of which has one scene where its land is most open.
struct division {
    // The margins keep scenes of neighbouring boxes apart: two of them side by side in meadows are
    // at least 80 px from each other, in the mall 192.
    int width, height, side_margin, margin;
    double least_worth;  // of the place for a scene
};
constexpr division of_meadows{.width = 384, .height = 256, .side_margin = 40, .margin = 40, .least_worth = 0.3};
// Cars stand all over the mall's land. Its scenes are where the sun falls between them. Each view needs one, so that nearly any
// place will do.
constexpr division of_the_mall{.width = 320, .height = 208, .side_margin = 96, .margin = 62, .least_worth = -2.2};
const division& boxes() { return map_is(area_id::mall) ? of_the_mall : of_meadows; }
constexpr double far_away = 1000;

// Flowers stand where nothing but soil is, so a scene keeps away from everything else.
double room_at(const map_generator& map, point place)
{
    constexpr int reach = 3;  // cells
    int taken = 0;
    each_cell(area_of(cell_at(place)).grown(reach), [&](cell c) {
        const cell way{cell_of(c.column, tiles_a_way), cell_of(c.row, tiles_a_way)};
        taken += !map.is_walkable(c) || map.is_road(way) || map.is_rail(way) || is_paved(map.grid_floor2.get(c));
    });
    // Looks at 7 by 7 cells and counts each taken one three times over: 5 taken leave about 0.69,
    // and from 17 on the result is negative.
    return 1 - 3.0 * taken / ((2 * reach + 1) * (2 * reach + 1));
}

// In the forest, a scene is a group of trees, which stand wherever the generator has put them.
room_state<grid<int>> trees_by_cell;
double trees_around(const map_generator& map, point place)
{
    constexpr int reach = 2, enough = 5;  // cells, trees
    // An empty grid means that nobody has counted yet. The trees are counted once, so a call
    // before they stand would keep a wrong count; scenes() sees to that.
    if (!trees_by_cell->columns()) {
        *trees_by_cell = {map.grid_tile_w, map.grid_tile_h, 0, 0};
        for (const instance& tree : each(kind_by_name("tree"), who::asleep_too)) {
            const cell c = cell_at(tree.position());
            trees_by_cell->set(c, trees_by_cell->get(c) + 1);
        }
    }
    int trees = 0;
    each_cell(area_of(cell_at(place)).grown(reach), [&](cell c) { trees += trees_by_cell->get(c); });
    // Looks at 5 by 5 cells. More than five trees are worth no more than five.
    return double(std::min(trees, enough)) / enough;
}

// In the camp, white flowers also stand on poisoned soil. Those of the works thrive on any.
leading_colour colour_at(point place)
{
    const bool is_by_the_works = map_is(area_id::industrial_area);
    if (!is_by_the_works && poison_around(place) >= blight::withered)
        return leading_colour::white;
    // White lies in a band between the two colours: from 0.42 to 0.58 in general, but only from
    // 0.47 to 0.53 at the works.
    const double half_as_white = is_by_the_works ? 0.03 : 0.08, white_from = 0.5 - half_as_white, red_from = 0.5 + half_as_white;
    const double region = region_at(place);
    if (region >= white_from && region < red_from)
        return leading_colour::white;
    if (region < white_from)
        return is_by_the_works ? leading_colour::pink : leading_colour::blue;
    return is_by_the_works ? leading_colour::yellow : leading_colour::red;
}

meadow_scene scene_in(const map_generator& map, cell box)
{
    constexpr int salt = 977;
    const auto& [width, height, side_margin, margin, least_worth] = boxes();
    const int attempts = map.area == area_id::forest ? 40 : 16;
    constexpr double poisoned = 0.12, group = 0.25;
    random_source looks = looks_of(box + cell{salt, 0});
    meadow_scene found;
    double best = least_worth;
    // Tries random places and keeps the best. If none is worth more than the least, the box has no
    // scene.
    for (int i = 0; i < attempts; ++i) {
        const double across = double(looks.whole(side_margin, width - side_margin));
        const double down = double(looks.whole(margin, height - margin));
        const point place{box.column * width + across, box.row * height + down};
        const double room = room_at(map, place);
        const double land =
            map.area == area_id::forest ? group * trees_around(map, place) : -poisoned * (blight_at(place) >= blight::withered);
        // A single taken cell, with room at 0.94, costs nothing. Two of them leave 0.88 and cost
        // 0.12, as much as poisoned soil.
        const double worth = openness_at(place) + land - (room < 0.9 ? 1 - room : 0);
        if (worth > best) {
            best = worth;
            found = {place, colour_at(place), true};
        }
    }
    return found;
}

room_state<grid<meadow_scene>> known_scenes;

const grid<meadow_scene>& scenes()
{
    const map_generator* map = raid_map();
    // Without a map, or in a forest without its trees, the empty grid is returned and not filled,
    // so that a later call tries again. Until then callers find no scenes.
    if (known_scenes->columns() || !map || (map->area == area_id::forest && map->state < map_generator::trees_are_scattered))
        return *known_scenes;
    *known_scenes = {map->plan.area_width / boxes().width + 1, map->plan.area_height / boxes().height + 1, {}, {}};
    // One box more than the division gives covers the rest at the right and lower edges: a width
    // of 1000 needs three boxes of 384.
    each_cell(whole(*known_scenes), [&](cell box) { known_scenes->set(box, scene_in(*map, box)); });
    return *known_scenes;
}

// Those in the boxes around a place.
template <typename Visit> void each_scene_around(point place, Visit visit)
{
    const grid<meadow_scene>& all = scenes();
    const cell own{cell_of(place.x, boxes().width), cell_of(place.y, boxes().height)};
    each_cell(area_of(own).grown(1), [&](cell box) {
        if (!all.inside(box))
            return;
        // nearest_scene keeps the address of what it is given, so this has to be the element in
        // the grid itself and not a copy.
        const meadow_scene& one = all.cells()[std::size_t(box.row) * std::size_t(all.columns()) + std::size_t(box.column)];
        if (one.is_there)
            visit(one);
    });
}

// Around the works, flowers lie in one long drift that comes from far away, bends around the scene and ends in single plants. The
// rest of the meadow is calm.
double drift_past(point scene, point place)
{
    constexpr double half_length = 175, passes_at = 58, bend = 74, widest = 34, narrowest = 13, edge = 16, uneven = 9;
    // Drawn from the scene's cell and not from the place, so that all places agree on the same
    // drift.
    random_source looks = looks_of(cell_at(scene) + cell{8, 0});
    const double tilt = looks.real(-30, 30), side = looks.chance(50) ? 1 : -1, towards = looks.chance(50) ? 1 : -1;
    const point way = step_towards(tilt, 1), aside = place - scene;
    // Turns the place into the drift's own directions: `along` runs from -1 to 1 between its ends,
    // and `across` is the distance from its axis in px.
    const double along = (aside.x * way.x + aside.y * way.y) / half_length * towards, across = aside.y * way.x - aside.x * way.y;
    if (std::abs(along) > 1)
        return 0;
    // The drift passes 58 px beside the scene, and its ends swing 16 px over to the other side of
    // the axis. Half its width shrinks from 34 at one end to 13 at the other.
    const double middle = side * (passes_at - bend * along * along), half_width = std::lerp(narrowest, widest, (1 - along) / 2);
    const double inside = half_width - std::abs(across - middle) - uneven * (1 + meander(place * 1.8));
    // Only the last quarter towards each end fades: 0.9 along leaves 0.4.
    const double ends = std::min(1.0, (1 - std::abs(along)) / 0.25);
    return std::clamp(inside / edge + 0.4, 0.0, 1.0) * ends;
}

}

const meadow_scene& nearest_scene(point place)
{
    // Stands for no scene, so that a reference can always be returned. Callers have to ask
    // `is_there` before they use its middle.
    static const meadow_scene none;
    const meadow_scene* nearest = &none;
    double least = far_away;
    each_scene_around(place, [&](const meadow_scene& one) {
        if (const double away = distance(place, one.middle); away < least) {
            nearest = &one;
            least = away;
        }
    });
    return *nearest;
}

std::vector<point> middles_of_scenes()
{
    std::vector<point> middles;
    for (const meadow_scene& one : scenes().cells())
        if (one.is_there)
            middles.push_back(one.middle);
    return middles;
}

leading_colour flowers_around(point place)
{
    const meadow_scene& nearest = nearest_scene(place);
    // The whole neighbourhood takes the scene's colour, even where its own region would have
    // another.
    return nearest.is_there ? nearest.flowers : colour_at(place);
}

double distance_to_scene(point place)
{
    const meadow_scene& nearest = nearest_scene(place);
    return nearest.is_there ? distance(place, nearest.middle) : far_away;
}

double flowers_of_scene(point place)
{
    constexpr double calm_within = 34, thick_from = 56, thick_to = 72, fades_until = 130;
    constexpr double uneven = 26, fades_aside = 50, flat = 1.25;  // scenes are wider than they are deep
    const meadow_scene& nearest = nearest_scene(place);
    if (!nearest.is_there)
        return 0;
    if (map_is(area_id::industrial_area)) {
        double thickest = 0;
        // Drifts are long enough to reach past a neighbouring scene, so the nearest one alone
        // would cut them off.
        each_scene_around(place, [&](const meadow_scene& one) { thickest = std::max(thickest, drift_past(one.middle, place)); });
        return thickest;
    }
    const point aside = place - nearest.middle;
    // Depth counts a quarter more than width, so 80 px down are as far as 100 aside. Two noises
    // make the outline uneven.
    const double away = std::hypot(aside.x, aside.y * flat) + uneven * meander(place * 0.8) + 0.4 * uneven * meander(place * 2);
    // Rises from 34 to 56 and falls from 72 to 130: both 45 and 101 give 0.5.
    const double ring =
        std::min((away - calm_within) / (thick_from - calm_within), (fades_until - away) / (fades_until - thick_to));
    random_source looks = looks_of(cell_at(nearest.middle));
    const double side = either_way(looks);
    // With side at 1, 25 px to the right gives 1 and 25 px to the left 0. The flowers therefore
    // gather below the scene, to the left or right.
    const double inside = 0.5 + (side * aside.x + aside.y) / fades_aside;  // a crescent, so that the other side is calm
    return std::clamp(std::min(ring, inside), 0.0, 1.0);
}

scene_trees trees_of_scene(point place)
{
    constexpr double reach = 50;
    constexpr int kinds = 4;
    const meadow_scene& nearest = nearest_scene(place);
    if (!map_is(area_id::forest) || !nearest.is_there || distance(place, nearest.middle) > reach)
        return scene_trees::none;
    // The kind comes from the scene's middle and not from the place, so that a group has one kind.
    // The remainder gives 1 to 4: a middle at (100, 57) has 157 % 4 = 1 and so kind 2.
    return blight_at(nearest.middle) >= blight::withered ? scene_trees::silver
                                                         : scene_trees(1 + int(nearest.middle.x + nearest.middle.y) % kinds);
}
