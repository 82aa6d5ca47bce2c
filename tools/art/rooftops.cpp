/*
 * Paints what stands on large flat roofs, from the skyline at their far edge to small things
 * further down. skyline breaks the edge with crumble, then build_group takes a row of `groups`,
 * lets each piece that fits paint its plot, and puts brambles behind. cluttered_roof lays the
 * roof, sets one word or centrepiece on it and calls things_on_roof for both sides. Shadows come
 * from cast_on_roof, which darkens just what is already filled, so the roof has to be there first.
 * Most choices follow from position and seed through speck and hills.
 */
#include "rooftops.h"

#include "growth.h"
#include "ironwork.h"
#include "weathering.h"

namespace {

constexpr int stands_at = 18;  // from the far edge

// A piece of the skyline: `x` and `width` px of a roof whose far edge lies at `far`.
struct plot {
    int x, far, width;
    std::uint32_t seed;
    int foot() const { return far + stands_at; }
    // Callers pass different kinds, so that two choices at the same x don't follow from one
    // another.
    double fate(int kind) const { return speck(x, kind, seed); }
};

// Render and leaves under the dust of the street: nothing on a roof is brighter than the front below it.
constexpr ramp render = faded(linen, stone, 0.6), sand = faded(khaki, stone, 0.4), old_brick = faded(brick, stone, 0.2),
               old_red_lead = faded(crimson, rust, 0.4), scrub_leaves = faded(moss, olive, 0.4),
               birch_leaves = faded(moss, olive, 0.5);

const ramp& paint_of(const plot& at)
{
    static const ramp* paints[] = {&stone, &render, &old_brick, &sand};
    return *paints[int(at.fate(1) * 4)];
}

// A block of masonry: its roof with a parapet around it, its front in the light, and at the right a strip that has turned away.
void block_of_masonry(canvas& c, const plot& at, int x, int width, int height, const ramp& colours)
{
    // The front takes `height` rows above the foot and the roof another `depth` above those. At
    // height 30 and width 42 the roof is 7 deep and the last 10 columns are turned away.
    const int foot = at.foot(), depth = std::clamp(height / 4, 7, 15), top = foot - height,
              turned = x + width - std::clamp(width / 4, 4, 14);
    c.box(x, top - depth, width, depth, colours[5]);
    c.box(x + 2, top - depth + 2, width - 4, depth - 3, colours[2]);
    c.box(x + 2, top - depth + 2, width - 4, 2, colours[1]);
    c.each(x, top, width, height, [&, wall = plaster(colours, brick, at.seed)](int i, int j) {
        const bool under_the_cap = j < top + 4;
        if (j < top + 2)
            return colours[i < turned ? 5 : 3];
        // The two rows under the cap get its hard shadow. Below them the wall darkens evenly
        // towards its foot: at height 30, row 15 is mixed with 0.06 of ink.
        const rgba lit = mix(wall(i, j), khaki[5], 0.14), shaded = mix(wall(i, j), wool[1], 0.55);
        return mix(i < turned ? lit : shaded, ink, under_the_cap ? 0.4 : 0.12 * (j - top) / height);
    });
    c.box(x, top, 1, height, colours[5]);
}

void dark_door(canvas& c, int x, int foot)
{
    c.box(x, foot - 17, 10, 17, wool[1]);
    c.box(x, foot - 17, 10, 1, steel[4]);
}

// Where the stairs end: a house of one storey, with a lean-to roof over its door.
void stair_head(canvas& c, const plot& at)
{
    const ramp& colours = paint_of(at);
    // Limited by `far`, so that the roof can't leave the canvas: at far 20 the front begins at row
    // 18 and the roof, 7 deep, at row 11.
    const int height = std::min(at.far, 30), foot = at.foot(), door = at.x + at.width / 2 - 5;
    block_of_masonry(c, at, at.x, at.width, height, colours);
    dark_door(c, door, foot);
    c.box(door - 4, foot - 21, 18, 3, old_red_lead[4]);
    c.box(door - 4, foot - 18, 18, 1, ink);
    c.box(at.x + 5, foot - height + 8, 6, 5, ink);
}

// Panes over ribs, in which the sky lies. Some have fallen out, and tomatoes have grown through.
void glasshouse(canvas& c, const plot& at)
{
    constexpr int pane = 9, wall = 12;
    const int foot = at.foot(), height = std::min(at.far + 4, 32), top = foot - height;
    c.each(at.x, top, at.width, height, [&](int x, int y) {
        // The inset makes the roof slope: at height 32 it is 6 px at the ridge, shrinks by one
        // every three rows and is 0 at the wall.
        const int u = x - at.x, v = y - top, inset = std::max(0, (height - wall - v) / 3);
        if (u < inset || u >= at.width - inset)
            return clear;
        // The order of the tests decides what wins where they meet: the lit ridge and left edge
        // before the ribs, the ribs before the bricks.
        if (v == 0 || u == inset)
            return steel[6];
        if (u % pane == 0 || v == height - wall || u == at.width - inset - 1)
            return steel[v == height - wall ? 5 : 4];
        if (v > height - 3)
            return old_brick[3];
        // Both numbers are the same for a whole pane, so a pane falls out as one piece. A test for
        // each px would give specks.
        const bool is_gone = speck(u / pane, v > height - wall, at.seed) < 0.2;
        // v adds up to 0.3, so that more grows near the ground: hills has to exceed 0.72 at the
        // ridge, but little more than 0.42 at the bottom.
        const double plants = hills(u, v * 2, 7, at.seed + 1) + 0.3 * v / height;
        if (plants > 0.72)
            return birch_leaves[is_gone ? 5 : 3];
        const double sky = hills(u + 2 * v, 0, 22, at.seed + 3);
        return is_gone ? ink : old_glass[sky > 0.62 ? 5 : sky > 0.46 ? 4 : 2];
    });
}

void flues(canvas& c, const plot& at)
{
    for (int x = at.x; x + 12 <= at.x + at.width; x += 14) {
        // Up to 9 px are added, so that the row isn't level. With far up to 26 the highest pot
        // still begins at row 2: far + 18 - (far + 9) - 7.
        const int height = std::min(at.far, 26) + int(speck(x, 5, at.seed) * 10);
        cuboid(c, x, at.foot(), 11, 4, height, brick, 4);
        c.each(x + 1, at.foot() - height + 3, 9, height - 3, bricks(brick, at.seed));
        for (const int pot : {2, 7})
            c.box(x + pot, at.foot() - height - 7, 3, 4, rust[3]);
    }
}

// It stands on four legs, so that water ran down by itself, and has a pointed lid.
void water_tank(canvas& c, const plot& at)
{
    static constexpr ramp staves = faded(wood, stone, 0.35), sheets = faded(steel, paint, 0.3);
    const int foot = at.foot(), legs = std::min(20, at.far / 2), high = std::min(26, at.far / 2 + 6), base = foot - legs,
              right = at.x + at.width - 4;
    // The middle leg ends 3 px higher, because it stands further back. All begin above `base`,
    // where the drum, painted later, covers them.
    for (const int x : {at.x + 3, at.x + at.width / 2 - 1, right - 1})
        c.box(x, base - 4, 2, legs + 4 - (x == at.x + at.width / 2 - 1 ? 3 : 0), steel[x < right - 1 ? 4 : 2]);
    c.line(at.x + 4, base, right - 1, foot - 3, steel[3]);
    c.line(right - 1, base, at.x + 4, foot - 3, steel[2]);
    drum(c, at.x + 1, base + 3, at.width - 2, high, at.fate(8) < 0.6 ? staves : sheets);
    const double middle = at.x + at.width / 2.0, eaves = base - high - at.width * 0.2;
    // Ten rows, each a tenth narrower than the lowest is wide, with a lit left half and a darker
    // right one. The lowest row is darker still, as a brim.
    for (int up = 0; up < 10; ++up) {
        const double half = (at.width / 2.0 + 1) * (1 - up / 10.0);
        c.box(int(middle - half), int(eaves) - up + 3, std::max(1, int(half)), 1, old_red_lead[up ? 5 : 3]);
        c.box(int(middle), int(eaves) - up + 3, std::max(1, int(half)), 1, old_red_lead[up ? 3 : 2]);
    }
}

// A lattice mast in red and white, with dishes that still point at a tower somewhere.
void aerial(canvas& c, const plot& at)
{
    const double middle = at.x + at.width / 2.0, half = at.width * 0.32;
    const int foot = at.foot(), bay = 9;
    // Where a leg is at y. Its distance from the middle grows from 1 at row 6 to `half` at the
    // foot, at width 20 to 6.4.
    const auto leg = [&](int y, int side) { return middle + side * (1 + (half - 1) * (y - 6) / (foot - 6)); };
    for (int y = 6, i = 0; y < foot; y += bay, ++i) {
        const int next = std::min(y + bay, foot);
        const ramp& coat = i % 4 < 2 ? old_red_lead : render;
        c.line(leg(y, -1), y, leg(next, 1), next, coat[2]);
        c.line(leg(y, 1), y, leg(next, -1), next, coat[2]);
        c.line(leg(y, -1), y, leg(next, -1), next, coat[5]);
        c.line(leg(y, 1), y, leg(next, 1), next, coat[3]);
    }
    c.box(int(middle), 1, 1, 6, steel[5]);
    for (const double up : {0.35, 0.7}) {
        const int y = int(foot * up);
        const double x = up < 0.5 ? leg(y, 1) + 2 : leg(y, -1) - 1;
        c.disk(x, y, 4.5, 5, render[5]);
        c.disk(x + 1, y + 0.5, 3, 3.6, render[3]);
    }
}

// Boxes of planks, with beans on their poles.
void vegetable_boxes(canvas& c, const plot& at)
{
    constexpr int box = 22;
    const int foot = at.foot(), high = std::min(at.far, 26);
    // A box takes 22 px and the gap 2, so the widths in `groups` come out even: 70 holds three
    // boxes and 46 holds two.
    for (int x = at.x; x + box <= at.x + at.width; x += box + 2) {
        for (const int pole : {3, 10, 17})
            c.line(x + pole, foot - 8, x + 10 + (pole - 10) / 4.0, foot - high - 3, wood[4]);
        foliage(c,
            {{x + 10.0, foot - high * 0.8, 5, high * 0.2}, {x + 6.0, foot - high * 0.5, 7, high * 0.2},
                {x + 15.0, foot - high * 0.45, 7, high * 0.2}},
            birch_leaves, 0.12, 0.75);
        cuboid(c, x, foot, box, 5, 6, wood, 4);
    }
}

// What stands together on a roof: things of one use, the tallest next to the lowest.
struct piece {
    int width;
    void (*build)(canvas& c, const plot& at);
};
// A group of two leaves its third place empty, with a null `build`, which build_group has to skip.
constexpr std::array<std::array<piece, 3>, 5> groups{
    {{{{42, stair_head}, {32, water_tank}}}, {{{74, glasshouse}, {20, aerial}}}, {{{32, water_tank}, {70, vegetable_boxes}}},
        {{{20, aerial}, {46, stair_head}, {46, vegetable_boxes}}}, {{{40, flues}, {42, stair_head}}}}};

// Brambles close the gaps between the pieces of a group.
void scrub(canvas& c, int x, int far, int width)
{
    std::vector<clump> clumps;
    for (int i = x; i < x + width; i += 7)
        clumps.push_back({double(i), far + 4.0 - c.random(0, 3), c.random(5, 8), c.random(4, 7)});
    foliage(c, clumps, scrub_leaves, 0.05, 0.5);
}

}

