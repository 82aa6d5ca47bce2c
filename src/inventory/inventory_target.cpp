/*
 * Remembers which of two databases holds the inventory, and switches the saving of "shared" on
 * close along with it.
 */
#include "inventory/inventory_target.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "foundation/save_database.h"

namespace {

const std::string pre_raid = "pre_raid", on_raid = "raid";
run_state<bool> targets_raid;

// Compares addresses, not text, so only the two constants above may be passed.
void set_target(const std::string& database)
{
    trace("Setting target database for inventory to \"", database, "\"");
    *targets_raid = &database == &on_raid;
    db_set_save_on_close("shared", &database == &pre_raid);
}

}

const std::string& inventory_target_db() { return *targets_raid ? on_raid : pre_raid; }
void inventory_set_target_db_to_pre_raid() { set_target(pre_raid); }
void inventory_set_target_db_to_raid() { set_target(on_raid); }
