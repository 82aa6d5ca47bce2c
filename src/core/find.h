#pragma once
// Lookups in lists and maps.

#include <algorithm>
#include <functional>
#include <ranges>

// Gives the first element that is equal to `wanted`, or null. With a member it compares only that: find_in(rows, id, &row::id).
// A borrowed range is one that outlives the call, so nobody gets a pointer into a list that is gone at the end of the line.
template <std::ranges::borrowed_range List, typename Wanted, typename Member = std::identity>
auto* find_in(List&& list, const Wanted& wanted, Member member = {})
{
    const auto found = std::ranges::find(list, wanted, member);
    return found == std::ranges::end(list) ? nullptr : &*found;
}

// Gives the value that a map has under a key, or null.
template <typename Map, typename Key>
requires requires { typename Map::mapped_type; }
auto* find_in(Map& map, const Key& key)
{
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

// Is there such an element in a list? Maps and sets don't get in: their own `contains` is faster.
template <typename List, typename Wanted, typename Member = std::identity>
requires(!requires { typename List::key_type; }) bool contains(const List& list, const Wanted& wanted, Member member = {})
{
    return std::ranges::find(list, wanted, member) != std::ranges::end(list);
}
