/*
 * Checks sliders moved by pointer and by pad, and how their value, handle position and callbacks
 * keep in step. A value goes from the handle to current and on to onValueChange, or the other way
 * from the value to the handle, with UpdateHandle doing the work in both directions. Pointer tests
 * drag the handle over several frames; pad tests take hold with a press first and then push.
 */
#include "screen_test.h"

#include "ui/widgets/slider.h"

namespace {

// 200 x 20 from (100, 100), with a handle of 20 x 20 and a track of 180.
constexpr const char* volume = R"(
    build UiRoot {
        ltrb = [0, 0, 1920, 1080]
        build UiHorizontalSlider {
            identifier = "volume"
            ltrb = [100, 100, 300, 120]
            captureClick = ["action"]
            onValueChange = fn(v) { Note(v) }
        }
    })";

uiClassSlider& slider(uiClassRoot& root, const char* name) { return static_cast<uiClassSlider&>(find(root, name)); }

}

TEST_CASE("a slider is moved by its handle, and reports each value once")
{
    screen_test test;
    uiClassSlider& volume_slider = slider(test.open(volume), "volume");
    // Opening the screen already reports the starting value once.
    CHECK(test.noted() == "[0]");
    CHECK(volume_slider.handle == rectangle{0, 0, 20, 20});

    test.point(0, 0);
    test.click(200, 110);
    CHECK_MESSAGE(test.noted() == "[]", "the track beside the handle does nothing");
    // Takes the handle 5 from its left edge. At 195 it has moved by 90 of the 180 of track, which
    // is 0.5; that the pointer has left the slider downwards doesn't matter while the button is
    // held.
    test.point(105, 110);
    test.point(105, 110, true);
    test.point(195, 300, true);
    CHECK(test.noted() == "[0.5]");
    CHECK(volume_slider.GetHover());
    // A frame without movement must add no second 0.5. The next goes far past the end and stops at
    // 1, and letting go there reports nothing either.
    test.point(195, 300, true);
    test.point(900, 300, true);
    test.point(900, 300);
    CHECK(test.noted() == "[1]");
}

TEST_CASE("buttons that the pointer passes while it moves a slider stay silent")
{
    screen_test test;
    std::string held = "UiHorizontalSlider";
    // The unnamed case runs the test with the slider, the other with a plain button, since
    // whatever holds the press must keep the hover.
    SUBCASE("") {}
    SUBCASE("a row of settings") { held = "UiButton"; }
    uiClassRoot& root = test.open("build UiRoot { ltrb = [0, 0, 400, 200] build " + held + R"( {
            identifier = "hours" ltrb = [0, 0, 200, 20] focusable = true captureClick = "action" click = fn { Note("click") } }
        build Button { ltrb = [0, 50, 400, 200] enter = fn { Note("enter") } } })");
    test.point(5, 10);
    test.point(5, 10, true);
    for (int frame = 0; frame < 10; ++frame)
        test.point(50, 100, true);
    CHECK(test.noted() == "[]");
    CHECK(find(root, "hours").GetHover());
    // Once the press is over, the button under the pointer is entered, and once in two frames. No
    // "click" appears, as the release wasn't over the element that was pressed.
    test.point(50, 100);
    test.point(50, 100);
    CHECK(test.noted() == R"(["enter"])");
}

TEST_CASE("values keep to their steps and their range")
{
    screen_test test;
    uiClassSlider& s = slider(test.open(volume), "volume");
    s.valueIncrement = 0.25;
    s.handlePosition = 0.6;
    // With true the value is taken from the handle: 0.6 is nearer to 0.5 than to 0.75, and the
    // handle jumps to the step as well. With false the handle follows the value, which is first
    // brought into its range.
    s.UpdateHandle(true);
    CHECK(*s.current == 0.5);
    CHECK(s.handlePosition == 0.5);
    s.current = 7;
    s.UpdateHandle(false);
    CHECK(*s.current == 1);
    // A range without width must not lead to a division by zero; the handle stays at the
    // beginning.
    s.valueMin = s.valueMax = 3;
    s.UpdateHandle(false);
    CHECK(*s.current == 3);
    CHECK(s.handlePosition == 0);
}

TEST_CASE("by pad a slider is taken hold of, pushed, and let go by a second press or by cancelling")
{
    struct cancelling : ui_host {
        // Hands out a cancel once and clears it, so one press of cancel can't act in several
        // frames.
        bool take_cancel() override { return std::exchange(pressed, false); }
        bool pressed = false;
    };
    auto owned = std::make_unique<cancelling>();
    // Taken before the move, since owned is empty afterwards; the test goes on setting pressed
    // through it.
    cancelling& host = *owned;
    screen_test test(std::move(owned));
    uiClassRoot& root = test.open(volume);
    uiClassSlider& s = slider(root, "volume");
    test.push(0, 0);
    test.push(1, 0);
    CHECK_MESSAGE(*s.current == 0, "it isn't held yet");

    test.press_by_pad();
    for (int i = 0; i < 25; ++i)
        test.push(1, 0);
    // Each push is worth 0.05, as the 0.95 further down shows, so 25 of them would be 1.25 and
    // stop at 1. The push across the slider's direction changes nothing.
    CHECK(*s.current == 1);
    test.push(-1, 0);
    test.push(0, 1);
    CHECK(*s.current == doctest::Approx(0.95));
    test.press_by_pad();
    CHECK_FALSE(s.GetButton());

    test.press_by_pad();
    CHECK(s.GetButton());
    host.pressed = true;
    // A push of nothing runs a frame in which the cancel is noticed. The slider must also give up
    // the root's capture, or the next press couldn't take it again.
    test.push(0, 0);
    CHECK_FALSE(s.GetButton());
    CHECK_FALSE(root.capture.element);
    test.press_by_pad();
    test.push(-1, 0);
    CHECK_MESSAGE(*s.current == doctest::Approx(0.9), "it can be taken again at once");
}

TEST_CASE("a slider follows what it stands for")
{
    screen_test test;
    uiClassRoot& root = test.open(R"(
        build UiRoot {
            data.gain = 0.25
            build UiVerticalSlider {
                identifier = "gain"
                ltrb = [0, 0, 20, 200]
                valueUpdate = fn { return data.gain }
                onValueChange = fn(v) { data.gain = v }
            }
        })");
    uiClassSlider& gain = slider(root, "gain");
    CHECK(*gain.current == 0.25);
    uiGetData().set("gain", 0.75);
    uiDefaultOnion().Draw();
    // The drawing fetches the value through valueUpdate. The handle is 20 high, which leaves 180
    // of track: 0.75 * 180 = 135 from the top.
    CHECK(gain.handle.top == doctest::Approx(135));
    CHECK_THROWS_WITH(gain.Get(key("valueUpdate")), doctest::Contains("Cannot get \"valueUpdate\""));
}
