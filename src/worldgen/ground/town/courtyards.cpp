/*
 * Lays out at most one courtyard in each block of the map and draws those near the view.
 * lay_courtyard looks for a site on lawn, then one of four layouts puts its pieces down through a
 * yard_keeper, which drops what would land off the lawn. The finished pieces are kept in `known`
 * by block. Drawing and the question whether a cell lies in a courtyard both go through
 * each_courtyard_near, so they agree on where the yards are.
 */
#include "worldgen/ground/town/courtyards.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/centrepiece_parts.h"
#include "worldgen/ground/places/centrepieces.h"
#include "worldgen/ground/town/courtyard_pieces.h"
#include "worldgen/ground/ways/foot_paths.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <vector>

using namespace worldgen;
using namespace centrepiece_sites;
using namespace courtyard_pieces;

namespace {

using laid_parts = std::vector<laid_part>;
constexpr cell block{26, 18};  // the cells that have one courtyard at most
struct courtyard {
    cell middle;
    // Empty where the block has no site with enough room; lies_in_a_courtyard takes that for no
    // courtyard.
    laid_parts parts;
};
room_state<kept_by_box<courtyard>> known;  // by block

// Lays pieces around the middle of a yard, wherever there is lawn.
class yard_keeper {
public:
    // The looks start from a cell beside the middle, not from the middle itself. The site and the
    // parts are held by reference, so both must outlive the keeper.
    yard_keeper(const map_generator& map, const site& where, laid_parts& parts)
        : looks(looks_of(where.middle + cell{2, 1})), map_(map), where_(where), parts_(parts)
    {
    }
    // Offsets are in px from the corner of the middle cell. A piece whose cell has no room is
    // silently left out, so a layout need not know the shape of its lawn.
    void lay(int frame, point from_middle)
    {
        static const sprite_id pieces("s_floor_courtyard");
        const point place = where_.middle.corner() + from_middle;
        if (has_room(cell_at(place)))
            parts_.push_back(whole_picture(pieces, frame, place, ground_shown_on(map_, cell_at(place)).tint));
    }
    // One of `count` variants from `first` on: any(soil, 3) gives soil, soil + 1 or soil + 2. Each
    // call takes a number from `looks`, so adding or moving a call changes everything laid after
    // it.
    int any(int first, int count) { return first + int(looks.whole(0, count - 1)); }

    // A path of trodden earth from one place to another.
    void tread(point from, point to)
    {
        constexpr double stride = 8;
        const point way = to - from;
        const double length = std::hypot(way.x, way.y);
        std::vector<step_of_track> steps;
        // With both ends in one place the length is 0 and the loop does not run, so nothing is
        // divided by it.
        for (double along = 0; along < length; along += stride) {
            const point place = where_.middle.corner() + from + way * (along / length) + point{0, 3 * std::sin(along / 19)};
            if (has_room(cell_at(place)))
                steps.push_back({place, way * (1 / length), int(steps.size())});
        }
        std::vector<laid_picture> laid;
        add_park_paths(map_, steps, laid);
        // The frames fall into four equal groups, and the third one is stones. Of 8 frames, 4 and
        // 5 give 4 * 4 / 8 = 2 and 5 * 4 / 8 = 2, and are taken out so that bare earth remains.
        const auto is_stone = [](const laid_picture& one) {
            constexpr int kinds = 4, stones = 2;
            return int(one.frame) * kinds / sprite_info(one.picture).frames == stones;
        };
        std::erase_if(laid, is_stone);
        for (const laid_picture& one : laid)
            parts_.push_back(whole_picture(one.picture, one.frame, one.at, one.tint));
    }

    // Open to the layouts, which also take their gaps and small shifts from it.
    random_source looks;

private:
    // The lawn may end anywhere within a layout, so lay and tread ask this for each single piece
    // or step.
    bool has_room(cell c) const { return is_bedding(map_, c, where_.below) && map_.is_inside_the_ring(c); }

