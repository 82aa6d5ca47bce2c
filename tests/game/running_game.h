#pragma once
// The whole game as the program starts it, from its own content, in a save area of its own. Nothing is drawn; keys, mouse and pads
// are fed as the window's events would be.

#include "core/files.h"
#include "core/log.h"
#include "engine/devices.h"
#include "engine/frame.h"
#include "engine/input_feed.h"
#include "engine/instance.h"
#include "engine/recording.h"
#include "engine/rooms.h"
#include "engine/system.h"
#include "engine/window.h"
#include "foundation/save_files.h"
#include "game/boot.h"
#include "game/location.h"
#include "game/start_up.h"
#include "items/gamedata.h"
#include "test_folder.h"
#include "ui/building.h"
#include "ui/layers.h"

#include <doctest/doctest.h>

#include <functional>
#include <string>

class running_game {
public:
    running_game()
    {
        set_log_echo(false);
        set_file_root(file_root::save, folder_ + "/");
        keep_shown_texts(true);
        start();
    }
    ~running_game()
    {
        stop();
        gamedata_clear();                          // other tests know nothing of the real items
        delete_folder(folder_);
    }

    // As when the player starts the program again.
    void start_again()
    {
        stop();
        start();
    }

    void step(int frames = 1)
    {
        while (frames-- > 0 && !game_has_ended())
            step_frame();
    }
    // False when it took longer than that.
    bool until(const std::function<bool()>& done, int frames = 1000)
    {
        while (!done() && frames-- > 0)
            step_frame();
        return done();
    }
    bool reach(const char* room, int frames = 1000)
    {
        return until([=] { return current_room_name() == room; }, frames);
    }

    logo_screen* boot() { return dynamic_cast<logo_screen*>(first(kind_by_name("logo_screen"))); }
    bool waits_for_player() { return until([this] { return boot() && boot()->phase == logo_screen::final_phase; }); }
    void enter_menu()
    {
        REQUIRE(waits_for_player());
        press(keys::space);
        REQUIRE(reach(menu_room));
    }

    void press(int key) { feed_key(key, true), step(), feed_key(key, false), step(); }
    void hold(int key, int frames) { feed_key(key, true), step(frames), feed_key(key, false), step(); }
    void press(pad_button button) { feed_pad_button(0, button, true), step(2), feed_pad_button(0, button, false), step(2); }
    void click(point gui)                          // in a GUI of 1920 x 1080
    {
        feed_pointer(area_to_window(gui, {0, 0, 1920, 1080}));
        step(2);
        feed_button(buttons::left, true), step(2), feed_button(buttons::left, false), step(2);
    }

    // What the uppermost screens have under that name, by mouse or by pushing a gamepad's stick until it is lit.
    bool choose(const std::string& name)
    {
        uiClassCommon* wanted = nullptr;
        if (!until([&] { return wanted = find(name); }, 100))
            return false;
        step(2);
        click(wanted->world.centre());
        return true;
    }
    bool choose_by_pad(const std::string& name)
    {
        uiClassCommon* wanted = nullptr;
        if (!until([&] { return wanted = find(name); }, 100))
            return false;
        for (int pushes = 0; pushes < 40; ++pushes) {
            const uiClassCommon* lit = top()->hover.get();
            if (lit == wanted)
                return press(pad_button::south), true;
            const point way = lit ? wanted->world.centre() - lit->world.centre() : point{0, 1};
            // Where the nearer way leads nowhere, the other one does.
            const bool upright = (std::abs(way.y) > std::abs(way.x)) != (pushes % 5 == 4);
            press(upright ? (way.y > 0 ? pad_button::down : pad_button::up) : way.x > 0 ? pad_button::right : pad_button::left);
        }
        return false;
    }

    std::string file(const std::string& name) const { return read_file(db_path(name)).value_or(""); }

private:
    static uiClassRoot* top()
    {
        uiClassOnionLayer* layer = uiDefaultOnion().GetTopLayer();
        return layer ? layer->root.get() : nullptr;
    }
    static uiClassCommon* find(const std::string& name) { return top() ? uiFindRelaxed(top(), name) : nullptr; }

    void start()
    {
        open_window({.mode = display_mode::recorded});
        pretend_window({1920, 1080});
        start_up_devices(sound_output::silent);
        start_up_game();
        step_frame();                              // into the first room
    }
    void stop()
    {
        shut_down_game();
        shut_down_devices();
        close_window();
    }

    std::string folder_ = new_test_folder();
};
