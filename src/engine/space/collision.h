#pragma once
// What is here, on this line, nearest? Every question about space goes through these.
//
// A mask is a box with real edges or precise pixels, and follows scale and angle. Touching is not overlapping: boxes overlap
// when each begins before the other ends, and fractions count. Precise masks compare pixel by pixel at positions rounded
// down. Rectangles name two corner pixels that both belong to them: a cell of 16 is (left, top, left + 15, top + 15).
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

// A single answer is the oldest that fits, null when there is none.

// The mask of `self`, were it at `place`.
instance* overlap_at(const instance& self, point place, const kind_filter& kinds, who seen = who::active);
inline instance* overlap(const instance& self, const kind_filter& kinds) { return overlap_at(self, self.position(), kinds); }
bool overlaps_at(const instance& self, point place, const instance& other);
inline bool overlaps(const instance& self, const instance& other) { return overlaps_at(self, self.position(), other); }

instance* at_point(point p, const kind_filter& kinds, const asking& how = {});
instance* on_segment(point from, point to, const kind_filter& kinds, const asking& how = {});
instance* in_circle(point centre, double radius, const kind_filter& kinds, const asking& how = {});
instance* in_rectangle(const rectangle& corners, const kind_filter& kinds, const asking& how = {});

// Is there any? Stops at the first found, so it is the cheapest question.
bool blocked(point from, point to, const kind_filter& kinds, const asking& how = {});

// Lists go into a buffer of the caller's, emptied first, without allocation once it has grown. On a segment by first contact
// from its start, elsewhere by distance between origins; ties go to the older.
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

// One instance, for finding a contact by halving. Answers for sleeping ones too.
bool touches_segment(const instance& i, point from, point to, shapes compare = shapes::precise);
bool touches_point(const instance& i, point p, shapes compare = shapes::precise);

// The way between the nearest edges, 0 when they touch or overlap.
double gap(const rectangle& a, const rectangle& b);
double gap(const rectangle& box, point p);
double gap(const instance& a, const instance& b);

// The bounding box lies wholly outside the room; bullets end there.
bool outside_room(const instance& i);

// One step towards a goal around what stands in the way, without a path: straight, else turned by 30, 60, 90 and 120 degrees
// to the side taken last, then to the other; the first free place wins. False when it stays.
bool steer_step(instance& self, point goal, double speed, const kind_filter& kinds);
