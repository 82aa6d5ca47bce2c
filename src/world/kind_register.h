#pragma once
// Turns the folders' lists into the engine's kinds.

#include "core/text_map.h"
#include "world/game_folder.h"

#include <deque>
#include <string>
#include <vector>

// Every kind with its class and collision rules, after the sprites were loaded. Naming a kind that doesn't exist is fatal.
void register_kinds(std::span<const game_folder* const> folders);

// What a container, an NPC, a door or a placeholder is made from; see `kind_list`. Empty when there is nothing of the sort.
std::string_view record_of(kind_id kind);

const std::vector<kind_id>& never_culled_kinds();
const std::vector<kind_id>& never_asleep_kinds();

class kind_register_builder {
public:
    // The name may have its record behind a colon. A sprite named "s_" and the kind's name is the kind's, unless the row has one.
    void add(kind_row row, std::string_view name);
    bool has(std::string_view name) const { return places_.contains(name); }

private:
    friend void register_kinds(std::span<const game_folder* const> folders);
    void give_class(const kind_class& given);

    std::vector<kind_row> rows_;
    text_map<std::size_t> places_;   // in rows_, by name
    std::deque<std::string> texts_;  // rows point at these
};
