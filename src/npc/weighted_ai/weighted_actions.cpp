// The sub-states of the weighted AI: what each does once when it begins, and then in every frame.

#include "foundation/helpers.h"
#include "game_ui/hud/crosshair.h"
#include "inventory/containers/container.h"
#include "items/item_getters.h"
#include "npc/actors/activity_arms.h"
#include "npc/actors/sleeves.h"
#include "npc/actors/solid_movement.h"
#include "npc/npc_roster.h"
#include "npc/states/manners.h"
#include "npc/states/navigation.h"
#include "npc/states/shooting.h"
#include "npc/states/targets.h"
#include "npc/weighted_ai/sub_states.h"
#include "npc/weighted_ai/weighted_ai.h"
#include "player/local_player.h"
#include "quests/unique_flags.h"

namespace {

namespace sub = sub_state;

// A row is spoken as its sub-state begins, with a chance of `percent`. With `only_after_search`
// set, the sub-state before it must have been `search`.
struct opening_line {
    int code;
    npc_line line;
    double percent;
    bool only_after_search = false;
};

// clang-format off
constexpr opening_line opening_lines[] = {
    {sub::cover,          npc_line::cover,            50},
    {sub::hit_cover,      npc_line::need_help,        80},
    {sub::chase,          npc_line::chasing,          50},
    {sub::assist,         npc_line::coming,           50},
    {sub::listen,         npc_line::gunshots,         50},
    {sub::check_body,     npc_line::man_down,         100},
    {sub::evade,          npc_line::get_out,          50},
    {sub::search,         npc_line::where,            75},
    {sub::reload,         npc_line::reloading,        50},
    {sub::hit_cover_wait, npc_line::silencer,         75},
    {sub::flashed,        npc_line::blinded,          100},
    {sub::grenade,        npc_line::fire_in_the_hole, 100},
    {sub::shoot,          npc_line::here,             50, true},
    {sub::look,           npc_line::here,             75, true},
};
// clang-format on

activity activity_of(int code)
{
    switch (code) {
    case sub::eat: return activity::eat;
    case sub::drink: return activity::drink;
    case sub::smoke: return activity::smoke;
    default: return activity::work;
    }
}

// Once set, `state_finito` stays set, so several reasons to end can be tested in one frame without
// undoing each other. `decide` clears it.
void finish_if(npc& self, bool done) { self.weighted->state_finito = self.weighted->state_finito || done; }

void take_next_waypoint(npc& self)
{
    // With three waypoints, positions 0 and 1 move on to 1 and 2, while 2 keeps the present goal.
    // The signed size matters: an empty list gives -1 here, where an unsigned size would wrap
    // round. A goal at the origin counts as none and becomes the NPC's own position.
    if (self.path_position_now >= 0 && self.path_position_now < std::ssize(self.lista_path) - 1)
        self.move_point = self.lista_path[static_cast<std::size_t>(++self.path_position_now)];
    else if (self.move_point == point{})
        self.move_point = self.position();
}

void go_to_body(npc& self)
{
    constexpr int checked = 2;
    weighted_mind& mind = *self.weighted;
    enemy_choose_move_pos(self, mind.ally_morto, 8);
    mind.alleato_morto_vicino = checked;
    // The killer becomes the target only when the body is a container and he still exists.
    // Otherwise the target stays as it was.
    if (const auto* const body = dynamic_cast<const container*>(mind.id_chest_ally_dead.active());
        body && exists(body->id_of_the_killer))
        self.target = handle<>(body->id_of_the_killer);
}

void begin_reload(npc& self)
{
    self.reloading = true;
    self.have_to_reload = false;
    self.set_timer(npc::timer_reload, static_cast<double>(80 + game_random().whole(0, 100)));
}

void step_away(npc& self, point ally)
{
    // Two NPCs on one spot have no direction between them, so one is drawn at random. The same
    // happens when the caller has no ally and passes this NPC's own place.
    const point stride = step_towards(ally == self.position() ? random_direction() : direction(ally, self.position()), 0.5);
    self.hspd = stride.x;
    self.vspd = stride.y;
}

void begin_throw(npc& self, item_id grenade)
{
    // The cast relies on `activity::grenade` giving an `arms_grenade`. The throw aims at the place
    // where the target was last seen, and it is counted when it begins.
    auto& arms = static_cast<arms_grenade&>(npc_create_animation(self, activity::grenade));
    arms.set_sprite(with_sleeves_of(self, item_grenade_get_animation(grenade)));
    arms.target = self.last_seen;
    arms.grenade_id = grenade;
    arms.faction = npc_get_faction(self.npc_id);
    ++self.grenade_amount_thrown;
}

void address_player(npc& self, npc_line line, double percent, double silence)
{
    if (self.target.id() != player_get_local() || !self.can_talk || !chance(percent))
        return;
    npc_reset_talk(self, true, silence);
    say(self, line);
}

// A walk also ends when the NPC makes no progress or takes too long, because some walks can't be interrupted.
void walk(npc& self, double radius)
{
    constexpr int patience = 60;
    weighted_mind& mind = *self.weighted;
    enemy_path(self);
    // `exchange` stores the new position and hands back the old one. Any movement sets the count
    // to 0, so only 60 frames in a row on one spot end the walk this way.
    const bool has_moved = std::exchange(mind.place_at_last_step, self.position()) != self.position();
    mind.frames_without_progress = has_moved ? 0 : mind.frames_without_progress + 1;
    finish_if(self,
        distance(self.position(), self.move_point) < radius || mind.frames_without_progress >= patience
            || mind.timer_last_state >= mind.timer_last_state_max);
}

void walk_aiming(npc& self, double radius)
{
    walk(self, radius);
    self.weapon_pointing_direction = direction(self.position(), self.last_seen);
}

void follow_route(npc& self)
{
    walk(self, 2);
    move_arma_random(self, 2, 1, 1);
    // The roster slot takes over the position only when the walk has ended, so it holds the place
    // where the NPC stopped and not those in between.
    for (roster_slot& slot : raid_npc_roster())
        if (self.weighted->state_finito && slot.id.id() == self.id()) {
            slot.x = self.x();
            slot.y = self.y();
        }
}

void space_out(npc& self)
{
    weighted_mind& mind = *self.weighted;
    self.riflessi += 1;
    walk_aiming(self, 4);
    // Running out of time sets `can_shoot_uneffective_range`, while a walk that ends by itself
    // leaves it alone. `shoot_in_bursts` clears it when it ends.
    if (!mind.state_finito && ++mind.timer_recheck_eff_range >= mind.timer_recheck_eff_range_max)
        mind.can_shoot_uneffective_range = mind.state_finito = true;
    if (mind.state_finito)
        mind.timer_recheck_eff_range = 0;
}

void evade(npc& self)
{
    constexpr int longest = 120;
    walk(self, 4);
    // `begin_sub_state` sets this timer to 0, so each flight lasts 120 frames at most.
    finish_if(self, ++self.weighted->timer_cover_grenade >= longest);
}

void approach(npc& self)
{
    // The goal is read anew in each frame, so the NPC follows a target that moves. When the target
    // is gone, the last goal stands.
    if (const instance* const target = self.target.active())
        self.move_point = target->position();
    walk(self, 8);
    finish_if(self, self.target_seen);
}

void idle(npc& self)
{
    static constinit kind_ref scientist_2{"scientist_2"};
    collision(self);
    self.draw_weapon = true;
    sway(self);
    self.face_aim();
    if (!self.is_a(scientist_2))
        return;
    npc_state_arms(self, activity::work);
    if (chance(0.5))
        say(self, npc_line::interesting);
}

void guard(npc& self)
{
    sway(self);
    self.face_aim();
    constexpr int cleanup_quest = 70;
    constexpr double gate_px = 48;
    if (quest_unique_done(cleanup_quest) && player_distance_local(self.position()) < gate_px)
        say_once(self, npc_line::welcome_back);
}

void peer_about(npc& self)
{
    move_arma_random(self, 4, self.weapon_pointing_angle, 3);
    self.face_aim();
    finish_if(self, !self.target.active());
}

void shoot_in_bursts(npc& self)
{
    weighted_mind& mind = *self.weighted;
    // A `shoot_time` of 0 marks the start of a burst. The offset is the same on both axes, so a
    // draw of 5 moves the point by (5, 5), along the diagonal.
    if (self.shoot_time == 0) {
        self.stop_path();
        self.move_point = self.position();
        if (chance(75)) {
            const auto aside = static_cast<double>(game_random().whole(-8, 8));
            enemy_choose_move_pos(self, self.position() + point{aside, aside}, 16);
        }
    }
    // Without an awake enemy this stays true, and the sub-state ends in this frame.
    bool ends = true;
    if (has_enemy(self)) {
        self.NPCrecoil.SetAimDirection();
        self.weapon_pointing_direction = self.NPCrecoil.direction_aim;
        enemy_shoot(self);
        const bool burst_is_over = ++self.shoot_time >= self.shoot_time_max;
        if (burst_is_over)
            self.shoot_time = 0;
        // A finished burst ends the sub-state in 30% of cases, so an undisturbed NPC fires a
        // little over three on average. A false `target_visto` ends it even in mid-burst.
        ends = (burst_is_over && chance(30)) || !mind.target_visto;
    }
    if (ends) {
        mind.can_shoot_uneffective_range = false;
        mind.state_finito = true;
    }
    enemy_path(self);
}

void reload(npc& self)
{
    // `reloading` decides how long this lasts. The flag is cleared here at the latest when
    // `timer_last_state` passes `aim_still_timer`. A reload can't be interrupted except by a
    // flash, so a flag that stayed set would hold the NPC here.
    if (!self.reloading)
        self.weapon_pointing_direction = self.x_scale() > 0 ? 0 : 180;
    else if (self.weighted->timer_last_state > self.weighted->aim_still_timer)
        self.reloading = false;
    finish_if(self, !self.reloading);
}

// Turns the gun for one frame. False when it points within the tolerance already.
bool turn_gun(npc& self, double towards, double tolerance)
{
    self.face_aim();
    const double left = angle_difference(towards, self.weapon_pointing_direction);
    if (std::abs(left) <= tolerance)
        return false;
    // With a step of 5 and 12 degrees left, the gun turns by 5. With 3 left it turns by 3 and
    // doesn't overshoot.
    self.weapon_pointing_direction += std::clamp(left, -self.angle_increase_for_target, self.angle_increase_for_target);
    return true;
}

void look(npc& self)
{
    weighted_mind& mind = *self.weighted;
    if (turn_gun(self, mind.direction_to_aim, 1.5 * mind.angle_min_to_rotate))
        return;
    // The gun is close enough by now, and the rest is closed in one jump. With an
    // `angle_min_to_rotate` of 4, that is 6 degrees at most.
    self.weapon_pointing_direction = mind.direction_to_aim;
    mind.state_finito = true;
}

void fire_blindly(npc& self)
{
    constexpr int frames_between_tries = 15;
    weighted_mind& mind = *self.weighted;
    // The end of the blindness doesn't return, so the gun can still turn and fire in this last
    // frame.
    if (++self.grenade_flash_timer >= self.grenade_flash_timer_max) {
        self.grenade_flash_timer = 0;
        self.grenade_flash = false;
        mind.state_finito = true;
    }
    if (++mind.flash_weapon_dir_timer > mind.flash_weapon_dir_timer_max) {
        mind.flash_weapon_dir = random_direction();
        mind.flash_weapon_dir_timer = 0;
    }
    turn_gun(self, mind.flash_weapon_dir, mind.angle_min_to_rotate);
    // A shot is tried on every fifteenth frame, and `riflessi_max` is set to the same 15, in place
    // of the value from `judge_reaction_time`.
    if (++self.shoot_time < frames_between_tries)
        return;
    self.shoot_time = 0;
    self.riflessi_max = frames_between_tries;
    enemy_shoot(self);
}

// Returns the target. Once that is out of sight, this returns null and the sub-state ends.
const instance* keep_gun_on_target(npc& self)
{
    const instance* const target = self.target.active();
    if (target)
        point_at(self, target->position());
    finish_if(self, !target || !instance_line_of_sight(self.position(), *target));
    return self.weighted->state_finito ? nullptr : target;
}

void watch(npc& self)
{
    weighted_mind& mind = *self.weighted;
    if (const instance* const stranger = keep_gun_on_target(self))
        finish_if(self, distance(self.position(), stranger->position()) >= 1.5 * mind.neutral_distance_target);
    // Running out of this timer also sets `counter_target_seen_neutral`, which the other ends
    // don't. An end by distance or by lost sight leaves the count as it is.
    if (++mind.timer_see_neutral < mind.timer_see_neutral_max)
        return;
    mind.counter_target_seen_neutral = 1;
    mind.timer_see_neutral = 0;
    mind.state_finito = true;
}

void warn(npc& self)
{
    keep_gun_on_target(self);
    finish_if(self, the_crosshair() && distance(the_crosshair()->position(), self.position()) > 10);
}

}

