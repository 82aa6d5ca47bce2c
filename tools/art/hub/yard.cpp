// The ground before the bunker: the cliff with its gate, the end of the line, and the tunnel. Places are those of the room.

#include "growth.h"
#include "hub/plan.h"
#include "ironwork.h"
#include "weathering.h"
#include "wood_plants.h"

namespace hub {

namespace {

// The yard reaches from x = 368 up to 992 and ends at y = 94 * 16 = 1504. These are places on the
// whole canvas, so loops here start at `left` and not at 0.
constexpr int left = 368, width = 624, bottom = rows * 16;
constexpr int cliff_foot = 1232, gate = 640, rails_end = 676;

// Distance from a point to a line through the corners, as the smallest over its pieces. Needs at
// least two corners, and no two equal ones in a row, since the squared length of a piece is a
// divisor.
double from_line(double x, double y, std::initializer_list<spot> corners)
{
    double nearest = 999;
    for (const spot* a = corners.begin(); a + 1 != corners.end(); ++a) {
        const double dx = a[1].x - a->x, dy = a[1].y - a->y;
        // Clamping keeps the nearest point on the piece: from (0, 0) to (10, 0), the point (13, 4)
        // would fall at 1.3, is held at 1 and gets the distance 5.
        const double share = std::clamp(((x - a->x) * dx + (y - a->y) * dy) / (dx * dx + dy * dy), 0.0, 1.0);
        nearest = std::min(nearest, std::hypot(x - a->x - dx * share, y - a->y - dy * share));
    }
    return nearest;
}

// How far a point lies outside the paths that boots have worn: from the gate to the train, to the fire, to the stores.
double off_path(double x, double y)
{
    // Subtracting half the width makes the result negative on the path, so the main path is about
    // 30 pixels wide and the side path 14. The smallest of the three wins, and noise frays the
    // edges.
    const double main = from_line(x, y, {{gate, 1240}, {636, 1296}, {652, 1336}, {700, 1352}, {800, 1350}}) - 15;
    const double side = from_line(x, y, {{636, 1310}, {590, 1352}, {540, 1392}}) - 7;
    const double hearth = std::hypot(x - 528, (y - 1398) * 1.5) - 40;
    return std::min({main, side, hearth}) + 24 * (clouds(x, y, 18, 52) - 0.5);
}

double poison_at(double x, double y)
{
    // A slow noise, raised around (850, 1420) by up to 0.3. The rise fades to nothing 170 pixels
    // to the side or about 106 up or down.
    return clouds(x, y * 1.3, 70, 53) + 0.3 * std::max(0.0, 1 - std::hypot(x - 850, (y - 1420) * 1.6) / 170);
}

// How far a point lies inside the slabs before the gate, which have broken off at their end.
double on_slabs(int x, int y)
{
    // The first noise is constant within a slab of 24 by 16, so whole slabs are there or missing;
    // the second frays the edge a little. The joints in `ground` use the same grid.
    return std::min(84.0 - std::abs(x - gate), 1266.0 - y) + 26 * (speck(x / 24, y / 16, 55) - 0.5)
        - 6 * (clouds(x, y, 12, 54) - 0.5);
}

double on_ballast(int x, int y)
{
    // The bed starts 8 pixels before the rails do and reaches 28 pixels up and down from y = 1309.
    return std::min(x - rails_end + 8.0, 28.0 - std::abs(y - 1309)) - 14 * (clouds(x, y, 12, 54) - 0.5);
}

// One ground over another, `inside` pixels within its edge. Tufts of it lie scattered before that, fewer the farther out, and the
// ground below shines through them.
rgba laid(rgba below, rgba above, int x, int y, double inside, double verge = 12)
{
    if (inside > 0)
        return above;
    // With `inside` at -6 and a verge of 12, `out` is 0.5: a tuft needs hills above 0.5 and covers
    // half of what lies below. From `out` 1 on there are none.
    const double out = -inside / verge;
    return out < 1 && hills(x, y * 1.2, 3, 58) > 0.25 + 0.5 * out ? mix(below, above, 0.65 - 0.3 * out) : below;
}

// A few flat marks, which are hardly lighter or darker than what they lie on.
rgba marked(rgba tone, rgba light, rgba dark, int x, int y)
{
    const double mark = speck((x + 3 * (y % 2)) / 3, y, 51);
    return mark < 0.05 ? mix(tone, light, 0.22) : mark > 0.94 ? mix(tone, dark, 0.22) : tone;
}

// From 0 to 1 in few steps, whose edges are ragged.
double soft_steps(int x, int y, double size, std::uint32_t seed)
{
    constexpr int steps = 5;
    // The noise is stretched around its middle so that the first and last step are reached, and
    // the clamp catches what goes beyond. The fine speck makes the edges ragged.
    const double height = 2.2 * (clouds(x, y * 1.3, size, seed) - 0.5) + 0.5 + 0.12 * (speck(x / 3, y, 56) - 0.5);
    // The results are 0, 0.25, 0.5, 0.75 and 1: a height of 0.5 gives floor(2.5) / 4 = 0.5.
    return std::clamp(std::floor(height * steps) / (steps - 1), 0.0, 1.0);
}

rgba ground(int x, int y)
{
    const double lush = soft_steps(x, y, 44, 50);
    // Mixes two shades of one ground in steps and strews the same marks over it, so that the kinds
    // of soil differ in colour but not in texture.
    const auto soil = [&](rgba hollow, rgba dry) {
        const rgba tone = mix(hollow, dry, soft_steps(x, y, 30, 49));
        return marked(tone, khaki[4], earth[1], x, y);
    };
    const rgba meadow_floor =
        marked(mix(mix(forest_ground, pine[2], 0.4), mix(forest_ground, olive[3], 0.42), lush), moss[4], pine[1], x, y);
    const rgba hay = soil(mix(dead_grass, earth[2], 0.4), mix(dead_grass, earth[3], 0.2));
    const rgba mire = soil(mix(black_mud, earth[2], 0.3), mix(black_mud, earth[3], 0.45));
    const rgba path = soil(trodden_earth, mix(trodden_earth, earth[4], 0.3));
    const rgba ballast = soil(mix(stone[2], earth[2], 0.4), mix(stone[3], earth[3], 0.5));

    constexpr double pixels_a_unit = 110;  // that the poison needs to get stronger by 1
    // `laid` wants pixels, so the strength beyond a limit is converted: 0.7 is 0.1 above the limit
    // for hay and counts as 11 pixels inside it.
    const double poison = poison_at(x, y);
    // The order decides what covers what: hay over meadow, mire over hay, the path over both, then
    // ballast, and slabs on top.
    rgba tone = laid(meadow_floor, hay, x, y, (poison - 0.6) * pixels_a_unit, 18);
    tone = laid(tone, mire, x, y, (poison - 0.79) * pixels_a_unit, 16);
    tone = laid(tone, path, x, y, -off_path(x, y) - 2);
    // Beyond the verge of 10 pixels `laid` would return the ground unchanged, so the pebbles
    // needn't be worked out there.
    if (const double inside = on_ballast(x, y); inside > -12) {
        const double pebble = speck(x / 2, y / 2, 57);
        const rgba stones = pebble < 0.1 ? mix(ballast, stone[4], 0.5) : pebble > 0.86 ? mix(ballast, stone[0], 0.45) : ballast;
        tone = laid(tone, stones, x, y, inside, 10);
    }
    // Where the noise is high a piece of the paving is gone, and the ground mixed so far shows
    // through.
    if (on_slabs(x, y) > 0 && clouds(x, y, 20, 50) < 0.68) {
        const rgba slab = mix(stone[3], khaki[4], 0.1 + 0.2 * speck(x / 24, y / 16, 56));
        const bool is_joint = x % 24 == 0 || y % 16 == 0;
        return is_joint                  ? mix(slab, hills(x, y, 9, 48) > 0.5 ? moss[2] : stone[1], 0.55)
            : x % 24 == 1 || y % 16 == 1 ? mix(slab, stone[5], 0.2)
                                         : marked(mix(slab, stone[2], 0.35 * soft_steps(x, y, 24, 47)), stone[5], stone[1], x, y);
    }
    return tone;
}

// Tufts stand in clumps, with calm ground between them.
void tufts(canvas& c)
{
    // Rows go from the back to the front, so that nearer tufts cover the feet of farther ones.
    for (int y = cliff_foot + 4; y < bottom; y += 3)
        for (int column = 0; column < width / 6; ++column) {
            const int x = left + column * 6 + int(6 * speck(column, y, 59));
            const bool is_paved = on_slabs(x, y) > 0 || on_ballast(x, y) > -2;
            const double growth = clouds(x, y * 1.3, 26, 60), poison = poison_at(x, y);
            // The chance of a tuft, where the first case that holds decides: next to none on
            // paving, on paths or in strong poison, one half inside a clump, and a few between
            // clumps.
            const double share = is_paved ? 0.015 : off_path(x, y) < 2 || poison > 0.8 ? 0.02 : growth > 0.58 ? 0.5 : 0.07;
            if (speck(x, y, 61) > share)
                continue;
            const bool is_tall = growth > 0.62 && !is_paved;
            // A seed from the place makes tufts differ from each other, yet come out the same in
            // each run.
            canvas tuft(is_tall ? 6 : 5, is_tall ? 9 : 6, std::uint32_t(x * 977 + y));
            const int size = std::clamp(int((growth - 0.4) * 18 + 3 * speck(x, y, 62)), 0, tuft_sizes - 1);
            // The limit lies close to the 0.6 at which hay begins in `ground`, so dry grass stands
            // on dry soil; the speck mixes green and dry tufts at the border.
            const bool is_dry = poison + 0.1 * (speck(x, y, 63) - 0.5) > 0.58;
            const ramp& colours = is_dry ? withered_meadow : meadow;
            tuft_of_grass(tuft, size, {colours[2], colours[3], colours[4]});
            // The canvas is drawn upwards from y, so that the tuft stands on its spot.
            c.draw(tuft, x - 2, y - tuft.height());
        }
}

void track(canvas& c)
{
    // Sleepers come first, as the rails lie across them. Their ends vary by a few pixels so that
    // they don't form a straight edge.
    for (int x = rails_end + 2; x < left + width; x += 12) {
        const int top = 1289 + int(speck(x, 0, 61) * 4);
        cuboid(c, x, 1329 - int(speck(x, 1, 61) * 3), 5, 1325 - top, 2, bark, 3);
    }
    // Each rail is four rows high: bright steel on top, then rust, then two rows of darker rust.
    for (const int y : {1297, 1318}) {
        c.box(rails_end, y + 1, left + width - rails_end, 2, rust[1]);
        c.box(rails_end, y, left + width - rails_end, 1, rust[3]);
        c.box(rails_end, y - 1, left + width - rails_end, 1, steel[5]);
    }
}

// Firs for the most part; `choice` runs from 0 to 1.
wood_plant tree_of(double choice)
{
    return choice < 0.06 ? wood_plant::withered_fir
        : choice < 0.2   ? wood_plant::leafy_tree
        : choice < 0.6   ? wood_plant::slim_fir
                         : wood_plant::broad_fir;
}

// `light` is 1 in the sun and 0 in the depth of the wood.
void plant(canvas& c, wood_plant kind, int size, int x, int foot, double light)
{
    // The plant is painted on a canvas of its own, so that the tint darkens it and not the ground
    // behind it.
    canvas one(wood_plant_width, wood_plant_height, std::uint32_t(x * 613 + foot));
    draw_wood_plant(one, kind, size);
    for (int j = 0; j < one.height(); ++j)
        for (int i = 0; i < one.width(); ++i)
            one.tint(i, j, pine[0], 0.75 * (1 - light));
    // Moves the plant's own foot and middle onto (x, foot).
    c.draw(one, x - wood_plant_middle, foot - wood_plant_foot);
}

// The upper edge of the rock in a column. Both the trees on the rock and the cliff ask for it
// here, so the rock begins where the trees are meant to end.
int brow_at(int x) { return 1142 + int(40 * clouds(x, 0, 60, 62)); }

// Trees on top of the rock lie in light and dark masses. The feet of the nearest are hidden behind its edge.
void wood_on_the_rock(canvas& c)
{
    constexpr int spacing = 22, depth_of_a_row = 11, farthest = yard_begins - 6;
    canvas wood(c.width(), bottom);
    // A dark ground under the trees, so that gaps between them look like the depth of the wood.
    wood.box(left, yard_begins, width, 100, pine[0]);
    // Rows from back to front. The distance of 11 is odd, so `row % 2` alternates and shifts every
    // second row by half the spacing.
    for (int row = farthest; row < cliff_foot; row += depth_of_a_row)
        for (int x = left + row % 2 * spacing / 2; x < left + width; x += spacing) {
            const int at = x + int(spacing * speck(x, row, 82)), foot = row + int(depth_of_a_row * speck(x, row, 83)),
                      rim = brow_at(at) - foot;
            // `rim` tells how far a foot lies above the edge of the rock. Feet up to 12 pixels
            // below it are kept, because the cliff is painted over them; lower ones are dropped.
            if (rim < -12)
                continue;
            const double mass = clouds(at, foot * 2, 50, 84);
            // One noise gives both size and light, so neighbouring trees form masses. Light also
            // falls with the distance from the edge: a tree 35 pixels behind it loses 0.5.
            plant(wood, tree_of(speck(x, row, 85)), std::clamp(int(7 * mass + 2 * speck(x, row, 86)), 0, wood_plant_sizes - 1),
                at, foot, std::clamp(1 - rim / 70.0 + 0.9 * (mass - 0.5), 0.25, 1.0));
        }
    // Crowns of the rear trees rise above the start of the yard. Copying just this strip keeps
    // them out of the bunker's part of the canvas.
    c.draw(wood.part(left, yard_begins, width, 110), left, yard_begins);
}

// The shadow of the gate's leaves is cast by the game; the cliff's goes on to both sides of it.
void cliff(canvas& c)
{
    // The trees have to be there before the rock, which hides the feet of the nearest and leaves
    // what is above the brow clear.
    wood_on_the_rock(c);
    c.each(left, yard_begins, width, 150, [&](int x, int y) {
        const double brow = brow_at(x), foot = cliff_foot - 6 + 14 * clouds(x, 0, 20, 63);
        // Moss hangs over the edge by a length that changes every two columns, at least three
        // pixels.
        const double hanging = brow + 3 + 14 * speck(x / 2, 0, 64) * hills(x, 0, 12, 65);
        if (y < brow)
            return clear;
        if (y < hanging)
            return moss[y < brow + 2 ? 4 : y < hanging - 2 ? 3 : 1];
        if (y < foot)
            return crag(x * 2 / 3, y * 2 / 3, stone, 0.7 - (y - brow) / 44, 67);
        const double reach = std::abs(x - gate) < 100 ? cliff_foot + 22 : foot + 14;
        // The shadow fades in bands: 10 pixels before its end the depth is 3 and the alpha 114, 4
        // pixels before it the depth is 2 and the alpha 76.
        const int depth = std::clamp(int((reach - y) / 3) + 1, 0, 3);
        return std::abs(x + 0.5 - gate) > 32 ? with_alpha(black, 38 * depth) : clear;
    });
    for (int x = left + 8; x < left + width; x += 9) {
        // The gatehouse, painted later, covers 110 pixels on each side of the gate, so nothing is
        // planted there.
        if (std::abs(x - gate) < 118)
            continue;
        const double choice = speck(x, 0, 87);
        const int size = int(wood_plant_sizes * speck(x, 1, 87)), foot = cliff_foot + int(8 * speck(x, 2, 87));
        if (choice < 0.2)
            plant(c, wood_plant::outcrop, size / 2, x, foot, 1);
        else if (choice < 0.65)
            plant(c, wood_plant::small_plant, size, x, foot, 0.85);
        if (speck(x, 3, 87) < 0.6)
            plant(c, wood_plant::small_plant, int(wood_plant_sizes * speck(x, 4, 87)), x, brow_at(x) + 4, 0.95);
    }
}

// Beyond the wire the wood goes on. What is painted stands behind the game's own trees.
void wood_beyond_the_wire(canvas& c)
{
    c.each(left, cliff_foot, width, bottom - cliff_foot, [](int x, int y) {
        // The largest of three distances past the left, right and lower limit, so it is positive
        // as soon as one of them is crossed. Every 6 pixels add a step of darkness, up to three.
        const double beyond = std::max({420 - x, x - 944, y - 1462}) + 16 * (clouds(x, y, 14, 81) - 0.5);
        return with_alpha(pine[0], 70 * std::clamp(int(beyond / 6), 0, 3));
    });
    // Feet go on below the end of the picture, because the crowns of those trees still reach into
    // it.
    for (int foot = cliff_foot + 14; foot < bottom + 50; foot += 10)
        for (int x = left; x < left + width; x += 15) {
            const int at = x + int(15 * speck(x, foot, 88)), beyond = std::max(410 - at, at - 950),
                      size = int(4 * speck(x, foot, 89));
            // A rough outline of the tree, used to keep it behind the wire: size 2 counts as 34
            // pixels tall and 12 to each side.
            const int tall = 18 + 8 * size, half = 4 + tall / 4;
            // On the right, trees are kept below y = 1366, since the rails and the tunnel, which
            // ends at 1184 + 176 = 1360, lie above that.
            const bool at_the_side = beyond > half && (at < gate || foot - tall > 1366), at_the_end = foot - tall > 1468;
            if (!at_the_side && !at_the_end)
                continue;
            const bool is_dry = poison_at(at, foot) > 0.6;
            plant(c,
                is_dry         ? wood_plant::withered_fir
                    : size % 2 ? wood_plant::slim_fir
                               : wood_plant::broad_fir,
                size, at, foot, 0.45);
        }
}

// What one sees while the leaves are open: ribs of a lit passage, and steps that lead down.
void passage(canvas& c)
{
    c.each(gate - 32, cliff_foot - 64, 64, 64, [&](int x, int y) {
        // `up` is 0 at the middle of the opening and grows downwards to 1 at the foot. The larger
        // of the two distances makes square rings, which look like a passage running away from the
        // viewer.
        const double across = std::abs(x + 0.5 - gate) / 30, up = (y - cliff_foot + 30) / 30.0,
                     near = std::max(across, std::abs(up));
        if (near < 0.3)
            return fire[near < 0.2 ? 6 : 5];
        const bool rib = int(near * 16) % 3 == 0;
        // The larger distance also tells which surface is seen: below, above or at the sides.
        // Every third ring is a rib.
        const rgba wall = up > across ? khaki[rib ? 3 : 5] : -up > across ? steel[rib ? 1 : 2] : paint[rib ? 2 : 4];
        // The glow fades towards the front. Near the frame `near` exceeds 1, and the min keeps the
        // share from turning negative.
        return mix(wall, fire[4], 0.75 * (1 - std::min(1.0, near)));
    });
}

// A prow of concrete between two buttresses, under the name of the place.
void gatehouse(canvas& c)
{
    canvas house(220, 104, 68);
    const int middle = 110, foot = 102;
    // The whole part of `step` picks a shade of stone and the fraction blends it with the next
    // one, so 3.4 lies between shades 3 and 4. The highest step used, 5.9, therefore needs shade
    // 6.
    const auto concrete = [&](int x, int y, double step) {
        const double tone = step + (clouds(x, y, 16, 69) > 0.6 ? -0.5 : 0) - 0.4 * (y % 9 == 0);
        return mix(mix(stone[int(tone)], stone[int(tone) + 1], tone - int(tone)), khaki[int(tone)], 0.3);
    };
    house.each(0, 20, 220, foot - 20, [&](int x, int y) {
        // The walls lean: they stand 72 pixels from the middle at the top and about 106 at the
        // foot. The last 12 pixels are the flanks, light on the left and dark on the right.
        const double out = std::abs(x + 0.5 - middle), flank = 72 + (y - 20) * 0.42;
        if (out > flank)
            return clear;
        return concrete(x, y, out > flank - 12 ? (x < middle ? 4.8 : 2.6) : 3.4);
    });
    // The inner sides are 34 pixels from the middle, just outside the passage, which takes 32.
    // Each shadow falls to the right.
    for (const int x : {middle - 52, middle + 34}) {
        house.box(x + 18, 30, 4, foot - 30, with_alpha(ink, 90));
        house.each(x, 24, 18, foot - 24, [&](int i, int j) { return concrete(i, j, i < x + 2 ? 5.4 : i > x + 14 ? 3 : 4.3); });
        hazard_stripes(house, x, foot - 16, 18, 12, 200);
    }
    house.box(middle - 74, 36, 148, 4, with_alpha(ink, 130));
    house.each(middle - 80, 4, 160, 32, [&](int x, int y) {
        return concrete(x, y, y < 14 ? 5.2 : y == 14 ? 5.9 : y > 33 ? 2.5 : 4.1);
    });
    streaks(house, middle - 80, 15, 160, 20, moss[1], 0.4, 70);
    streaks(house, 0, 40, 220, 46, rust[2], 0.4, 71);
    house.each(middle - 80, 4, 160, 16,
        [&](int x, int y) { return clouds(x, y, 14, 72) > 0.3 + y * 0.022 ? moss[3 + (speck(x / 2, y, 73) < 0.3)] : clear; });
    // The letters are 35 columns wide and 105 after scaling, so starting 52 left of the middle
    // centres them. The first copy lies a pixel lower and to the right, and peeps out behind the
    // light one.
    canvas name = picture({}, R"(
#...#..##..###..#...#..##...###.###
##.##.#..#.#..#.#...#.#..#.#.....#.
#.#.#.#..#.###..#...#.####..##...#.
#...#.#..#.#.#...#.#..#..#....#..#.
#...#..##..#..#...#...#..#.###...#.
)")
                      .scaled(3);
    house.draw(name, middle - 51, 18);
    name.silhouette(linen[5]);
    house.draw(name, middle - 52, 17);
    for (const int x : {middle - 76, middle + 60}) {  // loopholes
        house.box(x, 66, 16, 5, ink);
        house.box(x - 1, 71, 18, 1, stone[5]);
    }
    crack(house, middle + 70, 16, 1.7, 60, stone[1], 74);
    crack(house, middle - 66, 40, 1.9, 34, stone[1], 75);
    house.outline(stone[0]);
    // The house's foot at row 102 and its middle at column 110 land on the cliff's foot and the
    // gate.
    c.draw(house, gate - middle, cliff_foot - foot);
    // The passage comes last, since it is painted in places of the yard and has to cover the
    // concrete between the buttresses.
    passage(c);
}

}

canvas tunnel(bool near_half)
{
    constexpr int far_pillar = 6, span = 44, far_foot = 92, depth = 68, wall = 76;
    canvas c(104, 176, 76);
    // Runs from 0 at the far pillar, x = 6, to 1 at x = 50. The foot of the wall sinks with it
    // from 92 to 160 and stays there, which makes the wall seem to come towards the viewer.
    const auto along_at = [&](int x) { return double(x - far_pillar) / span; };
    const auto wall_foot = [&](int x) { return far_foot + depth * std::min(along_at(x), 1.0); };
    const auto hill_top = [&](int x) { return std::max(18 - x * 0.3, 8.0) + 8 * hills(x, 0, 9, 77); };
    const auto is_rock = [&](int x, double up) { return along_at(x) > 1.25 && up < wall - 26 * clouds(x, 0, 16, 78); };
    // The hill is painted first and leaves out the wall and the rock, which the last pass fills.
    // The trees come between, so that the wall's edge covers their feet.
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double up = wall_foot(x) - y;
        return along_at(x) < 0 || (along_at(x) < 1.25 && up < wall) || is_rock(x, up) || y < hill_top(x) ? clear
            : up > wall + 11                                                                             ? pine[0]
                             : moss[2 + (speck(x / 2, y, 79) < 0.3)];
    });
    for (int foot = 22; foot < c.height(); foot += 13)
        for (int x = far_pillar + foot % 2 * 11; x < c.width() + 8; x += 22) {
            // Trees higher up are farther away and so smaller: a foot at 22 allows size 0 and one
            // at 61 size 5.
            const int at = x + int(10 * speck(x, foot, 90)), size = std::min((foot - 20) / 8, int(2 + 4 * speck(x, foot, 91)));
            const double up = wall_foot(at) - foot;
            if (up > wall + 2 && !is_rock(at, up))
                plant(c, tree_of(speck(x, foot, 92)), size, at, foot, 0.3 + 0.7 * clouds(at, foot, 30, 93));
        }
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double along = along_at(x), up = wall_foot(x) - y;
        // Up to `along` 1 the wall ends straight at its foot; beyond that the lower edge is
        // ragged.
        if (along < 0 || up < -6 * hills(x, 0, 6, 77) * (along > 1))
            return clear;
        // Clear leaves the hill and trees of the earlier passes as they are.
        if (up > wall + 5 || (along > 1.25 && !is_rock(x, up)))
            return clear;
        if (along > 1.25)
            return crag(x, y, stone, up / 50 - 1, 79);
        if (up > wall)
            return stone[5];
        if (along > 1)
            return mix(stone[int(up) % 10 ? 3 : 2], khaki[3], 0.3);
        // Up to a height of 38 the second part is 0, so the sides of the arch are upright; above
        // that it closes in an ellipse whose top is at 38 + 24 = 62. Values below 1 are the
        // opening.
        const double arch = std::hypot((along - 0.5) / 0.36, std::max(0.0, up - 38) / 24);
        if (arch < 1)
            return near_half ? with_alpha(ink, int(255 * std::clamp((along - 0.4) * 2.6, 0.0, 1.0))) : ink;
        if (near_half && along < 0.5 && up < 56)
            return clear;
        // The rim of the arch, in bands that change every 6 pixels of height.
        if (arch < 1.22)
            return int(up / 6) % 2 ? brass[4] : stone[1];
        return mix(stone[int(up) % 10 ? 4 : 3], clouds(x, y, 10, 80) > 0.58 ? moss[3] : khaki[4], 0.4);
    });
    return c;
}

// The order matters: rails lie on the ground, the cliff and gatehouse cover what grew at their
// feet, and the tunnel covers the rails that run into it. The shade of the wood goes over all of
// these.
void paint_yard(canvas& c)
{
    c.each(left, yard_begins, width, bottom - yard_begins, ground);
    track(c);
    tufts(c);
    cliff(c);
    gatehouse(c);
    c.draw(tunnel(false), 888, 1184);
    wood_beyond_the_wire(c);
}

}
