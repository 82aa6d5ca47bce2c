#include "worldgen/ground/wild/overgrowth.h"

#include "engine/space/collision.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/wild/hidden_by_plants.h"
#include "worldgen/ground/wild/scenery_looks.h"
#include "worldgen/ground/wild/wood_carpets.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace worldgen;
using enum scenery_look;

namespace {

// Things next to each other don't look alike: each takes the next of the pictures that there are in wild land.
int turn_in_wild_land(point left_foot, sprite_id sprite, int pictures, int more = 0)
{
    const int next_row = pictures > 16 ? 12 : pictures > 7 ? 3 : 2;  // equal ones lie as far apart as they can
    const sprite_facts& picture = sprite_info(sprite);
    const int turn = cell_of(left_foot.x, picture.width) + next_row * cell_of(left_foot.y, picture.origin.y) + more;
    return (turn % pictures + pictures) % pictures;
}

// The same along a road, where ruins stand in rows with equal gaps.
int turn_along_a_road(point left_foot, sprite_id sprite, int pictures)
{
    const sprite_facts& picture = sprite_info(sprite);
    const int along = cell_of(left_foot.x, 4 * picture.width) + cell_of(left_foot.y, 2 * picture.height);
    return turn_in_wild_land(left_foot, sprite, pictures, along);
}

// Where rubble grows crystals, or doesn't, the rocks in its place do likewise.
int rubble_at(point left_foot, sprite_id sprite, int variant, int variants)
{
    const int states = is_concrete(sprite) && variants > 1 ? 2 : 1;  // a mod's picture may have a single frame
    return states * turn_along_a_road(left_foot, sprite, variants / states) + variant % states;
}

// The next picture that no whole car around shows: nobody sees twins.
int unlike_those_in_view(point left_foot, sprite_id sprite, int first, int pictures)
{
    constexpr double across = 400, down = 240;
    constexpr int next = 229;  // a prime above the number of pictures, so that it comes to all of them
    static hit_list solids;
    hits_in_rectangle(area_around(left_foot, across, down), family::solid, solids, {.seen = who::asleep_too});
    const auto is_taken = [&](int picture) {
        return std::ranges::any_of(solids, [&](const hit& one) {
            const int frame = int(one.object->frame);
            const point foot = one.object->position() - point{double(sprite_info(sprite).origin.x), 0};
            return one.object->sprite() == sprite && frame % pictures == picture && !is_overgrown_car(sprite, frame)
                && foot != left_foot;
        });
    };
    for (int i = 0; i < pictures; ++i)
        if (const int picture = (first + next * i) % pictures; !is_taken(picture))
            return picture;
    return first;
}

// Cars that one sees together have related paints: no company has both red and blue ones. To the right of a caravan stands the
// car that has pulled it.
int car_in_its_company(point left_foot, sprite_id sprite, int pictures, int more)
{
    constexpr int wide = 400, high = 260;
    const point place = wandering(left_foot);
    const int column = cell_of(place.x, wide), row = cell_of(place.y, high);
    const int half = pictures / 2, shown = half + half / 2, first = looks_of(cell{column, row}).whole(0, shown - 1);
    return (((column + row) & 1) * half + (first + turn_in_wild_land(left_foot, sprite, shown, more)) % shown) % pictures;
}

// Wild cars by their pictures: every other one has a garden, first the even ones, and in the second half the odd ones.
constexpr int distinct_cars = 16;
bool has_a_garden(int picture) { return (picture % distinct_cars + picture / distinct_cars) % 2 == 0; }

struct cars_in_view {
    std::array<bool, 2 * distinct_cars> shown{};  // by their pictures
    bool has_garden_beside = false;
};

cars_in_view wild_cars_around(point left_foot, sprite_id sprite, int pictures)
{
    constexpr point view{290, 190}, beside{150, 100};
    const double width = sprite_info(sprite).width;
    static hit_list solids;
    hits_in_rectangle({left_foot.x - view.x, left_foot.y - view.y, left_foot.x + width + view.x, left_foot.y + view.y},
        family::solid, solids, {.seen = who::asleep_too});
    cars_in_view cars;
    for (const hit& one : solids)
        if (one.object->sprite() == sprite && is_overgrown_car(sprite, int(one.object->frame))) {
            const int picture = int(one.object->frame) % pictures % (2 * distinct_cars);
            const point aside = one.object->position() - left_foot;
            cars.shown[std::size_t(picture)] = true;
            cars.has_garden_beside |=
                has_a_garden(picture) && std::abs(aside.x) < width + beside.x && std::abs(aside.y) < beside.y;
        }
    return cars;
}

// No picture comes twice in a view, as far as there are others. One leads and the others accompany it, so a garden keeps away
// from those that cars around it have already, unless a twin would stand there.
int car_unlike_others(point left_foot, sprite_id sprite, int pictures, int first_picture)
{
    const cars_in_view others = wild_cars_around(left_foot, sprite, pictures);
    const auto picture = [&](int more) { return first_picture + car_in_its_company(left_foot, sprite, distinct_cars, more); };
    for (const bool may_have_a_garden : {!others.has_garden_beside, true})
        for (int more = 0; more < distinct_cars; ++more)
            if (const int own = picture(more); !others.shown[std::size_t(own)] && (may_have_a_garden || !has_a_garden(own)))
                return own;
    return picture(0);
}

// In glades, the first half of the cars stands in green grass, the others in straw.
int car_in_wild_land(point left_foot, sprite_id sprite, scenery_look shown, int pictures, bool is_withered)
{
    const int green = std::min((pictures + 1) / 2, distinct_cars);
    const bool stands_in_straw = shown == in_a_meadow && is_withered;
    if (pictures >= 2 * distinct_cars)
        return car_unlike_others(left_foot, sprite, pictures, stands_in_straw ? green : 0);
    if (shown != in_a_meadow)
        return turn_in_wild_land(left_foot, sprite, pictures);
    return is_withered ? green + turn_in_wild_land(left_foot, sprite, pictures - green)
                       : turn_in_wild_land(left_foot, sprite, green);
}

// Shrubs in blossom go with the flowers of their scene: elder stands among blue and white ones, hawthorn among poppies and
// willowherb, and broom among tansy.
int blossom_at(point place)
{
    enum { hawthorn, elder, broom };
    constexpr std::array by_colour{elder, elder, hawthorn, broom, hawthorn};
    static_assert(by_colour.size() == leading_colours);
    return has_wide_meadows() ? by_colour[std::size_t(nearest_scene(place).flowers)] : thicket_at(place);
}

// One kind blossoms in each scene of the forest.
int blossom_of_scene(point place) { return int(nearest_scene(place).middle.x) % kinds_of_thicket; }

constexpr int lowest_rank = 2;
int rank_at(point place) { return int(std::clamp((openness_at(place) - 0.3) / 0.08, 0.0, double(lowest_rank))); }

// Shrubs have six sizes, from the highest to the lowest. The first and the fifth are in blossom, and only stand where something
// draws the eye.
enum size_of_shrub { high_in_blossom, high, low_in_blossom = 2 * lowest_rank, lowest };

bool hides_an_obstacle_as_shrub(point foot, int size)
{
    constexpr std::array<rectangle, lowest> crowns{
        {{-25, -58, 25, -9}, {-21, -46, 21, -5}, {-19, -38, 19, -4}, {-16, -29, 16, -3}, {-19, -28, 19, -2}}};
    return size < lowest && hides_an_obstacle(foot, crowns[std::size_t(size)]);
}

int size_of_shrub_at(point foot, bool is_in_blossom, bool is_odd)
{
    if (is_in_blossom)
        return !hides_an_obstacle_as_shrub(foot, high_in_blossom) ? high_in_blossom
            : !hides_an_obstacle_as_shrub(foot, low_in_blossom)   ? low_in_blossom
                                                                  : lowest;
    int size = std::max(2 * rank_at(foot) + is_odd, int(high));
    while (size == low_in_blossom || hides_an_obstacle_as_shrub(foot, size))
        ++size;
    return size;
}

// Which frame of its look a plant shows, or a thing that has vanished among plants.
int plants_at(point left_foot, sprite_id sprite, scenery_look shown, bool is_withered, int variant, int variants)
{
    constexpr int pairs = 2 * kinds_of_thicket, withered_meadow = kinds_of_thicket - 1;  // each kind has two frames in turn
    constexpr double other_shrubs = 40;  // percent, between those that lead in a thicket
    const bool is_shrub = shown != in_a_meadow && is_dead_tree(sprite);
    const point middle = left_foot + point{sprite_info(sprite).width / 2.0, 0};
    const bool is_in_blossom = is_shrub && blossoms(middle);
    const bool is_stranger = is_shrub && looks_of(cell_at(left_foot) + cell{0, 61}).chance(other_shrubs);
    const int plants = is_in_blossom ? blossom_at(left_foot) : thicket_at(left_foot) ^ int(is_stranger),
              flowers = is_withered ? withered_meadow : plants % withered_meadow;
    const bool is_stump = shown == in_a_meadow && high_grass_hides(middle);  // none is left there
    const int own = is_stump ? 0 : variant / pairs * 2 + variant % 2;
    const int size = is_shrub ? size_of_shrub_at(middle, is_in_blossom, own % 2) : own;
    const int wanted = pairs * (size / 2) + 2 * (shown == in_a_meadow ? flowers : plants) + size % 2;
    return wanted < variants ? wanted : variants > pairs ? wanted - pairs : variants - 1;
}

// Which frame of its look anything shows.
int variant_at(point left_foot, sprite_id sprite, scenery_look shown, int variant, int variants)
{
    if (shown == untouched && is_car(sprite))
        return unlike_those_in_view(left_foot, sprite, turn_in_wild_land(left_foot, sprite, variants), variants);
    if (is_rubble(sprite))
        return rubble_at(left_foot, sprite, variant, variants);
    if (is_lost_thing(sprite))
        return turn_along_a_road(left_foot, sprite, variants);
    if (shown == untouched || variants < 2 * kinds_of_thicket - 1)
        return variant;
    const bool stands_in_hay = shown == in_a_meadow && has_wide_meadows();
    const bool is_withered = stands_in_hay || poison_around(left_foot) >= blight::withered;
    if (is_car(sprite))
        return car_in_wild_land(left_foot, sprite, shown, variants, is_withered);
    if (shown == in_a_meadow && !is_dead_tree(sprite))
        return turn_in_wild_land(left_foot, sprite, variants);
    return plants_at(left_foot, sprite, shown, is_withered, variant, variants);
}

}

