#pragma once
// How hard the game is: 55 modifiers, each a number within limits or a switch, that the rules read wherever they need one.
//
// Two modes. In sandbox mode, where the menus work, values live in memory; `difficulty_sandbox_save` writes them to the slot.
// In save mode they are read from the slot and written to it.

#include "core/value.h"

#include <string>
#include <string_view>

enum class difficulty {
    trade_sell_mult,
    loot_item_amount,
    loot_amount_single_item,
    loot_weapon_dur_min,
    loot_weapon_dur_max,
    loot_npc_drop_armor,
    loot_npc_drop_ammo,
    npc_claim_bodies,
    npc_loot_amount,
    loot_backpack_tier1,
    loot_backpack_tier2,
    loot_backpack_tier3,
    trade_item_amount,
    trade_trader_money,
    trade_price_weapon,
    trade_price_armor,
    trade_price_backpack,
    trade_price_ammo,
    trade_price_medication,
    armor_class_03_chance,
    armor_class_03_dur_min,
    armor_class_03_dur_max,
    armor_class_4_chance,
    armor_class_4_dur_min,
    armor_class_4_dur_max,
    armor_class_5_chance,
    armor_class_5_dur_min,
    armor_class_5_dur_max,
    armor_class_6_chance,
    armor_class_6_dur_min,
    armor_class_6_dur_max,
    pro_player_health,
    pro_min_carry_weight,
    pro_hunger_thirst_rate,
    pro_reputation_multiplier,
    pro_exp_multiplier,
    pro_quest_rep,
    pro_quest_money,
    pro_quest_item,
    pro_service_price,
    enemy_human_hp,
    enemy_human_damage,
    enemy_mutant_hp,
    enemy_mutant_damage,
    enemy_human_aim_spread,
    smart_ai,
    hardcore_lose_equipment,
    hardcore_lose_ammo,
    hardcore_lose_medication,
    hardcore_lose_consumable,
    hardcore_lose_keys,
    hardcore_lose_other,
    hardcore_perma_death,
    weapon_jam_enabled,
    weapon_durability_degrade_mult,
    count
};
constexpr int difficulty_count = static_cast<int>(difficulty::count);

// Begins in sandbox mode with every default. `data_store` is the record that screens share: its "difficulty_name" names the
// preset in force, "custom" once a value was changed by hand. Without such a record the name is kept here.
void difficulty_start_up(ref<record> data_store = nullptr);

// For the rules of the game; a switch reads as 1 or 0.
double difficulty_get(difficulty modifier);

// For scripts, which know the names. An unknown name is fatal.
value difficulty_get(std::string_view name);
void difficulty_set(std::string_view name, const value& content);
void difficulty_reset(std::string_view name, std::string_view preset);
void difficulty_reset_all(std::string_view preset);  // "rookie", "standard", "survivor" or "hunter"

void difficulty_set_sandbox(bool sandbox);  // only changes the mode, copies no values
void difficulty_sandbox_load();             // from the slot
void difficulty_sandbox_save();             // to the slot

std::string_view difficulty_get_type(std::string_view name);  // "range" or "toggle"
value difficulty_get_min(std::string_view name);
value difficulty_get_max(std::string_view name);
std::string_view difficulty_get_description(std::string_view name);
std::string_view difficulty_get_internal_name(int position);  // in the order of the table