// Works backwards: for each px of the shadow it looks up the px of `thing` that throws it, so that
// no gaps arise. Where the roof is broken away, nothing is painted.
void cast_on_roof(canvas& c, const canvas& thing, int x, int foot)
{
    constexpr double length = 0.36, slant = 0.5;  // for each px of height: down, and to the right
    const int own_foot = thing.height(), reach = int(own_foot * length);
    c.each(x, foot, thing.width() + int(own_foot * slant), reach, [&](int i, int j) {
        // How high above its foot the thing throws this row, taken at the middle of the row: 1.4
        // px for the first, 4.2 for the second. A thing 24 high thus has a shadow of 8 rows.
        const double up = (j - foot + 0.5) / length;
        return c.filled(i, j) && thing.filled(int(i - x - up * slant), own_foot - 1 - int(up)) ? with_alpha(ink, 115) : clear;
    });
}

void break_aslant(canvas& c, int x, int top, int width, int height)
{
    const std::uint32_t seed = c.seed() + std::uint32_t(x);
    // Between 45 and 85 percent of the width break, so that a part keeps its full height. If this
    // gives 0, the loop doesn't run, and nothing is divided by `reach`.
    const int reach = int(width * (0.45 + 0.4 * speck(x, 10, seed)));
    const bool on_the_right = speck(x, 11, seed) < 0.5;
    for (int i = 0; i < reach; ++i) {
        // Goes in steps of 5 columns from the full height at the outer end: with height 40 and
        // reach 50, i = 27 counts as 25 and loses 20 px, plus up to 5 to make it ragged.
        const int gone = height * (reach - i / 5 * 5) / reach + int(6 * speck(i / 5, 12, seed));
        const int column = on_the_right ? x + width - 1 - i : x + i, far = top + gone, within = std::min(gone * 2 / 3, 13);
        // Clears the column from the upper edge of the canvas, so whatever was put on this end
        // before goes with it.
        c.erase(column, 0, 1, far);
        // Behind the near wall, which is lower, one sees the far one from within. Both show how thick they are.
        c.each(column, far, 1, within + 5, [&](int, int y) {
            const int down = y - far;
            if (!c.filled(column, y))
                return clear;
            if (down < 2)
                return brick[4];
            // The inner face is at most 13 px high, with one floor half way down. Where less is
            // gone it shrinks, and so it runs out with the slant.
            if (down < within)
                return down == within / 2 ? wood[3] : mix(stone[2], wool[1], 0.5);
            return down < within + 3 ? mix(brick[5], khaki[5], 0.3) : with_alpha(ink, 90);
        });
    }
}

