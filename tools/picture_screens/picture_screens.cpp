// picture_screens FOLDER [--only WORD] [--size WIDTHxHEIGHT] [--language ID]
// Takes a picture of every screen, those of the menu once with the mouse on something and once with the pad's focus. Run it in
// content/, after a build.

#include "hud_pictures.h"
#include "progress_pictures.h"
#include "result_pictures.h"
#include "tour.h"

#include "core/files.h"
#include "core/log.h"
#include "engine/graphics/surfaces.h"
#include "engine/input/input.h"
#include "engine/system/window.h"
#include "engine/world/camera.h"
#include "engine/world/rooms.h"
#include "engine/world/sleep.h"
#include "foundation/language.h"
#include "game/menu/pause.h"
#include "game/raid/departure.h"
#include "world/location.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/hub_places.h"

#include <cstdio>
#include <iostream>

namespace {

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

void take(running_game& game, const tour_stop& p, const wishes& w)
{
    for (const bool by_pad : {false, true}) {
        go_to(game, p);
        if (by_pad) {
            game.press(pad_button::down);
            game.press(pad_button::down);
        } else {
            game.point_at(std::string(p.pointed_at));
        }
        game.step(20);
        save_screenshot(w.folder + "/" + p.name + (by_pad ? "_pad.png" : ".png"));
    }
}

// What the game draws without a screen of its own, in the order in which a player meets it.
void take_the_road(running_game& game, const std::string& folder)
{
    const auto take = [&](const char* name) { save_screenshot(folder + "/road_" + name + ".png"); };
    go_to_room(boot_room);
    game.step(20);
    take("boot");
    go_to(game, tour_start::pause);
    game_unpause();
    game.step(60);
    take("bunker");
    go_to_map(area_id::forest);
    game.step(15);
    take("loading");
    game.until([] { return raid_map() && raid_map()->state == map_generator::waiting_for_player; });
    game.step(2);
    take("loaded");
    game.press(keys::space);
    game.until(raid_is_playable);
    game.step(250);
    game_pause();
    game.step(20);
    take("paused");
    game_unpause();
}

// The hub as a player sees it at each place, then all of it in one picture, for those who furnish it.
void take_the_hub(running_game& game, const wishes& w)
{
    go_to(game, tour_start::pause);
    game.choose("resume");
    game.step(60);
    for (const char* place : {"Conductor", "Stash", "Doctor", "Networker", "Shooting Range", "Barman"}) {
        teleport_to(place);
        game.step(60);
        save_screenshot(w.folder + "/hub_" + place + ".png");
    }
    constexpr int width = 2688, height = 1512;  // of the window's form, and the room fits in
    set_window_size(width, height);
    game.step(2);
    wake_all();
    sleep_kind(kind_by_name("camera"));
    set_camera(0, 0, width, height);
    lose_surfaces();  // those as large as the view
    game.step(1);
    save_screenshot(w.folder + "/hub.png");
    set_window_size(w.width, w.height);
    lose_surfaces();
}

}

int main(int count, char** words)
{
    if (count < 2 || words[1][0] == '-') {
        std::cerr << "picture_screens FOLDER [--only WORD] [--size WIDTHxHEIGHT] [--language ID]\n";
        return 2;
    }
    const wishes w = read_wishes(count, words);
    create_folder(w.folder);
    running_game game(display_mode::headless);
    game.enter_menu();
    set_window_fullscreen(false);
    set_window_size(w.width, w.height);
    language_set_new_language(w.language);
    save_played_game(1, 45000);
    save_played_game(2, 3900);
    game.log.clear();
    for (const tour_stop& p : menu_tour())
        if (std::string_view(p.name).find(w.only) != std::string::npos)
            take(game, p, w);
    if (w.only.empty() || w.only == "road")
        take_the_road(game, w.folder);
    if (w.only.empty() || w.only == "result")
        take_the_results(game, w.folder);
    if (w.only.empty() || w.only == "hub")
        take_the_hub(game, w);
    if (w.only.empty() || w.only == "hud")
        take_the_hud(game, w.folder);
    if (w.only.empty() || w.only == "progress")
        take_the_progress(game, w.folder);
    for (const std::string& line : game.log)
        std::cout << line << "\n";
}
