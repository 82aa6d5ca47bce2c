/*
 * Keeps a flag for each story event and copies the flags to and from the "unique_action" section
 * of "general", under the keys az_0 to az_16.
 */
#include "dialogue/story_actions.h"

#include "core/lifetime.h"
#include "foundation/save_database.h"

#include <string>

namespace {

slot_state<std::array<bool, story_action_count>> done;

std::string action_key(int action) { return "az_" + std::to_string(action); }

}

std::array<bool, story_action_count>& story_actions_done() { return *done; }

void save_unique_action()
{
    // Indexes 6 and 9 are written too, though story_action has no names for them.
    db_open("general");
    for (int action = 0; action < story_action_count; ++action)
        db_write("unique_action", action_key(action), (*done)[action]);
    db_close();
}

void load_unique_action()
{
    for (int action = 0; action < story_action_count; ++action)
        (*done)[action] = db_read_ext("general", "unique_action", action_key(action), false).truthy();
}
