// The fittings of the mall's shops and halls.

#include "album.h"
#include "facades.h"
#include "growth.h"
#include "ironwork.h"
#include "weathering.h"

namespace mall {

namespace {

// The crown of a palm. `l` and `L` are the fronds to the left, `r` and `R` those to the right.
constexpr std::string_view green_crown = R"(
...LL...rr....
.LLLLL.rrrrr..
LLll.lLRr.RRrr
Ll...lLRr...Rr
L..LLlLRRrr..r
..LLl.LR.Rrr..
.Ll...LR...Rr.
.L....LR....r.
)";
// Both crowns have rows of 14 characters. Drawn at x 1, their middle columns 6 and 7 come to lie
// on the trunk at x 7 and 8, so a new crown has to keep that width and middle.
constexpr std::string_view withered_crown = R"(
.....L..r.....
...LLLlRrrr...
..LLl.lR.Rrr..
..Ll.LlRr.Rr..
.LL..LlRr..Rr.
.Ll..L..r..Rr.
.L..LL..r...r.
.L..L.......r.
)";

// Nobody has watered them.
void potted_palm(canvas& c, int frame)
{
    // The ramps are held by reference, so whatever a row of the table names must live as long as
    // the table, which is static.
    struct state {
        int crown;  // its upper edge
        std::string_view fronds;
        const ramp &left, &right;
    };
    static const state states[] = {{3, green_crown, pine, pine}, {5, green_crown, khaki, pine}, {2, withered_crown, khaki, khaki},
        {7, withered_crown, pine, khaki}, {9, green_crown, pine, pine}, {17, {}, khaki, khaki}};
    // `frame` isn't checked: the table has six rows, for the frames 0 to 5. A smaller `crown`
    // means a taller palm.
    const state& s = states[frame];
    if (frame == 3) {  // its roots have burst the pot
        c.ball(8, 35, 6, 4.4, earth, 0.3, 0.8);
        c.polygon({{2, 31}, {5, 33}, {5, 39}, {3, 39}}, brick[4]);
        c.polygon({{14, 32}, {11, 35}, {12, 39}, {13, 39}}, brick[2]);
    } else {
        drum(c, 2, 39, 12, 8, brick);
        c.disk(8, 28.5, 4.6, 1.8, earth[1]);
    }
    // The trunk begins 5 px below the upper edge of the crown. Each third row is darker and sticks
    // out 1 px to the left. It is drawn before the fronds, which hang over its top.
    for (int y = s.crown + 5; y < 30; ++y)  // rings of old leaves
        c.box(7 - (y % 3 == 0), y, 2 + (y % 3 == 0), 1, bark[y % 3 ? 4 : 3]);
    // The last state has no fronds, and only a stump from y 22 to 29 is left of it. The right half
    // of a crown is a shade darker than the left, away from the light.
    if (!s.fronds.empty())
        c.draw(picture({{"L", s.left[5]}, {"l", s.left[4]}, {"r", s.right[4]}, {"R", s.right[3]}}, s.fronds), 1, s.crown);
}

void mannequin(canvas& c, int frame)
{
    // One colour for each of the frames 0 to 3; a fifth frame would read past the end.
    const ramp* clothes[] = {&crimson, &blue, &linen, &brass};
    c.box(4, 25, 8, 2, steel[3]);
    c.box(6, 17, 1, 8, linen[5]);
    c.box(9, 17, 1, 8, linen[4]);
    // The dress is 9 px long in even frames and 12 in odd ones. It follows the legs so that it
    // covers their upper ends.
    side_box(c, 5, 9, 6, 9 + frame % 2 * 3, *clothes[frame]);
    // Frame 1 lifts this arm to y 5, frame 2 has lost the other arm, and frame 3 the head.
    c.line(4, 10, 2, frame == 1 ? 5 : 16, linen[5]);
    if (frame != 2)
        c.line(11, 10, 13, 16, linen[4]);
    if (frame != 3)
        c.ball(8, 5.5, 2.6, 3.2, linen, 0.5, 1);
}

