/*
 * Steers the view after every step, in a way that `follow` selects: behind the train, with the
 * player, in a pan to a target or in a close-up of the weapon. Two things move here, the camera
 * instance's own position and the view's rectangle. With the player, the position is set to the
 * goal and the rectangle eases after it; with the train and in pans, the position eases and the
 * rectangle is laid around it. Views of the train and the player are kept inside the room.
 * camera_set_mode switches modes and restarts the close-up's phases.
 */
#include "player/camera.h"

#include "combat/weapons/scope.h"
#include "combat/weapons/trigger.h"
#include "engine/world/camera.h"
#include "engine/world/rooms.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/hud/crosshair.h"
#include "items/attachments.h"
#include "items/weapons.h"
#include "player/input/gamepad.h"
#include "player/player.h"
#include "world/debug_mode.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/map_generator.h"
#include "worldgen/raid_map.h"

namespace {

constinit kind_ref camera_kind{"camera"}, debug_camera_kind{"camera_test"}, train_kind{"train"};

// The close-up is a fifth of the usual view in both directions, so the picture keeps its shape.
constexpr point usual_view{480, 270}, close_up_view{96, 54};
constexpr int zoom_frames = 45, hold_frames = 120;
constexpr double too_far = 400;  // px from what it follows: the camera jumps

// Shares of the way that are covered in a frame.
constexpr double view_easing = 0.2, train_easing = 0.1, crystal_easing = 0.01, end_game_easing = 0.02;
constexpr double look_ahead_a_factor = 0.084, look_ahead_stretch_y = 1.16;

// The most that the aim moves the view. A strong scope would otherwise show instances that are asleep, and the view would get
// `too_far` from the player and jump back.
constexpr point farthest_look{240, 135};

constexpr int last_building_state = 16;  // of the map generator
constexpr double behind_the_train = 96;

// In the hub the view shows the bunker or the yard before it, never both.
constexpr double bunker_bottom = 1114;
constexpr double yard_left = 384, yard_top = 1130, yard_right = 976;

point view_size() { return {camera_view().width(), camera_view().height()}; }
point view_corner() { return {camera_view().left, camera_view().top}; }

// Unlike std::clamp this allows `high` to be below `low`, and then `low` wins: within(5, 0, -20)
// is 0. That happens when the view is larger than the area it must stay in, which leaves it at the
// left or top edge.
double within(double v, double low, double high) { return std::max(low, std::min(v, high)); }

// The interiors lie below the map of a raid. From outdoors none of them is seen, nor the map from within.
point inside_room(point corner, point size)
{
    double top = 0, bottom = room_height();
    // Indoors the raid map's height replaces the upper bound, outdoors the lower one.
    if (const player* const who = local_player(); who && raid_map())
        (is_indoors(who->position()) ? top : bottom) = raid_map_height();
    return {within(corner.x, 0, room_width() - size.x), within(corner.y, top, bottom - size.y)};
}

point inside_hub_part(point corner, point size)
{
    if (!is_in_hub())
        return corner;
    // Only the height is limited here. With the usual view of 270, the corner's y stays between 0
    // and 844.
    if (is_inside_bunker())
        return {corner.x, within(corner.y, 0, bunker_bottom - size.y)};
    // For a view 480 wide, the corner's x lies between 384 and 496.
    return {within(corner.x, yard_left, yard_right - size.x), within(corner.y, yard_top, room_height())};
}

void show(point corner, point size) { set_camera(corner.x, corner.y, size.x, size.y); }
void slide_to(point corner) { move_camera(corner.x, corner.y); }
void show_around(point centre, point size) { show(centre - size * 0.5, size); }
void show_within_room(point centre, point size) { show(inside_hub_part(inside_room(centre - size * 0.5, size), size), size); }

// While a scope is held with a weapon in hand, the scope's value counts, or the weapon's own when
// no scope is fitted. A weapon without one gives 0, which keeps the view centred on the player.
double look_ahead_factor(const player& who)
{
    static const key aiming_view_distance("aiming_view_distance");
    if (!scope_input_held() || !item_exists(who.arma_now))
        return gamepad_tuning(aiming_view_distance);
    const item_id scope = scope_in_hand(who);
    return item_exists(scope) ? item_mod_get_scope_extend_view(scope)
                              : item_weapon_get_default_extend_view(who.arma_now).value_or(0);
}

point zoomed(point from, point to, int frames) { return from + (to - from) * close_up_ease(double(frames) / zoom_frames); }

}

