/*
 * Checks how the shared onion of layers orders its screens, passes input to them and draws them.
 * The screens are small UI scripts whose callbacks write to a list through Note; a test moves or
 * clicks the pointer, which runs the frames, then compares what was noted. Taking the notes also
 * empties the list, so a bare call to noted() throws away what came before. The other tests read
 * the layers directly, by name and priority, or look at the hover of a layer's root.
 */
#include "screen_test.h"

namespace {

// The button covers the whole root, so a click anywhere within 100 x 100 reaches it unless a layer
// above keeps the input. Its step is noted just for the top layer, which shows how many frames ran
// and which layer was on top in them.
constexpr const char* full_button = R"(build UiRoot { ltrb = [0, 0, 100, 100]
    build Button { ltrb = [0, 0, 100, 100] captureClick = "action" click = fn { Note("click " + OnionLayer()) } step = fn { if OnionLayerIsTop() { Note("top " + OnionLayer()) } } } })";

std::string order()
{
    // Goes from the top layer to the bottom one and writes name and priority together: b at 5
    // above a at 1 gives "b5 a1 ", with a blank after the last as well.
    std::string names;
    for (const ui_layer& layer : uiDefaultOnion().layers())
        names += layer->name.str() + to_text(layer->priority) + " ";
    return names;
}

}

TEST_CASE("input goes from the top down to the first modal layer")
{
    screen_test test;
    test.open(full_button, "low");
    test.open(full_button, "hud", ui_sensitivity::none);
    test.open(full_button, "side", ui_sensitivity::input);
    test.point(10, 10);
    test.noted();
    test.click(10, 10);
    // Three steps were run for one click. "hud" lies between the two others but takes no input,
    // and "side" takes it without stopping it, so "low" is clicked too.
    CHECK(test.noted() == R"(["top side","top side","click side","click low","top side"])");

    test.open("build UiRoot { }", "modal");
    test.click(10, 10);
    CHECK(test.noted() == "[]");
    // The modal layer has no button of its own, yet it also takes away the hover that "low" had
    // from the click before.
    CHECK_FALSE(uiLayerGetRoot(key("low"))->hover);
    CHECK(uiDefaultOnion().HasModal());
    uiDefaultOnion().LayerDelete(key("modal"));
    // The same layer that let the click through above now stops it, so "click low" is missing from
    // the notes.
    uiDefaultOnion().LayerSensitivity(key("side"), ui_sensitivity::modal);
    test.click(10, 10);
    CHECK(test.noted() == R"(["top side","top side","click side","top side"])");
}

TEST_CASE("priorities say where a layer lies")
{
    screen_test test;
    uiClassOnion& onion = uiDefaultOnion();
    const std::string path = test.write("empty", "build UiRoot { }");
    onion.LayerAdd(path, key("a"), 1);
    onion.LayerAdd(path, key("b"), 5);
    onion.LayerAdd(path, key("c"), 1);
    // Among equal priorities the newer layer lies higher: c came after a, and both have 1.
    CHECK(order() == "b5 c1 a1 ");
    onion.LayerAddOver(path, key("d"), key("a"));
    onion.LayerAddTop(path, key("e"), ui_sensitivity::none, 2);
    // LayerAddOver takes over the priority of the layer it is put on, so d gets 1 and lies
    // directly above a. LayerAddTop counts from the highest one: 5 + 2 = 7.
    CHECK(order() == "e7 b5 c1 d1 a1 ");
    onion.LayerMove(key("d"), 5);
    onion.LayerMoveOver(key("e"), key("a"));
    CHECK(order() == "d5 b5 c1 e1 a1 ");
    onion.LayerMoveOver(key("a"), key("b"));
    // d is on top already, so it keeps its 5 and the 9 isn't added. Further down e does have to
    // climb, and gets 5 + 1 = 6.
    onion.LayerMoveTop(key("d"), 9);
    CHECK(order() == "d5 a5 b5 c1 e1 ");
    onion.LayerMoveTop(key("e"), 1);
    CHECK(order() == "e6 d5 a5 b5 c1 ");

    CHECK_THROWS_WITH_AS(
        onion.LayerAdd(path, key("a"), 0), doctest::Contains("Layer \"a\" already exists for <onion master>"), fatal_error);
    CHECK_THROWS_WITH_AS(
        onion.LayerMove(key("x"), 0), doctest::Contains("Layer \"x\" doesn't exist for <onion master>"), fatal_error);
    // OverwriteNext holds for a single LayerAdd: the first replaces the old a, which had 5, and
    // the second throws again.
    onion.OverwriteNext().LayerAdd(path, key("a"), 0);
    CHECK_THROWS_AS(onion.LayerAdd(path, key("a"), 0), fatal_error);
    CHECK(order() == "e6 d5 b5 c1 a0 ");
}

TEST_CASE("a screen that fails leaves no layer that would lock the player")
{
    screen_test test;
    // The call of an unknown function makes the script fail before it builds its root. That is
    // logged and LayerAddTop returns nothing, while a script that runs through but ends in
    // something other than a root, like the 5 below, is a fatal error.
    const std::string path = test.write("failing", "Missing() build UiRoot { }");
    CHECK_FALSE(uiDefaultOnion().LayerAddTop(path, key("failing")));
    CHECK_FALSE(uiDefaultOnion().HasInputReceiver());
    CHECK(test.logged("ZU_vuvudad/ui/failing.ui"));
    const std::string box = test.write("box", "build UiRoot { } 5");
    CHECK_THROWS_WITH_AS(uiDefaultOnion().LayerAddTop(box),
        doctest::Contains("There was an error loading \"ZU_vuvudad/ui/box.ui\"\nIt did not return a valid UI struct"),
        fatal_error);
}

