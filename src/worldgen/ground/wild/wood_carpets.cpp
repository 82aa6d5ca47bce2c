/*
 * Decides which carpet grows at each place of a tuft, from the wood, the sun and the soil around
 * it, and draws the carpets in view. carpet_of works a place out on first use and keeps the answer
 * in `known`, which the drawing and the questions about single cells then share. It also makes the
 * grids in there, so it has to run before they can be used. For drawing, tufts_in turns the kept
 * carpets into pictures sorted by kind, and draw_carpets lays each kind down in layers.
 */
#include "worldgen/ground/wild/wood_carpets.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/centrepiece_sites.h"
#include "worldgen/ground/ways/cart_tracks.h"
#include "worldgen/ground/wild/trodden_yards.h"
#include "worldgen/ground/wild/wood_light.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <vector>

using namespace worldgen;

namespace {

// Carpets are put together out of tufts, two rows to a cell. Every other row is shifted by half a tuft.
constexpr int row_height = tile_size / 2;
// In cells, tuft {3, 1} has its middle 4 across and 0.75 down, just between the tufts {3, 0} and
// {4, 0} above it.
point middle_of(cell tuft) { return {(tuft.column + 0.5 + 0.5 * (tuft.row % 2)) * tile_size, (tuft.row + 0.5) * row_height}; }

struct known_carpets {
    grid<std::uint8_t> tufts;   // a carpet each, and `unknown` where nobody has looked yet
    grid<std::uint8_t> hidden;  // cells of which one sees nothing below a carpet: 0, 1 or `unknown`
    // Its columns are those of the place on the ground, not of the tuft: the middle of a tuft in
    // an odd row already belongs to the next column.
    grid<bool> trodden;         // places of tufts that carts have gone over
};
// Must stay apart from every wood_carpet and from 0 and 1, since it shares their bytes.
constexpr std::uint8_t unknown = 255;
room_state<known_carpets> known;

// Nothing grows where carts have gone.
grid<bool> ground_beside_tracks(const map_generator& map)
{
    grid<bool> trodden(map.grid_tile_w, map.grid_tile_h * 2, false, false);
    constexpr double half_a_track = 19;
    for (const step_of_track& step : tracks_on(map))
        for (double aside = -half_a_track; aside <= half_a_track; aside += row_height) {
            const point at = step.beside(aside);
            trodden.set(cell_of(at.x, tile_size), cell_of(at.y, row_height), true);
        }
    return trodden;
}

// How much of the land around a cell is wood. There is most in its corners, so that what grows along it rounds them off.
double wood_around(const map_generator& map, cell c)
{
    // Beside a straight edge of wood 5 of 11 columns are wood, which gives 0.45. In an inner
    // corner it is 85 of 121 cells, or 0.70, and at a corner that juts out only 25, or 0.21.
    constexpr int farthest = 5, across = 2 * farthest + 1;
    int wood = 0;
    each_cell(area_of(c).grown(farthest), [&](cell near) { wood += !map.is_walkable(near) && !map.is_water(near); });
    return double(wood) / (across * across);
}

// The prologue begins at a fire on trodden soil, in a meadow that always blooms.
enum class first_steps { far, meadow, fire };
first_steps first_steps_at(const map_generator& map, point place)
{
    constexpr point reach{250, 150};
    constexpr double trodden = 0.25;
    if (map.area != area_id::prologue)
        return first_steps::far;
    const point fire = centrepiece_sites::first_fire.corner() + point{22, 0}, aside = place - fire;
    // An ellipse around the fire, 250 px to each side and 150 px up and down, with a wavering
    // edge. Leaving the waver aside, 100 px to the right gives 0.4, which is meadow, and the
    // trodden soil ends at about 62 px.
    const double out = std::hypot(aside.x / reach.x, aside.y / reach.y) + 0.12 * meander(place * 1.2);
    return out < trodden ? first_steps::fire : out < 1 ? first_steps::meadow : first_steps::far;
}

// Wet hollows are soft with moss, but for the smallest, and some in the prologue.
bool is_mossy_hollow(const map_generator& map, cell c)
{
    int wet = 0;
    each_cell(area_of(c).grown(1), [&](cell near) { wet += ground_shown_on(map, near).surface == blight::mire; });
    // Of the nine cells, at most one may be dry.
    return wet > 7 && (map.area == area_id::forest || meander(c.middle() * 0.6) > -0.35);
}

// The order of the tests is the order of precedence: whatever keeps the ground bare comes first,
// then wet soil, then the nearness of the wood, and only then the sun.
wood_carpet grown_at(const map_generator& map, point place)
{
    constexpr double sunny = 0.6, shady = 0.27, among_trees = 0.37, at_the_wood = 0.3;
    const cell c = cell_at(place);
    const ground_shown& ground = ground_shown_on(map, c);
    if (!map.is_walkable(c) || map.is_water(c) || is_paved(ground.floor) || is_yard_in_the_woods(map, c)
        || map.is_road(c / tiles_a_way) || known->trodden.get(c.column, cell_of(place.y, row_height)))
        return wood_carpet::none;
    const first_steps beginning = first_steps_at(map, place);
    if (beginning == first_steps::fire)
        return wood_carpet::none;
    // Near the fire wet soil is passed over, so that it tears no hole into the first meadow.
    if (ground.surface == blight::mire && beginning == first_steps::far)
        return is_mossy_hollow(map, c) ? wood_carpet::moss : wood_carpet::none;
    const double bend = 0.07 * meander(place * 1.3), sun = sun_on(map, c) + bend;
    const double wood = wood_around(map, c) + 0.11 * meander(place * 1.1), swing = meander(place * 0.4);
    // Without the wavering, a straight edge of wood has ferns on the first cell (0.45), leaves on
    // the second (0.36) and neither on the third (0.27).
    if (wood > among_trees + 0.12 * swing)
        return wood_carpet::ferns;
    // Swing moves this limit against that of the ferns. At 0.5 ferns need 0.43 and leaves only
    // 0.2, a broad band; at -0.5 ferns need 0.31 and leaves 0.4, so that no leaves show between
    // ferns and clearing.
    if (wood > at_the_wood - 0.2 * swing)
        return wood_carpet::leaves;
    if (beginning == first_steps::meadow)
        return wood_carpet::meadow;
    if (sun > sunny)
        return is_withered_meadow(place) ? wood_carpet::hay : wood_carpet::meadow;
    // Half shade stays bare unless the grass is withered, which leaves soil between the meadow in
    // the sun and the moss in the shade.
    if (sun > shady)
        return is_withered_meadow(place) && swing > -0.3 ? wood_carpet::hay : wood_carpet::none;
    return is_withered_meadow(place) && swing > 0 ? wood_carpet::leaves : wood_carpet::moss;
}

wood_carpet carpet_of(const map_generator& map, cell tuft)
{
    // This must come before grown_at, which asks known->trodden. Tracks are read only here, so
    // later changes to them don't show while the grids are kept.
    if (!known->tufts.columns())
        *known = {{map.grid_tile_w, map.grid_tile_h * 2, unknown, std::uint8_t(wood_carpet::none)},
            {map.grid_tile_w, map.grid_tile_h, unknown, 0}, ground_beside_tracks(map)};
    std::uint8_t kept = known->tufts.get(tuft);
    if (kept == unknown)
        known->tufts.set(tuft, kept = std::uint8_t(grown_at(map, middle_of(tuft))));
    return wood_carpet(kept);
}

struct tuft_shown {
    int kind;
    double frame, flip;
    point at;
    bool is_at_the_rim;
    colour tint;
};

// How many of the six tufts around one belong to the same carpet.
int tufts_around(const map_generator& map, cell tuft, wood_carpet own)
{
    // Odd rows are shifted to the right, so their neighbours above and below are in the same
    // column and the next; for even rows it is the same column and the one before.
    const int beside = tuft.row % 2 ? 1 : -1;
    const std::array ways{cell{-1, 0}, cell{1, 0}, cell{0, -1}, cell{0, 1}, cell{beside, -1}, cell{beside, 1}};
    return int(std::ranges::count_if(ways, [&](cell way) { return carpet_of(map, tuft + way) == own; }));
}

// The pictures of a carpet go from loose or torn tufts to full ones.
int picture_of_tuft(wood_carpet own, bool is_inside, double growth, random_source& looks)
{
    const bool are_leaves = own == wood_carpet::leaves, is_loose = are_leaves && !is_inside;
    const int least = is_loose ? 0 : are_leaves ? loose_leaves : torn_tufts;
    const int most = is_loose ? loose_leaves - 1 : tufts_of_a_carpet - 1;
    // A growth of 0.6 gives picture 4, and chance makes it 3 to 5. Loose leaves at an edge stop at
    // 2, leaves inside begin at 3, and other carpets begin at 2, because their torn pictures are
    // kept for crumbs.
    return std::clamp(int(growth * tufts_of_a_carpet) + int(looks.whole(-1, 1)), least, most);
}

// Crumbs lie around a carpet.
void add_crumbs(
    const map_generator& map, cell tuft, const tuft_shown& shown, random_source& looks, std::vector<tuft_shown>& crumbs)
{
    constexpr double beyond = 11;  // px
    for (const cell way : headings)
        if (carpet_of(map, tuft + way) != wood_carpet(shown.kind)) {
            // Crumbs lie 9 to 14 px out to the side, but less far up and down.
            const point out = shown.at + point{double(way.column), 0.7 * way.row} * (beyond + double(looks.whole(-2, 3)));
            crumbs.push_back({shown.kind, double(shown.kind * tufts_of_a_carpet + looks.whole(0, torn_tufts - 1)),
                either_way(looks), out, false, shown.tint});
        }
}

std::vector<tuft_shown> tufts_in(const map_generator& map, const cell_area& view)
{
    std::vector<tuft_shown> tufts, crumbs;
    // Tufts have two rows to a cell, hence the doubled rows. The margin of a cell brings in tufts
    // that reach into the view from outside.
    each_cell(cell_area{view.left - 1, view.top * 2 - 2, view.right + 1, view.bottom * 2 + 3}, [&](cell c) {
        const wood_carpet own = carpet_of(map, c);
        if (own == wood_carpet::none)
            return;
        const int around = tufts_around(map, c, own);
        const bool is_inside = around == 6;
        // Tufts with fewer than two of their own kind around them are left out, so that no single
        // dots lie about. carpet_on and is_under_carpet still count them.
        if (around < 2 || (is_inside && c.row % 2))  // the four tufts around it fill the gap
            return;
        // Chance comes from the cell, so a tuft looks the same in every frame. A draw added or
        // moved below changes the looks of all that is drawn after it.
        random_source looks = looks_of(c);
        const int swing = is_inside ? 1 : 3;
        const point at = middle_of(c) + point{double(looks.whole(-swing, swing)), double(looks.whole(-swing, swing) / 2)};
        const ground_shown& ground = ground_shown_on(map, cell_at(at));
        const bool is_moss = own == wood_carpet::moss;  // which grows in clumps
        const int picture = picture_of_tuft(own, is_inside, is_moss ? 0.6 + 0.5 * meander(at * 2.5) : ground.growth, looks);
        tufts.push_back({int(own), double(int(own) * tufts_of_a_carpet + picture), either_way(looks), at, !is_inside,
            is_moss ? white : mix_colours(ground.tint, white, 0.5)});
        // Crumbs go into a list of their own, which keeps the reference to tufts.back() valid
        // while they are added.
        if (!is_inside && own != wood_carpet::leaves)
            add_crumbs(map, c, tufts.back(), looks, crumbs);
    });
    // Crumbs go first and the sort is stable, so they lie below the tufts of their own kind.
    // draw_carpets relies on each kind being one unbroken run.
    tufts.insert(tufts.begin(), crumbs.begin(), crumbs.end());
    std::ranges::stable_sort(tufts, {}, &tuft_shown::kind);
    return tufts;
}

}

