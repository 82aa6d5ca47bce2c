// What the eye finds on the power plant's open land: one large mark in the ash at a time. All of them lie flat.

#include "album.h"
#include "growth.h"
#include "plant_figures.h"

#include <array>

namespace ash_marks {

namespace {

// Paints each large ground mark with a function that first goes over the canvas pixel by pixel,
// turning position into a distance or depth and then, by thresholds, into a tone. Noise bends
// these distances so that outlines look natural, and clear stands for pixels outside the shape.
// Tufts, trunks, ribs and other overlapping things are laid on afterwards, so the order of calls
// decides what covers what. The round marks share this fixed middle, which does not follow the
// canvas size, and divide heights by flat to measure distances on the ground. At the end, draw
// hands the marks and the crystal's light to the album.
constexpr double middle_x = 72, middle_y = 48;
constexpr rgba slate = mix(stone[2], wool[2], 0.5), bone = mix(linen[3], khaki[4], 0.4), sulphur = mix(brass[4], khaki[4], 0.3);

// Something has struck here. Crust has set in rings around the hole, each with a lit edge and a dark foot. Ash has drifted over
// the outer ones.
void crater(canvas& c)
{
    // Tones and edges run in parallel, from the outside inwards: tones[i] fills the ring whose
    // outer radius is edges[i]. An entry added to one needs its partner in the other.
    constexpr std::array tones{with_alpha(soot, 70), with_alpha(bone, 170), with_alpha(slate, 210), mix(bone, slate, 0.35),
        mix(slate, soot, 0.35), mix(sulphur, bone, 0.3), mix(soot, violet[1], 0.5), amethyst[2], amethyst[4], amethyst[6]};
    // The search for a ring relies on these radii falling. The two crust limits below count rings
    // from 1, not from 0.
    constexpr std::array edges{66.0, 59.0, 49.0, 41.0, 32.0, 25.0, 20.0, 13.0, 8.0, 4.0};
    constexpr std::size_t first_crust = 2, last_crust = 6;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double across = x - middle_x, down = (y - middle_y) / flat;
        // The coarse noise pushes whole stretches of a ring in or out, the fine one frays them.
        // Because out itself is shifted, all rings bend together and never cross.
        const double out = std::hypot(across, down) + 17 * (clouds(x, y, 32, 901) - 0.5) + 7 * (clouds(x, y, 9, 902) - 0.5);
        std::size_t ring = 0;
        // Counts the edges that lie outside this pixel. An out of 45 is below 66, 59 and 49 but
        // not below 41, so ring is 3 and its tone is tones[2]. Ring 0 lies outside the crater.
        while (ring < edges.size() && out < edges[ring])
            ++ring;
        // The limit for drifted ash is 0.54 in ring 1 and rises to 0.63 in ring 4, so the
        // outermost ring is covered soonest. From ring 5 inwards nothing is hidden.
        if (ring == 0 || (ring < 5 && clouds(x, y * 1.6, 26, 904) > 0.66 - 0.03 * double(5 - ring)))
            return clear;
        // Needs ring to be at least 1, which the return above ensures.
        const double inwards = edges[ring - 1] - out;
        const bool is_crust = ring >= first_crust && ring <= last_crust, is_near = across + 1.4 * down > 0;
        // Within 1.3 of its outer edge, a crust ring with an even number gets a light line and one
        // with an odd number a dark line. Both are lighter towards the lower right.
        if (is_crust && inwards < 1.3)
            return ring % 2 == 0 ? (is_near ? pale : mix(bone, slate, 0.4)) : is_near ? mix(slate, soot, 0.6) : soot;
        const facet plate = facet_at(x, y, 13, 8, 903);
        return is_crust && plate.edge < 0.09 ? mix(tones[ring - 1], soot, 0.55) : tones[ring - 1];
    });
}

