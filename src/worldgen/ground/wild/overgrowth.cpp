#include "worldgen/ground/wild/overgrowth.h"

#include "engine/space/collision.h"
#include "environment/hazards/anomalies.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/wild/meadow_light.h"
#include "worldgen/ground/wild/wood_carpets.h"
#include "worldgen/map_generator.h"
#include "worldgen/raid_map.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <array>

using namespace worldgen;

namespace {

enum look { whole, living_green, withered_grass, in_a_meadow, looks, on_a_lawn = looks, looks_of_a_car };

sprite_id dead_tree()
{
    static const sprite_id sprite("s_tree_dead");
    return sprite;
}

// The camp's roads are cart tracks.
bool lies_on_paving(point place)
{
    return is_paved(floor_kind_at(place)) || (is_road_at(place) && !map_is(area_id::makeshift_camp));
}

bool stands_on_paving(point left_foot, sprite_id sprite)
{
    constexpr double inside = 4;
    const double width = sprite_info(sprite).width;
    return lies_on_paving(left_foot + point{inside, -inside}) || lies_on_paving(left_foot + point{width - inside, -inside});
}

// The sun also falls into thickets, at one place in each box of the map.
double distance_to_sunny_spot(point place)
{
    constexpr int wide = 184, high = 144, margin = 40, salt = 1409;
    const cell box{cell_of(place.x, wide), cell_of(place.y, high)};
    random_source looks = looks_of(box + cell{salt, 0});
    const double across = double(looks.whole(margin, wide - margin)), down = double(looks.whole(margin, high - margin));
    return distance(place, {box.column * wide + across, box.row * high + down});
}

// Where a dead tree has given way to a shrub in full blossom, next to the wrecks that draw the eye.
bool blossoms(point foot)
{
    constexpr double reach = 38;
    return has_glades() && distance_to_scene(foot) < reach && !hides_a_hazard(foot);
}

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
    constexpr double group_from = 0.7;
    return map_is(area_id::mall) && stature_at(foot) < group_from && !blossoms(foot);
}

// The forest's clearings are calm, so that logs have sunk into their grass.
bool is_log_in_a_clearing(point place, sprite_id sprite)
{
    static const sprite_id log("s_tree_distrutto");
    constexpr double sunny = 0.6;
    return sprite == log && map_is(area_id::forest) && sun_in_the_woods(place) > sunny;
}

// Even the lowest shrub would cover a rock right behind it, but one sees past a bare trunk.
bool is_too_close_for_a_shrub(point foot)
{
    constexpr rectangle lowest_shrub{-11, -20, 11, 0};
    return hides_an_obstacle(foot, lowest_shrub);
}

look look_at(point left_foot, sprite_id sprite)
{
    const point middle = left_foot + point{sprite_info(sprite).width / 2.0, 0};
    const bool stands_in_a_bog = map_is(area_id::swamp);  // where one finds one's way by dead trees
    const bool is_dead_tree = sprite == dead_tree(), is_in_a_glade = has_glades() && openness_at(middle) > high_grass_from();
    const bool is_bare = stands_in_a_bog || (!is_in_a_glade && is_grove_of_dead_trees(middle));
    const look shrub = poison_around(middle) >= blight::withered ? withered_grass : living_green;
    if (is_log_in_a_clearing(middle, sprite))
        return in_a_meadow;
    if (is_dead_tree ? is_bare : !is_overgrown(middle) && !is_in_a_glade)
        return whole;
    if (stands_on_paving(left_foot, sprite))
        return whole;
    if (is_in_a_glade && is_dead_tree)
        return !blossoms(middle) ? in_a_meadow : is_too_close_for_a_shrub(middle) ? whole : shrub;
    if (is_in_a_glade)
        return is_car_sized(sprite) && draws_the_eye(middle) ? whole : in_a_meadow;
    if (is_dead_tree && (!has_glades() || hides_a_hazard(middle) || lies_in_a_bay(middle)))
        return in_a_meadow;
    return is_dead_tree && is_too_close_for_a_shrub(middle) ? whole : shrub;
}

bool is_car(sprite_id sprite)
{
    static const std::array<sprite_id, 2> cars{"s_car_all", "s_car_police_dx"};
    return std::ranges::find(cars, sprite) != cars.end();
}

