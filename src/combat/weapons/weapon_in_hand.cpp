/*
 * Works out the statistics of the weapon in hand and places and draws its sprite. The statistics
 * step must run before the code that reads its results, because it leaves them in fields of the
 * player. The sprite object runs separately: its end step either follows the aim or plays the
 * close-up, depending on the camera's mode, and leaves position, scale and angle for the drawing
 * step. A close-up begins in one function that switches camera, sprite and player state together.
 * NPCs share only the drawing at the end.
 */
#include "combat/weapons/weapon_in_hand.h"

#include "combat/weapons/armed_figure.h"
#include "combat/weapons/scope.h"
#include "combat/weapons/shoot.h"
#include "core/random.h"
#include "engine/audio/kept_sounds.h"
#include "environment/light/outline.h"
#include "items/armed_weapon.h"
#include "items/loot_drawing.h"
#include "items/weapons.h"
#include "player/camera.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/gun_skills.h"
#include "progression/masteries.h"
#include "ui/layers.h"

namespace {

// The phases add up to 120 frames. The magazine sounds count from the start of their own phase:
// out at frame 8 of lifting, in at frame 39 of lowering, which is frame 50 + 15 + 39 = 104 of the
// whole.
constexpr int lift_frames = 50, hold_frames = 15, lower_frames = 55;  // together as long as the camera stays close
constexpr int mag_out_frame = 8, mag_in_frame = 39;
constexpr double closeup_priority = 15;

// The skills multiply each other, so factors of 1.5 and 1.2 together give 1.8. Without an active
// skill the result is 1.
double damage_factor_of_skills(const player& self)
{
    double factor = 1;
    if (skill_active("empowered_backup") && self.frames_since_last_swap_weapon <= skills_data("empowered_backup").value_2)
        factor *= skills_data("empowered_backup").value_1;
    // The magazine must still be full, so the bonus ends with the first round that leaves it.
    if (skill_active("first_bullet")
        && player_loadout_get_ammo(self, self.weapon_slot_now) >= player_loadout_get_magazine_size(self, self.weapon_slot_now))
        factor *= skills_data("first_bullet").value_1;
    if (skill_active("suppressive_fire") && self.shooting_frames >= skills_data("suppressive_fire").value_2)
        factor *= skills_data("suppressive_fire").value_1;
    return factor;
}

// Both the statistics of each frame and `player_reload_time` go through here, so the two can't
// disagree about mastery and skill. A factor below 1 shortens the reload.
double quickened_reload(const player& self, key type, double reload_time)
{
    const double after_kill = self.frames_left_of_killer_reload > 0 ? skills_data("killer_reload").value_1 : 1;
    return reload_time * get_mastery_bonus(type, "reload_speed") * after_kill;
}

}

void player_step_update_weapon_stats(player& self)
{
    // Without a weapon in hand the fields keep the values of the last one.
    if (!item_fits_category(self.arma_now, "weapon"))
        return;
    const loot weapon = player_loadout_get_loot(self, self.weapon_slot_now);
    const class_weapon_stats stats = item_weapon_get_modded_stats(self.arma_now, weapon.mods());
    const key type = item_weapon_get_type(self.arma_now);

    // The recoil of the ammunition is a percentage on top of the weapon's: 20 with ammunition of
    // +10 gives 20 * 110 / 100 = 22, before mastery.
    self.now_recoil = stats.recoil * (100 + item_ammo_get_recoil(weapon.ammo_id())) / 100 * get_mastery_bonus(type, "recoil");
    self.now_precision = stats.acc * get_mastery_bonus(type, "accuracy");
    self.now_ergo = stats.ergo * get_mastery_bonus(type, "ergonomics");
    // The skill counts in phase 1 of a switch only. As `now_ergo` is set afresh above, the factor
    // doesn't pile up over the frames.
    if (self.switching_weapon && self.switching_fase == 1 && skill_active("fast_hands"))
        self.now_ergo *= skills_data("fast_hands").value_1;
    self.now_reload_time = quickened_reload(self, type, stats.reload_time);

    const bool scoped = scope_view() && scope_view()->display_scope && item_exists(scope_in_hand(self));
    self.scoped_damage_multiplier = scoped ? get_mastery_bonus(type, "scope_extra_damage") : 1;
    self.skills_damage_multiplier = damage_factor_of_skills(self);
    // Both multipliers are already contained in `now_damage`, so they must be set before this
    // line, and a reader that applies them again would count them twice.
    self.now_damage =
        stats.damage * get_mastery_bonus(type, "damage") * self.skills_damage_multiplier * self.scoped_damage_multiplier;
}

// Starts from the given weapon's own item and mods instead of `now_reload_time`, which describes
// just the weapon in hand.
double player_reload_time(const player& self, const loot& weapon)
{
    return quickened_reload(
        self, item_weapon_get_type(weapon.item()), item_weapon_get_modded_stats(weapon.item(), weapon.mods()).reload_time);
}

// Refuses while another state, the interface, aiming or `arms_holder` has a claim on the player.
// All checks come before the first change, so a refusal leaves camera, sprite and state as they
// were.
bool player_action_weapon_closeup()
{
    player* const self = local_player();
    if (!self || !the_camera() || self->state == player_state::weapon_look || self->state == player_state::sleep)
        return false;
    if (uiDefaultOnion().HasInputReceiver() || self->aiming || self->arms_holder)
        return false;
    camera_set_mode(camera_mode::weapon_look);
    self->weapon_holder->start_closeup();
    player_set_local_state(player_state::weapon_look);
    return true;
}

