// What lies at the foot of trees and rocks: needles, leaves, moss, ferns and mushrooms. Each tree's frame has one of its own
// here.

#include "album.h"
#include "weathering.h"

#include <array>
#include <span>

namespace forest_floor {

namespace {

// A carpet is dense at the trunk and falls apart into single dabs farther out.
struct carpet {
    // `dark` lies at the trunk and in hollows, `light` on heaps and on some of the stray dabs,
    // `base` everywhere else.
    rgba base, light, dark;
    double dense;  // the share of its radius that it covers without a gap
};
// The carpets below are mixed from these. A change to `brown_needles` reaches spruce and pine, one
// to `moss_cushion` reaches birch, oak, rocks and the bedrock.
constexpr rgba brown_needles = mix(mix(rust[3], earth[3], 0.7), olive[3], 0.2), moss_cushion = mix(moss[3], olive[3], 0.25);
constexpr rgba yellow_leaves = mix(mix(brass[3], birch[3], 0.4), earth[3], 0.3), oak_leaves = mix(rust[3], earth[3], 0.6);
constexpr rgba red_needles = mix(mix(khaki[3], rust[3], 0.35), bark[3], 0.3),
               ochre_leaves = mix(mix(brass[3], rust[3], 0.35), earth[3], 0.35);
constexpr rgba rotten_wood = mix(mix(earth[2], khaki[3], 0.4), moss[2], 0.15);

// The last number has to stay below 1, because `lay` divides by what is left of the radius beyond
// it.
constexpr carpet under_spruce{brown_needles, mix(brown_needles, rust[4], 0.25), mix(brown_needles, pine[1], 0.45), 0.72};
constexpr carpet under_pine{
    mix(brown_needles, khaki[3], 0.3), mix(brown_needles, khaki[4], 0.5), mix(brown_needles, bark[1], 0.4), 0.6};
constexpr carpet under_birch{mix(moss_cushion, yellow_leaves, 0.3), yellow_leaves, mix(moss_cushion, pine[1], 0.35), 0.42};
constexpr carpet under_oak{mix(moss_cushion, oak_leaves, 0.3), oak_leaves, mix(moss_cushion, pine[1], 0.45), 0.66};
constexpr carpet under_red_spruce{red_needles, mix(red_needles, rust[4], 0.3), mix(red_needles, bark[1], 0.45), 0.72};
constexpr carpet under_bare_tree{mix(ochre_leaves, earth[2], 0.5), ochre_leaves, mix(earth[2], bark[1], 0.35), 0.45};
constexpr carpet under_dead_wood{rotten_wood, mix(rotten_wood, khaki[4], 0.3), mix(rotten_wood, bark[1], 0.4), 0.45};
constexpr carpet under_rock{moss_cushion, mix(moss_cushion, birch[4], 0.25), mix(moss_cushion, pine[1], 0.4), 0.75};

// `share` is the part of the canvas that the carpet may reach, as an ellipse around the middle. It
// has to be above 0, since distances are divided by it.
void lay(canvas& c, const carpet& what, double share)
{
    const double x = c.width() / 2.0, y = c.height() / 2.0, across = x * share, down = y * share;
    c.each(0, 0, c.width(), c.height(), [&](int i, int j) {
        // 0 in the middle and 1 on the rim of the ellipse.
        const double out = std::hypot((i + 0.5 - x) / across, (j + 0.5 - y) / down);
        // Pushes the edge in and out, so that it doesn't look like an ellipse. Where the noise is
        // 0.7 a pixel counts as 0.15 farther out than it is.
        const double bay = 0.75 * (hills(i, j * 1.5, 7, c.seed()) - 0.5);
        const int row = j + i / 4 % 2;  // dabs lie two pixels wide and a little askew
        // Both pixels of a dab have to read the same random value, or the dab would tear. In row
        // 5, columns 1 and 2 both read cell 1; the next row is shifted by one pixel, and every
        // other block of four columns by one row.
        const double dab = speck((i + row % 2) / 2, row, c.seed() + 1), heap = hills(i, j * 1.4, 4.5, c.seed() + 2);
        // The farther out, the more dabs go. With `dense` 0.6 and a distance of 0.8 the limit is
        // 0.75 - 0.45, so dabs above 0.3 vanish; at the rim all do whose value is positive.
        if (out + bay > what.dense && dab > 0.75 - 0.9 * (out + bay - what.dense) / (1 - what.dense))
            return clear;
        // Thins out what the first test has left, and keeps stray dabs within the ellipse. At a
        // distance of 0.8 values below 0.1 become light, those up to 0.136 base, and the rest
        // nothing.
        if (out + bay > what.dense)
            return out > 1 ? clear : dab < 0.2 * (1.3 - out) ? what.light : dab < 0.34 * (1.2 - out) ? what.base : clear;
        const bool is_at_the_trunk = out < 0.24;
        return is_at_the_trunk || heap < 0.3 ? what.dark : heap > 0.62 && dab < 0.7 ? what.light : what.base;
    });
}

// Flat rock that the rain has washed free: a few plates level with the grass, with moss in their joints. It falls apart into
// single stones farther out.
void bedrock(canvas& c, int)
{
    constexpr rgba plate = mix(stone[4], moss[3], 0.4), lit = mix(stone[5], moss[4], 0.4), joint = mix(moss[2], pine[1], 0.3),
                   lip = mix(moss_cushion, birch[4], 0.15);
    // Up to `whole` the ground is closed, with moss in each gap between the plates. From there to
    // `mossy_until` moss grows in patches, and beyond it there is none.
    constexpr double whole = 0.62, mossy_until = 0.86;
    const double x = c.width() / 2.0, y = c.height() / 2.0;
    // The same kind of distance as in `lay`, with the noise already added. It is a function
    // because `is_rock` is asked about neighbours as well.
    const auto out_at = [&](int i, int j) {
        return std::hypot((i + 0.5 - x) / x, (j + 0.5 - y) / y) + 0.7 * (hills(i, j * 1.5, 9, c.seed()) - 0.5);
    };
    // Pixels near the edge of a facet are joints. Elsewhere the tone of the facet decides how far
    // out it may lie: a tone of 0.2 allows a distance of 0.77, one of 0.8 only 0.47. That leaves
    // single stones standing outside.
    const auto is_rock = [&](int i, int j) {
        const facet there = facet_at(i, j, 13, 7, c.seed() + 1);
        return there.edge > 0.16 && out_at(i, j) + 0.5 * there.tone < whole + 0.25;
    };
    c.each(0, 0, c.width(), c.height(), [&](int i, int j) {
        const double out = out_at(i, j);
        // Rock with no rock above it is a far edge and catches the light. The other pixels take
        // one of two close shades by the tone of their facet, so that neighbouring plates can be
        // told apart.
        if (is_rock(i, j))
            return !is_rock(i, j - 1) ? lit : facet_at(i, j, 13, 7, c.seed() + 1).tone > 0.6 ? mix(plate, lit, 0.4) : plate;
        // The pixel right below a plate is its shaded near side. It gives the flat rock some
        // thickness, even where the moss has ended.
        if (is_rock(i, j - 1))
            return joint;
        return out > mossy_until || (out > whole && hills(i, j, 4, c.seed() + 3) > 0.5) ? clear
            : hills(i, j * 1.4, 4.5, c.seed() + 2) > 0.6                                ? lip
                                                                                        : moss_cushion;
    });
}

void roots(canvas& c, const ramp& colours, double length)
{
    const double x = c.width() / 2.0, y = c.height() / 2.0;
    // The sign is the side, the size how far a root goes sideways. The flatter it runs, the less
    // it comes forward: with length 8 the drop is 1.4 for a way of 1 and 3.4 for 0.5.
    for (const double way : {-1.0, -0.45, 0.5, 1.0}) {
        const double reach = length * way * c.random(0.7, 1.1), drop = length * 0.5 * (1.1 - std::abs(way)) + 1;
        // The dark line lies one row lower and goes farther than the light one, which leaves a
        // shadow below the root and a dark tip.
        c.line(x + 2 * way, y + 1, x + reach, y + drop + 1, colours[1]);
        c.line(x + 2 * way, y, x + reach * 0.8, y + drop * 0.8, colours[3]);
    }
}

// Digits are shades of a ramp, so the same ferns serve in green under living trees and in brown
// under withered ones.
constexpr std::string_view ferns[] = {R"(
...3...4...3...
.343..343..343.
3..4.4.4.4.4..3
.343443.344343.
34..34323243..4
.3.3.332233.3..
...3..323..3...
)",
    R"(
..4...3....
.343.343.3.
3..4.4.443.
.3443.34..3
3..332433..
..3..23..3.
)"};
constexpr std::string_view mushrooms[] = {R"(
.rR...
rRRr..
.ww.rR
.ww.ww
)",
    R"(
.bB.
bBBb
.ww.
)",
    R"(
