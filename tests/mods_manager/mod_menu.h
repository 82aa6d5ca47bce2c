#pragma once
// The main menu of a game with a working folder of its own, and a store if a test asks for one.

#include "core/files.h"
#include "core/text.h"
#include "engine/system/http.h"
#include "modder.h"
#include "mods/mod_data.h"
#include "platform/platform.h"
#include "running_game.h"
#include "scripted_workshop.h"
#include "ui/environment.h"

#include <doctest/doctest.h>

struct mod_menu {
    modder mods;
    running_game game;
    std::shared_ptr<steam_with_workshop> steam = std::make_shared<steam_with_workshop>();
    scripted_workshop& store = steam->items;

    explicit mod_menu(display_mode display = display_mode::recorded) : game(display)
    {
        delete_folder(mods.folder_of("test"));
        game.enter_menu();
    }
    ~mod_menu()
    {
        set_http_script({});
        platform_start_up();
    }

    void connect()
    {
        set_http_script([](const http_request&) { return http_answer{}; });  // with a script there is a network
        platform_start_up({.steam = steam, .backend = nullptr});
    }

    // A mod that is complete enough for the workshop.
    void add(const std::string& mod, const std::string& more_meta = "", const std::string& script = "")
    {
        mods.add(mod, script);
        mods.write(mod, "meta.ini", "[mod]\nname=The " + mod + "\ndescription=Digs\nversion=1.2\nauthor=Me\n" + more_meta);
        mods.write(mod, "icon.png", "");
    }

    // The folder into which the store has put an item.
    std::string store_folder(workshop_item item, const std::string& name)
    {
        const std::string folder = mods.folder() + "store/" + std::to_string(item);
        create_folder(folder);
        write_file(folder + "/meta.ini", "[mod]\nname=" + name + "\n");
        return folder;
    }

    static value ask(const char* name, std::initializer_list<value> given = {})
    {
        return (*uiScriptGetEnvironment().find(key(name))->as_function())(given);
    }
    static value index_of(const std::string& mod)
    {
        for (int index = 0; index < ask("UiModGetCount").whole(); ++index)
            if (ask("UiModGetSingleName", {index}).text() == mod)
                return index;
        return {};
    }

    // As the screen lists them; those that are off in brackets.
    static std::string listed()
    {
        std::vector<std::string> names;
        for (int position = 0; position < ask("UiModGetCount").whole(); ++position) {
            const value index = ask("UiModMapIDtoOrder", {position});
            const std::string name(ask("UiModGetSingleName", {index}).text());
            names.push_back(ask("UiModGetSingleOn", {index}).truthy() ? name : "(" + name + ")");
        }
        return join(names, " ");
    }

    std::string file(const std::string& name) const { return read_file(mods.folder() + name).value_or("none"); }
    std::string label(const std::string& element) const { return std::string(game.find(element)->Get(key("label")).text()); }

    std::string screen_faults() const
    {
        std::string found;
        for (const std::string& line : game.log)
            if (line.starts_with("UI:") || line.find(".ui") != line.npos)
                found += line + "\n";
        return found;
    }
};
