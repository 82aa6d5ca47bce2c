#pragma once
// Maps and sets whose keys are texts. They can be searched with any kind of text, without making a std::string of it first.

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

struct transparent_text_hash {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

template <typename T> using text_map = std::unordered_map<std::string, T, transparent_text_hash, std::equal_to<>>;
using text_set = std::unordered_set<std::string, transparent_text_hash, std::equal_to<>>;
