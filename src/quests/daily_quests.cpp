/*
 * Makes the daily quests by weighted random draws from pools of entries. `generate_dailies`
 * decides which slots need a quest and lets a single `daily_generator` make them, so that its set
 * of used entries spans all the slots. For each quest it draws up to four entries, turns each into
 * an objective, and adds up money, experience and reputation, partly scaled by a random hardship.
 * The quests are then saved together with the mark that they were generated. The player's level
 * and the open maps are read once, when the generator is created.
 */
#include "quests/daily_quests.h"

#include "core/geometry.h"
#include "dialogue/map_travel.h"
#include "foundation/difficulty.h"
#include "foundation/helpers.h"
#include "foundation/save_files.h"
#include "items/item_getters.h"
#include "progression/experience.h"
#include "quests/quest_database.h"
#include "quests/quest_state.h"
#include "quests/tables/daily_pools.h"
#include "worldgen/steps/cells.h"
#include "worldgen/tables/map_object_table.h"

#include <algorithm>
#include <set>

namespace {

constexpr int objectives_of_a_daily = 4, most_draws = 1000;
constexpr int least_level = 2, level_for_far_contracts = 3, last_near_map = 2;
constexpr double better_reward_percent = 75, share_of_value = 0.75;
constexpr int analyzer_placed_line = 73, no_analyzer_line = 74;
const item_id analyzer{"scientific_analyzer"};

double between(double from, double to) { return game_random().real(from, to); }

// An objective doesn't remember its entry, so the entry is recognised by its subject: an object
// kind where an analyzer is placed, an item for the other types.
bool came_from(const quest_objective& objective, const daily_pool& pool, const daily_entry& entry)
{
    if (objective.type != pool.type)
        return false;
    return pool.type == objective_type::place_analyzer ? objective.object == kind_by_name(entry.subject)
                                                       : objective.item == item_id(entry.subject);
}

// The maps that the story has opened, without the city and the power plant.
std::vector<int> daily_open_maps()
{
    using enum area_id;
    std::vector<int> open;
    for (const area_id map : {forest, makeshift_camp, industrial_area, swamp, mall})
        if (story_has_opened(map))
            open.push_back(int(map));
    return open;
}

// Draws the quests of one morning, and uses no entry twice.
class daily_generator {
public:
    daily_generator();
    quest_def make(int index);

private:
    struct draw {
        const daily_pool* pool = nullptr;
        const daily_entry* entry = nullptr;
    };

    int weight(const daily_entry& entry, faction_id faction) const;
    draw draw_entry(faction_id faction) const;
    int contract_map() const;
    void add_objective(quest_def& quest, const draw& drawn, int hardship) const;

