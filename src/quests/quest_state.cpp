/*
 * Holds the quest log and the set of turned in quests in `quests`, and moves both, together with
 * the daily quests, between memory and the "general" database. Searches for objectives go through
 * objectives_where, which relies on quest_objective_at to check the indices and find the
 * definition. Progress is changed in memory through quest_objective_place and reaches the database
 * with quest_save. quest_store_turn_in is the narrower way out: it frees the stored place of one
 * quest and writes the turned in ids, but no progress.
 */
#include "quests/quest_state.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "crafting/tracking.h"
#include "foundation/save_database.h"
#include "quests/quest_database.h"
#include "quests/quest_storage.h"
#include "world/room_services.h"

#include <algorithm>
#include <set>
#include <utility>

namespace {

struct quest_log {
    std::array<class_quest_state, quest_slot_count> slots;
    // The transparent comparison lets contains() search with a string_view without building a
    // string.
    std::set<std::string, std::less<>> turned_in;
    // Set by quest_set_load_version_has_changed and used up by the next quest_load.
    bool load_version_has_changed = false;
};
slot_state<quest_log> quests;

// The inner loop ends at the first index without an objective. A free place or a quest without a
// definition therefore adds nothing, and the walk goes on with the next slot.
template <typename Test> std::vector<quest_objective_place> objectives_where(Test test)
{
    std::vector<quest_objective_place> found;
    for (int slot = 0; slot < quest_slot_count; ++slot)
        for (int index = 0; const auto place = quest_objective_at(slot, index); ++index)
            if (test(*place))
                found.push_back(*place);
    return found;
}

// Looks through all slots, unlike quest_find_slot, which stops at the first match.
std::vector<quest_objective_place> open_objectives_of(std::string_view id)
{
    return objectives_where([&](const quest_objective_place& place) { return place.quest->id == id && place.is_open(); });
}

// Written as a record of id to true, which quest_line_load turns back into a set by keeping the
// members with a truthy value.
value stored_turned_in()
{
    const ref<record> stored = make_ref<record>();
    for (const std::string& id : quests->turned_in)
        stored->set(id, true);
    return stored;
}

void quest_line_load()
{
    // Cleared before the check below, so that a slot without this record ends with an empty set
    // and not with the ids of the previous load.
    quests->turned_in.clear();
    const value stored = db_read_ext("general", "quest line", "completed");
    if (!stored.is_record())
        return;
    for (const record::member& quest : stored.as_record()->members())
        if (quest.content.truthy())
            quests->turned_in.insert(quest.name.str());
}

}

std::array<class_quest_state, quest_slot_count>& quest_slots() { return quests->slots; }

class_quest_state* quest_find_slot(std::string_view id)
{
    // Free places have an empty id, so searching for one would return a free place as if it were a
    // held quest.
    return id.empty() ? nullptr : find_in(quests->slots, id, &class_quest_state::id);
}

bool quest_is_active(std::string_view id) { return quest_find_slot(id) != nullptr; }
bool quest_is_complete(std::string_view id) { return quests->turned_in.contains(id); }
// Changes memory alone, and adding an id twice has no effect. It has to come before
// quest_store_turn_in, which writes this set.
void quest_mark_complete(std::string_view id) { quests->turned_in.emplace(id); }

bool quest_tasks_done(std::string_view id)
{
    const class_quest_state* const slot = quest_find_slot(id);
    return slot && slot->completed;
}

int check_quest_in_corso(std::string_view id)
{
    if (!quest_is_active(id))
        return 0;
    // The flag dates from the last count, so the open objectives are looked at too. With 5 of 5
    // collected and the flag still false, the answer is already 2. A held quest without objectives
    // also gives 2.
    return quest_tasks_done(id) || open_objectives_of(id).empty() ? 2 : 1;
}

// A contract that has been fulfilled no longer counts, as open objectives alone are searched.
bool quest_objective_contract_is_active(std::string_view id, kind_id object)
{
    return std::ranges::any_of(open_objectives_of(id), [&](const quest_objective_place& place) {
        return place.objective->type == objective_type::contract && place.objective->object == object;
    });
}

