/*
 * Repairs the quest data of older saves. Objectives of daily quests are matched by type to a table
 * of rules, which replace numeric object references by the names of kinds. The quest givers' lists
 * first get quests that they lack, then have completed quests replaced by those that follow, in
 * rounds. Completed quests are also reset in the active list. The givers and the active list are
 * changed as deep copies and written back, while daily quests are edited where they lie.
 */
#include "core/find.h"
#include "core/log.h"
#include "core/text_map.h"
#include "foundation/save_database.h"
#include "game/saves/save_migrations.h"
#include "quests/quest_database.h"
#include "quests/quest_storage.h"

#include <algorithm>
#include <array>
#include <vector>

namespace {

// One line of a rule's lookup: an objective whose key field equals key gets kind as its new
// reference. Keys may be text or numbers.
struct kind_row {
    value key;
    const char* kind;
};

// How an objective's reference to an object is derived from another of its fields.
struct reference_rule {
    const char* type;
    const char* word;                                           // for log lines
    std::vector<std::pair<const char*, const char*>> required;  // field, and what the log calls it
    const char* tested;                                         // a number here is an old reference
    std::vector<const char*> references;
    const char* key_field;
    const char* unknown;         // the log line when the key is in no row
    std::vector<kind_row> rows;  // the first one is the fallback
};

// Built on the first call and shared from then on. The order of rows matters, because an unknown
// key takes the first: a contract with an unknown object_name becomes one for
// "enemy_human_bandit_novice".
const std::array<reference_rule, 4>& reference_rules()
{
    // clang-format off
    static const std::array<reference_rule, 4> rules{{
        {"contract", "contract",
            {{"object", "object"}, {"object_name", "object name"}},
            "object", {"object"}, "object_name", "Object name",
            {{"Bandit", "enemy_human_bandit_novice"}, {"Big", "enemy_big"}, {"Hunter", "loner_enemy"},
                {"Infestation", "enemy_infestation"}, {"Green Army soldier", "green_army_soldier1"},
                {"CC soldier", "crimson_soldier"}}},
        {"place_analyzer", "place analyzer",
            {{"object", "object"}, {"marker_object", "marker object"}, {"anomaly_generator_id", "anomaly ID"}},
            "object", {"object", "marker_object"}, "anomaly_generator_id", "Anomaly ID",
            {{11, "quest_place_analyzer_1"}, {12, "quest_place_analyzer_2"}, {15, "quest_place_analyzer_3"},
                {14, "quest_place_analyzer_4"}}},
        {"retrieve_analyzer", "retrieve analyzer",
            {{"chest_obj", "object"}, {"item", "anomaly ID"}},
            "chest_obj", {"chest_obj"}, "item", "Item",
            {{"quest_retrive_analyzer_anomaly_fire_medium", "chest_retrive_analyzer_anomaly_fire_medium"},
                {"quest_retrive_analyzer_anomaly_fire_big", "chest_retrive_analyzer_anomaly_fire_big"},
                {"quest_retrive_analyzer_anomaly_gas_big", "chest_retrive_analyzer_anomaly_gas_big"},
                {"quest_retrive_analyzer_anomaly_gas_medium", "chest_retrive_analyzer_anomaly_gas_medium"}}},
        {"retrieve_equipment", "retrieve equipment",
            {{"marker_object", "object"}, {"item", "item"}},
            "marker_object", {"marker_object"}, "item", "Item",
            {{"quest_retrieve_equipment_1", "chest_retrive_equipment_1"},
                {"quest_retrieve_equipment_2", "chest_retrive_equipment_2"}}},
    }};
    // clang-format on
    return rules;
}

// Replaces the references of one objective according to one rule. A place_analyzer with a number
// in object and 12 in anomaly_generator_id finds the second row, so both object and marker_object
// become "quest_place_analyzer_2".
void convert_references(record& objective, const reference_rule& rule, const std::string& place)
{
    // All fields are checked before the first change, so an objective that lacks one is logged and
    // left as it was.
    for (const auto& [field, name] : rule.required)
        if (!objective.has(field))
            return trace("Warning! Couldn't find ", name, " for quest ", place, rule.word);
    // After a conversion the tested field holds text, so this return is what stops a second one.
    if (!objective.get(rule.tested).is_number())
        return;
    // The text in place ends with a space of its own, as in "0 objective 1 ", so the next word
    // follows directly.
    trace("Fixing quest ", place, "for ", rule.word);
    const value key = objective.get(rule.key_field);
    auto row = std::ranges::find(rule.rows, key, &kind_row::key);
    if (row == rule.rows.end()) {
        // Compared through a string_view, because two plain char pointers would be compared by
        // address.
        const char* quote = rule.key_field == std::string_view("object_name") ? "\"" : "";
        trace("Warning! ", rule.unknown, " ", quote, key, quote, " not recognised for quest ", place, rule.word);
        // Even an unknown key must not leave the number in place. This needs at least one row in
        // the rule.
        row = rule.rows.begin();
    }
    for (const char* reference : rule.references) {
        trace("Replaced .", reference, " with ", row->kind, ", old = ", objective.get(reference));
        objective.set(reference, row->kind);
    }
}

void convert_objective(record& objective, const std::string& place)
{
    const value type = objective.get("type");
    if (type.text() == "kill") {
        // Kill objectives have no rule. Their list is set from the faction without a look at the
        // stored one, which stays only when the lookup gives no list.
        if (const value list = quest_get_kill_list(objective.get("faction").text()); list.is_array())
            objective.set("array_kill", list);
        return;
    }
    for (const reference_rule& rule : reference_rules())
        if (rule.type == type.text())
            convert_references(objective, rule, place);
}

// Puts the quest into the giver's first free place, or at the end of his list. False when he has it already.
bool place_quest(array& quests, const value& quest, std::string_view giver)
{
    // The whole list is searched before a place is chosen, so a repeated run adds nothing, and the
    // false tells replace_completed_quests that no new round is needed.
    if (contains(quests.items, quest)) {
        trace("Hotfix: Warning! Quest \"", quest, "\" already exists for \"", giver, "\", ignoring duplicate");
        return false;
    }
    // Empty text marks a free place, the same mark that replace_completed_quest leaves. In {"a",
    // "", "b"} a new quest goes to index 1.
    const auto free = std::ranges::find(quests.items, value(""));
    if (free != quests.items.end()) {
        trace("Hotfix: Placing quest \"", quest, "\" at index ", free - quests.items.begin(), " for \"", giver, "\"");
        *free = quest;
    } else {
        // The size before the push is the index that the quest is about to get.
        trace("Hotfix: Warning! No empty space for quest \"", quest, "\" for \"", giver,
            "\", appending to array (index=", quests.size(), ")");
        quests.push(quest);
    }
    return true;
}

// Creates the list when the giver has none.
array& quests_of(record& givers, const std::string& giver)
{
    // The list's name is derived from the giver's: "leader_faction1" has "leader_faction1_quest".
    const std::string list = giver + "_quest";
    if (array* quests = givers.get(list).as_array())
        return *quests;
    trace("Hotfix: Warning! Quest array for \"", giver, "\" doesn't exist, creating a new one");
    array* quests = new array;
    // Stored in the record at once, which keeps the array. The returned reference is good only
    // while the list stays there.
    givers.set(list, quests);
    return *quests;
}

void place_missing_quests(record& givers)
{
    // Creates the leader's list if need be, unlike the loop for the traders below.
    const auto give = [&](const char* giver, const char* quest) { place_quest(quests_of(givers, giver), quest, giver); };
    const value joined = db_read_ext("general", "factions", "joined");
    if (joined.text() == "Green Army")
        give("leader_faction1", "find_convoy_ga");
    else if (joined.text() == "Crimson Corporation")
        give("leader_crimson_base", "cctv_camera");

    constexpr std::pair<const char*, const char*> first_quests[] = {
        {"barman_quest", "first_step_1"},
        {"forest_trader_quest", "igor_supplies"},
        {"junk_trader_quest", "mr_junk_ring"},
    };
    // These names already end in "_quest", so they are looked up directly, and a trader without a
    // list is passed over.
    for (const auto& [list, quest] : first_quests)
        if (array* const quests = givers.get(list).as_array())
            place_quest(*quests, quest, list);
}

// Offers what follows a completed quest and frees its place, unless it follows itself. `placed` holds what was offered before:
// two quests that follow each other would take turns for ever.
bool replace_completed_quest(record& givers, array& quests, std::size_t index, const quest_facts& facts, text_set& placed)
{
    const value quest = quests.at(index);
    // Null when nothing follows: the place is still freed, and the loop below doesn't run.
    const ref<array> next(facts.next(quest.text()).as_array());
    const bool follows_itself = next && std::ranges::any_of(*next, [&](const value& n) { return n["id"] == quest; });
    // Freed before the successors are placed, so that one of them can take this very place: {"a",
    // "b"} with "a" completed and followed by "c" for the same giver becomes {"c", "b"}.
    if (!follows_itself)
        quests.set(index, "");
    bool any = false;
    for (std::size_t i = 0; next && i < next->size(); ++i) {
        const value id = next->at(i)["id"], giver = next->at(i)["npc_id"];
        trace("Hotfix: Trying to place subsequent quest \"", id, "\" for NPC \"", giver, "\"");
        // Each id is tried once in the whole run, whichever giver it is for. Only a quest that
        // really entered a list counts as a change.
        if (placed.emplace(id.text()).second)
            any |= place_quest(quests_of(givers, to_text(giver)), id, giver.text());
    }
    return any;
}

}