// The ground has burst over the crystal. Light stands in the cracks, and the plates between them have lifted.
void star(canvas& c)
{
    constexpr int arms = 7;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double across = x - middle_x, down = (y - middle_y) / flat, out = std::hypot(across, down);
        // The first noise depends on the whole distance alone, so it bends all arms alike at that
        // distance. The second differs from pixel to pixel and roughens their sides.
        const double turn = std::atan2(down, across) + 0.5 * ragged(int(out), 0, 9, 911) + 0.1 * ragged(x, y, 5, 912);
        // Before the noise, atan2 gives half a turn either way, so sector runs from 3.5 to 10.5.
        // The added 1 keeps it positive for the remainder below. Arm is the nearest whole number,
        // the centre line of an arm.
        const double sector = (turn / 6.2832 + 1) * arms, arm = std::floor(sector + 0.5);
        // The remainder joins the seam of atan2: on its two sides arm is 4 and 11, and both give
        // 4, so they get the same length.
        const double length = 42 + 28 * speck(int(arm) % arms, 1, 913);
        // Aside turns the angle from the centre line into an arc length: 0.1 of a sector at a
        // distance of 40 is about 3.6 pixels. Wide shrinks from 6.5 at the middle to 0 at the
        // arm's tip and is negative beyond it.
        const double aside = std::abs(sector - arm) * 6.2832 / arms * out, wide = 6.5 * (1 - out / length);
        const double heart = 13 + 8 * ragged(x, y, 7, 914) - out;
        // The larger value joins the arms and the round heart into one opening. Deep is positive
        // inside and negative outside, so the tests below can use it for the lip and the plates
        // too.
        const double deep = std::max(wide - aside, heart);
        if (deep > 0)
            return deep > 7.5 ? amethyst[6]
                : deep > 4.5  ? amethyst[5]
                : deep > 2.6  ? amethyst[4]
                : deep > 1.2  ? amethyst[3]
                              : amethyst[1];
        if (out > length + 4)
            return clear;
        // The lip is pale only in the lower right quarter and dark elsewhere, which makes the
        // ground look raised.
        if (deep > -1.3)
            return down < 0 || across < 0 ? mix(soot, ink, 0.3) : pale;
        if (deep > -4 && out < length - 6)
            return with_alpha(bone, 200);
        return out < 34 + 12 * ragged(x, y, 11, 915) ? with_alpha(slate, 130) : clear;
    });
}

// Grass has turned to stone where it stood, in a circle around bare soot.
void grass_ring(canvas& c)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot(x - middle_x, (y - middle_y) / flat) + 8 * ragged(x, y, 13, 921);
        return out < 30 ? with_alpha(soot, 150) : out < 38 ? with_alpha(soot, 90) : out < 62 ? with_alpha(sulphur, 70) : clear;
    });
    // Rows go from top to bottom so that nearer tufts cover those behind them.
    for (int row = 8; row < c.height() - 2; ++row)
        for (int i = 0; i < 11; ++i) {
            const double x = c.random(4, c.width() - 4.0), across = x - middle_x, down = (row - middle_y) / flat;
            // Thick is 1 at a distance of 50 and falls to 0 at 37 and 63. It serves as the chance
            // of a tuft here and also makes tufts taller in the middle of the ring.
            const double out = std::hypot(across, down), thick = 1 - std::abs(out - 50) / 13;
            if (c.random() > thick)
                continue;
            // Blades lean away from the middle: 40 pixels to the right of it adds 2.5 pixels of
            // lean, before the random part.
            const double tall = 4 + 6 * thick * c.random(0.6, 1), lean = across / 16 + c.random(-1.5, 1.5);
            // The dark stroke comes first, one pixel to the right, so that the two halves of the
            // blade stay on top of it.
            c.line(x + 1, row, x + 1 + lean, row - tall + 1, mix(khaki[1], soot, 0.4));
            c.line(x, row, x + lean * 0.5, row - tall * 0.5, mix(sulphur, khaki[2], 0.45));
            c.line(x + lean * 0.5, row - tall * 0.5, x + lean, row - tall, i % 4 ? sulphur : pale);
        }
    crystal_flower(c, {middle_x, middle_y}, 19, 7, 0.4);
}

