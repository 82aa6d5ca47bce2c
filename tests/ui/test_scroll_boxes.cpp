/*
 * Checks how scroll boxes, their settings and map kinds and the scrollbar react to wheel, pointer
 * and pad. The fixture hands the UI a host whose pad state the tests set directly, and wraps wheel
 * steps and pad pushes into whole frames. Most screens hold a box of 200 x 200 with ten rows, so
 * that expected scroll values follow from the row positions. Tests then compare scroll_y.at with
 * what is hovered and where it lies.
 */
#include "screen_test.h"

#include "engine/graphics/recording.h"
#include "engine/input/input_feed.h"
#include "ui/widgets/scrollbar.h"

namespace {

struct player : ui_host {
    bool using_pad() override { return pad; }
    // Scrolling and stick read the same value, so one held direction drives both, as long as it is
    // set.
    point pad_scrolling() override { return held; }
    point pad_stick() override { return held; }
    bool pad = false;
    point held;
};

struct scrolling : screen_test {
    scrolling() : scrolling(new player) {}
    // The base takes ownership of the host, and the reference is bound to the same object
    // afterwards. It is valid for as long as the base keeps the host alive.
    explicit scrolling(player* p) : screen_test(std::unique_ptr<ui_host>(p)), host(*p) {}

    void wheel(int steps, double x, double y)
    {
        // The steps are fed first and become current with the next input frame, in which point()
        // runs the UI. The last call begins another frame, so that the steps aren't left over for
        // the next point().
        feed_wheel(steps);
        start_input_frame();
        point(x, y);
        start_input_frame();
    }

    // As the game has it: what moves the hover also scrolls.
    void push_and_scroll(double dx, double dy)
    {
        // The direction has to be held while push() runs its frame, and is released afterwards so
        // that later frames don't go on scrolling.
        host.held = {dx, dy};
        push(dx, dy);
        host.held = {};
    }

    player& host;
};

// 200 x 200 from (100, 100), with ten rows of 100; the box type stands for BOX.
std::string list_of_rows(std::string_view box, std::string_view more = "")
{
    // Rows are 90 high with gaps of 10, so the last ends at 990. What is given as more comes after
    // the box's own settings and can override them.
    return "build UiRoot { ltrb = [0, 0, 1920, 1080] build " + std::string(box) + R"( {
        identifier = "box" ltrb = [100, 100, 300, 300] scrollYMax = 800 )"
        + std::string(more) + R"(
        var i = 0
        while i < 10 {
            build UiButton { identifier = "row " + String(i) ltrb = [0, i * 100, 200, i * 100 + 90] captureClick = ["action"] }
            i += 1
        }
    } })";
}

// The cast isn't checked, so the element named "box" must be a scroll box of some kind.
uiClassScrollBox& box(uiClassRoot& root) { return static_cast<uiClassScrollBox&>(find(root, "box")); }

}

TEST_CASE_FIXTURE(scrolling, "the wheel scrolls the box under the pointer, within its limits")
{
    uiClassRoot& root = open(list_of_rows("UiScrollBox"));
    wheel(-1, 300, 300);
    // One step of the wheel moves this box by 66. The pointer is exactly on its corner, which
    // still counts as inside; one unit further right doesn't.
    CHECK(box(root).scroll_y.at == 66);
    wheel(-1, 301, 300);
    CHECK(box(root).scroll_y.at == 66);
    wheel(2, 200, 200);
    // Two steps up would lead to 66 - 132 = -66, which is held at 0. Twenty steps down would be
    // 1320 and end at scrollYMax.
    CHECK(box(root).scroll_y.at == 0);
    for (int i = 0; i < 20; ++i)
        wheel(-1, 200, 200);
    CHECK(box(root).scroll_y.at == 800);
}

TEST_CASE_FIXTURE(scrolling, "only what shows in the box can be hovered, where it shows")
{
    uiClassRoot& root = open(list_of_rows("UiScrollBox"));
    point(150, 350);
    // Row 2 would lie here, from 300 to 390, but the box ends at 300 and cuts it off.
    CHECK_FALSE(root.hover);
    box(root).scroll_y.at = 150;
    point(150, 110);
    point(150, 110);
    CHECK(root.hover.get() == &find(root, "row 1"));
    // 100 for the box + 100 for the row - 150 scrolled = 50. The row reaches down to 140, so the
    // pointer at 110 hits the part that still shows.
    CHECK(find(root, "row 1").world.top == 50);
}

// The box holds one button and a rectangle down to 1000 that stands for text. With 100 in view,
// that makes a scrollYMax of 900.
constexpr const char* long_text =
    "build UiRoot { ltrb = [0, 0, 1920, 1080] build UiButton { ltrb = [900, 0, 950, 50] } build UiScrollBox { identifier = \"box\" ltrb = [0, 0, 100, 100] scrollYMax = 900"
    " build UiButton { size = [50, 50] xy = [50, 25] } build UiRectangle { ltrb = [0, 50, 100, 1000] } } }";

TEST_CASE_FIXTURE(scrolling, "boxes below a modal screen lie still")
{
    host.pad = true;
    uiClassRoot& root = open(long_text);
    push(0, 0);
    // Goes left from the button at 900 to the one in the box, as the pad scrolls the box that
    // holds the hover.
    push(-1, 0);
    CHECK(root.hover.get() == box(root).children()[0].get());
    for (int i = 0; i < 10; ++i)
        push_and_scroll(0, 1);
    // Ten frames with the stick held make 200, which is 20 a frame.
    CHECK_MESSAGE(box(root).scroll_y.at == 200, "beyond the only button there is text to read");
    open("build UiRoot { ltrb = [0, 0, 1920, 1080] }", "over it");
    push_and_scroll(0, 1);
    wheel(-1, 50, 50);
    CHECK(box(root).scroll_y.at == 200);
}

