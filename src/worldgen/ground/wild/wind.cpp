/*
 * Trees lean in gusts because their pictures are cut into bands of rows, each drawn a pixel
 * further to the right than the one below. The wind's speed, read once when a crowns_in_wind is
 * made, sets the farthest lean, and the gust at a tree's foot scales it. What is turned or flipped
 * is drawn whole by draw_still.
 */
#include "worldgen/ground/wild/wind.h"

#include "core/clock.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/gusts.h"
#include "engine/world/scenery.h"
#include "environment/weather/emission.h"
#include "environment/weather/weather_runtime.h"
#include "foundation/settings.h"

#include <algorithm>
#include <cmath>

namespace {

// From 0 to 1.
double gust_at(point foot, double time)
{
    const auto [x, y] = foot;
    const double gust = std::clamp(GUST, 0.0, 1.0);
    // Smooths both ends of the gust: 0.25 becomes about 0.16, while 0, 0.5 and 1 stay.
    return gust * gust * (3 - 2 * gust);
}

// Draws the rows `top` to `bottom` of a picture, moved to the right.
void draw_rows(const scenery_piece& tree, int top, int bottom, int moved, double opacity)
{
    const sprite_facts& picture = sprite_info(tree.sprite);
    draw_sprite_part(tree.sprite, tree.frame, 0, top, picture.width, bottom - top,
        {tree.place.x - picture.origin.x * tree.x_scale + moved, tree.place.y + (top - picture.origin.y) * tree.y_scale},
        tree.x_scale, tree.y_scale, tree.tint, opacity);
}

}

land_wind wind_over_the_land()
{
    const weather_wind& weather = weather_get_wind_now();
    if (emission().state_emission_now >= emission_state_waves)
        return {3, 3, 0.8, weather.pattern};
    return {weather.speed, weather.offset, weather.incline, weather.pattern};
}

crowns_in_wind::crowns_in_wind() : time_(milliseconds())
{
    // Without this setting farthest_ stays 0, and draw then makes a single unmoved band. At speed
    // 3 it is about 3.8 px.
    if (settings_get(setting::dynamic_grass))
        farthest_ = 2.2 * std::sqrt(wind_over_the_land().speed);
}

void crowns_in_wind::draw(const scenery_piece& tree, double opacity) const
{
    constexpr int most = 2;
    if (tree.angle != 0 || tree.y_scale < 0)  // a mod has turned or flipped it
        return draw_still(tree, opacity);
    drawing().depth = tree.depth;
    const sprite_facts& picture = sprite_info(tree.sprite);
    const double lean = farthest_ > 0 ? farthest_ * gust_at(tree.place, time_) / full_height : 0;
    // Each part of the picture is moved by one pixel more than the one below it.
    for (int moved = 0, bottom = picture.height; bottom > 0; ++moved) {
        const bool is_highest = moved == most || lean <= 0;
        // With a lean of 0.025 and the foot at row 100, the bands begin at rows 60, 20 and 0. The
        // highest band takes all that is left, which ends the loop and keeps a lean of 0 out of
        // the division.
        const int top = is_highest ? 0 : int(std::clamp(std::ceil(picture.origin.y - (moved + 1) / lean), 0.0, double(bottom)));
        if (top < bottom)
            draw_rows(tree, top, bottom, moved, opacity);
        bottom = top;
    }
}

void draw_still(const scenery_piece& plant, double opacity)
{
    drawing().depth = plant.depth;
    draw_sprite(plant.sprite, plant.frame, plant.place, plant.x_scale, plant.y_scale, plant.angle, plant.tint, opacity);
}
