#include "worldgen/ground/town/container_rows.h"

#include "world/seeds.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/places/apart.h"
#include "worldgen/objects/decor.h"

#include <array>

namespace {

struct pictures_of_containers {
    kind_ref kind;
    int calm;  // the first frames are only weathered or show a ship's line, and on the others there is something to find
};
enum { seen_from_an_end, seen_from_a_side, stacked };
constinit pictures_of_containers containers[] = {
    {kind_ref("container_end"), 12}, {kind_ref("container"), 6}, {kind_ref("container_big"), 6}};

// Visits those of a kind that have their frame already.
template <typename Visit> void each_with_a_frame(kind_id kind, Visit visit)
{
    for (const instance& one : each(kind, who::asleep_too))
        if (const auto* piece = dynamic_cast<const decor*>(&one); piece && piece->decor_randomised)
            visit(piece->position(), int(piece->frame));
}

// Of the frames from `first` to before `end`, the one whose like stands farthest away.
int least_seen(kind_id kind, point foot, int first, int end)
{
    distances_to_kinds away(end - first);
    each_with_a_frame(kind, [&](point other, int frame) {
        if (other != foot && frame >= first && frame < end)
            away.add(frame - first, views_between(foot, other));
    });
    return first + away.farthest(end - first, map_seed());  // so that each map begins with another one
}

bool has_a_find_near(point foot)
{
    constexpr double near = 0.4;
    bool found = false;
    for (const auto& [kind, calm] : containers)
        each_with_a_frame(kind, [&](point other, int frame) {
            found = found || (other != foot && frame >= calm && views_between(foot, other) < near);
        });
    return found;
}

int calm_or_with_a_find(const pictures_of_containers& own, point foot, int frames)
{
    if (frames <= own.calm)  // a mod's picture
        return least_seen(own.kind, foot, 0, frames);
    return has_a_find_near(foot) ? least_seen(own.kind, foot, 0, own.calm) : least_seen(own.kind, foot, own.calm, frames);
}

}

int container_at(point foot, int frames) { return calm_or_with_a_find(containers[seen_from_an_end], foot, frames); }

int long_container_at(point foot, int frames) { return calm_or_with_a_find(containers[seen_from_a_side], foot, frames); }

int container_stack_at(point foot, int frames) { return calm_or_with_a_find(containers[stacked], foot, frames); }

int scrap_heap_at(point foot, int frames)
{
    constexpr double apart = 40, rows_apart = 64;
    return (cell_of(foot.x, apart) + 2 * cell_of(foot.y, rows_apart)) % frames;
}

int sandbag_wall_at(point foot, int frames)
{
    constexpr double apart = 32, rows_apart = 16, wide = 320, high = 200;
    constexpr std::array bare{0, 2, 6};  // frames on which nothing lies
    const int turn = (cell_of(foot.x, apart) + 3 * cell_of(foot.y, rows_apart)) % frames;
    // Two of the things that were left on them lie at each post.
    const int first = int(looks_of({cell_of(foot.x, wide), cell_of(foot.y, high)}).whole(0, frames - 1));
    const bool is_shown = turn == first || turn == (first + frames / 2) % frames;
    return is_shown ? turn : bare[std::size_t(turn) % bare.size()] % frames;
}

int timber_stack_at(point foot, int frames)
{
    constexpr double apart = 80;
    return (2 * cell_of(foot.x, apart) + cell_of(foot.y, apart)) % frames;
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
