/*
 * Paints dark foregrounds for a scene: rock, hill, boards, reeds or a shore with crystals, each
 * lit along its edges by a low sun. A scene makes one helper that holds the canvas, the mood and
 * the sun, and draws its ground through it. Every edge drawn leaves its row in a shared table of
 * columns, and grass takes its root from there, so ground and lit lines have to come before the
 * tufts. Signs, wire and plants of the wayside are added on top or behind, as their place asks.
 */
#include "footholds.h"

#include "wayside.h"

#include <algorithm>
#include <array>

namespace {

struct near_things {
    canvas& c;
    const mood& m;
    disk_of_light sun;
    // Zero until an edge is drawn in the column, so a tuft set too early would hang from the top
    // of the picture.
    std::array<int, wide> surface{};  // the last edge drawn in each column, where grass can grow

    rgba tone(double share) const { return mix(m.dark, m.haze, share); }
    // 1 in the column of the sun, and about 0.37 at 64 pixels to either side.
    double light(double x) const { return std::exp(-std::pow((x - sun.x) / 64, 2)); }
    rgba edge(double x, double share = 1) const
    {
        // Noise dims some stretches to 0.45, so that no edge shines as one even line.
        const double broken = hills(x, 0, 6, 27) > 0.36 ? 1 : 0.45;
        return mix(m.dark, m.rim, share * broken * (0.1 + 0.8 * light(x)));
    }

    void set_edge(int x, int y, double share = 1)
    {
        c.set(x, y, edge(x, share));
        // The boards begin left of the picture, so columns outside the table do come here.
        if (x >= 0 && x < wide)
            surface[std::size_t(x)] = y;
    }

    // Ground below a line of hills through `ridge`, from its first to its last spot. The light grazes its top, and leaves
    // hollows dark.
    void bank(const std::vector<spot>& ridge, double rough, double share = 0.03, double lit = 1)
    {
        // The spots must run from left to right. Two with the same x are passed over, as the inner
        // loop is then empty, and nothing is divided by zero.
        for (std::size_t i = 0; i + 1 < ridge.size(); ++i)
            for (int x = int(ridge[i].x); x < int(ridge[i + 1].x); ++x) {
                // The swing is flat at both ends, so neighbouring pieces meet without a kink: a
                // quarter of the way along, only 0.16 of the height is covered.
                const double along = (x - ridge[i].x) / (ridge[i + 1].x - ridge[i].x), swing = along * along * (3 - 2 * along);
                const double uneven = rough * (hills(x, 0, 7, 24) - 0.5);
                const int top = int(std::lround(ridge[i].y + (ridge[i + 1].y - ridge[i].y) * swing + uneven));
                for (int y = top; y < tall; ++y) {
                    const double hollow = hills(x, y * 2.6, 24, 25) + 0.5 * hills(x, y * 2, 6, 26);
                    // Depth takes the light away, a whole 1 over 22 rows. The clamp stays below 1,
                    // so that the floor gives the steps 0 to 3 and never 4.
                    const double grazed = lit * (0.25 + light(x)) * (hollow + 0.35) - (y - top) / 22.0;
                    set_grazed(x, y, share, std::floor(4 * std::clamp(grazed, 0.0, 0.99)));
                }
                set_edge(x, top, lit);
            }
    }

    void set_grazed(int x, int y, double share, double step)
    {
        // Only step 3 takes much of the rim's colour; the steps before it take 0, 0.04 and 0.08.
        c.set(x, y, mix(tone(share + 0.13 * step), m.rim, step > 2 ? 0.22 : 0.04 * step));
    }

