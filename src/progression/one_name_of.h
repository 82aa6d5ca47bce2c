#pragma once
// A name from a fixed list, turned into its place there by the compiler: asking is cheap, and a misspelt name doesn't compile.

#include <string_view>

template <const auto& Names> struct one_name_of {
    consteval one_name_of(const char* name)
    {
        while (Names[index] != name)
            ++index;
    }
    std::string_view name() const { return Names[index]; }

    std::size_t index = 0;
};
