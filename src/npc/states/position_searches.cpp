#include "npc/states/position_searches.h"

#include "combat/bullets/glance.h"
#include "combat/weapons/grenade.h"
#include "core/random.h"
#include "engine/space/collision.h"
#include "npc/actors/npc.h"
#include "npc/actors/solid_movement.h"
#include "npc/states/motion_cells.h"
#include "world/families.h"

#include <algorithm>

namespace {

using places = std::vector<point>;

std::optional<point> any_of(const places& found)
{
    const point* const chosen = game_random().pick(found);
    return chosen ? std::optional(*chosen) : std::nullopt;
}

// The centres of the first free cells that pass, ring by ring from the NPC outwards.
template <typename Test> places search_rings(const npc& self, int rings, Test passes)
{
    constexpr std::size_t enough = 7;
    const motion_cell middle = motion_cell_at(self.position());
    places found;
    for (int ring = 1; ring <= rings; ++ring) {
        for (int dx = -ring; dx <= ring; ++dx) {
            for (int dy = -ring; dy <= ring; ++dy) {
                const bool is_new = ring == 1 || std::abs(dx) == ring || std::abs(dy) == ring;
                const motion_cell cell{middle.column + dx, middle.row + dy};
                if (is_new && cell.is_free() && passes(cell.centre()))
                    found.push_back(cell.centre());
                if (found.size() == enough)
                    return found;
            }
        }
    }
    return found;
}

// The corners of free cells that pass, in growing squares. Each square counts the finds of the one before again, so that near
// places are drawn more often.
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

// The walls that a search in squares can come near to.
class walls_around {
public:
    explicit walls_around(point centre)
    {
        constexpr double reach = 340;
        hits_in_circle(centre, reach, family::solid, walls_, {.compare = shapes::boxes});
    }

    // Measured to the box of the wall whose origin is nearest.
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
    return any_of(search_squares(self, passes_made, enough, [&](point place) {
        return !instance_line_of_sight(place, self.target.id()) && walls.lie_between(place, 7, 24) && suits(place);
    }));
}

std::optional<point> search_other_cover(const npc& self, int passes_made)
{
    constexpr double at_least = 128;
    return search_cover(self, passes_made, [&](point place) { return distance(place, self.position()) > at_least; });
}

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
    const std::optional<point> found = any_of(search_squares(self, 5, 5, [&](point place) {
        return distance(place, self.position()) > 16 && walls.lie_between(place, 15, 80)
            && !blocked(place, self.last_seen, family::solid);
    }));
    self.move_point = found.value_or(self.move_point);
    return found.has_value();
}

std::optional<point> enemy_search_cover_position_2(const npc& self)
{
    return any_of(search_rings(self, 7, [&](point place) { return !instance_line_of_sight(place, self.target.id()); }));
}

std::optional<point> enemy_search_shoot_position_2(const npc& self)
{
    return any_of(search_rings(self, 7, [&](point place) { return instance_line_of_sight(place, self.target.id()); }));
}

std::optional<point> enemy_search_cover_grenade(const npc& self, const grenade& danger)
{
    const double safe = danger.radius_min_damage + motion_cell::size;
    return any_of(search_rings(
        self, 7, [&](point place) { return distance(place, self.position()) > safe || !instance_line_of_sight(place, danger); }));
}

std::optional<point> enemy_search_range_position(npc& self, const range_bands& bands)
{
    if (self.ask_range_pos_cooldown > 0) {
        --self.ask_range_pos_cooldown;
        return self.ask_range_pos_cache;
    }
    self.ask_range_pos_cooldown = 30;
    const places found = search_rings(self, 6, [&](point place) {
        const double range = distance(place, self.last_seen);
        return range >= bands.ok_min && range <= bands.ok_max;
    });
    const auto nearest = std::ranges::min_element(found, {}, [&](point place) { return distance(place, self.position()); });
    self.ask_range_pos_cache = nearest == found.end() ? std::nullopt : std::optional(*nearest);
    return self.ask_range_pos_cache;
}

std::optional<point> enemy_search_aim_moving(const npc& self, point hideout)
{
    const double inner = distance(self.position(), hideout), outer = std::clamp(1.5 * inner, 30.0, 200.0);
    const double widening = (outer - inner / outer) / 5;
    const auto is_clear = [](point from, point to) { return !blocked(from, to, family::solid, {.compare = shapes::boxes}); };
    places found;
    for (double radius = inner; radius < outer; radius += widening) {
        for (int bearing = 0; bearing < 360; bearing += 45) {
            const point place = hideout + step_towards(bearing, radius);
            if (motion_cell_at(place).is_free() && distance(place, self.position()) < 1.5 * inner && is_clear(place, hideout)
                && is_clear(place, self.position()))
                found.push_back(place);
        }
    }
    return any_of(found);
}
