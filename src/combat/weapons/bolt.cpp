/*
 * Lets the local player throw bolts that slow down, come to rest and vanish when their timer runs
 * out. A throw either calls `player_action_throw_bolt` directly or first creates a
 * `bolt_throw_on_gamepad`, which follows the player, shows the direction and makes the same call
 * after its countdown. Direction and speed are set on the new bolt right after it is created, and
 * its own steps do the rest.
 */
#include "combat/weapons/bolt.h"

#include "core/random.h"
#include "engine/graphics/draw.h"
#include "npc/actors/solid_movement.h"
#include "player/input/gamepad.h"
#include "player/player.h"

bool player_action_throw_bolt()
{
    constexpr double from_the_hand = 4, throw_speed = 3;
    const player* const self = local_player();
    if (!self || self->arms_holder)
        return false;
    const double heading = direction(self->position(), self->aim_point());
    const point start = self->position() + step_towards(heading, from_the_hand);
    bolt& thrown = create_as<bolt>(kind_by_name("bolt"), start);
    thrown.depth = -self->y();
    thrown.dir = heading;
    thrown.spd = throw_speed;
    return true;
}

void player_action_throw_bolt_spawer()
{
    const player* const self = local_player();
    if (self && self->arms_holder)
        return;
    const point place = self ? self->position() : point{};
    create(kind_by_name("bolt_throw_on_gamepad"), place, self ? self->depth : 0);
}

void bolt::list_fields(field_table& fields)
{
    fields.add("dir", &bolt::dir);
    fields.add("spd", &bolt::spd);
    fields.add("frizione", &bolt::frizione);
}

void bolt::on_create()
{
    constexpr int lifetime = 600;
    spin_ = cosmetic_random().whole(0, 360);
    set_timer(0, lifetime);
}

void bolt::on_timer(int) { destroy(id()); }

void bolt::on_step()
{
    constexpr double rests_below = 0.15;
    if (spd != 0) {
        const point step = step_towards(dir, spd);
        hspd = step.x;
        vspd = step.y;
        // Nothing else in this class moves the bolt, so `hspd` and `vspd` must hold the step of
        // this frame before the call.
        collision(*this);
        spd -= frizione;
        spin_ += 3 * spd;
    }
    // Without this, the speed could pass zero and grow backwards. From 3, at a loss of 0.05 a
    // frame, a bolt rests after about 58 frames.
    if (std::abs(spd) < rests_below)
        spd = 0;
    depth = -y() + 8;
}

void bolt::on_draw() const { draw_sprite(sprite(), frame, position(), 1, 1, spin_); }

void bolt_throw_on_gamepad::on_step()
{
    player_follow_local(*this);
    if (!player_local_state_is(player_state::move))  // a screen was opened meanwhile, or the player has died
        return destroy(id());
    // 45 steps count down to 0, and the 46th throws.
    if (--frames_left_ >= 0)
        return;
    player_action_throw_bolt();
    destroy(id());
}

void bolt_throw_on_gamepad::on_draw() const
{
    constexpr double base_distance = 8, half_base = 2, shortest = 30, longest = 65;
    const double heading = gamepad_get(gamepad_input::right_angle).decimal;
    const point base = position() + step_towards(heading, base_distance);
    const point across = step_towards(heading + 90, half_base);
    // The share of frames left falls from 1 to 0, so the triangle's length changes with the
    // countdown.
    const point tip = position() + step_towards(heading, mix(longest, shortest, double(frames_left_) / frames));
    const draw_scope scope;
    drawing().colour = white;
    drawing().alpha = 0.6;
    draw_triangle(base + across, base - across, tip);
}
