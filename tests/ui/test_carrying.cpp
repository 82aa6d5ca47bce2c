/*
 * Tests how things are placed in a grid, merged into stacks and carried by pointer or pad. The
 * fixture opens a grid at (100, 100), gives it lying things, and puts one called "it" beside it;
 * the host does the merging and counts placings. Things are mostly 15 wide, one less than a cell,
 * because a full 16 already takes two. Positions inside a grid or slot are those of a thing's
 * centre, relative to its container, while the pointer uses screen coordinates.
 */
#include "screen_test.h"

#include "ui/widgets/grid_inventory.h"

namespace {

constexpr int largest_stack = 100;

// Stacks are elements with a field `quantity`; what is used up disappears.
struct stacking : ui_host {
    // Moves as much as still fits: 30 onto 90 moves 10, leaves 20 and returns false. A target
    // without a quantity takes nothing, so plain things don't become stacks. True means that the
    // element was used up and destroyed.
    bool merge_stacks(uiClassCommon& element, uiClassCommon& onto) override
    {
        const key quantity("quantity");
        const double held = element.Get(quantity).number(), there = onto.Get(quantity).number();
        const double moved = there > 0 ? std::min(held, largest_stack - there) : 0;
        onto.Set(quantity, there + moved);
        element.Set(quantity, held - moved);
        if (held == moved)
            element.Destroy();
        // Both are local numbers, so they may be compared after the element is gone.
        return held == moved;
    }
    void placed(uiClassCommon&) override { ++placings; }
    int placings = 0;
};

struct carrying : screen_test {
    carrying() : carrying(new stacking) {}
    // The base takes ownership of the host and passes it to the interface; the reference is kept
    // so that tests can still read and set its fields.
    explicit carrying(stacking* s) : screen_test(std::unique_ptr<ui_host>(s)), host(*s) {}

    // A grid of 6 x 8 cells of 16 from (100, 100), and beside it something to put in.
    uiClassDnDInventory& open_grid(
        const std::string& lying = "", const std::string& beside = "build UiDnD { identifier = \"it\" size = [15, 15] }")
    {
        // Each call opens another screen and moves `root` to it, so it() then finds the thing of
        // the newest screen, while references to older grids stay in use.
        root = &open(
            "build UiRoot { ltrb = [0, 0, 1920, 1080] build UiDnDInventory { identifier = \"grid\" left = 100 right = 196 top = 100 bottom = 228 "
            + lying + "} " + beside + " }");
        return static_cast<uiClassDnDInventory&>(find(*root, "grid"));
    }
    uiClassDnD& it() { return static_cast<uiClassDnD&>(find(*root, "it")); }

    stacking& host;
    uiClassRoot* root = nullptr;
};

// Text for one thing, given by its size and its top left corner within its parent. It can be
// picked up with `action`.
std::string item(double width, double height, double left, double top, const std::string& more = "")
{
    return "build UiDnD { captureClick = [\"action\"] ltrb = [" + to_text(left) + ", " + to_text(top) + ", "
        + to_text(left + width) + ", " + to_text(top + height) + "] " + more + "} ";
}

// The type has to be known before a screen that builds it is loaded, and can be added only once
// the base has started the interface.
struct with_grid_type : carrying {
    with_grid_type() { uiAddBoxType<uiClassDnDInventory>("UiDnDInventory"); }
};

}

TEST_CASE_FIXTURE(with_grid_type, "a place is searched row by row, then turned")
{
    const uiClassDnDInventory& empty = open_grid();
    CHECK(empty.width() == 96);
    CHECK(empty.height() == 128);
    CHECK(empty.FindRoom(it(), false)->centre == ::point{8, 8});
    // At a width of 16 it takes two cells, so its centre moves from 8 to 16.
    it().resize(16, 15);
    CHECK_MESSAGE((empty.FindRoom(it(), false)->centre == ::point{16, 8}), "exactly one cell wide is too wide for one");

    // Free are only the last two cells of the last column.
    const uiClassDnDInventory& full =
        open_grid(item(79, 127, 0, 0) + item(15, 95, 80, 0), "build UiDnD { identifier = \"it\" size = [31, 15] }");
    CHECK_FALSE(full.FindRoom(it(), false));
    const auto turned = full.FindRoom(it(), true);
    REQUIRE(turned);
    CHECK(turned->turned);
    CHECK(turned->centre == ::point{88, 112});
}

TEST_CASE_FIXTURE(with_grid_type, "what reaches into a cell by less than the tolerance doesn't take it")
{
    // A width of 18 reaches 2 into the second cell, which still counts as free, so the centre is
    // 16 + 8 = 24. With 19 it reaches 3, and the place moves on to the third cell.
    CHECK(open_grid(item(18, 15, 0, 0)).FindRoom(it(), false)->centre == ::point{24, 8});
    CHECK(open_grid(item(19, 15, 0, 0)).FindRoom(it(), false)->centre == ::point{40, 8});
}

