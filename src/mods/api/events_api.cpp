#include "foundation/helpers.h"
#include "mods/api/mod_api.h"
#include "mods/mod_data.h"

#include <algorithm>

namespace {

void assign_function(value name, value code)
{
    if (code.is_number() || !mods_current())
        return;
    const auto found = std::ranges::find(mod_event_names, name.text());
    if (found == std::end(mod_event_names)) {
        mods_report_misuse(concat("tried to assign a function to an event hook id that doesn't exist, \"", to_text(name), "\""));
        return;
    }
    mods_current()->event_functions[found - mod_event_names] = code.is_undefined() ? nullptr : mods_as_function(code);
    mods_note_event_functions();
}

// clang-format off
constexpr mod_function event_functions[] = {
    {"EventAssignFunction(name, function)", "Has the function called whenever that event happens. A mod has one function for each event: "
        "a second one replaces the first, and `undefined` takes it away.", mod_call<assign_function>},
};
// clang-format on

}

extern constexpr mod_api_family events_api{"Events",
    "Mods hear an event in the order in which they load. The game goes on when the last function has returned, and sees what they changed.",
    event_functions};
