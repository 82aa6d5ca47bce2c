/*
 * Builds a rock as a solid cut out by planes and paints it column by column, with moss and snow on
 * what faces the sky. For a px, draw_rock asks the solid what is seen there, and gets back the
 * ground point, the height and the plane that was hit; the plane gives the light. The shape takes
 * random numbers from the canvas while it is built, so a change in the order of those draws
 * changes the rocks.
 */
#include "rock_planes.h"

#include "winter.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

namespace {

// A half-space below which the rock lies: a point is as high as its lowest plane.
struct plane {
    double across, down, at_middle;  // how much it falls per px, and its height in the middle
    double height(spot from_middle) const { return at_middle - across * from_middle.x - down * from_middle.y; }
};

struct touched {
    spot ground;
    double up;
    // Points into the planes of the solid that returned it, so it must not outlive that solid.
    const plane* face;
    bool is_riser;  // the front of a layer
};

class solid {
public:
    solid(canvas& c, const rock& r);
    std::optional<touched> seen_at(int x, int y) const;
    double light_on(const touched& t) const;

private:
    std::pair<double, const plane*> surface(spot place) const;

    const rock& rock_;
    std::uint32_t seed_;
    spot middle_;
    double crack_, slant_;
    std::vector<plane> planes_;
};

solid::solid(canvas& c, const rock& r)
    : rock_(r), seed_(c.seed()), middle_{(r.left + r.right) / 2, (r.far + r.near) / 2},
      crack_(c.random(-0.3, 0.3) * (r.right - r.left)), slant_(c.random(-0.5, 0.5))
{
    constexpr int sides = 8;
    const double wide = (r.right - r.left) / 2, deep = (r.near - r.far) / 2, first = c.random(-0.2, 0.2);
    for (int i = 0; i < sides; ++i) {
        const double angle = 2 * std::numbers::pi * (i + first + c.random(-0.22, 0.22)) / sides;
        const double x = std::cos(angle), y = std::sin(angle);
        // How far out the side lies in this direction, for an ellipse and for a box. Half-widths
        // 20 and 10 at 45 degrees give 15.8 and 21.2; a squareness of 0.5 puts the side at 18.5.
        const double round = std::hypot(wide * x, deep * y), square = wide * std::abs(x) + deep * std::abs(y);
        // Even the gentlest side would reach 1.3 times the height in the middle, so the top planes
        // cut it off there. Sides towards the viewer may be steeper.
        const double steep = r.high / std::min(wide, deep) * c.random(1.3, y > 0.5 ? 4 : 2.6);
        planes_.push_back({steep * x, steep * y, steep * (round + r.squareness * (square - round))});
    }
    const double lean = c.random(-0.16, 0.16);
    planes_.push_back({lean, c.random(-0.1, 0.12), r.high});
    // A second top, higher in the middle but falling faster to the right, where it takes over.
    // With 2 px more height and 0.4 more fall, that begins about 5 px out, leaving the difference
    // in depth aside.
    planes_.push_back({lean + c.random(0.2, 0.5), c.random(-0.1, 0.2), r.high * c.random(1.02, 1.2)});
}

std::pair<double, const plane*> solid::surface(spot place) const
{
    constexpr double rough = 2.6;  // px by which an edge wanders
    // Two seeds move the place independently across and down, so the edges between planes waver
    // while the planes stay flat.
    const spot from_middle{place.x - middle_.x + rough * (hills(place.x, place.y, 5, seed_) - 0.5),
        place.y - middle_.y + rough * (hills(place.x, place.y, 5, seed_ + 1) - 0.5)};
    const plane* lowest = &*std::ranges::min_element(planes_, {}, [&](const plane& p) { return p.height(from_middle); });
    double up = lowest->height(from_middle);
    // The crack is a slanting groove 2 px wide, where the rock keeps 0.3 of its height.
    if (rock_.is_split && std::abs(from_middle.x - crack_ - slant_ * from_middle.y) < 1)
        up *= 0.3;
    return {up, lowest};
}

// Looks from the front, so the nearest point that reaches up into the line of sight covers the others.
std::optional<touched> solid::seen_at(int x, int y) const
{
    constexpr double step = 0.25;
    // A point covers the rows above its own ground row by its height: to be seen at row 10, rock
    // standing at row 16 must be at least 5.5 high. Ground further up than the row itself cannot
    // cover it, so the search ends there.
    for (double down = rock_.near + 1; down >= std::max<double>(y, rock_.far - 1); down -= step) {
        const spot ground{x + 0.5, down};
        const auto [up, face] = surface(ground);
        if (up <= 0)
            continue;
        const double tilted = up + slant_ * 0.4 * (ground.x - middle_.x);
        // Layers take back 0.85 of what rises above the last ledge, which leaves nearly flat
        // treads. Without a tilt, a ledge of 5 turns height 12 into 12 - 2 * 0.85 = 10.3.
        const double top = rock_.ledge > 0 ? up - (tilted - std::floor(tilted / rock_.ledge) * rock_.ledge) * 0.85 : up;
        // Rock well above the line of sight means that its front was hit, not its upper side.
        if (top >= down - y - 0.5)
            return touched{ground, down - y, face, rock_.ledge > 0 && top > down - y + 0.7};
    }
    return {};
}

double solid::light_on(const touched& t) const
{
    const double length = std::hypot(t.face->across, t.face->down, 1), up = 1 / length;
    const double across = t.face->across / length, down = t.face->down / length;
    if (t.is_riser)
        return 0.5 - 0.12 * std::clamp(across, -1.0, 1.0);
    // Light comes from above and the left: a level top gets 0.81, a side that falls 4 px per px to
    // the left 0.73, and one to the right 0.38.
    return 0.47 + 0.34 * up - 0.18 * across - 0.07 * down;
}

// Less than about 43 degrees from level. The sides of a low, wide rock can pass as well as its
// tops.
bool faces_the_sky(const plane& p) { return std::hypot(p.across, p.down) < 0.95; }

// Cushions of moss begin at the far end, where the rock keeps damp.
double moss_begins_at(const rock& r, spot ground, std::uint32_t seed)
{
    const double down = (ground.y - r.far) / (r.near - r.far), across = (ground.x - r.left) / (r.right - r.left);
    // The lower the value, the sooner moss covers the place as the share grows; the left is
    // favoured too. The rock needs some width and depth, as both are divisors.
    return 0.55 * hills(ground.x, ground.y, 7, seed + 3) + 0.45 * down + 0.25 * across;
}

rgba moss_on_top(const ramp& moss, int x, int y, bool is_thick, std::uint32_t seed)
{
    // Tufts are 2 px wide, and odd rows move by one so that they do not line up.
    const double tuft = speck((x + y % 2) / 2, y, seed + 6);
    return moss.at(0.62 + (is_thick ? 0.18 : 0) + (tuft > 0.8 ? 0.14 : tuft < 0.2 ? -0.14 : 0));
}

}

