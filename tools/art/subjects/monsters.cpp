// Vermin, ghouls and what the crystals made of the living.

#include "album.h"
#include "creature.h"
#include "growth.h"

namespace {

// --- vermin

struct rodent {
    std::string_view name;
    const ramp& hide;
    std::string_view body;  // above its feet; p bare skin, e the eye, w teeth
    int hind, fore;         // where the feet are
};

const rodent rodents[] = {{"rat", wool, R"(
......p...
...2332...
..234333e.
pp2344433p
)",
                              3, 7},
    {"rat_v2", fur, R"(
........pp....
....222.2p....
...2333332....
..23344433e3..
.p2344444333p.
pp.244444433w.
)",
        4, 10}};

void draw_rat(canvas& c, const rodent& r, int step, bool dead)
{
    const canvas body = picture({{"0123456", r.hide}, {"pt", flesh[4]}, {"e", dead ? ink : crimson[5]}, {"w", linen[6]}}, r.body);
    const int foot = c.height() - 2, top = foot - body.height() + dead;
    for (const int leg : {r.hind, r.fore})
        if (!dead)
            c.box(1 + leg + (step % 3 - 1) * (leg == r.hind ? 1 : -1), foot, 2, 1, flesh[3]);
    c.draw(body, 1, top);
    c.outline();
}

void rats(album& art)
{
    for (const rodent& r : rodents) {
        const std::string name = "s_" + std::string(r.name);
        art.draw(name + "_idle", [&r](canvas& c, int) { draw_rat(c, r, 1, false); });
        art.draw(name + "_move", [&r](canvas& c, int f) { draw_rat(c, r, f, false); });
        art.draw(name + "_dead", [&r](canvas& c, int) {
            c.disk(c.width() / 2.0, c.height() - 2, c.width() / 2.5, 1.6, blood[2]);
            draw_rat(c, r, 0, true);
        });
    }
}

void draw_spider(canvas& c, double phase, bool dead)
{
    // Each leg rises to a knee above the back and comes down in a wide arch; the fourth pair is hidden behind the others.
    for (const int side : {-1, 1})
        for (int i = 2; i >= 0; --i) {
            const double hip = 13.5 + side * 2, knee = 13.5 + side * (4 + i * 2.6),
                         foot = 13.5 + side * (5.5 + i * 3.2) + std::sin(phase + i * 2.1 + side) * 1.3;
            const int top = dead ? 12 : 5 - i % 2;
            c.line(hip, 10, knee, top, wool[4]);
            c.line(knee, top, dead ? hip + side * (i + 1) : foot, dead ? 6 : 16, wool[i == 1 ? 3 : 4]);
        }
    c.outline();
    canvas body(c.width(), c.height());
    body.ball(10.5, 9.5, 5, 4.4, wool, 0.1, 0.7);
    for (const int x : {8, 10, 12})
        body.box(x, x == 10 ? 9 : 7, 1, 2, crimson[4]);
    body.ball(17, 11, 3, 2.6, wool, 0.35, 0.9);
    for (const int x : {17, 19})
        body.set(x, 10, dead ? ink : rot[6]);
    body.box(18, 13, 1, 1, linen[6]);
    body.outline();
    c.draw(body, 0, 0);
}

// --- what the crystals made

void draw_blink(canvas& c, double phase, double reach)
{
    const double sway = std::sin(phase) * 1.2;
    c.line(10, 15, 7 + sway, 22, violet[1], 2);
    c.line(13, 15, 14 - sway, 22, violet[2], 2);
    c.ball(11.5, 11, 4, 6, violet, 0.1, 0.6);
    c.line(9, 8, 5 - reach, 15 - reach, violet[1], 2);
    c.line(14, 8, 18 + reach, 14 - reach * 1.5, violet[2], 2);
    for (int claw = -1; claw <= 1; ++claw)
        c.line(18 + reach, 14 - reach * 1.5, 20 + reach, 17 - reach * 1.5 + claw * 1.5, linen[5]);
    c.ball(13, 4.5, 4, 3.6, violet, 0.1, 0.7);
    c.box(13, 4, 4, 1, violet[6]);
    c.set(15, 3, white);
    for (int i = 0; i < 4; ++i)
        c.set(int(6 + 4 * i + sway), 2 + i * 5, violet[5]);
    c.outline();
}

