// The screens of the menu, as the game opens them.

#include "core/files.h"
#include "core/json.h"
#include "engine/frame.h"
#include "engine/input_feed.h"
#include "engine/window.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/leave_to_menu.h"
#include "menu_stage.h"
#include "ui/layers.h"
#include "ui/work.h"

#include <doctest/doctest.h>
#include <set>

namespace {

using elements = std::vector<ui_element>;

void list_controls(const ui_element& element, elements& controls)
{
    if (element->CanHover(true))
        controls.push_back(element);
    for (const ui_element& child : element->children())
        list_controls(child, controls);
}

// Pushes from everything that can be reached, until nothing new is found.
std::set<uiClassCommon*> reached_by_pad(menu_stage& stage, uiClassRoot& root)
{
    stage.push(0, -1);
    std::set<uiClassCommon*> reached;
    elements waiting{ui_element(root.hover.get())};
    while (!waiting.empty() && waiting.back()) {
        const ui_element from = waiting.back();
        waiting.pop_back();
        if (!reached.insert(from.get()).second)
            continue;
        for (const auto& [dx, dy] : {std::pair{1, 0}, {0, 1}, {-1, 0}, {0, -1}}) {
            {
                const ui_root_scope at_work(root);
                uiHoverSet(root, from.get(), true);
            }
            stage.frames(1);
            stage.push(dx, dy);
            waiting.emplace_back(root.hover.get());
        }
    }
    return reached;
}

std::string faults(const menu_stage& stage)
{
    std::string found;
    for (const std::string& line : stage.complaints)
        if (line.starts_with("UI:") || line.find("Morvast script") != line.npos || line.find("Identifier") != line.npos)
            found += line + "\n";
    return found;
}

}

TEST_CASE("every screen of the menu opens without a fault, and a gamepad reaches all that is on it")
{
    menu_stage stage;
    set_drawing(false);
    stage.save_game(1, 3600);
    for (const tour_stop& stop : menu_tour()) {
        CAPTURE(std::string(stop.name));
        stage.complaints.clear();
        stage.go_to(stop);
        CHECK(faults(stage) == "");

        uiClassRoot& root = *uiDefaultOnion().GetTopLayer()->root;
        elements controls;
        list_controls(ui_element(&root), controls);
        const auto reached = reached_by_pad(stage, root);
        CHECK_FALSE(controls.empty());
        for (const ui_element& control : controls) {
            CAPTURE(ui_text(control->identifier));
            CHECK(reached.contains(control.get()));
        }
    }
    set_drawing(true);
}

TEST_CASE("there is a way back from every page, by gamepad and by keyboard")
{
    menu_stage stage;
    set_drawing(false);
    stage.save_game(1, 3600);
    for (const tour_stop& stop : menu_tour()) {
        if (stop.from != tour_start::menu || stop.clicks.empty())
            continue;
        CAPTURE(std::string(stop.name));
        for (const bool by_pad : {true, false}) {
            stage.go_to(stop);
            for (int steps = 0; steps < 4 && !stage.find("quit"); ++steps)
                by_pad ? stage.press('B') : stage.tap_key(keys::escape);
            CHECK(stage.find("quit"));
        }
    }
    set_drawing(true);
}

TEST_CASE("whoever only looks at the rules of a preset keeps it")
{
    menu_stage stage;
    set_drawing(false);
    for (const char* preset : {"rookie", "standard", "survivor", "hunter"}) {
        CAPTURE(std::string(preset));
        stage.go_to({"", {"new game", "slot 1", preset, "custom"}, ""});
        array& pages = *uiGetData().get("options")["pages"].as_array();
        REQUIRE(pages.size() > 1);
        for (const value& page : pages)
            stage.click(page["name"].text());
        CHECK(uiGetData().get("difficulty_name").text() == preset);
        stage.click("difficulty.page.enemies");
        stage.click("smart_ai");
        CHECK(uiGetData().get("difficulty_name").text() == "custom");
    }
    set_drawing(true);
}

TEST_CASE("options are changed by mouse and by pad, and kept when the window is closed among them")
{
    menu_stage stage;
    set_drawing(false);
    stage.go_to({"", {"settings", "menu.settings.sound"}, ""});
    stage.point_at("main volume");
    const rectangle row = stage.find("main volume")->world;
    const auto press_at = [&](double x, bool down) {
        feed_pointer(area_to_window({x, row.centre().y}, {0, 0, 1920, 1080}));
        stage.frames(2);
        feed_button(buttons::left, down);
        stage.frames(2);
    };
    press_at(row.left + 772, true);                // the beginning of the track, then beyond its end
    CHECK(settings_get(setting::main_volume) == 0);
    press_at(row.right + 200, false);
    CHECK(settings_get(setting::main_volume) == 1);

    stage.point_at("main volume");
    stage.push(0, 1);                              // to the next row, which is held between two presses
    const double before = settings_get(setting::radiation_volume);
    stage.press('A');
    stage.push(-1, 0);
    stage.press('A');
    CHECK(settings_get(setting::radiation_volume) == doctest::Approx(before - 0.05));

    game_close();
    CHECK(json_parse(read_file(db_path("settings.json")).value_or("")).content["data"]["settings"]["main volume"].number() == 1);
    set_drawing(true);
}
