/*
 * Gathers what grows and lies on roads and railways and paints it into one picture for the view.
 * grown_in fills two lists, one for below the rails and one for above, and paint_ways draws the
 * rails between them. The helpers each look at one cell, way tile or picture, and ask way_at and
 * meadow_on anew, which answer alike for all of them, so flowers, brook, plates and sunlight fit
 * the same meadow. draw_overgrown_ways does this only where a road or railway is near.
 */
#include "worldgen/ground/ways/overgrown_ways.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/view_pictures.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/cliffs.h"
#include "worldgen/ground/land/greenery.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/swamp/moss_on_rails.h"
#include "worldgen/ground/ways/meadows_on_ways.h"
#include "worldgen/ground/ways/straight_ways.h"
#include "worldgen/ground/wild/carpet_pictures.h"
#include "worldgen/ground/wild/glade_plants.h"
#include "worldgen/ground/wild/glades.h"
#include "worldgen/ground/wild/meadow_light.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <vector>

using namespace worldgen;
using namespace glade_land;
using namespace meadows_on_ways;

namespace {

// The crowns leave a gap above a way, through which the sun falls on the middle of a meadow.
void let_the_sun_in(const map_generator& map, laid_picture& grass)
{
    constexpr int pale_grass = carpet_pictures::frame_of(carpet_pictures::works, glade);  // also on the mall's warm lawns
    const colour sunny = map.area == area_id::mall && grass.frame >= pale_grass ? rgb(166, 194, 124) : rgb(206, 214, 184);
    constexpr int darkest = 150;  // what is darker is the shade at the foot of the grass
    const std::optional<place_on_way> way = way_at(map, grass.at);
    const std::optional<meadow> here = way ? meadow_on(map, *way) : std::nullopt;
    // Sunlight grows with the meadow's reach: 35 px gives half of it, and 70 px or more gives all.
    // Without a meadow, or on dark shade, the share is 0 and only the light of the land applies.
    const double inside = here && red(grass.tint) > darkest ? std::clamp(reach_of(*here, *way) / 70, 0.0, 1.0) : 0;
    grass.tint = mix_colours(in_light_of_land(map, grass.tint, grass.at), sunny, inside);
}

// Flowers of one colour stand where a meadow is thick. Between them lead the path that people have trodden along the road, and
// the brook.
void plant_meadow(const map_generator& map, cell c, std::vector<laid_picture>& flowers)
{
    constexpr double thin = 14, thicker_from = 32, half_a_path = 13, bend = 12, bends = 40, from_a_brook = 44;
    constexpr colour calm = rgb(206, 208, 204);
    static const sprite_id field("s_floor_flower_field");
    const std::optional<place_on_way> way = way_at(map, c.middle());
    const std::optional<meadow> here = way ? meadow_on(map, *way) : std::nullopt;
    // The path winds 12 px to either side of the way's middle, once in about 251 px (2 pi * 40).
    // Anything within 13 px of that line stays free.
    if (!here || std::abs(way->aside - bend * std::sin(way->along / bends)) < half_a_path)
        return;
    const double off = std::abs(way->along - here->middle),
                 deep = depth_in_green(map, *way, here) + 12 * meander(c.middle() * 1.5);
    // The depth also counts green along the verges, which may go on past the meadow. The test
    // against the half length keeps the meadow's flowers out of it.
    if (deep < thin || off > here->half_length || (here->has_brook && off < from_a_brook))
        return;
    random_source looks = looks_of(c);
    const point shift{looks.real(-6, 6), looks.real(-4, 4)};
    // Thin places get size 0 or 1 and thick ones 1 or 2, so a kind of flower needs three frames in
    // a row, starting at here->flowers.
    const int size = (deep > thicker_from) + int(looks.whole(0, 1));  // so that neighbours differ
    flowers.push_back({field, double(here->flowers + size), c.middle() + shift, either_way(looks), calm});
}

// Along the rim of a meadow lie plates of the asphalt that it has broken.
void lay_plate(const map_generator& map, cell c, std::vector<laid_picture>& plates)
{
    constexpr double outside = -7, inside = 9, from_the_verge = 8;
    constexpr int share = 75;  // percent
    static const sprite_id plate("s_floor_road_plate");
    // The shifted cell gives plates their own random numbers. Ferns shift by 47 and flowers not at
    // all, so things in one cell don't move in step.
    random_source looks = looks_of(c + cell{0, 31});
    const point place = c.middle() + point{looks.real(-7, 7), looks.real(-6, 6)};
    const std::optional<place_on_way> way = way_at(map, place);
    const std::optional<meadow> here = way && !way->is_rail ? meadow_on(map, *way) : std::nullopt;
    // The rim also runs along the verges, where the meadow's green meets the land. Plates keep 8
    // px away from there, on the road itself.
    if (!here || way->to_the_verge() < from_the_verge)
        return;
    const double deep = depth_in_green(map, *way, here);
    // The rim is a band around depth 0, from 7 px outside the green to 9 px inside it.
    if (deep > outside && deep < inside && looks.chance(share))
        plates.push_back({plate, any_frame(plate, looks), place});
}

// Ferns lean out of the wood in groups, so that it doesn't end along a ruler.
void plant_ferns(const map_generator& map, cell c, std::vector<laid_picture>& ferns)
{
    constexpr int kinds = 4, share = 70;  // percent
    constexpr double in_groups = 0.05;
    static const sprite_id fern("s_floor_scatter"), large_fern("s_floor_thicket_find");
    const std::optional<place_on_way> way = way_at(map, c.middle());
    // Ferns stand only in a free cell with rock right below it. The meander leaves whole runs of
    // such cells empty, which makes the groups.
    if (!way || !is_rock(map, c + cell{0, 1}) || is_rock(map, c) || meander(c.middle() * 0.8) < in_groups)
        return;
    random_source looks = looks_of(c + cell{0, 47});
    const point place = c.middle() + point{looks.real(-5, 5), looks.real(-6, 5)};
    const bool is_large = looks.chance(50);
    // The two sprites have different numbers of frames in use: 0 to 1 for the large fern and 0 to
    // 3 for the small one.
    const double frame = double(looks.whole(0, is_large ? 1 : kinds - 1));
    if (looks.chance(share))
        ferns.push_back({is_large ? large_fern : fern, frame, place, either_way(looks)});
}

// All tiles of a stretch find the same meadow, but only the one under its middle adds the brook,
// so it is added once. Comparing with the column is enough, because meadow_on gives brooks to
// level ways only, whose middle is an x.
void dig_brook(const map_generator& map, cell way, std::vector<laid_picture>& brooks)
{
    static const sprite_id brook("s_floor_brook");
    const point corner{double(way.column * way_size), double(way.row * way_size)};
    const std::optional<place_on_way> here = way_at(map, corner + point{way_size / 2.0, way_size / 2.0});
    const std::optional<meadow> crossing = here ? meadow_on(map, *here) : std::nullopt;
    if (crossing && crossing->has_brook && cell_of(crossing->middle, way_size) == way.column)
        brooks.push_back({brook, 0, {std::round(crossing->middle), corner.y}});
}

// Somebody has painted a word on some roads that no meadow crosses. Neighbours differ.
void paint_word(const map_generator& map, cell way, std::vector<laid_picture>& words)
{
    constexpr int tiles = int(stretch) / way_size, share = 65;  // percent
    static const sprite_id word("s_floor_road_word");
    const int number = way.column / tiles;
    random_source looks = looks_of({number + 50, way.row});
    // The six tiles of a stretch share one random source, so they agree on which of them has its
    // turn. It is one of the tiles 1 to 4, never the first or last of a stretch.
    const bool has_its_turn = way.column % tiles == looks.whole(1, tiles - 2) && looks.chance(share);
    const point middle{(way.column + 0.5) * way_size, (way.row + 0.5) * way_size};
    const std::optional<place_on_way> here = has_its_turn ? way_at(map, middle) : std::nullopt;
    // way_at gives exactly way_size only where the road goes on straight at both ends of the tile,
    // so the comparison of doubles holds here.
    if (here && here->is_level && !here->is_rail && here->to_its_end == way_size && !meadow_on(map, *here))
        words.push_back({word, double((number + way.row) % sprite_info(word).frames), middle});
}

// Between the fences of the works, the sun falls slantwise onto the road, through gaps in what stands beside it. Its light is put
// together row by row, and is brighter in the middle.
void let_the_sun_onto_road(const map_generator& map, cell way, std::vector<laid_picture>& light)
{
    constexpr int tiles_apart = 3, row_height = 2;
    constexpr double slant = 0.7, reach = 38, ragged = 5;
    constexpr colour warm = rgb(255, 206, 132);
    struct layer {
        double half_width, alpha;
    };
    // The layers lie over each other. Within 44 px of the middle all three add their light, and
    // outside 62 px only the first does.
    constexpr std::array<layer, 3> layers{{{72, 0.09}, {62, 0.09}, {44, 0.07}}};
    static const sprite_id row("s_1pixel");
    const point middle{(way.column + 0.5) * way_size, (way.row + 0.5) * way_size};
    const std::optional<place_on_way> here = way_at(map, middle);
    if (!here || here->is_rail || (here->is_level ? way.column : way.row) % tiles_apart != here->line % tiles_apart
        || here->to_its_end < way_size / 2.0 || meadow_on(map, *here)
        || (is_wild_beside(map, *here, here->along, -1) && is_wild_beside(map, *here, here->along, 1)))
        return;
    for (const auto& [half_width, alpha] : layers) {
        // On an upright road the band slants in y, so it needs more rows than its half width: 72 +
        // 0.7 * 38 = 98.6 px for the widest layer.
        const double half_height = here->is_level ? reach : half_width + slant * reach;
        for (double y = -half_height; y < half_height; y += row_height) {
            const double leaves = ragged * meander(point{y * 9, half_width * 3} + middle);
            // Both forms cut one slanted band. On a level road, x moves by 0.7 px for each px of
            // y. On an upright one, the same rule is solved for x and cut off 38 px from the
            // middle.
            const double from = here->is_level ? slant * y - half_width : std::max(-reach, (y - half_width) / slant),
                         to = here->is_level ? slant * y + half_width : std::min(reach, (y + half_width) / slant);
            // The fourth power leaves the middle almost whole and closes the band at the verges.
            // For a half width of 72, each end loses 4.5 px at y = 19 and all 72 px at y = 38,
            // where nothing is left.
            const double at_the_verge = here->is_level ? half_width * std::pow(y / reach, 4) : 0;
            const double left = std::round(from + leaves + at_the_verge), right = std::round(to - leaves - at_the_verge);
            // Each row is one pixel stretched to its width and to 2 px of height. Rows that have
            // closed are left out.
            if (left < right)
                light.push_back({row, 0, {middle.x + left, std::round(middle.y + y)}, right - left, warm, alpha, row_height});
        }
    }
}

greenery grown_in(const map_generator& map, const cell_area& view)
{
    constexpr int overhang = 2;
    const cell_area seen = view.grown(overhang);
    if (map.area == area_id::swamp)
        return moss_on_rails(map, seen);
    greenery grown;
    const cell_area halves{view.left * 2 - 2, view.top * 2 - 2, view.right * 2 + 3, view.bottom * 2 + 3};
    add_carpets_of(
        map, halves, [&](cell half) { return green_on(map, half); }, grown.below_rails);
    // This has to come right after the carpets. Blades, brooks, words and light join the same list
    // later, and would be tinted too if it ran after them.
    for (laid_picture& grass : grown.below_rails)
        let_the_sun_in(map, grass);
    each_cell(view, [&](cell c) {
        if (green_on(map, {c.column * 2, c.row * 2}).lies != bare)
            add_blades(c, grown.below_rails);
    });
    const cell first = cell_at(cell{seen.left, seen.top}.corner(), way_size),
               last = cell_at(cell{seen.right, seen.bottom}.corner(), way_size);
    // Cells become way tiles here. One more tile on each side catches pictures that reach into the
    // view from a neighbour.
    each_cell(cell_area{first.column, first.row, last.column, last.row}.grown(1), [&](cell way) {
        dig_brook(map, way, grown.below_rails);
        paint_word(map, way, grown.below_rails);
        if (map.area == area_id::industrial_area)
            let_the_sun_onto_road(map, way, grown.below_rails);
    });
    each_cell(seen, [&](cell c) {
        lay_plate(map, c, grown.above_rails);
        plant_ferns(map, c, grown.above_rails);
    });
    // A pass of its own puts the flowers above all plates and ferns, also those of neighbouring
    // cells.
    each_cell(seen, [&](cell c) {
        // One cell in four has its turn, in a staggered pattern: column 4 uses even rows, column 6
        // odd ones, and odd columns none.
        const bool has_its_turn = c.column % 2 == 0 && (c.row + c.column / 2) % 2 == 0;
        if (has_its_turn)
            plant_meadow(map, c, grown.above_rails);
    });
    return grown;
}

// Does a meadow cover the willowherb that is drawn with a track? None grows where a road crosses it.
bool hides_willowherb(const map_generator& map, point on_track)
{
    constexpr double overhang = 40;
    if (map.area == area_id::swamp)  // whose moss ends before it
        return false;
    const std::optional<place_on_way> way = way_at(map, on_track);
    const std::optional<meadow> here = way ? meadow_on(map, *way) : std::nullopt;
    // way_at also finds nothing where a road lies on the rails, and that counts as hidden.
    return !way || (here && std::abs(way->along - here->middle) < here->half_length + overhang);
}

// The green would cover the rails painted in the ground's tiles, so two strips of 4 px, 34 and 55
// px below the top of a tile, are drawn again over it.
void draw_rails(const map_generator& map)
{
    constexpr std::array rails{34.0, 55.0};
    constexpr int thick = 4, plain_tiles = 3;
    static const sprite_id tracks("ts_railroad");
    each_cell(cells_in_view(map, 0), [&](cell c) {
        const tile piece = map.layer_tileset_railroad->get(c / tiles_a_way);
        const point corner = c.corner();
        // The strips are measured from the top of a way tile, so only its top row of cells draws
        // them. Pieces above 3 are drawn again only where hides_willowherb agrees.
        if (!piece || c.row % tiles_a_way
            || (piece > plain_tiles && !hides_willowherb(map, corner + point{tile_size / 2.0, way_size / 2.0})))
            return;
        // Higher pieces borrow the rails of the plain ones: piece 5 gives 1 + 4 % 3 = 2, the same
        // place in the tileset as piece 2. The rest picks the cell's part of the tile.
        const double from = (1 + (piece - 1) % plain_tiles) * way_size + c.column % tiles_a_way * tile_size;
        for (const double top : rails)
            draw_sprite_part(tracks, 0, from, top, tile_size, thick, corner + point{0, top});
    });
}

void paint_ways(const map_generator& map)
{
    const greenery grown = grown_in(map, cells_in_view(map));
    draw_all(grown.below_rails);
    draw_rails(map);
    draw_all(grown.above_rails);
}

struct painted_ways {
    // The painter is given no map and takes raid_map() when it runs. The map passed to
    // draw_overgrown_ways only serves the search for ways.
    view_picture picture{half_a_word, [] { paint_ways(*raid_map()); }};

    static constexpr double half_a_word = 64;  // the widest picture
};
room_state<painted_ways> ways;

}

void draw_overgrown_ways(const map_generator& map)
{
    bool is_any_near = false;
    // The search reaches 64 px beyond the view, since a word on a tile outside can still stick
    // into it.
    each_cell(cells_under(pixels_of(cells_in_view(map), painted_ways::half_a_word), way_size),
        [&](cell way) { is_any_near = is_any_near || map.layer_tileset_road->get(way) || map.layer_tileset_railroad->get(way); });
    if (is_any_near)
        ways->picture.draw();
}