void draw_spine(canvas& c, const pose& p)
{
    static const creature body{picture({{"0123456", flesh}, {"w", linen[5]}}, R"(
...w..w..w....
..w2.w2.w2....
..23323323322.
.233444443332.
.234444444432.
.123333333322.
...1222222....
)"),
        picture({{"0123456", flesh}, {"w", linen[5]}, {"y", fire[5]}}, R"(
.233..
2344y.
2344443
.2#w#w
.12w#w
)"),
        1, 5, 12, 6, 4, 11, 11, 17, 2, flesh[3], flesh[1], linen[4]};
    stand(c, body, p);
    c.outline();
}

void draw_devourer(canvas& c, double stride, double jaws, int sink, double arm)
{
    c.seed(1);
    const auto limb = [&](double x, double y, double u, double v, int step, int thick) {
        c.line(x, y, u, v, flesh[step], thick);
    };
    limb(19, 26, 16 - stride, 36, 1, 5);
    limb(30, 14 + sink, std::min(40 + arm, 42.0), 26 + sink - arm * 2, 1, 5);
    c.ball(20, 19 + sink, 14, 12, flesh, 0.12, 0.72, 0.05);
    c.ball(14, 14 + sink, 8, 7, flesh, 0.2, 0.75);
    for (int i = 0; i < 5; ++i)  // growths along the back
        c.ball(8 + i * 4, 9 + sink + std::abs(i - 2) * 1.2, 2.4, 2.4, rot, 0.3, 0.85);
    limb(22, 28, 23 + stride, 36, 2, 5);
    c.box(int(20 + stride), 36, 8, 2, linen[4]);
    c.box(int(13 - stride), 36, 7, 2, linen[3]);
    // The head is mostly mouth.
    c.ball(33, 16 + sink, 8.5, 8, flesh, 0.2, 0.85);
    c.disk(36, 18 + sink, 5.5, 3 + jaws, ink);
    c.disk(36, 18 + sink, 4, 1.5 + jaws * 0.8, blood[2]);
    for (int x = 32; x < 41; x += 2) {
        c.box(x, int(15.5 + sink - jaws), 1, 2, linen[6]);
        c.box(x + 1, int(19.5 + sink + jaws), 1, 2, linen[5]);
    }
    for (const int x : {32, 35, 37})
        c.set(x, int(11 + sink - jaws * 0.4), fire[5]);
    const double hand = std::min(33 + sink - arm * 2.4, 34.0);
    limb(24, 20 + sink, 31 + arm, hand, 3, 5);
    for (int claw = 0; claw < 3; ++claw)
        c.line(30 + arm + claw * 2, hand + 1, 32 + arm + claw * 2, hand + 3, linen[5]);
    c.outline();
}

void mutants(album& art)
{
    const auto states = [&](const std::string& name, auto draw) {
        art.draw("s_" + name + "_idle", [draw](canvas& c, int f) { draw(c, 0.0, f >= 2); });
        art.draw("s_" + name + "_move", [draw](canvas& c, int f) { draw(c, f * 6.2832 / 6, f >= 3); });
    };
    states("spider", [](canvas& c, double phase, bool) { draw_spider(c, phase, false); });
    art.draw("s_spider_dead", [](canvas& c, int) { draw_spider(c, 0, true); });
    states("blink", [](canvas& c, double phase, bool low) { draw_blink(c, phase + low * 0.7, 0); });
    art.draw("s_blink_attack1", [](canvas& c, int f) { draw_blink(c, f * 0.8, f < 4 ? -1 : 2); });
    art.draw("s_blink_dead", [](canvas& c, int) {
        canvas body(24, 24);
        draw_blink(body, 0, 0);
        c.disk(12, 18, 11, 4, violet[1]);
        c.draw(body.turned(1), 0, 6);
    });
    art.draw("s_spine_idle", [](canvas& c, int f) { draw_spine(c, breathe(f)); });
    art.draw("s_spine_move", [](canvas& c, int f) { draw_spine(c, run(f, 6, 3, 3)); });
    art.draw("s_spine_dead", [](canvas& c, int) {
        pose p;
        p.sink = 5;
        p.head_y = 1;
        c.disk(10, 17, 9, 2.5, blood[2]);
        draw_spine(c, p);
    });
    states("big", [](canvas& c, double phase, bool low) {
        draw_devourer(c, std::cos(phase) * (phase > 0 ? 4 : 1), low, low, std::sin(phase) * 2);
    });
    art.draw("s_big_aggro", [](canvas& c, int f) { draw_devourer(c, 1, f * 0.4, f < 4 ? 2 - f : -2, f * 0.5); });
    art.draw("s_big_ruggito", [](canvas& c, int f) { draw_devourer(c, 2, 3 + f % 2, -1, -1); });
    art.draw(
        "s_big_attack1", [](canvas& c, int f) { draw_devourer(c, 2, f < 4 ? 1 : 3, f < 3 ? -1 : 1, f < 4 ? 5 - f * 0.3 : -2); });
    art.draw("s_big_dead", [](canvas& c, int) {
        canvas body(48, 40);
        draw_devourer(body, 5, 2, 9, 5);  // sunk down on its belly
        body.recolour(fire[5], ink);
        c.disk(24, 33, 22, 6, blood[1]);
        c.disk(22, 33, 15, 4, blood[2]);
        c.draw(body, 0, 0);
    });
}