TEST_CASE("a layer goes with its root")
{
    screen_test test;
    test.open("build UiRoot { step = fn { self.Destroy() } }");
    // The root destroys itself in the step that this runs, and its layer has to be gone when the
    // step is over.
    test.point(0, 0);
    CHECK_FALSE(uiDefaultOnion().HasModal());
}

TEST_CASE("a mouse button that was held when a screen opened presses nothing on it, the next press does")
{
    screen_test test;
    test.open(full_button, "low", ui_sensitivity::modal);
    uiDefaultOnion().StepNewLayers();
    // The button is already down in the first frame that the pointer is reported, so its release
    // two frames later mustn't count as a click.
    test.point(50, 50, true);
    test.point(50, 50, true);
    test.point(50, 50);
    // Counts in the list itself instead of calling noted(), which would empty it; the "top low"
    // entries are passed over.
    CHECK(std::ranges::count(test.seen->items, value("click low")) == 0);
    test.point(50, 50, true);
    test.point(50, 50);
    CHECK(std::ranges::count(test.seen->items, value("click low")) == 1);
}

TEST_CASE("the push of a pad that opens a screen lights up nothing before the screen could choose its own beginning")
{
    screen_test test;
    test.open(full_button, "low", ui_sensitivity::modal);
    uiDefaultOnion().InputSetMode(true);
    const uiClassRoot& screen = *uiLayerGetRoot(key("low"));
    // Switching to the pad alone mustn't choose anything. The button may be hovered after the
    // steps that follow.
    CHECK_FALSE(screen.hover);
    uiDefaultOnion().Step();
    uiDefaultOnion().Step();
    CHECK(screen.hover);
}

TEST_CASE("a tooltip lives as long as it is asked for, and changes with its text")
{
    screen_test test;
    test.write("tip", "build UiRoot { build Box { } }");
    uiClassRoot& root = test.open(R"(build UiRoot { ltrb = [0, 0, 100, 100]
        build Button { ltrb = [0, 0, 50, 50] over = fn { Tooltip("ZU_vuvudad/ui/tip.ui", "tip") } } })");
    const auto layers = [] { return uiDefaultOnion().layers().size(); };
    const key text("tooltip_text");
    uiGetData().set(text, "Патроны");
    for (int i = 0; i < 5; ++i)
        test.point(10, 10);
    // The button asks for the tooltip anew in every frame that the pointer is over it. With the
    // same text that keeps the one layer above the screen instead of adding more.
    CHECK(layers() == 2);
    const ui_element first(uiDefaultOnion().GetTopLayer()->root);
    uiGetData().set(text, "Оружие");
    test.point(10, 10);
    CHECK(uiDefaultOnion().GetTopLayer()->root != first);
    test.point(10, 10);
    // The tooltip with the new text has taken the place of the old one, so there are still two
    // layers and not three.
    CHECK(layers() == 2);
    test.point(90, 90);
    CHECK(layers() == 1);

    uiClassOnion& onion = uiDefaultOnion();
    const std::string other = test.write("other", "build UiRoot { }");
    // Two files under one name: the second replaces the first, which leaves the screen and one
    // tooltip.
    for (const std::string& path : {test.path("tip"), other})
        onion.TooltipEnsureOver(path, key("named"), key("screen"));
    CHECK(layers() == 2);
    CHECK_THROWS_AS(onion.LayerAdd(other, key("screen"), 0), fatal_error);  // tooltips allow nobody else to replace
    CHECK(uiLayerGetRoot(key("screen")) == &root);
    test.point(90, 90);
    test.point(90, 90);
    CHECK(layers() == 1);
}

TEST_CASE("callbacks open and close layers while all layers are at work")
{
    screen_test test;
    test.write("next", full_button);
    test.open(
        R"(build UiRoot { step = fn { if OnionFind("first", "b") { OnionLayerAddTop("ZU_vuvudad/ui/next.ui", "next") OnionLayerDeleteCurrent() } }
        build Button { identifier = "b" } })",
        "first");
    uiDefaultOnion().LayerMoveTop(key("first"));
    CHECK(order() == "first0 ");
    test.point(0, 0);
    CHECK(order() == "first0 ");  // an element is no truth
    // This condition-free step adds a layer and deletes its own while the onion is going through
    // the layers. The new one must survive that, and "first" below must stay as it was.
    test.open(R"(build UiRoot { step = fn { OnionLayerAddTop("ZU_vuvudad/ui/next.ui", "next") OnionLayerDeleteCurrent() } })",
        "second");
    test.point(0, 0);
    CHECK(order() == "next0 first0 ");
    // The new root was built during a callback of another root, but mustn't become its child.
    CHECK(uiLayerGetRoot(key("next"))->parent() == nullptr);
    test.click(10, 10);
    test.click(10, 10);
    CHECK(test.noted().find("click next") != std::string::npos);
}

TEST_CASE("layers are drawn from the bottom up, what is dragged over its own layer")
{
    screen_test test;
    const char* screen = R"(build UiRoot { ltrb = [0, 0, 100, 100] draw = fn { Note(OnionLayer()) } draw_end = fn { Note("end") }
        build Item { ltrb = [0, 0, 50, 50] captureClick = "action" draw = fn { Note("item") } draw_end = fn { Note("item end") } } build Box { draw = fn { Note("box") } } })";
    test.open(screen, "a", ui_sensitivity::none);
    test.open(screen, "b");
    test.point(10, 10);
    test.point(10, 10);
    test.point(10, 10, true);
    uiDefaultOnion().Draw();
    // In "b" the item is held, so it is left out of its turn and drawn after the root's "end",
    // with no "item end" noted. In "a", which gets no input, it keeps its place before the box.
    CHECK(test.noted() == R"(["a","item","box","end","item end","b","box","end","item"])");
}
