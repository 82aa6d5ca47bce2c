/*
 * Searches for a way on a lattice of places 8 apart, always going on from the one that looks best
 * by cost so far and distance to the goal. The search begins at the places round the player,
 * spreads to the eight neighbours and through doorways, and reads the way back from the links each
 * place keeps. Whether the body fits somewhere is tested only when asked and then remembered, so
 * one search object serves one call and isn't kept. It needs a local player and a loaded room, as
 * it measures with that player's own body.
 */
#include "route.h"

#include "core/grid.h"
#include "engine/space/collision.h"
#include "engine/world/rooms.h"
#include "player/player.h"
#include "world/families.h"
#include "worldgen/objects/entrance.h"

#include <algorithm>
#include <queue>
#include <unordered_map>

namespace {

// Half a cell, so that the middle of every gap of one cell is a place.
constexpr int spacing = 8;
// A step out of a hazard costs 30 times its length, 240 instead of 8, so long detours are taken
// but a way with no other choice is still found. haste above 1 weighs the distance left more than
// the cost so far: fewer places are looked at, and the route isn't always the cheapest.
constexpr double hazard_distance = 16, hazard_cost = 30, haste = 1.4;

using place_id = std::int64_t;
// A place is one number, row times 2^20 plus column. nowhere can't be mistaken for a place on a
// route, because is_free turns down negative numbers.
constexpr place_id row_length = 1 << 20, nowhere = -1;

// Rounds to the nearest place: (99, 42) gives column 12 and row 5, so 5 * 1048576 + 12 = 5242892,
// and place_of turns that into (96, 40).
place_id id_of(point p) { return std::llround(p.y / spacing) * row_length + std::llround(p.x / spacing); }
point place_of(place_id id) { return point{double(id % row_length), double(id / row_length)} * spacing; }

// Feet stop a little short of where they were sent, on any side.
bool touches_firmly(point p, const instance& door)
{
    // The miss of 1 is the same as close_enough in walking.cpp, at which a waypoint counts as
    // reached. If that grows, this must grow with it, or a doorway may be out of touch.
    constexpr point misses[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
    return std::ranges::all_of(misses, [&](point miss) { return overlaps_at(*local_player(), p + miss, door); });
}

class search {
public:
    search(point goal, const std::vector<point>& avoided) : goal_(goal)
    {
        // Marked before the search begins, so is_free finds an answer there and doesn't test the
        // place itself.
        for (const point place : avoided)
            nodes_[id_of(place)].free = false;
        for (const char* family : {"indoor", "indoor_specific_parent"})
            for (instance& found : each(kind_by_name(family), who::asleep_too))
                if (const auto* const door = dynamic_cast<entrance*>(&found); door && door->leads_somewhere())
                    around(door->bounding_box().centre(), [&](place_id near) {
                        // Of the 25 places round the door's middle, those where the body surely
                        // touches it are kept. Where two doors share a place, the later one
                        // replaces the earlier.
                        if (touches_firmly(place_of(near), *door))
                            doorways_[near] = door;
                    });
    }

    std::optional<std::vector<waypoint>> run(const std::function<bool(point)>& has_arrived, int most_places)
    {
        land_at(local_player()->position(), nowhere, 0, {});
        // The budget counts entries taken from the queue, including those skipped just below.
        for (; !open_.empty() && most_places > 0; --most_places) {
            const place_id here = open_.top().second;
            open_.pop();
            // A cheaper offer adds a new entry and leaves the old one in the queue, so a place can
            // come up several times. Only the first, which is the best, is used.
            if (std::exchange(nodes_[here].done, true))
                continue;
            if (has_arrived(place_of(here)))
                return trail_to(here);
            step_from(here);
        }
        return {};
    }

private:
    struct node {
        // Empty until the place has been tested. The infinite cost below lets the first offer win.
        std::optional<bool> free;
        bool done = false;
        double cost = HUGE_VAL;
        place_id from = nowhere;
        instance_id through;
    };

    static void around(point centre, const std::function<void(place_id)>& visit)
    {
        for (int y = -2; y <= 2; ++y)
            for (int x = -2; x <= 2; ++x)
                visit(id_of(centre) + y * row_length + x);
    }

    bool is_dangerous(point p) const
    {
        return in_circle(p, hazard_distance, patches_, {.compare = shapes::boxes, .seen = who::asleep_too});
    }

    static bool has_room(point p)
    {
        // Keeps a margin of one place from the room's edges. It also catches a step off the left
        // edge, which in the numbering becomes the far end of the row above.
        const bool inside = p.x >= spacing && p.y >= spacing && p.x < room_width() - spacing && p.y < room_height() - spacing;
        return inside && !overlap_at(*local_player(), p, {family::solid, family::solid_can_see});
    }

    bool is_free(place_id id)
    {
        std::optional<bool>& known = nodes_[id].free;
        if (!known)
            known = id >= 0 && has_room(place_of(id));
        return *known;
    }

    void offer(place_id id, place_id from, double cost, instance_id through = {})
    {
        node& next = nodes_[id];
        // A place that is done keeps its link, even if a cheaper way turns up later; that keeps
        // the links free of loops.
        if (next.done || cost >= next.cost)
            return;
        next.cost = cost;
        next.from = from;
        next.through = through;
        // The queue gives the largest first, so the score is negative. A cost of 80 with 100 left
        // to the goal goes in as -80 - 140 = -220.
        open_.emplace(-cost - haste * distance(place_of(id), goal_), id);
    }

    // One stands between places at the start and beyond a doorway, and goes on to those that no wall parts one from.
    void land_at(point p, place_id from, double cost, instance_id through)
    {
        around(p, [&](place_id near) {
            const point there = place_of(near);
            // 1.5 * 8 = 12 just takes in a diagonal neighbour, which is 11.3 away. The point
            // halfway is tested too, so that a thin wall between the two isn't stepped over.
            if (distance(there, p) <= 1.5 * spacing && is_free(near) && has_room((there + p) * 0.5))
                offer(near, from, cost + distance(there, p), through);
        });
    }

    void step_from(place_id here)
    {
        // Paid on leaving the dangerous place, not on entering it.
        const double toll = is_dangerous(place_of(here)) ? hazard_cost : 1;
        const double cost = nodes_[here].cost;
        // A diagonal step needs both places beside it free, or the body would catch on a corner.
        // The turn with 0 and 0 offers the place to itself, which offer refuses as done.
        for (int y = -1; y <= 1; ++y)
            for (int x = -1; x <= 1; ++x)
                if (is_free(here + x) && is_free(here + y * row_length) && is_free(here + x + y * row_length))
                    offer(here + x + y * row_length, here, cost + toll * spacing * std::hypot(x, y));
        // Going through costs as much as one straight step, however far away the other side lies.
        if (const auto door = doorways_.find(here); door != doorways_.end())
            land_at({door->second->tele_x, door->second->tele_y}, here, cost + spacing, door->second->id());
    }

    std::vector<waypoint> trail_to(place_id end)
    {
        std::vector<waypoint> trail;
        instance_id doorway;
        // A place remembers the doorway that led to it, while a waypoint names the one to use
        // there, so each is handed on to the place before. If door D leads from A to B, B goes in
        // without a doorway and then A with D; the reversal puts A first.
        for (place_id id = end; id != nowhere; id = nodes_[id].from) {
            trail.push_back({place_of(id), doorway});
            doorway = nodes_[id].through;
        }
        std::ranges::reverse(trail);
        return trail;
    }

    const kind_filter patches_{kind_by_name("anomaly_fire"), kind_by_name("anomaly_gas"), kind_by_name("anomaly_electric")};
    point goal_;
    std::unordered_map<place_id, node> nodes_;
    std::unordered_map<place_id, const entrance*> doorways_;
    std::priority_queue<std::pair<double, place_id>> open_;
};

}

std::optional<std::vector<waypoint>> find_route(
    point goal, const std::function<bool(point)>& has_arrived, int most_places, const std::vector<point>& avoided)
{
    return search(goal, avoided).run(has_arrived, most_places);
}