bool is_concrete(sprite_id sprite)
{
    static const std::array<sprite_id, 3> concrete{"s_concrete_16x32", "s_concrete_32x16", "s_concrete_32x48"};
    return std::ranges::find(concrete, sprite) != concrete.end();
}

// In wild land, rocks lie in the place of both.
bool is_rubble(sprite_id sprite)
{
    static const std::array<sprite_id, 3> bricks{"s_brick_1x2", "s_brick_2x1", "s_brick_2x2"};
    return is_concrete(sprite) || std::ranges::find(bricks, sprite) != bricks.end();
}

// Crystals grow in every other picture of concrete, whatever has closed over it.
bool has_a_crystal(sprite_id sprite, int frame) { return frame % 2 == 0 && is_concrete(sprite); }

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

// Rocks that one sees together are of one kind of stone, in the tone of the land: ochre in hay, and grey-green in green land.
int stone_at(point left_foot)
{
    constexpr int wide = 620, high = 420, ochre = 0, last_green = 2;  // px, a little more than a view
    if (map_is(area_id::makeshift_camp) || poison_around(left_foot) >= blight::withered)
        return ochre;
    const point place = wandering(left_foot);
    return int(looks_of(cell{cell_of(place.x, wide), cell_of(place.y, high)}).whole(ochre + 1, last_green));
}

// Where rubble grows crystals, or doesn't, the rocks in its place do likewise.
int rubble_at(point left_foot, sprite_id sprite, look shown, int variant, int variants)
{
    constexpr int forms = 4;  // of each kind of stone
    const int states = is_concrete(sprite) && variants > 1 ? 2 : 1, pictures = variants / states;
    const int picture = shown == whole || pictures < forms  // a mod's picture may have a single frame
        ? turn_along_a_road(left_foot, sprite, pictures)
        : (forms * stone_at(left_foot) + turn_along_a_road(left_foot, sprite, forms)) % pictures;
    return states * picture + variant % states;
}

// Cars that one sees together have related paints: no company has both red and blue ones. To the right of a caravan stands the
// car that has pulled it.
int car_in_its_company(point left_foot, sprite_id sprite, int pictures)
{
    constexpr int wide = 400, high = 260;
    const point place = wandering(left_foot);
    const int column = cell_of(place.x, wide), row = cell_of(place.y, high);
    const int half = pictures / 2, shown = half + half / 2, first = looks_of(cell{column, row}).whole(0, shown - 1);
    return (((column + row) & 1) * half + (first + turn_in_wild_land(left_foot, sprite, shown)) % shown) % pictures;
}

// Wild cars by their pictures: every other one has a garden, first the even ones, and in the second half the odd ones.
constexpr int distinct_cars = 16;
bool has_a_garden(int picture) { return (picture % distinct_cars + picture / distinct_cars) % 2 == 0; }

// One leads and the others accompany it, so a garden keeps away from those that cars around it have already.
bool stands_beside_a_garden(point left_foot, sprite_id sprite)
{
    constexpr double around = 44;
    const double right = left_foot.x + sprite_info(sprite).width;
    static hit_list solids;
    hits_in_rectangle({left_foot.x - around, left_foot.y - around, right + around, left_foot.y + around}, family::solid, solids,
        {.seen = who::asleep_too});
    return std::ranges::any_of(solids, [&](const hit& one) {
        const int frame = int(one.object->frame), pictures = 2 * distinct_cars;
        return one.object->sprite() == sprite && is_overgrown_car(sprite, frame) && has_a_garden(frame % pictures);
    });
}

// In glades, the first half of the cars stands in green grass, the others in straw.
int car_in_wild_land(point left_foot, sprite_id sprite, look shown, int pictures, bool is_withered)
{
    const int green = (pictures + 1) / 2;
    const bool stands_in_straw = shown == in_a_meadow && is_withered;
    if (pictures == 2 * distinct_cars) {
        const int own = (stands_in_straw ? green : 0) + car_in_its_company(left_foot, sprite, distinct_cars);
        return has_a_garden(own) && stands_beside_a_garden(left_foot, sprite) ? own ^ 1 : own;
    }
    if (shown != in_a_meadow)
        return turn_in_wild_land(left_foot, sprite, pictures);
    return is_withered ? green + turn_in_wild_land(left_foot, sprite, pictures - green)
                       : turn_in_wild_land(left_foot, sprite, green);
}

