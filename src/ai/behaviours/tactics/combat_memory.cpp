/*
 * Records sights, shots and pressure in a fight and derives from them a reason to relocate. All
 * access goes through ai_human_memory, which drops the memory when the contact is gone and starts
 * another for a new target, so the callers need only test for null. Spots under pressure are also
 * retired, and ai_human_memory_avoid then rejects places near them until they are too old.
 */
#include "ai/behaviours/tactics/combat_memory.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/core/execution.h"

using ai::relocation_reason;

namespace {

constexpr int most_peeks = 3;
constexpr std::size_t most_retired = 3;

void note_progress(ai::execution_record& e)
{
    if (!e.combat.maneuver)
        return;
    e.combat.maneuver->progress_at = e.now;
    e.combat.maneuver->stalled = false;
}

}

std::string_view ai::name_of(relocation_reason reason)
{
    constexpr std::string_view names[] = {"", "hunter_change_angle", "stalled_contact", "player_focused_on_ally",
        "ally_covering_fire", "position_under_fire", "failed_peek", "repeated_enemy_peek", "relocate_after_exchange",
        "failed_local_angle", "seek_new_angle"};
    // The names are looked up by the enum's value, so a new reason needs its name at the same
    // position. This check catches a difference in number, not in order.
    static_assert(std::size(names) == std::size_t(relocation_reason::count));
    return names[static_cast<int>(reason)];
}

ai::combat_memory* ai_human_memory(ai::execution_record& e)
{
    std::optional<ai::combat_memory>& memory = e.combat.memory;
    if (!e.config().relocation.enabled)
        return nullptr;
    if (!e.knowledge.valid) {
        memory.reset();
        return nullptr;
    }
    if (!memory || memory->target != e.knowledge.target)
        memory = {.target = e.knowledge.target, .probe = {e.npc.position()}};
    // The pointer leads into the execution record. It must not be kept across a call that may
    // reset or replace the memory.
    return &*memory;
}

void ai_human_memory_sight(ai::execution_record& e, point seen, bool new_exposure)
{
    ai::combat_memory* const memory = ai_human_memory(e);
    if (!memory)
        return;
    const auto& rules = e.config().relocation;
    const double gap = e.now - memory->seen.at;
    // The first sight has a gap of at least 1000 seconds, because `seen.at` begins at -1000, and
    // so starts from 0. If it is a new exposure it counts 1; another at the same patch after a
    // sufficient gap makes 2, which is enough for ai_human_memory_reason.
    if (gap > rules.memory_seconds || distance(seen, memory->seen.place) > rules.patch_radius_px)
        memory->peeks = 0;
    if (new_exposure && gap >= rules.repeat_peek_gap_seconds)
        memory->peeks = std::min(most_peeks, memory->peeks + 1);
    // Each sight moves the time forward, not only a new exposure, so the gap is measured from the
    // latest sight. It must be stored after the comparisons above.
    memory->seen = {seen, e.now};
    note_progress(e);
}

void ai_human_memory_shot(ai::execution_record& e)
{
    ai_team_note_fire(e);
    if (ai::combat_memory* const memory = ai_human_memory(e))
        memory->shot = {e.npc.position(), e.now};
    note_progress(e);
}

void ai_human_memory_retire(ai::execution_record& e, point place, double at)
{
    ai::combat_memory* const memory = ai_human_memory(e);
    if (!memory)
        return;
    const auto& rules = e.config().relocation;
    std::vector<ai::remembered_spot>& retired = memory->retired;
    std::erase_if(retired, [&](const ai::remembered_spot& spot) { return e.now - spot.at > rules.memory_seconds; });
    for (auto spot = retired.rbegin(); spot != retired.rend(); ++spot)
        if (distance(spot->place, place) < rules.patch_radius_px) {
            // A spot nearby is renewed instead of added twice. Its time never goes back, even when
            // older pressure is reported late.
            spot->at = std::max(spot->at, at);
            return;
        }
    if (retired.size() >= most_retired)
        retired.erase(retired.begin());
    retired.push_back({place, at});
}

void ai_human_memory_pressure(ai::execution_record& e, relocation_reason reason, double age)
{
    ai::combat_memory* const memory = ai_human_memory(e);
    if (!memory)
        return;
    // The time is that of the event, not of the report. Pressure reported at 50 with an age of 2
    // is dated 48, so a relocation that ended at 49 has already dealt with it.
    memory->pressure = {e.npc.position(), e.now - age};
    memory->pressure_reason = reason;
    ai_human_memory_retire(e, memory->pressure.place, memory->pressure.at);
}

bool ai_human_memory_avoid(ai::execution_record& e, point place)
{
    const ai::combat_memory* const memory = ai_human_memory(e);
    const auto& rules = e.config().relocation;
    return memory && std::ranges::any_of(memory->retired, [&](const ai::remembered_spot& spot) {
        // The age is tested here as well, because old spots are removed only when another one is
        // retired.
        return e.now - spot.at <= rules.memory_seconds && distance(spot.place, place) < rules.patch_radius_px;
    });
}

relocation_reason ai_human_memory_reason(ai::execution_record& e)
{
    const ai::combat_memory* const memory = ai_human_memory(e);
    const auto& rules = e.config().relocation;
    if (!memory || ai_human_contact_age(e) > rules.contact_seconds)
        return relocation_reason::none;

    const auto counts = [&](const ai::remembered_spot& spot) {
        return spot.at > memory->consumed_at && e.now - spot.at <= rules.memory_seconds;
    };
    // An NPC that has since moved farther than min_move_px has already left the spot, and needs no
    // relocation because of it.
    const auto stands_at = [&](const ai::remembered_spot& spot) { return ai_human_distance(e, spot.place) <= rules.min_move_px; };
    if (counts(memory->pressure) && stands_at(memory->pressure))
        return memory->pressure_reason;
    // Pressure counts even with the contact in sight; the reasons below apply only when it is
    // hidden.
    if (e.knowledge.visible)
        return relocation_reason::none;
    if (memory->peeks >= 2 && counts(memory->seen))
        return relocation_reason::repeated_enemy_peek;
    if (counts(memory->shot) && stands_at(memory->shot))
        return relocation_reason::relocate_after_exchange;
    return relocation_reason::none;
}
