#pragma once
// How the player handles the weapon in hand between shots: he reloads, unjams and changes it, its fire mode and its ammunition.

#include "items/loot.h"

#include <vector>

class player;

enum reload_state : int { reload_wait, reload_load, reload_mag_in, reload_cock, reload_done };  // for `player::state_reload`

double weapon_reload_seconds(const loot& weapon);  // from empty to full, without masteries and skills

bool player_action_reload(player& self);  // true with a weapon in hand, even if nothing starts
void player_reload_step(player& self);    // when the reload timer runs out
bool player_is_still_loading(const player& self);
void player_stop_loading_cartridges(player& self);  // those loaded so far stay in; does nothing to the loading of a magazine
void player_cancel_reload(player& self);            // rounds that were moved stay in the weapon
bool player_action_change_fire_mode(player& self);
void player_action_change_weapon(player& self, int slot);  // begins the switch; `player_action_shoot` carries it out
void player_action_unjam(player& self);

// The list of ammunition types that the HUD shows while the player chooses one.
struct ammo_choice {
    bool change_ammo_now = false;  // the list is open
    int change_ammo_scelta = 0;    // the selected line
    std::vector<item_id> list_ammo_id;
    std::vector<double> list_ammo_qnt;  // rounds in the inventory
};
ammo_choice& ammo_choice_now();
void ammo_choice_fill(item_id weapon);  // with the types of its calibre that the inventory holds
// Once a frame, in the move state. `force` confirms the selected line of the open list.
bool player_action_change_ammo(player& self, bool force = false);
