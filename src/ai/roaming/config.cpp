/*
 * Builds a roaming_config by laying the data of a roaming file over built-in values. The readers
 * take a reference to the field they fill and leave it alone when the given value is missing or
 * unusable, so the same readers can be run again to put one layer over another. Tables that pair a
 * setting's name with a member pointer drive both the reading and the question of which kind a
 * name has. The small functions at the end work on weight tables, where a name is looked up from
 * the front.
 */
#include "ai/roaming/config.h"

#include "ai/profile/value_checks.h"
#include "core/find.h"
#include "core/json.h"
#include "core/log.h"
#include "core/random.h"

using namespace ai;

namespace {

// Ties a name in the file to the field it fills; the type of the field decides which reader and
// which kind apply.
template <typename T> struct setting {
    std::string_view name;
    T roaming_config::*member;
};

// Generated from the same list that declares the fields of roaming_config, so a number added there
// is declared, given its default and read without a change here.
constexpr setting<double> number_settings[] = {
#define ROAMING_SETTING(name, fallback) {#name, &roaming_config::name},
#include "ai/roaming/settings_table.h"
};

// Kept by hand, unlike the numbers: a new name list needs a field and a row here, or it is neither
// read nor known as a setting.
constexpr setting<name_list> list_settings[] = {
    {"templates_that_do_not_keep_roaming", &roaming_config::templates_that_do_not_keep_roaming},
    {"templates_that_react_to_noise", &roaming_config::templates_that_react_to_noise},
};

// Where each faction differs from the common rules.
constexpr std::string_view built_in_overrides = R"({
    "Bandits": {"take_other_calibers": true},
    "Green Army": {"priority": ["weapon", "armor", "backpack", "ammo", "grenade", "w_mod", "medication", "injector",
        "repair_weapon", "repair_armor", "headset"]},
    "Crimson Corporation": {"priority": ["weapon", "armor", "backpack", "injector", "medication", "w_mod", "ammo", "grenade",
        "repair_weapon", "repair_armor", "headset"]},
    "Watcher": {"priority": ["weapon", "armor", "backpack", "injector", "medication", "ammo", "w_mod", "grenade", "barter",
        "cassette", "container"]},
    "Loners": {"budget_bonus": 5, "spare_equipment_max": 2, "priority": ["weapon", "armor", "backpack", "medication", "injector",
        "ammo", "repair_weapon", "repair_armor", "w_mod", "grenade", "barter", "container", "headset"]},
    "scavenger": {"budget_bonus": 5, "spare_equipment_max": 2, "take_other_calibers": true, "priority": ["weapon", "armor",
        "backpack", "medication", "injector", "ammo", "grenade", "w_mod", "repair_weapon", "repair_armor", "barter", "headset",
        "cassette", "container", "consumable"]}
})";

// What `into` holds already is the fallback, be it a default or a value from an earlier layer.
void read_number(const value& object, std::string_view name, double& into, double minimum = 0)
{
    into = ai_roaming_field(object, name, into, minimum);
}

// A list replaces the former one as a whole. An empty list counts as given and clears it.
void read_names(const value& given, name_list& into)
{
    if (given.is_array())
        into = ai_roaming_names(given);
}

// Weights merge by name, where lists replace: a "budget_by_tier" of {"rookie": 9} changes rookie
// from 6 to 9 and leaves the other tiers as they were.
void merge_weights(const value& given, weight_table& into)
{
    for (const named_weight& entry : ai_roaming_weights(given))
        ai_roaming_set_weight(into, entry.name, entry.weight);
}

void read_rules(const value& given, loot_rule_set& rules)
{
    // A bonus may lower the budget, so the usual minimum of 0 can't apply. -100 is still accepted;
    // -101 leaves the bonus unchanged.
    constexpr double least_bonus = -100;
    read_names(given["priority"], rules.priority);
    read_names(given["never_categories"], rules.never_categories);
    read_names(given["never_item_prefixes"], rules.never_item_prefixes);
    if (const value other_calibers = given["take_other_calibers"]; other_calibers.is_boolean())
        rules.take_other_calibers = other_calibers.boolean();
    read_number(given, "max_item_weight", rules.max_item_weight);
    read_number(given, "spare_equipment_max", rules.spare_equipment_max);
    read_number(given, "budget_bonus", rules.budget_bonus, least_bonus);
}

// A faction seen for the first time starts as a copy of the common rules; a known one keeps its
// set and only gets the given fields changed. The common rules must therefore be final before the
// first call.
void read_overrides(const value& factions, roaming_loot_config& loot)
{
    if (!factions.is_record())
        return;
    for (const record::member& faction : factions.as_record()->members())
        if (!__ai_profile_is_note(faction.name))
            read_rules(faction.content, loot.factions.try_emplace(faction.name.str(), loot.rules).first->second);
}

