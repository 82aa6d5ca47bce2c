/*
 * Plays mouse and pad input to small screens and checks hovering, pressing, casts, dragging and
 * focus. A call to point or push is one frame of input, after which the root holds the outcome in
 * hover, capture, dragged and pointer, and the scripts' notes tell the order of callbacks.
 * Elements get their places in the first frame, so hovering needs a second one. Mouse and pad
 * share this state, which is why some cases switch between them.
 */
#include "screen_test.h"

#include <cmath>

namespace {

// The buttons overlap from x = 40 to 50, where b lies on top because it is built later.
// CallInherited keeps the button's own handling running beneath the notes, since the cases also
// ask GetHover and GetButton.
constexpr const char* two_buttons = R"(
    build UiRoot { ltrb = [0, 0, 200, 100]
        build Button { identifier = "a" ltrb = [0, 0, 50, 50] captureClick = ["action"]
            enter = fn { CallInherited() Note("enter a") } over = fn { Note("over a") } leave = fn { CallInherited() Note("leave a") }
            press = fn(b) { CallInherited() Note("press " + b) } hold = fn { Note("hold") } release = fn { CallInherited() Note("release") } click = fn { Note("click") } }
        build Button { identifier = "b" ltrb = [40, 0, 100, 50] enter = fn { Note("enter b") } }
    })";

}

TEST_CASE("the pointer hovers what lies on top, and presses what it points at")
{
    screen_test test;
    uiClassRoot& root = test.open(two_buttons);
    test.point(10, 10);
    CHECK(test.noted() == "[]");  // where things lie is known from the first step on
    test.point(10, 10);
    test.point(10, 10);
    CHECK(test.noted() == R"(["enter a","over a"])");
    test.point(10, 10, true);
    test.point(10, 10, true);
    CHECK(find(root, "a").GetButton());
    test.point(10, 10);
    // Three frames: the press, the hold and the letting go. Within the last one, click comes
    // before release.
    CHECK(test.noted() == R"(["over a","press action","over a","hold","over a","click","release"])");

    test.point(10, 10, true);
    test.point(45, 10, true);  // off it: no click
    test.point(45, 10);
    // At x = 45 the pointer enters b, but a still has the press, so a gets hold and release. Only
    // the click needs the pointer to be on it.
    CHECK(test.noted() == R"(["over a","press action","leave a","enter b","hold","release"])");
    CHECK(root.hover.get() == &find(root, "b"));
    CHECK_FALSE(find(root, "a").GetHover());
}

TEST_CASE("hiding lets hover and press go, destroying says nothing any more")
{
    screen_test test;
    uiClassRoot& root = test.open(two_buttons);
    test.point(10, 10);
    test.point(10, 10);
    test.point(10, 10, true);
    test.noted();
    find(root, "a").set_visible(false);
    // Both come from set_visible itself, without a frame in between. Destroying, further down,
    // clears the hover without calling leave.
    CHECK(test.noted() == R"(["leave a","release"])");
    find(root, "a").set_visible(true);
    test.point(10, 10);
    test.noted();
    find(root, "a").Destroy();
    test.point(10, 10);
    CHECK(test.noted() == "[]");
    CHECK_FALSE(root.hover);
}

TEST_CASE("children are found only through what shows of their parent")
{
    screen_test test;
    uiClassRoot& root = test.open(R"(build UiRoot { ltrb = [0, 0, 200, 100]
        build Box { ltrb = [0, 0, 50, 50] build Button { identifier = "outside" ltrb = [60, 0, 90, 50] } }
        build Box { build Button { identifier = "in nothing" ltrb = [100, 0, 150, 50] } }
        build Button { identifier = "unwilling" ltrb = [150, 0, 200, 50] canHover = fn(pad) { pad } } })");
    test.point(0, 0);
    // At 70 the child is found although it lies wholly outside its parent, which has a size. At
    // 120 the parent has none, so its child is not found. At 160 canHover returns its pad
    // argument, which is false for the mouse and true in the search below.
    for (const auto& [x, found] : {std::pair(70, "outside"), {120, ""}, {160, ""}}) {
        test.point(x, 10);
        CHECK((root.hover ? root.hover->toString() : "") == found);
    }
    CHECK(root.HoverSearchFirst(true).get() == &find(root, "unwilling"));
}

