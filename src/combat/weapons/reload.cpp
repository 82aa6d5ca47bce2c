/*
 * Runs reloading, switching and unjamming of the player's weapon, and the list for choosing
 * ammunition. A reload is a chain of states: `start_reload` sets the first timer, and each call of
 * `player_reload_step` does one state's work and sets the timer for the next. Magazines pass
 * through once, whereas single cartridges return from loading to waiting until the weapon is full
 * or the rounds run out. Rounds move between the inventory and the weapon's own record, and the
 * ammunition list lives in `choice`, shared by the functions that fill, scroll and confirm it.
 */
#include "combat/weapons/reload.h"

#include "combat/weapons/weapon_in_hand.h"
#include "core/clock.h"
#include "core/lifetime.h"
#include "core/text.h"
#include "engine/input/input.h"
#include "foundation/language.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game_ui/hud/radial_menu.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "items/armed_weapon.h"
#include "items/item_lookups.h"
#include "items/weapons.h"
#include "mods/mod_events.h"
#include "player/input/gamepad.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/gun_skills.h"
#include "progression/masteries.h"
#include "progression/perks.h"
#include "world/location.h"

namespace {

constexpr double handling_priority = 10;

room_state<ammo_choice> choice;

double frames_of(asset_id sound) { return sound_length(sound) * frames_a_second; }

// Returns the slot of the weapon to reload. While the player puts one weapon away, that is already the next one's.
int slot_of(const player& self)
{
    // Lets a reload that is asked for during the first phase of a switch go to the weapon being
    // drawn.
    return self.switching_weapon && self.switching_fase == 0 ? self.next_weapon_slot : self.weapon_slot_now;
}

loot weapon_of(const player& self) { return player_loadout_get_loot(self, slot_of(self)); }

std::string ammo_name(item_id ammo) { return item_exists(ammo) ? item_get_name(ammo) : ""; }

void show_about_ammo(std::string_view text, item_id ammo)
{
    draw_text_with_box(replace_all(language_get_string(text), "[ITEM_NAME]", ammo_name(ammo)), false);
}

// Called once rounds have moved, so the save holds the weapon and the inventory in the same state.
void save_in_hub()
{
    if (is_in_hub())
        db_force_save_soft("pre_raid");
}

// Returns the loose stacks only, because rounds in a container can't be loaded.
std::vector<loot> stacks_of(item_id ammo)
{
    // Collected before any round is taken, so that `load_rounds` can use up stacks without
    // disturbing a loop over the inventory.
    std::vector<loot> found;
    const ref<array> items = inventory_get_items();
    for (const value& entry : *items)
        if (const loot stack(entry); stack.item() == ammo && stack.quantity() > 0)
            found.push_back(stack);
    return found;
}

double rounds_of(item_id ammo)
{
    double rounds = 0;
    for (const loot& stack : stacks_of(ammo))
        rounds += stack.quantity();
    return rounds;
}

// Returns the fitting type of which the player carries the most rounds, if they are more than the
// weapon holds now. Of two equal ones it is the first.
item_id most_plentiful_ammo(const loot& weapon)
{
    item_id best = no_item;
    // Starting from the loaded rounds keeps a weapon with 12 rounds from being emptied for a type
    // with only 10.
    double most = weapon.ammo_quantity();
    const ref<array> items = inventory_get_items();
    for (const value& entry : *items) {
        const loot stack(entry);
        if (stack.quantity() <= 0 || !item_ammo_fits_weapon(stack.item(), weapon.item()))
            continue;
        // Compares totals, not stacks: stacks of 20 and 15 count as 35 and beat a single one of
        // 30. The strict comparison keeps the first type when two are equal.
        if (const double rounds = rounds_of(stack.item()); rounds > most) {
            best = stack.item();
            most = rounds;
        }
    }
    return best;
}

void unload_and_take(const loot& weapon, item_id ammo)
{
    // Both must be read before the record is overwritten, or the old rounds couldn't go back to
    // the inventory.
    const item_id old_ammo = weapon.ammo_id();
    const double old_rounds = weapon.ammo_quantity();
    weapon.set_ammo_quantity(0);
    weapon.set(loot_key::ammo_id, value_of(ammo));
    if (item_exists(old_ammo))
        inventory_add_item(old_ammo, old_rounds);
}

void start_reload(player& self, const loot& weapon)
{
    const asset_id mag_out = item_weapon_get_sound_mag_out(weapon.item());
    // The mastery bonus shortens or lengthens just this first wait; the later ones follow the
    // sounds and the reload time.
    self.set_timer(
        player::timer_reload, frames_of(mag_out) * get_mastery_bonus(item_weapon_get_type(weapon.item()), "reload_speed"));
    self.reloading = true;
    self.state_reload = reload_wait;
    // Decided now, because after loading the weapon is no longer empty. A change of ammunition
    // empties it first, so a magazine weapon is cocked then too.
    self.reload_cocking = weapon.ammo_quantity() <= 0 && item_weapon_get_reload_type(weapon.item()) == "magazine";
    play_sound(mag_out, handling_priority);
}

// A type that isn't listed gets the magazine sound. The same choice sets the length of the wait,
// so sound and timing stay together.
asset_id load_sound(key reload_type)
{
    if (reload_type == "sniper_single")
        return sound_by_name("snd_reload_shell_sniper");
    return sound_by_name(reload_type == "shotgun_single" ? "snd_reload_shell_shotgun" : "snd_reload_magazine");
}

void load_rounds(player& self, const loot& weapon)
{
    const key reload_type = item_weapon_get_reload_type(weapon.item());
    // With the perk, a weapon that holds two rounds fills both in one step like a magazine.
    const bool all_at_once = reload_type == "magazine"
        || (skill_active("reload_artist_double_barrel") && item_weapon_get_magazine(weapon.item()) == 2);
    const std::vector<loot> stacks = stacks_of(weapon.ammo_id());
    // Never negative, even if the weapon holds more than its present magazine size.
    double wanted = std::max(0.0, player_loadout_get_magazine_size(self, slot_of(self)) - weapon.ammo_quantity());
    // False once the weapon is full or no rounds are left, which is what ends the loop of single
    // cartridges. With 6 of 8 loaded, two passes load one each, and the third finds nothing wanted
    // and moves on.
    const bool one_cartridge = !all_at_once && !stacks.empty() && wanted > 0;
    if (one_cartridge)
        wanted = 1;
    if (one_cartridge || (all_at_once && !stacks.empty()))
        play_sound(load_sound(reload_type), handling_priority);

    // Goes on into the next stack when one runs out: 30 wanted from stacks of 20 and 15 takes 20,
    // then 10.
    for (const loot& stack : stacks) {
        const double moved = std::min(wanted, stack.quantity());
        if (moved <= 0)
            break;
        weapon.set_ammo_quantity(weapon.ammo_quantity() + moved);
        loot_decrement(stack, moved, false);
        wanted -= moved;
    }
    // Back to waiting means another reach for a cartridge; otherwise the weapon is closed.
    self.state_reload = one_cartridge ? reload_wait : reload_mag_in;
    // Set even if nothing was loaded, since without a timer the reload would stop here.
    self.set_timer(player::timer_reload, frames_of(load_sound(reload_type)));
    save_in_hub();
}

// `now_reload_time` belongs to the weapon that is still in hand, so the time of the next one is worked out here.
double reload_frames(const player& self, const loot& weapon)
{
    return nearest_whole(slot_of(self) == self.weapon_slot_now ? self.now_reload_time : player_reload_time(self, weapon));
}

// A perk prevents the next jam for a while, whether the last one was cleared by a reload or by hand.
void keep_next_jam_away(player& self)
{
    if (skill_hunter_obtained("nojamthanks"))
        self.nojamthanks_timer = frames_a_second * skills_hunter_data("nojamthanks", "jam_immune_time_seconds");
}

// The next state begins when the sound ends.
void play_and_wait(player& self, asset_id sound)
{
    play_sound(sound, handling_priority);
    self.set_timer(player::timer_reload, frames_of(sound));
}

void scroll_ammo_list()
{
    const bool up = wheel_up() || gamepad_get(input_action::navigation_up).pressed;
    const bool down = wheel_down() || gamepad_get(input_action::navigation_down).pressed;
    // Stays 0 for an empty list, so that the clamp below has a valid range. Pressing up and down
    // together cancels out.
    const int last = std::max(static_cast<int>(choice->list_ammo_id.size()) - 1, 0);
    choice->change_ammo_scelta = std::clamp(choice->change_ammo_scelta + up - down, 0, last);
}

void confirm_ammo_choice(player& self)
{
    // Closes the list before the checks, so a choice that changes nothing still ends it.
    choice->change_ammo_now = false;
    if (choice->list_ammo_id.empty())
        return;
    const loot weapon = weapon_of(self);
    // The index is in range because `scroll_ammo_list` runs just before and clamps it.
    // `ammo_choice_fill` doesn't reset it, so it may come from a longer list.
    const item_id chosen = choice->list_ammo_id[choice->change_ammo_scelta];
    // The list may have been made for the other weapon.
    if (!weapon || chosen == weapon.ammo_id() || !item_ammo_fits_weapon(chosen, weapon.item()))
        return;
    // Empties the weapon first; `start_reload` then sees 0 rounds.
    unload_and_take(weapon, chosen);
    start_reload(self, weapon);
    save_in_hub();
}

void open_ammo_list(const player& self)
{
    choice->change_ammo_now = true;
    draw_text_with_box(language_get_string("ammo.type.currently_using") + " " + ammo_name(weapon_of(self).ammo_id()), false);
    ammo_choice_fill(self.arma_now);
}

}