    // An `xp_level_now` of 0 or 1 gives 2, and one of 4 gives 5.
    const int level_ = std::max(least_level, experience().xp_level_now + 1);
    const std::vector<int> open_maps_ = daily_open_maps();
    // Entries are told apart by address, so the loops have to take them by reference and the pools
    // must stay in place while the generator lives.
    std::set<const daily_entry*> chosen_;
};

daily_generator::daily_generator()
{
    // Entries of unique pools that the player's current daily quests already use count as chosen,
    // so a new quest doesn't ask for the same thing. Entries of other pools may come again.
    for (const quest_objective_place& held : quest_objectives_held())
        for (const daily_pool& pool : daily_pools())
            for (const daily_entry& entry : pool.pool)
                if (held.quest->daily && pool.unique && came_from(*held.objective, pool, entry))
                    chosen_.insert(&entry);
}

// 0 for an entry that this player can't be asked for yet.
int daily_generator::weight(const daily_entry& entry, faction_id faction) const
{
    // An entry without maps isn't tied to a place. For the others one open map is enough.
    const bool can_get_there = entry.maps.empty() || std::ranges::find_first_of(entry.maps, open_maps_) != entry.maps.end();
    const bool is_due = entry.lvl_min <= level_ && (entry.quest_needed.empty() || quest_is_complete(entry.quest_needed));
    return can_get_there && is_due ? daily_weight(entry.chance, faction) : 0;
}

daily_generator::draw daily_generator::draw_entry(faction_id faction) const
{
    const auto of_pool = [&](const daily_pool& pool) { return daily_weight(pool.chance, faction); };
    const auto of_entry = [&](const daily_entry& entry) { return weight(entry, faction); };
    // A draw fails when the pool has no suitable entry or the entry is already used, so it is
    // repeated with a newly picked pool. The limit ends the loop when hardly anything is left.
    for (int i = 0; i < most_draws; ++i) {
        const daily_pool* const pool = game_random().pick_weighted(daily_pools(), of_pool);
        const daily_entry* const entry = game_random().pick_weighted(pool->pool, of_entry);
        if (entry && !chosen_.contains(entry))
            return {pool, entry};
    }
    // Takes the first entry that still fits, in the order of the pools and without regard to their
    // chances. An empty result therefore means that no entry is left for this faction.
    for (const daily_pool& pool : daily_pools())
        for (const daily_entry& entry : pool.pool)
            if (of_entry(entry) > 0 && !chosen_.contains(&entry))
                return {&pool, &entry};
    return {};
}

int daily_generator::contract_map() const
{
    // A copy, as the full list is needed for other entries. Below level 3 only maps numbered up to
    // 2 remain, and at least one must, because the pick is dereferenced.
    std::vector<int> maps = open_maps_;
    if (level_ < level_for_far_contracts)
        std::erase_if(maps, [](int map) { return map > last_near_map; });
    return *game_random().pick(maps);
}

// `hardship` is 0 to 3. It raises the pay, and for some types the amount.
void daily_generator::add_objective(quest_def& quest, const draw& drawn, int hardship) const
{
    const daily_entry& entry = *drawn.entry;
    // Money and experience are added to what earlier objectives of the quest brought, each amount
    // rounded by itself.
    const auto add = [&](quest_objective objective, double money, double experience) {
        quest.add_objective(std::move(objective));
        quest.money += nearest_whole(money);
        quest.experience += nearest_whole(experience);
    };
    const auto bound_map = [&] { return entry.maps.empty() ? any_map : daily_return_map(); };
    const kind_id object = kind_by_name(entry.subject), chest = kind_by_name(entry.chest);
    // Runs from 1 to 4. Several types below replace it with a flatter scale.
    double m = 1 + hardship;

    switch (drawn.pool->type) {
    case objective_type::kill: {
        // A single target stays single at any hardship. Otherwise an amount of 3 at hardship 2
        // becomes 9, for 1200 money and 30 experience.
        const double amount = entry.amount == 1 ? 1 : nearest_whole(entry.amount * m);
        return add(quest_create_kill(amount, entry.label, any_map, quest_kill_array(entry.subject)), 400 * m, 10 * m);
    }
    case objective_type::collect: {
        const double worth = item_exists_in_db(entry.subject) ? item_get_value(entry.subject) : 0;
        // Hardship doesn't change this price, only the experience, which runs from 10 to 25. An
        // item worth 1000 at a multiplier of 0.5 pays 375.
        const double price = worth * difficulty_get(difficulty::trade_sell_mult) * share_of_value;
        return add(quest_create_collect(entry.subject, 1), price, 10 * (1 + hardship / 2.0));
    }
    case objective_type::collect_marker: {
        // At level 6 this lies between 2250 and 3750.
        const double money = 1000 * level_ / 2.0 * between(0.75, 1.25);
        // The marker is made from the entry's index in its pool, so `drawn.entry` must point into
        // that pool and not to a copy.
        add(daily_collect_marker(int(&entry - drawn.pool->pool.data())), money, 10 * between(1, 2));
        // This limits the sum of the quest so far and not just this objective: a total of 2500
        // rises to 3000. Later objectives still add to it.
        quest.money = std::clamp(quest.money, 3000.0, 15000.0);
        quest.text += "\n" + entry.quest_description;
        return;
    }
    case objective_type::contract:
        m = 1 + 0.2 * hardship;
        return add(quest_create_contract(object, contract_map(), entry.label), 400 * m, 10 * m);
    case objective_type::survive:
        m = 1 + hardship / 4.0;
        // Needs an entry with at least one map, since the first one is taken unchecked.
        return add(quest_create_survive_map(entry.maps.front(), nearest_whole(entry.amount * m)), 250 * m, 10 * m);
    case objective_type::survive_exp: {
        m = (1 + hardship / 3.0) * between(0.8, 1.2);
        // With an `amount_var` of 300, hardship 3 and a random factor of 1, `m` is 2 and the
        // result lies between 575 and 625.
        const double experience = nearest_whole(entry.amount_var * m) + double(game_random().whole(-25, 25));
        return add(quest_create_survive_min_exp(bound_map(), entry.amount, experience), 250 * m, 12 * m);
    }
    case objective_type::survive_money: {
        m = (1 + hardship / 3.0) * between(0.8, 1.2);
        const double money = nearest_whole(entry.amount_var * m * between(0.9, 1.1));
        return add(quest_create_survive_min_money(bound_map(), entry.amount, money), 250 * m, 12 * m);
    }
    case objective_type::retrieve_analyzer:
        return add(quest_create_retrieve_analyzer(entry.subject, daily_return_map(), chest, entry.ano_id, 10), 1000 * m, 12 * m);
    case objective_type::place_analyzer: {
        const double reach = map_object(entry.ano_id).place_radius * worldgen::tile_size / 2.0;
        quest.initial_item.push_back({analyzer, 1});
        return add(quest_create_place_analyzer(entry.ano_id, object, analyzer, reach, "Place", daily_return_map(),
                       analyzer_placed_line, no_analyzer_line, object, 9),
            1000 * m, 12 * m);
    }
    case objective_type::retrieve_equipment:
        return add(quest_create_retrieve_equipment(entry.label, entry.subject, daily_return_map(), chest, 10), 1500 * m, 12 * m);
    default: trace_error("No daily quest is made of \"", name_of(drawn.pool->type), "\"");
    }
}

quest_def daily_generator::make(int index)
{
    quest_def quest = empty_daily_quest(index);
    const double rep_daily = faction_get_rep_daily(quest.faction);
    quest.reputation = rep_daily;
    for (int i = 0; i < objectives_of_a_daily; ++i) {
        const draw drawn = draw_entry(quest.faction);
        // The quest keeps the objectives it has, so it may end up with fewer than four.
        if (!drawn.entry)
            break;
        // Marked at once, so that neither the next objective nor a later quest draws it again.
        chosen_.insert(drawn.entry);
        const int hardship = int(game_random().whole(0, 3));
        add_objective(quest, drawn, hardship);
        // The faction's amount counts once for the quest and once for each objective. With 10 and
        // four objectives of hardship 0, 1, 2 and 3 the quest gives 10 + 40 + 12 = 62.
        quest.reputation += rep_daily + 2 * hardship;
    }
    const auto tier = daily_reward_tier(chance(better_reward_percent) ? 3 : 2);
    quest.reward = quest_reward_pool(game_random().pick_weighted(tier, &class_quest_reward_daily::chance)->name);
    return quest;
}

}

