#pragma once
// Getters for the values of an NPC definition, each named after its field:
//
//     npc_get_hp("bandit_rookie")
//
// The value stands in the definition itself or, where that says "{use_preset}", in its preset. If the preset "general" lists
// the value as an alias, what the alias stands for is returned. Values are cached, so a call in every frame is cheap. When the
// field holds a pool, which is a list of choices, every call draws one of them. An unknown id or a missing field stops the
// game.

#include "items/item_id.h"
#include "npc/data/npc_fields.h"
#include "npc/data/npc_states.h"
#include "quests/factions.h"

#include <string>
#include <vector>

value npc_get_field(npc_key id, npc_field field);

template <typename T> struct npc_getter {
    npc_field field;

    T operator()(npc_key id) const
    {
        const value found = npc_get_field(id, field);
        if constexpr (std::is_same_v<T, double>)
            return found.number();
        else if constexpr (std::is_same_v<T, value>)
            return found;
        else
            return found.is_text() ? key(found.as_text()) : key();
    }
};

inline constexpr npc_getter<double> npc_get_aim_factor{npc_field::aim_factor};
inline constexpr npc_getter<double> npc_get_alert_min_distance{npc_field::alert_min_distance};
inline constexpr npc_getter<double> npc_get_alert_radius{npc_field::alert_radius};
inline constexpr npc_getter<double> npc_get_alert_visual_distance{npc_field::alert_visual_distance};
inline constexpr npc_getter<double> npc_get_ammo_value{npc_field::ammo_value};
inline constexpr npc_getter<double> npc_get_attachment_value{npc_field::attachment_value};
inline constexpr npc_getter<double> npc_get_damage_melee{npc_field::damage_melee};
inline constexpr npc_getter<double> npc_get_experience{npc_field::experience};
inline constexpr npc_getter<double> npc_get_grenade_amount{npc_field::grenade_amount};
inline constexpr npc_getter<double> npc_get_hp{npc_field::hp};
inline constexpr npc_getter<double> npc_get_ims_idle{npc_field::ims_idle};
inline constexpr npc_getter<double> npc_get_ims_move{npc_field::ims_move};
inline constexpr npc_getter<double> npc_get_power{npc_field::power};
inline constexpr npc_getter<double> npc_get_prob_attack{npc_field::prob_attack};
inline constexpr npc_getter<double> npc_get_prob_grenade_cover{npc_field::prob_grenade_cover};
inline constexpr npc_getter<double> npc_get_prob_grenade_f1{npc_field::prob_grenade_f1};
inline constexpr npc_getter<double> npc_get_prob_grenade_flash{npc_field::prob_grenade_flash};
inline constexpr npc_getter<double> npc_get_prob_grenade_immune_flash{npc_field::prob_grenade_immune_flash};
inline constexpr npc_getter<double> npc_get_prob_grenade_rgd{npc_field::prob_grenade_rgd};
inline constexpr npc_getter<double> npc_get_prob_grenade_throw{npc_field::prob_grenade_throw};
inline constexpr npc_getter<double> npc_get_prob_idle{npc_field::prob_idle};
inline constexpr npc_getter<double> npc_get_prob_move{npc_field::prob_move};
inline constexpr npc_getter<double> npc_get_recoil_crosshair_delay{npc_field::recoil_crosshair_delay};
inline constexpr npc_getter<double> npc_get_reflexes_angle_max{npc_field::reflexes_angle_max};
inline constexpr npc_getter<double> npc_get_reflexes_angle_min{npc_field::reflexes_angle_min};
inline constexpr npc_getter<double> npc_get_reflexes_distance_max{npc_field::reflexes_distance_max};
inline constexpr npc_getter<double> npc_get_reflexes_distance_min{npc_field::reflexes_distance_min};
inline constexpr npc_getter<double> npc_get_reflexes_minimum{npc_field::reflexes_minimum};
inline constexpr npc_getter<double> npc_get_rotating_angle{npc_field::rotating_angle};
inline constexpr npc_getter<double> npc_get_sweet_angle{npc_field::sweet_angle};
inline constexpr npc_getter<double> npc_get_sweet_angle_chance_max{npc_field::sweet_angle_chance_max};

inline constexpr npc_getter<item_id> npc_get_weapon{npc_field::arma};
inline constexpr npc_getter<item_id> npc_get_armor{npc_field::armor};
inline constexpr npc_getter<item_id> npc_get_backpack{npc_field::backpack};
inline constexpr npc_getter<faction_id> npc_get_faction{npc_field::faction};
inline constexpr npc_getter<key> npc_get_base_name{npc_field::name};  // not translated
inline constexpr npc_getter<key> npc_get_chest_dropped{npc_field::chest_dropped};
inline constexpr npc_getter<key> npc_get_trader_id{npc_field::trader_id};
inline constexpr npc_getter<value> npc_get_footstep_sound{npc_field::footstep_sound};

// A sprite's name, a sprite, or "{use_armor}".
inline constexpr npc_getter<value> npc_get_sprite_idle{npc_field::sprite_idle};
inline constexpr npc_getter<value> npc_get_sprite_move{npc_field::sprite_move};
inline constexpr npc_getter<value> npc_get_sprite_dead{npc_field::sprite_dead};

std::string npc_get_name(npc_key id);  // translated, with its placeholders
npc_state npc_get_state_patrol(npc_key id);
npc_state npc_get_state_alert(npc_key id);
key npc_get_preset(npc_key id);

// An NPC's speaker may change while it lives, so code that has the instance reads its `npc_speaker_id` instead. As a reminder,
// this function stops the game unless `allowed` is set.
key npc_get_speaker_id(npc_key id, bool allowed = false);

// Speeds in px a frame. The multiplier is the instance's `current_move_speed_multiplier`; see npc::spd_alerted.
double npc_get_spd_alerted(npc_key id, double multiplier);
double npc_get_spd_not_alerted(npc_key id, double multiplier);

// The smallest and largest radius of the NPC's aim circle (npc/actors/aim_circle.h), in px. Both include the difficulty's
// factor for the aim of people; mutants don't get it.
double npc_get_recoil_radius_min(npc_key id);
double npc_get_recoil_radius_max(npc_key id);

// The share of the damage by other NPCs that this one is spared, from 0 to 1. An unknown id gives 0.
double npc_get_damage_reduction_from_npcs(npc_key id);

// These four stand in the preset "general", and are the same for all NPCs.
double npc_get_alert_visual_distance_h();
double npc_get_recoil_crosshair_speed();
double npc_get_recoil_crosshair_speed_max();
double npc_get_recoil_radius_decrease();

// Return copies of the "ai" blocks of the definition and of its preset, or undefined when there is none.
value npc_get_ai_override(npc_key id);
value npc_get_ai_preset(npc_key id);

bool npc_get_exists(npc_key id);
std::vector<npc_key> npc_get_ids();

// The steps by which the getters work out a value. The first returns a pool as a whole, and doesn't check that the items and
// sprites in it exist.
value npc_get_unchecked(npc_key id, npc_field field);
value npc_get_general(npc_key id, const value& raw, key field);  // replaces "{use_preset}" and aliases
value preset_get_value(key preset, key field);
value preset_general_get_value(key field, const value& raw);  // replaces aliases only

void npc_forget_answers();  // empties the cache; needed after every change to the tables "npc" and "npc_preset"
