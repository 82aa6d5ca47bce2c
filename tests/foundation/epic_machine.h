/*
 * Each launch builds a new backend on the same server and save folder, so whatever one run leaves
 * behind meets the next. Time moves only in pass, which also lets the platform work, so logins,
 * retries and timeouts happen inside it. boot goes through launch, login and sync in that order.
 */
#pragma once
// A machine on which Epic's launcher starts the game, again and again.

#include "save_area.h"
#include "scripted_epic.h"

#include "foundation/cloud_sync.h"

inline constexpr const char* slot_file = "save_shared_1.dat";

struct epic_machine : save_area {
    epic_machine() { real_clock = set_game_clock(clock); }
    ~epic_machine()
    {
        // The scripted backend is replaced while the server it works on still exists.
        platform_start_up();
        set_game_clock(real_clock);
    }

    void launch(const char* user = "anna")
    {
        launch_with(parse_launcher_options(
            {"-EpicPortal", "-AUTH_TYPE=exchangecode", "-AUTH_PASSWORD=secret code", std::string("-epicuserid=") + user}));
    }
    void launch_with(const launcher_options& options)
    {
        start({.steam = nullptr, .backend = make_epic_backend(options, std::make_shared<scripted_epic>(server))});
    }
    void start(platform_set_up platform)
    {
        platform_start_up(std::move(platform));
        db_init();
        setup_save_databases();
        db_load("local settings");
        open_slot(1);
    }
    void pass(double seconds)
    {
        // A frame is a quarter of a second: pass(3) runs 12 frames, pass(0.25) one and pass(0)
        // none.
        for (int frame = 0; frame < seconds * 4; ++frame) {
            clock->time += 250'000;
            platform_update();
        }
    }
    void log_in(const char* user = "anna")
    {
        launch(user);
        pass(3);
    }
    // As the boot screen does it, with a player who keeps the local files when asked.
    void boot()
    {
        launch();
        wait_for_login();
        // With earlier use on record, a newer cloud copy is taken without a question.
        set_previously_using_cloud_saves(true);
        sync(cloud_sync_mode::ask);
        if (database_cloud_conflict() != cloud_conflict::none)
            sync(cloud_sync_mode::keep_local);
    }
    void wait_for_login()
    {
        for (int second = 0; second < 10 && !platform_login_settled(); ++second)
            pass(1);
    }
    void sync(cloud_sync_mode mode)
    {
        // One step is followed by one frame, in which answers can arrive.
        for (db_cloud_sync_all(mode); db_cloud_sync_in_progress(); pass(0.25))
            db_cloud_sync_step();
    }
    void save(int progress)
    {
        // A save carries its time, to the second.
        clock->date = date_of_unix(1'700'000'000 + 60 * progress);
        store("general", "test", "progress", progress);
    }
    int saved() { return db_read_ext("general", "test", "progress").whole(); }
    bool logged(const char* words) { return read_file(folder + "platform.log").value().find(words) != std::string::npos; }

    epic_server server;
    std::shared_ptr<manual_clock> clock = std::make_shared<manual_clock>();
    std::shared_ptr<time_source> real_clock;
};
