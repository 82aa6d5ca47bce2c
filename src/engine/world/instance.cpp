/*
 * Carries out the changes to an instance that the rest of the engine must hear of. Each setter
 * stores the new value first and then passes the instance on to the space index, the motion list
 * or both. Setters that only reshape the mask return early when nothing changes.
 */
#include "engine/world/instance.h"

#include "engine/graphics/draw.h"
#include "engine/space/space.h"
#include "engine/world/motion.h"
#include "engine/world/timers.h"
#include "engine/world/world_parts.h"

// Defined here because the header only declares the timer and path types, which unique_ptr needs
// complete to delete them.
instance::instance() = default;
instance::~instance() = default;

void instance::move_to(point p)
{
    core_.place = p;
    has_moved(*this);
    place_in_space(*this);
}

void instance::set_velocity(point v)
{
    core_.velocity = v;
    // A zero vector has no direction, so stopping keeps the last one for a later change of speed.
    if (v.x != 0 || v.y != 0) {
        core_.motion_direction = direction({0, 0}, v);
        join_motion(*this);
    }
}

void instance::set_motion(double speed, double direction)
{
    core_.velocity = step_towards(direction, speed);
    core_.motion_direction = wrap_angle(direction);
    join_motion(*this);
}

void instance::set_sprite(sprite_id sprite)
{
    if (core_.sprite == sprite)
        return;
    core_.sprite = sprite;
    frame = 0;
    shape_in_space(*this);
    join_motion(*this);
}

void instance::set_mask(sprite_id sprite)
{
    if (core_.mask == sprite)
        return;
    core_.mask = sprite;
    shape_in_space(*this);
}

void instance::set_scale(double x, double y)
{
    if (core_.x_scale == x && core_.y_scale == y)
        return;
    core_.x_scale = x;
    core_.y_scale = y;
    shape_in_space(*this);
}

void instance::set_angle(double degrees)
{
    if (core_.angle == degrees)
        return;
    core_.angle = degrees;
    shape_in_space(*this);
}

void instance::set_frame_speed(double speed)
{
    core_.frame_speed = speed;
    join_motion(*this);
}

void instance::draw_self() const
{
    if (core_.sprite)
        draw_sprite(core_.sprite, frame, position(), x_scale(), y_scale(), angle(), tint, alpha);
}

const std::string& instance::layer() const { return layer_name(core_.layer); }