bB..bB
ww.bBBb
....ww.
)"};

// Puts small plants around the foot, where the carpet ends.
void plant(canvas& c, std::span<const std::string_view> pictures, const legend& colours, int count, double share)
{
    // `pictures` must not be empty, as one is picked for each plant.
    for (int i = 0; i < count; ++i) {
        const canvas one = picture(colours, pictures[std::size_t(c.random_whole(0, int(pictures.size()) - 1))]);
        // A random point on an ellipse: `share` 0 is the middle and 1 the edge of the canvas. With
        // 0.72 on a canvas 100 wide the plants stand between columns 14 and 86.
        const double angle = c.random(0, 6.28), x = c.width() / 2.0 * (1 + share * std::cos(angle)),
                     y = c.height() / 2.0 * (1 + share * std::sin(angle));
        c.draw(one, int(x) - one.width() / 2, int(y) - one.height() / 2, c.random() < 0.5);
    }
}

const legend fern_green{{"0123456", faded(moss, pine, 0.3)}}, fern_brown{{"0123456", faded(khaki, rust, 0.4)}};
const legend caps{{"r", crimson[3]}, {"R", crimson[4]}, {"b", wood[3]}, {"B", wood[4]}, {"w", linen[3]}};

// Frames 0 to 7 are old trees and 8 to 31 young ones. From 32 on the same trees follow once more,
// poisoned.
constexpr int old_trees = 8, living_trees = 32;

