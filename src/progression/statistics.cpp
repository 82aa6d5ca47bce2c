/*
 * Keeps the statistics as one record of numbers in the slot's state. Changes check the name
 * against the game data and then overwrite the number. `stat_get_value` works out a few names from
 * others by calling itself and doesn't store the results, so they follow their parts at the next
 * read. The live record from `statistics` therefore doesn't get these results from reading them.
 */
#include "progression/statistics.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "foundation/difficulty.h"
#include "foundation/language.h"
#include "foundation/save_database.h"
#include "world/gamedata.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>

namespace {

struct statistics_state {
    ref<record> stat_value = make_ref<record>();
};
slot_state<statistics_state> stats;

const ref<record>& values() { return stats->stat_value; }

// The key of a statistic. Fatal for one that the game data doesn't define.
key checked(std::string_view id)
{
    if (!gamedata("stats").records->has(id))
        trace_error("Stat \"", id, "\" not recognised");
    return key(id);
}

void set(key id, double amount) { values()->set(id, amount); }
double stored(key id) { return values()->get(id).number(); }

// Each part goes through `stat_get_value`, so it must be defined in the game data too.
double sum(std::initializer_list<std::string_view> ids)
{
    double total = 0;
    for (const std::string_view id : ids)
        total += stat_get_value(id);
    return total;
}

}

ref<record> statistics() { return values(); }

void stat_reset_all_values()
{
    for (const key id : gamedata("stats").ids)
        set(id, 0);
}

void stat_import(const value& from)
{
    // Goes through the defined names and not those of the save, so a statistic that the save lacks
    // starts at 0.
    for (const key id : gamedata("stats").ids)
        set(id, from[id].is_number() ? from[id].number() : 0);
}

void save_stat()
{
    db_open("general");
    // A copy, so that later changes to the live record don't reach what was handed over.
    db_write("Statistics", "data", deep_copy(values()));
    db_close();
}

void stat_increment(std::string_view id) { stat_set_value(id, stored(checked(id)) + 1); }
void stat_set_value(std::string_view id, double amount) { set(checked(id), amount); }
void stat_max_value(std::string_view id, double amount) { set(checked(id), std::max(stored(key(id)), amount)); }

// With 100 stored, an amount of 10 and a multiplier of 1.5 it becomes 115.
void stat_add_value(std::string_view id, double amount)
{
    set(checked(id), stored(key(id)) + amount * difficulty_get(difficulty::pro_exp_multiplier));
}

double stat_get_value(std::string_view id)
{
    const key name = checked(id);
    // A percentage: 2 survived of 3 hunts give 67. The divisor is at least 1, so that a slot
    // without hunts doesn't divide by zero.
    if (id == "survival_rate")
        return nearest_whole(100 * stat_get_value("tot_hunt_survived") / std::max(1.0, stat_get_value("tot_hunt")));
    if (id == "tot_human")
        return sum({"bandit", "green_army", "crimson", "scientist", "loner"});
    if (id == "tot_mutant")
        return sum({"wolf", "boar", "ghoul", "blink", "spider", "rat", "big", "rabbit"});
    if (id == "tot_chest")
        return sum({"tool_box", "medication", "electronic", "bag", "cabinet", "safe", "wood_box", "hidden_stash", "weapon_box",
            "attachment_box", "vending_machine", "crystal"});
    return stored(name);
}

std::string stat_get_name(std::string_view id)
{
    return language_get_string_iterative(gamedata("stats").records->get(checked(id))["name"].text());
}

int stat_count() { return static_cast<int>(gamedata("stats").ids.size()); }

value stat_get_id(int index)
{
    const auto& ids = gamedata("stats").ids;
    return index >= 0 && index < stat_count() ? value(ids[index].view()) : value();
}