// A quest that was placed may be complete as well, so this repeats until nothing new is placed.
void replace_completed_quests(record& givers, const quest_facts& facts)
{
    // The names are collected beforehand, because quests_of may add a list to the record in the
    // middle of the walk.
    std::vector<key> lists;
    for (const record::member& list : givers.members())
        lists.push_back(list.name);

    text_set placed;
    // Another round needs an id that wasn't in placed before, so the rounds end when the chains of
    // successors bring no new ones.
    for (bool again = true; again;) {
        again = false;
        for (const key list : lists) {
            const ref<array> quests(givers.get(list).as_array());
            // The size is read anew each time, since a successor may be appended to this same list
            // and is then looked at in this round. One that lands at a lower index waits for the
            // next round.
            for (std::size_t index = 0; quests && index < quests->size(); ++index) {
                if (!facts.is_complete(quests->at(index).text()))
                    continue;
                trace("Hotfix: Found completed quest \"", quests->at(index), "\" at index ", index, " in NPC array for \"",
                    list.view(), "\"");
                again |= replace_completed_quest(givers, *quests, index, facts, placed);
            }
        }
    }
}

void hotfix_convert_quest_objects()
{
    const ref<array> quests(db_read_ext("general", "daily quests", "generated").as_array());
    for (std::size_t i = 0; quests && i < quests->size(); ++i) {
        const ref<array> objectives(quests->at(i)["objective"].as_array());
        for (std::size_t j = 0; objectives && j < objectives->size(); ++j)
            if (record* objective = objectives->at(j).as_record())
                convert_objective(*objective, std::to_string(i) + " objective " + std::to_string(j) + " ");
    }
    trace("hotfix_convert_quest_objects() complete");
}

