// The twelve timers of an NPC.

#include "ai/core/ai_human.h"
#include "engine/space/collision.h"
#include "items/armed_weapon.h"
#include "items/weapons.h"
#include "npc/actors/npc.h"
#include "npc/actors/npc_dealings.h"
#include "npc/data/ammo_drops.h"
#include "npc/states/targets.h"
#include "progression/skill_factors.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/raid_map.h"

namespace {

void finish_reload(npc& self)
{
    // The AI may handle the end of the reload itself; only if it doesn't is the magazine filled
    // here, to the size that the attachments give.
    if (ai_commands_reload_complete(self))
        return;
    self.reloading = false;
    self.shooting = false;
    self.ammo_now = item_weapon_get_modded_magazine_size(self.arma_now, self.mod_container);
}

// Pushes the NPC to the right, out of a wall. It stays when there is no free place nearby, or only beyond a shore.
void leave_walls(npc& self)
{
    constexpr int farthest = 320;
    if (is_in_hub() || self.state == npc_state::human_no_move || self.state == npc_state::dummy)
        return;
    // Begins at 0, so an NPC that isn't in a wall stays put, and tries up to 321 places one unit
    // apart. Water is tested before walls: the first wet place ends the search, even if free
    // ground lies beyond.
    for (double way = 0; way <= farthest; ++way) {
        const point place = self.position() + point{way, 0};
        if (is_water_at(place))
            return;
        if (!overlap_at(self, place, family::solid))
            return self.set_position(place);
    }
}

void consider_giving_up(npc& self)
{
    constexpr double near = 300, until_next_thought = 90;
    if (ai_human_migrated(self))
        return;
    // The path stops even when the NPC keeps its target and only thinks again later.
    self.stop_path();
    const instance* const sought = self.target.active();
    if (sought && !(self.target_relation == relation::hostile && distance(self.position(), sought->position()) < near))
        return self.set_timer(npc::timer_give_up, until_next_thought);
    self.state = npc_get_state_patrol(self.npc_id);
    self.target = nullptr;
    self.search_target_id = nullptr;
}

void apply_player_skills(npc& self)
{
    // Computed from base values that stay unchanged, so running this again doesn't pile up the
    // factors: a base of 100 and a factor of 1.5 give 150 each time.
    self.alert_player_max = self.alert_player_max_value * sk_k(sk::en_long_detection);
    self.timer_visible_max = npc::frames_before_fading * sk_k(sk::en_longer_visible);
}

}

// Numbers without a case of their own go on to the base class.
void npc::on_timer(int number)
{
    switch (number) {
    case timer_reload: return finish_reload(*this);
    case timer_fire_interval: shooting = false; return;
    case timer_hit_flash: shader_hit = hit_flash::none; return;
    case timer_unstuck: return leave_walls(*this);
    case timer_bite_immunity: hit = false; return;
    case timer_give_up: return consider_giving_up(*this);
    case timer_hunt_player: return npc_force_moving_towards_player(*this);
    case timer_parking:
        // An NPC made `dummy` here is also left in place by leave_walls().
        if (raid_map() && !raid_is_playable())
            state = npc_state::dummy;
        return;
    case timer_recovery:
        if (!ai_human_migrated(*this))
            state = npc_get_state_patrol(npc_id);
        return;
    case timer_settle: can_talk = true; return;
    case timer_quest_offers: apply_player_skills(*this); return npc_load_quest_offers(*this);
    case timer_supplies:
        // Without a weapon `ammo_id_now` stays as it was, but the trader's stock is still loaded.
        if (item_exists(arma_now))
            ammo_id_now = npc_get_ammo_drop(item_weapon_get_ammo(arma_now), npc_id);
        return npc_load_trader_stock(*this);
    default: return instance::on_timer(number);
    }
}