// If the slot has today's quests but one of them was lost, only that one is drawn again.
void generate_dailies()
{
    const bool has_todays = db_read_ext("general", "quest", "daily generated").truthy();
    if (has_todays && std::ranges::all_of(daily_quests(), &std::optional<quest_def>::has_value))
        return;
    daily_generator generator;
    for (int i = 0; i < daily_quest_count; ++i) {
        class_quest_state* const held = quest_find_slot(daily_quest_id(i));
        // A quest that the player holds survives the new draw, and one that nobody holds stays
        // only if it is from today.
        if (daily_quests()[i] && (held || has_todays))
            continue;
        daily_quests()[i] = generator.make(i);
        if (held)
            *held = {.id = held->id, .giver = held->giver};
    }
    // Lives to the end of the function and so spans both writes.
    const db_batch batch;
    quest_save();
    db_write_ext("general", "quest", "daily generated", true);
}

int daily_return_map()
{
    const std::vector<int> open = daily_open_maps();
    // At least one map must be open, because the pick is dereferenced.
    return *game_random().pick(open);
}

std::vector<item_id> daily_quest_things()
{
    std::vector<item_id> things{analyzer};
    // Where an analyzer is placed, the subject is an object kind and no item, so that pool is left
    // out and the analyzer itself is listed from the start.
    for (const daily_pool& pool : daily_pools())
        if (pool.unique && pool.type != objective_type::place_analyzer)
            for (const daily_entry& entry : pool.pool)
                things.emplace_back(entry.subject);
    return things;
}
