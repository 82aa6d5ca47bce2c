/*
 * Draws one template and works out its tiles at the end. Painting and putting leave simple marks:
 * floors and wall cells in grids of the sheet, roads, water and puddles as plain values in the
 * room's layers, things with their places in pixels. `taken_` holds the cells that things cover,
 * which scattering and the puddles ask about through `is_free`. `finish` then chooses the pieces
 * of floors, walls, roads and banks by the neighbours of a cell, which are settled only when
 * nothing more is painted. It has to be the last call, as it overwrites the marks and moves the
 * room out.
 */
#include "plan_sheet.h"

#include "world/families.h"
#include "worldgen/objects/decor.h"
#include "worldgen/templates/indoor_tiles.h"
#include "worldgen/templates/template_format.h"

#include <algorithm>

using namespace worldgen;

namespace {

constinit kind_ref way_between_floors{"indoor_specific_parent"};

// A content of 0 takes back what was painted before, as "lawn", "land" and "gate" do.
struct paint_row {
    std::string_view name;
    const char* layer;
    tile content;
};
// clang-format off
constexpr paint_row paints[] = {
    {"dirt", "floor2", 1}, {"paving", "floor2", 2}, {"shingle", "floor2", 3}, {"fallout", "floor2", 5}, {"bare", "floor2", 6},
    {"glade", "floor2", 4}, {"lawn", "floor2", 0},
    {"wood_fence", "fence_serialize", 1}, {"concrete_fence", "fence_serialize", 2}, {"wire_fence", "fence_serialize", 3},
    {"gate", "fence_serialize", 0},
    {"open", "grid_map", open_ground}, {"rock", "grid_map", closed_ground},
    {"road", "road", 1}, {"parking", "parking", 1}, {"rails", "railroad", 1},
    {"water", "water", 1}, {"land", "water", 0},
    {"no_spawn", "layer_prevent_spawn", 1},
    {"blocked", "solid_layer", solid_tile}, {"railing", "solid_layer", see_through_tile},
};
// `part` is added to the tile of the walls it hangs on and gives the upper half; the lower half is
// the next number.
constexpr struct {
    std::string_view name;
    wall_part part;
} fixtures[] = {{"shut_door", wall_shut_door}, {"window", wall_window}, {"vent", wall_vent}, {"lamp", wall_lamp}};

// By the sides that go on: up 1, down 2, left 4, right 8. A dead end is a straight piece.
constexpr tile road_tiles[16] = {1, 5, 5, 5, 1, 7, 3, 11, 1, 6, 2, 8, 1, 9, 10, 4};
// The same for water; 0 where it is too narrow to have banks.
constexpr tile water_tiles[16] = {0, 0, 0, 0, 0, 73, 63, 68, 0, 71, 61, 66, 0, 72, 62, 65};
// clang-format on

// The edge of the sheet ends neither a road nor a water.
bool goes_on(const grid<tile>& cells, int column, int row) { return !cells.inside(column, row) || cells.get(column, row) != 0; }

// The sum is the index into the two tables above. A road that goes on to the left and right gives
// 4 + 8 = 12 and so piece 1.
int sides_that_go_on(const grid<tile>& cells, int column, int row)
{
    return goes_on(cells, column, row - 1) + 2 * goes_on(cells, column, row + 1) + 4 * goes_on(cells, column - 1, row)
        + 8 * goes_on(cells, column + 1, row);
}

template <typename Visit> void each_place(cell_area area, Visit visit)
{
    each_cell(area, [&](cell one) { visit(one.column, one.row); });
}

// Gives a kind that exists or throws. "way_out" is the plan's own word, and its kind is let
// through without being placeable.
kind_id named_kind(std::string_view name)
{
    const kind_id kind = name == "way_out" ? kind_id(way_out_kind) : kind_by_name(name);
    if (!kind)
        throw plan_mistake("nothing is called " + std::string(name));
    if (kind != way_out_kind && !is_placeable(kind))
        throw plan_mistake(std::string(name) + " can't stand in a template");
    return kind;
}

// For these the position is the cell's upper left corner, and they cover that one cell whatever
// their picture.
bool fills_its_cell(kind_id kind)
{
    const kind_facts& facts = facts_of(kind);
    return kind == way_out_kind || is_a(kind, family::door_parent) || (is_a(kind, family::solid) && !facts.sprite)
        || facts.name.starts_with("indoor_") || facts.name.starts_with("quest_block_path")
        || facts.name.find("deserialize") != std::string::npos || facts.name.find("extraction") != std::string::npos;
}

// Where the kind's position lies when it stands on the cell, from the cell's upper left corner.
point foothold(kind_id kind)
{
    if (fills_its_cell(kind))
        return {};
    const sprite_facts& picture = sprite_info(facts_of(kind).sprite);
    // A picture that starts at its position is set to the cell's left edge, and so high that its
    // ground meets the cell's lower edge: with 10 px of ground below the origin, y is 16 - 10 = 6.
    if (picture.width > 0 && picture.origin.x == 0)
        return {0, tile_size - ground_below_origin(picture)};
    const bool stands_on_its_base = is_a(kind, family::decor_parent) || is_a(kind, family::chest_general);
    // Others stand in the middle across; decor and chests 2 px above the lower edge, the rest at
    // half height.
    return {tile_size / 2, stands_on_its_base ? tile_size - 2.0 : tile_size / 2};
}

// The cells that its picture hides; of a tree only the foot.
cell_area cells_covered(kind_id kind, int column, int row)
{
    const sprite_facts& picture = sprite_info(facts_of(kind).sprite);
    if (fills_its_cell(kind) || picture.width == 0 || picture.origin.x != 0)
        return {column, row, column, row};
    // The picture reaches up and to the right from the cell. The height is rounded down and the
    // width up: 40 by 40 px cover 2 rows and 3 columns.
    return {column, row - std::max(picture.height / tile_size, 1) + 1, column + (picture.width - 1) / tile_size, row};
}

// The seed comes from the name alone, so the same plan gives the same template again, while a new
// name scatters things differently. The sum may overflow, which is well defined for unsigned
// numbers.
std::uint32_t seed_of(std::string_view name)
{
    std::uint32_t seed = 0;
    for (const unsigned char letter : name)
        seed = seed * 31 + letter;
    return seed;
}

}

