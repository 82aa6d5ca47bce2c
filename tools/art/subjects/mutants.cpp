// What the crystals made of people: ghouls, blinks and the devourer. Each is lopsided, has one thing that glows, and rears up
// before it strikes.

#include "album.h"
#include "anatomy.h"

namespace mutants {

namespace {

// --- ghouls: one arm has withered, the other drags on the ground; what they spit ripens on their backs

void ghoul_body(canvas& c, const stance& s, const ramp& hide, rgba eye)
{
    // A stance holds no knee: bend works it out from hip and foot, so a pose can be changed by
    // moving those two alone. The last point, one pixel ahead of the foot, gives it a toe.
    const auto leg = [&](spot foot, int tone) {
        limb(c, {{s.hip, 1.1}, {bend(s.hip, foot, 7.6, 1), 0.7}, {foot, 0.55}, {foot + spot{1, 0}, 0.55}}, hide, tone);
    };
    // Parts are painted from far to near: far leg, withered arm, trunk, near leg, long arm, head.
    // A change in this order would put the far limbs in front of the trunk.
    leg(s.far_foot, 2);
    // Of the stances with a stated rage, reared (1) and spitting (0.61) pass this test and spent
    // (0.4) does not. The 0.61 lies just above the limit, so lowering it even a little loses the
    // arm.
    if (s.rage > 0.6)  // the withered arm shows only when it rears
        limb(c, {{s.chest, 0.7}, {s.far_hand, 0.55}}, hide, 3);
    limb(c, {{s.hip, 1.1}, {between(s.hip, s.chest, 0.4) + spot{-0.5, -0.5}, 1.1}, {s.chest, 2}, {s.head + spot{-1, -0.5}, 0.8}},
        hide, 3);
    leg(s.foot, 3);
    limb(c, {{s.chest, 1.3}, {bend(s.chest, s.hand, 9.6, -1), 0.65}, {s.hand, 1.1}}, hide, 4);
    thorn(c, s.hand + spot{1, 0}, s.hand + spot{3, 1}, blood[3], blood[4]);
    // Each digit stands for the tone of the hide at the same place, so a hide needs all seven of
    // its tones.
    const legend colours{{"0123456", hide}, {"e", eye}, {"r", blood[3]}};
    // Above a rage of 0.5 the mouth is open, so spitting at 0.61 still has it open and spent at
    // 0.4 has it shut. Both pictures are 5 wide and 6 high, which keeps the head in place when one
    // takes over from the other.
    put(c,
        picture(colours, s.rage > 0.5 ? ".565.\n55#e#\n44556\n3rr..\n3r...\n.346." : ".565.\n56655\n4##e#\n34545\n.3r6.\n..r.."),
        s.head);
}

void draw_ghoul(canvas& c, const stance& s, bool)
{
    // Rage ripens the sac: its radius goes from 2.4 at rest to 4.1 at a rage of 1, while its
    // middle moves from 2 to 3.5 px behind the chest and sinks by 1.5 px. It is painted before the
    // body, which then covers its inner side.
    const double swollen = 2.4 + s.rage * 1.7;
    const spot sac = s.chest + spot{-2 - s.rage * 1.5, -2.5 + s.rage * 1.5};
    glow(c, sac + spot{-2.8, 2.2}, 1.4, 1.4, rot);
    glow(c, sac, swollen, swollen, rot);
    constexpr ramp pallor{{linen[0], linen[0], linen[1], linen[3], linen[4], linen[5], linen[6]}};
    ghoul_body(c, s, pallor, rot[5]);
}

void draw_crystal_ghoul(canvas& c, const stance& s, bool)
{
    // At full rage the crystals are 1.35 times as long. The max stops a tip at y = 1, inside the
    // canvas: with the chest of reared at y = 7, the middle one would rise 8.8 px but is held to
    // 6.
    const double grown = 1 + s.rage * 0.35;
    for (const spot tip : {spot{-7.5, -1}, {0.5, -6.5}, {-4.5, -6}})
        shard(c, s.chest, s.chest + spot{tip.x * grown, std::max(tip.y * grown, 1 - s.chest.y)}, 3, violet);
    ghoul_body(c, s, snow, violet[4]);
}

// On its back in what has burst, with the long arm flung out.
void draw_dead_ghoul(canvas& c, const ramp& hide, const ramp& spilt)
{
    // One picture serves both kinds of ghoul, and only the ramps differ. Unlike the legend in
    // ghoul_body, this one has no eye colour, so nothing in the corpse glows.
    c.draw(picture({{"0123456", hide}, {"r", blood[3]}}, R"(
......rr5554......
...........54.....
...45.......4.....
..4..4...5454.565.
.4....4452525356#5
43.....342424.45r4
...3333..333...4r.
.33.......3.......
..........33......
)"),
        1, 9);
    lay_in_pool(c, spilt);
}

// The stances are static so that the lambdas below can name them without a capture, and so that
// they still exist if a lambda is called after this function has returned.
void ghouls(album& art)
{
    // clang-format off
    //                         hip        chest        head          hand          far hand      foot         far foot
    static constexpr stance
        stooped{{5, 12},   {10.5, 8.5}, {16.5, 7},    {14, 17.5},   {16.5, 13},   {3.8, 18.5}, {6.8, 18.5}},
        reared{{9, 12},    {8.5, 7},    {11.5, 4},    {16, 12.5},   {17.5, 7.5},  {5.5, 18.5}, {11.5, 18.5}, 1},
        spitting{{8, 12},  {9.5, 7.5},  {13.5, 3.5},  {14, 14},     {17, 10},     {4.5, 18.5}, {10.5, 18.5}, 0.61},
        spent{{6, 12},     {11, 10},    {16.5, 9},    {12.5, 17.5}, {16.5, 17.5}, {2.5, 18.5}, {8.5, 18.5}, 0.4};
    // clang-format on
    for (const auto& [name, draw] : {std::pair<std::string, drawing>{"s_ghoul", draw_ghoul}, {"s_ghoul_2", draw_crystal_ghoul}}) {
        // Both ghouls share these poses, since both end in ghoul_body. A changed stance therefore
        // alters the two sets of frames together.
        animate(art, name + "_idle", draw, [](int f) { return breathing(stooped, f); });
        animate(art, name + "_move", draw, [](int f) { return striding(stooped, f, 2.2, 1.6, 2.5); });
        // Each pair ties a moment to a stance. Reared stands at both 4 and 7, so the threat is
        // held before the spit at 8, and the last stance is the one that idle and move start from.
        act(art, name + "_attack1", draw,
            {{0, stooped}, {4, reared}, {7, reared}, {8, spitting}, {9, spitting}, {10, spent}, {12, stooped}});
    }
    art.draw("s_ghoul_dead", [](canvas& c, int) { draw_dead_ghoul(c, linen, rot); });
    art.draw("s_ghoul_2_dead", [](canvas& c, int) { draw_dead_ghoul(c, snow, violet); });
    art.same("s_ghoul_dead_lighthouse", "s_ghoul_dead").origin(10, 10);
}

// --- the blink: stilts, a scythe for an arm, and a slit of light for a face. It is pale enough to be seen on a moor at dusk.

void draw_blink(canvas& c, const stance& s, bool alive)
{
    // The sign given to bend is the opposite of the one for a ghoul's leg, so these knees fold the
    // other way.
    const auto stilt = [&](spot foot, int tone) {
        const spot knee = bend(s.hip, foot, 11.5, -1);
        limb(c, {{s.hip, 1.1}, {knee, 0.7}, {foot, 0.55}}, violet, tone);
    };
    stilt(s.far_foot, 2);
    limb(c, {{s.chest, 0.8}, {bend(s.chest, s.far_hand, 11, -1), 0.6}, {s.far_hand, 0.55}}, violet, 2);
    // The rags follow the hand through hand.x / 6. In waiting, with the hand at x = 18, they end 1
    // px above the chest and 2 and 5 px below it; when the hand goes back to 11 in raised, all
    // three ends lift by a little over 1 px.
    for (int rag = 0; rag < 3; ++rag)  // it frays where it has just been
        limb(c, {{s.chest + spot{-1, rag - 1.0}, 1.2}, {s.chest + spot{-6.5 + rag, -1 + rag * 3 + s.hand.x / 6 - 3}, 0.4}},
            violet, 2);
    limb(c, {{s.hip, 1.1}, {between(s.hip, s.chest, 0.4), 0.7}, {s.chest, 2.2}}, violet, 3);
    stilt(s.foot, 4);
    // Both letters of the face turn to ink in death, so the same picture serves with its light
    // out.
    const legend colours{{"0123456", violet}, {"e", alive ? lamp[5] : ink}, {"E", alive ? lamp[6] : ink}};
    put(c, picture(colours, "54.....\n.5554..\n..443e3\n..332E2\n...32E2\n....2e."), s.head);
    limb(c, {{s.chest, 1.1}, {bend(s.chest, s.hand, 8.5, -1), 0.7}, {s.hand, 0.9}}, violet, 5);
    // The blade hangs from the wrist, and swings up and back over the head.
    const double angle = alive ? 1.45 - s.rage * 4.9 : 3;
    // Angles are in radians with y pointing down. A rage of 0 gives 1.45, almost straight down;
    // rising rage turns the blade up past the vertical until at 1 it points backwards at -3.45.
    // The -0.1 of cutting carries it a little beyond its rest, to 1.94.
    const auto along = [&](double turn, double length) {
        return s.hand + spot{std::cos(angle + turn) * length, std::sin(angle + turn) * length};
    };
    // The middle of the blade is turned by -0.4 against the tip's 0.05, which bends it into a
    // scythe.
    limb(c, {{s.hand, 1}, {along(-0.4, 4), 1.15}, {along(0.05, 9), 0.45}}, snow, 4);
}

void blinks(album& art)
{
    // clang-format off
    static constexpr stance
        waiting{{10, 13}, {11.5, 8},  {14, 4},    {18, 12},   {5.5, 16},  {8.5, 22.5},  {13.5, 22.5}},
        raised{{10, 15},  {11, 11},   {15.5, 10}, {11, 3},    {3.5, 14},  {5.5, 22.5},  {15.5, 22.5}, 1},
        cutting{{9, 16},  {13, 12},   {16, 8},    {19, 15},   {4, 9},     {2.5, 22.5},  {14.5, 22.5}, -0.1},
        dead{{11, 18},    {15, 17},   {19.5, 17}, {15, 22},   {8, 12},    {1.5, 20.5},  {1.5, 16.5}};
    // clang-format on
    animate(art, "s_blink_idle", draw_blink, [](int f) {
        // Rage turns the blade by 4.9 radians per unit, so a breath of 0.2 would swing it by
        // almost 1. An eighth of that leaves a sway of about 0.12.
        stance s = breathing(waiting, f);
        s.rage /= 8;
        return s;
    });
    animate(art, "s_blink_move", draw_blink, [](int f) { return striding(waiting, f, 4.5, 1.2, 3); });
    // Waiting is set at -1, so moment 0 already lies between it and raised, and the blow starts
    // without a still frame.
    act(art, "s_blink_attack1", draw_blink, {{-1, waiting}, {1, raised}, {3, raised}, {4, cutting}, {6, cutting}, {8, waiting}});
    fell(art, "s_blink_dead", draw_blink, dead, violet);
}

// --- the devourer: walks on one huge fist; its jaws go down to its chest, with a furnace behind them

void devourer_jaws(canvas& c, const stance& s, const ramp& hide, bool alive)
{
    // The chin hangs 6 px below the head at rest and 13 at a rage of 1, while the snout lifts by
    // 2.
    const double gape = 3.5 + s.rage * 7;
    const spot hinge = s.head + spot{-4, 2}, chin = s.head + spot{4.5 - s.rage, gape + 2.5},
               snout = s.head + spot{5, -s.rage * 2};
    // The throat goes first, then the fire, then the jaws and teeth over them, so the glow is seen
    // only through the gap.
    c.polygon({hinge, snout, between(snout, chin, 0.5) + spot{-1.5, 0}, chin, hinge + spot{0, gape * 0.7}}, blood[alive ? 2 : 0]);
    if (alive)
        glow(c, between(hinge, between(snout, chin, 0.6), 0.55) + spot{0, 0.5}, 3, gape * 0.45, fire);
    limb(c, {{hinge, 1.8}, {hinge + spot{1, gape * 0.8}, 1.7}, {chin, 1.2}}, hide, 3);
    limb(c, {{s.head + spot{-3, -1}, 3.4}, {snout + spot{0, -1}, 1.7}}, hide, 4);
    // Teeth are counted from the front backwards and hang on snout and chin, so they part with the
    // jaws. The lower jaw has one fewer.
    for (int tooth = 0; tooth < 3; ++tooth) {
        const spot upper = snout + spot{0.5 - tooth * 2, 1 + tooth * s.rage * 0.5},
                   lower = chin + spot{0.5 - tooth * 2.5, -1.5 - tooth * 0.5};
        thorn(c, upper, upper + spot{0, tooth == 1 ? 1.0 : 2}, linen[6], linen[5]);
        if (tooth < 2)
            thorn(c, lower, lower + spot{0.4, -1.0 - (tooth == 0)}, linen[5], linen[6]);
    }
    // The spark must use the same rounding as this box, or it would leave the middle of the socket
    // when rage lifts both.
    c.box(int(s.head.x) - 1, int(s.head.y - 2 - s.rage), 3, 1, ink);
    if (alive)
        c.set(int(s.head.x), int(s.head.y - 2 - s.rage), fire[5]);
}

void draw_devourer(canvas& c, const stance& s, bool alive)
{
    constexpr ramp hide{{flesh[0], wool[1], flesh[1], flesh[2], flesh[3], flesh[4], flesh[5]}};
    const auto leg = [&](spot foot, int tone) {
        // The hock keeps a fixed place above and behind the foot, and only the joint between it
        // and the hip is worked out.
        const spot hock = foot + spot{-2, -4};
        limb(c, {{s.hip, 3.8}, {bend(s.hip, hock, 12, 1), 2.2}, {hock, 1.2}, {foot, 1.3}, {foot + spot{3, 0.4}, 1}}, hide, tone,
            tone > 2);
    };
    leg(s.far_foot, 2);
    limb(c, {{s.chest, 2.5}, {bend(s.chest, s.far_hand, 25, -1), 1.3}, {s.far_hand, 1.1}}, hide, 2);
    for (const double spread : {-2.0, 1.0, 3.5})
        thorn(c, s.far_hand, s.far_hand + spot{spread, 3}, hide[3], linen[4]);

    // The spines are painted before the trunk, which buries their roots in the hump.
    const spot hump = s.chest + spot{-3, -2};
    for (const auto& [root, tip] :
        {std::pair<spot, spot>{{-8, 3}, {-15, 0}}, {{-5, -1}, {-12, -8}}, {{2, -3}, {3, -11}}, {{-1, -3}, {-5, -12}}})
        limb(c, {{hump + root, 2.2}, {hump + between(root, tip, 0.6) + spot{1, -0.5}, 1.3}, {hump + tip, 0.4}}, linen, 3);
    limb(c, {{s.hip, 3.8}, {between(s.hip, s.chest, 0.4), 4.2}, {hump, 7.5}, {s.chest + spot{3, 1}, 6}}, hide, 3);
    // The gaps lie at 0.2, 0.36, 0.52 and 0.68 of the way from hip to chest and grow longer
    // towards it.
    for (int rib = 0; rib < 4; ++rib) {  // the fire shows between its ribs
        const spot top = between(s.hip, s.chest, 0.2 + rib * 0.16) + spot{-0.5, -1.5 - rib * 0.3};
        thorn(c, top, top + spot{1, 3.0 + rib * 0.6}, alive ? fire[3 + (s.rage > 0.5)] : hide[0], alive ? fire[2] : hide[0]);
    }
    leg(s.foot, 3);
    devourer_jaws(c, s, hide, alive);

    // A hand above the shoulder, as in lifting and raised, needs another bend of the elbow than
    // one resting on the ground.
    const spot shoulder = s.chest + spot{-1, -1}, elbow = bend(shoulder, s.hand, 22, s.hand.y < shoulder.y ? 0.3 : -1);
    if (s.hand.y < shoulder.y)  // raised, the arm must stand out from the hump
        limb(c, {{elbow, 3.4}, {between(elbow, s.hand, 0.7), 5}, {s.hand, 5.3}}, hide, -1);
    // This covers the wider arm painted just before and leaves about 1 px of it as a rim: 4.3
    // against 5.3 at the hand.
    limb(c, {{shoulder, 4.4}, {elbow, 2.3}, {between(elbow, s.hand, 0.7), 4}, {s.hand, 4.3}}, hide, 4, true);
    for (const auto& [along, size] : {std::pair{0.45, 1.2}, {0.75, 1.6}}) {  // scabs of bone
        const spot scab = between(elbow, s.hand, along) + spot{-1.5, -1};
        limb(c, {{scab, size}, {scab + spot{-3, -1.5}, 0.5}}, linen, 4, true);
    }
    for (int scar = 0; scar < 3; ++scar)
        thorn(c, shoulder + spot{scar * 2 - 2.0, -1.0 - scar % 2}, shoulder + spot{scar * 2 - 3.0, 2.0 - scar % 2}, hide[2],
            hide[3]);
    // Knuckles follow the forearm: reach points along it, and (reach.y, -reach.x) lies across it.
    // For a forearm 11 px long that points straight down, reach is (0, 1), and they sit 2 px below
    // the hand at -3, 0 and 3.
    const spot reach{(s.hand.x - elbow.x) / 11, (s.hand.y - elbow.y) / 11};
    for (const double across : {-3.0, 0.0, 3.0}) {
        const spot knuckle = s.hand + spot{reach.x * 2 + reach.y * across, reach.y * 2 - reach.x * across};
        limb(c, {{knuckle, 1.3}, {knuckle + spot{reach.x * 2.5 + 1, reach.y * 2.5}, 0.6}}, linen, 4);
    }
}

// The near foot is at y = 37.5 in every stance, which keeps the beast on the ground as one pose
// gives way to the next.
void devourers(album& art)
{
    // clang-format off
    static constexpr stance
        hulking{{11, 24}, {25, 16}, {38, 15}, {27, 33},  {39, 35}, {8, 37.5}, {15, 37.5}},
        roaring{{13, 25}, {24, 16}, {37, 9},  {19, 33},  {43, 29}, {7, 37.5}, {19, 37.5}, 1},
        shaking{{13, 25}, {25, 16}, {39, 11}, {19, 33},  {43, 31}, {7, 37.5}, {19, 37.5}, 0.85},
        lifting{{15, 26}, {24, 20}, {35, 22}, {38, 8},   {37, 35}, {8, 37.5}, {19, 37.5}, 0.3},
        raised{{17, 29},  {25, 24}, {37, 23}, {23, 6.5},  {39, 33}, {8, 37.5}, {22, 37.5}, 0.6},
        smashing{{13, 25}, {27, 22}, {37, 16}, {39, 33}, {21, 35}, {5, 37.5}, {15, 37.5}, 0.3},
        dead{{12, 33},    {24, 31}, {39, 31}, {21, 34},  {44, 36}, {3, 37.5}, {4, 33}};
    // clang-format on
    animate(art, "s_big_idle", draw_devourer, [](int f) { return breathing(hulking, f); });
    animate(art, "s_big_move", draw_devourer, [](int f) { return striding(hulking, f, 4, 4, 3.5); });
    act(art, "s_big_aggro", draw_devourer, {{0, hulking}, {4, roaring}, {5, shaking}, {6, roaring}, {7, shaking}});
    // Even frames roar and odd ones shake, so the head trembles between two close poses.
    animate(art, "s_big_ruggito", draw_devourer, [](int f) { return f % 2 ? shaking : roaring; });
    act(art, "s_big_attack1", draw_devourer,
        {{0, lifting}, {1.5, raised}, {3, raised}, {4, smashing}, {6, smashing}, {8, hulking}});
    fell(art, "s_big_dead", draw_devourer, dead, blood);
}

}

void draw(album& art)
{
    ghouls(art);
    blinks(art);
    devourers(art);
}

}