void read_loot(const value& given, roaming_loot_config& loot)
{
    read_number(given, "seconds_first_item", loot.seconds_first_item);
    read_number(given, "seconds_per_item", loot.seconds_per_item);
    read_number(given, "seconds_max", loot.seconds_max);
    read_number(given, "budget_default", loot.budget_default);
    read_number(given, "heal_below_hp_percent", loot.heal_below_hp_percent);
    merge_weights(given["budget_by_tier"], loot.budget_by_tier);
    merge_weights(given["overlook_chance_by_tier"], loot.overlook_chance_by_tier);
    // The order matters: common rules first, since the sets of the factions are copied from them,
    // then the built-in differences, then those of the file. A "priority" given for all thus
    // reaches Bandits, but Loners keep their built-in one unless the file changes it under
    // "factions".
    read_rules(given, loot.rules);
    read_overrides(json_parse(built_in_overrides).content, loot);
    read_overrides(given["factions"], loot);
}

bool is_of_kind(const value& given, setting_kind kind)
{
    if (kind == setting_kind::number)
        return given.is_number();
    return kind == setting_kind::names ? given.is_array() : given.is_record();
}

// Only writes to the log. The readers skip a wrong kind by themselves, and only the direct members
// of the settings are looked at here.
void report_wrong_kinds(const value& settings)
{
    if (!settings.is_record())
        return;
    for (const record::member& given : settings.as_record()->members())
        if (const auto kind = ai_roaming_setting_kind(given.name.view()); kind && !is_of_kind(given.content, *kind))
            trace("Roaming: wrong value type for \"", given.name, "\", using the default");
}

}

roaming_config ai_roaming_config_from_data(const value& data)
{
    roaming_config config;
    // Kept unread; without an object here the field stays an empty value.
    if (data["spawning"].is_record())
        config.spawning = data["spawning"];
    const value settings = data["continuous_roaming"];
    report_wrong_kinds(settings);
    for (const auto& [name, member] : number_settings)
        read_number(settings, name, config.*member);
    for (const auto& [name, member] : list_settings)
        read_names(settings[name], config.*member);
    merge_weights(settings["noise_motive_weights"], config.noise_motive_weights);
    read_loot(settings["loot"], config.loot);
    return config;
}

std::optional<setting_kind> ai_roaming_setting_kind(std::string_view name)
{
    if (contains(number_settings, name, &setting<double>::name))
        return setting_kind::number;
    if (contains(list_settings, name, &setting<name_list>::name))
        return setting_kind::names;
    if (name == "noise_motive_weights")
        return setting_kind::weights;
    return name == "loot" ? std::optional(setting_kind::loot) : std::nullopt;
}

// A missing member falls back just like an unusable one. The minimum itself is accepted.
double ai_roaming_field(const value& object, std::string_view name, double fallback, double minimum)
{
    const value given = object[name];
    return __ai_profile_number(given) && given.number() >= minimum ? given.number() : fallback;
}

// Entries that are no text are skipped, so ["ammo", 5] gives one name.
name_list ai_roaming_names(const value& list)
{
    name_list names;
    for (std::size_t index = 0; index < list.size(); ++index)
        if (const value name = list.at(index); name.is_text())
            names.emplace_back(name.text());
    return names;
}

// Zero is let through, so that a file can set a default weight to 0.
weight_table ai_roaming_weights(const value& object)
{
    weight_table weights;
    if (const record* const table = object.as_record())
        for (const record::member& entry : table->members())
            if (!__ai_profile_is_note(entry.name) && __ai_profile_number(entry.content) && entry.content.number() >= 0)
                weights.push_back({entry.name.str(), entry.content.number()});
    return weights;
}

// A stored 0 is returned as 0; the fallback is for names that are not in the table.
double ai_roaming_weight_of(const weight_table& weights, std::string_view name, double fallback)
{
    const auto* found = find_in(weights, name, &named_weight::name);
    return found ? found->weight : fallback;
}

// Replaces in place and appends only new names, which keeps the order and adds no duplicate.
void ai_roaming_set_weight(weight_table& weights, std::string_view name, double weight)
{
    if (auto* found = find_in(weights, name, &named_weight::name))
        found->weight = weight;
    else
        weights.push_back({std::string(name), weight});
}

std::optional<std::string> ai_roaming_weighted_pick(const weight_table& weights)
{
    const named_weight* const drawn = game_random().pick_weighted(weights, &named_weight::weight);
    return drawn ? std::optional(drawn->name) : std::nullopt;
}
