/*
 * Feeds keys, buttons, the pointer and pads into the input layer and checks what a game reads
 * back. What is fed gets collected and shows up when the next frame starts, so the tests feed,
 * start a frame and then read. The first tests call the feed functions or hand over SDL events
 * made by hand; later ones let events come out of SDL's own queue. Input state is shared by the
 * whole program, so the tests that use it start it up and shut it down again.
 */
#include "engine/input/input_events.h"
#include "engine/input/input_feed.h"
#include "engine/system/devices.h"
#include "engine/system/window.h"
#include "engine/world/camera.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"

#include <doctest/doctest.h>

#include <SDL2/SDL.h>

#include <cstring>

namespace {

// Shutting down in the destructor keeps the keys of one test out of the next, also when a REQUIRE
// fails and throws.
struct fresh_input {
    fresh_input() { start_up_input(); }
    ~fresh_input() { shut_down_input(); }
};

// Goes straight to the handler, past SDL's queue. Place and letter are given apart, so a test can
// play any keyboard layout.
void press(SDL_Scancode place, SDL_Keycode letter, bool down = true)
{
    SDL_Event event{};
    event.type = down ? SDL_KEYDOWN : SDL_KEYUP;
    event.key.keysym.scancode = place;
    event.key.keysym.sym = letter;
    handle_input_event(event);
}

// Held, pressed and released of a key as three letters, "-" for off.
std::string state_of(int key)
{
    return std::string(key_held(key) ? "h" : "-") + (key_pressed(key) ? "p" : "-") + (key_released(key) ? "r" : "-");
}

}

TEST_CASE("a key through its frames")
{
    const fresh_input fresh;
    start_input_frame();
    // none is the opposite of any, letter by letter: with no key held, pressed or released all
    // three are on. Once W is down, any reads "hp-" and none "--r".
    CHECK(state_of(keys::none) == "hpr");
    CHECK(state_of(keys::any) == "---");

    feed_key('W', true);
    CHECK(state_of('W') == "---");  // not before the next frame
    start_input_frame();
    CHECK(state_of('W') == "hp-");
    CHECK(state_of(keys::any) == "hp-");
    CHECK(state_of(keys::none) == "--r");
    feed_key('W', true);  // a repeat
    start_input_frame();
    // A second down without an up in between is no new press, so only h stays on.
    CHECK(state_of('W') == "h--");
    feed_key('W', false);
    start_input_frame();
    CHECK(state_of('W') == "--r");

    feed_key('E', true);
    feed_key('E', false);  // a tap inside one frame
    start_input_frame();
    // The key is up again by now, yet a tap counts as held for one frame; otherwise a game that
    // asks only for held keys would miss it.
    CHECK(state_of('E') == "hpr");
    start_input_frame();
    CHECK(state_of('E') == "---");
    CHECK(last_key() == 'E');
}

TEST_CASE("a modifier answers for both sides")
{
    const fresh_input fresh;
    feed_key(keys::right_control, true);
    start_input_frame();
    // The general number joins both sides, while the other side stays off and last_key keeps the
    // exact side.
    CHECK(state_of(keys::control) == "hp-");
    CHECK(state_of(keys::right_control) == "hp-");
    CHECK(state_of(keys::left_control) == "---");
    CHECK(last_key() == keys::right_control);
}

TEST_CASE("a forgotten key is silent until it goes up and down again")
{
    const fresh_input fresh;
    feed_key(keys::left_shift, true);
    feed_key('F', true);
    start_input_frame();
    // Forgetting works at once, without a new frame. The general shift takes the left one along,
    // or any would still be on below.
    forget_key(keys::shift);
    forget_key('F');
    CHECK(state_of(keys::shift) == "---");
    start_input_frame();
    CHECK(state_of(keys::any) == "---");
    // The way up of a forgotten key gives no release, but it ends the silence, so the next press
    // counts again.
    feed_key('F', false);
    start_input_frame();
    CHECK(state_of('F') == "---");
    feed_key('F', true);
    start_input_frame();
    CHECK(state_of('F') == "hp-");
}

