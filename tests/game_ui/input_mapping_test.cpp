#include "game_ui/game_screens.h"

namespace {

// Six buttons in a row, the first of them under the pad's pointer.
struct row_of_buttons : game_screens {
    row_of_buttons()
    {
        plug_in();
        press(pad_button::up);
        std::string buttons;
        for (const char* x : {"200", "400", "600", "800", "1000", "1200"})
            buttons += std::string("build UiToggleButton { label = \"") + x + "\" xy = [" + x
                + ", 300] captureClick = [\"action\", \"alt\"]"
                  " enter = fn { Note(x) } click = fn(button) { Note(button) } }";
        show("captureCast = [\"back\", \"inventory\"] click = fn(button) { Note(button) } " + buttons);
        step();
        noted();
    }
};

}

TEST_CASE_FIXTURE(row_of_buttons, "a stick that is held goes on from its 20th frame, every fifth; the cross never does")
{
    feed_pad_axis(0, pad_axis::left_x, 1);
    step(19);
    CHECK(noted() == "[400]");
    step();
    CHECK(noted() == "[600]");
    step(10);
    CHECK(noted() == "[800,1000]");
    push(pad_axis::left_x, 0);
    hold(pad_button::left);
    step(40);
    CHECK(noted() == "[800]");
}

TEST_CASE_FIXTURE(row_of_buttons, "what the devices press has a name on screens")
{
    press(pad_button::right_shoulder);
    press(pad_button::select);
    CHECK(noted() == R"(["alt","inventory"])");
    hold(pad_button::east);  // a screen is open: it waits for the release
    CHECK(noted() == "[]");
    let_go(pad_button::east);
    step();
    CHECK(noted() == R"(["back"])");

    press(buttons::left);
    noted();
    hold(pad_button::south);  // the pad comes back, and only shows where it is
    step(3);
    let_go(pad_button::south);
    step();
    CHECK(noted() == "[200]");
    press(pad_button::south);
    CHECK(noted() == R"(["action"])");

    point_at(600, 300);  // the mouse comes back, and only that
    CHECK(noted() == "[]");
    step();
    CHECK(noted() == "[600]");
    press(buttons::left);
    press(buttons::right);
    press(keys::backspace);
    step();
    CHECK(noted() == R"(["action","alt","back"])");
}

TEST_CASE_FIXTURE(game_screens, "a screen that a gamepad opens lights up one button, once")
{
    plug_in();
    press(pad_button::up);
    for (const char* start : {"", "init = fn { FocusMe() }"}) {
        CAPTURE(std::string(start));
        open(std::string(
                 "build UiRoot { ltrb = [0, 0, 1920, 1080]"
                 " build UiToggleButton { label = \"no\" xy = [300, 300] captureClick = \"action\" enter = fn { Note(label) } }"
                 " build UiToggleButton { label = \"yes\" xy = [600, 300] captureClick = \"action\" enter = fn { Note(label) } ")
                + start + " } }",
            *start ? "focused" : "plain");
        step(5);
        CHECK(noted() == (*start ? R"(["yes"])" : R"(["no"])"));
    }
}

TEST_CASE_FIXTURE(game_screens, "keys by the names of their actions")
{
    CHECK(ask("UiActionToKeyboardString(\"interact\")").text() == "F");
    CHECK(ask("GetBindingName(0)").text() == "W");
    CHECK(ask("GetBindingName(1000)").text() == ask("GetBindingName(-1)").text());
    CHECK_FALSE(ask("UiMouseOverContext()").truthy());
    feed_key('Q', true);
    open("build UiRoot { step = fn { Note(KeyboardCheckPressed(\"Q\")) } }");
    step(2);
    CHECK(noted() == "[true,false]");
}

TEST_CASE_FIXTURE(game_screens, "the cancel key lets go of a slider that is held by keyboard, and leaves the screen open")
{
    uiClassRoot& menu = open(R"(build UiRoot { ltrb = [0, 0, 1920, 1080] captureCast = "back" click = fn(button) { Note(button) }
        build UiHorizontalSlider { identifier = "volume" ltrb = [100, 100, 500, 160] captureClick = "action" } })",
        "root");
    const uiClassCommon& slider = uiFind(&menu, "volume");
    step();
    press(keys::down);
    press(keys::enter);
    step();
    REQUIRE(slider.GetButton());

    press(keys::backspace);
    step(2);
    CHECK_FALSE(slider.GetButton());
    CHECK(noted() == "[]");
    press(keys::backspace);
    step(2);
    CHECK(noted() == R"(["back"])");
}