    // Small facets between knots that stand out more or less. Those that look up are lighter.
    void facet_rock(const std::vector<spot>& outline, int top)
    {
        struct knot {
            spot at;
            double out;
        };
        constexpr double across = 15, down = 17;
        // The same i and j always give the same knot, so facets side by side share their corners
        // and leave no gaps.
        const auto knot_at = [top](int i, int j) {
            const double x = across * (i + 0.8 * speck(i, j, 57) - 0.9), y = top + down * (j + 0.8 * speck(i, j, 58) - 0.9);
            return knot{{x, y}, 1.3 * hills(x + 40, y, 22, 59) + 0.5 * speck(i, j, 60)};
        };
        // `rock` holds the colours of the facets, and `shape` only tells which pixels lie within
        // the outline.
        canvas rock(wide, tall), shape(wide, tall);
        const auto facet = [&](const knot& a, const knot& b, const knot& low) {
            const double u1 = b.at.x - a.at.x, v1 = b.at.y - a.at.y, u2 = low.at.x - a.at.x, v2 = low.at.y - a.at.y,
                         area = u1 * v2 - u2 * v1, o1 = b.out - a.out, o2 = low.out - a.out;
            // The slopes of the plane through the three knots, solved from its two sides; `area`
            // is twice the triangle's area, with a sign that cancels out.
            const double slope_x = (o1 * v2 - o2 * v1) / area, slope_y = (u1 * o2 - u2 * o1) / area;
            // A facet that stands out more towards its foot looks up and gets lighter, and so does
            // one that turns to the right. A flat one at `top` has 0.45, which rounds to 0.4 and
            // gives tone 0.186.
            const double lit = std::clamp(0.45 + 10 * slope_y - 8 * slope_x - (a.at.y - top) / 200, 0.0, 1.0);
            rock.polygon({a.at, b.at, low.at}, tone(0.05 + 0.34 * std::round(5 * lit) / 5));
            if (lit > 0.7)
                rock.line(a.at.x, a.at.y, b.at.x, b.at.y, tone(0.55 - (a.at.y - top) / 260));
        };
        // The cells are 15 by 17 pixels, so this grid reaches about 166 columns across. A wider
        // outline needs more of them, or its rest gets the plain dark tone below.
        for (int i = 0; i < 12; ++i)
            for (int j = 0; j < 7; ++j) {
                const knot a = knot_at(i, j), b = knot_at(i + 1, j), low = knot_at(i, j + 1), far = knot_at(i + 1, j + 1);
                facet(a, b, low);
                facet(b, far, low);
            }
        shape.polygon(outline, m.dark);
        c.each(0, 0, wide, tall, [&](int x, int y) {
            if (!shape.filled(x, y))
                return clear;
            // Each pixel takes its colour from a spot a little aside, which frays the straight
            // sides of the triangles.
            const int aside = int(9 * (hills(x, y * 1.6, 5, 61) - 0.5)), lower = int(7 * (hills(x * 1.6, y, 6, 62) - 0.5));
            const rgba face = rock.filled(x + aside, y + lower) ? rock.get(x + aside, y + lower) : tone(0.05);
            const double layer = hills(x * 0.4, y * 2.2 + x * 0.5, 9, 63);  // the rock lies in layers
            return layer > 0.68 ? mix(face, m.haze, 0.12) : layer < 0.3 ? mix(face, m.dark, 0.4) : face;
        });
    }

    // The nearer, the higher the grass on a slope, and the less light comes to it over the top.
    void meadow(int end)
    {
        // The feet go from row 208 down to 269, so nearer tufts cover farther ones. `end` may not
        // exceed the width, as the table is read without a check; where the hill's edge is not at
        // least 9 rows above the foot, no tuft grows.
        for (int i = 0; i < 62; ++i) {
            const int x = int(speck(i, 1, 55) * end), foot = 208 + i;
            if (surface[std::size_t(x)] < foot - 8)
                tuft(x, foot, 5 + i / 5 + int(5 * speck(i, 2, 55)), std::max(0.1, 0.55 - i / 90.0));
        }
    }

    // A few long blades from one root, bent by the wind; their tips catch the light.
    void tuft(int x, int high) { tuft(x, surface[std::size_t(x)], high, 1); }
    void tuft(int x, int foot, int high, double lit)
    {
        // At least 2, so the divisions below hold. A height of 12 gives 4, which makes nine
        // blades, the outer ones shorter.
        const int half = 2 + high / 6;
        for (int i = -half; i <= half; ++i) {
            const double length = high * (1 - 0.45 * std::abs(i) / half) * (0.7 + 0.45 * speck(i, x, 51));
            const double lean = high * (0.5 * i / half - 0.18) + 2 * speck(i, x, 52);
            for (int up = 0; up < length; ++up) {
                const double along = up / length;
                // The colour goes by the root's column, so a tuft is lit as one. The power above 1
                // keeps a blade upright at its root and bends it towards the tip.
                c.set(x + int(std::lround(i * 0.4 + lean * std::pow(along, 1.4))), foot - up,
                    along > 0.75      ? edge(x, lit)
                        : along > 0.4 ? edge(x, 0.5 * lit)
                                      : tone(0.1));
            }
        }
    }

    void face(const std::vector<spot>& corners, double share) { c.polygon(corners, tone(share)); }

    // A plane that faces the sky. The light grazes it, and leaves its dents dark.
    void upper_face(const std::vector<spot>& corners, double share = 0.3)
    {
        canvas plane(wide, tall);
        plane.polygon(corners, m.dark);
        c.each(0, 0, wide, tall, [&](int x, int y) {
            const double lit = std::floor(4 * light(x) + 1.6 * (hills(x, y * 4, 9, 28) - 0.5)) / 4;
            return plane.filled(x, y) ? mix(tone(share), m.rim, 0.42 * std::max(0.0, lit)) : clear;
        });
    }

