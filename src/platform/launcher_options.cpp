/*
 * Turns the program's arguments into a launcher_options by comparing each one with two tables of
 * prefixes, one for switches and one for options that carry text. An argument that matches no
 * prefix is ignored, and an option that isn't given stays false or empty.
 */
#include "platform/platform.h"

#include <utility>

// An option that is given twice keeps its later value.
launcher_options parse_launcher_options(const std::vector<std::string>& arguments)
{
    // clang-format off
    constexpr std::pair<std::string_view, bool launcher_options::*> flags[] = {
        {"-EpicPortal", &launcher_options::has_epic_portal},
        {"-epicdev", &launcher_options::epicdev},
    };
    // clang-format on
    // clang-format off
    constexpr std::pair<std::string_view, std::string launcher_options::*> texts[] = {
        {"-epicuserid=", &launcher_options::epicuserid},
        {"-epicusername=", &launcher_options::epicusername},
        {"-epicsandboxid=", &launcher_options::epicsandboxid},
        {"-epicdeploymentid=", &launcher_options::epicdeploymentid},
        {"-AUTH_TYPE=", &launcher_options::auth_type},
        {"-AUTH_PASSWORD=", &launcher_options::auth_password},
        {"-epiclocale=", &launcher_options::epiclocale},
    };
    // clang-format on

    launcher_options options;
    for (const std::string& argument : arguments) {
        // Only the start of an argument is compared, so "-EpicPortal=1" sets the flag as well.
        for (const auto& [prefix, flag] : flags)
            if (argument.starts_with(prefix))
                options.*flag = true;
        // What follows the prefix is kept as it is: "-epiclocale=de" gives "de".
        for (const auto& [prefix, text] : texts)
            if (argument.starts_with(prefix))
                options.*text = argument.substr(prefix.size());
    }
    return options;
}
