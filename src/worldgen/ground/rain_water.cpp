/*
 * Draws standing water over the hollows in view, through one shader that is told how wet the
 * ground is, what colour the sky has and where up to twelve lights shine. Lamps are gathered anew
 * at every draw, while crystals, signs and windows come from kept lists that are renewed when the
 * view covers other cells of ways. All uniforms are set before the first quad. Indoors, and where
 * no wetness is left, nothing is drawn.
 */
#include "worldgen/ground/rain_water.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "engine/world/frame.h"
#include "engine/world/tiles.h"
#include "environment/light/light.h"
#include "environment/light/scenery_light.h"
#include "environment/time/day_cycle.h"
#include "environment/time/time_played.h"
#include "environment/weather/wetness.h"
#include "world/families.h"
#include "worldgen/ground/rain_hollows.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <vector>

using namespace worldgen;

namespace {

// Crystals and houses stand still, so they are looked for only when the view comes to other ground.
struct shining_scenery {
    // Its right lies left of its left, so it equals no area under a real view, and the first call
    // fills the lists.
    cell_area ways{0, 0, -1, -1};
    std::vector<scenery_light> crystals, signs, windows;
};
room_state<shining_scenery> known_scenery;

// The search covers whole cells of ways rather than the view itself, so the lists stay right while
// the view moves within them. The reference leads to the kept lists, whose contents a later call
// may replace.
const shining_scenery& scenery_near(const rectangle& view)
{
    if (const cell_area ways = cells_under(view, way_size); ways != known_scenery->ways) {
        const cell first{ways.left * tiles_a_way, ways.top * tiles_a_way};
        // One past the last cell, since a corner is the upper left one: if the ways end at column
        // 5, the area ends where column 6 begins.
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
        // Further lights are dropped silently, so the order of the calls decides which ones are
        // kept.
        if (count_ == most)
            return;
        // At strength 1, a share of 255 stays 1, while 128 falls to about 0.25.
        const auto deepened = [&](int share) { return strength * share * share / (255.0 * 255.0); };  // as on all wet things
        const double numbers[] = {place.x, place.y, reach, deepened(red(tint)), deepened(green(tint)), deepened(blue(tint))};
        std::ranges::transform(numbers, numbers_.begin() + count_++ * numbers_a_light, [](double n) { return float(n); });
    }
    void show() const
    {
        // The whole array is handed over, with zeros behind the last light, so the shader needs
        // the count as well.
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
    // The city's squares lie open to the sky, between houses.
    constexpr double share_of_houses = 0.7;
    const bool is_city = map_is(area_id::city);
    const colour day = is_city ? rgb(208, 226, 230) : rgb(146, 168, 176);
    constexpr colour dusk = rgb(170, 138, 156), night = rgb(62, 74, 100);
    const double darkness = darkness_at(time_get_hours_fraction());
    // The share of dusk is 0 by full day and in full darkness, and highest, at 0.5, when darkness
    // is 0.5.
    const colour lit = mix_colours(day, dusk, 2 * darkness * (1 - darkness));
    const colour sky = mix_colours(lit, night, darkness);
    set_uniform("sky", {red(sky) / 255.0, green(sky) / 255.0, blue(sky) / 255.0});
    set_uniform("houses", {is_city ? share_of_houses * (1 - darkness) : 0});
}

// Lamps go in first, then crystals, signs and windows, so a crowded view loses scenery before it
// loses lamps.
void mirror_lights()
{
    constexpr double beside = 60;
    const rectangle view = visible_area();
    mirrored_lights lights;
    each_as<light>(family::light, [&](const light& lamp) {
        const sprite_facts& picture = sprite_info(lamp.light_sprite);
        const bool is_round = picture.origin.x > 0;  // a beam shines away from the ground before it
        // Half the drawn width, but at most 90: a picture 100 wide at scale 1.5 reaches 75.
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
    add_all(scenery.crystals, 60, rgb(200, 130, 255), 0.45);
    if (darkness_at(time_get_hours_fraction()) > 0.5) {
        add_all(scenery.signs, 110, rgb(120, 240, 220), 0.7);
        add_all(scenery.windows, 90, rgb(255, 210, 140), 0.7);
    }
    lights.show();
}

}

void draw_rain_water(const map_generator& map)
{
    // Snow takes the water's place: a wetness of 0.8 with a quarter of snow leaves 0.6.
    const double wet = wetness_of_ground() * (1 - snow_in_view());
    const rectangle view = visible_area();
    if (wet <= 0 || view_is_indoors())
        return;
    static const sprite_id any("s_1pixel");
    const page_place page = sprite_place(any, 0);
    // Setting a uniform names no shader, so this scope has to open before the first one, including
    // those set by the two helpers below.
    const shader_scope shader("shd_rain_water");
    set_uniform("wet", {wet});
    set_uniform("rings", {double(is_raining())});
    show_sky();
    // Wrapping keeps the number small enough for a float to hold it exactly. Once in 36000 frames
    // it jumps back to 0.
    set_uniform("time", {double(frame_number() % 36000)});
    mirror_lights();
    each_cell(cells_under(view, way_size), [&](cell way) {
        for (const hollow& low : hollows_on(map, way)) {
            const point from = low.place.corner(), to = from + point{tile_size, tile_size};
            // Cells of ways span several tiles and may stick out of the view, so hollows are
            // tested one by one.
            if (to.x < view.left || from.x > view.right || to.y < view.top || from.y > view.bottom)
                continue;
            draw_quad(page.page, {from, {to.x, from.y}, to, {from.x, to.y}}, page.part, low.corners, 1);
        }
    });
}
