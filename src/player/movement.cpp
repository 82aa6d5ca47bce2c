/*
 * Turns keys and stick into one frame of the player's motion. player_movement() reads the four
 * directions, choose_speed() settles sprint and pace, and collision() gets the resulting velocity.
 * Stamina, fatigue, sprite and footsteps are settled after that, so they follow the outcome of the
 * step. Some fields carry over from frame to frame, which makes the order matter: the last frame's
 * sprint decides whether this one may run, and the count of standing frames is renewed only after
 * the speed is chosen.
 */
#include "player/movement.h"

#include "ai/perception/player_signals.h"
#include "devtools/debug_switches.h"
#include "engine/input/input.h"
#include "engine/space/collision.h"
#include "foundation/settings.h"
#include "inventory/carry_weight.h"
#include "items/item_getters.h"
#include "npc/actors/footsteps.h"
#include "npc/actors/gait.h"
#include "npc/actors/solid_movement.h"
#include "player/input/gamepad.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/gun_skills.h"
#include "progression/perks.h"
#include "progression/skill_factors.h"
#include "world/families.h"
#include "world/location.h"

namespace {

constexpr double walk_speed = 0.75, run_speed = 1.2;  // px a frame
constexpr double hub_run_factor = 1.5, debug_run_bonus = 4;
constexpr double empty_weapon_slot_bonus = 0.05;
constexpr double diagonal_divisor = 1.4, aiming_factor = 0.5;
constexpr int most_overhang = 5;  // px of a corner that the player slips round

constexpr double run_cost_unloaded = 0.18, run_cost_loaded = 0.75;  // stamina a frame
constexpr double stamina_to_start_running = 5;
constexpr double fatigue_a_kg = 0.00003;  // for each frame of moving

constexpr double overweight_factor = 0.5, mule_factor = 0.4;
constexpr int nudist_armor_class = 3;

constexpr double running_animation = 0.75, walking_animation = 0.4, idle_animation = 0.25;
constexpr int footstep_period = 28;
constexpr double sway_weight_divisor = 5;

// The stronger of key and gamepad wins. A held key counts as 1, while a stick keeps its partial
// value.
double push(input_action action) { return std::max<double>(kb_hold(action), gamepad_get(action).decimal); }

double run_cost(const player& self)
{
    // A maximum weight of 0 counts as no load, which avoids a division by zero.
    const double load = self.max_weight > 0 ? self.player_weight / self.max_weight : 0;
    const double saved = item_armor_get_class(self.armor_now) >= nudist_armor_class ? perk_bonus("nudist", "stamina_drain") : 0;
    return mix(run_cost_unloaded, run_cost_loaded, load) * sk_k(sk::run_cost) * (1 - saved);
}

// Free running only spares the stamina. is_able_to_run() still asks for breath, so an exhausted
// player can't start even in the hub.
bool runs_for_free(const player& self)
{
    return is_in_hub() || self.player_weight < sk_k(sk::free_run)
        || (skill_hunter_obtained("jogger")
            && self.player_weight
                < inventory_calculate_max_weight(self.backpack_now) * skills_hunter_data("jogger", "required_total_weight"));
}

bool is_able_to_run(const player& self)
{
    // Starting takes 5 stamina, but a sprint goes on until none is left. With a single limit, a
    // tired player would flicker between running and walking as stamina trickled back.
    const bool has_breath = self.sprint_is_active ? self.stamina > 0 : self.stamina >= stamina_to_start_running;
    return has_breath && !player_is_overloaded(self) && self.can_run_after_exit_building
        && (!button_held(buttons::right) || skill_active("run_and_gun"));
}

double equipment_factor(const player& self, double speed_multiplier)
{
    // Each empty slot adds 0.05 before the backpack's percentage applies. With a multiplier of 1
    // and both slots empty, the sum is 1.1, and a backpack value of 0 leaves it so.
    double bonus = empty_weapon_slot_bonus * (!player_loadout_exists(self, 1) + !player_loadout_exists(self, 2));
    if (item_armor_get_class(self.armor_now) <= nudist_armor_class)
        bonus += perk_bonus("nudist", "movement_speed");
    return (100 + item_backpack_get_movement_speed(self.backpack_now)) / 100 * (speed_multiplier + bonus);
}

// Also arms the rolling start of a player who has stood still for long enough.
double skill_factor(player& self)
{
    double factor = 1;
    if (skill_active("emergency_sprint") && self.frames_since_last_swap_weapon <= skills_data("emergency_sprint").value_2)
        factor *= skills_data("emergency_sprint").value_1;
    // The count still holds the standing time on the first frame of moving, since
    // player_movement() clears it later. That frame therefore already gets the bonus, which lasts
    // while the cooldown is above 0.
    if (skill_active("rolling_start") && self.frames_since_standing_still >= skills_data("rolling_start").value_1)
        self.rolling_start_frames_cooldown = skills_data("rolling_start").value_3;
    if (self.rolling_start_frames_cooldown > 0)
        factor *= 1 + skills_data("rolling_start").value_2;
    if (self.adrenalinerush_movement_speed_timer > 0)
        factor *= 1 + skills_hunter_data("adrenalinerush", "movement_speed_bonus");
    if (!item_exists(self.arma_now))
        factor *= 1 + perk_bonus("marathonrunner", "movement_speed_bonus");
    return factor;
}

// Where the run input toggles, a press switches running on or off. It toggles by the setting, and always on a gamepad.
void toggle_sprint(player& self)
{
    const bool toggles = settings_get(setting::toggle_sprint) || !last_input_keyboard();
    if (kb_pressed(input_action::run)) {
        // A new press lifts the suppression. Until then wants_to_run() refuses even a held run
        // key.
        self.sprint_suppressed = false;
        self.sprint_is_toggled_now = !self.sprint_is_toggled_now;
    }
    // Where run is only held, the press above has flipped the flag too. Clearing it here keeps a
    // tap from leaving the player running.
    self.sprint_is_toggled_now &= toggles;
}

bool wants_to_run(const player& self)
{
    return (push(input_action::run) > 0 || self.sprint_is_toggled_now) && !self.sprint_suppressed;
}

// Keys push each axis fully, so a diagonal is shortened. A stick's tilt is its pace, the same in every direction.
point evened_out(point way)
{
    const double tilt = gamepad_get(gamepad_input::left_magnitude).decimal;
    // The longest of tilt and both axes sets the pace, so a full key press isn't weakened by a
    // slight tilt. A way of (0.3, 0.4) with tilt 0.5 stays as it is; the test for a zero way
    // prevents a division by zero.
    if (tilt > 0 && way != point{})
        return way * (std::max({tilt, std::abs(way.x), std::abs(way.y)}) / distance({}, way));
    // Two keys give (1, 1), which becomes about (0.71, 0.71), a length close to 1.
    return way.x != 0 && way.y != 0 ? way * (1 / diagonal_divisor) : way;
}

void set_velocity_from(player& self, point way)
{
    double speed = self.current_spd * self.mutant_slow_multiplier;
    // Aiming halves running as well as walking: a plain walk of 0.75 becomes 0.375.
    if (button_held(buttons::right))
        speed *= aiming_factor;
    self.hspd = way.x * speed;
    self.vspd = way.y * speed;
}

// A player who walks straight on and only grazes a corner or a doorpost is led round it.
void slip_round_corner(player& self, point wanted)
{
    // Goes on only when exactly one axis is pushed and the body hasn't moved at all. That also
    // guarantees a speed above 0 for the division below.
    if ((wanted.x != 0) == (wanted.y != 0) || self.position() != self.previous_position())
        return;
    const kind_filter walls{family::solid, family::solid_can_see};
    const auto is_free = [&](point offset) { return !overlap_at(self, self.position() + offset, walls); };
    const double speed = distance({}, wanted);
    // Swapping the parts gives the perpendicular because the way lies along one axis: (1, 0)
    // yields (0, 1).
    const point ahead = wanted * (1 / speed), aside{ahead.y, ahead.x};
    if (is_free(ahead))  // it was the room's edge that stopped the step
        return;
    // Tries small overhangs first, so the shorter way round wins. Both the spot past the corner
    // and the sideways step must be free. The step is at most 1 px, so an overhang of 3 px takes
    // at least three frames, each of which searches afresh.
    for (int overhang = 1; overhang <= most_overhang; ++overhang)
        for (const point side : {aside, aside * -1})
            if (const point slip = side * std::min(speed, 1.0); is_free(side * overhang + ahead) && is_free(slip))
                return self.move_by(slip);
}

void direzione_sprite(player& self)
{
    // Goes by the real change of place, not by the velocity, so a player who pushes against a wall
    // shows the idle sprite. Walking backwards plays the frames in reverse.
    const bool moved = self.position() != self.previous_position();
    self.set_sprite(moved ? self.sprite_run : self.sprite_idle);
    self.set_frame_speed(!moved ? idle_animation : self.image_speed_move_current * (walks_backwards(self) ? -1 : 1));
}

void choose_speed(player& self, double speed_multiplier, bool steers, bool may_move, bool may_run)
{
    const double factor = equipment_factor(self, speed_multiplier) * skill_factor(self);
    self.spd_walk = walk_speed * factor;
    self.spd_run = run_speed * factor * (is_in_hub() ? hub_run_factor : 1);
    self.stamina_run_drain = run_cost(self);

    // Must come before sprint_is_active is set, because is_able_to_run() reads its value from the
    // last frame.
    const bool able = may_run && is_able_to_run(self);
    toggle_sprint(self);
    self.sprint_is_active = wants_to_run(self) && able;
    // A toggled sprint ends when the player lets go of the direction or can no longer run, and
    // needs a new press to resume.
    self.sprint_is_toggled_now &= able && steers;
    if (!steers)
        self.current_spd = 0;
    else if (self.sprint_is_active)
        self.current_spd = self.spd_run * sk_k(sk::run_speed) + (debug_switches().debug_speed ? debug_run_bonus : 0);
    else
        self.current_spd = may_move ? self.spd_walk * player_walk_factor(self) : 0;
    self.image_speed_move_current = self.sprint_is_active ? running_animation : walking_animation;
}

void tire(player& self)  // by a frame of moving
{
    if (self.sprint_is_active && !runs_for_free(self))
        self.stamina -= self.stamina_run_drain;
    // Fatigue counts down and falls in walking too: 30 kg cost 0.0009 a frame before the skill
    // factor.
    self.fatigue -= self.player_weight * fatigue_a_kg * sk_k(sk::rate_fatigue);
}

void count_footstep(player& self, bool moves)
{
    // Running counts double, so a step falls every 14 frames instead of 28. The count also goes on
    // against a wall, but then ends without a sound or a signal to the AI.
    self.walk_time += self.sprint_is_active ? 2 : 1;
    if (self.walk_time < footstep_period)
        return;
    self.walk_time = 0;
    if (!moves)
        return;
    ai_hearing_emit(self, self.sprint_is_active);
    choose_footstep_sound(self, footstep_type::ground, self.emitter_walk);
}

}

