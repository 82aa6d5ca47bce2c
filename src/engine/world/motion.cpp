/*
 * Moves instances by their velocity and along paths, and advances their animations. Instances join
 * a list when they begin to move or animate, and are dropped from it when that list next runs and
 * finds them idle or asleep. Changes of place are collected apart from that, so that
 * `note_previous_positions()` only has to visit those that moved.
 */
#include "engine/world/motion.h"

#include "engine/world/world_parts.h"

#include <algorithm>

namespace {
// Plain pointers that own nothing. For the first three lists a flag in the instance's core tells
// whether it is listed, and flag and list have to change together.
struct {
    std::vector<instance*> moved;  // since the start of the frame
    std::vector<instance*> in_motion, animated;
    std::vector<instance*> ended;  // whose animation ended in this frame
} movers;

bool has_motion(const instance_core& core)
{
    return core.velocity.x != 0 || core.velocity.y != 0 || (core.walk && core.walk->active);
}

bool asks_for_animation_end(const instance& i)
{
    return facts_of(i.kind()).behaviour->handlers >> static_cast<int>(handler::animation_end) & 1;
}

// The animation of a sprite with one frame ends in every frame. That only matters to classes that handle it.
bool has_animation(const instance& i)
{
    const instance_core& core = core_of(i);
    return core.sprite && core.frame_speed != 0 && (sprite_info(core.sprite).frames > 1 || asks_for_animation_end(i));
}

void follow_path(instance& i, path_walk& walk)
{
    // A walk at speed 0 is paused: it stays active, and the instance may be moved by other means.
    if (walk.speed == 0)
        return;
    // The clamp makes a walk arrive exactly at the end: 98 of 100 done at speed 5 gives 100, not
    // 103.
    walk.done = std::clamp(walk.done + walk.speed, 0.0, walk.way.length());
    i.set_position(walk.way.position_after(walk.done));
    if (walk.speed > 0 && walk.done >= walk.way.length())
        walk.active = false;
}

double wrapped(double frame, int frames)
{
    // `fmod` keeps the sign, so with 4 frames -0.25 stays -0.25 and becomes 3.75 below.
    frame = std::fmod(frame, frames);
    return frame < 0 ? frame + frames : frame;
}

// Advances the animation. True when it passed the sprite's last frame, or the first one when it runs backwards.
bool advance(instance& i)
{
    const sprite_facts& picture = sprite_info(i.sprite());
    // The frame is wrapped before the step as well, so one set out of range elsewhere doesn't
    // count as passing the end. With 4 frames, 3.5 plus 1 gives 4.5: the frame becomes 0.5 and the
    // result is true.
    const double next = wrapped(i.frame, picture.frames) + i.frame_speed() * picture.speed;
    i.frame = wrapped(next, picture.frames);
    return next < 0 || next >= picture.frames;
}
}

void instance::follow(const path& way, double speed)
{
    if (has_gone() || way.count() == 0)
        return;
    if (!core_.walk)
        core_.walk = std::make_unique<path_walk>();
    core_.walk->way = way;
    core_.walk->speed = speed;
    core_.walk->done = 0;
    core_.walk->active = true;
    set_position(way.at(0));
    // Without this a resting instance would never be visited by `run_motion()`. If it is already
    // listed, nothing happens.
    join_motion(*this);
}

void instance::stop_path()
{
    // The walk itself is kept, so `path_fraction()` still tells how far it came.
    if (core_.walk)
        core_.walk->active = false;
}
bool instance::is_following() const { return core_.walk && core_.walk->active; }
double instance::path_speed() const { return is_following() ? core_.walk->speed : 0; }
void instance::set_path_speed(double speed)
{
    if (core_.walk)
        core_.walk->speed = speed;
}

double instance::path_fraction() const
{
    if (!core_.walk)
        return 0;
    const double length = core_.walk->way.length();
    // A path without length counts as finished.
    return length > 0 ? core_.walk->done / length : 1;
}

void has_moved(instance& i)
{
    // The exchange sets the flag and returns its old value, so an instance is listed once however
    // often it moves in a frame.
    if (i.has_gone() || std::exchange(core_of(i).moved, true))
        return;
    movers.moved.push_back(&i);
}

void join_motion(instance& i)
{
    instance_core& core = core_of(i);
    if (core.state != instance_core::life::active)
        return;
    if (!core.in_motion && has_motion(core)) {
        core.in_motion = true;
        movers.in_motion.push_back(&i);
    }
    if (!core.animated && has_animation(i)) {
        core.animated = true;
        movers.animated.push_back(&i);
    }
}

void note_previous_positions()
{
    // Those not listed need no visit, as their two positions are already equal.
    for (instance* i : movers.moved) {
        core_of(*i).previous = core_of(*i).place;
        core_of(*i).moved = false;
    }
    movers.moved.clear();
}

void run_motion()
{
    std::erase_if(movers.in_motion, [](instance* i) {
        instance_core& core = core_of(*i);
        // Writes the flag anew for each entry, so that one dropped here can join again later.
        core.in_motion = core.state == instance_core::life::active && has_motion(core);
        return !core.in_motion;
    });
    for (instance* i : movers.in_motion) {
        instance_core& core = core_of(*i);
        // The velocity is applied first; a path then sets the position itself.
        i->move_by(core.velocity);
        if (core.walk && core.walk->active)
            follow_path(*i, *core.walk);
    }
}

void advance_animations()
{
    std::erase_if(movers.animated, [](instance* i) {
        core_of(*i).animated = i->is_active() && has_animation(*i);
        return !core_of(*i).animated;
    });
    movers.ended.clear();
    for (instance* i : movers.animated)
        if (advance(*i) && asks_for_animation_end(*i))
            movers.ended.push_back(i);

    // The handlers run after all animations have advanced, as they may change anything.
    std::sort(movers.ended.begin(), movers.ended.end(), [](instance* a, instance* b) { return a->id().id < b->id().id; });
    for (instance* i : movers.ended)
        if (i->is_active())
            i->on_animation_end();
}

// Has to run before gone instances are deleted. `movers.ended` may keep their pointers, since it
// is cleared before it is next read.
void drop_gone_movers()
{
    const auto gone = [](const instance* i) { return i->has_gone(); };
    std::erase_if(movers.moved, gone);
    std::erase_if(movers.in_motion, gone);
    std::erase_if(movers.animated, gone);
}
