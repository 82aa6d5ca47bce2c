#include "worldgen/ground/rain_water.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "engine/world/frame.h"
#include "engine/world/tiles.h"
#include "environment/effects/particle_registry.h"
#include "environment/light/light.h"
#include "environment/light/scenery_light.h"
#include "environment/time/day_cycle.h"
#include "environment/time/time_played.h"
#include "environment/weather/wetness.h"
#include "world/families.h"
#include "worldgen/ground/centrepieces.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/wild/cart_tracks.h"
#include "worldgen/ground/wild/wood_carpets.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <vector>

using namespace worldgen;

namespace {

// A cell in which water may stand, and its corners as the shader reads them. Ground of the depth `waterline` is the shore after
// long rain, and ground a little higher is damp. The shader uses the same numbers.
struct hollow {
    cell place;
    corner_colours corners;
};
room_state<kept_by_cell<std::vector<hollow>>> known_hollows;  // by cells of a way
constexpr double waterline = 0.5, damp = 0.12;

// A round dip in the ground. Its shore lies `reach` px from the middle, and flat ones dry first.
struct dip {
    point middle;
    double reach, depth;
};
room_state<kept_by_cell<std::vector<dip>>> known_dips;  // by box
constexpr int box_width = 19, box_height = 12;          // cells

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
                known_tracks->set(trodden.column, trodden.row, true);
            }
    }
    return known_tracks->get(c.column, c.row);
}

// The bays of car parks, among which there are beds, lie a little higher than the lanes between them.
bool lies_in_a_lane(const map_generator& map, cell c, cell way)
{
    constexpr int bays_from = 2, bays_to = 4;
    const bool runs_down = (map.layer_tileset_parking->get(way.column, way.row) & tile_index_mask) == 2;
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
    if (!map.grid_tile.inside(c.column, c.row) || map.is_water(c.column, c.row) || map.is_rail(way.column, way.row))
        return false;
    if (map.is_road(way.column, way.row))
        return !lies_on_a_verge(map, c);
    if (map.grid_parking.get(way.column, way.row) == paved)
        return lies_in_a_lane(map, c, way);
    const ground_shown& shown = ground_shown_on(map, c);
    if (lies_in_a_centrepiece(map, c) || shown.floor == floor_kind::rail_bed)
        return false;
    if (shown.floor == floor_kind::concrete)
        return true;
    if (map.area == area_id::city || is_under_carpet(map, c))
        return false;
    if (map.area == area_id::swamp)
        return shown.floor == floor_kind::dirt && depth_of_pool(c.middle()) < from_a_pool;
    const bool is_low = shown.floor == floor_kind::none && shown.height < low && shown.growth < bare;
    const bool is_plain = !has_glades() || (shown.openness > thicket_below && shown.openness < glade_from);
    return shown.floor == floor_kind::dirt || (is_low && is_plain) || lies_on_a_track(map, c);
}

// How much of the ground around a place holds water.
double room_for_water(const map_generator& map, point place)
{
    constexpr double apart = 30;
    double room = 0;
    for (const int down : {-1, 0, 1})
        for (const int across : {-1, 0, 1})
            room += holds_water(map, cell_at(place + point{across * 1.4, double(down)} * apart)) / 9.0;
    return room;
}

// Each box of the map has one large puddle at most, where there is most room. It has a bay or two, and small ones lie around it.
std::vector<dip> find_dips(const map_generator& map, cell box)
{
    constexpr int tries = 7, salt = 2203;
    constexpr double enough = 0.5;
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
    const double size = looks.real(16, 36) * most;
    std::vector<dip> dips{{middle, size, 0.5}};
    const int bays = int(looks.whole(1, 2)), small_ones = int(looks.whole(1, 4));
    const auto add = [&](double away, double reach, double depth) {
        const double angle = looks.real(0, 2 * std::numbers::pi);
        dips.push_back({middle + point{1.7 * std::cos(angle), std::sin(angle)} * away, reach, depth});
    };
    for (int i = 0; i < bays; ++i)
        add(size * looks.real(0.6, 0.9), size * looks.real(0.45, 0.7), 0.4);
    for (int i = 0; i < small_ones; ++i)
        add(size * looks.real(1.5, 2.3), looks.real(9, 17), 0.36);
    return dips;
}

// The depth of the land at a place, and how far down its dip that lies, both from 0 to 1. Dips are wider than high, as seen from
// above.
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
            const double depth = waterline + one.depth * (1 - ragged - std::hypot(away.x / 1.7, away.y) / one.reach);
            if (depth > land.depth)
                land = {std::min(depth, 1.0), std::clamp(0.5 + 0.4 * away.y / one.reach, 0.0, 1.0)};
        }
    });
    return land;
}

