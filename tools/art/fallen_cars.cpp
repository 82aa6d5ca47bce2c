/*
 * Changes the finished picture of a car so that it seems to have sunk, split or been crushed. Most
 * postures copy the canvas first and then move each column down by its own amount, reading from
 * the copy, because reading from the canvas itself would pick up rows already moved. Earth, turf
 * or a trunk is painted afterwards, over the car in its new place. let_paint_fade moves nothing
 * and only recolours.
 */
#include "fallen_cars.h"

#include "bodywork.h"
#include "boulders.h"
#include "growth.h"
#include "shrubs.h"

#include <array>
#include <cmath>

namespace {

constexpr int foot = 32, box_top = 14;

// Earth lies against its nose, as high as the car there, with turf and a few stones on it.
void heap_earth(canvas& c, int from, const season& now)
{
    const ramp& turf = blades_of_meadow(now.meadow);
    const auto crest = [&](int x) {
        const double in = std::min(1.0, (x - from) / 9.0);
        // The crest climbs steeply and then levels out: without noise it is at row 32 at `from`
        // and at row 13 from nine columns on.
        return int(foot - (foot - box_top + 1) * std::sqrt(std::max(in, 0.0)) + 3 * hills(x, 3, 4, c.seed() + 51));
    };
    c.each(from, box_top - 2, c.width() - from, foot - box_top + 2, [&](int x, int y) {
        const int down = y - crest(x);
        if (down < 0)
            return clear;
        if (down < 2 + int(2 * hills(x, 5, 5, c.seed() + 52)))
            return turf[down == 0 ? 6 : 4];
        return earth[hills(x, y * 1.4, 4, c.seed() + 53) > 0.5 ? 5 : 4];
    });
    const rock_surface surface{faded(stone, khaki, 0.4), turf, 0.2};
    for (const auto& [x, y, wide, high] : {std::array{46.0, 25.0, 9.0, 8.0}, {41.0, 31.0, 8.0, 7.0}, {49.0, 31.0, 7.0, 6.0}})
        draw_boulder(c, {x, y, wide, high, boulder_form::worn}, surface);
}

void lower_nose(canvas& c, const season& now)
{
    constexpr double slope = 0.2;
    constexpr int behind = 6, heap = 41;
    // The car sinks first, so that the heap is laid against its final place.
    sink(c, behind, slope);
    heap_earth(c, heap, now);
}

}

void nose_in_the_earth(canvas& c, const season& now) { lower_nose(c, now); }

void tail_in_the_earth(canvas& c, const season& now)
{
    // Mirroring brings the other end to the side where the heap is built; the second mirroring
    // turns the car back, now with the heap on its left.
    c = c.mirrored();
    lower_nose(c, now);
    c = c.mirrored();
}

void split_by_a_birch(canvas& c, const season&)
{
    constexpr int middle = 28;
    constexpr double slope = 0.26, deepest = 7;
    const canvas whole = c;
    for (int x = 0; x < c.width(); ++x) {
        // Columns drop by 7 at the trunk, by 4 ten columns away, and not at all from 27 on.
        const int lower = int(std::max(0.0, deepest - slope * std::abs(x - middle)));
        for (int y = 0; y < c.height(); ++y)
            c.set(x, y, whole.get(x, y - lower));
    }
    constexpr int broken = 2;
    const auto leaning = [](int y) { return middle + (foot - y) / 9; };
    c.each(0, broken, c.width(), foot - broken, [&](int x, int y) {
        const int in = x - leaning(y) + 2;
        // The break is slanted: its top row keeps two of the five columns of the trunk, and each
        // row below keeps one more.
        if (in < 0 || in > 4 || (y < broken + 3 && in > y - broken + 1))
            return clear;
        // Scars come every fifth row and change sides with its parity: row 6 has one on the right,
        // row 11 on the left.
        const bool is_scarred = y % 5 == 1 && in < 4 && (in > 1) == (y % 2 == 0);
        return in == 4 ? bark[1] : is_scarred ? bark[2] : linen[in == 0 ? 4 : in == 1 ? 6 : in == 2 ? 5 : 3];
    });
    c.line(31, 8, 36, 3, linen[4]);
    c.line(36, 3, 38, 2, bark[2]);
}

void pressed_flat(canvas& c, const season&)
{
    constexpr int lower = 6, from = 7, until = 43, keeps = 20;  // rows from `keeps` on stay
    const canvas whole = c;
    for (int x = from; x < until; ++x) {
        // The outermost columns drop 2 px less and noise takes off another, so the roof is dented,
        // not flat. Where the drop is 6, old rows 14 to 19 vanish and everything below stays.
        const int own = lower - (x == from || x == until - 1) * 2 - (hills(x, 0, 9, c.seed() + 54) > 0.6);
        for (int y = 0; y < keeps; ++y)
            c.set(x, y, whole.get(x, y - own));
    }
}

void up_to_its_doors(canvas& c, const season& now)
{
    constexpr int lower = 4;
    const canvas whole = c;
    const ramp& turf = blades_of_meadow(now.meadow);
    for (int x = 0; x < c.width(); ++x)
        for (int y = 0; y < foot; ++y)
            c.set(x, y, whole.get(x, y - lower));
    c.each(0, foot - 9, c.width(), 9, [&](int x, int y) {  // it has pushed the earth aside
        const int top = foot - 4 - int(5 * hills(x, 1, 7, c.seed() + 57));
        // Only pixels that the car fills turn to earth, so its outline does not grow.
        return y < top || !c.filled(x, y) ? clear : y == top ? turf[5] : earth[y == top + 1 ? 4 : 3];
    });
}

void let_paint_fade(canvas& c)
{
    constexpr std::array coats{faded(rust, khaki, 0.45), faded(faded(steel, linen, 0.25), moss, 0.25), faded(rust, stone, 0.3)};
    // The noise is read at one fixed place, so the seed chooses a single coat for the whole car.
    const ramp& coat = coats[std::size_t(coats.size() * speck(7, 3, c.seed()))];
    constexpr double share = 0.62;
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x) {
            const rgba there = c.get(x, y);
            const double light = (0.3 * there.r + 0.59 * there.g + 0.11 * there.b) / 255;
            // The cap of 5.6 keeps the next step at 6 at most. A light of 0.5 gives 4.2, which is
            // colour 4 with a fifth of colour 5. Dark pixels get a share of 0.
            const double step = std::min(6 * light + 1.2, 5.6);
            c.tint(x, y, mix(coat[int(step)], coat[int(step) + 1], step - int(step)), light < 0.22 ? 0 : share);
        }
}
