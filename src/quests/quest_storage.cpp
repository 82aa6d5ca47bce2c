/*
 * Converts log places and daily quests to stored values and back. The fields of an objective are
 * listed once, in each_stored_field, which serves both directions: stored_objective visits them
 * with stored_form and objective_from_value with read, and the member's type picks the overload.
 * Reading starts from default or empty objects and overwrites what the save supplies, then clamps
 * numbers, drops unusable rewards and limits which kinds can be named. The order of objectives has
 * to survive the round trip, because progress is stored by index.
 */
#include "quests/quest_storage.h"

#include "core/log.h"
#include "quests/quest_database.h"
#include "quests/tables/daily_pools.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int widest_marker = 15;

// An objective field of a new type needs an overload here and a matching one of read below.
value stored_form(double number) { return number; }
value stored_form(int number) { return number; }
value stored_form(bool flag) { return flag; }
value stored_form(const std::string& text) { return text; }
// An unset item is written as -1.
value stored_form(const item_id& item) { return item ? value(item) : value(-1); }
// Kinds are stored by name, and read looks them up again with kind_by_name.
value stored_form(const kind_id& kind) { return facts_of(kind).name; }
value stored_form(const std::vector<key>& ids) { return to_value(ids); }

// Infinity and NaN leave the member as it was. A NaN in a slot's progress would make is_open()
// false, since comparisons with NaN fail, and the objective would pass as met.
void read(const value& stored, double& number) { number = std::isfinite(stored.number()) ? stored.number(number) : number; }
void read(const value& stored, int& number) { number = stored.whole(number); }
// Flags and texts have no fallback: unlike the numbers above, they are overwritten whatever the
// stored value is.
void read(const value& stored, bool& flag) { flag = stored.truthy(); }
void read(const value& stored, std::string& text) { text = stored.text(); }
void read(const value& stored, item_id& item) { item = item_id(stored); }

// The map generator creates what an objective names, so a save may only name what daily quests are made of.
void read(const value& stored, kind_id& kind)
{
    // A name outside the daily pools leaves `kind` unchanged. An empty name is passed over
    // silently, any other refused name is traced.
    if (daily_pools_name_kind(stored.text()))
        kind = kind_by_name(stored.text());
    else if (!stored.text().empty())
        trace("A stored daily quest can't name the object \"", stored, "\"");
}

// Appends to `ids` without clearing it, and skips elements that aren't text.
void read(const value& stored, std::vector<key>& ids)
{
    for (std::size_t i = 0; i < stored.size(); ++i)
        if (stored.at(i).is_text())
            ids.emplace_back(stored.at(i).text());
}

// Calls `field(name, member)` for each field that an objective of this type stores.
template <typename Objective, typename Visit> void each_stored_field(Objective& o, Visit field)
{
    using enum objective_type;
    // True when the objective has one of the given types: is(approach, contract) becomes o.type ==
    // approach || o.type == contract.
    const auto is = [&](auto... types) { return ((o.type == types) || ...); };
    const auto field_if = [&](bool has, const char* name, auto& member) {
        if (has)
            field(name, member);
    };
    field("amount_max", o.amount_max);
    field("marker_radius", o.marker_radius);
    field("text", o.text);
    // This condition is negated: every type except these four stores a map.
    field_if(!is(collect, collect_marker, collect_weapon, scripted), "map", o.map);
    field_if(is(objective_type::kill, retrieve_equipment), "faction", o.faction);
    field_if(is(objective_type::kill), "array_kill", o.array_kill);
    field_if(is(survive_money), "money_amount", o.money_amount);
    field_if(is(survive_exp), "exp_amount", o.exp_amount);
    field_if(o.counts_items(), "item", o.item);
    field_if(is(collect_marker), "entry_id", o.entry_id);
    field_if(is(collect_marker), "quest_needed", o.quest_needed);
    field_if(is(collect_marker), "temp_prop", o.temp_prop);
    // One member goes under three names, depending on the type. The conditions exclude each other,
    // so an objective uses one of them at most. The names are part of the save format, and
    // changing one would lose the value in existing saves.
    field_if(is(collect_marker), "chest_object", o.chest);
    field_if(is(retrieve_analyzer), "chest_obj", o.chest);
    field_if(is(retrieve), "chest_id", o.chest);
    field_if(is(retrieve_analyzer, place_analyzer), "anomaly_generator_id", o.anomaly_generator_id);
    field_if(is(approach, contract, place_marker) || o.is_interaction(), "object", o.object);
    field_if(is(collect_marker, retrieve_equipment) || o.is_interaction(), "marker_object", o.marker_object);
    field_if(is(contract), "object_name", o.object_name);
    field_if(is(contract), "already_created", o.already_created);
    field_if(is(approach) || o.is_interaction(), "distance", o.distance);
    field_if(o.is_interaction(), "item_id", o.item_needed);
    field_if(o.is_interaction(), "text_prompt", o.text_prompt);
    field_if(o.is_interaction(), "text_if_item", o.text_if_item);
    field_if(o.is_interaction(), "text_if_no_item", o.text_if_no_item);
}

value stored_objective(const quest_objective& objective)
{
    // The type is written here and not in each_stored_field, because reading needs it before that
    // function can choose the fields.
    const ref<record> stored(new record{{"type", name_of(objective.type)}});
    each_stored_field(objective, [&](const char* name, const auto& member) { stored->set(name, stored_form(member)); });
    return stored;
}

