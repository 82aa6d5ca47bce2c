#include "inventory/placements.h"

#include <algorithm>

bool inventory_position_is_quick_slot(key where)
{
    constexpr std::string_view name = "quick slot ";
    const std::string_view text = where.view();
    return text.size() == name.size() + 1 && text.starts_with(name) && text.back() >= '1' && text.back() <= '6';
}

bool inventory_position_is_equipment(key where)
{
    using namespace placement;
    const key slots[] = {weapon_1, weapon_2, armor, backpack, headset};
    return inventory_position_is_quick_slot(where) || std::ranges::find(slots, where) != std::end(slots);
}
