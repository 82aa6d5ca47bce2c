/*
 * Checks which picture or text stands for a control, by recording the drawing calls and reading
 * them back. The fixture stops the clock, so blinking depends on the time a test sets. The first
 * test goes from keyboard to gamepad, the second asks for gamepad pictures directly.
 */
#include "game_ui/game_screens.h"

#include "core/clock.h"
#include "engine/graphics/recording.h"
#include "engine/text/text_layout.h"
#include "game_ui/control_glyphs.h"

namespace {

// Time stands still, and what is drawn can be read.
struct drawn_controls : game_screens {
    drawn_controls()
    {
        set_game_clock(clock);
        record_drawing(true);
    }
    ~drawn_controls()
    {
        record_drawing(false);
        set_game_clock(nullptr);
    }
    // Forgets earlier drawing first, so the front entry belongs to this call. Gives an empty text
    // when nothing was drawn.
    std::string picture(input_action action, double blink_rate = 0)
    {
        forget_recorded();
        draw_gamepad_action_button(action, 0, 0, 1, blink_rate);
        return recorded().empty() ? "" : recorded().front().name;
    }

    std::shared_ptr<manual_clock> clock = std::make_shared<manual_clock>();
};

}

TEST_CASE_FIXTURE(drawn_controls, "controls look like the device in the player's hands")
{
    draw_text_outlined_with_control({100, 50}, "Open", input_action::interact);
    CHECK(was_drawn("[F] Open"));

    plug_in(0, "DualSense Wireless Controller");
    // The pad has to be used, not just plugged in, before it counts as the device in hand.
    press(pad_button::south);
    forget_recorded();
    drawing().align_x = horizontal::centre;
    const controlled_text place = draw_text_outlined_with_control({100, 50}, "Open", input_action::interact, white, 0);
    drawing().align_x = horizontal::left;
    REQUIRE(was_drawn("s_gamepad_button_face_south_standard"));
    const drawn& button = recorded().front();
    CHECK(button.frame == 1);  // of the second maker
    CHECK(place.x == 105.5);
    // The button sits left of the centred text. Were the text 20 wide, that would be 105.5 - 10 -
    // 7.5 = 88.
    CHECK(button.position.x == doctest::Approx(place.x - text_size("Open").x / 2 - 7.5));
}

TEST_CASE_FIXTURE(drawn_controls, "buttons blink, and what radial menus reach shows its place there")
{
    // At a rate of 1 the button is shown pressed at this time and released at 700'000; without a
    // rate it stays released.
    clock->time = 200'000;
    CHECK(picture(input_action::shoot, 1) == "s_gamepad_button_side_right_bottom_pressed");
    CHECK(picture(input_action::shoot) == "s_gamepad_button_side_right_bottom_standard");
    clock->time = 700'000;
    CHECK(picture(input_action::shoot, 1) == "s_gamepad_button_side_right_bottom_standard");
    CHECK(picture(input_action::qs3) == "s_gamepad_radial_3");
    CHECK(picture(input_action::weapon2) == "s_gamepad_button_face_north_standard");
    // An action without a picture would give an empty text and fail here.
    for (int action = 0; action < input_action_count; ++action)
        CHECK(picture(input_action{action}, 1).starts_with("s_gamepad_"));
}
