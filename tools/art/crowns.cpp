/*
 * Paints a crown as a field of light first and turns it into colour at the very end. full_crown
 * works out the ellipse round all clouds, then grows the clouds in the order of the list. Growing
 * one dims what already lies behind it, fills its core and lays tufts over that from top to
 * bottom, all in one buffer with a value for each pixel of the canvas. Later clouds therefore
 * cover and shade earlier ones, and drawing has to wait until the last has grown.
 */
#include "crowns.h"

#include "winter.h"

#include <algorithm>
#include <limits>
#include <string_view>

namespace {

// A tuft of leaves, pixel by pixel: a lit edge, its body and its own shade.
constexpr std::string_view tufts[] = {
    R"(
 11
1100
10000
 000-
  --)",
    R"(
 111
11000
1000-
 000-
  --)",
    R"(
 11
1100-
100-
)",
    R"(
 11
1100
0000-
  0--)",
    R"(
  11
1110-
100-
  -)",
};

struct placed_tuft {
    spot middle;
    double light;
    std::string_view leaves;
};

// How much light falls on a place of a ball, from the upper left. On what is tall it reaches farther down.
double light_on(const clump& ball, double x, double y)
{
    const double across = (x - ball.x) / ball.rx, down = (y - ball.y) / ball.ry, tall = std::max(1.0, ball.ry / ball.rx);
    // The three weights form a light direction of about unit length, so a ball peaks near 1: its
    // middle gets 0.6, a place half a radius up and half a radius left gets 0.97. The lower right
    // falls below 0, which has to be clamped before it is stored. Outside the ball the root stays
    // at 0 instead of becoming NaN.
    return 0.6 * std::sqrt(std::max(0.0, 1 - across * across - down * down)) - 0.42 * across - 0.68 * down / (tall * tall);
}

// 1 at the rim of a cloud.
double distance_in(const clump& cloud, int x, int y)
{
    return std::hypot((x + 0.5 - cloud.x) / cloud.rx, (y + 0.5 - cloud.y) / cloud.ry);
}

// The ball that all clouds lie in.
clump body_of(const std::vector<clump>& clouds)
{
    // The bounds start inside out, so that the first cloud sets all four. Without clouds they stay
    // so, but then nothing grows and nothing asks this body for light.
    double left = std::numeric_limits<double>::max(), top = left, right = -left, bottom = -left;
    for (const clump& cloud : clouds) {
        left = std::min(left, cloud.x - cloud.rx);
        right = std::max(right, cloud.x + cloud.rx);
        top = std::min(top, cloud.y - cloud.ry);
        bottom = std::max(bottom, cloud.y + cloud.ry);
    }
    return {(left + right) / 2, (top + bottom) / 2, (right - left) / 2, (bottom - top) / 2};
}

// How light the leaves of a crown are, pixel by pixel.
class crown_light {
public:
    crown_light(canvas& c, const clump& body) : canvas_(c), body_(body), light_(std::size_t(c.width()) * c.height(), none) {}

    void grow(const clump& cloud)
    {
        shade_behind(cloud);
        fill(cloud);
        std::vector<placed_tuft> all = scatter(cloud);
        // Lower tufts are drawn later and cover the upper ones; equal heights keep the order in
        // which they were scattered.
        std::ranges::stable_sort(all, {}, [](const placed_tuft& one) { return one.middle.y; });
        for (const placed_tuft& one : all)
            draw_tuft(one);
    }

    void draw(const ramp& colours, double darkest, double lightest) const
    {
        canvas_.each(0, 0, canvas_.width(), canvas_.height(), [&](int x, int y) {
            const double light = light_[std::size_t(y) * canvas_.width() + x];
            return light == none ? clear : snow_on_leaf(colours.at(darkest + (lightest - darkest) * light), light);
        });
    }

private:
    // Stored light is clamped to 0 to 1, so this value can only mean an untouched pixel, and
    // comparing with == is exact.
    static constexpr double none = -1;

