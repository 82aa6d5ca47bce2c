/*
 * Runs a piece of script text and gives its result or its error as one string, so that tests can
 * be tables of a text and what it gives. The environment holds the names that a script may use;
 * check_cases builds a new one for each case, so that no case sees what another left behind.
 */
#pragma once

#include "script/script.h"

#include <algorithm>
#include <doctest/doctest.h>
#include <string>

// What a script gives, as text; an error is its text without the banner.
inline std::string run_script(std::string_view text, const ref<script_environment>& environment)
{
    // Declared before the try, so it runs after the result has become text, and also after an
    // error has been caught.
    struct forgetting {
        script_environment& names;
        ~forgetting() { names.forget_files(); }
    } afterwards{*environment};
    try {
        return to_text(script_compile(*script_parse(text, environment->language), environment)->call({}, {}));
    } catch (const script_error& error) {
        // The 2 skips what stands between the banner and the message.
        return std::string(error.what()).substr(script_banner.size() + 2);
    }
}

inline ref<script_environment> test_environment(const dialect& language)
{
    auto names = make_ref<script_environment>(language);
    names->expose(
        "Min", make_function("Min", [](arguments given) -> value { return std::min(given[0].number(), given[1].number()); }));
    names->expose("Self", make_function("Self", [](const value& self, arguments) { return self; }));
    names->expose("Seven", 7);
    return names;
}

struct script_case {
    const char* text;
    const char* gives;
};

inline void check_cases(std::span<const script_case> cases, const dialect& language)
{
    for (const script_case& c : cases) {
        CAPTURE(std::string(c.text));
        CHECK(run_script(c.text, test_environment(language)) == c.gives);
    }
}
