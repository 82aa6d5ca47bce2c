// Anomalies: patches of dead ground that burn, poison or strike whoever steps on them.

#include "album.h"
#include "weathering.h"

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

void burning_ground(canvas& c, int frame)
{
    blighted(c, earth[1], ink, earth[0]);
    // The ground has split, and the cracks glow from the middle outwards.
    for (int arm = 0; arm < 6; ++arm)
        crack(c, 12, 13, arm * 1.05 + 0.3, 10, fire[3 + (frame / 2 + arm) % 3 / 2], 63 + std::uint32_t(arm));
    c.disk(12, 13, 3.5, 1.8, fire[4]);
    // One thin jet that licks to and fro.
    const double turn = 6.2832 * frame / anomaly_frames, height = 11 + 2.5 * std::sin(2 * turn);
    for (int up = 0; up < height; ++up) {
        const double share = up / height, middle = 12 + 2.2 * share * std::sin(up * 0.6 - 2 * turn),
                     half = 2.6 * (1 - share) + 0.4;
        c.each(0, 13 - up, c.width(), 1, [&](int x, int) {
            const double aside = std::abs(x + 0.5 - middle) / half;
            return aside > 1 ? clear : fire[int(6.9 - 2 * aside - 2.4 * share)];
        });
    }
    c.set(7 + frame % 4, 11 - frame % 6 * 2, fire[5]);
    c.set(17 - frame % 3, 11 - (frame + 3) % 6 * 2, fire[4]);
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
