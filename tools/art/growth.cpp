/*
 * Paints plants and crystals pixel by pixel on a canvas the caller owns. Irregular shapes come
 * from two sources: noise that depends on place and seed, and random numbers drawn one after
 * another, so an added draw shifts those that follow. What is painted later covers what came
 * before, which is why loops run from the back to the front or from shade to light. Masses of
 * leaves are lists of clumps that one painter turns into tufts, be it for a crown or for a
 * climber.
 */
#include "growth.h"

#include "winter.h"

#include <algorithm>

namespace {

// The middle of one tuft. `light` is a share of the way from the darkest to the lightest colour,
// and may leave 0 to 1 until a pixel is painted.
struct dab {
    double x, y;
    double light;
};

}

// Each clump gets a dark ellipse and then tufts on a shaken grid over it. The grid steps are about
// 4.6 by 2.6 px and a tuft is 6.8 by 4.4, so neighbours overlap and the dark shows only in places.
// Later clumps cover earlier ones.
void foliage(canvas& c, const std::vector<clump>& clumps, const ramp& colours, double darkest, double lightest)
{
    constexpr double wide = 3.4, high = 2.2;  // half a tuft of leaves
    for (const clump& k : clumps) {
        c.disk(k.x, k.y, k.rx, k.ry, colours.at(darkest));
        std::vector<dab> tufts;
        for (double v = -1; v <= 1; v += 1.2 * high / k.ry)
            for (double u = -1; u <= 1; u += 1.35 * wide / k.rx) {
                const double a = u + c.random(-0.5, 0.5) * wide / k.rx, b = v + c.random(-0.5, 0.5) * high / k.ry;
                // Corners of the grid fall outside the ellipse and are dropped. Before the random
                // part, a tuft at a = b = -0.6 gets light 0.97, and one at 0.6 gets -0.07.
                if (a * a + b * b < 1)
                    tufts.push_back({k.x + a * k.rx, k.y + b * k.ry, 0.45 - 0.36 * a - 0.5 * b + c.random(-0.1, 0.1)});
            }
        // Lower tufts go over upper ones, so the lit top of each stays visible against the shaded
        // foot of the one behind. The stable sort keeps equal heights in their order, which the
        // picture would otherwise depend on.
        std::stable_sort(tufts.begin(), tufts.end(), [](const dab& a, const dab& b) { return a.y < b.y; });
        for (const dab& t : tufts)
            c.each(int(t.x - wide), int(t.y - high), int(2 * wide) + 2, int(2 * high) + 2, [&](int x, int y) {
                const double u = (x + 0.5 - t.x) / wide, v = (y + 0.5 - t.y) / high;
                // The noise moves the limit around 1, which frays the rim of the tuft.
                if (u * u + v * v > 1 + 0.5 * (speck(x, y, c.seed()) - 0.5))
                    return clear;
                const double light = std::clamp(t.light - 0.2 * u - 0.42 * v, 0.0, 1.0);
                return snow_on_leaf(colours.at(darkest + (lightest - darkest) * light), light);
            });
    }
}

// The step is chosen so that the last tier, 1.6 steps high, ends at `bottom`. From 0 to 46 with 4
// tiers it is 10, and the tiers reach from 0 to 16, 10 to 26, 20 to 36 and 30 to 46. The lowest is
// painted first, so each one overlaps the tier below it.
void needles(canvas& c, double x, int top, int bottom, double half_width, const ramp& colours, int tiers)
{
    const double step = double(bottom - top) / (tiers + 0.6);
    for (int tier = tiers - 1; tier >= 0; --tier) {
        const double from = top + tier * step, to = from + step * 1.6;
        // The lowest tier comes out exactly `half_width` wide at its foot. The topmost starts as a
        // point.
        const double narrow = tier ? half_width * (tier - 0.3) / tiers * 0.75 : 0.5,
                     wide = half_width * (tier + 1.2) / (tiers + 0.2);
        c.each(int(x - wide) - 2, int(from), int(2 * wide) + 5, int(to - from) + 4, [&](int i, int j) {
            // Twigs of three pixels hang down at the lower edge, further out they hang deeper.
            const double u = (i + 0.5 - x) / wide;
            const double hang = speck(i / 2, tier, c.seed()) * 3 - 1.5 + (i + tier) % 3 * 0.8 + u * u * 2.5;
            const double t = (j - from) / (to - from + hang);
            // Above the tier `t` is negative and this power is not a number. The next test asks
            // for `t` first, so `half` doesn't count there.
            const double half = narrow + (wide - narrow) * std::pow(t, 0.8);
            if (t < 0 || t > 1 || std::abs(i + 0.5 - x) > half + (speck(i, j / 2, c.seed()) - 0.5) * 1.5)
                return clear;
            const double light = 0.18 + 0.62 * t * t - 0.32 * u + 0.12 * (speck(i / 2, j / 2, c.seed() + 3) - 0.5);
            return snow_on_leaf(colours.at(light), light);
        });
    }
}

