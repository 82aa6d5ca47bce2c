/*
 * Answers which instances touch a point, segment, circle, rectangle or another instance's mask,
 * and steers an instance around what blocks it. Most questions go through the index of space by
 * each_in_area() or each_on_segment(); an entry offered there is tested by its box alone where
 * that decides, else by the pixels of a placed_mask. Functions that return an instance keep the
 * oldest match, while those named hits collect all matches in a list that they clear first. Only
 * steer_step() moves an instance.
 */
#include "engine/space/collision.h"

#include "engine/space/masks.h"
#include "engine/space/space_search.h"
#include "engine/world/rooms.h"

#include <algorithm>

namespace {
// Keeps the oldest of the instances that pass the exact test.
class oldest {
public:
    template <typename Confirm> bool offer(const space_entry& entry, Confirm confirm)
    {
        // The ids are compared first, so the costlier pixel test runs only for an entry that would
        // win.
        if ((!found_ || entry.object->id().id < found_->id().id) && confirm())
            found_ = entry.object;
        // False even after a match, as an older instance may still come.
        return false;
    }
    instance* found() const { return found_; }

private:
    instance* found_ = nullptr;
};

void sort_hits(hit_list& hits)
{
    std::sort(hits.begin(), hits.end(), [](const hit& a, const hit& b) {
        // Equal distances fall back on the id, so the order doesn't hang on the order of the
        // search.
        return a.distance != b.distance ? a.distance < b.distance : a.object->id().id < b.object->id().id;
    });
}

bool contact_on(const space_entry& entry, const segment& line, const asked& question, double& share)
{
    // Where the box decides, share keeps the value that the search gave. Otherwise it becomes that
    // of the contact with the mask, from which hits_on_segment() makes a distance.
    if (question.exact(entry))
        return true;
    const placed_mask mask(*entry.object, entry.object->position());
    const std::optional<double> contact = mask.contact(line.from, line.at(1));
    if (contact)
        share = *contact;
    return contact.has_value();
}

bool point_in(const space_entry& entry, point p, bool exact)
{
    // The mask is asked at the middle of the pixel, so all points within a pixel get the same
    // answer from it: 10.2 and 10.9 both become 10.5, and -0.2 becomes -0.5.
    const auto middle = [](double v) { return std::floor(v) + 0.5; };
    return entry.box.contains(p)
        && (exact || placed_mask(*entry.object, entry.object->position()).covers({middle(p.x), middle(p.y)}));
}

// The rim belongs to a circle, the right and bottom edges do not belong to a box.
bool circle_meets(point centre, double radius, const rectangle& box)
{
    // The point of the box nearest to the centre decides. Take a box from 0 to 10, a radius of 5
    // and a centre level with the box: at x = -5 it meets the left edge, as 25 <= 25, but at x =
    // 15 the nearest point is on the right edge, and 25 < 25 fails.
    const double x = std::clamp(centre.x, box.left, box.right), y = std::clamp(centre.y, box.top, box.bottom);
    const double squared = (centre.x - x) * (centre.x - x) + (centre.y - y) * (centre.y - y);
    return x < box.right && y < box.bottom ? squared <= radius * radius : squared < radius * radius;
}

bool circle_in(const space_entry& entry, point centre, double radius, bool exact)
{
    if (!circle_meets(centre, radius, entry.box))
        return false;
    if (exact)
        return true;
    // Only pixels in both the box and the square around the circle can matter. Each is then tested
    // as a square of one pixel, not by its middle alone.
    const rectangle area{std::max(entry.box.left, centre.x - radius), std::max(entry.box.top, centre.y - radius),
        std::min(entry.box.right, centre.x + radius), std::min(entry.box.bottom, centre.y + radius)};
    return placed_mask(*entry.object, entry.object->position()).any_pixel(area, [&](point p) {
        return circle_meets(centre, radius, square_around(p, 0.5));
    });
}

// Both corner pixels are inside, whichever way round they are named.
rectangle covered(const rectangle& corners)
{
    // The right and bottom edges of an area don't belong to it, hence the added pixel: corners
    // (12, 5) and (10, 8) give 10 to 13 across and 5 to 9 down.
    return {std::min(corners.left, corners.right), std::min(corners.top, corners.bottom),
        std::max(corners.left, corners.right) + 1, std::max(corners.top, corners.bottom) + 1};
}

rectangle common_part(const rectangle& a, const rectangle& b)
{
    // Callers first make sure that the two overlap; otherwise left could lie beyond right.
    return {std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right), std::min(a.bottom, b.bottom)};
}

bool rectangle_in(const space_entry& entry, const rectangle& area, bool exact)
{
    return entry.box.overlaps(area)
        && (exact || placed_mask(*entry.object, entry.object->position()).any_pixel(common_part(entry.box, area), [](point) {
               return true;
           }));
}

rectangle moved(const rectangle& box, point way)
{
    return {box.left + way.x, box.top + way.y, box.right + way.x, box.bottom + way.y};
}

