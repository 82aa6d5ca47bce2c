#include "npc/states/position_searches.h"

#include "core/random.h"
#include "engine/space/collision.h"
#include "npc/actors/npc.h"
#include "npc/actors/solid_movement.h"
#include "npc/states/motion_cells.h"
#include "world/families.h"

#include <algorithm>

namespace {

using places = std::vector<point>;

// Returns the corners of free cells that pass the test. The search goes on in growing squares, and each square adds all finds
// of the smaller ones again, so that near places are drawn more often.
template <typename Test> places search_squares(const npc& self, int passes_made, std::size_t enough, Test passes)
{
    const motion_cell middle = motion_cell_at(self.position());
    places found, in_this_square;
    for (int half = 2; half <= passes_made + 1 && found.size() < enough; ++half) {
        for (int dx = -half; dx < half; ++dx) {
            for (int dy = -half; dy < half; ++dy) {
                const bool is_new = half == 2 || dx == -half || dy == -half || dx == half - 1 || dy == half - 1;
                const motion_cell cell{middle.column + dx, middle.row + dy};
                if (is_new && cell.is_free() && passes(cell.corner()))
                    in_this_square.push_back(cell.corner());
            }
        }
        found.insert(found.end(), in_this_square.begin(), in_this_square.end());
    }
    return found;
}

// All walls that are near enough to matter to search_squares().
class walls_around {
public:
    explicit walls_around(point centre)
    {
        constexpr double reach = 340;
        hits_in_circle(centre, reach, family::solid, walls_, {.compare = shapes::boxes});
    }

    // True when the distance to the nearest wall lies between the two. That wall is the one with the nearest origin, but the
    // distance is measured to its box.
    bool lie_between(point place, double nearest, double farthest) const
    {
        const auto wall = std::ranges::min_element(walls_, {}, [&](const hit& candidate) {
            const point way = candidate.object->position() - place;
            return way.x * way.x + way.y * way.y;
        });
        if (wall == walls_.end())
            return false;
        const double way = gap(wall->object->bounding_box(), place);
        return way > nearest && way < farthest;
    }

private:
    hit_list walls_;
};

template <typename Test> std::optional<point> search_cover(const npc& self, int passes_made, Test suits)
{
    constexpr std::size_t enough = 20;
    const walls_around walls(self.position());
    return any_place_of(search_squares(self, passes_made, enough, [&](point place) {
        return !instance_line_of_sight(place, self.target.id()) && walls.lie_between(place, 7, 24) && suits(place);
    }));
}

std::optional<point> search_other_cover(const npc& self, int passes_made)
{
    constexpr double at_least = 128;
    return search_cover(self, passes_made, [&](point place) { return distance(place, self.position()) > at_least; });
}

}

std::optional<point> any_place_of(const std::vector<point>& found)
{
    const point* const chosen = game_random().pick(found);
    return chosen ? std::optional(*chosen) : std::nullopt;
}

void enemy_search_cover_position(npc& self)
{
    constexpr double longest_way = 96;
    path_grid* const cells = room_path_grid();
    path way;
    const auto is_near = [&](point place) {
        return cells && distance(self.position(), place) < longest_way && cells->search(self.position(), place, way)
            && way.length() < longest_way;
    };
    self.move_point = search_cover(self, 10, is_near).value_or(self.position());
}

void enemy_change_cover(npc& self) { self.move_point = search_other_cover(self, 10).value_or(self.move_point); }
std::optional<point> enemy_change_cover_2(const npc& self) { return search_other_cover(self, 5); }

bool enemy_search_shoot_position(npc& self)
{
    const walls_around walls(self.position());
    const std::optional<point> found = any_place_of(search_squares(self, 5, 5, [&](point place) {
        return distance(place, self.position()) > 16 && walls.lie_between(place, 15, 80)
            && !blocked(place, self.last_seen, family::solid);
    }));
    self.move_point = found.value_or(self.move_point);
    return found.has_value();
}
