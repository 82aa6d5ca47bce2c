#pragma once
// The registry: how the rest of the game finds, asks and hurts a player. Players are told apart by their index, and the one at
// this machine has 0. Without that player every question has a harmless answer and every order does nothing.

#include "core/geometry.h"
#include "core/value.h"
#include "player/player_state.h"

#include <optional>

class instance;
class player;
struct kind_id;

constexpr double dead_hp = -100;  // the health of a player who has died

int player_get_local_index();

player* player_get(int index = 0);  // also in the pause, when it sleeps
player* local_player();             // null in the menu
instance_id player_get_local();

// These see active players only.
bool player_exists(int index = 0);
bool player_exists_local();
bool player_any_exists();
bool player_all_dead();  // also true without any player

bool object_is_player(const instance& who);
bool object_is_player(instance_id who);
bool object_is_player(kind_id kind);

double player_get_hp(int index = 0);  // 0 without that player
double player_get_local_hp();

std::optional<player_state> player_get_state(int index = 0);
std::optional<player_state> player_get_local_state();
void player_set_state(player_state state, int index = 0);
void player_set_local_state(player_state state);
template <typename... States> bool player_state_is(int index, States... states)
{
    const std::optional<player_state> now = player_get_state(index);
    return ((now == states) || ...);
}
template <typename... States> bool player_local_state_is(States... states)
{
    return player_state_is(player_get_local_index(), states...);
}

double player_distance(point from, int index = 0);  // infinite without that player
double player_distance_local(point from);
player* player_nearest_instance(point to);
int player_nearest(point to);             // the index, or -1
void player_follow_local(instance& who);  // moves the instance onto the player

instance_id player_create(point place, int index = 0);  // replaces a player who has that index already

// The caller has scaled the amount, and names the cause in raid_tally_now(). Infinity kills.
void player_damage(double amount, int index = 0);
void player_damage_local(double amount);

// Data of the local player that the rest of the game needs.
point& player_map_position();    // where the map shows the player: inside a building, at its entrance
instance_id& speaker_nearest();  // the NPC of the last dialogue
key& last_quick_slot_pressed();  // the placement that the last item was used from; a cancelled grenade returns to it
bool& night_vision();            // off when a room begins and when the headset changes
