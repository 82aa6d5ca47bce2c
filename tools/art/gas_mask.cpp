/*
 * Paints a masked face close up, either worn by a man at a fire or hung on a post with crystals
 * growing through it. Both pictures are built in layers from back to front around one spot between
 * the eyes: body or planks, dosimeter, scarf, mask, helmet. Then the whole is stained and scuffed,
 * and only after that do the lenses go in, so that their glass stays sharp. In the tables of
 * contours y counts upwards from that spot, while direct calls on the canvas count it downwards.
 */
#include "gas_mask.h"

#include "backlight.h"
#include "contours.h"
#include "flames.h"

#include <algorithm>
#include <array>

namespace {

// Each colour as it looks in the dark, and where light falls on it from the right.
struct cloth {
    // The light is mostly violet, so that all materials share one colour where they are lit, and
    // the shade takes more of the mood's dark than the face does.
    rgba shade, face, light;
    // The steps before and after `step` are read as well, so it can be neither the first nor the
    // last of the ramp.
    cloth(const mood& m, const ramp& colours, int step)
        : shade(mix(colours[step - 1], m.dark, 0.62)), face(mix(colours[step], m.dark, 0.42)),
          light(mix(mix(colours[step + 1], m.dark, 0.2), violet[5], 0.62))
    {
    }
};

void shoulders(canvas& c, const mood& m, spot at)
{
    // Later contours cover earlier ones: the straps lie on the coat, and the buckle on the left
    // strap. Narrow strips of light sit at the right of the shapes they belong to, where the light
    // comes from.
    const cloth coat(m, wool, 3), strap(m, leather, 3), metal(m, steel, 4);
    draw_contours(c, at,
        {
            {coat.face, {{-84, -140}, {-80, -84}, {-60, -66}, {-28, -52}, {28, -52}, {54, -64}, {68, -82}, {72, -140}}},
            {coat.shade, {{-84, -140}, {-80, -84}, {-60, -66}, {-40, -56}, {-46, -80}, {-42, -140}}},
            {coat.light, {{34, -54}, {54, -63}, {68, -81}, {72, -140}, {64, -140}, {60, -88}, {48, -70}}},
            {coat.shade, {{-3, -60}, {3, -60}, {6, -140}, {-2, -140}}, true},
            {coat.shade, {{48, -96}, {56, -110}, {52, -140}, {48, -140}}},
            {strap.face, {{-46, -60}, {-34, -55}, {-28, -140}, {-42, -140}}, true},
            {strap.light, {{-36, -56}, {-34, -55}, {-28, -140}, {-30, -140}}, true},
            {strap.face, {{34, -55}, {46, -60}, {44, -140}, {30, -140}}, true},
            {strap.light, {{44, -59}, {46, -60}, {44, -140}, {42, -140}}, true},
            {metal.face, {{-46, -88}, {-28, -88}, {-28, -95}, {-46, -95}}, true},
            {metal.light, {{-46, -88}, {-28, -88}, {-28, -90}, {-46, -90}}, true},
        });
}

// It measures what nobody feels, and clicks.
void dosimeter(canvas& c, const mood& m, spot at, rgba lamp_colour)
{
    // `at` is the middle of the upper edge, and the box hangs 24 pixels down from it.
    const cloth box(m, brass, 3), dial(m, linen, 5);
    draw_contours(c, at,
        {{box.face, {{-10, 0}, {10, 0}, {10, -24}, {-10, -24}}, true}, {box.light, {{8, 0}, {10, 0}, {10, -24}, {8, -24}}, true},
            {box.light, {{-10, 0}, {10, 0}, {10, -1}, {-10, -1}}, true},
            {box.shade, {{-8, -3}, {7, -3}, {7, -13}, {-8, -13}}, true},
            {dial.face, {{-7, -4}, {6, -4}, {6, -12}, {-7, -12}}, true}});
    // The needle is drawn on the canvas itself, so plus is down here: it runs from 11 to 6 below
    // the edge, within the dial that reaches from 4 to 12.
    c.line(at.x, at.y + 11, at.x + 4, at.y + 6, crimson[3]);
    c.box(int(at.x) - 6, int(at.y) + 17, 3, 3, lamp_colour);
    // The glow comes after the lamp and spills over the box around it.
    fire_light(c, at.x - 4, at.y + 18, 15, lamp_colour);
}

void scarf_near(canvas& c, const mood& m, spot at)
{
    const cloth wool_cloth(m, lamp, 4);
    // These two take less of the dark than a cloth would, 0.3 and 0.25 where it has 0.62 and 0.42,
    // so that the scarf stands out from the coat. Of the cloth itself only the light is used.
    const rgba deep = mix(lamp[1], m.dark, 0.3), mid = mix(lamp[3], m.dark, 0.25);
    // The end that blows aside comes first, then the roll around the neck over it, and last the
    // end that hangs down in front.
    draw_contours(c, at,
        {
            {mid, {{-30, -46}, {-46, -50}, {-62, -44}, {-84, -52}, {-84, -66}, {-64, -58}, {-46, -66}, {-30, -64}}},
            {deep, {{-34, -60}, {-46, -66}, {-64, -58}, {-84, -66}, {-84, -70}, {-62, -63}, {-44, -70}, {-30, -66}}},
            {mid,
                {{-36, -34}, {-20, -44}, {0, -47}, {20, -44}, {36, -34}, {42, -50}, {34, -64}, {14, -72}, {-14, -72}, {-34, -64},
                    {-42, -50}}},
            {deep,
                {{-38, -46}, {-18, -56}, {0, -58}, {22, -54}, {38, -44}, {38, -48}, {22, -59}, {0, -63}, {-20, -61}, {-40, -50}}},
            {deep, {{-34, -60}, {-14, -68}, {10, -68}, {30, -62}, {22, -68}, {8, -73}, {-14, -72}}},
            {wool_cloth.light, {{24, -44}, {37, -35}, {42, -50}, {38, -58}, {36, -48}}},
            {wool_cloth.light, {{10, -64}, {30, -58}, {37, -58}, {32, -63}, {14, -69}}},
            {mid, {{8, -62}, {22, -60}, {26, -84}, {24, -112}, {12, -112}, {8, -88}}},
            {deep, {{10, -66}, {14, -66}, {16, -88}, {14, -112}, {12, -112}, {8, -88}}},
            {wool_cloth.light, {{20, -62}, {23, -62}, {27, -84}, {25, -112}, {22, -112}, {23, -86}}},
        });
    // Four threads, 3 pixels apart, begin 2 rows above the lower end of the scarf, so that no gap
    // shows. The one at the right is lit.
    for (int i = 0; i < 4; ++i)  // its fringe
        c.line(at.x + 13 + i * 3, at.y + 110, at.x + 12 + i * 3, at.y + 116, i == 3 ? wool_cloth.light : i % 2 ? deep : mid);
    // Folds left of the middle fall to the right and the others rise, so together they sag as
    // cloth does.
    for (const auto& [x, y, length] :
        {std::array{-30, 50, 9}, {-22, 52, 12}, {-6, 52, 8}, {8, 50, 12}, {-28, 61, 8}, {-8, 66, 13}})
        c.line(at.x + x, at.y + y, at.x + x + length, at.y + y + (x < 0 ? 2 : -2), mix(mid, wool_cloth.light, 0.22));  // folds
}

// A tin on a thread, with ribs for the hand that screws it on.
void filter(canvas& c, const mood& m, spot at)
{
    const cloth metal(m, steel, 4);
    constexpr double half = 16, deep = 11;
    // A dark ring, wider than the tin, sets it off from the mask behind it.
    c.disk(at.x, at.y - 1, half + 3, half + 1, mix(metal.shade, m.dark, 0.6));
    c.each(int(at.x - half), int(at.y - half), int(2 * half), int(2 * half + deep), [&](int x, int y) {
        // The front of the tin is an ellipse, 16 pixels to the side and 14 up and down, as it is
        // seen a little from above. `bow` is how far its lower edge reaches down in this column,
        // and the maximum keeps the root from a negative number at the sides.
        const double u = (x + 0.5 - at.x) / half, v = (y + 0.5 - at.y) / (half - 2), bow = std::sqrt(std::max(0.0, 1 - u * u));
        const double out = std::hypot(u, v);
        const rgba lit = u > 0.62 ? metal.light : u > -0.3 ? metal.face : metal.shade;
        if (out < 1) {
            // Every fourth row in the inner part is a slot. The 30 keeps the left side of the
            // remainder above zero, since rows start 16 above the middle.
            const bool slot = out < 0.62 && (y - int(at.y) + 30) % 4 == 0;
            return slot ? m.dark : out > 0.86 ? mix(lit, metal.light, 0.3) : out > 0.7 ? metal.shade : mix(lit, m.dark, 0.22);
        }
        // Below the ellipse comes the wall of the tin, 11 pixels deep and with the same curve as
        // the front; the rest of the box stays as it was.
        if (v < 0 || v > bow + deep / (half - 2))
            return clear;
        // The arcsine turns the place across into an angle round the tin, so that ribs of equal
        // width crowd together at its sides. In the middle one is 16 / 7, about 2.3 pixels wide.
        // The 20 keeps the number positive, as the angle gives no less than -11.
        const bool rib = int(std::asin(u) * 7 + 20) % 2;
        return rib ? mix(lit, m.dark, 0.1) : mix(metal.shade, m.dark, 0.5);
    });
    c.line(at.x - 9, at.y + 8, at.x - 3, at.y + 11, metal.light);  // scratches
    c.line(at.x + 4, at.y - 10, at.x + 8, at.y - 6, metal.light);
}

void rubber_mask(canvas& c, const mood& m, spot at)
{
    const cloth rubber(m, gunmetal, 3), strap(m, leather, 3), metal(m, steel, 4);
    // Two tones between those of the rubber and beyond them: `raised` for what swells towards the
    // light, `deep` for the creases beside it.
    const rgba raised = mix(rubber.face, rubber.light, 0.2), deep = mix(rubber.shade, m.dark, 0.55);
    draw_contours(c, at,
        {
            {rubber.face,
                {{-33, 30}, {-35, 8}, {-34, -14}, {-31, -25}, {-22, -34}, {-14, -46}, {14, -46}, {22, -34}, {31, -25}, {34, -14},
                    {35, 8}, {33, 30}}},
            {rubber.shade,
                {{-33, 30}, {-35, 8}, {-34, -14}, {-31, -25}, {-22, -34}, {-14, -46}, {-9, -40}, {-20, -26}, {-28, -12},
                    {-28, 30}}},
            {rubber.light, {{33, 30}, {35, 8}, {34, -14}, {31, -25}, {27, -29}, {29, -14}, {31, 8}, {30, 30}}},
            {raised, {{-30, -15}, {-22, -20}, {-13, -19}, {-15, -28}, {-22, -32}, {-29, -24}}},  // its cheeks
            {deep, {{-30, -25}, {-22, -33}, {-15, -29}, {-14, -34}, {-22, -37}, {-31, -28}}},
            {raised, {{13, -19}, {22, -20}, {31, -14}, {30, -24}, {22, -32}, {15, -28}}},
            {deep, {{15, -29}, {22, -33}, {30, -25}, {30, -29}, {22, -37}, {14, -34}}},
            {raised, {{-4, 22}, {4, 22}, {3, 4}, {6, -8}, {11, -20}, {-11, -20}, {-6, -8}, {-3, 4}}},  // its nose
            {rubber.light, {{2, 20}, {4, 20}, {3, 4}, {6, -8}, {10, -18}, {7, -18}, {3, -6}, {1, 4}}},
        });
    // Both halves have the same shape, but the right one gets the lighter colours.
    for (const int side : {-1, 1}) {
        const double x = at.x + side * 15.5, y = at.y - 1;
        c.disk(x - 0.5, y + 1.5, 18, 18, deep);  // the rubber swells around each lens
        c.disk(x, y, 17.5, 17.5, side > 0 ? raised : rubber.face);
        // Here `up` is taken from the row, so -9 is the lower strap and 12 the upper one. A broad
        // dark line lies under a thin lighter one, and the buckle with its dark slot covers both.
        for (const int up : {-9, 12}) {  // straps go round his head
            const double from = at.x + side * 28, to = at.x + side * 34;
            c.line(from, at.y - up + 1, to, at.y - up - 2, strap.shade, 5);
            c.line(from, at.y - up, to, at.y - up - 3, side > 0 ? strap.light : strap.face, 2);
            c.box(int(at.x) + side * 31 - 2, int(at.y) - up - 4, 4, 8, side > 0 ? metal.light : metal.face);
            c.box(int(at.x) + side * 31 - 1, int(at.y) - up - 2, 2, 4, m.dark);
        }
    }
    // A stitch every 2 pixels, going up a row after every second one: from 13 aside and 23 below
    // the eyes to 25 aside and 20 below.
    for (int i = 0; i < 7; ++i)  // a seam with its stitches
        for (const int side : {-1, 1})
            c.box(int(at.x) + side * (13 + i * 2), int(at.y) + 23 - i / 2, 1, 2, side > 0 ? rubber.light : raised);
    c.line(at.x + 23, at.y + 20, at.x + 28, at.y + 26, rubber.light);  // scratches
    c.line(at.x - 27, at.y + 21, at.x - 23, at.y + 27, metal.face);
    // The filter comes last, as it sits before the lower edge of the mask.
    filter(c, m, {at.x, at.y + 33});
}

// `glass` gives the colour of a spot in the lens. It is asked only within the unit circle, with u
// to the right and v downwards, so it need not handle anything outside.
template <typename Glass> void lens(canvas& c, const mood& m, spot at, Glass glass)
{
    const cloth metal(m, brass, 3);
    c.disk(at.x, at.y, 15, 15, m.dark);
    c.disk(at.x, at.y, 14, 14, metal.face);
    // Light on the right side of the rim, from -1.3 to about 1.4 radians, with 0 at the right. At
    // this radius a step of 0.07 is 0.92 of a pixel, so the arc has no holes.
    for (int i = 0; i < 40; ++i) {
        const double turn = -1.3 + i * 0.07;
        c.set(int(std::floor(at.x + 13.2 * std::cos(turn))), int(std::floor(at.y + 13.2 * std::sin(turn))), metal.light);
    }
    c.disk(at.x, at.y, 11.5, 11.5, m.dark);
    c.each(int(at.x) - 11, int(at.y) - 11, 22, 22, [&](int x, int y) {
        const double u = (x + 0.5 - at.x) / 10.5, v = (y + 0.5 - at.y) / 10.5;
        return u * u + v * v < 1 ? glass(u, v) : clear;
    });
}

// The fire on the shore and a hill behind it, as one lens shows them; `side` is where it is on the face.
rgba campfire_in_glass(int side, double u, double v)
{
    // The fire stands at 0.36 in the left lens and at -0.3 in the right one, towards the nose in
    // both. The hill's line lies at 0.34 and rises to 0.04 at its peak, as smaller v is higher.
    const double x = u - (side < 0 ? 0.36 : -0.3), hill = 0.34 - 0.3 * std::exp(-std::pow((u + 0.3 * side) / 0.4, 2));
    // `up` is 0 at the foot of the flame, where v is 0.42, and 1 at its tip, where v is -0.38.
    const double up = (0.42 - v) / 0.8, far = std::hypot(x, v - 0.2);
    // Below 1 is inside the flame. It is full from a fifth of its height, narrower at the foot,
    // and closes at the tip. Outside its height the answer is 2, which also keeps the root and the
    // division from running into zero or less.
    const double flame = up > 0 && up < 1 ? std::abs(x) / (0.3 * std::sqrt(1 - up) * std::min(1.0, 0.6 + 2 * up)) : 2;
    // Two gleams on the glass itself go before all that it mirrors: a small diamond at the upper
    // right and a sickle along the left edge.
    if (std::abs(u - 0.5) + std::abs(v + 0.55) < 0.24 || (u < -0.5 && u * u + v * v > 0.64 && v < 0.1))
        return side > 0 ? fire[6] : fire[5];
    if (flame < 1)
        return fire[flame < 0.55 && up < 0.6 ? 6 : 5];
    // Ground and sky get darker in rings around the fire, the ground with harder steps.
    if (v > hill)
        return fire[far < 0.5 ? 3 : far < 0.8 ? 1 : 0];
    return fire[far < 0.42 ? 4 : far < 0.75 ? 3 : far < 1.1 ? 2 : 1];
}

void steel_helmet(canvas& c, const mood& m, spot at)
{
    const cloth shell(m, olive, 4), strap(m, leather, 3);
    // The brim follows the shell and covers its lower edge, and the strips of light on it come
    // after its own shade.
    draw_contours(c, at,
        {
            {shell.face, {{-44, 18}, {-44, 38}, {-36, 56}, {-18, 68}, {16, 68}, {34, 57}, {43, 38}, {44, 18}}},
            {shell.shade, {{-44, 18}, {-44, 38}, {-36, 56}, {-20, 67}, {-26, 50}, {-30, 34}, {-28, 18}}},
            {mix(shell.face, shell.light, 0.35), {{8, 66}, {18, 66}, {33, 56}, {42, 38}, {43, 20}, {26, 20}, {26, 40}, {18, 56}}},
            {shell.light, {{14, 68}, {34, 58}, {44, 38}, {44, 22}, {40, 22}, {39, 38}, {31, 53}}},
            {shell.shade, {{-52, 14}, {-48, 24}, {-24, 29}, {0, 30}, {24, 29}, {48, 24}, {51, 14}, {28, 20}, {0, 22}, {-28, 20}}},
            {mix(shell.face, shell.light, 0.3),
                {{-48, 22}, {-24, 28}, {0, 30}, {24, 28}, {49, 23}, {50, 20}, {24, 25}, {0, 27}, {-24, 25}}},
            {shell.light, {{22, 29}, {48, 25}, {51, 17}, {44, 21}, {24, 26}}},
            {strap.shade, {{-38, 20}, {-34, 20}, {-30, -14}, {-33, -14}}, true},
            {strap.light, {{36, 20}, {39, 20}, {33, -14}, {31, -14}}, true},
        });
    for (int i = 0; i < 5; ++i)  // one stroke for each raid
        c.line(at.x - 12 + i * 4, at.y - 50, at.x - 13 + i * 4, at.y - 42, mix(linen[4], m.dark, 0.35));
    c.line(at.x - 15, at.y - 44, at.x + 6, at.y - 48, mix(linen[4], m.dark, 0.35));
}

// What his lenses show.
void campfire(canvas& c, const mood& m, spot foot)
{
    // First the glow, then the flames on it, and the logs last, so that they cross before the foot
    // of the fire.
    fire_light(c, foot.x, foot.y - 6, 46, fire[4]);
    flames(c, foot.x, foot.y, 12);
    for (const int side : {-1, 1})  // its logs
        c.line(foot.x - side * 11, foot.y + 2, foot.x + side * 6, foot.y - 3, mix(bark[side + 2], m.dark, 0.3), 3);
}

// Nothing in the Zone stays smooth: cloth and rubber have stains, paint has come off, and the light on an edge is broken.
void wear_off(canvas& c, const mood& m)
{
    // A copy, because the loop changes the canvas while it still has to ask how the neighbours
    // were before.
    const canvas fresh = c;
    c.each(0, 0, 200, tall, [&](int x, int y) {
        const rgba own = fresh.get(x, y);
        if (own.a < 128 || own.r > 205)
            return clear;  // glass and fire
        const double stain = hills(x, y * 0.8, 9, 81) + 0.45 * hills(x, y, 3.5, 82);
        // This picks out the pale violet of lit edges. The light dims where something still lies 2
        // pixels to the right, and more so in a stain; the outermost pixels keep all of it.
        if (own.b > 120 && own.r > 100)
            return fresh.filled(x + 2, y) ? mix(own, m.dark, stain > 0.62 ? 0.42 : 0.2) : own;
        // Strong noise leaves dark stains, weak noise a pale bloom of haze, and what is between
        // stays as it is.
        return stain > 0.92 ? mix(own, m.dark, 0.34) : stain < 0.5 ? mix(own, m.haze, 0.22) : own;
    });
}

// What grows out of a lens has burst its rim, and splinters of glass are left in it.
void break_rim(canvas& c, const mood& m, spot at)
{
    const cloth metal(m, brass, 3);
    // The dark hole is cut through the left part of a lens already drawn, and one bent piece of
    // metal is left at its lower end.
    c.polygon({{at.x - 19, at.y - 15}, {at.x - 9, at.y - 18}, {at.x - 1, at.y - 10}, {at.x + 3, at.y + 6}, {at.x - 6, at.y + 8},
                  {at.x - 18, at.y + 3}},
        m.dark);
    c.polygon({{at.x - 18, at.y + 2}, {at.x - 12, at.y + 4}, {at.x - 14, at.y + 9}}, metal.face);
    // Each splinter has its broad end at 11 from the middle and its tip at 5, pointing inwards.
    // The angles run clockwise from the right, so all four sit in the lower half, and the first
    // two, on the lit side, are lighter.
    for (const double turn : {0.2, 1.1, 2.0, 2.8}) {
        const auto rim = [&](double angle, double out) {
            return spot{at.x + out * std::cos(angle), at.y + out * std::sin(angle)};
        };
        c.polygon({rim(turn - 0.3, 11), rim(turn + 0.3, 11), rim(turn + 0.1, 5)}, turn < 1.5 ? violet[4] : violet[2]);
    }
}

}

