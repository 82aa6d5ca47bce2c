#include "worldgen/ground/rain_water.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "engine/world/frame.h"
#include "environment/effects/particle_registry.h"
#include "environment/light/light.h"
#include "environment/light/scenery_light.h"
#include "environment/time/day_cycle.h"
#include "environment/time/time_played.h"
#include "environment/weather/wetness.h"
#include "world/families.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <functional>
#include <vector>

using namespace worldgen;

namespace {

// A piece of a row of cells with the depths of its corners, clockwise from the upper left. There are hundreds in view, so they
// are small.
struct hollow {
    std::int16_t column, row, width;
    std::array<std::uint8_t, 4> depths;
    std::uint8_t deepest;
};
room_state<kept_by_cell<std::vector<hollow>>> known_hollows;  // by cells of a way

// How deep ground has to be to show water, and how far around it is damp. The shader uses the same numbers.
double waterline(double wet) { return mix(0.95, 0.5, wet); }
constexpr double damp = 0.085;

double share_of_water_kept(const map_generator& map, cell c)
{
    constexpr double on_earth = 0.96, on_grass = 0.76;
    const cell way{cell_of(c.column, tiles_a_way), cell_of(c.row, tiles_a_way)};
    if (!map.grid_tile.inside(c.column, c.row) || map.is_water(c.column, c.row) || map.is_rail(way.column, way.row))
        return 0;
    if (map.is_road(way.column, way.row) || map.grid_parking.get(way.column, way.row) == paved)
        return map.area == area_id::power_plant ? 0 : 1;  // wet_roads.cpp draws what stands there
    const floor_kind shown = ground_shown_on(map, c).floor;
    if (shown == floor_kind::concrete)
        return 1;
    if (map.area == area_id::power_plant)  // ash drinks it
        return 0;
    return shown == floor_kind::dirt ? on_earth : on_grass;
}

// The land falls and rises in long waves, which are flat as seen from above.
double depth_of_land(point place)
{
    const double wide = meander({place.x * 0.8, place.y * 1.5}), narrow = meander({place.y * 2.9, place.x * 2.1});
    const double low = meander({place.x * 0.21, place.y * 0.3});
    return 0.38 + 0.38 * wide + 0.15 * narrow + 0.12 * low;
}

// Neighbours in a row become one piece where the ground between them is even.
std::vector<hollow> find_hollows(const map_generator& map, cell way)
{
    constexpr double even = 0.05;
    const cell first{way.column * tiles_a_way, way.row * tiles_a_way};
    std::array<std::array<double, tiles_a_way + 1>, tiles_a_way + 1> depths;
    for (int row = 0; row <= tiles_a_way; ++row)
        for (int column = 0; column <= tiles_a_way; ++column) {
            const cell c = first + cell{column, row};
            double kept = 0;
            for (const cell around : {cell{-1, -1}, cell{0, -1}, cell{-1, 0}, cell{0, 0}})
                kept += share_of_water_kept(map, c + around) / 4;
            depths[row][column] = kept > 0 ? std::clamp(kept * depth_of_land(c.corner()), 0.0, 1.0) : 0;
        }
    const auto is_even = [&](int row, int from, int to) {
        for (int column = from + 1; column < to; ++column)
            for (const auto& line : {depths[row], depths[row + 1]})
                if (std::abs(line[column] - mix(line[from], line[to], double(column - from) / (to - from))) > even)
                    return false;
        return true;
    };
    std::vector<hollow> found;
    for (int row = 0; row < tiles_a_way; ++row)
        for (int from = 0, to = 0; from < tiles_a_way; from = to) {
            to = from + 1;
            while (to < tiles_a_way && is_even(row, from, to + 1))
                ++to;
            const std::array corners{depths[row][from], depths[row][to], depths[row + 1][to], depths[row + 1][from]};
            if (std::ranges::max(corners) < waterline(1) - damp)
                continue;
            hollow& added = found.emplace_back();
            added.column = std::int16_t(first.column + from);
            added.row = std::int16_t(first.row + row);
            added.width = std::int16_t(to - from);
            std::ranges::transform(corners, added.depths.begin(), [](double depth) { return std::uint8_t(depth * 255); });
            added.deepest = std::ranges::max(added.depths);
        }
    std::ranges::sort(found, std::greater(), &hollow::deepest);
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
void show_sky(area_id area)
{
    constexpr colour day = rgb(112, 178, 208), dusk = rgb(176, 130, 170), night = rgb(56, 74, 116),
                     over_the_plant = rgb(126, 146, 172);
    const double darkness = darkness_at(time_get_hours_fraction());
    const colour lit = mix_colours(area == area_id::power_plant ? over_the_plant : day, dusk, 2 * darkness * (1 - darkness));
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
    show_sky(map.area);
    set_uniform("time", {double(frame_number() % 36000)});
    mirror_lights();
    const double driest = 255 * (waterline(wet) - damp);
    each_cell(ways_in(view), [&](cell way) {
        for (const hollow& low : hollows_on(map, way)) {
            if (low.deepest < driest)
                return;
            const point from = cell{low.column, low.row}.corner(), to = from + point{double(low.width * tile_size), tile_size};
            if (to.x < view.left || from.x > view.right || to.y < view.top || from.y > view.bottom)
                continue;
            const auto [a, b, c, d] = low.depths;  // a tint keeps its red in the lowest byte
            draw_quad(page.page, {from, {to.x, from.y}, to, {from.x, to.y}}, page.part, corner_colours{a, b, c, d}, 1);
        }
    });
}
