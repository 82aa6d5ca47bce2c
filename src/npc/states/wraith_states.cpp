// The states of living anomalies: the two wraiths and the violet crystal. They drift about their prey and strike from afar.

#include "combat/bullets/bullet.h"
#include "combat/bullets/npc_damage.h"
#include "environment/effects/electric_arc.h"
#include "foundation/helpers.h"
#include "game_ui/hud/overlays.h"
#include "npc/actors/bites.h"
#include "npc/states/beast_mind.h"
#include "npc/states/monster_moves.h"
#include "npc/states/monster_targets.h"
#include "npc/states/state_table.h"
#include "player/player.h"

namespace {

// `strike` runs in every frame with prey in view, and each attack keeps its own pace by a draw or
// a counter. Without prey there is no strike, and `mutant_target_not_in_sight` takes over.
void haunt(npc& self, int spread, void (*strike)(npc& self, instance& prey))
{
    instance* const prey = look_for_prey(self);
    if (!prey)
        return mutant_target_not_in_sight(self);
    stalk(self, *prey, spread);
    strike(self, *prey);
    // A new goal is drawn only within 8 px of the old one, so the drift keeps a direction instead
    // of trembling.
    if (is_at_goal(self, 8))
        self.move_point = jittered(prey->position(), spread);
    steer_to_goal(self);
}

void throw_fire(npc& self, instance& prey)
{
    // The draw is made in each frame: a `prob_attac` of 2 would give one bullet in 50 frames on
    // average.
    if (chance(self.beast->prob_attac))
        bullet_create(bullet_kind::wraith_fire, self.position(), direction(self.position(), prey.position()),
            self.beast->bullet_spd, self.beast->damage_bullet, self, self.faction);
}

// Lightning passes any armour.
void throw_lightning(npc& self, instance& prey)
{
    constexpr double reach = 96;
    if (distance(self.position(), prey.position()) >= reach || !chance(self.beast->prob_attack1))
        return;
    create_lightning(self.position(), prey.position());
    player* const victim = dynamic_cast<player*>(&prey);
    if (!victim)
        return npc_damage(prey, self.beast->dmg_attack1, &self);
    // The arc is drawn to any prey within reach, but a player who is dead or not local isn't hurt
    // here.
    if (victim->is_local() && victim->hp > 0) {
        show_hit();
        monster_hurts_player(self, *victim, self.beast->dmg_attack1, "mutant_ranged");
    }
}

void throw_shard(npc& self, instance& prey)
{
    constexpr double speed = 2, damage = 5;
    // The counter moves only while there is prey, because `haunt` returns before the strike
    // without it. A pause in the hunt keeps the count.
    if (++self.beast->timer_bullet_now < self.beast->timer_bullet_max)
        return;
    self.beast->timer_bullet_now = 0;
    const double aim = direction(self.position(), prey.position());
    bullet& shard = bullet_create(bullet_kind::crystal_violet, self.position(), aim, speed, damage, self, self.faction);
    shard.set_angle(aim);
    shard.target = prey;
}

}

npc_state_rows wraith_states()
{
    // The lambdas capture nothing, so each can stand beside a plain function in a row.
    static constexpr npc_state_row rows[] = {
        {npc_state::wraith_fire_patrol, state_enemy_mutant_patrol},
        {npc_state::wraith_electric_patrol, state_enemy_mutant_patrol},
        {npc_state::wraith_fire_alert, [](npc& self) { haunt(self, 128, throw_fire); }},
        {npc_state::wraith_electric_alert, [](npc& self) { haunt(self, 64, throw_lightning); }},
        {npc_state::crystal_violet_alert, [](npc& self) { haunt(self, 64, throw_shard); }},
    };
    return rows;
}
