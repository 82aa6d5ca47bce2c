/*
 * Opens a radial menu when one of its two actions is pressed, with options made anew from the
 * player's present equipment. An option carries a function to be run later, so it holds its slot
 * or ammo by value. Pictures come either as a sprite, scaled here, or as the loot found in a slot.
 * The right menu is for raids only; the left one isn't, and it grows with the hub and the weapon
 * in hand.
 */
#include "player/input/gamepad_menus.h"

#include "combat/weapons/bolt.h"
#include "combat/weapons/reload.h"
#include "combat/weapons/weapon_in_hand.h"
#include "combat/weapons/weapon_lights.h"
#include "foundation/language.h"
#include "game_ui/hud/radial_menu.h"
#include "inventory/inventory.h"
#include "items/item_definitions.h"
#include "player/input/gamepad.h"
#include "player/interact/screen_actions.h"
#include "player/item_use.h"
#include "player/loadout.h"
#include "player/player.h"
#include "ui/layers.h"
#include "world/location.h"

namespace {

// Takes the icon of the first attachment that has one, going through the weapons in order. Without
// any, the empty sprite makes action_option() leave out the scaling.
template <typename Containers> sprite_id first_icon(const Containers& weapons)
{
    for (const auto& attachments : weapons)
        for (const auto& light : attachments)
            if (light.icon)
                return light.icon;
    return {};
}

// The icon fills its slot, whatever its own size.
RadialOption action_option(std::function<void()> action, sprite_id icon, std::string text)
{
    constexpr double side = 16;
    RadialOption option{.script_to_run = std::move(action), .icon_sprite = icon, .text = std::move(text)};
    if (icon) {
        const sprite_facts& facts = sprite_info(icon);
        // The longer side decides: 32 by 16 px gets 0.5 and fills the 16 px, while 4 by 4 px would
        // need 4 and is held at 3.
        const double scale = std::min(side / std::max(facts.width, facts.height), 3.0);
        option.sprite_scale = scale / radial_menu::icon_scale;
        // Shifts the icon by the distance from its origin to its middle: 32 px wide with the
        // origin at 0 and a scale of 0.5 gives 8, a centred origin gives 0.
        option.sprite_x = (facts.width / 2.0 - facts.origin.x) * scale;
        option.sprite_y = (facts.height / 2.0 - facts.origin.y) * scale;
    }
    return option;
}

std::vector<RadialOption> right_options(const player& who)
{
    std::vector<RadialOption> options;
    for (int i = 0; i < quick_slot_count; ++i) {
        const key slot = loadout_slot(first_quick_slot_code + i).placement();
        options.push_back(
            {.script_to_run = [slot] { inventory_use_quick_slot(slot); }, .icon_struct = inventory_find_loot(slot)});
    }
    options.push_back(action_option(
        player_action_toggle_laser, first_icon(who.laser_container_array), language_get_string("controls.menu.laser_on_off")));
    options.push_back(action_option(
        player_action_toggle_torch, first_icon(who.torch_container_array), language_get_string("controls.menu.torch_on_off")));
    return options;
}

std::vector<RadialOption> left_options(const player& who)
{
    RadialOption headset = action_option(player_action_toggle_headset, {}, language_get_string("controls.menu.headset_on_off"));
    // The option was made without a sprite; its picture is the loot in the headset slot.
    headset.icon_struct = inventory_find_loot(placement::headset);
    const RadialOption bolt =
        action_option(player_action_throw_bolt_spawer, "s_bolt", language_get_string("controls.menu.throw_bolt"));
    std::vector options{headset,
        action_option(player_action_weapon_closeup, "s_radial_icon_weapon_closeup",
            language_get_string("controls.menu.close_up_of_the_weapon")),
        bolt};
    if (is_in_hub())
        options.push_back(action_option(
            player_action_teleport_to_npc, "s_radial_icon_quick_move", language_get_string("controls.menu.teleport_to_npc")));
    if (item_is_null(who.arma_now))
        return options;
    // Fills the list that the loop reads. Without it the loop would offer whatever the list held
    // before.
    ammo_choice_fill(who.arma_now);
    for (const item_id ammo : ammo_choice_now().list_ammo_id) {
        const auto load = [ammo] { player_loadout_set_ammo_and_start(ammo); };
        options.push_back(action_option(load, item_get_sprite_inv(ammo), item_get_name(ammo)));
        options.back().arg_in = ammo;
    }
    return options;
}

}

void gamepad_step_radial_menus()
{
    const bool right = gamepad_get(input_action::radial_menu_right).pressed;
    const bool left = gamepad_get(input_action::radial_menu_left).pressed;
    // A press is dropped, not kept for later, while there is no player, a screen takes the input
    // or the weapon is being looked at.
    if ((!right && !left) || !player_exists_local() || uiDefaultOnion().HasInputReceiver()
        || player_local_state_is(player_state::weapon_look))
        return;
    if (right && is_in_raid())
        create_radial_menu(right_options(*local_player()));
    if (left)
        create_radial_menu(left_options(*local_player()));
}
