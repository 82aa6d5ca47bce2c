#include "landmarks.h"

#include "growth.h"
#include "weathering.h"

namespace {

// The nearer, the darker; `near` goes from 0 to 1.
struct tones {
    tones(const mood& m, double near)
        : face(mix(m.haze, m.dark, near)), lit(mix(face, m.rim, 0.5)), shade(mix(face, m.dark, 0.45)), gap(mix(face, m.dark, 0.8))
    {
    }
    rgba face, lit, shade, gap;
};

// A wall with its lit left edge and its coping, and a side in the shade.
void block(canvas& c, const tones& t, int x, int width, int height, int side)
{
    const int top = valley - height;
    c.box(x, top, width, height, t.face);
    c.box(x + width - side, top, side, height, t.shade);
    c.box(x, top, 2, height, mix(t.face, t.lit, 0.6));
    c.box(x, top, width - side, 1, t.lit);
}

void great_fir(canvas& c, const tones& t, int x, int height)
{
    constexpr int tier = 13;
    for (int down = 0; down < height; ++down) {
        const double part = (down % tier + 1.0) / tier, way = double(down) / height;
        const auto reach = [&](int side) {
            return int(
                (1 + way * height * 0.21) * (0.42 + 0.58 * part) * (0.82 + 0.3 * speck(down / tier, side, std::uint32_t(x))));
        };
        const int left = reach(0), right = reach(1), y = valley - height + down;
        c.box(x - left, y, left + right + 1, 1, t.face);
        c.box(x + right / 3, y, right - right / 3 + 1, 1, t.shade);
        c.box(x - left, y, 1 + (part > 0.6), 1, t.lit);
    }
}

void chimney(canvas& c, const tones& t, const mood& m, int x, int height)
{
    for (int up = 0; up < height; ++up) {
        const int half = 4 + (height - up) / 40, y = valley - up;
        const bool band = up > height - 24 && (height - up) / 6 % 2 == 0;
        const rgba paint_coat = mix(crimson[4], m.dark, 0.25);
        c.box(x - half, y, 2 * half, 1, band ? mix(t.face, paint_coat, 0.6) : t.face);
        c.box(x - half, y, 2, 1, t.lit);
        c.box(x + half - 3, y, 3, 1, t.shade);
    }
}

void tent(canvas& c, const tones& t, double x, double half, double height)
{
    constexpr double foot = valley;
    c.polygon({{x - half, foot}, {x - half * 0.2, foot - height}, {x + half * 0.5, foot - height}, {x + half, foot}}, t.shade);
    c.polygon({{x - half, foot}, {x - half * 0.2, foot - height}, {x + half * 0.3, foot}}, t.face);
    c.polygon({{x - half * 0.4, foot}, {x - half * 0.2, foot - height * 0.75}, {x, foot}}, t.gap);
    c.line(x - half, foot - 1, x - half * 0.2, foot - height, t.lit);
    c.line(x - half * 0.2, foot - height, x + half * 0.5, foot - height, t.lit);
}

// Flats with rows of empty windows, of which a corner as wide as `fallen` has come down.
void flats(canvas& c, const tones& t, int x, int width, int height, int fallen)
{
    constexpr int storey = 10, bay = 8, margin = 5;
    canvas house(wide, tall);
    block(house, t, x, width, height, 6);
    for (int y = valley - height + 6; y < valley - 6; y += storey)
        for (int i = x + margin; i + 5 < x + width - 5; i += bay) {
            const double fate = speck(i, y, 61);
            house.box(i, y, 4, 5, fate < 0.12 ? mix(t.gap, t.lit, 0.4) : t.gap);
            house.box(i, y + 5, 4, 1, mix(t.face, t.lit, 0.35));
            if (fate > 0.9)
                house.box(i - 1, y - 3, 6, 3, t.shade);  // soot of a fire
        }
    if (!fallen) {
        house.box(x + 6, valley - height - 6, 12, 6, t.face);
        house.box(x + 6, valley - height - 6, 12, 1, t.lit);
        house.box(x + width - 12, valley - height - 16, 1, 16, t.shade);
        house.box(x + width - 15, valley - height - 13, 7, 1, t.shade);
    }
    for (int i = 0; i < fallen; ++i) {
        const int left = x + width - fallen + i, top = valley - height, gone = (i / 6 + 1) * storey - 3 * (i % 6 < 3);
        house.erase(left, top, 1, gone);
        house.set(left, top + gone, t.lit);
        if (i % 6 == 1)
            house.box(left, top + gone - 4, 1, 4, t.gap);  // iron that stuck in the concrete
    }
    c.draw(house, 0, 0);
}

}

void great_firs(canvas& c, const mood& m)
{
    const tones far(m, 0.22), near(m, 0.55);
    for (const auto& [x, height] : {std::pair{366, 58}, {398, 96}, {474, 110}})
        great_fir(c, far, x, height);
    for (const auto& [x, height] : {std::pair{384, 70}, {458, 124}, {424, 160}})
        great_fir(c, near, x, height);
}