void roof_birch(canvas& c, int x, int foot, int height)
{
    // A canvas of its own, so that the outline goes around the birch alone and not around what `c`
    // already holds.
    canvas tree(c.width(), foot + 1, c.seed() + std::uint32_t(x));
    const int top = foot - height;
    tree.box(x, top + 5, 2, height - 5, linen[3]);
    for (int y = top + 8; y < foot; y += 4)
        tree.box(x, y, 1, 1, bark[1]);
    const double wide = height * 0.26;
    static constexpr ramp golden = faded(birch, brass, 0.45);
    const ramp& leaves = speck(x, 13, c.seed()) < 0.3 ? golden : birch_leaves;
    foliage(tree,
        {{x - wide * 0.5, top + height * 0.58, wide, height * 0.18},
            {x + wide * 0.7, top + height * 0.5, wide * 0.9, height * 0.17},
            {x + 1.0, top + height * 0.28, wide * 0.8, height * 0.22}},
        leaves, 0.1, 0.78);
    // It roots in a cushion of moss and seedlings, or its trunk would end like a post.
    foliage(tree, {{x - 3.0, foot - 2.0, 5, 3}, {x + 5.0, foot - 2.5, 5, 3.5}}, birch_leaves, 0.1, 0.55);
    tree.outline(pine[0]);
    c.draw(tree, 0, 0);
}

