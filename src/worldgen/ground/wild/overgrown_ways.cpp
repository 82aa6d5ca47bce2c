/*
 * Lets grass and flowers grow over straight pieces of road and railway. way_at turns a place on
 * the map into a position along and across its way, section_at draws the scene of that stretch,
 * and depth_in_green makes one signed depth of both, by which the carpets and the flowers are
 * placed. grown_in gathers the pictures for a view, which are then kept. They are painted in a
 * fixed order: carpets, then the rails again, then flowers. The random draws are seeded by place,
 * so a stretch looks the same whenever it is worked out anew.
 */
#include "worldgen/ground/wild/overgrown_ways.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/town/paving_drawing.h"
#include "worldgen/ground/wild/glades.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <vector>

using namespace worldgen;
using namespace glade_land;

namespace {

constexpr int tiles_a_section = 6;  // each of which has one scene
constexpr double section = tiles_a_section * way_size;

// A straight piece of road or track, seen along it.
struct straight_way {
    bool is_level, is_rail;
    double along, aside;  // px on the map, and from its middle
    double to_its_end;    // px to the next crossing or bend
    int line;             // the row or column of ways

    double half_width() const { return is_rail ? 36 : 34; }
};

// True for a level piece, false for an upright one, and empty for any other tile, where no green
// grows.
std::optional<bool> is_level_way(tile way)
{
    constexpr std::array<tile, 3> across{1, 12, 13}, upright{5, 14, 15};
    if (std::ranges::find(across, way) != across.end())
        return true;
    if (std::ranges::find(upright, way) != upright.end())
        return false;
    return {};
}

std::optional<straight_way> way_at(const map_generator& map, point place)
{
    const cell way = cell_at(place, way_size);
    const bool is_rail = map.layer_tileset_railroad->get(way.column, way.row) != 0;
    // Answers for a neighbour as seen from this way: a track goes on only over rails without a
    // road, and a road ends where rails lie. A tile with both is therefore no straight way, and
    // green draws back from it on each side.
    const auto runs = [&](cell c) -> std::optional<bool> {
        const tile rail = map.layer_tileset_railroad->get(c.column, c.row), road = map.layer_tileset_road->get(c.column, c.row);
        if (is_rail)
            return rail && !road ? std::optional(true) : std::nullopt;
        return rail ? std::nullopt : is_level_way(road);
    };
    const std::optional<bool> is_level = runs(way);
    if (!is_level)
        return {};
    const point on_tile = place - point{double(way.column), double(way.row)} * way_size;
    const double along = *is_level ? on_tile.x : on_tile.y, aside = (*is_level ? on_tile.y : on_tile.x) - way_size / 2.0;
    const cell step = *is_level ? cell{1, 0} : cell{0, 1};
    // Only the next tile on either side is looked at. If the way goes on there, a whole way_size
    // stands for far enough, otherwise the distance to the edge of this tile counts. With 20 px to
    // a crossing, the result is 20.
    const double before = runs(way + cell{-step.column, -step.row}) == is_level ? way_size : along,
                 behind = runs(way + step) == is_level ? way_size : way_size - along;
    return straight_way{*is_level, is_rail, *is_level ? place.x : place.y, aside, std::min(before, behind),
        *is_level ? way.row : way.column};
}

// What has happened to a section.
enum class scene { meadow, calm };
struct section_of_way {
    scene shows = scene::calm;
    double middle = 0, half_length = 0;
    // An index into the blooms of plant_meadow, not a frame.
    int flowers = 0;
};

section_of_way section_at(const straight_way& way)
{
    const double share_of_meadows = way.is_rail ? 45 : 65;
    const int number = cell_of(way.along, section);
    // The offsets keep the seeds of level and upright ways apart, so that two that cross don't
    // share their scenes.
    random_source looks = looks_of(way.is_level ? cell{number, 3000 + way.line} : cell{4000 + way.line, number});
    // Braces draw the numbers from left to right. Another draw put in between would change what
    // follows it on the whole map.
    return {looks.chance(share_of_meadows) ? scene::meadow : scene::calm, (number + looks.real(0.3, 0.7)) * section,
        looks.real(75, 110), int(looks.whole(0, 3))};
}

// Yards and car parks are swept. Green only comes from wild land and from the wood.
bool is_wild_beside(const map_generator& map, const straight_way& way, int side)
{
    constexpr double verge = 14;
    // Looks 14 px past the edge of the way, which for a road is 48 px from its middle, towards the
    // given side.
    const double across = way.line * way_size + way_size / 2.0 + side * (way.half_width() + verge);
    const point place = way.is_level ? point{way.along, across} : point{across, way.along};
    const cell c = cell_at(place);
    return !has_slabs(map, c.column, c.row) && map.layer_tileset_parking->at(place) == 0;
}

// How far inside the green a place lies, in px. It is negative on bare asphalt.
double depth_in_green(const map_generator& map, const straight_way& way)
{
    constexpr double widest = 80, slant = 0.7, fades_over = 40;
    const int side = way.aside < 0 ? -1 : 1;
    // So far below zero that the wobble in plant_meadow can't bring flowers to a swept side
    // either.
    if (!is_wild_beside(map, way, side))
        return -way_size;
    // The shift by side keeps the two edges from waving alike. The first term makes long waves,
    // the second small teeth in them.
    const double wave = 1 + 15 * meander({way.along * 0.4 + side * 150, way.line * 77.0 + side * 150})
        + 4 * meander({way.along * 2, way.aside});
    const section_of_way here = section_at(way);
    double reach = wave;
    // This side has passed the test above, so a meadow crosses only between two wild sides.
    if (here.shows == scene::meadow && is_wild_beside(map, way, -side)) {
        // Runs from -1 to 1 over the length of the meadow. At 0 the green reaches 80 px, which
        // leaves 80 - 34 = 46 px of depth in the middle of a road; past either end the term is
        // negative and the wave takes over. The slant moves the meadow by about 24 px at the edge
        // of a road, so that it crosses askew.
        const double off = (way.along - here.middle - slant * way.aside + 14 * meander({way.aside * 2, way.along})) / here.half_length;
        reach = std::max(wave, widest * (1 - off * off));
    }
    // Only the reach fades towards an end, not the distance from the edge. With a reach of 10, a
    // place 30 px from the middle of a road lies 10 - 4 = 6 px deep, but 20 px before a crossing
    // only 5 - 4 = 1.
    return reach * std::min(1.0, way.to_its_end / fades_over) - (way.half_width() - std::abs(way.aside));
}

land green_on(const map_generator& map, cell half)
{
    constexpr double heart = 24;
    const point place = middle_of(half);
    const std::optional<straight_way> way = way_at(map, place);
    // Half a cell beyond the edge still counts, so that the carpet goes on past the way's border.
    if (!way || std::abs(way->aside) > way->half_width() + half_cell)
        return {};
    const double deep = depth_in_green(map, *way);
    return deep < 0 ? land{} : land{glade, deep > heart};
}

struct greenery {
    std::vector<laid_picture> carpets, flowers;
};
room_state<kept_for_view<greenery>> kept;

// Flowers of one colour stand where a meadow is thick, on both sides of the path that people have trodden along the road.
void plant_meadow(const map_generator& map, cell c, std::vector<laid_picture>& flowers)
{
    constexpr int sizes = 3;
    constexpr double thin = 14, thicker_each = 16, half_a_path = 13;
    constexpr std::array blooms{1, 2, 4, 6};  // poppies, willowherb, tansy and cornflowers, in the order of the picture
    constexpr colour calm = rgb(206, 208, 204);
    static const sprite_id field("s_floor_flower_field");
    const std::optional<straight_way> way = way_at(map, c.middle());
    // The path is 26 px wide and sways by 12 px to either side of the middle.
    if (!way || section_at(*way).shows != scene::meadow || std::abs(way->aside - 12 * std::sin(way->along / 40)) < half_a_path)
        return;
    const double deep = depth_in_green(map, *way) + 12 * meander(c.middle() * 1.5);
    // The wave along the edges can be deep enough as well, so the length of the meadow is asked
    // for separately.
    if (deep < thin || std::abs(way->along - section_at(*way).middle) > section_at(*way).half_length)
        return;
    random_source looks = looks_of(c);
    // A depth of 14 gives size 0, 30 gives 1, and from 46 on it is 2.
    const int size = std::clamp(int((deep - thin) / thicker_each), 0, sizes - 1);
    const point shift{looks.real(-6, 6), looks.real(-4, 4)};
    // Three sizes of a colour follow each other: flowers 2 picks bloom 4, and with size 1 that is
    // frame 4 * 3 + 1 = 13.
    const double frame = double(blooms[std::size_t(section_at(*way).flowers)] * sizes + size);
    flowers.push_back({field, frame, c.middle() + shift, either_way(looks), calm});
}

greenery grown_in(const map_generator& map, const cell_area& view)
{
    constexpr int reach = 2;  // cells that flowers hang over
    greenery grown;
    // Two half cells more on each side: cells 10 to 20 cover the halves 20 to 41, and 18 to 43 are
    // asked for.
    const cell_area halves{view.left * 2 - 2, view.top * 2 - 2, view.right * 2 + 3, view.bottom * 2 + 3};
    add_carpets_of(map, halves, [&](cell half) { return green_on(map, half); }, grown.carpets);
    each_cell(view.grown(reach), [&](cell c) {
        // One cell in four, staggered: column 0 takes the even rows and column 2 the odd ones. It
        // goes by cells of the map, not of the view, so flowers stay put when the camera moves.
        const bool has_its_turn = c.column % 2 == 0 && (c.row + c.column / 2) % 2 == 0;
        if (has_its_turn)
            plant_meadow(map, c, grown.flowers);
    });
    return grown;
}

// The rails run on through the grass.
void draw_rails(const map_generator& map)
{
    // Rows of px from the top of a tile, used both in the picture and on the map, so that the
    // strips lie exactly where the tile has its rails.
    constexpr std::array rails{34, 55};
    constexpr int thick = 4;
    static const sprite_id tracks("ts_railroad");
    const rectangle view = visible_area();
    const cell first = cell_at({view.left, view.top}, way_size), last = cell_at({view.right, view.bottom}, way_size);
    each_cell({first.column, first.row, last.column, last.row}, [&](cell way) {
        const tile rail = map.layer_tileset_railroad->get(way.column, way.row);
        for (const int top : rails)
            if (rail)
                draw_sprite_part(tracks, 0, double(rail) * way_size, top, way_size, thick, double(way.column * way_size),
                    double(way.row * way_size + top));
    });
}

}

void draw_overgrown_ways(const map_generator& map)
{
    const cell_area view = cells_in_view(map);
    const greenery& grown = kept->in(view, [&] { return grown_in(map, view); });
    for (const laid_picture& one : grown.carpets)
        one.draw();
    draw_rails(map);
    for (const laid_picture& one : grown.flowers)
        one.draw();
}
