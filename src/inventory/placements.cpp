/*
 * Sorts the names of places into kinds: the table pairs each fixed slot with its one category,
 * while quick slots are recognised by their text.
 */
#include "inventory/placements.h"

#include "core/find.h"

namespace {

struct slot_row {
    std::string_view where, category;
};
// clang-format off
constexpr slot_row slots[] = {
    {"weapon slot 1", "weapon"}, {"weapon slot 2", "weapon"}, {"armor slot", "armor"}, {"backpack slot", "backpack"},
    {"headset slot", "headset"},
};
// clang-format on

}

bool inventory_position_is_quick_slot(key where)
{
    constexpr std::string_view name = "quick slot ";
    const std::string_view text = where.view();
    // The text must be the prefix and exactly one digit, so "quick slot 6" passes while "quick
    // slot 7" and "quick slot 12" fail.
    return text.size() == name.size() + 1 && text.starts_with(name) && text.back() >= '1' && text.back() <= '6';
}

bool inventory_position_is_equipment(key where)
{
    return inventory_position_is_quick_slot(where) || contains(slots, where.view(), &slot_row::where);
}

bool inventory_position_takes_more(key where) { return where == placement::grid || inventory_position_is_equipment(where); }

bool inventory_position_takes(key where, key category)
{
    // A quick slot has no row and accepts every category here. Places that are neither, such as
    // the grid, give false.
    const auto* slot = find_in(slots, where.view(), &slot_row::where);
    return slot ? slot->category == category.view() : inventory_position_is_quick_slot(where);
}
