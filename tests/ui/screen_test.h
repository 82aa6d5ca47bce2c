/*
 * Gives UI tests a running interface in a fresh folder, simple widgets to build screens from, and
 * a player's input. A screen is written to a file, loaded and opened as a layer on top; the input
 * methods then each run one or more frames on the default onion. What scripts pass to Note and
 * what is logged is collected for the test to read. The interface and the log are global, so only
 * one screen_test may live at a time.
 */
#pragma once
// Small screens written as text, and a player who points, presses and pushes.

#include "core/files.h"
#include "core/log.h"
#include "test_folder.h"
#include "ui/building.h"
#include "ui/environment.h"
#include "ui/files.h"
#include "ui/layers.h"
#include "ui/state.h"

#include <algorithm>
#include <doctest/doctest.h>
#include <string>
#include <vector>

// A grouping element and one that can be hovered, as widgets are.
struct test_box : uiClassCommon {
    static constexpr std::string_view class_name = "test_box";
};
// Keeps the hover and button states up to date through its callbacks, and counts presses in a
// member that scripts can read too.
struct test_button : uiClassCommon {
    static constexpr std::string_view class_name = "test_button";
    static void list_members(ui_class& members)
    {
        // The common members come first, so that a button has those and its own.
        uiClassCommon::list_members(members);
        members.add<&test_button::presses>("presses");
    }
    test_button()
    {
        CallbackSet(ui_slot::hover_start, [](uiClassCommon& e, const value&, const value&) {
            e.HoverStateSet(true);
            return value();
        });
        CallbackSet(ui_slot::hover_end, [](uiClassCommon& e, const value&, const value&) {
            e.HoverStateSet(false);
            return value();
        });
        CallbackSet(ui_slot::button_start, ui_method<&test_button::start>);
        CallbackSet(ui_slot::button_end, [](uiClassCommon& e, const value& b, const value&) {
            e.ButtonStateSet(key(b.text()), false);
            return value();
        });
    }
    void start(const value& button)
    {
        ButtonStateSet(key(button.text()), true);
        ++presses;
    }
    int presses = 0;
};

// Follows the pointer while "action" is held.
struct test_item : test_button {
    static constexpr std::string_view class_name = "test_item";
    // The constructor of test_button has already run, so its hover callbacks stay, while these two
    // take the place of its button callbacks. A press on an item therefore starts a drag and isn't
    // counted in `presses`.
    test_item()
    {
        focusable = true;
        CallbackSet(ui_slot::button_start, [](uiClassCommon& e, const value&, const value&) {
            uiDraggingSet(*e.root(), &e);
            return value();
        });
        CallbackSet(ui_slot::button_end, [](uiClassCommon& e, const value&, const value&) {
            uiDraggingSet(*e.root(), nullptr);
            return value();
        });
    }
};

class screen_test {
public:
    std::vector<std::string> log;
    ref<array> seen = make_ref<array>();  // what scripts noted with Note(...)
    std::string folder = new_test_folder();

    explicit screen_test(std::unique_ptr<ui_host> host = nullptr)
    {
        set_log_echo(false);
        // Set before the interface starts, so that lines logged during the start are collected
        // too.
        set_log_listener([this](const std::string& line) { log.push_back(line); });
        set_file_root(file_root::working, folder);
        start_up_ui(std::move(host));
        uiAddBoxType<test_box>("Box");
        uiAddBoxType<test_button>("Button");
        uiAddBoxType<test_item>("Item");
        uiAddFunction("Note", [this](arguments given) -> value {
            seen->items.insert(seen->items.end(), given.begin(), given.end());
            return value();
        });
    }
    ~screen_test()
    {
        // The listener writes into `log` through `this` and must be gone before the members are.
        // The folder is deleted last, when the working root no longer points to it.
        set_log_listener({});
        set_log_echo(true);
        set_file_root(file_root::working, "");
        delete_folder(folder);
    }

    static std::string path(const std::string& name) { return "ZU_vuvudad/ui/" + name + ".ui"; }
    // Returns the path relative to the working root, as the loader expects it, and not the place
    // on the disk.
    std::string write(const std::string& name, const std::string& text) const
    {
        create_folder(folder + "/ZU_vuvudad/ui");
        write_file(folder + "/" + path(name), text);
        return path(name);
    }

    // Opens a screen on top and gives its root.
    uiClassRoot& open(const std::string& text, const std::string& name = "screen", int sensitivity = ui_sensitivity::modal)
    {
        // Tests may open several screens under one name: the file is written over and loaded anew
        // each time, and the new layer lies on top of the older ones.
        write(name, text);
        uiFileLoad(path(name));
        const key layer = uiDefaultOnion().LayerAddTop(path(name), key(name), sensitivity);
        // Stops the test here if no layer was made, since the root is dereferenced next.
        REQUIRE(layer);
        return *uiLayerGetRoot(layer);
    }

    // Frames of the player's input
    void point(double x, double y, bool action = false)
    {
        // One frame. `action` is given as the state it should have, so a button stays held through
        // as many calls as pass true.
        uiDefaultOnion().InputPointer(x, y).InputButtonTarget(key("action"), action).InputButtonCast(key("back"), false).Step();
    }
    // Three frames: the first lets the element under the pointer become hovered, the second
    // presses and the third lets go.
    void click(double x, double y)
    {
        point(x, y);
        point(x, y, true);
        point(x, y);
    }
    // Two frames: the direction, then none, so that the next push counts as a new one. `action`
    // keeps its state through both.
    void push(double dx, double dy, bool action = false, bool skip_group = false)
    {
        uiDefaultOnion().InputDirection(dx, dy, false, 0.3, skip_group).InputButtonTarget(key("action"), action).Step();
        uiDefaultOnion().InputDirection(0, 0).InputButtonTarget(key("action"), action).Step();
    }
    // A press without a direction, then a release, each through push and so two frames long.
    void press_by_pad()
    {
        push(0, 0, true);
        push(0, 0);
    }
    void cast(const char* button)
    {
        for (const bool pressed : {true, false})
            uiDefaultOnion().InputButtonCast(key(button), pressed).Step();
    }

    // Gives what was noted since the last call and starts a new array. Note reads `seen` through
    // `this`, so later notes land in the new one.
    std::string noted() { return to_text(std::exchange(seen, make_ref<array>())); }
    bool logged(std::string_view part) const
    {
        return std::any_of(log.begin(), log.end(), [=](const std::string& line) { return line.find(part) != std::string::npos; });
    }
};

inline uiClassCommon& find(uiClassRoot& root, const char* identifier) { return uiFind(&root, identifier); }
