/*
 * Draws normally distributed numbers, searches and shifts arrays, and ranks instances by their
 * ids.
 */
#include "foundation/helpers.h"

#include <algorithm>
#include <cmath>

double gauss(double mean, double deviation)
{
    double x1, x2, w;
    // Draws a point in a square until it lies inside the unit circle; w = 0 is refused because the
    // formula takes its logarithm and divides by it. With x1 = x2 = 0.5, w is 0.5 and the result
    // is mean + 0.83 * deviation.
    do {
        x1 = game_random().real(2) - 1;
        x2 = game_random().real(2) - 1;
        w = x1 * x1 + x2 * x2;
    } while (w <= 0 || w >= 1);
    return mean + deviation * x1 * std::sqrt(-2 * std::log(w) / w);
}

std::optional<std::size_t> array_find_index_our(const array& items, const value& wanted)
{
    const auto found = std::ranges::find(items.items, wanted);
    return found != items.items.end() ? std::optional<std::size_t>(found - items.items.begin()) : std::nullopt;
}

bool array_contains_our(const array& items, const value& wanted) { return array_find_index_our(items, wanted).has_value(); }

void array_push_unique(array& items, const value& item)
{
    if (!array_contains_our(items, item))
        items.push(item);
}

array& array_move_down_value(array& items)
{
    // Copying forwards is sound here as the target starts before the source: 1, 2, 3 becomes 2, 3,
    // 3.
    if (items.size() > 1)
        std::copy(items.items.begin() + 1, items.items.end(), items.items.begin());
    return items;
}

std::optional<int> instance_get_unique_number(const instance& who)
{
    if (!exists(who.id()))
        return std::nullopt;
    const auto id_text = [](const instance& i) { return std::to_string(i.id().id); };
    int place = 0;
    // Counts the ids that sort earlier as text: of 99 and 100, 100 has place 0.
    for (const instance& other : each(who.kind()))
        place += id_text(other) < id_text(who);
    return place;
}
