#include "bedrock.h"

#include "shrubs.h"
#include "weathering.h"
#include "winter.h"

#include <algorithm>
#include <cmath>

namespace {

// Each has the tone of the land in which it lies: hay, meadows, and woods.
constexpr ramp weathered(const ramp& land, double share) { return faded(faded(stone, khaki, 0.3), land, share); }
constexpr std::array<ramp, kinds_of_bedrock> kinds{weathered(khaki, 0.3), weathered(olive, 0.14), weathered(moss, 0.08)};

constexpr int split_form = 1;      // by frost
constexpr int floor_of_split = 1;  // px above the ground

// All of it breaks along the same two directions, so that neighbours seem to be parts of one rock. Lengths are in pixels.
class outcrop {
public:
    outcrop(canvas& c, int form);
    int far() const { return far_; }      // where it begins, from the canvas's upper edge
    int height_at(int x, int y) const;    // 0 is the ground beside it
    double light_at(int x, int y) const;  // on its upper side: 1 and more is lit, 0 and less in the shade
    spot middle_of_split() const { return {wide_ / 2, far_ + deep_ / 2}; }

private:
    double inside(int x, int y) const;  // how far from its edge
    bool is_upper(int x, int y) const;
    double wander(int x, int y, double size, std::uint32_t own) const { return hills(x, y, size, seed_ + own) - 0.5; }

    std::uint32_t seed_;
    int far_;
    bool is_split_;
    double wide_, deep_, ledge_;
    std::array<double, 4> broken_;  // off its corners
};

outcrop::outcrop(canvas& c, int form)
    : seed_(c.seed()), far_(std::max(8, c.height() / 5)), is_split_(form == split_form), wide_(c.width()),
      deep_(c.height() - 1 - far_), ledge_(deep_ * c.random(0.4, 0.9))
{
    const double most = std::min(wide_, 1.1 * deep_);
    for (double& corner : broken_)
        corner = most * c.random(0.14, 0.3);
    broken_[std::size_t(form)] = most * c.random(0.37, 0.43);
}

double outcrop::inside(int x, int y) const
{
    constexpr double rough = 2.6, slant = 0.06;
    const double down = y + 0.5 - far_ + rough * wander(x, y, 5, 1), up = deep_ - down;
    const double left = x + 0.5 + slant * (deep_ / 2 - down) + rough * wander(x, y, 5, 0), right = wide_ - left;
    return std::min({left, right, down, up, left + down - broken_[0], right + down - broken_[1], left + up - broken_[2],
        right + up - broken_[3]});
}

bool outcrop::is_upper(int x, int y) const
{
    return is_split_ || y - far_ + 0.45 * (x - wide_ / 2) + 9 * wander(x, y, 8, 4) < ledge_;
}

int outcrop::height_at(int x, int y) const
{
    constexpr double slant = 0.25;
    if (inside(x, y) < 0)
        return 0;
    const spot middle = middle_of_split();
    const double from_joint = std::abs(x - middle.x - slant * (y - middle.y) + 3 * wander(x, y, 6, 2));
    return is_split_ && from_joint < 1.4 ? floor_of_split : is_upper(x, y) ? 7 : 5;
}

// It is worn round, so that its edges lean towards the light or away from it.
double outcrop::light_at(int x, int y) const
{
    constexpr double worn = 6;
    const double edge = std::max(0.0, 1 - inside(x, y) / worn), right = 2 * x / wide_ - 1, down = 2 * (y - far_) / deep_ - 1;
    return (is_upper(x, y) ? 0.66 : 0.5) - edge * (0.5 * right + 0.2 * down) + 0.5 * wander(x + y, 2 * y - x, 9, 5);
}

// Moss and grass creep in from one side and over the far edge, so that the rock seems to come out of the ground there.
bool is_overgrown(const canvas& c, int x, int down, bool is_left)
{
    const double aside = (is_left ? x : c.width() - 1 - x) / double(c.width()), patch = hills(x, down, 6, c.seed() + 3);
    return aside + 0.6 * patch < 0.4 || down < 8 * hills(x, 0, 4, c.seed() + 7) - 2.5;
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
    const rgba shade = between(1.6);
    const outcrop rock(c, form);
    for (int x = 0; x < c.width(); ++x)
        for (int y = rock.far(); y < c.height(); ++y) {
            const int high = rock.height_at(x, y), next = rock.height_at(x, y + 1);
            if (!high)
                continue;
            const double light = rock.light_at(x, y) + (next < high ? 0.4 : 0);
            const rgba bare = between(light > 1.05 ? 5.4 : light > 0.65 ? 4.4 : light > 0.15 ? 3.9 : 3.2);
            const rgba top = high == floor_of_split            ? shade
                : is_overgrown(c, x, y - rock.far(), form % 2) ? leaf_at(x, y, growth, c.seed())
                                                               : bare;
            c.set(x, y - high, snow_on_roof(top, x, y, c.seed()));
            for (int down = 1; down <= high - next; ++down)
                c.set(x, y - high + down, !next && down == high ? colours[1] : shade);
        }
    if (form == split_form)
        draw_tussock(c, rock.middle_of_split(), 9, 8, leaves_of(thicket::fern), 0.6);
    for (double x = c.random(0, 4); x < c.width(); x += c.random(3, 7))
        draw_tussock(c, {x, double(c.height() - 1 - c.random_whole(0, 1))}, c.random(3, 5), c.random(2, 4), growth, 0.5);
}

void split_with_crystals(canvas& c)
{
    const double w = c.width(), h = c.height(), x = w * c.random(0.4, 0.6), foot = w > h ? h - 7 : 0.68 * h;
    const double size = w > h ? 11 : w < 20 ? 13 : 19;
    for (const double way : {0.2, 2.8, 4.3})
        crack(c, x, foot, way, int(w / 3), stone[1], c.seed());
    c.disk(x, foot, size * 0.4, 2, stone[0]);
    crystal_cluster(c, x, foot, size);
}
