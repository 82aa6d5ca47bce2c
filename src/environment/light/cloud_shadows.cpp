#include "environment/light/cloud_shadows.h"

#include "core/geometry.h"
#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/frame.h"
#include "world/location.h"
#include "worldgen/raid_map.h"

#include <cmath>

namespace {

enum frame_of_clouds { gap, cloud };

constexpr double smallest = 3;

struct sky {
    double size;   // of its pixels, in those of the room
    double drift;  // in a frame

    void lay_over_view(frame_of_clouds what, blending how, colour tint, double alpha) const;
};

room_state<owned_surface> layer;

// The pixels of clouds are large. They are tinted on a surface with one pixel for each, since the whole view takes three times as
// long to draw with a tint as without.
void sky::lay_over_view(frame_of_clouds what, blending how, colour tint, double alpha) const
{
    static const sprite_id picture("s_clouds");
    const rectangle view = visible_area();
    const double x = std::fmod(double(frame_number()) * drift, sprite_info(picture).width * size);
    const double column = std::floor((view.left - x) / size), row = std::floor(view.top / size);
    const int columns = int(view.width() / smallest) + 2, rows = int(view.height() / smallest) + 2;
    if (surface_width(*layer) != columns || surface_height(*layer) != rows)
        layer->free();
    layer->ensure(columns, rows);
    {
        const target_scope target(*layer);
        clear_target(black, 0);
        draw_sprite_tiled(picture, what, {-column, -row}, 1, 1, tint, alpha);
    }
    const draw_scope scope;
    drawing().blending = how;
    draw_surface(*layer, {x + column * size, row * size}, size, size);
}

}

void draw_cloud_shadows(double sunshine, double darkness)
{
    // The city's paving and lawns are so bright that more light would outshine people. There the sun warms them instead, and the
    // shade is cool.
    struct noon {
        double light, shade;
        colour sun, cloud;
    };
    constexpr noon usual{0.38, 0.26, rgb(255, 226, 164), rgb(14, 20, 48)},
        in_the_city{0.31, 0.3, rgb(255, 190, 90), rgb(14, 26, 70)};
    constexpr sky clouds{.size = smallest, .drift = 0.05};
    constexpr double light_of_low_sun = 1.1;
    constexpr colour low_sun = rgb(255, 132, 48);
    const noon& now = map_is(area_id::city) ? in_the_city : usual;
    const double on_snow = 1 - 0.8 * snow_in_view();  // it is as bright as the sun can make it
    const double lowness = 4 * darkness * (1 - darkness);
    clouds.lay_over_view(gap, blending::brighten, mix_colours(now.sun, low_sun, lowness),
        sunshine * on_snow * mix(now.light, light_of_low_sun, lowness));
    clouds.lay_over_view(cloud, blending::normal, now.cloud, now.shade * sunshine);
}

void draw_breaks_in_clouds(double daylight)
{
    constexpr sky clouds{.size = 4, .drift = 0.08};
    constexpr double light = 0.4;
    clouds.lay_over_view(gap, blending::brighten, rgb(255, 214, 136), light * daylight * (1 - snow_in_view()));
}
