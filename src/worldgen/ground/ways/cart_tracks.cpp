#include "worldgen/ground/ways/cart_tracks.h"

#include "core/grid.h"
#include "core/lifetime.h"
#include "engine/world/instance.h"
#include "world/families.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/ways/places_of_tracks.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>
#include <limits>
#include <numbers>
#include <optional>
#include <queue>
#include <utility>

using namespace worldgen;

namespace {

room_state<std::optional<std::vector<step_of_track>>> kept, kept_former;

grid<bool> dry_land(const map_generator& map)
{
    grid<bool> dry(map.grid_tile_w, map.grid_tile_h, false, false);
    each_cell(whole(dry), [&](cell c) { dry.set(c, map.is_walkable(c) && !map.is_water(c)); });
    return dry;
}

// Where one can walk. Fences and scenery stand on ground that the map counts as walkable.
grid<bool> open_ground(const map_generator& map)
{
    grid<bool> open = dry_land(map);
    each_cell(whole(open), [&](cell c) {
        if (map.grid_fence.get(c))
            open.set(c, false);
    });
    if (map.area == area_id::prologue)  // whose gates open as the story goes on; nothing else stands on its track
        return open;
    for (const kind_id kind : {kind_id(family::solid), kind_id(family::solid_can_see)})
        for (const instance& thing : each(kind, who::asleep_too)) {
            const rectangle box = thing.bounding_box();
            fill(open, cells_under({box.left, box.top, box.right - 1, box.bottom - 1}), false);
        }
    return open;
}

// Moves each cell on which something stands to the nearest that is open, and drops those that have none around them.
void step_aside(std::vector<cell>& places, const grid<bool>& open)
{
    constexpr int farthest = 4;
    for (cell& place : places) {
        const cell from = place;
        double least = farthest + 1;
        each_cell(area_of(from).grown(farthest), [&](cell c) {
            const double away = std::hypot(c.column - from.column, c.row - from.row);
            if (open.get(c) && away < least) {
                least = away;
                place = c;
            }
        });
    }
    std::erase_if(places, [&](cell c) { return !open.get(c); });
}

// A track turns off to another one that it would run beside, up to `apart` cells away. All in cells.
struct habit {
    int apart, shortest;
};
constexpr habit of_carts{0, 0}, of_walks{9, 14};  // as planks take more work than wheel marks

// The cheapest ways from some cells to some others.
class ways_from {
public:
    ways_from(
        const map_generator& map, const grid<bool>& open, const std::vector<step_of_track>& former, const places_of_tracks& where)
        : open_(open), cuts_corners_(map.area == area_id::swamp && former.empty()),
          costs_(map.grid_tile_w, map.grid_tile_h, unreached, 0), toils_(map.grid_tile_w, map.grid_tile_h, unknown, unreached),
          before_(map.grid_tile_w, map.grid_tile_h, cell{}, cell{}), has_track_(map.grid_tile_w, map.grid_tile_h, false, false),
          had_track_(map.grid_tile_w, map.grid_tile_h, former.empty(), false)
    {
        for (const step_of_track& step : former)
            had_track_.set(cell_at(step.place), true);
        auto to_find = std::ssize(where.ends);
        using entry = std::pair<double, int>;
        std::priority_queue<entry, std::vector<entry>, std::greater<>> next;
        const int width = map.grid_tile_w;
        const auto reach = [&](cell c, cell from, double cost) {
            if (cost >= costs_.get(c))
                return;
            costs_.set(c, cost);
            before_.set(c, from);
            next.emplace(cost, c.row * width + c.column);
        };
        for (const cell c : where.beginnings)
            reach(c, c, 0);
        while (!next.empty() && to_find > 0) {
            const auto [cost, number] = next.top();
            next.pop();
            const cell c{number % width, number / width};
            if (cost > costs_.get(c))
                continue;
            to_find -= std::ranges::count(where.ends, c);
            each_cell(area_of(c).grown(1), [&](cell to) {
                const double length = to.column != c.column && to.row != c.row ? std::numbers::sqrt2 : 1;
                if (cost + length >= costs_.get(to))  // even where the going is easiest
                    return;
                if (!leads_on(c, to))
                    return;
                double toil = toils_.get(to);
                if (toil == unknown)
                    toils_.set(to, toil = toil_on(map, to));
                if (toil < unreached)
                    reach(to, c, cost + length * toil);
            });
        }
    }