void boughs(canvas& c, double x, int top, int bottom, double half_width, double lean, const ramp& colours, double gaps)
{
    const double height = bottom - top, step = height > 45 ? 6 : 4.6;
    // One bough as a falling spine with a fringe of needles below it. The sign of `reach` is its
    // direction, and `length` is at least 1, so the division below holds even for a reach of 0.
    const auto bough = [&](double from, double y, double reach, double droop, double light) {
        const int length = int(std::abs(reach)) + 1;
        for (int i = 0; i <= length; ++i) {
            const double along = double(i) / length;
            // The spine falls fast and levels out at the tip: with a droop of 10 it is 6.25 px
            // down halfway and 8 at the end.
            const int column = int(from + (reach < 0 ? -i : i)), spine = int(y + droop * (1.7 * along - 0.9 * along * along));
            const int fringe = 1 + int((step + 1) * (1 - 0.65 * along * along) * (0.5 + 0.6 * speck(column, int(y), c.seed())));
            for (int j = 0; j < fringe; ++j)
                c.set(column, spine + j,
                    snow_on_leaf(colours.at(light + 0.2 * along - 0.42 * j / fringe), light + 0.2 - 0.9 * j / fringe));
        }
    };
    // From the bottom upwards, so that higher boughs cover the roots of lower ones. It starts 1.7
    // steps above `bottom` to leave room for the fringe.
    for (double y = bottom - step * 1.7; y > top + 1; y -= step * c.random(0.8, 1.15)) {
        // `down` goes from 0 at the top to 1 at the foot. Squaring the rest leaves the lower stem
        // nearly upright and puts most of the lean near the top.
        const double down = (y - top) / height, middle = x + lean * (1 - down) * (1 - down),
                     reach = 1 + half_width * (0.08 + down);
        // Boughs go missing more often towards the foot: with `gaps` at 0.25 the chance is 0.2
        // halfway down. The left side, where `way` is negative, gets more light.
        for (const int way : {1, -1})
            if (c.random() >= gaps * down * 1.6)
                bough(middle, y + c.random(-1, 1), way * reach * c.random(0.62, 1.08), reach * 0.42, way < 0 ? 0.6 : 0.42);
        if (c.random() >= gaps * 1.5)  // the one that points at the viewer
            bough(middle + c.random(-2, 1), y + 1, reach * c.random(-0.5, 0.5), step * 0.8, 0.58);
    }
    c.line(x + lean, top, x + lean * 0.85, top + 5, colours[4]);
}

void trunk(canvas& c, double x, int foot, int top, double width, double lean, const ramp& colours, int from, int to)
{
    for (int y = top; y <= foot; ++y) {
        // The least of 1 avoids a division by zero for a trunk of a single row.
        const double t = double(foot - y) / std::max(1, foot - top);
        // The top keeps 55 percent of the width. The lowest three rows flare by 0.5, 1 and 1.5 px
        // on each side.
        const double half = width / 2 * (1 - 0.45 * t) + (foot - y < 3 ? (3 - (foot - y)) * 0.5 : 0);
        const double middle = x + lean * t * t;
        for (int i = int(std::floor(middle - half + 0.5)); i < int(std::floor(middle + half + 0.5)); ++i) {
            const double u = (i + 0.5 - middle) / half;
            const double crack = speck(i, y / 4, c.seed() + 7) < 0.22 ? -1 : 0;
            // Light falls from `to` on the left to `from` on the right. With 5 and 1 the middle
            // gets step 3, or 2 in a crack. A crack may go one step below `from`, and it is up to
            // four rows high because `y` is divided by 4.
            c.set(i, y, colours[int(to - (u + 1) / 2 * (to - from) + 0.5 + crack)]);
        }
    }
}