// --- nests and crystals

void draw_nest(canvas& c, double swollen, bool dead)
{
    c.seed(2);
    const double rx = 20 + swollen, ry = 13 + swollen;
    const ramp& hide = dead ? fur : flesh;
    for (int i = 0; i < 9; ++i)
        c.line(24, 30, 2 + i * 5.5, 38 - std::abs(i - 4) % 2, hide[2], 2);
    c.ball(24, 38 - ry, rx, ry, hide, 0.12, 0.75, 0.06);
    c.ball(14, 28, 7 + swollen * 0.5, 8, hide, 0.2, 0.8);
    c.ball(33, 24, 8 + swollen * 0.5, 9, hide, 0.2, 0.85);
    constexpr struct {
        int x, y, r;
    } mouths[] = {{24, 29, 5}, {13, 26, 3}, {34, 22, 3}, {37, 32, 2}};
    for (const auto& m : mouths) {
        c.disk(m.x, m.y, m.r + 1, m.r + 1, hide[1]);
        c.disk(m.x, m.y, m.r, m.r, dead ? ink : rot[2]);
        if (!dead)
            c.disk(m.x, m.y + 0.5, m.r * 0.6, m.r * 0.6, rot[swollen > 0.5 ? 5 : 4]);
    }
    c.outline();
}

void draw_crystals(canvas& c, const ramp& colours, double glitter)
{
    const double w = c.width(), h = c.height();
    constexpr struct {
        double x, lean, height, width;
    } shards[] = {{0.3, -0.16, 0.55, 0.13}, {0.7, 0.18, 0.6, 0.14}, {0.42, -0.05, 0.8, 0.15}, {0.6, 0.05, 0.7, 0.14},
        {0.5, 0.0, 0.97, 0.2}, {0.22, -0.18, 0.28, 0.1}, {0.8, 0.16, 0.32, 0.1}, {0.4, -0.06, 0.38, 0.12},
        {0.62, 0.06, 0.3, 0.12}};
    for (const auto& s : shards)
        crystal(c, s.x * w, h - 3, s.height * (h - 8), s.width * w, s.lean * w, colours, glitter);
    c.outline(colours[0]);
}

void nests(album& art)
{
    art.draw("s_infestation", [](canvas& c, int f) { draw_nest(c, std::array{0.0, 0.5, 1.0, 0.5}[std::size_t(f)], false); });
    art.draw("s_infestation_dead", [](canvas& c, int) { draw_nest(c, -2, true); });
    art.draw("s_spider_burrow", [](canvas& c, int) {
        c.ball(16, 16, 14, 8, earth, 0.3, 0.75, 0.1);
        c.disk(16, 17, 8, 4.5, ink);
        for (int i = 0; i < 7; ++i)
            c.line(16, 17, 3 + i * 4.4, i % 2 ? 8 : 23, with_alpha(linen[5], 255));
        c.disk(16, 17, 5, 2.8, ink);
        c.outline(earth[0]);
    });
    for (const std::string name : {"s_crystal_violet", "s_crystal_violet_npp"})
        art.draw(name, [](canvas& c, int f) { draw_crystals(c, violet, f * 0.25); });
    art.draw("s_cristallo_viola", [](canvas& c, int) { draw_crystals(c, violet, 0.3); });
    art.draw("s_cristallo_viola_dopo_missione", [](canvas& c, int) { draw_crystals(c, wool, 0.3); });
    art.draw("s_infestation_crystal", [](canvas& c, int) {
        crystal(c, 3, 9, 8, 4, 0, violet, 0.4);
        c.outline(violet[0]);
    });
}

