// The fittings of the mall's shops and halls.

#include "album.h"
#include "facades.h"
#include "ironwork.h"
#include "weathering.h"

namespace {

void potted_palm(canvas& c, int frame)
{
    drum(c, 2, 39, 12, 8, brick);
    c.line(8, 29, 7 + frame, 12, bark[4], 2);
    for (int leaf = 0; leaf < 6; ++leaf) {
        const double tip = 1 + leaf * 2.7, droop = 5 + std::abs(leaf - 2.5) * (3 + frame);
        const ramp& colours = leaf % 3 < frame ? khaki : pine;
        c.line(8, 12, (8 + tip) / 2, droop * 0.6, colours[5], 2);
        c.line((8 + tip) / 2, droop * 0.6, tip, droop + 3, colours[4]);
    }
}

void mannequin(canvas& c, int frame)
{
    const ramp* clothes[] = {&crimson, &blue, &linen, &brass};
    c.box(4, 25, 8, 2, steel[3]);
    c.box(6, 17, 1, 8, linen[5]);
    c.box(9, 17, 1, 8, linen[4]);
    side_box(c, 5, 9, 6, 9 + frame % 2 * 3, *clothes[frame]);
    c.line(4, 10, 2, frame == 1 ? 5 : 16, linen[5]);
    if (frame != 2)
        c.line(11, 10, 13, 16, linen[4]);
    if (frame != 3)
        c.ball(8, 5.5, 2.6, 3.2, linen, 0.5, 1);
}

void escalator(canvas& c, int)
{
    c.each(5, 2, 22, 60, [](int, int y) {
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
    c.disk(40, 33, 39, 17, linen[4]);
    c.disk(40, 33, 34, 13, stone[1]);
    c.disk(40, 35, 33, 11, water[3]);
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
    if (frame == 1) {
        c.box(4, 20, 8, 11, rust[4]);
        c.disk(8, 24, 2, 2, linen[5]);
    }
    if (frame == 2)
        crack(c, 8, 12, 1.5, 24, stone[1], 2);
}

void info_board(canvas& c, int)
{
    side_box(c, 1, 2, 14, 29, steel);
    c.box(3, 4, 10, 19, lamp[2]);
    for (int shop = 0; shop < 6; ++shop)
        c.box(4 + shop % 2 * 5, 6 + shop / 2 * 5, 3, 4, (shop % 3 ? lamp : brass)[4]);
    c.box(7, 13, 2, 2, crimson[5]);
}

void cinema_seats(canvas& c, int frame)
{
    for (int seat = 0; seat < 4; ++seat) {
        const int x = 1 + seat * 11, sag = seat == frame + 1 ? 5 : 0;
        c.box(x, 12, 13, 9, wool[1]);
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
    for (const int x : {1, 99})
        c.each(x, 1, 12, 44, [](int i, int) { return crimson[i % 4 ? 3 : 1]; });
}

void show_case(canvas& c, int frame)
{
    cuboid(c, 1, 23, 30, 11, 9, bark);
    c.box(3, 4, 26, 9, frame ? lamp[2] : crimson[1]);
    for (int piece = 0; piece < 2 + frame; ++piece)
        c.box(6 + piece * 6, 7 + piece % 2 * 2, 3, 2, piece % 2 ? brass[5] : lamp[6]);
    crack(c, 22, 4, 2, 9, lamp[5], c.seed());
}

void toilet_stall(canvas& c, int frame)
{
    cuboid(c, 1, 35, 14, 6, 27, paint);
    c.box(2, 3, 12, 4, ink);
    c.box(3, 10, 10, 22, frame ? paint[4] : ink);
    c.box(frame ? 11 : 3, frame ? 19 : 10, 2, frame ? 2 : 23, frame == 1 ? crimson[5] : paint[5]);
    if (frame == 0)
        c.disk(9, 26, 3, 2.5, linen[4]);
}

}

void mall(album& art)
{
    draw_props(art,
        {{"s_potted_palm", potted_palm}, {"s_mannequin", mannequin}, {"s_escalator", escalator}, {"s_fountain", fountain},
            {"s_hall_pillar", hall_pillar}, {"s_info_board", info_board}, {"s_cinema_seats", cinema_seats},
            {"s_cinema_screen", cinema_screen}, {"s_show_case", show_case}, {"s_toilet_stall", toilet_stall}});
}
