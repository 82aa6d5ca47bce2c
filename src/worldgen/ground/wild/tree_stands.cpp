#include "worldgen/ground/wild/tree_stands.h"

#include "environment/hazards/anomalies.h"
#include "world/location.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/wild/hidden_by_plants.h"
#include "worldgen/ground/wild/light_on_scenery.h"
#include "worldgen/ground/wild/meadow_light.h"
#include "worldgen/ground/wild/scenery_looks.h"
#include "worldgen/ground/wild/wood_light.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>

using namespace worldgen;

namespace {

// The frames of `s_tree`: eight old trees, then young ones, of which every four have the same order of kinds.
constexpr int old_trees = 8, order = 4, all_living = 32, lowest_shrub = 11;
struct kind_of_tree {
    std::array<int, 3> old;
    std::array<int, 2> young;      // places in the order
    int golden_old, golden_young;  // those of the poisoned frames that still have their leaves
};
constexpr kind_of_tree spruces{{0, 1, 2}, {0, 3}, 2, 12}, pines{{3, 4, 4}, {2, 2}, 3, 10}, broadleaves{{5, 6, 7}, {1, 1}, 5, 13},
    birches{{5, 6, 5}, {1, 1}, 5, 13};

// Birches lead around the works.
const kind_of_tree* kind_in(stand where)
{
    if (map_is(area_id::industrial_area) && (where == stand::broadleaves || where == stand::mixed))
        return &birches;
    switch (where) {
    case stand::spruces: return &spruces;
    case stand::pines: return &pines;
    case stand::broadleaves: return &broadleaves;
    case stand::mixed: break;
    }
    return nullptr;
}

// The old trees of the forest's scenes. Among the silver ones stands a golden birch here and there.
int tree_of_scene(int frame, scene_trees kind)
{
    constexpr int silver = all_living + 6, golden = all_living + 5;
    constexpr std::array<std::array<int, 2>, 3> pairs{{{7, 7}, {5, 6}, {3, 4}}};  // oaks, birches, pines
    if (kind == scene_trees::silver)
        return frame % 5 ? silver : golden;
    return pairs[(std::size_t(kind) - 1) % pairs.size()][std::size_t(frame) % 2];
}

// The old tree in the middle of a scene.
bool stands_in_a_scene(point place)
{
    constexpr double reach = 40;
    return has_wide_meadows() && distance_to_scene(place) < reach;
}

// Woods between meadows are old, so that their crowns close above the ferns. Those of the works are the oldest.
double stature_in_stand(point place)
{
    const double youngest = map_is(area_id::industrial_area) ? 0.46 : 0.42, older = 0.14;
    const double stature = stature_at(place);
    return has_wide_meadows() ? std::max(stature, youngest) + older : stature;
}

// The forest's stands are old, and its clearings have young trees and shrubs.
double vigour_in_the_woods(point place) { return 1.9 - 0.7 * sun_in_the_woods(place); }

// As old as its place wants it, give or take a few years: 0 for a seedling, and 1 for the oldest in a scene. Before fire and
// gas there are only saplings.
double age_of_tree(int frame, point place)
{
    constexpr double spread = 0.24;
    if (hides_a_hazard(place))
        return 0;
    if (stands_in_a_scene(place))
        return 1;
    const double years = spread * (frame * 5 % all_living / double(all_living) - 0.5);
    return (map_is(area_id::forest) ? vigour_in_the_woods(place) : 1) * (stature_in_stand(place) + years);
}

constexpr double old_from = 0.62;

int grown_at(int frame, point place)
{
    const double age = age_of_tree(frame, place);
    if (age > old_from)
        return frame % old_trees;
    constexpr int ages = (all_living - old_trees) / order;
    return old_trees + order * std::clamp(int(age / old_from * ages), 0, ages - 1) + frame % order;
}

// In the clearings of the forest, shrubs stand in groups, with seedlings and bilberries between them.
bool is_low_ground(int frame, point place)
{
    constexpr double group = 0.42;
    return frame >= old_trees && frame < old_trees + order && growth_at(place) < group;
}

// Between wide meadows, spruces rust only where they are poisoned.
bool turns_golden(const kind_of_tree& kind)
{
    return &kind == &broadleaves || &kind == &birches || (&kind == &spruces && !has_wide_meadows());
}

// Violet crystals have grown around the feet of two poisoned old trees.
bool stands_in_crystals(int shown) { return shown == all_living + 1 || shown == all_living + 7; }

// No leaves are left close to fire and gas, so that one sees what hurts through the boughs.
constexpr std::array bare_young{9, 17, 19, 25, 27};  // among the poisoned frames
bool stands_beside_a_hazard(point foot)
{
    constexpr double reach = 36;
    return anomaly_hazard_near_point(foot, reach);
}

// Nothing is left of some poisoned trees but the trunk and a few boughs: see `is_leafless` in trees.cpp of tools/art.
bool is_bare(int frame)
{
    const int own = frame - all_living;
    return own == 1 || own == 6 || own == 7 || (own > lowest_shrub && own % 8 == 3) || (own >= old_trees && own % 8 == 1);
}

// What the crown of a frame covers, from the middle of the foot.
rectangle crown_of(int frame)
{
    constexpr rectangle fir{-17, -72, 17, -4}, pine{-29, -76, 29, -38}, birch{-23, -75, 25, -28}, oak{-31, -76, 31, -27},
        shrub{-14, -24, 14, -1}, low{-10, -11, 10, 0};
    constexpr std::array<rectangle, old_trees> old{fir, fir, fir, pine, pine, birch, birch, oak};
    const int own = frame % all_living;
    if (is_bare(frame))
        return {};
    if (own == lowest_shrub)
        return low;
    if (own < old_trees)
        return old[std::size_t(own)];
    const bool is_fir = own % order % 3 == 0;
    if (own < old_trees + order && !is_fir)
        return shrub;
    const double age = double(own - old_trees) / (all_living - old_trees);
    return is_fir ? rectangle{-7 - 4 * age, -20 - 18 * age, 7 + 4 * age, -5} : rectangle{-15, -39 - 11 * age, 15, -10};
}

// The same tree, or in its place one that doesn't hide what stops people: an old pine, as one sees past its bare trunk, or a
// younger tree.
int before_obstacles(int frame, point place)
{
    constexpr std::array<int, old_trees> young_of_its_kind{0, 3, 0, 2, 2, 1, 1, 1};  // places in the order
    constexpr rectangle old_trunk{-3, -32, 3, 0};
    const int first = frame - frame % all_living, own = frame % all_living;
    const auto is_clear = [&](int other) {
        return !hides_an_obstacle(place, crown_of(first + other)) && (other >= old_trees || !hides_an_obstacle(place, old_trunk));
    };
    if (is_clear(own))
        return frame;
    if (own < old_trees && is_clear(pines.old[0]))
        return first + pines.old[std::size_t(own) % pines.old.size()];
    const int next_younger = own < old_trees ? all_living - order + young_of_its_kind[std::size_t(own)] : own - order;
    for (int younger = next_younger; younger >= old_trees; younger -= order)
        if (!is_bare(first + younger) && is_clear(younger))
            return first + younger;
    return is_clear(lowest_shrub) ? first + lowest_shrub : all_living + bare_young[0];
}

bool is_a_stranger(int drawn, int living) { return drawn % (has_glades() && living == all_living ? 16 : 7) == 3; }

// The frame of the same age that the stand at a place has. One in seven trees is of another kind, and fewer in wild land.
int of_its_kind(int frame, int drawn, int living, point place)
{
    const int first = poison_around(place) >= blight::withered ? living : 0;
    const kind_of_tree* kind = kind_in(stand_at(place));
    if (!kind || is_a_stranger(drawn, living))
        return first + frame;
    if (frame < old_trees)
        return first + kind->old[std::size_t(frame) % kind->old.size()];
    return first + frame - frame % order + kind->young[std::size_t(frame) % kind->young.size()];
}

// The frame that a stand wants at a place, whatever lies behind it.
int tree_wanted(int frame, int living, point place)
{
    if (living == all_living && stands_beside_a_hazard(place))
        return living + bare_young[std::size_t(frame) % bare_young.size()];
    const bool is_poisoned = poison_around(place) >= blight::withered, is_wild = has_glades() && living == all_living,
               is_wood = map_is(area_id::forest) && living == all_living;
    const int first = is_poisoned ? living : 0;  // the second half of the frames shows the same trees poisoned
    const kind_of_tree* kind = kind_in(stand_at(place));
    const int drawn = frame;
    if (is_wild) {
        frame = grown_at(frame, place);
        const bool is_old = frame < old_trees;
        if (kind && !is_a_stranger(drawn, living) && (is_poisoned ? is_old : is_autumnal(place) && turns_golden(*kind)))
            return living + (is_old ? kind->golden_old : kind->golden_young + (frame - old_trees) / 8 * 8);
    }
    if (!is_wood || grows_among_crystals(frame, place))
        return of_its_kind(frame, drawn, living, place);
    if (const scene_trees scene = trees_of_scene(place); scene != scene_trees::none && !hides_a_hazard(place))
        return tree_of_scene(frame, scene);
    frame = grown_at(frame, place);
    if (is_low_ground(frame, place))
        return first + (!is_poisoned && frame % 3 == 0 ? old_trees : lowest_shrub);
    const int grown = of_its_kind(frame, drawn, living, place);
    return stands_in_crystals(grown) ? grown - 1 : grown;
}

}