// Walks pixel by pixel and keeps the joints, then paints them twice. Painting edge and light
// together would let each dark square cover the light one before it.
spot bare_bough(canvas& c, spot from, bough b, const ramp& colours, bool twigs)
{
    constexpr double longest_twig = 9;
    constexpr int apart = 8;
    struct joint {
        spot at;
        double way;
        int thick;
    };
    const int steps = std::max(2, int(b.length)), first_twig = c.random_whole(6, 9);
    const rgba dry = mix(colours[4], stone[4], 0.5);
    std::vector<joint> joints;
    spot at = from;
    double way = b.angle;
    for (int i = 0; i <= steps; ++i) {
        joints.push_back({at, way, std::max(1, int(b.thickness * (1 - 0.75 * i / steps) + 0.5))});
        // Thin wood wanders more than thick wood. `thick` is at least 1, so this never divides by
        // zero.
        way += b.bend / steps + 0.3 * (c.random() - 0.5) / joints.back().thick;
        // `y` grows downwards, while angles run counter-clockwise, hence the minus.
        at = {at.x + std::cos(way), at.y - std::sin(way)};
    }
    const auto lay = [&](int thinner, auto colour) {
        for (const joint& j : joints)
            if (const int thick = j.thick - thinner; thick > 0)
                c.box(int(std::floor(j.at.x - j.thick / 2.0 + 0.5)), int(std::floor(j.at.y - j.thick / 2.0 + 0.5)), thick, thick,
                    colour(j));
    };
    // The place of a joint is worked out from its address, so `j` must refer into `joints` and not
    // to a copy.
    lay(0, [&](const joint& j) { return j.thick > 1 ? colours[1] : &j - joints.data() > steps * 0.6 ? dry : colours[3]; });
    lay(1, [&](const joint& j) { return colours[std::cos(j.way) < 0.2 ? 4 : 3]; });  // brighter where it leans towards the light
    double side = c.random() < 0.5 ? 1 : -1;
    // Twigs call this function with `twigs` off, so they carry none themselves. The bound keeps
    // `i` inside `joints`.
    for (int i = first_twig; twigs && i < steps - 1; i += apart, side = -side) {
        const double length = std::min(b.length - i + 2, longest_twig) * c.random(0.6, 1);
        const joint& j = joints[std::size_t(i)];
        bare_bough(
            c, j.at, {j.way + side * c.random(0.55, 0.95), length, j.thick - 0.4, -side * c.random(0, 0.5)}, colours, false);
    }
    // One step beyond the last joint that was painted.
    return at;
}