// Runs once, after `decide` has stored the new and the former sub-state, on which the opening
// lines depend. The old path is stopped first, so that this can't cancel one that a case starts.
void begin_sub_state(npc& self, const weighted_choice& choice)
{
    weighted_mind& mind = *self.weighted;
    const point here = self.position();
    self.stop_path();
    for (const opening_line& row : opening_lines)
        if (row.code == mind.human_state_now && (!row.only_after_search || mind.human_state_before == sub::search)
            && chance(row.percent))
            say(self, row.line);

    switch (mind.human_state_now) {
    case sub::eat:
    case sub::drink:
    case sub::smoke:
    case sub::work: npc_create_animation(self, activity_of(mind.human_state_now)); return;
    case sub::go_back: self.move_point = self.original; return;
    case sub::follow_route: return take_next_waypoint(self);
    case sub::cover:
    // Without a place to go to, the goal is the NPC's own position. The distance is then 0, below
    // every radius given to `walk`, so the sub-state ends at once.
    case sub::hit_cover: self.move_point = choice.cover.value_or(here); return;
    case sub::relocate: self.move_point = choice.new_cover.value_or(here); return;
    case sub::reposition: self.move_point = choice.shoot_position.value_or(here); return;
    case sub::aim_moving: self.move_point = choice.aim_point.value_or(here); return;
    case sub::space_out: self.move_point = choice.range_position.value_or(here); return;
    case sub::shelter: self.move_point = here + point{64, 0}; return;
    case sub::chase:
    case sub::listen: return enemy_choose_move_pos(self, self.last_seen, 8);
    case sub::assist: mind.chase_new_target_location = false; return enemy_choose_move_pos(self, self.last_seen, 16);
    case sub::check_body: return go_to_body(self);
    case sub::evade:
        self.move_point = choice.hiding_place.value_or(here);
        mind.timer_cover_grenade = 0;
        return;
    case sub::reload: return begin_reload(self);
    case sub::spread_out: return step_away(self, choice.crowding_ally.value_or(here));
    case sub::hit_cover_wait: self.just_shot = 0; return;
    case sub::grenade: return begin_throw(self, choice.grenade);
    case sub::watch: return address_player(self, npc_line::greeting, 50, 180);
    case sub::warn: return address_player(self, npc_line::put_down_that_weapon, 100, 120);
    default: return;
    }
}

