#include "crowns.h"

#include "winter.h"

#include <algorithm>
#include <limits>

namespace {

// A few leaves that catch the same light.
struct spray {
    double x, y;
    double reach;  // how far out of a cloud it grows, as a share of the cloud's half
    double shine;
};

// The spray to which a pixel belongs: the nearest of those that are scattered over the canvas without any pattern.
spray spray_at(int x, int y, std::uint32_t seed)
{
    constexpr double wide = 3.8, high = 2.8;
    const int column = int(std::floor(x / wide)), row = int(std::floor(y / high));
    spray nearest{};
    double least = std::numeric_limits<double>::max();
    for (int j = row - 1; j <= row + 1; ++j)
        for (int i = column - 1; i <= column + 1; ++i) {
            const spot at{(i + speck(i, j, seed + 51)) * wide, (j + speck(i, j, seed + 52)) * high};
            const double away = std::hypot((x + 0.5 - at.x) / wide, (y + 0.5 - at.y) / high);
            if (away >= least)
                continue;
            least = away;
            nearest = {at.x, at.y, 0.82 + 0.32 * speck(i, j, seed + 53), 0.36 * (speck(i, j, seed + 54) - 0.5)};
        }
    return nearest;
}

// 1 at the rim of a cloud.
double distance_in(const clump& cloud, double x, double y)
{
    return std::hypot((x - cloud.x) / cloud.rx, (y - cloud.y) / cloud.ry);
}

double light_on(const clump& body, const spray& one, double across, double down)
{
    return 0.5 - across * (one.x - body.x) / body.rx - down * (one.y - body.y) / body.ry;
}

clump body_of(const std::vector<clump>& clouds)
{
    constexpr double roundness = 1.7;
    const auto least = [&](auto edge) { return edge(*std::ranges::min_element(clouds, {}, edge)); };
    const double left = least([](const clump&k) { return k.x - k.rx; }),
                 right = -least([](const clump&k) { return -k.x - k.rx; }), top = least([](const clump&k) { return k.y - k.ry; }),
                 bottom = -least([](const clump&k) { return -k.y - k.ry; });
    return {(left + right) / 2, (top + bottom) / 2, (right - left) / roundness, (bottom - top) / roundness};
}

// How light the leaves of a crown are, pixel by pixel.
class crown_light {
public:
    explicit crown_light(canvas& c) : canvas_(c), light_(std::size_t(c.width()) * c.height(), none) {}

    // What lies below a cloud gets little light, be it leaves or boughs.
    void shade_below(const clump& cloud, rgba shade)
    {
        constexpr double on_leaves = 0.48, on_boughs = 0.6;
        const clump below{cloud.x + 1.5, cloud.y + 0.4 * cloud.ry + 1, cloud.rx, cloud.ry};
        each(below, [&](int x, int y, double& light) {
            if (distance_in(below, x + 0.5, y + 0.5) >= 1)
                return;
            if (light == none)
                canvas_.tint(x, y, shade, on_boughs);
            light = light < 0 ? bough : light * on_leaves;
        });
    }

    void grow(const clump& cloud, const clump& body)
    {
        constexpr double own = 0.64;  // how much a cloud stands out of the body
        each(cloud, [&](int x, int y, double& light) {
            const spray one = spray_at(x, y, canvas_.seed());
            if (distance_in(cloud, one.x, one.y) >= one.reach)
                return;
            const double within = 0.04 * (one.x - x - 0.5) + 0.1 * (one.y - y - 0.5);
            light = own * (light_on(cloud, one, 0.3, 0.76) + one.shine) + (1 - own) * light_on(body, one, 0.36, 0.5) + within;
            light = std::clamp(light, 0.0, 1.0);
        });
    }

    void draw(const ramp& colours, double darkest, double lightest) const
    {
        canvas_.each(0, 0, canvas_.width(), canvas_.height(), [&](int x, int y) {
            const double light = light_[std::size_t(y) * canvas_.width() + x];
            return light < 0 ? clear : snow_on_leaf(colours.at(darkest + (lightest - darkest) * light), light);
        });
    }

private:
    static constexpr double none = -2, bough = -1;  // where there are no leaves, in the open and below some

    // Leaves room for an outline.
    template <typename Act> void each(const clump& cloud, Act act)
    {
        constexpr int beyond = 3;
        const int right = std::min(canvas_.width() - 1, int(cloud.x + cloud.rx) + beyond),
                  bottom = std::min(canvas_.height() - 1, int(cloud.y + cloud.ry) + beyond);
        for (int y = std::max(1, int(cloud.y - cloud.ry) - beyond); y < bottom; ++y)
            for (int x = std::max(1, int(cloud.x - cloud.rx) - beyond); x < right; ++x)
                act(x, y, light_[std::size_t(y) * canvas_.width() + x]);
    }

    canvas& canvas_;
    std::vector<double> light_;
};

}

void full_crown(canvas& c, const std::vector<clump>& clouds, const ramp& colours, double darkest, double lightest)
{
    const clump body = body_of(clouds);
    crown_light crown(c);
    for (const clump& cloud : clouds) {
        crown.shade_below(cloud, colours[0]);
        crown.grow(cloud, body);
    }
    crown.draw(colours, darkest, lightest);
}
