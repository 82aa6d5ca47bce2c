/*
 * Works out the factors that skills and base modules have on the game, from tables of terms. A set
 * starts with the defaults of factor_rows; skill_factors_from adds the terms of the skills, and
 * add_module_factors adds those of one module at one level to a set that already exists. The terms
 * of nutritionist are left out of the set and asked for through nutritionist_factor. The two
 * figure functions read single numbers from the same tables by label, so a text that shows them
 * follows a change to the tables.
 */
#include "progression/skill_factor_table.h"

#include "core/find.h"
#include "foundation/helpers.h"

#include <cmath>

namespace {

// A row belongs to the `sk` of the same number, so the rows have to stay in the order of that
// enum: a row put in or moved shifts the defaults and labels of the others.
struct factor_row {
    std::string_view label;
    // What the terms are added to. Run cost starts at 1, so a sprinter of level 5 gets 1 - 0.3 -
    // 0.1 = 0.6, while stamina starts at 0 and the terms are the whole amount.
    double unskilled;
};
// clang-format off
constexpr factor_row factor_rows[sk_k_count] = {
    {"stamina", 0}, {"max weight", 0}, {"free run", 0},
    {"move overkg", 0}, {"run cost", 1}, {"run speed", 1},
    {"stamina regen", 1}, {"loot speed", 1}, {"More loot", 1},
    {"see chest", 0}, {"En sight range", 1}, {"En long detection", 1},
    {"damage undetected", 1}, {"en out camera", 0}, {"en longer visible", 1},
    {"more stash", 1}, {"recoil", 1}, {"reload_speed", 1},
    {"ergonomics_while_aiming", 1}, {"damage_while_aiming", 1}, {"bullet_time_while_aiming", 0},
    {"sell_price", 1}, {"trader_have_more_money", 1}, {"trader_sell_more_items", 1},
    {"trader_have_more_quest", 1}, {"increase_quest_reward", 1}, {"craft_basic_medicine", 0},
    {"craft_advance_medicine", 0}, {"heal_animation_speed", 1}, {"heal_duration", 1},
    {"mod_weapon_1", 0}, {"mod_weapon_2", 0}, {"weapon_durability_loss", 1},
    {"modder", 1}, {"cook_basic", 0}, {"cook_advance", 0},
    {"cook_nutrition_food", 1}, {"cook_costa_meno", 1}, {"nutritionist_hp", 0},
    {"nutritionist_stamina", 0}, {"craftmanship_1", 0}, {"engineer", 0},
    {"manual_work", 0}, {"hp", 0}, {"chance_bleeding", 1},
    {"restore_bleeding", 1}, {"restore_hp", 0}, {"restore_rad", 0},
    {"bed_restore_hp", 1}, {"bed_restore_rad", 1}, {"bed_restore_energy", 1},
    {"bed_restore_energy", 1}, {"exp_gain_time_max", 0}, {"exp_rate_all", 1},
    {"restore_fatigue", 1}, {"restore_wound", 1}, {"rate_hunger", 1},
    {"rate_thirst", 1}, {"scrap_item_ottenuti", 1}, {"exp_rate_cardio", 1},
    {"rate_fatigue", 1}, {"exp_rate_shooting", 1}, {"weapon_damage", 1},
    {"provde_scrap_material", 0}, {"provide_scrap_food", 0}, {"provide_scrap_med", 0},
    {"provide_scrap_ammo", 0}, {"provide_random_item", 0}, {"more_scrap_from_item", 1},
    {"repair_all", 0}, {"repair_all_rate", 1}, {"kitchen_built", 0},
    {"survival_bonus", 1}, {"survival_malus", 1}, {"infirmary_built", 0},
    {"ammo_built", 0}, {"ammo_built_tier2", 0},
};
// clang-format on

// All terms are added to the factor's default.
enum class counts { whole_levels, fractions, fractions_above_0, while_nourished };
// One skill may have several terms, and one factor may get terms from several skills, which simply
// add up.
struct skill_term {
    legacy_skill skill;
    sk factor;
    // `at_first` comes in full at level 0 already, and `a_level` is added for each level: a jogger
    // of level 3 gets 10 + 2 * 3 = 16 stamina. Without an `a_level` the term stays the same at all
    // levels.
    double at_first, a_level = 0;
    // By default a fraction of a level gives nothing until the next whole one. `fractions_above_0`
    // is for base skills, which stand at 0 before anything is learnt: without it, medicine would
    // give its `at_first` of 1 from the start.
    counts by = counts::whole_levels;
};
using skill = legacy_skill;
// clang-format off
constexpr skill_term skill_terms[] = {
    {skill::fitness,      sk::stamina, 0, 2},
    {skill::jogger,       sk::stamina, 10, 2},
    {skill::jogger,       sk::free_run, 20, 2},
    {skill::mule,         sk::move_overkg, 1},
    {skill::mule,         sk::max_weight, 5, 0.6},
    {skill::sprinter,     sk::stamina, 5, 1},
    {skill::sprinter,     sk::run_speed, 0.05, 0.01},
    {skill::sprinter,     sk::run_cost, -0.3, -0.02},

    {skill::style,        sk::loot_speed, 0, 0.03},
    {skill::loot_goblin,  sk::loot_speed, 0.3, 0.03},
    {skill::loot_goblin,  sk::see_chest, 1},
    {skill::loot_goblin,  sk::more_loot, 0.2, 0.02},
    {skill::stealth,      sk::en_sight_range, -0.1, -0.01},
    {skill::stealth,      sk::en_long_detection, 1, 0.05},
    {skill::stealth,      sk::damage_undetected, 0.1, 0.02},
    {skill::scout,        sk::loot_speed, 0.1, 0.02},
    {skill::scout,        sk::en_longer_visible, 0.2, 0.03},
    {skill::scout,        sk::more_stash, 0.3, 0.02},

    {skill::shooting,     sk::recoil, 0, -0.02},
    {skill::shooting,     sk::reload_speed, 0, -0.01},
    {skill::gun_operator, sk::recoil, -0.15, -0.02},
    {skill::gun_operator, sk::reload_speed, -0.05, -0.01},
    {skill::fast_hands,   sk::recoil, -0.05, -0.01},
    {skill::fast_hands,   sk::reload_speed, -0.2, -0.02},
    {skill::sniper,       sk::ergonomics_while_aiming, 1, 0.1},
    {skill::sniper,       sk::damage_while_aiming, 0.5, 0.08},
    {skill::sniper,       sk::bullet_time_while_aiming, 1},

    {skill::charisma,     sk::sell_price, 0, 0.01},
    {skill::charisma,     sk::trader_have_more_money, 0, 0.02},
    {skill::charm,        sk::trader_have_more_money, 0.5, 0.06},
    {skill::storage,      sk::trader_sell_more_items, 0.5, 0.05},
    {skill::workaholic,   sk::trader_have_more_quest, 2},
    {skill::workaholic,   sk::increase_quest_reward, 0.3, 0.03},

    {skill::medicine,     sk::craft_basic_medicine, 1, 0, counts::fractions_above_0},
    {skill::field_medic,  sk::heal_animation_speed, 1, 0.1},
    {skill::field_medic,  sk::heal_duration, 0.4, 0.06},
    {skill::pharmacist,   sk::craft_advance_medicine, 1},

    {skill::gunsmith,     sk::mod_weapon_1, 1, 0, counts::fractions_above_0},
    {skill::gunsmith,     sk::weapon_durability_loss, 0, -0.03, counts::fractions_above_0},
    {skill::modder,       sk::modder, 0.15, 0.03, counts::fractions},
    {skill::gear_lover,   sk::weapon_durability_loss, -0.2, -0.05, counts::fractions},

    {skill::cooking,      sk::cook_basic, 1, 0, counts::fractions_above_0},
    {skill::cooking,      sk::cook_nutrition_food, 0, 0.03, counts::fractions_above_0},
    {skill::chef,         sk::cook_advance, 1},
    {skill::chef,         sk::cook_costa_meno, -0.25},
    {skill::chef,         sk::cook_nutrition_food, 0.3, 0.05, counts::fractions},
    {skill::nutritionist, sk::nutritionist_hp, 10, 2, counts::while_nourished},
    {skill::nutritionist, sk::nutritionist_stamina, 15, 2, counts::while_nourished},
};
// clang-format on

struct module_term {
    base_component module;
    sk factor;
    // Each number is the total at that level, not a step on top of the level before. Levels left
    // out of a row are 0, so they add nothing.
    std::array<double, 4> by_level;  // 1 to 4
};
// clang-format off
constexpr module_term module_terms[] = {
    {base_component::med_station,    sk::chance_bleeding, {-0.1, -0.2, -0.3}},
    {base_component::med_station,    sk::hp, {0, 5, 10}},
    {base_component::med_station,    sk::restore_hp, {0, 0.0333 / 60, 0.0833 / 60}},
    {base_component::med_station,    sk::restore_rad, {0, -0.00167 / 60, -0.0033 / 60}},
    {base_component::bed,            sk::restore_fatigue, {0.5, 1}},
    {base_component::bed,            sk::restore_wound, {0.5, 1}},
    {base_component::bed,            sk::bed_restore_hp, {0.5, 2}},
    {base_component::bed,            sk::bed_restore_rad, {0.5, 2}},
    {base_component::bed,            sk::bed_restore_energy, {-0.4, -1}},
    {base_component::bed,            sk::bed_restore_thirst, {-0.4, -1}},
    {base_component::kitchen,        sk::rate_hunger, {-0.15, -0.3}},
    {base_component::kitchen,        sk::rate_thirst, {-0.15, -0.3}},
    {base_component::kitchen,        sk::kitchen_built, {1, 1}},
    {base_component::kitchen,        sk::survival_bonus, {0.5, 1}},
    {base_component::kitchen,        sk::survival_malus, {-0.25, -0.5}},
    {base_component::recycling,      sk::more_scrap_from_item, {0.15, 0.4}},
    {base_component::gym,            sk::rate_fatigue, {-0.2, -0.5}},
    {base_component::gym,            sk::stamina, {10, 20}},
    {base_component::gym,            sk::max_weight, {3, 6}},
    {base_component::shooting_range, sk::exp_rate_shooting, {0.1, 0.2}},
    {base_component::shooting_range, sk::weapon_damage, {0.05, 0.1}},
    {base_component::forge,          sk::provide_scrap_material, {1, 2, 3}},
    {base_component::scavenger,      sk::provide_random_item, {1, 2.5}},
    {base_component::garden,         sk::provide_scrap_food, {1, 2}},
    {base_component::garden,         sk::provide_scrap_med, {10, 25}},
    {base_component::ammo,           sk::provide_scrap_ammo, {1, 1.5, 2, 3}},
    {base_component::workshop,       sk::repair_all, {1, 1}},
    {base_component::workshop,       sk::repair_all_rate, {0, -0.25}},
};
// clang-format on

}