// Also runs in the frame in which the sub-state begins, after `begin_sub_state`. Neither `idle`
// nor `guard` sets `state_finito`, so a heavier sub-state has to take over from them.
void run_sub_state(npc& self)
{
    weighted_mind& mind = *self.weighted;
    switch (mind.human_state_now) {
    case sub::patrol: return walk_the_beat(self);
    case sub::idle: return idle(self);
    case sub::guard: return guard(self);
    case sub::eat:
    case sub::drink:
    case sub::smoke:
    case sub::work: return npc_arms_animation(self, activity_of(mind.human_state_now));

    case sub::go_back:
    case sub::cover:
    case sub::hit_cover:
    case sub::check_body:
    case sub::shelter: return walk(self, 4);
    case sub::chase:
    case sub::assist:
    case sub::listen: return walk(self, 8);
    case sub::relocate: return walk_aiming(self, 4);
    case sub::reposition: return walk_aiming(self, 8);
    case sub::aim_moving: walk_aiming(self, 8); return self.face_aim();
    case sub::follow_route: return follow_route(self);
    case sub::space_out: return space_out(self);
    case sub::evade: return evade(self);
    case sub::approach: return approach(self);
    // The step from `begin_sub_state` goes on until no ally is within 10 px, or until the speed is
    // gone on both axes.
    case sub::spread_out: collision(self); return finish_if(self, !crowding_ally(self) || (self.hspd == 0 && self.vspd == 0));

    case sub::shoot: return shoot_in_bursts(self);
    case sub::reload: return reload(self);
    case sub::look: return look(self);
    case sub::aim: point_at(self, self.last_seen); return finish_if(self, mind.timer_last_state >= mind.aim_still_timer);
    case sub::search: enemy_wander(self, 6); return peer_about(self);
    case sub::hit_cover_wait: return peer_about(self);
    case sub::flashed: return fire_blindly(self);
    case sub::grenade: self.draw_weapon = false; return;
    case sub::watch: return watch(self);
    case sub::warn: return warn(self);
    default: return;
    }
}
