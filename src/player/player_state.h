#pragma once
// What the player is busy with. Screens and scenes set the state; the player runs its handler once a frame.

#include <string_view>

enum class player_state : int {
    move,   // the ordinary one, and the only one that shoots
    start,  // not yet put down, or leaving: out of the world
    inventory,
    pda,
    talk,
    craft,
    teleport,
    sleep,
    consumable_animation,
    weapon_look,
    cristallo_viola,
    dummy,  // the choices at the end of the game
    dead,
    free_camera,  // for developers: out of the world too
    item_spawn,
    count
};

std::string_view player_state_name(player_state state);  // "player_state_move" and so on

// Nothing sees or hurts a player who is out of the world, and the clock stands still.
constexpr bool is_out_of_world(player_state state) { return state == player_state::start || state == player_state::free_camera; }
