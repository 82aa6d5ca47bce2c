#pragma once
// Finds instances by place: at a point, on a line, in an area. All questions about space go through these functions.
//
// A mask is a box, whose edges may lie at fractions of a pixel, or the opaque pixels of a sprite. It follows scale and angle.
// Touching is not overlapping: boxes overlap when each begins before the other ends. Pixels are compared at positions that are
// rounded down. Rectangles name two corner pixels that both belong to them: a cell of 16 is (left, top, left + 15, top + 15).
// Segments include their ends, circles their rim.
//
//     if (overlap_at(*this, position() + step, solid)) ...
//     if (!on_segment(eye, target, solid, {.except = this})) ...              // nothing blocks the view
//     hits_on_segment(from, to, {solid, npc_parent}, bullet_hits);            // nearest first

#include "engine/world/instance.h"

#include <vector>

enum class shapes : std::uint8_t { precise, boxes };

struct asking {
    const instance* except = nullptr;  // normally the asking instance
    shapes compare = shapes::precise;
    who seen = who::active;  // barriers answer while asleep in any case
};

// Functions that return a single instance give the oldest one that fits, or null.

// Finds what the mask of `self` would overlap if it were at `place`.
instance* overlap_at(const instance& self, point place, const kind_filter& kinds, who seen = who::active);
inline instance* overlap(const instance& self, const kind_filter& kinds) { return overlap_at(self, self.position(), kinds); }
bool overlaps_at(const instance& self, point place, const instance& other);
inline bool overlaps(const instance& self, const instance& other) { return overlaps_at(self, self.position(), other); }

instance* at_point(point p, const kind_filter& kinds, const asking& how = {});
instance* on_segment(point from, point to, const kind_filter& kinds, const asking& how = {});
instance* in_circle(point centre, double radius, const kind_filter& kinds, const asking& how = {});
instance* in_rectangle(const rectangle& corners, const kind_filter& kinds, const asking& how = {});

// True when there is any such instance. This stops at the first one found, so it is the cheapest question.
bool blocked(point from, point to, const kind_filter& kinds, const asking& how = {});

// These fill a list of the caller's, which is emptied first and allocates nothing once it has grown. Hits on a
// segment are sorted by their first contact from its start. Hits at a point, in a circle or in a rectangle are sorted by
// the distance from its centre to their origin. At equal distance the older comes first.
struct hit {
    instance* object;
    double distance;  // in pixels: along the segment, or from the asked centre to the origin
};
using hit_list = std::vector<hit>;
// The instances that the mask of `self` would overlap at `place`, in the order of their creation.
void hits_at(const instance& self, point place, const kind_filter& kinds, hit_list& out);
void hits_at_point(point p, const kind_filter& kinds, hit_list& out, const asking& how = {});
void hits_on_segment(point from, point to, const kind_filter& kinds, hit_list& out, const asking& how = {});
void hits_in_circle(point centre, double radius, const kind_filter& kinds, hit_list& out, const asking& how = {});
void hits_in_rectangle(const rectangle& corners, const kind_filter& kinds, hit_list& out, const asking& how = {});

// These test a single instance, also a sleeping one. They help to find a point of contact by halving a segment.
bool touches_segment(const instance& i, point from, point to, shapes compare = shapes::precise);
bool touches_point(const instance& i, point p, shapes compare = shapes::precise);

// The distance between the nearest edges, 0 when they touch or overlap.
double gap(const rectangle& a, const rectangle& b);
double gap(const rectangle& box, point p);
double gap(const instance& a, const instance& b);

// True when the bounding box lies wholly outside the room. Bullets end there.
bool outside_room(const instance& i);

// Makes one step towards a goal and around obstacles, without a path. It tries the straight way, then turns of
// 30, 60, 90 and 120 degrees to the side taken last, then the same to the other side, and takes the first free
// place. False when there is none, or when it stands at the goal already.
bool steer_step(instance& self, point goal, double speed, const kind_filter& kinds);