// The time for an empty weapon: the cocking of a magazine weapon is always counted, though a
// reload with rounds left skips it.
double weapon_reload_seconds(const loot& weapon)
{
    const item_id gun = weapon.item();
    const key type = item_weapon_get_reload_type(gun);
    // The item's time is in frames, while sound lengths are in seconds.
    const double reach = item_weapon_get_modded_stats(gun, weapon.mods()).reload_time / frames_a_second;
    const double ends = sound_length(item_weapon_get_sound_mag_out(gun)) + sound_length(item_weapon_get_sound_mag_in(gun));
    // One reach and one load. If both ends together take 1 second and this takes 1 too, five
    // single cartridges need 1 + 6 = 7 seconds.
    const double load = reach + sound_length(load_sound(type));
    if (type == "magazine")
        return ends + load + sound_length(item_weapon_get_sound_cocking(gun));
    // After the last cartridge the player tries to load one more, and only then finds the weapon full.
    return ends + load * (item_weapon_get_modded_magazine_size(gun, weapon.mods()) + 1);
}

// Returns false only without a weapon. Lacking ammunition counts as handled, because the player
// has been told.
bool player_action_reload(player& self)
{
    const loot weapon = weapon_of(self);
    if (!weapon)
        return false;
    // The loaded type keeps priority while any loose rounds of it remain; only then is another
    // considered, and only if the setting allows it.
    const bool has_loaded_type = item_ammo_fits_weapon(weapon.ammo_id(), weapon.item()) && rounds_of(weapon.ammo_id()) > 0;
    const item_id other = !has_loaded_type && settings_get(setting::auto_switch_ammo) ? most_plentiful_ammo(weapon) : no_item;
    if (!has_loaded_type && !item_exists(other)) {
        show_about_ammo("ui.no_ammo_reload", weapon.ammo_id());
        return true;
    }
    // Must precede the unloading, or a second press could swap the ammunition in the middle of a
    // reload.
    if (self.reloading)
        return true;
    if (item_exists(other)) {
        unload_and_take(weapon, other);
        show_about_ammo("ui.auto_switching_ammo", other);
    }
    // After an automatic switch the weapon holds 0, so this passes. A full weapon starts nothing.
    if (weapon.ammo_quantity() < player_loadout_get_magazine_size(self, slot_of(self))) {
        start_reload(self, weapon);
        mods_weapon_perform_event(weapon.item(), weapon_event::weapon_reload, self);
    }
    return true;
}