// --- ghouls: bent, long-armed, with light in their eyes

struct ghoul_look {
    const ramp& hide;
    const ramp& eyes;
};

void draw_ghoul(canvas& c, const ghoul_look& look, double stride, double lift, double reach, int sink, bool spits)
{
    const legend colours{
        {"0123456", look.hide}, {"e", look.eyes[5]}, {"E", look.eyes[6]}, {"w", linen[6]}, {"r", blood[3]}, {"k", wool[2]}};
    const ramp& h = look.hide;
    c.line(9, 14, 9 - stride, 18 - lift, h[1], 2);
    c.line(11, 10 + sink, 15 + reach * 0.6, 15 + sink - reach, h[1], 2);
    c.draw(picture(colours, R"(
...3443....
..344443...
.23454432..
.234444322.
..23443322.
..kkkkkk2..
..1kkkk1...
)"),
        3, 7 + sink);
    c.line(8, 14, 8 + stride, 18, h[3], 2);
    c.box(int(8 + stride), 18, 3, 1, h[4]);
    c.line(8, 10 + sink, 12 + reach, 16 + sink - reach * 1.3, h[4], 2);
    c.box(int(12 + reach), int(17 + sink - reach * 1.3), 3, 1, linen[5]);
    c.draw(picture(colours,
               spits ? R"(
.34443..
3455443.
344e4E4.
234444##
.23#####
..2w#w#w
...2333.
)"
                     : R"(
.34443..
3455443.
3444444.
234e4E43
.23443#3
..2w3w#.
)"),
        9, 2 + sink);
    c.outline();
}

void ghouls(album& art)
{
    const auto family = [&](const std::string& name, const ghoul_look look) {
        art.draw("s_" + name + "_idle", [look](canvas& c, int f) { draw_ghoul(c, look, 0, 0, f == 1, f >= 2, false); });
        art.draw("s_" + name + "_move", [look](canvas& c, int f) {
            const double phase = f * 6.2832 / 6;
            draw_ghoul(c, look, std::cos(phase) * 4, std::max(0.0, std::sin(phase)) * 2, std::sin(phase) * 2 + 1, f >= 3, false);
        });
        art.draw("s_" + name + "_attack1", [look](canvas& c, int f) {
            draw_ghoul(c, look, f < 6 ? -1 : 2, 0, f < 6 ? -1 : 3, f < 6 ? 1 : 0, f >= 6);
            if (f >= 7 && f < 10)
                c.disk(18, 7, 2, 2, rot[5]);
        });
        art.draw("s_" + name + "_dead", [look](canvas& c, int) {
            c.disk(10, 15, 9, 4, blood[1]);
            c.disk(9, 15, 6, 2.5, rot[1]);
            canvas fallen(20, 20);  // on its face, one arm stretched out
            fallen.draw(picture({{"0123456", look.hide}, {"w", linen[5]}, {"k", wool[2]}}, R"(
.....3444433......
...344555443.344..
..3445544444344443
1134kkk444434444#3
111.kkkk2333.2##w.
.11..22222.34.222.
w1.........44.....
............44ww..
)"),
                1, 8);
            fallen.outline();
            c.draw(fallen, 0, 0);
        });
    };
    family("ghoul", {flesh, rot});
    family("ghoul_2", {violet, fire});
    art.same("s_ghoul_dead_lighthouse", "s_ghoul_dead").origin(10, 10);
}

}

void monsters(album& art)
{
    ghouls(art);
    rats(art);
    mutants(art);
    nests(art);
}
