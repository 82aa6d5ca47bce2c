/*
 * Opens small screens written in the script language and checks their elements: geometry,
 * callbacks, layouts, stepping, moving, rebuilding and errors. A case opens a script through
 * screen_test, runs a frame with point and compares what the script handed to Note. Reading noted
 * also empties it, so a second read shows only what came since. Opening already runs layouts and
 * starts the opening animation, while init and step wait for the first point.
 */
#include "screen_test.h"

TEST_CASE("a screen builds its tree, and bare names are properties of the element around them")
{
    screen_test test;
    uiClassRoot& root = test.open(R"(
        build UiRoot {
            ltrb = [0, 0, 400, 200]
            build Button { width = "25%" x = "50%" top = 10 extra = "kept" }
            build Box { identifier = "named" }
            Note(identifier, ArrayLength(children), children[0].extra, children[0].width, children[0].xy)
        })");
    // Width is 25% of 400, so 100, and x is the centre, 50% of 400, so 200. Setting top to 10
    // leaves bottom at 0, which puts the centre at y = (10 + 0) / 2 = 5.
    CHECK(test.noted() == R"(["__uiClassRoot",2,"kept",100,[200,5]])");
    CHECK(root.children()[0]->toString() == "__uiClassRoot[0] -> test_button");
    CHECK(root.Find("named") == root.children()[1].get());
    test.point(0, 0);
    CHECK(root.children()[0]->world.left == 150);
}