    void shade_behind(const clump& cloud)
    {
        constexpr double shade = 0.62;
        // The shadow reaches 3 px past the cloud on the right and 4 px below. It must fall before
        // the cloud is filled, or it would darken the new leaves too. Under two shadows 0.38 of
        // the light remains.
        const clump below{cloud.x + 1.5, cloud.y + 2.5, cloud.rx + 1.5, cloud.ry + 1.5};
        each(below, [&](int x, int y, double& light) {
            if (light != none && distance_in(below, x, y) < 1)
                light *= shade;
        });
    }

    // Nobody sees through a cloud, however its tufts lie.
    void fill(const clump& cloud)
    {
        constexpr double inside = 0.86;
        each(cloud, [&](int x, int y, double& light) {
            if (distance_in(cloud, x, y) < inside)
                light = std::clamp(0.72 * light_at(cloud, x + 0.5, y + 0.5), 0.0, 1.0);
        });
    }

    // Those at the rim reach out, some further than others.
    std::vector<placed_tuft> scatter(const clump& cloud)
    {
        constexpr double across = 2.9, down = 2.2, astray = 1.7, rim = 1, ragged = 0.36, glitter = 0.16;
        std::vector<placed_tuft> all;
        for (double y = -cloud.ry; y <= cloud.ry; y += down)
            for (double x = -cloud.rx; x <= cloud.rx; x += across) {
                // Braces evaluate from left to right, so x takes its random number before y,
                // whatever the compiler.
                const spot from_middle{x + canvas_.random(-astray, astray), y + canvas_.random(-astray, astray)};
                const double out = std::hypot(from_middle.x / cloud.rx, from_middle.y / cloud.ry);
                const std::string_view leaves = tufts[canvas_.random_whole(0, int(std::size(tufts)) - 1)];
                const spot middle{cloud.x + from_middle.x, cloud.y + from_middle.y};
                const double light = light_at(cloud, middle.x, middle.y) + canvas_.random(-glitter, glitter);
                // Tufts less than 0.8 radii out are kept, those beyond about 1.17 are dropped, and
                // chance decides in between, which frays the rim.
                if (out * out < rim + canvas_.random(-ragged, ragged))
                    all.push_back({middle, light, leaves});
            }
        return all;
    }

    void draw_tuft(const placed_tuft& one)
    {
        constexpr int half = 2;
        int x = int(one.middle.x + 0.5) - half, y = int(one.middle.y + 0.5) - half - 1;  // its text begins with an empty line
        for (const char leaf : one.leaves) {
            if (leaf != '\n' && leaf != ' ' && has_room(x, y)) {
                // With a light of 0.5, a lit leaf ends at 0.66, a plain one at 0.53 and a shaded
                // one at 0.33.
                const double own = leaf == '1' ? 0.13 : leaf == '-' ? -0.2 : 0;
                light_[std::size_t(y) * canvas_.width() + x] = std::clamp(0.12 + 0.82 * one.light + own, 0.0, 1.0);
            }
            x = leaf == '\n' ? int(one.middle.x + 0.5) - half : x + 1;
            y += leaf == '\n';
        }
    }

    // Each cloud stands out of the whole, which is lit as one body.
    double light_at(const clump& cloud, double x, double y) const
    {
        constexpr double own = 0.58;
        return own * light_on(cloud, x, y) + (1 - own) * light_on(body_, x, y);
    }

    // Leaves room for an outline.
    bool has_room(int x, int y) const { return x > 0 && y > 0 && x < canvas_.width() - 1 && y < canvas_.height() - 1; }

    // Hands over a reference into the buffer, so that shading and filling change it in place. The
    // box may hang over the canvas, and has_room keeps the index within range.
    template <typename Act> void each(const clump& cloud, Act act)
    {
        for (int y = int(cloud.y - cloud.ry); y <= cloud.y + cloud.ry; ++y)
            for (int x = int(cloud.x - cloud.rx); x <= cloud.x + cloud.rx; ++x)
                if (has_room(x, y))
                    act(x, y, light_[std::size_t(y) * canvas_.width() + x]);
    }

    canvas& canvas_;
    clump body_;
    std::vector<double> light_;
};

}

void full_crown(canvas& c, const std::vector<clump>& clouds, const ramp& colours, double darkest, double lightest)
{
    crown_light crown(c, body_of(clouds));
    for (const clump& cloud : clouds)
        crown.grow(cloud);
    crown.draw(colours, darkest, lightest);
}