plan_sheet::plan_sheet(const std::string& name, int columns, int rows)
    : floors_(columns, rows, 0, 0), room_walls_(columns, rows, 0, 0), wall_cells_(columns, rows, false, false),
      taken_(columns, rows, false, true), random_(seed_of(name))
{
    room_.name = name;
    room_.columns = columns;
    room_.rows = rows;
}

void plan_sheet::set_walls(std::string_view name)
{
    walls_ = walls_by_name(name);
    if (!walls_)
        throw plan_mistake("no walls are called " + std::string(name));
}

void plan_sheet::paint(std::string_view what, int column, int row)
{
    if (what == "wall") {
        // The floor is taken away as well, since `lay_interior` asks for floor first and would
        // draw no wall there.
        wall_cells_.set(column, row, true);
        floors_.set(column, row, 0);
    } else if (const auto found = std::ranges::find(paints, what, &paint_row::name); found != std::end(paints)) {
        // Layers with larger cells are painted as a whole cell: a road has 6 cells of 16 px along
        // one of its own, so column 20 marks its column 3.
        const int scale = layer_scale(found->layer);
        room_.layer(found->layer).set(column / scale, row / scale, found->content);
    } else if (const tile floor = floor_by_name(what)) {
        floors_.set(column, row, floor);
    } else {
        throw plan_mistake("no ground is called " + std::string(what));
    }
}

void plan_sheet::paint_area(std::string_view what, cell_area area)
{
    each_place(area, [&](int column, int row) { paint(what, column, row); });
}

