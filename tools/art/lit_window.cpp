/*
 * Paints the wall of a house along the left of the picture, with one lit window between two dark
 * ones, and separately a man resting in the lit one. window_of_flat goes from the bare wall to
 * what hangs or stands before it, and casts the warm light over the result. resting_in_window has
 * to be called after it, because lit_room fills the whole opening and would cover him. The
 * constants below place the opening, but the lamp, shelf, washing and flowers have numbers of
 * their own that must be moved along with them.
 */
#include "lit_window.h"

#include "belongings.h"
#include "silhouettes.h"

#include <algorithm>

namespace {

// wall_end, window_foot and window_right are the first row or column past the end, so sizes are
// plain differences: the opening is 84 wide and 83 high.
constexpr int wall_end = 117, window_foot = 199, lintel = 116, window_left = 19, window_right = 103;

// Concrete slabs with tarred joints. The last light of the evening lies on its edge.
void panel_wall(canvas& c, const mood& m)
{
    const rgba face = mix(m.dark, m.haze, 0.42), joint = mix(m.dark, m.haze, 0.14);
    c.each(0, 0, wall_end, tall, [&](int x, int y) {
        // Squeezing y makes the large stains taller than wide, and the finer noise frays their
        // edges.
        const double stain = hills(x, y * 0.3, 9, 31) + 0.3 * hills(x, y, 4, 32);
        // Only some columns below the window drip, and each drip fades out over 50 rows: at row
        // 224 half of it is left, which adds 0.15 to the darkening.
        const double drip = y > window_foot && hills(x, 0, 5, 33) > 0.6 ? std::max(0.0, 1 - (y - window_foot) / 50.0) : 0;
        return mix(face, m.dark, 0.3 * drip + (stain > 0.95 ? 0.3 : stain > 0.72 ? 0.15 : 0));
    });
    for (const int y : {92, 225})
        for (int x = 0; x < wall_end; ++x) {
            c.box(x, y, 1, 2, joint);
            c.set(x, y + 2, mix(face, m.haze, 0.3));
        }
    c.box(10, 0, 1, tall, joint);
    c.box(wall_end - 3, 0, 3, tall, mix(face, m.haze, 0.6));
    // Overwrites the last of the three light columns just drawn, so the brightest line is the very
    // corner.
    c.box(wall_end - 1, 0, 1, tall, mix(face, m.rim, 0.5));
}

// It has climbed the corner of the house, and its leaves catch the last light.
void ivy_on_corner(canvas& c, const mood& m)
{
    for (int y = 24; y < tall; ++y) {
        // Noise below about 0.35 gives 0, bare wall, and above about 0.73 gives full growth.
        const double clumps = std::clamp(2.6 * hills(y, 0, 46, 55) - 0.9, 0.0, 1.0);  // with bare wall between them
        // The ivy thins out towards the top: growth starts from nothing at row 24 and has its full
        // width from row 114 down.
        const double grown = clumps * std::min(1.0, (y - 24) / 90.0), wide_as = 15 * hills(y, 0, 17, 51) + 7 * hills(y, 0, 6, 52);
        const int from = wall_end - int(grown * wide_as), until = wall_end + int(grown * (2 + 8 * hills(y, 9, 9, 53)));
        for (int x = from; x < until; ++x) {
            // Both coordinates are halved, so a leaf is 2 x 2 pixels. Every second pair of rows is
            // shifted by one column, which keeps the leaves from lining up in a grid.
            const double leaf = speck((x + y / 2 % 2) / 2, y / 2, 54);
            // Gaps are left only where the wall is behind them; past the corner the leaves stay
            // closed.
            if (leaf > 0.9 && x < wall_end)
                continue;
            // The outermost three columns take the lighter green, and some leaves among them the
            // colour of the rim as well.
            const rgba tone = mix(pine[x > until - 4 ? 4 : leaf < 0.4 ? 2 : 3], m.dark, 0.35);
            c.set(x, y, x > until - 4 && leaf < 0.4 ? mix(tone, m.rim, 0.45) : tone);
        }
    }
}

// Nobody lives there any more.
void dark_window(canvas& c, const mood& m, int foot)
{
    // The same size as the lit window. With the feet that window_of_flat passes, 66 and 332, the
    // upper one begins at row -17 and the lower one at 249, so the edges of the picture cut both.
    constexpr int high = window_foot - lintel;
    const int top = foot - high;
    c.box(window_left, top, window_right - window_left, high, mix(m.dark, m.haze, 0.12));
    for (int y = top + 1; y < foot; ++y) {  // the sky in its panes
        const double down = double(y - top) / high;
        const rgba evening = down < 0.4 ? mix(m.sky[1], m.sky[2], down * 2)
            : down < 0.7                ? mix(m.sky[2], m.sky[3], 0.35)
                                        : mix(m.sky[2], m.sky[3], 0.7);
        // The reflection loses a column every three rows, from 36 down to 9 in the right pane and
        // from 30 to 3 in the left, which gives it a slanting edge.
        const int slant = (y - top) / 3;
        c.box(window_left + 44, y, 36 - slant, 1, mix(evening, m.dark, 0.25));
        c.box(window_left + 3, y, std::max(0, 30 - slant), 1, mix(evening, m.dark, 0.55));
    }
    for (const int x : {window_left, window_left + 41, window_right - 3})
        c.box(x, top, 3, high, mix(m.dark, m.haze, 0.5));
    c.box(window_left - 3, foot, window_right - window_left + 6, 4, mix(m.dark, m.haze, 0.52));
    c.box(window_left - 3, foot + 3, window_right - window_left + 6, 1, m.dark);
}

// One sees the far wall of the room, with the light of a lamp on it.
void lit_room(canvas& c, const mood& m)
{
    constexpr spot bulb{76, 136};
    c.each(window_left, lintel, window_right - window_left, window_foot - lintel, [&](int x, int y) {
        // Brightness falls with the distance from the bulb, and a little noise roughens the
        // borders between the steps. A point 42 columns to the left gets about 0.5, which picks
        // the third of the five colours.
        const double lit = 1 - std::hypot(x - bulb.x, (y - bulb.y) * 0.9) / 84 + 0.05 * (hills(x, y, 13, 34) - 0.5);
        const rgba steps[] = {mix(candle[3], crimson[3], 0.4), candle[4], mix(candle[4], candle[5], 0.6), candle[5], candle[6]};
        // The upper limit of 0.99 keeps the index at 4 even right at the bulb, where 1 would reach
        // past the array.
        return steps[std::size_t(5 * std::clamp(lit, 0.0, 0.99))];
    });
    const rgba thing = mix(candle[3], m.dark, 0.25);
    c.box(82, 168, 20, 31, thing);  // a shelf
    c.box(80, 166, 24, 2, mix(thing, m.dark, 0.3));
    c.line(bulb.x, lintel, bulb.x, bulb.y - 8, thing);
    c.polygon({{bulb.x - 9, bulb.y}, {bulb.x - 4, bulb.y - 8}, {bulb.x + 5, bulb.y - 8}, {bulb.x + 10, bulb.y}}, crimson[4]);
    c.box(int(bulb.x) - 3, int(bulb.y), 7, 2, linen[6]);
}

void window_frame(canvas& c, const mood& m)
{
    const rgba frame = mix(m.dark, m.haze, 0.5), inner = mix(candle[5], m.dark, 0.35);
    for (int y = lintel; y < window_foot; ++y) {  // curtains
        // Each curtain sways by a sine of its own, so the two don't mirror each other, and gains
        // up to 5 columns towards the sill.
        const int left = 7 + int(2 * std::sin(y / 9.0)) + (y - lintel) / 16, right = 6 + int(2 * std::sin(y / 7.0 + 1));
        for (int i = 0; i < left; ++i)
            c.set(window_left + i, y, mix(crimson[i % 4 < 2 ? 4 : 3], m.dark, 0.25));
        for (int i = 0; i < right; ++i)
            c.set(window_right - 1 - i, y, mix(crimson[i % 4 < 2 ? 4 : 3], m.dark, 0.25));
    }
    c.box(window_left - 3, lintel - 3, window_right - window_left + 6, 3, frame);
    c.box(window_left - 3, lintel, 3, window_foot - lintel, frame);
    c.box(window_right, lintel, 3, window_foot - lintel, frame);
    c.box(window_left, lintel, window_right - window_left, 1, inner);
}

// It has not quite dried.
void washing(canvas& c, const mood& m)
{
    // The rope hangs at row 76 at both ends and sags to 81 in the middle, at x = 61.
    const auto rope = [](int x) { return 76 + int(std::lround(5 * std::sin((x - 14) / 94.0 * 3.14))); };
    // Corners count from the first peg, with y upwards, so the cloth has negative heights. The
    // first two must be the pegged ones, because the second peg is placed by corners[1].
    const auto hanging = [&](int x, const std::vector<spot>& corners, rgba colour) {
        const spot peg{double(x), double(rope(x))};
        draw_contours(c, peg, {{mix(colour, m.dark, 0.3), corners, true}});
        c.box(x, int(peg.y) - 1, 1, 3, linen[5]);
        c.box(x + int(corners[1].x) - 1, int(peg.y) - 1, 1, 3, linen[5]);
    };
    for (int x = 14; x < 109; ++x)
        c.set(x, rope(x), mix(m.haze, m.rim, 0.3));
    hanging(24, {{0, 0}, {14, 0}, {19, -7}, {15, -10}, {13, -8}, {13, -25}, {1, -25}, {1, -8}, {-1, -10}, {-5, -7}}, blue[5]);
    hanging(48, {{0, 0}, {13, 0}, {14, -27}, {8, -27}, {7, -10}, {5, -27}, {-1, -27}}, khaki[4]);
    hanging(71, {{0, 0}, {5, 0}, {5, -11}, {9, -13}, {8, -16}, {0, -15}}, linen[5]);
    hanging(82, {{0, 0}, {5, 0}, {5, -11}, {9, -13}, {8, -16}, {0, -15}}, linen[5]);
}

void geraniums(canvas& c, const mood& m, int x, int foot)
{
    constexpr int length = 46;
    for (int i = 0; i < length; ++i) {
        // Leaves rise at least 4 rows; the top two rows of each column are lighter.
        const int high = 4 + int(7 * hills(i, 0, 5, 35));
        for (int up = 0; up < high; ++up)
            c.set(x + i, foot - up, mix(pine[up > high - 3 ? 5 : up % 3 + 2], m.dark, 0.25));
        // With a speck of 0.5 one pixel hangs over; below about 0.42 none does.
        for (int down = 0; down < 12 * speck(i, 3, 35) - 5; ++down)  // some hang over
            c.set(x + i, foot + 1 + down, mix(pine[3], m.dark, 0.3));
    }
    for (int i = 0; i < 11; ++i) {
        const int left = x + 1 + i * 4, top = foot - 5 - int(7 * speck(i, 2, 35));
        c.box(left, top, 3, 3, mix(crimson[4], m.dark, 0.1));
        c.box(left, top, 2, 1, crimson[6]);
    }
}

void window_sill(canvas& c, const mood& m)
{
    c.box(34, window_foot + 9, 50, 9, mix(brick[4], m.dark, 0.4));  // flowers before it
    c.box(34, window_foot + 9, 50, 1, mix(brick[5], candle[5], 0.3));
    for (const int x : {38, 78})
        c.box(x, window_foot + 5, 2, 14, mix(steel[2], m.dark, 0.3));
    // Painted after the brackets, whose top row disappears under the dark line below the sill.
    c.box(window_left - 6, window_foot, window_right - window_left + 12, 5, mix(m.dark, m.haze, 0.6));
    c.box(window_left - 6, window_foot, window_right - window_left + 12, 1, candle[5]);
    c.box(window_left - 6, window_foot + 4, window_right - window_left + 12, 2, m.dark);
}

}

