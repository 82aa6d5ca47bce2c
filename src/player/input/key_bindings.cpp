/*
 * Joins keyboard, mouse and gamepad into one state for each action, and lets the player choose the
 * keys. The table of rows gives an action its default key and rules; the bindings hold the present
 * codes, the state of this frame and the action that awaits a key. update_keyboard_input() works
 * the state out, and kb_hold() and kb_pressed() just read it. Choosing goes from keybind_start()
 * to keybind_update(), which changes the code in memory and in the settings file together.
 */
#include "player/input/key_bindings.h"

#include "core/find.h"
#include "core/log.h"
#include "core/text.h"
#include "engine/input/input.h"
#include "engine/system/system.h"
#include "foundation/language.h"
#include "foundation/player_messages.h"
#include "foundation/save_database.h"
#include "platform/platform.h"
#include "player/input/gamepad.h"

#include <array>
#include <optional>

namespace {

constexpr const char *database = "local settings", *section = "Keybinding";

enum : unsigned { keys_only = 1, shares_key = 2 };  // no mouse button may be bound; others may have the same key
// The place in the table is the action's number, so the rows have to keep the order of
// input_action. A new action needs its row at the same place.
struct action_row {
    std::string_view name;        // for screens
    std::string_view label = {};  // empty for an action that no key can be chosen for
    int key = 0;
    unsigned rules = 0;
};
// One text for all the quick slots. kb_name() also compares labels with it to find the ones to
// translate.
constexpr std::string_view quick_slot = "Quick slot [SLOT_NUMBER]", slot_number = "[SLOT_NUMBER]";

// clang-format off
constexpr action_row rows[input_action_count] = {
    {"up", "Move up", 'W', keys_only},
    {"down", "Move down", 'S', keys_only},
    {"right", "Move right", 'D', keys_only},
    {"left", "Move left", 'A', keys_only},
    {"run", "Run", keys::shift},
    {"inventory", "Open/close inventory", keys::tab, keys_only},
    {"interact", "Interact", 'F'},
    {"reload", "Reload", 'R'},
    {"torch", "Torch On/Off", 'T'},
    {"laser", "Laser On/Off", 'L'},
    {"device", "Open device", 'J'},
    {"map", "Open map", 'M'},
    {"bolt", "Throw bolt", 'G'},
    {"switch_shoot_mode", "Switch auto/semi", 'B'},
    {"headset", "Headset On/Off", 'N'},
    {"weapon1", quick_slot, '1'},
    {"weapon2", quick_slot, '2'},
    {"qs1", quick_slot, '3'},
    {"qs2", quick_slot, '4'},
    {"qs3", quick_slot, '5'},
    {"qs4", quick_slot, '6'},
    {"qs5", quick_slot, '7'},
    {"qs6", quick_slot, '8'},
    {"change_ammo", "Change ammo", 'Y'},
    {"weapon_look", "Close-up of the weapon", 'K'},
    {"quick_move", "Teleport to NPC", 'H'},
    {"fix_jam", "Fix weapon jam", 'V'},
    {"shoot"},
    {"scope_aiming"},
    {"inventory_rotate_item", "Rotate", 'R', shares_key},
    {"inventory_quick_move", "Quick move", keys::left_control, shares_key},
    {"inventory_split", "Split stack", keys::left_control, shares_key},
    {"inventory_tooltip"},
    {"radial_menu_right"},
    {"radial_menu_left"},
    {"navigation_up"},
    {"navigation_down"},
    {"navigation_left"},
    {"navigation_right"},
    {},
    {{}, "Cancel", keys::backspace},
};
// clang-format on

struct {
    // Codes of keys and mouse buttons; 0 for the actions without a label, which are not loaded.
    std::array<int, input_action_count> now{};
    std::array<bool, input_action_count> hold{}, pressed{};
    std::optional<input_action> target;  // while its new key is awaited
} bindings;

// Doesn't check the number, so is_action() has to hold first.
const action_row& row_of(input_action action) { return rows[int(action)]; }
bool is_action(input_action action) { return int(action) >= 0 && int(action) < input_action_count; }
bool can_be_bound(input_action action) { return is_action(action) && !row_of(action).label.empty(); }

std::string with_slot_number(std::string_view label, int action)
{
    // Counts from weapon1, so qs1, two places further on, becomes quick slot 3. A label without
    // the placeholder stays as it is.
    return replace_all(label, slot_number, std::to_string(action - int(input_action::weapon1) + 1));
}

// The file keeps bindings under their English labels, so that they survive another language.
std::string stored_name(int action) { return with_slot_number(rows[action].label, action); }

// Looks under the English name first and then under the translated one, where the default stands
// in if nothing is stored. A stored code that has no name also falls back to the default.
int load_binding(int action)
{
    const int by_default = rows[action].key;
    value stored = db_read_ext(database, section, stored_name(action));
    if (stored.is_undefined())  // older files had the quick slots in the player's language
        stored = db_read_ext(database, section, kb_name(input_action{action}), by_default);
    const int code = stored.whole();
    return key_map(code) == "Error" ? by_default : code;
}

// Shift, control and alt also have a code that means either side.
int either_side(int code)
{
    // The codes run left, right for shift, control and alt in turn, so half the distance finds the
    // pair: right control is 3 past left shift, and 3 / 2 = 1 leads from shift to control.
    return code >= keys::left_shift && code <= keys::right_alt ? keys::shift + (code - keys::left_shift) / 2 : code;
}
// Left shift equals plain shift but not right shift, so the two sides can serve different actions.
bool same_key(int a, int b) { return a == b || either_side(a) == b || a == either_side(b); }

// Rows with shares_key are passed over, so their keys stay free for other actions.
bool is_taken(int code)
{
    for (int action = 0; action < input_action_count; ++action)
        if (!rows[action].label.empty() && !(rows[action].rules & shares_key) && same_key(bindings.now[action], code))
            return true;
    return false;
}

// Mouse codes lie below backspace, where the keyboard begins. With several pressed at once the
// lowest code wins, and 0 means none.
int pressed_button()
{
    for (int button = buttons::left; button < keys::backspace; ++button)
        if (button_pressed(button))
            return button;
    return 0;
}

// Needs the database to be open. The callers open and close it, so that a reset can write all its
// bindings in one go.
void bind(input_action action, int code)
{
    bindings.now[int(action)] = code;
    db_write(section, stored_name(int(action)), code);
}

}

