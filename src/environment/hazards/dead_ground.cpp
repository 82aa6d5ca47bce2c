#include "environment/hazards/dead_ground.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/view_pictures.h"
#include "environment/hazards/anomaly_emitters.h"
#include "environment/hazards/gas_hollows.h"
#include "environment/hazards/hazard_land.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <utility>
#include <vector>

namespace {

constinit kind_ref anomaly_electric{"anomaly_electric"}, electric_field{"anomaly_electric_generator"};

struct dead_ground {
    kind_id patches;
    sprite_id soil, cracks;
    colour light;
    double strength;
};

constexpr colour flames = rgb(255, 120, 40), sparks = rgb(70, 150, 255);

struct dead_grounds {
    std::array<dead_ground, 3> all{{
        {anomaly_electric, "s_scorched_soil", "s_charged_cracks", sparks, 0.4},
        {electric_field, "s_scorched_soil", "s_charged_cracks", sparks, 0.6},
        {anomaly_fire_kind, "s_scorched_soil", "s_scorched_cracks", flames, 0.28},
    }};
};
run_state<dead_grounds> grounds;

// Land is laid in steps, so that its plates fit those of its neighbours. They repeat after `steps`.
constexpr int step = 12, steps = 4;
point on_the_pattern(point place)
{
    const int column = std::max(0, cell_of(place.x + step / 2.0, step)), row = std::max(0, cell_of(place.y + step / 2.0, step));
    return {double(column * step), double(row * step)};
}
double frame_at(point place) { return double(int(place.y) / step % steps * steps + int(place.x) / step % steps); }

// Calls `draw(frame, place, patch)` for each lasting patch whose land is in view.
template <typename Draw> void each_piece_of_land(const dead_ground& ground, Draw draw)
{
    constexpr double farthest_arm = 54;
    const rectangle around = around_view(ground.soil, farthest_arm);
    for (instance& patch : each(ground.patches, who::asleep_too)) {
        const point place = on_the_pattern(middle_of_hazard(patch));
        if (around.contains(place) && hazard_lasts(patch) && hazard_land_has_room(place))
            draw(frame_at(place), place, patch);
    }
}

// Land has burst farther to one side or two, so that lone patches differ in size and outline. Calls `draw(frame, place)`.
template <typename Draw> void each_arm(point place, Draw draw)
{
    using arms = std::array<point, 2>;
    constexpr arms all[] = {{{{24, 12}, {48, 0}}}, {{{-24, -12}, {24, 12}}}, {{}}, {{{-24, 12}, {-36, 24}}}, {{{24, -12}, {}}},
        {{}}, {{{-12, 24}, {}}}};
    const int number = int(place.x / step) * 5 + int(place.y / step) * 3;
    for (const point& arm : all[std::size_t(number) % std::size(all)])
        if (const point end = on_the_pattern(place + arm); !(arm.x == 0 && arm.y == 0) && hazard_land_has_room(end))
            draw(frame_at(end), end);
}

// A burnt strip joins each fire with the nearest one below it.
constexpr double shortest_strip = 34, longest_strip = 150;
struct strip {
    point from, to;
};
room_state<std::vector<strip>> burnt_strips;

std::vector<strip> strips_between_fires()
{
    std::vector<point> fires;
    for (const instance& fire : each(anomaly_fire_kind, who::asleep_too))
        if (hazard_lasts(fire))
            fires.push_back(middle_of_hazard(fire));
    std::vector<strip> strips;
    for (const point from : fires) {
        point to;
        double length = longest_strip;
        for (const point other : fires)
            if (other.y > from.y && distance(from, other) < length) {
                to = other;
                length = distance(from, other);
            }
        if (length >= shortest_strip && length < longest_strip && hazard_land_has_room(on_the_pattern(from)))
            strips.push_back({from, to});
    }
    return strips;
}

// Ash and charred wood lie beside a fire, never on it. Neighbours show different pieces on different sides.
void draw_burnt_wood(point fire)
{
    static const sprite_id wood("s_burnt_wood");
    constexpr point sides[] = {{-24, 8}, {22, 12}, {4, 20}, {26, -8}, {-20, -12}};
    const int number = int(fire.x / step) * 3 + int(fire.y / step) * 5;
    if (const point place = fire + sides[std::size_t(number) % std::size(sides)]; hazard_land_has_room(place))
        draw_sprite(wood, double(number % std::max(1, sprite_info(wood).frames)), place.x, place.y);
}

void draw_burnt_strips()
{
    constexpr double stride = 22;
    static const sprite_id charred("s_charred_ground");
    const rectangle around = around_view(charred, longest_strip);
    for (const auto& [from, to] : *burnt_strips) {
        if (!around.contains(from))
            continue;
        const double length = distance(from, to);
        for (double along = stride; along < length - stride / 2; along += stride)
            if (const point place = on_the_pattern(from + (to - from) * (along / length)); hazard_land_has_room(place))
                draw_sprite(charred, std::fmod(frame_at(place), sprite_info(charred).frames), place.x, place.y);
    }
}

void paint_dead_soil()
{
    draw_gas_hollows();
    for (const dead_ground& ground : grounds->all) {
        const auto draw_soil = [&](double frame, point place) { draw_sprite(ground.soil, frame, place.x, place.y); };
        if (ground.patches == anomaly_fire_kind)
            draw_burnt_strips();
        each_piece_of_land(ground, [&](double frame, point place, const instance&) {
            each_arm(place, draw_soil);
            draw_soil(frame, place);
        });
        if (ground.patches == anomaly_fire_kind)
            each_piece_of_land(ground, [](double, point place, const instance&) { draw_burnt_wood(place); });
    }
}

// Many pieces lie on top of each other, so they are painted once, and again when a hazard is added or ends.
struct painted_soil {
    view_picture picture{0, paint_dead_soil};
    std::uint64_t stamp = 0;
};
room_state<painted_soil> painted;

}