// Sets round blots of uneven size along the legs, close enough to overlap. It needs at least one
// point, and a single one gives a single blot.
void plan_sheet::paint_path(std::string_view what, double radius, const std::vector<point>& points)
{
    constexpr double raggedness = 0.3;          // of the radius
    const int block = what == "water" ? 3 : 1;  // narrower water has no room for its banks
    const auto blot = [&](point middle) {
        const double reach = radius * random_.real(1 - raggedness, 1 + raggedness);
        const int far = static_cast<int>(reach) + 1, x = cell_of(middle.x, 1), y = cell_of(middle.y, 1);
        // The upper left stops at 0 because the rounding to blocks below divides whole numbers,
        // which would round wrongly under zero.
        each_place({std::max(x - far, 0), std::max(y - far, 0), x + far, y + far}, [&](int column, int row) {
            if (distance(middle, {double(column), double(row)}) > reach)
                return;
            // Rounds down to the block that holds the cell. For water, column 7 gives 6 to 8, so
            // the result is nowhere narrower than 3 cells.
            const int left = column / block * block, top = row / block * block;
            paint_area(what, {left, top, left + block - 1, top + block - 1});
        });
    };
    blot(points.front());
    for (std::size_t leg = 1; leg < points.size(); ++leg) {
        const point from = points[leg - 1], to = points[leg];
        // Steps of about half the radius, but not under half a cell. A leg of 10 cells with radius
        // 2 takes 11 steps; two equal points still take one, so nothing is divided by zero.
        const int steps = static_cast<int>(distance(from, to) / std::max(radius / 2, 0.5)) + 1;
        for (int step = 1; step <= steps; ++step)
            blot(from + (to - from) * (double(step) / steps));
    }
}

void plan_sheet::carpet(std::string_view colour, cell_area area)
{
    const tile cloth = carpet_by_name(colour);
    if (!cloth)
        throw plan_mistake("no carpet is " + std::string(colour));
    const int width = area.right - area.left + 1, height = area.bottom - area.top + 1;
    // The piece depends on the place within the area, so edges and corners fit the carpet's size.
    // A later carpet replaces the tiles of an earlier one.
    each_place(area, [&](int column, int row) {
        room_.layer("floor_detail").set(column, row, carpet_tile(cloth, column - area.left, row - area.top, width, height));
    });
}

bool plan_sheet::hangs_on_wall(std::string_view what)
{
    return is_sign(detail_by_name(what)) || std::ranges::any_of(fixtures, [&](const auto& row) { return row.name == what; });
}

void plan_sheet::put(std::string_view what, point place)
{
    const int column = cell_of(place.x, 1), row = cell_of(place.y, 1);
    if (!taken_.inside(column, row))
        throw plan_mistake(std::string(what) + " stands outside the template");
    // Wall things are asked for first, because a sign is a detail as well and would otherwise end
    // up on the floor.
    if (hangs_on_wall(what))
        put_on_wall(what, column, row);
    else if (const tile detail = detail_by_name(what))
        put_detail(detail, column, row);
    else
        put_kind(named_kind(what), place);
}

// The layer of details is drawn over the shadows, so a whole tile there would cut a hole into them.
void plan_sheet::put_detail(tile detail, int column, int row)
{
    if (covers_its_cell(detail) && floors_.get(column, row))
        floors_.set(column, row, detail);
    else
        room_.layer("floor_detail").set(column, row, strewn(detail, column, row));
}

// Adds the thing with its position in pixels, blocks the cell under a door and marks the covered
// cells as taken. Scattering that comes later keeps away from them; what was scattered before
// isn't moved.
void plan_sheet::put_kind(kind_id kind, point place)
{
    const int column = cell_of(place.x, 1), row = cell_of(place.y, 1);
    // The ways between two floors, or down to a platform, lie on the stairs of a room.
    if (!facts_of(kind).name.starts_with("light_") && !is_a(kind, way_between_floors))
        clear_furniture({column, row});
    room_.things.push_back({kind, place * tile_size + foothold(kind)});
    if (is_a(kind, family::door_parent))
        paint("blocked", column, row);
    const cell_area covered = cells_covered(kind, column, row);
    // From 3 rows of height on, 3 more rows below are kept free, so that nothing is scattered
    // before a door.
    const int doorstep = covered.bottom - covered.top >= 2 ? 3 : 0;  // what is that high may be a house
    taken_.fill(covered.left, covered.top, covered.right, covered.bottom + doorstep, true);
}