// Each row is a lit face, a ridge a little right of the middle, and a dark face. `up` runs from 0
// at the foot to 1 at the top, so `height` must be above 0. A crystal 50 px high is widest 38 px
// up and narrows to its point from there.
void crystal(canvas& c, double x, double foot, double height, double width, double lean, const ramp& colours, double glitter)
{
    constexpr double shoulder = 0.76;  // where the point begins
    const double half = width / 2, glint = 0.12 + 0.45 * glitter;
    const int first = int(std::floor(foot - height + 0.5)), last = int(std::floor(foot));
    for (int y = first; y <= last; ++y) {
        const double up = std::clamp((foot - y) / height, 0.0, 1.0), middle = x + lean * up;
        const double reach = up < shoulder ? half * (0.72 + 0.28 * up / shoulder) : half * (1 - up) / (1 - shoulder);
        // `right` stays beyond `left`, so even the point keeps a pixel in each row.
        const int left = int(std::floor(middle - reach + 0.5)), right = std::max(left + 1, int(std::floor(middle + reach + 0.5)));
        const int ridge = std::max(left + 1, int(std::floor(middle + 0.15 * half + 0.5)));
        // It glows from within: the higher, the brighter. The steps rise towards the ridge, as facets do.
        for (int i = left; i < right; ++i) {
            const bool lit = i < ridge;
            const double bright = up + 0.18 * (lit ? i - left : right - 1 - i) / std::max(1.0, reach);
            int step = lit ? (bright > 0.7 ? 5 : bright > 0.34 ? 4 : 3) : bright > 0.8 ? 3 : bright > 0.4 ? 2 : 1;
            // The white edge marks the point, and on crystals wider than 4 px also a band a fifth
            // of the height long, which starts at `glint` and moves with `glitter`.
            if (i == left && (up > (width > 5 ? shoulder - 0.12 : 0.86) || (width > 4 && up > glint && up < glint + 0.2)))
                step = 6;
            else if (i == ridge && width > 6 && up < shoulder)
                step = up > 0.4 ? 4 : 3;
            c.set(i, y, colours[step]);
        }
    }
}

// It is thickest near its broken end. The upper face shines.
void fallen_splinter(canvas& c, spot middle, int size, bool mirrored)
{
    // One picture for each size, so `size` must be from 0 to 3; it isn't checked.
    constexpr std::string_view sizes[] = {
        R"(
..45
1443
.210
)",
        R"(
.....45.
..45564.
14554320
.122210.
..000...
)",
        R"(
..4555.....
1245666554.
.1123444455
..001222220
....00000..
)",
        R"(
..........45
.......45564
....45566432
..455544320.
1345443210..
.12222100...
..00000.....
)"};
    static const legend colours{{"0123456", amethyst}};
    const canvas splinter = picture(colours, sizes[size]);
    c.draw(splinter, int(middle.x) - splinter.width() / 2, int(middle.y) - splinter.height() / 2, mirrored);
}

void crystal_flower(canvas& c, spot middle, double reach, int blades, double turn)
{
    constexpr double flat = 0.62, widest = 0.5;  // where along a blade
    const double apart = 6.2832 / blades;
    const auto lay = [&](double way, double length, double half_width, int brighter) {
        const double x_way = std::cos(way), y_way = std::sin(way);
        // Tells which side of the blade faces the upper left. For one that points right, `x_way`
        // is 1 and `y_way` 0, so this is true and the side with negative `aside`, the upper one,
        // is lit.
        const bool is_left_lit = 0.6 * y_way - 0.8 * x_way < 0;
        c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
            // Dividing by `flat` undoes the foreshortening, so that blades are measured as if seen
            // from above.
            const double across = x + 0.5 - middle.x, down = (y + 0.5 - middle.y) / flat;
            const double along = (across * x_way + down * y_way) / length, aside = down * x_way - across * y_way;
            // Beyond the tip the root is of a negative number; the test on `along` comes before
            // `half` is used.
            const double half =
                half_width * (along < widest ? 0.3 + 0.7 * along / widest : std::sqrt((1 - along) / (1 - widest)));
            if (along < 0 || along > 1 || std::abs(aside) > std::max(half, 0.5))
                return clear;
            const bool is_lit = (aside < 0) == is_left_lit;
            // The highest step is 4 + 1 + 1 = 6, so `brighter` can't go above 1 without leaving
            // the steps used here.
            return amethyst[(is_lit ? 4 : 2) + brighter + (is_lit && along > 0.76)];
        });
    };
    // From the ground upwards: shade, long blades, the short ones in the gaps between them, and
    // the middle over all roots.
    c.disk(middle.x + 1, middle.y + 1.5, reach * 0.85, reach * flat * 0.85, with_alpha(amethyst[0], 90));
    for (int blade = 0; blade < blades; ++blade)
        lay(turn + blade * apart, reach * (blade % 3 ? 1 : 0.84), reach * 0.24, 0);
    for (int blade = 0; blade < blades; ++blade)
        lay(turn + (blade + 0.5) * apart, reach * 0.56, reach * 0.16, 1);
    c.disk(middle.x, middle.y, reach * 0.16, reach * 0.12, amethyst[6]);
}