void quest_objective_place::fulfil() const
{
    // progress() returns a reference into the log, so this changes the slot although the method is
    // const.
    progress() = objective->amount_max;
    set_controller_timer(timer_quest_items, 1);
}

std::optional<quest_objective_place> quest_objective_at(int slot, int index)
{
    // The slot number is checked before it is used as an index. The limit on `index` matches the
    // size of amount_now, which progress() reads unchecked. For a quest with three objectives,
    // indices 0 to 2 give a place and 3 gives none.
    if (slot < 0 || slot >= quest_slot_count || index < 0 || index >= quest_objective_limit || quests->slots[slot].id.empty())
        return {};
    const quest_def* const quest = quest_definition(quests->slots[slot].id);
    if (!quest || index >= std::ssize(quest->objective))
        return {};
    return quest_objective_place{slot, index, quest, &quest->objective[index]};
}

std::vector<quest_objective_place> quest_objectives_held()
{
    return objectives_where([](const quest_objective_place&) { return true; });
}

std::vector<quest_objective_place> quest_objectives_of_type(objective_type type)
{
    return objectives_where([&](const quest_objective_place& place) { return place.objective->type == type; });
}

// Objectives that are already met count as well, since held ones are searched and not just the
// open ones.
bool quest_asks_for(item_id item)
{
    return std::ranges::any_of(quest_objectives_held(), [&](const quest_objective_place& place) {
        const quest_objective& asked = *place.objective;
        return (asked.is_handed_over() && asked.item == item) || (asked.is_interaction() && asked.item_needed == item);
    });
}

// Goes through the open objectives, so one that is already met is left alone and starts no new
// count.
void complete_quest(std::string_view id, int objective)
{
    for (const quest_objective_place& place : open_objectives_of(id))
        if (place.index == objective)
            place.fulfil();
}

void complete_base_building_quest() { complete_quest("base_building"); }

void quest_load()
{
    for (int i = 0; i < quest_slot_count; ++i)
        quests->slots[i] = quest_state_from_value(db_read_ext("general", "quest", std::to_string(i)));
    quest_line_load();
    const value dailies = db_read_ext("general", "daily quests", "generated");
    // A stored entry that is no record leaves its daily quest empty, and the index decides which
    // place it returns to.
    for (int i = 0; i < daily_quest_count; ++i)
        daily_quests()[i] = daily_quest_from_value(dailies.at(i), i);
    trace("Quests loaded");
    item_tracking_reset();
    // Reads and clears the flag in one step, so the completion below runs once and later loads
    // return here.
    if (!std::exchange(quests->load_version_has_changed, false))
        return;
    for (const quest_objective_place& place : quest_objectives_held())
        if (place.quest->daily)
            place.progress() = place.objective->amount_max;
    quest_save();  // every room loads the log anew, and so do the migrations before the first one
}

void quest_save()
{
    const ref<array> dailies = make_ref<array>();
    // An empty daily quest is stored as an empty value to keep the positions: if the second of
    // three is missing, the third still comes back at index 2.
    for (const std::optional<quest_def>& daily : daily_quests())
        dailies->push(daily ? to_value(*daily) : value());
    db_open("general");
    for (int i = 0; i < quest_slot_count; ++i)
        db_write("quest", std::to_string(i), to_value(quests->slots[i]));
    db_write("daily quests", "generated", dailies);
    db_write("quest line", "completed", stored_turned_in());
    db_close();
    trace("Quests saved");
}

void quest_store_turn_in(std::string_view id)
{
    db_open("general");
    // Compares the ids in the database and not those in memory, and frees whichever stored place
    // holds the quest. The other places keep the progress of the last full save.
    for (int i = 0; i < quest_slot_count; ++i)
        if (db_read("quest", std::to_string(i))["id"].text() == id)
            db_write("quest", std::to_string(i), to_value(class_quest_state()));
    db_write("quest line", "completed", stored_turned_in());
    db_close();
}

void quest_set_load_version_has_changed() { quests->load_version_has_changed = true; }
