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

// How many frames of each kind are only weathered or show the sign of a ship's line. On those after them there is something to
// find.
struct container_frames {
    kind_ref& kind;
    int calm;
};
constinit container_frames all_frames[] = {{container_end, 12}, {container, 6}, {container_big, 6}};

constexpr double view_width = 480, view_height = 270;

// In parts of a view.
double between(point one, point other) { return std::hypot((other.x - one.x) / view_width, (other.y - one.y) / view_height); }

// Of the frames from `first` to before `end`, the one whose like stands farthest away, in parts of a view.
int least_seen(kind_id kind, point foot, int first, int end)
{
    std::vector<double> away(std::size_t(end - first), std::numeric_limits<double>::max());
    each_that_stands(kind, [&](point other, int frame) {
        if (other == foot || frame < first || frame >= end)
            return;
        double& nearest = away[std::size_t(frame - first)];
        nearest = std::min(nearest, between(foot, other));
    });
    const auto start = away.begin() + map_seed() % away.size();  // so that each map begins with another one
    std::rotate(away.begin(), start, away.end());
    const auto farthest = std::ranges::max_element(away) - away.begin();
    return first + int((std::size_t(farthest) + map_seed()) % away.size());
}

bool has_a_find_near(point foot)
{
    constexpr double near = 0.7;
    bool found = false;
    for (const auto& [kind, calm] : all_frames)
        each_that_stands(kind,
            [&](point other, int frame) { found = found || (other != foot && frame >= calm && between(foot, other) < near); });
    return found;
}

int calm_or_with_a_find(kind_id kind, point foot, int frames)
{
    const auto row = std::ranges::find_if(all_frames, [kind](const container_frames& one) { return one.kind == kind; });
    if (frames <= row->calm)  // a mod's picture
        return least_seen(kind, foot, 0, frames);
    return has_a_find_near(foot) ? least_seen(kind, foot, 0, row->calm) : least_seen(kind, foot, row->calm, frames);
}

}

int container_at(point foot, int frames) { return calm_or_with_a_find(container_end, foot, frames); }

int long_container_at(point foot, int frames) { return calm_or_with_a_find(container, foot, frames); }

int container_stack_at(point foot, int frames) { return calm_or_with_a_find(container_big, foot, frames); }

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
