// Single rocks and stones. Every frame is another one.

#include "album.h"
#include "clutter.h"
#include "weathering.h"

namespace {

// A little paler than the floor of a wood, so that one sees what one would stumble over.
constexpr ramp grey = faded(stone, khaki, 0.3);

// The sun lies on its upper edge, so that one takes it for no pool in the shade of a wood.
void light_upper_edge(canvas& c)
{
    const canvas bare = c;
    c.each(0, 0, c.width(), c.height() / 2,
        [&](int x, int y) { return bare.filled(x, y) && !bare.filled(x, y - 1) ? mix(grey[6], linen[5], 0.4) : clear; });
}

// The top catches the light, the right lies in shadow, and each face has broken into smaller ones.
void draw_rock(canvas& c, int frame)
{
    const double w = c.width() / 32.0, h = c.height() / 28.0, wobble = 3;
    const bool flat = frame == 1, tall = frame == 2;
    const auto at = [&](double x, double y) {
        if (flat)
            y = 28 - (28 - y) * 0.82;
        if (tall)
            x = 16 + (x - 16) * 0.88;
        return spot{(x + c.random(-wobble, wobble) / 2) * w, (y + c.random(-wobble, wobble) / 2) * h};
    };
    const auto between = [](spot a, spot b, double share) { return spot{a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share}; };
    const spot left = at(2, 12), back = at(8, 4), peak = at(22, 2.5), right = at(30, 9), ridge = at(20, 13), chin = at(9, 15.5),
               foot_left = at(2, 24), foot = at(6, 27), foot_middle = at(21, 27), foot_right = at(30, 24.5);
    c.polygon({left, chin, ridge, foot_middle, foot, foot_left}, grey[3]);
    c.polygon({right, ridge, foot_middle, foot_right}, grey[2]);
    c.polygon({left, back, peak, right, ridge, chin}, grey[4]);
    c.polygon({left, back, peak, between(peak, ridge, 0.5), between(left, chin, 0.5)}, grey[5]);
    const spot notch = between(chin, foot_middle, 0.45), step = between(ridge, foot_right, 0.4);
    c.polygon({left, chin, notch, foot_left}, mix(grey[3], grey[4], 0.6));
    c.polygon({notch, foot_middle, foot}, mix(grey[2], grey[3], 0.4));
    c.polygon({step, foot_right, foot_middle}, grey[1]);
    c.polygon({back, peak, between(back, ridge, 0.4)}, mix(grey[5], grey[6], 0.45));
    c.line(left.x + 1, left.y, chin.x, chin.y, grey[5]);
    c.line(chin.x, chin.y, ridge.x, ridge.y, grey[5]);
    c.line(ridge.x, ridge.y, right.x - 1, right.y, grey[3]);
    crack(c, ridge.x - 3, ridge.y + 2, 1.8, 9, with_alpha(grey[1], 220), c.seed());
    crack(c, back.x + 4, back.y + 3, 0.9, 6, with_alpha(grey[3], 220), c.seed() + 1);
    c.each(0, 0, c.width(), int(ridge.y) + 3, [&](int x, int y) {
        const double cover = hills(x, y, 5, c.seed() + 4) + 0.3 * (speck(x / 2, y, c.seed()) - 0.5);
        return c.filled(x, y) && cover > 0.64 ? moss[cover > 0.78 ? 5 : 4 - (y > ridge.y)] : clear;
    });
    recede(c, 0.2);
    light_upper_edge(c);
    if (frame >= 4) {  // split by what grows in it
        c.line(17, 14, 14, 26, grey[0], 2);
        crystal_cluster(c, 16, 19, 17);
    }
}

// Small ones stop people too, so they fill their box and reach a little past it. Digits are steps of `grey`, `l` is lichen.
constexpr std::string_view small_stones[] = {
    // A block with its peak on the left.
    R"(
....1111111.........
..116666661111111...
.166555555556666611.
16555555555555444431
.1555555l55555444431
.1555lll55554444431.
.16555l555544444331.
14466555544444333321
14444665543333333221
14444446533333332221
14444444333233332221
1344444333233332221.
1334444333323322221.
.1334433322333222221
.1233332222222222211
.111111111111111111.
)",
    // A low one leans on a high one.
    R"(
........111111111...
.......16666666551..
.111111665555555441.
.166666555555554441.
.155555441555444431.
1555555444144444431.
1555l55444143333331.
15lll544443133333221
14665544443133333221
14446654433133332221
.1444465333213332221
.1444443333213332221
1344444333221332221.
1334443332221322221.
12233332222112222221
.111111111111111111.
)",
    // It breaks in layers.
    R"(
......11111111......
...1116666666611....
..16665555555566611.
.1655555555555554441
16555555555555444441
14665555555544444431
14444666655443333321
1444444444663333321.
.1222444444333333221
.1444422222233322221
15444444444333333221
14444444443333333221
14444444433333322221
1344443333333222221.
1223333322222222211.
.11111111111111111..
)",
    // It rises to the right.
    R"(
.......1111111111...
.....1166666666661..
...1166555555555541.
.116655555555555541.
1665555555555555441.
1655555555555544441.
.16555555ll554444331
.1466555lll554433331
.1444665555554433331
14444446655554333321
14444444466553333221
1444434444464333321.
1344443444443333221.
.134443344433332221.
12233333233322222221
.111111111111111111.
)",
    // A small one lies before it.
    R"(
.....1111111........
...11666666611......
..1665555555541.....
.16555555555444311..
1655555555554444331.
16555555555444443331
1465555554444111111.
14466555554416666661
14444665543316555541
.1444446433315555541
.1444444333314665541
13444444333314464331
13444443333214443321
1334443333321343321.
1223333322221223221.
.11111111111111111..
)",
    // Frost has split it.
    R"(
..1111111..111111...
.16666666116666651..
.155555554116555541.
1655555544116555541.
1555555544316555441.
15555l55443155554431
.1655ll4433155554331
.1446654332146654331
14444465332144463331
14444443332114443331
14444443332214443321
1344444332221444321.
1344443332221344321.
.1344333222213342221
.1233332222112232221
.111111111111111111.
)",
};

// Moss grows over the top and hangs down where it has found a hold.
void draw_small_rock(canvas& c, std::string_view how)
{
    const std::uint32_t seed = c.seed();
    const auto between = [](std::size_t step) { return mix(grey[step - 1], grey[step], 0.45); };
    c = picture({{"0123", grey}, {"4", between(4)}, {"5", between(5)}, {"6", grey[5]}, {"l", mix(moss[6], linen[5], 0.2)}}, how);
    const canvas bare = c;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        int below = 0;
        while (below <= y && bare.filled(x, y - below))
            ++below;
        const double hanging = 9 * hills(x, 0, 4, seed) - 2 + 2 * hills(x, y, 2, seed + 1);
        return bare.filled(x, y) && bare.get(x, y) != grey[1] && below < hanging ? moss[below < 3 ? 5
                       : below + 1.5 > hanging                                                    ? 2
                                                                                                  : 4]
                                                                                 : clear;
    });
}

}

void rocks(album& art)
{
    art.draw_each("s_rock_small", small_stones, draw_small_rock);
    art.draw("s_rock_big", dulled(draw_rock, 0));
}