void hotfix_npc_quest_array()
{
    // Comes before the first question about completed quests. hotfix_remove_completed_quests asks
    // as well but loads nothing itself, so it has to run after this function.
    quest_load();
    db_open("pre_raid");
    const value givers = deep_copy(db_section_read("NPC"));
    // Closed during the work, which reads from general, and opened again just for the write.
    db_close();
    if (!givers.is_record())
        return;
    // Goes first, so that a quest given here which the player has already completed is replaced by
    // its successors in the next step.
    place_missing_quests(*givers.as_record());
    replace_completed_quests(*givers.as_record(), {quest_is_complete, quest_get_next});
    db_open("pre_raid");
    db_section_write("NPC", givers);
    db_close();
}

void hotfix_remove_completed_quests()
{
    db_open("general");
    const value active = deep_copy(db_section_read("quest"));
    if (active.is_record()) {
        // Slots are noted during the walk and changed after it, so that the members don't change
        // while they are being read.
        std::vector<key> completed;
        for (const record::member& slot : active.as_record()->members()) {
            const std::string_view id = slot.content["id"].text();
            // Daily quests stay in the list whatever their state.
            if (!id.starts_with("daily_quest_") && quest_is_complete(id)) {
                trace("Hotfix: Found active yet completed quest \"", id, "\", removing from active list");
                completed.push_back(slot.name);
            }
        }
        // A slot isn't taken out but gets a fresh quest state, so the section keeps the same
        // slots.
        for (const key slot : completed)
            active.as_record()->set(slot, to_value(class_quest_state()));
        db_section_write("quest", active);
    }
    db_close();
}
