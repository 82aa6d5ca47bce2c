#include "worldgen/ground/rain_hollows.h"

#include "core/lifetime.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/centrepieces.h"
#include "worldgen/ground/swamp/moorland.h"
#include "worldgen/ground/town/square_pattern.h"
#include "worldgen/ground/town/yard_composition.h"
#include "worldgen/ground/ways/cart_tracks.h"
#include "worldgen/ground/wild/wood_carpets.h"
#include "worldgen/map_generator.h"
#include "worldgen/raid_map.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

using namespace worldgen;

namespace {

room_state<kept_by_cell<std::vector<hollow>>> known_hollows;  // by cells of a way

// Ground of the depth `waterline` is the shore after long rain, and ground a little higher is damp. The shader uses the same
// numbers.
constexpr double waterline = 0.5, damp = 0.12;

// A round dip in the ground. Its shore lies `reach` px from the middle, and flat ones dry first.
struct dip {
    point middle;
    double reach, depth;
};
room_state<kept_by_cell<std::vector<dip>>> known_dips;  // by box
constexpr int box_width = 19, box_height = 12;          // cells

// Dips are wider than high, as seen from above. The streets of the city have sunk in long strips, without small dips around them.
constexpr double usual_flatness = 1.7;
double flatness() { return map_is(area_id::city) ? 2 * usual_flatness : usual_flatness; }

// Carts have pressed the soil of their tracks hard.
room_state<grid<bool>> known_tracks;  // by cell
bool lies_on_a_track(const map_generator& map, cell c)
{
    constexpr double half_a_track = 14;
    if (!known_tracks->columns()) {
        *known_tracks = {map.grid_tile_w, map.grid_tile_h, false, false};
        for (const step_of_track& step : tracks_on(map))
            for (const double aside : {-half_a_track, 0.0, half_a_track}) {
                const cell trodden = cell_at(step.beside(aside));
                known_tracks->set(trodden, true);
            }
    }
    return known_tracks->get(c);
}

// The bays of car parks, among which there are beds, lie a little higher than the lanes between them.
bool lies_in_a_lane(const map_generator& map, cell c, cell way)
{
    constexpr int bays_from = 2, bays_to = 4;
    constexpr tile upright_lane = 2;
    const bool runs_down = (map.layer_tileset_parking->get(way) & tile_index_mask) == upright_lane;
    const int across = runs_down ? c.column - way.column * tiles_a_way : c.row - way.row * tiles_a_way;
    return across < bays_from || across > bays_to;
}

// Grass has grown over the edge of a road where soil lies beside it.
bool lies_on_a_verge(const map_generator& map, cell c)
{
    return std::ranges::any_of(headings, [&](cell heading) { return is_natural_soil(map, c + heading); });
}

// Water stands on paving and bare earth. It seeps away among plants, and nothing that is laid out as a picture drowns.
bool holds_water(const map_generator& map, cell c)
{
    constexpr double low = 0.32, bare = 0.3, from_a_pool = -14;
    const cell way{cell_of(c.column, tiles_a_way), cell_of(c.row, tiles_a_way)};
    if (map.area == area_id::power_plant)  // ash drinks it, and wet_roads.cpp draws what stands on the roads
        return false;
    if (!map.grid_tile.inside(c) || map.is_water(c) || map.is_rail(way))
        return false;
    if (map.is_road(way))
        return !lies_on_a_verge(map, c);
    if (map.grid_parking.get(way) == paved)
        return lies_in_a_lane(map, c, way);
    const ground_shown& shown = ground_shown_on(map, c);
    if (lies_in_a_centrepiece(map, c) || shown.floor == floor_kind::rail_bed)
        return false;
    if (map.area == area_id::city)
        return shown.floor == floor_kind::concrete && map.is_walkable(c) && is_plain_paving(c);
    if (shown.floor == floor_kind::concrete)
        return map.area != area_id::industrial_area || !lies_on_a_yard_figure(map, c);
    if (is_under_carpet(map, c))
        return false;
    if (map.area == area_id::swamp)
        return shown.floor == floor_kind::dirt && depth_of_pool(c.middle()) < from_a_pool;
    const bool is_low = shown.floor == floor_kind::none && shown.height < low && shown.growth < bare;
    const bool is_plain = !has_glades() || (shown.openness > thicket_below && shown.openness < meadow_from());
    return shown.floor == floor_kind::dirt || (is_low && is_plain) || lies_on_a_track(map, c);
}

// How much of the ground around a place holds water. In the city, none goes over a kerb.
double room_for_water(const map_generator& map, point place)
{
    constexpr double apart = 30;
    const bool is_city = map.area == area_id::city;
    const auto is_street = [&](point there) { return map.layer_tileset_road->at(there) != 0; };
    double room = 0;
    for (const int down : {-1, 0, 1})
        for (const int across : {-1, 0, 1}) {
            const point there = place + point{across * (is_city ? 2.6 : 1.4), double(down)} * apart;
            room += (holds_water(map, cell_at(there)) && (!is_city || is_street(there) == is_street(place))) / 9.0;
        }
    return room;
}

// In car parks, rain stands in the middle of a lane as one long, clear sheet.
std::vector<dip> sheet_in_a_lane(point place, random_source& looks)
{
    constexpr double middle_of_lane = 8, apart = 22, reach = 15.5, steep = 0.9;  // px from the upper edge of a way's cells
    const double row = std::round((place.y - middle_of_lane) / way_size) * way_size + middle_of_lane;
    std::vector<dip> sheet;
    for (const int along : {-2, -1, 0, 1, 2})
        sheet.push_back({{place.x + along * apart, row + looks.real(-3, 3)}, reach - 2 * std::abs(along), steep});
    return sheet;
}

// Each box of the map has one large puddle at most, where there is most room. It has a bay or two, and small ones lie around it.
std::vector<dip> find_dips(const map_generator& map, cell box)
{
    constexpr int salt = 2203;
    constexpr double deep = 0.5, less_deep = 0.4, shallow = 0.36;
    // In the city, a clear sheet of water is left after the rain. It lies where neither rails nor beds would cut it off.
    const bool is_city = map_is(area_id::city);
    const double steepness = is_city ? 2.6 : 1, enough = is_city ? 0.99 : 0.5;
    const int tries = is_city ? 18 : 7;
    random_source looks = looks_of(box + cell{salt, 0});
    const point corner = cell{box.column * box_width, box.row * box_height}.corner();
    point middle;
    double most = 0;
    for (int i = 0; i < tries; ++i) {
        const point place =
            corner + point{looks.real(0.1, 0.9) * box_width * tile_size, looks.real(0.1, 0.9) * box_height * tile_size};
        if (const double room = room_for_water(map, place); room > most) {
            most = room;
            middle = place;
        }
    }
    if (most < enough)
        return {};
    const cell way = cell_at(middle, way_size);
    if (map.grid_parking.get(way) == paved)
        return sheet_in_a_lane(middle, looks);
    const double size = looks.real(16, 36) * most * std::sqrt(usual_flatness / flatness());
    std::vector<dip> dips{{middle, size, deep * steepness}};
    const int bays = int(looks.whole(1, 2)), small_ones = is_city ? 0 : int(looks.whole(1, 4));
    const auto add = [&](double reach, double away, double depth) {
        const double angle = looks.real(0, 2 * std::numbers::pi);
        dips.push_back({middle + point{flatness() * std::cos(angle), std::sin(angle)} * away, reach, depth});
    };
    for (int i = 0; i < bays; ++i) {
        const double reach = size * looks.real(0.45, 0.7), away = size * looks.real(0.6, 0.9);
        add(reach, away, less_deep * steepness);
    }
    for (int i = 0; i < small_ones; ++i) {
        const double reach = looks.real(9, 17), away = size * looks.real(1.5, 2.3);
        add(reach, away, shallow);
    }
    return dips;
}

// The depth of the land at a place, and how far down its dip that lies, both from 0 to 1.
struct lie_of_land {
    double depth = 0, down = 0.5;
};
lie_of_land land_at(const map_generator& map, point place)
{
    const int columns = map.grid_tile.columns() / box_width + 1, rows = map.grid_tile.rows() / box_height + 1;
    const cell own{cell_at(place).column / box_width, cell_at(place).row / box_height};
    const double ragged = 0.12 * meander(place * 3);
    lie_of_land land;
    each_cell(area_of(own).grown(1), [&](cell box) {
        if (!area_of({}, columns, rows).contains(box))
            return;
        for (const dip& one : known_dips->at(box, columns, rows, [&] { return find_dips(map, box); })) {
            const point away = place - one.middle;
            const double depth = waterline + one.depth * (1 - ragged - std::hypot(away.x / flatness(), away.y) / one.reach);
            if (depth > land.depth)
                land = {std::min(depth, 1.0), std::clamp(0.5 + 0.4 * away.y / one.reach, 0.0, 1.0)};
        }
    });
    return land;
}

std::vector<hollow> find_hollows(const map_generator& map, cell way)
{
    constexpr double dry_cell = 0.3, not_steep = 0.25;
    const cell first = way * tiles_a_way;
    std::array<std::array<lie_of_land, tiles_a_way + 1>, tiles_a_way + 1> lands;
    for (int row = 0; row <= tiles_a_way; ++row)
        for (int column = 0; column <= tiles_a_way; ++column) {
            const cell c = first + cell{column, row};
            lie_of_land& land = lands[row][column] = land_at(map, c.corner());
            if (land.depth > waterline - damp)
                for (const cell around : {cell{-1, -1}, cell{0, -1}, cell{-1, 0}, cell{0, 0}})
                    land.depth -= holds_water(map, c + around) ? 0 : dry_cell;
            land.depth = std::max(land.depth, not_steep);
        }
    std::vector<hollow> found;
    each_cell(area_of({}, tiles_a_way, tiles_a_way), [&](cell c) {
        const auto &above = lands[c.row], &below = lands[c.row + 1];
        const std::array corners{above[c.column], above[c.column + 1], below[c.column + 1], below[c.column]};
        if (std::ranges::max(corners, {}, &lie_of_land::depth).depth < waterline - damp)
            return;
        hollow& added = found.emplace_back(first + c);
        std::ranges::transform(corners, added.corners.begin(),
            [](const lie_of_land& land) { return rgb(int(land.depth * 255), int(land.down * 255), 0); });
    });
    return found;
}

}

const std::vector<hollow>& hollows_on(const map_generator& map, cell way)
{
    static const std::vector<hollow> none;
    const int columns = cell_of(map.grid_tile.columns(), tiles_a_way) + 1, rows = cell_of(map.grid_tile.rows(), tiles_a_way) + 1;
    if (!area_of({}, columns, rows).contains(way))
        return none;
    return known_hollows->at(way, columns, rows, [&] { return find_hollows(map, way); });
}
