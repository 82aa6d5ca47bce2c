/*
 * Builds three figures from small hand-placed shapes, measured in pixels from a point at their
 * feet or seat, with heights counted upwards. The standing one is put together from polygons that
 * are shaded separately; the two seated ones collect their shapes in a `silhouette`, whose lit
 * picture is then drawn. What is painted later covers what is there already, so the order of the
 * calls decides what lies in front. The landscape must therefore be on the canvas before a figure
 * is.
 */
#include "homecoming.h"

#include "belongings.h"
#include "silhouettes.h"

namespace {

// A `tone` of 0 is `m.dark`, 1 would be `m.haze`; the parts below stay between 0 and 0.7.
struct part {
    double tone;
    std::vector<spot> corners;  // `y` is the height above the feet
};

// Each part is rounded by itself.
void assemble(canvas& c, const mood& m, spot at, const disk_of_light& sun, const std::vector<part>& parts)
{
    const int side = lit_side(sun, at.x);
    for (const part& one : parts) {
        // A canvas for one part alone, because `round_off` shades whatever the canvas holds. On a
        // shared one the parts would melt into a single outline.
        canvas piece(wide, tall);
        std::vector<spot> spots;
        // Turns heights into rows, which grow downwards: with `at` = {240, 174} the corner {-14,
        // 73} lands on (226, 101).
        for (const spot& corner : one.corners)
            spots.push_back({at.x + corner.x, at.y - corner.y});
        piece.polygon(spots, mix(m.dark, m.haze, one.tone));
        round_off(piece, side, mix(m.haze, m.rim, 0.25), m.dark);
        c.draw(piece, 0, 0);
    }
}

// From behind, his weight on the left leg, the tail of his coat in the wind. The rifle hangs from his right shoulder.
void stand(canvas& c, const mood& m, spot at, const disk_of_light& sun)
{
    // The pack is lighter than the coat and the coat lighter than the straps, which keeps them
    // apart although they overlap.
    const double legs = 0.04, coat = 0.12, pack = 0.38;
    // Listed from back to front: legs, coat, arms, pack, straps, then neck and cap. Moving an
    // entry changes what it covers.
    assemble(c, m, at, sun,
        {
            {legs, {{4, 46}, {14, 44}, {17, 30}, {18, 22}, {15, 12}, {10, 12}, {8, 21}, {7, 30}}},
            {coat, {{9, 14}, {16, 14}, {17, 6}, {23, 3}, {24, 0}, {9, 0}, {10, 5}}},
            {legs, {{-13, 46}, {1, 46}, {-2, 30}, {-4, 22}, {-7, 12}, {-13, 12}, {-16, 21}, {-15, 30}}},
            {coat, {{-14, 14}, {-7, 14}, {-7, 5}, {-6, 0}, {-24, 0}, {-23, 3}, {-15, 7}}},
            {coat,
                {{-14, 73}, {13, 73}, {18, 64}, {14, 48}, {18, 32}, {20, 18}, {12, 21}, {5, 17}, {-3, 22}, {-11, 17}, {-22, 18},
                    {-34, 24}, {-22, 32}, {-14, 48}, {-18, 64}}},
            {0, {{-1, 46}, {1, 46}, {-3, 24}, {-11, 18}}},
            {0, {{9, 44}, {11, 44}, {13, 22}, {11, 22}}},
            {coat, {{-9, 73}, {-18, 71}, {-30, 55}, {-26, 45}, {-13, 38}, {-11, 47}, {-18, 53}, {-10, 62}}},
            {coat, {{9, 73}, {19, 71}, {27, 58}, {29, 41}, {20, 40}, {18, 54}, {11, 61}}},
            {coat + 0.2, {{21, 41}, {28, 41}, {29, 36}, {26, 33}, {21, 34}, {19, 37}}},
            {pack, {{-11, 69}, {10, 69}, {12, 64}, {12, 44}, {-13, 44}, {-13, 64}}},
            {pack + 0.16, {{-12, 69}, {11, 69}, {13, 58}, {-14, 58}}},
            {pack + 0.14, {{-7, 55}, {7, 55}, {7, 46}, {-7, 46}}},
            {pack + 0.32, {{-14, 45}, {13, 45}, {15, 41}, {13, 37}, {-14, 37}, {-16, 41}}},
            {0, {{-8, 59}, {-6, 59}, {-6, 37}, {-8, 37}}},
            {0, {{5, 59}, {7, 59}, {7, 37}, {5, 37}}},
            {0, {{-7, 82}, {7, 82}, {7, 74}, {-7, 74}}},
            {coat + 0.08, {{-10, 80}, {-9, 85}, {-6, 89}, {-2, 91}, {3, 91}, {7, 88}, {9, 84}, {11, 80}, {8, 79}}},
            {0, {{-10, 82}, {10, 82}, {11, 80}, {-10, 80}}},
        });
    scarf(c, int(at.x), int(at.y) - 79, 8, short_end::flies);
}

}