// The state of a player without skills or base, and the start of each set that is worked out here.
skill_factor_set default_skill_factors()
{
    skill_factor_set factors;
    for (int n = 0; n < sk_k_count; ++n)
        factors[n] = factor_rows[n].unskilled;
    return factors;
}

skill_factor_set skill_factors_from(const skill_level_set& levels)
{
    skill_factor_set factors = default_skill_factors();
    for (const skill_term& term : skill_terms) {
        // The levels are indexed by the number of the skill, so the set has to follow the order of
        // legacy_skill.
        const double level = levels[static_cast<int>(term.skill)];
        // A level below 0 is a specialisation that was not chosen, which must not even give its
        // `at_first`. Level 0 does count, except for terms that ask for more.
        if (level < 0 || term.by == counts::while_nourished || (level == 0 && term.by == counts::fractions_above_0))
            continue;
        // Shooting at 2.7 and gun_operator at 1.2 count as 2 and 1, so recoil becomes 1 - 0.04 -
        // 0.15 - 0.02 = 0.79. Gunsmith at 2.5 counts with its fraction, so weapon durability loss
        // becomes 1 - 0.075 = 0.925.
        factors[static_cast<int>(term.factor)] +=
            term.at_first + term.a_level * (term.by == counts::whole_levels ? std::floor(level) : level);
    }
    return factors;
}

