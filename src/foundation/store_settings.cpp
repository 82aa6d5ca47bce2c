/*
 * Implements the platform's interface for local settings on top of the save databases, and hands
 * one such object over.
 */
#include "foundation/store_settings.h"

#include "foundation/save_database.h"
#include "platform/local_settings.h"

namespace {

constexpr const char* STORE_DB = "local settings";

class database_settings final : public local_settings {
public:
    bool loaded() override { return db_find(STORE_DB) && db_is_loaded(STORE_DB); }
    std::optional<std::string> open_database() override { return db_open_alias(); }
    std::string read(const std::string& section) override { return std::string(db_read_ext(STORE_DB, section, "json").text()); }

    void write(const std::map<std::string, std::string>& sections) override
    {
        // db_write names no database and writes to the open one, so the whole map is written
        // between one db_open and db_close.
        db_open(STORE_DB);
        for (const auto& [section, text] : sections)
            db_write(section, "json", text);
        db_close();
    }
};

}

void lend_local_settings_to_platform() { platform_set_local_settings(std::make_unique<database_settings>()); }
