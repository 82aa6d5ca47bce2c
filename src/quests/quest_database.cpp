/*
 * Holds the quest definitions and finds them by id. The fixed set is built on the first call that
 * needs it and lives until init_quest drops it; daily quests sit in a separate array for each
 * slot. The id prefix decides which of the two a lookup searches, so add keeps that prefix out of
 * the fixed set.
 */
#include "quests/quest_database.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/text_map.h"
#include "quests/quest_storage.h"
#include "quests/tables/quest_tables.h"

namespace {

constexpr std::string_view daily_prefix = "daily_quest_";

struct database {
    database()
    {
        // The first quest to claim an id keeps it, so a duplicate in a later chain is dropped.
        for (const auto chain : {story_quests, green_army_quests, crimson_quests, side_quests})
            for (quest_def& quest : chain(pools))
                add(std::move(quest));
    }

    quest_def* add(quest_def quest)
    {
        if (is_daily_quest_id(quest.id) || by_id.contains(quest.id))
            return nullptr;
        // by_id points into the deque, whose emplace_back leaves existing elements where they are.
        // A vector would move them and break the pointers.
        quest_def& added = quests.emplace_back(std::move(quest));
        return by_id[added.id] = &added;
    }

    quest_reward_database pools = reward_pools();
    std::deque<quest_def> quests;
    text_map<quest_def*> by_id;
};
run_state<std::optional<database>> made_on_demand;
slot_state<std::array<std::optional<quest_def>, daily_quest_count>> dailies;

// Built in place inside the optional, since a copied database would have an index that points into
// the old one.
database& fixed() { return *made_on_demand ? **made_on_demand : made_on_demand->emplace(); }

// clang-format off
struct kill_list {
    std::string_view name, daily_label;
    // Shorter lists leave the rest null, which quest_kill_array skips.
    std::array<const char*, 11> ids;
};
constexpr kill_list kill_lists[] = {
    {"bandit", "Bandits", {"bandit_boss", "bandit_boss_guard", "bandit_boss_outpost", "bandit_expert", "bandit_intermediate",
        "bandit_master", "bandit_novice", "bandit_regular", "bandit_rookie", "bandit_skilled", "bandit_veteran"}},
    {"hunter", "Hunters", {"hunter_cyclops", "hunter_expert", "hunter_intermediate", "hunter_master", "hunter_rookie",
        "hunter_skilled", "hunter_veteran"}},
    {"green_army", "Green Army soldier", {"green_army_cyclops", "green_army_expert", "green_army_intermediate",
        "green_army_master", "green_army_rookie", "green_army_skilled", "green_army_soldier", "green_army_veteran"}},
    {"crimson", "CC soldier", {"crimson_cyclops", "crimson_expert", "crimson_intermediate", "crimson_master", "crimson_rookie",
        "crimson_skilled", "crimson_soldier", "crimson_veteran"}},
};
// clang-format on

}

std::string daily_quest_id(int index) { return std::string(daily_prefix) + std::to_string(index); }
bool is_daily_quest_id(std::string_view id) { return id.starts_with(daily_prefix); }

// Only drops the set; the next call of fixed() builds it again. Pointers from quest_definition to
// fixed quests are dead after this.
void init_quest() { made_on_demand->reset(); }

quest_def* quest_definition(std::string_view id)
{
    if (is_daily_quest_id(id)) {
        for (std::optional<quest_def>& daily : *dailies)
            if (daily && daily->id == id)
                return &*daily;
        return nullptr;
    }
    const auto* found = find_in(fixed().by_id, id);
    return found ? *found : nullptr;
}

const std::deque<quest_def>& quest_database() { return fixed().quests; }
quest_def* quest_add(quest_def quest) { return fixed().add(std::move(quest)); }
std::array<std::optional<quest_def>, daily_quest_count>& daily_quests() { return *dailies; }

std::shared_ptr<quest_reward_list> quest_reward_pool(std::string_view name)
{
    const auto* found = find_in(fixed().pools, name);
    return found ? *found : nullptr;
}

std::vector<key> quest_kill_array(std::string_view name)
{
    std::vector<key> ids;
    for (const kill_list& list : kill_lists)
        for (const char* id : list.ids)
            if (id && list.name == name)
                ids.emplace_back(std::string_view(id));
    // "hunter" gives the seven ids of its row. "bandit_boss" is no list name, only an id within
    // one, so it comes back as a single key.
    return ids.empty() ? std::vector{key(name)} : ids;
}

value quest_get_kill_list(std::string_view label)
{
    // Labels must match exactly: "Hunters" leads to the name "hunter" and its ids.
    for (const kill_list& list : kill_lists)
        if (list.daily_label == label)
            return to_value(quest_kill_array(list.name));
    return {};
}

value quest_get_next(std::string_view id)
{
    const quest_def* const quest = quest_definition(id);
    return quest ? to_value(quest->quest_next) : value();
}
