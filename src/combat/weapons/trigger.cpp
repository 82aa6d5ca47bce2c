/*
 * Takes the player's trigger from the button to the shot. Each call of player_action_shoot turns
 * the input into a short-lived request, lets it end a sprint, advances a weapon switch and the
 * recoil, and only then decides about firing. pull_trigger looks at the rounds and rolls for a
 * jam; fire makes the shot and charges ammunition, cooldown, recoil and wear. The steps share
 * `shoot_input`, the request: several of them clear it to prevent a shot, and firing uses it up.
 */
#include "combat/weapons/trigger.h"

#include "combat/bullets/glance.h"
#include "combat/weapons/recoil.h"
#include "combat/weapons/shoot.h"
#include "combat/weapons/weapon_in_hand.h"
#include "devtools/debug_switches.h"
#include "dialogue/prologue.h"
#include "engine/audio/kept_sounds.h"
#include "engine/input/input.h"
#include "foundation/difficulty.h"
#include "foundation/helpers.h"
#include "game_ui/message_box.h"
#include "items/armed_weapon.h"
#include "items/weapons.h"
#include "mods/mod_events.h"
#include "player/input/gamepad.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/gun_skills.h"
#include "progression/perks.h"
#include "world/debug_mode.h"
#include "world/location.h"
#include "world/raid_tally.h"

