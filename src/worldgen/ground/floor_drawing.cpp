#include "worldgen/ground/floor_drawing.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/ash_marks.h"
#include "worldgen/ground/ash_on_ways.h"
#include "worldgen/ground/ash_sweeps.h"
#include "worldgen/ground/blight.h"
#include "worldgen/ground/boardwalks.h"
#include "worldgen/ground/bog_flowers.h"
#include "worldgen/ground/bog_pools.h"
#include "worldgen/ground/carpets.h"
#include "worldgen/ground/cell_looks.h"
#include "worldgen/ground/centrepieces.h"
#include "worldgen/ground/cliffs.h"
#include "worldgen/ground/crust_drawing.h"
#include "worldgen/ground/foxfire.h"
#include "worldgen/ground/ground_shown.h"
#include "worldgen/ground/large_places.h"
#include "worldgen/ground/meander.h"
#include "worldgen/ground/motel_gardens.h"
#include "worldgen/ground/patterned_ground.h"
#include "worldgen/ground/paving_drawing.h"
#include "worldgen/ground/pond_drawing.h"
#include "worldgen/ground/rain_water.h"
#include "worldgen/ground/road_spills.h"
#include "worldgen/ground/undergrowth.h"
#include "worldgen/ground/wet_roads.h"
#include "worldgen/ground/yard_composition.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <array>
#include <cmath>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

// How a picture is laid. `part` of `parts` says which of its frames may be taken. These go from calm to full of stones and
// blades, and `fullness` from 0 to 1 chooses among them; without it chance does.
struct laying {
    colour tint = white;
    int part = 0, parts = 1;
    double alpha = 1, fullness = -1;
};

struct laid_picture {
    sprite_id picture;
    double frame;
    point at, flip;
    colour tint;
    double alpha;

    void draw() const { draw_sprite(picture, frame, at.x, at.y, flip.x, flip.y, 0, tint, alpha); }
};

// Mirrored and moved a little, so that the edge of a patch doesn't repeat with every cell.
laid_picture ragged(sprite_id picture, cell c, random_source& looks, point shift = {}, const laying& how = {})
{
    const point flip{looks.chance(50) ? -1.0 : 1.0, looks.chance(50) ? -1.0 : 1.0};
    const point middle = c.middle() + point{double(looks.whole(-4, 4)), double(looks.whole(-4, 4))} + shift;
    const int variants = std::max(1, sprite_info(picture).frames / how.parts), any = int(looks.whole(0, variants - 1));
    const int variant = how.fullness < 0 ? any : std::clamp(int(how.fullness * variants) + any % 3 - 1, 0, variants - 1);
    return {picture, double(how.part * variants + variant), middle - flip * (tile_size / 2.0), flip, how.tint, how.alpha};
}
void draw_ragged(sprite_id picture, cell c, random_source& looks, point shift = {}, const laying& how = {})
{
    ragged(picture, c, looks, shift, how).draw();
}

// What each cell in view shows, and one more on each side.
template <typename T> class seen_cells {
public:
    template <typename Choice>
    seen_cells(const cell_area& seen, Choice choose)
        : area_(seen.grown(1)), cells_(area_.right - area_.left + 1, area_.bottom - area_.top + 1, T{}, T{})
    {
        each_cell(area_, [&](cell c) { cells_.set(c.column - area_.left, c.row - area_.top, choose(c)); });
    }
    T at(int column, int row) const { return cells_.get(column - area_.left, row - area_.top); }

private:
    cell_area area_;
    grid<T> cells_;
};

// The last of the `parts` of a picture's frames are torn. They lie half transparent along the edge of a patch and reach further
// out.
template <typename Lay> void lay_torn_edge(sprite_id picture, cell c, const neighbours& same, int parts, colour tint, Lay lay)
{
    constexpr double verge = 7, share = 0.85;
    const auto tear = [&](bool goes_on, point outwards) {
        if (random_source looks = looks_of(c); !goes_on)
            lay(ragged(picture, c, looks, outwards * verge, {tint, parts - 1, parts, share}));
    };
    tear(same.up, {0, -1});
    tear(same.down, {0, 1});
    tear(same.left, {-1, 0});
    tear(same.right, {1, 0});
}

