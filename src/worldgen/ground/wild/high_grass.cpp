/*
 * Grows the tufts of high grass for a whole map, cell by cell, and later answers whether one of
 * them may be shown. It first gathers what keeps grass away, then tests each cell as a whole
 * before it lays rows of tufts there, whose frames follow from thickness, wind and sun. That run
 * doesn't look at the soil: takes_high_grass does so for single tufts and keeps the answers by
 * cell.
 */
#include "worldgen/ground/wild/high_grass.h"

#include "core/lifetime.h"
#include "engine/graphics/sprites.h"
#include "engine/world/tiles.h"
#include "world/families.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/car_park_places.h"
#include "worldgen/ground/places/centrepieces.h"
#include "worldgen/ground/ways/cart_tracks.h"
#include "worldgen/ground/wild/meadow_light.h"
#include "worldgen/ground/wild/scenery_looks.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <span>

using namespace worldgen;

namespace {

// Where it would hide what people look for, or what hurts them.
grid<bool> kept_clear(const map_generator& map)
{
    constexpr int around_a_hazard = 3, around_a_container = 1;
    grid<bool> clear(map.grid_tile_w, map.grid_tile_h, false, true);
    for (const instance& one : each(kind_by_name("anomaly_emitter_parent")))
        fill(clear, area_of(cell_at(one.position())).grown(around_a_hazard), true);
    for (const instance& one : each(family::chest_general))
        fill(clear, area_of(cell_at(one.position())).grown(around_a_container), true);
    return clear;
}

// The paths, in pieces that are smaller than cells.
constexpr int piece_of_path = 4;
grid<bool> paths_on(const map_generator& map)
{
    // Seven spots from -12 to 12 px across each step, as far apart as a piece is wide, so that no
    // gap opens across the path.
    constexpr double half_a_path = 12;
    grid<bool> paths(map.plan.area_width / piece_of_path + 1, map.plan.area_height / piece_of_path + 1, false, false);
    for (const step_of_track& step : tracks_on(map))
        for (double side = -half_a_path; side <= half_a_path; side += piece_of_path) {
            const point at = step.beside(side);
            paths.set(cell_of(at.x, piece_of_path), cell_of(at.y, piece_of_path), true);
        }
    return paths;
}

// From 0 in the hollow of a wave to 1 on its crest. The crests run across the wind, and bend.
double wave_at(point place)
{
    constexpr double length = 58;
    const double along_the_wind = place.x * 0.55 + place.y * 0.85 + 16 * meander(place * 0.5);
    return 0.5 + 0.5 * std::sin(along_the_wind * 2 * std::numbers::pi / length);
}

// None of it stands before what draws the eye.
double grass_on_lawns(point place)
{
    const double high = high_grass_at(wandering(place));
    return high > 0 && !draws_the_eye(place) ? high : 0;
}

// The grass on lawns, worked out once for each corner of a square of cells. Between the corners it changes evenly.
class lawns {
public:
    explicit lawns(const map_generator& map)
        : corners_(map.plan.area_width / square + 2, map.plan.area_height / square + 2, unknown, 0)
    {
    }

    bool grow_on(cell c)
    {
        const cell own = cell_at(c.corner(), square);
        // A cell lies whole within one square and no corner is below 0, so one corner with grass
        // is enough.
        return at_corner(own) + at_corner(own + cell{1, 0}) + at_corner(own + cell{0, 1}) + at_corner(own + cell{1, 1}) > 0;
    }

    double at(point foot)
    {
        const cell c = cell_at(foot, square);
        const double across = foot.x / square - c.column, down = foot.y / square - c.row;
        const double above = mix(at_corner(c), at_corner(c + cell{1, 0}), across);
        return mix(above, mix(at_corner(c + cell{0, 1}), at_corner(c + cell{1, 1}), across), down);
    }

private:
    // Marks a corner that isn't worked out yet. No result can be mistaken for it, since
    // grass_on_lawns gives 0 or more.
    static constexpr double unknown = -1;
    static constexpr int square = 2 * tile_size;

    double at_corner(cell c)
    {
        double high = corners_.get(c);
        if (high == unknown) {
            high = grass_on_lawns({double(c.column * square), double(c.row * square)});
            corners_.set(c, high);
        }
        return high;
    }