void player_camera::list_fields(field_table& fields)
{
    fields.add("follow", &player_camera::follow);
    fields.add("wl_state", &player_camera::wl_state);
    fields.add("wl_timer_avv", &player_camera::wl_timer_avv);
    fields.add("wl_timer_look", &player_camera::wl_timer_look);
}

void player_camera::on_create()
{
    // In a raid there is no jump here, since follow_train places the view from the first step on.
    follow = is_in_raid() ? camera_mode::raid_start : camera_mode::player;
    if (const player* const who = local_player(); who && follow == camera_mode::player)
        jump_to(who->position());
}

void player_camera::on_timer(int)
{
    if (const player* const who = local_player())
        jump_to(who->position());
}

// After every step, so that the view never lags a frame behind the player.
void player_camera::on_end_step()
{
    player* const who = local_player();
    // While the debug camera exists, it alone has the view.
    if (!who || exists(debug_camera_kind))
        return;
    static constinit kind_ref crystal_kind{"cristallo_viola"}, end_game_kind{"quest_end_game"};
    switch (follow) {
    case camera_mode::raid_start: return follow_train();
    case camera_mode::player: return follow_player(*who);
    case camera_mode::crystal: return pan_to(first(crystal_kind, who::asleep_too), {}, crystal_easing);
    case camera_mode::weapon_look: return look_at_weapon(*who);
    case camera_mode::end_game: return pan_to(first(end_game_kind, who::asleep_too), {0, 48}, end_game_easing);
    }
}

// Both points are first turned into the views they would get inside the room. Near an edge, where
// the view can't move any further, the two are the same and the lead is 0.
double player_camera::lead_over(const player& who) const
{
    const auto shown_around = [](point centre) { return inside_room(centre - usual_view * 0.5, usual_view); };
    return distance(shown_around(position()), shown_around(who.position()));
}

void player_camera::follow_player(const player& who)
{
    const point size = view_size();
    // An out-of-world player is followed directly, without easing or the room's bounds.
    if (general_debug() && is_out_of_world(who.state))
        return slide_to(who.position() - usual_view * 0.5);
    // In all other states the view stays where it is.
    if (who.state != player_state::move && who.state != player_state::consumable_animation)
        return;
    const crosshair* const mark = the_crosshair();
    const point look =
        ((mark ? mark->position() : who.position()) - who.position()) * (look_ahead_factor(who) * look_ahead_a_factor);
    // With a factor of 1, a crosshair 100 px right of and 100 px below the player moves the goal
    // by 8.4 and 9.7 px. With a factor of 10 and 400 px to the right it would be 336, which is cut
    // to 240.
    const point ahead{within(look.x, -farthest_look.x, farthest_look.x),
        within(look.y * look_ahead_stretch_y, -farthest_look.y, farthest_look.y)};
    const point target = inside_room(who.position() + ahead - size * 0.5, size);
    // Covers a fifth of what is left: from 100 px away the view moves 20 px, then 16.
    const point eased = view_corner() + (target - view_corner()) * view_easing;
    slide_to(inside_hub_part(inside_room(eased, size), size));  // a shot's kick may have pushed it out
    // The position takes the goal and not the eased view, so lead_over measures the full lead at
    // once.
    set_position(target + size * 0.5);
    // The farthest look is about 275 px long, so the aim alone doesn't reach this limit.
    if (distance(camera_view().centre(), who.position()) > too_far)  // the player was moved, and didn't walk
        jump_to(who.position());
}