void escalator(canvas& c, int)
{
    c.each(5, 2, 22, 60, [](int, int y) {
        // A step is 4 px high: a bright edge, two plain rows and a dark one. Towards the top it
        // sinks into the dark: the share of ink is 32 / 36 at y 2 and 0 from y 34 on, where
        // std::max stops it from going negative.
        return mix(steel[y % 4 == 0 ? 5 : y % 4 == 3 ? 1 : 3], ink, std::max(0, 34 - y) / 36.0);
    });
    for (const int x : {1, 26}) {
        c.box(x, 1, 5, 61, lamp[2]);
        c.box(x + 1, 1, 3, 54, wool[1]);
        c.box(x + 1, 1, 1, 54, wool[4]);
    }
    hazard_stripes(c, 1, 50, 30, 4);
}

void fountain(canvas& c, int)
{
    c.disk(40, 38, 39, 17, stone[2]);
    // The same ellipse twice, 5 px apart, makes the side of the basin. The water lies 2 px lower
    // than the hollow, which leaves a strip of the far inner wall in sight.
    c.disk(40, 33, 39, 17, linen[4]);
    c.disk(40, 33, 34, 13, stone[1]);
    c.disk(40, 35, 33, 11, water[3]);
    // The leaves are strewn before the column is drawn, so it hides those that fall behind it.
    // Each third one is brass.
    for (int leaf = 0; leaf < 16; ++leaf)
        c.box(c.random_whole(14, 62), c.random_whole(30, 40), 3, 1, leaf % 3 ? moss[4] : brass[4]);
    c.tube(36, 16, 8, 19, linen, 2, 5);
    c.disk(40, 19, 14, 4.5, linen[3]);
    c.disk(40, 17, 14, 4, linen[5]);
    c.ball(40, 9, 7, 7, paint, 0.3, 1);
    c.line(30, 12, 50, 5, brass[5]);
}

void hall_pillar(canvas& c, int frame)
{
    c.tube(2, 3, 12, 42, linen, 2, 4);
    cuboid(c, 1, 47, 14, 1, 5, stone);
    cuboid(c, 1, 8, 14, 5, 2, stone, 4);
    // The outline is torn away at the lower right. Adding 0.0 turns the whole numbers into
    // doubles, which the braces demand.
    const auto torn_poster = [&](int x, int y, const ramp& colours) {
        c.polygon({{x + 0.0, y + 0.0}, {x + 8.0, y + 0.0}, {x + 8.0, y + 8.0}, {x + 5.0, y + 10.0}, {x + 3.0, y + 12.0},
                      {x + 0.0, y + 11.0}},
            colours[4]);
        c.disk(x + 4, y + 4, 2, 2, linen[5]);
        c.box(x, y, 8, 1, colours[5]);
    };
    switch (frame) {
    case 1: torn_poster(4, 20, rust); break;
    case 2: crack(c, 8, 12, 1.5, 24, stone[1], 2); break;
    case 3:  // its plaster has come off
        c.each(2, 10, 12, 33, [bare = bricks(brick, 3)](int x, int y) {
            return hills(x, y, 8, 21) > 0.38 ? (x > 10 ? mix(bare(x, y), ink, 0.35) : bare(x, y)) : clear;
        });
        break;
    case 4:  // something drove into it
        // The dent eats in from the right. hills() gets only the row, so each row has its own
        // depth: 0.5 opens x 8 and beyond. The rods laid bare by it are drawn afterwards.
        c.each(2, 18, 12, 16, [&](int x, int y) { return x > 12 - 10 * hills(0, y, 5, 7) ? stone[x > 10 ? 1 : 2] : clear; });
        for (const int x : {9, 12})
            c.line(x, 18, x + (x < 12), 34, rust[4]);
        break;
    case 5:
        torn_poster(5, 16, blue);
        foliage(c, {{4, 43, 4, 4}, {12, 44, 3.5, 3}, {4, 34, 2.4, 6}}, pine, 0.3, 1);
        break;
    default: break;
    }
}

