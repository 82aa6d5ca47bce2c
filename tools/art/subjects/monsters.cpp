// Vermin, nests and crystals.

#include "album.h"
#include "anatomy.h"
#include "growth.h"

namespace monsters {

namespace {

// --- vermin

struct rodent {
    std::string_view name;
    // Only a reference, so the ramp has to outlive the table.
    const ramp& hide;
    std::string_view body;  // above its feet; p bare skin, e the eye, w teeth, gG a boil
    std::string_view breathing;
    // Columns of the picture. draw_rat adds 1, because it draws the body one pixel in from the
    // left.
    int hind, fore;            // where the feet are
    std::string_view rearing;  // up on the hind legs, jaws open
};

// Body and breathing have the same size, so an idle animal does not shift between them. The
// rearing picture is taller, and draw_rat sets it by its lowest row.
const rodent rodents[] = {{"rat", wool, R"(
...2.2p...
p.234434..
p.34444e4.
.p2333.44p
)",
                              R"(
...2.2p...
p.334444..
p.44444e4p
.p3333.44.
)",
                              3, 7, R"(
......p...
.....344ep
.....34#w.
....344.4p
p..2344p..
p.23443...
.p2333....
)"},
    {"rat_v2", fur, R"(
p....gG.......
p..2gGGg..p...
p.234gg432p...
.p3444443433..
..2344333#e44p
...2332..33w..
)",
        R"(
p...GGG.......
p..gGGGg..p...
p.234gg432p...
.p3444443433..
..2344333#e44p
...2332..33w..
)",
        4, 10, R"(
........p.....
.......3443...
....gG.44e444p
...gGGg443#w.w
...gGg4433#...
p..2g4443.33w.
p.234443pp....
p.344433..p...
.p34433.......
..2332........
)"}};

void draw_rat(canvas& c, const rodent& r, std::string_view drawn, int step, bool dead = false)
{
    // Digits are tones of the hide. Death puts out the eye and dulls the boils.
    const canvas body = picture({{"0123456", r.hide}, {"pt", flesh[4]}, {"e", dead ? ink : crimson[5]}, {"w", linen[6]},
                                    {"g", rot[dead ? 1 : 3]}, {"G", rot[dead ? 2 : 5]}},
        drawn);
    // The last row of the body ends just above the feet, whatever the height of the picture. A
    // dead rat has no feet drawn and lies one row lower, as dead counts as 1.
    const int foot = c.height() - 2, top = foot - body.height() + dead;
    // The pictures are compared by their text. A rearing rat has its second foot two columns from
    // the first, not under the lifted chest. The two feet move against each other by -1, 0 or 1,
    // and step 1 leaves both in place, which is why the idle frames pass it.
    for (const int leg : {r.hind, drawn == r.rearing ? r.hind + 2 : r.fore})
        if (!dead)
            c.box(1 + leg + (step % 3 - 1) * (leg == r.hind ? 1 : -1), foot, 2, 1, flesh[3]);
    c.draw(body, 1, top);
    c.outline();
}

void rats(album& art)
{
    // The drawing functions below keep a reference to r. It points into the table, which lives as
    // long as the program, and not to a copy made for the loop.
    for (const rodent& r : rodents) {
        const std::string name = "s_" + std::string(r.name);
        art.draw(name + "_idle", [&r](canvas& c, int f) { draw_rat(c, r, f < 2 ? r.body : r.breathing, 1); });
        art.draw(name + "_move", [&r](canvas& c, int f) { draw_rat(c, r, r.body, f); });
        art.draw(name + "_move_rearing", [&r](canvas& c, int f) { draw_rat(c, r, r.rearing, f); });
        art.draw(name + "_dead", [&r](canvas& c, int) {
            c.disk(c.width() / 2.0, c.height() - 2, c.width() / 2.5, 1.6, blood[2]);
            draw_rat(c, r, r.body, 0, true);
        });
    }
}

