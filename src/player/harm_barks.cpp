/*
 * Compares the player's condition with what was seen in the step before and queues a spoken line
 * when something gets worse. The judges only put line numbers into the queue; speak_next takes
 * them out one at a time, when the player has no text showing. Queue, cooldowns and earlier
 * conditions all live in the player, so priming has to come before the first step.
 */
#include "player/harm_barks.h"

#include "core/find.h"
#include "foundation/settings.h"
#include "game_ui/hud/speech_text.h"
#include "inventory/placements.h"
#include "player/item_arms.h"
#include "player/loadout.h"
#include "player/player.h"
#include "world/location.h"

namespace {

// The values index `channels` and the player's cooldowns and earlier conditions, so their order
// must match the table's rows.
enum channel : int { bleeding, hunger, thirst, fatigue, radiation, low_health, wound, armor_wear, weapon_wear };

struct channel_row {
    const char* sound;
    int line;      // a wear channel's second stage has the next one
    int cooldown;  // frames
};
// clang-format off
constexpr channel_row channels[harm_channel_count] = {
    {"snd_player_bleed", 38, 120},
    {"snd_player_hunger", 39, 120},
    {"snd_player_thirst", 40, 120},
    {"snd_player_fatigue", 41, 120},
    {nullptr, 42, 600},
    {nullptr, 43, 120},
    {"snd_player_wound", 44, 120},
    {nullptr, 45, 18000},
    {nullptr, 47, 18000},
};
// clang-format on

constexpr double alarming = 20;  // of food, water, rest and health

// Cuts off the fraction: a wound of 25 is band 2, and one of 30 is band 3.
int wound_band(const player& self) { return static_cast<int>(self.wound / 10); }

void queue(player& self, int line)
{
    if (!contains(self.harm_bark_queue, line))
        self.harm_bark_queue.push_back(line);
}

void fire(player& self, channel which)
{
    // An onset during the cooldown is dropped, not postponed, because the judges record the
    // condition as seen all the same.
    if (self.harm_bark_cd[which] > 0)
        return;
    const channel_row& row = channels[which];
    self.harm_bark_cd[which] = row.cooldown;
    if (row.sound)
        play_sound(sound_by_name(row.sound), 4);
    queue(self, row.line);
}

void judge_edge(player& self, channel which, bool holds)
{
    if (holds && !self.harm_bark_was[which])
        fire(self, which);
    self.harm_bark_was[which] = holds;
}

// Fires at the onset, and again for each tier that is worse than the one announced.
void judge_tiers(player& self, channel which, bool holds, int tier, int& announced)
{
    // While the condition holds, the announced tier only rises: after tier 3, a drop to 2 and a
    // return to 3 stay silent.
    if (!holds) {
        announced = 0;
    } else if (!self.harm_bark_was[which] || tier > announced) {
        fire(self, which);
        announced = tier;
    }
    self.harm_bark_was[which] = holds;
}

// Worn gear is brought up again whenever the cooldown has run out.
void judge_wear(player& self, channel which, loadout_slot slot, double damaged, double failing, int& stage_before)
{
    const double durability = player_loadout_get_durability(self, slot);
    const int stage = (durability < damaged) + (durability < failing);
    // A worse stage speaks at once, even during the cooldown.
    if (stage > 0 && (stage > stage_before || self.harm_bark_cd[which] <= 0)) {
        queue(self, channels[which].line + stage - 1);
        self.harm_bark_cd[which] = channels[which].cooldown;
    }
    stage_before = stage;
}

void speak_next(player& self)
{
    if (self.harm_bark_queue.empty() || speech_text_of(self))
        return;
    draw_npc_text(self, self.harm_bark_queue.front());
    self.harm_bark_queue.erase(self.harm_bark_queue.begin());
}

}

void player_harm_barks_prime(player& self)
{
    // These limits must equal those of the step, or its first comparison would see an onset.
    self.harm_bark_was[hunger] = self.energy < alarming;
    self.harm_bark_was[thirst] = self.thirst < alarming;
    self.harm_bark_was[fatigue] = self.fatigue < alarming;
    self.harm_bark_was[low_health] = self.hp < alarming;
    self.harm_bark_was[wound] = self.wound > 0;
    self.harm_bark_wound_band = wound_band(self);
}

void player_harm_bark_step(player& self)
{
    if (!settings_get(setting::harm_warnings) || is_in_hub() || self.state == player_state::start
        || self.state == player_state::dummy) {
        // The earlier conditions stay as they were, so hunger that begins meanwhile is still
        // announced afterwards.
        self.harm_bark_queue.clear();
        return;
    }
    for (int& frames : self.harm_bark_cd)
        frames = std::max(0, frames - 1);
    // In the prologue, all bleeding stops and all wounds heal later in this frame.
    const bool is_prologue = map_is(area_id::prologue);
    const bool is_bleeding = self.bleed > 0 && !is_prologue && !player_is_medicating(self);
    judge_tiers(self, bleeding, is_bleeding, int(self.bleed), self.harm_bark_bleed_tier);
    judge_edge(self, hunger, self.energy < alarming);
    judge_edge(self, thirst, self.thirst < alarming);
    judge_edge(self, fatigue, self.fatigue < alarming);
    judge_edge(self, radiation, self.radiation_is_loud);
    judge_edge(self, low_health, self.hp < alarming && !is_prologue);
    judge_tiers(self, wound, self.wound > 0 && !is_prologue, wound_band(self), self.harm_bark_wound_band);
    judge_wear(self, armor_wear, placement::armor, 50, 35, self.harm_bark_armor_state);
    judge_wear(self, weapon_wear, self.weapon_slot_now, 35, 20, self.harm_bark_weapon_state);
    if (self.hp > 0)
        speak_next(self);
}