void player_camera::follow_train()
{
    const map_generator* const map = raid_map();
    // Until the generator's state passes 16, the view covers the whole map.
    if (map && map->state <= last_building_state)
        return show({}, {room_width(), map->map_height});
    if (const instance* const train = first(train_kind, who::asleep_too)) {
        // The goal lies 96 px to the left of the train at an `x_scale` of 1 and to the right at
        // -1. Each step covers a tenth of the way.
        move_by((train->position() - point{behind_the_train * train->x_scale(), 0} - position()) * train_easing);
        show(inside_room(position() - usual_view * 0.5, usual_view), usual_view);
        if (distance(position(), train->position()) > too_far)
            jump_to(train->position());
        return;
    }
    // Reached once no train exists. The pointer can't be null, because on_end_step returns early
    // without a local player.
    jump_to(local_player()->position());
    if (map && !raid_is_playable())  // the player must not walk off or grow hungry behind the loading screen
        return;
    follow = camera_mode::player;
    // Releases every player, not just the local one.
    each_as<player>(family::player_parent, [](player& who) {
        who.visible = true;
        player_set_state(player_state::move, who.mp_index);
    });
}

void player_camera::pan_to(const instance* target, point offset, double share)
{
    // If the target is gone, the view rests where the pan had got to.
    if (target)
        move_by((target->position() + offset - position()) * share);
    show_around(position(), usual_view);
}

void player_camera::look_at_weapon(player& who)
{
    point size = close_up_view;
    // The phases last 45, 120 and 45 frames, 210 in all. The two zooms share one timer, so zoom_in
    // must leave it at 0 for zoom_out.
    switch (wl_state) {
    case close_up_phase::zoom_in:
        size = zoomed(usual_view, close_up_view, ++wl_timer_avv);
        if (wl_timer_avv >= zoom_frames) {
            wl_state = close_up_phase::hold;
            wl_timer_avv = 0;
        }
        break;
    case close_up_phase::hold:
        if (++wl_timer_look >= hold_frames) {
            wl_state = close_up_phase::zoom_out;
            wl_timer_look = 0;
        }
        break;
    case close_up_phase::zoom_out:
        size = zoomed(close_up_view, usual_view, ++wl_timer_avv);
        if (wl_timer_avv >= zoom_frames) {
            camera_set_mode(camera_mode::player);
            // Only the close-up's own state is ended; one that came in the meantime, such as dead,
            // is kept.
            if (who.state == player_state::weapon_look)
                who.state = player_state::move;
        }
        break;
    }
    show_within_room(who.position(), who.state == player_state::dead ? usual_view : size);
}

void player_camera::jump_to(point place)
{
    set_position(place);
    show_within_room(place, usual_view);
    if (aim_cursor* const cursor = the_cursor())
        cursor->follow_view();
    // follow_player measures the aim from the player to the crosshair, so one left at the old
    // place would pull the view towards it.
    if (crosshair* const mark = the_crosshair())
        mark->set_position(aim_point());
}

// Rises quickly and then flattens: 0 gives 0, 0.5 gives about 0.71 and 1 gives exactly 1, so a
// zoom ends on its goal size.
double close_up_ease(double share) { return std::pow(share, 1 - share); }

player_camera* the_camera() { return first_as<player_camera>(camera_kind, who::asleep_too); }

void camera_set_mode(camera_mode mode)
{
    player_camera* const camera = the_camera();
    if (!camera)
        return;
    if (camera->follow == camera_mode::weapon_look)  // a close-up that is cut short leaves no zoom behind
        show_within_room(camera_view().centre(), usual_view);
    camera->follow = mode;
    camera->wl_state = close_up_phase::zoom_in;
    camera->wl_timer_avv = camera->wl_timer_look = 0;
}

bool camera_mode_is(camera_mode mode) { return the_camera() && the_camera()->follow == mode; }
void camera_jump_to_player()
{
    // Jumps without a change of mode.
    if (player_camera* const camera = the_camera())
        camera->on_timer(0);
}

void camera_shake(double amount, double direction)
{
    player_camera* const camera = the_camera();
    if (!camera)
        return;
    // Mirrors the angle left to right: 0 becomes 180, while 90 stays 90.
    const point kick = step_towards(180 - direction, amount);
    camera->move_by(kick);
    // While the player is followed, the kick needs no undoing: follow_player eases the view back
    // by a fifth of the rest in each step.
    slide_to(view_corner() + kick);
}
