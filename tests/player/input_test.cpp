/*
 * Checks the way from raw keys, buttons and sticks to the game's actions, and what hangs on it:
 * the device in use, choosing and saving keys, key names and rumble. The hands fixture feeds one
 * input and steps a frame, after which the kb_ and gamepad_ functions are asked about that frame.
 * Since a press is seen in just one frame, the number of steps between input and check is part of
 * each test.
 */
#include "player/hands.h"

#include <doctest/doctest.h>

#include <vector>

namespace {

using action = input_action;

// Collects in the order of the action numbers, so an expected list must be written in that order
// too. Comparing the whole list also shows that no other action answered.
std::vector<action> actions_on(bool (*is_on)(action))
{
    std::vector<action> found;
    for (int i = 0; i < input_action_count; ++i)
        if (is_on(action{i}))
            found.push_back(action{i});
    return found;
}

// A Steam client with an overlay that the test opens and closes; the rest is left to steam_client.
struct steam_with_pads : steam_client {
    bool initialised() override { return true; }
    bool overlay_active() override { return overlay; }
    bool overlay = false;
};

}

TEST_CASE_FIXTURE(hands, "Every action that has a key answers to it, in the frame of the press")
{
    int bound = 0;
    for (int i = 0; i < input_action_count; ++i) {
        const int code = kb_now(action{i});
        // An action without a key has code 0 and is passed over.
        if (!code)
            continue;
        ++bound;
        CAPTURE(kb_name(action{i}));
        hold(code);
        CHECK(kb_pressed(action{i}));
        // The press is over after one more frame, while the hold goes on until the key is let go.
        step();
        CHECK(kb_hold(action{i}));
        CHECK_FALSE(kb_pressed(action{i}));
        let_go(code);
        CHECK_FALSE(kb_hold(action{i}));
    }
    // Keeps the loop from passing because most actions had no key and were skipped.
    CHECK(bound >= 31);
}

TEST_CASE_FIXTURE(hands, "Every part of a gamepad does its actions")
{
    // Start has an empty list: it triggers none of the actions, though gamepad_input::any still
    // has to report it.
    struct {
        pad_button button;
        std::vector<action> actions;
    } const buttons[] = {
        {pad_button::south, {action::interact}},
        {pad_button::east, {action::headset, action::cancel}},
        {pad_button::west, {action::reload, action::fix_jam, action::inventory_quick_move, action::inventory_split}},
        {pad_button::north, {action::inventory_rotate_item, action::inventory_tooltip}},
        {pad_button::left_shoulder, {action::radial_menu_left}},
        {pad_button::right_shoulder, {action::radial_menu_right}},
        {pad_button::left_trigger, {action::scope_aiming}},
        {pad_button::right_trigger, {action::shoot}},
        {pad_button::up, {action::navigation_up}},
        {pad_button::down, {action::navigation_down}},
        {pad_button::left, {action::device, action::navigation_left}},
        {pad_button::right, {action::map, action::navigation_right}},
        {pad_button::select, {action::inventory}},
        {pad_button::start, {}},
        {pad_button::left_stick, {action::run}},
        {pad_button::right_stick, {action::switch_shoot_mode}},
    };
    plug_in();
    for (const auto& [button, actions] : buttons) {
        CAPTURE(int(button));
        hold(button);
        CHECK(actions_on(kb_pressed) == actions);
        CHECK(gamepad_get(gamepad_input::any).pressed);
        step();
        CHECK(actions_on(kb_hold) == actions);
        CHECK(actions_on(kb_pressed).empty());
        let_go(button);
        CHECK(actions_on(kb_hold).empty());
    }
    // Minus one on the vertical axis is up, which gives an angle of 90 and full strength.
    push(pad_axis::left_y, -1);
    CHECK(actions_on(kb_pressed) == std::vector{action::up});
    CHECK(gamepad_get(gamepad_input::left_angle).decimal == doctest::Approx(90));
    CHECK(gamepad_get(action::up).decimal == 1);
    hold(pad_button::south);  // a stick that stays pushed hides no button
    CHECK(gamepad_get(gamepad_input::any).pressed);
    let_go(pad_button::south);
    // The release of the button is reported although the stick is still pushed.
    CHECK(gamepad_get(gamepad_input::any).released);
    // Eased from -1 to -0.6, the stick no longer counts as a held button, yet its analogue
    // strength can still be read.
    push(pad_axis::left_y, -0.6);
    CHECK_FALSE(kb_hold(action::up));
    CHECK(gamepad_get(action::up).decimal > 0.3);
}