// The patches of what cells show, one kind after the other; `pictures` has a row for each kind. A cell by itself shows nothing.
// Corners are drawn in, so that they are round.
template <typename T, std::size_t kinds>
std::vector<laid_picture> lay_patches(const map_generator& map, const cell_area& area, const seen_cells<T>& shown,
    const std::array<sprite_id, kinds>& pictures, bool lies_below_soil)
{
    constexpr int whole = 0, parts = 2;
    constexpr double drawn_in = 4;
    struct patch {
        cell place;
        neighbours same;
        laying how;
    };
    std::array<std::vector<patch>, kinds> patches;
    each_cell(area, [&](cell c) {
        const T own = shown.at(c.column, c.row);
        if (std::size_t(own) >= kinds || !pictures[std::size_t(own)] || is_under_carpet(map, c))
            return;
        const neighbours same(c, [&](int column, int row) { return shown.at(column, row) == own; });
        if (!same.any())
            return;
        const ground_shown& ground = ground_shown_on(map, c);
        if (lies_below_soil && ground.is_covered)
            return;
        patches[std::size_t(own)].push_back({c, same, {ground.tint, whole, parts, 1, ground.growth}});
    });
    std::vector<laid_picture> laid;
    for (std::size_t kind = 0; kind < kinds; ++kind) {
        for (const auto& [place, same, how] : patches[kind])
            lay_torn_edge(pictures[kind], place, same, parts, how.tint, [&](const laid_picture& torn) { laid.push_back(torn); });
        for (const auto& [place, same, how] : patches[kind]) {
            random_source looks = looks_of(place);
            const point inwards{double(same.right - same.left), double(same.down - same.up)};
            const point shift = inwards.x != 0 && inwards.y != 0 ? inwards * drawn_in : point{};
            laid.push_back(ragged(pictures[kind], place, looks, shift, how));
        }
    }
    return laid;
}

// Patches are laid anew only when other cells come into view.
struct patches_in_view {
    std::optional<cell_area> view;
    std::vector<laid_picture> laid;
};
template <typename T> room_state<patches_in_view> kept_patches;  // by what decides about them

template <typename T, std::size_t kinds>
void draw_patches(const map_generator& map, const cell_area& area, const seen_cells<T>& shown,
    const std::array<sprite_id, kinds>& pictures, bool lies_below_soil = false)
{
    patches_in_view& patches = *kept_patches<T>;
    if (patches.view != area)
        patches = {area, lay_patches(map, area, shown, pictures, lies_below_soil)};
    for (const laid_picture& one : patches.laid)
        one.draw();
}

// The sprites that show the blight on a map, from healthy ground to the pools in the worst places.
struct blight_look {
    sprite_id healthy, fringe, withered, mire, pool;
    sprite_id land = no_sprite;     // a pattern below all soil
    sprite_id remains = no_sprite;  // lies on all soil
    bool has_crust = false;         // violet pools on the mire and on irradiated soil
    sprite_id yard = no_sprite;     // a pattern on the dirt where people live
};

blight_look blight_look_of(area_id area)
{
    switch (area) {
    case area_id::makeshift_camp:
        return {"s_floor_steppe", "s_floor_dust_fringe", "s_floor_dust", "s_floor_clay", "s_floor_dry_pan", no_sprite, no_sprite,
            false, "s_floor_yard"};
    case area_id::industrial_area:
        return {"s_floor_soot", "s_floor_cinder_fringe", "s_floor_cinder", "s_floor_tar", "s_floor_oil_slick"};
    case area_id::swamp:
        return {no_sprite, "s_floor_sedge_fringe", "s_floor_sedge", "s_floor_peat", no_sprite, no_sprite, "s_floor_bog_litter"};
    case area_id::mall:
        return {"s_floor_weeds", "s_floor_hardcore_fringe", "s_floor_hardcore", "s_floor_mire", "s_floor_rain_pool"};
    case area_id::city:
        return {"s_floor_frosted", "s_floor_leaf_fringe", "s_floor_leaf_fringe", "s_floor_leaf_mould", "s_floor_thin_ice"};
    case area_id::power_plant:
        return {no_sprite, "s_floor_needle_fringe", "s_floor_red_needles", "s_floor_red_needles", no_sprite, "s_floor_ash",
            "s_floor_ash_remains", true};
    case area_id::prologue:
        return {no_sprite, "s_floor_fringe", "s_floor_withered", "s_floor_mire", "s_floor_puddle", no_sprite, "s_floor_remains"};
    default: return {no_sprite, "s_floor_fringe", "s_floor_withered", "s_floor_mire", "s_floor_puddle"};
    }
}

