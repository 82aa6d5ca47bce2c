// Ponds, lakes and the swamp: where water lies, its tiles, and the colliders along its shores.

#include "environment/time/time_played.h"
#include "quests/quest_state.h"
#include "world/families.h"
#include "worldgen/steps/cells.h"
#include "worldgen/steps/steps.h"
#include "worldgen/steps/water_tiles.h"
#include "worldgen/templates/building_templates.h"
#include "worldgen/templates/indoor_tiles.h"

namespace worldgen {

namespace {

// Decides where water lies and later gives it tiles and colliders. terrain_water fills grid_water
// by area, dries what must stay land and marks the rest occupied. autotiling_water runs some steps
// later, removes water too narrow for a tile and picks a tile for the rest. create_shore_colliders
// has to come last, because it reads those tiles to find where the water's edge is drawn.
constexpr int lattice = 3;                                  // ponds are walked in blocks of so many cells a side
constexpr cell swamp_exception_autotiling_water{162, 110};  // right of it and above, the swamp's layout lays the water

cell_area lattice_of(const map_generator& map) { return area_of({}, map.grid_tile_w / lattice, map.grid_tile_h / lattice); }

neighbours water_around(const map_generator& map, cell c)
{
    return {c, [&](cell near) { return map.is_water(near); }};
}

// There is no tile and no collider for water that is only one cell wide.
bool has_a_shore(const neighbours& wet) { return (wet.up || wet.down) && (wet.left || wet.right); }

void walk_pond(map_generator& map, cell place, int length)
{
    const cell_area room_to_move = lattice_of(map);
    for (int move = 0; move < length; ++move) {
        const cell heading = *game_random().pick(headings);
        // Occupied cells stay dry, which keeps ponds out of the sites that the layouts marked. The
        // inside test is needed because the walk may leave the map.
        each_cell(block_of(place, lattice), [&](cell c) {
            if (map.grid_building.inside(c) && map.grid_building.get(c) != occupied)
                map.grid_water.set(c, water);
        });
        // The limits lie beyond the lattice on all sides, so a pond can run off the map's edge
        // instead of piling up along it.
        place.column = std::clamp(place.column + heading.column, -1, room_to_move.right + 2);
        place.row = std::clamp(place.row + heading.row, -1, room_to_move.bottom + 2);
    }
}

void make_forest_ponds(map_generator& map)
{
    each_cell(lattice_of(map).grown(-1), [&](cell source) {
        // The chance is in percent: 10000 blocks would give about 35 ponds.
        if (draw_chance(0.35))
            walk_pond(map, source, draw_whole(5, 25));
    });
    // Dries the middle of the map again, within the clearing of 60 tile cells that lay_out_forest
    // opens there.
    map.grid_water.fill_disk(map.grid_tile_w / 2, map.grid_tile_h / 2, 50, dry);
}

void make_camp_lakes(map_generator& map)
{
    each_cell(lattice_of(map).grown(-1), [&](cell source) {
        // Counted in blocks, so the first possible source column is 26, or tile column 78. The
        // limits hold for the source only; the lake may wander past them.
        if (source.column > 25 && (source.row < 45 || source.row > 60) && draw_chance(0.05))
            walk_pond(map, source, draw_whole(200, 240));
    });
}

// A strip of land from the top of the swamp to its bottom, in cells of 32 px, with an island now and then.
void walk_land(map_generator& map)
{
    constexpr int margin = 9, most_moves = 599, moves_between_islands = 80;
    cell place{map.grid_map_w / 2 + draw_whole(-63, 63), draw_whole(7, 12)};
    for (int move = 1; move <= most_moves && place.row <= map.grid_map_h - margin; ++move) {
        // Drawn before the roll for a step down, so it is used up even when the strip goes down.
        // About 22 in 100 moves go down, some 132 of 599.
        const int aside = place.column + (draw_whole(0, 1) ? 1 : -1);
        if (draw_chance(22))
            ++place.row;
        else if (aside >= margin && aside <= map.grid_map_w - margin)
            place.column = aside;
        // Moves 80, 160 and so on up to 560 leave an island, so a strip has seven at most.
        map.grid_map.fill_disk(place.column, place.row, move % moves_between_islands == 0 ? 6 : 1, wall);
    }
}

const char* swamp_layout()
{
    // The order matters: this quest overrides both states of clear_swamp. The night layout needs
    // clear_swamp to be active and an hour from 21 through 3; by day an active quest still gives
    // the layout from before it.
    if (quest_is_complete("the_crystal"))
        return "r_b_swamp_layout_after_quest_viola";
    if (const int hour = time_get_hours(); quest_is_active("clear_swamp") && (hour >= 21 || hour <= 3))
        return "r_b_swamp_layout";
    return quest_is_complete("clear_swamp") ? "r_b_swamp_layout_after_quest" : "r_b_swamp_layout_before_quest";
}

// The swamp has no rock, so from here on the closed cells of its grid_map are its land.
void make_swamp(map_generator& map)
{
    constexpr int land_walkers = 24;
    fill(map.grid_water, whole(map.grid_tile), water);
    for (int walker = 0; walker < land_walkers; ++walker)
        walk_land(map);
    // In tile cells this starts at column 146 and ends at row 109, just above the row of
    // swamp_exception_autotiling_water. It makes that corner land before the layout puts its own
    // water there.
    fill(map.grid_map, {73, 0, 149, 54}, wall);
    each_cell(whole(map.grid_map), [&](cell coarse) {
        // grid_tile was filled from grid_map in an earlier step, so closing cells here makes land
        // without making it unwalkable.
        if (map.grid_map.get(coarse) == wall)
            fill(map.grid_water, block_of(coarse, 2), dry);
    });
    building_deserialize(swamp_layout(), 0, 0);
    fill(map.grid_building, {197, 74, 231, 103}, occupied);
}

bool awaits_tile(const map_generator& map, cell c)
{
    // Water in this corner keeps what the layout gave it: it is neither dried for want of a shore
    // nor given a tile here.
    const cell corner = swamp_exception_autotiling_water;
    return map.is_water(c) && !map.layer_tileset_water->get(c)
        && !(map.area == area_id::swamp && c.column > corner.column && c.row < corner.row);
}

// Drying a cell can leave its neighbour without a shore.
void dry_if_shoreless(map_generator& map, cell first)
{
    // A list of cells to look at again takes the place of recursion, so a long thin arm of water
    // cannot exhaust the stack. It runs empty because a dried cell no longer awaits a tile and is
    // passed over.
    for (std::vector<cell> doubtful{first}; !doubtful.empty();) {
        const cell c = doubtful.back();
        doubtful.pop_back();
        if (!map.grid_tile.inside(c) || !awaits_tile(map, c) || has_a_shore(water_around(map, c)))
            continue;
        map.grid_water.set(c, dry);
        for (const cell heading : headings)
            doubtful.push_back(c + heading);
    }
}

struct land_corner {
    cell towards;
    tile number;
};
constexpr land_corner land_corners[] = {{{1, -1}, 20}, {{-1, -1}, 21}, {{1, 1}, 15}, {{-1, 1}, 16}};

tile water_tile(const map_generator& map, cell c)
{
    constexpr tile by_pattern[16] = {0, 0, 0, 0, 0, 13, 3, 8, 0, 11, 1, 6, 0, 12, 2, 5};
    const neighbours wet = water_around(map, c);
    tile number = by_pattern[wet.pattern()];
    // With water on all four sides, only a dry diagonal can still show land. If several are dry,
    // the last match in land_corners wins: land at {-1, -1} and {1, 1} gives 15, not 21.
    if (wet.all())
        for (const land_corner& corner : land_corners)
            if (!map.is_water(c + corner.towards))
                number = corner.number;
    return natural_shore + number;
}

// How far a collider moves towards the water, which lies on that side, to stand where the tile shows the water's edge.
struct shore_offsets {
    int right, left, above, below;
};

shore_offsets offsets_of(tile shown)
{
    // The choice goes by the tile and not by the area, since layouts bring water tiles of their
    // own.
    switch ((shown & tile_index_mask) / tiles_a_block) {
    case 2:
    case 6: return {16, -16, -16, 16};
    case 3: return {8, -8, -16, 0};
    default: return {8, -8, -8, 8};
    }
}

void create_colliders_at(const map_generator& map, cell c)
{
    const neighbours wet = water_around(map, c);
    const point corner = c.corner();
    if (wet.all()) {
        for (const land_corner& land : land_corners)
            if (!map.is_water(c + land.towards))
                create(family::solid_can_see, corner);
    } else if (has_a_shore(wet)) {
        // has_a_shore leaves at most one dry side on each axis, so the tests below cannot
        // conflict. With land on the left and above and a tile of the default case, the collider
        // moves by 8, 8.
        const shore_offsets shift = offsets_of(map.layer_tileset_water->get(c));
        const double across = !wet.left ? shift.right : !wet.right ? shift.left : 0;
        const double down = !wet.up ? shift.below : !wet.down ? shift.above : 0;
        create(family::solid_can_see, corner + point{across, down});
    }
}

}

void terrain_water(map_generator& map)
{
    if (map.area == area_id::forest)
        make_forest_ponds(map);
    else if (map.area == area_id::makeshift_camp)
        make_camp_lakes(map);
    else if (map.area == area_id::swamp)
        make_swamp(map);

    // Comes after the ponds, so that streets and rails cut through any water laid over them.
    each_cell(whole(map.grid_strada), [&](cell way) {
        if (map.is_road(way) || map.is_rail(way))
            fill(map.grid_water, block_of(way, tiles_a_way), dry);
    });
    each_cell(whole(map.grid_tile), [&](cell c) {
        if (map.is_water(c) && !water_around(map, c).any())
            map.grid_water.set(c, dry);
    });
    // Must follow both drying passes, or cells that have become land would be marked occupied too.
    each_cell(whole(map.grid_tile).grown(-1), [&](cell c) {
        if (map.is_water(c))
            map.grid_building.set(c, occupied);
    });
}

void autotiling_water(map_generator& map)
{
    if (map.area != area_id::forest && map.area != area_id::makeshift_camp && map.area != area_id::swamp)
        return;
    // Drying has to be complete before the first tile is chosen, because a tile depends on its
    // neighbours and a cell that has one is not looked at again.
    each_cell(whole(map.grid_tile), [&](cell c) {
        if (map.is_water(c))
            dry_if_shoreless(map, c);
    });
    each_cell(whole(map.grid_tile), [&](cell c) {
        if (!awaits_tile(map, c))
            return;
        map.layer_tileset_water->set(c, water_tile(map, c));
        if (is_strewn(map.layer_floor_detail->get(c)))  // no daisies on a pond
            map.layer_floor_detail->set(c, 0);
    });
}

void create_shore_colliders(const map_generator& map)
{
    each_cell(whole(map.grid_water).grown(-1), [&](cell c) {
        if (map.is_water(c))
            create_colliders_at(map, c);
    });
}

}