void info_board(canvas& c, int)
{
    side_box(c, 1, 2, 14, 29, steel);
    c.box(3, 4, 10, 19, lamp[2]);
    // Two columns and three rows: shop 3 stands at (9, 11). Shops 0 and 3 are brass. The red mark
    // drawn last fits into the gap between the columns.
    for (int shop = 0; shop < 6; ++shop)
        c.box(4 + shop % 2 * 5, 6 + shop / 2 * 5, 3, 4, (shop % 3 ? lamp : brass)[4]);
    c.box(7, 13, 2, 2, crimson[5]);
}

void cinema_seats(canvas& c, int frame)
{
    for (int seat = 0; seat < 4; ++seat) {
        // The broken seat is the one after the frame's number, so seat 0 stays whole and frame 3
        // has no broken one. Seats are 13 px wide but 11 apart, so neighbours share an armrest.
        const int x = 1 + seat * 11, sag = seat == frame + 1 ? 5 : 0;
        c.box(x, 12, 13, 9, wool[1]);
        // A broken back starts 5 px lower and is 5 px shorter, so its foot stays at y 18.
        c.box(x + 2, 4 + sag, 9, 14 - sag, crimson[3]);
        c.box(x + 3, 3 + sag, 7, 2, crimson[4]);
        c.box(x + 5, 8 + sag, 3, 2, brass[4]);
    }
}

void cinema_screen(canvas& c, int)
{
    c.box(1, 1, 110, 46, wool[1]);
    c.box(12, 4, 88, 36, linen[4]);
    streaks(c, 12, 4, 88, 36, khaki[3], 0.3, 2);
    c.polygon({{62, 10}, {72, 40}, {54, 40}}, ink);
    // The curtains come last and overlap the screen by 1 px on each side, so no gap can show.
    for (const int x : {1, 99})
        c.each(x, 1, 12, 44, [](int i, int) { return crimson[i % 4 ? 3 : 1]; });
}

void show_case(canvas& c, int frame)
{
    cuboid(c, 1, 23, 30, 11, 9, bark);
    c.box(3, 4, 26, 9, frame ? lamp[2] : crimson[1]);
    // Pieces stand 6 px apart, and the case has room for four, which is what frame 2 asks for.
    for (int piece = 0; piece < 2 + frame; ++piece)
        c.box(6 + piece * 6, 7 + piece % 2 * 2, 3, 2, piece % 2 ? brass[5] : lamp[6]);
    crack(c, 22, 4, 2, 9, lamp[5], c.seed());
}

void toilet_stall(canvas& c, int frame)
{
    cuboid(c, 1, 35, 14, 6, 27, paint);
    c.box(2, 3, 12, 4, ink);
    c.box(3, 10, 10, 22, frame ? paint[4] : ink);
    // One box for two things: in frame 0 the edge of the open door, in the others the latch of a
    // closed one, crimson only in frame 1.
    c.box(frame ? 11 : 3, frame ? 19 : 10, 2, frame ? 2 : 23, frame == 1 ? crimson[5] : paint[5]);
    if (frame == 0)
        c.disk(9, 26, 3, 2.5, linen[4]);
}

}

void draw(album& art)
{
    // The numbers of frames must fit the functions: potted_palm() has states for six, mannequin()
    // has clothes for four.
    draw_props(art,
        {{"s_potted_palm", potted_palm}, {"s_mannequin", mannequin}, {"s_escalator", escalator}, {"s_fountain", fountain},
            {"s_hall_pillar", hall_pillar}, {"s_info_board", info_board}, {"s_cinema_seats", cinema_seats},
            {"s_cinema_screen", cinema_screen}, {"s_show_case", show_case}, {"s_toilet_stall", toilet_stall}});
}

}
