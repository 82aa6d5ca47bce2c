#pragma once
// A fresh start of the foundation in a folder of its own.

#include "core/files.h"
#include "core/log.h"
#include "engine/system/system.h"
#include "foundation/difficulty.h"
#include "foundation/game_databases.h"
#include "foundation/language.h"
#include "foundation/player_messages.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "platform/platform.h"

#include <filesystem>
#include <string>
#include <vector>

#include <unistd.h>

struct save_area {
    explicit save_area(platform_set_up platform = {}) : folder(make_folder())
    {
        set_log_echo(false);
        set_file_root(file_root::save, folder);
        keep_shown_texts(true);
        platform_start_up(std::move(platform));
        set_player_message_box([this](const std::string& text) { told.push_back(text); });
        told_and_warned().clear();
        restart();
    }
    ~save_area()
    {
        set_player_message_box(nullptr);
        delete_folder(folder);
    }

    // As when the program starts again on the same files.
    void restart()
    {
        db_init();
        setup_save_databases();
        db_load("local settings");
        db_load("shared settings");
        settings_start_up();
        difficulty_start_up();
        language_start_up();
        open_slot(1);
    }
    load_result open_slot(int slot)
    {
        db_set_filename("shared", "save_shared_" + std::to_string(slot) + ".dat");
        return db_load("shared");
    }

    // With the warnings that wait, which count as shown from here on.
    std::vector<std::string>& told_and_warned()
    {
        for (; oldest_warning(); oldest_warning_was_shown())
            told.push_back(*oldest_warning());
        return told;
    }

    std::string path(const std::string& file) const { return db_path(file); }
    std::string text(const std::string& file) const { return read_file(path(file)).value_or("<missing>"); }

    std::string folder;
    std::vector<std::string> told;

private:
    // In memory where there is such a place: every save is flushed to disk.
    static std::string make_folder()
    {
        const std::filesystem::path place = folder_exists("/dev/shm") ? "/dev/shm" : std::filesystem::temp_directory_path();
        std::string name = (place / "morvast_saves_XXXXXX").string();
        return std::string(mkdtemp(name.data())) + "/";
    }
};

inline void store(const char* alias, const char* section, const char* name, const value& content)
{
    db_open(alias);
    db_write(section, name, content);
    db_close();
}