void draw_rock(canvas& c, const rock& r, const ramp& colours, const ramp& moss, double share)
{
    constexpr double clear_edge = 0.08, thick = 0.22;
    const solid form(c, r);
    // Columns run from top to bottom, because moss that ends at an edge hangs down over the px
    // below it.
    for (int x = int(r.left) - 1; x <= r.right; ++x) {
        int hangs = 0;  // px of moss that are still to come below an edge
        auto next = form.seen_at(x, std::max(0, int(r.far - r.high)));
        for (int y = std::max(0, int(r.far - r.high)); y < int(r.near); ++y) {
            const auto seen = next;
            // What is seen one row below serves as the next row's own result, so the costly search
            // is not repeated.
            next = form.seen_at(x, y + 1);
            if (!seen)
                continue;
            const bool is_top = faces_the_sky(*seen->face);
            const double begins = moss_begins_at(r, seen->ground, c.seed());
            if (is_top && begins < share) {
                hangs = 1 + int(3 * speck(x / 2, 1, c.seed() + 5));
                c.set(x, y, snow_on_roof(moss_on_top(moss, x, y, begins < share - thick, c.seed()), x, y, c.seed()));
            } else if (hangs > 0) {
                --hangs;
                // The last px of a hanging strand is a step darker.
                c.set(x, y, moss[hangs ? 3 : 2]);
            } else {
                const double light = form.light_on(*seen), at_the_foot = std::clamp(1 - seen->up / 4, 0.0, 1.0);
                // An edge is lit where the face below is clearly darker. On a level top, 0.81
                // becomes 0.95, which moves the colour from step 5 to 6. The lowest outline has
                // nothing below it and gets no such light.
                const bool is_edge = next && light > form.light_on(*next) + clear_edge;
                const rgba bare = colours.at(light - 0.08 * at_the_foot + (is_edge ? 0.14 : 0));
                c.set(x, y, is_top ? snow_on_roof(bare, x, y, c.seed()) : bare);
            }
        }
    }
}
