/*
 * Darkens the view inside a bunker and lets lamps break through. A light copies its look from a
 * table when it is created. The controller fills a surface as large as the view with darkness,
 * takes some away under each light, adds the tints and lays the result over the room. Elsewhere it
 * draws nothing, but the time played still advances with each step.
 */
#include "environment/light.h"

#include "core/log.h"
#include "engine/camera.h"
#include "engine/draw.h"
#include "environment/time_played.h"
#include "game/location.h"

#include <algorithm>

namespace {

constinit kind_ref light_kind{"light"};
constexpr double bunker_darkness = 0.7;

struct look { const char* kind; const char* sprite; colour tint; double scale, takes, adds; };
// A light whose name has no row gets the last one, so the general look must stay at the end.
constexpr look looks[] = {
    {"light_wall_lamp_light", "s_glow_256x256", rgb(255, 214, 150), 0.9, 0.9, 0.16},
    {"light_wall_lamp_bulb", "s_glow_wall_lamp", rgb(255, 226, 170), 0.6, 0.6, 0.35},
    {"light_torch", "s_glow_general", rgb(255, 190, 110), 1, 0.9, 0.2},
    {"light_general", "s_glow_general", rgb(255, 255, 255), 1, 0.5, 0},
};

}

void light::on_create()
{
    const auto found = std::ranges::find(looks, facts_of(kind()).name, &look::kind);
    const look& mine = found == std::end(looks) ? std::end(looks)[-1] : *found;
    light_sprite = mine.sprite;
    light_color = mine.tint;
    scale = mine.scale;
    alpha_togliere = mine.takes;
    alpha_mettere = mine.adds;
}

void light_controller::on_create()
{
    NOT_BUILT("day and night, and lights that flicker");
    time_played_load();
}

void light_controller::on_step() { time_played_advance(); }

void light_controller::on_draw()
{
    const double darkness = is_inside_bunker() ? bunker_darkness : 0;
    if (darkness == 0)
        return;
    const rectangle view = camera_view();
    surface_light_.ensure(static_cast<int>(view.width()), static_cast<int>(view.height()));
    {
        // The inner block ends the drawing to the surface before the surface itself is drawn.
        const target_scope target(surface_light_);
        const draw_scope scope;
        clear_target(black, darkness);
        drawing().blending = blending::subtract;
        // All lights take darkness away before one adds colour. In a single loop, a later light
        // would also take from the glow of an earlier one where they overlap. Positions are
        // relative to the corner of the view, where the surface begins.
        each_as<light>(light_kind, [&](const light& l) {
            draw_sprite(l.light_sprite, 0, l.x() - view.left, l.y() - view.top, l.scale, l.scale, l.light_direction, black,
                l.alpha_togliere);
        });
        drawing().blending = blending::normal;
        each_as<light>(light_kind, [&](const light& l) {
            draw_sprite(l.light_sprite, 0, l.x() - view.left, l.y() - view.top, l.scale, l.scale, l.light_direction,
                l.light_color, l.alpha_mettere);
        });
    }
    draw_surface(surface_light_, view.left, view.top);
}
