/*
 * Turns the rows of the quest tables into quest definitions. Free functions make a task for each
 * kind of objective, and the methods of `task` refine it; each returns a changed copy, so calls
 * can be strung together within a table. chain() then builds the quests in row order and fills in
 * language keys, rewards and follow-ups. `has_own_line` carries the choice of wording from the
 * task to chain(), and the last call that sets it wins.
 */
#include "quests/tables/quest_rows.h"

#include "quests/quest_database.h"

namespace quest_rows {

task task::own_line() const { return {objective, true}; }

// Clears the flag, or chain() would overwrite this key with the quest's own. This also works on
// interact() and scripted(), which set it.
task task::line(const char* language_key) const
{
    task changed{objective, false};
    changed.objective.text = language_key;
    return changed;
}

task task::marked(int radius, const char* object) const
{
    task changed = *this;
    changed.objective.marker_radius = radius;
    // For any other objective only the radius changes and `object` is ignored.
    if (objective.is_interaction())
        changed.objective.marker_object = object ? kind_by_name(object) : objective.object;
    return changed;
}

task task::uses(const char* item, int line_without_it) const
{
    task changed = *this;
    changed.objective.item_needed = item;
    changed.objective.text_if_no_item = line_without_it;
    return changed;
}

task task::says(int speech_line) const
{
    task changed = *this;
    changed.objective.text_if_item = speech_line;
    return changed;
}

task task::already_placed() const
{
    task changed = *this;
    changed.objective.already_created = true;
    return changed;
}

task survive(map_number map) { return {quest_create_survive_map(map, 1)}; }
task survive_with(map_number map, double experience) { return {quest_create_survive_min_exp(map, 1, experience)}; }
task collect(const char* item, double amount) { return {quest_create_collect(item, amount)}; }
task scripted() { return {quest_create_scripted(), true}; }

task hunt(double amount, const char* list_or_npc, const char* label, map_number map)
{
    return {quest_create_kill(amount, label, map, quest_kill_array(list_or_npc))};
}

task contract(const char* object, map_number map, const char* name)
{
    return {quest_create_contract(kind_by_name(object), map, name)};
}

task interact(const char* object, double distance, map_number map, const char* prompt)
{
    return {quest_create_interact_obj(kind_by_name(object), {}, distance, prompt, map), true};
}

// A row with a pool ignores its own `rewards`. Quests that name the same pool share one list, so a
// change to it would reach all of them.
std::vector<quest_def> chain(
    const char* giver, faction_id faction, const quest_reward_database& pools, std::initializer_list<quest_row> rows)
{
    std::vector<quest_def> quests;
    for (const quest_row& row : rows) {
        const std::string words = "quest." + std::string(row.id) + ".";
        quest_def quest{.id = row.id,
            .name = words + "name",
            .text = words + "text",
            .experience = row.pays.experience,
            .reputation = row.pays.reputation,
            .money = row.pays.money,
            .faction = row.faction ? faction_id(row.faction) : faction,
            .rep_min = row.rep_min,
            .initial_item = row.given,
            .earlier_reward = row.needed,
            .reward = row.pool ? pools.at(row.pool) : std::make_shared<quest_reward_list>(row.rewards)};
        for (const task& asked : row.tasks) {
            quest.add_objective(asked.objective);
            // The number is the objective's position in the quest, not a count of own lines: a
            // third task gets "objective_3" even if the first two have none.
            if (asked.has_own_line)
                quest.objective.back().text = words + "objective_" + std::to_string(quest.objective.size());
        }
        for (const quest_row::follow_up& next : row.next)
            quest.quest_next.push_back({next.id, next.giver ? next.giver : giver});
        quests.push_back(std::move(quest));
    }
    return quests;
}

}
