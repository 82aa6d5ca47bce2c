#pragma once
// The states of a player. Screens and scenes set the state; the player runs the state's handler once a frame.

#include <string_view>

enum class player_state : int {
    move,   // the ordinary state, and the only one in which the player shoots
    start,  // before the player appears in the room, and after he has left the raid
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
    free_camera,  // for developers: an invisible player moves through walls
    item_spawn,
    count
};

std::string_view player_state_name(player_state state);  // "player_state_move" and so on

// Nothing sees or hurts a player who is out of the world, and the clock stands still.
constexpr bool is_out_of_world(player_state state) { return state == player_state::start || state == player_state::free_camera; }