TEST_CASE("geometry properties")
{
    // The box starts 40 by 20 around (25, 20), in a root of 400 by 200 at (100, 100). A new size
    // keeps the centre: width = 20 gives 25 - 10 = 15 and 25 + 10 = 35. An edge moves alone, so
    // left = "10%" is 40 while right stays 45. World values include the root's place: worldX = 130
    // means x = 30, so 10 to 50.
    static constexpr struct {
        const char* written;
        const char* ltrb;
    } cases[] = {
        {"width = 20", "[15,10,35,30]"},
        {"size = [20, 40]", "[15,0,35,40]"},
        {"x = 0", "[-20,10,20,30]"},
        {"xy = [100, \"50%\"]", "[80,90,120,110]"},
        {"left = \"10%\"", "[40,10,45,30]"},
        {"worldLeft = 107", "[7,10,45,30]"},
        {"worldX = 130", "[10,10,50,30]"},
        {"worldY = 0", "[5,-110,45,-90]"},
    };
    for (const auto& [written, ltrb] : cases) {
        CAPTURE(std::string(written));
        screen_test test;
        test.open(R"(build UiRoot { ltrb = [100, 100, 500, 300]
            build Box { ltrb = [5, 10, 45, 30] init = fn { )"
            + std::string(written) + " Note(ltrb) } } }");
        test.point(0, 0);
        CHECK(test.noted() == "[" + std::string(ltrb) + "]");
    }
}

TEST_CASE("a field that an element binds only for writing or only for reading stays its field for the other")
{
    screen_test test;
    uiClassRoot& root = test.open(R"(
        build UiRoot { build Box {
            identifier = "lamp"
            self.VariableBind("identifier", undefined, fn(name) { Note("not " + name) })
            self.VariableBind("hoverGroup", fn { "lamps" }, undefined)
            identifier = "sun"
            hoverGroup = "stars"
            Note(identifier, hoverGroup)
        } })");
    // The setter without a getter takes "sun" and just notes it, so reading still gives the
    // field's "lamp". The getter without a setter hides the written "stars", which only the field
    // itself shows below.
    CHECK(test.noted() == R"(["not sun","lamp","lamps"])");
    CHECK(find(root, "lamp").hoverGroup == value("stars"));
}

TEST_CASE("callbacks lie on top of each other, and each reaches the one below")
{
    screen_test test;
    uiClassRoot& root = test.open(R"(
        build UiRoot { build Button { identifier = "b"
            click = fn(name) { Note("first " + name) }
            click = fn { Note("second") CallInherited() }
            click = fn { CallInherited() Note("third") }
            over = fn { Note("never") }
            over = undefined
        } })");
    uiClassCommon& button = find(root, "b");
    uiClick(button, "action");
    // The callback assigned last runs first, and it calls down before it notes "third".
    // CallInherited() without arguments hands on the original ones, which is how the first
    // callback still gets "action".
    CHECK(test.noted() == R"(["second","first action","third"])");
    button.Call(ui_slot::hover);
    CHECK(test.noted() == "[]");
    CHECK(button.CallbackExists(ui_slot::hover));
    CHECK(uiCallInherited().is_undefined());
    button.Call(ui_slot::button_start, "action");
    CHECK(button.GetButton(key("action")));
}

TEST_CASE("a callback that runs while its file is built leaves the blocks around it alone")
{
    screen_test test;
    uiClassRoot& root = test.open(R"(
        build UiRoot {
            build Box { identifier = "outer"
                build Box { identifier = "inner" mark = 1 onClose = fn { mark = 2 } layout = fn { width = 30 } buildIn = fn(time) { mark += 1 } }
                mark = 9
            }
            mark = 10
        })");
    // The 5 also fixes the order: onClose replaces 1 with 2, and then three buildIn calls add one
    // each. A start before onClose would be lost.
    CHECK(find(root, "inner").Get(key("mark")) == value(5));  // closed, and started with itself and each element around it
    CHECK(find(root, "inner").width() == 30);
    // Both outer blocks assign mark after inner has closed. Had a callback left inner as the
    // current element, 9 and 10 would land there.
    CHECK(find(root, "outer").Get(key("mark")) == value(9));
    CHECK(root.Get(key("mark")) == value(10));
}

TEST_CASE("an error or an early end leaves a block, not the screen")
{
    screen_test test;
    uiClassRoot& root = test.open(R"(
        build UiRoot {
            build Box { identifier = "broken" build Box { width = 5 Missing() width = 6 } width = 7 return 0 width = 8 }
            build Box { identifier = "next" }
        })");
    CHECK(root.ChildrenCount() == 2);
    // Missing() ends the inner block before width = 6. The block around it goes on to 7, and
    // return 0 ends that one before 8.
    CHECK(find(root, "broken").width() == 7);
    CHECK(find(root, "broken").children()[0]->width() == 5);
    CHECK(test.logged("UI: ZU_vuvudad/ui/screen.ui: "));
    CHECK(test.logged("variable 'Missing' is not a function"));
    CHECK(uiCurrentOpen() == nullptr);
    CHECK(uiCurrentRoot() == nullptr);
}

TEST_CASE("an error in a callback is logged once, with its file, and the game goes on")
{
    screen_test test;
    test.open("build UiRoot {\n step = fn { Missing() } build Button { step = fn { Note(1) } } }");
    test.point(0, 0);
    test.point(0, 0);
    CHECK(test.noted() == "[1,1]");
    CHECK(std::count_if(test.log.begin(), test.log.end(), [](const std::string& line) {
        return line.find("ZU_vuvudad/ui/screen.ui: ") != std::string::npos && line.find("line 2") != std::string::npos;
    }) == 1);

    test.write("part", "build Box {\n\n fail = fn { Missing() } }");
    test.open("build UiRoot { part = FileExecute(\"ZU_vuvudad/ui/part.ui\") step = fn { part.fail() } }");
    test.point(0, 0);
    // The call comes from screen.ui, but the log names the file in which the failing function was
    // written, and the line there: two line breaks stand before fail, so 3.
    CHECK(test.logged("UI: ZU_vuvudad/ui/part.ui: Morvast script 1: runtime error in a file at (line 3, "));
}

TEST_CASE("layouts place children when their element is closed")
{
    // The boxes are 10, 20 and 10 high. With a gap of 4 their tops are 0, 14 and 38, so the
    // centres are 5, 24 and 43. A horizontal list does not wrap: its third box spans 100 to 140.
    // In the grid a third cell from 80 to 120 stays in the row, while one starting at 120 goes to
    // the next.
    static constexpr struct {
        const char* layout;
        const char* centres;
    } cases[] = {
        {"layoutVerticalList = [\"center\", 4]", "[[50,5],[50,24],[50,43]]"},
        {"layoutVerticalList = [\"right\", 0]", "[[80,5],[80,20],[80,35]]"},
        {"layoutHorizontalList = [\"middle\", 10]", "[[20,40],[70,40],[120,40]]"},
        {"layoutGrid = [40, 30]", "[[20,15],[60,15],[100,15]]"},
        {"layoutGrid = [60, 30]", "[[30,15],[90,15],[30,45]]"},
    };
    for (const auto& [layout, centres] : cases) {
        CAPTURE(std::string(layout));
        screen_test test;
        test.open("build UiRoot { ltrb = [0, 0, 100, 80] " + std::string(layout) + R"(
            build Box { size = [40, 10] } build Box { size = [40, 20] } build Box { size = [40, 10] }
            step = fn { Note([children[0].xy, children[1].xy, children[2].xy]) } })");
        test.point(0, 0);
        CHECK(test.noted() == "[" + std::string(centres) + "]");
    }
}