int frame_of_scenery_at(point left_foot, sprite_id sprite, int variant, int variants)
{
    const scenery_look shown = look_of_scenery_at(left_foot, sprite);
    const bool stands_on_a_lawn = shown == untouched && is_car(sprite) && !stands_on_paving(left_foot, sprite);
    return int(stands_on_a_lawn ? on_a_lawn : shown) * variants + variant_at(left_foot, sprite, shown, variant, variants);
}

int frame_of_high_grass(point foot, int frame, int variants)
{
    constexpr int ranks = 3, withered_meadow = kinds_of_thicket - 1, pairs = 2 * kinds_of_thicket;
    if (trees_of_scene(foot) == scene_trees::blossom && !hides_a_hazard(foot)) {
        int size = frame % 3 == 0 ? 2 : high_in_blossom;
        while (size < low_in_blossom && hides_an_obstacle_as_shrub(foot, size))
            size += 2;
        if (hides_an_obstacle_as_shrub(foot, size))
            size = lowest;
        return int(under_living_green) * variants + 2 * blossom_of_scene(foot) + pairs * (size / 2) + size % 2;
    }
    const bool is_stump = high_grass_hides(foot);
    if (map_is(area_id::forest) && !is_stump)
        return int(in_a_meadow) * variants + 1 + 2 * (is_withered_meadow(foot) ? withered_meadow : 0);
    const bool is_green = map_is(area_id::mall) && poison_around(foot) < blight::withered;
    const int rank = frame / 2 % ranks, stump = int(in_a_meadow) * variants + (is_green ? 0 : 2 * withered_meadow);
    return is_stump ? stump : stump + pairs * rank + (frame % 2 || rank == 0);
}
