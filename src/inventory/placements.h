#pragma once
// The places where a stack can lie. The names are those of the boxes on inventory screens, and saves hold them.

#include "core/value.h"

namespace placement {
inline const key grid("player inventory"), other_side("other inventory");  // 8 x 11 cells each; the other is a container's
inline const key weapon_1("weapon slot 1"), weapon_2("weapon slot 2"), armor("armor slot"), backpack("backpack slot"),
    headset("headset slot");
inline const key sell("sell inventory"), buy("buy inventory"), preview("preview inventory");
inline const key hands("hands");  // one unit that is being eaten or thrown; no screen shows it
}

constexpr int inventory_columns = 8, inventory_rows = 11;

bool inventory_position_is_quick_slot(key where);        // "quick slot 1" to "quick slot 6"
bool inventory_position_is_equipment(key where);         // any slot, also a quick one; a slot holds one stack
bool inventory_position_takes(key where, key category);  // true for a slot that takes items of that category
bool inventory_position_takes_more(key where);           // true when new units may join a stack there: in the grid and in slots
