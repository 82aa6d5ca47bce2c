/*
 * Builds the objectives of quest records and answers what other code asks about their type and
 * map. Each `quest_create_` function starts from the shared fields and adds those that its type
 * reads; the rest keep their defaults. The two analyzer types start from the plain objective they
 * resemble and then change its type. A finished objective enters its quest through
 * `add_objective`, which keeps the limit.
 */
#include "quests/quest_records.h"

#include "world/location.h"

#include <algorithm>

using enum objective_type;

namespace {

// The position of a name is the number of its type, so the order must be that of the enum.
// Changing a spelling changes what saves and mods have to contain.
constexpr std::string_view type_names[] = {"kill", "collect", "collect_marker", "collect_weapon", "survive", "survive_money",
    "survive_exp", "approach", "contract", "interact_obj", "place_marker", "retrieve_analyzer", "retrieve", "scripted",
    "place_analyzer", "retrieve_equipment"};
// Catches a type added without a name, but not two names in the wrong order.
static_assert(std::size(type_names) == std::size_t(types_of_objective));

// The default amount of 1 suits types that are done in a single act; the others pass their own.
quest_objective objective_of(objective_type type, int map, int marker_radius, std::string text, double amount_max = 1)
{
    // Designated initializers must follow the order in which the struct declares its fields.
    return {.type = type, .amount_max = amount_max, .marker_radius = marker_radius, .text = std::move(text), .map = map};
}

}

// Takes real types only, since `types_of_objective` has no name in the table.
std::string_view name_of(objective_type type) { return type_names[std::size_t(type)]; }

// The match is exact, including case. "survive" stands at index 4 and becomes the type with number
// 4; an unknown name gives no type.
std::optional<objective_type> objective_type_by_name(std::string_view name)
{
    const auto found = std::ranges::find(type_names, name);
    return found == std::end(type_names) ? std::nullopt : std::optional(objective_type(found - type_names));
}

// `collect_weapon` is left out on purpose of the two rules: `counts_items` adds it, so its item is
// counted but not taken.
bool quest_objective::is_handed_over() const
{
    return type == collect || type == collect_marker || type == retrieve || type == retrieve_analyzer
        || type == retrieve_equipment;
}

// `any_map` is tested first because it isn't the number of an area.
bool quest_objective::is_for_this_map() const { return map == any_map || map_is(area_id(map)); }

bool quest_def::add_objective(quest_objective added)
{
    // A quest that holds 6 objectives accepts a seventh. The next one is dropped and the quest
    // stays as it was.
    if (objective.size() >= quest_objective_limit)
        return false;
    objective.push_back(std::move(added));
    return true;
}

// `amount_max` is the number of kills. Counting goes by `array_kill` and `map`; `faction` has no
// part in it.
quest_objective quest_create_kill(
    double amount_max, std::string faction, int map, std::vector<key> array_kill, int marker_radius, std::string text)
{
    quest_objective made = objective_of(objective_type::kill, map, marker_radius, std::move(text), amount_max);
    made.faction = std::move(faction);
    made.array_kill = std::move(array_kill);
    return made;
}

// Takes no map, since the item counts wherever it was found.
quest_objective quest_create_collect(item_id item, double amount_max, int marker_radius, std::string text)
{
    quest_objective made = objective_of(collect, any_map, marker_radius, std::move(text), amount_max);
    made.item = item;
    return made;
}

// Counts its item just as a plain collect does. The container, the placeholder and the marker
// don't affect the counter.
quest_objective quest_create_collect_marker(int entry_id, item_id item, double amount_max, std::string quest_needed,
    kind_id temp_prop, kind_id chest_object, kind_id marker_object, int marker_radius, std::string text)
{
    quest_objective made = objective_of(collect_marker, any_map, marker_radius, std::move(text), amount_max);
    made.entry_id = entry_id;
    made.item = item;
    made.quest_needed = std::move(quest_needed);
    made.temp_prop = temp_prop;
    made.chest = chest_object;
    made.marker_object = marker_object;
    return made;
}

// `amount_max` is the number of raids to survive, so 3 on one map needs three raids there.
quest_objective quest_create_survive_map(int map, double amount_max, int marker_radius, std::string text)
{
    return objective_of(survive, map, marker_radius, std::move(text), amount_max);
}

