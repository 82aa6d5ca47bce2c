#pragma once
// What a folder of the game adds to it. Each fills one of these in its `folder.cpp`, and game/folders.cpp lists them all.

#include "engine/world/instance.h"
#include "world/gamedata.h"
#include "world/screen_call.h"

#include <span>
#include <string_view>

class kind_register_builder;

// Kinds that share a row. Templates, game data, mods and saves call kinds by their names, so a name never changes.
struct kind_list {
    kind_row shared;
    // Parted by blanks. After a colon the record that the kind is made from: a container's type, an NPC id, a door's key. Without
    // a colon the record has the kind's name; with nothing behind the colon there is none.
    std::string_view names;
};

// An invisible instance that only marks a place.
constexpr kind_row marker_below(std::string_view parent) { return {.parent = parent, .sprite = "none", .visible = false}; }
constexpr kind_row marker_row = marker_below("");

// The class of kinds from any folder's list, and of their descendants that have none of their own.
struct kind_class {
    std::string_view kinds;  // parted by blanks
    const instance_class& (*behaviour)();
};

// Runs in every frame in which the masks of two active instances of these kinds overlap.
struct collision_rule {
    std::string_view self, other;
    void (*body)(instance& self, instance& other);
};

struct game_folder {
    std::span<const kind_list> kinds = {};                           // parents before children
    void (*add_more_kinds)(kind_register_builder& kinds) = nullptr;  // from other tables, after the lists of all folders
    std::span<const kind_class> classes = {};
    std::string_view never_culled = {};  // kinds that run wherever the player is, but not in the pause
    std::string_view never_asleep = {};  // kinds that run in the pause too
    std::span<const collision_rule> collisions = {};
    std::span<function_table (*const)()> screen_functions = {};
    std::span<const gamedata_usage> usages = {};
};
