// The ordinary state. Of the actions that exclude each other, only the first that is asked for in a frame happens.

#include "player/state_handlers.h"

#include "combat/weapons/bolt.h"
#include "combat/weapons/reload.h"
#include "combat/weapons/scope.h"
#include "combat/weapons/shoot.h"
#include "combat/weapons/shooting_range.h"
#include "combat/weapons/trigger.h"
#include "combat/weapons/weapon_in_hand.h"
#include "combat/weapons/weapon_lights.h"
#include "game_ui/hud/radial_menu.h"
#include "game_ui/message_box.h"
#include "items/weapons.h"
#include "player/camera.h"
#include "player/input/gamepad.h"
#include "player/interact/interaction_list.h"
#include "player/interact/screen_actions.h"
#include "player/loadout.h"
#include "player/movement.h"
#include "player/player.h"
#include "player/quest_triggers.h"
#include "progression/gun_skills.h"

namespace {

// In px. While the aim has moved the view this far, the inventory doesn't open, and nearby people and containers aren't offered.
constexpr double camera_reach = 200;

struct key_action {
    input_action action;
    bool (*run)(player& self);  // true when it did something
};
// clang-format off
constexpr key_action key_actions[] = {
    {input_action::switch_shoot_mode, player_action_change_fire_mode},
    {input_action::map,               [](player&) { return player_action_open_minimap(); }},
    {input_action::device,            [](player&) { return player_action_open_pda(); }},
    {input_action::bolt,              [](player&) { return player_action_throw_bolt(); }},
    {input_action::weapon_look,       [](player&) { return player_action_weapon_closeup(); }},
    {input_action::headset,           [](player&) { return player_action_toggle_headset(); }},
    {input_action::torch,             [](player&) { return player_action_toggle_torch(); }},
    {input_action::laser,             [](player&) { return player_action_toggle_laser(); }},
};
// clang-format on

// A tap on the gamepad asks for both slots. Asking for the slot in hand does nothing, so the tap changes to the other one.
void choose_weapon(player& self)
{
    const bool tapped = gamepad_hold_released_lessthan(gamepad_get(gamepad_input::face_north)) && !aims_at_dummy_field();
    if (tapped || kb_pressed(input_action::weapon1))
        player_action_change_weapon(self, 1);
    if (tapped || kb_pressed(input_action::weapon2))
        player_action_change_weapon(self, 2);
}

bool clear_jam(player& self)
{
    if (!kb_pressed(input_action::fix_jam) || !player_loadout_get_jammed(self, self.weapon_slot_now))
        return false;
    player_action_unjam(self);
    return true;
}

// Drops the magazine with the cartridges in it, which shortens the reload.
void speed_reload(player& self)
{
    if (!self.reloading || self.switching_weapon || !skill_active("reload_artist_speed_reload"))
        return;
    const double rounds = player_loadout_get_ammo(self, self.weapon_slot_now);
    const bool asked = kb_pressed(input_action::reload);
    if (item_weapon_get_reload_type(self.arma_now) != "magazine") {
        if (asked)
            draw_text_with_box("Speed Reload not allowed with this magazine type.");
        return;
    }
    if ((!asked && rounds > 0) || !player_is_still_loading(self) || self.timer_left(player::timer_reload) <= 1)
        return;
    self.set_timer(player::timer_reload, 1);
    self.state_reload = reload_load;
    for (int round = 0; round < rounds; ++round)
        spawn_shell(self);
    player_loadout_set_ammo(self.weapon_slot_now, 0);
}

bool reload(player& self)
{
    const bool taken = kb_pressed(input_action::reload) && player_action_reload(self);
    if (fire_input_pressed())
        player_stop_loading_cartridges(self);
    return taken;
}

bool open_inventory_or_look_around(player& self)
{
    const player_camera* const camera = the_camera();
    if (self.reloading || !camera || camera->lead_over(self) >= camera_reach)
        return false;
    if (kb_pressed(input_action::inventory) && !radial_menu_is_open()) {
        player_action_open_inventory();
        return true;
    }
    player_collect_nearby_interactables(self);
    return false;
}

bool run_key_action(player& self)
{
    return std::ranges::any_of(key_actions, [&](const key_action& row) { return kb_pressed(row.action) && row.run(self); });
}

}

void player_state_move(player& self)
{
    player_movement(self, 1, true, true);
    player_unstick(self);
    choose_weapon(self);
    player_action_shoot(self);

    // A player who begins to use an item stays in this state for the first frames. None of the actions that
    // exclude each other may begin then.
    bool taken = self.arms_holder || player_action_quick_slot() || clear_jam(self);
    speed_reload(self);
    player_reset_interactable();
    taken = taken || (kb_pressed(input_action::quick_move) && player_action_teleport_to_npc());
    taken = taken || reload(self) || open_inventory_or_look_around(self);
    player_action_change_ammo(self);
    player_position_laser(self);
    taken = taken || run_key_action(self);
    player_update_weapon_torch(self);
    player_update_weapon_laser(self);
    player_all_quest_triggers(self);
    if (!taken && self.state == player_state::move) {
        player_collect_interactables(self);
        player_choose_interaction(self);
    }
    player_handle_scope_aiming(self);
}
