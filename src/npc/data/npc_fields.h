#pragma once
// The fields of an NPC definition.

#include "core/value.h"

#include <span>
#include <string_view>

// The id of an NPC definition. Ids are interned, so comparing two is cheap.
struct npc_key : key {
    npc_key() = default;
    npc_key(key id) : key(id) {}
    npc_key(std::string_view id) : key(id) {}
    npc_key(const std::string& id) : key(std::string_view(id)) {}
    npc_key(const char* id) : key(std::string_view(id)) {}
};

// The fifty fields that every definition has, in the order in which they are checked. `arma` is the weapon. Only
// `attachment_value` may be missing, for an unarmed NPC.
// clang-format off
#define MORVAST_NPC_FIELDS(X) \
    X(name) X(faction) X(speaker_id) X(trader_id) X(hp) X(damage_melee) X(power) X(spd_not_alerted) X(spd_alerted) \
    X(rotating_angle) X(alert_min_distance) X(alert_radius) X(alert_visual_distance) X(reflexes_minimum) \
    X(reflexes_distance_min) X(reflexes_distance_max) X(reflexes_angle_min) X(reflexes_angle_max) X(aim_factor) \
    X(recoil_crosshair_delay) X(recoil_radius_min) X(recoil_radius_max) X(sweet_angle) X(sweet_angle_chance_min) \
    X(sweet_angle_chance_max) X(prob_attack) X(arma) X(armor) X(backpack) X(ammo_value) X(attachment_value) X(grenade_amount) \
    X(prob_grenade_throw) X(prob_grenade_f1) X(prob_grenade_rgd) X(prob_grenade_flash) X(prob_grenade_immune_flash) \
    X(experience) X(chest_dropped) X(footstep_sound) X(ims_idle) X(ims_move) X(sprite_idle) X(sprite_move) X(sprite_dead) \
    X(state_patrol) X(state_alert) X(prob_idle) X(prob_move) X(prob_grenade_cover)

enum class npc_field {
#define X(name) name,
    MORVAST_NPC_FIELDS(X)
#undef X
    count
};
// clang-format on

key npc_field_name(npc_field field);
std::span<const key> __npc_data_fields();         // the fifty
std::span<const key> __npc_data_shared_fields();  // the four numbers that the preset "general" holds for everybody

// With "{use_preset}" a field takes the preset's value, with "{use_armor}" the armour's sprite. "no_preset" stands for
// no preset.
constexpr std::string_view use_preset = "{use_preset}", use_armor = "{use_armor}", no_preset = "no_preset";