void masked_homecomer(canvas& c, const mood& m, spot face, const disk_of_light&)
{
    shoulders(c, m, face);
    dosimeter(c, m, {face.x + 38, face.y + 74}, rot[4]);
    scarf_near(c, m, face);
    rubber_mask(c, m, face);
    steel_helmet(c, m, face);
    wear_off(c, m);
    // The lenses follow wear_off(), which would otherwise stain the darker parts of what they
    // show.
    for (const int side : {-1, 1})
        lens(c, m, {face.x + side * 15.5, face.y - 1}, [side](double u, double v) { return campfire_in_glass(side, u, v); });
    // The fire has a fixed place in the picture and does not move with `face`.
    campfire(c, m, {316, 262});
}

void mask_on_post(canvas& c, const mood& m, spot face, const disk_of_light&)
{
    const cloth plank(m, wood, 3);
    draw_contours(c, face,
        {
            {plank.face, {{-9, 0}, {9, 0}, {9, -140}, {-9, -140}}, true},
            {plank.shade, {{-9, 0}, {-4, 0}, {-4, -140}, {-9, -140}}, true},
            {plank.light, {{7, 0}, {9, 0}, {9, -140}, {7, -140}}, true},
            {plank.face, {{-58, -64}, {56, -60}, {57, -74}, {-58, -78}}, true},
            {plank.light, {{-58, -64}, {56, -60}, {56, -62}, {-58, -66}}, true},
            {plank.shade, {{-58, -74}, {57, -70}, {57, -74}, {-58, -78}}, true},
        });
    dosimeter(c, m, {face.x + 40, face.y + 80}, crimson[5]);
    // The cord runs from the crossbar to the upper edge of the dosimeter.
    c.line(face.x + 40, face.y + 66, face.x + 40, face.y + 80, leather[2]);
    scarf_near(c, m, face);
    rubber_mask(c, m, face);
    steel_helmet(c, m, face);
    wear_off(c, m);
    for (const int side : {-1, 1})
        lens(c, m, {face.x + side * 15.5, face.y - 1}, [side](double u, double v) {
            // One crack runs right through this spot, a second leaves it only to the left and a
            // third only to the right. Within 0.22 of it the glass is gone. All this is for the
            // right lens; the left one gets only the sheen, as break_rim() opens it afterwards.
            const double x = u - 0.2, y = v + 0.15;  // from where a splinter has hit it
            const bool crack = std::abs(x - 0.5 * y) < 0.07 || (std::abs(y + 0.35 * x) < 0.07 && x < 0)
                || (std::abs(y - 0.9 * x) < 0.08 && x > 0);
            if (side > 0 && std::hypot(x, y) < 0.22)
                return ink;
            return side > 0 && crack ? violet[5] : u + 0.4 * v > 0.6 ? violet[3] : u > 0 && v < -0.45 ? violet[2] : violet[0];
        });
    break_rim(c, m, {face.x - 15.5, face.y - 1});
    // The crystals wait on a canvas of their own, so that their outline can cast a shadow before
    // they are drawn.
    canvas shards(wide, tall);
    const ramp colours = crystal_in_haze(m, 0);
    struct shard {
        double x, foot, height, width, lean;
    };
    // `foot` counts upwards, as in the contours. The first three grow out of the left lens, the
    // next three stand on the left arm of the crossbar and the last two on its right arm.
    for (const shard& one : {shard{-14, -5, 34, 9, -17}, {-11, -6, 20, 7, 3}, {-18, -5, 17, 6, -15}, {-46, -66, 40, 10, -7},
             {-38, -67, 24, 7, 8}, {-54, -67, 22, 7, -9}, {50, -63, 20, 7, 6}, {44, -63, 12, 5, -3}})
        crystal(shards, face.x + one.x, face.y - one.foot, one.height, one.width, one.lean, colours, 0.4);
    // A pixel is in shadow if a crystal lies 5 to the right and 3 above it, and only where there
    // is something for the shadow to fall on.
    c.each(0, 0, 200, tall, [&](int x, int y) {  // their shadows, as the light comes from the right
        return c.filled(x, y) && shards.filled(x + 5, y - 3) ? with_alpha(m.dark, 150) : clear;
    });
    // Drawn after the shadows, so no crystal is darkened by another.
    c.draw(shards, 0, 0);
}
