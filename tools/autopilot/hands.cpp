// The autopilot's hands: each thing that it does, by keys and mouse as they are bound, or by gamepad.

#include "autopilot.h"

#include "engine/input/input_feed.h"
#include "foundation/save_database.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/inventory/screen.h"
#include "player/input/gamepad.h"
#include "player/input/key_bindings.h"
#include "player/player.h"

#include <algorithm>

namespace {

void tilt_left_stick(point way)
{
    feed_pad_axis(0, pad_axis::left_x, way.x);
    feed_pad_axis(0, pad_axis::left_y, way.y);
}

void tilt_right_stick(point way)
{
    feed_pad_axis(0, pad_axis::right_x, way.x);
    feed_pad_axis(0, pad_axis::right_y, way.y);
}

point heading_to(point room) { return step_towards(direction(local_player()->position(), room), 1); }

}

// The new keys are written to the settings first and loaded afterwards; loaded the other way
// round, the old ones would stay in force.
void autopilot::rebind_keys()
{
    using enum input_action;
    constexpr std::pair<input_action, int> other_keys[] = {{up, keys::up}, {down, keys::down}, {left, keys::left},
        {right, keys::right}, {inventory, 'I'}, {input_action::interact, 'E'}, {reload, 'Q'}, {device, 'P'}, {bolt, 'X'},
        {fix_jam, 'U'}};
    for (const auto& [action, code] : other_keys)
        db_write_ext("local settings", "Keybinding", kb_name(action), code);
    load_key_bindings();
}

void autopilot::tap(input_action action)
{
    if (by_pad)
        press(pad_button(lookup_action_to_input(action)));  // buttons have the same numbers in both
    else
        hold(kb_now(action), 2);
}

// Turns a direction into one of eight. A way of length 1 at 45 degrees has two parts of 0.71, both
// over the slack, and goes diagonally; at 30 degrees the parts are 0.87 and 0.5, and only the
// first counts. An empty way lets go of everything.
void autopilot::steer(point way, bool run)
{
    constexpr double slack = 0.65, breath_to_spare = 40;
    const auto sign = [](double part) { return double((part > slack) - (part < -slack)); };
    const point push{sign(way.x), sign(way.y)};
    if (by_pad) {
        tilt_left_stick(push);
        // Centres the aiming stick too, so within a frame aim has to come after steer, as in
        // fire_at and circle_and_fire.
        tilt_right_stick({});
        return;
    }
    feed_key(kb_now(input_action::right), push.x > 0);
    feed_key(kb_now(input_action::left), push.x < 0);
    feed_key(kb_now(input_action::down), push.y > 0);
    feed_key(kb_now(input_action::up), push.y < 0);
    // Running is left to the keyboard: by gamepad the function has returned already, and run
    // changes nothing.
    feed_key(keys::left_shift, run && local_player()->stamina > breath_to_spare);
}

// While one plays, the mouse only counts by how far it has left the middle of the window.
void autopilot::aim(point room)
{
    constexpr double fastest_turn = 24;
    if (by_pad)
        return tilt_right_stick(heading_to(room));
    const point way = room - aim_cursor_position();
    // Moves the cursor by at most 24 a frame: a target 48 away is approached by 24, one 10 away is
    // reached at once. The inner max keeps a distance of zero from being divided by.
    const point move = way * std::min(1.0, fastest_turn / std::max(1.0, std::hypot(way.x, way.y)));
    const point middle{std::floor(window_size().x / 2), std::floor(window_size().y / 2)};
    feed_pointer(middle + move * (1 / the_cursor()->mouse_sensitivity));
}

// A stick gives only the direction.
bool autopilot::is_aimed_at(point room) const
{
    constexpr double on_target = 6, in_line = 0.1;
    // Compares two headings of length 1 as seen from the player, so 0.1 is an angle of about 6
    // degrees at whatever distance.
    if (by_pad)
        return distance(heading_to(aim_cursor_position()), heading_to(room)) < in_line;
    return distance(aim_cursor_position(), room) < on_target;
}

// Sets the trigger and does not release it by itself; whoever calls with true has to call again
// with false.
void autopilot::pull_trigger(bool down)
{
    if (by_pad)
        feed_pad_button(0, pad_button::right_trigger, down);
    else
        feed_button(buttons::left, down);
}

void autopilot::scroll_offers(bool up)
{
    if (by_pad)
        press(up ? pad_button::up : pad_button::down);
    else
        feed_wheel(up ? 1 : -1);
}

// The bolt lies at the top of the left radial menu.
void autopilot::throw_bolt()
{
    if (!by_pad)
        return tap(input_action::bolt);
    feed_pad_button(0, pad_button::left_shoulder, true);
    step(4);
    feed_pad_button(0, pad_button::up, true);
    step(4);
    // The shoulder button is let go while up is still held, so that the menu closes with the bolt
    // chosen. Up follows two frames later.
    feed_pad_button(0, pad_button::left_shoulder, false);
    step(2);
    feed_pad_button(0, pad_button::up, false);
}

void autopilot::go_back()
{
    if (by_pad)
        press(pad_button::east);
    else
        close();
}

void autopilot::must_choose(const std::string& name)
{
    if (!(by_pad ? choose_by_pad(name) : choose(name)))
        trace_error("The screen has no \"", name, "\", or no way to it from \"", hovered(), "\"");
}

// Pushes the direction pad until the highlight lies on the stack. Gives false after 60 pushes, or
// as soon as the stack has no element on the screen.
bool autopilot::light_by_pad(const loot& stack)
{
    using enum pad_button;
    constexpr int most_pushes = 60;
    for (int pushes = 0; pushes < most_pushes && element_of(stack); ++pushes) {
        const uiClassCommon* const lit = ui_inventory_root()->hover.get();
        if (lit == element_of(stack))
            return true;
        // With nothing lit yet the first push goes down. For a way of 30 across and 10 down, four
        // pushes go right and the fifth goes down.
        const point way = lit ? place_of(stack) - lit->pad_centre() : point{0, 1};
        // Where the nearer way leads nowhere, the other one does.
        const bool upright = (std::abs(way.y) > std::abs(way.x)) != (pushes % 5 == 4);
        press(upright ? (way.y > 0 ? down : up) : way.x > 0 ? right : left);
    }
    return false;
}

void autopilot::send_across(const loot& stack)
{
    if (!by_pad)
        quick_move(stack);
    else if (light_by_pad(stack))
        tap(input_action::inventory_quick_move);
}

// Gives whether "Use" could be chosen, which see_to_wounds counts as a treatment. By gamepad the
// stack has to be lit before the shoulder button is pressed.
bool autopilot::use(const loot& stack)
{
    if (!by_pad)
        return act(stack, "Use");
    if (!light_by_pad(stack))
        return false;
    press(pad_button::right_shoulder);
    return choose_by_pad("Use");
}
