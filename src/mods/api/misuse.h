#pragma once
// Helpers for API functions that check several arguments. The first failed check ends the function and is reported as the mod's
// mistake. The script goes on.
//
//     value set_hp(arguments given) { ... number_between(argument(given, 1), "hit points", 0, 1000) ... }
//     {"NpcSetHp(id, hp)", "...", reporting_misuse<set_hp>},

#include "mods/api/mod_api.h"

struct mod_misuse {
    std::string what;  // follows 'Mod "<name>" '
};

template <value (*Body)(arguments)> value reporting_misuse(const value&, arguments given)
{
    try {
        return Body(given);
    } catch (const mod_misuse& misuse) {
        return mods_report_misuse(misuse.what);
    }
}

// These throw `mod_misuse` when the value is wrong. `role` says in the message what the value is for, such as "a quest's name".
[[noreturn]] void refuse_value(const value& given, std::string_view role, std::string_view expected);
std::string required_text(const value& given, std::string_view role);
key required_id(const value& given, std::string_view role);  // a text that is not empty
double number_between(const value& given, std::string_view role, double least, double most);

// Returns the id in a value, for looking something up. A value that isn't a text gives an empty id.
inline key id_in(const value& given) { return given.is_text() ? key(given.as_text()) : key(); }

constexpr double largest_count = 1e6, largest_sum = 1e12;  // a number of items or deeds; an amount of money or experience
