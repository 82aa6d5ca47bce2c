#pragma once
// Turns the folders' lists into the engine's kinds.

#include "core/text_map.h"
#include "world/game_folder.h"

#include <deque>
#include <string>
#include <vector>

// Registers every kind with its class and collision rules. The sprites have to be
// loaded by then. Naming a kind that doesn't exist is fatal.
void register_kinds(std::span<const game_folder* const> folders);

// The record that instances of the kind are made from, such as a container's type, an NPC's id
// or a door's key; see `kind_list`. Empty when there is none.
std::string_view record_of(kind_id kind);

const std::vector<kind_id>& never_culled_kinds();
const std::vector<kind_id>& never_asleep_kinds();

class kind_register_builder {
public:
    // The name may be followed by a colon and a record, as in `kind_list`. A row without a sprite gets the one that is named
    // "s_" and the kind's name, if there is one.
    void add(kind_row row, std::string_view name);

private:
    friend void register_kinds(std::span<const game_folder* const> folders);
    void give_class(const kind_class& given);

    std::vector<kind_row> rows_;
    text_map<std::size_t> places_;   // in rows_, by name
    std::deque<std::string> texts_;  // rows point at these
};