TEST_CASE("keys are numbered by the letter that the layout gives")
{
    // Each row gives the place on the keyboard, what the layout puts there and the number
    // expected. A Latin letter wins over its place, as does the comma on the M key. Where the
    // layout gives a letter that has no number, the place decides, and the row of digits goes by
    // place even when it gives a minus.
    struct {
        SDL_Scancode place;
        SDL_Keycode letter;
        int key;
    } const cases[] = {
        {SDL_SCANCODE_Q, SDLK_a, 'A'},  // French
        {SDL_SCANCODE_Q, 0x439, 'Q'},   // Russian: no Latin letter, so the place decides
        {SDL_SCANCODE_2, 0xe9, '2'},    // French: an accent on the row of digits
        {SDL_SCANCODE_6, SDLK_MINUS, '6'},
        {SDL_SCANCODE_0, SDLK_0, '0'},
        {SDL_SCANCODE_M, SDLK_COMMA, keys::comma},
        {SDL_SCANCODE_SEMICOLON, 0xf6, keys::semicolon},  // German
        {SDL_SCANCODE_KP_0, SDLK_KP_0, 96},
        {SDL_SCANCODE_KP_9, SDLK_KP_9, 105},
        {SDL_SCANCODE_KP_ENTER, SDLK_KP_ENTER, 13},
        {SDL_SCANCODE_F12, SDLK_F12, 123},
        {SDL_SCANCODE_F13, SDLK_F13, 124},
        {SDL_SCANCODE_LCTRL, SDLK_LCTRL, 162},
        {SDL_SCANCODE_PAGEDOWN, SDLK_PAGEDOWN, 34},
        {SDL_SCANCODE_APOSTROPHE, SDLK_QUOTE, 222},
    };
    for (const auto& c : cases) {
        // A new start for each row, so that no key left from the row before can pass a check.
        const fresh_input fresh;
        press(c.place, c.letter);
        start_input_frame();
        CAPTURE(c.key);
        CHECK(key_pressed(c.key));
        CHECK(last_key() == c.key);
    }
}

TEST_CASE("a key that is held while the keyboard's layout changes is let go")
{
    const fresh_input fresh;
    press(SDL_SCANCODE_Q, SDLK_q);
    start_input_frame();
    REQUIRE(key_held('Q'));
    // The press was counted as 'Q', but the way up names SDLK_a. It has to be matched by place:
    // going by the letter would let go 'A' and leave 'Q' held.
    press(SDL_SCANCODE_Q, SDLK_a, false);  // it's French by now
    start_input_frame();
    CHECK_FALSE(key_held('Q'));
}

TEST_CASE("bindings: 1 to 7 are mouse buttons, from 8 up keys")
{
    const fresh_input fresh;
    feed_key(keys::backspace, true);
    // The key '5' has the number 53, so it must not answer for binding 5, which is a mouse button.
    // Numbers out of range, such as -1 and 100000, read as off.
    feed_key('5', true);
    start_input_frame();
    for (const int off : {-1, 0, 1, 2, 5, 7, 9, 256, 100000})
        CHECK_FALSE(binding_held(off));
    CHECK(binding_pressed(8));
    feed_button(buttons::side_2, true);
    start_input_frame();
    CHECK(binding_held(5));
    // Backspace is still down, but its press is a frame old.
    CHECK_FALSE(binding_pressed(8));
}

TEST_CASE("mouse buttons, wheel and consumed releases")
{
    const fresh_input fresh;
    SDL_Event event{};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_RIGHT;
    handle_input_event(event);
    // SDL_Event is a union, so the button's fields are cleared before the wheel's are set.
    event = {};
    event.type = SDL_MOUSEWHEEL;
    // Two events up and one down. The first frame shows one of each, the second the other one up,
    // the third nothing; the single event of -2 counts for one frame only.
    for (const int steps : {1, 1, -2}) {
        event.wheel.y = steps;
        handle_input_event(event);
    }
    start_input_frame();
    CHECK(button_pressed(buttons::right));
    CHECK(button_held(buttons::any));
    CHECK_FALSE(button_held(buttons::none));
    CHECK((wheel_up() && wheel_down()));
    start_input_frame();
    CHECK((wheel_up() && !wheel_down()));  // no notch is lost in a slow frame

    feed_button(buttons::right, false);
    start_input_frame();
    CHECK_FALSE((wheel_up() || wheel_down()));
    CHECK(button_released(buttons::right));
    // A consumed release is gone at once, for the button and for any. As no other button was
    // released, none turns on.
    consume_release(buttons::right);
    CHECK_FALSE(button_released(buttons::right));
    CHECK_FALSE(button_released(buttons::any));
    CHECK(button_released(buttons::none));
}

