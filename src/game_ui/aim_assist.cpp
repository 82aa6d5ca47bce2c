// The aim assist, with which the aim cursor helps a player with a gamepad to hit. While he aims down the sights, it pulls the
// aim point towards an enemy. Otherwise it corrects the direction and the reach that the right stick gives to the aim.

#include "engine/graphics/draw.h"
#include "engine/space/collision.h"
#include "engine/system/window.h"
#include "foundation/settings.h"
#include "game_ui/aim_cursor.h"
#include "npc/actors/npc.h"
#include "player/input/gamepad.h"
#include "player/input/gamepad_aiming.h"
#include "player/player.h"
#include "world/families.h"
#include "world/location.h"

namespace {

// Length of the line along which the retraction looks for an NPC. The tuned maximum distance
// limits the result further.
constexpr double retract_reach = 1000;  // px
constexpr double turn_degrees = 4;      // the correction for an NPC at the edge of the cone, if the amount is 1

namespace tuning {
const key on_mouse("aim_assist_on_mouse"), on_gamepad("aim_assist_on_gamepad");
const key precision_distance("aim_assist_precision_distance"), precision_amount("aim_assist_precision_amount");
const key radial_angle("aim_assist_radial_angle"), radial_amount("aim_assist_radial_amount");
const key distance_min("radial_distance_min"), distance_max("radial_distance_max");
}

bool aims_down_sights() { return gamepad_get(input_action::scope_aiming).value; }
double stick_direction() { return gamepad_get(gamepad_input::right_angle).decimal; }
// Signed angle between the stick's direction and the NPC as seen from `from`. The sign tells to
// which side the correction has to turn.
double off_stick(point from, const instance& npc) { return angle_difference(direction(from, npc.position()), stick_direction()); }

// Returns the candidate closest to `to`, or null when none passes. The distance is compared first,
// so the other tests run only for an NPC that would become the new best; at equal distance the
// earlier one stays.
template <typename Test> const instance* nearest_candidate(point to, Test passes)
{
    const instance* best = nullptr;
    for (const instance& npc : each(family::npc_parent))
        if ((!best || distance(to, npc.position()) < distance(to, best->position())) && passes(npc) && enemy_can_be_targeted(npc))
            best = &npc;
    return best;
}

void draw_ring(point at, double radius, colour tint)
{
    drawing().colour = tint;
    draw_circle(at, radius, true);
}

void draw_raw_mark(point at)
{
    // The ring leaves its colour set, and the filled dot after it is drawn in the same green.
    draw_ring(at, 8, rgb(0, 128, 0));
    draw_circle(at, 2);
    draw_ring(at, 2, white);
}

}

bool enemy_can_be_targeted(const instance& npc)
{
    // An NPC that has almost faded out is no target. Neutral ones are, since only the friendly
    // relation is excluded.
    return is_in_raid() && npc.visible && npc.alpha > 0.1
        && get_relation(faction_of(npc), factions::player) != relation::friendly;
}

void aim_cursor::assist()
{
    const player* who = local_player();
    if (!who || !aim_assist_on || !gamepad_tuning_flag(last_input_keyboard() ? tuning::on_mouse : tuning::on_gamepad))
        return;
    // The player's setting scales distance, angle and both amounts alike. At 0 the precise assist
    // returns early and the cone is empty, so neither way helps.
    const double strength = settings_get(setting::gamepad_aim_assist);
    aim_assist_precision_distance = gamepad_tuning(tuning::precision_distance) * strength;
    aim_assist_precision_amount = gamepad_tuning(tuning::precision_amount) * strength;
    aim_assist_radial_angle = gamepad_tuning(tuning::radial_angle) * strength;
    aim_assist_radial_amount = gamepad_tuning(tuning::radial_amount) * strength;
    if (aims_down_sights())
        assist_precisely();
    else
        assist_radially(who->position());
}