TEST_CASE_FIXTURE(with_grid_type, "stacks are filled up before a new place is taken")
{
    const std::string lying =
        item(15, 15, 0, 0, "quantity = 90 ") + item(15, 15, 16, 0, "") + item(15, 15, 32, 0, "quantity = 50 ");
    uiClassDnDInventory& grid = open_grid(lying, "build UiDnD { identifier = \"it\" size = [15, 15] quantity = 30 }");
    // Keeps the stack alive, since merging destroys it once it is used up.
    const ref<uiClassDnD> stack(&it());
    // Of the 30, the first stack takes 10 and the third the other 20; the second has no quantity
    // and is passed over. The answer is false although nothing is left, because the stack itself
    // was not placed.
    CHECK(stack->AutoPlace(grid) == false);
    CHECK(grid.children()[0]->Get(key("quantity")) == value(100));
    CHECK(grid.children()[2]->Get(key("quantity")) == value(70));

    uiClassDnDInventory& full =
        open_grid(item(95, 127, 0, 0, "quantity = 90 "), "build UiDnD { identifier = \"it\" size = [15, 15] quantity = 30 }");
    // The only stack fills the grid and takes 10. The other 20 find no room and stay where they
    // were.
    CHECK_FALSE(it().AutoPlace(full));
    CHECK_MESSAGE(it().Get(key("quantity")) == value(20), "what has been merged stays merged");
    CHECK(it().parent() == root);

    uiClassDnDInventory& free = open_grid();
    CHECK(it().AutoPlace(free) == true);
    CHECK(it().parent() == &free);
    // Only the last call put a thing into a grid; merging doesn't count as a placing.
    CHECK(host.placings == 1);
}

TEST_CASE_FIXTURE(with_grid_type, "a thing is carried with the pointer and dropped into free cells only")
{
    uiClassDnDInventory& grid = open_grid(item(15, 15, 32, 32), item(15, 15, 500, 500, "identifier = \"it\""));
    point(505, 505);
    point(505, 505, true);
    CHECK(it().GetDragging());
    // 140 - 100 = 40 lies in the third cell, from 32 to 48.
    point(140, 140, true);  // its centre lies over the third cell of the third row, which is taken
    point(140, 140);
    CHECK(it().parent() == root);
    CHECK_FALSE(it().GetDragging());

    point(505, 505);
    point(505, 505, true);
    // 160 - 100 = 60 lies in the fourth column, from 48 to 64, whose centre is 56. The row is
    // still the third, with its centre at 40.
    point(160, 140, true);
    point(160, 140);
    CHECK(it().parent() == &grid);
    CHECK(it().x() == 56);
    CHECK(it().y() == 40);
}

TEST_CASE_FIXTURE(with_grid_type, "a slot takes one thing")
{
    open_grid("",
        "build UiDnDTarget { identifier = \"slot\" ltrb = [300, 300, 364, 364] } " + item(15, 15, 500, 500, "identifier = \"it\"")
            + item(15, 15, 600, 500, "identifier = \"other\""));
    // Hovers, presses, moves with the button held and lets go over the slot.
    const auto carry = [&](double x, double y) {
        point(x, y);
        point(x, y, true);
        point(330, 330, true);
        point(330, 330);
    };
    carry(505, 505);
    CHECK(it().parent() == &find(*root, "slot"));
    // The slot is 64 wide and the thing is centred in it, although the pointer let go at 30.
    CHECK(it().x() == 32);
    carry(605, 505);
    // The slot is taken, so the second thing goes back to its old parent.
    CHECK(find(*root, "other").parent() == root);
}

TEST_CASE_FIXTURE(with_grid_type, "by pad a thing is picked up, carried cell by cell and put down")
{
    // The step equals the width of a cell, so each push carries the thing one cell further.
    host.carry_step = 16;
    uiClassDnDInventory& grid = open_grid(item(15, 15, 0, 0, "identifier = \"it\""), "");
    // An empty push is enough to give the pad its first hovered element.
    push(0, 0);
    REQUIRE(root->hover.get() == &it());
    press_by_pad();
    REQUIRE(it().GetDragging());
    push(1, 0);
    push(1, 0);
    push(0, 1);
    press_by_pad();
    CHECK(it().parent() == &grid);
    // From the centre (8, 8), two steps right and one down lead to (40, 24).
    CHECK(it().x() == 40);
    CHECK(it().y() == 24);
}

TEST_CASE_FIXTURE(with_grid_type, "by pad each push moves a long thing, also the one that takes it over the edge of a grid")
{
    host.carry_step = 16;
    open_grid(
        item(79, 15, 0, 16, "identifier = \"it\""), "build UiDnDTarget { identifier = \"slot\" ltrb = [200, 100, 300, 164] }");
    push(0, 0);
    press_by_pad();
    push(1, 0);  // the grid is one cell wider
    // The thing takes five of six columns, so the first push used up the free one. This one must
    // leave the grid and reach the slot beside it.
    push(1, 0);
    press_by_pad();
    CHECK(it().parent() == &find(*root, "slot"));
}

TEST_CASE_FIXTURE(with_grid_type, "the mouse goes on working after it used up a stack that the pad had picked up")
{
    // The thing destroys itself in its own callback when it is put down, so the drag loses its
    // element in the middle of the drop.
    open_grid("",
        item(15, 15, 500, 500, "identifier = \"it\" onPlaceDnD = fn { self.Destroy() } ")
            + item(15, 15, 600, 500, "identifier = \"other\""));
    push(0, 0);
    push(0, 0);
    press_by_pad();
    REQUIRE(it().GetDragging());
    // The pad picked it up, but the mouse puts it down over the grid.
    click(140, 140);
    REQUIRE_FALSE(root->Find("it"));

    point(605, 505);
    point(605, 505, true);
    // A drag left over from the destroyed thing would keep this one from being picked up.
    CHECK(find(*root, "other").GetDragging());
}
