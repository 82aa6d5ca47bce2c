#include "bedrock.h"

#include "shrubs.h"
#include "weathering.h"
#include "winter.h"

#include <algorithm>
#include <cmath>

namespace {

// Each has the tone of the land in which it lies: hay, meadows, and woods.
constexpr ramp weathered(const ramp& land, double share) { return faded(faded(stone, khaki, 0.3), land, share); }
constexpr std::array<ramp, kinds_of_bedrock> kinds{
    weathered(faded(khaki, olive, 0.4), 0.6), weathered(olive, 0.5), weathered(moss, 0.4)};

constexpr int split_form = 1;  // by frost

// All of it breaks along the same two directions, so that neighbours seem to be parts of one rock.
class outcrop {
public:
    outcrop(canvas& c, int form);
    int far() const { return far_; }      // where it begins: px from the canvas's upper edge
    int height_at(int x, int y) const;    // in px; 0 is the ground beside it
    double light_at(int x, int y) const;  // on its upper side: 1 and more is lit, 0 and less in the shade
    spot split_at(double share) const { return {joint_ + slant * share * deep_, far_ + share * deep_}; }

private:
    static constexpr double slant = 0.3;
    double across(int x) const { return 2 * (x + 0.5) / wide_ - 1; }
    double down(int y) const { return 2 * (y + 0.5 - far_) / deep_ - 1; }
    double out(int x, int y) const;  // 1 is its edge
    bool is_upper(int x, int y) const
    {
        return form_ == split_form || down(y) + 0.7 * across(x) + 0.7 * wander(x, y, 8, 4) < ledge_;
    }
    double wander(int x, int y, double size, std::uint32_t own) const { return hills(x, y, size, seed_ + own) - 0.5; }

    std::uint32_t seed_;
    int far_, form_;
    double wide_, deep_, joint_, ledge_;
    std::array<double, 4> corners_;  // how far from the middle each is broken off
};

outcrop::outcrop(canvas& c, int form)
    : seed_(c.seed()), far_(std::max(8, c.height() / 5)), form_(form), wide_(c.width()), deep_(c.height() - 1 - far_),
      joint_(wide_ * c.random(0.25, 0.5)), ledge_(c.random(-0.3, 0.6))
{
    for (double& corner : corners_)
        corner = c.random(1.45, 1.75);
    corners_[std::size_t(form)] = c.random(1.2, 1.35);
}

double outcrop::out(int x, int y) const
{
    const double v = down(y), u = across(x) - 0.1 * v + 5 / wide_ * wander(x, y, 5, 0), w = v + 5 / deep_ * wander(x, y, 5, 1);
    return std::max(
        {std::abs(u), std::abs(w), (-u - w) / corners_[0], (u - w) / corners_[1], (w - u) / corners_[2], (u + w) / corners_[3]});
}

int outcrop::height_at(int x, int y) const
{
    if (out(x, y) > 1)
        return 0;
    const double from_joint = std::abs(x - joint_ - slant * (y - far_) + 3 * wander(x, y, 6, 2));
    return form_ == split_form && from_joint < 1.4 ? 1 : is_upper(x, y) ? 7 : 5;
}

// It is worn round, so that its edges lean towards the light or away from it.
double outcrop::light_at(int x, int y) const
{
    const double edge = std::max(0.0, out(x, y) - 0.6) / 0.4;
    return (is_upper(x, y) ? 0.75 : 0.4) - edge * (0.6 * across(x) + 0.5 * down(y)) + 0.5 * wander(x + y, 2 * y - x, 9, 5);
}

// Moss and grass creep in from one side, over a quarter at most.
bool is_overgrown(const canvas& c, int x, int y, bool is_left)
{
    const double aside = (is_left ? x : c.width() - 1 - x) / double(c.width()), up = 1 - y / double(c.height());
    return aside + 0.3 * up + 0.5 * hills(x, y, 6, c.seed() + 3) < 0.48;
}

rgba leaf_at(int x, int y, const ramp& growth, std::uint32_t seed)
{
    const double tuft = speck((x + y % 2) / 2, y, seed + 6);
    return growth[tuft > 0.8 ? 5 : tuft < 0.25 ? 3 : 4];
}

}

void draw_bedrock(canvas& c, int kind, int form, const ramp& growth)
{
    const ramp& colours = kinds[std::size_t(kind)];
    const auto between = [&](double step) { return mix(colours[int(step)], colours[int(step) + 1], step - int(step)); };
    const rgba shade = between(2.3);
    const outcrop rock(c, form);
    for (int x = 0; x < c.width(); ++x)
        for (int y = rock.far(); y < c.height(); ++y) {
            const int high = rock.height_at(x, y), next = rock.height_at(x, y + 1);
            if (!high)
                continue;
            const double light = rock.light_at(x, y) + (next < high ? 0.4 : 0);
            const rgba bare = between(light > 1.05 ? 4.75 : light > 0.65 ? 4.2 : light > 0.15 ? 3.85 : 3.4);
            const rgba top = is_overgrown(c, x, y, form % 2) ? leaf_at(x, y, growth, c.seed()) : bare;
            c.set(x, y - high, snow_on_roof(top, x, y, c.seed()));
            for (int down = 1; down <= high - next; ++down)
                c.set(x, y - high + down, !next && down == high ? colours[1] : shade);
        }
    if (form == split_form)
        draw_tussock(c, rock.split_at(0.6), 9, 8, leaves_of(thicket::fern), 0.6);
    for (double x = c.random(0, 4); x < c.width(); x += c.random(3, 7))
        draw_tussock(c, {x, double(c.height() - 1 - c.random_whole(0, 1))}, c.random(3, 5), c.random(2, 4), growth, 0.5);
}

void split_with_crystals(canvas& c)
{
    const double w = c.width(), h = c.height(), x = w * c.random(0.45, 0.55), foot = 0.9 * h - 5;
    const double size = std::min(foot - 1, 34.0), spread = std::min(1.0, w / size * 0.85);
    for (const double way : {0.2, 2.8, 4.3})
        crack(c, x, foot, way, int(w / 3), stone[1], c.seed());
    c.disk(x, foot, size * 0.4 * spread, 2, stone[0]);
    crystal_cluster(c, x, foot, size, spread);
}