bool has_carpets(const map_generator& map) { return map.area == area_id::prologue || map.area == area_id::forest; }

bool is_withered_meadow(point place)
{
    constexpr double around = 44;
    int withered = 0;
    for (const cell way : headings)
        withered += blight_at(place + way.as_point() * around) >= blight::withered;
    // The middle counts like each heading: withered soil there and on two sides makes hay, but the
    // middle alone doesn't.
    return withered + (blight_at(place) >= blight::withered) >= 3;
}

wood_carpet carpet_on(const map_generator& map, cell c)
{
    // Asks the upper of the cell's two rows, whose tuft stands in the middle of the column: cell
    // {4, 3} takes tuft {4, 6}.
    return has_carpets(map) ? carpet_of(map, {c.column, c.row * 2}) : wood_carpet::none;
}

bool is_under_carpet(const map_generator& map, cell c)
{
    if (!has_carpets(map))
        return false;
    std::uint8_t hidden = known->hidden.get(c);
    // Before the first carpet_of the grid has no columns and its answer means nothing. The loop
    // below calls carpet_of and so makes the grid before the result is set.
    if (hidden == unknown || !known->hidden.columns()) {
        hidden = true;
        each_cell(cell_area{c.column - 1, c.row * 2 - 2, c.column + 1, c.row * 2 + 3}, [&](cell tuft) {
            const wood_carpet above = carpet_of(map, tuft);
            // One gap among the tufts in and around the cell is enough to show soil. Different
            // carpets may meet here, as long as each of them covers.
            hidden &= above != wood_carpet::none && above != wood_carpet::leaves;  // leaves lie loosely
        });
        known->hidden.set(c, hidden);
    }
    return hidden;
}