void load_key_bindings()
{
    bindings = {};
    for (int action = 0; action < input_action_count; ++action)
        if (!rows[action].label.empty())
            bindings.now[action] = load_binding(action);
}

int kb_now(input_action action) { return is_action(action) ? bindings.now[int(action)] : 0; }
bool kb_hold(input_action action) { return is_action(action) && bindings.hold[int(action)]; }
bool kb_pressed(input_action action) { return is_action(action) && bindings.pressed[int(action)]; }

std::string kb_name(input_action action)
{
    if (!can_be_bound(action))
        return {};
    const std::string_view label = row_of(action).label;
    if (label == quick_slot)
        return with_slot_number(language_get_string("controls.menu.quick_slot"), int(action));
    return std::string(label);
}

std::string get_kb_string(input_action action, bool brackets)
{
    const std::string name(key_map(kb_now(action)));
    return brackets ? "[" + name + "]" : name;
}

input_action gamepad_action_string_to_kb_enum(std::string_view name)
{
    // Some rows have no name, and an empty text would find the first of them. It is refused here
    // and reported like an unknown one.
    const action_row* const found = find_in(rows, name, &action_row::name);
    if (!name.empty() && found)
        return input_action{int(found - rows)};
    const std::string message = "gamepad_action_string_to_kb_enum: doesn't know how to convert \"" + std::string(name) + "\"";
    if (first_time(message))  // screens ask in every frame
        error_box(message);
    return input_action::none;
}

void keybind_start(input_action action)
{
    if (!can_be_bound(action))
        return trace("Action ", int(action), " has no key to choose.");
    bindings.target = action;
    tell_player("Waiting for input...");
}

bool keybind_active() { return bindings.target.has_value(); }
bool keybind_waits_for(input_action action) { return bindings.target == action; }

void keybind_update()
{
    const int button = pressed_button();
    const bool by_pad = gamepad_get(gamepad_input::any).pressed;  // a gamepad can only cancel
    if (!bindings.target || (!button && !key_pressed(keys::any) && !by_pad))
        return;
    const input_action target = *bindings.target;
    // Cleared before the checks, so a refused key also ends the wait and the player has to start
    // again.
    bindings.target.reset();
    // A mouse button goes before a key. A gamepad alone leaves 0, which has no name and so ends as
    // an invalid key.
    const int code = button ? button : key_pressed(keys::any) ? last_key() : 0;
    if (button && row_of(target).rules & keys_only)
        return tell_player("This key doesn't accept a mouse button");
    if (is_taken(code))
        return tell_player("Key already used");
    // Escape and backspace do have names, so they are refused one by one.
    if (key_map(code) == "Error" || code == keys::escape || code == keys::backspace)
        return tell_player("Invalid key");
    db_open(database);
    bind(target, code);
    db_close();
    tell_player("Key set");
}

void keybind_cancel() { bindings.target.reset(); }

void keybind_reset_to_defaults()
{
    db_open(database);
    // The defaults are written as if the player had chosen them, which replaces the earlier
    // choices in the file too.
    for (int action = 0; action < input_action_count; ++action)
        if (!rows[action].label.empty())
            bind(input_action{action}, rows[action].key);
    db_close();
    tell_player("All controls have been reset");
}

void update_keyboard_input()
{
    const bool silent = platform_overlay_active();
    for (int action = 0; action < input_action_count; ++action) {
        const int code = bindings.now[action];
        // Reads what the pads gave in this frame, so they have to be updated before.
        const ActionData& pad = gamepad_get(input_action{action});
        bindings.hold[action] = !silent && (binding_held(code) || pad.value);
        bindings.pressed[action] = !silent && (binding_pressed(code) || pad.pressed);
        // Mouse buttons have codes below backspace and are left out.
        if (silent && code >= keys::backspace)
            forget_key(code);  // or closing the overlay would press it
    }
}