    // Empty where nothing leads to the cell, or where another track is so near that this one wouldn't be worth its work.
    std::vector<point> track_to(cell c, const habit& how)
    {
        std::vector<cell> track;
        if (costs_.get(c) >= unreached)
            return {};
        for (bool goes_on = true; goes_on;) {
            track.push_back(c);
            const cell before = before_.get(c);
            const std::optional<cell> joint = nearest_track(c, how.apart);
            goes_on = !joint && !(before == c);
            if (joint)
                each_between(c, *joint, [&](cell between) { track.push_back(between); });
            c = before;
        }
        std::vector<point> way;
        if (int(track.size()) < how.shortest)
            return way;
        for (const cell on : track) {
            has_track_.set(on, true);
            way.push_back(on.middle());
        }
        return way;
    }

private:
    static constexpr double unreached = std::numeric_limits<double>::max(), unknown = -1;

    // The cells from one to another, without the first.
    template <typename Visit> static void each_between(cell from, cell to, Visit visit)
    {
        const cell apart{to.column - from.column, to.row - from.row};
        const int steps = std::max(std::abs(apart.column), std::abs(apart.row));
        for (int step = 1; step <= steps; ++step)
            visit(from
                + cell{
                    int(std::lround(double(apart.column) * step / steps)), int(std::lround(double(apart.row) * step / steps))});
    }

    // From a cell to one beside it. Nobody squeezes through between two corners, but the swamp's first walks crossed those of
    // ponds.
    bool leads_on(cell from, cell to) const
    {
        return open_.get(to) && (cuts_corners_ || (open_.get(to.column, from.row) && open_.get(from.column, to.row)));
    }

    // Where a track lies that one can walk straight to.
    std::optional<cell> nearest_track(cell c, int reach) const
    {
        std::optional<cell> nearest;
        double least = reach + 0.5;
        each_cell(area_of(c).grown(reach), [&](cell other) {
            const double away = std::hypot(other.column - c.column, other.row - c.row);
            if (away >= least || !has_track_.get(other))
                return;
            bool is_open = true;
            each_between(
                c, other, [&, last = c](cell next) mutable { is_open = is_open && leads_on(std::exchange(last, next), next); });
            if (is_open) {
                nearest = other;
                least = away;
            }
        });
        return nearest;
    }

    // Carts keep away from rocks and water, and take the slopes as they come. Paths cross a road, but don't follow it. Whoever
    // lays a new walk uses the old one's posts.
    double toil_on(const map_generator& map, cell c) const
    {
        if (!open_.get(c))
            return unreached;
        constexpr double without_posts = 6;
        double toil = 1 + 3 * std::abs(height_at(c.middle()) - 0.5) + 4 * (map.grid_building.get(c) == occupied);
        toil += 3 * (has_glades() && map.is_road(c / tiles_a_way));
        toil += without_posts * !had_track_.get(c);
        for (const int far : {1, 2, 3})
            for (const cell way : headings)
                toil += !open_.get(c.column + way.column * far, c.row + way.row * far);
        return toil;
    }

