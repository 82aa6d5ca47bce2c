#include "environment/light/cloud_shadows.h"

#include "core/geometry.h"
#include "engine/graphics/draw.h"
#include "engine/world/frame.h"
#include "world/location.h"
#include "worldgen/raid_map.h"

#include <cmath>

namespace {

enum frame_of_clouds { gap, cloud };

}

void draw_cloud_shadows(double sunshine, double darkness)
{
    constexpr double size = 3, drift = 0.05;  // pixels a frame
    constexpr double light_of_low_sun = 1.8, shade = 0.26;
    const double light = map_is(area_id::city) ? 0.14 : 0.38;  // its paving and lawns are bright enough to outshine people
    constexpr colour high_sun = rgb(255, 226, 164), low_sun = rgb(255, 132, 48);
    static const sprite_id picture("s_clouds");
    const double x = std::fmod(double(frame_number()) * drift, sprite_info(picture).width * size);
    const double on_snow = 1 - 0.8 * snow_in_view();  // it is as bright as the sun can make it
    const double lowness = 4 * darkness * (1 - darkness);
    const draw_scope scope;
    drawing().blending = blending::brighten;
    draw_sprite_tiled(picture, gap, x, 0, size, size, mix_colours(high_sun, low_sun, lowness),
        sunshine * on_snow * mix(light, light_of_low_sun, lowness), visible_area());
    drawing().blending = blending::normal;
    draw_sprite_tiled(picture, cloud, x, 0, size, size, rgb(14, 20, 48), shade * sunshine, visible_area());
}

void draw_breaks_in_clouds(double daylight)
{
    constexpr double size = 4, light = 0.4;
    constexpr double drift = 0.08;  // pixels a frame
    static const sprite_id picture("s_clouds");
    const double x = std::fmod(double(frame_number()) * drift, sprite_info(picture).width * size);
    const draw_scope scope;
    drawing().blending = blending::brighten;
    draw_sprite_tiled(
        picture, gap, x, 0, size, size, rgb(255, 214, 136), light * daylight * (1 - snow_in_view()), visible_area());
}
