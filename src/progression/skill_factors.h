#pragma once
// The skill factors: numbers through which the player's skills and the hub base change the rest of the game.

// Mods know them by number, so the order stays.
// clang-format off
enum class sk : int {
    stamina, max_weight, free_run, move_overkg, run_cost,  // 0
    run_speed, stamina_regen, loot_speed, more_loot, see_chest,  // 5
    en_sight_range, en_long_detection, damage_undetected, en_out_camera, en_longer_visible,  // 10
    more_stash, recoil, reload_speed, ergonomics_while_aiming, damage_while_aiming,  // 15
    bullet_time_while_aiming, sell_price, trader_have_more_money, trader_sell_more_items, trader_have_more_quest,  // 20
    increase_quest_reward, craft_basic_medicine, craft_advance_medicine, heal_animation_speed, heal_duration,  // 25
    mod_weapon_1, mod_weapon_2, weapon_durability_loss, modder, cook_basic,  // 30
    cook_advance, cook_nutrition_food, cook_costa_meno, nutritionist_hp, nutritionist_stamina,  // 35
    craftmanship_1, engineer, manual_work, hp, chance_bleeding,  // 40
    restore_bleeding, restore_hp, restore_rad, bed_restore_hp, bed_restore_rad,  // 45
    bed_restore_energy, bed_restore_thirst, exp_gain_time_max, exp_rate_all, restore_fatigue,  // 50
    restore_wound, rate_hunger, rate_thirst, scrap_item_ottenuti, exp_rate_cardio,  // 55
    rate_fatigue, exp_rate_shooting, weapon_damage, provide_scrap_material, provide_scrap_food,  // 60
    provide_scrap_med, provide_scrap_ammo, provide_random_item, more_scrap_from_item, repair_all,  // 65
    repair_all_rate, kitchen_built, survival_bonus, survival_malus, infirmary_built,  // 70
    ammo_built, ammo_built_tier2,  // 75
};
// clang-format on
constexpr int sk_k_count = 77;
double sk_k(sk factor);

void lista_skill_factor();                // works them out anew from skills and hub base, in every frame
void sk_k_add(sk factor, double amount);  // changes a factor until then
void sk_k_set(sk factor, double amount);
