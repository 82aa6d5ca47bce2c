/*
 * Paints fire and sparks from the frame number and noise with fixed seeds, so a frame looks the
 * same each time and the last leads back to the first.
 */
#include "flames.h"

// The draught goes round in a circle of noise.
void flames(canvas& c, double x, double foot, double size, int frame, int frames)
{
    const double turn = 2 * 3.14159265 * frame / frames, half = size * 0.7;
    for (int i = int(x - half); i <= int(x + half); ++i) {
        const double aside = (i + 0.5 - x) / half, swell = std::sqrt(std::max(0.0, 1 - aside * aside));
        const double tongue = hills(i + 2.5 * std::cos(turn), 50 + 5 * std::sin(turn), 3.4, 71);
        const double high = size * swell * (0.5 + 1.15 * tongue);
        for (int j = 0; j < int(high); ++j) {
            // Heat falls with height and towards the sides: in the middle column it starts at
            // 1.15, the brightest colour, and cools upward.
            const double heat = swell * (1.05 - j / high) + 0.1 * (1 - j / size);
            c.set(i, int(foot) - 1 - j, fire[heat > 0.93 ? 6 : heat > 0.64 ? 5 : heat > 0.34 ? 4 : 3]);
        }
    }
}

// They rise, and go out on their way.
void embers(canvas& c, double x, double foot, double size, int frame, int frames)
{
    for (int i = 0; i < 14; ++i) {
        // Each ember starts at its own point of the way and wraps: 0.9 plus a quarter turn gives
        // 0.15, near the fire again.
        const double way = std::fmod(speck(i, 2, 6) + double(frame) / frames, 1.0), drift = (speck(i, 1, 6) - 0.5) * size * 2.4;
        if (way < 0.35 + 0.6 * speck(i, 3, 6))
            c.set(int(x + drift * (0.4 + 0.6 * way) + 1.5 * std::sin(way * 9 + i)), int(foot - size * (0.8 + 3.6 * way)),
                fire[way < 0.4 ? 5 : 4]);
    }
}
