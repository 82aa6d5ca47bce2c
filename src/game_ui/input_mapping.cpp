#include "game_ui/input_mapping.h"

#include "core/lifetime.h"
#include "engine/input/input.h"
#include "engine/system/window.h"
#include "engine/world/frame.h"
#include "items/loot.h"
#include "player/input/gamepad.h"
#include "player/input/key_bindings.h"
#include "ui/building.h"
#include "ui/layers.h"

#include <algorithm>
#include <array>
#include <bitset>
#include <cmath>
#include <iterator>
#include <optional>
#include <utility>
#include <vector>

namespace {

// The gamepad's inputs that have been held since the player changed from another device to it. Screens don't count them as
// pressed: the press that changed the device may also have opened a screen, and must not close it again.
run_state<std::bitset<gamepad_input_count>> took_over_with;

bool pad_holds(gamepad_input input) { return gamepad_get(input).value; }
bool pad_presses(gamepad_input input) { return pad_holds(input) && !took_over_with->test(std::size_t(input)); }
template <int Key> bool key_down() { return key_held(Key); }
template <int Button> bool mouse_down() { return button_held(Button) && !ui_mouse_waits(); }
template <input_action Action> bool action_begins() { return kb_pressed(Action); }
template <gamepad_input Input> bool pad_down() { return pad_presses(Input); }

// The gamepad's split button counts as "action" too, which drops the carried stack. The grid then sees that the split button is
// held, and splits the stack.
bool pad_splits_stack()
{
    if (!gamepad_get(input_action::inventory_split).pressed)
        return false;
    const uiClassRoot* inventory = uiLayerGetRoot(key("inventory layer"));
    uiClassCommon* carried = inventory ? inventory->dragged.get() : nullptr;
    return carried && loot(carried->Get(key("loot"))).quantity() > 1;
}

// While a screen is open, "back" waits until the button is released, so that the game below doesn't see the same press.
bool pad_goes_back()
{
    const ActionData& cancel = gamepad_get(input_action::cancel);
    return (uiDefaultOnion().HasInputReceiver() ? cancel.released : cancel.pressed)
        || binding_pressed(kb_now(input_action::cancel));
}

// One of the buttons that screens know by name, and the functions that say whether a device holds it.
struct screen_button {
    const char* name;
    // `target` goes to the element that is pointed at, `cast` to the one that listens to this button. `shared` is a cast whose
    // keys also steer: they move the focus, and a stack that the player carries.
    enum { target, cast, shared } kind;
    bool (*by_keyboard)() = nullptr;
    bool (*by_pad)() = nullptr;
};
using enum gamepad_input;
// clang-format off
constexpr screen_button screen_buttons[] = {
    {"action", screen_button::target, mouse_down<buttons::left>, [] { return pad_presses(face_south) || pad_splits_stack(); }},
    {"alt", screen_button::target, mouse_down<buttons::right>, pad_down<right_shoulder>},
    {"gamepad tooltip", screen_button::target, nullptr, pad_down<face_north>},
    {"quick move", screen_button::target, nullptr, pad_down<face_west>},
    {"pause", screen_button::cast, key_down<keys::escape>, pad_down<start>},
    {"back", screen_button::cast, action_begins<input_action::cancel>, pad_goes_back},
    {"use device", screen_button::cast, action_begins<input_action::device>},
    {"inventory", screen_button::cast, action_begins<input_action::inventory>, pad_down<gamepad_input::select>},
    {"map shortcut", screen_button::cast, action_begins<input_action::map>},
    {"credits scroll up", screen_button::shared, [] { return wheel_up() || key_held(keys::up); },
        [] { return pad_holds(dpad_up) || pad_holds(left_up); }},
    {"credits scroll down", screen_button::shared, [] { return wheel_down() || key_held(keys::down); },
        [] { return pad_holds(dpad_down) || pad_holds(left_down); }},
    {"teleport hotkey 0", screen_button::cast, key_down<'0'>}, {"teleport hotkey 1", screen_button::cast, key_down<'1'>},
    {"teleport hotkey 2", screen_button::cast, key_down<'2'>}, {"teleport hotkey 3", screen_button::cast, key_down<'3'>},
    {"teleport hotkey 4", screen_button::cast, key_down<'4'>}, {"teleport hotkey 5", screen_button::cast, key_down<'5'>},
    {"teleport hotkey 6", screen_button::cast, key_down<'6'>}, {"teleport hotkey 7", screen_button::cast, key_down<'7'>},
    {"teleport hotkey 8", screen_button::cast, key_down<'8'>}, {"teleport hotkey 9", screen_button::cast, key_down<'9'>},
};
// clang-format on

void note_what_pad_took_over_with(bool takes_over)
{
    for (int i = 0; i < gamepad_input_count; ++i)
        (*took_over_with)[i] = pad_holds(gamepad_input{i}) && (takes_over || took_over_with->test(i));
}

bool is_heard(const uiClassOnion& screens, key button)
{
    return std::ranges::any_of(screens.layers(), [&](const ui_layer& layer) {
        return screens.reaches(*layer->root) && layer->root->FindCaptureCast(button, screens.directional());
    });
}

void feed_buttons(uiClassOnion& screens, bool (*screen_button::*device)())
{
    for (const screen_button& b : screen_buttons) {
        if (!(b.*device))
            continue;
        // A cast that no element listens to ends a drag. The keys of a shared button also steer the dragged stack, so they only
        // count while an element listens to them.
        const bool down = (b.*device)() && (b.kind != screen_button::shared || is_heard(screens, key(b.name)));
        if (b.kind == screen_button::target)
            screens.InputButtonTarget(key(b.name), down);
        else
            screens.InputButtonCast(key(b.name), down);
    }
}

// True when a mouse button counts as released only because the window has lost the focus. That must neither click nor drop.
bool release_was_forced() { return button_released(buttons::any) && !window_focused(); }

// The pages of the menu and the questions that are open.
std::vector<ui_element> pages_and_questions(const uiClassOnion& screens)
{
    std::vector<ui_element> found;
    for (const char* page : {"main frame", "sidebar frame"})
        found.emplace_back(uiFindRelaxed(screens.GetStruct(key("root")), page));
    for (const ui_layer& layer : screens.layers())
        std::ranges::copy_if(layer->root->children(), std::back_inserter(found),
            [](const ui_element& part) { return part->file_origin().text() == "ZU_vuvudad/ui/part_question.ui"; });
    return found;
}

struct mouse_clicks {
    std::uint64_t press_began = 0;  // in which frame; while no button is held, the next frame
    point press_place = {};         // where the pointer was then; while no button is held, where it is
    std::uint64_t wait_until = 0;
    point wait_place = {};
    std::optional<std::vector<ui_element>> shown_before;  // what was open as a press ended, until the next frame
};
run_state<mouse_clicks> clicks;

// The second click of a double click must not hit what the first has brought under the mouse.
void watch_clicks(const uiClassOnion& screens)
{
    if (clicks->shown_before && *clicks->shown_before != pages_and_questions(screens))
        ui_let_mouse_wait();
    clicks->shown_before.reset();
    if (clicks->press_began == frame_number())
        clicks->press_place = mouse_gui(1920, 1080);
    if (button_held(buttons::left) || button_held(buttons::right))
        return;
    if (clicks->press_began < frame_number())  // until now a button was held, so screens see a click in this frame
        clicks->shown_before = pages_and_questions(screens);
    clicks->press_began = frame_number() + 1;
}

// A held direction counts as pushed again in its 20th frame, and in every 5th frame after that.
bool pushes_again(int frames_held) { return frames_held > 15 && frames_held % 5 == 0; }

point stick(gamepad_input right, gamepad_input left, gamepad_input down, gamepad_input up)
{
    const auto pushed = [](gamepad_input input) { return gamepad_get(input).decimal; };
    return {pushed(right) - pushed(left), pushed(down) - pushed(up)};
}

// The d-pad comes before the sticks; of these, the one that is pushed farther counts. The right stick leaves the group of
// elements (`hoverGroup`) that has the focus.
void feed_direction(uiClassOnion& screens)
{
    const point cross{double(pad_holds(dpad_right)) - pad_holds(dpad_left), double(pad_holds(dpad_down)) - pad_holds(dpad_up)};
    const bool uses_cross = pad_holds(dpad_right) || pad_holds(dpad_left) || pad_holds(dpad_down) || pad_holds(dpad_up);
    const point first = stick(left_right, left_left, left_down, left_up);
    const point second = stick(right_right, right_left, right_down, right_up);
    const bool skips_group = !uses_cross && std::hypot(second.x, second.y) > std::hypot(first.x, first.y);
    const point way = uses_cross ? cross : skips_group ? second : first;

    constexpr std::array held_ways{left_right, left_left, left_down, left_up};
    const bool again = std::ranges::any_of(held_ways, [](gamepad_input way) { return pushes_again(gamepad_get(way).duration); });
    screens.InputDirection(way.x, way.y, again, gamepad_deadzone_inner(), skips_group);
}

constexpr int arrow_keys[] = {keys::left, keys::right, keys::up, keys::down};

// The menu, the PDA and the workbench can be used with the arrow keys alone. The first press of an arrow only shows which
// element has the focus. From then on the arrows move from element to element, until the mouse is moved or clicked.
bool arrows_lead(const uiClassOnion& screens)
{
    static const key layers[] = {key("root"), key("pda layer"), key("crafting layer")};
    const bool takes_arrows = std::ranges::any_of(layers, [&](key layer) { return screens.LayerExists(layer); });
    if (!takes_arrows || button_pressed(buttons::any) || mouse_movement() != point{})
        return false;
    if (screens.directional())
        return true;
    const auto pressed = std::ranges::find_if(arrow_keys, key_pressed);
    if (pressed == std::end(arrow_keys))
        return false;
    forget_key(*pressed);
    return true;
}

run_state<int> arrow_frames;  // how long an arrow key has been held

run_state<bool> swallowing;

// True up to and including the frame in which the last key or button goes up.
bool is_swallowed()
{
    const bool anything_held = key_held(keys::any) || button_held(buttons::any) || pad_holds(gamepad_input::any);
    return std::exchange(*swallowing, *swallowing && anything_held);
}

void feed_arrows(uiClassOnion& screens)
{
    int& held = *arrow_frames;
    held = std::ranges::any_of(arrow_keys, key_held) ? held + 1 : 0;
    screens.InputDirection(double(key_held(keys::right)) - key_held(keys::left),
        double(key_held(keys::down)) - key_held(keys::up), pushes_again(held));
    feed_buttons(screens, &screen_button::by_keyboard);
    screens.InputButtonTarget(key("action"), key_held(keys::enter));
}

}