// The knees stand high above the body, one foreleg feels ahead, and the eggs shine through the belly.
void draw_spider(canvas& c, double phase, double stride, bool alive)
{
    struct leg {
        spot knee, foot;
    };
    // The far legs are drawn before the body and the near ones after the belly, so the order of
    // the calls below gives the depth.
    constexpr leg far_legs[] = {{{2.5, 6}, {2.5, 16.5}}, {{15, 1.5}, {17, 14.5}}, {{19.5, 3}, {22.5, 16.5}}},
                  near_legs[] = {{{8.5, 12}, {6.5, 16.5}}, {{12.5, 13}, {12.5, 16.5}}, {{24, 4.5}, {25.5, 12}}};
    // Rounding moves the body by whole pixels. The idle phases 0, 1.57, 3.14 and 4.71 put it at
    // rows 10, 11, 10 and 9. This has to come before draw_legs, which changes phase.
    const spot body{15.5, alive ? 10 + std::round(std::sin(phase) * 0.6) : 14};
    const auto draw_legs = [&](std::span<const leg> legs, int tone) {
        for (const leg& l : legs) {
            // phase runs on from leg to leg and from the far legs to the near ones, so the six
            // never step together.
            phase += 2.6;
            // The foot slides along the ground for half of the turn and lifts for the other half,
            // since a downward swing is cut to 0.
            const spot swing{std::cos(phase) * stride, std::min(0.0, std::sin(phase)) * stride};
            // A live knee follows half of the foot's sideways swing. In death the knees drop to
            // rows 10 and 11 and the feet fold in above them, to rows 7 and 8; tone / 2 is
            // whole-number division, 1 for the far legs and 2 for the near.
            const spot knee = alive ? l.knee + spot{swing.x / 2, 0} : spot{std::lerp(l.knee.x, body.x, 0.1), 9.0 + tone / 2};
            const spot foot = alive ? l.foot + swing : spot{std::lerp(l.knee.x, body.x, 0.5), 6.0 + tone / 2};
            thorn(c, body, knee, linen[tone - 1], linen[tone - 1]);
            thorn(c, foot, knee, linen[tone], linen[tone + 1]);
        }
    };
    draw_legs(far_legs, 3);
    const spot belly = body + spot{-6, alive ? -2.5 : -0.5};
    limb(c, {{belly + spot{-1.5, -1}, 3.6}, {belly, 4}, {body, 1.5}}, wool, 2);
    glow(c, belly + spot{-1.5, -1}, 2, 2, blood, alive);
    glow(c, belly + spot{1.8, 0.5}, 1.3, 1.3, blood, alive);
    draw_legs(near_legs, 4);
    // Comes after the near legs, to cover the place where they join the body.
    limb(c, {{body, 2}, {body + spot{2.5, 0.5}, 1.9}}, wool, 3);
    put(c, picture({{"e", alive ? blood[5] : ink}, {"w", linen[6]}}, "e.e\n.e.\n...\nw.w\nw.w"), body + spot{3, 2});
}

// Up on four legs, the forelegs high over the open fangs.
void draw_rearing_spider(canvas& c, int frame)
{
    // Each frame is a sixth of a turn, so six frames close the sway.
    const double sway = std::sin(frame * 1.047) * 1.4;
    const spot belly{9, 19}, body{16, 14}, head{18.5, 11.5};
    const auto leg = [&](spot knee, spot foot, int tone) {
        thorn(c, body, knee, linen[tone - 1], linen[tone - 1]);
        thorn(c, foot, knee, linen[tone], linen[tone + 1]);
    };
    // Feet at row 24.5 stay on the ground and shift only sideways. The two forelegs have their
    // knees near row 4, and the near one bobs up and down instead.
    leg({3.5, 12}, {2.5 + sway / 2, 24.5}, 3);
    leg({20.5, 18}, {21.5 - sway, 24.5}, 3);
    leg({13.5, 4}, {18.5 + sway, 1.5}, 3);
    limb(c, {{belly + spot{-1.5, 0.5}, 3.6}, {belly, 4}, {body, 1.5}}, wool, 2);
    glow(c, belly + spot{-1.5, 0}, 2.6, 2.6, blood);
    glow(c, belly + spot{2, -1}, 1.6, 1.6, blood);
    leg({15.5, 19}, {14.5 + sway, 24.5}, 4);
    leg({20.5, 3.5}, {26, 5.5 - sway}, 4);
    limb(c, {{body, 2}, {head, 2}}, wool, 3);
    put(c, picture({{"e", blood[5]}, {"w", linen[6]}}, "e.e.ww\n.e....\n......\n..w...\n..ww.."), head + spot{2, 0.5});
    c.outline();
}

void spiders(album& art)
{
    art.draw("s_spider_move_rearing", draw_rearing_spider);
    // A quarter of a turn for each frame, so four frames make one breath. The walk below takes
    // sixths, and a longer stride.
    art.draw("s_spider_idle", [](canvas& c, int f) {
        draw_spider(c, f * 1.57, 0.5, true);
        c.outline();
    });
    art.draw("s_spider_move", [](canvas& c, int f) {
        draw_spider(c, f * 1.047, 1.6, true);
        c.outline();
    });
    art.draw("s_spider_dead", [](canvas& c, int) {
        // Phase and stride have no effect here, as a dead spider takes fixed places for its body,
        // knees and feet.
        draw_spider(c, 0, 0, false);
        lay_in_pool(c, rot);
    });
}

// --- nests and crystals

