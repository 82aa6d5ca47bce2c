/*
 * Draws one withered or green plant at a time on a canvas of its own and lays it over the picture
 * when it is finished. The kind selects a ramp of leaves and a way to grow: rounded masses that
 * may carry canes, flowers or spikes, or else fronds, nettles or a fan of blades. Chance comes
 * from the plant's own canvas, so an added or skipped draw of a random number changes whatever is
 * drawn after it. Foot shadow, cut at the ground and edge come last, in that order, and are shared
 * by all kinds.
 */
#include "thicket_plants.h"

#include "growth.h"
#include "winter.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr ramp gold = faded(faded(khaki, brass, 0.42), olive, 0.25), russet = faded(faded(rust, olive, 0.5), bark, 0.25);
constexpr ramp heath = faded(faded(moss, olive, 0.4), earth, 0.15), heather_flowers = faded(flesh, khaki, 0.2);

// Looked up by the number of the kind, so the rows must stay in the order of the enum, and a new
// kind needs its row at the same place.
constexpr ramp all_leaves[] = {
    faded(pine, moss, 0.55),                      // bramble
    faded(moss, birch, 0.5),                      // elder
    faded(faded(moss, birch, 0.25), pine, 0.25),  // fern
    faded(pine, moss, 0.35),                      // ivy
    gold,                                         // reeds
    heath,                                        // heather
    faded(olive, khaki, 0.6),                     // dock
    faded(faded(pine, olive, 0.7), khaki, 0.15),  // creeper
};

// A bush of a few rounded masses, the lowest first.
void bush(canvas& c, spot foot, stature s, const ramp& leaves, double lightest)
{
    // The masses are given as shares of half the width and of the height, measured up from the
    // foot. For a stature of 20 by 16, w is 8 and h is 15: the first lies 4.4 pixels to the right
    // and about 4 up, and its radius of 3.36 is raised to 3.6.
    const double w = s.width / 2 - 2, h = s.height - 1, lean = c.random(-0.15, 0.15);
    constexpr double smallest_width = 3.6, smallest_height = 2.4;  // below that, no leaves would fit in
    std::vector<clump> masses;
    for (const clump& m : {clump{0.55, 0.27, 0.42, 0.25}, {-0.55, 0.3, 0.42, 0.27}, {0.36, 0.58, 0.42, 0.24},
             {lean, 0.3, 0.45, 0.27}, {lean - 0.3, 0.7, 0.5, 0.27}})
        masses.push_back(
            {foot.x + m.x * w, foot.y - m.y * h, std::max(smallest_width, m.rx * w), std::max(smallest_height, m.ry * h)});
    foliage(c, masses, leaves, 0.16, lightest);
}

// Flat cream-coloured umbels on the side of the light.
void elder_flowers(canvas& c, spot foot, stature s)
{
    // Places are shares of the full width and height, counted from the foot. They lie mostly to
    // the left, the lit side.
    for (const spot at : {spot{-0.28, 0.82}, {0.1, 0.62}, {-0.34, 0.42}}) {
        const int x = int(foot.x + at.x * s.width), y = int(foot.y - at.y * s.height);
        c.box(x, y, 3, 1, khaki[5]);
        c.box(x, y + 1, 2, 1, khaki[4]);
    }
}

// Dusky spikes stand close together where the light falls, fewer and darker ones on the far side.
void heather_spikes(canvas& c, spot foot, stature s)
{
    for (int x = int(foot.x - s.width / 2) + 2; x < foot.x + s.width / 2 - 2; x += 2)
        for (int y = int(foot.y - s.height) - 1; y < foot.y - 4; y += 5) {
            const int at = y + c.random_whole(0, 3);
            const bool is_lit = x < foot.x + 2;
            // A spike needs leaves behind its lowest pixel, so the bush must already be on the
            // canvas. Without this test, spikes would float around its rounded outline.
            if (!c.filled(x, at + 2) || c.random() > (is_lit ? 0.85 : 0.55))
                continue;
            // The lighter box covers the upper two pixels and leaves the lowest one dark.
            c.box(x, at, 1, 3, heather_flowers[is_lit ? 3 : 2]);
            c.box(x, at, 1, 2, heather_flowers[is_lit ? 4 : 3]);
        }
}

