#pragma once
// The scratch data of an action, which is new at every entry. What other files read has a
// member here; an action keeps the rest in structs of its own:
//
//     ai::action_data& data = data_of(slot);
//     data.phase = ai::action_phase::query;
//     data.own<peek_scratch>().exposed_at = -1;

#include "ai/spatial/relocation_route.h"
#include "ai/tree/behaviour_tree.h"

#include <any>
#include <forward_list>

namespace ai {

enum class tactic;

enum class action_phase : std::uint8_t {
    none,
    query,
    move,
    settle,
    hold,
    fire,
    retreat,
    reload_cover,
    reload,
    hit_cover,
    wait,
    out,
    exposed,
    returning,
    look,
    count
};
enum class prepare_mode : std::uint8_t { none, assess, grenade, magazine, reload, done };
enum class route_phase : std::uint8_t { plan, run, fight, look, count };
std::string_view name_of(action_phase phase);  // empty for none
std::string_view name_of(route_phase phase);

struct action_data : bt_data {
    action_phase phase = action_phase::none;
    ai::tactic tactic{};
    bool fire = false;             // a peek that shoots
    bool fighting = false;         // the NPC met the enemy on its way, and stands and fires
    bool gain_local = false;       // an angle is looked for nearby
    bool close_aim_watch = false;  // the NPC notices a player who aims from close by, even with its back turned

    // These belong to a move to a place that a search has found.
    threat_point threat;
    std::optional<spatial_result> result;
    double until = 0;
    double busy_since = -1;  // since when somebody stands on the place
    bool tracking_attempt = false;
    std::optional<ai::tracking_correction> tracking_correction;

    // These belong to the preparation of an advance.
    prepare_mode mode = prepare_mode::none;
    bool hidden = false;  // the contact was out of sight at its start

    // These belong to a relocation in several legs.
    bool route_mode = false;
    ai::route_phase route_phase = ai::route_phase::plan;
    std::optional<ai::route_plan> route_plan;
    std::size_t route_leg = 0;  // the one that the NPC walks

    // Returns the action's struct of type T, which is made at its first use. Functions that several actions share can keep a
    // struct of their own beside it.
    template <typename T> T& own()
    {
        for (std::any& kept : own_)
            if (T* const found = std::any_cast<T>(&kept))
                return *found;
        return own_.emplace_front().emplace<T>();
    }

private:
    std::forward_list<std::any> own_;
};

// For data that must outlive its action; it may be put back into `slot.data` later.
inline std::shared_ptr<action_data> shared_data_of(bt_slot& slot)
{
    if (!slot.data)
        slot.data = std::make_shared<action_data>();
    return std::static_pointer_cast<action_data>(slot.data);
}

inline action_data& data_of(bt_slot& slot) { return slot.data ? static_cast<action_data&>(*slot.data) : *shared_data_of(slot); }

inline const action_data& data_of(const bt_slot& slot)
{
    static const action_data untouched;
    return slot.data ? static_cast<const action_data&>(*slot.data) : untouched;
}

}
