/*
 * Holds the quest tables against the item, NPC and kind registers and against the kinds that stand
 * in templates. The constructor completes the set of placed names, then run() goes through map
 * rules, quests, daily pools and daily rewards. Each test ends in expect(), which adds a line to
 * findings_ when it fails; a failure stops nothing, so the later tests still run.
 */
#include "quest_check.h"

#include "core/files.h"
#include "items/item_getters.h"
#include "npc/data/npc_definitions.h"
#include "quests/quest_database.h"
#include "quests/tables/daily_pools.h"
#include "quests/tables/map_rules.h"
#include "world/families.h"
#include "world/gamedata.h"
#include "world/kind_register.h"

#include <algorithm>

namespace {

// Kinds that stand in no template, but come with one that does.
// clang-format off
constexpr std::pair<std::string_view, std::string_view> brought_by[] = {
    {"quest_machinery_entrance", "quest_machinery_underground_spawner"},
    {"enemy_infestation_port_1", "quest_infestation_port_1"},
    {"enemy_infestation_port_2", "quest_infestation_port_2"},
    {"enemy_infestation_port_3", "quest_infestation_port_3"},
    {"crimson_soldier_quest_assassins_1", "quest_mall_kill_target_cc_1"},
    {"crimson_soldier_quest_assassins_2", "quest_mall_kill_target_cc_2"},
    {"crimson_soldier_quest_assassins_3", "quest_mall_kill_target_cc_3"},
    {"chest_quest_retrieve_equipment_ga", "quest_mall_retrieve_equipment"},
    {"chest_quest_retrieve_equipment_cc", "quest_mall_retrieve_equipment"},
};
// clang-format on

bool type_holds(std::string_view chest_type, item_id item)
{
    const value special = gamedata("chests").records->get(chest_type)["special_items"];
    // An entry counts from a chance of 100 on. At 50 the player could open the container and go
    // without the item.
    for (std::size_t i = 0; i < special.size(); ++i)
        if (item_id(special.at(i)["item"]) == item && special.at(i)["chance"].number(100) >= 100)
            return true;
    return false;
}

class quest_check {
public:
    explicit quest_check(const text_set& placed) : placed_(placed)
    {
        // Each pair is the kind that comes along, then the one that brings it, so
        // quest_mall_retrieve_equipment adds two chests. The pairs are gone through once: a kind
        // that is brought along and brings another itself must first appear as the brought one.
        for (const auto& [kind, spawner] : brought_by)
            if (placed_.contains(spawner))
                placed_.emplace(kind);
    }

    std::vector<std::string> run()
    {
        for (const quest_map_rule& rule : quest_map_rules)
            expect(placed_.contains(rule.object), rule.quest, "no template has ", rule.object);
        for (const quest_def& quest : quest_database())
            check(quest);
        for (const daily_pool& pool : daily_pools())
            for (const daily_entry& entry : pool.pool)
                check(pool.type, entry);
        for (const int tier : {2, 3})
            for (const class_quest_reward_daily& pool : daily_reward_tier(tier))
                check_items("daily quests", *quest_reward_pool(pool.name));
        return findings_;
    }

private:
    void expect(bool holds, std::string_view quest, std::string_view what, std::string_view name)
    {
        // `what` has to end in a space, as the name is joined straight on: "no item " and "x" for
        // quest "q" give "q: no item x".
        if (!holds)
            findings_.push_back(std::string(quest) + ": " + std::string(what) + std::string(name));
    }

    void check_items(std::string_view quest, const quest_reward_list& entries)
    {
        for (const class_quest_reward& entry : entries)
            expect(item_exists_in_db(entry.item), quest, "no item ", entry.item.view());
    }

    void check_prey(std::string_view quest, const std::vector<key>& ids)
    {
        // The armies' lists also name soldiers of older versions.
        if (!ids.empty())
            expect(std::ranges::any_of(ids, npc_get_exists), quest, "no NPC ", ids.front().view());
    }