// A carpet has a dark foot towards the viewer and a bright rim towards the light. Leaves lie flat and have neither.
void draw_carpets(const map_generator& map, const cell_area& view)
{
    struct layer {
        point shift;
        colour tint;
        bool is_only_at_the_rim;
    };
    // The order matters: the full tufts come last and cover the shifted copies but for a thin line
    // at the lower right and the upper left.
    constexpr layer layers[] = {
        {{1, 2}, rgb(126, 130, 140), true}, {{-1, -1}, rgb(246, 246, 234), true}, {{0, 0}, rgb(221, 222, 210), false}};
    static const sprite_id picture("s_floor_tuft");
    if (!has_carpets(map))
        return;
    const std::vector<tuft_shown> tufts = tufts_in(map, view);
    for (auto first = tufts.begin(); first != tufts.end();) {
        const auto last = std::find_if(first, tufts.end(), [&](const tuft_shown& one) { return one.kind != first->kind; });
        // Each layer goes over the whole carpet before the next begins. Tuft by tuft, the dark
        // foot of one would fall on its neighbour.
        for (const auto& [shift, tint, is_only_at_the_rim] : layers)
            for (auto one = first; one != last; ++one)
                if (!is_only_at_the_rim || (one->is_at_the_rim && one->kind != int(wood_carpet::leaves)))
                    draw_sprite(picture, one->frame, one->at + shift, one->flip, 1, 0, one->tint & tint);
        first = last;
    }
}
