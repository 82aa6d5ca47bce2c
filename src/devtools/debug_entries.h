#pragma once
// The rows of the debug menu: switches, cheats, hot keys, and the names of keys that other code handles.

#include <span>
#include <string_view>

class player;

struct debug_hot_key {
    std::string_view keys = {};      // the text that the menu shows
    int key = 0;                     // 0: none
    bool ctrl = false, alt = false;  // whether Ctrl and Alt have to be held; if false, they must not be
    int hold_key = 0;                // another key that has to be held; 0 for none
};

struct debug_menu_entry {
    std::string_view kind;  // "toggle", "action", "key" or "info"
    std::string_view label;
    debug_hot_key hot_key = {};

    bool& (*flag)() = nullptr;  // the switch of a toggle
    bool default_on = false;
    void (*on_change)(bool on) = nullptr;

    void (*run)(player& who) = nullptr;  // the effect of an action or a key
};

std::span<const debug_menu_entry> debug_menu_entries();

bool debug_menu_entry_is_on(const debug_menu_entry& entry);  // false for all but toggles
void debug_menu_entry_set_on(const debug_menu_entry& entry, bool on);
void debug_menu_entry_run(const debug_menu_entry& entry);  // switches a toggle; all others do nothing without a local player
bool debug_menu_entry_key_pressed(const debug_menu_entry& entry);
