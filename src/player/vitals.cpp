/*
 * Advances the player's vitals by one frame and offers them to saving and to other code. The
 * frame's step first sets the skill factors, then derives stamina, health, radiation, hunger and
 * thirst, which read those factors. Limits are worked out before the values that they bound. While
 * the exit screen exists, these changes stop and little more than the clamping of energy and
 * thirst goes on. Saving takes a snapshot of the same fields.
 */
#include "player/vitals.h"

#include "engine/audio/kept_sounds.h"
#include "foundation/difficulty.h"
#include "foundation/save_database.h"
#include "inventory/inventory_target.h"
#include "items/item_getters.h"
#include "mods/mod_reports.h"
#include "player/harm_barks.h"
#include "player/item_arms.h"
#include "player/player.h"
#include "progression/experience.h"
#include "progression/perks.h"
#include "progression/skill_factor_table.h"
#include "progression/skill_factors.h"
#include "progression/skills.h"
#include "world/families.h"
#include "world/location.h"
#include "world/raid_tally.h"
#include "worldgen/map_generator.h"

namespace {

// Rates are those of one frame.
constexpr double base_stamina = 100, stamina_regeneration = 0.18;
// At 60 frames a second, fatigue falls by 1.85 a minute. With all factors at 1, a full 100 of
// energy lasts 200000 frames, about 56 minutes, and 100 of thirst lasts 150000, about 42 minutes.
constexpr double fatigue_rate = 1.85 / 3600, hunger_rate = 1 / 2000.0, thirst_rate = 1 / 1500.0;
constexpr double worst_bleed = 3, least_bleed = 0.1, bleed_damage = 0.02;
constexpr double least_hp_in_hub = 10, heartbeat_hp = 20;
constexpr double most_radiation = 15, frames_an_hour = 216000;  // a cell's radiation is the dose of an hour
constexpr double well_nourished = 50, sated = 100;

void reward_nutritionist(const player& self)
{
    const double level = skill_get_level(legacy_skill::nutritionist);
    // With energy or thirst below 50, the two factors are left as they are. Otherwise they are set
    // before stamina and health are computed from them in the same frame.
    if (level < 0 || self.energy < well_nourished || self.thirst < well_nourished)
        return;
    for (const sk factor : {sk::nutritionist_hp, sk::nutritionist_stamina})
        sk_k_set(factor, nutritionist_factor(factor, level));
}

void step_stamina(player& self)
{
    self.stamina_max_total =
        base_stamina + sk_k(sk::stamina) + sk_k(sk::nutritionist_stamina) + injector_factor(injector_effect::stamina_max);
    self.stamina += stamina_regeneration * sk_k(sk::stamina_regen) + injector_factor(injector_effect::stamina_regen);
    if (!is_out_of_world(self.state))
        self.fatigue -= fatigue_rate;
    // Here fatigue_max is the lower bound and fatigue_start the upper. If the two cross,
    // std::clamp would be undefined, whereas this form gives fatigue_start.
    self.fatigue = std::min(std::max(self.fatigue, self.fatigue_max), self.fatigue_start);  // a mod may let the two cross
    // Only fatigue below zero costs stamina: a total of 100 with a fatigue of -30 leaves a maximum
    // of 70, while any positive fatigue leaves 100.
    self.stamina_max = std::max(0.0, self.stamina_max_total + std::min(0.0, self.fatigue));
    self.stamina = std::clamp(self.stamina, 0.0, self.stamina_max);
}

void step_bleeding(player& self)
{
    self.bleed = std::min(self.bleed - injector_factor(injector_effect::bleed_rec), worst_bleed);
    // Recovery may push the value below zero, and this also brings it back to 0.
    if (injector_factor(injector_effect::bleed_immune) > 0 || self.bleed <= least_bleed)
        self.bleed = 0;
    // Treatment suspends the damage but not the recovery above.
    if (player_is_medicating(self))
        return;
    // The cause is recorded only in the frame in which health crosses zero, so bleeding on a body
    // that is already dead doesn't replace another cause.
    const bool was_alive = self.hp > 0;
    // Damage goes by whole steps: a bleed of 1.2 counts as 2 and costs 0.04 health a frame, and
    // the worst costs 0.06.
    self.hp -= std::ceil(self.bleed) * bleed_damage;
    if (was_alive && self.hp <= 0)
        raid_tally_now().last_damage_source = "bleed";
}

void step_health(player& self)
{
    self.wound = std::clamp(self.wound, 0.0, worst_wound);
    self.hp_regen = injector_factor(injector_effect::hp_regen);
    self.hp_max_total = std::ceil(difficulty_get(difficulty::pro_player_health) + sk_k(sk::hp) + sk_k(sk::nutritionist_hp)
        + injector_factor(injector_effect::max_hp));
    step_bleeding(self);
    mods_player_heal(self, self.hp_regen + sk_k(sk::restore_hp));
    self.hp_max = std::max(0.0, self.hp_max_total - self.wound);
    // The limit comes last, after bleeding and healing. In the hub, health is held at 10 or more
    // unless wounds have pushed the maximum below that.
    self.hp = std::min(std::max(self.hp, is_in_hub() ? least_hp_in_hub : 0), self.hp_max);
}

// At the feet, and never in the grid's outermost cells.
double ground_radiation(const player& self, const map_generator& map)
{
    constexpr double cell = 8, to_the_feet = 8;
    const auto& cells = map.grid_radiation;
    // With 100 columns, index 0 becomes 1 and index 99 becomes 98.
    const auto inside = [](int index, int size) { return std::max(1, std::min(index, size - 2)); };
    return cells.get(
        inside(cell_of(self.x(), cell), cells.columns()), inside(cell_of(self.y() + to_the_feet, cell), cells.rows()));
}

void step_radiation(player& self)
{
    // The loading screen waits until the player goes on, so the radiation of the ground counts only from then on.
    const map_generator* const map = raid_is_playable() && !map_is(area_id::prologue) ? raid_map() : nullptr;
    // Good armour can make this negative. The dose is then held at 0. A cell of 300 with armour of
    // 100 gives 200 an hour, which with no other factors reaches the limit of 15 in four and a
    // half minutes.
    self.radiation_nella_pos_attuale = map ? ground_radiation(self, *map) - item_armor_get_radiation(self.armor_now) : 0;
    double dose = std::clamp(self.radiation_nella_pos_attuale / frames_an_hour, 0.0, 1000.0);
    if (skill_hunter_obtained("stalker"))
        dose *= skills_hunter_data("stalker", "radiation_reduction_multiplier");
    self.radiation_accumulata += dose + sk_k(sk::restore_rad) - injector_factor(injector_effect::rad_regen);
    self.radiation_accumulata = std::clamp(self.radiation_accumulata, 0.0, most_radiation);
    if (map)
        player_play_radiation_sound(self, self.radiation_nella_pos_attuale - injector_factor(injector_effect::rad_def));
}

void step_hunger_and_thirst(player& self)
{
    if (is_out_of_world(self.state))
        return;
    // In the hub nothing is used up, but the effects of injections still count.
    const double rate = is_in_hub() ? 0 : difficulty_get(difficulty::pro_hunger_thirst_rate);
    self.energy += injector_factor(injector_effect::hunger_regen) - hunger_rate * sk_k(sk::rate_hunger) * rate;
    self.thirst += injector_factor(injector_effect::thirst_regen) - thirst_rate * sk_k(sk::rate_thirst) * rate;
}

void beat_heart(const player& self)
{
    if (self.hp < heartbeat_hp && self.state != player_state::dead)
        keep_sound_playing(sound_by_name("snd_heart"), 2);
}

}

