// What is left of houses: concrete of blocks of flats, bricks of older walls. A piece stops whoever walks into it, so it covers
// most of its box, up to the far edge.

#include "album.h"
#include "clutter.h"
#include "growth.h"
#include "masonry.h"
#include "overgrowth.h"
#include "weathering.h"

namespace {

void bars(canvas& c, spot from, spot to, double reach_x, double reach_y, int count)
{
    for (int i = 1; i <= count; ++i) {
        const double x = from.x + (to.x - from.x) * i / (count + 1), y = from.y + (to.y - from.y) * i / (count + 1);
        const double reach = i % 2 ? 1 : 0.6;
        c.line(x, y, x + reach_x * reach, y + reach_y * reach, rust[4]);
        c.line(x + reach_x * reach, y + reach_y * reach, x + reach_x * reach + 1, y + reach_y * reach - 1, rust[5]);
    }
}

// A slab that lies or leans. The corners of its upper side run clockwise from the upper left, the edges that face us are `thick`
// px high. Where it tore, after corner `torn`, bars stick out.
struct slab {
    std::vector<spot> corners;
    int thick = 5;
    int torn = -1;
    const ramp* coat = &stone;  // tiles or paint on its upper side

    void operator()(canvas& c) const
    {
        c.layer(stone[1], [&](canvas& one) {
            const auto corner = [&](std::size_t i) { return corners[i % corners.size()]; };
            if (torn >= 0) {
                const spot a = corner(std::size_t(torn)), b = corner(std::size_t(torn) + 1), back = corner(std::size_t(torn) + 2);
                const double length = std::hypot(b.x - back.x, b.y - back.y);
                bars(one, a, {b.x, b.y + 1}, (b.x - back.x) / length * 5, (b.y - back.y) / length * 5, 3);
            }
            for (std::size_t i = 0; i < corners.size(); ++i)
                if (const spot a = corner(i), b = corner(i + 1); b.x < a.x)
                    one.polygon({a, b, {b.x, b.y + thick}, {a.x, a.y + thick}}, stone[b.y <= a.y ? 3 : 2]);
            canvas top(c.width(), c.height(), c.seed());
            top.polygon(corners, (*coat)[5]);
            one.each(0, 0, c.width(), c.height(), [&](int x, int y) {
                if (!top.filled(x, y))
                    return clear;
                const bool coated = coat != &stone && hills(x, y, 5, c.seed()) < 0.62;
                if (!top.filled(x, y - 1) || !top.filled(x - 1, y))
                    return stone[6];
                if (coated)
                    return (*coat)[x % 4 == 0 || y % 4 == 0 ? 3 : 4];
                return stone[hills(x, y, 4, c.seed() + 1) > 0.62 ? 4 : 5];
            });
        });
    }
};

// The stump of a pillar.
struct pillar {
    int x, foot, width, height;

    void operator()(canvas& c) const
    {
        c.layer(stone[1], [&](canvas& one) {
            const int top = foot - height;
            bars(one, {double(x), top - 1.0}, {double(x + width), top - 1.0}, 1, -6, width > 8 ? 3 : 2);
            for (int i = 0; i < width; ++i) {
                const int bitten = int(4 * hills(x + i, 0, 3, one.seed()));
                const int step = i < 2 ? 4 : i > width * 2 / 3 ? 2 : 3;
                one.box(x + i, top + bitten, 1, height - bitten, stone[step]);
                one.box(x + i, top + bitten - 2, 1, 3, stone[i ? 5 : 6]);
            }
            one.box(x + width / 3, foot - height / 2, 3, 5, stone[1]);  // a bar shows where concrete has come off
            one.box(x + width / 3 + 1, foot - height / 2, 1, 5, rust[3]);
        });
    }
};

// A ring of a well or a drain.
struct standing_ring {
    int x, foot, width, height;

