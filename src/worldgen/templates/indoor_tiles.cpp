/*
 * Translates the names of floors, carpets, details and walls into tile numbers and picks the
 * variant that a cell shows. Variants follow from column and row instead of a random draw, so the
 * same cell looks the same each time. The functions for walls and fringes look at neighbouring
 * cells of the floor grid, so that grid has to be complete before they are asked. Much of the
 * behaviour of a detail follows from the range in which its number lies.
 */
#include "worldgen/templates/indoor_tiles.h"

#include "core/find.h"

namespace worldgen {
namespace {

struct named_tile {
    std::string_view name;
    tile number;
};
// The borders between kinds of detail. The functions below compare against them, so moving a tile
// to another number can change whether it is strewn, covers its cell or counts as a sign.
constexpr tile boards = 384, first_stain = 768, first_litter = 780, first_sign = 1024, first_shop_sign = 1920;
// The sounds of steps and falling casings tell wood and metal by these numbers: see grid_footstep.
// clang-format off
constexpr named_tile floors[] = {
    {"sewage", 105},
    {"boards", boards}, {"concrete", 64}, {"slabs", 67}, {"dark", 72}, {"small_slabs", 73}, {"tiles", 96}, {"chequered", 97},
    {"broken_tiles", 98}, {"blue_tiles", 99}, {"red_tiles", 100}, {"earth", 101}, {"grass", 103}, {"gravel", 104}, {"metal", 335},
    {"lozenges", 521}, {"grating", 553}, {"old_boards", 753}, {"pale_boards", 755}, {"parquet", 756},
    {"terrazzo", 1792}, {"marble", 1793}, {"lino", 1794}, {"red_lino", 1795}, {"felt", 1796}, {"plush", 1797},
    {"platform_edge", 1798}, {"far_rail", 1799}, {"near_rail", 1800}, {"flooded", 1801}, {"fuel_caps", 1802}, {"steps", 1803},
    {"clean_tiles", 1804}, {"crystal", 1805}, {"pond", 1806}};
// `carpet_tile` works out the corners from the steps of five between these numbers, so a new
// carpet has to keep to them.
constexpr named_tile carpets[] = {{"red", 448}, {"green", 453}, {"blue", 458}, {"sand", 463}};  // edges follow the middle
constexpr named_tile details[] = {
    {"cracked", 65}, {"stained", 66}, {"drain", 68}, {"yellow", 69}, {"yellow_up", 70}, {"hazard", 71}, {"hole", 754},
    {"duckboard", 800}, {"duckboard_up", 801}, {"track", 802}, {"marking", 803}, {"marking_up", 804}, {"flesh", 805},
    {"oil", 768}, {"blood", 770}, {"rust", 772}, {"mould", 774}, {"cable", 776}, {"cable_up", 777}, {"rubble", 780},
    {"papers", 781}, {"glass", 782}, {"puddle", 783}, {"casings", 784}, {"moss", 785}, {"tufts", 786}, {"weeds", 787}, {"flowers", 788},
    {"danger", 1024}, {"radiation", 1025}, {"fire", 1026}, {"help", 1027}, {"way_right", 1028}, {"way_left", 1029},
    {"current", 1030}, {"poster", 1031}, {"poster_2", 1032}, {"poster_3", 1033}, {"poster_4", 1034}, {"clock", 1035},
    {"plan", 1036},
    {"painting", 1888}, {"portrait", 1889}, {"wall_rug", 1890}, {"graffiti", 1891}, {"pipes", 1892}, {"dials", 1893},
    {"eye", 1894}, {"line_map", 1895}, {"drawings", 1896}, {"toilets", 1897},
    {"sign_pub", 1920}, {"sign_abibas", 1923}, {"sign_lioju", 1926}, {"sign_pharmacy", 1929}, {"sign_skaruvski", 1932},
    {"sign_guns", 1935}, {"sign_tech", 1938}, {"sign_market", 1941}, {"sign_cinema", 1944}, {"sign_food", 1947},
    {"sign_books", 1952}, {"sign_fashion", 1955}, {"sign_home", 1958}, {"sign_station", 1961}, {"sign_blue", 1964},
    {"sign_green", 1967}, {"sign_red", 1970}, {"sign_purple", 1973}};
// Numbers of rows, not of tiles; `walls_by_name` multiplies them.
constexpr named_tile wall_rows[] = {{"bunker", 4}, {"cottage", 5}, {"bricks", 6}, {"laboratory", 7}, {"dug", 8}, {"flat", 9},
    {"mall", 48}, {"subway", 49}, {"golden", 50}, {"ward", 51}, {"stripes", 52}, {"roses", 53}, {"plant", 54}, {"panelled", 55}};
// clang-format on

tile find(std::span<const named_tile> table, std::string_view name)
{
    const auto* found = find_in(table, name, &named_tile::name);
    return found ? found->number : 0;
}

}

tile floor_by_name(std::string_view name) { return find(floors, name); }
tile carpet_by_name(std::string_view name) { return find(carpets, name); }
tile detail_by_name(std::string_view name) { return find(details, name); }
// An unknown name gives row 0 and thus 0, as in the other lookups.
tile walls_by_name(std::string_view name) { return find(wall_rows, name) * tiles_in_a_row; }
bool covers_its_cell(tile detail) { return detail < first_stain; }

bool is_strewn(tile detail)
{
    constexpr tile first_cable = 776, first_way = 800, first_other_look = 832;
    // Drops the flags, so that a mirrored tile is still recognised.
    const tile number = detail & tile_index_mask;
    // Takes 768 to 775, 780 to 799 and 832 to 1023. The gaps leave out the cables from 776 and the
    // duckboards, tracks and markings from 800.
    return (number >= first_stain && number < first_cable) || (number >= first_litter && number < first_way)
        || (number >= first_other_look && number < first_sign);
}

// Chooses one of a pair for stains, one of six looks for the first six kinds of litter, and
// mirrors every second cell. Tufts, weeds and flowers are just mirrored.
tile strewn(tile detail, int column, int row)
{
    constexpr tile puddle = 783;                     // may be larger than its cell, see `puddle_shapes`
    constexpr tile stains = 8, kinds_of_litter = 6;  // stains come in pairs
    constexpr int looks = 6;                         // of litter: the first one, and five more from two rows below it on
    if (!is_strewn(detail) || detail == puddle)
        return detail;
    // Changes with each step to the side or down, like the fields of a chessboard.
    const bool mirrored = (column + row * 3) % 2 == 0;
    tile number = detail;
    // Blood, 770, in column 1 and row 1 gives 12 % 3 == 0 and becomes 771. Rubble in the same cell
    // gives 9 % 6 = 3 and moves four rows down; a look of 0 keeps the first tile.
    if (detail < first_stain + stains)
        number += (column * 7 + row * 5) % 3 == 0;
    else if (const int look = (column * 5 + row * 3 + column * row) % looks; look && detail < first_litter + kinds_of_litter)
        number += tile(look + 1) * tiles_in_a_row;
    return number | (mirrored ? tile_mirrored : 0);
}

// Compares the number with its flags, unlike `is_strewn`, so it expects a detail as it was named.
bool is_sign(tile detail) { return detail >= first_sign; }
int sign_width(tile sign) { return sign >= first_shop_sign ? 3 : 1; }

tile floor_tile(tile floor, int column, int row)
{
    // Boards in column 3 and row 2 give 384 + 1 = 385; in row 3 the tile lies one row further
    // down.
    return floor == boards ? boards + column % 2 + row % 2 * tiles_in_a_row : floor;
}

// `x` and `y` count from the carpet's own upper left corner, not from the map's.
tile carpet_tile(tile carpet, int x, int y, int width, int height)
{
    // In the order of the tiles after the carpet's first one.
    enum : tile { inside, edge_above, edge_left, edge_below, edge_right };
    constexpr tile first_carpet = 448, first_corner = 480, tiles_of_a_carpet = 5;
    const bool left = x == 0, right = x == width - 1, above = y == 0, below = y == height - 1;
    // Corners come first, since the tests for edges would take them too. The green carpet gives
    // 480 + (453 - 448) / 5 * 4 = 484 for its upper left corner and 487 for its lower right one.
    if ((left || right) && (above || below))
        return first_corner + (carpet - first_carpet) / tiles_of_a_carpet * 4 + right + 2 * below;
    if (left || right)
        return carpet + (left ? edge_left : edge_right);
    if (above || below)
        return carpet + (above ? edge_above : edge_below);
    return carpet + inside;
}

tile fringe_tile(const grid<tile>& floors, int column, int row)
{
    constexpr tile crystal = 1805, first_fringe = 1824;
    if (!floors.get(column, row) || floors.get(column, row) == crystal)
        return 0;
    const auto lies = [&](int dx, int dy) { return floors.get(column + dx, row + dy) == crystal; };
    // Each side has its own bit: crystal above and to the left gives 1 + 4 = 5 and so tile 1829.
    const int sides = lies(0, -1) + 2 * lies(0, 1) + 4 * lies(-1, 0) + 8 * lies(1, 0);
    return sides ? first_fringe + sides : 0;
}

std::span<const puddle_shape> puddle_shapes()
{
    // Static, so the returned span stays valid. A shape takes columns times rows tiles: the one at
    // 992 uses six, up to 997.
    static constexpr puddle_shape shapes[] = {{3, 2, 992}, {3, 2, 998}, {2, 2, 1004}, {2, 2, 1008}, {2, 1, 1012}, {2, 1, 1014}};
    return shapes;
}

// Meant for cells without floor. It doesn't test the cell itself, and a floor cell above another
// one would get a wall's front.
std::optional<tile> wall_tile(const grid<tile>& floors, int column, int row)
{
    // Above a floor one sees the front of the wall, two cells high.
    if (floors.get(column, row + 1))
        return wall_face + 1;
    if (floors.get(column, row + 2))
        return wall_face;

    // The top shows an edge wherever it ends, above a floor or above a front.
    const auto low = [&](int dx, int dy) {
        // True for floor and for the two cells above it, which show a front. All three lie lower
        // than the top of a wall.
        return floors.get(column + dx, row + dy) || floors.get(column + dx, row + dy + 1)
            || floors.get(column + dx, row + dy + 2);
    };
    constexpr tile first_corner = 17;
    // By the sides that are open: above 1, below 2, left 4, right 8. The front below a top has a lit edge of its own.
    constexpr tile by_sides[16] = {0, 10, 7, 16, 8, 11, 13, 11, 9, 12, 14, 12, 15, 31, 15, 31};
    // The cells one and two rows down have no floor here, so an open side below means floor three
    // rows down. With that alone, `sides` is 2 and the tile is 7.
    if (const int sides = low(0, -1) + 2 * low(0, 1) + 4 * low(-1, 0) + 8 * low(1, 0))
        return by_sides[sides];
    // Reached when no side is open, for the inner corners: 17 is left above, 18 right above, 19
    // left below and 20 right below.
    for (int corner = 0; corner < 4; ++corner)
        if (low(corner % 2 ? 1 : -1, corner / 2 ? 1 : -1))
            return first_corner + corner;
    return std::nullopt;
}

bool borders_on_floor(const grid<tile>& floors, int column, int row)
{
    // The cell itself is 0 here, so a maximum above 0 comes from one of its eight neighbours. The
    // upper half of a front, two cells above the floor, needs no solid of its own.
    return !floors.get(column, row) && floors.maximum(column - 1, row - 1, column + 1, row + 1) != 0;
}

}
