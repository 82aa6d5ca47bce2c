#pragma once
// The functions that mods may call, a table for each family. The same rows bind the names and write the reference for modders.
//
//     constexpr mod_function rows[] = {
//         {"ItemExists(id)", "True when there is such an item.", mod_call<item_is_known>},
//         {"ItemCreate(id, category = \"none\")", "Makes a plain item.", create_item},
//     };

#include "world/screen_call.h"

#include <span>
#include <string>
#include <string_view>

struct mod_function {
    std::string_view signature;  // the name, then the arguments with their defaults
    std::string_view about;
    value (*body)(const value& self, arguments given);

    constexpr std::string_view name() const { return signature.substr(0, signature.find('(')); }
};

struct mod_api_family {
    std::string_view title;
    std::string_view introduction;  // Markdown
    std::span<const mod_function> functions;
    void (*forget)() = nullptr;  // takes back what the mods of the last load made and reloading the game data leaves standing
};

std::span<const mod_api_family* const> mod_api_families();

// A function of the game as it stands. Arguments and answer are converted by their types.
template <auto Function> constexpr auto mod_call = call<Function>;

inline value argument_or(arguments given, std::size_t index, const value& otherwise)
{
    return index < given.size() && !given[index].is_undefined() ? given[index] : otherwise;
}

// Reports 'Mod "<the current mod>" ' and then `what`. The script goes on. The answer is undefined, for the caller to pass on.
value mods_report_misuse(std::string_view what);
