/*
 * Turns the aim, speech and attention of people into small steps that their states call once a
 * frame. Aiming works in two stages: a gesture changes weapon_pointing_direction, and face_aim()
 * then applies it, so a sway needs that call after it. Speech passes through can_talk only in
 * say_once(), while say() ignores it. A search stores its result in target, and shoot_at_enemies()
 * builds the step into combat on it.
 */
#include "npc/states/manners.h"

#include "foundation/helpers.h"
#include "game_ui/hud/speech_text.h"
#include "npc/states/navigation.h"
#include "npc/states/targets.h"
#include "player/local_player.h"
#include "world/location.h"

void move_arma_random(npc& self, double percent, double angle, double factor)
{
    // The amount outlives the call, so the gun drifts the same way until the next draw. With an
    // angle of 0.5 and a factor of 1, a draw of 1 turns it by 25 degrees in 50 calls.
    if (chance(percent))
        self.weapon_pointing_amount = angle * static_cast<double>(game_random().whole(-1, 1));
    self.weapon_pointing_direction += self.weapon_pointing_amount * factor;
}

// At 2 percent a new sway is drawn about once in 50 calls.
void sway(npc& self) { move_arma_random(self, 2, self.weapon_pointing_angle, 1); }

void sway(npc& self, double least, double greatest)
{
    sway(self);
    // The clamp compares plain numbers without wrapping at 360, and `least` must not exceed
    // `greatest`. The sway itself is kept, so the gun rests at the limit until another draw.
    self.weapon_pointing_direction = std::clamp(self.weapon_pointing_direction, least, greatest);
}

void point_at(npc& self, point place)
{
    self.weapon_pointing_direction = direction(self.position(), place);
    self.face_aim();
}

void face_like_a_stroller(npc& self)
{
    constexpr double lowered_right = 300, lowered_left = 240;
    // When x has not changed, as on a stop or a purely vertical walk, the last direction stays and
    // the body does not flip.
    if (self.x() != self.previous_position().x)
        self.weapon_pointing_direction = self.x() > self.previous_position().x ? lowered_right : lowered_left;
    self.face_aim();
}

void walk_the_beat(npc& self)
{
    static constinit kind_ref lighthouse{"faro"};
    constexpr point lantern{0, -150};
    enemy_wander(self);
    self.draw_weapon = true;
    if (is_in_hub())
        return face_like_a_stroller(self);
    sway(self);
    self.face_aim();
    // This comes after the sway in order to override it. Without a tower the ordinary aim stands.
    if (const instance* const tower = self.is_a(lighthouse_gunner) ? first(lighthouse) : nullptr)
        point_at(self, tower->position() + lantern);
}

bool is_spoken_to(const instance& self) { return player_local_state_is(player_state::talk) && speaker_nearest() == self.id(); }

void say(const npc& self, npc_line line) { draw_npc_text(self, static_cast<int>(line)); }

void say_once(npc& self, npc_line line)
{
    if (std::exchange(self.can_talk, false))
        say(self, line);
}

void npc_reset_talk(npc& self, bool reset, double frames)
{
    self.can_talk = false;
    self.can_talk_reset = reset;
    self.can_talk_reset_timer = 0;
    self.can_talk_reset_timer_max = frames;
}

const instance* look_for_target(npc& self)
{
    const instance* const found = find_target_for_human(self);
    // Without this a target that hides at once would be searched for in the corner of the map.
    if (found && found != self.target.active())
        self.last_seen = found->position();
    self.target = found;
    return found;
}

void stop_and_enter(npc& self, npc_state state)
{
    self.stand_still();
    self.state = state;
}

void shoot_at_enemies(npc& self)
{
    if (look_for_target(self) && self.target_relation == relation::hostile)
        stop_and_enter(self, npc_state::human_shoot);
}