TEST_CASE_FIXTURE(scrolling, "what the pad moves to comes into view and stays there")
{
    host.pad = true;
    uiClassRoot& root = open(list_of_rows("UiScrollBox"));
    push(0, 0);
    const auto walk = [&](int first, int last, int by) {
        // Runs up to and including last in either direction: for (8, 0, -1) it ends when row
        // reaches -1.
        for (int row = first; row != last + by; row += by) {
            push_and_scroll(0, by);
            const uiClassCommon& hovered = find(root, ("row " + std::to_string(row)).c_str());
            CHECK(root.hover.get() == &hovered);
            // The stick scrolls in the same frame that moves the hover, and both together mustn't
            // carry the hovered row out of the box, which shows 100 to 300.
            CHECK(hovered.world.top >= 100);
            CHECK(hovered.world.bottom <= 300);
        }
    };
    walk(1, 9, 1);
    walk(8, 0, -1);
}

TEST_CASE_FIXTURE(scrolling, "pushes through the rest of the screen leave a list alone")
{
    host.pad = true;
    const std::string list = list_of_rows("UiScrollBox");
    // Puts two buttons before the list by giving it a new beginning; the closing braces come along
    // with the rest of the old text.
    uiClassRoot& root = open(
        "build UiRoot { ltrb = [0, 0, 1920, 1080] build UiButton { ltrb = [900, 0, 950, 50] } build UiButton { ltrb = [900, 100, 950, 150] }"
        + list.substr(list.find("build UiScrollBox")));
    push(0, 0);
    push_and_scroll(0, 1);
    CHECK(root.hover.get() == root.children()[1].get());
    CHECK(box(root).scroll_y.at == 0);
}

TEST_CASE_FIXTURE(scrolling, "settings scroll as far as there are any")
{
    uiClassRoot& root = open(list_of_rows("UiScrollBoxSettings"));
    point(0, 0);
    // Worked out from the children, whatever scrollYMax says: the last row ends at 990, less the
    // 200 in view. An empty box keeps a tiny maximum above 0.
    CHECK(box(root).scroll_y.max == 790);
    box(root).ChildrenClear();
    point(0, 0);
    CHECK(box(root).scroll_y.max == 0.01);
}

TEST_CASE_FIXTURE(scrolling, "a map is dragged along the axes that it allows")
{
    uiClassRoot& root = open(list_of_rows(
        "UiScrollBoxMap", R"(scrollXMax = 500 scrollX = 50 scrollY = 300 draggableY = true captureClick = ["action"])"));
    // With scrollX at 50 the rows end at 250 on the screen, so this point lies beside them and the
    // press takes hold of the map itself.
    point(295, 195);
    point(295, 195, true);
    point(200, 150, true);
    // The pointer went up by 45, so the content follows: 300 + 45. It also went left by 95, but
    // just draggableY is set. The wheel leaves a map alone.
    CHECK(box(root).scroll_y.at == 345);
    CHECK(box(root).scroll_x.at == 50);
    wheel(-1, 200, 200);
    CHECK(box(root).scroll_y.at == 345);
}

TEST_CASE_FIXTURE(scrolling, "a scrollbar shows and moves its box; a push by pad is a fifth of the way")
{
    uiClassRoot& root = open(
        "build UiRoot { ltrb = [0, 0, 1920, 1080] build UiScrollBoxSettings { identifier = \"box\" ltrb = [0, 0, 100, 100]"
        " build UiBox { ltrb = [0, 0, 100, 1100] } }"
        " build UiVerticalScrollbar { identifier = \"bar\" ltrb = [100, 0, 120, 100] binding = UiFind(\"box\") captureClick = [\"action\"] } }");
    auto& bar = static_cast<uiClassScrollbar&>(find(root, "bar"));
    point(0, 0);
    uiDefaultOnion().Draw();
    // The box is 100 high with content down to 1100. The bar takes its range from the box, and has
    // it after a step and a drawing.
    CHECK(bar.valueMax == 1000);
    host.pad = true;
    push(0, 0);
    // The bar has to be held before a push moves it. One push is then 1000 / 5 = 200.
    press_by_pad();
    push(0, 1);
    CHECK(box(root).scroll_y.at == doctest::Approx(200));
    box(root).scroll_y.at = 500;
    uiDefaultOnion().Draw();
    CHECK(bar.handlePosition == doctest::Approx(0.5));

    // The position belongs to the box, and the bar just mirrors it when drawn, so setting the
    // bar's own value or limits is refused with a hint at the right field.
    CHECK_THROWS_WITH(bar.Set(key("value"), 3),
        doctest::Contains("Cannot set \"value\" for scrollbars (set .scrollY for the scrollbox instead)"));
    CHECK_THROWS_WITH(bar.Set(key("valueMin"), 3),
        doctest::Contains("Cannot set .valueMin for scrollbars (set .scrollYMin for the scrollbox instead)"));
    CHECK_THROWS_WITH(bar.Set(key("binding"), value(&root)), doctest::Contains("Must bind to a UiScrollBox (type="));
}