namespace {

// One shoot from where it is to `height` px above, and what branches off it. The light falls on whole clusters of leaves.
void shoot(canvas& c, double x, double y, double height, double lean)
{
    // Leaves scatter up to 5 px to each side at the foot and 1 px near the top, around a stem that
    // wanders.
    for (double up = 0; up < height; up += 1.5) {
        x += lean + c.random(-1.1, 1.1);
        const double reach = 1 + 4 * (1 - up / height);
        const int i = int(x + c.random(-reach, reach)), j = int(y - up + c.random(-1.5, 1.5));
        // Leaves grow only where something is painted already, so ivy stays on its wall.
        if (c.filled(i, j) && c.filled(i + 2, j - 1)) {
            const double light = hills(i, j, 7, c.seed() + 34) - 0.1 * (i - x);
            c.box(i, j, 3, 2, ivy_leaves[light < 0.4 ? 1 : light < 0.7 ? 2 : 3]);
            c.box(i, j - 1, 2, 1, ivy_leaves[light < 0.4 ? 2 : light < 0.7 ? 3 : 4]);
        }
        // Branches are at most 15 px high and so can't branch again, which ends the recursion.
        if (height > 16 && c.random() < 0.09)
            shoot(c, x, y - up, c.random(6, 15), c.random(-2.2, 2.2));
    }
}

}

void lay_over(canvas& c, const climber& plant, const ramp& leaves, const ramp* petals, double lightest)
{
    constexpr double from_edge = 3, twig = 1.6;
    // The shade below changes `c`, so the shape of the thing is read from this copy.
    const canvas bare = c;
    std::vector<clump> clumps;
    for (double x = std::max(from_edge, plant.from); x <= std::min(c.width() - from_edge - 1, plant.to); x += twig) {
        int top = 0;
        while (top < c.height() && !bare.filled(int(x), top))
            ++top;
        const double along = (x - plant.from) / (plant.to - plant.from), swell = 0.4 + 0.6 * std::sin(3.14 * along);
        const double thick = plant.thick * swell * (0.7 + 0.6 * hills(x, 0, 4, c.seed() + 9));
        // Squaring the noise leaves most tongues short: 0.5 gives a quarter of the depth, 0.9
        // gives four fifths.
        for (double down = plant.hang * swell * std::pow(hills(x, 3, 3, c.seed() + 10), 2); down > 0; down -= 1.8)
            clumps.push_back({x, top + thick + down, 1.5, twig});
        clumps.push_back({x, top + 0.7 * thick, 2, thick});
    }
    // The leaves get their own canvas first, because the shade is found by where the cloth ends
    // and the bare thing begins.
    canvas cloth(c.width(), c.height(), c.seed());
    foliage(cloth, clumps, leaves, 0.3, lightest);
    c.each(0, 1, c.width(), c.height(), [&](int x, int y) {  // its shade
        return bare.filled(x, y) && !cloth.filled(x, y) && cloth.filled(x, y - 1) ? with_alpha(leaves[0], 150) : clear;
    });
    c.draw(cloth, 0, 0);
    // Blossoms get sparser on a large plant: one in 6 clumps out of 60, one in 10 out of 300.
    // Without `petals` there are none.
    for (std::size_t i = 1; petals && i < clumps.size(); i += 5 + clumps.size() / 60) {
        const int x = int(clumps[i].x + c.random(-1, 1)), y = int(clumps[i].y - c.random(0, clumps[i].ry));
        c.set(x, y, (*petals)[6]);
        c.set(x + 1, y, (*petals)[5]);
        c.set(x, y + 1, (*petals)[4]);
    }
}

std::vector<clump> draped(double x, int from, int until, double hang)
{
    constexpr int apart = 2;
    std::vector<clump> leaves;
    for (int y = from; y < until; y += apart) {
        const double swell = std::sin((y - from + 1) * 3.14159 / (until - from + 1)),
                     half = 0.5 * swell * (1 + (hang - 1) * hills(y, 0, 5, 71));
        // Middle and radius grow together, so the side towards the wall's edge stays at x - 1
        // while the other moves out. A `half` of 2.5 reaches from x - 1 to x + 6.
        leaves.push_back({x + half, double(y), 1 + half, 2.4});
    }
    return leaves;
}

