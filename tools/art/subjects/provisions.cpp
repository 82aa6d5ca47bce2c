// What one eats, drinks and heals oneself with.

#include "album.h"
#include "joinery.h"

namespace provisions {

namespace {

// --- containers that many things come in

// Tins and cans, 16 x 16, with a picture of what is in them.
void tin(canvas& c, const ramp& label, const ramp& content, bool tall)
{
    // Both shapes are centred on column 8: the tall can spans columns 4 to 11, the low tin 2 to
    // 13. Either one ends at row 14, which leaves the bottom row free for the outline.
    const int left = tall ? 4 : 2, width = tall ? 8 : 12, top = tall ? 2 : 4;
    c.tube(left, top, width, 15 - top, steel, 2, 6);
    c.box(left, top, width, 1, steel[6]);
    // The label runs from two rows under the top down to row 12, so bare steel shows above and
    // below it at either height.
    c.tube(left, top + 2, width, 11 - top, label, 2, 5);
    c.disk(left + width / 2.0, 9, tall ? 2 : 3.2, 2.2, content[5]);
    c.disk(left + width / 2.0 + 0.6, 9.4, tall ? 1 : 2, 1.2, content[3]);
    c.outline();
}

// One ramp colours the box, its lid and the emblem, so another brand needs just another ramp. The
// linen band goes on before the emblem that lies on it.
void packet(canvas& c, const ramp& colours)
{
    side_box(c, 3, 3, 10, 12, colours);
    c.box(3, 2, 10, 2, colours[6]);
    c.box(3, 6, 10, 4, linen[5]);
    c.disk(8, 8, 1.6, 1.6, colours[4]);
    c.outline();
}

void sandwich(canvas& c, const ramp& filling, const ramp& garnish)
{
    // The smaller triangle leaves a rim of the larger one along both slopes, which reads as crust.
    c.polygon({{1, 10}, {8, 2}, {15, 10}}, wood[5]);
    c.polygon({{3, 10}, {8, 4}, {13, 10}}, wood[6]);
    // x / 2 % 2 flips from piece to piece: at x = 1 the garnish starts at row 9 in shade 5, at x =
    // 3 at row 10 in shade 4.
    for (int x = 1; x < 15; x += 2)  // what hangs out
        c.box(x, 9 + x / 2 % 2, 2, 2, garnish[5 - x / 2 % 2]);
    // Comes after the garnish and covers row 11, so the lower pieces vanish behind the filling
    // instead of lying on it.
    c.box(1, 11, 14, 2, filling[4]);
    for (int x = 2; x < 14; x += 4)
        c.box(x, 11, 2, 1, filling[6]);
    c.box(1, 13, 14, 2, wood[4]);
    c.box(1, 14, 14, 1, wood[3]);
    c.outline();
}

void meal(canvas& c, const ramp& food, const ramp& sauce)
{
    // Plate, hollow, food and its lit top go from back to front. Each is narrower and a little
    // higher than the one before, which makes a heap.
    c.disk(8, 11, 7, 3.8, linen[5]);
    c.disk(8, 10.4, 5.4, 2.6, linen[3]);
    c.disk(8, 9, 5, 3, food[4]);
    c.disk(7, 8.2, 3.4, 1.8, food[5]);
    // x % 2 puts the middle dab, at x = 8, on row 8 and its neighbours on row 9, along the curve
    // of the heap.
    for (const int x : {5, 8, 11})
        c.box(x, 8 + x % 2, 2, 1, sauce[4]);
    c.outline();
}

void cup(canvas& c, const ramp& drink)
{
    // The handle is drawn as a whole ring, and the cup then hides its left part. Drawn after the
    // cup, it would lie across the side.
    c.disk(11.5, 10, 3.4, 3.2, linen[4]);
    c.disk(11.5, 10, 1.8, 1.6, ink);
    side_box(c, 2, 6, 9, 8, linen);
    c.disk(6.5, 6, 4.5, 1.7, drink[3]);
    c.box(3, 5, 3, 1, drink[5]);
    c.outline();
    // The strands sway out of step: the one from x = 5 takes columns 5, 6, 6, 5 from the top down,
    // the one from x = 8 takes 8, 8, 9, 9.
    for (const int x : {5, 8})  // steam, without an edge
        for (int y = 0; y < 4; ++y)
            c.set(x + (y + x) / 2 % 2, y, linen[4]);
}

// One picture that needs no code of its own. The id lacks the prefix "s_item_", which draw() puts
// in front. Both views point into string literals, so nothing has to own the text.
struct simple {
    std::string_view id;
    // Rows of letters, looked up in grocery. They hold no outline, since draw() adds it with
    // with_edge().
    std::string_view lines;
};

// One alphabet for all that is drawn letter by letter.
const legend grocery{{"0123456", wood}, {"abcdefg", rust}, {"ABCDEFG", linen}, {"hijklmn", flesh}, {"pqrstuv", moss},
    {"PQRSTUV", crimson}, {"wxyzWXY", brass}, {"HIJKLMN", steel}};

// clang-format off
const simple drawn[] = {
    {"bread", R"(
...44555....
.4455665554.
445655566554
455566555544
345555555443
334444444433
.2333333322.
)"},
    {"bread_rotten", R"(
...44rs5....
.445ss65554.
44rs555ts554
4555665srt44
345rs5555443
334444s44433
.2333333322.
)"},
    {"butter", R"(
..XXYYXXW...
.XXXXXXWWz..
XXXXXXWWzz..
WWWWWWWzzy..
FFFFWWWWzEE.
EEFFFFFFEEDD
.DDEEEEEEDD.
)"},
    {"cheese", R"(
.......zWXX.
....zWXXXXWz
.zWXXXXXXWWz
WXXXXyXXXXWz
WWyyWWWWyWWz
WWyWWWyWWWWy
zzzzzzzzzzy.
)"},
    {"cheese_rotten", R"(
.......zWts.
....zWXssXWz
.zWtsXXXsWWz
WXssXyXXXXWz
WWsyWWtsyWWz
WWyWWWssWWWy
zzzzzzzzzzy.
)"},
    {"crackers", R"(
.55555555...
5656565654..
566666665455
5656565654655
566666665465
.4444444446.
...33333333.
)"},
    {"crackers_rotten", R"(
.5555st55...
56565s5654..
5666666s5455
5rs656565465
5ss66666546.
.44444s4446.
...33333333.
)"},
    {"egg", R"(
...EFF...
..EFGGF..
.EFGGGFE.
.EFFGFFE.
EEFFFFFED
DEEFFFEED
.DDEEEDD.
..CDDDC..
)"},
    {"egg_rotten", R"(
...EFF...
..EFGGF..
.EFGGGFE.
.stGGtFs.
EFstGsttE
EFFsstFFD
DEFFsEEDD
.DDEEEDD.
..CDDDC..
)"},
    {"egg_boiled", R"(
...FGGF...
..FGGGGF..
.FGGGGGGF.
.FGGGGGGE.
FGGGWWGGGE
FGGWXXWGGE
FGGWXWzGGE
FGGGWzGGED
.FGGGGGED.
.EFFGFEED.
..DEEEDD..
)"},
    {"egg_cooked", R"(
...GGGF.....
.GGGGGGGFF..
GGGXXXGGGGFE
GGXYXXXGGGFE
FGXXXXWGGGE.
FGGXXWGGFEE.
.EFFFGGFE...
...EEEE.....
)"},
    {"hamburger", R"(
...45665....
.4566656654.
456656665654
444555555444
tustutsutsut
aabbccbbccba
RSSSRSSRSSSR
345555555543
.3344444433.
)"},
    {"raw_meat", R"(
...GGFE.....
.GGlmmmlk...
GGlmmnmmlkj.
Glmllmmmmlkj
FlmmGGmmllkj
.kllGGlmlkj.
..jkkllkkj..
....jjjj....
)"},
    {"meat_cooked", R"(
....bcccb...
..bcdeedcb..
.bcdedddedcb
bcddcddedccb
bccdddcddcbG
.bbccccccbGF
...bbbbb.GF.
)"},
    {"salt", R"(
..HIIH..
.IJKKJI.
.HLMMLH.
.FGGGGF.
.FGiiGE.
.FGGiGE.
.FGiiGE.
.FGGGGE.
.EEEEED.
)"},
    {"pepper", R"(
..HIIH..
.IJKKJI.
.HLMMLH.
.233332.
.2333321
.2G33G21
.2GGGG21
.2333321
.1111111
)"},
    {"coffee", R"(
.4555554.
.3GGGGG3.
34444442.
34GG4442.
34G4G442.
34GG4442.
34444442.
23333331.
)"},
    {"tea_bag", R"(
...F.FFFF.
..F.F...F.
..F....SSS
.EGGGE.STS
EGGGGGESSS
FGGGGGF...
FG1221F...
F122321...
F213221...
F122121...
EEEEEEE...
)"},
    {"wurstel", R"(
......klm.
....klnml.
...klnmlk.
..klmmlk..
.klmmlk.km
.klmlk.klm
.jkkjjklnm
..jj.klnml
....klmmlk
...klmmlk.
...jkllk..
....jkk...
)"},
    {"anti_bleed_gel", R"(
.....HI.....
....PQQP....
...GGGGGG...
..GGGSSGGF..
..GGSSSSGF..
..GGSSSSGF..
..GGGSSGGF..
..FGGGGGFE..
..FFFFFFEE..
...EEEEEE...
)"},
    {"bandage", R"(
..DEFGFF..
.DFGGGFFE.
DFGGSGFFED
DFGSSRFFED
DEGGRGFFEC
CEFFFFEEDC
.CDEEEEDC.
..CCCCCC..
)"},
    {"bandage_military", R"(
.rsttttsr.
rstttttssr
rsGGGGGGsr
rsGSSSSGsq
rsGGSSGGsq
rsGGGGGGrq
rssssssrrq
.qqqqqqqq.
)"},
    {"bandage_sterilizzata", R"(
.IJKKKKJI.
JFGGGGGGFJ
JGGGSSGGGJ
JGSSSSSSGJ
JGSSSSSSGI
JGGGSSGGGI
JFGGGGGGFI
.IIIIIIII.
)"},
    {"pills_anti_rad", R"(
..WXXXW..
..zWWWy..
.abcdcba.
.bWXXWcb.
.bXYYXcb.
.bWXXWcb.
.bcddccb.
.bcdccbb.
.aabbbaa.
)"},
};
// clang-format on

void medicine(album& art)
{
    struct case_look {
        std::string_view id;
        // A reference, so that a copied look still refers to the named ramp itself. The choice of
        // the cross's colour compares addresses and would fail on a copy of the ramp.
        const ramp& colours;
    };
    // The first entry has to name its type, because the bare braces after it give the compiler
    // nothing to deduce the list from. The look is captured by value, so the painter doesn't
    // depend on this list staying alive.
    for (const case_look& look : {case_look{"medikit_1", crimson}, {"medikit_2", linen}, {"medikit_3", olive},
             {"medikit_long", crimson}, {"med_wound_1", linen}, {"med_wound_2", lamp}})
        art.draw("s_item_" + std::string(look.id), [look](canvas& c, int) {
            // The sizes come from the canvas, so one painter serves small and long cases alike.
            const int w = c.width(), h = c.height();
            // A light cross would be lost on the linen and lamp cases, so those two get a crimson
            // one.
            const rgba cross = &look.colours == &linen || &look.colours == &lamp ? crimson[4] : linen[6];
            c.box(w / 2 - 4, 1, 8, 1, steel[5]);
            // The lid takes a fifth of the height and the front the rest, down to row h - 3. With
            // h = 16 the lid fills rows 2 to 4 and the front rows 5 to 13.
            c.box(2, 2, w - 4, h / 5, look.colours[5]);
            side_box(c, 2, 2 + h / 5, w - 4, h - 4 - h / 5, look.colours);
            const int size = h > 20 ? 12 : 8;
            // h > 20 counts as 0 or 1 here and widens the bars from 2 to 4 pixels. Both bars are
            // centred on w / 2 and h / 2 + 2: in a 16 x 16 picture the upright one fills columns 7
            // and 8, rows 6 to 13, and the level one rows 9 and 10.
            c.box(w / 2 - 1 - (h > 20), h / 2 - size / 2 + 2, 2 + 2 * (h > 20), size, cross);
            c.box(w / 2 - size / 2, h / 2 + 1 - (h > 20), size, 2 + 2 * (h > 20), cross);
            if (look.id.starts_with("med_wound")) {
                c.line(4, h - 4, 9, h - 9, steel[6]);
                c.line(w - 6, h - 4, w - 10, h - 9, steel[5]);
            }
            clasps(c, h / 5 + 1, {5, w - 7}, steel[6]);
            c.outline();
        });
    // What is in an injector has the colour of its name.
    struct serum {
        rgba body, shine;
    };
    // The order matters: entry i colours s_item_injector with the number i + 1, and the last entry
    // goes to s_item_injector_vuoto. The loop below counts to 8, so an added entry needs that
    // bound and the choice of name changed too.
    constexpr serum serums[] = {{crimson[4], crimson[6]}, {rot[3], rot[5]}, {fire[4], fire[6]}, {blue[4], blue[6]},
        {stone[4], stone[6]}, {birch[6], linen[6]}, {gunmetal[1], steel[6]}, {linen[5], linen[6]}};
    for (int i = 0; i < 8; ++i)
        art.draw(
            i < 7 ? "s_item_injector" + std::to_string(i + 1) : "s_item_injector_vuoto", [serum = serums[i]](canvas& c, int) {
                // The needle comes first, so that the thick barrel covers the end where they meet.
                c.line(2, 13, 5, 10, steel[6]);
                c.line(5, 10, 11, 4, serum.body, 4);
                // A thin line one row above the barrel's axis, drawn after it, makes the barrel
                // look round.
                c.line(5, 9, 10, 4, serum.shine);
                c.line(11, 2, 14, 5, gunmetal[4], 2);
                c.line(12, 3, 14, 1, steel[5], 2);
                c.outline();
            });
}

}

// Pictures made of letters come first, then those with a painter, then the medicine. The three
// groups share nothing but the album and the prefix "s_item_".
void draw(album& art)
{
    for (const simple& s : drawn)
        art.draw("s_item_" + std::string(s.id), with_edge(picture(grocery, s.lines)));

    // Adapts a painter that has no use for the frame number to what the album expects. The painter
    // is copied into the closure, so the lambdas passed below may be temporaries.
    const auto one = [&](const char* id, std::function<void(canvas&)> how) {
        art.draw("s_item_" + std::string(id), [how](canvas& c, int) { how(c); });
    };
    one("canned_beans", [](canvas& c) { tin(c, moss, rust, false); });
    one("tushonka_meat", [](canvas& c) { tin(c, crimson, flesh, false); });
    one("tushonka_fish", [](canvas& c) { tin(c, blue, steel, false); });
    one("coke", [](canvas& c) { tin(c, crimson, linen, true); });
    one("energy_drink", [](canvas& c) { tin(c, violet, rot, true); });
    one("blue_cigarettes", [](canvas& c) { packet(c, blue); });
    one("red_cigarettes", [](canvas& c) { packet(c, crimson); });
    one("pasta", [](canvas& c) {  // a bundle in a paper band
        // The strands end unevenly: (x * 5 + 1) % 3 starts columns 4, 5, 6 and 7 at rows 1, 3, 2
        // and 1. Odd columns get the middle shade, even ones a light shade left of column 8 and a
        // dark one from there on.
        for (int x = 4; x < 12; ++x)
            c.box(x, 1 + (x * 5 + 1) % 3, 1, 13 - x % 2, brass[x % 2 ? 5 : x < 8 ? 6 : 4]);
        // The band is one column wider than the bundle on either side, so it seems to go round it.
        c.tube(3, 6, 10, 5, blue, 3, 5);
        c.box(6, 8, 4, 1, linen[6]);
        c.outline();
    });
    one("generic_chocolate", [](canvas& c) {
        side_box(c, 2, 4, 12, 9, leather);
        c.box(2, 4, 6, 9, violet[4]);
        c.box(2, 4, 6, 1, violet[5]);
        // x takes the values 9 and 12, which gives two columns of pieces to the right of the
        // wrapper, whose last column is 7.
        for (int x = 9; x < 14; x += 3) {
            c.box(x, 7, 2, 2, leather[5]);
            c.box(x, 10, 2, 2, leather[5]);
        }
        c.outline();
    });
    one("russian_chocolate", [](canvas& c) {
        side_box(c, 2, 4, 12, 9, leather);
        c.box(2, 4, 7, 9, crimson[4]);
        c.disk(5.5, 8.5, 2, 2, brass[5]);
        for (int x = 10; x < 14; x += 3) {
            c.box(x, 7, 2, 2, leather[5]);
            c.box(x, 10, 2, 2, leather[5]);
        }
        c.outline();
    });
    one("sandwich_butter", [](canvas& c) { sandwich(c, brass, linen); });
    one("sandwich_meat", [](canvas& c) { sandwich(c, leather, moss); });
    one("sandwich_salame", [](canvas& c) { sandwich(c, crimson, brass); });
    one("sandwich_wurstel", [](canvas& c) { sandwich(c, flesh, crimson); });
    one("meatballs", [](canvas& c) { meal(c, leather, crimson); });
    one("pasta_cooked", [](canvas& c) { meal(c, brass, crimson); });
    one("stew_meat_beans", [](canvas& c) { meal(c, rust, moss); });
    one("cup_coffee", [](canvas& c) { cup(c, leather); });
    one("cup_tea", [](canvas& c) { cup(c, rust); });
    one("mre", [](canvas& c) {
        c.polygon({{4, 3}, {20, 3}, {26, 10}, {26, 29}, {4, 29}}, khaki[4]);
        c.polygon({{4, 3}, {9, 3}, {9, 29}, {4, 29}}, khaki[5]);
        c.box(4, 4, 15, 2, khaki[6]);
        c.box(4, 27, 22, 2, khaki[3]);
        c.polygon({{19, 4}, {25, 10}, {20, 11}}, steel[6]);  // torn open
        c.box(8, 12, 13, 8, olive[3]);
        c.text(9, 14, "MRE", linen[6]);
        // The spoon gets a canvas of its own so that it has its own outline where it crosses the
        // pouch. On the shared canvas the edge would go round the two as one shape. The sizes
        // match, so it is laid on at 0, 0.
        canvas spoon(32, 32);
        spoon.line(15, 28, 24, 19, linen[5], 2);
        spoon.disk(26.5, 16.5, 3.4, 3.4, linen[6]);
        spoon.disk(27, 17, 1.6, 1.6, linen[4]);
        spoon.outline();
        c.outline();
        c.draw(spoon, 0, 0);
    });
    one("chips", [](canvas& c) {
        c.polygon({{6, 3}, {26, 3}, {24, 15}, {27, 29}, {5, 29}, {8, 15}}, brass[4]);
        // Shares the left edge of the bag, waist included, and lightens that side. A change to the
        // left corners above has to be repeated here.
        c.polygon({{6, 3}, {13, 3}, {12, 15}, {12, 29}, {5, 29}, {8, 15}}, brass[5]);
        c.box(5, 2, 22, 2, brass[6]);
        c.box(5, 27, 22, 2, brass[2]);
        c.disk(17, 13, 6, 4, crimson[4]);
        c.disk(16, 21, 4.4, 3, brass[6]);
        c.disk(20, 22, 3.4, 2.4, wood[5]);
        c.outline();
    });
    for (const bool rotten : {false, true})
        one(rotten ? "salame_rotten" : "salame", [rotten](canvas& c) {
            c.tube(5, 4, 22, 9, crimson, 2, 5, false);
            c.disk(26, 8.5, 3, 4.4, flesh[5]);
            c.disk(26, 8.5, 1.8, 3, crimson[4]);
            c.line(1, 8, 4, 8, linen[4]);
            for (int x = 8; x < 24; x += 3) {
                // x % 4 scatters the specks of fat: x = 8, 11, 14 and 17 give rows 6, 9, 8 and 7.
                c.box(x, 6 + x % 4, 1, 1, rotten ? moss[5] : linen[6]);
                // The mould comes after the speck and hides it where that lies on row 9, as at x =
                // 11. The void() is there because both branches of the conditional must have the
                // same type.
                rotten ? c.box(x - 1, 9, 2, 2, moss[4]) : void();
            }
            c.outline();
        });
    medicine(art);
}

}