// The mask of an instance as it would be at another place. Its pixels are only looked up when the boxes don't decide.
class moved_mask {
public:
    moved_mask(const instance& self, point place) : self_(self), place_(place), slot_(core_of(self).slot)
    {
        // An instance without an entry in space has a slot below 0 and counts as having no mask.
        if (slot_ >= 0) {
            const space_entry& own = space().entries[slot_];
            has_mask_ = own.has_mask;
            exact_ = own.exact;
            // The entry's box belongs to the present position, so it is shifted by the way from
            // there to the place.
            box_ = moved(own.box, place - self.position());
        }
    }
    bool has_mask() const { return has_mask_; }
    const rectangle& box() const { return box_; }
    bool overlaps(const space_entry& other)
    {
        if (!box_.overlaps(other.box))
            return false;
        if (exact_ && other.exact)
            return true;
        // Built at the first need and then kept, as one search may compare many entries with the
        // same place.
        if (!pixels_)
            pixels_.emplace(self_, place_);
        return pixels_->overlaps(placed_mask(*other.object, other.object->position()), common_part(box_, other.box));
    }

private:
    const instance& self_;
    point place_;
    std::int32_t slot_;
    bool has_mask_ = false, exact_ = false;
    rectangle box_;
    std::optional<placed_mask> pixels_;
};
}

instance* overlap_at(const instance& self, point place, const kind_filter& kinds, who seen)
{
    moved_mask mask(self, place);
    if (!mask.has_mask())
        return nullptr;
    oldest best;
    // self is left out, or it would find its own mask near its present position.
    each_in_area(mask.box(), asked(kinds, {.except = &self, .seen = seen}),
        [&](const space_entry& entry) { return best.offer(entry, [&] { return mask.overlaps(entry); }); });
    return best.found();
}

bool overlaps_at(const instance& self, point place, const instance& other)
{
    const std::int32_t slot = core_of(other).slot;
    moved_mask mask(self, place);
    // The slot must be checked before it serves as an index.
    return slot >= 0 && mask.has_mask() && space().entries[slot].has_mask && mask.overlaps(space().entries[slot]);
}

instance* at_point(point p, const kind_filter& kinds, const asking& how)
{
    const asked question(kinds, how);
    oldest best;
    each_in_area({p.x, p.y, p.x, p.y}, question,
        [&](const space_entry& entry) { return best.offer(entry, [&] { return point_in(entry, p, question.exact(entry)); }); });
    return best.found();
}

instance* on_segment(point from, point to, const kind_filter& kinds, const asking& how)
{
    const segment line(from, to);
    const asked question(kinds, how);
    oldest best;
    // The oldest instance on the segment wins, not the nearest. The nearest is the first of
    // hits_on_segment().
    each_on_segment(line, question, [&](const space_entry& entry, double share) {
        return best.offer(entry, [&] { return contact_on(entry, line, question, share); });
    });
    return best.found();
}

bool blocked(point from, point to, const kind_filter& kinds, const asking& how)
{
    const segment line(from, to);
    const asked question(kinds, how);
    // Any contact is enough, so the test's answer goes straight to the search, and neither age nor
    // distance is compared.
    return each_on_segment(
        line, question, [&](const space_entry& entry, double share) { return contact_on(entry, line, question, share); });
}

instance* in_circle(point centre, double radius, const kind_filter& kinds, const asking& how)
{
    const asked question(kinds, how);
    oldest best;
    each_in_area(square_around(centre, radius), question, [&](const space_entry& entry) {
        return best.offer(entry, [&] { return circle_in(entry, centre, radius, question.exact(entry)); });
    });
    return best.found();
}

instance* in_rectangle(const rectangle& corners, const kind_filter& kinds, const asking& how)
{
    const asked question(kinds, how);
    const rectangle area = covered(corners);
    oldest best;
    each_in_area(area, question, [&](const space_entry& entry) {
        return best.offer(entry, [&] { return rectangle_in(entry, area, question.exact(entry)); });
    });
    return best.found();
}

void hits_at(const instance& self, point place, const kind_filter& kinds, hit_list& out)
{
    // Cleared before the mask is checked, so that the caller isn't left with hits of an earlier
    // question.
    out.clear();
    moved_mask mask(self, place);
    if (!mask.has_mask())
        return;
    each_in_area(mask.box(), asked(kinds, {.except = &self}), [&](const space_entry& entry) {
        if (mask.overlaps(entry))
            out.push_back({entry.object, distance(place, entry.object->position())});
        return false;
    });
    // Sorted by age alone, while the other lists put the nearest first.
    std::sort(out.begin(), out.end(), [](const hit& a, const hit& b) { return a.object->id().id < b.object->id().id; });
}

