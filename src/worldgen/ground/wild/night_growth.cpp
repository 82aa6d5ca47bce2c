/*
 * Chooses where glowing plants grow and paints them as darkness comes. For a view, groups_in takes
 * scattered cells, group_at decides what grows at each, if anything, and a cache keeps the answer
 * for the view's cells. night_growth_around hands out the whole list, including the groups in the
 * wood that only give light, and draw_night_growth leaves those out when it paints. The looks of a
 * group are drawn from its cell, so that it doesn't change from one frame to the next.
 */
#include "worldgen/ground/wild/night_growth.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/camera.h"
#include "engine/world/scenery.h"
#include "environment/light/scenery_light.h"
#include "environment/time/day_cycle.h"
#include "environment/time/time_played.h"
#include "worldgen/ground/land/cliffs.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/power_plant/pool_depths.h"
#include "worldgen/ground/props.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <optional>

using namespace worldgen;

namespace {

struct kept_groups {
    kept_for_view<std::vector<night_group>> in_view;
    int changes = 0;  // of the scenery, since groups stand at the foot of trees
};
room_state<kept_groups> kept;

bool has_room(const map_generator& map, cell place)
{
    bool is_free = !lies_on_a_way(map, place.middle());
    // The cell and its neighbours must be dry, walkable and on the map. The edge of the map is
    // asked about first, so that the other two questions are never put for a cell outside.
    each_cell(area_of(place).grown(1),
        [&](cell near) { is_free = is_free && map.grid_tile.inside(near) && map.is_walkable(near) && !map.is_water(near); });
    return is_free;
}

// On the rock, trees stand so densely that one only sees the light between them.
bool is_deep_in_the_wood(const map_generator& map, cell place)
{
    bool is_deep = true;
    // Five by five cells must be rock, so a hidden group keeps away from the edge of the wood.
    each_cell(area_of(place).grown(2), [&](cell near) { is_deep = is_deep && is_rock(map, near); });
    return is_deep;
}

// The foot of the nearest tree, if one stands close by.
std::optional<point> tree_near(point place)
{
    static const std::array trees{sprite_id("s_tree"), sprite_id("s_tree_dead")};
    constexpr double reach = 44;
    std::optional<point> nearest;
    // A tree must be nearer than 44 px to count, and of two that are equally near, the first one
    // found stays.
    double least = reach;
    each_scenery_in(square_around(place, reach), [&](const scenery_piece& piece) {
        if (const double away = distance(place, piece.place); away < least && contains(trees, piece.sprite)) {
            least = away;
            nearest = piece.place;
        }
    });
    return nearest;
}

// The plant's pools and crystals shine by themselves.
bool shines_anyway(const map_generator& map, point place)
{
    constexpr double beside = 40, crystals = 60;
    constexpr std::array around{point{}, point{-beside, 0}, point{beside, 0}, point{0, -beside}, point{0, beside}};
    const auto may_be_a_pool = [&](point aside) {
        return pool_depths::lies_in_a_basin(place + aside)
            || ground_shown_on(map, cell_at(place + aside)).floor == floor_kind::radioactive_dirt;
    };
    return std::ranges::any_of(around, may_be_a_pool)
        || std::ranges::any_of(crystals_around({place.x, place.y, place.x, place.y}),
            [&](const scenery_light& crystal) { return distance(crystal.place, place) < crystals; });
}

// The order of the questions matters: deep rock is settled before has_room could refuse it, and
// paved cells before a tree is sought, so flowers in the joints stay in the middle of their cell.
std::optional<night_group> group_at(const map_generator& map, cell place)
{
    const bool is_plant = map.area == area_id::power_plant;
    const point middle = place.middle();
    if (is_indoors(middle))
        return {};
    if (is_deep_in_the_wood(map, place))
        return {{middle, night_plant::hidden_in_the_wood}};
    const bool is_paved = has_slabs(map, place);
    if (!has_room(map, place) || (is_paved && is_plant))
        return {};
    if (is_paved)  // they grow in the joints
        return {{middle, night_plant::moon_flowers}};
    const std::optional<point> tree = tree_near(middle);
    // The foot may lie outside the cell that had room, so the later questions about shining and
    // hiding are put for the foot.
    const point foot = tree ? *tree + point{0, 2} : middle;
    if (is_plant && shines_anyway(map, foot))
        return {};
    return {{foot, is_plant ? night_plant::caps_on_ash : tree ? night_plant::caps : night_plant::moon_flowers}};
}

std::vector<night_group> groups_in(const map_generator& map, const cell_area& area)
{
    constexpr box_of_places on_ash{11, 8, 90}, elsewhere{14, 10, 88};  // the plant's ash is the emptiest land
    const box_of_places& groups = map.area == area_id::power_plant ? on_ash : elsewhere;
    constexpr int salt = 17;
    std::vector<night_group> found;
    each_large_place(area, groups, salt, [&](cell c, random_source&) {
        // They keep to the middle of their box, so that dark land lies between two groups.
        const cell in_box{c.column % groups.width, c.row % groups.height};
        // In a box 14 wide, 14 / 4 gives 3: column 0 moves to 3, and column 13 to 13 + 3 - 6 = 10.
        // The three outer columns on either side stay empty, unless a tree draws the group to its
        // foot.
        const cell place = c + cell{groups.width / 4 - in_box.column / 2, groups.height / 4 - in_box.row / 2};
        if (const std::optional<night_group> group = group_at(map, place); group && !is_hidden_by_scenery(group->place))
            found.push_back(*group);
    });
    return found;
}

// A large clump, and small ones around it.
void draw_group(const night_group& group, double alpha)
{
    static const sprite_id picture("s_floor_night_growth");
    constexpr int forms = 4;  // the first is the large one
    random_source looks = looks_of(cell_at(group.place));
    // Frames 0 to 3 are for fungi, on ash or not, and 4 to 7 for moon flowers.
    const double first = group.kind == night_plant::moon_flowers ? forms : 0;
    const int small_ones = int(looks.whole(2, 4));
    for (int i = 0; i < small_ones; ++i) {
        // The signs spread the small ones: 0 goes right and up, 1 left and down, 2 right and down,
        // 3 left and up.
        const double aside = looks.real(14, 28) * (i % 2 ? -1 : 1), down = looks.real(5, 13) * (i % 3 ? 1 : -1);
        draw_sprite(picture, first + double(looks.whole(1, forms - 1)), nearest_pixel(group.place + point{aside, down}),
            either_way(looks), 1, 0, white, alpha);
    }
    draw_sprite(picture, first, group.place, either_way(looks), 1, 0, white, alpha);
}

}

std::vector<night_group> night_growth_around(const rectangle& area)
{
    const map_generator* map = raid_map();
    if (!map || map->area == area_id::swamp || snow_in_view() > 0)  // the swamp has its foxfire
        return {};
    // The cache is asked by cells alone and can't notice that a tree has gone, so it must be
    // emptied before it is asked.
    if (const int now = scenery_changes(); kept->changes != now)
        *kept = {{}, now};
    return kept->in_view.in(cells_under(area), [&] { return groups_in(*map, cells_under(area)); });
}

void draw_night_growth()
{
    constexpr double soon = 3;  // they are open long before it is dark
    // A darkness of 0.2 gives an alpha of 0.6, and from one third on they are fully open.
    const double open = std::min(1.0, soon * darkness_at(time_get_hours_fraction()));
    if (open <= 0)
        return;
    for (const night_group& group : night_growth_around(camera_view()))
        if (group.kind != night_plant::hidden_in_the_wood)
            draw_group(group, open);
}