namespace {

constexpr int request_frames = 15;  // a press shortly before the cooldown ends still fires
constexpr double click_priority = 2, bolt_priority = 10;
constexpr int bolt_sound_delay = 15;
constexpr double jams_below = 50;  // durability

void read_fire_request(player& self, const loot& weapon)
{
    const key mode = weapon.weapon_fire_mode();
    const bool by_press = mode == "semi_automatic" || mode == "bolt_action";
    // Semi-automatic and bolt-action weapons need a new press for each shot. An automatic one
    // renews the request while the button is held, except during the cooldown.
    if (by_press ? fire_input_pressed() : mode == "automatic" && fire_input_held() && !self.shooting) {
        self.shoot_input = true;
        self.shoot_input_delay = 0;
    }
    // The call that sees the press already counts as 1, so the request can be used in 14 calls and
    // is dropped in the 15th.
    if (self.shoot_input && ++self.shoot_input_delay >= request_frames)
        self.shoot_input = false;
}

void stop_sprint_for_shot(player& self)
{
    const bool sprints = (self.hspd != 0 || self.vspd != 0) && (kb_hold(input_action::run) || self.sprint_is_toggled_now);
    // Pressing the run key in this very frame wins over the shot, and the sprint goes on.
    if (!sprints || !self.shoot_input || kb_pressed(input_action::run) || skill_active("run_and_gun"))
        return;
    self.sprint_is_toggled_now = false;
    self.sprint_suppressed = true;
}

// The ergonomics of the next weapon set the speed of the whole switch, also while the old one is lowered.
double switch_ergonomics(const player& self)
{
    const item_id next = player_loadout_get_item(self, self.next_weapon_slot);
    // In the second phase the new weapon is already in hand, so now_ergo is its own. An empty slot
    // has no ergonomics to offer.
    if (self.switching_fase != 0 || !item_exists(next))
        return self.now_ergo;
    const bool fast_hands = skill_active_slot("fast_hands", self.next_weapon_slot);
    return item_weapon_get_ergo(next) * (fast_hands ? skills_data("fast_hands").value_1 : 1);
}

void run_weapon_switch(player& self)
{
    constexpr double tilt = 90;
    self.shoot_input = false;
    // Length of one phase, in frames: 30 with ergonomics of 60 gives 30 * (100 - 40) / 100 = 18.
    // The lower bound of 1 keeps the division below valid for very high ergonomics.
    self.switching_weapon_max_now = std::max(1.0, self.switching_weapon_max * (100 - switch_ergonomics(self) / 1.5) / 100);
    const bool lowering = self.switching_fase == 0;
    // When the player changes back halfway, the weapon is partly lowered already.
    double& lowered = self.weapon_holder->off_angle_switching;
    // With 18 frames the weapon tilts by 5 degrees in each.
    lowered = std::clamp(lowered + (lowering ? tilt : -tilt) / self.switching_weapon_max_now, 0.0, tilt);
    if (++self.switching_weapon_now < round_up(self.switching_weapon_max_now))
        return;

    self.switching_weapon_now = 0;
    if (lowering) {
        // The weapon changes here, between lowering and raising; until now the old one is in hand.
        self.weapon_slot_now = self.next_weapon_slot;
        self.arma_now = player_loadout_get_item(self, self.weapon_slot_now);
        self.switching_fase = 1;
        return;
    }
    self.switching_weapon = false;
    self.recoil_from_shooting = 0;
    self.weapon_holder->off_angle_switching = 0;
    self.frames_since_last_swap_weapon = 0;
    // Sent when the switch is complete, so handlers see the new slot and weapon.
    mods_perform_event("weapon_changed", self, self.weapon_slot_before_switch, self.weapon_slot_now, key(self.arma_now));
}

// True while a skill lets the player fire without rounds. He must have fired long enough without a break. Then it lasts for a
// while after the last round, as long as he goes on firing and doesn't change the weapon.
bool update_phantom_bullets(player& self, const loot& weapon)
{
    if (self.switching_weapon || !skill_active("phantom_bullets") || !fire_input_held())
        return false;
    const gun_skill_record window = skills_data("phantom_bullets");
    // With values of 120 and 60, the skill works while shooting_frames is between 121 and 179.
    if (self.shooting_frames <= window.value_1 || self.shooting_frames >= window.value_1 + window.value_2)
        return false;
    if (weapon.ammo_quantity() > 0)
        self.shooting_frames = static_cast<int>(window.value_1) + 1;
    return true;
}

void roll_for_jam(player& self, const loot& weapon)
{
    // Counts as undamaged in the prologue, where only the tutorial's own jam can happen.
    const double durability = map_is(area_id::prologue) ? 100 : weapon.durability();
    if (difficulty_get(difficulty::weapon_jam_enabled) && durability < jams_below) {
        if (self.nojamthanks_timer <= 0 && chance(weapon_jam_chance(durability)))
            weapon.set_jammed(true);
    }
    prologue_try_tutorial_jam(self);
}

void wear_weapon(const loot& weapon, item_id ammo)
{
    // In the prologue durability stays at 51 or more, just above the limit for jams.
    constexpr double fast_wear = 50, least_in_prologue = jams_below + 1;
    if (is_in_shooting_range() || (general_debug() && !debug_switches().debug_fast_wear))
        return;
    const double loss = weapon_wear_of_shot(ammo) * (debug_switches().debug_fast_wear ? fast_wear : 1);
    const double least = map_is(area_id::prologue) ? least_in_prologue : 0;
    weapon.set_durability(std::clamp(weapon.durability() - loss, least, 100.0));
}

void fire(player& self, const loot& weapon)
{
    self.shoot_input = false;
    const item_id gun = self.arma_now;  // a mod's handler of the shot may take it away
    const double aim = direction(self.position(), self.aim_point());
    // Uses the durability before this shot wears the weapon.
    const double damage = worn_damage(self.now_damage, weapon.durability());
    const item_id ammo = item_exists(weapon.ammo_id()) ? weapon.ammo_id() : item_weapon_get_ammo(gun);
    const int pellets = item_ammo_get_number(ammo);
    // A single projectile takes its spread from total_precision, a fan from the weapon's
    // precision.
    shoot(self, aim, damage, pellets == 1 ? self.total_precision : spread_of_precision(self.now_precision));
    rumble(rumble_style::shoot);

    const bool free_of_charge = is_in_shooting_range();
    if (!free_of_charge)
        weapon.set_ammo_quantity(std::clamp(weapon.ammo_quantity() - 1, 0.0, double(most_in_weapon)));
    raid_tally_now().ammo_counter_i_fired = true;
    // Keeps player_action_shoot from firing again during the cooldown.
    self.shooting = true;
    self.set_timer(player::timer_shooting, item_weapon_get_rate_of_fire(gun));
    recoil_kick(self, gun, aim, damage * pellets);
    if (self.is_local())
        wear_weapon(weapon, ammo);
    // Must follow the deduction above: after the last round there is nothing to chamber, so the
    // bolt stays silent.
    if (item_weapon_get_fire_mode(gun) == "bolt_action" && (free_of_charge || weapon.ammo_quantity() > 0))
        self.set_timer(player::timer_bolt_sound, bolt_sound_delay);
}

void pull_trigger(player& self, const loot& weapon, bool phantom)
{
    if (weapon.ammo_quantity() <= 0 && !general_debug() && !phantom) {
        // Only a new press clicks, so holding the button on an empty weapon doesn't repeat the
        // sound.
        if (fire_input_pressed())
            keep_sound_playing(sound_by_name("snd_weapon_empty"), click_priority);
        return;
    }
    // Rolled before the shot: a round that jams is neither fired nor taken from the weapon.
    roll_for_jam(self, weapon);
    if (!weapon.jammed())
        fire(self, weapon);
}

}

