/*
 * Holds the single steps of a player's frame, which the kinds of players call in the order they
 * need. They read and write the player's fields: the aim point set first later turns the weapon
 * and the body, and the health corrected for debugging or the prologue is what the death check
 * sees. Shooting is held back outside the `move` state through the cooldown timer. Death ends the
 * raid and tells the mods, once.
 */
#include "player/player_steps.h"

#include "combat/weapons/reload.h"
#include "combat/weapons/trigger.h"
#include "devtools/debug_menu.h"
#include "engine/space/collision.h"
#include "engine/world/rooms.h"
#include "environment/weather/emission.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/hud/crosshair.h"
#include "game_ui/inventory/screen.h"
#include "items/weapons.h"
#include "mods/mod_events.h"
#include "player/item_arms.h"
#include "player/player.h"
#include "progression/achievements.h"
#include "ui/layers.h"
#include "world/debug_mode.h"
#include "world/families.h"
#include "world/location.h"
#include "world/room_exits.h"
#include "worldgen/raid_map.h"

namespace {

constinit kind_ref extraction_point_kind{"extraction_point"};

constexpr int run_lock_frames = 10, shot_lock_frames = 10;
constexpr double least_hp_in_prologue = 20, most_debug_hp = 999;
constexpr double facing_band = 1;       // px around the body in which the aim doesn't turn it
constexpr double void_distance = 1000;  // px beyond the room's edge

void count_down(double& frames, double rest = 0)
{
    // Stops exactly at `rest`: 0.5 becomes 0, not -0.5. A value that is already at or below `rest`
    // stays untouched.
    if (frames > rest)
        frames = std::max(rest, frames - 1);
}

}

void player_step_set_aim_point(player& self)
{
    const point aim = aim_point();
    self.aim_point_x = aim.x;
    self.aim_point_y = aim.y;
}

void player_step_update_sprite(player& self)
{
    self.sprite_idle = item_armor_get_s_idle(self.armor_now);
    self.sprite_run = item_armor_get_s_run(self.armor_now);
    self.sprite_dead = item_armor_get_s_dead(self.armor_now);
}

void player_step_update_building_exit(player& self)
{
    // Counts only while running is locked. The first nine calls return here, and the tenth unlocks
    // it and resets the counter for the next exit.
    if (self.can_run_after_exit_building || ++self.can_run_after_exit_building_timer < run_lock_frames)
        return;
    self.can_run_after_exit_building = true;
    self.can_run_after_exit_building_timer = 0;
}

void player_step_handle_torch(player& self)
{
    if (item_exists(self.headset_now))
        return;
    player_put_out_head_lamp(self);
    // Night vision is one setting for this machine, so a puppet without a headset must not switch
    // it off.
    if (self.is_local())
        night_vision() = false;
}

void player_step_misc_globals(player& self)
{
    // Leaving the ordinary state drops a change of ammunition that was asked for.
    if (self.state != player_state::move)
        ammo_choice_now().change_ammo_now = false;
    // Outside a raid, `is_indoor` keeps its value.
    if (is_in_raid())
        self.is_indoor = is_indoors(self.position());
}

// The waves come from the left.
void player_step_emission_riparato(player& self)
{
    // Without an emission the field isn't brought up to date, so it may still hold the result of
    // the last one.
    if (!emission().is_emission_now || exists(family::exit_screen))
        return;
    // Tries the body at its place and 6 and 12 px further left. One solid touched at any of these
    // makes a shelter; the middle try finds thin ones that the widest would skip.
    self.emission_riparato = std::ranges::any_of(std::array{0.0, 6.0, 12.0}, [&](double left) {
        return overlap_at(self, self.position() - point{left, 0}, family::solid) != nullptr;
    });
}

void player_step_freeze_shooting(player& self)
{
    const bool may_shoot = self.state == player_state::move;
    // True while the trigger is held during the cooldown of a shot, as `shooting` means that the
    // cooldown runs.
    self.shooting_triggered = may_shoot && self.shooting && fire_input_held();
    if (may_shoot)
        return;
    self.shoot_input = false;  // or a press from before would fire when the screen is closed
    // A click on a screen must not shoot, even when a hit closes the screen while the button is still down.
    const bool for_screen = fire_input_pressed() && uiDefaultOnion().HasInputReceiver();
    // Set by a new press on a screen, then kept for as long as the button stays down. Releasing it
    // in such a state clears the flag.
    self.shoot_stop_ani = fire_input_held() && (self.shoot_stop_ani || for_screen);
    // The cooldown is renewed in each frame outside `move`, so the wait starts when the player
    // returns to it. With 30 frames left, the timer runs down to 10 and is held there.
    self.shooting = true;
    // A slow weapon keeps its longer wait, so that opening and closing a screen doesn't make it ready sooner.
    self.set_timer(player::timer_shooting, std::max(shot_lock_frames, self.timer_left(player::timer_shooting)));
}