    grid<double> corners_;
};

// A place that swings around this one, so that the grass doesn't end along the sides of cells.
point beside(point foot)
{
    constexpr double reach = 13;
    return foot + point{meander(foot * 2.1), meander({foot.y * 2.3, foot.x * 1.9})} * reach;
}

// Kept by cell and not by map, so the answers hold only while the same map is asked about.
room_state<kept_by_cell<bool>> soil_for_it;

bool has_soil_for_it(const map_generator& map, cell c)
{
    // The bounds come first, as answers are kept for cells of the map alone. Car parks pass
    // without the tests for mire, natural soil and centrepieces.
    return map.grid_tile.inside(c) && soil_for_it->at(c, map.grid_tile_w, map.grid_tile_h, [&] {
        return map.layer_tileset_parking->at(c.middle()) != 0
            || (ground_shown_on(map, c).poison != blight::mire && is_natural_soil(map, c) && !lies_in_a_centrepiece(map, c));
    });
}

// What keeps high grass away, and where it grows.
struct high_grass_ground {
    explicit high_grass_ground(const map_generator& on) : map(on), clear(kept_clear(on)), paths(paths_on(on)), grass(on) {}

    // Only a reference, so the map must outlive this.
    const map_generator& map;
    grid<bool> clear, paths;
    lawns grass;
};

constexpr int phases = 6;  // the second half of the frames is straw

// It grows in rows that are shifted against each other.
void grow_in_cell(high_grass_ground& ground, cell c, bool is_car_park, std::vector<high_tuft>& grown)
{
    constexpr double across = 8, down = 5, ragged = 0.35, in_the_shade = 0.3;
    random_source looks = looks_of(c);
    const double light = is_car_park ? 1 : std::lerp(in_the_shade, 1, sun_on_meadow(c.middle()));
    // Rows and columns lie on multiples of 5 and 8 px of the map, not of the cell, so they run on
    // across borders without growing a spot twice: a corner at y 48 starts with row 50.
    for (double y = std::ceil(c.corner().y / down) * down; y < c.corner().y + tile_size; y += down)
        for (double x = std::ceil(c.corner().x / across) * across; x < c.corner().x + tile_size; x += across) {
            // Every second row moves by half a column: 0 at y 50, 4 px at y 55.
            const double shift = std::fmod(y, 2 * down) / down * across / 2;
            const point foot{x + shift + double(looks.whole(-3, 3)), y + double(looks.whole(-2, 2))};
            const double thick = is_car_park ? grass_on_car_parks(ground.map, foot) : ground.grass.at(foot);
            // Thin grass gets ragged: 0.14 survives only draws below 0.14. All three numbers are
            // drawn before a spot can be skipped, so a cleared spot leaves the tufts after it
            // unchanged.
            const double high = thick - looks.real(0, ragged);
            // Cleared cells get a swaying edge, while a path is tested at the foot itself and
            // stays where its track is.
            if (high <= 0 || ground.clear.get(cell_at(beside(foot))) || ground.paths.get(cell_at(foot, piece_of_path)))
                continue;
            // A height of 0.5, a wave of 0.75 and full light give 0.8 * 0.75 * 6 = 3.6, so frame
            // 3. Thick grass on a sunny crest reaches 6, which the clamp brings back to 5.
            const int phase = int(std::min(high * 1.6, 1.0) * wave_at(foot) * light * phases);
            grown.push_back({foot, std::clamp(phase, 0, phases - 1)});
        }
}

}

std::vector<high_tuft> high_grass_on(const map_generator& map)
{
    high_grass_ground ground(map);
    std::vector<high_tuft> grown;
    each_cell(whole(map.grid_tile), [&](cell c) {
        const bool is_car_park = map.layer_tileset_parking->at(c.middle()) != 0;
        if (ground.clear.get(c) || !map.is_walkable(c) || (!is_car_park && !ground.grass.grow_on(c)))
            return;
        const std::size_t first = grown.size();
        grow_in_cell(ground, c, is_car_park, grown);
        // Withered land turns the tufts of this cell alone to straw, so that frame 3 becomes 9.
        // Those in car parks stay as they are.
        if (!is_car_park && grown.size() > first && blight_at(wandering(c.middle())) >= blight::withered)
            for (high_tuft& one : std::span(grown).subspan(first))
                one.frame += phases;
    });
    return grown;
}

bool takes_high_grass(const map_generator& map, point foot)
{
    // The foot's own cell and the swayed place both need soil, so the edge bends but doesn't leave
    // good ground.
    return has_soil_for_it(map, cell_at(foot)) && has_soil_for_it(map, cell_at(beside(foot)));
}
