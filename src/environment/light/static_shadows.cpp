#include "environment/light/static_shadows.h"

#include "core/find.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "engine/world/rooms.h"
#include "engine/world/scenery.h"
#include "environment/hazards/dead_ground.h"
#include "environment/light/scenery_light.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/ground/land/cliffs.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/town/rim_fence.h"
#include "worldgen/ground/wild/scenery_looks.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/fence.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <initializer_list>

namespace {

using family::decor_parent, family::hub_parent, family::solid;
using namespace worldgen;
constinit kind_ref train{"train"}, train_hub{"train_hub"}, anomaly_emitter_parent{"anomaly_emitter_parent"},
    mod_solid{"mod_generic_solid"}, shadows{"object_shadow"};

constexpr double below_everything = 100;
constexpr double length_of_decor = 0.4, length_in_grass = 0.26, length_of_fences = 0.5;
constexpr double longest_reach = 512;  // of a shadow below its piece, in pixels

// The mall is so deep that it would leave its whole forecourt, with the mosaics, in the dark.
double longest_shadow() { return map_is(area_id::mall) ? 56 : longest_reach; }

// A shadow is the piece's own outline, mirrored at its foot, squashed to `length` of its height and leaning to the right, away
// from the light. It is drawn in layers of different length, which lie together at the foot and part towards the end. So it
// begins dark and sharp, and ends softly.
void cast_shadow(sprite_id sprite, double frame, point place, double x_scale, double length, const rectangle& area)
{
    constexpr double lean = 0.7, shortest = 0.6, under_the_foot = 3, light_left = 0.05;
    if (length == 0)
        return;
    const sprite_facts& picture = sprite_info(sprite);
    const double foot = place.y + picture.height - picture.origin.y - under_the_foot;
    const double left = place.x - picture.origin.x * x_scale, right = left + picture.width * x_scale;
    const double reach = std::min(picture.height * length, longest_shadow());
    if (!rectangle{std::min(left, right), foot, std::max(left, right) + reach * lean, foot + reach}.overlaps(area))
        return;
    const int layers = std::clamp(picture.height / 8, 3, 16);
    const double share = 1 - std::pow(light_left, 1.0 / layers);
    for (int layer = 1; layer <= layers; ++layer) {
        const double down = reach * mix(shortest, 1, double(layer) / layers), aside = down * lean;
        const corner_points corners{
            point{left + aside, foot + down}, point{right + aside, foot + down}, point{right, foot}, point{left, foot}};
        draw_sprite_corners(sprite, frame, corners, share, black);
    }
}

// Tall grass swallows most of the shadow of what has sunk into it. Stumps and mounds of grass belong to the meadow and have none.
// Neither has what lies flat, or leads down.
double length_of_shadow(sprite_id sprite, double frame)
{
    static const sprite_id remains_of_trees("s_tree_dead"), log("s_tree_distrutto");
    static const std::array<sprite_id, 8> flat{"s_subway_stairs", "s_crystal_shards", "s_crystal_flowers", "s_scatola_singola",
        "s_bidone_piccolo", "s_cassa_wood_small", "s_cassa_wood_big", "s_cassa_wood_diagonale"};
    if (contains(flat, sprite))
        return 0;
    if (!has_sunk_into_a_meadow(sprite, int(frame)))
        return length_of_decor;
    const bool is_flat = sprite == remains_of_trees || (sprite == log && map_is(area_id::forest));
    return is_flat ? 0 : length_in_grass;
}

// True for things without a static shadow: trains and the solids of mods move away from it, and anomalies glow.
bool has_no_shadow(const instance& thing)
{
    return thing.kind() == train || thing.kind() == train_hub || thing.kind() == mod_solid || thing.is_a(anomaly_emitter_parent);
}

// The shadow covers the wall's cell and the one in front of it.
void draw_wall_shadow(point corner)
{
    draw_rectangle(corner.x, corner.y, corner.x + tile_size - 1, corner.y + 2 * tile_size - 1);
}

// What is longer than its cell throws its shadow down and to the right like everything else. Each cell adds a slanted strip that
// begins on the line `from` to `to` and joins its neighbours' without a seam, since the length of the shadow depends on the place
// alone.
void draw_strip_of_shadow(point from, point to, int variant, double longest)
{
    static const sprite_id shadow("s_rock_shadow");
    constexpr point away{0.62, 1};
    constexpr int layers = 7;
    constexpr double shortest = 5, share = 0.2;
    const auto end = [&](point p, int layer) {
        const double length =
            mix(shortest, longest, double(layer) / (layers - 1)) * (1 + 0.25 * meander(p * 1.7 + point{layer * 9.0, 0}));
        return p + away * length;
    };
    for (int layer = 0; layer < layers; ++layer)
        draw_sprite_corners(shadow, variant, {from, to, end(to, layer), end(from, layer)}, share, black);
}

// The fronts of the rock and its right flanks stand between the light and the ground. The lines on which their shadows begin lie
// a little inside the rock, since its edges are ragged.
void paint_rock(const map_generator& map, const rectangle& area)
{
    constexpr double inside = 6, longest = 36;
    const auto is_flank = [&](cell c) { return is_rock(map, c) && !is_cliff_front(map, c); };
    each_cell(cells_under(area).grown(3), [&](cell c) {
        const int variant = (c.column + c.row * 3) % sprite_info("s_rock_shadow").frames;
        const point left = c.corner() + point{0, tile_size / 2}, right = left + point{tile_size, 0};
        const bool ends = map.is_walkable(c + cell{1, 0});
        if (is_cliff_front(map, c))
            draw_strip_of_shadow(
                left - point{is_flank(c + cell{-1, 0}) ? inside : 0, 0}, right - point{ends ? inside : 0, 0}, variant, longest);
        if (is_rock(map, c) && ends)
            draw_strip_of_shadow(right - point{inside, 0}, right - point{inside, tile_size}, variant, longest);
    });
}

void paint_scenery(const rectangle& area)
{
    for (const kind_id parent : std::initializer_list<kind_id>{hub_parent, decor_parent})
        for (const instance& thing : each(parent, who::asleep_too))
            if (thing.visible && thing.sprite() && thing.kind() != solid && !has_no_shadow(thing))
                cast_shadow(thing.sprite(), thing.frame, thing.position(), thing.x_scale(),
                    length_of_shadow(thing.sprite(), thing.frame), area);
    std::vector<int> batched;
    scenery_in({area.left - longest_reach, area.top - longest_reach, area.right, area.bottom + tile_size}, batched);
    for (const int number : batched) {
        const scenery_piece& piece = *scenery(number);
        cast_shadow(piece.sprite, piece.frame, piece.place, piece.x_scale, length_of_shadow(piece.sprite, piece.frame), area);
    }
}

// A fence that runs away from the viewer is one line of shadow, not a row of posts.
void paint_fence(sprite_id sprite, double frame, point place, bool runs_away, const rectangle& area)
{
    constexpr double side = 13, longest = 19;  // px from the left edge of its cell; of the shadow
    if (!runs_away)
        return cast_shadow(sprite, frame, place, 1, length_of_fences, area);
    const cell c = cell_at(place);
    const point top = c.corner() + point{side, tile_size / 2};
    draw_strip_of_shadow(top, top + point{0, tile_size}, c.row % sprite_info("s_rock_shadow").frames, longest);
}

bool runs_away(const map_generator& map, const instance& fence)
{
    const neighbours joined(cell_at(fence.position()), [&](cell c) { return bool(map.grid_fence.get(c)); });
    return joined.down && !joined.left && !joined.right;
}

void paint_fences_and_interiors(const map_generator& map, const rectangle& area)
{
    constexpr double margin = 4 * tile_size;
    const rectangle around = area.grown(margin);
    for (const instance& piece : each(wall_building, who::asleep_too))
        if (around.contains(piece.position()))
            paint_fence(piece.sprite(), piece.frame, piece.position(), runs_away(map, piece), area);
    for (const piece_of_rim_fence& piece : rim_fence_in(map, around))
        paint_fence(piece.sprite, piece.frame, piece.place, piece.runs_away, area);
    for (const instance& block : each(solid, who::asleep_too))
        if (block.kind() == solid && block.y() > map.map_height && around.contains(block.position()))
            draw_wall_shadow(block.position());
}

// Between the city's tall houses, the blue sky lights the paving: a full shadow takes away less of its green and blue.
void draw_blue_shadows(room_picture& shadows)
{
    const draw_scope scope;
    drawing().blending = blending::filter;
    const shader_scope shader("shd_silhouette");
    set_uniform("colour", {0.8, 0.56, 0.3});
    shadows.draw();
}

void take_away_half(const rectangle& area)
{
    drawing().blending = blending::subtract;
    drawing().alpha = 0.5;
    draw_rectangle(area.left, area.top, area.right, area.bottom);
}

// Those of the plant are deep blue, so that one still sees the joints of its yards in them.
void paint_blue_scenery(const rectangle& area)
{
    const shader_scope shader("shd_silhouette");
    set_uniform("colour", {0.04, 0.085, 0.22});
    paint_scenery(area);
}

void paint(const rectangle& area)
{
    drawing().colour = black;
    if (map_is(area_id::power_plant))
        paint_blue_scenery(area);
    else
        paint_scenery(area);
    if (const map_generator* map = raid_map()) {
        if (map->plan.has_walls)
            paint_rock(*map, area);
        paint_fences_and_interiors(*map, area);
    }
    take_away_half(area);
}

}

void object_shadow::on_create()
{
    depth = below_everything;
    shadows_ = std::make_unique<room_picture>(room_width(), room_height(), paint);
    if (is_in_hub())  // in a raid the generator sets the timer
        set_timer(0, 2);
}

void object_shadow::on_draw() const
{
    if (!can_draw_surface)
        return;
    draw_dead_soil();
    if (map_is(area_id::city) && !view_is_indoors())
        draw_blue_shadows(*shadows_);
    else
        shadows_->draw();
    draw_glowing_cracks();
    draw_crystal_light_on_ground();
}

void object_shadow::repaint() { shadows_->repaint(); }

void repaint_static_shadows()
{
    each_as<object_shadow>(shadows, [](object_shadow& layer) { layer.repaint(); });
}