    const map_generator& map_;
    const site& where_;
    laid_parts& parts_;
};

// Eight by eight slabs. The last game was never finished.
void lay_chessboard(yard_keeper& yard)
{
    constexpr int side = 8;
    constexpr point square{15, 12};
    constexpr double gone_at_the_rim = 34, gone_inside = 3;
    // Centres the board on the yard: column 0 gives (0 - 4 + 0.5) * 15 = -52.5 px and column 7
    // gives 52.5.
    const auto middle_of = [&](double column, double row) {
        return point{(column - side / 2.0 + 0.5) * square.x, (row - side / 2.0 + 0.5) * square.y};
    };
    for (int row = 0; row < side; ++row)
        for (int column = 0; column < side; ++column) {
            // Both 0 and 7 leave no remainder by 7, so this holds for the outermost rows and
            // columns. Far more slabs are gone there than inside.
            const bool is_rim = row % (side - 1) == 0 || column % (side - 1) == 0;
            if (!yard.looks.chance(is_rim ? gone_at_the_rim : gone_inside))
                yard.lay(yard.any((row + column) % 2 ? dark_slab : pale_slab, slabs), middle_of(column, row));
        }
    // Column 8 is one past the board, so the last man lies beside it, at 67.5 px. Dark and pale
    // men take turns, beginning with a dark one.
    constexpr std::array<cell, 9> fallen{{{1, 0}, {6, 0}, {2, 2}, {4, 3}, {5, 4}, {3, 5}, {1, 6}, {6, 7}, {8, 5}}};
    for (int number = 0; const cell at : fallen)
        yard.lay(yard.any(number++ % 2 ? pale_man : dark_man, men), middle_of(at.column, at.row));
}

// Who stayed behind has lived on it: a bed for each kind, with a walk on one side.
void lay_kitchen_garden(yard_keeper& yard)
{
    constexpr double half_length = 68, apart = 15, bed_apart = 12, walk = -26;
    // One bed lies above the walk at -26 and three lie below it.
    constexpr std::array rows{-46.0, -3.0, 17.0, 37.0};
    constexpr int eaten = 14, kinds = 3;
    yard.tread({-half_length - 22, walk}, {half_length + 22, walk});
    int kind = yard.any(0, kinds);
    for (const double row : rows) {
        // Soil goes down before the plants, and closer together than they stand, so that the bed
        // has no gaps.
        for (double along = -half_length; along <= half_length; along += bed_apart)
            yard.lay(yard.any(soil, soils), {along, row + 3});
        // Kind 0 picks one of the two green cabbages, kind 1 is vegetable + 2, the red one, and
        // kind 2 is vegetable + 3, the pumpkin. With three kinds for four beds, the last bed
        // repeats the first.
        for (double along = -half_length; along <= half_length; along += apart)
            if (!yard.looks.chance(eaten))
                yard.lay(kind ? vegetable + 1 + kind : yard.any(vegetable, 2), {along + yard.looks.whole(-1, 1), row});
        kind = (kind + 1) % kinds;
    }
}

// Long beds of one colour each, with a walk between them.
void lay_roses(yard_keeper& yard)
{
    constexpr double half_length = 72, apart = 17, bed_apart = 12;
    constexpr std::array rows{-48.0, -20.0, 20.0, 48.0};
    constexpr int withered = 12;
    yard.tread({-half_length - 22, 2}, {half_length + 22, 2});
    // Only the first colour is left to chance. The others follow in turn, so the four beds have
    // four different colours. Colour 3 takes rose + 6 and rose + 7, the last frames before the
    // soil.
    int colour = yard.any(0, colours);
    for (const double row : rows) {
        for (double along = -half_length; along <= half_length; along += bed_apart)
            yard.lay(yard.any(soil, soils), {along, row + 3});
        for (double along = -half_length; along <= half_length; along += apart)
            if (!yard.looks.chance(withered))
                yard.lay(yard.any(rose + colour * bushes_of_a_colour, bushes_of_a_colour),
                    {along + yard.looks.whole(-2, 2), row + yard.looks.whole(-2, 2)});
        colour = (colour + 1) % colours;
    }
}

// Handed to best_among, to keep yards off fences and centrepieces.
bool is_taken(const map_generator& map, cell c) { return map.grid_fence.get(c) || lies_in_a_centrepiece(map, c); }

// The children's football pitch. They wore the grass off before the goals, and lost the ball.
void lay_pitch(yard_keeper& yard)
{
    constexpr double half_length = 75, half_width_of_it = 44, level_piece = 30, upright_piece = 22;
    // Each pass lays one half of the pitch, mirrored by `side`.
    for (const double side : {-1.0, 1.0}) {
        const double goal = side * (half_length - 14);
        // Two short tracks cross in front of the goal, which makes one worn patch.
        yard.tread({goal - 9, -12}, {goal + 9, 14});
        yard.tread({goal + 9, -14}, {goal - 9, 12});
        // Starts half a piece in from the corner: -60, -30, 0, 30 and 60 cover the 150 px exactly.
        for (double along = -half_length + level_piece / 2; along < half_length; along += level_piece)
            yard.lay(painted_line, {along, side * half_width_of_it});
        for (double down = -half_width_of_it + upright_piece / 2; down < half_width_of_it; down += upright_piece) {
            yard.lay(painted_line_upright, {side * half_length, down});
            // The halfway line belongs to both halves, so only one pass lays it.
            if (side > 0)
                yard.lay(painted_line_upright, {0, down});
            // Of the pieces at -33, -11, 11 and 33 only the middle two pass. They are the front of
            // the goal area, which the level lines at -22 and 22 close.
            if (std::abs(down) < upright_piece)
                yard.lay(painted_line_upright, {side * (half_length - 28), down});
        }
        for (const double down : {-upright_piece, upright_piece})
            yard.lay(painted_line, {side * (half_length - 14), down});
    }
    for (double angle = 0; angle < 2 * std::numbers::pi; angle += 0.3)
        yard.lay(dab_of_paint, point{24 * std::cos(angle), 18 * std::sin(angle)});
    yard.lay(ball, {double(yard.looks.whole(-40, 40)), double(yard.looks.whole(-26, 26))});
}

courtyard lay_courtyard(const map_generator& map, cell number)
{
    constexpr void (*kinds[])(yard_keeper&) = {lay_chessboard, lay_kitchen_garden, lay_roses, lay_pitch};
    constexpr int all = int(std::size(kinds));
    constexpr double enough = 0.5;
    constexpr cell apart{4, 3};  // from the next block
    constexpr int step = 2;
    constexpr std::array only_lawns{bedding::lawn};
    const cell_area around = area_of({number.column * block.column, number.row * block.row}, block.column, block.row);
    const site where = best_among(map,
        {around.left + apart.column, around.top + apart.row, around.right - apart.column, around.bottom - apart.row}, only_lawns,
        is_taken, step);
    courtyard laid{where.middle, {}};
    // The block keeps a courtyard without parts.
    if (where.room < enough)
        return laid;
    yard_keeper yard(map, where, laid.parts);
    // Numbers the blocks 0 to 3 in squares of two by two, so that blocks which touch, even at a
    // corner, get different kinds. The seed shifts them all alike: block {3, 2} has 1, and with a
    // seed remainder of 3 it gets (1 + 3) % 4 = 0, the chessboard.
    const int unlike_its_neighbours = number.column % 2 + number.row % 2 * 2;
    kinds[(unlike_its_neighbours + int(map_seed() % all)) % all](yard);
    // Grass has closed over one side of it.
    static const sprite_id grass("s_floor_high_grass");
    constexpr double last_third = 0.62;
    // Comes after the layout because it adds to the same parts. The max leaves one frame even if
    // the picture has no second half.
    let_plants_in(map, where, {grass, 0, std::max(1, sprite_info(grass).frames / 2), 0.5}, laid.parts, last_third);
    return laid;
}

// Calls `visit` for each courtyard that may reach into an area of cells.
template <typename Visit> void each_courtyard_near(const map_generator& map, const cell_area& cells, Visit visit)
{
    // A yard whose middle is outside of the area can still reach into it. This must stay at least
    // as large as the distance that lies_in_a_courtyard tests. Visitors may also get yards that
    // miss the area, and have to check for themselves.
    constexpr int reach = half_width + 2;
    known->each_near(
        cells.grown(reach), block, {map.grid_tile_w, map.grid_tile_h}, [&](cell number) { return lay_courtyard(map, number); },
        visit);
}

}

void draw_courtyards(const map_generator& map)
{
    each_courtyard_near(map, cells_in_view(map), [](const courtyard& one) { draw_all(one.parts); });
}

bool lies_in_a_courtyard(const map_generator& map, cell c)
{
    bool lies_there = false;
    each_courtyard_near(map, area_of(c), [&](const courtyard& one) {
        // A yard without parts still has a middle, that of the site which was turned down, so it
        // has to be ruled out first.
        lies_there |= !one.parts.empty() && std::abs(c.column - one.middle.column) < half_width
            && std::abs(c.row - one.middle.row) < half_height;
    });
    return lies_there;
}