// Canes rise out of a low cushion, arch over and hang down to the ground. Some bear berries.
void bramble_canes(canvas& c, spot foot, stature s, const ramp& leaves)
{
    for (const double way : {0.6, -0.5, 1.0, -1.0}) {
        const double reach = way * s.width / 2 - (way > 0 ? 1 : -1), rise = s.height * c.random(0.8, 1);
        // There are more steps than columns, so the cane has no gaps, and never fewer than three,
        // so the division by `steps` holds. Berries sit three quarters along the cane; -1 is a
        // step that never comes.
        const int steps = int(std::abs(reach)) + 3, berries = c.random() < 0.4 ? steps * 3 / 4 : -1;
        for (int i = 0; i <= steps; ++i) {
            // The curve starts at 0.35 of the rise, is highest just before the middle with about
            // 0.93, and ends at 0.25.
            const double t = double(i) / steps, up = rise * (0.35 + 2.4 * t - 2.5 * t * t);
            const int x = int(foot.x + reach * t), y = int(foot.y - up);
            c.box(x, y, 1, 2, mix(rust[way < 0 ? 3 : 2], leaves[2], 0.4));
            c.set(x, y, mix(rust[way < 0 ? 4 : 3], leaves[4], 0.6));
            if (i % 4 == 2) {
                // Canes to the left are brighter, and each fades towards its tip. Of the two
                // leaves in a pair, the lower is darker by 0.2.
                const double light = (way < 0 ? 0.85 : 0.66) - 0.2 * t;
                c.box(x - 1, y - 1, 3, 1, snow_on_leaf(leaves.at(light), light));
                c.box(x - 1, y + 1, 3, 1, snow_on_leaf(leaves.at(light - 0.2), light - 0.2));
            }
            if (i == berries) {
                c.box(x, y + 1, 2, 2, crimson[2]);
                c.set(x, y + 1, crimson[3]);
            }
        }
    }
}

// Fronds arch out of one root, the far ones first. Each is a feather: its spine is lit, and its leaflets hang below.
void fronds(canvas& c, spot foot, stature s, const ramp& leaves)
{
    for (const double way : {-0.25, 0.3, -0.62, 0.66, -1.0, 1.0}) {
        const double reach = (s.width / 2 - 1) * way, rise = s.height * (1 - 0.35 * std::abs(way)) * c.random(0.85, 1);
        // The farther a frond reaches, the more it sinks. With `way` at 1 the droop is 1.65 and
        // the tip ends at about a quarter of the rise; with -0.25 it is about 1.09 and the tip
        // stays at 0.85.
        const double droop = 0.9 + 0.75 * std::abs(way);
        const int steps = int(2 * s.width);
        for (int i = 0; i <= steps; ++i) {
            const double t = double(i) / steps, light = 0.66 - 0.16 * way + 0.1 * t;
            const int x = int(foot.x + reach * t), y = int(foot.y - rise * 1.05 * (1.9 * t - droop * t * t));
            // Leaflets are short at the root and the tip. Between them, columns alternate between
            // two and three pixels, which gives the lower edge its teeth.
            const int hang = t < 0.2 ? 1 : t > 0.9 ? 1 : 2 + x % 2;
            for (int down = hang; down > 0; --down)
                c.set(x, y + down, snow_on_leaf(leaves.at(light - 0.13 - 0.13 * down), 0));
            c.set(x, y, snow_on_leaf(leaves.at(light), light));
        }
    }
}

// Upright stems with pairs of pointed leaves, which get smaller towards the top.
void nettles(canvas& c, spot foot, stature s, const ramp& leaves)
{
    // The back row is drawn first and stands taller by a quarter of the height, so it still shows
    // above the front row, which is set two pixels to the right.
    for (const int row : {0, 1})
        for (double x = foot.x - s.width / 2 + 3 + 2 * row; x < foot.x + s.width / 2 - 2; x += c.random(4, 5.5)) {
            const double aside = std::abs(x - foot.x) / s.width;
            // Stems are tallest in the middle: with a height of 20, a stem there in the back row
            // gets 17 to 22 pixels. `first` shifts the pairs of leaves so that neighbouring stems
            // do not line up.
            const int tall = int(s.height * (1.1 - 0.9 * aside - 0.25 * row) * c.random(0.8, 1)), first = c.random_whole(0, 3);
            const int stem = int(x), ground = int(foot.y);
            c.box(stem, ground - tall, 1, tall, leaves[2]);
            for (int up = 2 + first; up <= tall; up += 4) {
                const int reach = up > tall - 4 ? 2 : 3;
                const double light = 0.42 + 0.4 * up / tall - 0.3 * (x - foot.x) / s.width;
                // Each leaf has a second row that is one pixel shorter, which makes it pointed.
                // The right leaf of a pair is 0.16 darker than the left.
                c.box(stem - reach, ground - up, reach, 1, snow_on_leaf(leaves.at(light), light));
                c.box(stem - reach + 1, ground - up + 1, reach - 1, 1, leaves.at(light - 0.16));
                c.box(stem + 1, ground - up, reach, 1, snow_on_leaf(leaves.at(light - 0.16), light - 0.2));
                c.box(stem + 1, ground - up + 1, reach - 1, 1, leaves.at(light - 0.32));
            }
            c.set(stem, ground - tall, leaves[5]);
        }
}

