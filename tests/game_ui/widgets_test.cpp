#include "game_ui/game_screens.h"

#include "core/find.h"
#include "engine/graphics/recording.h"
#include "engine/system/system.h"
#include "engine/text/text_layout.h"
#include "game_ui/widgets/buttons.h"
#include "game_ui/widgets/slider.h"

namespace {

// What the last picture of the screens was made of.
struct picture {
    picture()
    {
        record_drawing(true);
        uiDefaultOnion().Draw();
        calls = recorded();
        record_drawing(false);
    }
    const drawn* find(std::string_view name) const { return find_in(calls, name, &drawn::name); }
    bool has(std::string_view name) const { return find(name) != nullptr; }

    std::vector<drawn> calls;
};

int voices_of(const char* sound) { return is_playing(sound_by_name(sound)); }

}

TEST_CASE_FIXTURE(game_screens, "the game's boxes take the place of the framework's, whichever came first")
{
    for (const char* name : {"UiText", "UiTextButton", "UiSpriteButton", "UiHorizontalSlider", "UiVerticalScrollbar"}) {
        CAPTURE(name);
        CHECK(uiFindBoxType(name)->name().starts_with("class_ui_"));
        uiAddBoxType<uiClassText>(name, false);
        CHECK(uiFindBoxType(name)->name().starts_with("class_ui_"));
    }
}

TEST_CASE_FIXTURE(game_screens, "buttons by mouse: they light up, sound, and are clicked where they were pressed")
{
    uiClassRoot& screen = show(R"(
        build UiTextButton { identifier = "go" label = "Continue" xy = [400, 200] captureClick = "action" click = fn { CallInherited() Note("go") } }
        build UiToggleButton { identifier = "quiet" label = "Quiet" xy = [400, 400] captureClick = "action" enter = fn { Note("over") } }
    )");
    point_at(10, 10);
    CHECK_FALSE(picture().has("s_button_background"));
    point_at(400, 200);
    const picture hovered;
    CHECK(hovered.has("s_button_background"));
    CHECK(hovered.find("Continue")->tint == black);
    CHECK(voices_of("snd_button_hover_rad") == 1);
    CHECK(voices_of("snd_button_click_rad") == 0);
    press(buttons::left);
    step();
    CHECK(noted() == R"(["go"])");
    CHECK(voices_of("snd_button_click_rad") == 1);

    stop_all_sounds();
    point_at(400, 400);  // whose own callback takes the sound away
    CHECK(noted() == R"(["over"])");
    CHECK(voices_of("snd_button_hover_rad") == 0);
    CHECK(uiFind(&screen, "quiet").width() == text_width("Quiet", {.font = language_resolve_font("font_munro_32px")}) + 20);
}

TEST_CASE_FIXTURE(game_screens, "a long text widens what lies behind it for good, and large buttons are large")
{
    uiClassRoot& screen = show(R"(
        build UiTextButton { identifier = "long" label = "A label that is a good deal longer than its button" xy = [900, 200] }
        build UiTextButton { identifier = "large" label = "Large" oversize = true xy = [900, 600] }
    )");
    const sprite_facts& background = sprite_info("s_button_background");
    CHECK(uiFind(&screen, "long").width() == doctest::Approx(2.8 * background.width));
    CHECK(uiFind(&screen, "large").width() == 4 * background.width);
    CHECK(uiFind(&screen, "large").Get(key("font")).text() == "font_munro_64px");
    point_at(900, 200);
    const picture hovered;
    CHECK(hovered.find("s_button_background")->area.width()
        > text_width(uiFind(&screen, "long").Get(key("label")).text(), {.font = language_resolve_font("font_munro_32px")}));
}

TEST_CASE_FIXTURE(game_screens, "gamepads show the buttons of actions, and reach every widget")
{
    show(R"(
        build UiTextButton { label = "First" xy = [400, 200] input_action = 6 captureClick = "action" click = fn { Note(1) } }
        build UiTextButton { label = "Second" xy = [400, 400] captureClick = "action" click = fn { Note(2) } }
        build UiTextAction { label = "Open" gamepad_label = "interact" xy = [800, 200] }
    )");
    step();
    CHECK(picture().has("Open"));
    CHECK_FALSE(picture().has("s_gamepad_button_face_south_standard"));
    plug_in();
    press(pad_button::up);  // brings in the gamepad, and does nothing else
    press(pad_button::down);
    press(pad_button::south);
    step();
    CHECK(noted() == "[2]");
    CHECK_FALSE(picture().has("Open"));
    CHECK(picture().has("s_gamepad_button_face_south_standard"));

    show(R"(build UiTextAction { label = "Open" gamepad_label = "interakt" xy = [800, 200] })");
    const std::size_t boxes_before = shown_texts().size();
    for (int frame = 0; frame < 5; ++frame)
        picture();
    CHECK(shown_texts().size() == boxes_before + 1);  // a box in every frame would leave no way out of the screen
}