// The cell is the lower half of the wall's front.
void plan_sheet::put_on_wall(std::string_view what, int column, int row)
{
    // A sign lies on the upper half of the front. Its tiles follow each other to the right, by as
    // many as it is wide.
    if (const tile sign = detail_by_name(what)) {
        for (int part = 0; part < sign_width(sign); ++part)
            room_.layer("indoor_cartelli").set(column + part, row - 1, sign + part);
        return;
    }
    // The search is used without a check, so a name that is no sign must be a fixture. `put` makes
    // sure of it through `hangs_on_wall`; the other callers pass fixed names.
    const wall_part part = std::ranges::find_if(fixtures, [&](const auto& one) { return one.name == what; })->part;
    room_.layer("indoor_wall_below").set(column, row - 1, walls_above(column, row + 1) + part);
    room_.layer("indoor_wall_below").set(column, row, walls_above(column, row + 1) + part + 1);
    if (part != wall_lamp)
        return;
    // The middle of the wall's lower edge. For column 3, row 5 it is 56, 96; the bulb hangs at 76,
    // on the wall, and its light lies at 120, on the floor before it.
    const point foot{column * tile_size + tile_size / 2.0, (row + 1.0) * tile_size};
    room_.things.push_back({named_kind("light_wall_lamp_bulb"), foot + point{0, -20}});
    room_.things.push_back({named_kind("light_wall_lamp_light"), foot + point{0, 24}});
}

// True if no cell of the area is taken, fenced, solid, road, rails or water, and indoors if it is
// floor throughout. Painted ground and parking count as free on request.
bool plan_sheet::is_free(cell_area area, bool on_any_ground)
{
    bool free = true;
    each_place(area, [&](int column, int row) {
        free = free && !taken_.get(column, row) && (!is_interior() || floors_.get(column, row));
        for (const char* name : {"road", "railroad", "water", "fence_serialize", "solid_layer"})
            free = free && !room_.layer(name).get(column / layer_scale(name), row / layer_scale(name));
        for (const char* name : {"floor2", "parking"})
            free = free && (on_any_ground || !room_.layer(name).get(column / layer_scale(name), row / layer_scale(name)));
    });
    return free;
}

// Tries random cells, 30 times the count in all. In a crowded area fewer things may be placed, and
// that is no mistake. The numbers come from the sheet's one generator, so a line added above
// changes what later lines scatter.
void plan_sheet::scatter(std::string_view what, int count, cell_area area, bool on_any_ground)
{
    constexpr int tries_for_each = 30;
    const bool is_detail = detail_by_name(what) != 0;
    for (int tries = count * tries_for_each; tries > 0 && count > 0; --tries) {
        const int column = static_cast<int>(random_.whole(area.left, area.right));
        const int row = static_cast<int>(random_.whole(area.top, area.bottom));
        if (is_detail) {
            if (!taken_.inside(column, row) || (is_interior() && !floors_.get(column, row))
                || room_.layer("floor_detail").get(column, row))
                continue;
            put(what, {double(column), double(row)});
        } else {
            const cell_area covered = cells_covered(named_kind(what), column, row);
            // One cell more on every side keeps a gap to what stands there. `put` then marks the
            // new thing as taken, so the next one keeps its distance as well.
            if (!is_free(covered.grown(1), on_any_ground))
                continue;
            const double off_x = static_cast<double>(random_.whole(0, tile_size / 2)) / tile_size;  // so that no rows show
            const double off_y = static_cast<double>(random_.whole(0, tile_size / 2)) / tile_size;
            put(what, {column + off_x, row + off_y});
        }
        --count;
    }
}

void plan_sheet::lay_interior()
{
    // A way out lies before a doorway: a door in the front above it, else a threshold in the wall below, which stays solid.
    grid<tile> seen = floors_;
    // `put_on_wall` adds things for a lamp alone. For a shut door it doesn't, so the list can be
    // walked while it is called.
    for (const template_room::thing& one : room_.things) {
        if (one.kind != way_out_kind)
            continue;
        const int column = cell_of(one.at.x, tile_size), row = cell_of(one.at.y, tile_size);
        if (!floors_.get(column, row + 1))
            seen.set(column, row + 1, floor_by_name("pale_boards"));
        else if (!floors_.get(column, row - 1))
            put_on_wall("shut_door", column, row - 1);
    }
    each_place(whole(floors_), [&](int column, int row) {
        // Floor goes before wall, and a wall cell that already holds a window or lamp keeps it.
        // The walls' style is read from the floor 1 cell below the lower half of the front, or 2
        // below when no floor follows directly.
        if (const tile floor = seen.get(column, row))
            room_.layer("indoor_floor").set(column, row, floor_tile(floor, column, row));
        else if (wall_cells_.get(column, row) && !room_.layer("indoor_wall_below").get(column, row))
            if (const std::optional<tile> part = wall_tile(seen, column, row))
                room_.layer("indoor_wall_below")
                    .set(column, row, walls_above(column, row + (seen.get(column, row + 1) ? 1 : 2)) + *part);
        if (const tile fringe = fringe_tile(floors_, column, row); fringe && !room_.layer("floor_detail").get(column, row))
            room_.layer("floor_detail").set(column, row, fringe);
        // Asks the true floors, not `seen`, and so blocks the threshold below a way out too.
        if (borders_on_floor(floors_, column, row))
            paint("blocked", column, row);
    });
}