TEST_CASE("a cast goes to whoever captures it, first below what was hovered last")
{
    screen_test test;
    test.open(R"(build UiRoot { ltrb = [0, 0, 100, 100] captureCast = "back" click = fn(b) { Note("root " + b) }
        build Button { ltrb = [0, 0, 50, 50] captureCast = ["back"] click = fn(b) { Note("button " + b) } } })");
    test.point(90, 90);
    test.cast("back");
    test.point(10, 10);
    test.point(10, 10);
    test.point(90, 90);
    test.cast("back");
    // The first cast comes before the button was ever hovered and goes to the root. The second
    // reaches the button although the pointer has moved off it to (90, 90).
    CHECK(test.noted() == R"(["root back","button back"])");
    // Consuming swallows one cast: the next is lost, and the one after it arrives again.
    uiInputButtonConsume(*uiLayerGetRoot(key("screen")), key("back"));
    test.cast("back");
    CHECK(test.noted() == "[]");
    test.cast("back");
    CHECK(test.noted() == R"(["button back"])");
}

TEST_CASE("dragging")
{
    screen_test test;
    uiClassRoot& root = test.open(R"(
        build UiRoot { ltrb = [0, 0, 300, 100]
            build Item { identifier = "item" ltrb = [0, 0, 50, 50] captureClick = ["action"]
                onPlaceDnD = fn(on) { if on == undefined { Note("on nothing") } else { Note("on " + on.identifier) } }
                click = fn { Note("click") } release = fn { Note(self.GetDragSuccess()) CallInherited() } }
            build Button { identifier = "target" ltrb = [100, 0, 200, 50] canHover = fn { self.GetAnyDragging() }
                canReceiveDnD = fn(item) { item.identifier == "item" } onReceiveDnD = fn(item) { Note("got " + item.identifier) item.ParentChange(self) } }
        })");
    uiClassCommon& item = find(root, "item");
    test.point(0, 0);
    // Presses at the first place, moves through the others and lets go at the last. The result is
    // true if the item was dragged while held and if both drag flags are off afterwards.
    // GetDragSuccess therefore counts only during release, where the script notes it.
    const auto drag = [&](std::initializer_list<double> places) {
        test.point(*places.begin(), 10);
        for (const double x : places)
            test.point(x, 10, true);
        const bool dragged = item.GetDragging() && root.dragged.get() == &item;
        test.point(*std::prev(places.end()), 10);
        return dragged && !item.GetDragging() && !item.GetDragSuccess();
    };
    CHECK(drag({10, 15}));  // so short that it is a click
    CHECK(test.noted() == R"(["on nothing","click",false])");
    CHECK(drag({10, 90}));
    CHECK(test.noted() == R"(["on nothing",false])");
    CHECK(drag({10, 90, 150}));
    // The receiver is told before the item, and onReceiveDnD has already moved the item to its new
    // parent when onPlaceDnD runs.
    CHECK(test.noted() == R"(["got item","on target",true])");
    CHECK(item.parent() == &find(root, "target"));
}

TEST_CASE("a modal layer that opens during a drag puts the thing back where it is seen")
{
    screen_test test;
    uiClassRoot& root = test.open(
        R"(build UiRoot { ltrb = [0, 0, 100, 100] build Item { identifier = "item" ltrb = [0, 0, 50, 50] captureClick = "action" draw = fn { Note("drawn") } } })");
    test.point(10, 10);
    test.point(10, 10);
    test.point(10, 10, true);
    CHECK(find(root, "item").GetDragging());
    test.open("build UiRoot { }", "over it");
    test.point(10, 10, true);
    CHECK_FALSE(find(root, "item").GetDragging());
    uiDefaultOnion().Draw();
    // The button is still held down, yet the drag has ended, and the item is drawn exactly once:
    // neither missing nor doubled.
    CHECK(test.noted() == R"(["drawn"])");
}

// Pad

