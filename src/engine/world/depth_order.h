#pragma once
// Sorts what a frame draws: the deepest first, and at equal depth by rank and age. There are thousands of items in every frame,
// so the order is packed into one number, which is sorted byte by byte.

#include <algorithm>
#include <array>
#include <cstdint>
#include <utility>
#include <vector>

// Makes that number. Depths are rounded to 1/256. `rank` is 0 to 3, and `age` is lower for what is older; at equal depth the
// lower rank comes first, then the lower age.
inline std::uint64_t depth_order(double depth, unsigned rank, std::uint64_t age)
{
    const double from_deepest = std::clamp((8388608.0 - depth) * 256, 0.0, 4294967295.0);
    return std::uint64_t(from_deepest) << 32 | std::uint64_t(rank) << 30 | (age & 0x3fffffff);
}

// Items need a member `order`. `spare` is only used as working memory.
template <typename Item> void sort_by_depth(std::vector<Item>& items, std::vector<Item>& spare)
{
    std::array<std::array<std::uint32_t, 256>, 8> counts{};
    for (const Item& item : items)
        for (int byte = 0; byte < 8; ++byte)
            ++counts[byte][item.order >> (8 * byte) & 255];
    spare.resize(items.size());
    // The sort keeps the order of equal items, so items that already come by rank and age only have to be sorted by depth.
    const auto younger = [](const Item& a, const Item& b) { return std::uint32_t(a.order) < std::uint32_t(b.order); };
    const int first_byte = std::is_sorted(items.begin(), items.end(), younger) ? 4 : 0;
    for (int byte = first_byte; byte < 8 && !items.empty(); ++byte) {
        auto& places = counts[byte];
        if (places[items[0].order >> (8 * byte) & 255] == items.size())
            continue;  // all items have the same byte here
        std::uint32_t place = 0;
        for (std::uint32_t& count : places)
            place += std::exchange(count, place);
        for (const Item& item : items)
            spare[places[item.order >> (8 * byte) & 255]++] = item;
        items.swap(spare);
    }
}
