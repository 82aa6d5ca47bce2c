/*
 * Walks through the data of a roaming file and collects a message for each fault it finds, headed
 * by the dotted path of the place. A place bundles a path, its value and the shared list of
 * messages; indexing it steps one level down. The check functions follow the nesting of the file
 * and hand places to each other, so a fault in one part doesn't stop the checks of the next. The
 * kinds of the settings come from the code that reads the config.
 */
#include "ai/roaming/file_checks.h"

#include "ai/profile/value_checks.h"
#include "ai/roaming/config.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>

namespace {

using name_set = std::initializer_list<std::string_view>;

// A place in the file. The checks do nothing where the file has no such member.
struct file_place {
    // Shared by the places derived from one another, so the list must outlive them.
    std::vector<std::string>& problems;
    std::string where;
    value content;
    // Tells a missing member, which is no fault, from one that is there with the wrong content.
    bool present = true;

    // From the place "spawning", the name "maps" gives "spawning.maps"; the top has an empty path
    // and adds no dot. Below a value that is no object everything counts as missing, so a wrong
    // parent is reported once and its children stay silent.
    file_place operator[](std::string_view name) const
    {
        const bool is_there = content.is_record() && content.as_record()->has(name);
        return {problems, (where.empty() ? "" : where + ".") + std::string(name), content[name], is_there};
    }

    void require(bool sound, const std::string& otherwise) const
    {
        if (present && !sound)
            problems.push_back(where + otherwise);
    }

    // Reports and answers at once. For a missing member the answer is false without a message, so
    // callers can use it as their guard.
    bool is_object() const
    {
        require(content.is_record(), " must be an object");
        return content.is_record();
    }

