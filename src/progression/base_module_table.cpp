/*
 * Holds a constant row for each base module and returns it by the number of its base_component.
 * Position is the only link between the two: a row that is moved or inserted without the same
 * change in the enumeration gives modules the texts and furniture of others. The array takes its
 * size from base_module_count(), so a surplus row doesn't compile, but a missing one leaves an
 * empty row at the end without any error.
 */
#include "progression/base_module_table.h"

#include "core/log.h"

namespace {

// Keys that several levels share, as the ammo module does with one text for levels 1 to 4. The
// scavenger uses random_items for its general description as well. Level descriptions are indexed
// by level and have five places, so a max_level above 4 would need a longer array. Level 0 is
// empty except for the storage, which already gives a stash page there.
constexpr std::string_view random_items = "base.module.desc.gives_away_random_items_every_day",
                           harvest = "modules_description.provide_scrap_medication_and_scrap",
                           cartridges = "modules_description.provide_scrap_ammo_everyday_ncraft";

// clang-format off
constexpr base_module_row base_module_rows[base_module_count()] = {
    {"not_a_base", "", "", 0, "", "", {}},
    {"med_station", "s_pda_base_med_station", "r_base_infirmary_", 3,
        "base.module.name.infirmary", "base.module.desc.allow_crafting_medication_and_grants",
        {"", "base.module.desc.medication_bleed_10", "base.module.desc.medication_bleed_15", "base.module.desc.medication_bleed_30"}},
    {"storage", "s_pda_base_storage", "", 4,
        "base.module.name.storage", "base.module.desc.provide_more_chest_to_store_items",
        {"base.module.desc.unlock_a_total_of_1_stash_pages", "base.module.desc.unlock_a_total_of_3_stash_pages",
         "base.module.desc.unlock_a_total_of_6_stash_pages", "base.module.desc.unlock_a_total_of_9_stash_pages",
         "base.module.desc.unlock_a_total_of_12_stash_pages"}},
    {"bed", "s_pda_base_bed", "r_base_bed_", 2,
        "base.module.name.bedroom", "base.module.desc.comfortable_bed_that_restores_you_faster",
        {"", "modules_description.energy_restore_rate_50_nhunger_and", "modules_description.energy_restore_rate_100_ndon_t"}},
    {"kitchen", "s_pda_base_kitchen", "r_base_kitchen_", 2,
        "base.module.name.kitchen", "base.module.desc.good_nutrition_is_essential_nthis",
        {"", "modules_description.allows_cooking_basic_meals_nhunger_and", "modules_description.allows_cooking_all_meals_nhunger_and"}},
    {"recycling", "s_pda_base_recycling", "r_base_recycling_", 2,
        "base.module.name.recycling_center", "base.module.desc.nothing_is_wasted_gain_more_materials",
        {"", "modules_description.gain_15_material_when_you_scrap_an_item", "modules_description.gain_40_material_when_you_scrap_an_item"}},
    {"gym", "s_pda_base_gym", "r_base_gym_", 2,
        "base.module.name.gym", "modules_description.a_small_gym_where_you_can_work_out",
        {"", "modules_description.stamina_10_n_3kg_max_carried_weight", "modules_description.stamina_20_n_6kg_max_carried_weight"}},
    {"shooting_range", "s_pda_base_shooting", "r_base_shooting_range_", 2,
        "base.module.name.shooting_range", "base.module.desc.train_your_shooting_skill_ngain_more",
        {"", "modules_description.weapon_damage_3_nweapon_mastery_exp_10", "modules_description.weapon_damage_5_nweapon_mastery_exp_20"}},
    {"forge", "s_pda_base_forge", "r_base_forge_", 3,
        "base.module.name.forge", "base.module.desc.provide_scrap_items_every_day",
        {"", "base.module.desc.provide_scrap_material_every_day", "base.module.desc.scrap_daily", "base.module.desc.scrap_daily_plus_items"}},
    {"scavenger", "s_pda_base_scav", "r_base_general_scavenger_", 2,
        "misc.insert.scavenger", random_items,
        {"", random_items, random_items}},
    {"garden", "s_pda_base_garden", "r_base_garden_", 2,
        "base.module.name.garden", "base.module.desc.grows_scrap_food_and_scrap_medicine",
        {"", harvest, harvest}},
    {"ammo", "s_pda_base_ammo", "r_base_ammo_", 4,
        "base.module.name.ammo_producer", "base.module.desc.provide_scrap_ammo_every_day_and",
        {"", cartridges, cartridges, cartridges, cartridges}},
    {"workshop", "s_pda_base_workshop", "r_base_workshop_", 2,
        "base.module.name.workshop", "base.module.desc.you_can_repair_weapons_and_armor_by",
        {"", "modules_description.you_can_repair_weapons_and_armor_in", "modules_description.repair_an_item_requires_25_less"}},
};
// clang-format on

}

// The reference points into constant data and stays valid for the whole run, so callers may keep
// it. base_slot::check() adds the level to the row's furniture to name a template: "r_base_forge_"
// at level 2 becomes "r_base_forge_2".
const base_module_row& base_module_table(base_component module)
{
    const int kind = static_cast<int>(module);
    // Numbers from 0 to one below the count pass. Row 0 passes too and gives empty texts and a
    // max_level of 0, so callers needn't treat it apart. The index below has no other guard and
    // relies on the error ending the run.
    if (kind < 0 || kind >= base_module_count())
        trace_error("Module ID invalid (", kind, ")");
    return base_module_rows[kind];
}