// A house has gone, and its floor lies bare: tiles and the foot of its walls. Ash has drifted in over the corners.
void vanished_house(canvas& c)
{
    constexpr int left = 18, top = 12, width = 108, height = 70, wall = 3, tile = 7, inner_wall = 64, bath = 32;
    const auto is_buried = [](int x, int y) {
        // 54 and 35 are half the width and height, so this is 0 at the middle and about 1 along
        // the outer walls. The limit for drift falls with its square, from 0.84 at the middle to
        // 0.5 at the walls, which keeps the rooms mostly open.
        const double to_the_middle = std::max(std::abs(x - middle_x) / 54, std::abs(y - middle_y) / 35);
        return clouds(x, y * 1.5, 30, 941) + 0.12 * (clouds(x, y * 2, 7, 942) - 0.5)
            > 0.84 - 0.34 * to_the_middle * to_the_middle;
    };
    c.each(left, top, width, height, [&](int x, int y) {
        const int across = x - left, down = y - top;
        // Looking one pixel along the diagonal both ways finds the border of a drift. Its inside
        // is clear, its lower right border pale, and the border where drift begins from the upper
        // left is a dark shade.
        if (is_buried(x, y))
            return is_buried(x + 1, y + 1) && is_buried(x - 1, y - 1) ? clear
                : is_buried(x - 1, y - 1)                             ? pale
                                                                      : with_alpha(soot, 190);
        // The upright wall leaves a doorway from 22 to 40 down. The level one stops at 92 across,
        // short of the outer wall, which leaves a way between the two rooms on the right.
        const bool is_partition = (across >= inner_wall && across < inner_wall + wall && (down < 22 || down > 40))
            || (across > inner_wall && down >= bath && down < bath + wall && across < 92);
        const bool is_outer = across < wall || down < wall || across >= width - wall || down >= height - wall;
        const bool is_door = down >= height - wall && across > 22 && across < 37;
        if ((is_outer || is_partition) && !is_door)
            return across % 13 == 0 || down % 11 == 10 ? mix(soot, stone[3], 0.4)
                : across == 0 || down == 0             ? mix(bone, pale, 0.5)
                                                       : mix(bone, stone[3], 0.45);
        // Joints come every seventh pixel, counted from the corner of the house and not of the
        // canvas, so they stay in step with the checks below if the house is moved.
        if (across % tile == 0 || down % tile == 0)
            return mix(soot, khaki[2], 0.5);
        const bool is_odd = (across / tile + down / tile) % 2;
        const double dirt = clouds(x, y, 12, 943) > 0.55 ? 0.5 : 0.24;
        const rgba boards = down % 4 ? mix(bark[3], khaki[3], 0.3) : mix(bark[1], soot, 0.5);
        // Right of the inner wall, the upper room gets tiles and the lower one boards, whose every
        // fourth row is a dark gap. The left side has a checked floor of its own.
        const rgba tiles = down < bath ? (is_odd ? paint[3] : linen[3]) : boards;
        return mix(across > inner_wall ? tiles
                : is_odd               ? mix(rust[3], khaki[3], 0.35)
                                       : mix(linen[3], khaki[3], 0.5),
            slate, dirt);
    });
}