void roof_letters(canvas& c, int middle, int far, std::string_view text, rgba colour)
{
    constexpr int scale = 4, pitch = 4 * scale;
    // `top` is at least 1, because the upper rail lies one px above it. With far 30 the letters
    // fill rows 9 to 28 and the lowest rail begins at 31.
    const int width = int(text.size()) * pitch, left = middle - width / 2, top = std::max(1, far - 21);
    const int foot = far + 12, rail = top + 22;
    c.layer(ink, [&](canvas& frame) {
        for (int x = left; x <= left + width; x += pitch) {
            frame.line(x - 2, rail, x + 4, foot, steel[1]);  // a strut
            frame.box(x - 3, top - 1, 2, foot - top, steel[3]);
            frame.box(x - 4, foot - 1, 4, 2, stone[4]);
        }
        for (const int y : {top - 1, top + 9, rail})
            frame.box(left - 3, y, width + 2, 2, steel[y == top + 9 ? 2 : 3]);
    });
    for (std::size_t i = 0; i < text.size(); ++i) {
        // One number decides both: below 0.12 the letter is gone, above 0.9 it has slipped by 4
        // px. A gap keeps its place, since x follows from i.
        const double fate = speck(int(i), 9, c.seed());
        if (fate < 0.12)
            continue;
        canvas letter(3, 5);
        letter.text(0, 0, text.substr(i, 1), colour);
        canvas large = letter.scaled(scale), edge = large;
        // The copy becomes a dark rim: drawn three times, a little shifted each time, it looks out
        // from behind the letter, which comes last.
        edge.silhouette(ink);
        const int x = left + int(i) * pitch, y = top + (fate > 0.9 ? 4 : 0);
        for (const auto& [aside, down] : {std::pair{1, 1}, {-1, 0}, {0, -1}})
            c.draw(edge, x + aside, y + down);
        c.draw(large, x, y);
    }
}

