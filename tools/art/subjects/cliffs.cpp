// The tile sets of rock: a dark wood on top, a ragged rim, and a front two cells high. The pattern is a square of 12 x 12 cells.

#include "album.h"
#include "tiles.h"
#include "weathering.h"
#include "woodland.h"

namespace cliffs {

namespace {

constexpr int period = woodland_period, side = period / cell;

struct rock_look {
    const ramp& face;
    bool dying;  // the wood on it
};

// How far the rock stays behind its tile's edge: long bays, and a ragged line within them.
double inset(int x, int y)
{
    const double bay = std::clamp(2.6 * hills(x, y, 32, 31, period / 32) - 0.8, 0.0, 1.0);
    return 7 * bay + 7 * clouds(x, y, 16, 33, period) - 2.5;
}

// `depth(i, j)` tells how far inside the rock's edge a pixel of a tile lies. Trees of the next tile hang over the edge, unless
// they would be cut by this one's.
template <typename Depth> bool is_whole(int i, int j, const treetop& tree, Depth depth)
{
    const double left = depth(i - tree.left, j), right = depth(i + tree.right, j), top = depth(i, j - tree.up);
    return std::min({left, right, top}) > (std::max(left, right) >= cell ? -3 : 6);
}

facet bush_at(int x, int y) { return facet_at(x, y, 12, 8, 67, period); }

// Bushes, ivy and moss in tufts that are lit from the upper left. `light` runs from -1 to 1.
rgba greenery(int x, int y, double light)
{
    const facet tuft = facet_at(x + hills(x, y, 4, 61, period / 4), y, 6, 4, 62, period), bush = bush_at(x, y);
    const double step = 2 + light + 0.8 * tuft.tone - (tuft.dx + tuft.dy) - (tuft.edge < 0.12 ? 0.7 : 0) + 0.8 * bush.tone
        - 1.3 * (bush.dx + bush.dy) - (bush.edge < 0.1 ? 1 : 0);
    return mix(pine[int(step)], moss[int(step)], 0.5);
}

// Tufts, bushes in bays, and the wood. This is how the rock ends behind, where one sees no face of it.
rgba rim(int x, int y, double depth, const rock_look& look)
{
    const double edge = depth - inset(x, y) - 3 * speck(x / 2, 0, 39), bushes = 5 + 22 * hills(x, y, 32, 64, period / 32);
    if (edge < 0)
        return clear;
    if (edge < 8 * hills(x, y, 16, 36, period / 16) - 3)
        return edge < 1 ? look.face[0] : crag(x, y, look.face, 0.1, 35, period);
    return edge < bushes ? greenery(x, y, edge < 1 ? -0.6 : 0.5 - 1.3 * edge / bushes) : treetop_at(x, y, look.dying).colour;
}

// Slabs as high as the front, broken into smaller faces, with moss on what sticks out.
rgba slabs(int x, int y, const ramp& colours, double shade)
{
    const facet slab = facet_at(x, y + 6 * hills(x, 0, 16, 41, period / 16), 24, 32, 42, period),
                chip = facet_at(x + 3 * hills(x, y, 8, 43, period / 8), y, 12, 16, 44, period);
    if (slab.edge < 0.05 || (chip.edge < 0.06 && chip.tone < 0.35))
        return colours[int(1.2 + shade)];
    const double side = slab.dy + 0.4 * slab.dx < -0.3 ? 1 : slab.dx + 0.25 * slab.dy > 0.2 ? -0.9 : 0;
    const double piece = chip.dy + 0.4 * chip.dx < -0.25 ? 0.5 : chip.dx > 0.25 ? -0.4 : 0;
    if (chip.dy < -0.22 - 0.2 * speck(x / 2, 0, 50) && hills(x, y, 8, 45, period / 8) > 0.66)
        return moss[3];
    const double step = std::floor(2 * (2.4 + 0.7 * slab.tone + 0.4 * chip.tone + side + piece + shade)) / 2;
    return mix(colours[int(step)], colours[int(step) + 1], std::max(0.0, step - int(step)));
}

// `down` runs from 0 to 31. Moss and roots hang over the top, and scree lies at the foot.
rgba front(int x, int y, int down, const rock_look& look)
{
    const double brow = 8 * clouds(x, 0, 16, 34, period) - 2 + 9 * std::max(0.0, hills(x, 0, 48, 63, period / 48) - 0.45),
                 hanging = brow + 2 + 5 * speck(x / 2, 0, 34) * hills(x, 0, 8, 32, period / 8);
    if (down < brow)
        return treetop_at(x, y, look.dying).colour;
    if (down < hanging)
        return moss[down < brow + 1.5 ? 4 : down < hanging - 1 ? 3 : 1];
    if (down > 34 - 9 * clouds(x, 0, 8, 37, period))
        return clear;
    if (speck(x, 0, 40) < 0.07 && down < hanging + 14 * speck(x, 1, 40))
        return bark[2];
    const double vines = 70 * (hills(x, 0, 16, 46, period / 16) - 0.7) + 8 * speck(x / 2, 2, 47);
    if (down < vines && speck(x / 2, down / 2, 48) < 1.4 - down / vines)
        return mix(moss[speck(x / 2, down / 2, 49) < 0.35 ? 4 : 2], pine[2], 0.4);
    return slabs(x, y, look.face, 0.5 - down / 22.0 - (down < hanging + 2));
}

// How far a flank stays behind its tile's edge: long bays, with buttresses and clefts in them that have a ragged outline.
double bay(int x, int y)
{
    const facet buttress = facet_at(4, y, 12, 24, 51, period);
    const double swing = std::clamp(2.2 * hills(0, y, 32, 66, period / 32) - 0.6, 0.0, 1.0);
    return 6 * swing + 2.5 * buttress.tone + 2 * hills(x, y, 6, 52, period / 6) - 2.5 + (buttress.edge < 0.12 ? 1 : 0);
}

// A flank is the same broken rock as the front, seen from above: the upper ledge lies in the light, and below it the wall falls
// away. Grass and roots hang over it from the wood. `light` is positive on the side that the light comes from.
rgba flank(int x, int y, double depth, double light, const rock_look& look)
{
    const double outer = bay(x, y), edge = depth - outer,
                 grass = std::max(outer + 6, 10 + 5 * hills(x, y, 16, 53, period / 16)) + 2 * speck(0, y / 2, 54);
    // Green has closed over most of the wall, so that it belongs to the wood. Bare rock shows in a few broken ledges.
    const double open = hills(x, y, 48, 59, period / 48) + 0.35 * hills(x, y, 12, 60, period / 12);
    const facet bush = bush_at(x, y);
    if (edge < 0 || (open < 0.88 && edge < std::min(4.0, 14 * (bush.dx * bush.dx + bush.dy * bush.dy)) + speck(0, y / 2, 65)))
        return clear;
    if (open >= 0.88 && edge < 1)
        return look.face[0];
    if (open < 0.88 && depth <= grass + 3)
        return greenery(x, y, 0.3 * light + 0.2 - 0.03 * depth);
    if (depth > grass + 3)
        return treetop_at(x, y, look.dying).colour;
    if (depth > grass)
        return moss[depth < grass + 1 ? (light > 0 ? 4 : 3) : speck(x / 2, y / 2, 38) < 0.4 ? 3 : 2];
    if (edge > 2 && speck(0, int(y + 0.6 * depth + 2 * hills(x, y, 4, 57, period / 4)), 58) < 0.035)
        return bark[3];
    const double ledge = outer + 2 + 5 * hills(x, y, 12, 55, period / 12);
    if (depth > grass - 1)
        return look.face[1];
    if (depth >= ledge && depth < ledge + 1)
        return look.face[int(3.6 + light)];
    return slabs(x, y, look.face, 0.4 * light - (depth > ledge ? 0.3 : 1.2));
}

void draw_rock(canvas& set, int frame, const rock_look& look)
{
    // `stands(i, j, tree)` is true where a tree hides the rim.
    const auto top_with = [&](int number, auto depth, auto stands) {
        place(set, number, patterned_tile(frame, side, [&](int i, int j, int x, int y) {
            const treetop& tree = treetop_at(x, y, look.dying);
            return stands(i, j, tree) ? tree.colour : rim(x, y, depth(i, j), look);
        }));
    };
    const auto top = [&](int number, auto depth) {
        top_with(number, depth, [&](int i, int j, const treetop& tree) { return is_whole(i, j, tree, depth); });
    };
    const auto left = [](int i, int) { return double(i); };
    const auto right = [](int i, int) { return double(cell - 1 - i); };
    const auto back = [](int, int j) { return j - 4.0; };  // that rim stands in the floor cell above the rock
    const auto inside = [](int, int) { return 99.0; };
    const auto rounded = [](double a, double b) { return 12 - std::hypot(std::max(0.0, 12 - a), std::max(0.0, 12 - b)); };
    // Trees whose top stands in a corner's tile go on in the flank below it.
    const auto corner = [&](int number, auto flank) {
        top_with(
            number, [&](int i, int j) { return rounded(back(i, j), flank(i, j)); },
            [&](int i, int j, const treetop& tree) { return j >= tree.up && is_whole(i, j, tree, flank); });
    };
    // The flank above ends here, and the rim of the rock beside it begins.
    const auto inner_corner = [&](int number, auto flank) {
        top_with(
            number, [&](int i, int j) { return std::max(flank(i, j), back(i, j)); },
            [&](int i, int j, const treetop& tree) { return is_whole(i, j, tree, flank) || is_whole(i, j, tree, back); });
    };
    const auto ledges = [&](int number, auto depth, double light) {
        place(set, number,
            patterned_tile(frame, side, [&](int i, int j, int x, int y) { return flank(x, y, depth(i, j), light, look); }));
    };
    corner(1, left);
    top(2, back);
    corner(3, right);
    top(4, inside);
    ledges(5, left, 0.5);
    top(6, [](int, int j) { return j + 12.0; });
    ledges(7, right, -0.7);
    // Where the side rims begin under other rock.
    top(16, [&](int i, int j) { return std::max(right(i, j), 14.0 - j); });
    top(17, [&](int i, int j) { return std::max(left(i, j), 14.0 - j); });
    inner_corner(8, right);
    inner_corner(12, left);

    for (const int half : {0, 1})
        for (const int end : {-1, 0, 1})
            place(set, (half ? 14 : 10) + end, patterned_tile(frame, side, [&](int i, int j, int x, int y) {
                const int down = j + half * cell;
                const double from_end = end == 0 ? 99 : end < 0 ? left(i, j) : right(i, j);
                const double edge = from_end - bay(x, y) - std::max(0, down - 24) * 0.8;
                const rgba colour = front(x, y, down, look);
                return edge < 0 || !colour.a ? clear : edge < 1 ? look.face[0] : colour;
            }));
}

// A strip of shadow with a ragged end. The game slants it and lays strips of several lengths over each other.
void shadow(canvas& c, int)
{
    c.each(0, 0, c.width(), c.height(),
        [&](int x, int y) { return y < c.height() - 5 * speck(x / 3, 0, c.seed()) ? black : clear; });
}

}

void draw(album& art)
{
    static constexpr ramp sandstone = faded(faded(earth, stone, 0.4), olive, 0.25);
    art.draw("s_rock_shadow", shadow);
    art.draw("ts_wall_forest", [](canvas& set, int frame) { draw_rock(set, frame, {stone, false}); });
    art.draw("ts_wall", [](canvas& set, int frame) { draw_rock(set, frame, {sandstone, true}); });
}

}
