// How an NPC of the weighted AI learns of enemies from its allies.

#include "ai/core/ai_human.h"
#include "npc/actors/solid_movement.h"
#include "npc/states/targets.h"
#include "npc/weighted_ai/weighted_ai.h"

namespace {

// The knowledge of an NPC after it has heard its allies.
struct hearsay {
    handle<> target;
    point last_seen;
    bool take_cover = false, chase = false;
    bool settled = false;  // no further ally is asked
};

// Runs only while the NPC has no enemy of its own. If it already has some target, an ally that was
// hit by a silenced shot and never saw its target passes on just that target: the NPC takes cover,
// keeps its own `last_seen`, and asks on, so a later ally can still settle the matter.
void learn_of_enemy(const npc& self, const npc& ally, hearsay& heard)
{
    constexpr int hit_by_silenced_shot = 2;
    heard.target = ally.target;
    const bool ally_only_felt_it = self.target.active() && !ally.weighted->target_visto_prima_volta;
    if (ally_only_felt_it) {
        heard.take_cover = ally.just_shot == hit_by_silenced_shot;
        if (heard.take_cover)
            return;
    }
    heard.last_seen = ally.last_seen;
    heard.settled = true;
}

void compare_sightings(const npc& self, const npc& ally, hearsay& heard)
{
    if (ally.weighted->target_visto && !self.weighted->target_visto) {
        // Without a line of sight to the ally, the NPC heads for the ally itself; otherwise it
        // takes over the point where the ally last saw the target.
        heard.chase = !instance_line_of_sight(ally.position(), self);
        heard.last_seen = heard.chase ? ally.position() : ally.last_seen;
    }
    heard.settled = self.weighted->target_visto_prima_volta || ally.weighted->target_visto_prima_volta;
    heard.take_cover = !heard.settled;
}

}

void enemy_alert_others(npc& self)
{
    constexpr double earshot = 260;
    if (ai_human_migrated(self))
        return;
    weighted_mind& mind = *self.weighted;
    hearsay heard{self.target, self.last_seen, mind.must_take_cover};
    for (npc& ally : each_npc()) {
        // `ai_team_legacy_report` stands first so that it runs for every NPC, even after the
        // matter is settled.
        if (ai_team_legacy_report(self, ally) || heard.settled || &ally == &self || ally.faction != self.faction
            || distance(self.position(), ally.position()) >= earshot || !ally.target.active())
            continue;
        if (!has_enemy(self) && has_enemy(ally))
            learn_of_enemy(self, ally, heard);
        if (self.target == ally.target)
            compare_sightings(self, ally, heard);
    }
    // Written back only after the loop, so each ally is compared with what the NPC knew before.
    mind.chase_new_target_location = heard.chase;
    self.last_seen = heard.last_seen;
    self.target = heard.target;
    mind.must_take_cover = heard.take_cover;
}
