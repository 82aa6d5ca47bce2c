#pragma once
// The player's actions, on whichever device:
//
//     if (kb_pressed(input_action::reload))
//
// They are updated in every frame of every room, also in the menu and while the game is paused.
// While the store's overlay is open, none of them is on.

#include <string_view>

// The numbers are known to screens and mods.
enum class input_action : int {
    up,
    down,
    right,
    left,
    run,
    inventory,
    interact,
    reload,
    torch,
    laser,
    device,
    map,
    bolt,
    switch_shoot_mode,
    headset,
    weapon1,
    weapon2,
    qs1,
    qs2,
    qs3,
    qs4,
    qs5,
    qs6,
    change_ammo,
    weapon_look,
    quick_move,
    fix_jam,
    shoot,
    scope_aiming,  // of gamepads; the mouse buttons do it without a binding
    inventory_rotate_item,
    inventory_quick_move,
    inventory_split,
    inventory_tooltip,
    radial_menu_right,
    radial_menu_left,
    navigation_up,
    navigation_down,
    navigation_left,
    navigation_right,
    none,  // never on
    cancel,
    count
};
constexpr int input_action_count = static_cast<int>(input_action::count);

bool kb_hold(input_action action);
bool kb_pressed(input_action action);  // began in this frame

// By the name that screens use, such as "inventory_split". An unknown one shows an error box and is `none`.
input_action gamepad_action_string_to_kb_enum(std::string_view name);