bool player_is_overloaded(const player& self) { return self.player_weight > self.max_weight && !is_in_hub(); }

double player_walk_factor(const player& self)
{
    if (!player_is_overloaded(self))
        return 1;
    // Up to and including the margin the player walks at half speed. Beyond it the pace is 0.4
    // with "mule", and without that skill the player can't walk at all.
    if (self.player_weight <= self.max_weight + overweight_margin)
        return overweight_factor;
    return skill_hunter_obtained("mule") ? mule_factor : 0;
}

void player_movement(player& self, double speed_multiplier, bool may_move, bool may_run)
{
    const double right = push(input_action::right), left = push(input_action::left);
    const double down = push(input_action::down), up = push(input_action::up);
    // Opposite keys count as steering although they cancel out. The velocity is then 0, so nothing
    // tires the player and the standing time goes on.
    const bool steers = right + left + down + up > 0;
    choose_speed(self, speed_multiplier, steers, may_move, may_run);

    set_velocity_from(self, evened_out({right - left, down - up}));
    // Taken before collision(), so that the slip round a corner works from the step that was asked
    // for.
    const point wanted{self.hspd, self.vspd};
    collision(self);
    slip_round_corner(self, wanted);

    const bool moves = self.hspd != 0 || self.vspd != 0;
    if (moves)
        tire(self);
    self.frames_since_standing_still = moves ? 0 : self.frames_since_standing_still + 1;
    direzione_sprite(self);
    if (!steers)
        return;
    // Adds up for each frame of steering: a weapon of weight 4 adds 0.8.
    if (item_exists(self.arma_now))
        self.recoil_from_movement += item_get_weight(self.arma_now) / sway_weight_divisor;
    count_footstep(self, moves);
}

