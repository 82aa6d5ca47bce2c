#include "worldgen/ground/town/tram_rails.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/rooms.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/town/square_pattern.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

// Rails across a street. `repeat` is the left edge of the squares' pattern, which they follow.
struct crossing {
    double repeat, from, to;
};
room_state<kept_for_view<std::vector<crossing>>> kept;

// Is there a street there, with its kerbs?
bool lies_on_a_street(const map_generator& map, point place)
{
    constexpr double half_width = 34, middle = way_size / 2.0;
    const cell way = cell_at(place, way_size);
    if (!map.is_road(way))
        return false;
    const double across = place.x - way.column * way_size - middle, down = place.y - way.row * way_size - middle;
    const bool is_level = std::abs(down) < half_width, is_upright = std::abs(across) < half_width;
    return (is_level && is_upright) || (is_level && map.is_road(way + cell{across < 0 ? -1 : 1, 0}))
        || (is_upright && map.is_road(way + cell{0, down < 0 ? -1 : 1}));
}

// How far it is from the end of a street, up or down, to the slabs with the rails. A strip of lawn may lie between them, but the
// rails have to lead on.
std::optional<double> to_the_slabs(const map_generator& map, double repeat, double row, int way)
{
    constexpr double widest = 32, step = 4, led_on = 48;
    const auto has_rails = [&](double away) {
        const double there = row + way * away;
        const cell c = cell_at({repeat + middle_of_the_tram(there), there});
        return has_slabs(map, c);
    };
    for (double away = 0; away <= widest; away += step)
        if (has_rails(away + step))
            return has_rails(away + led_on) ? std::optional(away) : std::nullopt;
    return {};
}

// The picture begins with rows where grass gives way to setts, and ends with rows where it comes back.
void lay_rails(const crossing& one, const rectangle& view)
{
    const auto [repeat, from, to] = one;
    static const sprite_id rails("s_floor_tram_rails");
    const sprite_facts& picture = sprite_info(rails);
    const double end = picture.height / 4;
    for (double row = std::max(from, view.top); row < std::min(to, view.bottom); ++row) {
        const double part = row - from < end ? row - from
            : to - row <= end                ? picture.height - (to - row)
                                             : end + std::fmod(row - from, 2 * end);
        draw_sprite_part(
            rails, 0, 0, part, picture.width, 1, {repeat + std::round(middle_of_the_tram(row)) - picture.width / 2.0, row});
    }
}

std::vector<crossing> crossings_in(const map_generator& map, const cell_area& view)
{
    constexpr double beyond = 110, shortest = 40;  // px: a street and its ends may lie outside of the view
    const point first = cell{view.left, view.top}.corner(), last = cell{view.right + 1, view.bottom + 1}.corner();
    std::vector<crossing> found;
    for (double repeat = std::floor(first.x / size_of_squares) * size_of_squares; repeat < last.x; repeat += size_of_squares)
        for (double row = first.y - beyond; row < last.y; ++row) {
            const double from = row;
            while (row < last.y + beyond && lies_on_a_street(map, {repeat + middle_of_the_tram(row), row}))
                ++row;
            if (row - from < shortest)
                continue;
            const std::optional above = to_the_slabs(map, repeat, from, -1), below = to_the_slabs(map, repeat, row, 1);
            if (above && below)
                found.push_back({repeat, from - *above, row + *below});
        }
    return found;
}

}

void draw_rails_on_streets(const map_generator& map)
{
    const cell_area view = cells_in_view(map, 0);
    for (const crossing& one : kept->in(view, [&] { return crossings_in(map, view); }))
        lay_rails(one, visible_area());
}
