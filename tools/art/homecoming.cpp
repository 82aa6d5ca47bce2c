#include "homecoming.h"

#include "belongings.h"
#include "contours.h"

namespace {

struct part {
    double tone;
    std::vector<spot> corners;  // `y` is the height above the feet
};

// Each part is rounded by itself.
void assemble(canvas& c, const mood& m, spot at, const disk_of_light& sun, const std::vector<part>& parts)
{
    const int side = lit_side(sun, at.x);
    for (const part& one : parts) {
        canvas piece(wide, tall);
        std::vector<spot> spots;
        for (const spot& corner : one.corners)
            spots.push_back({at.x + corner.x, at.y - corner.y});
        piece.polygon(spots, mix(m.dark, m.haze, one.tone));
        round_off(piece, side, mix(m.haze, m.rim, 0.25), m.dark);
        c.draw(piece, 0, 0);
    }
}

// From behind, his weight on the left leg, the tail of his coat in the wind. He holds the rifle in the right hand.
void stand(canvas& c, const mood& m, spot at, const disk_of_light& sun, const part& right_arm)
{
    const double legs = 0.04, coat = 0.12, pack = 0.38;
    assemble(c, m, at, sun,
        {
            {legs, {{3, 46}, {14, 44}, {17, 29}, {15, 13}, {8, 13}, {7, 27}}},
            {coat, {{8, 15}, {16, 15}, {16, 6}, {22, 3}, {23, 0}, {8, 0}}},
            {legs, {{-13, 46}, {2, 46}, {0, 30}, {-3, 13}, {-12, 13}, {-15, 29}}},
            {coat, {{-13, 15}, {-3, 15}, {-3, 6}, {0, 3}, {0, 0}, {-15, 0}, {-14, 6}}},
            {coat,
                {{-14, 73}, {13, 73}, {18, 64}, {14, 48}, {17, 35}, {18, 25}, {10, 28}, {4, 23}, {-3, 29}, {-11, 22}, {-21, 25},
                    {-31, 30}, {-21, 37}, {-14, 48}, {-18, 64}}},
            {0, {{-1, 46}, {1, 46}, {-3, 30}, {-10, 24}}},
            {0, {{9, 44}, {11, 44}, {12, 29}, {10, 29}}},
            {coat, {{-10, 73}, {-17, 71}, {-24, 56}, {-22, 43}, {-17, 42}, {-17, 55}, {-10, 63}}},
            right_arm,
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
    scarf(c, int(at.x), int(at.y) - 79, 8, false);
}

}

void homecomer(canvas& c, const mood& m, spot at, const disk_of_light& sun)
{
    stand(c, m, at, sun, {0.12, {{9, 73}, {16, 71}, {24, 55}, {24, 44}, {19, 43}, {17, 53}, {9, 62}}});
    rifle(c, m, {at.x + 11, at.y - 58}, {at.x + 49, at.y - 18});
    assemble(c, m, at, sun, {{0.6, {{20, 50}, {26, 49}, {29, 43}, {25, 39}, {19, 42}}}});  // his glove
    stand_against(c, m, sun, at.x);
}

void resting_homecomer(canvas& c, const mood& m, spot at, const disk_of_light& sun)
{
    const double legs = 0.1, coat = 0.18, pack = 0.34;
    const spot seat{at.x + 14, at.y};
    assemble(c, m, seat, sun,
        {
            {pack, {{-35, 0}, {-37, 8}, {-34, 21}, {-20, 22}, {-17, 12}, {-17, 0}}},
            {pack + 0.12, {{-37, 21}, {-34, 27}, {-20, 28}, {-16, 23}, {-20, 19}, {-34, 18}}},
            {0, {{-36, 12}, {-18, 13}, {-18, 11}, {-36, 10}}},
            {legs, {{0, 11}, {22, 11}, {26, 6}, {29, -17}, {22, -18}, {18, 0}, {0, 1}}},
            {coat, {{22, -15}, {29, -14}, {31, -19}, {38, -21}, {38, -25}, {21, -25}}},
            {coat, {{-11, 0}, {-14, 10}, {-14, 24}, {-11, 33}, {-5, 38}, {5, 38}, {9, 32}, {10, 18}, {12, 8}, {9, 0}}},
            {legs, {{-4, 12}, {17, 13}, {21, 8}, {21, -15}, {14, -16}, {13, 1}, {-4, 0}}},
            {coat, {{13, -12}, {21, -12}, {22, -18}, {29, -20}, {29, -24}, {13, -24}}},
            {coat + 0.06, {{-7, 34}, {-1, 35}, {3, 22}, {16, 17}, {16, 12}, {-1, 15}, {-6, 21}}},
            {0, {{-4, 48}, {9, 48}, {12, 43}, {9, 38}, {-4, 38}}},
            {coat + 0.08, {{-9, 45}, {-9, 50}, {-6, 55}, {-1, 58}, {4, 58}, {9, 55}, {12, 50}, {14, 47}, {8, 46}, {-5, 44}}},
        });
    c.line(seat.x - 2, seat.y - 12, seat.x + 60, seat.y - 46, bark[3], 2);  // his rod
    assemble(c, m, seat, sun, {{0.5, {{1, 17}, {8, 19}, {10, 14}, {7, 11}, {1, 12}}}});
    scarf(c, int(seat.x), int(seat.y) - 43, 8, false);
    stand_against(c, m, sun, at.x);
    for (int down = 0; down < 66; ++down)
        c.set(int(seat.x) + 61 + int(5 * std::sin(down / 42.0)), int(seat.y) - 46 + down, with_alpha(m.rim, 130));
    const int x = int(seat.x) + 64, water_line = int(seat.y) + 20;
    c.box(x - 6, water_line + 4, 16, 1, with_alpha(m.rim, 110));
    c.box(x, water_line - 1, 3, 3, crimson[5]);
    c.box(x, water_line + 2, 3, 3, linen[5]);
}

void playing_homecomer(canvas& c, const mood& m, spot at, const disk_of_light& sun)
{
    draw_contours(c, at,
        {
            {bark[3], {{-36, 15}, {34, 15}, {36, 8}, {34, 0}, {-36, 0}, {-39, 8}}},
            {bark[5], {{30, 14}, {35, 14}, {37, 8}, {35, 1}, {30, 1}, {28, 8}}},
            {wool[2], {{-4, 25}, {16, 27}, {24, 22}, {22, 4}, {14, 4}, {15, 14}, {-2, 12}}},
            {leather[2], {{13, 7}, {22, 7}, {31, 3}, {31, -1}, {13, -1}}},
            {wool[2], {{6, 55}, {14, 51}, {27, 40}, {40, 45}, {41, 39}, {26, 33}, {10, 40}}},
            {wool[3], {{-14, 12}, {-17, 28}, {-14, 46}, {-6, 58}, {6, 60}, {13, 52}, {12, 32}, {13, 13}}},
            {wool[3], {{-8, 26}, {12, 28}, {29, 21}, {38, 5}, {29, 2}, {22, 12}, {-4, 10}}},
            {leather[3], {{27, 8}, {36, 9}, {46, 4}, {46, -1}, {27, -1}}},
        });
    bearded_head(c, int(at.x) - 5, int(at.y) - 82);
    scarf(c, int(at.x) + 1, int(at.y) - 62, 7, false);
    stand_against(c, m, sun, at.x);
    canvas near(wide, tall);
    guitar(near, m, {at.x - 7, at.y - 21}, {at.x + 58, at.y - 52});
    draw_contours(near, at,
        {
            {skin[4], {{36, 47}, {42, 48}, {43, 42}, {37, 41}}},
            {wool[4], {{-8, 56}, {2, 56}, {1, 40}, {16, 34}, {16, 28}, {-2, 31}, {-9, 42}}},
            {skin[4], {{14, 36}, {21, 34}, {21, 28}, {14, 28}}},
        });
    darken_before(near, m.dark, 0.3, m.rim, [](int, int) { return 0.3; });
    c.draw(near, 0, 0);
}
