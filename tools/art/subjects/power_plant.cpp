// The power plant: the shell over the reactor, which the crystal has burst, and the halls around it.

#include "facades.h"
#include "foot_heaps.h"
#include "ironwork.h"
#include "rooftops.h"
#include "weathering.h"

#include <numbers>
#include <vector>

namespace power_plant {

namespace {

// The surface keeps a reference to `colours` but its own copy of `seed`, so the ramp must outlive
// every use of the surface.
surface_of panels(const ramp& colours, std::uint32_t seed)
{
    // Dividing by 32 and 20 gives one speck to a whole panel, so its tone is flat; the weight runs
    // from 0.2 to 0.8 as the speck runs from 0 to 1.
    return [&colours, seed](int x, int y) {
        if (x % 32 == 0 || y % 20 == 0)
            return colours[2];
        return mix(colours[3], colours[4], 0.2 + 0.6 * speck(x / 32, y / 20, seed));
    };
}

// The way in, in the colour of its sector's switch.
void airlock(canvas& c, int middle, std::string_view sector, const ramp& colours)
{
    // The parts are placed upwards from the bottom edge and painted from the back forward: stripes
    // 40 wide, a frame of 30 that leaves 5 of them showing on either side, then a dark opening of
    // 16.
    const int foot = c.height();
    hazard_stripes(c, middle - 20, foot - 34, 40, 34);
    c.box(middle - 15, foot - 29, 30, 29, steel[3]);
    c.box(middle - 8, foot - 27, 16, 27, ink);
    c.box(middle - 8, foot - 4, 16, 4, colours[2]);
    signboard(c, middle, foot - 53, sector, colours);
}

// What rises over the far edge of a hall, at `x`.
struct roof_piece {
    // Both the width the builder is given and the distance plant_skyline moves on, so a builder
    // has to stay close to it.
    int width;
    void (*build)(canvas& c, int x, int far, int width);
};

void exhausts(canvas& c, int x, int far, int width)
{
    for (int i = 0; i < 3; ++i) {
        // The middle stack is the tallest. With `far` at 44 the tops are at 14, 3 and 14. The
        // height is `far + 12 - top`, so the three feet still end on one row.
        const int top = far / 3 - i % 2 * far / 4;
        c.tube(x + i * 15, top, 11, far + 12 - top, steel, 1, 5);
        c.box(x + i * 15 - 1, top, 13, 3, steel[5]);
        c.tube(x + i * 15, top + 6, 11, 4, crimson, 2, 4);
    }
    corrode(c, x, 0, width, far + 12, 0.35);
}

void crane_house(canvas& c, int x, int far, int width)
{
    cuboid(c, x, far + 12, width, 8, far * 3 / 4, stone);
    // A louvre is placed only if its 10 pixels end short of the right wall. At the width of 78
    // that gives five, starting 5, 19, 33, 47 and 61 pixels in.
    for (int louvre = x + 5; louvre + 10 < x + width; louvre += 14)
        for (int y = far * 3 / 8 + 4; y < far + 8; y += 3)
            c.box(louvre, y, 10, 1, ink);
    // The break comes after the louvres so that it acts on them together with the walls.
    break_aslant(c, x - 1, far / 4 + 4, width + 2, far / 2);
}

void crystals(canvas& c, int x, int far, int width) { crystal_cluster(c, x + width / 2, far + 10, far + 4); }

void vessel(canvas& c, int x, int far, int width)
{
    // The legs are painted first and the tank over their tops. With `far` at 44 the legs start at
    // row 50 and the tank covers rows 25 to 50, so no gap shows between them.
    for (const int leg : {8, 30, 52})
        c.box(x + leg, far + 6, 3, 8, steel[2]);
    c.tube(x, far * 2 / 5 + 8, width, far * 3 / 5, linen, 1, 5, false);
    corrode(c, x, 0, width, far + 8, 0.45);
}

// The widest entry, 78, must stay below the 80 pixels that plant_skyline keeps free at the right.
// A wider piece needs that number raised too.
constexpr roof_piece roof_pieces[] = {{44, exhausts}, {78, crane_house}, {50, crystals}, {64, vessel}};

void plant_skyline(canvas& c, int far)
{
    // The pieces go onto `built`, a layer of their own, so the shine at the end is applied to the
    // skyline and not to the roof already on `c`.
    c.layer(ink, [&](canvas& built) {
        for (int x = 12 + c.random_whole(0, 24); x + 80 < c.width();) {
            // The upper bound handed over is the last index, 3, not the number of pieces.
            const roof_piece& next = roof_pieces[c.random_whole(0, int(std::size(roof_pieces)) - 1)];
            next.build(built, x, far, next.width);
            // The step is a full piece plus a gap of 10 to 46, so neighbours stay apart and the
            // loop is sure to end.
            x += next.width + c.random_whole(10, 46);
        }
        shine_of_rain(built);
    });
}

// The crystal has pushed the roof open from below.
void burst_roof(canvas& c, double x, double y, double reach)
{
    // The margins of 8 and 6 pixels leave room for the noise below, which can push the ragged edge
    // out beyond the plain ellipse.
    c.each(int(x - reach - 8), int(y - reach * 0.5 - 6), int(2 * reach + 16), int(reach + 12), [&](int i, int j) {
        // Distance from the middle, where 1 is the edge of an ellipse 0.45 times as high as it is
        // wide. The clouds shift it by up to a quarter either way, which makes the outline ragged.
        const double out = std::hypot((i - x) / reach, (j - y) / (reach * 0.45)) + 0.5 * (clouds(i, j, 14, c.seed() + 9) - 0.5);
        // The bands are tested from the outside in: untouched roof, broken lip, dark gap, then
        // three steps of glowing crystal. The lip takes a different stone above the middle than
        // below it, which gives the hole thickness.
        return out > 1   ? clear
            : out > 0.88 ? stone[j < y ? 1 : 5]
            : out > 0.72 ? ink
                         : amethyst[out > 0.5 ? 1
                                 : out > 0.3  ? 2
                                              : 3];
    });
    // The base sits below the middle of the hole, 8.5 pixels for a reach of 34, so the cluster
    // seems to rise from inside it.
    crystal_cluster(c, int(x), int(y + reach * 0.25), reach * 1.1);
}

// Between two buttresses: a tall grid of panes, most of which have lost their glass.
void glazed_bay(canvas& c, int x, int top, int width, int height)
{
    c.each(x, top, width, height, [&](int i, int j) {
        // The bars are counted from the bay's own corner, so it starts with a full frame wherever
        // it stands. The test for `width - 1` closes the right side when the width is no multiple
        // of 8: at 28 the uprights are at 0, 8, 16, 24 and 27.
        const int u = i - x, v = j - top;
        if (u % 8 == 0 || v % 9 == 0 || u == width - 1)
            return steel[v % 27 == 0 ? 5 : 3];
        const double fate = speck(i / 8, j / 9, c.seed() + 3);
        // One draw settles a pane: below 0.4 it is a black hole, above 0.97 it shows crystal
        // light, and between them it is glass with a brighter upper left corner.
        return fate < 0.4 ? ink : fate > 0.97 ? amethyst[4] : lamp[u % 8 + v % 9 < 6 ? 2 : 1];
    });
    c.box(x - 1, top + height, width + 2, 2, stone[5]);
    c.box(x - 1, top + height + 2, width + 2, 2, with_alpha(ink, 100));
}

void buttress(canvas& c, int x, int top, int foot)
{
    c.tube(x, top, 9, foot - top, stone, 2, 6);
    c.box(x - 1, top, 11, 3, stone[6]);
    // A translucent strip to the right of the shaft is its shadow on the wall; it starts below the
    // cap.
    c.box(x + 9, top + 4, 3, foot - top - 4, with_alpha(ink, 110));
}

void hall(canvas& c, int wall_height, const ramp& band)
{
    constexpr int bay = 48;
    // `far` is the row of the roof's far edge: two fifths of the space above the wall, but at most
    // 44. `margin` halves what is left over after whole bays, so a width of 200 leaves 8 and
    // starts the bays at 4.
    const int w = c.width(), h = c.height(), eaves = h - wall_height, far = std::min(44, eaves * 2 / 5), margin = w % bay / 2;
    front(c, 0, eaves, w, wall_height, panels(stone, c.seed()));
    flat_roof(c, 0, far, w, eaves + 2 - far, tar_paper(stone, c.seed()), stone);
    // Drums need more than 40 rows of roof, which means eaves at row 67 or lower. The hole further
    // down needs more than 50, so eaves at 84 or lower. Halls with less roof go without.
    for (int x = margin + 8; eaves - far > 40 && x + 30 < w; x += bay)
        drum(c, x, (eaves + far) / 2 + c.random_whole(8, 20), 24, 12, steel);
    if (eaves - far > 50)
        burst_roof(c, w * c.random(0.3, 0.7), (eaves + far) / 2.0 + 6, 34);
    c.box(0, eaves - 1, w, 1, snow[4]);
    // The far edge is broken before the skyline goes up, so the pieces standing behind it are not
    // crumbled with it.
    crumble(c, 0, w, far, stone);
    plant_skyline(c, far);
    // The coloured band is painted before the rust, the buttresses and the pipes, so that they run
    // across it.
    c.box(0, h - 50, w, 9, band[3]);
    c.box(0, h - 50, w, 1, band[5]);
    streaks(c, 0, eaves + 3, w, wall_height - 6, rust[1], 0.3, c.seed());
    for (int x = margin; x < w; x += bay) {
        // A wall of 70 or less has no room for panes, and a bay cut off by the right edge gets
        // none. The height `wall_height - 68` puts the bottom of the glass at `h - 59` for any
        // wall, so the ledge stays clear of the band at `h - 50`.
        if (wall_height > 70 && x + bay <= w)
            glazed_bay(c, x + 14, eaves + 9, bay - 20, wall_height - 68);
        // The last buttress may start just short of the right edge. With a width of 200 it would
        // stand at 196; it is pulled back to 190, where its cap ends exactly at the edge.
        buttress(c, std::min(x, w - 10), eaves - 2, h - 4);
    }
    pipe(c, 0, h - 24, w, h - 24, 6, steel);
    pipe(c, 0, h - 14, w, h - 14, 4, rust);
    for (int x = 20 + c.random_whole(0, 30); x < w - 20; x += c.random_whole(60, 120)) {
        // Adding `x` to the seed gives cracks in the same hall different shapes. The cluster that
        // follows hides the place where the crack starts.
        crack(c, x, h - 8, -1.5, wall_height / 2, amethyst[3], c.seed() + std::uint32_t(x));
        crystal_cluster(c, x, h - 3, c.random(12, 24));
    }
    sill(c, 0, h - 4, w, stone);
    // The heaps are collected first because settle takes them in one list. It comes last, so the
    // rubble lies in front of the pipes, crystals and sill.
    std::vector<foot_heap> heaps;
    for (int x = c.random_whole(16, 40); x < w - 10; x += c.random_whole(70, 150))
        heaps.push_back({x, c.random(20, 44), c.random(9, 18)});
    settle(c, 18, heaps);
}

// A passage between halls whose roof has come down. One great crystal stands in it, and has bent the pillars apart.
void burst_passage(canvas& c)
{
    constexpr int wall = 60, far = 14;
    const int w = c.width(), h = c.height(), eaves = h - wall, middle = w * 3 / 5;
    front(c, 0, eaves, w, wall, panels(stone, c.seed()));
    flat_roof(c, 0, far, w, eaves + 2 - far, tar_paper(stone, c.seed()), stone);
    c.box(0, eaves - 1, w, 1, snow[4]);
    c.box(0, h - 50, w, 9, brass[2]);
    // Negative inside the hole, positive outside, in rough pixels. The hole is about 34 wide to
    // either side of the middle down to the eaves, then closes by 0.55 a row: 30 rows down 17.5
    // are left, and at the floor almost nothing.
    const auto gap = [&](int x, int y) {
        return std::abs(x - middle + 7 * (hills(x, y, 9, 61) - 0.5)) - 34 + std::max(0, y - eaves) * 0.55
            + 5 * speck(x / 4, y / 5, 62);
    };
    c.each(0, far, w, h - far, [&](int x, int y) {
        const double out = gap(x, y);
        // The first 3 pixels outside the hole become a broken stone edge. Inside, the wall part is
        // mixed closer to black than the roof part.
        return out > 3 ? clear : out > 0 ? stone[y < eaves ? 5 : 4] : mix(violet[0], ink, y < eaves ? 0.4 : 0.7);
    });
    for (int x = 8; x < w; x += 48) {
        const int away = x < middle ? -1 : 1;
        // Measured from the pillar's centre line, `x + 4`. Pillars 60 or more pixels from the
        // crystal stay straight.
        const bool is_bent = std::abs(x + 4 - middle) < 60;
        for (int y = eaves - 2; y < h - 4; ++y) {
            // Half a sine wave pushes the shaft away from the crystal and leaves its top in place.
            // Ten rows below the eaves it gives 4.5, cut to 4; the largest shift, halfway down, is
            // 8. Because rows shift separately, the pillar is set pixel by pixel.
            const int aside = is_bent ? away * int(9.0 * std::sin(3.1416 * (y - eaves) / wall)) : 0;
            for (int i = 0; i < 9; ++i)
                c.set(std::clamp(x + i + aside, 0, w - 1), y, stone[i < 2 ? 6 : i < 4 ? 5 : i < 7 ? 4 : 2]);
        }
    }
    streaks(c, 0, eaves + 3, w, wall - 6, rust[1], 0.45, c.seed());
    // The pipe is torn in two. The left piece sags 4 rows towards the gap and the right one 8, and
    // the crystal painted next stands before both ends.
    pipe(c, 0, h - 24, middle - 32, h - 20, 6, steel);
    pipe(c, middle + 30, h - 16, w, h - 24, 6, steel);
    crystal_cluster(c, middle, h - 6, 62);
    sill(c, 0, h - 4, w, stone);
    settle(c, 18, {{middle - 30, 40, 20}, {middle + 34, 36, 17}, {24, 26, 11}});
}

void sarcophagus(canvas& c, int)
{
    const int w = c.width(), h = c.height();
    // Three steps of lead and steel, the highest at the back.
    for (int step = 0; step < 3; ++step) {
        // The steps go from back to front, each overlapping the one before. Insets are 72, 36 and
        // 0, tops 40, 136 and 232. The first wall would reach row 220, but the second roof covers
        // it from 136 on.
        const int inset = 72 - step * 36, top = 40 + step * 96, depth = step == 0 ? 70 : 36, width = w - 2 * inset;
        // The front wall takes whatever height remains, so the canvas has to be taller than 268.
        const int wall = step == 2 ? h - top - depth : 110;
        c.each(inset, top, width, depth, sheet_metal(steel, 3));
        c.box(inset, top, width, 1, snow[4]);
        c.box(inset, top + depth - 2, width, 1, snow[4]);
        c.box(inset, top + depth - 1, width, 1, steel[4]);
        front(c, inset, top + depth, width, wall, panels(gunmetal, 5));
        streaks(c, inset, top + depth, width, wall, rust[2], 0.4, std::uint32_t(step));
        // Seven equal strides place eight ribs. For a width of 306 the stride is 42, and the
        // eighth rib starts at 294 and ends flush with the edge.
        for (int x = inset; x < inset + width; x += (width - 12) / 7) {
            // The ribs start 6 rows above the wall, so they lap over the edge of the roof, and
            // they widen from 7 pixels to 12 at the foot.
            const double left = x, foot = top + depth + wall, shoulder = top + depth - 6;
            c.polygon({{left + 2, shoulder}, {left + 9, shoulder}, {left + 12, foot}, {left, foot}}, steel[3]);
            c.line(left + 2, shoulder, left, foot, steel[5]);
            c.line(left + 9, shoulder, left + 12, foot, steel[1], 2);
        }
    }
    crumble(c, 74, w - 74, 40, steel);
    break_aslant(c, w - 112, 40, 42, 34);
    // The area is exactly the top step, 70 rows of roof and 110 of wall. This has to follow the
    // breaking above: pixels with no alpha are returned as they are, so the light does not fill
    // what was broken away.
    c.each(72, 40, w - 144, 180, [&](int x, int y) {  // the crystal lights the steel around it
        const double away = std::hypot((x - w / 2.0) / 150, (y - 84.0) / 100);
        const rgba steel_there = c.get(x, y);
        return steel_there.a == 0 || away > 1 ? steel_there : mix(steel_there, violet[4], 0.5 * (1 - away));
    });
    // Each disk is smaller and sits lower than the one before. The first two begin at rows 60 and
    // 70 but end at 108 and 106, so the far rim looks deep and the near one thin.
    c.disk(w / 2.0, 84, 70, 24, ink);
    c.disk(w / 2.0, 88, 60, 18, amethyst[1]);
    c.disk(w / 2.0, 90, 50, 14, amethyst[2]);
    c.disk(w / 2.0, 92, 36, 9, amethyst[3]);
    // The largest cluster is last and therefore stands in front of the other two.
    for (const auto& [x, size] : {std::pair{-44, 40}, {40, 48}, {0, 92}})
        crystal_cluster(c, w / 2 + x, 100, size);
    for (const int x : {60, 150, 310, 390}) {
        crack(c, x, h - 6, -1.5, 90, amethyst[3], std::uint32_t(x));
        // The remainder varies the sizes without a random draw: 34, 32, 31 and 42.
        crystal_cluster(c, x, h - 2, 20 + x % 23);
    }
    settle(c, 24, {{40, 46, 30}, {172, 34, 16}, {330, 30, 13}, {408, 50, 34}});
    trefoil(c, w / 2.0, h - 80, 18);
    airlock(c, w / 2, "SECTOR 4", violet);
}

void vent_stack(canvas& c, int)
{
    const int h = c.height();
    // The rings alternate, starting with crimson, because `y / 28` goes up by one with each ring.
    for (int y = 4; y < h - 30; y += 28)
        c.tube(20, y, 24, 28, y / 28 % 2 ? linen : crimson, 2, 4);
    c.disk(32, 5, 12, 4, ink);
    // Half the width of the steel frame around the stack: 14 at the top, growing evenly to 30 at
    // the foot.
    const auto spread = [&](int y) { return 14 + 16.0 * y / h; };
    for (int y = 30; y < h - 50; y += 42) {
        for (const int side : {-1, 1}) {
            c.line(32 + side * spread(y), y, 32 + side * spread(y + 42), y + 42, steel[4 - side], 2);
            // This brace ends on the opposite side, so the two passes of the loop cross in an X.
            // The frame comes after the stack and stands in front of it.
            c.line(32 + side * spread(y), y, 32 - side * spread(y + 42), y + 42, steel[3]);
        }
        c.box(int(29 - spread(y)), y, int(2 * spread(y)) + 6, 3, steel[5]);
    }
    cuboid(c, 1, h - 1, 62, 14, 32, stone, 4);
    corrode(c, 0, 0, 64, h, 0.2);
    settle(c, 14, {{14, 26, 17}, {54, 20, 10}});
}

// How far the shell of a cooling tower has fallen in, all the way round. `angle` is 0 in front and grows to the right.
double fallen_at(double angle)
{
    // `angle` and `half_width` are in radians, `depth` in levels of the shell.
    struct gap {
        double angle, half_width, depth;
    };
    constexpr gap gaps[] = {{1.55, 1.2, 66}, {-2.5, 0.5, 17}};
    double fallen = 0;
    for (const gap& one : gaps) {
        // The remainder takes the shorter way round the circle. The far side is asked for with
        // angles beyond pi: 3.8 is then only 0.02 from the gap at -2.5.
        const double aside = std::remainder(angle - one.angle, 2 * std::numbers::pi) / one.half_width;
        const double ragged = hills(40 + angle * 32, 0, 9, 8) + 0.5 * hills(40 + angle * 32, 0, 3, 9) - 0.75;
        // A parabola, full depth in the middle and nothing at the half width. Halfway out the 66
        // of the first gap has become 49.5. The noise then makes the edge ragged.
        fallen = std::max(fallen, one.depth * (1 - aside * aside) + 20 * ragged);
    }
    // Falls of less than 3 count as none, which keeps the whole part of the rim level.
    return fallen < 3 ? 0 : std::floor(fallen);
}

// A medallion as tall as a house, painted on the shell: an atom whose orbits cross. `across` and `down` are pixels from its
// middle. The paint has come off in patches.
rgba painted_atom(double across, double down)
{
    constexpr double radius = 50, border = 5, orbit = 41, narrow = 0.36, turn = std::numbers::pi / 3;
    const double out = std::hypot(across, down);
    // Adding 90 keeps the coordinates positive across the disc. Otherwise the cut to whole numbers
    // would make the cells around zero larger than the rest.
    const double worn = clouds(across + 90, down + 90, 17, 12) + 0.12 * speck(int(across + 90) / 2, int(down + 90) / 2, 13);
    // Wear starts 16 pixels from the middle, so the nucleus stays whole.
    if (out > radius || (out > 16 && worn > 0.71))
        return clear;
    if (out > radius - border)
        return out > radius - 1 || out < radius - border + 1 ? mix(blue[1], stone[2], 0.4) : linen[5];
    if (out < 7.5)
        return across + down < -2 ? crimson[5] : crimson[4];
    rgba tone = down < -12 + 5 * std::sin(across / 7) ? mix(lamp[2], blue[2], 0.5) : mix(lamp[1], blue[2], 0.6);
    for (int i = 0; i < 3; ++i) {
        // The point is turned into the orbit's own axes, and the short axis is stretched by 1 /
        // 0.36. There the ellipse is a circle of radius 41.
        const double way = 0.5 + i * turn, along = across * std::cos(way) + down * std::sin(way),
                     aside = (down * std::cos(way) - across * std::sin(way)) / narrow;
        const double electron = 0.9 + 2.1 * i;
        // Multiplying by `narrow` undoes the stretch, so the electron is a round dot. It returns
        // at once and so lies over any orbit line.
        if (std::hypot(along - orbit * std::cos(electron), narrow * (aside - orbit * std::sin(electron))) < 4)
            return linen[6];
        // The distance from the circle is scaled back to pixels: by 1 at the long end and by 0.36
        // at the short one. Without this the line would vary in thickness along the orbit.
        const double from_line = (std::hypot(along, aside) - orbit) * std::hypot(along, narrow * aside) / orbit;
        if (std::abs(from_line) < 1.3)
            tone = brass[5];
    }
    return tone;
}

// It stands in the basin into which its water fell. Violet rain has filled that, and runs over the wall. The crystal grows in the
// basin, and its light climbs the shell, inside and outside.
void cooling_tower(canvas& c, int)
{
    constexpr double waist = 110, squash = 0.3, top = 28;
    constexpr int base = 268, rim = 302;
    const int width = c.width(), foot = c.height();
    c.polygon(
        {{0, 256.0}, {16, 240}, {width - 16.0, 240}, {double(width), 256}, {double(width), double(foot)}, {0, double(foot)}},
        stone[4]);
    c.polygon({{5, 258.0}, {18, 245}, {width - 18.0, 245}, {width - 5.0, 258}, {width - 5.0, double(rim)}, {5, double(rim)}},
        mix(violet[1], wool[1], 0.5));
    for (int y = 250; y < rim; y += 3)
        for (int x = 6; x < width - 12; x += 8)
            if (speck(x, y, 6) < 0.4)
                c.box(x, y, 6, 1, mix(violet[3], wool[3], 0.4));
    // A hyperbola, narrowest at the waist: 72 there, about 87 at the top and 118 at the base.
    const auto radius_at = [&](double y) { return 72 * std::hypot(1, (y - waist) / 122); };
    const auto edge_at = [&](int x, bool is_far) {  // of the shell, and the foot of the picture beside it
        // Walks down column `x` to the first level still standing at that angle. The far half of a
        // ring is drawn above its level and the near half below. `foot` means that no edge was met
        // above the waist.
        for (double level = top; level < waist; ++level) {
            const double radius = radius_at(level), across = (x - 128) / radius, angle = std::asin(std::clamp(across, -1.0, 1.0));
            if (std::abs(across) < 1 && level >= top + fallen_at(is_far ? std::numbers::pi - angle : angle))
                return int(level + (is_far ? -1 : 1) * radius * squash * std::cos(angle));
        }
        return foot;
    };
    const auto flank_at = [&](int x) {  // the shell is narrower below
        double level = top;
        while (level < waist && radius_at(level) > std::abs(x - 128))
            ++level;
        return int(level);
    };
    for (int x = 0; x < width; ++x) {
        // Where the near edge is missing, the picture of the inside ends at the flank. If the far
        // edge is missing too, `far` is `foot`, `last` is no more than 110, and nothing is
        // painted.
        const int far = edge_at(x, true), near = edge_at(x, false), last = near < foot ? near : flank_at(x);
        for (int y = far; y <= last; ++y) {
            const double depth = (y - far) / 90.0;
            const bool has_run = y - far < 10 + 50 * speck(x / 3, 1, 9) * speck(x / 7, 2, 9);  // soot
            // Light from the basin starts about 19 rows below the far edge and reaches its limit
            // of 0.8 after about 71. Sooty columns start from a darker wall.
            const rgba inside =
                mix(mix(ink, stone[2], has_run ? 0.2 : 0.6), amethyst[2], std::clamp(1.4 * depth - 0.3, 0.0, 0.8));
            c.set(x, y, y < far + 3 ? snow[4] : y < far + 5 ? stone[3] : inside);
        }
    }
    // The inside is already painted, and the shell now goes over it from the base up, so upper
    // rings lie in front of lower ones.
    for (int level = base; level >= top; --level) {  // ring upon ring
        const double radius = radius_at(level);
        for (int x = int(128 - radius); x < 128 + radius; ++x) {
            const double across = std::clamp((x - 128) / radius, -1.0, 1.0), angle = std::asin(across);
            const double fallen = fallen_at(angle);
            // Skipping the fallen part leaves the inside visible through the gap.
            if (level < top + fallen)
                continue;
            // The offset of 50 keeps `rib` positive over the visible half, from 15 to 84, so the
            // ribs have equal widths.
            const int y = level + int(radius * squash * std::cos(angle)), rib = int(angle * 22 + 50);
            const double run = 70 + 130 * speck(rib, 0, 2) * speck(rib, 1, 2), soot = std::clamp((run - level) / 40, 0.0, 1.0);
            const double worn = clouds(angle * 70 + 130, level, 30, 14) - 0.5, cast = speck(rib / 4, level / 18, 5) - 0.5;
            const double light = 0.62 - 0.25 * across - 0.1 * soot + 0.16 * worn + 0.07 * cast - 0.12 * (level % 18 == 0);
            const ramp& colours = level < 52 && rib / 4 % 2 ? crimson : stone;
            // In the lowest 18 levels odd and even ribs lean opposite ways, which makes a lattice
            // with light behind it.
            const bool is_gap = level > base - 18 && (x + (rib % 2 ? level : -level) / 3) % 9 > 2;
            // The medallion is placed by angle instead of by `x`, so it narrows towards the flank
            // as the shell curves away. Where it returns no alpha, the concrete shows.
            const rgba concrete = mix(colours.at(light), colours.at(light + 0.07), 0.5),
                       paint = painted_atom((angle + 0.1) * 76, level - 132.0);
            const rgba shell = paint.a ? mix(paint, stone[1], std::clamp(0.25 + 0.4 * across, 0.0, 0.6)) : concrete;
            const double glow = std::clamp((level - 170) / 100.0, 0.0, 1.0);
            const bool is_edge = level < top + fallen + 3 && across < 0.85;
            // Two pixels high because below the waist neighbouring rings can land two rows apart;
            // a single pixel would leave holes.
            c.box(x, y - 1, 1, 2,
                is_gap        ? amethyst[1]
                    : is_edge ? (fallen > 0 ? stone[5] : snow[4])
                              : mix(shell, violet[3], 0.5 * glow * glow));
        }
    }
    c.box(0, rim, width, 3, stone[5]);
    c.each(0, rim + 3, width, foot - rim - 3, [&](int x, int y) {
        // Water has run at least 4 rows down everywhere, and up to 19 where both specks are high.
        const bool is_joint = x % 32 == 0, is_wet = y - rim < 4 + 15 * speck(x / 3, 1, 7) * speck(x / 11, 2, 7);
        const rgba wall = mix(stone[3], stone[2], is_joint ? 1 : double(x) / width);
        return y > foot - 3 ? stone[1] : is_wet ? mix(wall, violet[1], 0.45) : wall;
    });
    for (const auto& [x, length] : {std::pair{70, 120}, {188, 70}})
        crack(c, x, base + 14, -1.5, length, amethyst[3], std::uint32_t(x));
    for (const auto& [x, size] : {std::pair{34, 30}, {60, 52}, {88, 26}, {206, 36}, {226, 20}})
        crystal_cluster(c, x, rim - 2, size);
    for (int y = 250; y < foot; ++y) {  // the corners of the basin have crumbled
        // Below the rim the loss grows by a pixel every 3 rows on the left and every 2 on the
        // right. The result can be negative, hence the limits at 0 before erasing.
        const int left = int(9 * hills(0, y, 7, 71) + std::max(0, y - rim) / 3) - 3,
                  right = int(12 * hills(0, y, 9, 72) + std::max(0, y - rim) / 2) - 3;
        c.erase(0, y, std::max(0, left), 1);
        c.erase(width - std::max(0, right), y, std::max(0, right), 1);
    }
    settle(c, 16, {{34, 34, 25}, {134, 30, 13}, {214, 42, 30}});
}

}

void draw(album& art)
{
    draw_props(art, {{"s_cnpp_reattore", sarcophagus}, {"s_cnpp_canna_fumaria", vent_stack}, {"s_cooling_tower", cooling_tower}});
    art.draw("s_cnpp_dietro", [](canvas& c, int) { hall(c, 130, steel); });
    // Frame 0 is the intact corridor, any other frame the burst one.
    art.draw("s_cnpp_corridoio", [](canvas& c, int frame) { frame ? burst_passage(c) : hall(c, 60, brass); });
    art.draw("s_cnpp_mezzo", [](canvas& c, int) {
        hall(c, 110, paint);
        mosaic(c, 112, c.height() - 98, 96, 88);
    });
    for (const auto& [name, words] : {std::pair{"s_cnpp_fronte1", "THE ATOM IS"}, {"s_cnpp_fronte2", "OUR FRIEND"}})
        art.draw(name, [words](canvas& c, int) {
            hall(c, 140, crimson);
            lettering(c, c.width() / 2, c.height() - 56, words, linen[5], 4);
            watcher_banner(c, 6, c.height() - 110, 80);
            watcher_banner(c, c.width() - 26, c.height() - 110, 80);
        });
    for (int number = 1; const ramp* colours : {&blue, &rot, &blood}) {
        // Both values are copied, as `number` changes before the next round. It goes into the name
        // and the sign alike, so the two agree.
        art.draw("s_cnpp_b_" + std::to_string(number), [colours, number](canvas& c, int) {
            hall(c, 84, *colours);
            airlock(c, c.width() / 2, "SECTOR " + std::to_string(number), *colours);
        });
        ++number;
    }
}

}
