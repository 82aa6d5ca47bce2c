/*
 * Breaks the edges of paving, roads and car parks into plates, pixel by pixel, and lets the land
 * show where plates are gone. For each view, draw_broken_edges first asks whether an edge is near
 * at all, and then draws a picture that paint_broken_edges fills. There break_up draws loose slabs
 * at once but gathers gaps and edge pixels in a broken_ground, because roads must be darkened
 * before land covers their gaps, and edges come last. What becomes of a plate follows from its
 * place and its own random number, so that cells sharing a plate agree on it.
 */
#include "worldgen/ground/power_plant/broken_edges.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/view_pictures.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/hills.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/power_plant/crystal_pools.h"
#include "worldgen/ground/power_plant/open_land.h"
#include "worldgen/ground/power_plant/wastelands.h"
#include "worldgen/map_generator.h"
#include "worldgen/raid_map.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

using namespace worldgen;

namespace {

// What a cell counts as when it breaks. Cells that are none are left alone by break_up.
enum class surface { land, slabs, road, car_park, none };

bool has_rails(const map_generator& map, cell c) { return map.layer_tileset_railroad->at(c.middle()) != 0; }

// What lies on top. Rails stay as they are; the paving below them shows along their ballast.
surface surface_of(const map_generator& map, cell c)
{
    constexpr int first_below_rails = 2, last_below_rails = 3;
    const int row = c.row % tiles_a_way;
    if (!map.grid_tile.inside(c) || map.is_water(c) || (has_rails(map, c) && row >= first_below_rails && row <= last_below_rails))
        return surface::none;
    // A road below rails doesn't count as one: such a cell goes on to the tests for car parks and
    // slabs, and may end up as land.
    if (!has_rails(map, c) && map.layer_tileset_road->at(c.middle()) != 0)
        return surface::road;
    if (map.layer_tileset_parking->at(c.middle()) != 0)
        return surface::car_park;
    return has_slabs(map, c) ? surface::slabs : surface::land;
}

// How many pixels a place lies within what was laid, more or less; negative outside.
double inside_an_edge(const map_generator& map, surface laid, point place)
{
    constexpr double half = tile_size / 2.0;
    const auto distance_from_it = laid == surface::road ? distance_from_roads
        : laid == surface::car_park                     ? distance_from_car_parks
                                                        : distance_from_paving;
    const double cells = -distance_from_it(map, place);
    // The first cell inwards counts for half a tile and each further one for a whole tile: 1 gives
    // half a tile, 2 gives one and a half. Both branches meet at 1, so there is no jump.
    return cells > 1 ? half + tile_size * (cells - 1) : half * cells;
}

constexpr double verge = 14;  // px between the end of a road's cells and its kerb

// How far the land reaches in, in long bays and short teeth.
double reach_of_land(const map_generator& map, surface laid, point place)
{
    // Hills up to 0.42 make no bay at all, so in those stretches the teeth alone gnaw at the edge.
    const double bays = std::max(0.0, hills(turned(place, 0.3), 74, 46) - 0.42), teeth = hills(turned(place, -0.4), 27, 47);
    const cell c = cell_at(place);
    // With hills of 0.6 for bays and 0.5 for teeth this is 14 + 6 + 9 + 4 = 33, which the limit
    // cuts to 30 px. The limits keep bays from both sides from eating through a road.
    if (laid == surface::road && has_slabs(map, c))  // between yards, only its kerbs have gone
        return std::min(verge + 6 + 50 * bays + 8 * teeth, 30.0);
    if (laid == surface::road)  // which stays one broad band
        return std::min(verge + 46 * bays + 5 * teeth, 28.0);
    return has_rails(map, c) ? 4 + 6 * teeth : 50 * bays + 16 * teeth;
}

// Broken slabs go over into the terraces of a pool by themselves.
bool goes_over_into_a_pool(surface laid, point place)
{
    constexpr double near = 22;
    const bool may_lie_by_one = laid == surface::slabs || laid == surface::land;
    // Looks 22 and 44 px away in each heading. Roads and car parks never count, so they break even
    // beside a pool.
    return may_lie_by_one && std::ranges::any_of(headings, [&](cell way) {
        const point beside = way.as_point() * near;
        return depth_of_crystal_pool(place + beside) > 0 || depth_of_crystal_pool(place + beside * 2) > 0;
    });
}

bool lies_beside_slabs(const map_generator& map, cell c)
{
    return std::ranges::any_of(headings, [&](cell way) { return has_slabs(map, c + way); });
}

bool lies_beside_rails(const map_generator& map, cell c)
{
    return has_rails(map, c) || std::ranges::any_of(headings, [&](cell way) { return has_rails(map, c + way); });
}

// What is left of what was laid at a place. A few slabs lie before the edge.
surface left_at(const map_generator& map, point place, double fate)
{
    constexpr double uneven = 7, farthest = 20, scattered = 0.2;
    const cell c = cell_at(place);
    const surface laid = surface_of(map, c);
    const double inside = inside_an_edge(map, laid, place);
    // The chance of a loose slab falls with distance: 0.2 at the edge, 0.1 at 10 px outside, and
    // none from 20 px on.
    if (laid == surface::land)
        return fate < scattered * (1 + inside / farthest) && lies_beside_slabs(map, c) ? surface::slabs : surface::land;
    // The outermost 5 px of a road cell that also has slabs stay as they are, however far the land
    // reaches in.
    const bool still_belongs_to_a_yard = laid == surface::road && inside < verge - 9 && has_slabs(map, c);
    // Fate moves the limit by up to 3.5 px either way, so that neighbouring plates don't all break
    // off along one smooth line. With a reach of 20, a plate 18 px inside goes if its fate is
    // above about 0.21.
    const bool is_gone =
        laid != surface::none && !still_belongs_to_a_yard && inside < reach_of_land(map, laid, place) + uneven * (fate - 0.5);
    return is_gone && !goes_over_into_a_pool(laid, place) ? surface::land : laid;
}

// Plates lie around places of a bent lattice. What happened to one is the same all over it. Slabs break into large ones, and
// asphalt crumbles.
class plates_of_cell {
public:
    plates_of_cell(const map_generator& map, cell c, bool is_asphalt) : first_(c.corner() - point{rim, rim})
    {
        const int width = is_asphalt ? 7 : 18, height = is_asphalt ? 5 : 13;
        // Looks one box beyond the cell and its rim on each side, because a plate whose middle
        // lies outside can still cover pixels in here.
        const rectangle reach{first_.x - width, first_.y - height, first_.x + side + width, first_.y + side + height};
        each_cell(
            {cell_of(reach.left, width), cell_of(reach.top, height), cell_of(reach.right, width), cell_of(reach.bottom, height)},
            [&](cell knot) {
                // Knots are counted across the whole map and not from this cell, so two neighbours
                // with the same size of plate find the same plates along their common border.
                random_source looks = looks_of(knot + cell{6000, 6000});
                const double across = looks.real(0, 1), down = looks.real(0, 1);
                const point at{(knot.column + across) * width, (knot.row + down) * height};
                plates_.push_back({at, left_at(map, at, looks.unit())});
            });
        // If all plates share one fate this is already the answer for each pixel, and the search
        // for the nearest can be left out.
        found_.fill(plates_.front().left);
        is_whole_ = std::ranges::all_of(plates_, [&](const plate& one) { return one.left == plates_.front().left; });
        if (!is_whole_)
            find_nearest(width, height);
    }

