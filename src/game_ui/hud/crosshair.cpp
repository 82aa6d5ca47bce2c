/*
 * Keeps a mark at the aim point and shows there how the weapon would shoot. on_step moves the mark
 * and tests the line of fire. on_end_step then measures the spread from the new position and
 * leaves the results in private fields and alpha_dot, which the drawing methods only read.
 * on_gui_draw shows the mark during play, while on_gui_end draws a mouse pointer for open screens.
 */
#include "game_ui/hud/crosshair.h"

#include "combat/bullets/glance.h"
#include "engine/graphics/draw.h"
#include "engine/input/input.h"
#include "engine/space/collision.h"
#include "engine/system/window.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/hud/screen_space.h"
#include "player/input/gamepad.h"
#include "player/loadout.h"
#include "player/player.h"
#include "ui/layers.h"
#include "world/families.h"

namespace {

constinit kind_ref crosshair_kind{"mouse"};

constexpr int dot_frame = 1, side_tick_frame = 2, upright_tick_frame = 3, beyond_range_frame = 7;  // of s_mouse
constexpr colour warning = rgb(255, 0, 0);

// True when no wall is in the line of fire. Two lines are tested, from a pixel to either side of the muzzle.
bool line_of_fire_is_free(point muzzle, point target)
{
    const point aside = step_towards(direction(muzzle, target) + 90, 1);
    return !blocked(target, muzzle + aside, family::solid) && !blocked(target, muzzle - aside, family::solid);
}

// Keeps the pointer of a full-screen game from slipping onto a second display.
void keep_pointer_off_the_edges()
{
    constexpr double margin = 15;
    const point size = window_size(), pointer = mouse_window();
    // std::clamp needs a lower bound that isn't above the upper one: a window 20 wide would give
    // 15 and 5.
    if (!window_fullscreen() || !window_focused() || size.x <= 2 * margin || size.y <= 2 * margin)
        return;
    const point inside{std::clamp(pointer.x, margin, size.x - margin), std::clamp(pointer.y, margin, size.y - margin)};
    if (inside != pointer)
        place_mouse(inside);
}

}

void crosshair::list_fields(field_table& fields)
{
    fields.add("previous_x", &crosshair::previous_x);
    fields.add("previous_y", &crosshair::previous_y);
    fields.add("linea_libera_gun_mouse", &crosshair::linea_libera_gun_mouse);
}

void crosshair::on_create()
{
    set_sprite("s_cursor");
    // The frames of the sprite are separate marks, picked by hand, so they mustn't run as an
    // animation.
    set_frame_speed(0);
    frame = aim_frame;
}

void crosshair::on_step()
{
    previous_x = x();
    previous_y = y();
    const player* who = local_player();
    const point target = aim_point();
    const bool moving = who && who->state == player_state::move;
    const bool lags = moving && who->shooting && distance(position(), target) >= 0.5;
    // While the player shoots, the mark covers a sixth of what is left in each step: 12 pixels
    // away, it moves 2 and has 10 to go. Under half a pixel it jumps onto the target.
    set_position(lags ? position() + (target - position()) * (1.0 / 6) : target);
    if (!who)
        return;
    if (moving)
        frame = aim_frame;
    // Tested to the mark, not to the target, so that the dot's colour fits the place where the
    // mark is drawn during the lag.
    linea_libera_gun_mouse = line_of_fire_is_free({who->laser_startx, who->laser_starty}, position());
}

void crosshair::on_end_step()
{
    keep_pointer_off_the_edges();
    if (is_steamdeck() && button_held(buttons::left))
        frame = aim_frame;
    // Comes after the check for the button so that death wins.
    if (player_local_state_is(player_state::dead))
        frame = pointer_frame;
    if (player_local_state_is(player_state::move))
        measure_spread(*local_player());
}

void crosshair::measure_spread(const player& who)
{
    constexpr double nearest_tick = 5, farthest_tick = 100, pulse = 0.025;
    const double away = distance(who.position(), position());
    // The cap keeps the angle below 90 degrees, where the tangent grows without bound and then
    // turns negative.
    const double spread = std::min(2 * who.total_precision + who.recoil_from_shooting * 0.004, 89.0);
    // At 100 pixels and 10 degrees, the ticks stand 100 * 0.176 + 5 = 22.6 pixels out.
    tick_offset_ = std::clamp(away * std::tan(spread * degrees_to_radians) + nearest_tick, nearest_tick, farthest_tick);

    const item_id ammo = player_loadout_get_ammo_item(who, who.weapon_slot_now);
    const bool armed = item_exists(who.arma_now);
    effectiveness_ = armed ? std::clamp(glance_effective_range(ammo, who.arma_now, away, true), 0.0, 1.0) : 1;
    beyond_range_ = effectiveness_ == 0 && glance_dis_is_beyond_max_range(ammo, who.arma_now, away);

    // Changes by 0.025 a step, so about 40 steps lead from full to nothing. Back in range the
    // value is 1 again, which also sets the direction to fading for the next time.
    alpha_dot = beyond_range_ ? alpha_dot + pulse * alpha_factor : 1;
    if (alpha_dot >= 1)
        alpha_factor = -1;
    else if (alpha_dot <= 0)
        alpha_factor = 1;
}

// Draws in the GUI, because night and weather would dim the mark in the room.
void crosshair::on_gui_draw() const
{
    if (!visible
        || player_local_state_is(player_state::start, player_state::pda, player_state::inventory, player_state::weapon_look)
        || uiDefaultOnion().HasInputReceiver() || exists(family::exit_screen))
        return;
    const gui_scope hud(hud_width, hud_height);
    const point at = world_space_to_gui_space(position());
    draw_sprite(sprite(), frame, at);
    if (player_local_state_is(player_state::move))
        draw_spread(at);
}

void crosshair::draw_spread(point at) const
{
    const sprite_id marks = "s_mouse";
    const auto mark = [&](int which, point offset, colour tint, double opacity) {
        draw_sprite(marks, which, at + offset, 1, 1, 0, tint, opacity);
    };
    if (beyond_range_)
        return mark(beyond_range_frame, {}, warning, alpha_dot);
    const colour tick_tint = mix_colours(warning, white, effectiveness_);
    // Ticks stay faintly visible, at 0.1, even when effectiveness is 0, and are full from 0.9 up.
    const double tick_alpha = std::min(effectiveness_ + 0.1, 1.0);
    for (const double offset : {-tick_offset_, tick_offset_}) {
        mark(upright_tick_frame, {0, offset}, tick_tint, tick_alpha);
        mark(side_tick_frame, {offset, 0}, tick_tint, tick_alpha);
    }
    mark(dot_frame, {}, linea_libera_gun_mouse ? white : warning, 1);
}

void crosshair::on_gui_end() const
{
    if (uiPointerIsDirectional() || exists(family::exit_screen))  // the result screen has its own pointer
        return;
    if (!uiDefaultOnion().HasInputReceiver()
        && !player_local_state_is(
            player_state::inventory, player_state::craft, player_state::pda, player_state::item_spawn, player_state::teleport))
        return;
    const gui_scope hud(hud_width, hud_height);
    const point place = mouse_gui(hud_width, hud_height);
    // Uses the mouse's own place, as the mark follows aim_point() instead.
    draw_sprite(sprite(), pointer_frame, place);
}

crosshair* the_crosshair() { return first_as<crosshair>(crosshair_kind, who::asleep_too); }
