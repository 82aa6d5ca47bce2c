// Harmless animals: rabbits and crows.

#include "album.h"

namespace beasts {

namespace {

const legend rabbit_colours{{"0123456", khaki}, {"#", ink}, {"w", linen[6]}};

void rabbits(album& art)
{
    // `sitting` and `breathing` have the same size and differ only in their fourth to seventh
    // rows, so the back swells while ears, eye and feet stay put.
    const canvas sitting = picture(rabbit_colours, R"(
......4.4
......343
......343
.....4444
..33344#5
.34444445
344554445
w3444443.
.3344333.
.22..222.
)"),
                 breathing = picture(rabbit_colours, R"(
......4.4
......343
......343
..333.444
.344444#5
344544445
345554445
w3444443.
.3344333.
.22..222.
)"),
                 stretched = picture(rabbit_colours, R"(
.....44...
.....334..
......4444
.3344444#5
344554444.
w34444443.
.33.....33
22.......2
)"),
                 hurrying = picture(rabbit_colours, R"(
....44....
.....344..
......4444
..334444#5
.344544444
w34444443.
..33334...
...22.22..
)");
    // Places a pose by its feet: its last row lands at y = 10 - rise, which leaves row 11 to the
    // outline. The ten rows of `sitting` start at y = 1 and have no room to rise, while
    // `stretched` has eight and can rise by 2.
    const auto frame = [](const canvas& body, int rise) {
        canvas c(12, 12);
        c.draw(body, 1, 11 - body.height() - rise);
        c.outline();
        return c;
    };
    art.draw("s_rabbit_idle", std::vector{frame(sitting, 0), frame(sitting, 0), frame(breathing, 0), frame(breathing, 0)});
    art.draw("s_rabbit_idle2",
        std::vector{frame(hurrying, 0), frame(stretched, 2), frame(hurrying, 1), frame(sitting, 0), frame(breathing, 0),
            frame(sitting, 0)});
    // The rises 0, 1, 2, 1, 0, 0 form a leap that begins and ends on the ground, so it can repeat
    // without a jerk.
    art.draw("s_rabbit_move",
        std::vector{frame(hurrying, 0), frame(stretched, 1), frame(stretched, 2), frame(stretched, 1), frame(hurrying, 0),
            frame(hurrying, 0)});
    canvas dead(12, 12);
    dead.disk(6, 10, 5, 1.7, blood[2]);
    // A rise of -1 puts its last row on the lowest row of the canvas. The body already has its
    // outline when it covers the blood, so the blood gets none.
    dead.draw(frame(stretched, -1), 0, 0);
    art.draw("s_rabbit_dead", dead);
}

const legend crow_colours{{"0123456", wool}, {"y", brass[4]}, {"e", linen[6]}};

void crows(album& art)
{
    const canvas body = picture(crow_colours, R"(
......22..
.....23e3y
.....2332.
..122333..
.1223332..
122233321.
1.112221..
....1.1...
....y.y...
)"),
                 breathing = picture(crow_colours, R"(
......22..
.....23e3y
.....2333.
..1223333.
.12233333.
122233332.
1.112221..
....1.1...
....y.y...
)"),
                 pecking = picture(crow_colours, R"(
..1222....
.12333222.
1222333322
1.1222.2e2
....1.1.yy
....y.y...
)"),
                 up = picture(crow_colours, R"(
...12.......
...1232.....
....2332....
.112223332..
1222222333ey
..1111222...
)"),
                 level = picture(crow_colours, R"(
.1122333221..
..1122222333ey
....1111222..
)"),
                 down = picture(crow_colours, R"(
.112222233ey
..1112233...
....2332....
...1232.....
...12.......
)");
    // Here `foot` is the row just below the pose, and `picture` is the parameter, which hides the
    // function of that name.
    const auto frame = [](const canvas& picture, int width, int foot) {
        canvas c(width, 12);
        c.draw(picture, 1, foot - picture.height());
        c.outline();
        return c;
    };
    const canvas stands = frame(body, 12, 11), breathes = frame(breathing, 12, 11), pecks = frame(pecking, 12, 11);
    // The body fills columns 1 to 10 of 12, so its mirror image fills the same ones and the crow
    // turns on the spot.
    const canvas hops = frame(body, 12, 10), turned = stands.mirrored();
    art.draw("s_crow_idle", std::vector{stands, stands, breathes, breathes});
    art.draw("s_crow_idle2", std::vector{hops, turned, turned, hops.mirrored(), stands, stands});
    art.draw("s_crow_eat", std::vector{stands, pecks, pecks, stands, pecks, stands});
    art.draw("s_crow_move", std::vector{stands, hops, stands, hops, stands, stands});
    art.draw("s_crow_dead", frame(pecking, 12, 11));
    // The feet differ because the wings reach down differently: the row with the eye lands at y =
    // 6, 5, 5, 5, 5, 6, so the crow hardly bobs.
    const std::vector flight{
        frame(up, 16, 8), frame(level, 16, 7), frame(down, 16, 10), frame(down, 16, 10), frame(level, 16, 7), frame(up, 16, 8)};
    art.draw("s_crow_fly", flight);
    art.draw("s_crow_fly_emission", flight);
}

}

void draw(album& art)
{
    rabbits(art);
    crows(art);
}

}