TEST_CASE_FIXTURE(game_screens, "sliders are taken by their handle or pushed by pad")
{
    uiClassRoot& screen = show(R"(build UiHorizontalSlider {
        identifier = "volume" size = [424, 40] xy = [500, 500] handleWidth = 90 value = 0.5 pushIncrement = 0.25 captureClick = "action"
        onValueChange = fn(v) { Note(v) }
    })");
    auto& slider = static_cast<class_ui_horizontal_slider&>(uiFind(&screen, "volume"));
    CHECK(slider.handle == rectangle{200, -10, 224, 50});
    CHECK(noted() == "[0.5]");

    point_at(500, 525);  // the handle's lower end, below the track
    CHECK(picture().find("s_hud_slider_point")->frame == 1);
    CHECK_FALSE(picture().has("s_hud_slider_bar_9slice_thin"));
    hold(buttons::left);
    point_at(600, 900);  // however far the pointer strays from the track
    CHECK(*slider.current == doctest::Approx(0.75));
    let_go(buttons::left);
    noted();

    plug_in();
    press(pad_button::up);
    step();
    CHECK(picture().has("s_hud_slider_bar_9slice_thin"));
    press(pad_button::south);
    press(pad_button::left);
    CHECK(noted() == "[0.5]");
}

TEST_CASE_FIXTURE(game_screens, "scrollbars follow a box whose content grows")
{
    uiClassRoot& screen = show(R"(
        build UiScrollBox { identifier = "box" ltrb = [0, 0, 400, 400] scrollYMax = 100 scrollY = 100 }
        build UiVerticalScrollbar { identifier = "bar" ltrb = [420, 0, 480, 400] binding = UiFind("box") }
    )");
    step();
    const picture before;
    uiFind(&screen, "box").Set(key("scrollYMax"), 200);
    const picture after;
    CHECK(before.find("s_hud_slider_point")->position.y == doctest::Approx(388));
    CHECK(after.find("s_hud_slider_point")->position.y == doctest::Approx(200));
}

TEST_CASE_FIXTURE(game_screens, "letting go of cancel closes a context menu once, and nothing below it")
{
    plug_in();
    press(pad_button::up);
    show("");
    hold(pad_button::east);
    open(R"(build UiRoot { ltrb = [0, 0, 1920, 1080] build UiBox { identifier = "context menu" size = [400, 400] xy = [400, 400]
        build UiContextMenuButton { label = "Use" xy = [200, 100] captureClick = "action" }
        build UiContextMenuButton { label = "Drop" xy = [200, 200] captureClick = "action" }
    } })",
        "menu");
    step();
    REQUIRE(uiLayerGetRoot(key("menu")));
    let_go(pad_button::east);
    CHECK_FALSE(uiLayerGetRoot(key("menu")));
    CHECK(uiLayerGetRoot(key("screen")));
}

TEST_CASE_FIXTURE(game_screens, "icon buttons show a picture without a label, and a text with one")
{
    uiClassRoot& screen = show(R"(
        build UiIconToggleButton { identifier = "icon" label = "" sprite = "s_mastery_pistol" enabled = false xy = [300, 300] }
        build UiIconToggleButton { identifier = "text" sprite = "s_mastery_pistol" xy = [300, 600] }
    )");
    const picture idle;
    CHECK(idle.find("s_mastery_pistol")->tint == ui_dark_grey);
    CHECK(idle.has("???"));
    CHECK(uiFind(&screen, "icon").width() == sprite_info("s_mastery_pistol").width);
    point_at(300, 300);
    CHECK(picture().find("s_mastery_pistol")->tint == rgb(255, 255, 0));
    uiFind(&screen, "text").Set(key("label"), "");
    CHECK(uiFind(&screen, "text").width() == sprite_info("s_mastery_pistol").width);
}
