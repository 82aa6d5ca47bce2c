#include "worldgen/ground/town/container_rows.h"

#include "world/seeds.h"
#include "worldgen/objects/decor.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

namespace {

constinit kind_ref container_end{"container_end"}, container_big{"container_big"}, container{"container"};

// Visits those of the kind that have their frame already.
template <typename Visit> void each_that_stands(kind_id kind, Visit visit)
{
    for (const instance& one : each(kind, who::asleep_too))
        if (const auto* piece = dynamic_cast<const decor*>(&one); piece && piece->decor_randomised)
            visit(piece->position(), int(piece->frame));
}

// Of the frames from `first` to before `end`, the one whose like stands farthest away, in parts of a view.
int least_seen(kind_id kind, point foot, int first, int end)
{
    constexpr double view_width = 480, view_height = 270;
    std::vector<double> away(std::size_t(end - first), std::numeric_limits<double>::max());
    each_that_stands(kind, [&](point other, int frame) {
        if (other == foot || frame < first || frame >= end)
            return;
        double& nearest = away[std::size_t(frame - first)];
        nearest = std::min(nearest, std::hypot((other.x - foot.x) / view_width, (other.y - foot.y) / view_height));
    });
    const auto start = away.begin() + map_seed() % away.size();  // so that each map begins with another one
    std::rotate(away.begin(), start, away.end());
    const auto farthest = std::ranges::max_element(away) - away.begin();
    return first + int((std::size_t(farthest) + map_seed()) % away.size());
}

}

int container_at(point foot, int frames)
{
    constexpr int calm = 6;
    constexpr double apart = 60, row = 60;
    if (frames <= calm)  // a mod's picture
        return least_seen(container_end, foot, 0, frames);
    bool is_beside_a_story = false;
    each_that_stands(container_end, [&](point other, int frame) {
        const bool is_beside = other != foot && std::abs(other.x - foot.x) < apart && std::abs(other.y - foot.y) < row;
        is_beside_a_story = is_beside_a_story || (is_beside && frame >= calm);
    });
    return is_beside_a_story ? least_seen(container_end, foot, 0, calm) : least_seen(container_end, foot, calm, frames);
}

int long_container_at(point foot, int frames) { return least_seen(container, foot, 0, frames); }

int container_stack_at(point foot, int frames) { return least_seen(container_big, foot, 0, frames); }

int scrap_heap_at(point foot, int frames)
{
    constexpr double apart = 40, rows_apart = 64;
    return (cell_of(foot.x, apart) + 2 * cell_of(foot.y, rows_apart)) % frames;
}

int tank_at(point foot, int frames)
{
    constexpr double apart = 240, rows_apart = 128;  // the refinery's tanks
    const bool has_its_turn = cell_of(foot.x, apart) % 2 == 0 && cell_of(foot.y, rows_apart) % 2 == 0;
    return has_its_turn ? frames - 1 : 0;
}

int hangar_at(point foot, int frames)
{
    constexpr double apart = 160;
    return cell_of(foot.x, apart) % frames;
}
