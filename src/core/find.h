#pragma once
// Lookups that give a pointer to what they find, or null.

#include <algorithm>
#include <functional>
#include <iterator>
#include <utility>

// Looks for an element of a list, or for the first one with such a member: find_in(rows, id, &row::id).
template <typename List, typename Wanted, typename Member = std::identity>
auto* find_in(List&& list, const Wanted& wanted, Member member = {})
{
    // Forwarded, it doesn't compile for a list that is gone at the end of the statement.
    const auto found = std::ranges::find(std::forward<List>(list), wanted, member);
    return found == std::end(list) ? nullptr : &*found;
}

// Looks for the value that a map has under a key.
template <typename Map, typename Key>
requires requires { typename Map::mapped_type; }
auto* find_in(Map& map, const Key& key)
{
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

template <typename List, typename Wanted, typename Member = std::identity>
bool contains(const List& list, const Wanted& wanted, Member member = {})
{
    return std::ranges::find(list, wanted, member) != std::end(list);
}
