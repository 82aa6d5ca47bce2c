/*
 * Ends an NPC in two stages. npc::on_step calls npc_die once `hp` is used up or the fallout has
 * caught the NPC; everything that needs the living object happens there, and the object is
 * destroyed last. npc::on_destroy then calls npc_make_loss_known, unless `delete_npc` is set, so
 * those who searched for the NPC also hear of one that was destroyed without dying.
 */
#include "npc/actors/npc_death.h"

#include "ai/core/ai_human.h"
#include "core/find.h"
#include "dialogue/story_actions.h"
#include "environment/effects/blood.h"
#include "environment/effects/particle_registry.h"
#include "mods/mod_events.h"
#include "npc/actors/npc.h"
#include "npc/npc_roster.h"
#include "quests/quest_progress.h"
#include "world/location.h"

#include <algorithm>

namespace {

// Looked up by the name of the kind, not by `npc_id`. A kind without a row dies without a cry.
struct death_cry {
    std::string_view kind, sound;
};

// clang-format off
constexpr death_cry death_cries[] = {
    {"enemy_wolf_brown",  "snd_wolf_death1"},
    {"enemy_boar",        "snd_boar_death1"},
    {"enemy_boar_zombie", "snd_boar_death1"},
    {"enemy_ghoul",       "snd_ghoul_death1"},
    {"enemy_spider",      "snd_spider_death1"},
    {"enemy_big",         "snd_devourer_death1"},
};
// clang-format on

// The sound is bound to the place, because the NPC's own emitters end with the NPC.
void play_death_cry(const npc& self)
{
    constexpr falloff reach{64, 256, 1};
    constexpr double priority = 3;
    if (const auto* cry = find_in(death_cries, facts_of(self.kind()).name, &death_cry::kind))
        play_sound_at(sound_by_name(cry->sound), self.position(), reach, priority);
}

void note_death_in_story(const npc& self)
{
    if (self.npc_id == "forest_trader")
        story_actions_done()[story_forest_trader_killed] = true;
    else if (self.npc_id == "junk_trader")
        story_actions_done()[story_junk_trader_killed] = true;
}

// An NPC without a slot in the raid's roster returns early, so it leaves no blood here either.
void leave_roster(const npc& self)
{
    constexpr int drops = 7;
    if (std::ranges::none_of(raid_npc_roster(), [&](const roster_slot& slot) { return slot.id.id() == self.id(); }))
        return;
    roster_mark_dead(self);
    part_create_blood(self.position(), 0, 360, drops);
}

}

void npc_die(npc& self)
{
    // An NPC that the fallout kills may still have had `hp` left. After this, tests for `hp` above
    // 0 fail for it too.
    constexpr double dead_hp = -100;
    self.hp = dead_hp;
    if (self.dead_outside_game_window)  // only mods set it
        self.create_item_in_chest = false;
    if (self.play_sound_death)
        play_death_cry(self);
    if (self.npc_id == "infestation_1")
        burst_particles(particle_slot::nest_blood, square_around(self.position(), 0), particle_amount(particle_slot::nest_blood));
    note_death_in_story(self);
    leave_roster(self);
    // The flag is set before the mods are called, so a second npc_die for the same NPC sends no
    // second event.
    if (!std::exchange(self.npc_died_event_sent, true))
        mods_perform_event_about(self, "npc_died", self, self.npc_id, self.id_of_the_killer.id(), false, self.x(), self.y());
    destroy(self);
}

void npc_make_loss_known(const npc& gone)
{
    ai_team_announce_death(gone);
    for (npc& other : each_npc()) {
        if (&other == &gone)
            continue;
        // The tree AI is told of each loss and sorts out itself what that means. For the others,
        // `search_target_id` decides whether they go back to their patrol.
        if (ai_human_migrated(other)) {
            ai_human_target_destroyed(other, gone);
        } else if (other.search_target_id.id() == gone.id()) {
            other.search_target_id = nullptr;
            other.stand_still();  // or it would wander off at the speed of its leap
            other.state = npc_get_state_patrol(other.npc_id);
        }
    }
    if (gone.quest_contract_is_me && is_in_raid())
        quest_count_contract(gone.quest_contract_grid_pos, gone.kind());
}
