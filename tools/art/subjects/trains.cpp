// The trains: an engine, a carriage and two goods wagons, seen from above and the side. They run to the left.

#include "album.h"
#include "ironwork.h"
#include "weathering.h"

namespace trains {

namespace {

// The chimneys and the door are placed from this point, so moving it moves them against the
// wagons, whose places are fixed numbers in draw_train.
constexpr int origin_x = 200, origin_y = 56;
constexpr int sole = 47, eaves = 26, roof_depth = 19;  // the lower and upper edge of a side, and the roof above it

struct train_look {
    std::string_view name;
    const ramp& engine;
    const ramp& carriage;
    const ramp& stripe;
    // For example {182, 45} puts a chimney at 200 - 182 = 18 across and 56 - 45 = 11 down.
    std::vector<std::array<int, 2>> chimneys;  // px left of and above the origin, where the smoke leaves
    bool armoured, windows;
};

// clang-format off
const train_look skins[] = {
    {"s_train_prova", paint, olive, crimson, {{182, 45}, {164, 45}}, false, true},
    {"s_train_skin_ga", olive, olive, moss, {{121, 38}}, true, false},
    {"s_train_skin_cc", crimson, wool, crimson, {{147, 55}}, true, true},
    {"s_train_skin_scientist", linen, linen, lamp, {{81, 50}}, false, true},
    {"s_train_skin_watcher", wool, wool, violet, {{157, 36}}, true, false},
    {"s_train_skin_def3", rust, wood, brass, {{142, 53}}, false, true},
    {"s_train_skin_def4", steel, paint, fire, {{150, 37}, {138, 37}, {125, 37}}, false, true},
};
// clang-format on

void running_gear(canvas& c, int x, int length, int frame)
{
    // Couplings stick out 4 px at both ends. The wagons in draw_train stand 7 px apart, so those
    // of two neighbours overlap by one pixel and the train holds together; a wider gap would tear
    // it.
    c.box(x - 4, sole - 4, length + 8, 3, steel[1]);  // couplings
    c.box(x + 2, sole, length - 4, 6, gunmetal[0]);
    c.tube(x + length / 2 - 11, sole, 22, 6, gunmetal, 1, 3, false);
    for (const int bogie : {x + 19, x + length - 19}) {
        for (const int axle : {bogie - 8, bogie + 8}) {
            // Each frame turns the wheel by an eighth. The angle is negative because rows count
            // downwards, which makes the wheel roll to the left. The spoke goes right through the
            // hub, so it looks the same again after four frames.
            const double turn = -frame * 0.7854, u = 3 * std::cos(turn), v = 3 * std::sin(turn);
            c.disk(axle, 51.5, 5, 5, steel[3]);
            c.disk(axle, 51.5, 4, 4, rust[1]);
            c.line(axle - u, 51 - v, axle + u, 51 + v, steel[3]);
        }
        c.box(bogie - 13, sole + 1, 26, 3, gunmetal[2]);
        c.box(bogie - 3, sole + 1, 6, 4, rust[2]);
    }
}

// An arched roof with ribs; its ends are cut round.
void roof(canvas& c, int x, int edge, int length, int depth, const ramp& colours)
{
    c.each(x, edge - depth, length, depth, [&](int i, int j) {
        const double across = double(j - edge + depth) / depth;
        // Three pixels go from the top row at each end, two from the next and one from the third,
        // which rounds the upper corners only.
        if (std::min(i - x, x + length - 1 - i) + (j - edge + depth) < 3)
            return clear;
        const int step = across < 0.12 ? 3 : across < 0.5 ? 4 : across < 0.86 ? 3 : 2;
        // The comparisons count as 0 or 1: every 13th column is mixed with a darker step and the
        // one after it with a lighter step, which makes a rib. Elsewhere both colours are the same
        // and the mix changes nothing. The steps stay between 1 and 5.
        return mix(colours[step], colours[step + ((i - x) % 13 == 1) - ((i - x) % 13 == 0)], 0.7);
    });
}

void flank(canvas& c, int x, int top, int length, const ramp& colours, const train_look& look)
{
    c.each(x, top, length, sole - top, [&](int i, int j) {
        // The stripe is tested before the seams, so it runs unbroken over all the panels.
        if (j > sole - 8 && j < sole - 4)
            return look.stripe[3];
        return colours[j == top ? 0 : j > sole - 3 || (i - x) % 26 == 25 ? 1 : j < top + 9 ? 3 : 2];
    });
    if (look.armoured)
        rivets(c, x + 2, top + 2, length - 4, sole - top - 4, colours);
}

void pane(canvas& c, int x, int y, int width, bool lit)
{
    c.box(x - 1, y - 1, width + 2, 9, gunmetal[1]);
    c.box(x, y, width, 7, lit ? fire[4] : lamp[1]);
    c.box(x, y, width, 3, lit ? fire[5] : lamp[2]);
    for (int bar = x + 2; bar < x + width; bar += 3)
        c.box(bar, y, 1, 7, gunmetal[2]);
}

void engine(canvas& c, const train_look& look)
{
    c.polygon({{0, 55}, {3, 30}, {12, 26}, {12, 55}}, steel[2]);  // a plough
    hazard_stripes(c, 2, 43, 10, 11, 220);
    cuboid(c, 8, sole, 98, 30, 3, gunmetal, 4);
    roof(c, 10, eaves + 3, 62, 16, look.engine);
    flank(c, 10, eaves + 3, 62, look.engine, look);
    for (int x = 16; x < 66; x += 10)
        for (int y = eaves + 6; y < eaves + 13; y += 2)
            c.box(x, y, 7, 1, ink);
    for (const int x : {48, 62}) {  // cooling fans
        c.disk(x, 20, 6, 5, steel[4]);
        c.disk(x, 20, 5, 4, ink);
        c.line(x - 4, 18, x + 3, 21, steel[3]);
        c.line(x - 3, 22, x + 2, 17, steel[3]);
    }
    // The cab is drawn after the lower front part and its roof starts 2 px further left than its
    // wall, which hides the joint.
    roof(c, 70, eaves - 3, 36, roof_depth + 1, look.engine);
    flank(c, 72, eaves - 3, 33, look.engine, look);
    c.frame(92, eaves - 1, 11, 21, look.engine[0]);
    cuboid(c, 82, 14, 12, 7, 2, steel, 4);
}

void carriage(canvas& c, int x, const train_look& look)
{
    roof(c, x - 1, eaves, 116, roof_depth, steel);
    flank(c, x, eaves, 114, look.carriage, look);
    for (int vent = x + 14; vent < x + 104; vent += 26)
        drum(c, vent, 16, 6, 3, steel);
    cuboid(c, x + 58, 24, 17, 9, 1, rust, 4);  // a patch
}

void goods_wagon(canvas& c, int x)
{
    roof(c, x - 1, eaves, 90, roof_depth, khaki);
    c.each(x, eaves, 88, sole - eaves, [&](int i, int j) {
        // The shade is picked for a block of 22 by 4 pixels, so boards differ from each other and
        // not pixel from pixel. The comparison adds one step to about the blocks whose speck is
        // low.
        return (i - x) % 22 < 2 ? steel[2] : brick[j == eaves || j % 4 == 1 ? 1 : 2 + (speck(i / 22, j / 4, 3) < 0.4)];
    });
    c.box(x + 36, eaves + 2, 9, 18, ink);
    c.frame(x + 45, eaves + 2, 20, 18, steel[3]);
    c.line(x + 45, eaves + 2, x + 64, eaves + 19, steel[3]);
    c.text(x + 6, eaves + 5, "417", linen[4]);
}

void tank_wagon(canvas& c, int x)
{
    cuboid(c, x, sole, 84, 16, 3, gunmetal, 4);
    for (const int end : {x + 8, x + 76})
        c.ball(end, 27, 8, 15, steel, 0.1, 0.65);
    // The barrel goes over the two balls and hides their inner halves, so that only the domed ends
    // show.
    c.tube(x + 8, 12, 68, 30, steel, 1, 4, false);
    for (const int hoop : {x + 18, x + 64})
        c.box(hoop, 12, 2, 31, gunmetal[1]);
    streaks(c, x + 30, 18, 26, 26, rot[3], 0.7, 5);
    drum(c, x + 36, 21, 12, 4, steel);
}

// Two flat wagons with containers, left on a siding.
void container_wagons(canvas& whole, int)
{
    constexpr int length = 96;
    // The wagons get a canvas of their own, as high as the tracks need, so that the rows of sole
    // and eaves hold here too. It is outlined and then set down on the lower edge of the sprite,
    // whatever the height of that is.
    canvas c(whole.width(), origin_y + 2, whole.seed());
    for (const auto& [x, colours] : {std::pair{5, &crimson}, {107, &paint}}) {
        running_gear(c, x, length, 0);
        cuboid(c, x, sole, length, 20, 3, gunmetal, 4);
        // The second container is 58 px long instead of 88 and ends before 169. That leaves room
        // on its wagon for the two drums at 174 and 186.
        const int left = x + 4, width = colours == &paint ? 58 : length - 8;
        cuboid(c, left, sole - 4, width, roof_depth, 21, *colours, 4);
        for (int rib = left + 3; rib < left + width - 2; rib += 4) {
            c.box(rib, 5, 1, roof_depth - 4, (*colours)[3]);
            c.box(rib, 24, 1, 17, (*colours)[1]);
        }
    }
    c.box(140, 24, 13, 18, ink);
    drum(c, 174, 37, 11, 11, rust);
    drum(c, 186, 43, 11, 11, olive);
    corrode(c, 0, 0, c.width(), sole, 0.45);
    streaks(c, 0, 23, c.width(), 20, ink, 0.35, 6);
    c.outline();
    whole.draw(c, 0, whole.height() - c.height());
}

void draw_train(canvas& c, int frame, const train_look& look)
{
    constexpr int carriage_x = 113, goods_x = 234, tank_x = 329;
    // The seed depends on the name and not on the frame, so rust and dirt stay in place while the
    // wheels turn.
    c.seed(seed_of(look.name));
    for (const auto& [x, length] : {std::pair{8, 98}, {carriage_x, 114}, {goods_x, 88}, {tank_x, 84}})
        running_gear(c, x, length, frame);
    engine(c, look);
    carriage(c, carriage_x, look);
    goods_wagon(c, goods_x);
    tank_wagon(c, tank_x);

    corrode(c, 0, 0, c.width(), sole, 0.42);
    streaks(c, 0, eaves + 1, c.width(), 20, ink, 0.35, 6);
    streaks(c, 10, 6, 100, 22, ink, 0.4, 7);  // soot
    // Mud climbs a different number of rows in each column and is tinted over what is there, so
    // the wagons must have been drawn before.
    for (int x = 0; x < c.width(); ++x)
        for (int y = sole - int(9 * clouds(x, 0, 8, 8)); y < sole; ++y)
            c.tint(x, y, earth[2], 0.55);

    // What has to stay clean to be seen.
    pane(c, 76, eaves + 1, 12, true);
    constexpr int door_x = origin_x - 5;  // where the player gets out
    // Five windows stand 15 px apart from 119 to 179. The next would fall at 194, into the door at
    // 195, so the sixth is put behind it at 210. Without windows the same places get slits.
    for (int i = 0; i < 6; ++i)
        if (const int x = i < 5 ? carriage_x + 6 + i * 15 : door_x + 15; !look.windows)
            c.box(x, eaves + 6, 10, 2, ink);
        else if (i == 2)
            cuboid(c, x - 1, eaves + 12, 12, 1, 9, steel);
        else
            pane(c, x, eaves + 4, 10, i == 1 || i == 4);
    c.box(door_x, eaves + 2, 12, 19, ink);
    c.box(door_x + 2, eaves + 3, 6, 17, fire[2]);
    c.box(7, 31, 4, 5, fire[6]);
    for (const auto& [left, above] : look.chimneys) {
        // A pipe goes down to row 18 at least, to meet the roof, and a low one still shows 4 px.
        // With 55 above the origin the top is at 1 and the drum 15 high; with 36 the top is at 20
        // and the foot at 26.
        const int top = origin_y - above, foot = std::max(top + 6, 18);
        drum(c, origin_x - left - 4, foot + 2, 8, foot - top - 2, gunmetal);
        c.disk(origin_x - left, top + 2.5, 3, 1.4, ink);
    }
    // The outline comes last, so that it also goes round the chimneys, which stand out above the
    // roofs.
    c.outline();
}

}

void draw(album& art)
{
    art.draw("s_train_container", container_wagons);
    // The lambda keeps a reference into skins, which lives as long as the program, so it stays
    // valid even if it is called later.
    for (const train_look& look : skins)
        art.draw(look.name, [&look](canvas& c, int frame) { draw_train(c, frame, look); });
}

}
