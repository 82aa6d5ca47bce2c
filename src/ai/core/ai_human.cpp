#include "ai/core/ai_human.h"

#include "core/log.h"
#include "npc/actors/npc.h"

void ai_human_initialize(npc&) { NOT_BUILT("people who think"); }
void ai_human_before_step(npc&) { NOT_BUILT("people who think"); }

bool ai_human_dispatch(npc& self)
{
    NOT_BUILT("people who think: they fight by the older states meanwhile");
    if (!self.ai_is_human || (self.faction == factions::mutants && self.npc_id != "rotking"))
        return false;
    self.state = npc_state::human_patrol;
    return true;
}

void ai_human_cancel(npc&, std::string_view) { NOT_BUILT("people who think"); }

bool ai_human_migrated(const npc&)
{
    NOT_BUILT("people who think");
    return false;
}

void ai_human_ingest(npc&, const instance&, point, std::string_view, double) { NOT_BUILT("people who think"); }
void ai_human_target_destroyed(npc&, const npc&) { NOT_BUILT("people who think"); }
void ai_team_announce_death(const npc&) { NOT_BUILT("squads"); }

bool ai_team_legacy_report(const npc&, npc&)
{
    NOT_BUILT("squads");
    return false;
}

bool ai_commands_reload_complete(npc&)
{
    NOT_BUILT("reloads of the AI");
    return false;
}

bool ai_routines_animation_step(instance&)
{
    NOT_BUILT("idle routines of the AI");
    return false;
}

bool ai_grenade_animation_step(instance&)
{
    NOT_BUILT("throws of the AI");
    return false;
}

key ai_loot_tier_get(const npc& self)
{
    NOT_BUILT("loot tiers of roaming groups");
    return npc_get_chest_dropped(self.npc_id);
}

void ai_roaming_body_dropped(instance&, instance_id) { NOT_BUILT("roaming groups"); }
