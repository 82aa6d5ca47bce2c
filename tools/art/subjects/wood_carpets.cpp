// Tufts of the large carpets on the clearings of the woods: moss, fallen leaves, tall grass, hay and ferns. The game lays them
// row by row, so that one hides the foot of the other. The variants of each go from calm to full of marks.

#include "album.h"
#include "growth.h"
#include "weathering.h"

#include <array>

namespace wood_carpets {

namespace {

constexpr int variants = 8, loose_leaves = 3, torn = 2;
constexpr double middle_x = 18, middle_y = 14;

// The first frames of each kind are torn: the game lays them around a carpet, so that it thins out.
// Is a pixel within the tuft? Its edge swings in short bays, and never leaves a hole between tufts that lie a cell apart.
bool is_within(const canvas& c, int x, int y, int fullness)
{
    const double aside = std::abs(x + 0.5 - middle_x), down = std::abs(y + 0.5 - middle_y);
    if (fullness < torn) {  // only crumbs are left, fewer the farther out
        const double far = std::hypot(aside / 17, down / 12.5);
        return far < 1 && hills(x, y * 1.3, 2.8, c.seed() + 3) > 0.22 + 0.1 * fullness + 0.4 * far * far;
    }
    if (aside < 10 && down < 9)
        return true;
    const double out = std::hypot(aside / 15, down / 10.5);
    return out + 0.5 * (hills(x, y, 5, c.seed()) - 0.5) < 0.92;
}

struct grass_look {
    rgba ground, dark, light, tip;
};
constexpr grass_look green{mix(mix(mix(moss[3], moss[4], 0.5), birch[3], 0.25), olive[4], 0.2), mix(moss[3], pine[3], 0.3),
    mix(moss[4], birch[4], 0.35), mix(moss[5], birch[4], 0.4)};
constexpr rgba straw = mix(mix(mix(khaki[4], brass[4], 0.12), olive[4], 0.35), moss[4], 0.15);
constexpr grass_look dry{straw, mix(straw, earth[2], 0.35), mix(straw, khaki[5], 0.35), mix(straw, khaki[6], 0.4)};

void tall_grass(canvas& c, int fullness, const grass_look& look)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) { return is_within(c, x, y, fullness) ? look.ground : clear; });
    for (int x = 3; x < c.width() - 3 && fullness >= torn;
         ++x) {  // blades hang over the near edge and stand up along the far one
        int top = 0, bottom = c.height() - 1;
        while (bottom > 0 && !c.filled(x, bottom))
            --bottom;
        if (bottom > 0)
            c.box(x, bottom, 1, 1 + int(4 * speck(x, 2, c.seed())), look.ground);
        while (top < c.height() && !c.filled(x, top))
            ++top;
        if (x % 2 && top < c.height() && speck(x, 0, c.seed()) < 0.6)
            c.box(x, top - 1 - int(2 * speck(x, 1, c.seed())), 1, 3, look.light);
    }
    for (int i = 0; i < 3 + 2 * fullness; ++i) {
        const int x = int(middle_x + c.random(-11, 11)), y = int(middle_y + c.random(-6, 8)), tall = c.random_whole(2, 4);
        c.box(x, y, 2, 1, look.dark);
        c.box(x, y - tall, 1, tall, look.light);
        c.set(x + (i % 2 ? 1 : -1), y - tall, look.tip);
    }
}

// Round cushions, each lit from the upper left, with a dark gap below it. Where moss is thickest, wood sorrel stands on it,
// which one also sees in deep shade.
void cushions_of_moss(canvas& c, int fullness)
{
    constexpr rgba ground = mix(mix(mix(moss[3], pine[3], 0.4), pine[4], 0.35), olive[3], 0.2), gap = mix(ground, pine[1], 0.5),
                   lit = mix(ground, mix(moss[4], pine[5], 0.4), 0.7), bright = mix(ground, moss[5], 0.75),
                   leaf = mix(ground, mix(moss[4], pine[5], 0.5), 0.7), pale = mix(leaf, mix(birch[5], pine[5], 0.5), 0.5);
    constexpr int with_sorrel = 5;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) { return is_within(c, x, y, fullness) ? ground : clear; });
    for (int i = 0; i < (fullness < torn ? 2 : std::min(fullness, with_sorrel)); ++i) {
        const double x = middle_x + c.random(-10, 10), y = middle_y + c.random(-5, 5), size = c.random(2, 5);
        c.disk(x + 0.6, y + 1.2, size, size * 0.66, gap);
        c.disk(x, y, size, size * 0.62, ground);
        c.disk(x - size * 0.12, y - size * 0.14, size * 0.78, size * 0.42, lit);
        if (size > 3)
            c.box(int(x - size * 0.5), int(y - size * 0.3), int(size * 0.7), 1, bright);
    }
    for (int i = 0; fullness > with_sorrel && i < 4 * (fullness - with_sorrel); ++i) {
        const int x = int(middle_x + c.random(-10, 9)), y = int(middle_y + c.random(-6, 6));
        c.box(x, y + 1, 3, 1, gap);
        c.box(x, y, 3, 1, leaf);
        c.set(x + 1, y - 1, pale);
        if (i % 4 == 0)
            c.set(x + 2, y - 2, mix(linen[5], pale, 0.3));
    }
}