// A puddle takes the largest shape for which there is bare floor around it.
void plan_sheet::spread_puddles()
{
    const tile puddle = detail_by_name("puddle");
    grid<tile>& details = room_.layer("floor_detail");
    each_place(whole(details), [&](int column, int row) {
        if (details.get(column, row) != puddle)
            return;
        const std::span<const worldgen::puddle_shape> shapes = worldgen::puddle_shapes();
        const std::size_t other = std::size_t(column + row) % 2;  // there are two of each size
        // Shapes come in pairs, and some puddles start with the second size so that they differ.
        // At column 4, row 3 both remainders are 1, which gives shape 2 * 1 + 1 = 3. If none fits,
        // the single tile stays.
        for (std::size_t size = std::size_t(column * 3 + row) % 2; size < shapes.size() / 2; ++size) {
            const worldgen::puddle_shape& shape = shapes[2 * size + other];
            const cell_area area{column, row, column + shape.columns - 1, row + shape.rows - 1};
            bool is_bare = is_free(area, true);
            // No other detail may lie in the area; the puddle's own mark doesn't count.
            each_place(area, [&](int x, int y) { is_bare = is_bare && (!details.get(x, y) || (x == column && y == row)); });
            if (!is_bare)
                continue;
            each_place(
                area, [&](int x, int y) { details.set(x, y, shape.first + tile((y - row) * shape.columns + x - column)); });
            return;
        }
    });
}

void plan_sheet::lay_roads()
{
    constexpr tile across = 1, upright = 5, worn_across = 12, worn_upright = 14;  // two worn pieces of each
    grid<tile>& roads = room_.layer("road");
    each_place(whole(roads), [&](int column, int row) {
        if (!roads.get(column, row))
            return;
        // Overwriting while walking does no harm, as neighbours are asked only whether they are 0
        // and no piece is.
        tile piece = road_tiles[sides_that_go_on(roads, column, row)];
        if ((piece == across || piece == upright) && random_.chance(35))
            piece = (piece == across ? worn_across : worn_upright) + random_.chance(50);
        roads.set(column, row, piece);
    });
}

void plan_sheet::lay_water()
{
    constexpr tile open_water = 65;
    constexpr struct {
        int dx, dy;
        tile bank;
    } corners[] = {{1, -1, 80}, {-1, -1, 81}, {1, 1, 75}, {-1, 1, 76}};
    grid<tile>& water = room_.layer("water");
    each_place(whole(water), [&](int column, int row) {
        if (!water.get(column, row))
            return;
        const tile plain = water_tiles[sides_that_go_on(water, column, row)];
        if (!plain)
            throw plan_mistake("the water at " + std::to_string(column) + " " + std::to_string(row) + " is too narrow");
        water.set(column, row, plain);
        // Water on all four sides but not at a diagonal is an inner corner of the bank. With land
        // up and right the tile is 80. Where several diagonals are land, the last in the table
        // wins.
        for (const auto& [dx, dy, bank] : corners)
            if (plain == open_water && !goes_on(water, column + dx, row + dy))
                water.set(column, row, bank);
    });
}

template_room plan_sheet::finish()
{
    // Doors first, since they add floor that the walls and fringes are drawn from. The puddles
    // follow the interior because fringes count as details, which a larger puddle must not cover.
    finish_rooms();
    if (is_interior())
        lay_interior();
    spread_puddles();
    lay_roads();
    lay_water();
    return std::move(room_);
}