    bool is_whole() const { return is_whole_; }  // the same has happened to all plates
    surface at(int x, int y) const { return found_[std::size_t((y + rim) * side + x + rim)]; }

private:
    // The rim lets at() be asked up to 2 px outside the cell, which break_up needs to compare a
    // pixel with those above it and to its left.
    static constexpr int rim = 2, side = tile_size + 2 * rim;
    struct plate {
        point at;
        surface left;
    };

    // Each pixel belongs to the nearest plate, which is never farther away than the one in its own part of the lattice.
    void find_nearest(int width, int height)
    {
        // Distances are squared, and steps down count double, so plates come out wider than they
        // are tall. For slabs the limit is 18 * 18 + 2 * 13 * 13 = 662.
        const double farthest = width * width + 2 * height * height;
        std::array<double, std::size_t(side * side)> nearest;
        nearest.fill(farthest + 1);
        for (const auto& [at, left] : plates_)
            for (int y = 0; y < side; ++y) {
                // What is left for the way across in this row. A slab plate 10 rows away has 662 -
                // 200 = 462 left, so pixels more than about 21.5 px to its side needn't be tried.
                const double down = at.y - (first_.y + y), within = farthest - 2 * down * down;
                if (within < 0)
                    continue;
                const double reach = std::sqrt(within) + 1, middle = at.x - first_.x;
                const int end = int(std::clamp(middle + reach + 1, 0.0, double(side)));
                for (int x = int(std::clamp(middle - reach, 0.0, double(side))); x < end; ++x) {
                    const double across = at.x - (first_.x + x), away = across * across + 2 * down * down;
                    const std::size_t pixel = std::size_t(y * side + x);
                    if (away < nearest[pixel]) {
                        nearest[pixel] = away;
                        found_[pixel] = left;
                    }
                }
            }
    }

