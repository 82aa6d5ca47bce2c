// Barrels outdoors: empty by now, and each in a state of its own.

#include "album.h"
#include "clutter.h"
#include "flames.h"
#include "growth.h"
#include "ironwork.h"

namespace barrels {

namespace {

void burning_barrel(canvas& c, int frame)
{
    c.tube(1, 8, 14, 15, rust, 1, 5);
    for (const int band : {13, 18})
        c.tube(1, band, 14, 1, rust, 1, 3);
    c.disk(8, 8.5, 7, 2.6, rust[5]);
    c.disk(8, 8.5, 5.5, 1.6, rust[2]);
    for (const int x : {4, 8, 11})
        c.box(x, 15 + x % 3, 1, 3, fire[4 + (x + frame / 2) % 3 / 2]);  // holes that glow
    c.outline();
    c.disk(8, 8.6, 5.4, 2, fire[3]);
    flames(c, 8, 10, 8.4, frame, fire_frames);
}

struct barrel {
    const ramp& colours;
    double rust_share = 0.3;
};

// The barrel stands on the lower edge of its picture and fills its width; at the top, `missing` rows stay empty.
void stand(canvas& c, const barrel& b, int missing = 0)
{
    const int w = c.width(), h = c.height();
    drum(c, 1, h - 1, w - 2, h - 2 - int((w - 2) * 0.55) - missing, b.colours);
    corrode(c, 0, 0, w, h, b.rust_share);
}

// The middle of its lid.
spot lid_of(const canvas& c, int missing = 0) { return {c.width() / 2.0, 2 + (c.width() - 2) * 0.275 + missing}; }

void open(canvas& c, rgba inside, int missing = 0)
{
    const spot lid = lid_of(c, missing);
    const double radius = c.width() / 2.0 - 2.2;
    c.disk(lid.x, lid.y, radius, radius * 0.52, ink);
    c.disk(lid.x, lid.y + 0.8, radius - 1, radius * 0.52 - 0.8, inside);
}

using state = std::function<void(canvas&, const barrel&)>;

const state left_behind[] = {
    [](canvas& c, const barrel& b) {
        stand(c, b, 2);
        open(c, ink, 2);
    },
    [](canvas& c, const barrel& b) {  // rain has filled it
        stand(c, b, 3);
        open(c, water[4], 3);
        c.box(c.width() / 2 - 3, int(lid_of(c, 3).y), 3, 1, water[6]);
    },
    [](canvas& c, const barrel& b) {  // it fell over, and something has run out
        const int w = c.width(), h = c.height(), across = w * 3 / 4, top = h - 2 - across;
        c.tube(1, top, w - 5, across, b.colours, 1, 5, false);
        for (const int band : {w / 4, w / 2})
            c.tube(band, top, 1, across, b.colours, 0, 3, false);
        corrode(c, 0, 0, w, h, b.rust_share);
        c.disk(w - 4.5, top + across / 2.0, 3.5, across / 2.0, b.colours[5]);
        c.disk(w - 4.3, top + across / 2.0, 2.3, across / 2.0 - 1.3, ink);
        c.box(w - 6, h - 2, 5, 1, rot[3]);
    },
    [](canvas& c, const barrel& b) {  // something heavy hit it
        stand(c, b, 4);
        canvas bent(c.width(), c.height(), c.seed());
        for (int y = 0; y < c.height(); ++y)
            bent.draw(c.part(0, y, c.width(), 1), y < c.height() * 0.55 ? 1 : y > c.height() * 0.7 ? 0 : -1, y);
        c = bent;
        const int dent = int(c.height() * 0.62);
        for (int x = 0; x < c.width(); ++x)
            c.tint(x, dent, b.colours[0], 0.7);
    },
    [](canvas& c, const barrel& b) {  // a shrub grows out of it
        stand(c, {b.colours, 0.55}, 6);
        const double w = c.width(), y = lid_of(c, 6).y;
        foliage(c, {{w * 0.35, y - 1, w * 0.26, w * 0.22}, {w * 0.62, y - 2, w * 0.26, w * 0.24}}, moss, 0.25, 0.9);
    },
    [](canvas& c, const barrel& b) {  // rusted through
        stand(c, {b.colours, 0.75}, 2);
        open(c, ink, 2);
        const int x = c.width() / 3, y = c.height() / 2;
        c.disk(x + 1.5, y + 2, 2.5, 3, rust[4]);
        c.disk(x + 2, y + 2.2, 1.7, 2.2, ink);
    },
};

// Cans that somebody has trodden flat, since one walks over them. Digits are steps of their paint, `r` is rust, `k` is dark.
constexpr std::string_view flat_cans[] = {
    R"(
..666666..
.65555554.
654kk44554
.54444444.
)",
    R"(
.66....55.
655566555.
55k5555rr4
.444..444.
)",
    R"(
...555666.
.5555k5556
55rr55k554
.4rr44444.
)",
};

void draw_flat_can(canvas& c, std::string_view how)
{
    c.draw(picture({{"0123456", faded(paint, stone, 0.3)}, {"r", rust[3]}, {"k", ink}}, how), 1, c.height() - 5);
    recede(c, 0.2);
    lie_flat(c);
}

}

void draw(album& art)
{
    art.draw("s_barrel", burning_barrel);
    const std::pair<const char*, barrel> kinds[] = {
        {"s_barile_red", {crimson}}, {"s_bidone_metal", {steel, 0.4}}, {"s_bidone_wood", {wood, 0}}};
    art.draw_each("s_bidone_piccolo", flat_cans, draw_flat_can);
    for (const auto& [name, kind] : kinds)
        art.draw_each(name, left_behind, [kind](canvas& c, const state& draw) {
            draw(c, kind);
            recede(c, 0.05);
            soft_edge(c);
        });
}

}
