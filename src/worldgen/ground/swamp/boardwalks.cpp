#include "worldgen/ground/swamp/boardwalks.h"

#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/ways/cart_tracks.h"
#include "worldgen/map_generator.h"
#include "worldgen/templates/indoor_tiles.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <vector>

using namespace worldgen;

namespace {

// The parts of s_floor_boardwalk. Planks have a row of variants for each of eight directions, all other parts one row.
constexpr int variants = 4, whole_planks = 2, directions = 8, quarter = directions / 2;
enum part { plank, beam = directions, bed, trodden, stepping_stone, post };  // posts are the last pictures of beams

bool is_free_soil(const map_generator& map, cell c) { return map.is_walkable(c) && is_natural_soil(map, c); }

// Planks beside those of a jetty or a porch would be a muddle.
bool runs_beside_boards(const map_generator& map, const step_of_track& step)
{
    constexpr double aside = 18;
    return std::ranges::any_of(std::array{-aside, aside}, [&](double side) {
        const cell c = cell_at(step.beside(side));
        return map.grid_tile.inside(c) && is_paved(ground_shown_on(map, c).floor);
    });
}

// Most stretches still hold. Others have lost every fourth plank.
double share_of_planks(const step_of_track& step)
{
    constexpr int stretch = 22;
    constexpr std::array<double, 6> shares{97, 97, 92, 97, 94, 72};
    random_source looks = looks_of({step.number / stretch, int(shares.size())});
    return shares[std::size_t(looks.whole(0, int(shares.size()) - 1))];
}

constexpr double dry_from = 0.66;  // where one walks on the soil itself, from stone to stone

// A walk sinks into the soil where it ends.
double share_left_at_the_end(const step_of_track& step)
{
    constexpr double sunken_steps = 9, rise = 0.035;
    return std::clamp(std::min((step.to_an_end + 2) / sunken_steps, 0.2 + (dry_from - height_at(step.place)) / rise), 0.0, 1.0);
}

int direction_of(const step_of_track& step)
{
    const double turn = std::atan2(step.ahead.y, step.ahead.x) / std::numbers::pi * directions;
    return (int(std::lround(turn)) + 2 * directions) % directions;
}

// The duckboards of huts and jetties are tiles, one like the other. Planks stick out below them, as uneven as those of the walks.
void cover_duckboards(const map_generator& map, const cell_area& view, std::vector<laid_picture>& pieces)
{
    constexpr int planks_a_cell = 4, apart = tile_size / planks_a_cell;
    static const sprite_id picture("s_floor_boardwalk");
    static const tile lying = detail_by_name("duckboard"), upright = detail_by_name("duckboard_up");
    const auto each_duckboard = [&](auto lay) {
        each_cell(view, [&](cell c) {
            if (const tile shown = map.layer_floor_detail->get(c) & tile_index_mask; shown == lying || shown == upright)
                lay(c, shown == lying);
        });
    };
    each_duckboard([&](cell c, bool) {
        random_source looks = looks_of(c);
        pieces.push_back({picture, double(bed * variants + looks.whole(0, variants - 1)), c.middle() + point{0, 3}, 1.3});
    });
    each_duckboard([&](cell c, bool is_level) {
        random_source looks = looks_of(c);
        for (int i = 0; i < planks_a_cell; ++i) {
            const double along = i * apart + apart / 2.0, aside = tile_size / 2.0 + double(looks.whole(-3, 3));
            const int direction = is_level ? 0 : quarter,
                      variant = int(looks.whole(0, looks.chance(75) ? whole_planks - 1 : variants - 1));
            pieces.push_back({picture, double(direction * variants + variant),
                c.corner() + (is_level ? point{along, aside} : point{aside, along})});
        }
    });
}

// A walk that leads across the view has no gaps, or it would look like a fence.
bool is_upright_plank(int row) { return row < 2 || row == directions - 1; }

std::vector<step_of_track> steps_in(const map_generator& map, const cell_area& view)
{
    std::vector<step_of_track> steps;
    for (const step_of_track& step : tracks_on(map))
        if (view.grown(2).contains(cell_at(step.place)) && is_free_soil(map, cell_at(step.place))
            && !runs_beside_boards(map, step))
            steps.push_back(step);
    return steps;
}

struct layer_of_walk {
    part what;
    bool is_dry;
    int every;  // steps
    double chance;

    bool is_due_at(const step_of_track& step) const
    {
        return step.number % every == 0 && is_dry == (height_at(step.place) > dry_from);
    }
    double chance_at(const step_of_track& step) const
    {
        if (what != plank)
            return chance;
        return (is_upright_plank(direction_of(step)) ? chance : share_of_planks(step)) * share_left_at_the_end(step);
    }
};
constexpr layer_of_walk layers_of_walk[] = {{bed, false, 2, 100}, {trodden, true, 2, 100}, {beam, false, 1, 80},
    {plank, false, 1, 100}, {post, false, 13, 80}, {stepping_stone, true, 3, 66}};

// `side` says how far it lies from the middle of the walk, in px.
void add_part(part what, const step_of_track& step, double side, random_source& looks, std::vector<laid_picture>& pieces)
{
    static const sprite_id picture("s_floor_boardwalk");
    const int row = what == plank ? direction_of(step) : what == post ? beam : what;
    const int first = what == post ? whole_planks : 0,
              last = what == beam || (what == plank && is_upright_plank(row)) ? whole_planks - 1 : variants - 1;
    const point at = step.beside(side);
    pieces.push_back({picture, double(row * variants + looks.whole(first, last)), nearest_pixel(at)});
}

std::vector<laid_picture> walks_in(const map_generator& map, const cell_area& view)
{
    constexpr double to_a_beam = 8.5, to_a_post = 11;
    const std::vector<step_of_track> steps = steps_in(map, view);
    std::vector<laid_picture> pieces;
    for (const layer_of_walk& one : layers_of_walk)
        for (const step_of_track& step : steps) {
            random_source looks = looks_of({step.number, int(one.what) + cell_of(step.place.y, 64) * 16});
            if (!one.is_due_at(step) || !looks.chance(one.chance_at(step)))
                continue;
            if (one.what == beam || one.what == post) {
                for (const int side : {1, -1})
                    add_part(one.what, step, side * (one.what == beam ? to_a_beam : to_a_post), looks, pieces);
            } else {
                add_part(one.what, step, looks.real(-1, 1) * (one.what == stepping_stone ? 5 : 1), looks, pieces);
            }
        }
    cover_duckboards(map, view, pieces);
    return pieces;
}

}

void draw_boardwalks(const map_generator& map, const cell_area& view) { draw_all(walks_in(map, view)); }