enum class species { spruce, pine, birch, oak };
// Expects a frame below `living_trees`. The list of old trees needs one entry for each of the
// `old_trees` frames, while the young ones repeat every four: 8 is a spruce, 9 a birch.
species species_of(int frame)
{
    constexpr std::array old{species::spruce, species::spruce, species::spruce, species::pine, species::pine, species::birch,
        species::birch, species::oak};
    constexpr std::array young{species::spruce, species::birch, species::pine, species::spruce};
    return frame < old_trees ? old[std::size_t(frame)] : young[std::size_t(frame % 4)];
}

void draw_under_tree(canvas& c, int frame)
{
    const int same = frame % living_trees;
    const bool is_old = same < old_trees, lives = frame < living_trees;
    const species kind = species_of(same);
    // Young trees get a smaller carpet that grows with the frame, from 0.48 at frame 8 to just
    // under 0.6 at frame 31.
    const double share = is_old ? 1 : 0.48 + 0.12 * (same - old_trees) / 24.0;
    // Both lists are indexed by `species` and have to keep its order. Poisoned conifers share the
    // red needles, poisoned broadleaves the bare ground.
    constexpr std::array living{under_spruce, under_pine, under_birch, under_oak};
    constexpr std::array poisoned{under_red_spruce, under_red_spruce, under_bare_tree, under_bare_tree};
    // The carpet comes first, since roots and plants lie on top of it.
    lay(c, (lives ? living : poisoned)[std::size_t(kind)], share);
    if (is_old)
        roots(c, kind == species::birch ? faded(bark, linen, 0.4) : bark, kind == species::oak ? 12 : 8);
    if (is_old || same % 3 == 0)
        plant(c, ferns, lives ? fern_green : fern_brown, is_old ? 2 : 1, share * 0.72);
    // Mushrooms grow under living trees only: under the odd ones of the old, and under young ones
    // whose number divides by five. They stand closer to the trunk than the ferns.
    if (lives && (is_old ? same % 2 == 1 : same % 5 == 0))
        plant(c, mushrooms, caps, 1, share * 0.5);
}

