// What hunts on four legs: wolves, boars and the spine.

#include "album.h"
#include "anatomy.h"

namespace predators {

namespace {

struct leg_build {
    // The first two are limb thicknesses, the last two are the lengths handed to bend.
    double haunch, shin, hind_length, fore_length;
};

void legs(canvas& c, const stance& s, bool near, const leg_build& b, const ramp& hide, int tone)
{
    // Callers draw the far pair before the body and the near pair after it, so the body lies
    // between them.
    const spot foot = near ? s.foot : s.far_foot, hand = near ? s.hand : s.far_hand;
    // The hock is 35% of the way from foot to hip, then 1.2 back. For a foot at (5.5, 14.5) and a
    // hip at (6.5, 8) that is about (4.65, 12.2).
    const spot hock = between(foot, s.hip, 0.35) + spot{-1.2, 0};
    limb(c,
        {{s.hip, b.haunch}, {bend(s.hip, hock, b.hind_length, 1), b.shin + 0.4}, {hock, b.shin}, {foot, b.shin},
            {foot + spot{1, 0}, 0.6}},
        hide, tone);
    // The foreleg has no hock, and its joint bends the opposite way, hence the -1.
    limb(c,
        {{s.chest + spot{0, 1}, b.haunch - 0.3}, {bend(s.chest, hand, b.fore_length, -1), b.shin + 0.1}, {hand, b.shin},
            {hand + spot{1, 0}, 0.6}},
        hide, tone);
}

// --- wolves: starved, all shoulders and hackles

// Paler than dead grass and mud, on which plain fur is lost.
constexpr ramp pelt{{fur[0], fur[1], fur[2], fur[4], fur[5], fur[6], linen[6]}};

void draw_wolf(canvas& c, const stance& s, bool alive)
{
    constexpr leg_build build{1.5, 0.55, 5, 7};
    // The pose picks the head, so moving a stance's head can change its picture. A howl needs a
    // head above 4.5 without rage; the leap at 4.6 and the backward look at 4.6 stay just outside
    // that.
    const bool howls = s.head.y < 4.5 && s.rage == 0, looks_back = s.head.x < s.chest.x;
    legs(c, s, false, build, pelt, 2);
    // Rage lifts the tail: its tip hangs 3 below the hip at rage 0 and stands 4 above it at rage
    // 1.
    limb(c, {{s.hip + spot{-1, -1}, 0.7}, {s.hip + spot{-3, 0.5 - s.rage * 3}, 1}, {s.hip + spot{-4.5, 3 - s.rage * 7}, 0.5}},
        pelt, 3);
    // Hackles need rage above 0.5, so the crouch (1) and the leap (0.6) have them and the bite
    // (0.3) does not.
    for (int i = 0; i < 3 && s.rage > 0.5; ++i) {
        const spot root = s.chest + spot{1 - i * 2.0, -2 - i * 0.4};
        thorn(c, root, root + spot{-1, -3}, pelt[2], pelt[5]);
    }
    const spot loin = between(s.hip, s.chest, 0.35) + spot{0, -0.6};
    // The loin is the thinnest point, 1 against 2.6 at the chest, which gives the starved outline.
    limb(c, {{s.hip, 1.5}, {loin, 1}, {s.chest, 2.6}, {s.head + spot{-2, 1.5}, 1.5}}, pelt, 4);
    legs(c, s, true, build, pelt, 4);
    limb(c, {{s.hip + spot{0, -1}, 0.6}, {loin + spot{0, -0.6}, 0.6}, {s.chest + spot{0, -1.7}, 1.2}}, pelt,
        2);  // the dark saddle
    const spot rib = between(s.hip, s.chest, 0.7);
    thorn(c, rib + spot{0, 0.5}, rib + spot{0, 1.5}, pelt[2], pelt[2]);
    const legend colours{
        {"0123456", pelt}, {"e", alive ? fire[5] : ink}, {"w", linen[6]}, {"W", linen[4]}, {"r", blood[4]}, {"k", wool[2]}};
    // The howling picture has no `e`, so the eye colour chosen by `alive` does not show in it.
    const canvas head = picture(colours,
        howls              ? ".....Wk.\n....WW.W\n...45WrW\n4..#5WW.\n.4344W..\n..34W..."
            : s.rage > 0.5 ? "........\n44......\n.3444...\n.3#e5WWk\n.44rrw.w\n.4Wr....\n..WWWw..\n........"
                           : ".4..3...\n.43.3...\n.3444...\n.3#e55Wk\n.445WWW.\n.4WW#w..\n..W.....\n........");
    // The pictures face right and are mirrored when the head lies behind the chest.
    put(c, looks_back ? head.mirrored() : head, s.head);
}

void wolves(album& art)
{
    // clang-format off
    //                     hip        chest       head         hand          far hand      foot         far foot
    static constexpr stance
        prowling{{6.5, 8}, {13.5, 7},  {19, 6},     {13.5, 14.5}, {16.5, 14.5}, {5.5, 14.5}, {8.5, 14.5}},
        crouched{{6, 8},   {12, 11},   {18.5, 11},  {15.5, 14.5}, {17.5, 14.5}, {5.5, 14.5}, {7.5, 14.5}, 1},
        leaping{{7, 8},    {14, 5.5},  {19, 4.6},   {20.5, 10.5}, {21.5, 8.5},  {1.5, 13.5}, {3.5, 14.5}, 0.6},
        biting{{7, 7},     {14, 8},    {19, 9},     {15.5, 14.5}, {18.5, 14.5}, {3.5, 13.5}, {6.5, 14.5}, 0.3},
        howling{{7, 12},   {13, 8},    {17.5, 4},   {13.5, 14.5}, {15.5, 14.5}, {8.5, 14.5}, {9.5, 14.5}},
        feeding{{6.5, 8},  {13.5, 8.5}, {19, 12},   {12.5, 14.5}, {15.5, 14.5}, {5.5, 14.5}, {8.5, 14.5}},
        lying{{7, 12.5},   {13, 12},   {19, 12},    {16.5, 14.5}, {17.5, 14.5}, {9.5, 14.5}, {9.5, 14.5}},
        dead{{7, 9.5},     {13, 9},    {19, 11},    {8.5, 14.5},  {15.5, 14.5}, {1.5, 13.5}, {4.5, 14.5}};
    // clang-format on
    const auto nodding = [](stance s, spot by) {
        // The stance and the shift are copied, since the returned function outlives this call. Odd
        // frames get the shift: the feeding head goes from (19, 12) to (18, 11) and back.
        return [=](int f) {
            stance now = s;
            now.head = f % 2 ? s.head + by : s.head;
            return now;
        };
    };
    // The lambdas in this function can use the stances without capturing them because those are
    // static.
    animate(art, "s_wolf_brown_idle", draw_wolf, [](int f) { return breathing(prowling, f); });
    animate(art, "s_wolf_brown_move", draw_wolf, [](int f) { return galloping(prowling, f, 3.5, 3); });
    fell(art, "s_wolf_brown_dead", draw_wolf, dead, blood);
    animate(art, "s_lupo_idle2", draw_wolf, [](int f) {
        stance s = prowling;
        // In frames 3 to 6 the head is at 13, behind the chest at 13.5, and draw_wolf therefore
        // turns it round.
        s.head = f > 2 && f < 7 ? spot{13, 4.6} : spot{18.5, 5};
        return s;
    });
    // Passing false for `alive` gives the sleeper a dark eye; the pose itself comes from `lying`.
    animate(
        art, "s_lupo_sleep", [](canvas& c, const stance& s, bool) { draw_wolf(c, s, false); },
        [](int f) {
            stance s = lying;
            // `f / 2` is a whole division, so the chest rises 0.7 every second frame while the
            // head stays on the ground.
            s.chest.y -= f / 2 * 0.7;
            return s;
        });
    animate(art, "s_lupo_eat", draw_wolf, nodding(feeding, {-1, -1}));
    animate(art, "s_lupo_ringhio", draw_wolf, nodding(crouched, {1, 0}));
    // The nod is sideways only. The head must stay above 4.5 or the howling picture would be lost.
    animate(art, "s_lupo_ululato", draw_wolf, nodding(howling, {-1, 0}));
    // Pairs of frame and stance. Repeating a stance at a later frame holds the pose.
    act(art, "s_lupo_a1", draw_wolf, {{0, prowling}, {2, crouched}, {4, crouched}, {5, leaping}, {7, leaping}, {9, biting}});
    for (const char* bite : {"s_lupo_a2", "s_enemy_wolf_brown_attack", "s_enemy_wolf_brown_attack2"})
        act(art, bite, draw_wolf, {{0, crouched}, {2, crouched}, {3, leaping}, {5, biting}, {7, prowling}});
}

// --- boars: a wedge behind one overgrown tusk

void boar_body(canvas& c, const stance& s, const ramp& hide, rgba eye)
{
    constexpr leg_build build{2.6, 0.8, 5, 8};
    legs(c, s, false, build, hide, 1);
    thorn(c, s.hip + spot{-3, -1}, s.hip + spot{-5, 2 - s.rage * 7}, hide[3], hide[4]);
    // Six tufts from hip to chest, alternately longer by 1 and raised further by rage. They come
    // before the body, which covers their roots.
    for (int i = 0; i < 6; ++i) {
        const spot root = between(s.hip + spot{1, -3}, s.chest + spot{3, -6}, i / 5.0);
        limb(c, {{root + spot{0, 1}, 1.3}, {root + spot{-1.5, -1.5 - i % 2 - s.rage * 2}, 0.45}}, hide, 2);
    }
    // Thickness 3.4 at the hip against 6 at the chest makes the wedge.
    limb(c, {{s.hip, 3.4}, {s.chest, 6}}, hide, 3);
    legs(c, s, true, build, hide, 3);
    for (int i = 0; i < 4; ++i) {  // bristles
        const spot root = between(s.hip, s.chest, 0.15 + i * 0.28) + spot{0, -2 - i * 0.7 + i % 2};
        thorn(c, root, root + spot{-1, 1.5}, hide[2], hide[2]);
    }
    const spot snout = s.head + spot{5, 2.5};
    limb(c, {{s.head + spot{-1.5, -2}, 1.3}, {s.head + spot{-3, -6}, 0.5}}, hide, 4);
    limb(c, {{s.head + spot{-1, -0.5}, 3.8}, {snout, 1.6}}, hide, 3, true);
    c.box(int(snout.x) + 1, int(snout.y) - 1, 1, 3, flesh[4]);
    // The dark socket is 3 wide and goes first; the eye is then set in its middle pixel.
    c.box(int(s.head.x) - 1, int(s.head.y) - 1, 3, 1, ink);
    c.set(int(s.head.x), int(s.head.y) - 1, eye);
    // The tusk comes last, over snout and head, and curves up while thinning from 0.9 to 0.45.
    limb(c, {{s.head + spot{1, 3}, 0.9}, {s.head + spot{4, 1}, 0.9}, {s.head + spot{5, -2}, 0.7}, {s.head + spot{4, -4.5}, 0.45}},
        linen, 5);
}

void draw_boar(canvas& c, const stance& s, bool alive)
{
    constexpr ramp bristles{{leather[0], leather[1], leather[1], leather[3], brick[5], brick[5], brick[6]}};
    boar_body(c, s, bristles, alive ? fire[5] : ink);
    // A dead boar bleeds from the chest down, painted over the finished body.
    if (!alive)
        limb(c, {{s.chest, 1.5}, {s.chest + spot{1, 6}, 0.6}}, blood, 3);
}

// Crystals have broken through its back, and its flank is open.
void draw_zombie_boar(canvas& c, const stance& s, bool alive)
{
    boar_body(c, s, stone, alive ? violet[6] : ink);
    const spot flank = between(s.hip, s.chest, 0.45);
    c.disk(flank.x, flank.y + 0.5, 3.6, 2.6, blood[2]);
    // Three ribs across the open flank. Their lower ends drop from 1 to 1.5 to 2, so they are not
    // in line.
    for (const double x : {-2.0, 0.0, 2.0})
        thorn(c, flank + spot{x, -1}, flank + spot{x, 1.5 + x / 4}, linen[5], linen[3]);
    // Roots and tips are offsets from the chest, so the crystals move with it. In death they take
    // the dull ramp in place of violet.
    for (const auto& [root, tip] : {std::pair<spot, spot>{{-6, -3}, {-11, -8}}, {{1, -4}, {3, -10}}, {{-2, -3}, {-4, -11}}})
        shard(c, s.chest + root, s.chest + tip, 3.6, alive ? violet : wool);
}

void boars(album& art)
{
    // clang-format off
    static constexpr stance
        rooting{{7, 15},  {16, 12.5}, {24, 15}, {16.5, 22.2}, {20.5, 22.2}, {5.5, 22.2},  {9.5, 22.2}},
        braking{{7, 18},  {15, 13},   {23, 13}, {22.5, 22.2}, {25.5, 22.2}, {11.5, 22.2}, {13.5, 22.2}, 0.5},
        pawing{{7, 13},   {16, 14.5}, {24, 18}, {20.5, 20},   {19.5, 22.2}, {4.5, 22.2},  {8.5, 22.2}, 1},
        dead{{8, 17},     {16, 15.5}, {24, 18}, {9.5, 22.2},  {13.5, 22.2}, {1.5, 21.2},  {2.5, 19.2}};
    // clang-format on
    for (const auto& [name, draw] : {std::pair<std::string, drawing>{"s_boar", draw_boar}, {"s_boar_zombie", draw_zombie_boar}}) {
        animate(art, name + "_idle", draw, [](int f) { return breathing(rooting, f); });
        animate(art, name + "_move", draw, [](int f) { return galloping(rooting, f, 3.5, 3); });
        animate(art, name + "_frenata", draw, [](int) { return braking; });
        fell(art, name + "_dead", draw, dead, blood);
        // The first boar's pawing sprite does not follow the naming of the others, hence the
        // choice here. `draw` is copied into the lambda because the pair belongs to the loop.
        art.draw(name == "s_boar" ? "s_enemy_cinghiale_raspare" : name + "_raspare", [draw = draw](canvas& c, int f) {
            const int stroke = f % 6;
            stance s = pawing;
            // A cycle of six frames. In 0 and 1 the hoof swings forward in the air, from 17.5 to
            // 19.5; in 2 to 5 it drags back along the ground from 18.5 to 12.5.
            s.hand = stroke < 2 ? spot{17.5 + stroke * 2, 20} : spot{22.5 - stroke * 2, 22.2};
            draw(c, s, true);
            // The outline is drawn before the clods, so the flying earth gets none.
            c.outline();
            // Clods fly only during the drag. The nearest stays 3.5 behind the hoof, and the
            // others trail 2 and 4 further back.
            if (stroke >= 2)
                for (int clod = 0; clod < 3; ++clod)
                    c.box(19 - stroke * 2 - clod * 2, 22 - (stroke - 2 + clod) % 3 - clod, 2, 1, earth[4 + clod % 2]);
        });
    }
}

// --- the spine: a back bent double under its quills

void draw_spine(canvas& c, const stance& s, bool alive)
{
    constexpr leg_build build{1.2, 0.55, 5.5, 7.5};
    // The back is lifted 2.5 above the line from hip to chest in life, and sinks to 0.5 in death.
    const spot arch = between(s.hip, s.chest, 0.45) + spot{0, alive ? -2.5 : -0.5};
    legs(c, s, false, build, flesh, 2);
    for (const spot fan : {spot{-6.5, -1.5}, {-5.5, -5.5}, {-2, -7.5}, {2, -7}, {5.5, -5}}) {
        // Rage stretches the quills more in height than in width: at 1.2 they are 1.6 times as
        // high and 1.48 times as wide. Dead ones droop to 0.85 of their height.
        const spot tip = arch + spot{fan.x * (1 + s.rage * 0.4), fan.y * (alive ? 1 + s.rage * 0.5 : 0.85)};
        // Roots are spread over a third of the fan's width. The body is painted later and hides
        // them.
        thorn(c, arch + spot{fan.x / 3, 0}, tip, linen[3], linen[3]);
        // The last fifth of a quill glows, and only while the animal lives.
        if (alive)
            thorn(c, between(arch, tip, 0.8), tip, lamp[4], lamp[6]);
    }
    limb(c, {{s.hip, 1.5}, {arch, 2.3}, {s.chest, 1.7}, {s.head, 1}}, flesh, 3);
    legs(c, s, true, build, flesh, 3);
    put(c, picture({{"0123456", linen}, {"r", blood[3]}}, "455..\n45#55\n34445\n.r6#6\n.33.."), s.head);
}

void spines(album& art)
{
    static constexpr stance arched{{5, 13}, {12, 12.5}, {16.5, 13.5}, {11.5, 18.5}, {14.5, 18.5}, {4.5, 18.5}, {7.5, 18.5}},
        dead{{5, 16}, {11, 16}, {16.5, 16.5}, {13.5, 18.5}, {9.5, 18.5}, {1.5, 18.5}, {6.5, 18.5}};
    animate(art, "s_spine_idle", draw_spine, [](int f) { return breathing(arched, f); });
    animate(art, "s_spine_move", draw_spine, [](int f) { return galloping(arched, f, 2.5, 2.5); });
    // The head goes down, the back up, and the quills stand half as long again.
    static constexpr stance bristling{
        {10, 17}, {16, 19}, {20.5, 22.5}, {15.5, 26.5}, {18.5, 26.5}, {8.5, 26.5}, {11.5, 26.5}, 1.2};
    // `bristling` lies lower and further right than `arched`, so this animation needs a larger
    // canvas than the other spine sprites.
    animate(art, "s_spine_move_rearing", draw_spine, [](int f) { return striding(bristling, f, 2, 2, 1.5); });
    fell(art, "s_spine_dead", draw_spine, dead, blood);
}

}

void draw(album& art)
{
    wolves(art);
    boars(art);
    spines(art);
}

}