// Keeps a reference to the owner, who must therefore outlive this object.
class_player_weapon::class_player_weapon(const player& owner) : x(owner.x()), y(owner.y() + weapon_drop), follow_id(owner) {}

// Rewinds to the first phase and picks a new angle and offset, so that each close-up looks a
// little different.
void class_player_weapon::start_closeup()
{
    pl_weap_state = closeup_phase::lift;
    wl_timer = 0;
    wl_angle_max = cosmetic_random().whole(-30, 80);
    wl_off_x_max = cosmetic_random().whole(-3, 4);
    wl_off_y_max = cosmetic_random().whole(-3, 4);
}

// With neither a close-up nor a weapon in hand, the sprite stays where it was.
void class_player_weapon::func_end_step()
{
    if (!the_camera())
        return;
    if (camera_mode_is(camera_mode::weapon_look))
        turn_in_closeup();
    else if (item_fits_category(follow_id.arma_now, "weapon"))
        follow_aim();
}

void class_player_weapon::follow_aim()
{
    const double rate_of_fire = item_weapon_get_rate_of_fire(follow_id.arma_now);
    // The kick fades faster for slow weapons: a rate of 2 takes 2.5 degrees off per frame, a rate
    // of 10 would take 0.5 but is raised to 1. From 5 degrees the latter needs five frames. The
    // angle ends at 0.5, not at 0.
    off_angle = std::clamp(off_angle - std::clamp(5 / rate_of_fire, 1.0, 10.0), 0.5, 5.0);
    off_amount = std::clamp(off_amount - std::clamp(2 / rate_of_fire, 0.25, 10.0), 0.0, 3.0);

    const bool left = follow_id.faces_left();
    const double tilt = off_angle + off_angle_switching;
    draw_before_follow = left;
    image_yscale = weapon_scale(follow_id.arma_now);
    image_xscale = left ? -image_yscale : image_yscale;
    // A mirrored sprite points to the left at angle 0, hence the 180 degrees. The tilt changes its
    // sign with the mirroring, so that a kick lifts the muzzle on both sides.
    image_angle = follow_id.weapon_pointing_direction + (left ? 180 - tilt : tilt);
    const point back = step_towards(-off_dir, -off_amount);
    x = follow_id.x() + back.x;
    y = follow_id.y() + weapon_drop + back.y;
}

void class_player_weapon::turn_in_closeup()
{
    double raised = 0;  // 0 at rest, 1 turned all the way
    // The phases advance only while the camera holds its close position. During its way there and
    // back the weapon is at rest.
    if (the_camera()->wl_state == close_up_phase::hold)
        raised = advance_closeup();
    draw_before_follow = false;
    // The close-up shows the weapon unmirrored, whichever way the player faced.
    image_xscale = image_yscale;
    image_angle = raised * wl_angle_max;
    x = follow_id.x() + raised * wl_off_x_max;
    y = follow_id.y() + weapon_drop - raised * wl_off_y_max;
}

double class_player_weapon::advance_closeup()
{
    const int frame = ++wl_timer;
    // Resets the timer for the next phase. `frame` is a copy, so the value returned afterwards
    // still belongs to the frame that ended the phase: frame 50 of lifting gives the ease of 50 /
    // 50.
    const auto end_after = [&](int frames, closeup_phase next) {
        if (frame >= frames) {
            wl_timer = 0;
            pl_weap_state = next;
        }
    };
    switch (pl_weap_state) {
    case closeup_phase::lift:
        if (frame == mag_out_frame)
            keep_sound_playing(item_weapon_get_sound_mag_out(follow_id.arma_now), closeup_priority);
        end_after(lift_frames, closeup_phase::hold);
        return close_up_ease(double(frame) / lift_frames);
    case closeup_phase::hold: end_after(hold_frames, closeup_phase::lower); return 1;
    case closeup_phase::lower:
        if (frame == mag_in_frame)
            keep_sound_playing(item_weapon_get_sound_mag_in(follow_id.arma_now), closeup_priority);
        // Back to the first phase, from which `start_closeup` begins as well.
        end_after(lower_frames, closeup_phase::lift);
        return 1 - close_up_ease(double(frame) / lower_frames);
    }
    return 0;
}

void class_player_weapon::func_draw() const
{
    if (is_out_of_world(follow_id.state) || !item_exists(follow_id.arma_now))
        return;
    draw_held_weapon(follow_id.arma_now, player_loadout_get_mod_container(follow_id, follow_id.weapon_slot_now), position(),
        image_xscale, image_yscale, image_angle);
}

void draw_held_weapon(key weapon, const ref<record>& mods, point at, double x_scale, double y_scale, double angle, double alpha)
{
    const sprite_id sprite = item_get_sprite_ingame(weapon);
    at = drawn_grip(at, angle, x_scale < 0);
    if (!item_weapon_get_moddable(weapon)) {
        // The scope needs a name: a temporary would end before the sprite is drawn.
        const outline_scope outline(2, black, sprite);
        draw_sprite(sprite, 0, at, x_scale, y_scale, angle, white, alpha);
        return;
    }
    // A surface turns about its corner, so the corner is placed such that the grip lies on `at`.
    const point grip = sprite_info(sprite).origin;
    // With the grip at (10, 4), scale 1 and angle 0, the corner lies 10 px left of `at` and 4 px
    // above it. A negative `x_scale` turns the first step round, so the corner moves to the right.
    const point corner = at - step_towards(angle, grip.x * x_scale) - step_towards(angle - 90, grip.y * y_scale);
    draw_surface(surface_cache_fetch_weapon(weapon, mods, true), corner, x_scale, y_scale, angle, white, alpha);
}