TEST_CASE_FIXTURE(hands, "A gamepad lost in mid-press lets go of everything")
{
    plug_in();
    // Fed without a step, so that stick and trigger arrive in the same frame.
    feed_pad_axis(0, pad_axis::left_x, 1);
    hold(pad_button::right_trigger);
    REQUIRE(kb_hold(action::shoot));
    // The pad goes without the trigger being let go first, so the release checked below must come
    // from the service itself.
    feed_pad(0, false);
    step();
    CHECK(actions_on(kb_hold).empty());
    CHECK(gamepad_get(action::shoot).released);
    CHECK(told == std::vector<std::string>{"Gamepad connected", "Gamepad disconnected"});
    CHECK(number_of_gamepads_connected() == 0);
    // Another slot takes over after the loss. Pressing twice shows that the first press ended
    // properly and the second counts anew.
    plug_in(3);
    press(pad_button::west, 3);
    hold(pad_button::west, 3);
    CHECK(kb_pressed(action::reload));
}

TEST_CASE_FIXTURE(hands, "The device in the player's hands counts")
{
    plug_in();
    SUBCASE("a worn stick at rest takes nothing over")
    {
        // Up to 0.21 on one axis with half of it the other way on the second must leave the
        // keyboard in charge; 0.6, in the next subcase, takes over.
        for (double noise : {0.0, 0.2, -0.17, 0.05, 0.21}) {
            push(pad_axis::right_x, noise);
            push(pad_axis::right_y, -noise / 2);
            CHECK(last_input_keyboard());
        }
    }
    SUBCASE("buttons and sticks, keys and the mouse do")
    {
        press(pad_button::south);
        CHECK_FALSE(last_input_keyboard());
        press('W');
        CHECK(last_input_keyboard());
        push(pad_axis::right_x, 0.6);
        CHECK_FALSE(last_input_keyboard());
        // The pointer's arrival at 3 is too little to count as the mouse being used. The 100 from
        // there to 103 is enough.
        feed_pointer({3, 0});
        step();
        CHECK_FALSE(last_input_keyboard());
        feed_pointer({103, 0});
        step();
        CHECK(last_input_keyboard());
    }
    SUBCASE("a pointer that the game moves is nobody's hand")
    {
        press(pad_button::south);
        // Moves the pointer as well, but through the game's own call, so the pad must stay the
        // device in use.
        place_mouse({300, 200});
        step(2);
        CHECK_FALSE(last_input_keyboard());
    }
}

TEST_CASE_FIXTURE(hands, "Holds are told from taps when the button is let go")
{
    plug_in();
    // A reference, so it shows the state of the current frame at each check below.
    const ActionData& north = gamepad_get(gamepad_input::face_north);
    // One frame short of the limit is a tap, exactly the limit is a hold.
    for (int frames : {gamepad_hold_frames() - 1, gamepad_hold_frames()}) {
        hold(pad_button::north);
        // hold has already taken one of the frames, so the button is down for exactly the given
        // number.
        step(frames - 1);
        let_go(pad_button::north);
        CHECK(gamepad_hold_released(north) == (frames == gamepad_hold_frames()));
        CHECK(gamepad_hold_released_lessthan(north) == (frames < gamepad_hold_frames()));
        // The duration can still be read in the frame of the release and is back at 0 in the next.
        step();
        CHECK(north.duration == 0);
    }
}

TEST_CASE_FIXTURE(hands, "An open radial menu has the left stick and the directional pad for itself")
{
    plug_in();
    create(kind_by_name("radial_menu"), {});
    // Without the menu, stick and pad together would also give movement and the device action.
    // With it navigation_left alone is left, while the stick's raw value stays readable for the
    // menu.
    feed_pad_axis(0, pad_axis::left_x, 1);
    hold(pad_button::left);
    CHECK(actions_on(kb_hold) == std::vector{action::navigation_left});
    CHECK(gamepad_get(gamepad_input::left_right).value);
}