void window_of_flat(canvas& c, const mood& m, const disk_of_light&)
{
    panel_wall(c, m);
    dark_window(c, m, window_foot - 133);
    dark_window(c, m, window_foot + 133);
    ivy_on_corner(c, m);
    washing(c, m);
    lit_room(c, m);
    window_frame(c, m);
    window_sill(c, m);
    geraniums(c, m, 36, window_foot + 9);
    fire_light(c, 66, 160, 88, candle[5]);
}

// He sits in the window with a mug, his back against its frame and one knee drawn up.
void resting_in_window(canvas& c, const mood& m, spot at, const disk_of_light&)
{
    silhouette him(at, {82, 120}, m.dark, candle[6]);
    // Built from back to front: the outstretched leg, the body, the raised knee, the head, and
    // then the arm with the mug. The hand follows the mug so that it lies over it.
    him.limb(wool[2], {{2, 6, 6}, {28, 9, 4.6}, {50, 4, 3.4}});
    him.limb(leather[2], {{50, 4, 3.6}, {53, 12, 2.6}});
    him.shape(wool[3], {{-9, 0}, {-11, 14}, {-13, 30}, {-9, 39}, {1, 39}, {6, 31}, {7, 16}, {9, 0}});
    him.limb(wool[3], {{2, 6, 6.4}, {21, 25, 5}, {31, 4, 3.8}});
    him.limb(leather[2], {{31, 3.5, 3.8}, {41, 2, 2.6}});
    him.bare_head(-1, 48);
    him.limb(wool[4], {{-5, 33, 4.8}, {4, 18, 4.2}, {19, 31, 3}});
    him.shape(linen[4], {{20, 40}, {27, 40}, {27, 31}, {20, 31}}, true);
    him.limb(skin[4], {{20, 32, 2.6}, {24, 34, 2.2}});
    c.draw(him.lit(), 0, 0);
    // Starts two rows above the rim of the mug, sways by up to 2 columns, and thins from an alpha
    // of 210 to 39 over its 20 rows.
    for (int up = 0; up < 20; ++up)  // steam
        c.box(int(at.x) + 23 + int(std::lround(2.2 * std::sin(up * 0.5))), int(at.y) - 42 - up, up % 5 < 3 ? 2 : 1, 1,
            with_alpha(linen[6], 210 - up * 9));
    scarf(c, int(at.x) - 4, int(at.y) - 42, 6, short_end::hangs, 0);
    // Helmet and rifle get a canvas of their own, so that the darkening is worked out on them
    // alone and the man and the room keep their colours.
    canvas armour(wide, tall);
    helmet(armour, m, 88, 157);  // on the shelf
    rifle(armour, m, {95, window_foot - 1.0}, {98, window_foot - 56.0}, -1);
    darken_before(armour, m.dark, 0.5, candle[6], [](int, int) { return 0.3; });
    c.draw(armour, 0, 0);
}
