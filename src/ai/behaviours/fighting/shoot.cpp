#include "ai/behaviours/fighting/shoot.h"

#include "ai/behaviours/tactics/openings.h"
#include "ai/core/execution.h"

namespace {

struct burst_scratch {
    bool opening_declined = false;
};

// True when an opening has come up since the burst began. The choice of tactic may have preferred a shot to an opening that was
// ready; that one must not end the burst at once.
bool opening_is_new(ai::execution_record& e, ai::bt_slot& slot)
{
    const bool ready = ai_human_opening_ready(e);
    bool& declined = data_of(slot).own<burst_scratch>().opening_declined;
    declined = ready && (declined || e.now == slot.started_at);
    return ready && !declined;
}

}

double ai_human_shoot_weight(const ai::execution_record& e, const ai::situation& facts)
{
    const auto& tactics = e.config().tactics;
    return facts.visible && !facts.off_screen ? tactics.shoot_weight + tactics.patience_weight * e.traits().patience : 0;
}

double ai_human_burst_seconds(const ai::execution_record& e)
{
    const auto& firing = e.config().firing;
    const double reaction = (e.commands.reflex_required + 1) / frames_a_second;
    return std::min(firing.burst_max_seconds, std::max(firing.burst_min_seconds, reaction + firing.burst_extra_seconds));
}

ai::bt_status ai_human_shoot(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_commands_stop(e, slot.token);
    if (!e.knowledge.valid || !e.knowledge.visible || opening_is_new(e, slot))
        return ai::bt_status::success;
    ai_commands_aim(e, slot.token, e.knowledge.place);
    ai_commands_fire(e, slot.token);
    const bool over = e.npc.ammo_now <= 0 || e.now - slot.started_at >= ai_human_burst_seconds(e);
    return over ? ai::bt_status::success : ai::bt_status::running;
}