    void lit_line(spot from, spot to, double share = 1)
    {
        // One step more than the longer side has pixels: the line has no holes, and a line of no
        // length still divides by 1.
        const int steps = int(std::max(std::abs(to.x - from.x), std::abs(to.y - from.y))) + 1;
        for (int i = 0; i <= steps; ++i) {
            const double along = double(i) / steps;
            set_edge(int(from.x + (to.x - from.x) * along), int(from.y + (to.y - from.y) * along), share);
        }
    }
};

// Three of them from one root.
void crystals(canvas& c, const mood& m, spot foot, double size)
{
    const ramp colours = crystal_in_haze(m, 0.25);
    fire_light(c, foot.x, foot.y - size * 0.4, size * 1.6, violet[4]);
    // The two smaller ones come first, so that the tall one stands before them.
    for (const auto& [aside, part, lean] : {std::array{-0.35, 0.6, -0.3}, {0.4, 0.7, 0.35}, {0.0, 1.0, 0.05}})
        crystal(c, foot.x + aside * size, foot.y, size * part, std::max(3.0, size * 0.26), lean * size, colours, 0.4);
}

}

void rock_ledge(canvas& c, const mood& m, const disk_of_light& sun)
{
    near_things near{c, m, sun};
    near.facet_rock(
        {{0, 182}, {158, 195}, {151, 204}, {134, 208}, {125, 219}, {111, 226}, {109, 242}, {98, 251}, {95, 270}, {0, 270}}, 196);
    // The top covers the upper ends of the facets, and the lit lines along its back edge then give
    // the tufts at 8, 30 and 128 their footing.
    near.upper_face({{0, 182}, {64, 188}, {136, 189}, {158, 195}, {138, 199}, {92, 198}, {46, 202}, {0, 195}});
    near.lit_line({0, 182}, {64, 188});
    near.lit_line({64, 188}, {136, 189});
    near.lit_line({136, 189}, {158, 195});
    for (const auto& [x, high] : {std::pair{8, 16}, {30, 9}, {128, 8}})
        near.tuft(x, high);
    near.bank({{330, 270}, {390, 250}, {430, 244}, {480, 250}}, 2);
    signpost(c, m, 428, 247);
    near.tuft(398, 10);
    near.tuft(462, 15);
}

void grassy_hill(canvas& c, const mood& m, const disk_of_light& sun)
{
    near_things near{c, m, sun};
    near.bank({{0, 203}, {44, 195}, {104, 195}, {176, 240}, {250, 256}, {330, 260}, {410, 248}, {480, 243}}, 3, 0.06);
    near.meadow(240);
    for (const auto& [x, high] : {std::pair{8, 16}, {30, 9}, {134, 11}, {196, 8}, {306, 12}, {444, 14}})
        near.tuft(x, high);
    barbed_wire(c, m, 428, 250);
}

void boardwalk(canvas& c, const mood& m, const disk_of_light& sun)
{
    near_things near{c, m, sun};
    constexpr int deck = 204, end = 106;
    const auto pile = [&](int x, int top, int foot) {
        c.box(x, top, 6, foot - top, near.tone(0.04));
        c.box(x, top, 1, foot - top, near.edge(x, 0.5));
        c.box(x, top, 6, 1, near.edge(x));
        c.box(x - 3, foot, 12, 1, near.tone(0.5));
    };
    for (const int x : {6, 52, 92})
        pile(x, deck + 8, 248);
    c.line(9, deck + 14, 52, 240, near.tone(0.05), 3);
    c.line(55, deck + 14, 92, 238, near.tone(0.05), 3);
    pile(138, 210, 246);
    c.box(0, deck + 1, end - 3, 8, near.tone(0));
    // Boards 12 wide come every 13 pixels, so the dark beam drawn before them shows through the
    // gaps. The first of every three is lighter.
    for (int x = -4, i = 0; x < end; x += 13, ++i) {  // boards, seen from their ends
        const int sag = int(2 * speck(i, 0, 43));
        near.upper_face(
            {{x + 0.0, deck + 0.0}, {x + 12.0, deck + 0.0}, {x + 11.0, deck + 7.0}, {x - 1.0, deck + 7.0}}, i % 3 ? 0.22 : 0.3);
        near.lit_line({x + 0.0, deck + 0.0}, {x + 11.0, deck + 0.0});
        c.box(x - 1, deck + 7, 12, 3 + sag, near.tone(0.06));
    }
    reed_bank(c, m, sun);
}

void reed_bank(canvas& c, const mood& m, const disk_of_light& sun)
{
    near_things near{c, m, sun};
    // The bank follows the cattails and covers their feet, which stand at row 262, just below its
    // edge.
    cattails(c, m, 428, 262);
    near.bank({{372, 270}, {420, 260}, {480, 252}}, 2);
    near.tuft(400, 12);
}

void crystal_shore(canvas& c, const mood& m, const disk_of_light& sun)
{
    near_things near{c, m, sun};
    near.bank({{0, 236}, {110, 238}, {170, 246}, {240, 258}, {340, 262}, {420, 252}, {480, 244}}, 3, 0.06);
    // These feet are set by hand to lie on the bank or just below its edge; if the ridge moves,
    // they have to move too.
    for (const auto& [x, foot, size] : {std::array{146, 243, 26}, {178, 250, 13}, {364, 263, 17}})
        crystals(c, m, {double(x), double(foot)}, size);
    warning_sign(c, m, 452, 251);
}
