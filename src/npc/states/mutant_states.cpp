// The states of most monsters, with the attacks of ghouls, the devourer and the blink. Bites need no state; see actors/bites.h.

#include "combat/bullets/bullet.h"
#include "core/clock.h"
#include "environment/effects/particle_registry.h"
#include "foundation/helpers.h"
#include "npc/actors/solid_movement.h"
#include "npc/states/beast_mind.h"
#include "npc/states/manners.h"
#include "npc/states/monster_moves.h"
#include "npc/states/monster_targets.h"
#include "npc/states/navigation.h"
#include "npc/states/shooting.h"
#include "npc/states/state_table.h"
#include "worldgen/steps/steps.h"

namespace {

// Ghouls are told apart by npc_id, the devourer and the blink by their kind. rouse_ghouls() checks
// both, so not everything of the kind common_ghoul is roused.
const npc_key ghoul{"ghoul"}, greater_ghoul{"ghoul_2"};
constinit kind_ref blink{"enemy_blink"};

void mutant_patrol(npc& self)
{
    bullet_near(self);
    state_enemy_mutant_patrol(self);
}

// The monster runs at its prey, past it and back, which makes it hard to aim at.
void harry(npc& self, const instance& prey)
{
    self.target_seen = true;
    self.target_for_image_scale = prey.x();
    if (self.move_point.x == 0)
        self.move_point = jittered(prey.position(), 64);
    self.last_seen = prey.position();
    if (chance(npc_get_prob_move(self.npc_id)))
        head_for(self, jittered(prey.position(), 64));
    // Once within 8 px of its goal it picks another, up to 128 px from the prey on each axis. This
    // carries it past the prey instead of letting it stop there.
    if (distance(self.position(), self.move_point) < 8)
        head_for(self, jittered(prey.position(), 128));
    // The last draw wins: when it hits, the goal is the prey itself, whatever was chosen above.
    if (chance(npc_get_prob_attack(self.npc_id)))
        head_for(self, prey.position());
}

void hunt_as_ghoul(npc& self, double away)
{
    // A timer of 0 means not roused. rouse_ghouls() starts it at 1, and it counts up here until
    // the maximum sets it back to 0.
    if (self.beast->ghoul_buffed_timer > 0 && ++self.beast->ghoul_buffed_timer >= self.beast->ghoul_buffed_timer_max)
        self.beast->ghoul_buffed_timer = 0;
    if (away > 40 && away < 80 && self.beast->can_attack && chance(2))
        self.state = npc_state::ghoul_attack1;
}

void rouse_ghouls(npc& self)
{
    constexpr double reach = 80;
    if (++self.beast->ghoul_2_buff_timer < self.beast->ghoul_2_buff_timer_max)
        return;
    self.beast->ghoul_2_buff_timer = 0;
    create_particle(particle_slot::buff_ring, self.position() + point{15 * self.x_scale(), -6});
    // A ghoul that is already roused starts again from 1, so the effect is prolonged and does not
    // add up.
    for (npc& other : each_npc(common_ghoul))
        if (other.npc_id == ghoul && distance(self.position(), other.position()) < reach)
            other.beast->ghoul_buffed_timer = 1;
}

void hunt_as_devourer(npc& self, const instance& prey, double away)
{
    if (chance(0.2)) {
        self.beast->timer_ruggito = 0;
        self.state = npc_state::big_aggro;
    }
    // This is drawn independently of the roar above and comes later, so if both hit, the leap
    // decides the state. The speed set by lunge() is used up by big_attack1(), which moves the
    // devourer through collision().
    if (away > 32 && away < 80 && self.beast->can_attack && chance(20)) {
        spend_attack(self, self.beast->attack_recovery);
        lunge(self, prey, 3);
        self.state = npc_state::big_attack1;
    }
}

void hunt_as_blink(npc& self, double away)
{
    if (away >= 16 || !self.beast->can_attack)
        return;
    spend_attack(self, self.beast->attack_recovery);
    cry(self, any_sound("snd_blink_attack1"), 20);
    self.state = npc_state::blink_attack1;
}

void mutant_alert(npc& self)
{
    bullet_near(self);
    if (const instance* const prey = look_for_prey(self)) {
        const double away = distance(self.position(), prey->position());
        // The goal is chosen before the special attacks, which may then change the state.
        // follow_goal() still runs in the same call, so the attack states have to stop the path
        // themselves.
        harry(self, *prey);
        if (self.npc_id == ghoul)
            hunt_as_ghoul(self, away);
        else if (self.npc_id == greater_ghoul)
            rouse_ghouls(self);
        if (self.is_a(devourer))
            hunt_as_devourer(self, *prey, away);
        else if (self.is_a(blink))
            hunt_as_blink(self, away);
    } else {
        mutant_target_not_in_sight(self);
    }
    follow_goal(self);
}

bool sees_target_within(const npc& self, double reach)
{
    const instance* const target = self.target.active();
    return target && distance(self.position(), target->position()) < reach && instance_line_of_sight(self.position(), *target);
}

void human_encounter_chase(npc& self)
{
    if (self.faction == factions::mutants) {
        // Mutants do not search here: they only check the target they already have. The others
        // search first, and what they do depends on their relation to whoever they find.
        if (sees_target_within(self, 400))
            self.state = npc_state::mutant_alert;
    } else if (look_for_target(self)) {
        if (self.target_relation == relation::neutral)
            stop_and_enter(self, npc_state::human_aim_neutral_target);
        else if (self.target_relation == relation::friendly)
            stop_and_enter(self, npc_state::human_patrol);
        else if (sees_target_within(self, 1.2 * npc_get_alert_visual_distance(self.npc_id)))
            self.state = npc_state::human_shoot;
    }
    const instance* const target = self.target.active();
    // Without a target its own position becomes the goal, so it does not run on to an old one.
    self.move_point = target ? target->position() : self.position();
    enemy_path(self);
}

void ghoul_attack1(npc& self)
{
    constexpr double spits_from_frame = 8, ends_at_frame = 11, speed = 3, damage = 10;
    const point mouth = self.position() + point{0, -10};
    halt(self);
    const instance* const prey = self.target.active();
    // Spending the attack clears can_attack, which keeps the following frames of the same
    // animation from spitting again while the recovery lasts.
    if (prey && self.frame >= spits_from_frame && self.beast->can_attack) {
        self.beast->dir_attack = direction(mouth, prey->position());
        spend_attack(self, self.beast->attack_recovery);
        bullet_create(bullet_kind::ghoul, mouth, self.beast->dir_attack, speed, damage, self, self.faction);
        cry(self, any_sound("snd_ghoul_spit1"), 5);
    }
    // Losing the prey ends the attack at once, even before anything has been spat.
    if (!prey || self.frame >= ends_at_frame)
        self.state = npc_state::mutant_alert;
}

void big_aggro(npc& self)
{
    constexpr double roars_from_frame = 3, seconds_of_echo = 2.5;
    halt(self);
    if (self.frame < roars_from_frame)
        return;
    const asset_id roar = any_sound("snd_devourer_roar1");
    // The wait leaves out the echo at the end of the sound. At 60 frames a second, a roar of 6
    // seconds gives 3.5 * 60 = 210 frames. The lower bound of 1 covers sounds of 2.5 seconds or
    // less.
    self.beast->timer_ruggito_max = std::max(1.0, (sound_length(roar) - seconds_of_echo) * frames_a_second);
    self.beast->timer_ruggito = 0;
    bellow(self, roar, 20);
    self.state = npc_state::big_ruggito;
}

void big_ruggito(npc& self)
{
    // The length was set by big_aggro() when the roar began, so this state has to be entered from
    // there.
    if (++self.beast->timer_ruggito < self.beast->timer_ruggito_max)
        return;
    self.beast->timer_ruggito = 0;
    self.state = npc_state::mutant_alert;
}

void big_attack1(npc& self)
{
    constexpr double lands_at_frame = 4;
    // Only the path is stopped. halt() would also clear the speed that lunge() set, and the leap
    // would not happen.
    self.stop_path();
    // The speed of the leap must not be carried into the alert state, so it is cleared here as
    // well.
    if (!self.target.active())
        return stop_and_enter(self, npc_state::mutant_alert);
    if (shows_last_frames(self)) {
        // The goal stays the same, but setting it again makes the next enemy_path() search from
        // where the leap ended.
        head_for(self, self.move_point);
        self.state = npc_state::mutant_alert;
    }
    // From frame 4 the leap is over, and collision() below runs with a speed of 0.
    if (self.frame >= lands_at_frame)
        self.stand_still();
    collision(self);
}

void blink_attack1(npc& self)
{
    halt(self);
    if (shows_last_frames(self))
        self.state = npc_state::mutant_alert;
}

void infestation_idle(npc& self)
{
    constexpr int first_wave = 3;
    constexpr point opening{0, 8};
    beast_mind& mind = *self.beast;
    const instance* const prey = look_for_prey(self);
    // The timer counts only while there is prey, because the first test ends the condition
    // otherwise. Without prey it keeps its value.
    if (!prey || ++mind.nest_timer < mind.nest_timer_max)
        return;
    mind.nest_timer = 0;
    // The limit is checked before a wave and not within it. With a limit of 4 and waves of 2, the
    // first 3 are followed by 2 more, and then it ends at 5.
    if (mind.spawned >= mind.spawn_max)
        return;
    const int wave = mind.spawned == 0 ? first_wave : mind.spawn_amount;
    for (int i = 0; i < wave; ++i) {
        npc& young = create_as<npc>(common_ghoul, self.position() + opening);
        // With both fields set, the young ones hold this prey from their first search, even if
        // they cannot see it yet.
        young.target = prey;
        young.search_target_id = prey;
        // All of a wave are created at the same point, so each one needs a place of its own.
        worldgen::find_room_to_stand(young);
    }
    mind.spawned += wave;
}

}

npc_state_rows mutant_states()
{
    // The table is static so that the rows stay valid after the function returns.
    static constexpr npc_state_row rows[] = {
        {npc_state::mutant_patrol, mutant_patrol},
        {npc_state::mutant_alert, mutant_alert},
        {npc_state::human_encounter_chase, human_encounter_chase},
        {npc_state::ghoul_attack1, ghoul_attack1},
        {npc_state::big_aggro, big_aggro},
        {npc_state::big_ruggito, big_ruggito},
        {npc_state::big_attack1, big_attack1},
        {npc_state::blink_attack1, blink_attack1},
        {npc_state::infestation_idle, infestation_idle},
    };
    return rows;
}
