/*
 * Draws the arms of a person so that they reach a gun at any angle. `armed_figure_of` finds the
 * extra sprites by name and remembers them, and `hands_on` works out where the two hands go.
 * `draw_armed_body` and `draw_gripping_hands` both ask `hands_on`, so sleeves and hands meet only
 * if both calls get the same `gun_hold`.
 */
#include "combat/weapons/armed_figure.h"

#include "combat/weapons/shoot.h"
#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/instance.h"
#include "items/item_getters.h"

#include <algorithm>
#include <array>
#include <unordered_map>

namespace {

constexpr int sleeve_frame = 0, hand_frame = 1;
// In px, unstretched: a hand 9 px from the elbow stretches the sleeve by 1.5.
constexpr double sleeve_length = 6;
constexpr point rear_elbow{-4, -0.5}, leading_elbow{4, -1};  // of a body that faces right

struct figure_cache {
    unsigned revision = 0;
    std::unordered_map<int, armed_figure> by_sprite;
};
run_state<figure_cache> figures;

// Returns the places of two hands: the one at the trigger, and the one that supports the barrel of a
// long gun or, with a pistol, the first hand.
std::array<point, 2> hands_on(const gun_hold& gun)
{
    constexpr double longest_reach = 6, share_of_barrel = 0.5, trigger_lift = 1.2, support_lift = 1.8, pistol_grip_x = 4;
    const sprite_facts& sprite = sprite_info(item_get_sprite_ingame(gun.weapon));
    const double scale = weapon_scale(gun.weapon);
    // A mirrored gun points against its angle, so at angle 0 it aims left. `up` isn't reversed.
    const point ahead = step_towards(gun.angle, gun.mirrored ? -1 : 1), up = step_towards(gun.angle + 90, 1);
    const point origin = drawn_grip(gun.grip, gun.angle, gun.mirrored);
    // A pistol is held out: its origin lies behind its picture.
    if (sprite.origin.x < 0) {
        // With an origin at x = -3 and a scale of 1, the grip lies 4 + 3 = 7 px ahead.
        const point grip = origin + ahead * (scale * (pistol_grip_x - sprite.origin.x)) + up * trigger_lift;
        return {grip, grip + ahead * 0.5};
    }
    // An arm doesn't reach far down a gun that points at the feet.
    const double reach =
        std::min(scale * (sprite.width - sprite.origin.x) * share_of_barrel, longest_reach) * (1 - 0.4 * std::max(ahead.y, 0.0));
    // With 14 px of gun ahead of the origin, half is 7, which is cut to 6; straight down, 3.6
    // remain.
    return {origin + up * trigger_lift, origin + ahead * reach + up * support_lift};
}

void draw_sleeve(const instance& holder, sprite_id forearm, point elbow, point hand, double alpha)
{
    const point from = holder.position() + point{elbow.x * holder.x_scale(), elbow.y};
    // The sleeve is turned towards the hand, so one that points left must be flipped or it would
    // be upside down.
    draw_sprite(forearm, sleeve_frame, from, distance(from, hand) / sleeve_length, hand.x < from.x ? -1 : 1,
        direction(from, hand), white, alpha);
}

}

point drawn_grip(point grip, double angle, bool mirrored)
{
    constexpr double most_pull = 4.5;
    const point ahead = step_towards(angle, mirrored ? -1 : 1);
    // Straight down, the grip moves up by 4.5 px; a level or rising gun isn't moved.
    return grip - ahead * (most_pull * std::max(ahead.y, 0.0));
}

armed_figure armed_figure_of(sprite_id plain)
{
    // Entries hold for one sprite revision. Sprites that weren't found are remembered too, so each
    // name is looked up once per revision.
    if (figures->revision != sprite_revision())
        *figures = {sprite_revision(), {}};
    const auto [entry, is_new] = figures->by_sprite.try_emplace(plain.index);
    if (is_new) {
        const std::string& name = sprite_name(plain);
        entry->second = {
            sprite_by_name(name + "_armed"), sprite_by_name(name + "_forearm"), bool(sprite_by_name(name + "_pose"))};
    }
    return entry->second;
}

void draw_armed_body(const instance& holder, const gun_hold& gun, double alpha)
{
    const armed_figure figure = armed_figure_of(holder.sprite());
    const auto draw_body = [&](sprite_id body) {
        draw_sprite(
            body, holder.frame, holder.position(), holder.x_scale(), holder.y_scale(), holder.angle(), holder.tint, alpha);
    };
    if (!figure.body)
        return draw_body(holder.sprite());
    const auto [trigger, support] = hands_on(gun);
    // The order of drawing decides what covers what: the trigger arm of a mirrored gun goes under
    // the body, otherwise it goes on top of everything.
    if (gun.mirrored)
        draw_sleeve(holder, figure.forearm, rear_elbow, trigger, alpha);
    draw_body(figure.body);
    draw_sleeve(holder, figure.forearm, leading_elbow, support, alpha);
    if (!gun.mirrored)
        draw_sleeve(holder, figure.forearm, rear_elbow, trigger, alpha);
}

void draw_gripping_hands(const instance& holder, const gun_hold& gun)
{
    const sprite_id forearm = armed_figure_of(holder.sprite()).forearm;
    if (!forearm)
        return;
    const auto draw_hand = [&](point at) {
        draw_sprite(forearm, hand_frame, at, gun.mirrored ? -1 : 1, 1, gun.angle, white, holder.alpha);
    };
    const auto [trigger, support] = hands_on(gun);
    draw_hand(support);
    if (!gun.mirrored)
        draw_hand(trigger);
}