    void operator()(canvas& c) const
    {
        c.layer(stone[1], [&](canvas& one) {
            const double middle = x + width / 2.0, top = foot - height;
            one.tube(x, foot - height, width, height, stone, 2, 5);
            one.box(x, foot - height / 2, width, 1, stone[1]);
            one.disk(middle, top, width / 2.0, width / 4.0, stone[6]);
            one.disk(middle + 0.5, top + 0.5, width / 2.0 - 1, width / 4.0 - 0.6, stone[4]);
            one.disk(middle, top + 0.3, width / 2.0 - 2, width / 4.0 - 1.4, ink);
        });
    }
};

struct lying_ring {
    int x, foot, width, height;

    void operator()(canvas& c) const
    {
        c.layer(stone[1], [&](canvas& one) {
            const double mouth = x + width - height / 3.6, middle = foot - height / 2.0;
            one.tube(x, foot - height, int(mouth) - x, height, stone, 2, 5, false);
            one.box(x + width / 3, foot - height, 1, height, stone[1]);
            one.disk(mouth, middle, height / 3.6, height / 2.0, stone[5]);
            one.disk(mouth + 0.3, middle, height / 3.6 - 1.4, height / 2.0 - 1.6, ink);
            one.disk(mouth + 0.3, middle + height * 0.24, height / 3.6 - 2, height / 5.0, earth[2]);  // what has washed into it
        });
    }
};

// Part of a flight, seen from its side, with what is left of the handrail.
struct stairs {
    int x, foot, width, steps, rise;

    void operator()(canvas& c) const
    {
        c.layer(stone[1], [&](canvas& one) {
            constexpr int tread = 4;
            const int run = width / steps;
            for (int i = 0; i < steps; ++i) {
                const int left = x + i * run, up = (i + 1) * rise;
                one.box(left, foot - up, run, up, stone[3]);
                one.box(left, foot - up - tread, run, tread, stone[5]);
                one.box(left, foot - up - tread, 1, tread + 1, stone[4]);
                one.box(left, foot - up, run, 1, stone[6]);
                one.box(left, foot - up + 1, run, 2, stone[4]);
            }
            one.line(x + run, foot - rise * 2 - tread, x + run, foot - rise * 2 - tread - 5, rust[4]);
            one.line(x + run, foot - rise * 2 - tread - 5, x + width - run, foot - rise * steps - tread - 3, rust[5]);
        });
    }
};

// A wall of a prefabricated flat. It broke through its window, of which the sill and one side are left.
struct panel {
    int x, foot, width, height;
    const ramp& coat;

    void operator()(canvas& c) const
    {
        const int jamb = x + width * 2 / 5, sill = foot - height / 2;
        const auto top_at = [&](int i) {
            const int broken = int(5 * hills(i / 2, 0, 3, c.seed() + 3));
            return i < jamb ? foot - height + broken : sill + (i > x + width - 7 ? -broken : 0);
        };
        c.layer(stone[1], [&](canvas& one) {
            bars(one, {x + 1.0, foot - height + 1.0}, {jamb - 1.0, foot - height + 1.0}, 1, -5, 2);
            for (int i = x; i < x + width; ++i) {
                const int top = top_at(i);
                one.each(i, top, 1, foot - top, [&](int, int j) {
                    if (j < top + 3)
                        return stone[j == top ? 6 : 5];
                    if (i > x + width - 3 || i == jamb - 1)
                        return stone[2];
                    return hills(i, j, 6, c.seed()) > 0.55 ? stone[3] : coat[i % 4 == 0 || j % 4 == 0 ? 3 : 4];
                });
            }
        });
    }
};

// What still stands of a wall: it broke along its joints, and some plaster holds on.
struct wall_stump {
    int x, width, height;
    double peak;  // where it is highest, from 0 at its left end to 1 at its right end
    const ramp* plaster = nullptr;
    bool window = false;  // its lintel has gone, and all that stood above
    int raised = 0;       // its foot lies behind what lies before it

