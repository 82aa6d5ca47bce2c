/*
 * Prices and carries out the mending of one weapon or armor at the workbench. The price is worked
 * out from the gear's present damage, so a repair checks the requirements first, then takes the
 * materials, and only then restores the durability. Screen, statistics and mods are told
 * afterwards.
 */
#include "crafting/repair.h"

#include "core/geometry.h"
#include "core/text.h"
#include "crafting/crafting.h"
#include "crafting/workbench_screens.h"
#include "foundation/language.h"
#include "game_ui/message_box.h"
#include "items/item_getters.h"
#include "items/loot_accessors.h"
#include "mods/held_events.h"
#include "mods/mod_events.h"
#include "progression/achievements.h"
#include "progression/skill_factors.h"
#include "progression/statistics.h"
#include "world/debug_mode.h"

namespace {

constexpr double full_durability = 100, most_durability_to_repair = 99;
constexpr double weapon_rate = 0.0075, armor_rate = 0.004;  // scrap for each rouble of a ruined item's value
constexpr double material_share = 0.4;

}

bool crafting_can_repair(const loot& gear)
{
    const bool is_gear = item_fits_category(gear.item(), "weapon") || item_fits_category(gear.item(), "armor");
    return is_gear && gear.durability() <= most_durability_to_repair;
}

crafting_requirements craft_get_repair_cost(const loot& gear)
{
    const bool is_armor = item_fits_category(gear.item(), "armor");
    const double damage = (full_durability - gear.durability()) / full_durability;
    const double rate = (is_armor ? armor_rate : weapon_rate) * sk_k(sk::repair_all_rate);
    // Armor worth 10000 at durability 50, with a skill factor of 1, takes 10000 * 0.004 * 0.5 = 20
    // scrap_armor, and then 20 * 0.4 = 8 scrap_material.
    const double scrap = round_up(item_get_value(gear.item()) * rate * damage);

    crafting_requirements cost{{}, {base_component::workshop, 1}};
    // With no scrap to pay the list stays empty, as materials must have amounts above 0. The
    // workshop is still required.
    if (scrap > 0)
        cost.materials = {
            {is_armor ? "scrap_armor" : "scrap_weapon", scrap}, {"scrap_material", round_up(scrap * material_share)}};
    return cost;
}

void crafting_repair(const loot& entry)
{
    if (!crafting_meet_requirements(entry, false, true))
        return;
    const held_mod_events events;
    // Read now, because the repair overwrites it and the event needs both values.
    const double before = entry.durability();
    // Must come before the repair: at durability 100 the calculated price is nothing.
    if (!general_debug())
        crafting_remove_raw_materials(entry);
    loot_action_repair_from_crafting(entry);
    const double after = entry.durability();

    const std::string report = replace_first(language_get_string("ui.repaired_items"), "[ITEM_NAME]", loot_get_name(entry));
    draw_text_with_box(replace_first(report, "[ITEM_DURABILITY]", to_text(after)), false);
    stat_increment("tot_items_repaired");
    steam_stat_increment("itemsrepaired");
    ui_crafting_populate("repair_gear");
    // Mods hear of it only if the durability really rose.
    if (after > before)
        mods_perform_event("item_repaired", entry.item(), before, after, "crafting");
}

void loot_action_repair_from_crafting(const loot& gear)
{
    if (gear)
        gear.set_durability(full_durability);
}