// A slumped heap of flesh around one great egg, with the ribs of what it grew from, and feelers.
void draw_nest(canvas& c, double swollen, bool dead)
{
    // swollen runs from 0 to 1 in a living nest. The dead one passes -2, which shrinks the egg
    // from a radius of 6 to 4.6 and slackens the heap beside it.
    const ramp& hide = dead ? fur : flesh;
    const spot egg{26, 26};
    for (const spot tip : {spot{2, 37}, {9, 38}, {21, 38.5}, {37, 38}, {46, 35}})
        limb(c, {{{24, 31}, 4}, {between({24, 31}, tip, 0.6) + spot{0, -1}, 2}, {tip, 0.6}}, hide, 2);
    // The ribs come before the heap, which then hides their feet. Each one further right ends four
    // rows lower.
    for (int rib = 0; rib < 3; ++rib)
        limb(c, {{{33.0 + rib * 3, 30}, 1.2}, {{37.0 + rib * 3.5, 19.0 + rib * 3}, 1}, {{33.0 + rib * 5, 11.0 + rib * 4}, 0.5}},
            linen, 4);
    for (const spot top : {spot{5, 15}, {12, 5}, {23, 7}}) {
        // A living feeler sways at the crook by up to 1.5 pixels. In a dead nest all three crooks
        // fall to row 22, whatever their height was.
        const spot root{top.x / 2 + 11, 24}, crook = dead ? spot{top.x, 22} : top + spot{swollen * 1.5, 0};
        limb(c,
            {{root, 2.4}, {between(root, crook, 0.6) + spot{2, 0}, 1.3}, {crook, 0.9}, {crook + spot{-3, -1}, 0.7},
                {crook + spot{-4, 2 + swollen}, 0.5}},
            hide, 3);
    }
    limb(c, {{{34, 31}, 5}, {{26, 26}, 9.5}}, hide, 3);
    limb(c, {{{19, 22}, 4.5}, {{16, 28}, 6 + swollen / 2}}, hide, 3, true);
    limb(c, {{{10, 31}, 3.6}, {{14, 33}, 3}}, hide, 3, true);
    const double size = 6 + swollen * 0.7;
    c.disk(egg.x, egg.y, size + 1, size + 1, hide[1]);
    glow(c, egg, size, size, rot, !dead);
    if (dead)
        c.polygon({{21, 20}, {26, 24}, {31, 20}, {30, 28}, {25, 31}, {22, 27}}, ink);
    else
        c.disk(egg.x + swollen, egg.y, 1.3, 4.2, rot[0]);  // it looks back
    // The blisters of a dead nest sag by two pixels.
    for (const spot blister : {spot{14, 27}, {18, 20}, {9, 31}})
        glow(c, blister + spot{0, dead * 2.0}, 1.9, 1.9, rot, !dead);
    c.outline();
}

void draw_crystals(canvas& c, const ramp& colours, double glitter)
{
    const double w = c.width(), h = c.height();
    // Shares of the canvas size, so one table serves sprites of any size. The order is the depth:
    // the four short shards at the end stand in front.
    constexpr struct {
        double x, lean, height, width;
    } shards[] = {{0.3, -0.16, 0.55, 0.13}, {0.7, 0.18, 0.6, 0.14}, {0.42, -0.05, 0.8, 0.15}, {0.6, 0.05, 0.7, 0.14},
        {0.5, 0.0, 0.97, 0.2}, {0.22, -0.18, 0.28, 0.1}, {0.8, 0.16, 0.32, 0.1}, {0.4, -0.06, 0.38, 0.12},
        {0.62, 0.06, 0.3, 0.12}};
    // The feet stand three rows above the bottom edge. On a canvas 48 high the tallest shard gets
    // 0.97 * 40 = 38.8 rows and ends near row 6.
    for (const auto& s : shards)
        crystal(c, s.x * w, h - 3, s.height * (h - 8), s.width * w, s.lean * w, colours, glitter);
    c.outline(colours[0]);
}

void nests(album& art)
{
    // The swelling rises and falls over four frames, so that the last leads back to the first
    // without a jump.
    art.draw("s_infestation", [](canvas& c, int f) { draw_nest(c, std::array{0.0, 0.5, 1.0, 0.5}[std::size_t(f)], false); });
    art.draw("s_infestation_dead", [](canvas& c, int) { draw_nest(c, -2, true); });
    art.draw("s_spider_burrow", [](canvas& c, int) {
        c.ball(16, 16, 14, 8, earth, 0.3, 0.75, 0.1);
        c.disk(16, 17, 8, 4.5, ink);
        // Seven threads run out from the middle, odd ones up and even ones down. The smaller black
        // disk drawn next hides where they meet.
        for (int i = 0; i < 7; ++i)
            c.line(16, 17, 3 + i * 4.4, i % 2 ? 8 : 23, with_alpha(linen[5], 255));
        c.disk(16, 17, 5, 2.8, ink);
        c.outline(earth[0]);
    });
    for (const std::string name : {"s_crystal_violet", "s_crystal_violet_npp"})
        art.draw(name, [](canvas& c, int f) { draw_crystals(c, amethyst, f * 0.25); });
    art.draw("s_cristallo_viola", [](canvas& c, int) { draw_crystals(c, amethyst, 0.3); });
    // The same shards and glitter as the sprite before it, only in the tones of wool.
    art.draw("s_cristallo_viola_dopo_missione", [](canvas& c, int) { draw_crystals(c, wool, 0.3); });
    art.draw("s_infestation_crystal", [](canvas& c, int) {
        crystal(c, 3, 9, 8, 4, 0, amethyst, 0.4);
        c.outline(violet[0]);
    });
}

}

void draw(album& art)
{
    rats(art);
    spiders(art);
    nests(art);
}

}