std::vector<hollow> find_hollows(const map_generator& map, cell way)
{
    constexpr double dry_cell = 0.3, not_steep = 0.25;
    const cell first{way.column * tiles_a_way, way.row * tiles_a_way};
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

const std::vector<hollow>& hollows_on(const map_generator& map, cell way)
{
    static const std::vector<hollow> none;
    const int columns = cell_of(map.grid_tile.columns(), tiles_a_way) + 1, rows = cell_of(map.grid_tile.rows(), tiles_a_way) + 1;
    if (!area_of({}, columns, rows).contains(way))
        return none;
    return known_hollows->at(way, columns, rows, [&] { return find_hollows(map, way); });
}

cell_area ways_in(const rectangle& view)
{
    const cell first = cell_at({view.left, view.top}, way_size), last = cell_at({view.right, view.bottom}, way_size);
    return {first.column, first.row, last.column, last.row};
}

// Crystals and houses stand still, so they are looked for only when the view comes to other ground.
struct shining_scenery {
    cell_area ways{0, 0, -1, -1};
    std::vector<scenery_light> crystals, signs, windows;
};
room_state<shining_scenery> known_scenery;

const shining_scenery& scenery_near(const rectangle& view)
{
    if (const cell_area ways = ways_in(view); ways != known_scenery->ways) {
        const cell first{ways.left * tiles_a_way, ways.top * tiles_a_way};
        const cell last{(ways.right + 1) * tiles_a_way, (ways.bottom + 1) * tiles_a_way};
        const rectangle around{first.corner().x, first.corner().y, last.corner().x, last.corner().y};
        *known_scenery = {ways, crystals_around(around), house_lights_around(around, &sprite_facts::signs),
            house_lights_around(around, &sprite_facts::windows)};
    }
    return *known_scenery;
}

// Each light is six numbers of the shader: its place, reach and colour.
class mirrored_lights {
public:
    void add(point place, double reach, colour tint, double strength)
    {
        if (count_ == most)
            return;
        const auto deepened = [&](int share) { return strength * share * share / (255.0 * 255.0); };  // as on all wet things
        const double numbers[] = {place.x, place.y, reach, deepened(red(tint)), deepened(green(tint)), deepened(blue(tint))};
        std::ranges::transform(numbers, numbers_.begin() + count_++ * numbers_a_light, [](double n) { return float(n); });
    }
    void show() const
    {
        set_uniform("lights", numbers_);
        set_uniform("light_count", {double(count_)});
    }

private:
    static constexpr int most = 12, numbers_a_light = 6;
    std::array<float, most * numbers_a_light> numbers_{};
    int count_ = 0;
};

// Clouds glow a little at dusk. At night water is black, and only lamps show in it.
void show_sky()
{
    constexpr colour day = rgb(146, 168, 176), dusk = rgb(170, 138, 156), night = rgb(62, 74, 100);
    const double darkness = darkness_at(time_get_hours_fraction());
    const colour lit = mix_colours(day, dusk, 2 * darkness * (1 - darkness));
    const colour sky = mix_colours(lit, night, darkness);
    set_uniform("sky", {red(sky) / 255.0, green(sky) / 255.0, blue(sky) / 255.0});
}

void mirror_lights()
{
    constexpr double beside = 60;
    const rectangle view = visible_area();
    mirrored_lights lights;
    each_as<light>(family::light, [&](const light& lamp) {
        const sprite_facts& picture = sprite_info(lamp.light_sprite);
        const bool is_round = picture.origin.x > 0;  // a beam shines away from the ground before it
        const double reach = std::min(90.0, picture.width * lamp.scale / 2);
        if (is_round && lamp.alpha_mettere > 0 && lamp.light_color != black && reach > 0
            && square_around(lamp.position(), beside).overlaps(view))
            lights.add(lamp.position(), reach, lamp.light_color, std::min(1.0, 2 * lamp.alpha_mettere));
    });
    const auto add_all = [&](const std::vector<scenery_light>& shining, double reach, colour tint, double strength) {
        for (const scenery_light& lit : shining)
            if (square_around(lit.place, beside).overlaps(view))
                lights.add(lit.place, reach, tint, strength);
    };
    const shining_scenery& scenery = scenery_near(view);
    add_all(scenery.crystals, 60, rgb(200, 130, 255), 1);
    if (darkness_at(time_get_hours_fraction()) > 0.5) {
        add_all(scenery.signs, 110, rgb(120, 240, 220), 0.7);
        add_all(scenery.windows, 90, rgb(255, 210, 140), 0.7);
    }
    lights.show();
}

}

void draw_rain_water(const map_generator& map)
{
    const double wet = wetness_of_ground() * (1 - snow_in_view());
    const rectangle view = visible_area();
    if (wet <= 0 || is_indoors({view.left, view.top}))
        return;
    static const sprite_id any("s_1pixel");
    const page_place page = sprite_place(any, 0);
    const shader_scope shader("shd_rain_water");
    set_uniform("wet", {wet});
    set_uniform("rings", {double(is_raining())});
    show_sky();
    set_uniform("time", {double(frame_number() % 36000)});
    mirror_lights();
    each_cell(ways_in(view), [&](cell way) {
        for (const hollow& low : hollows_on(map, way)) {
            const point from = low.place.corner(), to = from + point{tile_size, tile_size};
            if (to.x < view.left || from.x > view.right || to.y < view.top || from.y > view.bottom)
                continue;
            draw_quad(page.page, {from, {to.x, from.y}, to, {from.x, to.y}}, page.part, low.corners, 1);
        }
    });
}
