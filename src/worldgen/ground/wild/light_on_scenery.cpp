#include "worldgen/ground/wild/light_on_scenery.h"

#include "world/location.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/wild/meadow_light.h"
#include "worldgen/ground/wild/scenery_looks.h"
#include "worldgen/ground/wild/wood_carpets.h"
#include "worldgen/map_generator.h"
#include "worldgen/raid_map.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <array>

using namespace worldgen;
using enum scenery_look;

namespace {

// The sun also falls into thickets, at one place in each box of the map.
double distance_to_sunny_spot(point place)
{
    constexpr int wide = 184, high = 144, margin = 40, salt = 1409;
    const cell box{cell_of(place.x, wide), cell_of(place.y, high)};
    random_source looks = looks_of(box + cell{salt, 0});
    const double across = double(looks.whole(margin, wide - margin)), down = double(looks.whole(margin, high - margin));
    return distance(place, {box.column * wide + across, box.row * high + down});
}

// What has sunk into a glade has the light and the colour of the carpet around it: yellow-green in the camp, pale grass around
// the works, and at the mall grass that is brightest in the middle of the glade and around what draws the eye.
colour light_in_a_glade(point place)
{
    constexpr colour in_the_camp = rgb(232, 226, 158), in_pale_grass = rgb(204, 214, 182), at_the_edge = rgb(196, 210, 192),
                     in_the_sun = rgb(236, 240, 200);
    constexpr double sunniest = 0.7;
    if (!map_is(area_id::mall))
        return map_is(area_id::makeshift_camp) ? in_the_camp : in_pale_grass;
    const double inside = draws_the_eye(place) ? 1 : (openness_at(place) - glade_from) / (sunniest - glade_from);
    return mix_colours(at_the_edge, in_the_sun, std::clamp(inside, 0.0, 1.0));
}

// Rocks that one sees together are of one kind of stone, in the tone of the land: ochre in the camp, pale like its
// benches in the mall's park, and grey in other green land.
colour stone_at(point place)
{
    constexpr int wide = 620, high = 420;  // px, a little more than a view
    constexpr colour ochre = rgb(248, 216, 170), sandstone = rgb(255, 240, 204);
    constexpr std::array<colour, 3> grey{rgb(232, 226, 206), rgb(206, 222, 204), rgb(206, 216, 230)};
    if (map_is(area_id::makeshift_camp) || poison_around(place) >= blight::withered)
        return ochre;
    if (map_is(area_id::mall))
        return sandstone;
    const point there = wandering(place);
    return grey[std::size_t(looks_of(cell{cell_of(there.x, wide), cell_of(there.y, high)}).whole(0, int(grey.size()) - 1))];
}

// Rocks stop people, so they are lighter than what grows around them.
colour light_on_rock(point place)
{
    constexpr colour in_the_shade = rgb(166, 178, 176), in_the_sun = rgb(204, 202, 186), leading = rgb(216, 212, 196);
    const double open = map_is(area_id::mall) ? 1 : std::clamp((openness_at(place) - 0.3) / 0.3, 0.0, 1.0);
    return mix_colours(draws_the_eye(place) ? leading : mix_colours(in_the_shade, in_the_sun, open), stone_at(place), 0.5);
}

// Cars keep their paint in high grass and among leaves, or one would take them for part of the wood. It has faded in five ways,
// so that equal ones which lie close together differ.
colour light_on_car(point left_foot, sprite_id sprite)
{
    constexpr std::array<colour, 5> faded{
        rgb(240, 240, 232), rgb(252, 220, 194), rgb(208, 228, 246), rgb(252, 214, 212), rgb(228, 224, 246)};
    const sprite_facts& picture = sprite_info(sprite);
    const int turn = cell_of(left_foot.x, picture.width) + cell_of(left_foot.y, picture.height), ways = int(faded.size());
    return faded[std::size_t((turn % ways + ways) % ways)];
}

// As they look in the sun of a scene.
colour own_light_on_high_grass(point foot)
{
    constexpr colour at_the_edge = rgb(176, 204, 168), in_the_camp = rgb(250, 255, 188), in_pale_grass = rgb(226, 240, 204);
    constexpr double sunniest = 0.7;
    if (trees_of_scene(foot) == scene_trees::blossom)
        return rgb(255, 255, 255);
    if (map_is(area_id::forest))
        return is_withered_meadow(foot) ? rgb(206, 196, 170) : rgb(206, 200, 160);
    if (map_is(area_id::mall))
        return light_in_a_glade(foot);
    const map_generator* map = raid_map();
    const double open = map ? openness_beside_wood(*map, wandering(foot)) : sunniest;
    return mix_colours(at_the_edge, map_is(area_id::makeshift_camp) ? in_the_camp : in_pale_grass,
        std::clamp((open - meadow_from()) / (sunniest - meadow_from()), 0.0, 1.0));
}

colour own_light_on_scenery(point left_foot, sprite_id sprite, int frame)
{
    constexpr colour unchanged = rgb(255, 255, 255), in_the_background = rgb(198, 202, 194), among_leaves = rgb(208, 212, 206),
                     among_dry_leaves = rgb(206, 194, 174), on_a_road = rgb(206, 210, 208), painted = rgb(224, 220, 204);
    const point middle = left_foot + point{sprite_info(sprite).width / 2.0, 0};
    if (lies_on_paving(middle))
        return has_glades() && is_rubble(sprite) ? on_a_road : unchanged;
    const scenery_look shown = look_of_scenery_at(left_foot, sprite);
    if (is_car(sprite) && shown != untouched)
        return light_on_car(left_foot, sprite);
    if (is_log_in_a_clearing(middle, sprite))
        return own_light_on_high_grass(middle);
    if (!has_glades())
        return unchanged;
    if (is_rock_of_wild_land(sprite, frame))
        return light_on_rock(middle);
    const bool warns = has_crystals(sprite, frame);
    if (shown == in_a_meadow && has_wide_meadows() && !is_lost_thing(sprite) && !warns)
        return own_light_on_high_grass(middle);
    if (shown == in_a_meadow && !warns)
        return is_lost_thing(sprite) ? painted : light_in_a_glade(middle);
    if (draws_the_eye(middle))
        return unchanged;
    if (shown == under_withered_grass && map_is(area_id::mall) && !is_dead_tree(sprite) && !warns)
        return among_dry_leaves;
    if (shown != under_living_green)
        return in_the_background;
    // Only what one can walk through sinks into the shade.
    return is_dead_tree(sprite) && lies_in_the_shade(middle) ? light_on_thicket(middle) : among_leaves;
}

}

bool lies_in_the_shade(point foot)
{
    constexpr double reach = 36;
    return (map_is(area_id::mall) || has_wide_meadows()) && openness_at(foot) < meadow_from() && !draws_the_eye(foot)
        && distance_to_sunny_spot(foot) > reach;
}

colour light_on_thicket(point foot)
{
    constexpr colour sunny = rgb(244, 246, 232), shady = rgb(146, 176, 190);
    constexpr point towards_the_light{-34, -34};
    constexpr double even = 0.32, steep = 5;  // how bright flat land is, and how much its slope adds
    const double slope = openness_at(foot + towards_the_light) - openness_at(foot - towards_the_light);
    return mix_colours(shady, sunny, std::clamp(even + steep * slope, 0.0, 1.0));
}

colour light_on_scenery_at(point left_foot, sprite_id sprite, int frame)
{
    const point middle = left_foot + point{sprite_info(sprite).width / 2.0, 0};
    const colour own = own_light_on_scenery(left_foot, sprite, frame);
    return lies_on_paving(middle) ? own : in_light_of_meadow(own, middle);
}

colour light_on_high_grass(point foot) { return in_light_of_meadow(own_light_on_high_grass(foot), foot); }
