/*
 * Turns contact sources and target actions into names, with the enum value as table index.
 */
#include "ai/perception/contact.h"

std::string_view ai::name_of(contact_source source)
{
    constexpr std::string_view names[] = {
        "none", "sight", "ally_report", "damage", "near_miss", "legacy_shot", "footstep", "heard_action", "delayed_track"};
    // Catches a source added without a name, but not a wrong order.
    static_assert(std::size(names) == std::size_t(contact_source::count));
    return names[static_cast<std::size_t>(source)];
}

std::string_view ai::name_of(target_action action)
{
    constexpr std::string_view names[] = {"", "heal", "reload"};
    static_assert(std::size(names) == std::size_t(target_action::count));
    return names[static_cast<std::size_t>(action)];
}