// Along the edge of the carpet, the game lays the first frames, which are but single leaves.
void fallen_leaves(canvas& c, int fullness)
{
    const bool is_loose = fullness < loose_leaves;
    constexpr rgba ground = mix(mix(rust[3], brass[3], 0.65), earth[3], 0.4);
    constexpr std::array<rgba, 5> tones{mix(rust[4], crimson[3], 0.35), mix(rust[4], earth[3], 0.15),
        mix(brass[3], earth[3], 0.1), mix(brass[4], earth[4], 0.15), mix(brass[4], rust[4], 0.35)};
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out =
            std::hypot((x + 0.5 - middle_x) / 16, (y + 0.5 - middle_y) / 12) + 0.4 * (hills(x, y, 5, c.seed()) - 0.5);
        return !is_loose && out + 0.3 * (hills(x, y, 2.5, c.seed() + 1) - 0.5) < 0.78 ? ground : clear;
    });
    for (int i = 0; i < (is_loose ? 16 + 5 * fullness : 26 + 3 * fullness); ++i) {
        const double angle = c.random(0, 6.283), far = std::sqrt(c.random());
        const int x = int(middle_x + 16 * far * std::cos(angle)), y = int(middle_y + 12 * far * std::sin(angle));
        const double heap = hills(x, y, 9, 77) + 0.16 * (c.random() - 0.5);  // those of one colour lie together
        const rgba tone = mix(tones[std::size_t(std::clamp(int(9 * heap - 2), 0, 4))], ground, 0.3);
        c.box(x, y, 2, 1, tone);
        c.box(x + i % 2, y + 1, 1 + i % 3 / 2, 1, mix(tone, earth[1], 0.3));
    }
}

// Fronds hang over each other to both sides, each with a lit back and its own shadow.
void bed_of_ferns(canvas& c, int fullness)
{
    constexpr rgba ground = mix(mix(pine[3], moss[2], 0.35), moss[3], 0.4), gap = mix(pine[2], moss[1], 0.4);
    constexpr std::array<ramp, 2> fronds{faded(pine, moss, 0.6), faded(moss, birch, 0.55)};
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) { return is_within(c, x, y, fullness) ? ground : clear; });
    for (int i = 0; i < (fullness < torn ? 2 : 4 + fullness / 2); ++i) {
        const int x = int(middle_x + c.random(-9, 9)), y = int(middle_y - 4 + i * 10.0 / (4 + fullness / 2.0));
        const ramp& green = fronds[c.random() < 0.4];
        for (const int side : {-1, 1}) {
            const int reach = c.random_whole(5, 8);
            for (int out = 0; out < reach; ++out) {
                const int drop = out * out / 9 - 2;
                c.box(x + side * out, y + drop + 1, 1, 2, gap);
                c.box(x + side * out, y + drop - out % 2, 1, 2, green[out < reach / 2 ? 3 : 4]);
            }
        }
        c.box(x, y - 3, 1, 3, green[4]);
    }
}

}

void draw(album& art)
{
    art.draw("s_floor_tuft", [](canvas& c, int frame) {
        const int fullness = frame % variants;
        switch (frame / variants) {
        case 0: return cushions_of_moss(c, fullness);
        case 1: return fallen_leaves(c, fullness);
        case 2: return tall_grass(c, fullness, green);
        case 3: return tall_grass(c, fullness, dry);
        default: return bed_of_ferns(c, fullness);
        }
    });
}

}