struct ground_pictures {
    blight_look look;
    std::array<sprite_id, 10> soils;  // by floor_kind
};
room_state<std::optional<ground_pictures>> kept_pictures;

const ground_pictures& pictures_on(const map_generator& map)
{
    if (*kept_pictures)
        return **kept_pictures;
    const blight_look look = blight_look_of(map.area);
    if (map.area == area_id::swamp)  // see soil_of_moor
        return kept_pictures->emplace(ground_pictures{
            look, {"s_floor_moor_path", no_sprite, "s_floor_moor_sedge", no_sprite, "s_floor_moor_mud", "s_floor_moor_carpet"}});
    return kept_pictures->emplace(ground_pictures{look,
        {"s_floor_dirt", no_sprite, "s_floor_grass_desert", no_sprite, "s_floor_dirt_swamp", "s_floor_grass2",
            look.has_crust || map.area == area_id::city ? no_sprite : sprite_id("s_floor_dirt2"), "s_floor_foglie",
            look.has_crust ? no_sprite : sprite_id("s_floor_dirt_rad"), "s_floor_grass_forest_2"}});
}

// The plant's earth is a little colder in broad hollows and a little warmer on plateaus.
colour tint_of_ash(double height)
{
    constexpr colour hollow = rgb(222, 226, 232), plateau = rgb(255, 250, 240);
    return mix_colours(hollow, plateau, height);
}

// Roads, rails and parking spaces are drawn over the ground.
bool is_way(const map_generator& map, point place)
{
    const std::array ways{map.layer_tileset_road, map.layer_tileset_railroad, map.layer_tileset_parking};
    return std::ranges::any_of(ways, [&](const tile_map* layer) { return layer->at(place) != 0; });
}

// Draws the ground as healthy or withered as the blight has left it, and the map's mire in the worst places and along the water.
// Concrete stays as it is.
void draw_blight(const map_generator& map, const blight_look& look)
{
    const auto is_soil = [&](int column, int row) { return !has_slabs(map, column, row); };
    if (look.land)
        each_cell(cells_in_view(map, 0), [&](cell c) {
            if (is_soil(c.column, c.row))
                draw_patterned(look.land, c, {}, tint_of_ash(ground_shown_on(map, c).height));
        });
    const cell_area area = cells_in_view(map, 0);
    const seen_cells<blight> poisoned(area, [&](cell c) { return ground_shown_on(map, c).surface; });
    each_cell(area, [&](cell c) {
        const blight poison = poisoned.at(c.column, c.row);
        if (poison == blight::none && look.healthy && is_soil(c.column, c.row)) {
            const bool has_kinds = !has_glades(map);
            const int parts = has_kinds ? 4 : 2;  // three kinds and torn ones
            const ground_shown& ground = ground_shown_on(map, c);
            if (ground.is_covered)
                return;
            random_source looks = looks_of(c);
            lay_torn_edge(
                look.healthy, c, neighbours(c, is_soil), parts, ground.tint, [](const laid_picture& torn) { torn.draw(); });
            draw_ragged(look.healthy, c, looks, {}, {ground.tint, has_kinds ? ground.lie : 0, parts, 1, ground.growth});
        }
    });
    // By blight.
    draw_patches(map, area, poisoned, std::array{sprite_id(), look.fringe, look.withered, look.mire}, true);
    if (!look.has_crust)
        return;
    draw_ash_sweeps(map);
    const crust_test crust_at = [&](point place) {
        const cell c = cell_at(place);
        if (!is_soil(c.column, c.row) || is_way(map, place))
            return crust_ground::none;
        const bool is_calm = meander(place * 0.16 + point{20, 170}) > 0.3;  // broad land between the pools
        const bool is_soaked =
            (!is_calm && blight_at(place) == blight::mire) || ground_shown_on(map, c).floor == floor_kind::radioactive_dirt;
        return is_soaked ? crust_ground::pool : crust_ground::land;
    };
    draw_crust(map, area, crust_at);
    draw_ash_marks(map, crust_at);
}