// `money_amount` applies to each raid by itself, and `amount_max` says how many such raids are
// needed. With 1000 and 2, raids worth 900, 1000 and 1500 bring the counter to 0, 1 and 2; the 900
// isn't carried over.
quest_objective quest_create_survive_min_money(
    int map, double amount_max, double money_amount, int marker_radius, std::string text)
{
    quest_objective made = objective_of(survive_money, map, marker_radius, std::move(text), amount_max);
    made.money_amount = money_amount;
    return made;
}

// The amounts stand side by side and have the same type, so the compiler won't notice if a caller
// swaps them: first the number of raids, then the xp for each.
quest_objective quest_create_survive_min_exp(int map, double amount_max, double exp_amount, int marker_radius, std::string text)
{
    quest_objective made = objective_of(survive_exp, map, marker_radius, std::move(text), amount_max);
    made.exp_amount = exp_amount;
    return made;
}

quest_objective quest_create_approach(kind_id object, double distance, int map, int marker_radius, std::string text)
{
    quest_objective made = objective_of(approach, map, marker_radius, std::move(text));
    made.object = object;
    made.distance = distance;
    return made;
}

// `object` has to be the very kind that is reported dead, because `quest_count_contract` compares
// the two.
quest_objective quest_create_contract(
    kind_id object, int map, std::string object_name, int marker_radius, std::string text, bool already_created)
{
    quest_objective made = objective_of(contract, map, marker_radius, std::move(text));
    made.object = object;
    made.object_name = std::move(object_name);
    made.already_created = already_created;
    return made;
}

// `item_needed` is kept apart from `item`: merely carrying it doesn't move the counter. `map` and
// the speech lines are all plain ints, so their order in a call needs care.
quest_objective quest_create_interact_obj(kind_id object, item_id item_needed, double distance, std::string text_prompt, int map,
    int text_if_item, int text_if_no_item, kind_id marker_object, int marker_radius, std::string text)
{
    quest_objective made = objective_of(interact_obj, map, marker_radius, std::move(text));
    made.object = object;
    made.item_needed = item_needed;
    made.distance = distance;
    made.text_prompt = std::move(text_prompt);
    made.text_if_item = text_if_item;
    made.text_if_no_item = text_if_no_item;
    made.marker_object = marker_object;
    return made;
}

// `is_interaction` is false for this type, so it has no prompt, distance or needed item.
quest_objective quest_create_place_marker(kind_id object, int map, int marker_radius, std::string text)
{
    quest_objective made = objective_of(place_marker, map, marker_radius, std::move(text));
    made.object = object;
    return made;
}

quest_objective quest_create_retrieve_analyzer(
    item_id item, int map, kind_id chest_obj, int anomaly_generator_id, int marker_radius, std::string text)
{
    quest_objective made = quest_create_retrieve(item, map, chest_obj, marker_radius, std::move(text));
    // Replaces the type that `quest_create_retrieve` has set. Both types are handed over, so the
    // item is counted in the same way.
    made.type = retrieve_analyzer;
    made.anomaly_generator_id = anomaly_generator_id;
    return made;
}

// The amount stays 1, so a second copy of the item adds nothing.
quest_objective quest_create_retrieve(item_id item, int map, kind_id chest_id, int marker_radius, std::string text)
{
    quest_objective made = objective_of(retrieve, map, marker_radius, std::move(text));
    made.item = item;
    made.chest = chest_id;
    return made;
}

// Holds no item, target or map that a counter could match, so something has to fulfil it directly.
quest_objective quest_create_scripted(int marker_radius, std::string text)
{
    return objective_of(scripted, any_map, marker_radius, std::move(text));
}

quest_objective quest_create_place_analyzer(int anomaly_generator_id, kind_id object, item_id item_needed, double distance,
    std::string text_prompt, int map, int text_if_item, int text_if_no_item, kind_id marker_object, int marker_radius,
    std::string text)
{
    quest_objective made = quest_create_interact_obj(object, item_needed, distance, std::move(text_prompt), map, text_if_item,
        text_if_no_item, marker_object, marker_radius, std::move(text));
    // Still an interaction for `is_interaction`, now with a row of the map-object table as well.
    made.type = place_analyzer;
    made.anomaly_generator_id = anomaly_generator_id;
    return made;
}

// Unlike the other retrievals it sets no container, only a marker. The item alone decides the
// count, whatever the faction.
quest_objective quest_create_retrieve_equipment(
    std::string faction, item_id item, int map, kind_id marker_object, int marker_radius, std::string text)
{
    quest_objective made = objective_of(retrieve_equipment, map, marker_radius, std::move(text));
    made.faction = std::move(faction);
    made.item = item;
    made.marker_object = marker_object;
    return made;
}