TEST_CASE("Several gamepads")
{
    const auto steam = std::make_shared<steam_with_pads>();
    SUBCASE("Steam's all feed the same actions, older kinds only when the player says so")
    {
        hands player({steam, nullptr});
        player.plug_in(0);
        player.plug_in(1);
        player.plug_in(4);
        // Fed without a step, so that both pads have a button down in the same frame.
        feed_pad_button(0, pad_button::west, true);
        player.hold(pad_button::east, 1);
        CHECK((kb_hold(action::reload) && kb_hold(action::cancel)));
        // The pad in slot 4 is one of the older kinds. Its button stays down, so the setting alone
        // makes the action appear one step later.
        player.hold(pad_button::south, 4);
        CHECK_FALSE(kb_hold(action::interact));
        settings_set("enable_dinput_devices", true);
        player.step();
        CHECK(kb_hold(action::interact));
        CHECK(number_of_gamepads_connected() == 3);
    }
    SUBCASE("elsewhere the first is the player's, and the pictures are those of its maker")
    {
        hands player;
        player.plug_in(2, "Nintendo Switch Pro Controller");
        CHECK(gamepad_manufacturer() == 2);
        // First means the lowest slot, not the earliest plugged in: the pad in slot 0 takes over
        // from the one in slot 2.
        player.plug_in(0, "DualSense Wireless Controller");
        CHECK(gamepad_manufacturer() == 1);
        player.hold(pad_button::south, 2);
        CHECK_FALSE(kb_hold(action::interact));
        CHECK(pad_mapping(0).find("DualSense,a:b1,b:b2") != std::string::npos);
        settings_set("enable_gamepad_devices", false);
        player.hold(pad_button::south, 0);
        CHECK_FALSE(kb_hold(action::interact));
        // Switching the pads off silences them, but they still count as connected.
        CHECK(number_of_gamepads_connected() == 2);
    }
    SUBCASE("the store's overlay keeps the game quiet, also when it closes over a held key")
    {
        hands player({steam, nullptr});
        player.hold('R');
        steam->overlay = true;
        player.step();
        CHECK_FALSE(kb_hold(action::reload));
        // Release and new press both fall under the overlay. When it closes the key is down, but
        // that press belonged to the overlay and must not reach the game.
        player.let_go('R');
        player.hold('R');
        steam->overlay = false;
        player.step();
        CHECK_FALSE(kb_pressed(action::reload));
    }
}

TEST_CASE_FIXTURE(hands, "Choosing keys")
{
    // The rows run in order on the same bindings, so later ones build on earlier ones: side_1
    // already belongs to run when the third row tries it. The last column is the key afterwards,
    // which changes just where the answer is "Key set". Pressing the key an action already has
    // counts as used too.
    struct {
        action target;
        int pressed;
        const char* answer;
        int now;
    } const cases[] = {
        {action::reload, keys::left_shift, "Key already used", 'R'},  // either one runs
        {action::run, buttons::side_1, "Key set", buttons::side_1},
        {action::up, buttons::side_1, "This key doesn't accept a mouse button", 'W'},
        {action::left, buttons::left, "This key doesn't accept a mouse button", 'A'},
        {action::interact, buttons::left, "Invalid key", 'F'},
        {action::interact, keys::escape, "Invalid key", 'F'},
        {action::interact, keys::backspace, "Key already used", 'F'},
        {action::reload, 'R', "Key already used", 'R'},
        {action::inventory_rotate_item, 'R', "Key already used", 'R'},
        {action::inventory_quick_move, keys::left_control, "Key set", keys::left_control},
        {action::reload, 'P', "Key set", 'P'},
    };
    for (const auto& [target, pressed, answer, now] : cases) {
        CAPTURE(kb_name(target));
        CAPTURE(pressed);
        keybind_start(target);
        // Choosing goes on for as long as nothing is pressed.
        step(3);
        CHECK(keybind_active());
        hold(pressed);
        keybind_update();
        CHECK_FALSE(keybind_active());
        CHECK(told.back() == answer);
        CHECK(kb_now(target) == now);
        // Let go, so that the next row does not start with this key still down.
        let_go(pressed);
    }
    CHECK(db_read_ext("local settings", "Keybinding", "Reload").whole() == 'P');
    // After a restart the key can come just from what was saved.
    restart();
    load_key_bindings();
    hold('P');
    CHECK(kb_pressed(action::reload));
    keybind_reset_to_defaults();
    CHECK(get_kb_string(action::reload) == "[R]");
    // A second restart shows that the defaults were saved as well, and not merely put back in
    // memory.
    restart();
    load_key_bindings();
    CHECK(kb_now(action::reload) == 'R');
}

