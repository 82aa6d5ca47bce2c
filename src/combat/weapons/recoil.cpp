/*
 * Tracks two recoils on the player, one from movement and one from shooting, and turns them into
 * spread and kick. `recoil_kick` adds to the shooting recoil and `recoil_update` drains it again,
 * while the movement recoil both grows and shrinks in `recoil_update`. Only the movement recoil
 * enters `total_precision` directly.
 */
#include "combat/weapons/recoil.h"

#include "combat/bullets/glance.h"
#include "combat/weapons/weapon_in_hand.h"
#include "core/random.h"
#include "engine/space/collision.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/hud/crosshair.h"
#include "items/weapons.h"
#include "player/camera.h"
#include "player/input/gamepad.h"
#include "player/input/gamepad_aiming.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/gun_skills.h"
#include "progression/masteries.h"
#include "world/families.h"

namespace {

// The movement limit applies before the sum, the total limit after it, so shooting can add 1000 at
// most once movement is at its peak.
constexpr double most_movement_recoil = 5500, most_total_recoil = 6500;
constexpr double recoil_per_crosshair_pixel = 100, degrees_per_movement_recoil = 0.001;

bool move_input_held()
{
    return kb_hold(input_action::up) || kb_hold(input_action::down) || kb_hold(input_action::left)
        || kb_hold(input_action::right);
}

// A weapon without a value of its own counts as 1, leaving just the mastery bonus.
double recovery_factor(item_id weapon)
{
    return item_weapon_get_recover_from_mouse_movement(weapon).value_or(1)
        * get_mastery_bonus(item_weapon_get_type(weapon), "recover_from_mouse_movement");
}

bool rests_on_an_npc(const crosshair& mark)
{
    constexpr double near = 14;
    const instance* const target = nearest(family::npc_parent, mark.position());
    return target && gap(mark, *target) < near && mark.linea_libera_gun_mouse;
}

void update_movement_recoil(player& self)
{
    constexpr double heft = 500000;  // divided by ergonomics and weight it limits the recoil, so a heavy weapon sways less
    double& recoil = self.recoil_from_movement;
    // With a `total_ergo` of 40 each frame of walking adds 310, and each frame of rest takes away
    // 230 times the recovery factor.
    if (move_input_held())
        recoil += 250 + (100 - self.total_ergo);
    else
        recoil -= (150 + 2 * self.total_ergo) * recovery_factor(self.arma_now);

    if (const crosshair* const mark = the_crosshair()) {
        if (skill_active("fast_focus") && !kb_hold(input_action::run) && rests_on_an_npc(*mark))
            recoil -= skills_data("fast_focus").value_1;
        // A crosshair that moves 10 px in a frame adds 1000.
        recoil += recoil_per_crosshair_pixel * distance(mark->position(), {mark->previous_x, mark->previous_y});
    }
    // An ergonomics of 50 and a weight of 4 give 200, which limits the recoil to 2500. Zero would
    // divide by zero, so it falls back to the general limit.
    const double inertia = item_exists(self.arma_now) ? self.total_ergo * item_get_weight(self.arma_now) : 0;
    recoil = std::clamp(recoil, 0.0, inertia > 0 ? std::min(heft / inertia, most_movement_recoil) : most_movement_recoil);
}

void kick_cursor(const player& self, double aim_distance)
{
    constexpr double scope_factor = 1.2, full_from = 120, side_reference = 240, pixels_per_recoil = 0.12;
    // Grows with the distance to the aim point up to 120 px, so aiming close to the player doesn't
    // throw the cursor around.
    const double strength = (self.aiming ? scope_factor : 1) * std::min(distance(self.position(), aim_point()) / full_from, 1.0);
    const double climb = pixels_per_recoil * self.recoil_from_shooting * strength;
    const double side = game_random().whole(0, 1) ? 90 : -90;
    // The sideways part goes left or right at random and equals the climb at an `aim_distance` of
    // 240.
    const point kick = step_towards(self.weapon_pointing_direction, climb)
        + step_towards(self.weapon_pointing_direction + side, climb * aim_distance / side_reference);
    // The gamepad gets the distance that the cursor really moved, so the position is taken before
    // the move.
    const point aimed_at = aim_cursor_position();
    move_cursor_relative(kick.x, kick.y);
    gamepad_push_back_aim(aim_cursor_position() - aimed_at, strength);
}

}

// A precision of 75 gives 1 degree; 100 and more give none.
double spread_of_precision(double precision) { return std::max(100 - precision, 0.0) * 0.04; }
// Wear counts only below a durability of 50: at 30 a precision of 80 drops to 64, at 0 to 40.
double worn_precision(double precision, double durability) { return precision * std::min(50 + durability, 100.0) / 100; }

void recoil_update(player& self)
{
    const bool armed = item_exists(self.arma_now);
    // Comes first, because the movement recoil below depends on it.
    self.total_ergo = (armed ? self.now_ergo : 0) * (1 + item_backpack_get_ergonomic(self.backpack_now) / 100);
    update_movement_recoil(self);
    // Drains a fixed part and a share: 100 becomes 93. The limit of twice `now_recoil` then stops
    // long bursts from piling up.
    const double eased = self.recoil_from_shooting - (2 + 0.05 * self.recoil_from_shooting);
    self.recoil_from_shooting = std::max(std::min(eased, 2 * self.now_recoil), 0.0);
    self.recoil_total = std::min(self.recoil_from_shooting + self.recoil_from_movement, most_total_recoil);
    if (!armed) {
        self.total_precision = 0;
        self.recoil_from_shooting = 0;
        return;
    }
    const double durability = player_loadout_get_durability(self, self.weapon_slot_now);
    self.total_precision = spread_of_precision(worn_precision(self.now_precision, durability))
        + degrees_per_movement_recoil * self.recoil_from_movement;
}

void recoil_kick(player& self, item_id gun, double aim, double force)
{
    const double aim_distance = distance(self.position(), self.aim_point());
    // Added before `kick_cursor` reads it, so the kick already includes this shot.
    self.recoil_from_shooting += self.now_recoil * glance_effective_range_recoil(gun, aim_distance);
    // A force of 20 gives 4: the sprite turns by 4 and shifts by 2, and the camera shakes by 1.
    // From 25 on it stays at 5.
    const double shake = std::clamp(force / 5, 0.0, 5.0);
    if (self.is_local()) {
        kick_cursor(self, aim_distance);
        camera_shake(shake / 4, -aim);
    }
    self.weapon_holder->off_angle += shake;
    self.weapon_holder->off_amount += shake / 2;
    self.weapon_holder->off_dir = -aim;
}