TEST_CASE("the pointer in window, GUI and room")
{
    const fresh_input fresh;
    pretend_window({1280, 1024});  // the picture is 1280 x 720, with bars of 152
    set_camera(100, 200, 480, 270);
    // The pointer is in the middle of the window and so of the picture, whatever size the GUI has.
    // In the room that is the camera's corner plus half its view: 100 + 240 and 200 + 135.
    feed_pointer({640, 512});
    start_input_frame();
    CHECK(mouse_gui(1920, 1080) == point{960, 540});
    CHECK(mouse_gui(480, 270) == point{240, 135});
    CHECK(mouse_room() == point{340, 335});
    place_mouse({0, 0});  // in the upper bar
    CHECK(mouse_window() == point{0, 0});
    // The bar lies outside the picture, so the result is below zero and isn't clamped: (0 - 152) *
    // 1080 / 720 = -228.
    CHECK(mouse_gui(1920, 1080).y == doctest::Approx(-228));
}

TEST_CASE("a scripted pad")
{
    const fresh_input fresh;
    feed_pad(3, true, "test pad");
    start_input_frame();
    REQUIRE(pad_events().size() == 1);
    CHECK((pad_events()[0].slot == 3 && pad_events()[0].found));
    CHECK(pad_description(3) == "test pad");

    // 0.1 lies within the dead zone and reads as 0. Beyond it the value passes unchanged: -0.5
    // isn't scaled down by the zone.
    set_pad_deadzone(3, 0.2);
    feed_pad_axis(3, pad_axis::left_x, 0.1);
    feed_pad_axis(3, pad_axis::left_y, -0.5);
    feed_pad_button(3, pad_button::south, true);
    // Like a key, a button that is tapped within one frame is held for that frame.
    feed_pad_button(3, pad_button::south, false);
    start_input_frame();
    // Pad events last for one frame; the arrival was told in the frame before.
    CHECK(pad_events().empty());
    CHECK(pad_value(3, pad_axis::left_x) == 0);
    CHECK(pad_value(3, pad_axis::left_y) == -0.5);
    CHECK(pad_held(3, pad_button::south));
    start_input_frame();
    CHECK_FALSE(pad_held(3, pad_button::south));

    set_pad_motors(3, 0.5, 7);
    // Motor strengths are clamped to 1, so 7 arrives as 1.0.
    CHECK(fed_pad_motors(3) == std::pair{0.5, 1.0});
    feed_pad(3, false);
    start_input_frame();
    CHECK_FALSE(pad_events()[0].found);
    CHECK_FALSE(pad_connected(3));
    // A slot that doesn't exist reads as a pad at rest.
    CHECK(pad_value(99, pad_axis::left_x) == 0);
}

namespace {

// A joystick that exists only inside SDL, so that the real path from device to slot can be tested
// without hardware. SDL keeps a pointer to this object for the rumble callback, so it must neither
// move nor go away while the device is attached. Tests detach it themselves.
struct virtual_pad {
    explicit virtual_pad(SDL_JoystickType type)
    {
        SDL_VirtualJoystickDesc description{};
        description.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
        description.type = Uint16(type);
        description.naxes = SDL_CONTROLLER_AXIS_MAX;
        description.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
        description.name = "virtual pad";
        description.userdata = this;
        // SDL takes a plain function pointer, so the lambda can't capture; it finds its pad
        // through userdata.
        description.Rumble = [](void* pad, Uint16 low, Uint16 high) {
            static_cast<virtual_pad*>(pad)->rumble = {low, high};
            return 0;
        };
        // Two different numbers: detaching takes the index in SDL's list, finding the joystick
        // takes the instance id.
        listed = SDL_JoystickAttachVirtualEx(&description);
        device = SDL_JoystickGetDeviceInstanceID(listed);
    }