void hits_at_point(point p, const kind_filter& kinds, hit_list& out, const asking& how)
{
    const asked question(kinds, how);
    out.clear();
    each_in_area({p.x, p.y, p.x, p.y}, question, [&](const space_entry& entry) {
        if (point_in(entry, p, question.exact(entry)))
            out.push_back({entry.object, distance(p, entry.object->position())});
        return false;
    });
    sort_hits(out);
}

void hits_on_segment(point from, point to, const kind_filter& kinds, hit_list& out, const asking& how)
{
    const segment line(from, to);
    const asked question(kinds, how);
    // Turns a share of the way into pixels: 0.25 of a segment 200 px long is 50.
    const double length = std::sqrt(line.way.x * line.way.x + line.way.y * line.way.y);
    out.clear();
    each_on_segment(line, question, [&](const space_entry& entry, double share) {
        // An instance that is offered again must not be listed twice. The latest hits are looked
        // at first.
        const bool known = std::any_of(out.rbegin(), out.rend(), [&](const hit& h) { return h.object == entry.object; });
        if (!known && contact_on(entry, line, question, share))
            out.push_back({entry.object, share * length});
        return false;
    });
    sort_hits(out);
}

void hits_in_circle(point centre, double radius, const kind_filter& kinds, hit_list& out, const asking& how)
{
    const asked question(kinds, how);
    out.clear();
    each_in_area(square_around(centre, radius), question, [&](const space_entry& entry) {
        // The distance runs to the instance's position, so it can exceed the radius when only an
        // edge of the mask reaches in.
        if (circle_in(entry, centre, radius, question.exact(entry)))
            out.push_back({entry.object, distance(centre, entry.object->position())});
        return false;
    });
    sort_hits(out);
}

void hits_in_rectangle(const rectangle& corners, const kind_filter& kinds, hit_list& out, const asking& how)
{
    const asked question(kinds, how);
    const rectangle area = covered(corners);
    out.clear();
    each_in_area(area, question, [&](const space_entry& entry) {
        // Distances start from the middle of the corners as given, without the pixel that
        // covered() adds.
        if (rectangle_in(entry, area, question.exact(entry)))
            out.push_back({entry.object, distance(corners.centre(), entry.object->position())});
        return false;
    });
    sort_hits(out);
}

bool touches_segment(const instance& i, point from, point to, shapes compare)
{
    const std::int32_t slot = core_of(i).slot;
    // Without an entry there is nothing to index, and without a mask nothing to touch.
    if (slot < 0 || !space().entries[slot].has_mask)
        return false;
    const space_entry& entry = space().entries[slot];
    return segment(from, to).inside(entry.box)
        && (compare == shapes::boxes || entry.exact || placed_mask(i, i.position()).contact(from, to));
}

bool touches_point(const instance& i, point p, shapes compare)
{
    const std::int32_t slot = core_of(i).slot;
    return slot >= 0 && space().entries[slot].has_mask
        && point_in(space().entries[slot], p, compare == shapes::boxes || space().entries[slot].exact);
}

double gap(const rectangle& a, const rectangle& b)
{
    // Where the spans overlap, both differences are negative and 0 remains. Boxes 3 px apart
    // across and 4 px down have a gap of 5.
    const double x = std::max({0.0, a.left - b.right, b.left - a.right});
    const double y = std::max({0.0, a.top - b.bottom, b.top - a.bottom});
    return std::hypot(x, y);
}

double gap(const rectangle& box, point p) { return gap(box, {p.x, p.y, p.x, p.y}); }
double gap(const instance& a, const instance& b) { return gap(a.bounding_box(), b.bounding_box()); }

bool outside_room(const instance& i)
{
    const rectangle room{0, 0, room_width(), room_height()};
    // An instance that is partly in the room isn't outside. Without a mask its position decides.
    return i.has_mask() ? !i.bounding_box().overlaps(room) : !room.contains(i.position());
}

bool steer_step(instance& self, point goal, double speed, const kind_filter& kinds)
{
    const double way = distance(self.position(), goal);
    // At the goal there is no direction to take. The answer is false, as when all ways are
    // blocked.
    if (way == 0)
        return false;
    // The step is no longer than the rest of the way, so going straight doesn't overshoot the
    // goal.
    const double straight = direction(self.position(), goal), length = std::min(speed, way);
    std::int8_t& side = core_of(self).steer_side;  // once around a corner by one side, stay with it
    // Straight on comes first, then ever wider turns to the remembered side, then the same to the
    // other.
    for (const double turn : {0, 30, 60, 90, 120, -30, -60, -90, -120}) {
        const point place = self.position() + step_towards(straight + turn * side, length);
        if (!overlap_at(self, place, kinds)) {
            // A negative turn means that only the other side was free. If side is 1 and -30
            // succeeds, side becomes -1, and the next step tries 30 * -1 = -30 right after
            // straight on.
            if (turn < 0)
                side = -side;
            self.set_position(place);
            return true;
        }
    }
    // All nine directions are blocked, so the instance stays where it is and keeps its side.
    return false;
}
