#include "worldgen/ground/wild/undergrowth.h"

#include "engine/graphics/draw.h"
#include "engine/world/scenery.h"
#include "world/location.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/flower_streams.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/ways/cart_tracks.h"
#include "worldgen/ground/ways/foot_paths.h"
#include "worldgen/ground/ways/park_paths.h"
#include "worldgen/ground/ways/track_pictures.h"
#include "worldgen/ground/wild/glades.h"
#include "worldgen/ground/wild/rock_gardens.h"
#include "worldgen/ground/wild/scenery_looks.h"
#include "worldgen/ground/wild/tree_stands.h"
#include "worldgen/ground/wild/trodden_yards.h"
#include "worldgen/ground/wild/wood_carpets.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <span>
#include <vector>

using namespace worldgen;

namespace {

// Where many feet have gone, earth is paler in the middle.
void add_trail(const map_generator& map, cell c, std::vector<laid_picture>& laid)
{
    static const sprite_id trail("s_floor_trail");
    constexpr int parts = 2;  // whole frames and torn ones
    random_source looks = looks_of(c);
    const double frame = double(looks.whole(0, std::max(1, sprite_info(trail).frames / parts) - 1));
    const bool mirrored = looks.chance(50);
    const point aside{double(looks.whole(-4, 4)) + mirrored * tile_size, double(looks.whole(-4, 4))};
    laid.push_back({trail, frame, c.corner() + aside, mirrored ? -1.0 : 1.0, ground_shown_on(map, c).tint});
}

// They stand in groups along trails and walls. Elsewhere they grow where the land is lush.
double chance_of_herbs(area_id area, double growth, bool is_at_a_trail, bool is_at_a_wall)
{
    constexpr double at_a_trail = 70, at_a_wall = 60, in_the_open = 22, sparse = 12;  // percent
    constexpr double lush = 0.7, fair = 0.35;
    const double share = has_glades() ? 0.6 : area == area_id::city ? 0.4 : 1;  // where other plants lead
    if (!is_at_a_trail && !is_at_a_wall)
        return growth > lush ? share * in_the_open : 0;
    if (growth < fair)
        return share * sparse;
    return share * (is_at_a_trail ? at_a_trail : at_a_wall);
}

// Grass and flowers hang over the edges of trails, and moss and ferns grow below rocks and walls.
void add_herbs(const map_generator& map, cell c, const neighbours& trail, std::vector<laid_picture>& laid)
{
    static const sprite_id herbs("s_floor_herbs");
    constexpr double to_the_edge = 6;  // px
    const neighbours wall(c, [&](cell near) { return !map.is_walkable(near) && !map.is_water(near); });
    const ground_shown ground = ground_shown_on(map, c);
    random_source looks = looks_of(c);
    if (!looks.chance(chance_of_herbs(map.area, ground.growth, trail.any(), wall.any())))
        return;
    const neighbours& edge = trail.any() ? trail : wall;
    const point aside{double(edge.right - edge.left), double(edge.down - edge.up)};
    const int living = std::max(1, sprite_info(herbs).frames / 2);  // the second half is withered
    const double frame = double(looks.whole(0, living - 1) + (ground.poison >= blight::withered ? living : 0));
    laid.push_back({herbs, frame, c.middle() + aside * to_the_edge, either_way(looks), ground.tint});
}

bool is_open(const map_generator& map, cell c, int columns, int rows)
{
    for (int row = c.row - rows; row <= c.row + rows; ++row)
        for (int column = c.column - columns; column <= c.column + columns; ++column) {
            const cell near{column, row};
            if (!map.is_walkable(near) || map.is_water(near) || is_paved(ground_shown_on(map, near).floor))
                return false;
        }
    return true;
}

bool is_on_a_track(std::span<const step_of_track> steps, cell c)
{
    constexpr double across = 56, down = 40;
    return std::ranges::any_of(steps, [&](const step_of_track& step) {
        return std::abs(step.place.x - c.middle().x) < across && std::abs(step.place.y - c.middle().y) < down;
    });
}

// What people and beasts have left lies far apart.
void add_traces(
    const map_generator& map, const cell_area& view, std::span<const step_of_track> steps, std::vector<laid_picture>& laid)
{
    const sprite_id trace = map.area == area_id::city || map.area == area_id::mall ? "s_floor_park_trace" : "s_floor_trace";
    const box_of_places traces{13, 9, map.area == area_id::city ? 85.0 : 25.0};
    each_large_place(view, traces, 7, [&](cell c, random_source& looks) {
        const int next_to_others = cell_of(c.column, traces.width) * 5 + cell_of(c.row, traces.height) * 3;
        const double frame = double(next_to_others % std::max(1, sprite_info(trace).frames));
        if (is_open(map, c, 2, 1) && !is_on_a_track(steps, c))
            laid.push_back({trace, frame, c.middle(), either_way(looks), ground_shown_on(map, c).tint});
    });
}

void lay_on_ground(
    const map_generator& map, sprite_id picture, int frame, cell c, random_source& looks, std::vector<laid_picture>& laid)
{
    laid.push_back({picture, double(frame), c.middle(), either_way(looks), ground_shown_on(map, c).tint});
}

// Ferns grow at the foot of rocks and on moss. Bare earth has islands of grass, pebbles and leaves.
void add_ferns_and_litter(
    const map_generator& map, const cell_area& view, std::span<const step_of_track> steps, std::vector<laid_picture>& laid)
{
    static const sprite_id scatter("s_floor_scatter");
    constexpr box_of_places litter{4, 2, 25};  // the ground is calm
    constexpr box_of_places ferns{3, 2, 75}, ferns_on_moss{4, 3, 85};
    enum kind { fern, grass, pebbles, leaves, kinds };
    const auto add = [&](cell c, kind what, random_source& looks) {
        const int living = std::max(int(kinds), sprite_info(scatter).frames / 2), variants = living / kinds;
        const int frame = what * variants + int(looks.whole(0, variants - 1));  // the second half is withered
        lay_on_ground(map, scatter, frame + (ground_shown_on(map, c).poison >= blight::withered ? living : 0), c, looks, laid);
    };
    each_large_place(view, litter, 3, [&](cell c, random_source& looks) {
        const ground_shown& ground = ground_shown_on(map, c);
        if ((ground.floor == floor_kind::dirt || ground.poison != blight::none) && carpet_on(map, c) == wood_carpet::none
            && is_open(map, c, 1, 1) && !is_on_a_track(steps, c))
            add(c, looks.chance(60) ? grass : looks.chance(60) ? leaves : pebbles, looks);
    });
    each_large_place(view, ferns_on_moss, 3, [&](cell c, random_source& looks) {
        if (carpet_on(map, c) == wood_carpet::moss && meander(c.middle() * 1.6) > -0.3 && is_open(map, c, 1, 1))
            add(c, fern, looks);
    });
    each_large_place(view, ferns, 5, [&](cell c, random_source& looks) {
        const neighbours open(c, [&](cell near) { return map.is_walkable(near); });
        if (is_open(map, c, 0, 0) && !open.all() && open.down)
            add(c, fern, looks);
    });
}

bool blooms_at(const map_generator& map, point place)
{
    const double in_full_bloom = map.area == area_id::prologue ? 0.58 : 0.45;  // whose road has flowers of its own
    return (map.area == area_id::forest ? flowers_of_scene(place) : meander(place * 0.6)) > in_full_bloom;
}

// Flowers stand in drifts, in one colour for a whole meadow.
void add_flowers(const map_generator& map, const cell_area& view, std::vector<laid_picture>& laid)
{
    static const sprite_id drift("s_floor_flowers");
    constexpr box_of_places on_meadows{3, 2, 95};
    const box_of_places on_green_land{5, 3, map.area == area_id::city ? 80.0 : 16.0};
    constexpr int colours = 4;
    const auto add = [&](cell c, random_source& looks) {
        const int variants = std::max(1, sprite_info(drift).frames / colours);
        const int colour = map.area == area_id::city ? int(stand_at(c.middle())) : flowers_at(c.middle()).kind;  // one in a view
        lay_on_ground(map, drift, colour * variants + int(looks.whole(0, variants - 1)), c, looks, laid);
    };
    each_large_place(view, on_meadows, 9, [&](cell c, random_source& looks) {
        if (blooms_at(map, c.middle()) && carpet_on(map, c) == wood_carpet::meadow && is_open(map, c, 2, 1))
            add(c, looks);
    });
    each_large_place(view, on_green_land, 0, [&](cell c, random_source& looks) {
        const ground_shown& ground = ground_shown_on(map, c);
        const bool is_meadow = carpet_on(map, c) == wood_carpet::meadow;
        if (is_meadow && map.area == area_id::forest)  // whose flowers stand around the trees of a clearing
            return;
        const bool is_bare = ground.poison != blight::none || ground.floor == floor_kind::dirt;
        if ((is_meadow || !is_bare) && is_open(map, c, 2, 1))
            add(c, looks);
    });
}

// Whoever rested below the old trees of a clearing has left a hearth or a cart, and mushrooms stand in a ring before the birches.
void add_resting_places(const map_generator& map, const cell_area& view, std::vector<laid_picture>& laid)
{
    static const sprite_id trace("s_floor_trace");
    constexpr int hearth = 0, mushrooms = 1, cart = 7;  // frames
    constexpr point before_the_trees{14, 62};
    for (const point middle : middles_of_scenes()) {
        const point place = middle + before_the_trees;
        const scene_trees kind = trees_of_scene(middle);
        const cell c = cell_at(place);
        if (kind == scene_trees::silver || !view.grown(4).contains(c) || !is_open(map, c, 2, 1) || is_yard_in_the_woods(map, c))
            continue;
        const int frame = kind == scene_trees::birches ? mushrooms : kind == scene_trees::pines ? cart : hearth;
        laid.push_back({trace, double(frame), place});
    }
}

// Rust-red leaves glow below the silver trees of a poisoned clearing. They lie in heaps, and singly around these.
void add_red_leaves(const map_generator& map, const cell_area& view, std::vector<laid_picture>& laid)
{
    static const sprite_id tuft("s_floor_tuft");
    constexpr int first = int(wood_carpet::leaves) * tufts_of_a_carpet;
    constexpr point reach{100, 70}, apart{15, 11};
    constexpr double ragged = 0.2, heap_from = 0.1, bare_below = -0.25;
    const cell_area near = view.grown(int(reach.x) / tile_size);
    for (const point middle : middles_of_scenes()) {
        if (!near.contains(cell_at(middle)) || trees_of_scene(middle) != scene_trees::silver)
            continue;
        random_source looks = looks_of(cell_at(middle));
        for (double y = -reach.y; y < reach.y; y += apart.y)
            for (double x = -reach.x; x < reach.x; x += apart.x) {
                const point at = middle + point{x + double(looks.whole(-4, 4)), y + double(looks.whole(-3, 3))};
                const double out = std::hypot(x / reach.x, y / reach.y) + ragged * meander(at * 1.7);
                const double thick = meander(at * 2) + 0.6 - out;
                const bool is_heap = thick > heap_from;
                const int frame =
                    first + int(is_heap ? looks.whole(loose_leaves, tufts_of_a_carpet - 1) : looks.whole(0, loose_leaves - 1));
                if (out < 0.9 && thick > bare_below && is_open(map, cell_at(at), 0, 0) && !is_yard_in_the_woods(map, cell_at(at)))
                    laid.push_back({tuft, double(frame), at, either_way(looks)});
            }
    }
}

// Needles, leaves and moss lie around the foot of each tree and rock, in the frame of the piece that stands on them. Nobody rakes
// the city's parks any more, so leaves lie all around their living trees.
void draw_litter(const cell_area& view, bool is_city)
{
    static const sprite_id fallen("s_floor_park_leaves");
    struct footing {
        sprite_id piece, below;
        double rise = 0;  // from the piece's place to the middle of its foot
    };
    static const std::array<footing, 3> footings{// living trees come first
        {{"s_tree", "s_floor_under_tree"}, {"s_tree_dead", "s_floor_under_dead_tree"}, {"s_rock_big", "s_floor_under_rock", 4}}};
    constexpr double overhang = 52;                  // litter is wider than a tree, and lies below its foot
    const bool is_forest = map_is(area_id::forest);  // whose clearings are calm: grass has grown up to their shrubs
    const double strength = map_is(area_id::makeshift_camp) ? 0.45 : 1;  // so that ferns and leaves go on below the trees
    const point from = cell{view.left, view.top}.corner(), to = cell{view.right + 1, view.bottom + 2}.corner();
    std::vector<int> pieces;
    scenery_in({from.x - overhang, from.y - overhang, to.x + overhang, to.y}, pieces);
    for (const int number : pieces) {
        const scenery_piece& piece = *scenery(number);
        const auto found = std::ranges::find(footings, piece.sprite, &footing::piece);
        if (found == footings.end() || piece.place.y >= to.y)
            continue;
        const bool is_living_tree = found == footings.begin();
        if (is_city && is_living_tree)
            draw_sprite(fallen, double(number % std::max(1, sprite_info(fallen).frames)), piece.place);
        if (has_sunk_into_a_meadow(piece.sprite, int(piece.frame)))
            continue;
        const bool is_young = is_living_tree && is_young_tree(int(piece.frame));
        const double share = is_forest && is_young ? std::clamp(1.1 - sun_in_the_woods(piece.place), 0.0, 1.0) : strength;
        if (share > 0)
            draw_sprite(found->below, piece.frame, piece.place - point{0, found->rise}, 1, 1, 0, white, share);
    }
}

std::vector<laid_picture> pictures_in(const map_generator& map, const cell_area& view)
{
    std::vector<laid_picture> trails, herbs;
    if (has_glades())
        add_glades(map, view, trails);
    const auto is_trodden = [&](cell c) { return ground_shown_on(map, c).floor == floor_kind::dirt; };
    each_cell(view, [&](cell c) {
        const floor_kind floor = ground_shown_on(map, c).floor;
        if (is_paved(floor) || !map.is_walkable(c) || is_yard_in_the_woods(map, c))
            return;
        const neighbours trail(c, is_trodden);
        if (floor != floor_kind::dirt)
            add_herbs(map, c, trail, herbs);
        else if (trail.all() && map.area != area_id::makeshift_camp && !has_carpets(map))  // where dirt is a yard or grown over
            add_trail(map, c, trails);
    });
    constexpr int farthest = 8;  // cells from the view to a track that keeps something in view away
    std::vector<step_of_track> steps;
    std::ranges::copy_if(tracks_on(map), std::back_inserter(steps),
        [around = view.grown(farthest)](const step_of_track& step) { return around.contains(cell_at(step.place)); });
    if (map.area == area_id::makeshift_camp || map.area == area_id::forest)
        add_flower_streams(map, view, trails);  // through which the paths lead
    if (has_glades())
        add_glade_paths(map, steps, trails);
    else
        add_tracks(map, steps, trails);
    if (map.area == area_id::city) {
        steps = park_paths_in(map, view.grown(farthest));
        add_park_paths(map, steps, trails);
    }
    add_traces(map, view, steps, trails);
    if (map.area == area_id::forest)
        add_red_leaves(map, view, trails);
    if (!has_glades()) {  // which have plants of their own
        add_ferns_and_litter(map, view, steps, trails);
        add_flowers(map, view, trails);
    }
    if (map.area == area_id::forest)
        add_resting_places(map, view, trails);
    trails.insert(trails.end(), herbs.begin(), herbs.end());
    return trails;
}

}

void draw_undergrowth(const map_generator& map, const cell_area& view)
{
    if (map.area == area_id::swamp || map.area == area_id::power_plant)  // where little grows, and other things lie
        return;
    draw_all(pictures_in(map, view));
    draw_rock_gardens(view);
    if (map.area != area_id::industrial_area)  // where it also lies on what has grown over yards
        draw_litter(view, map.area == area_id::city);
}

void draw_litter_on_yards(const map_generator& map) { draw_litter(cells_in_view(map), false); }