TEST_CASE("how an element scores in a direction")
{
    screen_test test;
    uiClassCommon& box = test.open("build UiRoot { }");
    // Straight ahead the score is the gap to the near edge, 150 - 100 = 50. The same gap with the
    // element set off to the side costs 189.7, so the pad prefers what lies in line. An element
    // behind scores HUGE_VAL and can't be reached, and one around the starting point scores 0.
    static constexpr struct {
        rectangle world;
        point towards;
        double distance;
    } cases[] = {
        {{150, 90, 170, 110}, {1, 0}, 50},
        {{150, 120, 170, 140}, {1, 0}, 189.7367},
        {{40, 90, 60, 110}, {1, 0}, HUGE_VAL},
        {{100, 150, 200, 170}, {0, 1}, 141.4214},
        {{90, 90, 110, 110}, {0, 1}, 0},
    };
    for (const auto& [world, towards, distance] : cases) {
        box.world = world;
        const double found = box.HoverFreeSearchDistance({100, 100}, towards);
        // Approx can't match HUGE_VAL, as infinity minus infinity is not a number, so that case
        // needs the exact comparison.
        CHECK((found == distance || found == doctest::Approx(distance)));
    }
}

TEST_CASE("the pad moves along links, to what lies ahead, and where an element says")
{
    struct host : ui_host {
        host() { shared_slots = {"slot"}; }
    };
    screen_test test(std::make_unique<host>());
    uiClassRoot& root = test.open(R"(
        build UiRoot { ltrb = [0, 0, 400, 200]
            build Button { identifier = "a" ltrb = [0, 0, 40, 40] hoverGroup = "left" }
            build Button { identifier = "b" ltrb = [100, 0, 140, 40] hoverGroup = "left" }
            build Button { identifier = "slot" ltrb = [160, 0, 190, 40] }
            build Button { identifier = "c" ltrb = [200, 0, 240, 40] init = fn { DirectionalOverride(90, "a") } }
            build Button { identifier = "d" ltrb = [0, 100, 40, 140] }
            UiFind("d").navigationLock = true
            UiFind("d").navigationRight = UiFind("c")
        })");
    const auto hovered = [&] { return root.hover ? root.hover->toString() : ""; };
    test.point(0, 0);
    test.push(0, 0);
    CHECK(hovered() == "a");
    CHECK(uiPointerIsDirectional());
    // Each push starts where the one before ended. With skip, the push from a passes b, which
    // shares its hoverGroup, and also the nearer slot, and lands on c. Up from c follows the
    // override for 90 to a. Up from d stays there because of navigationLock, although a lies
    // above, but the link to the right still leads to c.
    static constexpr struct {
        double dx, dy;
        bool skip;
        const char* reaches;
    } pushes[] = {
        {1, 0, false, "b"},
        {-1, 0, false, "a"},
        {1, 0, true, "c"},
        {0, -1, false, "a"},
        {0, 1, false, "d"},
        {0, -1, false, "d"},
        {1, 0, false, "c"},
        {0.2, 0, false, "c"},
    };
    for (const auto& p : pushes) {
        test.push(p.dx, p.dy, false, p.skip);
        CHECK(hovered() == p.reaches);
    }
    CHECK(root.pointer == find(root, "c").world.centre());
}

TEST_CASE("the pad lights up the first button that shows, once, as soon as the screen has built itself up")
{
    screen_test test;
    test.open(R"(build UiRoot { ltrb = [0, 0, 100, 100]
        build Button { visible = false ltrb = [0, 0, 40, 40] enter = fn { Note("hidden") } }
        build Box { ltrb = [0, 0, 100, 100] buildIn = fn { } buildInLength = 20
            build Button { ltrb = [50, 0, 90, 40] enter = fn { Note("shown") } } } })");
    for (int frame = 0; frame < 5; ++frame)
        test.push(0, 0);
    // Five frames are fewer than the 20 of buildInLength on the box around the button, so nothing
    // is hovered yet. The next 20 take it past the end.
    CHECK(test.noted() == "[]");
    for (int frame = 0; frame < 20; ++frame)
        test.push(0, 0);
    CHECK(test.noted() == R"(["shown"])");
}

