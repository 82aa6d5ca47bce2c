/*
 * Draws four things that stand close to the viewer, a signpost, barbed wire, cattails and a
 * warning sign, as dark shapes with thin light edges. Each takes its tones from the mood through
 * near_tones and builds upwards from `foot`, back to front. Posts and boards are shared helpers.
 */
#include "wayside.h"

namespace {

struct near_tones {
    explicit near_tones(const mood& m) : body(m.dark), face(mix(m.dark, m.haze, 0.22)), light(mix(m.dark, m.rim, 0.55)) {}
    rgba body, face, light;
};

// Stacks one row at a time, and `lean` is the sideways shift reached at the top: with -2 and a
// height of 62, row 31 is one pixel to the left. The lowest eight rows get no light edge.
void post(canvas& c, const near_tones& t, double x, double foot, int height, int thick, double lean = 0)
{
    for (int up = 0; up < height; ++up) {
        const int left = int(std::lround(x + lean * up / height));
        c.box(left, int(foot) - up, thick, 1, t.body);
        if (up > 7)
            c.set(left, int(foot) - up, t.light);
    }
}

// Weathered wood with its grain, cracks and two nails.
void board(canvas& c, const near_tones& t, std::vector<spot> corners)
{
    const rgba plank = mix(wood[2], t.body, 0.45);
    c.polygon(corners, t.light);
    // Moving the corners by one pixel leaves the light shape showing along the top and left. They
    // are taken by value, so the caller's are not changed.
    for (spot& corner : corners)
        corner = {corner.x + 1, corner.y + 1};
    c.polygon(corners, plank);
    c.each(0, 0, wide, tall, [&](int x, int y) {
        const double grain = hills(x, y * 9, 17, 89);
        // The board is found again by its exact colour, so the grain has to be added before
        // anything else is drawn on it.
        return c.get(x, y) != plank ? clear
            : grain > 0.72          ? mix(plank, t.light, 0.3)
            : grain < 0.22          ? mix(plank, t.body, 0.6)
                                    : clear;
    });
}

}

void signpost(canvas& c, const mood& m, int x, int foot)
{
    const near_tones t(m);
    post(c, t, x, foot, 62, 5, -2);
    const double left = x - 24, top = foot - 58;
    board(c, t,
        {{left, top + 7}, {left + 7, top}, {left + 40, top + 1}, {left + 37, top + 5}, {left + 41, top + 9},
            {left + 38, top + 13}, {left + 7, top + 14}});
    board(c, t,
        {{left + 10, top + 20}, {left + 42, top + 18}, {left + 49, top + 24}, {left + 42, top + 31}, {left + 10, top + 32}});
}

void barbed_wire(canvas& c, const mood& m, int x, int foot)
{
    const near_tones t(m);
    constexpr int gap = 66, height = 28;
    const int first = x - 50;
    for (const int up : {24, 12})
        for (int i = 0; first + i < wide; ++i) {
            // The parabola sags by 20 * 0.5 * 0.5 = 5 pixels halfway between posts. Both wires go
            // on to the edge of the picture, past the second post.
            const double along = double(i % gap) / gap;
            const int y = foot - up + int(20 * along * (1 - along));
            c.set(first + i, y, t.light);
            if (i % 11 == 5)
                c.box(first + i, y - 1, 1, 3, t.light);
        }
    for (const int lean : {-2, 2})
        post(c, t, first + (lean > 0) * gap, foot + 6, height + 6, 5, lean);
}

void cattails(canvas& c, const mood& m, int x, int foot)
{
    const near_tones t(m);
    for (int i = -3; i < 5; ++i) {
        const int height = 36 + int(34 * speck(i, 1, 91)), at = x + 28 + i * 9 + int(5 * speck(i, 2, 91));
        const double lean = -5 - 9 * speck(i, 3, 91);
        c.line(at + 1, foot + 5, at + 10 * speck(i, 4, 91) + 5, foot - height * 0.55, t.body, 2);
        for (int up = 0; up < height; ++up) {
            // The square of the height bends a stem mostly near its tip: with a lean of -10 it is
            // 2 pixels off halfway up and 9 at the top.
            const int left = at + int(lean * up * up / (height * height));
            const bool head = up > height - 18 && up < height - 4;
            c.box(left, foot + 5 - up, head ? 4 : 1, 1, t.body);
            if (head)
                c.set(left, foot + 5 - up, t.light);
        }
    }
}

void warning_sign(canvas& c, const mood& m, int x, int foot)
{
    const near_tones t(m);
    post(c, t, x - 1, foot + 2, 30, 3, 2);
    const rgba yellow = mix(brass[2], m.dark, 0.35);
    const double top = foot - 52, middle = x + 1;
    c.polygon({{middle, top}, {middle + 16, top + 28}, {middle - 16, top + 28}}, t.body);
    c.polygon({{middle, top + 3}, {middle + 13, top + 26}, {middle - 13, top + 26}}, yellow);
    c.line(middle, top, middle - 16, top + 28, t.light);
    // Rows grow downwards, so 1.57 points down, and the other two follow at about a third of a
    // turn each.
    for (const double turn : {1.57, 3.67, 5.76}) {  // three blades around a dot, one of them below it
        const auto at = [&](double angle, double out) {
            return spot{middle + out * std::cos(angle), top + 18 + out * std::sin(angle)};
        };
        c.polygon({at(turn - 0.5, 2.5), at(turn - 0.5, 7), at(turn, 7.5), at(turn + 0.5, 7), at(turn + 0.5, 2.5)}, m.dark);
    }
    c.disk(middle, top + 18, 1.5, 1.5, m.dark);
}