// True when a puddle here would reach a way, which would cut through it.
bool lies_by_a_way(const map_generator& map, cell c)
{
    constexpr double half_a_puddle = 30, half_its_height = 14;
    for (const double across : {-half_a_puddle, half_a_puddle})
        for (const double down : {-half_its_height, half_its_height})
            if (is_way(map, c.middle() + point{across, down}))
                return true;
    return false;
}

void draw_puddles(const map_generator& map, const blight_look& look)
{
    constexpr int overhang = 2;  // in cells
    const sprite_id puddle = look.pool;
    if (!puddle)
        return;
    each_cell(cells_in_view(map).grown(overhang), [&](cell c) {
        const bool has_its_turn = c.row % 2 == 0 && (c.column + c.row) % 3 == 0;  // so that they keep apart
        if (!has_its_turn || !map.grid_tile.inside(c.column, c.row) || is_paved(map.grid_floor2.get(c.column, c.row)))
            return;
        random_source looks = looks_of(c);
        if (looks.chance(45) && ground_shown_on(map, c).poison == blight::mire && !lies_by_a_way(map, c))
            draw_sprite(puddle, double(looks.whole(0, sprite_info(puddle).frames - 1)), c.middle().x, c.middle().y);
    });
}

// The yard's pattern fades out where its dirt ends, or its paths would break off along the cells.
template <typename Test> void draw_yard(sprite_id yard, const cell_area& area, Test is_dirt)
{
    constexpr double piece = 4;
    each_cell(area, [&](cell c) {
        if (!is_dirt(c.column, c.row))
            return;
        std::vector<point> ends;  // cells that aren't dirt
        each_cell(area_of(c).grown(1), [&](cell near) {
            if (!is_dirt(near.column, near.row))
                ends.push_back(near.middle());
        });
        if (ends.empty())
            return draw_patterned(yard, c);
        for (double down = 0; down < tile_size; down += piece)
            for (double across = 0; across < tile_size; across += piece) {
                const point at = c.corner() + point{across, down}, middle = at + point{piece, piece} * 0.5;
                double share = 1;
                for (const point end : ends)
                    share = std::min(share, distance(middle, end) / tile_size - 0.5);
                draw_sprite_part(
                    yard, frame_of_pattern(yard, c), across, down, piece, piece, at.x, at.y, 1, 1, white, std::max(0.0, share));
            }
    });
}

// The front of a cliff goes on behind the flank beside it, so that no ground shows through the bays of the flank's edge.
void draw_fronts_in_clefts(const map_generator& map)
{
    if (!map.plan.has_walls)
        return;
    const sprite_id rock(map.plan.area_tileset_wall);
    each_cell(cells_in_view(map), [&](cell c) {
        if (!is_cleft(map, c))
            return;
        draw_tile(rock, rock_tiles::upper_front, (c + cell{0, -1}).corner(), tile_size);
        draw_tile(rock, rock_tiles::front, c.corner(), tile_size);
    });
}

std::vector<cell> snowy_cells(const map_generator& map)
{
    std::vector<cell> snowy;
    each_cell(cells_in_view(map), [&](cell c) {
        if (const cell beside = ground_shown_on(map, c).beside;
            map.grid_snow.get(beside.column, beside.row) && !map.is_water(c.column, c.row))
            snowy.push_back(c);
    });
    return snowy;
}

bool may_show_snow(const rectangle& area)
{
    constexpr int farthest_beside = 2;
    const cell first = cell_at({area.left, area.top}), last = cell_at({area.right, area.bottom});
    return holds(raid_map()->grid_snow, cell_area{first.column, first.row, last.column, last.row}.grown(farthest_beside), true);
}

sprite_id drift_on(random_source& looks)
{
    static const std::array<sprite_id, 4> drifts{"s_floor_snow_1", "s_floor_snow_2", "s_floor_snow_3", "s_floor_snow_4"};
    return drifts[looks.chance(30) ? 1 : looks.chance(30) ? 2 : looks.chance(5) ? 3 : 0];
}

void wear_thin(const tile_map& way, double share)
{
    const draw_scope scope;
    drawing().blending = blending::subtract;
    drawing().alpha = share;
    draw_tile_map(way);
}

