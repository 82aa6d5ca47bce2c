/*
 * Works out the direction of an NPC's shots from a circle that trails the target and a cross that
 * wanders within it. follow_point moves the centre and rescales the bounds to the weapon in hand,
 * MoveCrosshair shifts the cross, and SetAimDirection turns both into an angle. `cross` is an
 * offset from `cross_center`, so it travels along when the centre moves.
 */
#include "npc/actors/aim_circle.h"

#include "combat/bullets/glance.h"
#include "core/random.h"
#include "items/weapons.h"
#include "npc/actors/npc.h"

#include <algorithm>

namespace {

constexpr int offset_timer_max = 20, off_center_counter_max = 3;
constexpr double offset_center = 5;  // px; a cross that is nearer counts as passing the centre

}

class_npcr_recoil::class_npcr_recoil(npc_key id, const npc& owner)
    : radius_decreasing_value(-npc_get_recoil_radius_decrease()), base_radius_min(npc_get_recoil_radius_min(id)),
      base_radius_max(npc_get_recoil_radius_max(id)), radius_min(base_radius_min), radius_max(base_radius_max),
      radius_now(base_radius_min), cross_speed(npc_get_recoil_crosshair_speed()),
      cross_speed_max(npc_get_recoil_crosshair_speed_max()), cross_delay(npc_get_recoil_crosshair_delay(id)),
      npc_instance_id(owner), npc_id(id)
{
}

void class_npcr_recoil::NewCenter(const instance& target)
{
    followed_target = target;
    follow_point(target.position());
}

void class_npcr_recoil::follow_point(point place)
{
    // Covers a fixed share of the remaining way: with a delay of 0.1 and 100 px to go, the centre
    // moves 10 px, then 9.
    cross_center = cross_center + (place - cross_center) * cross_delay;
    const npc* const owner = npc_instance_id.living();
    const bool is_armed = owner && item_exists(owner->arma_now);
    const double weapon_factor =
        is_armed ? glance_get_npc_recoil_radius_multiplier(item_weapon_get_type_effective_range(owner->arma_now)) : 1;
    // Scaled from the base values, so the factor doesn't pile up over the frames. `radius_now` is
    // left alone here and comes within the new bounds at the next IncreaseRadius.
    radius_min = base_radius_min * weapon_factor;
    radius_max = base_radius_max * weapon_factor;
}

void class_npcr_recoil::MoveCrosshair()
{
    // Equal bounds leave no range to map over, so the basic speed is used.
    const double speed =
        radius_max == radius_min ? cross_speed : map_value(radius_now, radius_min, radius_max, cross_speed, cross_speed_max);
    cross = cross + step_towards(cross_direction_movement, speed);
    if (cross_distance() >= radius_now) {
        const double side = game_random().whole(0, 1) ? 1 : -1;
        // Turns back by 150 to 165 or 195 to 210 degrees, so the cross doesn't retrace its path
        // through the centre.
        cross_direction_movement += 180 + side * static_cast<double>(game_random().whole(15, 30));
        if (++off_center_counter_now_ >= off_center_counter_max) {
            off_center_counter_now_ = 0;
            ForceMiddle();
        }
    }
    NearCenter();
}

void class_npcr_recoil::SetAimDirection()
{
    constexpr double farthest_aside = 45;  // the circle round a close target may reach behind the NPC
    const npc* const owner = npc_instance_id.living();
    if (!owner)
        return;
    const double straight = direction(owner->position(), cross_center);
    // The offset's effect is measured as an angle from the straight line. An aside of 70 is cut to
    // 45, and 350 + 45 wraps to 35.
    const double aside = angle_difference(direction(owner->position(), cross_center + cross), straight);
    direction_aim = wrap_angle(straight + std::clamp(aside, -farthest_aside, farthest_aside));
}

void class_npcr_recoil::IncreaseRadius(double amount)
{
    // With the minimum taken last, `radius_max` wins should the bounds ever be reversed.
    radius_now = std::min(std::max(radius_now + amount, radius_min), radius_max);
}

void class_npcr_recoil::ForceMiddle() { cross = step_towards(direction({}, cross), radius_now - 1); }

void class_npcr_recoil::StuckCheck()
{
    // The counter grows only while the cross is on or beyond the rim. Frames inside don't reset
    // it, so the 20 need not be consecutive.
    if (cross_distance() < radius_now || ++offset_timer_now_ < offset_timer_max)
        return;
    offset_timer_now_ = 0;
    ForceMiddle();
}

void class_npcr_recoil::NearCenter()
{
    if (cross_distance() < offset_center)
        off_center_counter_now_ = 0;
}
