/*
 * Turns the right stick into a cursor position around the player. Between frames the room keeps a
 * fading push from shots, a correction for one frame and the offset that the aim had reached.
 * Shots and the aim assist change these through the two functions at the end, and the next step
 * takes them up. A step without radial aiming leaves no offset behind, so the following one starts
 * from the cursor.
 */
#include "player/input/gamepad_aiming.h"

#include "core/lifetime.h"
#include "game_ui/aim_cursor.h"
#include "player/input/gamepad.h"
#include "player/player.h"

#include <optional>
#include <utility>

namespace {

namespace tuning {
const key sensitivity("aiming_sensitivity"), smoothing("radial_smoothing");
const key distance_min("radial_distance_min"), distance_max("radial_distance_max");
const key pushback("shooting_pushback"), pushback_correction("shooting_pushback_correction");
}

struct stick_aim {
    stick_aim_correction correction;
    double shooting_pushback = 0;  // px
    std::optional<point> reached;  // from the player; empty while the stick rests
};
room_state<stick_aim> aim;

}

void gamepad_step_aiming()
{
    const double pushback = aim->shooting_pushback;
    aim->shooting_pushback = last_input_keyboard() ? 0 : pushback * gamepad_tuning(tuning::pushback_correction);
    // Taken out before the early returns, so a correction that meets a resting stick is dropped
    // and not kept.
    const stick_aim_correction correction = std::exchange(aim->correction, {});
    const std::optional<point> before = std::exchange(aim->reached, {});

    const double push = gamepad_get(gamepad_input::right_magnitude).decimal;
    const double angle = gamepad_get(gamepad_input::right_angle).decimal;
    if (push <= 0 || !player_exists_local())
        return;
    const point now = aim_cursor_position(), here = local_player()->position();
    if (gamepad_get(input_action::scope_aiming).value)
        return move_cursor_room(now + step_towards(angle, gamepad_tuning(tuning::sensitivity) * push));
    if (push <= gamepad_deadzone_inner())
        return;
    const double reach = mix(gamepad_tuning(tuning::distance_min), gamepad_tuning(tuning::distance_max), push);
    // The push is added after the cap: a reach of 200, a cap of 120 and a push of 15 give 135.
    const point target = step_towards(
        angle + correction.aim_assist_override_angle, std::min(correction.aim_assist_override_distance, reach) + pushback);
    // The aim goes on from what the stick had reached. The view has carried the cursor along since then, and from there the aim
    // would swing past its target.
    const point from = before.value_or(now - here);
    // The factor is the part of the gap that remains: with 0.75, an aim 40 px from its target is
    // 30 px away after this frame.
    aim->reached = target + (from - target) * gamepad_tuning(tuning::smoothing);
    move_cursor_room(here + *aim->reached);
}

stick_aim_correction& gamepad_aim_correction() { return aim->correction; }

void gamepad_push_back_aim(point kick, double strength)
{
    aim->shooting_pushback += gamepad_tuning(tuning::pushback) * strength;
    if (aim->reached)
        aim->reached = *aim->reached + kick;
}
