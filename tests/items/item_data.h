/*
 * Loads game data afresh for a test and undoes the setup afterwards; a test keeps one item_data
 * alive while it calls the item functions and reads what they logged.
 */
#pragma once
// Game data, freshly loaded: the small one of tests/items/data, or that of another folder.

#include "core/files.h"
#include "core/log.h"
#include "foundation/save_area.h"
#include "game/folders.h"
#include "items/item_definitions.h"
#include "world/gamedata.h"

struct item_data : save_area {
    explicit item_data(const std::string& folder = SOURCE_ROOT "/tests/items/data")
    {
        set_file_root(file_root::working, folder);
        load_sprites(folder + "/art/sprites.json");
        // Set before the load, so that complaints about broken items land in log too. The listener
        // holds this object's address, which is why the destructor takes it away first.
        set_log_listener([this](const std::string& line) { log += line + "\n"; });
        register_gamedata_usages();
        gamedata_initialize_and_load();
    }
    ~item_data()
    {
        set_log_listener(nullptr);
        register_gamedata_usages();
        set_file_root(file_root::working, before);
    }
    bool logged(std::string_view text) const { return log.find(text) != std::string::npos; }

    std::string log;

private:
    std::string before = file_root_path(file_root::working);
};

inline bool is_fatal(const std::function<void()>& call)
{
    try {
        call();
    } catch (const fatal_error&) {
        return true;
    }
    return false;
}
