/*
 * Finds a spot for something large in those boxes of 17 by 12 cells that have enough open yard,
 * and draws pictures clipped to the yard's floor. yard_places_on rates the spots with share_hidden
 * and keeps its list, so later calls only read it. The drawing functions don't use that list and
 * test the floor cell by cell.
 */
#include "worldgen/ground/places/yard_places.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <optional>

using namespace worldgen;

namespace {

// An empty list is still a known one, so a map without yards isn't searched again by the next
// call.
room_state<std::optional<std::vector<yard_place>>> known_yards;

double share_hidden(const map_generator& map, cell middle)
{
    constexpr int half_width = 6, half_height = 4;
    const cell_area covered{
        middle.column - half_width, middle.row - half_height, middle.column + half_width, middle.row + half_height};
    std::vector<int> pieces;
    scenery_in(pixels_of(covered), pieces);
    int hidden = 0, all = 0;
    each_cell(covered, [&](cell c) {
        const auto covers = [&](int piece) { return scenery(piece)->area.contains(c.middle()); };
        const bool is_yard = has_yard_floor(map, c, yard_floor::slabs) || has_yard_floor(map, c, yard_floor::ballast);
        // Ground that is no yard counts as hidden, so a share of 1 means that no cell of yard
        // shows.
        hidden += !is_yard || std::ranges::any_of(pieces, covers);
        ++all;
    });
    return double(hidden) / all;
}

}

bool has_yard_floor(const map_generator& map, cell c, yard_floor kind)
{
    if (kind == yard_floor::slabs)
        return has_slabs(map, c);
    return (map.area == area_id::industrial_area || map.area == area_id::mall) && map.grid_floor2.get(c) == floor_kind::rail_bed;
}

const std::vector<yard_place>& yard_places_on(const map_generator& map)
{
    if (*known_yards)
        return **known_yards;
    constexpr int width = 17, height = 12, aside = 3;  // cells
    constexpr double most_hidden = 0.6;
    std::vector<yard_place> found;
    // Only whole boxes count: on a map 100 cells wide, five boxes cover 85 columns and the last 15
    // have none.
    each_cell(area_of({}, map.grid_tile_w / width, map.grid_tile_h / height), [&](cell box) {
        const cell middle{box.column * width + width / 2, box.row * height + height / 2};
        cell best = middle;
        double least = share_hidden(map, middle);
        if (least == 1)  // no yard
            return;
        for (const cell way : {cell{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}}) {
            const cell place = middle + way * aside;
            // Only a strictly better spot wins, so on a tie the middle or the earlier spot stays.
            if (const double hidden = share_hidden(map, place); hidden < least) {
                least = hidden;
                best = place;
            }
        }
        if (least < most_hidden)
            found.push_back({box, best, least});
    });
    return known_yards->emplace(std::move(found));
}

void draw_on_yard(const map_generator& map, const cell_area& view, sprite_id picture, double frame, cell first, yard_floor below)
{
    const sprite_facts& facts = sprite_info(picture);
    each_cell(area_of(first, facts.width / tile_size, facts.height / tile_size), [&](cell c) {
        const point from = c.corner() - first.corner();
        if (view.contains(c) && has_yard_floor(map, c, below))
            draw_sprite_part(picture, frame, from.x, from.y, tile_size, tile_size, c.corner());
    });
}

void draw_in_the_middle(
    const map_generator& map, const cell_area& view, sprite_id picture, double frame, cell middle, yard_floor below)
{
    // An origin in cell (4, 2) puts the upper left corner four columns left of the middle and two
    // rows above it.
    const cell half = cell_at(sprite_info(picture).origin);
    draw_on_yard(map, view, picture, frame, middle + half * -1, below);
}
