/*
 * Feeds keys, mouse buttons, pads and sticks into the input layer and then steps a small world, so
 * a test can look at the very frame in which the input arrived. The hold, let_go, plug_in and push
 * helpers take one frame each, and press takes two. To have several inputs in one frame, a test
 * feeds the earlier ones itself and uses a helper for the last.
 */
#pragma once
// A player's hands on keyboard, mouse and gamepads, in a room with the gamepad service.

#include "foundation/save_area.h"

#include "engine/input/input_feed.h"
#include "engine/world/test_world.h"
#include "game/folders.h"
#include "player/input/gamepad.h"
#include "player/input/gamepad_service.h"
#include "player/input/key_bindings.h"
#include "world/gamedata.h"

struct hands : save_area {
    explicit hands(platform_set_up platform = {}) : save_area(std::move(platform))
    {
        set_log_listener([this](const std::string& line) { log += line + "\n"; });
        register_gamedata_usages();
        start_up_input();
        // The world is a member and is therefore ready before this body runs.
        create(kind_by_name("gamepad"), {});
    }
    ~hands()
    {
        set_log_listener(nullptr);
        shut_down_input();
    }

    // Held for the frames that follow.
    void hold(int code)
    {
        // Codes below keys::backspace go in as mouse buttons, the rest as keys. let_go must draw
        // the same line, or a button would stay down.
        code < keys::backspace ? feed_button(code, true) : feed_key(code, true);
        step();
    }
    void let_go(int code)
    {
        code < keys::backspace ? feed_button(code, false) : feed_key(code, false);
        step();
    }
    void press(int code)
    {
        // Ends in the frame of the release. Whoever wants to see the frame of the press calls
        // hold.
        hold(code);
        let_go(code);
    }
    void hold(pad_button button, int slot = 0)
    {
        feed_pad_button(slot, button, true);
        step();
    }
    void let_go(pad_button button, int slot = 0)
    {
        feed_pad_button(slot, button, false);
        step();
    }
    void press(pad_button button, int slot = 0)
    {
        hold(button, slot);
        let_go(button, slot);
    }
    void plug_in(int slot = 0, const char* name = "Xbox Controller")
    {
        feed_pad(slot, true, name);
        step();
    }
    void push(pad_axis axis, double value, int slot = 0)
    {
        feed_pad_axis(slot, axis, value);
        step();
    }
    void step(int frames = 1) { world.step(frames); }

    // The radial menu has no behaviour here; a test creates one merely so that it exists.
    test_world world{{.name = "gamepad", .persistent = true, .behaviour = class_of<gamepad>}, {.name = "radial_menu"}};
    std::string log;
};
