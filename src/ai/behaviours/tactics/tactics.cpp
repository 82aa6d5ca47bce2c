/*
 * Uses the enum value as an index into the names, so they must stand in the order of the enum.
 */
#include "ai/behaviours/tactics/tactics.h"

std::string_view ai_tactic_name(ai::tactic tactic)
{
    constexpr std::string_view names[] = {"shoot", "reposition", "cover", "peek", "push", "grenade", "strafe", "spacing", "angle",
        "hold_angle", "advance", "flank", "interception", "defensive_reposition", "relocation", "shoot_retreat", "flash_push",
        "panic", "heal_push", "reload_push", "covering_fire", "scatter", "peek_reposition"};
    // Catches a missing name, but not two swapped ones.
    static_assert(std::size(names) == ai::tactic_count);
    return names[static_cast<std::size_t>(tactic)];
}