void player_reload_step(player& self)
{
    if (!self.reloading)
        return;
    // Fetched anew at each step, because the weapon may have left its slot since the last one.
    const loot weapon = weapon_of(self);
    if (!weapon)
        return player_cancel_reload(self);

    switch (self.state_reload) {
    case reload_wait:
        // The reach for the magazine or cartridge; nothing moves yet.
        self.set_timer(player::timer_reload, reload_frames(self, weapon));
        self.state_reload = reload_load;
        break;
    // `load_rounds` picks the next state itself.
    case reload_load: load_rounds(self, weapon); break;
    case reload_mag_in:
        play_and_wait(self, item_weapon_get_sound_mag_in(weapon.item()));
        // Asked before the flag is cleared, so the perk starts only if the weapon really was
        // jammed.
        if (weapon.jammed())
            keep_next_jam_away(self);
        weapon.set_jammed(false);
        self.state_reload = reload_cock;
        break;
    case reload_cock:
        // Taking the flag back keeps the cocking to once a reload. Without it a timer of one frame
        // still leads to the last state.
        if (std::exchange(self.reload_cocking, false))
            play_and_wait(self, item_weapon_get_sound_cocking(weapon.item()));
        else
            self.set_timer(player::timer_reload, 1);
        weapon.set_jammed(false);
        self.state_reload = reload_done;
        break;
    // Reached from `reload_done`: cancelling also serves as the normal end, since the rounds are
    // already in the weapon.
    default: player_cancel_reload(self); save_in_hub();
    }
}