// Draws the same drifts four times: two dark layers lie lowest, a white one highest, and the last one between them. So the drifts
// get a dark foot at the bottom and a bright rim at the top. One pattern of ripples covers all of them, and roads and rails show
// through the snow.
void paint_snow(const map_generator& map)
{
    struct layer {
        point shift;
        colour tint;
    };
    constexpr layer layers[] = {
        {{1, 3}, rgb(98, 108, 134)}, {{1, 2}, rgb(148, 161, 186)}, {{0, 0}, white}, {{1, 1}, rgb(222, 227, 233)}};
    const sprite_id dust("s_floor_snow_dust"), ripples("s_floor_snow_ripples");
    const std::vector<cell> snowy = snowy_cells(map);
    for (const cell c : snowy) {
        random_source looks = looks_of(c);
        draw_ragged(dust, c, looks);
    }
    for (const auto& [shift, tint] : layers)
        for (const cell c : snowy) {
            random_source looks = looks_of(c);
            const sprite_id drift = drift_on(looks);
            draw_ragged(drift, c, looks, shift, {tint});
        }
    {
        const draw_scope scope;
        drawing().blending = blending::brighten;
        draw_sprite_tiled(ripples, 0, 0, 0, 1, 1, white, 1, visible_area());
    }
    wear_thin(*map.layer_tileset_road, 0.55);
    wear_thin(*map.layer_tileset_parking, 0.55);
    wear_thin(*map.layer_tileset_railroad, 0.8);
    draw_fronts_in_clefts(map);
}

}

void draw_floor_detail(const map_generator& map)
{
    const ground_pictures& pictures = pictures_on(map);
    const blight_look& look = pictures.look;
    draw_blight(map, look);
    const cell_area area = cells_in_view(map);
    const seen_cells<floor_kind> soil(area, [&](cell c) { return ground_shown_on(map, c).floor; });
    draw_patches(map, area, soil, pictures.soils);
    if (map.area == area_id::swamp) {
        draw_bog_pools(map, area);
        draw_bog_flowers(map, area);
    }
    if (look.remains)
        each_cell(cells_in_view(map), [&](cell c) {
            random_source looks = looks_of(c);
            const auto is_in_a_pool = [&](int aside) { return depth_of_crust(c.middle() + point{double(aside), 0}) > 0; };
            if (map.is_walkable(c.column, c.row) && std::ranges::none_of(std::array{-16, 0, 16}, is_in_a_pool))
                draw_ragged(look.remains, c, looks);
        });
    if (look.yard)
        draw_yard(look.yard, area, [&](int column, int row) { return soil.at(column, row) == floor_kind::dirt; });
    if (map.area == area_id::swamp)
        draw_boardwalks(map, cells_in_view(map));
    draw_carpets(map, cells_in_view(map));
    draw_undergrowth(map, cells_in_view(map));
    if (look.pool)
        draw_puddles(map, look);
    if (map.area == area_id::city || map.area == area_id::prologue || map.area == area_id::forest || map.area == area_id::swamp)
        draw_centrepieces(map, bedding::lawn);
    if (map.area == area_id::makeshift_camp)
        draw_motel_gardens(map);
    draw_foxfire();
    draw_paving(map);
    if (map.area == area_id::industrial_area)
        draw_ballast_yards(map);
    draw_fronts_in_clefts(map);
    draw_ponds(*map.layer_tileset_water);
}

// Snow lies on instances exactly when the shaders of batched scenery show it, too (`under_snow` in shaders.cpp). These two
// shaders have no uniforms, since setting one for each instance would split the batches.
static std::string_view shader_under_snow(double share_of_snow)
{
    constexpr double first_snow = 0.15, deep_snow = 0.5;
    return share_of_snow >= deep_snow ? "shd_deep_snow" : share_of_snow >= first_snow ? "shd_first_snow" : "";
}

void snow_draw::on_create()
{
    depth = 125;  // over roads and rails, under the shadows
    cover_ = std::make_unique<room_picture>(room_width(), room_height(), [](const rectangle&) { paint_snow(*raid_map()); });
    cover_->shows_anything = may_show_snow;
}

snow_draw::~snow_draw() { draw_instances_through(""); }

void snow_draw::on_draw() const
{
    draw_instances_through(shader_under_snow(snow_in_view()));
    const map_generator* map = raid_map();
    if (map && map->area == area_id::power_plant) {  // where it always rains and never snows
        draw_wet_roads(*map);
        draw_ash_on_ways(*map);
    }
    if (map && map->area == area_id::industrial_area)
        draw_road_spills(*map);
    if (map)
        draw_rain_water(*map);
    if (map && map->can_draw_surface_snow)
        cover_->draw();
}
