/*
 * Binds a script function to an event of the current mod. The slot in event_functions is found
 * through the position of the event's name in mod_event_names, so the two have to keep the same
 * order.
 */
#include "foundation/helpers.h"
#include "mods/api/mod_api.h"
#include "mods/api/mod_arguments.h"
#include "mods/mod_data.h"

#include <algorithm>

namespace {

value assign_function(const value&, arguments given)
{
    const value name = argument(given, 0), code = argument(given, 1);
    // A number as code, or a call while no mod is current, ends here without a report.
    if (code.is_number() || !mods_current())
        return {};
    const auto found = std::ranges::find(mod_event_names, name.text());
    if (found == std::end(mod_event_names)) {
        return mods_report_misuse(
            concat("tried to assign a function to an event hook id that doesn't exist, \"", to_text(name), "\""));
    }
    // A reference and not a copy, so that the assignment below changes the mod's own slot.
    ref<function>& assigned = mods_current()->event_functions[found - mod_event_names];
    expect_function(given, 1, bool(assigned));
    // Undefined empties the slot. The call after it comes last, when the slot already has its new
    // content.
    assigned = code.is_undefined() ? nullptr : mods_as_function(code);
    mods_note_event_functions();
    return {};
}

// clang-format off
constexpr mod_function event_functions[] = {
    {"EventAssignFunction(name, function)", "Has the function called whenever that event happens. A mod has one function for each event: "
        "a second one replaces the first, and `undefined` takes it away.", assign_function},
};
// clang-format on

}

extern constexpr mod_api_family events_api{"Events",
    "Mods hear an event in the order in which they load. The game goes on when the last function has returned, and sees what they changed.",
    event_functions};
