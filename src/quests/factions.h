#pragma once
// How the factions stand to each other. Every faction has a standing from 0 to
// 1000 toward every other; the player is the faction "Player".
//
// There are two tables. The lasting one is saved with the slot. NPCs act on a copy of it that ends
// with the room: an attack sets a pair to 0 in the copy alone.

#include "core/value.h"

#include <string>
#include <string_view>

// A faction by its id, which is interned: comparing two costs nothing.
struct faction_id : key {
    faction_id() = default;
    faction_id(key id) : key(id) {}
    faction_id(std::string_view id) : key(id) {}
    faction_id(const char* id) : key(std::string_view(id)) {}
};

namespace factions {
inline const faction_id player{"Player"}, loners{"Loners"}, green_army{"Green Army"}, crimson{"Crimson Corporation"},
    scientists{"Scientists"}, bandits{"Bandits"}, mutants{"Mutants"}, all_enemy{"All Enemy"}, all_friend{"All Friend"},
    watcher{"Watcher"}, horizon{"Horizon"};
}

enum class relation : int { neutral, friendly, hostile };
relation get_relation(faction_id a, faction_id b);            // by the room's copy
relation get_relation_permanent(faction_id a, faction_id b);  // by the lasting table, for fights off screen

// The standing of `a` toward `b`; 0 for a pair that the table lacks. The second function reads the room's copy.
double faction_get_rep(faction_id a, faction_id b);
double faction_get_rep_temp(faction_id a, faction_id b);

// Each changes both directions, and does nothing for an unknown faction.
void faction_set_rep(faction_id a, faction_id b, double standing);
void faction_set_rep_temp(faction_id a, faction_id b, double standing);
// Up to a cap, which depends on the army that the player has joined.
void faction_add_rep(faction_id a, faction_id b, double delta);

// For mods. A faction and its name count in every slot. A standing does so only when it is set before a slot is loaded.
void faction_create(faction_id id);  // at 0 with everybody; one that exists stays as it is
void faction_set_name(faction_id id, std::string_view name);
void faction_force_rep(faction_id a, faction_id b, double standing);  // in both tables, without a limit and without an event

bool faction_exists(faction_id id);
std::string faction_get_name(faction_id id);  // for an unknown faction its id
double faction_get_rep_hit(faction_id id);    // what a hit or a kill by the player adds to the standing
double faction_get_rep_daily(faction_id id);

faction_id faction_joined();         // none until the player joins an army
bool faction_join(faction_id army);  // tells the player how it went; true when the player has joined just now

struct army_offer {
    std::string_view leader, quest;
};
army_offer faction_first_offer();  // the leader and the first quest of the joined army; empty until the player joins one

void init_factions();  // the built-in factions alone, as a new game has them
void faction_load();   // from the slot, at the start of every room
void faction_save();

ref<array> init_faction_rep();  // the standings of a new game as older saves held them: rows and columns by index

// Gives each faction its "relationship" from such a table. Does nothing when `relations` is none.
void hotfix_convert_factions_to_structs(record& table, const value& relations);