    // Returns the names of an object's members, without notes.
    std::vector<key> names() const
    {
        // A value that is no object is reported on the way and gives no names, which spares
        // callers a check before they loop.
        std::vector<key> found;
        if (is_object())
            for (const record::member& member : content.as_record()->members())
                if (!__ai_profile_is_note(member.name))
                    found.push_back(member.name);
        return found;
    }
};

// With 0 and 100 the message ends in "not below 0 and not above 100"; without a maximum the second
// half is left out.
void check_number(const file_place& place, int minimum = 0, std::optional<int> maximum = {})
{
    const std::string bounds = std::to_string(minimum) + (maximum ? " and not above " + std::to_string(*maximum) : "");
    place.require(
        __ai_profile_between(place.content, minimum, maximum ? *maximum : INFINITY), " must be a number, not below " + bounds);
}

void check_numbers(const file_place& place, name_set names, int minimum = 0)
{
    for (const std::string_view name : names)
        check_number(place[name], minimum);
}

void check_number_table(const file_place& place)
{
    for (const key name : place.names())
        check_number(place[name.view()]);
}

void check_number_tables(const file_place& place, name_set names)
{
    for (const std::string_view name : names)
        check_number_table(place[name]);
}

// The kind is tested first because the items can only be reached in an array. An empty list
// passes.
bool is_text_list(const value& given)
{
    return given.is_array() && std::ranges::all_of(given.as_array()->items, &value::is_text);
}
void check_text_list(const file_place& place) { place.require(is_text_list(place.content), " must be a list of names"); }

// An entry that is no object gets its message here and is skipped, so `check_entry` can count on
// an object.
void check_entries(const file_place& place, void (*check_entry)(const file_place&))
{
    for (const key name : place.names())
        if (const file_place entry = place[name.view()]; entry.is_object())
            check_entry(entry);
}

// Serves the common rules and those of a faction alike, since both use the same names. The least
// bonus of -100 must match the one used when the config is read, or a file could pass here and
// still have its value ignored.
void check_loot_rules(const file_place& rules)
{
    check_number(rules["budget_bonus"], -100);
    check_numbers(rules, {"spare_equipment_max", "max_item_weight"});
    for (const char* list : {"never_categories", "never_item_prefixes", "priority"})
        check_text_list(rules[list]);
    const file_place other_calibers = rules["take_other_calibers"];
    other_calibers.require(other_calibers.content.is_boolean(), " must be true or false");
}

void check_loot(const file_place& loot)
{
    if (!loot.is_object())
        return;
    check_numbers(loot, {"seconds_first_item", "seconds_per_item", "seconds_max", "budget_default"});
    check_number(loot["heal_below_hp_percent"], 0, 100);
    check_number_tables(loot, {"budget_by_tier", "overlook_chance_by_tier"});
    // The common rules stand directly in the loot object, beside its own numbers, hence the same
    // place is passed on.
    check_loot_rules(loot);
    check_entries(loot["factions"], check_loot_rules);
}

void check_setting(const file_place& setting, std::optional<ai::setting_kind> kind)
{
    // The place was found by its name in the file, so it is present and the failed requirement
    // gives a message.
    if (!kind)
        return setting.require(false, " is not a known setting");
    switch (*kind) {
    case ai::setting_kind::number: return check_number(setting);
    case ai::setting_kind::names: return check_text_list(setting);
    case ai::setting_kind::weights: return check_number_table(setting);
    case ai::setting_kind::loot: return check_loot(setting);
    }
}

void check_template(const file_place& entry)
{
    // Comparing the two for being empty demands exactly one: both given or both left out is a
    // fault.
    entry.require(entry.content["object"].text().empty() != entry.content["npc_id"].text().empty(),
        " needs either \"object\" or \"npc_id\" (one of them, as text)");
    check_number(entry["members"], 1, 20);
    check_text_list(entry["requires_quests_complete"]);
}

void check_map(const file_place& entry)
{
    check_number_tables(entry, {"weights", "preset_weights", "character_weights"});
    check_numbers(entry, {"initial_groups", "initial_groups_during_war"});
    const file_place forced = entry["forced_first_group"];
    // Only the kind is checked, not whether a template of that name exists.
    forced.require(forced.content.is_text(), " must be a template name");
}

void check_war_quest(const file_place& entry) { check_number_table(entry["weights"]); }

void check_preset(const file_place& entry)
{
    check_number(entry["initial_groups_percent"]);
    check_number_table(entry["arrivals"]);
}

void check_rhythm(const file_place& entry)
{
    // A cluster has at least one member, while the gap and the multiplier may be 0.
    check_numbers(entry, {"cluster_size_min", "cluster_size_max"}, 1);
    check_numbers(entry, {"cluster_gap_seconds", "interval_multiplier"});
}

void check_character(const file_place& entry)
{
    check_number_table(entry["weight_multipliers"]);
    check_text_list(entry["candidates"]);
    check_numbers(entry, {"pair_weight_multiplier", "dominant_weight_multiplier", "initial_groups_multiplier"});
    const file_place pairs = entry["pairs"];
    // One entry that isn't exactly two texts faults the whole list, with a single message at
    // "pairs".
    const auto is_pair = [](const value& given) { return is_text_list(given) && given.size() == 2; };
    pairs.require(pairs.content.is_array() && std::ranges::all_of(pairs.content.as_array()->items, is_pair),
        " must be a list of pairs of template names");
    if (const file_place arrivals = entry["arrivals"]; arrivals.is_object()) {
        // This delay may go down to -1, unlike the other numbers of the arrivals, which start at
        // 0.
        check_number(arrivals["first_delay_seconds"], -1);
        check_numbers(arrivals, {"interval_multiplier", "total_multiplier"});
    }
}

// These checks look up the names they know; other members of the object are passed over.
void check_spawning(const file_place& spawning)
{
    check_numbers(spawning, {"initial_groups", "initial_groups_during_war"});
    check_number_tables(spawning, {"preset_weights", "character_weights", "arrival_rhythm_weights"});
    check_entries(spawning["templates"], check_template);
    check_entries(spawning["maps"], check_map);
    check_entries(spawning["war_quests"], check_war_quest);
    check_entries(spawning["population_presets"], check_preset);
    check_entries(spawning["arrival_rhythms"], check_rhythm);
    check_number_table(spawning["arrival_placement"]);
    check_entries(spawning["raid_characters"], check_character);
}

}

std::vector<std::string> ai_roaming_data_problems(const value& data)
{
    std::vector<std::string> problems;
    const file_place top{problems, "", data};
    const file_place settings = top["continuous_roaming"];
    // Here the loop runs over the names in the file instead, which is how an unknown setting comes
    // to light.
    for (const key name : settings.names())
        check_setting(settings[name.view()], ai_roaming_setting_kind(name.view()));
    if (const file_place spawning = top["spawning"]; spawning.is_object())
        check_spawning(spawning);
    return problems;
}
