/*
 * Builds up the ground of a map from floor tiles to paving and cliff fronts, and keeps what lies
 * still as one painted picture. Out of doors, draw_floor_detail asks for a new painting if scenery
 * or indoor floors have changed, then draws the picture, the ponds and the night growth over it. A
 * painting runs through the table in draw_land, whose rows stack from the bottom up. Soil, blight
 * and floor kinds first become lists of laid pictures, which draw_all then draws. The pictures for
 * the map's area are looked up once and shared by these steps.
 */
#include "worldgen/ground/floor_drawing.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/view_pictures.h"
#include "engine/world/scenery.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/cliffs.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/map_layers.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/ragged.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/places/car_camps.h"
#include "worldgen/ground/places/centrepieces.h"
#include "worldgen/ground/pond_drawing.h"
#include "worldgen/ground/power_plant/crystal_pools.h"
#include "worldgen/ground/power_plant/plant_ground.h"
#include "worldgen/ground/swamp/boardwalks.h"
#include "worldgen/ground/swamp/bog_flowers.h"
#include "worldgen/ground/swamp/bog_footings.h"
#include "worldgen/ground/swamp/bog_places.h"
#include "worldgen/ground/swamp/bog_pools.h"
#include "worldgen/ground/swamp/foxfire.h"
#include "worldgen/ground/swamp/moss.h"
#include "worldgen/ground/swamp/sky_pools.h"
#include "worldgen/ground/town/ballast_yards.h"
#include "worldgen/ground/town/courtyards.h"
#include "worldgen/ground/town/motel_gardens.h"
#include "worldgen/ground/town/paving_drawing.h"
#include "worldgen/ground/town/squatters_yards.h"
#include "worldgen/ground/town/wrecks_on_lawns.h"
#include "worldgen/ground/wild/meadow_light.h"
#include "worldgen/ground/wild/night_growth.h"
#include "worldgen/ground/wild/trodden_yards.h"
#include "worldgen/ground/wild/undergrowth.h"
#include "worldgen/ground/wild/valley_road.h"
#include "worldgen/ground/wild/wood_carpets.h"
#include "worldgen/ground/wild/wood_light.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <array>
#include <optional>
#include <utility>
#include <vector>

using namespace worldgen;