void player_step_debug_prevent_death(player& self)
{
    if (!general_debug())
        return;
    // Raises the health to the total at least, but leaves more than that alone up to 999: 50 of
    // 100 becomes 100, 500 stays, 2000 becomes 999.
    self.hp = std::min(std::max(self.hp, self.hp_max_total), most_debug_hp);
    self.stamina = 100;
    self.bleed = 0;
}

void player_step_prologue(player& self)
{
    if (!map_is(area_id::prologue))
        return;
    // The upper limit is applied last, so an `hp_max` below 20 wins over the least health.
    self.hp = std::min(std::max(self.hp, least_hp_in_prologue), self.hp_max);
    self.wound = self.bleed = 0;
}

void player_step_grim_reaper(player& self)
{
    // The state `dead` that is set below keeps this from running again in the next frame.
    if (self.hp > 0 || self.state == player_state::dead)
        return;
    self.hp = dead_hp;
    self.state = player_state::dead;
    // Must be set here, as `player_step_weapon_direction` leaves the direction alone once the
    // player is dead.
    self.weapon_pointing_direction = 0;
    self.hspd = self.vspd = 0;
    // Aiming, reloading and the item in the arms are ended by hand, since they would otherwise
    // outlast the death.
    player_stop_aiming(self);
    player_cancel_reload(self);
    if (self.arms_holder)
        self.arms_holder->func_destroy();
    // With an exit screen up, the player still dies, but the raid isn't ended a second time, and
    // neither the achievement nor the mods' event follows.
    if (exists(family::exit_screen))
        return;
    ui_pda_close();
    the_exits().end_raid(raid_end::died);
    welcometomorvast_achievement();
    mods_perform_event("player_death");
}

void player_step_debug_keys()
{
    if (general_debug())
        debug_menu_handle_keys();
}

// After a shot the weapon keeps its direction for two frames.
void player_step_weapon_direction(player& self)
{
    if (!item_exists(self.arma_now) || self.state == player_state::dead || self.state == player_state::cristallo_viola
        || self.state == player_state::dummy)
        return;
    // With a rate of fire of 10, the weapon follows the aim again once fewer than 8 frames are
    // left. The minimum of 1 is for rates of 2 or less: their limit would be 0 or lower, and a
    // timer at 0 would never be below it.
    if (self.timer_left(player::timer_shooting) < std::max<double>(1, item_weapon_get_rate_of_fire(self.arma_now) - 2))
        self.weapon_pointing_direction = direction(self.position(), self.aim_point());
}

void player_step_update_xscale(player& self)
{
    if (self.state == player_state::weapon_look) {
        // The weapon is looked at unmirrored and in the first image, wherever the aim is.
        self.set_scale(1, 1);
        self.frame = 0;
    } else if (self.state != player_state::dead && std::abs(self.x() - self.aim_point_x) > facing_band) {
        // Within 1 px of the body's middle the last facing stays, or the player would flip to and
        // fro under a trembling aim.
        self.set_scale(self.x() > self.aim_point_x ? -1 : 1, 1);
    }
}

void player_step_skill_cooldown(player& self)
{
    // Rests at -1 instead of 0, so that 0 is still a frame of the countdown.
    count_down(self.frames_left_of_killer_reload, -1);
    count_down(self.nojamthanks_timer);
    count_down(self.frames_left_steady_sniper);
    count_down(self.adrenalinerush_cooldown);
    count_down(self.adrenalinerush_movement_speed_timer);
    count_down(self.rolling_start_frames_cooldown);
}

// Interiors lie below the map, so a position in one is no place on it. `update_position` alone doesn't tell that the player is
// inside, as not all interiors are entered by a door.
void player_step_position_tracking(const player& self)
{
    // Otherwise the last position on the map is kept.
    if (self.update_position && !is_indoors(self.position()))
        player_map_position() = self.position();
}

void player_step_void_bug(player& self)
{
    const rectangle world{-void_distance, -void_distance, room_width() + void_distance, room_height() + void_distance};
    // The flag allows one extraction point per player. In a room 4000 px wide, an x of 4900 is
    // still within the world, 5100 isn't.
    if (self.debug_void_extraction_create || world.contains(self.position()) || !is_in_raid() || !raid_is_playable())
        return;
    self.debug_void_extraction_create = true;
    create(extraction_point_kind, self.position());
}

void player_stop_aiming(player& self)
{
    // The crosshair is shown again only if the player was aiming, so a call at another time
    // doesn't reveal one that is hidden for a different reason.
    if (std::exchange(self.aiming, false) && the_crosshair())
        the_crosshair()->visible = true;
}

void player_put_out_head_lamp(player& self)
{
    destroy(self.torch_holder);
    // A set handle means a lit lamp, so it is emptied together with the light.
    self.torch_holder = nullptr;
}