// The sign at the end of the town has fallen into a puddle, which mirrors the sky around it.
void sunken_sign(canvas& c)
{
    const auto depth = [](int x, int y) {
        // Without noise, depth is 0.95 at the middle and reaches the shore value of 0.12 at an out
        // of 0.83, about 51 pixels to the side and 28 up or down.
        const double out = std::hypot((x - middle_x) / 62, (y - middle_y) / 34);
        return 0.95 - out + 0.4 * (hills(x, y * 1.7, 30, 951) - 0.5) + 0.12 * (hills(x, y * 2, 9, 952) - 0.5);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double deep = depth(x, y);
        if (deep < 0.12)
            return deep > 0.02 ? with_alpha(soot, 110) : clear;
        // A water pixel with land below or to its right is a lit shore. The next test finds land
        // above or to the left and makes it dark. Together they sink the puddle into the ground.
        if (depth(x, y + 1) < 0.12 || depth(x + 1, y) < 0.12)
            return mix(bone, pale, 0.4);
        if (depth(x, y - 2) < 0.12 || depth(x - 1, y) < 0.12)
            return soot;
        const double cloud = clouds(x, y * 4, 32, 953);
        const rgba sky = cloud > 0.6 ? mix(wool[4], stone[4], 0.5) : cloud > 0.48 ? wool[3] : mix(wool[2], wool[3], 0.4);
        // Glints lie in one row of four. The whole-number division gives nine neighbouring pixels
        // the same speck, so they come as short dashes.
        return y % 4 == 1 && speck(x / 9, y, 954) < 0.14 ? wool[5] : deep < 0.24 ? mix(sky, soot, 0.45) : sky;
    });
    constexpr int wide = 68, high = 26;
    // The sign is painted upright on a canvas of its own, so that writing and stroke are slanted
    // together when it is laid into the puddle.
    canvas plate(wide, high);
    plate.box(0, 0, wide, high, mix(soot, ink, 0.3));
    plate.box(1, 1, wide - 2, high - 2, mix(linen[4], khaki[4], 0.35));
    canvas name(canvas::text_width("MORVAST"), 5);
    name.text(0, 0, "MORVAST", soot);
    plate.draw(name.scaled(2), (wide - 2 * name.width()) / 2, (high - 10) / 2);
    plate.line(3, high - 4, wide - 4, 3, mix(crimson[4], rust[3], 0.4), 2);  // the town ends here
    c.line(96, 40, 122, 30, soot, 4);                                        // its post
    c.line(96, 39, 122, 29, steel[4], 2);
    c.each(20, 14, 104, 60, [&](int x, int y) {
        // Works backwards, from a pixel of the puddle to one of the sign, so the slanted sign gets
        // no holes. For x 66 and y 46, across is 34 and down is 10.
        const int across = int(x - 36 + 0.4 * (y - 36)), down = int(y - 40 + 0.16 * (x - 36));
        // This relies on get giving an alpha of 0 outside the plate. There, a pixel two rows below
        // the sign becomes its shadow.
        const rgba tone = plate.get(across, down);
        if (!tone.a)
            return plate.get(across, down - 2).a ? with_alpha(ink, 130) : clear;
        // Water starts around row 20 of the sign. The noise takes only x, so each column has a
        // single waterline: worn paint above, one bright row, then paint tinted by the water.
        const double sunk = down - 20 + 7 * (hills(x, 0, 14, 955) - 0.5);
        const rgba worn = hills(x, y, 9, 957) > 0.7 ? mix(tone, rust[3], 0.6) : tone;
        return sunk < 0                                ? worn
            : sunk < 1                                 ? wool[5]
            : y % 3 == 1 && speck(x / 6, y, 956) < 0.4 ? wool[4]
                                                       : mix(worn, wool[3], 0.62);
    });
}