    const grid<bool>& open_;
    bool cuts_corners_;
    grid<double> costs_, toils_;
    grid<cell> before_;
    grid<bool> has_track_;
    grid<bool> had_track_;  // everywhere if there was none
};

// A cart doesn't turn on the spot, nor does it drive straight on over uneven land.
void round_off(std::vector<point>& way)
{
    constexpr int times = 20;
    constexpr double swing = 6;
    for (int i = 0; i < times; ++i) {
        const std::vector<point> sharp = way;
        for (std::size_t at = 1; at + 1 < way.size(); ++at)
            way[at] = (sharp[at - 1] + sharp[at] * 2 + sharp[at + 1]) * 0.25;
    }
    for (point& at : way)
        at = at + point{meander(at * 0.55), meander({at.y * 0.5, at.x * 0.6})} * swing;
}

// Feet go around what once lay in their way. Tracks that have joined bend alike.
void wind(std::vector<point>& way)
{
    constexpr double far = 15;
    for (point& at : way)
        at = at + point{meander({at.y * 0.5, at.x * 0.4}), meander({at.x * 0.5, at.y * 0.4})} * far;
}

bool is_open_between(point from, point to, const grid<bool>& open)
{
    constexpr int samples = 12;  // at least one every two pixels
    for (int i = 0; i <= samples; ++i) {
        const cell c = cell_at(from + (to - from) * (double(i) / samples));
        if (!open.get(c))
            return false;
    }
    return true;
}

// Where bends have cut a corner, the track is drawn back to the way that is known to be passable, with the stretch around it.
void keep_clear(std::vector<point>& way, const std::vector<point>& passable, const grid<bool>& open)
{
    constexpr int times = 40, around = 5;
    const int last = int(way.size()) - 1;
    bool is_clear = false;
    for (int i = 0; i < times && !is_clear; ++i) {
        is_clear = true;
        for (int at = 0; at < last; ++at) {
            if (is_open_between(way[std::size_t(at)], way[std::size_t(at) + 1], open))
                continue;
            is_clear = false;
            for (int one = std::max(0, at - around); one <= std::min(at + around + 1, last); ++one) {
                point& drawn = way[std::size_t(one)];
                const double share = 0.5 - 0.5 * std::abs(one - at) / (around + 2);
                drawn = drawn + (passable[std::size_t(one)] - drawn) * share;
            }
        }
    }
}

// Planks lie in straight runs, as long as the way allows.
void straighten(std::vector<point>& way, const grid<bool>& open)
{
    constexpr double farthest_aside = 9;
    const auto fits = [&](std::size_t from, std::size_t to) {
        const auto on_the_run = [&](std::size_t at) {
            return way[from] + (way[to] - way[from]) * (double(at - from) / double(to - from));
        };
        for (std::size_t at = from + 1; at <= to; ++at)
            if (distance(closest_on_segment(way[at], way[from], way[to]), way[at]) > farthest_aside
                || !is_open_between(on_the_run(at - 1), on_the_run(at), open))
                return false;
        return true;
    };
    std::vector<point> joints;
    for (std::size_t from = 0; from < way.size();) {
        joints.push_back(way[from]);
        std::size_t to = from + 1;
        while (to + 1 < way.size() && fits(from, to + 1))
            ++to;
        from = to;
    }
    way = joints;
}

void add_steps(const std::vector<point>& way, std::vector<step_of_track>& steps)
{
    constexpr double stride = 4;
    const std::size_t first = steps.size();
    double rest = 0;
    int number = 0;
    for (std::size_t at = 1; at < way.size(); ++at) {
        const point from = way[at - 1], along = way[at] - from;
        const double length = std::hypot(along.x, along.y);
        for (; rest < length; rest += stride)
            steps.push_back({from + along * (rest / length), along * (1 / length), number++});
        rest -= length;
    }
    for (std::size_t at = first; at < steps.size(); ++at)
        steps[at].to_an_end = int(std::min(at - first, steps.size() - 1 - at));
}

std::vector<step_of_track> lay_tracks(
    const map_generator& map, const grid<bool>& open, const std::vector<step_of_track>& former = {})
{
    std::vector<step_of_track> steps;
    places_of_tracks where = places_of_tracks_on(map);
    if (where.beginnings.empty())
        return steps;
    step_aside(where.beginnings, open);
    step_aside(where.ends, open);
    const habit& how = map.area == area_id::swamp ? of_walks : of_carts;
    ways_from ways(map, open, former, where);
    for (const cell end : where.ends) {
        const std::vector<point> passable = ways.track_to(end, how);
        std::vector<point> track = passable;
        round_off(track);
        if (has_glades())
            wind(track);
        keep_clear(track, passable, open);
        if (!former.empty())
            straighten(track, open);
        add_steps(track, steps);
    }
    return steps;
}

}

const std::vector<step_of_track>& former_tracks_on(const map_generator& map)
{
    if (!*kept_former)
        *kept_former = lay_tracks(map, dry_land(map));
    return **kept_former;
}

const std::vector<step_of_track>& tracks_on(const map_generator& map)
{
    if (!*kept)
        *kept = map.area == area_id::swamp ? lay_tracks(map, open_ground(map), former_tracks_on(map))
                                           : lay_tracks(map, open_ground(map));
    return **kept;
}
