/*
 * Decides from a place how overgrown a thing looks there, and reads that look back from a frame.
 * The frames of a sprite lie in equal blocks, one for each look in the order of the enum, so a
 * look is a block's number. Choosing weighs the map, glades, poison, paving and hidden hazards.
 * Reading back needs the number of looks, and the questions about cars, meadows and rocks build on
 * it.
 */
#include "worldgen/ground/wild/scenery_looks.h"

#include "core/find.h"
#include "world/location.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/wild/hidden_by_plants.h"
#include "worldgen/ground/wild/meadow_light.h"
#include "worldgen/ground/wild/wood_carpets.h"

#include <array>

using namespace worldgen;
using enum scenery_look;

namespace {

// Between wide meadows, only poison has killed whole groves.
bool is_grove_of_dead_trees(point place)
{
    return is_dead_grove(place) && (!has_wide_meadows() || poison_around(place) >= blight::withered);
}

bool is_car_sized(sprite_id sprite)
{
    constexpr int large = 56;
    return sprite_info(sprite).width >= large;
}

// From here on, things have sunk into the grass.
double high_grass_from() { return has_wide_meadows() ? 0.48 : glade_from; }

// The mall's thickets are groups of shrubs with bays between them, where one sees people.
bool lies_in_a_bay(point foot)
{
    // Where a shrub blossoms there is no bay, however low the growth, or the blossom beside a
    // scene would be lost.
    constexpr double group_from = 0.7;
    return map_is(area_id::mall) && stature_at(foot) < group_from && !blossoms(foot);
}

// Even the lowest shrub would cover a rock right behind it, but one sees past a bare trunk.
bool is_too_close_for_a_shrub(point foot)
{
    constexpr rectangle lowest_shrub{-11, -20, 11, 0};
    return hides_an_obstacle(foot, lowest_shrub);
}

scenery_look look_of_frame(sprite_id sprite, int frame)
{
    // With 20 frames and 4 looks, a block has 5 frames, and frame 12 gives 12 / 5 = 2,
    // under_withered_grass. The division comes out even because looks_of_scenery falls back to 1
    // when the frames don't fit.
    const int looks = looks_of_scenery(sprite);
    return looks == 1 ? untouched : scenery_look(frame / (sprite_info(sprite).frames / looks));
}

}

bool is_dead_tree(sprite_id sprite)
{
    static const sprite_id dead_tree("s_tree_dead");
    return sprite == dead_tree;
}

bool is_car(sprite_id sprite)
{
    static const std::array<sprite_id, 2> cars{"s_car_all", "s_car_police_dx"};
    return contains(cars, sprite);
}

bool is_concrete(sprite_id sprite)
{
    static const std::array<sprite_id, 3> concrete{"s_concrete_16x32", "s_concrete_32x16", "s_concrete_32x48"};
    return contains(concrete, sprite);
}

bool has_crystals(sprite_id rubble, int frame)
{
    // Frame 0 is even, so without the count of frames a single picture would pass for one with
    // crystals, and bare_picture would ask for a frame 1 that it doesn't have.
    return frame % 2 == 0 && is_concrete(rubble) && sprite_info(rubble).frames > 1;  // a mod's picture may have a single frame
}

bool is_rubble(sprite_id sprite)
{
    static const std::array<sprite_id, 3> bricks{"s_brick_1x2", "s_brick_2x1", "s_brick_2x2"};
    return is_concrete(sprite) || contains(bricks, sprite);
}

bool is_lost_thing(sprite_id sprite)
{
    static const std::array<sprite_id, 2> things{"s_container_distrutto_big", "s_container_distrutto_small"};
    return contains(things, sprite);
}

bool is_log_in_a_clearing(point place, sprite_id sprite)
{
    static const sprite_id log("s_tree_distrutto");
    constexpr double sunny = 0.6;
    return sprite == log && map_is(area_id::forest) && sun_in_the_woods(place) > sunny;
}

// The camp's roads are cart tracks.
bool lies_on_paving(point place)
{
    return is_paved(floor_kind_at(place)) || (is_road_at(place) && !map_is(area_id::makeshift_camp));
}

bool stands_on_paving(point left_foot, sprite_id sprite)
{
    // Tests one point near either end, 4 px inwards and 4 px up: for a picture 32 px wide these
    // lie at x + 4 and x + 28. One on paving is enough.
    constexpr double inside = 4;
    const double width = sprite_info(sprite).width;
    return lies_on_paving(left_foot + point{inside, -inside}) || lies_on_paving(left_foot + point{width - inside, -inside});
}