    void operator()(canvas& c) const
    {
        const int foot = c.height() - 2 - raised;
        const double steep = std::min(0.4, width / 60.0);  // its lowest part still hides the ground that it blocks
        c.layer(brick[1], [&, wall = bricks(brick, c.seed())](canvas& one) {
            for (int i = 0; i < width; ++i) {
                const int course = i / 4 * 4;
                const double fall = std::abs(double(course) / width - peak);
                const double share = 1 - steep * fall, bitten = 8 * steep * hills(course, 0, 5, c.seed());
                const bool in_window = window && std::abs(i - width / 2) < 5;
                const int up = std::max(3, in_window ? height / 3 : int(height * share - bitten)) / 3 * 3;
                one.each(x + i, foot - up, 1, up, [&](int x, int y) {
                    if (plaster && hills(x, y, 7, c.seed() + 5) + 0.014 * (foot - y) > 0.62)
                        return (*plaster)[i > width - 3 ? 2 : hills(x, y, 4, c.seed() + 6) > 0.6 ? 3 : 4];
                    return wall(x, y - foot + 30);
                });
                one.box(x + i, foot - up - 3, 1, 3, brick[speck(i / 4, 0, c.seed()) < 0.3 ? 4 : 5]);
                one.box(x + i, foot - up - 3, 1, 1, brick[6]);
            }
        });
    }
};

// Single bricks in a heap, the nearest last. Some still have mortar on them.
struct heap {
    double middle;
    int width, height;

    void operator()(canvas& c) const
    {
        const int foot = c.height() - 1;
        const double steep = width < 16 ? 0.15 : 0.36;
        const auto reach_at = [&](int y) {
            return width / 2.0 * std::pow(std::clamp(double(y - foot + height + 3) / height, 0.0, 1.0), steep);
        };
        for (int y = foot - height; y <= foot - 4; ++y)  // the dark between them
            c.box(int(middle - reach_at(y)), y, int(2 * reach_at(y)), 4, brick[1]);
        for (int y = foot - height; y <= foot - 4; y += 3)
            for (double x = middle - reach_at(y) - c.random(0, 2); x < middle + reach_at(y) - 3; x += c.random(5, 6)) {
                const int left = int(x), up = y + c.random_whole(-1, 0), wide = c.random_whole(4, 5);
                const ramp& colours = c.random() < 0.16 ? linen : brick;
                const int tone = (c.random() < 0.35) + (&colours == &linen);
                c.box(left, up, wide + 1, 5, brick[0]);
                c.box(left, up, wide, 2, colours[5 - tone]);
                c.box(left, up, wide - 1, 1, colours[6 - tone]);
                c.box(left, up + 2, wide, 2, colours[3 - (tone > 1)]);
            }
    }
};

// A beam of the roof that sticks out of the heap.
struct beam {
    double x0, y0, x1, y1;

    void operator()(canvas& c) const
    {
        c.layer(bark[1], [&](canvas& one) {
            one.line(x0, y0, x1, y1, bark[3], 3);
            one.line(x0, y0 - 1, x1, y1 - 1, bark[5]);
        });
    }
};

// A piece of wall that fell on its face.
struct fallen_wall {
    std::vector<spot> corners;

    void operator()(canvas& c) const
    {
        c.layer(brick[1], [&](canvas& one) {
            canvas top(c.width(), c.height());
            top.polygon(corners, brick[5]);
            top.each(0, 0, c.width(), c.height(), [&](int x, int y) {
                if (!top.filled(x, y))
                    return clear;
                const int row = y / 3, along = x + row % 2 * 3;
                if (y % 3 == 0 || along % 6 == 0)
                    return brick[3];
                return brick[speck(along / 6, row, c.seed()) < 0.3 ? 4 : 5];
            });
            canvas side = top;
            side.silhouette(brick[2]);
            for (int down = 4; down > 0; --down)
                one.draw(side, 0, down);
            one.draw(top, 0, 0);
        });
    }
};

// Moss grows on whatever is light, since that faces the sky.
void overgrow(canvas& c, double share)
{
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x)
            if (const rgba there = c.get(x, y); there.r + there.g + there.b > 400 && clouds(x, y, 9, c.seed()) < share)
                c.set(x, y, moss[there.r + there.g + there.b > 540 ? 4 : 3]);
}

