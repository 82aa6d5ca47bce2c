/*
 * Rations the searches of all people in a room, and tests whether places and straight ways are
 * free for a body. ai_world_begin_step has to open each frame, since it clears the room's counts
 * and starts the waiting lines anew. After that, a person's candidate or path must pass its own
 * limit as well as the line. ai_world_path joins both halves: it tests the goal, takes from the
 * budget, searches between cells, puts in the true ends and holds the result against the home.
 */
#include "ai/core/ai_world.h"

#include "ai/core/execution.h"
#include "ai/core/waiting_line.h"
#include "core/lifetime.h"
#include "engine/space/collision.h"
#include "engine/world/rooms.h"
#include "environment/hazards/anomalies.h"
#include "npc/states/motion_cells.h"
#include "world/families.h"

using namespace ai;

namespace {

constexpr int most_candidates = 64, most_paths = 8, most_hearing_checks = 32;  // in a frame, for the whole room
constexpr double body_radius = 4;
constexpr asking by_boxes{.compare = shapes::boxes};

room_state<world_record> world;
room_state<waiting_line> candidate_line, path_line;

// The first request in a new frame finds an old frame number and starts from zero, so
// ai_world_begin_step needn't visit the NPCs.
query_budget& budget_of(execution_record& e)
{
    if (e.budget.frame != world->frame)
        e.budget = {.frame = world->frame};
    return e.budget;
}

// Both counts rise together or not at all. An NPC at its own limit is refused before it asks the
// line, which is told what the room has left, such as 64 - 60 = 4.
bool take(const npc& self, waiting_line& line, int& taken_by_all, int limit_of_all, int& taken, int limit)
{
    if (taken >= limit || !line.admits(self.id(), limit_of_all - taken_by_all, limit))
        return false;
    ++taken_by_all;
    ++taken;
    return true;
}

bool touches_obstacle(point place) { return in_circle(place, body_radius, {family::solid, family::solid_can_see}, by_boxes); }

// A point may lie outside the radius only while the way comes closer to home. With a radius of
// 100, the distances 150, 120, 90 pass, but 150, 120, 130 fail, and so do 90, 110. The way must
// have at least one point.
bool keeps_leash(const path& way, const home_assignment& home)
{
    constexpr double slack = 0.01;
    double previous = distance(way.at(0), home.place);
    for (const point p : way.points()) {
        const double from_home = distance(p, home.place);
        if (from_home > (previous > home.radius ? previous + slack : home.radius))
            return false;
        previous = from_home;
    }
    return true;
}

// The search runs between the middles of cells, because only such a way keeps a body's width from walls.
// Here the real start and end are put in. They replace the first and the last middle, unless the NPC
// would then graze a wall; in that case the middle stays, too.
void add_true_ends(path& way, point from, point to)
{
    std::vector<point> points = way.points();
    // A start and an end in the same cell give the same middle twice. One is kept, so that after
    // the push there are still two points and points[1] exists.
    if (points.front() == points.back())
        points.resize(1);
    points.push_back(to);
    if (ai_world_motion_clear(from, points[1]))
        points.front() = from;
    else
        points.insert(points.begin(), from);
    // With two points there is no middle left to drop, and end()[-3] would lie before the first.
    if (points.size() > 2 && ai_world_motion_clear(points.end()[-3], to))
        points.erase(points.end() - 2);
    way.clear();
    for (const point p : points)
        way.add(p);
}

}

world_record& ai_world_get() { return *world; }

void ai_world_begin_step()
{
    *world = {.frame = world->frame + 1};
    candidate_line->begin_frame(most_candidates);
    path_line->begin_frame(most_paths);
}

int ai_world_frame_after(double seconds)
{
    constexpr double longest = 1e6;  // seconds; a mod may ask for more than frames can count
    // Rounded up, so that a wait is never cut short by a part of a frame.
    return world->frame + static_cast<int>(round_up(std::min(seconds, longest) * frames_a_second));
}

bool ai_world_take_candidate(execution_record& e)
{
    return take(
        e.npc, *candidate_line, world->candidates, most_candidates, budget_of(e).candidates, e.config().queries.candidate_limit);
}

bool ai_world_take_path(execution_record& e)
{
    return take(e.npc, *path_line, world->paths, most_paths, budget_of(e).paths, e.config().queries.path_limit);
}

bool ai_world_take_path()
{
    if (world->paths >= most_paths)
        return false;
    ++world->paths;
    return true;
}

bool ai_world_take_hearing()
{
    if (world->hearing_checks >= most_hearing_checks)
        return false;
    ++world->hearing_checks;
    return true;
}

bool ai_world_position_valid(const execution_record& e, point place)
{
    constexpr double from_anomalies = 12;
    // The margin keeps the whole body inside the room, not just its middle.
    const rectangle inside{body_radius, body_radius, room_width() - body_radius, room_height() - body_radius};
    return inside.contains(place) && distance(place, e.assignment.place) <= e.assignment.radius && !touches_obstacle(place)
        && !anomaly_hazard_near_point(place, from_anomalies);
}

point ai_world_path_start(point place)
{
    constexpr int rings = 3;
    const motion_cell middle = motion_cell_at(place);
    if (middle.is_free())
        return place;
    std::optional<point> best;
    // Looks up to three cells away and stops after the first ring that offers a free cell. Within
    // it, the middle nearest to `place` wins.
    for (int ring = 1; ring <= rings && !best; ++ring)
        for (int across = -ring; across <= ring; ++across)
            for (int down = -ring; down <= ring; ++down) {
                const motion_cell cell{middle.column + across, middle.row + down};
                if (cell.is_free() && (!best || distance(cell.centre(), place) < distance(*best, place)))
                    best = cell.centre();
            }
    return best.value_or(place);
}

path_answer ai_world_path(execution_record& e, path& way, point from, point to)
{
    path_grid* const cells = room_path_grid();
    // The goal is tested before the budget is touched, so a goal that can't be used costs no path.
    if (!cells || !ai_world_position_valid(e, to))
        return path_answer::no_result;
    if (!ai_world_take_path(e))
        return path_answer::deferred;
    if (!cells->search(motion_cell_at(ai_world_path_start(from)).centre(), motion_cell_at(to).centre(), way))
        return path_answer::no_result;
    add_true_ends(way, from, to);
    if (keeps_leash(way, e.assignment))
        return path_answer::found;
    // The search has already filled the way, so it is emptied to leave nothing of a refused one.
    way.clear();
    return path_answer::no_result;
}

bool ai_world_motion_clear(point from, point to)
{
    const point aside = step_towards(direction(from, to) + 90, body_radius);
    // Three parallel lines, through the middle and along both edges of the body, cover a strip of
    // 8 px.
    for (const double side : {-1, 0, 1})
        if (blocked(from + aside * side, to + aside * side, {family::solid, family::solid_can_see}, by_boxes))
            return false;
    // An NPC that already stands in an anomaly may walk out of it.
    if (anomaly_hazard_on_line(from, to) && !anomaly_hazard_at_point(from))
        return false;
    return !touches_obstacle(to);
}

bool ai_world_step_clear(point from, point to)
{
    if (ai_world_motion_clear(from, to))
        return true;
    const kind_filter obstacles{family::solid, family::solid_can_see};
    // Applies only to a start that touches an obstacle. If its middle lies inside one, any step is
    // allowed; otherwise the middle line must be free. The body's width is left out, as it would
    // hold the NPC at the wall.
    return touches_obstacle(from) && (at_point(from, obstacles, by_boxes) || !blocked(from, to, obstacles, by_boxes));
}
