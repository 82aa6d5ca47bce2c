/*
 * Gives each wide yard one large figure, such as a sign, a spill, a siding or a playing field. The
 * box of a yard place alone decides its figure, through a fixed table, so nothing has to be stored
 * and both public functions come to the same answer. Drawing starts with the flowers on tracks,
 * then goes through the places near the view, leaves out those where the figure would not fit, and
 * hands the rest to a function for their kind.
 */
#include "worldgen/ground/town/yard_composition.h"

#include "engine/graphics/draw.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/painted_signs.h"
#include "worldgen/ground/places/yard_places.h"
#include "worldgen/ground/town/yard_sidings.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string_view>

using namespace worldgen;

namespace {

constexpr colour yellow = rgb(184, 132, 40), pale = rgb(138, 138, 126);
constexpr std::string_view bay_seven[] = {"////////////", "............", "..a#b..##b..", "..#.#....#..", "..#.#...ad..",
    "..#.#...#...", "..c#d...#...", "............", "////////////"};
constexpr std::string_view way_out[] = {
    ".......#b...", ".......##b..", "###########b", "###########d", ".......##d..", ".......#d..."};
constexpr std::string_view bays[] = {
    "|...|...|...|", "|.a.|a#b|##b|", "|##.|..#|.#d|", "|.#.|ad.|..#|", "|.#.|###|##d|", "|...|...|...|", "/////////////"};
constexpr std::string_view way_back[] = {
    "...a#.......", "..a##.......", "a###########", "c###########", "..c##.......", "...c#......."};
constexpr std::string_view bay_twelve[] = {"////////////", "............", "...a#..a#b..", "....#..#.#..", "....#...ad..",
    "....#..ad...", "....#..###..", "............", "////////////"};
// The number of a painted figure is an index into this list, so a new sign belongs at the end, or
// the numbers in `figures` have to change too.
constexpr painted_sign signs[] = {{yellow, bay_seven}, {pale, way_out}, {yellow, bays}, {pale, way_back}, {yellow, bay_twelve}};

// A heap may run out over the end of a yard, but broken slabs lie on the joints of whole ones.
void draw_smashed(const map_generator& map, const cell_area& view, cell middle, double frame)
{
    constexpr int slab = 2;  // cells
    static const sprite_id smashed("s_floor_smashed_slabs");
    // Both coordinates are brought down to a multiple of two cells: column 7 becomes 6.
    draw_in_the_middle(map, view, smashed, frame, {cell_of(middle.column, slab) * slab, cell_of(middle.row, slab) * slab});
}

// A whale that one sees only parts of would be a blot, and so would oil in a pond.
void draw_what_ran_out(const map_generator& map, const yard_place& one, int frame)
{
    // These are the frames of the picture and also the places in `calm`, so all three have to keep
    // the same order.
    enum { grain, meadow, oil, whale };
    constexpr double most_hidden = 0.1;
    constexpr int aside = 8, below = 5;
    constexpr std::array<colour, 4> calm{rgb(218, 214, 206), white, rgb(190, 192, 202), white};  // so that people stand out
    static const sprite_id fields("s_floor_yard_field");
    const auto [column, row] = one.middle;
    bool is_wet = false;
    each_cell({column - aside, row - below, column + aside, row + below}, [&](cell c) { is_wet = is_wet || map.is_water(c); });
    // A whale with a quarter of it hidden becomes grain, and so does one near water. Oil near
    // water becomes a meadow. Grain and meadow stay as they are, wet or not. The tint below
    // follows the frame that is shown, not the one asked for.
    const int shown = frame == whale && (is_wet || one.hidden > most_hidden) ? grain : frame == oil && is_wet ? meadow : frame;
    const point at = one.middle.middle();
    draw_sprite(fields, shown, at, 1, 1, 0, calm[std::size_t(shown)]);
}

// Nine things follow one another so that any three by three boxes hold each of them once, and the next nine differ. One box of
// them stays calm.
struct figure {
    enum kind { calm, painted, poured, broken, played, railed, drained } what = calm;
    int number = 0;  // of a sign or a frame
};
using takes_turns = std::array<figure, 2>;
// Each entry holds what its box shows on even and on odd turns. The empty one is the calm box, as
// both of its figures take the defaults.
constexpr takes_turns figures[] = {{{{figure::painted, 0}, {figure::painted, 4}}}, {{{figure::poured, 0}, {figure::poured, 3}}},
    {{{figure::played}, {figure::broken, 1}}}, {}, {{{figure::railed}, {figure::painted, 2}}},
    {{{figure::poured, 2}, {figure::poured, 1}}}, {{{figure::broken, 0}, {figure::played}}},
    {{{figure::painted, 1}, {figure::railed}}}, {{{figure::drained}, {figure::broken, 2}}}};

const figure& figure_in(cell box)
{
    // Box (4, 1) gives 4 + 3 = 7, the entry with a sign and a siding. Its turn is 4 / 3 + 1 / 3 =
    // 1, so it gets the siding. This counts on boxes that are not negative.
    const takes_turns& both = figures[std::size_t(box.column + 3 * box.row) % std::size(figures)];
    return both[std::size_t(box.column / 3 + box.row / 3) % both.size()];
}

// Paint and rails would confuse the lines of a football field next to them.
bool gives_way_to_a_field(const map_generator& map, cell middle)
{
    constexpr int aside = 14, below = 10;
    // It looks through the places of the whole map and not just those near the view, so a sign
    // does not come and go as the view moves. The caller asks only for paint and rails, so a field
    // never gives way to itself.
    return std::ranges::any_of(yard_places_on(map), [&](const yard_place& other) {
        return figure_in(other.box).what == figure::played && std::abs(other.middle.column - middle.column) < aside
            && std::abs(other.middle.row - middle.row) < below;
    });
}

}

void draw_yard_composition(const map_generator& map)
{
    static const sprite_id field("s_floor_chalk_field"), water("s_floor_running_water");
    const cell_area view = cells_in_view(map);
    // This comes first, so that the figures lie over the flowers where they meet.
    draw_flowers_on_tracks(map, view);
    each_yard_place_near(map, view, [&](const yard_place& one) {
        const auto& [what, number] = figure_in(one.box);
        const cell middle = one.middle;
        const bool has_lines = what == figure::painted || what == figure::railed;
        if (has_yard_floor(map, middle, yard_floor::ballast) || (has_lines && gives_way_to_a_field(map, middle)))
            return;
        switch (what) {
        case figure::painted: draw_painted_sign(map, view, signs[std::size_t(number)], middle, bedding::paving); break;
        case figure::poured: draw_what_ran_out(map, one, number); break;
        case figure::broken: draw_smashed(map, view, middle, number); break;
        case figure::played: draw_in_the_middle(map, view, field, 0, middle); break;
        case figure::railed: draw_siding(map, view, middle); break;
        case figure::drained: draw_in_the_middle(map, view, water, 0, middle); break;
        case figure::calm: break;
        }
    });
}

bool lies_on_a_yard_figure(const map_generator& map, cell c)
{
    // Up to 8 columns and 5 rows from the middle count, for every kind except the calm one. It
    // goes by the table alone: a place counts even if its figure is left out when drawing.
    constexpr int aside = 9, below = 6;
    return std::ranges::any_of(yard_places_on(map), [&](const yard_place& one) {
        return figure_in(one.box).what != figure::calm && std::abs(one.middle.column - c.column) < aside
            && std::abs(one.middle.row - c.row) < below;
    });
}