void player_step_personal_stats(player& self)
{
    // A NaN would pass through std::clamp unchanged, because every comparison with it is false,
    // and stamina could not recover from it.
    if (std::isnan(self.stamina))
        self.stamina = 0;
    if (!exists(family::exit_screen)) {
        reward_nutritionist(self);
        step_stamina(self);
        step_health(self);
        step_radiation(self);
        step_hunger_and_thirst(self);
        skills_clamp_levels();
        beat_heart(self);
        player_harm_bark_step(self);
        ++self.frames_since_last_swap_weapon;
    }
    self.energy = std::clamp(self.energy, 0.0, sated);
    self.thirst = std::clamp(self.thirst, 0.0, sated);
    if (!experience_get_for_level(experience_get_level()))
        experience().xp = 0;
}

void player_play_radiation_sound(player& self, double level)
{
    // The thresholds are exclusive: exactly 200 still plays the low sound, and exactly 400 the
    // medium one.
    const char* const name = level > 400 ? "snd_radiation_high" : level > 200 ? "snd_radiation_medium" : "snd_radiation_low";
    const asset_id chosen = level > 0 ? sound_by_name(name) : no_asset(asset_category::sound);
    self.radiation_is_loud = level > 200;
    // Nothing changes while the right sound is playing or silence continues. A sound that has run
    // out is started again, which keeps it going for as long as the level lasts.
    if (chosen == self.radiation_sound && (level <= 0 || is_playing(self.radiation_voice)))
        return;
    stop_sound(self.radiation_voice);
    self.radiation_sound = chosen;
    self.radiation_voice = level > 0 ? play_sound(chosen, 10) : voice{};
}

std::optional<player_vitals> player_get_vitals()
{
    const player* p = local_player();
    if (!p)
        return std::nullopt;
    return player_vitals{
        p->hp_max, p->hp, p->stamina_max, p->wound, p->fatigue, p->energy, p->thirst, p->radiation_accumulata, p->position()};
}

double player_money()
{
    const player* p = local_player();
    return p ? p->player_money : 0;
}

void save_player_status()
{
    const auto vitals = player_get_vitals();
    // Leaves before the database is opened, so without a player nothing is written and no open
    // database is left behind.
    if (!vitals)
        return;
    db_open(inventory_target_db());
    db_write("player", "hp_max", vitals->hp_max);
    db_write("player", "hp", vitals->hp);
    db_write("player", "stamina_max", vitals->stamina_max);
    db_write("player", "wound", vitals->wound);
    db_write("player", "fatigue", vitals->fatigue);
    db_write("player", "energy", vitals->energy);
    db_write("player", "thirst", vitals->thirst);
    db_write("player", "radiation", vitals->radiation);
    db_write("stats", "money", player_money());
    // The place is stored only in the hub, so a save made elsewhere keeps the last stored hub
    // position.
    if (is_in_hub()) {
        db_write("player", "x", vitals->place.x);
        db_write("player", "y", vitals->place.y);
    }
    db_close();
}