// Broken pieces lie around its foot, over the whole width of the ground that it blocks.
void lay_debris(canvas& c, const ramp& colours)
{
    const int foot = c.height() - 1, rows = c.height() > 24 ? 3 : 2;
    for (int behind = rows - 1; behind >= 0; --behind)
        for (double x = c.random(0, 2) + behind; x < c.width() - 4 - behind; x += c.random(4, 6)) {
            const int wide = c.random_whole(3, 5), high = c.random_whole(3, 4), y = foot - high - 3 * behind;
            c.box(int(x), y, wide + 1, high + 1, colours[1]);
            c.box(int(x), y, wide, high - 1, colours[3]);
            c.box(int(x), y, wide - 1, 1, colours[5]);
        }
}

// A slab of a floor, with the hollows that make it light.
void hollow_slab(canvas& c)
{
    slab{{{3, 5}, {27, 3}, {29, 9}, {2, 11}}, 7, 1}(c);
    for (int x = 6; x < 28; x += 5)
        c.disk(x, 14.5 - x / 14.0, 1.7, 1.9, ink);
}

void three_blocks(canvas& c)
{
    for (const double x : {2, 11, 21})
        slab{{{x, 5}, {x + 8, 4}, {x + 8, 9}, {x - 1, 10}}, 7}(c);
}

// It once held flowers.
void trough(canvas& c)
{
    slab{{{3, 5}, {28, 5}, {29, 11}, {2, 11}}, 7}(c);
    c.box(5, 7, 22, 3, earth[2]);
    foliage(c, {{9, 6, 5, 3.4}, {17, 5, 5, 3.8}, {23, 7, 4, 2.6}}, moss, 0.2, 0.9);
}

void breeze_blocks(canvas& c)
{
    for (int i = 0; i < 4; ++i) {
        const double x = 1 + i % 2 * 2, y = 21 - i * 6;
        slab{{{x, y}, {x + 10, y}, {x + 11, y + 3}, {x + 1, y + 3}}, 6}(c);
        for (const int hole : {3, 7})
            c.box(int(x) + hole, int(y) + 5, 2, 2, ink);
    }
}

void foot_of_a_lamp_post(canvas& c)
{
    slab{{{1, 15}, {14, 15}, {15, 23}, {0, 23}}, 7}(c);
    c.tube(4, 4, 8, 17, stone, 2, 5);
    c.disk(8, 4, 4, 1.6, stone[6]);
    c.box(7, 3, 2, 1, ink);
}

// Floors of a house that fell onto each other.
void fallen_floors(canvas& c)
{
    for (int i = 0; i < 4; ++i)
        slab{{{2.0 + i % 2 * 2, 31.0 - i * 8}, {24.0 + i % 2 * 3, 27.0 - i * 8}, {29.0 - i % 3, 34.0 - i * 8},
                 {6.0 + i % 3, 39.0 - i * 8}},
            5, i % 2}(c);
}

// Each heap is a list of pieces, the nearest last.
using heaps = std::vector<std::vector<std::function<void(canvas&)>>>;

// Crystals break through every other piece, so the most telling ones have odd places.
const heaps low_concrete = {
    {slab{{{2, 8}, {20, 2}, {29, 7}, {11, 13}}, 5, 0}},
    {lying_ring{2, 18, 27, 15}},
    {slab{{{14, 3}, {20, 2}, {29, 12}, {23, 14}}, 4}, slab{{{2, 12}, {13, 2}, {18, 4}, {9, 14}}, 4, 1}},
    {stairs{2, 18, 28, 4, 3}},
    {slab{{{2, 6}, {26, 4}, {28, 10}, {4, 12}}, 6, 1, &paint}},
    {hollow_slab},
    {slab{{{9, 2}, {29, 5}, {27, 11}, {7, 7}}, 5}, slab{{{2, 10}, {12, 9}, {17, 13}, {4, 14}}, 4}},
    {pillar{20, 18, 10, 15}, slab{{{1, 8}, {17, 3}, {23, 8}, {5, 13}}, 6, -1, &brick}},
    {three_blocks},
    {trough},
    {slab{{{12, 3}, {29, 3}, {29, 10}, {14, 10}}, 8, 0, &khaki}, slab{{{2, 7}, {9, 4}, {17, 12}, {9, 15}}, 4, 0}},
    {lying_ring{2, 18, 15, 14}, lying_ring{15, 18, 14, 14}},
};