TEST_CASE("with the pad, one press takes hold of what is focusable and the next lets go")
{
    screen_test test;
    uiClassRoot& root = test.open(R"(build UiRoot { ltrb = [0, 0, 100, 100]
        build Button { identifier = "slider" focusable = true ltrb = [0, 0, 40, 40] captureClick = ["action"] push = fn(side) { Note(side) } click = fn { Note("click") } }
        build Button { identifier = "other" ltrb = [50, 0, 90, 40] } })");
    test.point(0, 0);
    test.push(0, 0);
    test.press_by_pad();
    CHECK(root.capture.focus);
    for (const auto& [dx, dy] : {std::pair(1, 0), {0, -1}, {-1, 0}, {0, 1}})
        test.push(dx, dy);
    // While the slider has the focus, pushes go to its push callback as degrees and leave the
    // hover alone. Up is dy = -1 and gives 90, so angles run counterclockwise.
    CHECK(test.noted() == "[0,90,180,270]");
    CHECK(root.hover.get() == &find(root, "slider"));
    test.press_by_pad();
    CHECK(test.noted() == R"(["click"])");
    CHECK_FALSE(root.capture.element);
    test.push(1, 0);
    CHECK(root.hover.get() == &find(root, "other"));
}

TEST_CASE("the mouse presses what it points at, although the pad has left a slider in its hold")
{
    screen_test test;
    uiClassRoot& root = test.open(R"(build UiRoot { ltrb = [0, 0, 400, 100]
        build UiHorizontalSlider { identifier = "hours" ltrb = [0, 0, 200, 40] value = 0.5 captureClick = "action" }
        build Button { identifier = "sleep" ltrb = [300, 50, 390, 90] captureClick = "action" click = fn { Note("sleep") } } })");
    test.push(0, 0);
    test.push(0, 0);
    test.press_by_pad();
    REQUIRE(root.capture.focus);
    test.point(350, 70);
    test.point(350, 70, true);
    test.point(350, 70, true);
    test.point(350, 70);
    CHECK(test.noted() == R"(["sleep"])");
    // The slider must not follow the mouse to x = 350 while the pad's focus is still on it.
    CHECK(find(root, "hours").Get(key("value")) == value(0.5));
}

TEST_CASE("the pad carries things from cell to cell, and out where nothing takes them")
{
    struct host : ui_host {
        bool may = true;
        bool pad_may_carry() override { return may; }
    };
    auto made = std::make_unique<host>();
    // Taken before the move: the pointer changes hands, but the host stays where it is, so the
    // reference holds while the test owns it.
    host& game = *made;
    screen_test test(std::move(made));
    uiClassRoot& root = test.open(R"(build UiRoot { ltrb = [0, 0, 1000, 400]
        build Button { identifier = "grid" ltrb = [0, 0, 256, 256] centreOnHover = false canHover = fn { self.GetAnyDragging() } canReceiveDnD = fn { true }
            build Item { identifier = "item" ltrb = [2, 2, 62, 62] captureClick = ["action"] } }
        build Button { identifier = "slot" ltrb = [400, 0, 464, 64] canHover = fn { self.GetAnyDragging() } canReceiveDnD = fn { true } } })");
    test.point(900, 390);
    // The pointer lies on nothing, and the grid and the slot can be hovered only during a drag, so
    // the item is what the pad finds.
    test.push(0, 0);
    test.press_by_pad();
    CHECK(root.dragged.get() == &find(root, "item"));
    // The grid is 256 wide and a push moves the pointer by 64, from one cell centre to the next:
    // 32 to 96. At 224 it is in the last column, so another push to the right leaves the grid for
    // the slot.
    root.pointer = {32, 32};
    test.push(1, 0);
    CHECK(root.pointer == point{96, 32});
    test.push(0, 1);
    CHECK(root.pointer == point{96, 96});
    game.may = false;  // such as while trading
    test.push(1, 0);
    CHECK(root.pointer == point{96, 96});
    game.may = true;
    root.pointer = {224, 32};
    test.push(1, 0);
    CHECK(root.hover.get() == &find(root, "slot"));
}
