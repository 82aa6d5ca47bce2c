/*
 * Gives the name of a state by using the enum's value as index into a table, so the names must
 * stand in the enum's order.
 */
#include "player/player_state.h"

#include <iterator>

std::string_view player_state_name(player_state state)
{
    static constexpr std::string_view names[] = {"player_state_move", "player_state_start", "player_state_inventory",
        "player_state_pda", "player_state_talk", "player_state_craft", "player_state_teleport", "player_state_sleep",
        "player_state_consumable_animation", "player_state_weapon_look", "player_state_cristallo_viola", "player_state_dummy",
        "player_state_dead", "player_state_free_camera", "player_state_item_spawn"};
    // Checks the number of names, not their order.
    static_assert(std::size(names) == static_cast<std::size_t>(player_state::count));
    return names[static_cast<int>(state)];
}
