#include "quests/quest_texts.h"

#include "core/log.h"
#include "core/text.h"
#include "foundation/language.h"
#include "items/item_definitions.h"
#include "npc/data/npc_definitions.h"
#include "quests/factions.h"
#include "quests/quest_database.h"
#include "world/kind_register.h"
#include "world/location.h"

#include <algorithm>

namespace {

const std::string unknown = "???";

// Traces and returns the mark in one call, so that it can stand wherever a name is expected.
std::string reported_unknown(std::string_view what, const value& id)
{
    trace(what, " ", id, " not recognised");
    return unknown;
}

std::string map_name(int map)
{
    // A negative number stands for any map, so 0 is an ordinary map number.
    if (map < 0)
        return language_get_string("quest.word.any_map");
    return map_exists(area_id(map)) ? language_get_string(map_nome(area_id(map))) : reported_unknown("Map", map);
}

std::string item_name(item_id item) { return item_exists_in_db(item) ? item_get_name(item) : reported_unknown("Item", item); }

// Ordinary NPCs get a random name each time, so a quest calls them by their faction.
std::string npc_name(npc_key id)
{
    if (!id || !npc_get_exists(id))
        return reported_unknown("NPC", id);
    const std::string name = npc_get_name(id);
    // A name containing "{" is treated as a pattern for random names, and the faction's name is
    // given in its place. Any other name is returned as it is.
    return name.find('{') == name.npos ? name : language_get_string_iterative(faction_get_name(npc_get_faction(id)));
}

std::string target_name(const quest_objective& kill)
{
    // A faction takes precedence over the list of NPCs. Without one, the first NPC of the list is
    // named even if the list has several.
    if (!kill.faction.empty())
        return language_get_string_iterative(kill.faction);
    return npc_name(kill.array_kill.empty() ? key() : kill.array_kill.front());
}

std::string contract_name(const quest_objective& contract)
{
    if (!contract.object_name.empty())
        return language_get_string(contract.object_name);
    return npc_name(contract.object ? key(record_of(contract.object)) : key());
}

// The end of the line's language key. Empty for the types that have no line of their own.
std::string line_key(const quest_objective& objective)
{
    using enum objective_type;
    const std::string type(name_of(objective.type));
    switch (objective.type) {
    case collect_marker: return "collect";
    case collect:
    case collect_weapon:
    case contract:
    case retrieve_equipment: return type;
    case objective_type::kill:
    case survive:
    case survive_exp:
    // The type's name gets "_a" when a map is given and "_b" when any map will do, so map 0 leads
    // to "_a" and map -1 to "_b".
    case survive_money: return type + (objective.map >= 0 ? "_a" : "_b");
    case retrieve_analyzer:
    case place_analyzer:
        // The number picks the ending, so 15 gives "_c". A number outside the four pairs, such as
        // 13, is traced and gives an empty key.
        for (const auto& [anomaly, ending] : {std::pair{11, "_a"}, {12, "_b"}, {15, "_c"}, {14, "_d"}})
            if (objective.anomaly_generator_id == anomaly)
                return type + ending;
        reported_unknown("Anomaly type", objective.anomaly_generator_id);
        return "";
    default: return "";
    }
}

std::string line_of(const quest_objective& objective)
{
    // A text of the objective's own replaces the built sentence, and no placeholders are filled in
    // it.
    if (!objective.text.empty())
        return language_get_string(objective.text);
    const std::string ending = line_key(objective);
    if (ending.empty())
        return objective.anomaly_generator_id < 0 ? "" : unknown;
    std::string line = language_get_string("quest.objective.type.quest_objective_type_" + ending);
    // Calls `words` only if the placeholder occurs in the line. Otherwise a line that mentions no
    // item would still look one up, and trace a failure when the objective has none.
    const auto fill = [&](std::string_view placeholder, auto words) {
        if (line.find(placeholder) != std::string::npos)
            line = replace_first(line, placeholder, words());
    };
    for (const char* amount : {"[AMOUNT_TO_KILL]", "[AMOUNT_TO_COLLECT]", "[AMOUNT_TO_SURVIVE]"})
        fill(amount, [&] { return to_text(objective.amount_max); });
    fill("[MAP_NAME]", [&] { return map_name(objective.map); });
    fill("[TARGET_TO_KILL]", [&] { return target_name(objective); });
    fill("[OBJECT_NAME]", [&] { return contract_name(objective); });
    fill("[ITEM_NAME]", [&] { return item_name(objective.item); });
    fill("[EXP_REQUIRED]", [&] { return to_text(objective.exp_amount); });
    fill("[MONEY_REQUIRED]", [&] { return to_text(objective.money_amount); });
    // A placeholder filled with an empty text leaves two spaces side by side, which are merged
    // here.
    return replace_all(line, "  ", " ");
}

}

std::string quest_get_name(std::string_view id)
{
    const quest_def* const quest = quest_definition(id);
    return quest ? language_get_string(quest->name) : unknown;
}

std::string quest_get_description(std::string_view id)
{
    const quest_def* const quest = quest_definition(id);
    if (!quest)
        return unknown;
    return quest->daily ? language_get_string_multiline(quest->text) : language_get_string(quest->text);
}

std::string quest_get_objective_text(std::string_view id, const class_quest_state* slot)
{
    const quest_def* const quest = quest_definition(id);
    // An offer without a definition gets two placeholder lines in the form of a list, a log entry
    // the plain mark.
    if (!quest)
        return slot ? unknown : "- ???\n- ???";
    std::string lines;
    // Also bounded by the limit, because amount_now has no entries beyond it.
    for (std::size_t i = 0; i < quest->objective.size() && i < quest_objective_limit; ++i) {
        const quest_objective& objective = quest->objective[i];
        lines += "- " + line_of(objective);
        if (slot)
            lines +=
                " (" + to_text(std::min(slot->amount_now[i], objective.amount_max)) + "/" + to_text(objective.amount_max) + ")";
        lines += "\n";
    }
    return lines;
}

std::string quest_get_full_text(std::string_view id, const class_quest_state* slot)
{
    if (!quest_definition(id))
        return unknown;
    return language_get_string("quest.pda.objective") + ":\n" + quest_get_objective_text(id, slot) + "\n"
        + language_get_string("quest.pda.text") + ":\n" + quest_get_description(id) + "\n";
}

// Covers experience, reputation and money as the definition has them. Item rewards aren't
// mentioned.
std::string quest_build_rewards_text(std::string_view id)
{
    const quest_def* const quest = quest_definition(id);
    if (!quest)
        return unknown;
    return language_get_string("quest.reward.exp") + ": " + to_text(quest->experience) + " / "
        + language_get_string("quest.reward.rep") + ": " + to_text(quest->reputation) + " / "
        + language_get_string("quest.reward.reward") + ": " + to_text(quest->money) + " "
        + language_get_string("trade.barter.roubles");
}

std::string quest_get_giver_name(const class_quest_state& slot) { return npc_name(slot.giver); }