void climbing_ivy(canvas& c, int reach, double share)
{
    for (int x = 5; x < c.width() - 5; x += 8)
        if (const double grown = hills(x, 0, 46, c.seed() + 31) - 1 + share; grown > 0)
            shoot(c, x, c.height() - 1, reach * std::min(1.0, 0.2 + grown / share) * c.random(0.4, 1), 0);
}

void grass_at_the_wall(canvas& c, int door)
{
    for (int x = 1; x < c.width() - 2; x += 2)
        if (const double tall = hills(x, 0, 14, c.seed() + 41); tall > 0.55 && (door < 0 || x < door - 4 || x > door + 18))
            for (const int blade : {0, 1}) {
                const int height = int((tall - 0.5) * 18 * (0.5 + speck(x, blade, c.seed() + 42)));
                c.box(x + blade, c.height() - height, 1, height, (speck(x, 3, c.seed()) < 0.3 ? khaki : moss)[blade ? 3 : 4]);
            }
}

void tuft_of_grass(canvas& c, int size, const std::array<rgba, 3>& blades, rgba lying_snow)
{
    // One entry for each size, so `size` must be below `tuft_sizes`.
    constexpr std::array<double, tuft_sizes> heights{0.3, 0.4, 0.5, 0.65, 0.85, 1}, cover{0.25, 0.4, 0.5, 0.6, 1, 1};
    const bool is_clump = is_clump_of_grass(size);
    const int tallest = c.random_whole(1, c.width() - 2);
    for (int x = 0; x < c.width(); ++x) {
        const int aside = std::abs(x - tallest);
        const bool is_blade = aside % 2 == 0;  // between two blades one sees the dark of the clump
        const double share = heights[std::size_t(size)] * (is_blade ? 1 - 0.12 * aside : 0.45) * c.random(0.8, 1.05);
        // Ten columns from the tallest blade the share is negative, and a blade there is one pixel
        // high.
        const int tall = std::max(1, int(std::lround(c.height() * share)));
        // The tallest blade is never left out, so no tuft is empty.
        if (c.random() > cover[std::size_t(size)] && aside != 0)
            continue;
        for (int up = 0; up < tall; ++up) {
            const bool is_tip = up >= tall - 1 - tall / 4;
            // A clump's blade of 12 px is dark for 4, plain for 4 and bright for the last 4, the
            // latter only up to the tallest one, on the side of the light.
            const int step = !is_clump ? 1 : !is_blade || up < 1 + tall / 4 ? 0 : 1 + (is_tip && x <= tallest);
            c.set(x, c.height() - 1 - up, blades[std::size_t(step)]);
        }
        // Replaces the topmost pixel, so it has to come after the blade.
        if (lying_snow.a && is_clump && is_blade)
            c.set(x, c.height() - tall, lying_snow);
    }
}

void flower(canvas& c, int x, int y, rgba petals, rgba lit, int height)
{
    // The stalk takes `height` px and the bloom two more above it.
    for (int j = 0; j < height; ++j)
        c.set(x, y - j, moss[j ? 4 : 2]);
    c.box(x - 1, y - height, 3, 1, petals);
    c.box(x - 1, y - height - 1, 2, 1, lit);
}

void fallen_leaf(canvas& c, double x, double y, int kind)
{
    constexpr std::array<rgba, 4> tones{
        mix(rust[3], earth[3], 0.3), mix(brass[3], earth[3], 0.2), mix(rust[4], earth[3], 0.35), mix(brass[4], earth[4], 0.45)};
    // `kind` may be larger than 3 but not negative.
    const rgba tone = tones[std::size_t(kind % 4)];
    c.box(int(x), int(y) + 1, 2, 1, with_alpha(earth[0], 120));
    c.box(int(x), int(y), 2, 1, tone);
    c.set(int(x) + kind % 2, int(y) - 1, mix(tone, khaki[5], 0.25));
}
