/*
 * Finds where the player's body can get to by flooding a grid of small places, marked unseen,
 * blocked or reached. Building a walk blocks bad ground and barriers; set_out_from floods from a
 * start, and go_on carries the flood through entrances and opened doors until nothing new turns
 * up. comes_within reads the marks, so after open_door its answers are out of date until go_on has
 * run.
 */
#include "walk.h"

#include "engine/space/collision.h"
#include "flood_fill.h"
#include "world/families.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>

using namespace worldgen;

namespace {

constexpr int step = 4;  // pixels of a place
constexpr double half_a_player = 5, down_to_the_feet = 7, reach_of_an_entrance = 14;

bool stays(const instance& barrier)
{
    const std::string& name = facts_of(barrier.kind()).name;
    return name != "train" && name != "barrier_outpost" && !name.starts_with("solid_prologue") && !name.starts_with("npp_door");
}

rectangle box_of(cell c) { return {c.corner().x, c.corner().y, c.corner().x + tile_size, c.corner().y + tile_size}; }

// The places whose middle a player can't take because of the box.
cell_area places_barred_by(const rectangle& box)
{
    // Place middles lie at 2, 6, 10 and so on. For a box from 16 to 32 across, the columns are 13
    // / 4 = 3 to 34 / 4 = 8: a body at 10 reaches right to 15 and stays free, one at 14 reaches 19
    // and is barred.
    const cell from = cell_at({box.left - half_a_player + step / 2, box.top - down_to_the_feet + step / 2}, step);
    const cell to = cell_at({box.right + half_a_player - step / 2 - 1, box.bottom + half_a_player - step / 2 - 1}, step);
    return {from.column, from.row, to.column, to.row};
}

cell_area places_around(point place, double pixels)
{
    const cell from = cell_at(place - point{pixels, pixels}, step), to = cell_at(place + point{pixels, pixels}, step);
    return {from.column, from.row, to.column, to.row};
}

}

std::vector<const entrance*> all_entrances()
{
    std::vector<const entrance*> found;
    for (const char* family : {"indoor", "indoor_specific_parent"})
        each_as<entrance>(kind_by_name(family), [&](const entrance& way) { found.push_back(&way); });
    return found;
}

walk::walk(const map_generator& map)
    : places_(map.g_indoor_w * tile_size / step, map.g_indoor_h * tile_size / step, mark::unseen, mark::blocked)
{
    // Shores stand a little out in the water, and are solids like any other.
    each_cell(whole(map.grid_tile), [&](cell c) {
        // A water cell beside dry land stays open here and leaves the edge to the solids below.
        const neighbours wet(c, [&](cell near) { return map.is_water(near); });
        if (map.is_water(c) ? wet.all() : !map.is_walkable(c))
            fill(places_, block_of(c, tile_size / step), mark::blocked);
    });
    for (const kind_id family : {kind_id(family::solid), kind_id(family::solid_can_see)})
        for (const instance& barrier : each(family))
            if (const rectangle box = barrier.bounding_box(); stays(barrier) && box.width() > 1) {
                // Kept as well, because open_door has to block the neighbours again after it
                // clears a doorway.
                barriers_.push_back(box);
                block(box);
            }
}

void walk::block(const rectangle& box) { fill(places_, places_barred_by(box), mark::blocked); }

void walk::open_door(const instance& door)
{
    const rectangle doorway = box_of(cell_at(door.position()));
    // A box wider than a tile is a wall that runs past, and stays.
    std::erase_if(barriers_, [&](const rectangle& box) { return box.width() <= tile_size && doorway.contains(box.centre()); });
    const cell_area freed = places_barred_by(doorway);
    fill(places_, freed, mark::unseen);
    // The cleared part goes beyond the doorway by the body's margin, so it also wiped marks that
    // belong to the walls beside it.
    for (const rectangle& box : barriers_)
        if (gap(box, doorway.centre()) < 2 * tile_size)
            block(box);
    opened_.push_back(doorway.centre());
}

bool walk::comes_within(double pixels, point place) const { return holds(places_, places_around(place, pixels), mark::reached); }

void walk::set_out_from(point start)
{
    spread_from(start);
    go_on();
}

void walk::go_on()
{
    const std::vector<const entrance*> ways = all_entrances();
    // An arrival can bring an entrance from earlier in the list within reach, so passes repeat
    // until one adds nothing. Places here only turn from unseen to reached, so the loop ends.
    for (bool went_on = true; went_on;) {
        went_on = false;
        for (const point doorway : opened_)
            went_on |= comes_within(tile_size + step, doorway) && spread_from(doorway);
        for (const entrance* way : ways)
            went_on |= way->leads_somewhere() && comes_within(reach_of_an_entrance, way->position() + point{8, 8})
                && spread_from(way->arrival());
    }
}

// From the places next to the start: the player stands more finely than they are spaced.
bool walk::spread_from(point start)
{
    std::vector<cell> open;
    each_cell(places_around(start, step), [&](cell c) {
        if (places_.get(c) == mark::unseen)
            open.push_back(c);
    });
    // Has to be read before the list is moved away.
    const bool finds_new = !open.empty();
    flood_fill(places_, std::move(open), mark::unseen, mark::reached);
    return finds_new;
}