// The dish that listened for an answer lies on its back, half under salt. Its far side faces the light.
void dish(canvas& c)
{
    constexpr rgba shell = mix(steel[5], linen[4], 0.5), shady = mix(steel[3], wool[3], 0.5), rim = mix(linen[5], khaki[5], 0.4),
                   salt = mix(linen[4], wool[4], 0.4), seam = mix(steel[2], wool[2], 0.5);
    constexpr double x0 = 70, y0 = 46, wide = 56, high = 36;
    // The ellipse is sheared, so the dish lies askew. Out is 1 at its outer edge, and the
    // thresholds for rim, seams and panels are shares of that.
    const auto out_at = [](int x, int y) { return std::hypot((x - x0) / wide, (y - y0 + 0.16 * (x - x0)) / high); };
    // Without noise the salt begins at y 88 on the left side and at y 54 for x 100, so it covers
    // the lower right.
    const auto is_buried = [](int x, int y) { return y + 0.34 * x + 15 * ragged(x, y, 19, 961) + 4 * ragged(x, y, 5, 962) > 88; };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = out_at(x, y);
        // Tested before the dish, so salt cuts it off. Only the top two rows of the salt near the
        // dish are painted; the rest is clear.
        if (is_buried(x, y))
            return !is_buried(x, y - 2) && out < 1.06 ? salt : clear;
        if (out > 1.07)
            return clear;
        if (out > 1)
            return mix(soot, wool[2], 0.5);
        if (out > 0.93)
            return x + 1.5 * y < x0 + 1.5 * y0 - 20 ? rim : mix(rim, shell, 0.6);
        // A hollow is dark on the side that the light comes from.
        const double light = ((x - x0) / wide + (y - y0) / high) * 0.6 + 0.1 * ragged(x, y * 2, 14, 963);
        // Angles count in tenths of a circle, and the added 10 keeps them positive. Whole numbers
        // are the borders between panels.
        const double turn = std::atan2((y - y0 + 0.16 * (x - x0)) / high, (x - x0) / wide) / 6.2832 * 10 + 10;
        // Multiplying by out turns the angle into a distance, so seams keep their width instead of
        // spreading towards the rim. They stop at 0.3, before they would run together.
        const bool is_seam = (out > 0.3 && std::abs(turn - std::round(turn)) * out < 0.03) || std::abs(out - 0.6) < 0.016;
        // Panel 6 spans -144 to -108 degrees, at the upper left, and panel 9 spans -36 to 0, at
        // the right. Only their parts outside the seam at 0.6 are gone.
        if (out > 0.6 && (int(turn) % 10 == 6 || int(turn) % 10 == 9))  // a panel has come off
            return is_seam ? seam : mix(soot, wool[1], 0.5);
        const rgba tone = light < -0.34 ? shady
            : light < -0.1              ? mix(shady, shell, 0.35)
            : light < 0.16              ? mix(shady, shell, 0.7)
                                        : shell;
        return is_seam ? mix(tone, seam, 0.45) : hills(x, y * 2, 16, 965) > 0.8 ? mix(tone, rust[4], 0.5) : tone;
    });
    for (const auto& [x, y] : {std::pair{26, 42}, {64, 12}, {108, 26}}) {
        c.line(x, y + 1, 76, 33, soot, 2);
        c.line(x, y, 76, 32, steel[5]);
    }
    // Comes after the struts and hides the place where they meet.
    c.box(71, 26, 10, 10, ink);
    c.box(72, 27, 8, 8, rust[4]);
    c.box(72, 27, 8, 2, rust[6]);
    c.box(75, 31, 3, 3, crimson[5]);
}

// Mushrooms stand in a ring around a spring and light the moss between them. They are as soft as they look.
void mushroom_ring(canvas& c)
{
    constexpr std::array moss_tones{mix(lamp[1], ink, 0.35), mix(lamp[1], violet[1], 0.3), mix(lamp[2], violet[1], 0.35)};
    const auto out_at = [](int x, int y) {
        return std::hypot(x - middle_x, (y - middle_y) / flat) + 9 * (clouds(x, y * 1.4, 20, 966) - 0.5)
            + 5 * ragged(x, y, 5, 967);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = out_at(x, y), leaf = 0.6 * hills(x, y * 1.6, 4, 968) + 0.4 * speck(x / 2, y, 969);
        if (out < 17) {
            const bool mirrors_the_sky = y % 4 == 1 && speck(x / 5, y, 964) < 0.3;
            // Water with shore two rows above it is darkest, which sets the pool below its far
            // bank. Otherwise it brightens towards the middle.
            return out_at(x, y - 2) >= 17 ? lamp[0]
                : mirrors_the_sky         ? lamp[5]
                : out < 8                 ? lamp[4]
                : out < 13                ? lamp[3]
                                          : lamp[2];
        }
        if (out < 19)
            return lamp[3];
        // Leaf noise pulls the border inwards, so the moss ends in a ragged fringe. The outer part
        // of it is half transparent.
        if (out > 62 - 14 * leaf)
            return clear;
        const double near = 1 - std::abs(out - 44) / 20;  // to the ring
        // The clamp keeps the index within the three tones. On the ring, where near is 1, a leaf
        // of 0.5 gives 1.9 and so tone 1, while 0.6 gives 2.12, which is cut to 2.
        const rgba tone = moss_tones[std::size_t(std::clamp(1.2 * near + 2.2 * leaf - 0.4, 0.0, 2.0))];
        return out > 54 - 8 * leaf ? with_alpha(tone, 150) : tone;
    });
    constexpr int count = 30;
    for (int i = 0; i < count; ++i) {  // those in front come last
        const int side = i % 2 ? 1 : -1;
        // Mushrooms come in pairs, left and right, from the back of the ring to its front. For i 0
        // and 1 the sine is 1 and down is -1; for 14 and 15 it is 0, at the sides; for 28 and 29
        // down is 1.
        const double turn = 1.5708 * side * (1 - 2.0 * (i / 2) / (count / 2 - 1)) + (side > 0 ? 0 : 3.1416);
        const double out = 44 + c.random(-4, 5), down = -std::abs(std::sin(turn)) * (i < count / 2 ? 1 : -1);
        const int x = int(middle_x + side * out * std::abs(std::cos(turn))), y = int(middle_y + flat * out * down);
        const int wide = c.random_whole(2, 4), tall = wide > 2 ? 4 : 3;
        // From here the order is glow, stem, cap: the shaded underside covers the top of the stem,
        // and the highlight takes the left half of the cap's top row.
        c.disk(x + 0.5, y + 1, wide + 2.5, 2.5, with_alpha(lamp[3], 120));
        c.box(x, y - tall + 1, wide > 2 ? 2 : 1, tall, mix(lamp[5], linen[5], 0.4));
        c.box(x - wide + 1, y - tall + 1, 2 * wide, 1, lamp[2]);
        c.box(x - wide + 1, y - tall, 2 * wide, 1, lamp[4]);
        c.box(x - wide + 2, y - tall - 1, 2 * wide - 2, 1, lamp[5]);
        c.box(x - wide + 2, y - tall - 1, wide - 1, 1, lamp[6]);
    }
}