// Leaves the timer alone. When it runs out, the weapon is closed with the cartridges loaded so
// far. Magazine reloads can't be cut short this way.
void player_stop_loading_cartridges(player& self)
{
    const key type = item_weapon_get_reload_type(weapon_of(self).item());
    if (player_is_still_loading(self) && (type == "shotgun_single" || type == "sniper_single"))
        self.state_reload = reload_mag_in;
}

// Relies on the order of the states: waiting and loading must come before the others.
bool player_is_still_loading(const player& self) { return self.reloading && self.state_reload <= reload_load; }

// Rounds already moved stay in the weapon; only the remaining steps are dropped.
void player_cancel_reload(player& self)
{
    self.reloading = false;
    self.reload_cocking = false;
    self.stop_timer(player::timer_reload);
}

bool player_action_change_fire_mode(player& self)
{
    const loot weapon = weapon_of(self);
    if (!weapon)
        return true;
    std::string text = ammo_name(weapon.ammo_id());
    // Asks the item, not the current setting, so a weapon set to single shots can still go back.
    // Other weapons just show their ammunition.
    if (item_weapon_get_fire_mode(weapon.item()) == "automatic") {
        const bool to_single = weapon.weapon_fire_mode() == "automatic";
        player_loadout_set_fire_mode(slot_of(self), key(to_single ? "semi_automatic" : "automatic"));
        play_sound(sound_by_name("snd_weapon_mode"), handling_priority);
        text =
            language_get_string(to_single ? "stats.fire_mode_semi_automatic" : "stats.fire_mode_automatic") + " (" + text + ")";
    }
    draw_text_with_box(text, false);
    return true;
}

void player_action_change_weapon(player& self, int slot)
{
    if (slot == self.weapon_slot_now)
        return;
    // A second switch in the middle of the first keeps the slot from which the player started.
    if (!self.switching_weapon)
        self.weapon_slot_before_switch = self.weapon_slot_now;
    // Comes before the slots change. Otherwise `slot_of` would name the new weapon, and a running
    // reload would go on there.
    player_cancel_reload(self);
    self.switching_weapon = true;
    self.next_weapon_slot = slot;
    self.switching_fase = 0;
}

void player_action_unjam(player& self)
{
    // Always the weapon in hand, even during a switch, unlike the functions that use `slot_of`.
    player_loadout_set_jammed(self.weapon_slot_now, false);
    play_sound(sound_by_name("snd_weapon_jam_free"), handling_priority);
    keep_next_jam_away(self);
}

ammo_choice& ammo_choice_now() { return *choice; }

void ammo_choice_fill(item_id weapon)
{
    // Both lists are filled together, so the same index gives a type and its rounds. Types without
    // loose rounds are left out, and the result may be empty.
    choice->list_ammo_id.clear();
    choice->list_ammo_qnt.clear();
    for (const key ammo : caliber_ammo_data(item_weapon_get_caliber(weapon))) {
        if (const double rounds = rounds_of(ammo); rounds > 0) {
            choice->list_ammo_id.push_back(ammo);
            choice->list_ammo_qnt.push_back(rounds);
        }
    }
}

bool player_action_change_ammo(player& self, bool force)
{
    const ActionData& north = gamepad_get(gamepad_input::face_north);
    const bool ammo_key = kb_pressed(input_action::change_ammo);
    // Any other key closes the list without a change.
    if (key_pressed(keys::any) && !ammo_key && !force)
        choice->change_ammo_now = false;

    // Opening is in the other branch, so the press that opens the list can't also confirm it in
    // the same call.
    if (choice->change_ammo_now) {
        scroll_ammo_list();
        // On a gamepad, holding the button opens the list and letting go confirms.
        if (force || ammo_key || gamepad_hold_released(north) || radial_menu_is_open())
            confirm_ammo_choice(self);
    } else if (ammo_key || (north.value && north.duration == gamepad_hold_frames())) {
        if (item_exists(self.arma_now) && !self.reloading && !self.switching_weapon)
            open_ammo_list(self);
    }
    // Runs last, so a list opened while walking, while shooting or with nothing to offer closes in
    // the same call.
    if (choice->list_ammo_id.empty() || self.shoot_input || self.hspd != 0 || self.vspd != 0)
        choice->change_ammo_now = false;
    return true;
}
