#include "game_ui/game_screens.h"

#include "engine/text/text_layout.h"

namespace {

draw_something& box() { return dynamic_cast<draw_something&>(*first(kind_by_name("draw_something"))); }

}

TEST_CASE_FIXTURE(game_screens, "the newest message slides in at the lower right and goes after three seconds")
{
    draw_text_with_box("An older one");
    draw_text_with_box("steam.no_steam");
    CHECK(count(kind_by_name("draw_something")) == 1);
    CHECK(box().t == "NO STEAM");
    step(100);
    CHECK(box().bb_w == text_width("NO STEAM", {.font = language_get_font(0)}) + 14);
    CHECK(box().draw_x + box().bb_w == 470);
    CHECK(box().draw_y == doctest::Approx(270 - 18 - 8).epsilon(0.001));
    step(89);
    CHECK(message_box_shown());
    step(2);
    CHECK_FALSE(message_box_shown());
}

TEST_CASE_FIXTURE(game_screens, "long messages take more lines, and words that are too long are broken")
{
    draw_text_with_box("steam.no_steam", false);
    CHECK(box().t == "steam.no_steam");
    draw_text_with_box(std::string(300, 'w'), false);
    step(2);
    CHECK(box().bb_w == 460);
    CHECK(box().bb_h > 18);
    CHECK(text_width(box().t, {.font = language_get_font(0)}) <= 456);
}