// The sling and the rifle come after the body, so they lie across the pack. The rifle ends 102 px
// above the feet, 11 px higher than the cap.
void homecomer(canvas& c, const mood& m, spot at, const disk_of_light& sun)
{
    stand(c, m, at, sun);
    const rgba sling = mix(leather[2], m.dark, 0.3);
    c.line(at.x - 12, at.y - 72, at.x + 14, at.y - 42, sling, 2);
    rifle(c, m, {at.x + 22, at.y - 36}, {at.x + 6, at.y - 102}, -1);
    stand_against(c, m, sun, at.x);
}

// He fishes; what he has caught is in the bucket behind him.
void resting_homecomer(canvas& c, const mood& m, spot at, const disk_of_light& sun)
{
    // The edge is 28 px from `at`, thus 14 px from the seat. The knees, at 24 and 26, are beyond
    // it, and the shins have negative heights because they hang below the seat.
    const spot seat{at.x + 14, at.y};
    silhouette him(seat, {sun.x + 70, sun.y - 50}, m.dark, m.rim);
    him.shape(steel[5], {{-40, 13}, {-36, 13}, {-38, 20}, {-44, 22}, {-49, 27}, {-48, 21}, {-52, 17}, {-45, 18}}, true);
    him.shape(steel[3], {{-44, 0}, {-47, 14}, {-30, 14}, {-33, 0}}, true);
    him.limb(steel[4], {{-46, 14, 1}, {-31, 14, 1}});
    // One leg is listed before the coat and the other after it, so that the coat comes between
    // them.
    him.limb(wool[2], {{0, 7, 6}, {13, 9, 5.6}, {24, 7, 4.4}, {26, -4, 4}, {24, -14, 2.8}});
    him.limb(leather[2], {{24, -16, 3.4}, {33, -18, 2.3}});
    him.shape(wool[4], {{-10, 0}, {-14, 14}, {-13, 29}, {-7, 39}, {3, 39}, {8, 31}, {8, 14}, {9, 0}});
    him.limb(wool[3], {{0, 7, 7}, {10, 9, 6.4}, {19, 7, 4.8}, {17, -4, 4.6}, {12, -15, 3}});
    him.limb(leather[2], {{12, -17, 3.6}, {21, -20, 2.5}});
    him.limb(wool[3], {{0, 38, 4}, {3, 44, 3.4}});
    him.head_in_helmet(6, 53);
    him.limb(bark[5], {{2, 15, 1.2}, {60, 46, 0.8}});  // his rod
    him.limb(wool[4], {{-4, 33, 5}, {0, 18, 4.4}, {13, 21, 3}});
    him.limb(skin[4], {{14, 21, 2.8}, {18, 23, 2.4}});
    c.draw(him.lit(), 0, 0);
    // The scarf gets its own canvas so that `darken_before` works on the scarf alone and not on
    // the landscape in `c`.
    canvas wool_scarf(wide, tall);
    scarf(wool_scarf, int(seat.x) + 1, int(seat.y) - 44, 6, short_end::flies);
    darken_before(wool_scarf, m.dark, 0.38, m.rim, [](int, int) { return 0.2; });
    c.draw(wool_scarf, 0, 0);
    // The line starts beside the tip of the rod, {60, 46}, and bulges by up to 4 px. Its last
    // pixel is at 65 across and 19 below the seat: over the middle of the float, one row above the
    // water. Rod, line and float have to be moved together.
    for (int down = 0; down < 66; ++down)
        c.set(int(seat.x) + 61 + int(5 * std::sin(down / 42.0)), int(seat.y) - 46 + down, with_alpha(m.rim, 130));
    const int x = int(seat.x) + 64, water_line = int(seat.y) + 20;
    // The ripple shares its row with the lowest row of the float and is drawn first, so the float
    // stays whole.
    c.box(x - 6, water_line + 4, 16, 1, with_alpha(m.rim, 110));
    c.box(x, water_line - 1, 3, 3, crimson[5]);
    c.box(x, water_line + 2, 3, 3, linen[5]);
}

