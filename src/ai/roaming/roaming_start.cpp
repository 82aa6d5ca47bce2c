/*
 * Chooses the roaming groups that are on the map when a raid begins. Each template first gets a
 * weight from the active war quest or the map's entry. Outside a war, a drawn population preset
 * then scales the number of groups, and a drawn raid character can change both number and weights.
 * The groups are drawn from the resulting table. What is left of it goes into the room state
 * before the later arrivals are set up.
 */
#include "ai/roaming/roaming_start.h"

#include "ai/profile/value_checks.h"
#include "ai/roaming/arrivals.h"
#include "ai/roaming/templates.h"
#include "core/random.h"
#include "quests/quest_state.h"

using namespace ai;

namespace {

// Reads a setting from the map's entry, or from those for all maps when the entry doesn't have it.
struct map_settings {
    value spawning, map;

    // A setting of the map replaces the shared one as a whole. A weight table in the map's entry
    // thus hides every name that only the shared table has.
    value operator[](std::string_view name) const { return map[name].is_undefined() ? spawning[name] : map[name]; }
    double number(std::string_view name, double fallback) const
    {
        // The inner result is the fallback of the outer call, so the map's number comes first,
        // then the shared one, then `fallback`.
        return ai_roaming_field(map, name, ai_roaming_field(spawning, name, fallback));
    }
    // Draws a name by the table `weights`. The result is empty when `entries` has no such name.
    std::string draw(std::string_view weights, std::string_view entries) const
    {
        const std::string name = ai_roaming_weighted_pick(ai_roaming_weights((*this)[weights])).value_or("");
        return spawning[entries][name].is_record() ? name : "";
    }
};

std::string ai_roaming_active_war_quest(const value& spawning)
{
    // If several war quests are active, the first in the order of the file's record decides.
    if (const record* const quests = spawning["war_quests"].as_record())
        for (const record::member& quest : quests->members())
            if (!__ai_profile_is_note(quest.name) && quest_is_active(quest.name.view()))
                return quest.name.str();
    return {};
}

weight_table ai_roaming_template_weights(const map_settings& settings, const std::string& war_quest)
{
    const value in_war = war_quest.empty() ? value() : settings.spawning["war_quests"][war_quest]["weights"];
    weight_table weights;
    // The caller must have checked that "templates" is a record, since the pointer is used
    // untested.
    for (const record::member& entry : settings.spawning["templates"].as_record()->members()) {
        const std::string_view name = entry.name.view();
        if (__ai_profile_is_note(entry.name))
            continue;
        const roaming_template kind = ai_roaming_template(name);
        // The quest's weight goes before the map's. If the quest gives A 5 and the map gives A 2
        // and B 3, then A gets 5, B gets 3 and a template in neither gets 0.
        double weight = ai_roaming_field(in_war, name, ai_roaming_field(settings.map["weights"], name, 0));
        if (!ai_roaming_template_is_unlocked(kind))
            weight = 0;
        // Only templates that still have a weight are tested, so the log doesn't name those that
        // this raid wouldn't draw anyway.
        if (weight > 0 && !ai_roaming_template_can_be_created(kind)) {
            trace("Roaming: template \"", name, "\" names an object or NPC that does not exist");
            weight = 0;
        }
        // Templates with weight 0 stay in the table, because draw_groups() accepts a forced group
        // that is listed, whatever its weight.
        weights.push_back({std::string(name), weight});
    }
    return weights;
}

// False for a template that has no weight on this raid.
bool multiply(weight_table& weights, std::string_view name, double factor)
{
    const double weight = ai_roaming_weight_of(weights, name);
    if (weight > 0)
        ai_roaming_set_weight(weights, name, weight * factor);
    return weight > 0;
}

bool favour_templates(const value& character, weight_table& weights)
{
    bool applies = false;
    for (const named_weight& factor : ai_roaming_weights(character["weight_multipliers"]))
        applies |= multiply(weights, factor.name, factor.weight);
    return applies;
}

bool favour_a_pair(roaming_room_state& state, const value& character, weight_table& weights)
{
    // Both sides of a pair need a weight in this raid. Multiplying can't bring in a template at 0,
    // and the pair would lack an opponent.
    std::vector<name_list> possible;
    for (const value& given : character["pairs"].as_array()->items)
        if (const name_list pair = ai_roaming_names(given);
            pair.size() == 2 && ai_roaming_weight_of(weights, pair[0]) > 0 && ai_roaming_weight_of(weights, pair[1]) > 0)
            possible.push_back(pair);
    const name_list* const pair = game_random().pick(possible);
    // Nothing has been changed at this point, so the caller can drop the character and go on with
    // the same weights.
    if (!pair)
        return false;
    for (const std::string& name : *pair)
        multiply(weights, name, ai_roaming_field(character, "pair_weight_multiplier", 1));
    state.character_detail = pair->front() + " vs " + pair->back();
    return true;
}

bool favour_a_candidate(roaming_room_state& state, const value& character, weight_table& weights)
{
    weight_table candidates;
    // The candidates compete with the weights they have in this raid; one that is not in the table
    // enters with 0.
    for (const std::string& name : ai_roaming_names(character["candidates"]))
        ai_roaming_set_weight(candidates, name, ai_roaming_weight_of(weights, name));
    const std::optional<std::string> dominant = ai_roaming_weighted_pick(candidates);
    if (!dominant)
        return false;
    multiply(weights, *dominant, ai_roaming_field(character, "dominant_weight_multiplier", 1));
    state.character_detail = *dominant;
    return true;
}

bool ai_roaming_apply_character(roaming_room_state& state, const value& character, weight_table& weights)
{
    if (character["weight_multipliers"].is_record())
        return favour_templates(character, weights);
    if (character["pairs"].is_array())
        return favour_a_pair(state, character, weights);
    // The first kind of rule that is present decides, and the others are ignored. A character with
    // none of the three applies without changing a weight.
    return !character["candidates"].is_array() || favour_a_candidate(state, character, weights);
}

// Draws how crowded the raid is and who sets its tone. Returns the number of groups.
double draw_raid(roaming_room_state& state, const map_settings& settings, weight_table& weights)
{
    const double normal = settings.number("initial_groups", 12);
    double count = normal;
    // Rounds at each step and keeps at least one group where the map normally has some. From 5
    // groups, 50 percent gives 2.5, rounded to 3, and a multiplier of 0.5 then gives 1.5, rounded
    // to 2.
    const auto scale = [&](double factor) { count = std::max(std::round(count * factor), normal > 0 ? 1.0 : 0.0); };

    if (const std::string preset = settings.draw("preset_weights", "population_presets"); !preset.empty()) {
        state.preset_name = preset;
        scale(ai_roaming_field(settings.spawning["population_presets"][preset], "initial_groups_percent", 100) / 100);
    }
    const std::string name = settings.draw("character_weights", "raid_characters");
    // Applying the character changes the weights, so it stands last in the condition and needs a
    // drawn name. If it fails, the weights are as before, and neither name nor count changes.
    if (const value character = settings.spawning["raid_characters"][name];
        !name.empty() && ai_roaming_apply_character(state, character, weights)) {
        state.character_name = name;
        scale(ai_roaming_field(character, "initial_groups_multiplier", 1));
    }
    return count;
}

name_list draw_groups(int count, std::string_view forced, weight_table& weights)
{
    name_list chosen;
    const auto take = [&](std::string_view name) {
        chosen.emplace_back(name);
        // At weight 0 a unique template is out of the draws that follow, and also out of the table
        // that the room state gets.
        if (ai_roaming_template(name).unique)
            ai_roaming_set_weight(weights, name, 0);
    };
    // The fallback of -1 tells a template that is not listed from one listed with weight 0. The
    // latter can still be forced.
    if (const roaming_template first = ai_roaming_template(forced); count > 0 && ai_roaming_weight_of(weights, forced, -1) >= 0
        && ai_roaming_template_is_unlocked(first) && ai_roaming_template_can_be_created(first))
        take(forced);
    while (std::ssize(chosen) < count) {
        const std::optional<std::string> name = ai_roaming_weighted_pick(weights);
        // The draw can run dry, for instance once the unique templates are taken, so the result
        // may be shorter than `count`.
        if (!name)
            break;
        take(*name);
    }
    return chosen;
}

}

