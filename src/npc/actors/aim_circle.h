#pragma once
// Where an NPC really aims. A circle follows the target with a lag, a cross wanders inside it, and shots go to the cross. The
// circle shrinks in every frame, and every shot widens it.

#include "core/geometry.h"
#include "engine/world/instance.h"
#include "npc/data/npc_fields.h"

class npc;

class class_npcr_recoil {
public:
    class_npcr_recoil() = default;
    class_npcr_recoil(npc_key id, const npc& owner);

    void NewCenter(const instance& target);  // one frame of following it
    void follow_point(point place);          // the same for a place where the target is believed to be
    void MoveCrosshair();                    // one frame of the cross's way
    void SetAimDirection();                  // sets `direction_aim`
    void IncreaseRadius(double amount);      // px, kept within the bounds
    void ForceMiddle();                      // puts the cross just inside the rim
    void StuckCheck();                       // does that when the cross has been outside for too long
    void NearCenter();                       // counts the bounces off the rim anew when the cross is near the centre

    double direction_aim = 0;
    double radius_decreasing_value = 0;               // px that the radius changes in a frame; negative
    double base_radius_min = 0, base_radius_max = 0;  // before the weapon's factor
    double radius_min = 0, radius_max = 0, radius_now = 0;
    double cross_speed = 0, cross_speed_max = 0;  // in the smallest and in the largest circle
    double cross_delay = 0;                       // share of the way to the target that the centre covers in a frame
    point cross_center;
    point cross;  // from the centre
    double cross_direction_movement = 0;
    handle<npc> npc_instance_id;
    npc_key npc_id;
    handle<> followed_target;

private:
    double cross_distance() const { return distance({}, cross); }

    int offset_timer_now_ = 0;        // frames with the cross on or beyond the rim
    int off_center_counter_now_ = 0;  // bounces since it last passed the centre
};
