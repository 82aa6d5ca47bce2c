// picture_screens FOLDER [--only WORD] [--size WIDTHxHEIGHT] [--language ID]
// Takes a picture of every screen of the menu, once with the mouse on something and once with the pad's focus. Run it in content/,
// after a build.

#include "menu_stage.h"

#include "core/files.h"
#include "core/log.h"
#include "engine/window.h"
#include "foundation/language.h"

#include <cstdio>
#include <iostream>

namespace {

struct picture {
    std::string name;
    std::vector<const char*> clicks;               // the way there from the menu
    const char* pointed_at;
    bool paused = false;
    const char* screen = nullptr;                  // opened on top of it
};

const picture pictures[] = {
    {"title", {}, "new game"},
    {"load", {"load"}, "slot 2"},
    {"new_game_slot", {"new game"}, "slot 3"},
    {"overwrite", {"new game", "slot 1"}, "yes"},
    {"language", {"language"}, "russian"},
    {"settings_sound", {"settings"}, "radiation volume"},
    {"settings_graphics", {"settings", "menu.settings.graphics"}, "resolution"},
    {"settings_game", {"settings", "menu.settings.game"}, "auto_switch_ammo"},
    {"settings_controls", {"settings", "menu.settings.controls"}, "key 3"},
    {"new_game", {"new game", "slot 3"}, "survivor"},
    {"difficulty", {"new game", "slot 3", "custom"}, "pro_min_carry_weight"},
    {"credits", {"credits"}, "back"},
    {"pause", {}, "settings", true},
    {"pause_difficulty", {"difficulty", "difficulty.page.death"}, "hardcore_perma_death", true},
    {"cloud_conflict", {}, "keep", false, "modal_cloud_conflict.ui"},
    {"update", {}, "continue", false, "modal_update.ui"},
    {"survey", {}, "open", false, "modal_exit_survey.ui"},
    {"prologue_complete", {}, "continue", true, "modal_prologue_complete.ui"},
};

struct wishes {
    std::string folder, only = {}, language = "english";
    int width = 1920, height = 1080;
};

wishes read_wishes(int count, char** words)
{
    wishes w{.folder = words[1]};
    for (int i = 2; i + 1 < count; i += 2) {
        const std::string name = words[i], content = words[i + 1];
        if (name == "--only")
            w.only = content;
        else if (name == "--language")
            w.language = content;
        else if (name == "--size")
            std::sscanf(content.c_str(), "%dx%d", &w.width, &w.height);
    }
    return w;
}

void take(menu_stage& stage, const picture& p, const wishes& w)
{
    for (const bool by_pad : {false, true}) {
        p.paused ? stage.enter_pause() : stage.enter_menu();
        for (const char* step : p.clicks)
            stage.click(step);
        if (p.screen)
            stage.open_screen(p.screen);
        if (by_pad) {
            stage.push(0, 1);
            stage.push(0, 1);
        } else {
            stage.point_at(p.pointed_at);
        }
        stage.frames(20);
        save_screenshot(w.folder + "/" + p.name + (by_pad ? "_pad" : "") + ".png");
    }
}

}

int main(int count, char** words)
{
    if (count < 2) {
        std::cerr << "picture_screens FOLDER [--only WORD] [--size WIDTHxHEIGHT] [--language ID]\n";
        return 2;
    }
    const wishes w = read_wishes(count, words);
    create_folder(w.folder);
    menu_stage stage;
    set_window_fullscreen(false);
    set_window_size(w.width, w.height);
    language_set_new_language(w.language);
    stage.save_game(1, 45000);
    stage.save_game(2, 3900);
    stage.complaints.clear();
    for (const picture& p : pictures)
        if (p.name.find(w.only) != std::string::npos)
            take(stage, p, w);
    for (const std::string& line : stage.complaints)
        std::cout << line << "\n";
}