bool grows_among_crystals(int frame, point place)
{
    return map_is(area_id::forest) && !stands_beside_a_hazard(place)
        && stands_in_crystals(of_its_kind(frame, frame, all_living, place));
}

bool is_young_tree(int frame) { return frame % all_living >= old_trees; }

int tree_of_stand(int frame, int living, point place)
{
    const int wanted = tree_wanted(frame, living, place);
    return living != all_living || grows_among_crystals(frame, place) ? wanted : before_obstacles(wanted, place);
}

bool is_in_blossom(point place)
{
    const stand where = stand_at(place);
    return map_is(area_id::city) && where != stand::spruces && poison_around(place) < blight::withered
        && !stands_beside_a_hazard(place);
}

int fruit_tree_at(int frame, point place)
{
    constexpr std::array heights{1.0, 0.92, 0.86, 0.7, 0.62, 0.52};  // see blossoming_trees.cpp of tools/art
    constexpr rectangle crown{-28, -75, 28, -36};
    const int youngest = int(heights.size()) - 1;
    const auto hides_something = [&](int own) {
        const double height = heights[std::size_t(own)];
        return hides_an_obstacle(place, {crown.left * height, crown.top * height, crown.right * height, crown.bottom * height});
    };
    while (frame < youngest && hides_something(frame))
        ++frame;
    return frame;
}