namespace {

// Builds a group from `x` on, as much of it as has room before `right`. Returns where it ends.
int build_group(canvas& c, int x, int right, int far, const ramp& trim)
{
    const int first = x;
    canvas built(c.width(), far + 40, c.seed());
    for (const piece& next : groups[std::size_t(c.random_whole(0, int(groups.size()) - 1))]) {
        // Goes on instead of stopping, because a narrower piece may still fit: with 36 px left the
        // stairs of 42 are skipped and the tank of 32 is built.
        if (!next.build || x + next.width > right)
            continue;
        built.layer(trim[0], [&](canvas& one) { next.build(one, {x, far, next.width, c.seed()}); });
        x += next.width + 4;
    }
    // Nothing had room. Returning `right` carries skyline past its limit, so that its loop ends.
    if (x == first)
        return right;
    canvas behind(c.width(), far + 40, c.seed() + std::uint32_t(first));
    // The bushes are centred inside the group: pieces of 42 and 32 from 100 on end at 178, and the
    // scrub goes from 104 to 176. They get their outline before the pieces cover them.
    scrub(behind, first + 4, far + stands_at - 12, x - first - 10);
    behind.outline(pine[0]);
    behind.draw(built, 0, 0);
    // Cut off at the foot of the pieces, because cast_on_roof takes the lower edge of its `thing`
    // for the ground. With the rows below, the shadow would begin too far from the group.
    cast_on_roof(c, behind.part(0, 0, c.width(), far + stands_at), 0, far + stands_at);
    c.draw(behind, 0, 0);
    return x;
}

}

