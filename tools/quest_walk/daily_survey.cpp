// Daily quests: what is drawn, and whether it can be done.

#include "quest_walker.h"

#include "core/random.h"
#include "dialogue/map_travel.h"
#include "environment/time/restock.h"
#include "foundation/save_files.h"
#include "inventory/inventory.h"
#include "progression/experience.h"
#include "quests/daily_quests.h"
#include "quests/quest_database.h"
#include "quests/quest_offers.h"
#include "quests/quest_texts.h"
#include "quests/tables/daily_pools.h"

#include <algorithm>
#include <set>

namespace {

constexpr area_id daily_maps[] = {
    area_id::forest, area_id::makeshift_camp, area_id::industrial_area, area_id::swamp, area_id::mall, area_id::city};

// The quests that open maps or hiding places, in an order in which they can be done.
constexpr const char* stages[] = {"first_step_1", "valuable_item", "unlock_makeshift_camp", "fix_the_radio_tower", "kill_orel",
    "new_arrivals", "motel_2", "laboratory_document", "gate_sewer", "chemical_document", "underground_extraction",
    "bridge_to_zazuz", "the_school", "machinery"};

// The quests are completed in the order of the stages, and the log is saved before the quest line
// is brought up to date.
void open_all_maps()
{
    for (const char* const quest : stages)
        quest_mark_complete(quest);
    quest_save();
    quest_line_update();
    inventory_add_item("key_laboratory_makeshift_camp", 1);  // came with one of them
}

// Faults go into a set, so one that turns up on many mornings is reported once.
void look_at_this_morning(std::set<std::string>& faults)
{
    std::set<std::string> lines;
    for (const std::optional<quest_def>& daily : daily_quests()) {
        // A complete daily quest exists, has exactly four objectives, a reward that isn't empty,
        // and money above zero. An incomplete one is skipped, since the checks below read its
        // contents.
        if (!daily || daily->objective.size() != 4 || daily->reward->empty() || daily->money <= 0) {
            faults.insert("a daily quest is incomplete");
            continue;
        }
        // Any one of these three characters in the text counts as a sign of a word that wasn't
        // filled in.
        if (const std::string text = quest_get_full_text(daily->id); text.find_first_of("?[_") != std::string::npos)
            faults.insert("words are missing in " + text);
        for (const quest_objective& objective : daily->objective) {
            const std::optional<area_id> map = map_for({0, 0, &*daily, &objective});
            if (map && !story_has_opened(*map))
                faults.insert(std::string(name_of(objective.type)) + " on the closed map " + std::to_string(int(*map)));
            // The set spans all quests of the morning, so an item is also caught when two
            // different quests ask for it.
            if (objective.is_handed_over() && !lines.insert(objective.item.str()).second)
                faults.insert(objective.item.str() + " is asked for twice");
        }
    }
}

bool needs_something_on_a_map(const quest_objective_place& place)
{
    const quest_objective& asked = *place.objective;
    // Contracts and interactions always need a visit. Things to hand over do too, unless the
    // objective is of type collect. Kills alone give no reason to travel here.
    return asked.type == objective_type::contract || asked.is_interaction()
        || (asked.is_handed_over() && asked.type != objective_type::collect);
}

void walk_held_quests(quest_walker& walker)
{
    for (const area_id area : daily_maps) {
        std::vector<quest_objective_place> work = quest_objectives_held();
        // An objective without a map compares unequal to every area, so it is dropped as well.
        std::erase_if(work, [&](const auto& place) { return !needs_something_on_a_map(place) || map_for(place) != area; });
        if (work.empty())
            continue;
        walker.depart(area);
        // A room loads the daily quests anew.
        for (const quest_objective_place& planned : work) {
            try {
                // The objective is looked up again by slot and index, because the pointers in the
                // list were taken before the room loaded the quests.
                walker.work_on(*quest_objective_at(planned.slot, planned.index));
            } catch (const fatal_error& error) {
                // An error costs only this objective: it is noted with its raid, and the others
                // are still tried.
                walker.faults.push_back("raid " + std::to_string(walker.raids) + ": " + error.what());
            }
        }
        walker.report("tried " + std::to_string(work.size()) + " objectives");
        walker.extract();
    }
    // Log and pack are emptied, so that the next batch starts with free slots and room for what it
    // finds.
    quest_slots() = {};
    quest_save();
    inventory_get_items()->items.clear();
}

}

std::vector<std::string> survey_daily_quests(int mornings)
{
    const db_batch batch;
    std::set<std::string> faults;
    // Counts up through all stages, levels and mornings, so every draw has its own seed and a run
    // can be repeated exactly. With 10 mornings, 14 stages and 5 levels make 700 draws.
    std::uint32_t seed = 0;
    for (const char* const next_stage : stages) {
        for (const int level : {0, 1, 2, 3, 9}) {
            experience().xp_level_now = level;
            for (int morning = 0; morning < mornings; ++morning) {
                game_random().seed(++seed);
                db_write_ext("general", "quest", "daily generated", false);
                generate_dailies();
                look_at_this_morning(faults);
            }
        }
        // Completed only after its mornings, so the first round is drawn with none of these quests
        // done.
        quest_mark_complete(next_stage);
    }
    return {faults.begin(), faults.end()};
}

void walk_daily_quests(quest_walker& walker)
{
    // Maps, level and stock are settled before the offers are opened and accepted.
    open_all_maps();
    experience().xp_level_now = 3;
    time_restock_traders();
    walker.step(3);
    walker.open_offers("networker");
    for (int i = 0; i < daily_quest_count; ++i)
        if (!walker.accept(daily_quest_id(i)))
            trace_error(daily_quest_id(i), " can't be accepted");
    walker.leave_talk();
    walk_held_quests(walker);
}

void walk_hiding_places(quest_walker& walker)
{
    constexpr int entries = 58, at_once = 28;  // what the pockets hold
    open_all_maps();
    // The batches are entries 0 to 27, 28 to 55, and 56 to 57. Within each, slots are counted from
    // zero again, which works because walk_held_quests empties the log at its end.
    for (int first = 0; first < entries; first += at_once) {
        for (int entry = first; entry < std::min(entries, first + at_once); ++entry) {
            const std::string id = "fetch_" + std::to_string(entry);
            quest_add({.id = id, .objective = {daily_collect_marker(entry)}});
            quest_slots()[entry - first].id = id;
        }
        walk_held_quests(walker);
    }
}
