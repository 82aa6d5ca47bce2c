#pragma once
// All that the AI keeps about one person. The NPC owns it; it is never saved, and no script sees it. Others hold the NPC's handle
// and look the record up, because a change of weapon replaces it.

#include "ai/behaviours/daily_life/aim_reaction.h"
#include "ai/behaviours/daily_life/routes.h"
#include "ai/behaviours/daily_life/routines.h"
#include "ai/behaviours/daily_life/scene_posts.h"
#include "ai/behaviours/fighting/grenade_tactic.h"
#include "ai/behaviours/moving/withdrawal.h"
#include "ai/behaviours/searching/assignments.h"
#include "ai/behaviours/searching/investigation.h"
#include "ai/behaviours/tactics/combat_record.h"
#include "ai/behaviours/tactics/cover_assessment.h"
#include "ai/core/action_data.h"
#include "ai/core/actions.h"
#include "ai/core/ai_world.h"
#include "ai/core/bridge.h"
#include "ai/core/commands.h"
#include "ai/core/danger.h"
#include "ai/core/team.h"
#include "ai/perception/perception.h"
#include "ai/profile/profile.h"
#include "npc/actors/npc.h"

namespace ai {

// The circle that bounds every goal and every path.
struct home_assignment {
    point place;
    double radius = 0;
    home_reason reason = home_reason::spawn;
};

struct execution_record {
    execution_record(::npc& self, resolved_profile resolved)
        : npc(self), npc_id(self.npc_id), weapon(self.arma_now), profile(std::move(resolved))
    {
    }
    execution_record(const execution_record&) = delete;

    ::npc& npc;
    npc_key npc_id;  // this and `weapon` are what the NPC had when the record was built
    item_id weapon;
    resolved_profile profile;

    int step = 0, last_dispatch_step = -1;
    double now = 0;  // in seconds; each dispatched step adds a sixtieth
    int decision_phase = 0;
    bool active = false;  // an action runs that has called `ai_human_action_enter`
    int decision_count = 0, enter_count = 0;
    bt_context tree_context;
    bt_reason deferred_cancel;  // of a cancel that was asked for while the tree was busy, and is done after its tick
    bt_reason cancelled_for;    // of the last cancel, until the next dispatch
    query_budget budget;

    random_stream rng;
    home_assignment assignment;
    knowledge_record knowledge;
    perception_record perception;
    command_record commands;
    combat_record combat;
    spatial_record spatial;
    bridge_record bridge;
    team_record team;
    danger_record compat;

    ai::duty duty = ai::duty::free;
    order_record order;
    withdrawal_record withdrawal;
    investigation_record investigation;
    std::optional<cover_assessment_record> cover_assessment;
    grenade_record grenade;
    routine_record routines;
    aim_reaction_record aim_reaction;
    scene_record scene;
    route_record route;

    const profile_config& config() const { return profile.config; }
    const trait_values& traits() const { return profile.personality.traits; }

    action running() const
    {
        const bt_node* const node = tree_context.active_node();
        return node ? static_cast<action>(node->tag) : action::none;
    }
    const action_data* running_data() const  // null between actions
    {
        const bt_slot* const slot = tree_context.active_slot();
        return slot ? &data_of(*slot) : nullptr;
    }
};

inline execution_record& execution_of(const bt_context& context) { return *static_cast<execution_record*>(context.user_data); }

}