bool draws_the_eye(point place)
{
    constexpr double reach = 62;
    return distance_to_scene(place) < reach;
}

bool blossoms(point foot)
{
    // Shorter than the reach of draws_the_eye, so whatever blossoms also lies where things draw
    // the eye.
    constexpr double reach = 38;
    return has_glades() && distance_to_scene(foot) < reach && !hides_a_hazard(foot);
}

// The first case that fits wins, so their order matters. It doesn't check whether the sprite has
// the look it returns, which looks_of_scenery tells, and it never returns on_a_lawn.
scenery_look look_of_scenery_at(point left_foot, sprite_id sprite)
{
    const point middle = left_foot + point{sprite_info(sprite).width / 2.0, 0};
    const bool stands_in_a_bog = map_is(area_id::swamp);  // where one finds one's way by dead trees
    const bool is_tree = is_dead_tree(sprite), is_in_a_glade = has_glades() && openness_at(middle) > high_grass_from();
    const bool is_bare = stands_in_a_bog || (!is_in_a_glade && is_grove_of_dead_trees(middle));
    const scenery_look shrub = poison_around(middle) >= blight::withered ? under_withered_grass : under_living_green;
    // This and the next case come before the test for paving at the ends, so a log in a clearing
    // sinks into the grass even if one end touches paving.
    if (is_log_in_a_clearing(middle, sprite))
        return in_a_meadow;
    if (map_is(area_id::mall) && is_rubble(sprite) && !lies_on_paving(middle))  // its park has boulders everywhere
        return in_a_meadow;
    // Dead trees stay bare in the swamp and in dead groves outside glades. Other things stay as
    // they are unless their place is overgrown or in a glade.
    if (is_tree ? is_bare : !is_overgrown(middle) && !is_in_a_glade)
        return untouched;
    if (stands_on_paving(left_foot, sprite))
        return untouched;
    // A dead tree in a glade becomes a shrub just near a scene, and stays a bare trunk there if
    // the shrub would cover an obstacle.
    if (is_in_a_glade && is_tree)
        return !blossoms(middle) ? in_a_meadow : is_too_close_for_a_shrub(middle) ? untouched : shrub;
    if (is_in_a_glade)
        return is_car_sized(sprite) && draws_the_eye(middle) ? untouched : in_a_meadow;
    // Only what stands outside a glade gets this far. Trees before a hazard or in a bay get the
    // meadow look, as a shrub would block the sight.
    if (is_tree && (!has_glades() || hides_a_hazard(middle) || lies_in_a_bay(middle)))
        return in_a_meadow;
    return is_tree && is_too_close_for_a_shrub(middle) ? untouched : shrub;
}

int looks_of_scenery(sprite_id sprite)
{
    static const std::array<sprite_id, 13> overgrown{"s_car_all", "s_car_police_dx", "s_carrello_spesa", "s_concrete_16x32",
        "s_concrete_32x16", "s_concrete_32x48", "s_brick_1x2", "s_brick_2x1", "s_brick_2x2", "s_container_distrutto_big",
        "s_container_distrutto_small", "s_tree_dead", "s_tree_distrutto"};
    // The last look a sprite can have, plus one: 5 for cars and 4 for the rest. This rests on the
    // order of the enum. A picture of one frame leaves a remainder and so counts as having a
    // single look.
    const int own = int(is_car(sprite) ? on_a_lawn : in_a_meadow) + 1;
    const bool has_looks = contains(overgrown, sprite) && sprite_info(sprite).frames % own == 0;
    return has_looks ? own : 1;  // a mod's picture may have a single frame
}

bool is_overgrown_car(sprite_id sprite, int frame)
{
    // Leaves the three looks in the middle: with 20 frames, a car is overgrown in frames 4 to 15.
    const scenery_look shown = look_of_frame(sprite, frame);
    return is_car(sprite) && shown != untouched && shown != on_a_lawn;
}

bool has_sunk_into_a_meadow(sprite_id sprite, int frame) { return look_of_frame(sprite, frame) == in_a_meadow; }

bool is_rock_of_wild_land(sprite_id sprite, int frame)
{
    static const std::array<sprite_id, 2> with_boulders{"s_park_small", "s_park_long"};
    return is_rubble(sprite) ? look_of_frame(sprite, frame) != untouched
                             : frame < boulders_in_a_park && contains(with_boulders, sprite);
}

bool is_bed_in_a_park(sprite_id sprite)
{
    static const std::array<sprite_id, 6> beds{
        "s_park_low", "s_park_narrow", "s_park_square", "s_park_tall", "s_park_small", "s_park_long"};
    return contains(beds, sprite);
}