void player_stand_still(player& self)
{
    self.hspd = self.vspd = 0;
    self.set_sprite(self.sprite_idle);
    self.set_frame_speed(idle_animation);
}

void player_unstick(player& self)
{
    struct nudge {
        int key;
        gamepad_input stick;
        point step;
    };
    // clang-format off
    static constexpr nudge nudges[] = {
        {'W', gamepad_input::left_up, {0, -5}},
        {'S', gamepad_input::left_down, {0, 5}},
        {'D', gamepad_input::left_right, {5, 0}},
        {'A', gamepad_input::left_left, {-5, 0}},
    };
    // clang-format on
    if (!overlap(self, family::solid))
        return;
    // A key nudges once for each press, but a pushed stick does so in each frame. Two directions
    // in one frame add up to a diagonal of 5 px on both axes.
    const bool stick_pushed = !last_input_keyboard() && gamepad_get(gamepad_input::left_magnitude).pressed;
    for (const nudge& n : nudges)
        if ((key_held(keys::control) && key_pressed(n.key)) || (stick_pushed && gamepad_get(n.stick).value))
            self.move_by(n.step);
}

point held_direction()
{
    using enum input_action;
    // Opposite keys cancel to 0. A diagonal stays (1, 1) and isn't shortened, and the stick isn't
    // asked.
    return {double(kb_hold(right)) - kb_hold(left), double(kb_hold(down)) - kb_hold(up)};
}