// Dry blades that fan out. One in `apart` carries a plume or a spike of seeds.
void sheaf(canvas& c, spot foot, stature s, const ramp& blades, const ramp& seeds, int apart, int seeds_height)
{
    const int count = int(s.width * 1.3);
    for (int i = 0; i < count; ++i) {
        // Blades at the sides are up to 45 percent shorter than those in the middle, before chance
        // shortens them further.
        const double way = c.random(-1, 1), tall = s.height * (1 - 0.45 * way * way) * c.random(0.6, 1);
        const double from = foot.x + way * s.width * 0.28, to = foot.x + way * (s.width / 2 - 1);
        for (int up = 0; up < int(tall); ++up) {
            const double t = up / tall, light = 0.16 + 0.5 * t - 0.12 * way + 0.08 * (i % 3);
            // The square of t bends the blade outwards: halfway up it has gone only a quarter of
            // the way to its tip. Only the topmost part passes its light on for snow.
            c.set(int(from + (to - from) * t * t), int(foot.y) - 1 - up, snow_on_leaf(blades.at(light), t > 0.85 ? light : 0));
        }
        // Blades must be more than twice as tall as their seeds: over 10 pixels for dock, over 6
        // for reeds. `apart` must not be zero.
        if (i % apart == 0 && tall > 2 * seeds_height) {
            c.box(int(to), int(foot.y - tall), 2, seeds_height, seeds[3]);
            c.box(int(to), int(foot.y - tall), 1, seeds_height, seeds[way < 0 ? 5 : 4]);
        }
    }
}

}

const ramp& leaves_of(thicket kind) { return all_leaves[int(kind)]; }

void draw_thicket_plant(canvas& c, thicket kind, spot foot, stature s)
{
    const ramp& leaves = leaves_of(kind);
    // The plant has the size of the picture, so places are the same in both. Its seed includes the
    // foot: the same plant at the same spot comes out alike, at another spot it differs. The sum
    // must not be negative, as it is turned into an unsigned number.
    canvas plant(c.width(), c.height(), c.seed() + std::uint32_t(foot.x * 31 + foot.y * 977));
    switch (kind) {
    case thicket::bramble:
        // The cushion is kept smaller than the plant, so that the canes stand out from it.
        bush(plant, foot, {s.width * 0.85, s.height * 0.8}, leaves, 0.78);
        bramble_canes(plant, foot, s, leaves);
        break;
    case thicket::elder:
        bush(plant, foot, s, leaves, 0.82);
        // Low bushes bear no flowers, and of the taller ones about four in ten do.
        if (s.height > 14 && plant.random() < 0.4)
            elder_flowers(plant, foot, s);
        break;
    case thicket::fern:
        if (plant.random() < 0.35)
            nettles(plant, foot, s, leaves);
        else
            fronds(plant, foot, s, leaves);
        break;
    case thicket::dock: sheaf(plant, foot, s, leaves, russet, 3, 5); break;
    case thicket::reeds: sheaf(plant, foot, s, leaves, gold, 4, 3); break;
    case thicket::heather:
        bush(plant, foot, {s.width, s.height - 1}, leaves, 0.66);
        heather_spikes(plant, foot, s);
        break;
    case thicket::ivy:
    case thicket::creeper: bush(plant, foot, s, leaves, 0.8); break;
    }
    constexpr int shadow = 4;  // px of dark foot
    // The shadow is strongest at the ground and fades upwards: 0.48, 0.36, 0.24, 0.12.
    for (int up = 0; up < shadow; ++up)
        for (int x = 0; x < plant.width(); ++x)
            plant.tint(x, int(foot.y) - 1 - up, leaves[0], 0.48 - 0.12 * up);
    // Cuts off what hangs below the ground, such as the leaflets of fronds. It has to come before
    // the outline, which then follows the cut shape. On a shared canvas, these steps would also
    // catch what was drawn there earlier.
    plant.erase(0, int(foot.y), plant.width(), plant.height());
    plant.outline(leaves[1]);
    c.draw(plant, 0, 0);
}