bool stands_on_an_avenue(point place)
{
    constexpr double near = 5 * tile_size;
    const map_generator* map = raid_map();
    return map && map->area == area_id::city && std::ranges::any_of(headings, [&](cell way) {
        const cell there = cell_at(place + way.as_point() * near, way_size);
        return map->is_road(there);
    });
}

bool is_lost_in_grass(point place)
{
    constexpr double open_from = 0.465, sunny_from = 0.6, old_in_the_woods = 0.56;
    if (const scene_trees kind = trees_of_scene(place); kind != scene_trees::none)
        return kind == scene_trees::blossom || hides_a_hazard(place);
    if (map_is(area_id::forest))
        return sun_in_the_woods(place) > sunny_from
            && (hides_a_hazard(place) || vigour_in_the_woods(place) * stature_at(place) < old_in_the_woods);
    const bool is_open = openness_at(place) > open_from;
    const double old_from = is_open ? 0.54 : 0.66;
    return (map_is(area_id::mall) || (has_wide_meadows() && is_open))
        && (hides_a_hazard(place) || (stature_at(place) < old_from && !stands_in_a_scene(place)));
}

colour light_on_tree(int frame, int living, point place)
{
    constexpr colour unchanged = rgb(255, 255, 255), in_the_background = rgb(196, 198, 200),
                     saplings_in_grass = rgb(206, 212, 196);
    constexpr double share_on_crowns = 0.25;  // which reach up into the sun
    if (map_is(area_id::forest) && living == all_living) {
        const bool is_poisoned = frame >= living, is_young = is_young_tree(frame);
        return light_on_crown(place, is_poisoned) & (is_poisoned && is_young ? in_the_background : unchanged);
    }
    if (!has_glades() || living != all_living)
        return unchanged;
    const bool is_sapling_in_grass = map_is(area_id::mall) && frame >= old_trees && !draws_the_eye(place);
    const colour own = frame >= living ? (frame >= living + old_trees ? in_the_background : unchanged)
        : lies_in_the_shade(place)     ? light_on_thicket(place)
        : is_sapling_in_grass          ? saplings_in_grass
                                       : unchanged;
    return mix_colours(own, in_light_of_meadow(own, place), share_on_crowns);
}