    point first_;
    std::vector<plate> plates_;
    std::array<surface, std::size_t(side* side)> found_;
    bool is_whole_ = false;
};

struct edge_fleck {
    point at;
    colour tint;
    double alpha;
};

// With hills from 0 to 1 the land reaches in by at most 50 * 0.58 + 16 = 45 px, and fate adds 3.5.
// The rest of deepest_inside is room for plates that lie nearer to the edge than the middle of
// their cell, where the test is made.
constexpr double deepest_inside = 56, farthest = 16;  // px from an edge

// Roads are a dark band between pale slabs and in the grass. Rails lie above them.
void darken_roads(const map_generator& map)
{
    constexpr colour soot = rgb(84, 76, 124);
    constexpr double thickness = 0.42;
    const tile_map& roads = *map.layer_tileset_road;
    each_cell(cells_under(visible_area(), way_size), [&](cell way) {
        const tile piece = roads.get(way);
        const point corner = way.as_point() * way_size;
        // Draws the same piece of road once more in soot, at less than half strength, so its
        // markings still show through. Pieces below rails are skipped, or the soot would cover the
        // rails.
        if (piece && !map.layer_tileset_railroad->get(way))
            draw_sprite_part(roads.tile_set(), 0, double(piece) * way_size, 0, way_size, way_size, corner, 1, 1, soot, thickness);
    });
}

bool is_near_an_edge(const map_generator& map, cell c)
{
    const surface laid = surface_of(map, c);
    const double inside = inside_an_edge(map, laid, c.middle());
    return laid != surface::none && inside >= -farthest && inside <= deepest_inside;
}

struct broken_ground {
    std::vector<gaps_in_cell> gaps;
    std::vector<edge_fleck> edges;
};

void draw_pixel_of_slab(cell c, int x, int y)
{
    static const sprite_id slab("s_floor_graphite");
    const point hang = sprite_info(slab).origin, at = c.corner() + point{double(x), double(y)};
    // The frame depends on the cell alone, so single pixels drawn one by one fit together into one
    // slab. The origin is added because the picture hangs over its cell.
    draw_sprite_part(slab, frame_of_pattern(slab, c), hang.x + x, hang.y + y, 1, 1, at);
}

// Draws slabs that lie on the land, and notes where the land shows through what was laid, and the edges of both.
void break_up(const map_generator& map, cell c, broken_ground& found)
{
    constexpr colour shade = rgb(30, 24, 44), lit = rgb(196, 186, 190);
    const surface laid = surface_of(map, c);
    if (!is_near_an_edge(map, c) || goes_over_into_a_pool(laid, c.middle()))
        return;
    const plates_of_cell plates(map, c, laid == surface::road);
    // Nothing has gone here, so the cell keeps its picture. Land goes on even when whole, since
    // slabs next to it may hang over it.
    if (plates.is_whole() && plates.at(0, 0) != surface::land && laid != surface::land)
        return;
    const bool may_have_slabs = laid != surface::land || !lies_beside_rails(map, c);
    // A plate can reach across the border from a cell of another kind. On land, whatever isn't a
    // slab counts as land, so no asphalt spills out; elsewhere a plate shows land just where it is
    // gone.
    const auto shows_land = [&](int x, int y) {
        const surface left = plates.at(x, y);
        return left == surface::land || (laid == surface::land && (left != surface::slabs || !may_have_slabs));
    };
    // Light falls from the upper left: a laid pixel with land above or to its left is lit, and
    // land behind something laid is dark. The last test makes the shadow below a plate two pixels
    // deep: if a slab ends in row 4, rows 5 and 6 are dark.
    const auto is_edge = [&](int x, int y) {
        const bool is_land = shows_land(x, y);
        return shows_land(x, y - 1) != is_land || shows_land(x - 1, y) != is_land || (is_land && !shows_land(x, y - 2));
    };
    // Between a road's kerb and the end of its cells there is no asphalt to have an edge, so
    // flecks there are left out, unless slabs fill that strip.
    const bool has_verge = laid == surface::road && !has_slabs(map, c), has_edges = !has_rails(map, c);
    gaps_in_cell open{c, {}};
    for (int y = 0; y < tile_size; ++y)
        for (int x = 0; x < tile_size; ++x) {
            const point at = c.corner() + point{double(x), double(y)};
            const bool is_land = shows_land(x, y);
            // Bit x of row y stands for one pixel of land, so a tile can't be wider than 16 px
            // without a wider type.
            if (is_land)
                open.rows[std::size_t(y)] |= std::uint16_t(1u << x);
            else if (laid == surface::land)
                draw_pixel_of_slab(c, x, y);
            if (has_edges && is_edge(x, y) && (!has_verge || inside_an_edge(map, laid, at) > verge))
                found.edges.push_back({at, is_land ? shade : lit, is_land ? 0.7 : 0.42});
        }
    if (laid != surface::land || lies_beside_slabs(map, c))  // whose pictures hang over their cells
        found.gaps.push_back(open);
}

void paint_broken_edges()
{
    // The picture calls this without arguments, so the map comes from raid_map. It must be the
    // same one that draw_broken_edges was given, which decides whether to paint at all.
    const map_generator& map = *raid_map();
    const cell_area seen = cells_under(visible_area()), inside = cells_in_view(map, 0);  // nothing here overhangs its cell
    const cell_area view{std::max(seen.left, inside.left), std::max(seen.top, inside.top), std::min(seen.right, inside.right),
        std::min(seen.bottom, inside.bottom)};
    broken_ground found;
    // This has to come first, as it fills found. Its loose slabs survive the land drawn later,
    // because a pixel is either drawn as slab or marked as a gap.
    each_cell(view, [&](cell c) { break_up(map, c, found); });
    darken_roads(map);
    draw_land_in_gaps(view, found.gaps);
    const draw_scope scope;
    for (const auto& [at, tint, alpha] : found.edges) {
        drawing().colour = tint;
        drawing().alpha = alpha;
        draw_rectangle(at.x, at.y, at.x, at.y);
    }
}

struct painted_edges {
    view_picture picture{0, paint_broken_edges};
    kept_for_view<bool> are_in_view;
};
room_state<painted_edges> edges;

}

void draw_broken_edges(const map_generator& map)
{
    const cell_area view = cells_in_view(map, 0);
    const bool are_in_view = edges->are_in_view.in(view, [&] {
        bool found = false;
        // Once an edge is found, the remaining cells are passed over without asking for their
        // distances.
        each_cell(view, [&](cell c) { found = found || is_near_an_edge(map, c); });
        return found;
    });
    if (are_in_view && !view_is_indoors())
        edges->picture.draw();
}