// In glades, boats, tractors, beehives and their like stand where other land has wrecked cargo boxes.
bool is_lost_thing(sprite_id sprite)
{
    static const std::array<sprite_id, 2> things{"s_container_distrutto_big", "s_container_distrutto_small"};
    return std::ranges::find(things, sprite) != things.end();
}

// What has sunk into a glade has the light and the colour of the carpet around it: golden hay in the camp, pale grass around the
// works, and at the mall grass that is brightest in the middle of the glade and around what draws the eye. Lost things keep their
// paint.
colour light_on_sunken_things(point place, sprite_id sprite)
{
    constexpr colour in_hay = rgb(236, 190, 134), in_pale_grass = rgb(188, 192, 168), at_the_edge = rgb(164, 170, 166),
                     in_the_sun = rgb(206, 204, 176), painted = rgb(224, 220, 204);
    constexpr double sunniest = 0.7;
    if (is_lost_thing(sprite))
        return painted;
    if (!map_is(area_id::mall))
        return map_is(area_id::makeshift_camp) ? in_hay : in_pale_grass;
    const double inside = draws_the_eye(place) ? 1 : (openness_at(place) - glade_from) / (sunniest - glade_from);
    return mix_colours(at_the_edge, in_the_sun, std::clamp(inside, 0.0, 1.0));
}