    // In a container that stands in a template or comes for this quest's placeholder, or on the body of its target.
    bool can_be_found(const quest_def& quest, item_id item) const
    {
        const auto holds_it = [&](kind_id kind) {
            return is_a(kind, family::chest_general) && type_holds(record_of(kind), item);
        };
        return std::ranges::any_of(placed_, [&](const std::string& name) {
            return holds_it(kind_by_name(name));
        }) || std::ranges::any_of(quest_map_rules, [&](const quest_map_rule& rule) {
            // Two steps lead to the container: the record of the placeholder names the kind that
            // comes in its place, and the record of that kind is the chest type.
            return rule.quest == quest.id && rule.is_placeholder && holds_it(kind_by_name(record_of(kind_by_name(rule.object))));
        }) || std::ranges::any_of(quest.objective, [&](const quest_objective& other) {
            // Looks at all objectives of the quest, so the item that one asks for may drop from
            // the contract target of another.
            return other.type == objective_type::contract
                && type_holds(npc_get_chest_dropped(record_of(other.object)).view(), item);
        });
    }

    void check(const quest_def& quest, const quest_objective& asked)
    {
        const std::string& object = facts_of(asked.object).name;
        const auto is_placed = [&](const std::string& name) {
            // The hub is searched as plan text. The space after the name keeps it from matching a
            // longer one: "put chest " isn't found in "put chest_big 3 4".
            return asked.map == hub_map ? hub_.find("put " + name + " ") != std::string::npos : placed_.contains(name);
        };
        check_prey(quest.id, asked.array_kill);
        // An ordinary item just has to exist; a quest item also needs a place where it is certain
        // to be.
        if (asked.is_handed_over())
            expect(item_exists_in_db(asked.item) && (!item_get_quest_item(asked.item) || can_be_found(quest, asked.item)),
                quest.id, "nothing holds ", asked.item.view());
        // A target that isn't already created may be absent from the templates, but it must be an
        // NPC kind in either case.
        if (asked.type == objective_type::contract)
            expect(is_a(asked.object, family::npc_parent) && (!asked.already_created || is_placed(object)), quest.id,
                "no target ", object);
        if (!asked.is_interaction())
            return;
        expect(is_placed(object), quest.id, "no template has the object ", object);
        // Radius 0 means that nothing is marked, and the marker object isn't looked at.
        expect(
            asked.marker_radius == 0 || is_placed(facts_of(asked.marker_object).name), quest.id, "nothing to mark for ", object);
        expect(!asked.item_needed || std::ranges::count(quest.initial_item, asked.item_needed, &class_quest_reward::item) > 0,
            quest.id, "doesn't come with ", asked.item_needed.view());
    }

    void check(const quest_def& quest)
    {
        check_items(quest.id, quest.initial_item);
        check_items(quest.id, *quest.reward);
        // A daily id passes without a definition, but the NPC that offers it must exist all the
        // same.
        for (const class_next_quest& next : quest.quest_next)
            expect((is_daily_quest_id(next.id) || quest_definition(next.id)) && npc_get_exists(next.npc_id), quest.id,
                "nobody can offer ", next.id);
        for (const quest_objective& asked : quest.objective)
            check(quest, asked);
    }

    void check(objective_type type, const daily_entry& entry)
    {
        const std::string_view daily = "daily quests";
        // What `subject` names depends on the type: prey for kill, an item for collect, a kind for
        // contract and place_analyzer.
        if (type == objective_type::kill)
            check_prey(daily, quest_kill_array(entry.subject));
        if (type == objective_type::collect)
            expect(item_exists_in_db(entry.subject), daily, "no item ", entry.subject);
        if (type == objective_type::contract || type == objective_type::place_analyzer)
            expect(bool(kind_by_name(entry.subject)), daily, "no kind ", entry.subject);
        // Applies to every type, as long as the entry names a chest.
        if (!entry.chest.empty())
            expect(type_holds(record_of(kind_by_name(entry.chest)), entry.subject), daily, "nothing holds ", entry.subject);
        if (type == objective_type::retrieve_equipment)
            expect(placed_.contains(entry.chest), daily, "no template has ", entry.chest);
        if (type == objective_type::collect_marker) {
            expect(placed_.contains(entry.temp_prop), daily, "no template has ", entry.temp_prop);
            // A marker that is the chest itself passes without a look at the placed kinds.
            expect(entry.marker_object.empty() || entry.marker_object == entry.chest || placed_.contains(entry.marker_object),
                daily, "no template has ", entry.marker_object);
        }
    }

    // A copy of the caller's set, because the constructor adds to it.
    text_set placed_;
    const std::string hub_ = read_file(file_root_path(file_root::working) + "rooms/hub.txt").value_or("");
    std::vector<std::string> findings_;
};

}

std::vector<std::string> check_quests(const text_set& placed) { return quest_check(placed).run(); }
