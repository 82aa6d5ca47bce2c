#include "worldgen/ground/wild/wind.h"

#include "core/clock.h"
#include "environment/weather/emission.h"
#include "environment/weather/weather_runtime.h"
#include "foundation/settings.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double full_height = 80;

// From 0 to 1. The same gusts as in `grass_vertex` (engine/graphics/shader_programs.cpp).
double gust_at(point foot, double time)
{
    const double front = std::sin(foot.x * 0.02 + 1.5 * std::sin(foot.y * 0.015 + time * 0.0002) - time * 0.0025);
    const double lull = std::sin(foot.x * 0.007 - foot.y * 0.019 - time * 0.0009);
    const double gust = std::clamp(0.8 * front + 0.5 * lull, 0.0, 1.0);
    return gust * gust * (3 - 2 * gust);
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
    if (settings_get(setting::dynamic_grass))
        farthest_ = 2.2 * std::sqrt(wind_over_the_land().speed);
}

void crowns_in_wind::draw(sprite_id tree, double frame, point foot, double x_scale, double y_scale, colour tint) const
{
    constexpr int most = 2;
    const sprite_facts& picture = sprite_info(tree);
    const double lean = farthest_ > 0 ? farthest_ * gust_at(foot, time_) / full_height : 0;
    const double left = foot.x - picture.origin.x * x_scale;
    // Each part of the picture is moved by one pixel more than the one below it.
    for (int moved = 0, bottom = picture.height; bottom > 0; ++moved) {
        const bool is_highest = moved == most || lean <= 0;
        const int top = is_highest ? 0 : int(std::clamp(std::ceil(picture.origin.y - (moved + 1) / lean), 0.0, double(bottom)));
        draw_sprite_part(tree, frame, 0, top, picture.width, bottom - top, left + moved,
            foot.y - (picture.origin.y - top) * y_scale, x_scale, y_scale, tint);
        bottom = top;
    }
}
