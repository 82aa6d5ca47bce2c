/*
 * Gives the screens a faction's name, the player's standing with it, and membership, through a
 * table of rows.
 */
#include "quests/factions.h"
#include "world/screen_call.h"

namespace {

std::string name_of_faction(std::string_view id) { return faction_get_name(id); }
// The first side is fixed, so a screen can't ask how two other factions stand.
double standing_of_the_player(std::string_view id) { return faction_get_rep(factions::player, id); }
bool join(std::string_view id) { return faction_join(id); }

// clang-format off
constexpr ui_exposed_function rows[] = {
    {"FactionGetName",       call<name_of_faction>},
    {"FactionGetReputation", call<standing_of_the_player>},
    {"FactionGetJoined",     call<faction_joined>},
    {"FactionJoin",          call<join>},
};
// clang-format on

}

function_table faction_screen_functions() { return rows; }