void camp_of_tents(canvas& c, const mood& m)
{
    const tones far(m, 0.25), near(m, 0.46);
    lattice_mast(c, 440, valley, 146, far.gap);
    tent(c, far, 456, 26, 30);
    tent(c, near, 382, 24, 25);
    constexpr int hearth = 420, foot = valley - 2;
    smoke(c, hearth, foot - 26, 3, mix(m.haze, m.sky[3], 0.5), 5);
    fire_light(c, hearth, foot - 4, 52, fire[4]);
    for (const int side : {-1, 1})
        wanderer(c, hearth + side * 13, foot + 2, 20, m.dark, fire[5], false, side > 0);
    c.polygon({{hearth - 4.0, foot + 1.0}, {hearth + 0.0, foot - 11.0}, {hearth + 4.0, foot + 1.0}}, fire[4]);
    c.polygon({{hearth - 2.0, foot + 1.0}, {hearth + 0.0, foot - 6.0}, {hearth + 2.0, foot + 1.0}}, fire[6]);
}

void smoking_works(canvas& c, const mood& m)
{
    const tones far(m, 0.22), near(m, 0.48);
    cooling_tower(c, 446, valley, 104, far.face, far.lit);
    for (const auto& [x, height] : {std::pair{386, 128}, {408, 154}}) {
        smoke(c, x, valley - height - 4, 6, mix(m.haze, m.sky[2], 0.4), std::uint32_t(x));
        chimney(c, far, m, x, height);
    }
    constexpr int tooth = 20;
    for (int i = 0; i < 6 * tooth; ++i) {  // halls whose roofs are like the teeth of a saw
        const int x = 362 + i, top = valley - 22 - (tooth - i % tooth) / 2;
        c.box(x, top, 1, valley - top, near.face);
        c.box(x, top, 1, 2, near.lit);
        if (i % tooth > 4 && i % tooth < 16)
            c.box(x, valley - 16, 1, 7, i % 4 ? near.gap : near.face);
    }
}

void lighthouse_rock(canvas& c, const mood& m)
{
    constexpr int tower = 418;
    const tones near(m, 0.5);
    lighthouse_beam(c, tower, 1);
    fire_light(c, tower, 33, 44, lamp[6]);
    lighthouse(c, m, tower);
    struct rock {
        double left, peak, right;
        int height;
    };
    // Each has a lit and a dark face.
    for (const rock& one : {rock{-34, -6, 34, 46}, {-10, 14, 52, 40}, {-48, -26, 4, 26}, {-16, 10, 40, 20}}) {
        const double foot = valley + 1, top = valley - one.height;
        c.polygon(
            {{tower + one.left, foot}, {tower + one.peak - 5, top}, {tower + one.peak + 5, top + 2}, {tower + one.right, foot}},
            near.shade);
        c.polygon({{tower + one.left, foot}, {tower + one.peak - 5, top}, {tower + one.peak + 1, top + 1},
                      {tower + one.peak - 4, foot}},
            near.face);
        c.line(tower + one.left, foot - 1, tower + one.peak - 5, top, near.lit);
    }
}

void empty_mall(canvas& c, const mood& m)
{
    const tones far(m, 0.18), near(m, 0.45);
    flats(c, far, 376, 34, 96, 0);
    flats(c, far, 428, 48, 116, 20);
    constexpr int x = 364, top = valley - 52;
    block(c, near, x, wide - x, 52, 0);
    c.box(x + 18, top - 14, 84, 20, near.gap);
    c.frame(x + 18, top - 14, 84, 20, near.shade);
    canvas sign(15, 5);
    sign.text(0, 0, "MALL", crimson[5]);
    c.draw(sign.scaled(3), x + 37, top - 11);
    fire_light(c, x + 60, top - 4, 46, crimson[4]);
    for (int i = 0; i < 6; ++i) {  // shop windows, and a door that stands open
        const int left = x + 8 + i * 19;
        c.box(left, top + 14, 16, 36, i == 1 ? m.dark : mix(near.gap, m.sky[3], 0.28));
        c.box(left, top + 14, 16, 1, near.lit);
        if (i != 1)
            c.polygon({{left + 2.0, top + 40.0}, {left + 12.0, top + 15.0}, {left + 16.0, top + 15.0}, {left + 6.0, top + 40.0}},
                mix(near.gap, m.sky[3], 0.5));
    }
}

void tower_blocks(canvas& c, const mood& m)
{
    const tones far(m, 0.12), mid(m, 0.3), near(m, 0.48);
    flats(c, far, 364, 34, 88, 0);
    flats(c, far, 446, 40, 150, 0);
    flats(c, mid, 398, 46, 132, 26);
    flats(c, near, 436, 50, 84, 18);
}

// Crystal has broken through the roof, and shines up to the clouds.
void power_plant(canvas& c, const mood& m)
{
    static constexpr ramp colours = faded(amethyst, violet, 0.45);
    const tones far(m, 0.22), near(m, 0.46);
    constexpr int hall = 364, breach = hall + 44;
    crystal_beam(c, breach, valley - 60);
    cooling_tower(c, 458, valley, 104, far.face, far.lit);
    chimney(c, far, m, hall + 12, 126);
    struct shard {
        int aside, height, width, lean;
    };
    for (const shard& one : {shard{-13, 62, 9, -12}, {14, 70, 10, 13}, {0, 100, 15, 2}})
        crystal(c, breach + one.aside, valley - 24, one.height, one.width, one.lean, colours, 0.4);
    block(c, near, hall, 92, 40, 8);
    block(c, near, hall + 66, 34, 58, 8);
    for (int i = 26; i < 62; ++i)  // the torn edge of the roof
        c.box(hall + i, valley - 42 - int(6 * speck(i / 3, 0, 92)), 1, 9, near.gap);
    for (int i = hall + 6; i < hall + 62; i += 9)
        c.box(i, valley - 28, 5, 18, near.gap);
}
