// The states of boars, which paw the ground, charge and slide past, and of rabbits and crows, which flee.

#include "environment/effects/particle_registry.h"
#include "foundation/helpers.h"
#include "npc/actors/solid_movement.h"
#include "npc/npc_roster.h"
#include "npc/states/beast_mind.h"
#include "npc/states/manners.h"
#include "npc/states/monster_moves.h"
#include "npc/states/monster_targets.h"
#include "npc/states/navigation.h"
#include "npc/states/shooting.h"
#include "npc/states/state_table.h"
#include "player/local_player.h"

namespace {

constexpr int rabbits_flight = 192;  // px on each axis, at most

// Starts the slide once the boar is within 8 px of its prey. The direction is fixed here, so the
// boar slides on along that line even if the prey steps aside.
void brake_on_impact(npc& self, const instance& prey)
{
    if (distance(self.position(), prey.position()) >= 8)
        return;
    beast_mind& mind = *self.beast;
    mind.frenata_dir = direction(self.position(), prey.position());
    // The point 64 px behind the prey, as seen from the boar.
    const point beyond = prey.position() + step_towards(mind.frenata_dir, 64);
    mind.start_frenata_x = beyond.x;
    mind.start_frenata_y = beyond.y;
    mind.frenata_step = 0;  // a hit may have cut the last slide short
    self.state = npc_state::boar_frenata;
}

void boar_alert(npc& self)
{
    const instance* const prey = look_for_prey(self);
    if (!prey)
        return mutant_target_not_in_sight(self);
    stalk(self, *prey, 64);
    brake_on_impact(self, *prey);
    // Can't undo the slide that brake_on_impact() may just have started: that needs less than 8
    // px, this more than 80. The chance is drawn on each frame.
    if (distance(self.position(), prey->position()) > 80 && chance(5)) {
        self.state = npc_state::boar_raspare;
        if (prey->id() == player_get_local())
            bellow(self, any_sound("snd_boar_charge1"), 10);
    }
    steer_to_goal(self);
}

void boar_frenata(npc& self)
{
    beast_mind& mind = *self.beast;
    self.stop_path();
    // With the default of 65 the boar slides for 64 frames, and on the 65th the counter goes back
    // to 0 for the next slide.
    if (++mind.frenata_step >= mind.frenata_step_max) {
        mind.frenata_step = 0;
        return stop_and_enter(self, npc_state::mutant_patrol);
    }
    // The speed falls evenly: at step 13 of 65 it is 0.8 of the alerted speed. Both counters are
    // doubles, so the quotient isn't cut to 0.
    const point slide = step_towards(mind.frenata_dir, self.spd_alerted() * (1 - mind.frenata_step / mind.frenata_step_max));
    self.hspd = slide.x;
    self.vspd = slide.y;
    collision(self);
}

// Each image of the animation stays for several frames. Only the first of these makes dust, because the hoof strikes once.
void kick_up_dust(const npc& self)
{
    constexpr int grains = 4;
    const int shown = static_cast<int>(self.frame);
    // The part after the point is smaller than one frame's advance only when the image has just
    // changed. With an advance of 0.25, 2.0 is new and 2.25 isn't.
    const bool is_new = self.frame - shown < self.frame_speed() * sprite_info(self.sprite()).speed;
    if (!is_new || (shown != 2 && shown != 8 && shown != 14))
        return;
    // In degrees: 0 is to the right and 180 to the left, with 10 to either side for the spread.
    const double ahead = self.x_scale() > 0 ? 0 : 180;
    const point hoof = self.position() + point{2 * self.x_scale(), 12};
    set_particle_direction(particle_slot::boar_dust, ahead - 10, ahead + 10);
    burst_particles(particle_slot::boar_dust, {hoof.x, hoof.y - 1, hoof.x, hoof.y + 1}, grains);
}

void boar_raspare(npc& self)
{
    self.stand_still();
    kick_up_dust(self);
    const instance* const prey = look_for_prey(self);
    if (!prey)
        return mutant_target_not_in_sight(self);
    self.stop_path();
    self.target_for_image_scale = prey->x();
    // The charge begins only when the animation has run to its end. Until then the boar stands and
    // turns towards its prey.
    if (animation_end(self)) {
        head_for(self, prey->position());
        self.state = npc_state::boar_carica;
    }
}

void boar_carica(npc& self)
{
    const instance* const prey = look_for_prey(self);
    if (!prey)
        return mutant_target_not_in_sight(self);
    // Renewed on every frame, so the charge follows a prey that moves. It ends in
    // brake_on_impact(), or when the prey is lost.
    self.move_point = prey->position();
    follow_goal(self);
    brake_on_impact(self, *prey);
}

// Here the "prey" is what the animal fears. Only its presence counts: the goal is drawn around the
// rabbit, without regard to where the danger is.
void bolt_from_danger(npc& self)
{
    if (!look_for_prey(self))
        return;
    head_for(self, jittered(self.position(), rabbits_flight));
    stop_and_enter(self, npc_state::rabbit_escape);
}

void rabbit_idle(npc& self)
{
    roam(self);
    if (chance(0.5))
        stop_and_enter(self, npc_state::rabbit_idle2);
    // Comes last, so that flight overrides the change of state above. The other idle states of
    // rabbits and crows keep the same order.
    bolt_from_danger(self);
}

void rabbit_idle2(npc& self)
{
    collision(self);
    if (shows_last_frames(self, 2))
        self.state = npc_state::rabbit_idle;
    bolt_from_danger(self);
}

void rabbit_escape(npc& self)
{
    if (self.move_point == point{})  // startled by a hit
        head_for(self, jittered(self.position(), rabbits_flight));
    bool is_cornered = false;
    // A path is sought only when the timer is up. On the frames between, the rabbit doesn't count
    // as cornered.
    if (++self.path_timer >= self.path_timer_reset) {
        self.path_timer = 0;
        is_cornered = !enemy_start_path(self, self.spd_alerted());
    }
    self.target_for_image_scale = self.move_point.x;
    // A cornered rabbit goes back to idling, and from there may bolt again to another goal.
    if (is_cornered || is_at_goal(self, 16))
        self.state = npc_state::rabbit_idle;
}

void crow_idle1(npc& self)
{
    roam(self);
    if (chance(0.5))
        stop_and_enter(self, npc_state::crow_idle2);
    enemy_crow_check_if_escape(self);
}

void crow_idle2(npc& self)
{
    collision(self);
    if (shows_last_frames(self, 2))
        self.state = npc_state::crow_idle1;
    enemy_crow_check_if_escape(self);
}

void crow_eat(npc& self)
{
    if (chance(0.5))
        stop_and_enter(self, npc_state::crow_pause_eat);
    enemy_crow_check_if_escape(self);
}

void crow_pause_eat(npc& self)
{
    self.stand_still();
    if (chance(1)) {
        // The crow starts to eat from the first image, wherever the pause left the animation.
        self.frame = 0;
        self.state = npc_state::crow_eat;
    }
    enemy_crow_check_if_escape(self);
}

// Moves a crow straight towards its goal, over every wall. Returns the distance that is left.
double fly(npc& self, double speed)
{
    const double way = distance(self.position(), self.move_point);
    // A flying crow ignores walls, so it must not be taken for one that is stuck.
    self.unstuck_counter_timer = 0;
    // The last step is cut to what is left, so the crow never flies past its goal. At 2.5 px a
    // frame, 10 px leave 7.5, and 2 px leave 0.
    self.move_by(step_towards(direction(self.position(), self.move_point), std::min(speed, way)));
    return std::max(0.0, way - speed);
}

void crow_escape(npc& self)
{
    if (self.move_point == point{})  // startled by a hit
        self.move_point = place_in_the_sky(self.position());
    // Near its place in the sky the crow is removed for good. Until then it only flies on.
    if (fly(self, 2.5) >= 16)
        return;
    // Told to the roster while the crow still exists.
    roster_mark_dead(self);
    destroy(self);
}

void crow_move_to_target(npc& self)
{
    const double way = fly(self, 2);
    // The wings are heard only on the approach, between 64 and 128 px from the goal, and not while
    // the sound still plays.
    if (way > 64 && way < 128 && cosmetic_random().chance(10))
        if (const asset_id wings = any_sound("snd_bird_fly", 5); !is_playing(wings))
            play_sound(wings, 10);
    // The limit is drawn anew on each frame, so crows settle at slightly different distances. With
    // 0 px left the landing is certain.
    if (way >= static_cast<double>(game_random().whole(1, 4)))
        return;
    // Replaces the landing place as the goal. crow_escape() accepts any goal that is set, and one
    // less than 16 px away would end its flight at once.
    self.move_point = place_in_the_sky(self.position());
    stop_and_enter(self, chance(30) ? npc_state::crow_pause_eat : npc_state::crow_eat);
}

}

// Pairs each state with the function that runs it. Helpers that several states share, such as
// fly(), have no row.
npc_state_rows animal_states()
{
    static constexpr npc_state_row rows[] = {
        {npc_state::boar_alert, boar_alert},
        {npc_state::boar_frenata, boar_frenata},
        {npc_state::boar_raspare, boar_raspare},
        {npc_state::boar_carica, boar_carica},
        {npc_state::rabbit_idle, rabbit_idle},
        {npc_state::rabbit_idle2, rabbit_idle2},
        {npc_state::rabbit_escape, rabbit_escape},
        {npc_state::crow_idle1, crow_idle1},
        {npc_state::crow_idle2, crow_idle2},
        {npc_state::crow_eat, crow_eat},
        {npc_state::crow_pause_eat, crow_pause_eat},
        {npc_state::crow_escape, crow_escape},
        {npc_state::crow_move_to_target, crow_move_to_target},
    };
    return rows;
}