void ui_swallow_held_input() { *swallowing = true; }

void ui_let_mouse_wait()
{
    clicks->wait_until = frame_number() + 15;
    clicks->wait_place = clicks->press_place;
}

bool ui_mouse_waits()
{
    constexpr double same_place = 40;  // of 1920 x 1080
    return clicks->press_began < clicks->wait_until && distance(clicks->press_place, clicks->wait_place) < same_place;
}

void ui_handle_input()
{
    uiClassOnion& screens = uiDefaultOnion();
    watch_clicks(screens);
    if (is_swallowed())
        return;
    const bool by_pad = !last_input_keyboard(), by_arrows = !by_pad && arrows_lead(screens);
    const bool same_device = screens.directional() == (by_pad || by_arrows);
    note_what_pad_took_over_with(by_pad && !same_device && !is_steamdeck());
    screens.InputSetMode(by_pad || by_arrows);
    // A press that changes the device in use does nothing else.
    if (!same_device && !is_steamdeck())
        return;
    if (by_arrows) {
        feed_arrows(screens);
    } else if (!by_pad || key_pressed(keys::any)) {
        const point at = mouse_gui(1920, 1080);
        screens.InputPointer(at.x, at.y);
        if (release_was_forced())
            screens.InputLetGo();
        feed_buttons(screens, &screen_button::by_keyboard);
    } else {
        feed_direction(screens);
        feed_buttons(screens, &screen_button::by_pad);
    }
}

bool keyboard_check_pressed_ui(std::string_view letter)
{
    return !letter.empty() && key_pressed(static_cast<unsigned char>(letter.front()));
}

bool UiGamepadBackPressed() { return gamepad_get(input_action::cancel).pressed || gamepad_get(gamepad_input::select).pressed; }

bool UiGamepadBackReleased()
{
    return gamepad_get(input_action::cancel).released || gamepad_get(gamepad_input::select).released
        || key_released(keys::escape);
}

bool UiMouseOverContext()
{
    uiClassRoot* root = uiCurrentRoot();
    const uiClassCommon* menu = uiFindRelaxed(root, "context menu");
    return menu && std::ranges::any_of(menu->children(), [](const ui_element& entry) { return entry->GetHover(); });
}
