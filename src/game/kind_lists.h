#pragma once
// The names of everything that can stand in a room, apart from the decor table. Templates, game data, mods and saves call kinds by
// them, so a name never changes.

#include "engine/kinds.h"

#include <span>
#include <string_view>

struct kind_list {
    kind_row shared;
    // Parted by blanks. After a colon the record that the kind is made from: a container's type, a person, a door's key. Without a
    // colon it has the kind's name, with nothing behind the colon there is none.
    std::string_view names;
};
std::span<const kind_list> kind_lists();           // parents before children
std::span<const std::string_view> contract_places();