TEST_CASE("layouts run until they settle, three times at most")
{
    screen_test test;
    test.open(R"(build UiRoot { Note("open")
        layout = fn { Note("l") } layoutCheck = fn { Note("c") false } })");
    // A check that gives false asks for another round, and the third is the last even if it gives
    // false again. Layouts come after the block's own code, here "open".
    CHECK(test.noted() == R"(["open","l","c","l","c","l","c"])");
    test.open(R"(build UiRoot { layout = fn { Note("l") } layoutCheck = fn { Note("c") } })", "settled");
    CHECK(test.noted() == R"(["l","c"])");
}

TEST_CASE("init runs once, step every frame, the opening animation to its length")
{
    screen_test test;
    uiClassRoot& root = test.open(R"(build UiRoot {
        build Box { buildInLength = 2 buildIn = fn(time) { Note("t" + String(time)) animXOffset = time } init = fn { Note("init") } step = fn { Note("step") } }
        build Box { identifier = "asleep" active = false init = fn { Note("never") } step = fn { Note("awake") } } })");
    CHECK(test.noted() == R"(["t0","t0"])");  // with itself and with the root
    test.point(0, 0);
    CHECK(test.noted() == R"(["t1","init","step"])");
    CHECK(root.children()[0]->world.left == 1);
    CHECK(root.children()[0]->GetBuilding() == 1);
    test.point(0, 0);
    find(root, "asleep").set_active(true);
    test.point(0, 0);
    // These are two frames. The animation ends at t2, its buildInLength, so the second frame has
    // only steps. The woken box is stepped, but its init does not follow later.
    CHECK(test.noted() == R"(["t2","step","step","awake"])");
}

TEST_CASE("elements come and go while they are stepped")
{
    screen_test test;
    test.write("child", "build Box { step = fn { Note(\"new\") } }");
    uiClassRoot& root = test.open(R"(build UiRoot {
        build Box { step = fn { Note("a") if ArrayLength(children) == 0 { FileExecute("ZU_vuvudad/ui/child.ui") } } }
        build Box { step = fn { Note("b") self.Destroy() } }
        build Box { identifier = "c" step = fn { Note("c") } } })");
    const ref<uiClassRoot> alive(&root);
    test.point(0, 0);
    // The new child goes into the box whose step ran the file, and is stepped in the same frame.
    // The box that destroys itself must not make the loop miss the one after it.
    CHECK(test.noted() == R"(["a","new","b","c"])");
    test.point(0, 0);
    CHECK(test.noted() == R"(["a","new","c"])");
    CHECK(root.ChildrenCount() == 2);

    const ui_element c(&find(root, "c"));
    c->Destroy();
    // A second Destroy changes nothing: the root still loses one child, and c keeps the pointer to
    // its former parent.
    c->Destroy();
    CHECK(c->parent() == &root);
    CHECK(root.ChildrenCount() == 1);
    uiDefaultOnion().Clear();
    CHECK(root.destroyed());
    CHECK(root.children()[0]->destroyed());
}