// Rocks stop people, so they are lighter than what grows around them.
colour light_on_rock(point place)
{
    constexpr colour in_the_shade = rgb(184, 192, 188), in_the_sun = rgb(220, 216, 198), leading = rgb(230, 226, 210);
    return draws_the_eye(place) ? leading
                                : mix_colours(in_the_shade, in_the_sun, std::clamp((openness_at(place) - 0.3) / 0.3, 0.0, 1.0));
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

// Do rocks, rubble or whatever else stops people lie in a part of the picture of what stands on `foot`?
bool small_obstacle_lies_in(const rectangle& part, point foot)
{
    constexpr double small = 32;  // px: wider things, such as cars, look out
    static hit_list solids;
    hits_in_rectangle({foot.x + part.left, foot.y + part.top, foot.x + part.right, foot.y + part.bottom}, family::solid, solids,
        {.seen = who::asleep_too});
    return std::ranges::any_of(solids,
        [](const hit& one) { return one.object->kind() != family::solid && one.object->bounding_box().width() <= small; });
}

constexpr int lowest_rank = 2;
int rank_at(point place) { return int(std::clamp((openness_at(place) - 0.3) / 0.08, 0.0, double(lowest_rank))); }

// Would a clump of high grass hide fire, gas, rocks or rubble?
bool high_grass_hides(point foot)
{
    constexpr rectangle clump{-18, -16, 18, 0};
    return hides_a_hazard(foot) || small_obstacle_lies_in(clump, foot);
}

// Shrubs have six sizes, from the highest to the lowest. The first and the fifth are in blossom, and only stand where something
// draws the eye.
enum size_of_shrub { high_in_blossom, high, low_in_blossom = 2 * lowest_rank, lowest };

bool hides_an_obstacle_as_shrub(point foot, int size)
{
    constexpr std::array<rectangle, lowest> crowns{
        {{-23, -58, 23, -10}, {-19, -46, 19, -6}, {-17, -38, 17, -5}, {-14, -29, 14, -3}, {-17, -28, 17, -2}}};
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
int plants_at(point left_foot, sprite_id sprite, look shown, bool is_withered, int variant, int variants)
{
    constexpr int pairs = 2 * kinds_of_thicket, withered_meadow = kinds_of_thicket - 1;  // each kind has two frames in turn
    const bool is_shrub = shown != in_a_meadow && sprite == dead_tree();
    const point middle = left_foot + point{sprite_info(sprite).width / 2.0, 0};
    const bool is_in_blossom = is_shrub && blossoms(middle);
    const int plants = is_in_blossom ? blossom_at(left_foot) : thicket_at(left_foot),
              flowers = is_withered ? withered_meadow : plants % withered_meadow;
    const bool is_stump = shown == in_a_meadow && high_grass_hides(middle);  // none is left there
    const int own = is_stump ? 0 : variant / pairs * 2 + variant % 2;
    const int size = is_shrub ? size_of_shrub_at(middle, is_in_blossom, own % 2) : own;
    const int wanted = pairs * (size / 2) + 2 * (shown == in_a_meadow ? flowers : plants) + size % 2;
    return wanted < variants ? wanted : variants > pairs ? wanted - pairs : variants - 1;
}

// Which frame of its look anything shows.
int variant_at(point left_foot, sprite_id sprite, look shown, int variant, int variants)
{
    if (shown == look::whole && is_car(sprite))
        return turn_in_wild_land(left_foot, sprite, variants);
    if (is_rubble(sprite))
        return rubble_at(left_foot, sprite, shown, variant, variants);
    if (is_lost_thing(sprite))
        return turn_along_a_road(left_foot, sprite, variants);
    if (shown == look::whole || variants < 2 * kinds_of_thicket - 1)
        return variant;
    const bool stands_in_hay = shown == in_a_meadow && has_wide_meadows();
    const bool is_withered = stands_in_hay || poison_around(left_foot) >= blight::withered;
    if (is_car(sprite))
        return car_in_wild_land(left_foot, sprite, shown, variants, is_withered);
    if (shown == in_a_meadow && sprite != dead_tree())
        return turn_in_wild_land(left_foot, sprite, variants);
    return plants_at(left_foot, sprite, shown, is_withered, variant, variants);
}

// As they look in the sun of a scene.
colour own_light_on_high_grass(point foot)
{
    constexpr colour at_the_edge = rgb(154, 166, 138), in_hay = rgb(252, 208, 172), in_pale_grass = rgb(206, 214, 196);
    constexpr double sunniest = 0.7;
    if (trees_of_scene(foot) == scene_trees::blossom)
        return rgb(255, 255, 255);
    if (map_is(area_id::forest))
        return is_withered_meadow(foot) ? rgb(206, 196, 170) : rgb(206, 200, 160);
    if (map_is(area_id::mall))
        return light_on_sunken_things(foot, dead_tree());
    const map_generator* map = raid_map();
    const double open = map ? openness_beside_wood(*map, wandering(foot)) : sunniest;
    return mix_colours(at_the_edge, map_is(area_id::makeshift_camp) ? in_hay : in_pale_grass,
        std::clamp((open - meadow_from()) / (sunniest - meadow_from()), 0.0, 1.0));
}

colour own_light_on_scenery(point left_foot, sprite_id sprite, int frame)
{
    constexpr colour unchanged = rgb(255, 255, 255), in_the_background = rgb(198, 202, 194), among_leaves = rgb(208, 212, 206),
                     among_dry_leaves = rgb(206, 194, 174), on_a_road = rgb(206, 210, 208);
    const point middle = left_foot + point{sprite_info(sprite).width / 2.0, 0};
    if (lies_on_paving(middle))
        return has_glades() && is_rubble(sprite) ? on_a_road : unchanged;
    const look shown = look_at(left_foot, sprite);
    if (is_car(sprite) && shown != look::whole)
        return light_on_car(left_foot, sprite);
    if (is_log_in_a_clearing(middle, sprite))
        return own_light_on_high_grass(middle);
    if (!has_glades())
        return unchanged;
    if (is_rock_of_wild_land(sprite, frame))
        return light_on_rock(middle);
    const bool warns = has_a_crystal(sprite, frame);
    if (shown == in_a_meadow && has_wide_meadows() && !is_lost_thing(sprite) && !warns)
        return own_light_on_high_grass(middle);
    if (shown == in_a_meadow && !warns)
        return light_on_sunken_things(middle, sprite);
    if (draws_the_eye(middle))
        return unchanged;
    if (shown == withered_grass && map_is(area_id::mall) && sprite != dead_tree() && !warns)
        return among_dry_leaves;
    if (shown != living_green)
        return in_the_background;
    // Only what one can walk through sinks into the shade.
    return sprite == dead_tree() && lies_in_the_shade(middle) ? light_on_thicket(middle) : among_leaves;
}

}

bool draws_the_eye(point place)
{
    constexpr double reach = 62;
    return distance_to_scene(place) < reach;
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

bool hides_a_hazard(point foot)
{
    constexpr double middle_of_crown = 32, reach = 34;
    return anomaly_hazard_near_point(foot - point{0, middle_of_crown}, reach);
}

bool hides_an_obstacle(point foot, const rectangle& crown)
{
    constexpr double large = 700, most_of_large = 0.55, most_of_small = 0.34, most_of_foot = 0.55;  // large: px², as a car
    const rectangle covered{foot.x + crown.left, foot.y + crown.top, foot.x + crown.right, foot.y + crown.bottom};
    static hit_list solids;
    hits_in_rectangle(covered, family::solid, solids, {.seen = who::asleep_too});
    return std::ranges::any_of(solids, [&](const hit& one) {
        const rectangle box = one.object->bounding_box();
        const double wide = std::min(box.right, covered.right) - std::max(box.left, covered.left),
                     high = std::min(box.bottom, covered.bottom) - std::max(box.top, covered.top);
        const double area = box.width() * box.height();
        const bool lies_on_foot = covered.bottom > box.bottom - box.height() / 4;
        return one.object->kind() != family::solid
            && (wide * high > (area < large ? most_of_small : most_of_large) * area
                || (lies_on_foot && wide > most_of_foot * box.width()));
    });
}

int looks_of_scenery(sprite_id sprite)
{
    static const std::array<sprite_id, 13> overgrown{"s_car_all", "s_car_police_dx", "s_carrello_spesa", "s_concrete_16x32",
        "s_concrete_32x16", "s_concrete_32x48", "s_brick_1x2", "s_brick_2x1", "s_brick_2x2", "s_container_distrutto_big",
        "s_container_distrutto_small", "s_tree_dead", "s_tree_distrutto"};
    const int own = is_car(sprite) ? looks_of_a_car : looks;
    const bool has_looks = std::ranges::find(overgrown, sprite) != overgrown.end() && sprite_info(sprite).frames % own == 0;
    return has_looks ? own : 1;  // a mod's picture may have a single frame
}

bool is_overgrown_car(sprite_id sprite, int frame)
{
    const int shown = frame / (sprite_info(sprite).frames / looks_of_scenery(sprite));
    return is_car(sprite) && shown != look::whole && shown != on_a_lawn;
}

bool has_sunk_into_a_meadow(sprite_id sprite, int frame)
{
    const int own = looks_of_scenery(sprite);
    return own > 1 && frame / (sprite_info(sprite).frames / own) == in_a_meadow;
}

bool is_rock_of_wild_land(sprite_id sprite, int frame)
{
    return is_rubble(sprite) && looks_of_scenery(sprite) == looks && frame >= sprite_info(sprite).frames / looks;
}

int frame_of_scenery_at(point left_foot, sprite_id sprite, int variant, int variants)
{
    const look shown = look_at(left_foot, sprite);
    const bool stands_on_a_lawn = shown == look::whole && is_car(sprite) && !stands_on_paving(left_foot, sprite);
    return (stands_on_a_lawn ? on_a_lawn : shown) * variants + variant_at(left_foot, sprite, shown, variant, variants);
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
        return living_green * variants + 2 * blossom_of_scene(foot) + pairs * (size / 2) + size % 2;
    }
    const bool is_stump = high_grass_hides(foot);
    if (map_is(area_id::forest) && !is_stump)
        return in_a_meadow * variants + 1 + 2 * (is_withered_meadow(foot) ? withered_meadow : 0);
    const bool is_green = map_is(area_id::mall) && poison_around(foot) < blight::withered;
    const int rank = frame / 2 % ranks, stump = in_a_meadow * variants + (is_green ? 0 : 2 * withered_meadow);
    return is_stump ? stump : stump + pairs * rank + (frame % 2 || rank == 0);
}

colour light_on_high_grass(point foot) { return in_light_of_meadow(own_light_on_high_grass(foot), foot); }