// A cushion of grass: blade by blade from the far side, each with a dark foot. They are densest in the middle.
void cushion(canvas& c, spot middle, spot size, const ramp& colours)
{
    // Rows go from far to near, so that nearer blades cover the feet of those behind.
    for (int y = int(middle.y - size.y); y <= int(middle.y + size.y); ++y)
        for (int x = int(middle.x - size.x) + y % 2; x <= int(middle.x + size.x); x += 3) {
            const double across = (x - middle.x) / size.x, down = (y - middle.y) / size.y;
            // The noise varies the radius between places: at 0.5 the cushion ends at 0.85 of its
            // size. Both sizes are divisors and must not be 0.
            const double out = std::hypot(across, down) / (0.55 + 0.6 * hills(x, y * 1.5, 5, c.seed()));
            // In the middle each blade grows; at half the radius about 70 in 100 do, at the rim
            // about 35.
            if (out > 1 || c.random() > 1.05 - 0.7 * out)
                continue;
            // `light` is 1 on the far left side. It only brightens the tips, from between shades 3
            // and 4 to a full 4.
            const int left = x + c.random_whole(-1, 1), tall = c.random_whole(1, 4), light = across + down < 0.2 ? 1 : 0;
            c.box(left, y, 2, 1, colours[2]);
            c.box(left, y - tall, 1, tall, colours[3]);
            c.set(left, y - tall, mix(colours[3 + light], colours[4], 0.4));
        }
}

constexpr std::string_view flowers[] = {"w..w\n.ww.\n.g.g\n", "y...\nyy.y\ng..g\n", ".w..w.\nw..w..\n"};

// Grows along trails, below rocks and where the land is lush. The second half is withered.
void draw_herbs(canvas& c, int frame)
{
    constexpr int living = 12;
    constexpr ramp meadow = faded(moss, olive, 0.3), straw = faded(faded(khaki, brass, 0.25), olive, 0.45);
    const bool lives = frame < living;
    const ramp& colours = lives ? meadow : straw;
    const legend petals{{"w", linen[lives ? 4 : 2]}, {"y", brass[lives ? 4 : 3]}, {"g", colours[3]}};
    const double x = c.width() / 2.0, y = c.height() / 2.0 + 2;
    // Withered frames repeat the kinds of the living ones: frame 16 is kind 4 in straw colours.
    // Kinds 0 to 7 have a broad cushion and the rest a small one. A second cushion in front goes
    // with 0 to 3, flowers with 4 to 6, ferns with 9 to 11; 7 and 8 stay plain.
    const int kind = frame % living;
    cushion(c, {x + c.random(-3, 3), y}, {kind < 8 ? c.random(9, 13) : c.random(6, 8), kind < 8 ? c.random(4, 6) : 3}, colours);
    if (kind < 4)
        cushion(c, {x + c.random(-8, 8), y + 4}, {6, 3}, colours);
    else if (kind < 7)
        plant(c, flowers, petals, 3, 0.35);
    else if (kind > 8)
        plant(c, ferns, lives ? fern_green : fern_brown, 2, 0.4);
}

}

void draw(album& art)
{
    art.draw("s_floor_herbs", draw_herbs);
    art.draw("s_floor_under_tree", draw_under_tree);
    art.draw("s_floor_under_dead_tree", [](canvas& c, int frame) {
        lay(c, under_dead_wood, 0.75);
        roots(c, khaki, 7);
        if (frame % 3 == 0)
            plant(c, ferns, fern_brown, 1, 0.6);
    });
    art.draw("s_floor_under_rock", [](canvas& c, int frame) {
        lay(c, under_rock, 1);
        // Even frames get one fern, odd ones two.
        plant(c, ferns, fern_green, frame % 2 + 1, 0.75);
    });
    art.draw("s_floor_bedrock", bedrock);
}

}
