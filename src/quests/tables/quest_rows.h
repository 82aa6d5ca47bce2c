#pragma once
// The notation of the quest tables.

#include "quests/tables/quest_tables.h"

#include <initializer_list>

namespace quest_rows {

enum map_number : int { forest = 1, camp = 2, industrial = 3, swamp = 4, mall = 6, city = 8, hub = hub_map, anywhere = any_map };

struct task {
    quest_objective objective;
    bool has_own_line = false;

    task own_line() const;
    task line(const char* language_key) const;
    task marked(int radius, const char* object = nullptr) const;  // without an object, the target itself
    task uses(const char* item, int line_without_it) const;
    task says(int speech_line) const;
    task already_placed() const;
};

task survive(map_number map);
task survive_with(map_number map, double experience);
task collect(const char* item, double amount = 1);
task hunt(double amount, const char* list_or_npc, const char* label, map_number map);
task contract(const char* object, map_number map, const char* name = "");
// These two always have a line of their own.
task interact(const char* object, double distance, map_number map, const char* prompt);
task scripted();

struct quest_row {
    const char* id;
    struct {
        double experience, reputation, money;
    } pays;
    double rep_min = 0;
    const char* faction = nullptr;  // where it is not the chain's
    quest_reward_list given = {};
    quest_reward_list needed = {};  // an earlier quest paid it, and it is given again if it was lost
    std::vector<task> tasks = {};
    const char* pool = nullptr;
    quest_reward_list rewards = {};  // without a pool
    struct follow_up {
        const char* id;
        const char* giver = nullptr;  // where it is not the chain's
    };
    std::vector<follow_up> next = {};
};

std::vector<quest_def> chain(
    const char* giver, faction_id faction, const quest_reward_database& pools, std::initializer_list<quest_row> rows);

}
