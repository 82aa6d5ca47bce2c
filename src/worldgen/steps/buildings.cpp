// The sites that are stamped onto free ground, their fences, and the interiors behind every door.

#include "engine/space/collision.h"
#include "world/families.h"
#include "worldgen/indoor_band.h"
#include "worldgen/objects/decor.h"
#include "worldgen/objects/fence.h"
#include "worldgen/steps/cells.h"
#include "worldgen/steps/ground_tests.h"
#include "worldgen/steps/steps.h"
#include "worldgen/tables/building_table.h"
#include "worldgen/templates/building_templates.h"

namespace worldgen {

namespace {

// Shared by all buildings of one entry, so a crowded map ends the search instead of hanging it.
constexpr int tries_for_a_kind = 50000;
constexpr cell industrial_slots[] = {{126, 78}, {126, 144}, {192, 144}, {60, 78}, {60, 144}};

// The swamp has land beyond the ring of solids that bounds every map, where a site could never be reached.
bool has_room(const map_generator& map, const cell_area& footprint)
{
    // The walls are tested one cell further out, so a site never touches one.
    return map.is_inside_the_ring({footprint.left, footprint.top}) && map.is_inside_the_ring({footprint.right, footprint.bottom})
        && !holds(map.grid_tile, footprint.grown(1), wall) && is_vacant_and_dry(map, footprint);
}

// False when the ground isn't free.
bool try_to_build(map_generator& map, const area_def::building& site, cell origin)
{
    const cell_area footprint = area_of(origin, site.w, site.h);
    if (!has_room(map, footprint))
        return false;
    if (map.area == area_id::industrial_area) {
        fill(map.grid_building, footprint.grown(1), occupied);
    } else {
        // The wide margin has to be filled first, or it would overwrite the occupied cells. A site
        // 6 cells wide at column 10 occupies columns 8 to 17 and reserves 2 to 23.
        fill(map.grid_building, footprint.grown(8), reserved);
        fill(map.grid_building, footprint.grown(2), occupied);
    }
    building_deserialize(*game_random().pick(site.list), origin.column, origin.row);
    const point middle = (origin + cell{site.w / 2, site.h / 2}).corner();
    // Each success adds exactly one marker. The callers below count on that to find the next slot
    // and to see whether anything was built.
    map.marker_array.push_back({middle.x, middle.y, site.marker});
    return true;
}

// Each building on the map, of any kind, uses up one slot.
void build_on_slots(map_generator& map, const area_def::building& site)
{
    for (int built = 0; built < site.amount; ++built) {
        const std::size_t slot = map.marker_array.size();
        // With two markers on the map the next site gets slot 2, {192, 144}. A failure adds no
        // marker, so another round would only try the same slot again.
        if (slot >= std::size(industrial_slots) || !try_to_build(map, site, industrial_slots[slot]))
            return;
    }
}

void build_anywhere(map_generator& map, const area_def::building& site)
{
    // Origins from which the site still fits: on a map 200 cells wide, a site of 6 may start in
    // columns 0 to 193 and so ends at 198 at the latest.
    const cell_area origins = area_of({}, map.grid_tile_w - site.w, map.grid_tile_h - site.h);
    for (int tries = 0, built = 0; tries < tries_for_a_kind && built < site.amount; ++tries)
        built += try_to_build(map, site, draw_cell(origins));
}

// False when an essential site found no room.
bool building_list(map_generator& map)
{
    bool is_whole = true;
    for (const area_def::building& site : map.plan.buildings) {
        const std::size_t built_before = map.marker_array.size();
        (site.on_fixed_slot ? build_on_slots : build_anywhere)(map, site);
        // One building is enough for an essential entry, even if its amount asks for more. The
        // loop goes on after a failure, so the other sites are still placed.
        is_whole &= !site.is_essential || map.marker_array.size() > built_before;
    }
    return is_whole;
}

void build_fences(const map_generator& map)
{
    // Beyond the map a fence counts as going on, so its last piece at the edge isn't drawn as an
    // end. The bounds are tested first, before the grid is read.
    const auto goes_on = [&](cell c) { return !map.grid_fence.inside(c) || map.grid_fence.get(c); };
    each_cell({1, 1, map.grid_tile_w - 1, map.grid_tile_h - 1}, [&](cell c) {
        if (const sprite_id fence = map.grid_fence.get(c))
            if (const std::optional<int> frame = frame_of_fence(map.area, c, {c, goes_on}))
                set_wall_building(c, fence, *frame);
    });
}

// Scenery keeps away from entrances, but it was scattered before the houses had theirs.
void clear_doorstep(const decor& house, point doorstep)
{
    hit_list solids;
    hits_in_circle(doorstep, tile_size, family::solid, solids);
    // Only scattered scenery goes; the house itself and solids that were placed on purpose stay.
    for (const hit& one : solids)
        if (const auto* piece = dynamic_cast<const decor*>(one.object); piece && piece != &house && piece->scattered)
            destroy(*one.object);
}

void place_interior(const map_generator& map, const decor& house, const building_def& building)
{
    constexpr int mall_underground = 334;
    constexpr cell below_the_mall{18, 438};

    const std::optional<point> door = building.entrance(house.frame);
    if (!door)
        return;
    // The cell where the search for free indoor space begins: a fixed one for the mall's
    // underground, otherwise just below the outdoor map.
    const cell from = house.decor_id == mall_underground ? below_the_mall : cell{indoor_margin, map.grid_tile_h + indoor_margin};
    const std::optional<cell> place = find_free_indoor(map, building.b_width, building.b_height, from.column, from.row);
    if (!place)
        return;
    const point doorstep = house.position() + *door + before_the_door;
    // Done only once a place is found, so a house that gets no interior keeps the scenery at its
    // door.
    clear_doorstep(house, doorstep);
    const auto interiors = building.interiors();
    building_deserialize_indoor(*game_random().pick(interiors), place->column, place->row, indoor_margin, building.b_indoor_light,
        building.b_width, building.b_height, doorstep, &house);
}

}

void place_building(map_generator& map)
{
    prevent_spawn(map, exclusion_step::buildings);
    // When an essential site is missing and the map restarts, the fences of this attempt are left
    // out. If restart() returns false, building goes on without the site.
    if (!building_list(map) && map.restart())
        return;
    build_fences(map);
}

void place_interiors(const map_generator& map)
{
    // Looks at all scenery on the map, since a building is known by its decor_id alone. Pieces
    // without an entry in the building table are passed over.
    each_as<decor>(family::decor_parent, [&](const decor& piece) {
        if (const building_def* building = find_building(piece.decor_id))
            place_interior(map, piece, *building);
    });
}

}
