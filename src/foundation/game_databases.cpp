/*
 * Prepares the databases for a run. `db_init` comes first: it starts the database layer, resets
 * the cloud sync and points the saves at the account's folder. `setup_save_databases` then creates
 * the databases, since a later `db_init` would forget them again.
 */
#include "foundation/game_databases.h"

#include "foundation/cloud_sync.h"
#include "foundation/save_files.h"
#include "foundation/store_settings.h"
#include "platform/platform.h"

void db_init()
{
    db_start_up();
    lend_local_settings_to_platform();
    db_cloud_start_up();
    db_trace("Cloud available: ", db_cloud_enabled());
    if (const auto quota = platform_cloud_quota()) {
        db_trace("cloud quota total = ", quota->total);
        db_trace("cloud quota free = ", quota->free);
    } else {
        db_trace("quota: n/a");
    }
    const std::string root = platform_user_id() + "/";
    db_set_save_root(root);
    trace("DB: Set savedata root as ", root);
}

void setup_save_databases()
{
    // The flags decide where data may go: only the slot gets backups, and the two kinds of
    // settings differ in the cloud alone.
    constexpr db_flags slot{.create_backups = true, .allow_load = true, .allow_save = true, .cloud = true};
    constexpr db_flags settings{.allow_load = true, .allow_save = true, .pretty_output = true, .cloud = true};
    constexpr db_flags machine_settings{.allow_load = true, .allow_save = true, .pretty_output = true};
    constexpr db_flags memory{};
    db_create("shared", slot);
    db_create("shared settings", settings);
    db_create("local settings", machine_settings);
    db_create("tutorial", memory);
    db_create("all loot", memory);
    db_create("raid", memory);
    db_create("ftue", memory);
    db_group_setup("shared", {"general", "pre_raid", "chest", "ftue"});

    // "shared" gets no file name here, because that depends on the selected slot.
    db_set_filename("local settings", "settings.json");
    db_set_filename("shared settings", "settings_shared.json");
    db_set_filename("tutorial", "tutorial.dat");
    db_set_filename("all loot", "all_loot.dat");
}

// Slot 1 gives "save_shared_1.dat".
std::string slot_file_name(int slot) { return "save_shared_" + std::to_string(slot) + ".dat"; }
