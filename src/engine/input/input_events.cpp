#include "engine/input/input_events.h"

#include "core/find.h"
#include "engine/input/input_feed.h"
#include "engine/input/pads.h"
#include "engine/system/window.h"

#include <SDL2/SDL_events.h>
#include <SDL2/SDL_keyboard.h>
#include <SDL2/SDL_mouse.h>
#include <SDL2/SDL_video.h>

#include <array>
#include <string_view>

namespace {

struct named_key {
    int sdl, key;
};

// Signs are found by the character that the keyboard's layout gives.
// clang-format off
constexpr named_key signs[] = {
    {SDLK_SEMICOLON, keys::semicolon}, {SDLK_EQUALS, keys::equals}, {SDLK_COMMA, keys::comma}, {SDLK_MINUS, keys::minus},
    {SDLK_PERIOD, keys::period}, {SDLK_SLASH, keys::slash}, {SDLK_BACKQUOTE, keys::backquote},
    {SDLK_LEFTBRACKET, keys::left_bracket}, {SDLK_BACKSLASH, keys::backslash}, {SDLK_RIGHTBRACKET, keys::right_bracket},
    {SDLK_QUOTE, keys::quote},
};
// clang-format on

// Keys that are neither letters nor signs are found by their place, which is the same in every layout. Signs are listed here
// again for layouts that have none at that place.
// clang-format off
constexpr named_key places[] = {
    {SDL_SCANCODE_BACKSPACE, keys::backspace}, {SDL_SCANCODE_TAB, keys::tab}, {SDL_SCANCODE_RETURN, keys::enter},
    {SDL_SCANCODE_KP_ENTER, keys::enter}, {SDL_SCANCODE_PAUSE, keys::pause}, {SDL_SCANCODE_CAPSLOCK, keys::caps_lock},
    {SDL_SCANCODE_ESCAPE, keys::escape}, {SDL_SCANCODE_SPACE, keys::space}, {SDL_SCANCODE_PAGEUP, keys::page_up},
    {SDL_SCANCODE_PAGEDOWN, keys::page_down}, {SDL_SCANCODE_END, keys::end}, {SDL_SCANCODE_HOME, keys::home},
    {SDL_SCANCODE_LEFT, keys::left}, {SDL_SCANCODE_UP, keys::up}, {SDL_SCANCODE_RIGHT, keys::right},
    {SDL_SCANCODE_DOWN, keys::down}, {SDL_SCANCODE_PRINTSCREEN, keys::print}, {SDL_SCANCODE_INSERT, keys::insert},
    {SDL_SCANCODE_DELETE, keys::del}, {SDL_SCANCODE_LGUI, keys::left_system}, {SDL_SCANCODE_RGUI, keys::right_system},
    {SDL_SCANCODE_APPLICATION, keys::menu}, {SDL_SCANCODE_KP_0, keys::numpad_0}, {SDL_SCANCODE_KP_MULTIPLY, keys::multiply},
    {SDL_SCANCODE_KP_PLUS, keys::add}, {SDL_SCANCODE_KP_MINUS, keys::subtract}, {SDL_SCANCODE_KP_PERIOD, keys::decimal},
    {SDL_SCANCODE_KP_DIVIDE, keys::divide}, {SDL_SCANCODE_NUMLOCKCLEAR, keys::num_lock},
    {SDL_SCANCODE_SCROLLLOCK, keys::scroll_lock}, {SDL_SCANCODE_LSHIFT, keys::left_shift},
    {SDL_SCANCODE_RSHIFT, keys::right_shift}, {SDL_SCANCODE_LCTRL, keys::left_control},
    {SDL_SCANCODE_RCTRL, keys::right_control}, {SDL_SCANCODE_LALT, keys::left_alt}, {SDL_SCANCODE_RALT, keys::right_alt},
    {SDL_SCANCODE_SEMICOLON, keys::semicolon}, {SDL_SCANCODE_EQUALS, keys::equals}, {SDL_SCANCODE_COMMA, keys::comma},
    {SDL_SCANCODE_MINUS, keys::minus}, {SDL_SCANCODE_PERIOD, keys::period}, {SDL_SCANCODE_SLASH, keys::slash},
    {SDL_SCANCODE_GRAVE, keys::backquote}, {SDL_SCANCODE_LEFTBRACKET, keys::left_bracket},
    {SDL_SCANCODE_BACKSLASH, keys::backslash}, {SDL_SCANCODE_RIGHTBRACKET, keys::right_bracket},
    {SDL_SCANCODE_APOSTROPHE, keys::quote}, {SDL_SCANCODE_NONUSBACKSLASH, keys::extra_backslash},
};
// clang-format on

// Rows of keys whose numbers follow each other.
struct key_run {
    int first, last, key;
};
// clang-format off
constexpr key_run runs[] = {
    {SDL_SCANCODE_A, SDL_SCANCODE_Z, 'A'}, {SDL_SCANCODE_KP_1, SDL_SCANCODE_KP_9, keys::numpad_0 + 1},
    {SDL_SCANCODE_F1, SDL_SCANCODE_F12, keys::f1}, {SDL_SCANCODE_F13, SDL_SCANCODE_F24, keys::f1 + 12},
};
// clang-format on

template <std::size_t count> int look_up(const named_key (&table)[count], int sdl)
{
    const auto* found = find_in(table, sdl, &named_key::sdl);
    return found ? found->key : keys::none;
}

// Without them all keys are found by their place. A Hebrew layout has a sign where W is, and a Russian one the full stop where
// others have the slash.
bool layout_has_latin_letters()
{
    for (int place = SDL_SCANCODE_A; place <= SDL_SCANCODE_Z; ++place)
        if (const SDL_Keycode sign = SDL_GetKeyFromScancode(SDL_Scancode(place)); sign >= SDLK_a && sign <= SDLK_z)
            return true;
    return false;
}

int key_number(const SDL_Keysym& pressed)
{
    // Some layouts have signs or accents on the row of digits. Its keys count as digits all the same.
    if (pressed.scancode >= SDL_SCANCODE_1 && pressed.scancode <= SDL_SCANCODE_0)
        return '0' + (pressed.scancode - SDL_SCANCODE_1 + 1) % 10;
    if (pressed.sym >= SDLK_a && pressed.sym <= SDLK_z)
        return 'A' + pressed.sym - SDLK_a;
    if (const int sign = look_up(signs, pressed.sym); sign && layout_has_latin_letters())
        return sign;
    for (const key_run& run : runs)
        if (pressed.scancode >= run.first && pressed.scancode <= run.last)
            return run.key + pressed.scancode - run.first;
    return look_up(places, pressed.scancode);
}

// A key that is held while the player changes the keyboard's layout repeats, and comes up, under another sign. So it keeps the
// number with which it went down.
void handle_key(const SDL_KeyboardEvent& event)
{
    static std::array<int, SDL_NUM_SCANCODES> pressed_as{};
    int& key = pressed_as[event.keysym.scancode];
    if (event.type == SDL_KEYDOWN && !event.repeat)
        key = key_number(event.keysym);
    feed_key(key, event.type == SDL_KEYDOWN);
}

void feed_pointer_units(int x, int y) { feed_pointer(point{double(x), double(y)} * window_scale()); }

// Called when the window loses the focus. SDL releases the keys itself, but doesn't tell when a mouse button is
// released over another window.
void release_buttons()
{
    for (int button = buttons::left; button <= buttons::side_2; ++button)
        feed_button(button, false);
}

int button_number(int sdl_button)
{
    if (sdl_button == SDL_BUTTON_MIDDLE)
        return buttons::middle;
    return sdl_button == SDL_BUTTON_RIGHT ? buttons::right : sdl_button;
}

}

void move_system_pointer(point window)
{
    const point units = window * (1 / window_scale());
    if (window_handle())
        SDL_WarpMouseInWindow(window_handle(), int(nearest_whole(units.x)), int(nearest_whole(units.y)));
}

void lock_system_pointer(bool yes)
{
    if (window_on_wayland() && SDL_GetRelativeMouseMode() != SDL_bool(yes))
        SDL_SetRelativeMouseMode(SDL_bool(yes));
}

void handle_input_event(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP: handle_key(event.key); break;
    case SDL_MOUSEMOTION: feed_pointer_units(event.motion.x, event.motion.y); break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        // A click that waited for this frame may still name the place that the pointer had before the player began to aim.
        if (!mouse_was_held())
            feed_pointer_units(event.button.x, event.button.y);
        feed_button(button_number(event.button.button), event.type == SDL_MOUSEBUTTONDOWN);
        break;
    case SDL_MOUSEWHEEL: feed_wheel(event.wheel.y); break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
            release_buttons();
        break;
    default: handle_pad_event(event);
    }
}
