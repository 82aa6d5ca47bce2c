/*
 * Gives actions and phases their names, and makes tree nodes from callbacks that want the NPC's
 * record. A node gets its action twice, as a name and as a numeric tag, both from the same enum
 * value.
 */
#include "ai/core/actions.h"

#include "ai/core/action_data.h"
#include "ai/core/execution.h"

namespace ai {

std::string_view name_of(action which)
{
    // The value is the index, so the order must follow the enum. The assertion catches a missing
    // or an extra name, but not two that are swapped.
    static constexpr std::string_view names[] = {"", "danger", "assignment", "hit_reaction", "withdraw", "reload",
        "suppression_cover", "choose_tactic", "shoot_retreat", "panic", "scatter", "relocation", "defensive_reposition",
        "prepare_advance", "reload_push", "flash_push", "heal_push", "peek_reposition", "flank", "interception", "chase",
        "find_angle", "covering_fire", "hold_angle", "peek", "grenade", "combat_move", "position", "shoot", "investigate",
        "hold_position", "search", "aim_reaction", "route", "return_assignment", "scene_assignment", "routine", "idle"};
    static_assert(std::size(names) == static_cast<std::size_t>(action::count));
    return names[static_cast<int>(which)];
}

std::string_view name_of(action_phase phase)
{
    // The texts aren't always the enumerators: `returning` reads "return".
    static constexpr std::string_view names[] = {"", "query", "move", "settle", "hold", "fire", "retreat", "reload_cover",
        "reload", "hit_cover", "wait", "out", "exposed", "return", "look"};
    static_assert(std::size(names) == static_cast<std::size_t>(action_phase::count));
    return names[static_cast<int>(phase)];
}

std::string_view name_of(route_phase phase)
{
    static constexpr std::string_view names[] = {"plan", "run", "fight", "look"};
    static_assert(std::size(names) == std::size_t(route_phase::count));
    return names[static_cast<int>(phase)];
}

}

namespace {

// Makes a callback for the tree from one that wants the NPC's record.
template <typename Result, typename... More>
std::function<Result(ai::bt_context&, More...)> with_record(std::function<Result(ai::execution_record&, More...)> body)
{
    // An empty callback must stay empty. Wrapped, it would look callable and throw
    // std::bad_function_call when called.
    if (!body)
        return nullptr;
    // The record is looked up at each call, so the node itself keeps no reference to an NPC.
    return [body = std::move(body)](ai::bt_context& context, More... more) { return body(execution_of(context), more...); };
}

}

ai::bt_definition ai_bt_action(ai::action which, ai::action_enter enter, ai::action_update update, ai::action_exit exit)
{
    ai::bt_definition made = ai_bt_action(
        std::string(name_of(which)), with_record(std::move(enter)), with_record(std::move(update)), with_record(std::move(exit)));
    // The enum's number, such as 5 for reload.
    made.tag = static_cast<int>(which);
    return made;
}