    // SDL finds only joysticks that have been opened, so the input layer has to take in the new
    // device first, by way of next_frame.
    SDL_Joystick* joystick() const { return SDL_JoystickFromInstanceID(device); }

    int listed;
    SDL_JoystickID device;
    std::pair<int, int> rumble;
};

// Polling also makes SDL update its joysticks, which turns the values set on a virtual pad into
// events. The input frame starts after that, or they would show up one frame late.
void next_frame()
{
    for (SDL_Event event; SDL_PollEvent(&event);)
        handle_input_event(event);
    start_input_frame();
}

}

TEST_CASE("a pad of the system")
{
    const fresh_input fresh;
    // Takes in whatever is waiting already, so that the next frame has the virtual pad as its one
    // event.
    next_frame();
    virtual_pad pad(SDL_JOYSTICK_TYPE_GAMECONTROLLER);
    next_frame();
    REQUIRE(pad_events().size() == 1);
    const int slot = pad_events()[0].slot;
    CHECK(slot == 0);
    CHECK(pad_description(slot) != "");
    CHECK(pad_guid(slot).size() == 32);

    SDL_JoystickSetVirtualButton(pad.joystick(), SDL_CONTROLLER_BUTTON_DPAD_LEFT, 1);
    SDL_JoystickSetVirtualAxis(pad.joystick(), SDL_CONTROLLER_AXIS_LEFTY, 32767);
    // To SDL a trigger is an axis; here it can also be read as a button.
    SDL_JoystickSetVirtualAxis(pad.joystick(), SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 32767);
    next_frame();
    CHECK(pad_held(slot, pad_button::left));
    CHECK(pad_held(slot, pad_button::right_trigger));
    CHECK_FALSE(pad_held(slot, pad_button::left_trigger));
    CHECK(pad_value(slot, pad_axis::left_y) == 1);

    set_pad_motors(slot, 1, 0.5);
    // Strengths become 16 bits, rounded: 0.5 * 65535 = 32767.5 gives 32768.
    CHECK(pad.rumble == std::pair{65535, 32768});

    SDL_JoystickDetachVirtual(pad.listed);
    next_frame();
    CHECK_FALSE(pad_connected(slot));
}

TEST_CASE("a device without a mapping reads as it is until it gets one")
{
    const fresh_input fresh;
    next_frame();
    virtual_pad pad(SDL_JOYSTICK_TYPE_UNKNOWN);
    next_frame();
    REQUIRE(pad_connected(0));
    CHECK(pad_mapping(0) == "");
    // Without a mapping the raw number counts, and raw button 2 is read as west.
    SDL_JoystickSetVirtualButton(pad.joystick(), 2, 1);
    next_frame();
    CHECK(pad_held(0, pad_button::west));

    SDL_JoystickSetVirtualButton(pad.joystick(), 2, 0);
    CHECK_FALSE(set_pad_mapping(0, "nonsense"));
    // SDL's mapping text starts with the GUID of the device. "a:b3" puts raw button 3 on south,
    // which is pressed below. The refused text before it must leave the pad usable.
    CHECK(set_pad_mapping(0, pad_guid(0) + ",virtual pad,a:b3,b:b1,leftx:a0,lefty:a1,"));
    CHECK(pad_mapping(0).find("a:b3") != std::string::npos);
    next_frame();
    SDL_JoystickSetVirtualButton(pad.joystick(), 3, 1);
    next_frame();
    CHECK(pad_held(0, pad_button::south));
    SDL_JoystickDetachVirtual(pad.listed);
}

TEST_CASE("a frame takes in what the system has to tell")
{
    start_up_devices(sound_output::silent);
    SDL_Event event{};
    event.type = SDL_MOUSEMOTION;
    event.motion.x = 30;
    SDL_PushEvent(&event);
    event = {};
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
    // This one call empties SDL's queue and starts the input frame. The request to quit becomes a
    // room change that waits.
    start_device_frame();
    CHECK(mouse_window() == point{30, 0});
    CHECK(room_change_waits());  // to the end of the game
    shut_down_devices();
    // A new world has no room change waiting, so the check below shows that the empty frame adds
    // none.
    start_up_world();
    start_device_frame();  // harmless without devices: logic tests have none
    CHECK_FALSE(room_change_waits());
}