// A blast has felled a stand of birches. They lie like the rays of a star, with their roots towards its middle.
void felled_ring(canvas& c)
{
    constexpr rgba bark_lit = mix(linen[6], khaki[6], 0.3), bark_dim = mix(linen[4], wool[4], 0.4), under = mix(soot, ink, 0.4);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot(x - middle_x, (y - middle_y) / flat) + 10 * ragged(x, y, 11, 981);
        return out < 20 ? with_alpha(soot, 220) : out < 26 ? with_alpha(soot, 130) : clear;
    });
    constexpr int trunks = 15;
    for (int i = 0; i < trunks; ++i) {
        // Each trunk has a slot of 24 degrees and is shifted by up to half of it as speck goes
        // from 0 to 1, so neighbours stay apart.
        const double turn = (i + 0.5 * speck(i, 0, 982)) / trunks * 6.2832, from = 25 + 7 * speck(i, 1, 982),
                     to = 54 + 16 * speck(i, 2, 982);
        const auto at = [&](double out) { return spot{middle_x + out * std::cos(turn), middle_y + flat * out * std::sin(turn)}; };
        // Half steps place the boxes close enough to leave no gaps. The scar below uses out / 2 as
        // a whole number, so four steps in a row share one.
        for (double out = from; out < to; out += 0.5) {
            const auto [x, y] = at(out);
            const int thick = out < from + 0.55 * (to - from) ? 3 : 2;
            const bool is_scar = speck(int(out / 2), i, 983) < 0.2;
            c.box(int(x), int(y) + thick, 2, 1, under);
            c.box(int(x), int(y), 2, thick, bark_dim);
            c.box(int(x), int(y), 2, 1, is_scar ? under : bark_lit);
        }
        // The two boughs fork to opposite sides. Their tips are moved at right angles to the
        // trunk, with the vertical part flattened like everything else on the ground.
        for (const double bough : {0.62, 0.8}) {
            const spot fork = at(from + bough * (to - from)), tip = at(to + 2);
            const double way = bough > 0.7 ? 5 : -6;
            c.line(fork.x, fork.y, tip.x - way * std::sin(turn), tip.y + way * flat * std::cos(turn), bark_dim);
        }
        const auto [x, y] = at(from - 1);  // roots
        c.disk(x + 1, y + 1, 3, 3, mix(rust[2], soot, 0.4));
        c.disk(x, y, 2, 2, mix(rust[3], khaki[4], 0.4));
    }
    crystal_flower(c, {middle_x, middle_y}, 19, 7, 0.4);
}