TEST_CASE_FIXTURE(hands, "Who has only a gamepad can stop choosing a key")
{
    plug_in();
    keybind_start(action::reload);
    hold(pad_button::east);
    keybind_update();
    CHECK_FALSE(keybind_active());
    CHECK(kb_now(action::reload) == 'R');
}

TEST_CASE_FIXTURE(hands, "Chosen keys outlive a change of the language")
{
    // The saved name decides: "Quick slot 3" belongs to qs1, whatever the number in the
    // enumerator.
    store("local settings", "Keybinding", "Quick slot 3", int('Z'));
    // No key has such a code, so loading leaves reload on its default.
    store("local settings", "Keybinding", "Reload", 1e9);
    load_key_bindings();
    CHECK(kb_now(action::qs1) == 'Z');
    CHECK(kb_now(action::reload) == 'R');
}

TEST_CASE_FIXTURE(hands, "Names of keys")
{
    // Zero, 300 and the gap at 180 all give "Error", and so does the left mouse button, although a
    // side button has a name.
    struct {
        int code;
        const char* name;
    } const cases[] = {{'W', "W"}, {'1', "1"}, {keys::shift, "Shift"}, {keys::left_control, "L Ctrl"},
        {buttons::side_1, "Mouse4"}, {buttons::left, "Error"}, {0, "Error"}, {300, "Error"}, {63, "Minus"}, {95, "Sleep"},
        {111, "NumpadDivide"}, {138, "F27"}, {183, "Volume Up"}, {194, "NumpadComma"}, {225, "Alt Right"}, {180, "Error"}};
    for (const auto& [code, name] : cases)
        CHECK(key_map(code) == name);
    int named = 0;
    // Runs beyond the named codes on purpose. The total changes as soon as a name is added or
    // lost, also one that the table above does not list.
    for (int code = 0; code < 400; ++code)
        named += key_map(code) != "Error";
    CHECK(named == 159);
    CHECK(gamepad_action_string_to_kb_enum("inventory_split") == action::inventory_split);
    CHECK(gamepad_action_string_to_kb_enum("dance") == action::none);
    CHECK(shown_texts().size() == 1);
}

TEST_CASE_FIXTURE(hands, "Rumble")
{
    plug_in();
    // Asks for the first motor of the pad in slot 0 anew at each call.
    const auto motor = [] { return fed_pad_motors(0).first; };
    rumble(rumble_style::shoot);
    step();
    CHECK(motor() == 0);  // the player types
    // Makes the pad the device in use; plugging it in was not enough for that.
    press(pad_button::right_trigger);
    rumble(rumble_style::shoot);
    step();
    const double kick = motor();
    CHECK(kick > 0.3);
    // The kick was measured in the first frame. It is weaker but there in the third, and gone by
    // the sixth.
    step(2);
    CHECK((motor() > 0 && motor() < kick));
    step(3);
    CHECK(motor() == 0);

    // The pad is still in use here, so the silence comes from the setting.
    settings_set("enable_gamepad_rumble", false);
    rumble(rumble_style::hurt);
    step();
    CHECK(motor() == 0);
    settings_set("enable_gamepad_rumble", true);

    rumble(rumble_style::hurt);
    step();
    CHECK(motor() > 0);
    // A key stops a rumble that is already running, in the same frame, and it does not come back
    // in the next.
    hold('W');  // hands on the keyboard feel nothing
    CHECK(motor() == 0);
    step();
    CHECK(motor() == 0);
}