// An objective of an unknown type becomes a scripted one instead of being dropped, since
// the log stores progress by the places of the objectives.
quest_objective objective_from_value(const value& stored)
{
    // The type has to be set first, as each_stored_field tests it to decide which fields to read.
    quest_objective objective{.type = objective_type_by_name(stored["type"].text()).value_or(objective_type::scripted)};
    each_stored_field(objective, [&](const char* name, auto& member) { read(stored[name], member); });
    // A negative amount becomes 0, and such an objective counts as met from the start because
    // is_open() asks for progress below the amount.
    objective.amount_max = std::max(objective.amount_max, 0.0);
    // A stored radius of 40 becomes 15, and -2 becomes 0.
    objective.marker_radius = std::clamp(objective.marker_radius, 0, widest_marker);
    // This type needs both kinds. If either is still unset, because it was absent or read refused
    // its name, the daily pools fill in.
    if (objective.type == objective_type::collect_marker && !(objective.temp_prop && objective.chest))
        daily_pools_restore_kinds(objective);
    return objective;
}

quest_reward_list rewards_from_value(const value& stored)
{
    quest_reward_list entries;
    for (std::size_t i = 0; i < stored.size(); ++i) {
        class_quest_reward entry{stored.at(i)["item"]};
        read(stored.at(i)["amount"], entry.amount);
        // Drops items that don't exist and amounts below 1: of three existing items with amounts
        // 3, 0 and -2, the first alone is kept.
        if (item_exists(entry.item) && entry.amount > 0)
            entries.push_back(entry);
    }
    return entries;
}

// Adds one entry for each element in the same order, so indices stay the same in the save. With
// std::identity the elements go in unconverted.
template <typename List, typename Convert> value list_of(const List& elements, Convert convert)
{
    const ref<array> list = make_ref<array>();
    for (const auto& element : elements)
        list->push(convert(element));
    return list;
}

}

value to_value(const std::vector<key>& ids) { return list_of(ids, value_of); }

value to_value(const quest_reward_list& entries)
{
    return list_of(entries, [](const class_quest_reward& entry) {
        return ref<record>(new record{{"item", value_of(entry.item)}, {"amount", entry.amount}});
    });
}

value to_value(const std::vector<class_next_quest>& follow_ups)
{
    return list_of(follow_ups, [](const class_next_quest& next) {
        return ref<record>(new record{{"id", next.id}, {"npc_id", next.npc_id}});
    });
}

// The completed flag is stored as the text from state(), and quest_state_from_value sets it again
// for "completed" alone.
value to_value(const class_quest_state& slot)
{
    return ref<record>(new record{{"id", slot.id}, {"notifica", slot.notifica}, {"giver", slot.giver}, {"state", slot.state()},
        {"amount_now", list_of(slot.amount_now, std::identity())},
        {"notifica_sub", list_of(slot.notifica_sub, std::identity())}});
}

class_quest_state quest_state_from_value(const value& stored)
{
    class_quest_state slot;
    slot.id = stored["id"].text();
    // A free place keeps its defaults, whatever else was stored with it. This also covers the
    // blank slot that quest_store_turn_in writes.
    if (slot.id.empty())
        return slot;
    slot.giver = stored["giver"].text(slot.giver);
    slot.completed = stored["state"].text() == "completed";
    slot.notifica = stored["notifica"].truthy();
    for (std::size_t i = 0; i < quest_objective_limit; ++i) {
        read(stored["amount_now"].at(i), slot.amount_now[i]);
        read(stored["notifica_sub"].at(i), slot.notifica_sub[i]);
    }
    return slot;
}

// Writes more than is read back: daily_quest_from_value ignores the stored id, faction, rep_min,
// quest_next, removable and daily.
value to_value(const quest_def& quest)
{
    return ref<record>(new record{{"id", quest.id}, {"name", quest.name}, {"experience", quest.experience},
        {"reputation", quest.reputation}, {"money", quest.money}, {"faction", value_of(quest.faction)}, {"daily", quest.daily},
        {"initial_item", to_value(quest.initial_item)}, {"rep_min", quest.rep_min}, {"quest_next", to_value(quest.quest_next)},
        {"removable", quest.removable}, {"text", quest.text}, {"objective", list_of(quest.objective, stored_objective)},
        {"reward", to_value(*quest.reward)}});
}

std::optional<quest_def> daily_quest_from_value(const value& stored, int index)
{
    if (!stored.is_record())
        return {};
    // Supplies the fields that aren't taken from the save, and the fallback values for those that
    // are.
    quest_def quest = empty_daily_quest(index);
    quest.name = stored["name"].text(quest.name);
    quest.text = stored["text"].text(quest.text);
    read(stored["experience"], quest.experience);
    read(stored["reputation"], quest.reputation);
    read(stored["money"], quest.money);
    quest.initial_item = rewards_from_value(stored["initial_item"]);
    *quest.reward = rewards_from_value(stored["reward"]);
    // Added in stored order and without skipping any, since amount_now in the log refers to
    // objectives by index.
    for (std::size_t i = 0; i < stored["objective"].size(); ++i)
        quest.add_objective(objective_from_value(stored["objective"].at(i)));
    return quest;
}
