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
    CHECK(test.noted() == R"(["__uiClassRoot",2,"kept",100,[200,5]])");
    CHECK(root.children()[0]->toString() == "__uiClassRoot[0] -> test_button");
    CHECK(root.Find("named") == root.children()[1].get());
    CHECK(root.children()[0]->world == rectangle{});
    test.point(0, 0);
    CHECK(root.children()[0]->world.left == 150);
}