// He sits on a log and looks at the hand on the neck of his guitar.
void playing_homecomer(canvas& c, const mood& m, spot at, const disk_of_light& sun)
{
    silhouette him(at, {sun.x - 46, sun.y - 50}, m.dark, m.rim);
    him.limb(bark[3], {{-18, 11, 2.6}, {-24, 20, 1.6}});
    him.shape(bark[3], {{-35, 13}, {-20, 14}, {-6, 13}, {12, 14}, {15, 8}, {12, 0}, {-35, 0}});
    // The grooves in the bark are shifted by their height, so they don't start in one column: at 4
    // the first runs from -24 to -4, the second, at 8.5, from -19.5 to 0.5.
    for (const double up : {4.0, 8.5})
        him.limb(bark[0], {{-28 + up, up, 0.7}, {-8 + up, up + 0.6, 0.7}});
    him.shape(wood[5], {{-38, 13}, {-33, 13}, {-30, 7}, {-33, 0}, {-38, 0}, {-41, 7}});
    him.shape(wood[2], {{-37, 9}, {-34, 9}, {-33, 6}, {-34, 3}, {-37, 3}, {-38, 6}});
    him.limb(wool[2], {{0, 17, 6}, {25, 19, 5}, {39, 4, 3.6}});
    him.limb(leather[2], {{39, 4, 3.6}, {48, 3, 2.6}});
    him.limb(wool[3], {{4, 48, 4.4}, {20, 38, 3.8}, {36, 44, 3}});
    him.shape(wool[3], {{-12, 12}, {-14, 28}, {-12, 46}, {-6, 55}, {4, 56}, {9, 48}, {9, 30}, {10, 12}});
    him.limb(wool[3], {{-2, 17, 7}, {20, 19, 5.6}, {17, 4, 4}});
    him.limb(leather[2], {{17, 3, 4}, {27, 1, 2.8}});
    him.bare_head(4, 64);
    c.draw(him.lit(), 0, 0);
    scarf(c, int(at.x), int(at.y) - 58, 6, short_end::flies);
    canvas wood_and_strings(wide, tall);
    guitar(wood_and_strings, m, {at.x - 9, at.y - 21}, {at.x + 49, at.y - 51});
    c.draw(wood_and_strings, 0, 0);
    // A second silhouette with the same origin and light, because the hands must lie over the
    // guitar and the body under it. They are placed by the line of the guitar: it rises from {-9,
    // 21} to {49, 51}, so it is about 44 high at 36 across, where the fingers are. Whoever moves
    // the guitar must move them too.
    silhouette hands(at, {sun.x - 46, sun.y - 50}, m.dark, m.rim);
    hands.limb(skin[4], {{33, 45, 2.6}, {36, 42, 2.4}});
    hands.limb(wool[4], {{-7, 49, 5}, {-12, 35, 4.4}, {4, 31, 3.2}});
    hands.limb(skin[4], {{5, 31, 2.8}, {10, 30, 2}});
    c.draw(hands.lit(), 0, 0);
}
