/*
 * Counts bullets that pass close to an NPC and turns a run of them from one shooter into a move
 * for cover. ai_human_near_miss keeps the run in e.combat.adaptation, ai_human_can_suppress tests
 * it against the present target, and ai_human_suppression_enter hands the shooter's place to the
 * move and ends the run.
 */
#include "ai/behaviours/moving/suppression.h"

#include "ai/behaviours/moving/adaptation.h"
#include "ai/behaviours/tactics/combat_memory.h"
#include "ai/behaviours/tactics/pressure.h"
#include "ai/core/execution.h"
#include "ai/spatial/places.h"

void ai_human_near_miss(ai::execution_record& e, const ai::hostile_event& event, double age)
{
    // Pressure is added before the checks, so it also counts when this move is disabled or cooling
    // down.
    ai_human_pressure_add(e, event, age, false);
    const auto& config = e.config().suppression;
    ai::adaptation_record& record = e.combat.adaptation;
    if (!config.enabled || age > config.window_seconds || record.miss_frame == event.frame)
        return;
    if (e.now < e.combat.adaptation_cooldowns[ai::adaptation_kind::suppression])
        return;

    const bool same_shooter = record.miss_threat && record.miss_threat->target == event.target;
    if (record.miss_count == 0 || e.now - record.miss_started > config.window_seconds || !same_shooter) {
        record.miss_count = 0;
        // The run starts when the shot fell, not when it was reported. With a window of 2 seconds,
        // a miss handled at 10 with an age of 0.5 starts the run at 9.5, and a miss after 11.5
        // begins a new one.
        record.miss_started = e.now - age;
    }
    record.miss_frame = event.frame;
    ++record.miss_count;
    if (record.miss_count >= config.near_misses && e.knowledge.target == event.target)
        ai_human_memory_pressure(e, ai::relocation_reason::position_under_fire, age);
    // Stored last, because same_shooter above compares the event with the previous shooter.
    record.miss_threat = {.valid = true, .target = event.target, .place = event.place};
}

bool ai_human_can_suppress(const ai::execution_record& e)
{
    if (!ai_human_adapt_ready(e, ai::adaptation_kind::suppression))
        return false;
    const auto& config = e.config().suppression;
    const ai::adaptation_record& record = e.combat.adaptation;
    if (record.active == ai::adaptation_kind::suppression)
        return true;
    return record.miss_threat && record.miss_threat->target == e.knowledge.target && record.miss_count >= config.near_misses
        && e.now - record.miss_started <= config.window_seconds && !e.commands.moving
        && ai_spatial_clear_line(e.npc.position(), record.miss_threat->place);
}

void ai_human_suppression_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_adapt_enter(e, slot, ai::adaptation_kind::suppression);
    ai::adaptation_record& record = e.combat.adaptation;
    if (record.miss_threat)
        data_of(slot).threat = *record.miss_threat;
    // A count of zero makes the next near miss start a new run, so one run does not set off two
    // moves.
    record.miss_count = 0;
}
