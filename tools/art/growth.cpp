#include "growth.h"

#include <algorithm>

namespace {

struct dab {
    int x, y;
    double light;
};

}

void foliage(canvas& c, const std::vector<clump>& clumps, const ramp& colours, double darkest, double lightest)
{
    for (const clump& k : clumps) {
        c.disk(k.x, k.y, k.rx, k.ry, colours.at(darkest));
        std::vector<dab> dabs;
        const int count = int(k.rx * k.ry * 1.1);
        for (int i = 0; i < count; ++i) {
            const double angle = c.random() * 6.2832, far = std::sqrt(c.random()) * 1.1;
            const double u = std::cos(angle) * far, v = std::sin(angle) * far;
            const double light = 0.5 - 0.42 * u - 0.62 * v + 0.12 * (c.random() - 0.5);
            dabs.push_back({int(k.x + u * k.rx), int(k.y + v * k.ry), light});
        }
        std::stable_sort(dabs.begin(), dabs.end(), [](const dab& a, const dab& b) { return a.light < b.light; });
        for (const dab& d : dabs) {
            const rgba colour = colours.at(darkest + (lightest - darkest) * std::clamp(d.light, 0.0, 1.0));
            c.box(d.x - 1, d.y, 3, 1, colour);
            c.box(d.x, d.y - 1, 2, 1, colour);
        }
    }
}

void needles(canvas& c, double x, int top, int bottom, double half_width, const ramp& colours, int tiers)
{
    const double step = double(bottom - top) / (tiers + 0.6);
    for (int tier = tiers - 1; tier >= 0; --tier) {
        const double from = top + tier * step, to = from + step * 1.6;
        const double narrow = tier ? half_width * (tier - 0.3) / tiers * 0.75 : 0.5,
                     wide = half_width * (tier + 1.2) / (tiers + 0.2);
        c.each(int(x - wide) - 2, int(from), int(2 * wide) + 5, int(to - from) + 4, [&](int i, int j) {
            // Twigs of three pixels hang down at the lower edge, further out they hang deeper.
            const double u = (i + 0.5 - x) / wide;
            const double hang = speck(i / 2, tier, c.seed()) * 3 - 1.5 + (i + tier) % 3 * 0.8 + u * u * 2.5;
            const double t = (j - from) / (to - from + hang);
            const double half = narrow + (wide - narrow) * std::pow(t, 0.8);
            if (t < 0 || t > 1 || std::abs(i + 0.5 - x) > half + (speck(i, j / 2, c.seed()) - 0.5) * 1.5)
                return clear;
            const double light = 0.18 + 0.62 * t * t - 0.32 * u + 0.12 * (speck(i / 2, j / 2, c.seed() + 3) - 0.5);
            return colours.at(light);
        });
    }
}

void trunk(canvas& c, double x, int foot, int top, double width, double lean, const ramp& colours, int from, int to)
{
    for (int y = top; y <= foot; ++y) {
        const double t = double(foot - y) / std::max(1, foot - top);
        const double half = width / 2 * (1 - 0.45 * t) + (foot - y < 3 ? (3 - (foot - y)) * 0.5 : 0);
        const double middle = x + lean * t * t;
        for (int i = int(std::floor(middle - half + 0.5)); i < int(std::floor(middle + half + 0.5)); ++i) {
            const double u = (i + 0.5 - middle) / half;
            const double crack = speck(i, y / 4, c.seed() + 7) < 0.22 ? -1 : 0;
            c.set(i, y, colours[int(to - (u + 1) / 2 * (to - from) + 0.5 + crack)]);
        }
    }
}

void crystal(canvas& c, double x, double foot, double height, double width, double lean, const ramp& colours, double glitter)
{
    const double shoulder = foot - height * 0.78, top = foot - height, half = width / 2;
    const double at_shoulder = x + lean * 0.78, at_top = x + lean;
    c.polygon({{x - half * 0.7, foot}, {at_shoulder - half, shoulder}, {at_top, top}, {at_shoulder + half * 0.1, shoulder + 1},
                  {x, foot}},
        colours[4]);
    c.polygon({{x, foot}, {at_shoulder + half * 0.1, shoulder + 1}, {at_top, top}, {at_shoulder + half, shoulder},
                  {x + half * 0.8, foot}},
        colours[2]);
    c.line(at_top, top + 1, at_shoulder + half * 0.1, shoulder + 1, colours[5]);
    c.line(at_shoulder + half * 0.1, shoulder + 1, x, foot, colours[3]);
    if (width > 5) {
        const double up = 0.2 + 0.55 * glitter;
        const double glint = x + lean * up - half * 0.45;
        c.line(glint, foot - height * up, glint + lean * 0.12, foot - height * (up + 0.14), colours[6]);
    }
}