void crumble(canvas& c, int left, int right, int far, const ramp& trim, int deepest)
{
    for (int x = left + 3; x < right - 3; ++x) {
        // Two columns share a value of hills and three one of speck, which makes the edge jagged.
        // It breaks where hills exceeds about 0.52: 0.8, with speck at 0.5, gives 26 * 0.28 and so
        // 7 px.
        const double loss = hills(x / 2 * 2, 0, 17, c.seed() + 15) - 0.52 + 0.12 * (speck(x / 3, 1, c.seed()) - 0.5);
        const int gone = std::min(int(26 * loss), deepest - far);
        if (gone < 1)
            continue;
        c.erase(x, far, 1, gone);
        c.box(x, far + gone, 1, 2, trim[5]);
        c.box(x, far + gone + 2, 1, 2, trim[1]);
    }
}

void skyline(canvas& c, int left, int right, int far, const ramp& trim, int deepest)
{
    constexpr int margin = 8, street = 150;  // more than a car is long, so that each group stands by itself
    // Comes first, because it erases: later it would bite into the groups and their shadows.
    crumble(c, left, right, far, trim, deepest);
    for (int x = left + margin + c.random_whole(0, std::max(0, (right - left) / 3)); x < right - 40;)
        x = build_group(c, x, right - margin, far, trim) + c.random_whole(street, street + 60);
}

namespace {

// Small things on a roof. Each fills a canvas of its own, on whose lower edge it stands.
void cooler(canvas& c)
{
    // The free px at the sides and below is for the outline that things_on_roof adds.
    cuboid(c, 1, c.height() - 1, 18, 6, 9, steel, 4);
    c.disk(7, c.height() - 5, 3, 3, ink);
    c.disk(14, c.height() - 5, 3, 3, ink);
    corrode(c, 0, 0, c.width(), c.height(), 0.25);
}

void hatch(canvas& c)
{
    cuboid(c, 1, c.height() - 1, 14, 7, 5, sand, 4);
    c.box(3, c.height() - 12, 10, 5, c.random() < 0.5 ? ink : rust[3]);
}

void vents(canvas& c)
{
    const int foot = c.height() - 1;
    for (const int x : {2, 9}) {
        const int top = 2 + x / 3;
        c.tube(x, top + 2, 4, foot - top - 2, steel, 1, 4);
        c.tube(x - 1, top, 6, 3, rust, 2, 5);
    }
}

void mast(canvas& c)
{
    const int middle = c.width() / 2;
    c.box(middle, 1, 1, c.height() - 2, steel[4]);
    // Three rods, at rows 3, 7 and 11, each 2 px longer than the one above it.
    for (int y = 3, arm = 3; y < 14; y += 4, ++arm)
        c.box(middle - arm, y, 2 * arm, 1, steel[4]);
}

void dish(canvas& c)
{
    const int foot = c.height() - 1;
    c.box(7, foot - 6, 2, 6, steel[2]);
    c.disk(7, foot - 9, 6, 5.5, render[5]);
    c.disk(8, foot - 8.5, 4.5, 4, render[3]);
    c.line(8, foot - 8, 12, foot - 11, steel[2]);
}

// Somebody spent the summers up here.
void deckchair(canvas& c)
{
    const int foot = c.height() - 1;
    const ramp cloth = faded(c.random() < 0.5 ? crimson : blue, sand, 0.4);
    c.polygon({{2, foot - 11.0}, {9, foot - 12.0}, {12, foot - 3.0}, {5, foot - 2.0}}, cloth[4]);
    c.line(5, foot - 11, 8, foot - 3, cloth[5]);
    c.line(2, foot - 11, 5, foot - 1, wood[3]);
    c.line(9, foot - 12, 13, foot - 1, wood[2]);
}

void rain_barrel(canvas& c) { drum(c, 1, c.height() - 1, 9, 10, c.random() < 0.5 ? faded(blue, stone, 0.4) : rust); }

void pigeon_loft(canvas& c)
{
    const int foot = c.height() - 1;
    const ramp boards = faded(wood, stone, 0.5);
    cuboid(c, 1, foot, 22, 6, 11, boards, 4);
    for (int x = 4; x < 20; x += 5)
        c.box(x, foot - 8, 3, 3, ink);
    c.box(2, foot - 4, 20, 1, boards[4]);
}

void seedlings(canvas& c)
{
    const double foot = c.height() - 1;
    foliage(c, {{6, foot - 4, 5, 4}, {12, foot - 3, 5, 3}}, scrub_leaves, 0.1, 0.6);
}

void washing_line(canvas& c)
{
    const int foot = c.height() - 1, right = c.width() - 3;
    c.box(1, foot - 14, 1, 14, steel[3]);
    c.box(right, foot - 14, 1, 14, steel[3]);
    c.box(1, foot - 13, right, 1, steel[3]);
    const ramp cloths[] = {render, faded(crimson, sand, 0.4), faded(blue, stone, 0.4), sand};
    for (int x = 4; x + 5 < right; x += 6)
        if (const double fate = c.random(); fate < 0.7)
            c.box(x, foot - 12, 5, 4 + int(fate * 8), cloths[int(fate * 5.7)][4]);
}

struct small_thing {
    int width, height;
    void (*build)(canvas& c);
};
// things_on_roof relies on no entry being wider than its pitch of 34 or higher than its `tallest`
// of 24.
constexpr small_thing small_things[] = {{20, 17, cooler}, {16, 14, hatch}, {16, 16, vents}, {14, 24, mast}, {15, 17, dish},
    {15, 14, deckchair}, {11, 15, rain_barrel}, {24, 19, pigeon_loft}, {18, 10, seedlings}, {30, 16, washing_line}};

}

