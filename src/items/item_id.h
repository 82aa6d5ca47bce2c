#pragma once
// The id of an item. Ids are interned, so comparing them doesn't compare texts. The id in a stack is
// interned when it is first read.

#include "core/value.h"

#include <string>
#include <string_view>

struct item_id : key {
    item_id() = default;
    item_id(key id) : key(id) {}
    item_id(std::string_view id) : key(id) {}
    item_id(const std::string& id) : key(std::string_view(id)) {}
    item_id(const char* id) : key(std::string_view(id)) {}
    item_id(const value& id) : key(id.is_text() ? key(id.as_text()) : key()) {}  // anything but text is no item
};

// The two ids that mean "nothing". No item has them.
inline const item_id no_item{"no_item"}, no_weapon{"no_weapon"};

// True for all other ids but the empty one, even for one that the game data don't define: see `item_exists_in_db`.
inline bool item_exists(item_id id) { return id && id != no_item && id != no_weapon; }
inline bool item_is_null(item_id id) { return !item_exists(id); }

inline bool operator==(key a, std::string_view b) { return a.view() == b; }
inline value value_of(key text) { return text; }
