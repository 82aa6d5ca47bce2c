// Anomalies: patches of dead ground that burn, poison or strike whoever steps on them.

#include "album.h"
#include "flames.h"
#include "weathering.h"

#include <array>

namespace {

constexpr int anomaly_frames = 12;

// Dead ground, flat, with a ragged edge; what happens on it tells which death waits there.
void blighted(canvas& c, rgba edge, rgba inner, rgba marks)
{
    c.each(0, 0, 24, 20, [&](int x, int y) {
        const double d = std::hypot((x - 11.5) / 11, (y - 11.5) / 7.5) + 0.5 * (hills(x, y, 4, 61) - 0.5);
        return d > 0.92 ? clear : d > 0.72 ? edge : hills(x, y, 3, 62) > 0.72 ? marks : inner;
    });
}

struct vent {
    int x, foot;
    double size;
    int late;  // frames
};
// Where the fire comes out of the ground; those behind come first.
constexpr std::array<vent, 3> vents[] = {
    {{{16, 8, 3, 3}, {7, 12, 7, 0}, {17, 17, 4, 7}}},
    {{{7, 8, 3, 8}, {18, 11, 4, 2}, {10, 16, 8, 5}}},
    {{{12, 10, 6, 4}, {5, 14, 3, 9}, {18, 16, 4, 0}}},
    {{{17, 9, 5, 6}, {11, 13, 3, 1}, {6, 17, 6, 10}}},
};

// The ground has burnt to plates, and the fire below glows between them. The picture holds several such places, one after the
// other; the game shows each patch one of them.
void burning_ground(canvas& c, int frame)
{
    const int place = frame / anomaly_frames, moment = frame % anomaly_frames;
    const std::uint32_t seed = 630 + 10 * std::uint32_t(place);
    const double turn = 6.2832 * moment / anomaly_frames;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot((x - 11.5) / 12.2, (y - 10.5) / 9.8) + 0.5 * (hills(x, y, 4, seed) - 0.5);
        if (out > 0.84)
            return out < 1.02 && speck(x / 2, y, seed) < 0.75 ? with_alpha(ink, out < 0.93 ? 150 : 80) : clear;
        const facet plate = facet_at(x, y, 6.5, 5, seed);
        const double heat = 1.15 - out + 0.14 * std::sin(turn + 6 * plate.tone);
        if (plate.edge < 0.05 + 0.13 * heat)
            return fire[int(1.4 + 2.8 * heat)];
        return mix(plate.dy < -0.2 ? earth[2] : earth[1], fire[1], std::clamp(0.7 * heat - 0.3, 0.0, 0.5));
    });
    for (const vent& one : vents[place])
        flames(c, one.x, one.foot, one.size, moment + one.late, anomaly_frames);
}

void gas_pool(canvas& c, int frame)
{
    blighted(c, rot[1], rot[2], rot[3]);
    constexpr struct {
        int x, y, late;
    } bubbles[] = {{6, 12, 0}, {15, 9, 3}, {11, 15, 6}, {18, 13, 9}, {9, 8, 7}};
    for (const auto& b : bubbles) {  // each swells, bursts and leaves a wisp that rises
        const int age = (frame + b.late) % anomaly_frames;
        if (age < 6) {
            c.disk(b.x, b.y, 0.8 + age * 0.3, 0.8 + age * 0.25, rot[4]);
            c.set(b.x - 1, b.y - 1, rot[6]);
        } else
            c.box(b.x + age % 2, b.y - (age - 5) * 2, 2, 1, rot[age < 9 ? 5 : 4]);
    }
}

void sparking_ground(canvas& c, int frame)
{
    blighted(c, stone[2], stone[1], lamp[1]);
    for (int arc = 0; arc < 3; ++arc) {  // lightning never takes the same way twice
        const auto seed = std::uint32_t(frame * 3 + arc);
        double x = 4 + speck(arc, 1, seed) * 5, y = 7 + speck(arc, 2, seed) * 8;
        for (int i = 0; i < 4; ++i) {
            const double u = x + 2 + speck(i, 3, seed) * 3, v = std::clamp(y + (speck(i, 4, seed) - 0.5) * 9, 3.0, 17.0);
            c.line(x, y, u, v, lamp[arc == 0 ? 6 : 5 - arc]);
            x = u;
            y = v;
        }
    }
    c.disk(12, 11, 1.6, 1.6, lamp[frame % 3 ? 5 : 6]);
}

}

void anomalies(album& art)
{
    art.draw("s_anomaly_fire", burning_ground);
    art.draw("s_anomaly_gas", gas_pool);
    art.draw("s_anomaly_electric", sparking_ground);
}