namespace {

using laid_pictures = std::vector<laid_picture>;

// The patches of what cells show, one kind after the other; `pictures` has a row for each kind. A cell by itself shows nothing.
// Corners are drawn in, so that they are round.
template <typename T, std::size_t kinds, typename Choice>
laid_pictures lay_patches(const map_generator& map, const cell_area& area, const std::array<sprite_id, kinds>& pictures,
    bool lies_below_soil, Choice choose)
{
    // Each picture has two parts here, the whole patches in part 0 and the torn ones after them.
    // The count must agree with how the pictures are divided.
    constexpr int whole = 0, parts = 2;
    constexpr double drawn_in = 4;
    struct patch {
        cell place;
        neighbours same;
        laying how;
    };
    const seen_cells<T> shown(area, choose);
    // Cells are sorted by kind before anything is laid, so that a whole kind lies over the one
    // before it. Laid cell by cell, the overlap at a border would depend on which cell came first.
    std::array<std::vector<patch>, kinds> patches;
    each_cell(area, [&](cell c) {
        const T own = shown.at(c);
        // The range is checked before the table is read, since a kind may have no row in it. A
        // negative value turns into a huge one here and is left out too.
        if (std::size_t(own) >= kinds || !pictures[std::size_t(own)] || is_under_carpet(map, c))
            return;
        const neighbours same(c, [&](cell near) { return shown.at(near) == own; });
        if (!same.any())
            return;
        // Covered ground drops out only for layers below the soil. The cell still counted as a
        // neighbour above, so a patch that runs under a cover gets no torn edge there.
        const ground_shown& ground = ground_shown_on(map, c);
        if (lies_below_soil && ground.is_covered)
            return;
        patches[std::size_t(own)].push_back({c, same, {ground.tint, whole, parts, 1, ground.growth}});
    });
    laid_pictures laid;
    for (std::size_t kind = 0; kind < kinds; ++kind) {
        // The torn edges of a kind go down before its patches, so that the patches cover the inner
        // side of the edges.
        for (const auto& [place, same, how] : patches[kind])
            lay_torn_edge(pictures[kind], place, same, parts, how.tint, [&](const laid_picture& torn) { laid.push_back(torn); });
        for (const auto& [place, same, how] : patches[kind]) {
            random_source looks = looks_of(place);
            // Only a corner has a direction on both axes. With neighbours of its kind to the right
            // and below alone, inwards is (1, 1) and the patch moves by (4, 4). With neighbours on
            // both left and right, x is 0 and the patch stays in place.
            const point inwards{double(same.right - same.left), double(same.down - same.up)};
            const point shift = inwards.x != 0 && inwards.y != 0 ? inwards * drawn_in : point{};
            laid.push_back(ragged(pictures[kind], place, looks, shift, how));
        }
    }
    return laid;
}

// The pictures of a map's ground.
struct ground_look {
    // A picture left at no_sprite switches its step off: lay_healthy_soil, lay_patches,
    // draw_puddles and draw_remains each skip it. The three without a default are named for each
    // area in look_of.
    sprite_id healthy = no_sprite, fringe, withered, mire;  // from good soil to the worst places
    sprite_id pool = no_sprite;                             // lies in those
    sprite_id remains = no_sprite;                          // lie on all soil
};

// What an area doesn't name keeps its default, so the power plant, for one, has neither healthy
// soil nor puddles from here. Where two stages share a picture, as withered and mire do there,
// they are still laid as separate kinds with a border between them.
ground_look look_of(area_id area)
{
    switch (area) {
    case area_id::makeshift_camp:
        return {.healthy = "s_floor_steppe",
            .fringe = "s_floor_dust_fringe",
            .withered = "s_floor_dust",
            .mire = "s_floor_clay",
            .pool = "s_floor_dry_pan"};
    case area_id::industrial_area:
        return {.healthy = "s_floor_soot",
            .fringe = "s_floor_cinder_fringe",
            .withered = "s_floor_cinder",
            .mire = "s_floor_tar",
            .pool = "s_floor_oil_slick"};
    case area_id::swamp:  // whose land `draw_moss` covers
        return {.fringe = no_sprite, .withered = no_sprite, .mire = no_sprite, .remains = "s_floor_bog_litter"};
    case area_id::mall:
        return {.healthy = "s_floor_weeds",
            .fringe = "s_floor_hardcore_fringe",
            .withered = "s_floor_hardcore",
            .mire = "s_floor_mire",
            .pool = "s_floor_rain_pool"};
    case area_id::city:
        return {.healthy = "s_floor_frosted",
            .fringe = "s_floor_leaf_fringe",
            .withered = "s_floor_leaf_fringe",
            .mire = "s_floor_leaf_mould",
            .pool = "s_floor_thin_ice"};
    case area_id::power_plant:
        return {.fringe = "s_floor_needle_fringe",
            .withered = "s_floor_red_needles",
            .mire = "s_floor_red_needles",
            .remains = "s_floor_ash_remains"};
    case area_id::prologue:
        return {.fringe = "s_floor_fringe",
            .withered = "s_floor_withered",
            .mire = "s_floor_mire",
            .pool = "s_floor_puddle",
            .remains = "s_floor_remains"};
    default:
        return {.fringe = "s_floor_fringe", .withered = "s_floor_withered", .mire = "s_floor_mire", .pool = "s_floor_puddle"};
    }
}

using pictures_of_soil = std::array<sprite_id, 10>;  // by floor_kind

// The row of a picture is the number of its floor_kind, so the order here must follow that enum.
// Later rows are also laid over earlier ones. A kind set to no_sprite lets whatever was drawn
// before draw_soil show through.
pictures_of_soil soils_of(area_id area)
{
    if (area == area_id::swamp)  // whose soil `draw_moss` lays
        return {};
    pictures_of_soil soils{"s_floor_dirt", no_sprite, "s_floor_grass_desert", no_sprite, "s_floor_dirt_swamp", "s_floor_grass2",
        "s_floor_dirt2", "s_floor_foglie", "s_floor_dirt_rad", "s_floor_grass_forest_2"};
    if (area == area_id::city || area == area_id::power_plant)
        soils[std::size_t(floor_kind::rail_bed)] = no_sprite;
    if (area == area_id::forest || area == area_id::prologue)  // which has grown over bare earth everywhere but in yards and ruts
        soils[std::size_t(floor_kind::dirt)] = no_sprite;
    if (area == area_id::power_plant)  // whose pools lie there
        soils[std::size_t(floor_kind::radioactive_dirt)] = no_sprite;
    return soils;
}

struct ground_pictures {
    ground_look look;
    pictures_of_soil soils;
};
// Empty until pictures_on is first called, which is why it is optional.
room_state<std::optional<ground_pictures>> kept_pictures;

// The map is read only while nothing is kept. After that the same pictures come back, so callers
// may ask in each step without building the tables again.
const ground_pictures& pictures_on(const map_generator& map)
{
    if (!*kept_pictures)
        *kept_pictures = {look_of(map.area), soils_of(map.area)};
    return **kept_pictures;
}

bool is_soil(const map_generator& map, cell c) { return !has_slabs(map, c); }

// Lays the one healthy picture on soil that the blight has spared, and returns an empty list if
// the area has none.
laid_pictures lay_healthy_soil(const map_generator& map, const cell_area& view)
{
    const sprite_id picture = pictures_on(map).look.healthy;
    const bool has_kinds = !has_glades();
    // With kinds, the lie of the ground chooses one of the first three parts, and the fourth is
    // for torn edges. Without them, part 0 is used throughout and the second is the torn one.
    const int parts = has_kinds ? 4 : 2;  // three kinds and torn ones
    laid_pictures laid;
    if (!picture)
        return laid;
    each_cell(view, [&](cell c) {
        const ground_shown& ground = ground_shown_on(map, c);
        if (ground.surface != blight::none || ground.is_covered || !is_soil(map, c))
            return;
        // A neighbour counts as the same if it is soil at all, even blighted or covered. So the
        // edge is torn towards slabs but not towards withered soil, which draw_blight lays over it
        // afterwards.
        const neighbours same(c, [&](cell near) { return is_soil(map, near); });
        lay_torn_edge(picture, c, same, parts, ground.tint, [&](const laid_picture& torn) { laid.push_back(torn); });
        random_source looks = looks_of(c);
        laid.push_back(ragged(picture, c, looks, {}, {ground.tint, has_kinds ? ground.lie : 0, parts, 1, ground.growth}));
    });
    return laid;
}

// Draws the ground as healthy or withered as the blight has left it, and the map's mire in the worst places and along the water.
// Concrete stays as it is.
void draw_blight(const map_generator& map)
{
    const cell_area view = cells_in_view(map, 0);
    draw_all(lay_healthy_soil(map, view));
    const ground_look& look = pictures_on(map).look;
    // The order is that of the blight enum, from none to mire. Cells without blight have no
    // picture here, since the healthy soil has been drawn for them already, and mire comes last
    // and overlaps the milder stages.
    const std::array by_blight{no_sprite, look.fringe, look.withered, look.mire};
    draw_all(lay_patches<blight>(map, view, by_blight, true, [&](cell c) { return ground_shown_on(map, c).surface; }));
}

// Unlike the blight, floor kinds are laid on covered cells too, hence the false.
void draw_soil(const map_generator& map, const cell_area& view)
{
    const auto floor_of = [&](cell c) { return ground_shown_on(map, c).floor; };
    draw_all(lay_patches<floor_kind>(map, view, pictures_on(map).soils, false, floor_of));
}

// Reeds, stones and bones lie on all soil but in the pools of the power plant.
void draw_remains(const map_generator& map, const cell_area& view)
{
    const sprite_id remains = pictures_on(map).look.remains;
    if (!remains)
        return;
    each_cell(view, [&](cell c) {
        random_source looks = looks_of(c);
        // A pool is looked for in the middle of the cell and 16 to either side, because the
        // picture would reach into a pool that the middle just misses.
        const auto is_in_a_pool = [&](int aside) { return depth_of_crystal_pool(c.middle() + point{double(aside), 0}) > 0; };
        if (map.is_walkable(c) && std::ranges::none_of(std::array{-16, 0, 16}, is_in_a_pool))
            ragged(remains, c, looks).draw();
    });
}

// True when a puddle here would reach a way, which would cut through it.
bool lies_by_a_way(const map_generator& map, cell c)
{
    // Tests the four corners of a box of 60 by 28 around the middle of the cell. For a middle at
    // (100, 100) these are x 70 and 130 with y 86 and 114.
    constexpr double half_a_puddle = 30, half_its_height = 14;
    for (const double across : {-half_a_puddle, half_a_puddle})
        for (const double down : {-half_its_height, half_its_height})
            if (lies_on_a_way(map, c.middle() + point{across, down}))
                return true;
    return false;
}

void draw_puddles(const map_generator& map, const cell_area& view)
{
    // A puddle is wider than its cell, so one whose cell lies just out of view can still reach
    // into it. The grown area may leave the map, and such cells are sorted out below.
    constexpr int overhang = 2;  // in cells
    const sprite_id puddle = pictures_on(map).look.pool;
    if (!puddle)
        return;
    each_cell(view.grown(overhang), [&](cell c) {
        // Row 0 gives columns 0, 3 and 6, row 2 gives 1, 4 and 7, and odd rows give none: one cell
        // in six.
        const bool has_its_turn = c.row % 2 == 0 && (c.column + c.row) % 3 == 0;  // so that they keep apart
        if (!has_its_turn || !map.grid_tile.inside(c) || is_paved(map.grid_floor2.get(c)))
            return;
        random_source looks = looks_of(c);
        const double share = has_carpets(map) ? 8 : has_glades() ? 45 : 32;
        // The cheap roll comes first, so the ground and the ways are looked up for few cells. The
        // poison decides here, not the surface that draw_blight shows.
        if (looks.chance(share) && ground_shown_on(map, c).poison == blight::mire && !lies_by_a_way(map, c))
            draw_sprite(puddle, any_frame(puddle, looks), c.middle());
    });
}

// Both layers are drawn whole. The area is there only to fit the table in draw_land, so
// draw_floor_detail can pass an empty one.
void draw_floors(const map_generator& map, const cell_area&)
{
    draw_tile_map(*map.layer_tileset_floor);
    draw_tile_map(*map.layer_tileset_floor_indoor);
}

// What lies still, from the floors up. It is painted once, so it must not follow the time or the weather.
void draw_land(const map_generator& map)
{
    using enum area_id;
    // The table outlives a single map, so the lambdas capture nothing and take the map as an
    // argument. They also drop the area for functions that don't want it. Moving a row changes
    // what covers what: puddles, for instance, must follow the soil and carpets, and the paving
    // comes after the plants and lawns.
    static const std::vector<map_layer<const map_generator&, const cell_area&>> layers{
        {{}, draw_floors},
        {{power_plant}, [](const map_generator&, const cell_area&) { draw_bare_land(); }},
        {{swamp}, draw_moss},
        {{}, [](const map_generator& map, const cell_area&) { draw_blight(map); }},
        {{power_plant}, [](const map_generator& map, const cell_area&) { draw_crystal_ground(map); }},
        {{}, draw_soil},
        {{swamp}, draw_bog_pools},
        {{}, draw_remains},
        {{swamp}, draw_bog_flowers},
        {{makeshift_camp, forest}, draw_trodden_yards},
        {{swamp}, draw_bog_footings},
        {{swamp}, draw_boardwalks},
        {{forest, prologue}, draw_carpets},
        {{}, draw_undergrowth},
        {{}, draw_puddles},
        {{mall}, [](const map_generator& map, const cell_area&) { draw_car_camps(map); }},
        {{makeshift_camp, industrial_area, mall}, [](const map_generator& map, const cell_area&) { draw_meadow_light(map); }},
        {{forest, industrial_area, mall, city, prologue},
            [](const map_generator& map, const cell_area&) { draw_centrepieces(map, bedding::lawn); }},
        {{prologue}, [](const map_generator& map, const cell_area&) { draw_valley_road(map); }},
        {{forest, prologue}, [](const map_generator& map, const cell_area&) { draw_wood_light(map); }},
        {{city}, [](const map_generator& map, const cell_area&) { draw_courtyards(map); }},
        {{city}, draw_wrecks_on_lawns},
        {{swamp}, draw_bog_places},
        {{makeshift_camp}, [](const map_generator& map, const cell_area&) { draw_motel_gardens(map); }},
        {{makeshift_camp}, [](const map_generator& map, const cell_area&) { draw_squatters_yards(map); }},
        {{swamp}, [](const map_generator& map, const cell_area&) { draw_sky_pools(map); }},
        {{swamp}, [](const map_generator& map, const cell_area&) { draw_foxfire(map); }},
        {{}, [](const map_generator& map, const cell_area&) { draw_paving(map); }},
        {{makeshift_camp}, [](const map_generator&, const cell_area&) { draw_leaves_before_motels(); }},
        {{industrial_area, mall}, [](const map_generator& map, const cell_area&) { draw_ballast_yards(map); }},
        {{}, [](const map_generator& map, const cell_area&) { draw_fronts_in_clefts(map); }},
    };
    draw_layers(layers, map.area, map, cells_in_view(map));
}

struct painted_land {
    // The map is fetched when the picture is painted, not when this object is made, so no
    // reference to a map is kept here.
    view_picture picture{widest_overhang, [] { draw_land(*raid_map()); }};
    int changes = 0;  // of floors, and of the scenery around which litter lies