void write_on_roof(canvas& c, int middle, int y, std::string_view word, int scale)
{
    canvas small(canvas::text_width(word), 5, c.seed());
    small.text(0, 0, word, render[5]);
    const canvas letters = small.scaled(scale);
    const int left = middle - letters.width() / 2;
    c.each(left, y, letters.width(), letters.height(), [&](int i, int j) {
        // Tested on the large letters, not on the small ones, so that wear eats into the strokes
        // instead of taking whole squares.
        const bool worn = hills(i, j, 5, c.seed() + 3) < 0.24;
        return letters.filled(i - left, j - y) && !worn ? with_alpha(render[5], 170) : clear;
    });
}

void things_on_roof(canvas& c, int left, int right, int far, int eaves)
{
    constexpr int pitch = 34, row = 30, tallest = 24, kinds = std::size(small_things);
    int last = -1;  // its neighbour is of another kind
    for (int foot = far + tallest + 2; foot < eaves - 5; foot += row)
        for (int x = left + 10; x + pitch < right; x += pitch) {
            // Values below 0.3 fill a place. Stretched to 0 to 1, the same number then picks the
            // kind: 0.15 becomes 0.5 and so kind 5, the deckchair.
            const double fate = speck(x, foot, c.seed()) / 0.3;
            if (fate >= 1)
                continue;
            const int kind = int(fate * kinds);
            // A repeated kind moves on by 3, past the end of the table to its start: 5 becomes 8,
            // and 8 becomes 1.
            last = kind == last ? (kind + 3) % kinds : kind;
            const small_thing& next = small_things[last];
            canvas thing(next.width, next.height, c.seed() + std::uint32_t(x * 7 + foot));
            next.build(thing);
            thing.outline(stone[0]);
            // Moves sideways by no more than the cell has to spare, so that it can't reach into
            // the next one, and down by up to 8 px, but not past eaves - 6.
            const int at = x + int(speck(x, foot, c.seed() + 1) * (pitch - next.width)),
                      stands = std::min(eaves - 6, foot + int(speck(x, foot, c.seed() + 2) * 9));
            cast_on_roof(c, thing, at, stands);
            c.draw(thing, at, stands - thing.height());
        }
}