void player_action_shoot(player& self)
{
    read_fire_request(self, player_loadout_get_loot(self, self.weapon_slot_now));
    stop_sprint_for_shot(self);
    if (self.switching_weapon)
        run_weapon_switch(self);
    // Blocks fire until the trigger is released.
    if (self.shoot_stop_ani) {
        self.shoot_input = false;
        // The trigger may have been let go in a frame in which this didn't run.
        self.shoot_stop_ani = fire_input_held() && !fire_input_released();
    }
    recoil_update(self);

    // Fetched again, because the switch above may have changed the slot.
    const loot weapon = player_loadout_get_loot(self, self.weapon_slot_now);
    if (self.shoot_input && !item_weapon_can_fire(self.arma_now, weapon.mods())) {
        self.shoot_input = false;
        if (!message_box_shown())
            draw_text_with_box("Essential parts of the weapon are missing");
    }
    const bool phantom = update_phantom_bullets(self, weapon);
    // Comes after the switch and the recoil, so both go on in the hub although shooting is barred.
    if (is_in_hub() && !is_in_shooting_range()) {
        if (fire_input_pressed())
            draw_text_with_box("This is a safe zone!");
        return;
    }
    // Phantom fire needs no request and isn't stopped by a reload; only the cooldown limits it.
    if (weapon && item_exists(self.arma_now) && !self.shooting && (phantom || (self.shoot_input && !self.reloading)))
        pull_trigger(self, weapon, phantom);
}

void player_play_bolt_cycling() { keep_sound_playing(sound_by_name("snd_weapon_bolt"), bolt_priority); }

bool fire_input_held() { return button_held(buttons::left) || gamepad_get(input_action::shoot).value; }
bool fire_input_pressed() { return button_pressed(buttons::left) || gamepad_get(input_action::shoot).pressed; }
bool fire_input_released() { return button_released(buttons::left) || gamepad_get(input_action::shoot).released; }
bool scope_input_held() { return button_held(buttons::right) || gamepad_get(input_action::scope_aiming).value; }

// Wear takes at most a quarter: 40 damage at a durability of 50 becomes 35, and at 0 it is 30.
double worn_damage(double damage, double durability) { return damage * (0.75 + 0.25 * durability / 100); }

double weapon_wear_of_shot(item_id ammo)
{
    constexpr double slow_wear = 0.25;
    // A cartridge with 0.2 and a perk bonus of 0.25 costs 0.15, or 0.0375 with the difficulty
    // option on.
    return item_ammo_get_dur(ammo) * (1 - perk_bonus("gearlover", "durability_decrease_rate"))
        * (difficulty_get(difficulty::weapon_durability_degrade_mult) ? slow_wear : 1);
}

double weapon_jam_chance(double durability)
{
    // In percent: 1.2 at a durability of 40 and 2 at 0. roll_for_jam asks only below 50, where it
    // is just over 1.
    const double percent = (10 - durability / 10) * 0.2;
    return skill_hunter_obtained("nojamthanks") ? percent * skills_hunter_data("nojamthanks", "jam_chance_reduction") : percent;
}
