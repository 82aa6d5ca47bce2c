#include "ai/core/actions.h"

#include "ai/core/action_data.h"

namespace ai {

std::string_view name_of(action which)
{
    static constexpr std::string_view names[] = {"", "danger", "assignment", "hit_reaction", "withdraw", "reload",
        "suppression_cover", "choose_tactic", "shoot_retreat", "panic", "scatter", "relocation", "defensive_reposition",
        "prepare_advance", "reload_push", "flash_push", "heal_push", "peek_reposition", "flank", "interception", "chase",
        "find_angle", "covering_fire", "hold_angle", "peek", "grenade", "combat_move", "position", "shoot", "investigate",
        "hold_position", "search", "aim_reaction", "route", "return_assignment", "scene_assignment", "routine", "idle"};
    static_assert(std::size(names) == static_cast<std::size_t>(action::idle) + 1);
    return names[static_cast<int>(which)];
}

std::string_view name_of(action_phase phase)
{
    static constexpr std::string_view names[] = {"", "query", "move", "settle", "hold", "fire", "retreat", "reload_cover",
        "reload", "hit_cover", "wait", "out", "exposed", "return", "look"};
    static_assert(std::size(names) == static_cast<std::size_t>(action_phase::look) + 1);
    return names[static_cast<int>(phase)];
}

std::string_view name_of(route_phase phase)
{
    static constexpr std::string_view names[] = {"plan", "run", "fight", "look"};
    return names[static_cast<int>(phase)];
}

}

ai::bt_definition ai_bt_action(ai::action which, ai::bt_enter enter, ai::bt_update update, ai::bt_exit exit)
{
    ai::bt_definition made = ai_bt_action(std::string(name_of(which)), std::move(enter), std::move(update), std::move(exit));
    made.tag = static_cast<int>(which);
    return made;
}
