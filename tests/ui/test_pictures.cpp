/*
 * Checks what picture widgets draw, by recording the draw calls instead of looking at pixels. The
 * fixture loads two small sprites; a test opens a screen, changes a widget and calls look(), which
 * draws the layers anew and returns the record. The video test needs no record and just counts
 * frames.
 */
#include "screen_test.h"

#include "engine/graphics/recording.h"
#include "ui/widgets/button.h"
#include "ui/widgets/video.h"

namespace {

struct pictures : screen_test {
    pictures()
    {
        // Both sprites are 40 x 16, but their origins differ: the middle for s_rifle, the top left
        // corner for s_lit.
        write_file(folder + "/sprites.json", R"({"groups": {"main": {"pages": []}}, "sprites": {
            "s_rifle": {"group": "main", "page": 0, "size": [40, 16], "origin": [20, 8], "frames": [[0, 0], [0, 16]]},
            "s_lit": {"group": "main", "page": 0, "size": [40, 16], "origin": [0, 0], "frames": [[0, 0]]}}})");
        load_sprites(folder + "/sprites.json");
    }
    // Recording is a global switch, so it is turned off again for the tests that follow.
    ~pictures() { record_drawing(false); }

    const std::vector<drawn>& look()
    {
        // Starts a new record each time, so sizes and back() speak of the latest drawing alone.
        // The reference returned shows the new record after the next call.
        record_drawing(true);
        uiDefaultOnion().Draw();
        return recorded();
    }
};

}

TEST_CASE_FIXTURE(pictures, "a sprite gives its box its size and lies in it, whatever its origin")
{
    uiClassRoot& root = open(R"(build UiRoot { build UiSprite { xy = [100, 100] sprite = "s_rifle" image = true } })");
    // The origin lies at xy: 100 - 20 = 80 and 100 - 8 = 92, and the size of 40 x 16 leads to 120
    // and 108.
    CHECK(root.children()[0]->local == rectangle{80, 92, 120, 108});
    REQUIRE(look().size() == 1);
    CHECK(recorded()[0].area == rectangle{80, 92, 120, 108});
    // image was given as true, which counts as frame 1.
    CHECK(recorded()[0].frame == 1);
    root.children()[0]->Set(key("sprite"), {});
    CHECK(root.children()[0]->width() == 0);
    CHECK(look().empty());
}

TEST_CASE_FIXTURE(pictures, "a progress bar is filled by its value, which may be out of range")
{
    uiClassRoot& root = open(R"(build UiRoot { build UiHorizontalProgressBar { ltrb = [0, 0, 100, 20] value = 0.5 } })");
    // The filling keeps 4 away from the edges, which leaves 92 of the 100: 4 + 0.5 * 92 = 50.
    // Values above 1 stop at 96, and below 0 no filling is drawn at all.
    CHECK(look().back().area == rectangle{4, 4, 50, 16});
    root.children()[0]->Set(key("value"), 1.5);
    CHECK(look().back().area == rectangle{4, 4, 96, 16});
    root.children()[0]->Set(key("value"), -1);
    CHECK(look().size() == 1);
}

TEST_CASE_FIXTURE(pictures, "a sprite button falls back to the look before")
{
    uiClassRoot& root = open(R"(build UiRoot { ltrb = [0, 0, 1920, 1080] build UiSpriteButton {
        sprite = "s_rifle" hoverSprite = "s_lit" xy = [100, 100] alpha = 0.5 captureClick = ["action"] } })");
    auto& button = static_cast<uiClassSpriteButton&>(*root.children()[0]);
    const auto shows = [&](const char* sprite, colour tint) {
        const drawn& seen = look().back();
        CHECK(seen.name == sprite);
        CHECK(seen.tint == tint);
        CHECK(seen.alpha == 0.5);
    };
    point(0, 0);
    shows("s_rifle", white);
    point(100, 100);
    shows("s_lit", rgb(255, 255, 0));
    point(100, 100, true);
    // There is no sprite for the pressed state, so the one for hovering stays and just the tint
    // changes. The same goes for the disabled state below, which shows without a step in between.
    shows("s_lit", rgb(0, 255, 0));
    button.enabled = false;
    shows("s_lit", rgb(128, 128, 128));
}

TEST_CASE_FIXTURE(pictures, "a video that shows nothing is given up until another is named")
{
    uiClassRoot& root = open(R"(build UiRoot { build UiVideo { ltrb = [0, 0, 160, 90] source = "none.mp4" } })");
    auto& video = static_cast<uiClassVideo&>(*root.children()[0]);
    const auto draw = [](int frames) {
        while (frames-- > 0)
            uiDefaultOnion().Draw();
    };
    draw(1);
    CHECK_MESSAGE(video.queue_video, "it waits to be opened");
    // Within these frames the widget stops waiting for a source that yields no picture. Naming
    // another source makes it wait again.
    draw(50);
    CHECK_FALSE(video.queue_video);
    video.set_source("other.mp4");
    draw(1);
    CHECK(video.queue_video);
}