bool ai_roaming_has_spawn_data()
{
    const value& spawning = ai_roaming_state().config.spawning;
    return spawning["templates"].is_record() && spawning["maps"].is_record();
}

std::string_view ai_roaming_map_name(area_id area)
{
    // The names are in the order of area_id, whose value is the index. A new area must be inserted
    // at the same place in both. Values beyond the table give "unknown".
    constexpr std::string_view names[] = {
        "morvast", "forest", "makeshift_camp", "industrial_area", "swamp", "farm", "mall", "zaton", "city", "npp", "prologue"};
    const auto index = static_cast<std::size_t>(area);
    return index < std::size(names) ? names[index] : "unknown";
}

name_list ai_roaming_choose_initial_groups(std::string_view map_key)
{
    roaming_room_state& state = ai_roaming_state();
    // Set before the checks, so a raid without groups also counts as populated from the file.
    state.spawned_from_json = true;
    const map_settings settings{state.config.spawning, state.config.spawning["maps"][map_key]};
    // This also guarantees the "templates" record on which ai_roaming_template_weights() relies.
    if (!settings.map.is_record() || !ai_roaming_has_spawn_data())
        return {};

    const std::string war_quest = ai_roaming_active_war_quest(settings.spawning);
    weight_table weights = ai_roaming_template_weights(settings, war_quest);
    if (!war_quest.empty())
        state.character_name = war_quest;
    const double count =
        war_quest.empty() ? draw_raid(state, settings, weights) : settings.number("initial_groups_during_war", 20);

    const name_list chosen =
        draw_groups(whole_up_to(count, most_roaming_groups), settings.map["forced_first_group"].text(), weights);
    // Stored after the draw, so that unique templates already on the map stand at 0, and before
    // the arrivals are set up with this state.
    state.template_weights = weights;
    // This asks for the normal number even during a war: a map with 0 initial groups gets war
    // groups at the start, but no arrivals set up here.
    if (settings.number("initial_groups", 12) > 0)
        ai_roaming_arrivals_setup(state);
    return chosen;
}