namespace {

// A lantern of glass over the stairs, in which the sky lies.
void roof_lantern(canvas& c)
{
    const int w = c.width(), foot = c.height() - 1;
    c.box(1, foot - 5, w - 2, 5, stone[3]);
    c.box(1, foot - 5, w - 2, 1, stone[5]);
    c.each(2, 2, w - 4, foot - 7, [&](int x, int y) {
        const int inset = (foot - 5 - y) / 3, u = x - 2;
        if (u < inset || u >= w - 4 - inset)
            return clear;
        if (u % 10 == 0 || y == 2 || y == foot - 6)
            return steel[y == 2 ? 6 : 4];
        if (speck(u / 10, y / 10, c.seed()) < 0.16)
            return ink;
        const double sky = hills(x + 2 * y, y / 5, 18, c.seed() + 2);
        return old_glass[sky > 0.6 ? 5 : sky > 0.42 ? 4 : 2];
    });
}

// Beds of planks that somebody watered until the end. Since then they have grown over their edges.
void roof_garden(canvas& c)
{
    static constexpr ramp leaves = faded(moss, birch, 0.4);
    const ramp* const petals[] = {&flesh, &brass, &linen};
    const int foot = c.height() - 1, bed = 24;
    for (int x = 1, i = 0; x + bed < c.width(); x += bed + 3, ++i) {
        cuboid(c, x, foot, bed, 8, 5, wood, 2);
        foliage(c, {{x + 7.0, foot - 10.0, 7, 5}, {x + 17.0, foot - 9.0, 7, 5}, {x + 12.0, foot - 13.0 - 3 * (i % 2), 7, 5}},
            leaves, 0.15, 0.8);
        // Sown after the leaves, so that the flowers lie on top. One bed has one colour, and the
        // next bed takes the next.
        for (int flower = 0; flower < 7; ++flower)
            c.box(x + 2 + c.random_whole(0, bed - 6), foot - 16 + c.random_whole(0, 9), 2, 1 + flower % 2, (*petals[i % 3])[5]);
    }
}

struct centrepiece {
    int width, height;
    void (*build)(canvas& c);
};
// cluttered_roof picks with a bool, so just two entries can come up.
constexpr centrepiece centrepieces[] = {{64, 27, roof_lantern}, {84, 27, roof_garden}};

}

void cluttered_roof(canvas& c, int far, int eaves, const surface_of& roof, const ramp& trim)
{
    constexpr int half_a_word = 34;
    const int width = c.width(), depth = eaves - far;
    flat_roof(c, 0, far, width, depth + 2, roof, trim);
    if (width < 110)
        return things_on_roof(c, 0, width, far, eaves);
    if (depth < 60)  // which the group at its far edge fills
        return;
    // One thing on each roof draws the eye, and leaves the rest of it calm.
    const int middle = width / 4 + int(speck(2, 4, c.seed()) * width / 2);
    // One draw for three cases: below 0.3 a word, below 0.65 the garden, otherwise the lantern.
    const double fate = speck(1, 4, c.seed());
    int half = half_a_word;
    if (fate < 0.3) {
        static constexpr std::string_view words[] = {"SOS", "ALIVE", "HELP"};
        write_on_roof(c, middle, eaves - 22, words[int(speck(0, 5, c.seed()) * 3)], 3);
    } else {
        const centrepiece& one = centrepieces[fate < 0.65];
        canvas thing(one.width, one.height, c.seed() + 17);
        one.build(thing);
        thing.outline(stone[0]);
        half = one.width / 2 + 4;
        // Stands 20 px below the middle of the roof, but at least 7 above the eaves: far 40 and
        // eaves 140 give 110.
        const int foot = std::min(eaves - 7, (far + eaves) / 2 + 20);
        cast_on_roof(c, thing, middle - one.width / 2, foot);
        c.draw(thing, middle - one.width / 2, foot - one.height);
    }
    things_on_roof(c, 0, middle - half, far, eaves);
    things_on_roof(c, middle + half, width, far, eaves);
}
