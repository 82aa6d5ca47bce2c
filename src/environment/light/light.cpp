#include "environment/light/light.h"

#include "core/log.h"
#include "engine/graphics/draw.h"
#include "engine/world/camera.h"
#include "environment/time/time_played.h"
#include "world/families.h"
#include "world/location.h"

#include <algorithm>

namespace {

constexpr double bunker_darkness = 0.7;
constexpr colour bunker_shade = rgb(9, 13, 24);  // what is dark down there is a little blue

struct look {
    const char* kind;
    const char* sprite;
    colour tint;
    double scale, takes, adds;
};
constexpr colour tungsten = rgb(255, 214, 150), flame = rgb(255, 176, 84);
// clang-format off
constexpr look looks[] = {
    {"light_wall_lamp_light", "s_glow_256x256", tungsten, 0.9, 0.62, 0.3},
    {"light_wall_lamp_bulb", "s_glow_wall_lamp", tungsten, 0.75, 0.4, 0.6},
    {"light_torch", "s_glow_general", flame, 1, 0.75, 0.8},
    {"light_general", "s_glow_general", white, 1, 0.35, 0},
};
// clang-format on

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

void light_general::on_end_step()
{
    if (const instance* followed = follow_id.living())
        set_position(followed->position());
    else
        destroy(id());
}

void light_controller::on_create() { NOT_BUILT("day and night, and lights that flicker"); }

void light_controller::on_step() { time_played_advance(); }

void light_controller::on_draw() const
{
    const double darkness = is_inside_bunker() ? bunker_darkness : 0;
    if (darkness == 0)
        return;
    const rectangle view = camera_view();
    const auto compose = [&](owned_surface& surface, colour ground, double alpha, blending how, auto tint, auto strength) {
        surface.ensure(static_cast<int>(view.width()), static_cast<int>(view.height()));
        const target_scope target(surface);
        const draw_scope scope;
        clear_target(ground, alpha);
        drawing().blending = how;
        each_as<light>(family::light, [&](const light& l) {
            draw_sprite(l.light_sprite, 0, l.x() - view.left, l.y() - view.top, l.scale, l.scale, l.light_direction, tint(l),
                l.*strength);
        });
    };
    compose(
        surface_light_, bunker_shade, darkness, blending::subtract, [](const light&) { return black; }, &light::alpha_togliere);
    // Colour falls on things, not into the air: a dark wall stays dark.
    compose(
        surface_colour_, black, 1, blending::additive, [](const light& l) { return l.light_color; }, &light::alpha_mettere);
    draw_surface(surface_light_, view.left, view.top);
    const draw_scope scope;
    drawing().blending = blending::brighten;
    draw_surface(surface_colour_, view.left, view.top);
}
