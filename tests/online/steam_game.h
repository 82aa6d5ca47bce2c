/*
 * Starts the whole game on one scripted Steam that lives as long as the fixture, so a test can
 * write settings, start again and see what the next run makes of them.
 */
#pragma once
// The whole game, started from a scripted Steam.

#include "core/files.h"
#include "engine/world/frame.h"
#include "game/boot/start_up.h"
#include "platform/scripted_steam.h"
#include "running_game.h"

#include <algorithm>

class steam_game : public running_game {
public:
    explicit steam_game(display_mode display = display_mode::recorded) : running_game(display) { start_from_steam(); }

    void start_from_steam()
    {
        shut_down_game();
        // Ending the run before may have counted as a shutdown, so a test counts from zero for the
        // new run.
        steam->shutdowns = 0;
        start_up_game({.steam = steam, .backend = {}});
        step_frame();
    }

    static void write_settings(const std::string& json) { write_file(file_root_path(file_root::save) + "online.json", json); }

    bool logged(std::string_view text) const
    {
        return std::ranges::any_of(log, [&](const std::string& line) { return line.find(text) != line.npos; });
    }

    const std::shared_ptr<scripted_steam> steam = std::make_shared<scripted_steam>();
};
