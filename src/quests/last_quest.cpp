/*
 * Tells which switches the last quest counts as off, and copies a single switch from the running
 * log into the stored one.
 */
#include "quests/last_quest.h"

#include "foundation/save_database.h"
#include "quests/quest_storage.h"

std::array<bool, 4> last_quest_npp_switches()
{
    if (quest_is_complete("last_quest"))
        return {true, true, true, true};
    // All four stay false when the quest is neither complete nor held.
    std::array<bool, 4> turned_off{};
    if (const class_quest_state* const slot = quest_find_slot("last_quest"))
        for (std::size_t i = 0; i < turned_off.size(); ++i)
            turned_off[i] = slot->amount_now[i] >= 1;
    return turned_off;
}

bool last_quest_npp_switch_checkpoint(int slot, int objective)
{
    const auto task = quest_objective_at(slot, objective);
    if (!task || task->quest->id != "last_quest" || !task->objective->is_interaction() || task->is_open())
        return false;
    for (int i = 0; i < quest_slot_count; ++i) {
        // Stored slots are matched by quest id, not by the caller's slot number.
        class_quest_state saved = quest_state_from_value(db_read_ext("general", "quest", std::to_string(i)));
        if (saved.id != task->quest->id)
            continue;
        // Only this objective is copied, so other unsaved progress stays out.
        saved.amount_now[objective] = task->progress();
        saved.notifica_sub[objective] = true;
        db_write_ext("general", "quest", std::to_string(i), to_value(saved));
        return true;
    }
    return false;
}
