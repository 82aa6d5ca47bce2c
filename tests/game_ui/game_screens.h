/*
 * Lets a test write a screen as text, open it in the game's layers and read back what its
 * expressions give. The fixture builds a working folder, loads the content, creates the keeper
 * that steps the layers, and then starts the screen code with its functions and data. Opening
 * writes a .ui file and loads it like a real one; values come back through the function Note,
 * which collects them in notes.
 */
#pragma once
// Small screens written as text, with all that the game gives to screens, and a player's hands.

#include "player/hands.h"

#include "engine/audio/audio.h"
#include "foundation/language.h"
#include "game/folders.h"
#include "game/saves/save_slots.h"
#include "game_ui/input_mapping.h"
#include "game_ui/message_box.h"
#include "game_ui/registrations.h"
#include "game_ui/screen_host.h"
#include "ui/building.h"
#include "ui/environment.h"
#include "ui/files.h"
#include "ui/layers.h"
#include "ui/state.h"

#include <doctest/doctest.h>
#include <filesystem>

// Stands where the menu or the game's controller would.
struct screen_keeper : instance {
    // Input is handled first, so the layers react to it within the same frame.
    void on_step() override
    {
        ui_handle_input();
        uiDefaultOnion().Step();
    }
};

struct game_screens : hands {
    explicit game_screens(platform_set_up platform = {}) : hands(std::move(platform))
    {
        namespace fs = std::filesystem;
        // The ui folder is a real one, so the screens that tests write stay out of the sources;
        // the large content folders are just linked. The root has to be set before loading, since
        // the paths below are relative to it.
        const fs::path content = SOURCE_ROOT "/content", place = folder + "content";
        fs::create_directories(place / "ZU_vuvudad/ui");
        for (const char* name : {"art", "fonts", "sounds", "ZU_vuvudad/gamedata", "ZU_vuvudad/texts"})
            fs::create_directory_symlink(content / name, place / name);
        set_file_root(file_root::working, place);

        load_sprites();
        start_up_audio(sound_output::silent);
        load_sound_list("sounds/sounds.json");
        for (const char* group : {"main", "rad buttons"})
            load_sound_group(group);
        language_load_data();
        gamedata_build_languages();
        add_kinds(std::array<kind_row, 2>{kind_row{.name = "draw_something", .behaviour = class_of<draw_something>},
            kind_row{.name = "screen_keeper", .behaviour = class_of<screen_keeper>}});
        create(kind_by_name("screen_keeper"), {});

        start_up_screens();
        // Difficulty, save slots and screens share one record, so what the first two set can be
        // read in a screen as data.
        difficulty_start_up(ref<record>(&uiGetData()));
        save_slots_start_up(ref<record>(&uiGetData()));
        ui_initialize_debug_behaviours();
        ui_initialize_functions();
        ui_initialize_constants_and_assets();
        ui_initialize_data_struct();
        uiAddFunction("Note", [this](arguments given) {
            notes->items.insert(notes->items.end(), given.begin(), given.end());
            return value();
        });
    }
    ~game_screens()
    {
        shut_down_audio();
        set_file_root(file_root::working, before);
    }

    // What an expression of a screen gives.
    value ask(const std::string& expression)
    {
        try_to_open("Note(" + expression + ") build UiRoot {}", "question");
        uiDefaultOnion().LayerDelete(key("question"));
        return std::exchange(notes, make_ref<array>())->at(0);
    }

    uiClassRoot& open(const std::string& text, const std::string& name = "screen") { return *try_to_open(text, name); }
    // Gives a pointer because ask() has no use for the root; open() follows it and so needs a text
    // that builds. A second screen of the same name overwrites the file of the first.
    uiClassRoot* try_to_open(const std::string& text, const std::string& name)
    {
        const std::string path = "ZU_vuvudad/ui/" + name + ".ui";
        write_file(file_root_path(file_root::working) + path, text);
        uiFileLoad(path);
        return uiLayerGetRoot(uiDefaultOnion().LayerAddTop(path, key(name)));
    }
    // One screen with this inside.
    uiClassRoot& show(const std::string& content)
    {
        uiClassRoot& screen = open("build UiRoot { ltrb = [0, 0, 1920, 1080] " + content + " }");
        step();  // from then on the pointer finds its elements
        return screen;
    }

    void point_at(double x, double y)
    {
        feed_pointer({x, y});
        step();
    }
    // Hands out all that was noted since the last call and empties the list.
    std::string noted() { return to_text(std::exchange(notes, make_ref<array>())); }

    ref<array> notes = make_ref<array>();

private:
    // Set before the constructor's body changes the root, so the destructor can put the old one
    // back.
    std::string before = file_root_path(file_root::working);
};