    // Room around the view for pictures that stick out of their cells. A layer that reaches
    // farther needs a larger value.
    static constexpr double widest_overhang = 48;
};
room_state<painted_land> land;

}

void draw_floor_detail(const map_generator& map)
{
    if (view_is_indoors()) {  // rooms have floors of their own, which no land may cover
        draw_floors(map, {});
        return draw_ponds(*map.layer_tileset_water);
    }
    // The two counts are added up, and exchange stores the new sum while it compares the old one.
    // If 5 and 2 gave 7 and an indoor floor then changes, the sum is 8 and the land is painted
    // again; in the next frame 8 meets 8 and nothing happens. A layer that depends on anything
    // else won't be renewed by this.
    if (const int now = scenery_changes() + int(map.layer_tileset_floor_indoor->version());
        std::exchange(land->changes, now) != now)
        land->picture.repaint();
    // Ponds and night growth stay out of the painted picture, as they are drawn anew in each
    // frame, and they must follow it or the land would cover them.
    land->picture.draw();
    draw_ponds(*map.layer_tileset_water);
    draw_night_growth();
}

// Needs a map with walls, since the picture of the rock comes from the wall tileset of its plan.
void draw_fronts_in_clefts(const map_generator& map)
{
    if (!map.plan.has_walls)
        return;
    const sprite_id rock(map.plan.area_tileset_wall);
    each_cell(cells_in_view(map), [&](cell c) {
        if (!is_cleft(map, c))
            return;
        // A front is two cells high: its upper half goes into the cell above the cleft and its
        // lower half into the cleft itself, in line with the front beside it.
        draw_tile(rock, rock_tiles::upper_front, (c + cell{0, -1}).corner(), tile_size);
        draw_tile(rock, rock_tiles::front, c.corner(), tile_size);
    });
}
