/*
 * Marks a paving pattern with cracks, tyre tracks and oil, and colours the grass that spreads over
 * it. The first three write through paint_part, while turf_on_paving returns the colour of a
 * single px and leaves the placing to its caller.
 */
#include "paving_wear.h"

namespace {

// A crack wanders over several slabs and forks once or twice. Its lower lip catches the light, and grass stands in some.
void fissure(canvas& pattern, double x, double y, double angle, int length, rgba deep, int forks = 2)
{
    const std::uint32_t seed = scramble(std::uint32_t(int(x * 977 + y)));
    const auto tint = [&](int i, int j, rgba colour, double share) {
        paint_part(pattern, i, j, 1, 1, [&](canvas& part) { part.tint(0, 0, colour, share); });
    };
    double way = angle;
    for (int i = 0; i < length; ++i) {
        // The same speck serves four steps, which makes bends instead of jitter; the last term
        // pulls the crack back to its first direction.
        way += 0.8 * (speck(i / 4, 0, seed) - 0.5) - 0.25 * (way - angle);
        x += std::cos(way);
        y += std::sin(way);
        const bool grown = pattern_clouds(int(x), int(y), 32, 306) > 0.62;
        tint(int(x), int(y), grown ? moss[3] : deep, 0.6);
        tint(int(x), int(y) + 1, grown ? moss[4] : stone[5], grown ? 0.35 : 0.14);
        // With length 24 and two forks left, a branch of 12 leaves at step 8; it has one fork
        // left, so at its own step 8 a last one of 6 leaves.
        if (forks && i == length * (3 - forks) / 3)
            fissure(pattern, x, y, angle + (speck(i, 1, seed) < 0.5 ? 0.9 : -0.9), length / 2, deep, forks - 1);
    }
}

}

void fissures(canvas& pattern, int count, std::uint32_t seed, rgba deep, rgba every_other)
{
    for (int i = 0; i < count; ++i)
        fissure(pattern, speck(i, 0, seed) * pattern_size, speck(i, 1, seed) * pattern_size, speck(i, 2, seed) * 6.28, 24 + i * 3,
            i % 2 ? deep : every_other);
}

void skid(canvas& pattern, int x, int y, int length, double bend)
{
    constexpr int between_the_wheels = 15;
    const int room = 2 * length;
    paint_part(pattern, x, y - room / 2, room, room, [&](canvas& part) {
        // Rubber breaks off in threes: the speck must beat 0.25 halfway along, and almost 1 at the
        // end. With length 40 and bend 0.5, the track is 5 px aside halfway.
        for (int i = 0; i < length; ++i)
            for (const int wheel : {0, between_the_wheels})
                if (const double along = double(i) / length; speck(i / 3, wheel, part.seed()) > along * along)
                    for (const int tread : {0, 1})
                        part.tint(i, room / 2 + wheel + tread + int(bend * along * along * length), stone[1], 0.2);
    });
}

void oil(canvas& pattern, int x, int y, int width)
{
    const int height = width * 2 / 3;
    paint_part(pattern, x, y, width, height, [&](canvas& part) {
        part.each(0, 0, width, height, [&](int i, int j) {
            const double out = std::hypot((i + 0.5) * 2 / width - 1, (j + 0.5) * 2 / height - 1);
            // 1 in the middle and 0 on the ellipse, before noise frays the rim; the outer band is
            // fainter.
            const double in = 1 - out + 1.1 * (hills(i, j, 7, part.seed()) - 0.55);
            return in < 0.1 ? clear : with_alpha(stone[1], in < 0.35 ? 45 : 85);
        });
    });
}

rgba turf_on_paving(int x, int y, int period, bool is_sunny, bool is_rim)
{
    constexpr int width = 6, height = 4;
    // Alternate rows of tufts move by half a tuft. The column wraps at the period, so that both
    // sides choose the same tufts; `period` must be at least 6.
    const int i = x + y / height % 2 * 3, column = i / width % (period / width);
    const rgba turf = is_sunny ? mix(moss[3], olive[4], 0.5) : mix(moss[3], olive[3], 0.4);
    if (is_rim)
        return mix(turf, moss[1], 0.5);
    if (speck(column, y / height, 77) > 0.4)
        return turf;
    constexpr std::string_view tuft[height] = {".l...l", ".ll.l.", "..lll.", "..ddd."};
    const char part = tuft[std::size_t(y % height)][std::size_t(i % width)];
    return part == 'l' ? mix(turf, is_sunny ? birch[4] : moss[5], 0.45) : part == 'd' ? mix(turf, moss[1], 0.45) : turf;
}