// Takes the first term of the factor, which is enough for the two nutritionist factors, as each
// has a single term; for a factor shared by several skills it would be the share of one of them.
// The level counts with its fraction, so nutritionist_hp at 2.5 gives 10 + 5 = 15. It is not
// checked, so it has to be 0 or more.
double nutritionist_factor(sk factor, double level)
{
    const auto* term = find_in(skill_terms, factor, &skill_term::factor);
    return term ? term->at_first + term->a_level * level : 0;
}

// Finds a number by the label of its factor, or by the label with "/level" for the growth: for
// mule, "max weight" gives 5 and "max weight/level" gives 0.6. The labels have to match letter for
// letter, and a name that fits no term of the skill gives none.
std::optional<double> skill_figure(legacy_skill skill, std::string_view name)
{
    for (const skill_term& term : skill_terms) {
        if (term.skill != skill)
            continue;
        if (name == sk_na(term.factor))
            return term.at_first;
        if (name == concat(sk_na(term.factor), "/level"))
            return term.a_level;
    }
    return std::nullopt;
}

// For gym at level 2, "stamina" gives 20. None means that the module has no such factor or that
// the level is outside 1 to 4; a level that a row leaves out gives 0 instead.
std::optional<double> module_figure(base_component module, int level, std::string_view name)
{
    for (const module_term& term : module_terms)
        if (term.module == module && name == sk_na(term.factor) && level >= 1 && level <= int(term.by_level.size()))
            return term.by_level[level - 1];
    return std::nullopt;
}

// Changes the set in place, so each module must be added just once to a set, or its terms count
// double. Level 0, a module not built, adds nothing. Gym at level 2 on top of fitness at 3 makes
// stamina 6 + 20 = 26.
void add_module_factors(skill_factor_set& factors, base_component module, int level)
{
    for (const module_term& term : module_terms)
        if (term.module == module && level >= 1 && level <= int(term.by_level.size()))
            factors[static_cast<int>(term.factor)] += term.by_level[level - 1];
}

// The view points into the constant table, so it stays valid for as long as the program runs.
std::string_view sk_na(sk factor) { return factor_rows[static_cast<int>(factor)].label; }
