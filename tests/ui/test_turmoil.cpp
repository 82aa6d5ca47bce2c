/*
 * Runs thousands of frames in which callbacks destroy, move, replace and add elements and layers
 * at random, to show that stepping and drawing bear it. Nearly every callback of the screen calls
 * Turmoil, which now and then does one of nine things to the calling element, to another in the
 * same tree or to the onion. The main loop feeds random pointer, pad and button input, and after
 * each frame asks that no current root or open element is left behind.
 */
#include "screen_test.h"

#include "core/random.h"

namespace {

// Twelve buttons of 100 x 100, each shifted by 30 and 20, overlap so that the hover changes often.
// Turmoil comes before CallInherited in some callbacks and after it in others, so the built-in
// behaviour also meets an element that has just been changed.
constexpr const char* screen = R"(
    build UiRoot { ltrb = [0, 0, 400, 400] captureCast = ["back"] click = fn { Turmoil(self) }
        var i = 0
        while i < 12 {
            build UiButton { ltrb = [i * 30, i * 20, i * 30 + 100, i * 20 + 100] captureClick = "action" captureCast = "back"
                enter = fn { Turmoil(self) CallInherited() } over = fn { Turmoil(self) } leave = fn { Turmoil(self) } canHover = fn { Turmoil(self) true }
                press = fn { CallInherited() Turmoil(self) } hold = fn { Turmoil(self) } release = fn { Turmoil(self) } click = fn { Turmoil(self) }
                step = fn { Turmoil(self) } draw = fn { Turmoil(self) } draw_end = fn { Turmoil(self) } childrenChanged = fn { Turmoil(self) }
                build UiDnD { size = [40, 40] captureClick = "action" onPlaceDnD = fn { Turmoil(self) } push = fn { Turmoil(self) } }
                build UiScrollBox { ltrb = [10, 10, 90, 90] scrollYMax = 100 build UiDnDTarget { size = [50, 200] onReceiveDnD = fn { Turmoil(self) CallInherited() } } }
            }
            i += 1
        }
    })";

}

TEST_CASE("whatever callbacks do to the tree and the layers, the frame goes on")
{
    screen_test test;
    // The seed is fixed, so a failure comes back in the same frame on the next run.
    random_source random(7);
    test.write("screen", screen);
    test.write("part", "build UiButton { size = [50, 50] captureClick = \"action\" step = fn { Turmoil(self) } }");

    const auto any = [&](uiClassRoot& root) {
        ui_element found(&root);
        // Goes down from the root to a random child at each level, and stops early with a chance
        // of 30 in 100, so inner elements are chosen as well as leaves.
        while (found->HasChildren() && !random.chance(30))
            found = *random.pick(found->children());
        return found;
    };
    int depth = 0, done = 0;
    uiAddFunction("Turmoil", [&](arguments given) -> value {
        // What Turmoil does can set off callbacks that call it again. At most four calls are at
        // work inside each other, and 96 of 100 do nothing, which leaves the screen time to live.
        if (depth > 3 || !random.chance(4))
            return {};
        ++depth;
        ++done;
        uiClassOnion& onion = uiDefaultOnion();
        const ui_element self(ui_element_in(argument(given, 0)));
        uiClassRoot* root = self->root();
        // The calling element may be out of any tree by now and have no root, so it then stands in
        // for the other one too.
        const ui_element other = root ? any(*root) : self;
        switch (random.whole(0, 8)) {
        case 0: self->Destroy(); break;
        case 1: other->Destroy(); break;
        case 2:
            if (!other->is_root())
                other->ParentChange(self.get());
            break;
        case 3:
            // A root needs a file that builds a root, the rest get a single button. What is
            // destroyed already can't be replaced.
            if (!other->destroyed())
                other->ReplaceFromFile(test.path(other->is_root() ? "screen" : "part"));
            break;
        case 4: other->set_visible(random.chance(50)); break;
        case 5: other->ChildrenClear(); break;
        case 6:
            // The limit keeps the layers from piling up, as each one brings twelve more buttons
            // that call Turmoil.
            if (onion.layers().size() < 4)
                onion.LayerAddTop(test.path("screen"), {}, int(random.whole(0, 2)));
            break;
        case 7: onion.LayerDelete(uiOnionCurrentLayer()); break;
        case 8:
            if (root)
                uiDraggingSet(*root, other.get());
            break;
        }
        --depth;
        return {};
    });

    for (int frame = 0; frame < 3000; ++frame) {
        // Brings a whole screen back every 20 frames, as the tree is worn down in between. "fresh"
        // may still be there, hence OverwriteNext.
        if (uiDefaultOnion().layers().empty() || frame % 20 == 0)
            uiDefaultOnion().OverwriteNext().LayerAdd(test.path("screen"), key("fresh"), 0);
        // Changes between pointer and pad every 200 frames: 0 to 199 by pointer, 200 to 399 by
        // pad, and so on.
        if (frame / 200 % 2)
            uiDefaultOnion().InputDirection(random.real(-1, 1), random.real(-1, 1), random.chance(20), 0.3, random.chance(10));
        else
            uiDefaultOnion().InputPointer(random.real(400), random.real(400));
        uiDefaultOnion()
            .InputButtonTarget(key("action"), random.chance(60))
            .InputButtonCast(key("back"), random.chance(10))
            .Step();
        uiDefaultOnion().Draw();
        // Callbacks run with a current root, which has to be put back even if they destroyed it.
        // REQUIRE ends the test at the first frame that leaves one behind.
        REQUIRE(uiCurrentOpen() == nullptr);
        REQUIRE(uiCurrentRoot() == nullptr);
    }
    // Without this the test could pass because hardly anything was ever done.
    CHECK(done > 1000);
    // Moving an element into its own descendant is refused with a line in the log. Random choices
    // lead to that, so those lines are expected and all others are failures.
    std::erase_if(test.log, [](const std::string& line) { return line.ends_with("can't move into itself"); });
    CHECK(test.log.empty());
}
