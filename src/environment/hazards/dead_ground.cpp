/*
 * Turns the hazards of a room into dead land, keeps it, and draws it in two passes. draw_dead_soil
 * adds up a stamp over four kinds of hazard; when it changes, land_around_hazards builds the land
 * anew and the cached picture is repainted. Building collects pieces of soil first, then spreads
 * heat over them, and what stays hot enough becomes cracks and burst soil. draw_glowing_cracks
 * reads the land that was last built, so draw_dead_soil has to run before it.
 */
#include "environment/hazards/dead_ground.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/view_pictures.h"
#include "environment/hazards/anomaly_emitters.h"
#include "environment/hazards/burnt_land.h"
#include "environment/hazards/gas_hollows.h"
#include "environment/hazards/hazard_land.h"
#include "environment/hazards/hazard_ranks.h"
#include "world/room_time.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <utility>
#include <vector>

namespace {

constinit kind_ref anomaly_electric{"anomaly_electric"}, electric_field{"anomaly_electric_generator"};

constexpr colour sparks = rgb(90, 170, 255), flames = rgb(255, 138, 52), venom = rgb(70, 230, 110);

struct dead_ground {
    kind_id patches;
    bool is_burst;  // gas comes out of soft soil, which the hollows show
    sprite_id cracks;
    colour cold, hot, light;  // the cracks far from what leads and next to it, and what falls on the land there
    double coldest;           // heat at which there are still cracks
};
struct dead_grounds {
    // Fire has to stay last, because land_around_hazards passes the last entry to join_fires.
    std::array<dead_ground, 4> all{{
        {anomaly_electric, true, "s_charged_cracks", rgb(120, 120, 140), white, sparks, 0.08},
        {electric_field, true, "s_charged_cracks", rgb(120, 120, 140), white, sparks, 0.08},
        {anomaly_gas_kind, false, "s_charged_cracks", rgb(60, 100, 50), rgb(120, 255, 110), venom, 0.5},
        {anomaly_fire_kind, true, "s_scorched_cracks", rgb(120, 84, 96), white, flames, 0.72},
    }};
};
run_state<dead_grounds> grounds;

// The kind's settings are copied into each piece, so heating, filtering and drawing need no search
// for them.
struct glowing_land {
    point place;
    dead_ground ground;
    double heat = 0;  // 1 next to what leads
};
struct lit_land {
    point place;
    colour light;
};
struct piece_of_wood {
    point place;
    int look;
};
// Hazards stay where they are, so the land is kept while none is added or ends.
struct dead_land {
    burnt_land burnt;
    std::vector<glowing_land> glowing;  // what glows most comes last
    std::vector<piece_of_wood> wood;
    std::vector<lit_land> lit;  // around those that lead
};
room_state<dead_land> land;

// Land that is dead already needs no other piece.
void spoil(point place, dead_land& dead, const dead_ground& ground)
{
    // Places are moved onto the pattern before they are compared, so hazards close together share
    // one piece.
    const point piece = on_pattern_of_land(place);
    if (!hazard_land_has_room(piece))
        return;
    if (ground.is_burst && !contains(dead.burnt.soil, piece))
        dead.burnt.soil.push_back(piece);
    // One piece may glow once for each kind, as every kind has its own heat and colours.
    const auto same = [&](const glowing_land& other) { return other.place == piece && other.ground.patches == ground.patches; };
    if (std::ranges::none_of(dead.glowing, same))
        dead.glowing.push_back({piece, ground});
}

// Land has burst farther to one side or two, so that lone patches differ in size and outline.
void reach_out(point place, dead_land& dead, const dead_ground& ground)
{
    using arms = std::array<point, 2>;
    // An offset of zero means no arm, so two of these seven looks do not reach out at all.
    constexpr arms all[] = {{{{24, 12}, {48, 0}}}, {{{-24, -12}, {24, 12}}}, {{}}, {{{-24, 12}, {-36, 24}}}, {{{24, -12}, {}}},
        {{}}, {{{-12, 24}, {}}}};
    constexpr double a_look = 20;  // px after which the sides change
    // The look depends on the place alone and survives a rebuild. For (100, 60) the number is 5 *
    // 5 + 3 * 3 = 34, and 34 % 7 is 6: one arm, to (88, 84).
    const int number = int(place.x / a_look) * 5 + int(place.y / a_look) * 3;
    for (const point& arm : all[std::size_t(number) % std::size(all)])
        if (!(arm == point{}) && is_dry_hazard_land(place + arm))
            spoil(place + arm, dead, ground);
}

// A burnt strip joins each fire with the nearest one below it.
void join_fires(const std::vector<point>& fires, dead_land& dead, const dead_ground& ground)
{
    constexpr double shortest = 34, longest = 150, stride = 22;
    for (const point from : fires) {
        point to;
        // Starting at the longest length also marks failure: if no fire is found, length stays 150
        // and the test below rejects it.
        double length = longest;
        for (const point other : fires)
            if (other.y > from.y && distance(from, other) < length) {
                to = other;
                length = distance(from, other);
            }
        if (length >= shortest && length < longest)
            for (double along = stride; along < length - stride / 2; along += stride)
                if (const point between = from + (to - from) * (along / length); is_dry_hazard_land(between))
                    spoil(between, dead, ground);
    }
}

// Ash and charred wood lie beside a few fires, never on one.
void leave_wood(point fire, const std::vector<point>& fires, dead_land& dead)
{
    constexpr double apart = 72, free = 20;
    constexpr point sides[] = {{-30, 8}, {32, 12}, {4, 26}, {32, -10}, {-28, -14}};
    const int number = int(fire.x) * 3 + int(fire.y) * 5;
    const point place = fire + sides[std::size_t(number) % std::size(sides)];
    const auto is_close = [&](const piece_of_wood& other) { return distance(other.place, place) < apart; };
    const auto burns_here = [&](point other) { return distance(other, place) < free; };
    // Wood has to be dry, 72 px from other wood and 20 px from every fire, not just from its own.
    // The count so far becomes its look, so successive pieces take successive frames.
    if (is_dry_hazard_land(place) && std::ranges::none_of(dead.wood, is_close) && std::ranges::none_of(fires, burns_here))
        dead.wood.push_back({place, int(dead.wood.size())});
}

// Land is hot around what leads, and cools down towards the edge of a field.
void heat_up(point hazard, hazard_rank rank, const dead_ground& ground, dead_land& dead)
{
    struct warmth {
        double heat, reach;
    };
    // The rank is the index, so this table must follow the order of hazard_rank.
    constexpr warmth by_rank[] = {{0.2, 24}, {0.2, 24}, {0.7, 56}, {1.2, 120}};
    const auto [heat, reach] = by_rank[std::size_t(rank)];
    for (glowing_land& piece : dead.glowing)
        if (piece.ground.patches == ground.patches)
            piece.heat = std::max(piece.heat, heat * (1 - distance(piece.place, hazard) / reach));
}

dead_land land_around_hazards()
{
    dead_land dead;
    std::vector<point> fires;
    for (const dead_ground& ground : grounds->all)
        for (const instance& patch : each(ground.patches, who::asleep_too)) {
            // Hazards with a limited life leave no mark, and the stamp ignores them as well. Both
            // must agree, or the land would be out of date.
            if (!hazard_lasts(patch))
                continue;
            const point place = middle_of_hazard(patch);
            const bool burns = ground.patches == anomaly_fire_kind;
            const hazard_rank rank = rank_of_hazard(patch);
            spoil(place, dead, ground);
            if (ground.is_burst)
                reach_out(place, dead, ground);
            if (burns)
                fires.push_back(place);
            if (rank == hazard_rank::leading)
                dead.lit.push_back({place, ground.light});
        }
    join_fires(fires, dead, grounds->all.back());
    for (const point fire : fires)
        leave_wood(fire, fires, dead);
    // This needs a second pass, since a hazard also warms pieces that others of its kind, or the
    // strips between fires, have added.
    for (const dead_ground& ground : grounds->all)
        for (const instance& patch : each(ground.patches, who::asleep_too))
            if (hazard_lasts(patch))
                heat_up(middle_of_hazard(patch), rank_of_hazard(patch), ground, dead);
    // Cold pieces lose their cracks but stay in burnt.soil as ash. In the last rank, fire gives
    // 1.2 * (1 - d / 120), which stays at 0.72 or more up to 48 px away.
    std::erase_if(dead.glowing, [](const glowing_land& piece) { return piece.heat < piece.ground.coldest; });
    std::ranges::stable_sort(dead.glowing, {}, &glowing_land::heat);
    std::vector<point> burst;
    // Burst soil is taken after the filter, so it lies just where cracks still glow.
    for (const glowing_land& piece : dead.glowing)
        if (piece.ground.is_burst)
            burst.push_back(piece.place);
    dead.burnt = burnt_land_on(std::move(dead.burnt.soil), std::move(burst));
    return dead;
}

void paint_dead_soil()
{
    static const sprite_id wood("s_burnt_wood");
    draw_gas_hollows();
    // Wood comes after the burnt land, which would otherwise cover it.
    paint_burnt_land(land->burnt);
    const rectangle around = around_view(wood, 0);
    for (const auto& [place, look] : land->wood)
        if (around.contains(place))
            draw_sprite(wood, look % std::max(1, sprite_info(wood).frames), place);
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
    const rectangle around = visible_area().grown(farthest);
    std::uint64_t stamp = 0;
    bool is_near = false;
    const auto look_for = [&](kind_id kind) {
        // Each kind adds to one sum, so a change in any of the four rebuilds the whole land.
        stamp += stamp_of_lasting_hazards(kind);
        for (const instance& patch : each(kind, who::asleep_too))
            is_near = is_near || around.contains(patch.position());
    };
    for (const dead_ground& ground : grounds->all)
        look_for(ground.patches);
    // The new stamp is stored in the same step as the comparison. A room without lasting hazards
    // adds up to 0, the initial value, and builds nothing.
    if (std::exchange(painted->stamp, stamp) != stamp) {
        *land = land_around_hazards();
        painted->picture.repaint();
    }
    // The picture is skipped when no hazard is within 200 px of the view.
    if (is_near)
        painted->picture.draw();
}

void draw_glowing_cracks()
{
    constexpr double milliseconds_a_flicker = 260;
    static const sprite_id cracks("s_scorched_cracks"), light("s_blaze_light");
    const double now = unpaused_milliseconds() / milliseconds_a_flicker;
    const rectangle around = around_view(cracks, 0), shone_on = around_view(light, 0);
    for (const auto& [place, ground, heat] : land->glowing)
        if (around.contains(place))
            draw_sprite(ground.cracks, frame_of_land(place), place, 1, 1, 0,
                mix_colours(ground.cold, ground.hot, std::clamp((heat - ground.coldest) / (1 - ground.coldest), 0.0, 1.0)),
                0.9 + 0.1 * std::sin(now + place.x));
    const draw_scope scope;
    // Light brightens what is already there, so it has to follow the cracks.
    drawing().blending = blending::brighten;
    for (const auto& [place, tint] : land->lit)
        if (shone_on.contains(place))
            draw_sprite(light, 0, place, 1, 1, 0, tint);
}