const heaps upright_concrete = {
    {slab{{{3, 5}, {11, 3}, {13, 21}, {4, 24}}, 6, 0}},
    {standing_ring{1, 30, 14, 22}},
    {pillar{2, 30, 11, 21}},
    {slab{{{3, 5}, {12, 3}, {14, 11}, {4, 13}}, 6, 0}, slab{{{1, 16}, {10, 14}, {14, 22}, {3, 25}}, 5, -1, &paint}},
    {slab{{{4, 4}, {13, 6}, {13, 16}, {3, 14}}, 5, 0}, slab{{{1, 17}, {10, 15}, {14, 22}, {4, 26}}, 4}},
    {breeze_blocks},
    {pillar{4, 24, 10, 17}, slab{{{1, 20}, {9, 18}, {14, 23}, {4, 26}}, 4}},
    {slab{{{4, 4}, {13, 4}, {12, 24}, {2, 22}}, 7, 0, &khaki}},
    {slab{{{2, 5}, {12, 3}, {14, 10}, {4, 12}}, 5}, slab{{{1, 13}, {11, 12}, {13, 18}, {2, 20}}, 5},
        slab{{{3, 21}, {13, 20}, {14, 24}, {2, 26}}, 4}},
    {foot_of_a_lamp_post},
    {slab{{{2, 6}, {8, 3}, {14, 7}, {13, 24}, {7, 26}, {3, 22}}, 4, 1, &paint}},
    {standing_ring{2, 21, 12, 12}, standing_ring{1, 30, 14, 9}},
};

const heaps tall_concrete = {
    {pillar{19, 27, 10, 17}, slab{{{2, 20}, {17, 10}, {29, 22}, {13, 32}}, 5, 0},
        slab{{{2, 34}, {15, 31}, {20, 39}, {6, 42}}, 4}},
    {slab{{{3, 9}, {26, 6}, {29, 18}, {6, 22}}, 5, 0, &paint}, lying_ring{2, 46, 28, 20}},
    {slab{{{15, 12}, {25, 6}, {29, 25}, {20, 32}}, 6, 0}, slab{{{2, 17}, {12, 11}, {20, 27}, {9, 34}}, 6, 0, &khaki},
        slab{{{2, 32}, {21, 28}, {29, 37}, {10, 42}}, 4, 1}},
    {slab{{{11, 14}, {25, 9}, {29, 20}, {15, 27}}, 5, 0}, panel{2, 37, 28, 28, paint},
        slab{{{6, 35}, {25, 32}, {29, 38}, {11, 42}}, 4, 1}},
    {slab{{{4, 9}, {13, 6}, {28, 26}, {19, 31}}, 5, 0}, slab{{{20, 9}, {28, 12}, {12, 37}, {3, 33}}, 5, 0},
        slab{{{12, 36}, {25, 33}, {29, 39}, {16, 42}}, 4}},
    {standing_ring{12, 31, 18, 21}, slab{{{2, 22}, {12, 19}, {27, 33}, {14, 41}}, 5, 0}},
    {fallen_floors},
    {slab{{{8, 15}, {18, 12}, {21, 22}, {10, 25}}, 4, 0}, panel{2, 34, 20, 25, khaki}, pillar{20, 37, 9, 22},
        slab{{{2, 34}, {22, 31}, {29, 38}, {8, 42}}, 4, 1}},
};