TEST_CASE("a drag takes hold where the pointer was pressed and ends where it is let go, also within a frame")
{
    start_up_devices(sound_output::silent);
    SDL_Event press{}, movement{}, release{};
    press.type = SDL_MOUSEBUTTONDOWN;
    release.type = SDL_MOUSEBUTTONUP;
    press.button.button = release.button.button = SDL_BUTTON_LEFT;
    press.button.x = 30;
    movement.type = SDL_MOUSEMOTION;
    movement.motion.x = release.button.x = 90;
    // All three wait before the first frame and are dealt out one per frame: press at 30, movement
    // to 90, release. Taken together, the press would seem to be at 90 and the drag would take
    // hold of the wrong thing.
    for (SDL_Event* event : {&press, &movement, &release})
        SDL_PushEvent(event);
    start_device_frame();
    CHECK(button_pressed(buttons::left));
    CHECK(mouse_window() == point{30, 0});
    start_device_frame();
    CHECK(button_held(buttons::left));
    CHECK(mouse_window() == point{90, 0});
    start_device_frame();
    CHECK(button_released(buttons::left));
    shut_down_devices();
}

TEST_CASE("a click that waited while the player began to aim doesn't move the aim")
{
    start_up_devices(sound_output::silent);
    SDL_Event movement{}, release{};
    movement.type = SDL_MOUSEMOTION;
    release.type = SDL_MOUSEBUTTONUP;
    release.button.button = SDL_BUTTON_LEFT;
    movement.motion.x = release.button.x = 90;
    feed_button(buttons::left, true);
    SDL_PushEvent(&movement);
    SDL_PushEvent(&release);
    // The press shows in this frame while the release is put off to the next. By then the mouse is
    // held at {640, 360}, and the 90 that the late release carries must not replace it.
    start_device_frame();
    hold_mouse({640, 360});
    start_device_frame();
    CHECK(button_released(buttons::left));
    CHECK(mouse_window() == point{640, 360});
    shut_down_devices();
}

TEST_CASE("a window that is closed by hand is told from a session that ends")
{
    start_up_devices(sound_output::silent);
    std::vector<close_request> told;
    on_window_close([&](close_request request) { told.push_back(request); });
    SDL_Event by_button{}, end{};
    by_button.type = SDL_WINDOWEVENT;
    by_button.window.event = SDL_WINDOWEVENT_CLOSE;
    end.type = SDL_QUIT;
    SDL_PushEvent(&by_button);
    // Both events in one frame make a single request, by hand. The same SDL_QUIT alone, a frame
    // later, counts as the desktop's.
    SDL_PushEvent(&end);  // SDL sends it for the last window
    start_device_frame();
    SDL_PushEvent(&end);
    start_device_frame();
    // An empty frame, in which a request told twice or too late would show up.
    start_device_frame();
    CHECK(told == std::vector{close_request::by_hand, close_request::by_desktop});
    shut_down_devices();
}

TEST_CASE("a trigger held while the player changes to another window is let go")
{
    start_up_devices(sound_output::silent);
    SDL_Event event{};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_RIGHT;
    SDL_PushEvent(&event);
    start_device_frame();
    CHECK(button_held(buttons::right));
    event = {};
    event.type = SDL_WINDOWEVENT;
    // No button-up is pushed, as the release may go to the other window. Losing the focus alone
    // has to let the button go.
    event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    SDL_PushEvent(&event);
    start_device_frame();
    CHECK(button_released(buttons::right));
    CHECK_FALSE(button_held(buttons::right));
    shut_down_devices();
}

TEST_CASE("rumble curves fade when they are read from 1 to 0")
{
    for (const char* name : {"hurt", "shoot", "connected"}) {
        CHECK(curve_value(name, 1) > 0.4);
        CHECK(curve_value(name, 0) == 0);
        // Places beyond 1 are clamped, so 7 reads like 1; an unknown name gives 0.
        CHECK(curve_value(name, 7) == curve_value(name, 1));
    }
    CHECK(curve_value("unknown", 0.5) == 0);
}
