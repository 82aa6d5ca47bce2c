/*
 * Paints two evening scenes at fixed pixel positions: the window of a flat with a man in it, and a
 * quay with a grave under a street lamp. Each scene is a setting and a group that fits into it,
 * and the setting has to be drawn first, since later calls cover earlier ones. The window's
 * constants hold the first scene together. in_lamplight does so for the second, giving paving,
 * stones, rain and air the same cone of light. Gear is gathered on a canvas of its own, shaded
 * there and then laid over the picture.
 */
#include "town_evenings.h"

#include "belongings.h"
#include "silhouettes.h"

#include <algorithm>

namespace {

// Rows grow downwards, so the opening is 103 - 19 = 84 wide and 199 - 116 = 83 high. The bulb, the
// shelf and the columns of the flower box are plain numbers elsewhere, and have to be moved by
// hand when these change.
constexpr int wall_end = 117, sill = 199, lintel = 116, window_left = 19, window_right = 103;

// Concrete slabs with tarred joints. The last light of the evening lies on its edge.
void panel_wall(canvas& c, const mood& m)
{
    const rgba face = mix(m.dark, m.haze, 0.42), joint = mix(m.dark, m.haze, 0.14);
    c.each(0, 0, wall_end, tall, [&](int x, int y) {
        const double stain = hills(x, y * 0.3, 9, 31) + 0.3 * hills(x, y, 4, 32);
        // Asking hills for row 0 at every height keeps a drip in its column all the way down. It
        // fades over 50 rows: at row 224 half of it is left, which mixes in 0.15 of the dark.
        const double drip = y > sill && hills(x, 0, 5, 33) > 0.6 ? std::max(0.0, 1 - (y - sill) / 50.0) : 0;
        return mix(face, m.dark, 0.3 * drip + (stain > 0.95 ? 0.3 : stain > 0.72 ? 0.15 : 0));
    });
    // The joints are 133 rows apart, one storey, and window_of_flat sets the windows above and
    // below at the same distance.
    for (const int y : {92, 225})
        for (int x = 0; x < wall_end; ++x) {
            c.box(x, y, 1, 2, joint);
            c.set(x, y + 2, mix(face, m.haze, 0.3));
        }
    c.box(10, 0, 1, tall, joint);
    c.box(wall_end - 3, 0, 3, tall, mix(face, m.haze, 0.6));
    c.box(wall_end - 1, 0, 1, tall, mix(face, m.rim, 0.5));
}

// Nobody lives there any more.
void dark_window(canvas& c, const mood& m, int foot)
{
    constexpr int high = sill - lintel;
    // For the upper window `foot` is 66, so its top is at 66 - 83 = -17 and only the lower part is
    // in the picture.
    const int top = foot - high;
    c.box(window_left, top, window_right - window_left, high, mix(m.dark, m.haze, 0.12));
    c.polygon({{window_left + 44.0, top + 2.0}, {window_right - 3.0, top + 2.0}, {window_right - 3.0, top + 30.0},
                  {window_left + 44.0, top + 64.0}},
        mix(m.dark, m.haze, 0.42));  // a pane with the sky in it
    for (const int x : {window_left, window_left + 41, window_right - 3})
        c.box(x, top, 3, high, mix(m.dark, m.haze, 0.5));
    c.box(window_left - 3, foot, window_right - window_left + 6, 4, mix(m.dark, m.haze, 0.52));
    c.box(window_left - 3, foot + 3, window_right - window_left + 6, 1, m.dark);
}

// One sees the far wall of the room, with the light of a lamp on it.
void lit_room(canvas& c, const mood& m)
{
    constexpr spot bulb{76, 136};
    c.each(window_left, lintel, window_right - window_left, sill - lintel, [&](int x, int y) {
        // Brightness falls with the distance from the bulb, and a little noise roughens the
        // borders between the steps. At 42 pixels to the side it is about 0.5, and 5 * 0.5 picks
        // step 2. The cap of 0.99 keeps the index at 4, where a full 1 would read past the five
        // colours.
        const double lit = 1 - std::hypot(x - bulb.x, (y - bulb.y) * 0.9) / 84 + 0.05 * (hills(x, y, 13, 34) - 0.5);
        const rgba steps[] = {mix(candle[3], crimson[3], 0.4), candle[4], mix(candle[4], candle[5], 0.6), candle[5], candle[6]};
        return steps[std::size_t(5 * std::clamp(lit, 0.0, 0.99))];
    });
    const rgba thing = mix(candle[3], m.dark, 0.25);
    c.box(82, 168, 20, 31, thing);  // a shelf with books and a radio
    c.box(80, 166, 24, 2, mix(thing, m.dark, 0.3));
    for (const auto& [x, high] : {std::pair{83, 9}, {86, 11}, {89, 8}})
        c.box(x, 166 - high, 2, high, thing);
    c.box(93, 158, 9, 8, thing);
    c.line(100, 158, 96, 148, thing);
    c.line(bulb.x, lintel, bulb.x, bulb.y - 8, thing);
    c.polygon({{bulb.x - 9, bulb.y}, {bulb.x - 4, bulb.y - 8}, {bulb.x + 5, bulb.y - 8}, {bulb.x + 10, bulb.y}}, crimson[4]);
    c.box(int(bulb.x) - 3, int(bulb.y), 7, 2, linen[6]);
}

void window_frame(canvas& c, const mood& m)
{
    const rgba frame = mix(m.dark, m.haze, 0.5), inner = mix(candle[5], m.dark, 0.35);
    for (int y = lintel; y < sill; ++y) {  // curtains
        // A sine lets each hem waver by a pixel, and the left curtain also gains one every 16
        // rows, five by the bottom.
        const int left = 7 + int(2 * std::sin(y / 9.0)) + (y - lintel) / 16, right = 6 + int(2 * std::sin(y / 7.0 + 1));
        for (int i = 0; i < left; ++i)
            c.set(window_left + i, y, mix(crimson[i % 4 < 2 ? 4 : 3], m.dark, 0.25));
        for (int i = 0; i < right; ++i)
            c.set(window_right - 1 - i, y, mix(crimson[i % 4 < 2 ? 4 : 3], m.dark, 0.25));
    }
    c.box(window_left - 3, lintel - 3, window_right - window_left + 6, 3, frame);
    c.box(window_left - 3, lintel, 3, sill - lintel, frame);
    c.box(window_right, lintel, 3, sill - lintel, frame);
    c.box(window_left, lintel, window_right - window_left, 1, inner);
}

// Leaves grow upwards from `foot` column by column, and the blooms are set over them. The tallest
// leaves reach across the sill, so this has to come after window_sill.
void geraniums(canvas& c, const mood& m, int x, int foot)
{
    constexpr int length = 46;
    for (int i = 0; i < length; ++i) {
        const int high = 4 + int(7 * hills(i, 0, 5, 35));
        for (int up = 0; up < high; ++up)
            c.set(x + i, foot - up, mix(pine[up > high - 3 ? 5 : up % 3 + 2], m.dark, 0.25));
        // Below a speck of 5/12 the bound is negative and nothing hangs in that column, while 0.75
        // gives 9 - 5 = 4 pixels.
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
    c.box(34, sill + 9, 50, 9, mix(brick[4], m.dark, 0.4));  // flowers before it
    c.box(34, sill + 9, 50, 1, mix(brick[5], candle[5], 0.3));
    for (const int x : {38, 78})
        c.box(x, sill + 5, 2, 14, mix(steel[2], m.dark, 0.3));
    c.box(window_left - 6, sill, window_right - window_left + 12, 5, mix(m.dark, m.haze, 0.6));
    c.box(window_left - 6, sill, window_right - window_left + 12, 1, candle[5]);
    c.box(window_left - 6, sill + 4, window_right - window_left + 12, 2, m.dark);
}

constexpr spot street_lamp{66, 88};
// The cone's half width is 7 at the lamp and grows by 0.46 a row. Light is full within a quarter
// of it and gone at 1.25 times it: on row 138 half is 30, so it is full up to 7.5 pixels from the
// axis and ends at 37.5. Above the lamp there is none, and the division is skipped.
double in_lamplight(double x, double y)
{
    const double half = 7 + (y - street_lamp.y) * 0.46;
    return y < street_lamp.y ? 0 : std::clamp(1.25 - std::abs(x - street_lamp.x) / half, 0.0, 1.0);
}

void rain(canvas& c, const mood& m)
{
    for (int i = 0; i < 300; ++i) {
        const int x = int(speck(i, 1, 36) * wide), y = int(speck(i, 2, 36) * tall), length = 5 + int(5 * speck(i, 3, 36));
        // The start of a drop decides for its whole length, so a streak that crosses the edge of
        // the cone does not change its brightness.
        const bool lit = y < 218 && in_lamplight(x, y) > 0;
        c.line(x, y, x - length / 4, y + length, with_alpha(lit ? candle[6] : m.rim, lit ? 110 : 30));
    }
}

void lamp_post(canvas& c, const mood& m)
{
    const rgba iron = mix(steel[2], m.dark, 0.2), edge = mix(steel[4], candle[5], 0.4);
    c.box(16, 96, 4, 112, iron);
    c.box(19, 96, 1, 112, edge);
    c.box(13, 200, 10, 9, iron);
    // The arm rises along a sine that ends just past its peak, at column 16 + 50 = 66. That is the
    // column of street_lamp, but written out here and in the lantern below, so both must follow if
    // the lamp moves.
    for (int i = 0; i <= 50; ++i)
        c.box(16 + i, 96 - int(std::lround(14 * std::sin(i / 50.0 * 1.7))), 2, 3, iron);
    c.polygon({{52, 84}, {56, 79}, {76, 79}, {80, 84}, {78, 87}, {54, 87}}, iron);
    c.box(56, 86, 20, 2, candle[6]);
}

void street_sign(canvas& c, int x, int foot)
{
    c.box(x - 2, foot - 88, 5, 88, steel[4]);
    c.box(x + 1, foot - 88, 2, 88, steel[3]);
    c.box(x - 26, foot - 57, 54, 14, linen[5]);
    c.box(x - 25, foot - 56, 52, 12, blue[3]);
    // The name gets a canvas of its own so that it can be turned as one piece. At 44 wide it
    // leaves 4 pixels on either side of the blue field, and a longer name needs new numbers.
    canvas name(44, 5);
    name.text(0, 0, "LAKE STREET", linen[5]);
    c.draw(name, x - 21, foot - 52, true);  // as the whole view is mirrored
}

// `y` is the upper edge of the front face at its left end, and `lean` is how much lower the right
// end lies. Front, top and right end are separate polygons that share their corners.
void kerbstone(canvas& c, double x, double y, double length, double lean)
{
    const double end = x + length, low = y + lean;
    c.polygon({{x, y}, {end, low}, {end, low + 8}, {x, y + 8}}, stone[3]);
    c.polygon({{x, y}, {x + 4, y - 4}, {end + 4, low - 4}, {end, low}}, stone[5]);
    c.polygon({{end, low}, {end + 4, low - 4}, {end + 4, low + 4}, {end, low + 8}}, stone[2]);
}

void carnations(canvas& c, int x, int foot)
{
    for (int i = 0; i < 7; ++i) {
        const int bloom = x - 8 + i * 3, top = foot - 20 - int(9 * speck(i, 1, 35));
        c.line(x, foot - 1, bloom, top, moss[4]);
        c.box(bloom - 1, top - 2, 4, 3, crimson[4]);
        c.box(bloom, top - 2, 2, 1, crimson[6]);
    }
    // The jar is only partly opaque and comes after the stems, which therefore show through it.
    c.box(x - 3, foot - 8, 8, 11, with_alpha(lamp[5], 150));  // a jar
}

void candle_behind_glass(canvas& c, int x, int foot)
{
    c.box(x, foot - 8, 7, 8, crimson[4]);
    c.box(x + 2, foot - 6, 3, 5, fire[5]);
    c.box(x, foot - 9, 7, 1, brass[4]);
    fire_light(c, x + 3, foot - 4, 20, crimson[6]);
}

void lamplight(canvas& c)
{
    c.each(0, int(street_lamp.y), 200, 138, [](int x, int y) {
        const double lit = in_lamplight(x, y);
        // Rounding up makes four flat steps of light instead of a smooth fade: 0.3 becomes 2 of 4,
        // an alpha of 26, and the brightest is 52.
        return lit > 0 ? with_alpha(candle[5], 13 * int(std::ceil(4 * lit))) : clear;
    });
    fire_light(c, street_lamp.x, street_lamp.y, 44, candle[6]);
}

}

void window_of_flat(canvas& c, const mood& m, const disk_of_light&)
{
    panel_wall(c, m);
    dark_window(c, m, sill - 133);
    dark_window(c, m, sill + 133);
    lit_room(c, m);
    window_frame(c, m);
    window_sill(c, m);
    geraniums(c, m, 36, sill + 9);
    fire_light(c, 66, 160, 88, candle[5]);
}

// He sits in the window with a mug, his back against its frame and one knee drawn up.
void resting_in_window(canvas& c, const mood& m, spot at, const disk_of_light&)
{
    // The points count from `at`, upwards, against the rows of the canvas. The rim of the mug at
    // 40 is thus on row at.y - 40, and the steam below starts two rows higher.
    silhouette him(at, {82, 120}, m.dark, candle[6]);
    him.limb(wool[2], {{2, 6, 6}, {28, 9, 4.6}, {50, 4, 3.4}});
    him.limb(leather[2], {{50, 4, 3.6}, {53, 12, 2.6}});
    him.shape(wool[3], {{-9, 0}, {-11, 14}, {-13, 30}, {-9, 39}, {1, 39}, {6, 31}, {7, 16}, {9, 0}});
    him.limb(wool[3], {{2, 6, 6.4}, {21, 25, 5}, {31, 4, 3.8}});
    him.limb(leather[2], {{31, 3.5, 3.8}, {41, 2, 2.6}});
    him.limb(skin[3], {{-4, 38, 4}, {-3, 47, 5}});
    him.shape(skin[3], {{-6, 56}, {5, 55}, {6, 50}, {9, 47}, {6, 45}, {5, 40}, {-2, 38}, {-7, 43}});
    him.shape(bark[2], {{-11, 44}, {-12, 54}, {-7, 60}, {1, 60}, {7, 55}, {1, 54}, {-3, 50}, {-4, 44}});
    him.limb(wool[4], {{-5, 33, 4.8}, {4, 18, 4.2}, {19, 31, 3}});
    him.shape(linen[4], {{20, 40}, {27, 40}, {27, 31}, {20, 31}}, true);
    him.limb(skin[4], {{20, 32, 2.6}, {24, 34, 2.2}});
    c.draw(him.lit(), 0, 0);
    for (int up = 0; up < 20; ++up)  // steam
        c.box(int(at.x) + 23 + int(std::lround(2.2 * std::sin(up * 0.5))), int(at.y) - 42 - up, up % 5 < 3 ? 2 : 1, 1,
            with_alpha(linen[6], 210 - up * 9));
    scarf(c, int(at.x) - 4, int(at.y) - 42, 6, true, 0);
    // On a canvas of their own, rifle and helmet can be darkened without touching the room behind
    // them.
    canvas armour(wide, tall);
    rifle(armour, m, {91, sill - 1.0}, {91, sill - 57.0});
    helmet(armour, m, 91, sill - 66);
    darken_before(armour, m.dark, 0.5, candle[6], [](int, int) { return 0.3; });
    c.draw(armour, 0, 0);
}

void embankment(canvas& c, const mood& m, const disk_of_light&)
{
    constexpr int back = 205, edge = 228, end = 151, course = 13, block = 34;
    c.each(0, back, end, edge - back, [&](int x, int y) {  // flagstones
        if (x > 128 + y - back)
            return clear;
        // The joints fan out from column 60 towards the viewer: 19 pixels apart on row 205, about
        // 28 on row 225. Column 60 itself is never shifted.
        const bool joint = (x - (y - back) * (x - 60) / 60) % 19 == 0 || y == 214;
        const rgba face = mix(mix(m.dark, m.haze, 0.4), candle[4], 0.5 * std::ceil(3 * in_lamplight(x, 214)) / 3);
        return joint ? mix(face, m.dark, 0.4) : face;
    });
    c.each(0, edge, end, tall - edge, [&](int x, int y) {  // the wall of the quay
        // Each course moves its joints by half a block, 17 pixels, and `along / block` numbers the
        // blocks, so that a block has one shade throughout.
        const int row = (y - edge) / course, along = x + row * block / 2;
        const rgba face = mix(m.dark, m.haze, 0.16 + 0.1 * speck(along / block, row, 3));
        return (y - edge) % course == 0 || along % block == 0 ? mix(face, m.dark, 0.5) : face;
    });
    for (int x = 0; x < end; ++x)
        c.box(x, edge - 1, 1, 2, mix(mix(m.dark, m.haze, 0.7), candle[6], 0.75 * in_lamplight(x, 214)));
}

void street_grave(canvas& c, const mood& m, spot at, const disk_of_light&)
{
    const int x = int(at.x), foot = int(at.y);
    lamp_post(c, m);
    canvas things(wide, tall);
    street_sign(things, x, foot);
    helmet(things, m, x, foot - 98);
    scarf(things, x, foot - 84, 5, false, 40);
    rifle(things, m, {x + 42.0, foot - 2.0}, {x + 25.0, foot - 62.0});
    // The two stones at the back come first, so that the tops of the front row cover their lower
    // edges.
    kerbstone(things, x - 24, foot - 11, 22, 0);
    kerbstone(things, x + 2, foot - 12, 24, 1);
    kerbstone(things, x - 34, foot - 3, 26, 0);
    kerbstone(things, x - 6, foot - 3, 26, 0);
    kerbstone(things, x + 22, foot - 2, 17, 2);
    darken_before(things, m.dark, 0.3, candle[6], [](int px, int py) { return 0.75 * in_lamplight(px, py); });
    c.draw(things, 0, 0);
    carnations(c, x - 36, foot);
    // The cone goes over everything that stands in it; candle and rain follow, so it does not tint
    // them.
    lamplight(c);
    candle_behind_glass(c, x + 3, foot + 7);
    rain(c, m);
}