void draw_dead_soil()
{
    constexpr double farthest = 200;  // from a hazard
    const auto [left, top, right, bottom] = visible_area();
    const rectangle around{left - farthest, top - farthest, right + farthest, bottom + farthest};
    std::uint64_t stamp = 0;
    bool is_near = false;
    const auto look_for = [&](kind_id kind) {
        stamp += stamp_of_lasting_hazards(kind);
        for (const instance& patch : each(kind, who::asleep_too))
            is_near = is_near || around.contains(patch.position());
    };
    look_for(anomaly_gas_kind);
    for (const dead_ground& ground : grounds->all)
        look_for(ground.patches);
    if (std::exchange(painted->stamp, stamp) != stamp) {
        *burnt_strips = strips_between_fires();
        painted->picture.repaint();
    }
    if (is_near)
        painted->picture.draw();
}

void draw_glowing_cracks()
{
    constexpr double frames_a_flicker = 12;
    const sprite_id glow("s_glow_128x128_2");
    const shared_light light;
    draw_gas_in_cracks(light);
    for (const dead_ground& ground : grounds->all)
        each_piece_of_land(ground, [&](double frame, point place, const instance& patch) {
            const double flicker = 0.8 + 0.2 * std::sin(2 * std::numbers::pi * patch.frame / frames_a_flicker + place.x);
            draw_sprite(ground.cracks, frame, place.x, place.y, 1, 1, 0, white, flicker);
            each_arm(place, [&](double other, point arm) {
                draw_sprite(ground.cracks, other, arm.x, arm.y, 1, 1, 0, white, 0.45 * flicker);
            });
            const draw_scope scope;
            drawing().blending = blending::brighten;
            draw_sprite(glow, 0, patch.x(), patch.y(), 0.6, 0.42, 0, ground.light,
                ground.strength * flicker * light.share_of(patch.position()));
        });
}