// A ship has stayed behind on the bottom of the river. Its ribs stand out of the mud along the keel.
void keel(canvas& c)
{
    constexpr rgba old = mix(bark[4], stone[4], 0.4), lit = mix(bark[6], linen[5], 0.4), dark = mix(bark[1], ink, 0.3),
                   mud = mix(earth[3], wool[3], 0.4);
    const auto half_at = [](double along) {
        // The hull is widest, 29, at 0.47 of its length. It is still about 11 wide at the left end
        // but closes at 0.97, and max keeps the root from going negative beyond that.
        return 29 * std::sqrt(std::max(0.0, 1 - std::pow(std::abs(2 * along - 0.94), 2.6)));
    };
    const auto spine = [](double along) { return spot{8 + 126 * along, 60 - 22 * along}; };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        // This undoes spine to find the place along the keel from x. The half width is held at 1
        // or more, because it reaches 0 near the right end.
        const double along = (x - 8) / 126.0, out = std::abs(y - spine(along).y) / std::max(1.0, half_at(along));
        return along < 0 || along > 1 || out > 1 + 0.3 * ragged(x, y, 9, 971) ? clear
            : out > 0.8                                                       ? with_alpha(dark, 80)
                        : with_alpha(dark, hills(x, y * 2, 17, 972) > 0.5 ? 150 : 110);
    });
    for (int rib = 0; rib < 12; ++rib) {
        const double along = 0.06 + rib * 0.08, half = half_at(along);
        const spot foot = spine(along);
        for (const int way : {-1, 1}) {
            // Way + 1 gives 0 or 2, so the two sides of a rib break independently. A broken rib
            // ends at 0.45 of the half width, others at 0.85 or more.
            const double left = speck(rib, way + 1, 973) < 0.2 ? 0.45 : 0.85 + 0.25 * speck(rib, way + 1, 974);
            // A step is at most 0.58 pixels, since half never exceeds 29, so ribs have no gaps.
            // The square in x bends them further to the right towards their tips.
            for (double up = 0; up < left; up += 0.02) {
                const int x = int(foot.x + 7 * up * up), y = int(foot.y + way * half * up);
                c.box(x + 1, y + 1, 3, 2, dark);
                c.box(x, y, 3, 1, up > left - 0.16 ? lit : old);
                c.box(x, y, 1, 1, lit);
            }
        }
    }
    // The keel is drawn after the ribs to cover their feet, from the dark underside up to the lit
    // top edge.
    c.line(spine(0).x, spine(0).y + 2, spine(1).x, spine(1).y + 2, dark, 4);
    c.line(spine(0).x, spine(0).y, spine(1).x, spine(1).y, old, 3);
    c.line(spine(0).x, spine(0).y - 1, spine(1).x, spine(1).y - 1, lit);
    for (int i = 0; i < 9; ++i)  // mud has washed over the keel
        c.disk(c.random(14, 128), c.random(44, 64), c.random(3, 7), c.random(1.5, 3), with_alpha(mud, 190));
}

// The crystal's light on the ground, in clear steps. Each ends in a fringe of pixels. The largest comes first.
void light_on_ground(canvas& c, int frame)
{
    // Frame 0 reaches half the width, frame 1 a quarter and frame 2 a sixth, all on a canvas of
    // the same size.
    const double reach = c.width() / 2.0 / (frame + 1);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot(x + 0.5 - c.width() / 2.0, (y + 0.5 - c.height() / 2.0) / 0.68) / reach;
        // The checkerboard shifts each limit by 0.04 either way: around 0.5, pixels alternate
        // between 0.46 and 0.54. The last limit of 0.96 becomes 1 at most, so the light ends
        // within reach.
        const double step = out + ((x + y) % 2 ? 0.04 : -0.04);
        return step < 0.28 ? with_alpha(white, 250)
            : step < 0.5   ? with_alpha(white, 180)
            : step < 0.73  ? with_alpha(white, 108)
            : step < 0.96  ? with_alpha(white, 46)
                           : clear;
    });
}

// A new mark needs a function that takes a canvas and a place in this list. Keel stands before
// felled_ring here, unlike in the code above.
constexpr void (*marks[])(canvas&) = {
    crater, star, grass_ring, vanished_house, sunken_sign, dish, mushroom_ring, keel, felled_ring};

}

void draw(album& art)
{
    // The marks take no frame number, unlike light_on_ground, so this lambda calls whichever
    // function it is given.
    art.draw_each("s_floor_ash_marks", marks, [](canvas& c, auto draw) { draw(c); });
    art.draw("s_floor_crystal_light", light_on_ground);
}

}
