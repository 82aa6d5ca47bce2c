#pragma once
// The functions that mods can call. Each family has a table, from which the game exposes the functions to scripts, and from
// which the reference in docs/modding.md is written.
//
//     constexpr mod_function item_functions[] = {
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
    // Called before the mods are loaded again. It removes things that they have made and that a reload of the game data leaves.
    void (*forget)() = nullptr;
};

std::span<const mod_api_family* const> mod_api_families();

// Makes a function of the game callable for scripts. Its arguments and its result are converted by their types.
template <auto Function> constexpr auto mod_call = call<Function>;

inline value argument_or(arguments given, std::size_t index, const value& otherwise)
{
    return index < given.size() && !given[index].is_undefined() ? given[index] : otherwise;
}

// Reports a mistake of the current mod: 'Mod "<name>" ', followed by `what`. The script goes on. Always returns undefined, so
// that the caller can return that.
value mods_report_misuse(std::string_view what);
