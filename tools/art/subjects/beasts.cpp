// Animals: wolves, boars, rabbits, crows.

#include "album.h"
#include "creature.h"

namespace {

const legend fur_colours{{"0123456", fur}, {"y", fire[5]}, {"w", linen[6]}, {"r", flesh[3]}, {"t", linen[5]}};

const creature& wolf()
{
    static const creature it{picture(fur_colours, R"(
.....222222222..
...22223333332..
..2223344444333.
.222.3444444444.
.22..444..44455.
222...33...455..
54..............
)"),
        picture(fur_colours, R"(
..2..2.....
..22.23....
.222223....
2223y333...
223344455##
.3344455ww.
..4455.....
)"),
        1, 4, 12, 1, 6, 13, 8, 14, 2, fur[3], fur[1], fur[5]};
    return it;
}

// The nose to the sky.
const creature& howling_wolf()
{
    // clang-format off
    static const creature it = [] {
        creature a = wolf();
        a.head = picture(fur_colours, R"(
.....#5
....445
...3444
2..344.
.222y4.
222334.
.23344.
)");
        return a;
    }();
    // clang-format on
    return it;
}

const creature& boar()
{
    static const creature it{picture(fur_colours, R"(
.........1.1.1.1......
.......1111111111.....
.....1122222222221....
...112222222222222211.
..1222222333322222222.
.12222233333333222222.
.12222333333333322222.
1.2222333333333332222.
1.222223333333222222..
..122222222222222221..
...1111222222222111...
....111111111111......
)"),
        picture(fur_colours, R"(
.11.........
1231........
223321......
22333322....
223y333322..
2233333333r#
.223333333r#
..2233wt44..
...122w.....
....11......
)"),
        1, 4, 19, 9, 7, 18, 15, 21, 3, fur[2], fur[1], ink};
    return it;
}

const creature& zombie_boar()
{
    static const creature it = [] {
        creature b = boar();
        for (canvas* part : {&b.trunk, &b.head}) {
            part->recolour(fur, flesh);
            part->recolour(fire[5], rot[5]);
        }
        b.trunk.box(8, 5, 5, 2, blood[2]);
        for (int x = 8; x < 13; x += 2)
            b.trunk.set(x, 5, linen[5]);
        b.near_leg = flesh[2];
        b.far_leg = flesh[1];
        return b;
    }();
    return it;
}

void wolves(album& art)
{
    const creature& a = wolf();
    art.draw("s_wolf_brown_idle", standing(a, breathe));
    art.draw("s_wolf_brown_move", standing(a, [](int f) { return run(f, 6, 4, 2.5); }));
    art.draw("s_wolf_brown_dead", [&a](canvas& c, int) { lie(c, a); });
    art.draw("s_lupo_idle2", standing(a, [](int f) {
        pose p;
        p.looks_back = f > 2 && f < 7;
        p.head_x = p.looks_back ? -3 : 0;
        return p;
    }));
    art.draw("s_lupo_sleep", [&a](canvas& c, int f) {
        canvas body(24, 16);
        body.draw(a.trunk, 3, 7 + (f > 1));
        body.draw(a.head, 13, 8);
        body.recolour(fire[5], fur[1]);
        body.box(0, 15, 24, 1, clear);
        c.draw(body, 0, 0);
        c.outline();
    });
    art.draw("s_lupo_eat", standing(a, [](int f) {
        pose p;
        p.head_y = 5 + f % 2;
        p.head_x = f % 3 == 1;
        p.sink = 0;
        return p;
    }));
    art.draw("s_lupo_ringhio", standing(a, [](int f) {
        pose p;
        p.head_y = 3;
        p.head_x = f % 2;
        p.sink = 1;
        return p;
    }));
    const auto lunge = [](int f) {
        pose p = run(f > 5 ? 5 : f, 6, 4, 3);
        p.sink = f < 3 ? 1 : -1;
        p.head_x = f >= 3 && f < 7 ? 1 : 0;
        p.head_y = f < 3 ? 2 : 0;
        return p;
    };
    art.draw("s_lupo_a1", standing(a, lunge));
    art.draw("s_lupo_a2", standing(a, [](int f) {
        pose p;
        p.head_x = f < 4 ? -f : f < 6 ? 1 : 0;
        p.head_y = f < 4 ? 1 : 3;
        p.sink = f >= 4;
        return p;
    }));
    art.draw("s_lupo_ululato", [](canvas& c, int f) {
        pose p;
        p.head_y = f % 2;
        stand(c, f == 0 ? wolf() : howling_wolf(), p);
        c.outline();
    });
    art.draw("s_enemy_wolf_brown_attack", standing(a, lunge));
    art.draw("s_enemy_wolf_brown_attack2", standing(a, lunge));
}

void boars(album& art)
{
    const auto family = [&](const std::string& name, const creature& a) {
        art.draw("s_" + name + "_idle", standing(a, breathe));
        art.draw("s_" + name + "_move", standing(a, [](int f) { return run(f, 6, 4, 3); }));
        art.draw("s_" + name + "_dead", [&a](canvas& c, int) { lie(c, a); });
        art.draw("s_" + name + "_frenata", [&a](canvas& c, int) {
            pose p;
            for (double& s : p.step)
                s = 4;
            p.sink = 1;
            stand(c, a, p);
            c.outline();
            for (const int x : {27, 30, 24})
                c.disk(x, 22, 2, 1.5, earth[4 + x % 2]);
        });
    };
    family("boar", boar());
    family("boar_zombie", zombie_boar());
    art.draw("s_enemy_cinghiale_raspare", [](canvas& c, int f) {
        pose p;
        const int stroke = f % 6;
        p.step[3] = 3 - stroke * 1.2;
        p.lift[3] = stroke < 2 ? 2 : 0;
        p.head_y = 2;
        stand(c, boar(), p);
        c.outline();
        if (f == 2 || f == 8 || f == 14) {
            c.disk(15, 22, 3, 1.5, earth[4]);
            c.disk(12, 21, 1.5, 1.5, earth[5]);
        }
    });
}

const legend rabbit_colours{{"0123456", khaki}, {"#", ink}, {"w", linen[6]}};

void rabbits(album& art)
{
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
    const auto frame = [](const canvas& body, int rise) {
        canvas c(12, 12);
        c.draw(body, 1, 11 - body.height() - rise);
        c.outline();
        return c;
    };
    art.draw("s_rabbit_idle", std::vector{frame(sitting, 0), frame(sitting, 0), frame(sitting, 0), frame(sitting, 0)});
    canvas washing = sitting;
    washing.box(8, 5, 1, 3, khaki[5]);
    washing.box(7, 7, 2, 1, khaki[3]);
    art.draw("s_rabbit_idle2",
        std::vector{
            frame(sitting, 0), frame(washing, 0), frame(sitting, 0), frame(washing, 0), frame(washing, 0), frame(sitting, 0)});
    art.draw("s_rabbit_move",
        std::vector{frame(hurrying, 0), frame(stretched, 1), frame(stretched, 2), frame(stretched, 1), frame(hurrying, 0),
            frame(hurrying, 0)});
    canvas dead(12, 12);
    dead.disk(6, 10, 5, 1.7, blood[2]);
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
    const auto frame = [](const canvas& picture, int width, int foot) {
        canvas c(width, 12);
        c.draw(picture, 1, foot - picture.height());
        c.outline();
        return c;
    };
    const canvas stands = frame(body, 12, 11), pecks = frame(pecking, 12, 11);
    canvas turned = stands.mirrored();
    art.draw("s_crow_idle", std::vector{stands, stands, stands, stands});
    art.draw("s_crow_idle2", std::vector{stands, turned, turned, turned, stands, stands});
    art.draw("s_crow_eat", std::vector{stands, pecks, pecks, stands, pecks, stands});
    art.draw("s_crow_move", std::vector{stands, frame(body, 12, 10), stands, frame(body, 12, 10), stands, stands});
    art.draw("s_crow_dead", frame(pecking, 12, 11));
    const std::vector flight{
        frame(up, 16, 8), frame(level, 16, 7), frame(down, 16, 10), frame(down, 16, 10), frame(level, 16, 7), frame(up, 16, 8)};
    art.draw("s_crow_fly", flight);
    art.draw("s_crow_fly_emission", flight);
}

}

void beasts(album& art)
{
    wolves(art);
    boars(art);
    rabbits(art);
    crows(art);
}