TEST_CASE("an element moves between parents and tells them")
{
    screen_test test;
    uiClassRoot& root = test.open(R"(build UiRoot {
        build Box { identifier = "from" childrenChanged = fn { Note("from changed") } build Button { identifier = "b" parentChanged = fn(to, old) { Note(old.identifier + " to " + to.identifier) } } }
        build Box { identifier = "to" childrenChanged = fn { Note("to changed") } } })");
    test.noted();
    find(root, "b").ParentChange(&find(root, "to"));
    // The parent that loses the element hears first, then the element, then the parent that gains
    // it. parentChanged gets the new parent before the old one.
    CHECK(test.noted() == R"(["from changed","from to to","to changed"])");
    // By now b lies inside this element, so the move would close a ring in the tree. It is refused
    // without any callback.
    find(root, "to").ParentChange(&find(root, "b"));  // into itself
    CHECK(find(root, "to").parent() == &root);
    CHECK(test.noted() == "[]");
    find(root, "to").ChildrenClear();
    CHECK(test.noted() == R"(["to changed","to changed"])");
}

TEST_CASE("an element is rebuilt from a file in its place, and stays when the file fails")
{
    screen_test test;
    uiClassRoot& root = test.open(R"(build UiRoot { build Box {} build Box { identifier = "part" } build Box {} })");
    test.write("part", "build Button { width = 12 build Box {} }");
    find(root, "part").ReplaceFromFile(test.path("part"));
    // The replacement is a new object, so it has to be looked up again. It took over the
    // identifier, since part.ui sets none, but not the type.
    uiClassCommon& part = find(root, "part");
    CHECK(part.GetType() == "test_button");
    CHECK(part.width() == 12);
    CHECK(root.ChildFindIndex(&part) == 1);
    CHECK(root.ChildrenCount() == 3);

    test.write("broken", "Missing() build Button {}");
    part.ReplaceFromFile(test.path("broken"));
    CHECK(&find(root, "part") == &part);

    test.write("whole", "build UiRoot { build Box {} }");
    root.ReplaceFromFile(test.path("whole"));
    CHECK(root.ChildrenCount() == 1);
    // A root, unlike the box above, stays the same object under its layer name, while its three
    // children make way for one.
    CHECK(uiLayerGetRoot(key("screen")) == &root);
}

TEST_CASE("mistakes stop the game and say what is wrong")
{
    static constexpr struct {
        const char* callback;
        const char* message;
    } cases[] = {
        {"width = \"wide\"", "Invalid parameter for x-axis \"wide\""},
        {"height = \"x%\"", "Failed to parse percentage string \"x%\""},
        {"Note(press)", "Cannot get \"press\""},
        {"drawLeft = 1", "Cannot set \"drawLeft\""},
        {"UiFind(\"nobody\")", "Identifier \"nobody\" not found for root \"__uiClassRoot\""},
    };
    for (const auto& [callback, message] : cases) {
        CAPTURE(std::string(callback));
        screen_test test;
        test.open("build UiRoot { step = fn { " + std::string(callback) + " } }");
        // A call to a missing function is logged and the frame goes on, but these mistakes throw
        // fatal_error out of it. Even then no element may stay open.
        CHECK_THROWS_WITH_AS(test.point(0, 0), doctest::Contains(message), fatal_error);
        CHECK(uiCurrentOpen() == nullptr);
    }
    screen_test test;
    CHECK_THROWS_WITH_AS(uiCreate<test_box>(), doctest::Contains("must be made using UiRoot"), fatal_error);
    CHECK_THROWS_WITH_AS(uiClose(), doctest::Contains("Box stack already empty"), fatal_error);
    CHECK_THROWS_WITH_AS(uiCreate(5), doctest::Contains("Box constructor \"5\" not recognised"), fatal_error);
}
