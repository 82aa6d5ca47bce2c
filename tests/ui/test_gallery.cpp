/*
 * Loads the example gallery from the source tree and runs and draws it for three frames, expecting
 * more than twenty children in its root and no log line that names gallery.ui.
 */
#include "screen_test.h"

#include "ui/widgets/grid_inventory.h"

TEST_CASE("the gallery shows every box without a complaint")
{
    start_up_fonts();
    screen_test test;
    set_file_root(file_root::working, SOURCE_ROOT "/examples/gallery");
    uiAddBoxType<uiClassDnDInventory>("UiDnDInventory");
    test.log.clear();
    REQUIRE(uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/gallery.ui", key("gallery")));
    uiClassRoot& gallery = *uiLayerGetRoot(key("gallery"));
    for (int frame = 0; frame < 3; ++frame) {
        test.point(1400, 400);
        uiDefaultOnion().Draw();
    }
    CHECK(gallery.ChildrenCount() > 20);
    CHECK_FALSE(test.logged("gallery.ui:"));
}