void aim_cursor::assist_precisely()
{
    const instance* npc = nearest_candidate(position(), [](const instance&) { return true; });
    // The distance is a divisor below, so zero has to be sorted out here.
    if (!npc || aim_assist_precision_distance <= 0)
        return;
    const double away = distance(position(), npc->position()) / aim_assist_precision_distance;
    if (away > 1)
        return;
    // The pull grows from nothing at the edge to the full amount at the NPC. With a distance of
    // 100, an amount of 0.5 and an NPC 40 px away, `away` is 0.4 and the pull 0.3, so the aim
    // point moves 12 px. The clamp keeps a large amount from overshooting the NPC.
    const double pull = std::clamp(aim_assist_precision_amount * (1 - away), 0.0, 1.0);
    assisted = npc;
    // Moves the aim point and leaves the raw position alone, so the pull doesn't add up from frame
    // to frame.
    set_aim_point(position() + (npc->position() - position()) * pull);
}

void aim_cursor::assist_radially(point from)
{
    stick_aim_correction& correction = gamepad_aim_correction();
    // Cleared first, so that an NPC that has left the cone or the line leaves no correction
    // behind.
    correction = {};
    const auto in_cone = [&](const instance& npc) { return std::abs(off_stick(from, npc)) < aim_assist_radial_angle; };
    // The cone starts at the player, but among the NPCs inside it the one closest to the cursor
    // wins.
    if (const instance* npc = nearest_candidate(position(), in_cone)) {
        const double share = off_stick(from, *npc) / aim_assist_radial_angle;
        assisted = npc;
        // The share is squared with its sign kept, so the correction is weak near the stick's
        // direction. For a cone of 20 degrees, an NPC 10 degrees off and an amount of 1, it is 0.5
        // * 0.5 * 4 = 1 degree.
        correction.aim_assist_override_angle = share * std::abs(share) * aim_assist_radial_amount * turn_degrees;
    }
    if (!aim_retract_on)
        return;
    hit_list on_line;
    hits_on_segment(
        from, from + step_towards(stick_direction(), retract_reach), family::npc_parent, on_line, {.compare = shapes::boxes});
    // Only the first hit is looked at. If it can't be targeted, the reach stays uncorrected, even
    // with an enemy further along in the list.
    if (on_line.empty() || !enemy_can_be_targeted(*on_line.front().object))
        return;
    const double away = distance(from, on_line.front().object->position());
    if (away < gamepad_tuning(tuning::distance_max))
        correction.aim_assist_override_distance = away;
}

void aim_cursor::on_draw() const
{
    const draw_scope scope;
    if (assisted.active())
        draw_ring({aa_x, aa_y}, 8, rgb(0, 255, 255));
    const player* who = local_player();
    const bool precise = aims_down_sights() || last_input_keyboard();
    if (precise) {
        draw_raw_mark(position());
    } else if (who) {
        // The stick's deflection chooses a reach between the two tuned distances, given for a
        // window 1920 wide. With 200 and 600, half a deflection gives 400, and 267 in a window
        // 1280 wide.
        const double reach = mix(gamepad_tuning(tuning::distance_min), gamepad_tuning(tuning::distance_max),
            gamepad_get(gamepad_input::right_magnitude).decimal);
        draw_raw_mark(who->position() + step_towards(stick_direction(), reach * window_size().x / 1920));
        drawing().colour = rgb(64, 64, 64);
        // The two edges of the cone, one on each side of the stick's direction.
        for (const double side : {-1, 1}) {
            const point end = who->position() + step_towards(stick_direction() + side * aim_assist_radial_angle, 100);
            draw_line(who->position(), end);
        }
    }
    for (const instance& npc : each(family::npc_parent)) {
        if (!enemy_can_be_targeted(npc))
            continue;
        const colour tint = assisted.id() == npc.id() ? rgb(0, 0, 255) : black;
        // The ring has the radius of the precise assist: the pull begins once the cursor is inside
        // it. In the other mode, three narrow rings mark each NPC inside the cone.
        if (precise)
            draw_ring(npc.position(), aim_assist_precision_distance, tint);
        else if (who && std::abs(off_stick(who->position(), npc)) < aim_assist_radial_angle)
            for (const double radius : {10, 8, 6})
                draw_ring(npc.position(), radius, tint);
    }
}