const heaps low_brick = {
    {wall_stump{2, 28, 15, 0, &linen}},
    {wall_stump{2, 28, 14, 1}},
    {heap{16, 29, 15}},
    {wall_stump{12, 18, 13, 1, &paint, false, 2}, heap{11, 20, 10}},
    {wall_stump{2, 16, 13, 0, nullptr, false, 2}, heap{20, 22, 9}},
    {fallen_wall{{{3, 6}, {20, 2}, {29, 7}, {25, 14}, {6, 14}}}},
    {beam{6, 12, 25, 3}, heap{15, 28, 11}},
    {wall_stump{2, 28, 14, 0.5}},
};

const heaps upright_brick = {
    {wall_stump{2, 12, 27, 0, &linen}},
    {wall_stump{2, 12, 26, 1}},
    {heap{8, 13, 28}},
    {wall_stump{3, 11, 23, 1, &paint, false, 3}, heap{7, 13, 13}},
    {wall_stump{2, 10, 24, 0, nullptr, false, 3}, heap{9, 13, 12}},
    {fallen_wall{{{3, 5}, {10, 3}, {13, 13}, {12, 25}, {2, 25}}}},
    {beam{4, 24, 10, 3}, heap{8, 13, 20}},
    {wall_stump{2, 12, 25, 0.5, &khaki}},
};

const heaps tall_brick = {
    {heap{17, 24, 20}, wall_stump{2, 28, 27, 0, &linen, true}},
    {heap{14, 24, 20}, wall_stump{2, 28, 27, 1, &paint, true}},
    {heap{16, 29, 27}},
    {wall_stump{10, 20, 25, 1, &khaki, false, 3}, heap{12, 22, 17}},
    {wall_stump{2, 18, 26, 0, nullptr, false, 3}, heap{19, 23, 16}},
    {fallen_wall{{{3, 6}, {25, 3}, {29, 16}, {27, 25}, {2, 25}}}},
    {beam{8, 20, 14, 3}, beam{12, 22, 28, 7}, heap{16, 29, 20}},
    {wall_stump{2, 28, 24, 0.5, nullptr, true}},
};

// It radiates, as crystals grow in it. The young ones at its foot mark both ends of its box.
void grow_crystals(canvas& c)
{
    const int w = c.width(), h = c.height();
    crystal_cluster(c, w * c.random(0.35, 0.65), h - (w > h ? 6 : 9), w > h ? 11 : w < 20 ? 12 : 18);
    if (w < 20)
        return;  // the others fill it already
    for (const int side : {-1, 1})
        for (const int from_the_end : {6, 3})
            crystal(c, w / 2.0 + side * (w / 2.0 - from_the_end), h - 2, c.random(4, 8), 3, side, faded(amethyst, violet, 0.35),
                c.random());
}

}

void rubble(album& art)
{
    for (const auto& [size, pieces] :
        {std::pair{"32x16", &low_concrete}, {"16x32", &upright_concrete}, {"32x48", &tall_concrete}})
        let_overgrow(art.draw(std::string("s_concrete_") + size,
                            [pieces](canvas& c, int frame) {
                                lay_debris(c, stone);
                                for (const auto& piece : (*pieces)[std::size_t(frame)])
                                    piece(c);
                                overgrow(c, 0.34);
                                const bool radiates = frame % 2 == 0;
                                recede(c, radiates ? 0.04 : 0.18);
                                if (radiates)
                                    grow_crystals(c);
                                sink_in(c, 6);
                            })
                         .count(int(pieces->size())));
    for (const auto& [size, pieces] : {std::pair{"2x1", &low_brick}, {"1x2", &upright_brick}, {"2x2", &tall_brick}})
        let_overgrow(art.draw_each(std::string("s_brick_") + size, *pieces, [](canvas& c, const auto& brick_heap) {
            lay_debris(c, brick);
            for (const auto& piece : brick_heap)
                piece(c);
            overgrow(c, 0.28);
            recede(c, 0.26);
            sink_in(c, 6);
        }));
}
