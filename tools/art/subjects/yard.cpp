// What stands about outdoors: barrels, lamps, barriers, rubble, wood, signs.

#include "album.h"
#include "flames.h"
#include "growth.h"
#include "masonry.h"
#include "weathering.h"

namespace {

void barrel(canvas& c, int x, int foot, const ramp& colours, int height = 17, int width = 13)
{
    c.tube(x, foot - height, width, height, colours, 1, 5);
    c.disk(x + width / 2.0, foot - height + 0.5, width / 2.0, 2.6, colours[5]);
    c.disk(x + width / 2.0, foot - height + 0.5, width / 2.0 - 1.5, 1.6, colours[2]);
    for (const int band : {height / 3, height * 2 / 3})
        c.tube(x, foot - band, width, 1, colours, 1, 3);
}

constexpr int fire_frames = 12;

void burning_barrel(canvas& c, int frame)
{
    barrel(c, 1, 23, rust, 15, 14);
    for (const int x : {4, 8, 11})
        c.box(x, 15 + x % 3, 1, 3, fire[4 + (x + frame / 2) % 3 / 2]);  // holes that glow
    c.outline();
    c.disk(8, 8.6, 5.4, 2, fire[3]);
    flames(c, 8, 10, 6.6, frame, fire_frames);
}

void campfire(canvas& c, int frame)
{
    for (int i = 0; i < 7; ++i)
        c.disk(8 + std::cos(i * 0.9) * 6.2, 12 + std::sin(i * 0.9) * 2.6, 1.9, 1.6, stone[3 + (i > 3)]);
    c.line(3, 13, 12, 10, bark[3], 2);
    c.line(4, 10, 13, 13, bark[2], 2);
    c.outline();
    flames(c, 8, 13, 7, frame, fire_frames);
}

// A mast with one or two arms.
void street_lamp(canvas& c, int x, std::initializer_list<int> arms, bool lit, const ramp& colours = steel)
{
    const int h = c.height();
    c.box(x, 6, 2, h - 8, colours[4]);
    c.box(x + 1, 6, 1, h - 8, colours[2]);
    c.box(x - 1, h - 8, 4, 7, colours[3]);
    c.box(x - 1, h - 8, 1, 7, colours[5]);
    for (const int arm : arms) {
        c.line(x, 7, x + arm, 3, colours[4]);
        c.box(x + arm - 3, 2, 7, 2, colours[5]);
        c.box(x + arm - 2, 4, 5, 1, lit ? lamp[6] : steel[2]);
    }
    c.outline(colours[0]);
}

void slab(canvas& c, int x, int y, int w, int top, int height, const ramp& colours)
{
    c.each(x, y, w, top, [&](int i, int j) { return colours[speck(i / 3, j / 2, c.seed()) < 0.12 ? 4 : 5]; });
    c.each(x, y + top, w, height, [&](int i, int j) {
        return colours[(j - y - top > height - 3 ? 2 : 3) - (i > x + w - 3) + (speck(i / 3, j / 2, c.seed() + 1) < 0.06)];
    });
    c.box(x, y, w, 1, colours[6]);
}

// A broken block: a lit top, a front, bitten corners with bars sticking out.
void broken_block(canvas& c, int x, int y, int w, int top, int height, const ramp& colours, bool bars)
{
    canvas block(c.width(), c.height(), c.seed() + std::uint32_t(x * 7 + y));
    slab(block, x, y, w, top, height, colours);
    const int bitten = 4 + int(speck(x, y, c.seed()) * 4);
    const bool right = speck(y, x, c.seed()) < 0.6;
    for (int j = 0; j < top + height; ++j) {
        const int bite = std::max(0, int((bitten - j * 0.55) + 2 * (speck(j / 2, x, c.seed()) - 0.3)));
        for (int i = 0; i < bite; ++i)
            block.set(right ? x + w - 1 - i : x + i, y + j, clear);
        if (bite > 0)
            block.set(right ? x + w - 1 - bite : x + bite, y + j, colours[j < top ? 4 : 2]);
    }
    if (bars)
        for (int i = 0; i < 2; ++i) {
            const int from = right ? x + w - bitten : x + bitten - 1, way = right ? 1 : -1;
            block.line(from, y + 2 + i * 4, from + way * (4 - i), y + i * 3, rust[4 - i]);
        }
    block.outline(colours[0]);
    c.draw(block, 0, 0);
}

void rubble(canvas& c, const ramp& colours, bool bars)
{
    const int w = c.width(), h = c.height();
    const auto crumbs = [&](int y) {
        for (int i = 0; i < w / 5; ++i)
            c.box(c.random_whole(1, w - 4), y - i % 3, 2 + i % 2, 2, colours[3 + i % 3]);
    };
    if (w > h) {  // one long piece
        crumbs(h - 3);
        broken_block(c, 2, h - 16, w - 6, 6, 8, colours, bars);
    } else if (w < 20) {  // the same, seen from its end
        crumbs(h - 3);
        broken_block(c, 2, 4, w - 4, h - 16, 9, colours, bars);
    } else {  // a heap
        crumbs(h - 3);
        broken_block(c, 4, h / 8, w * 2 / 3, h / 6, h / 5, colours, bars);
        broken_block(c, w / 3, h * 3 / 8, w * 3 / 5, h / 6, h / 5, colours, bars);
        broken_block(c, 1, h * 5 / 8 - 1, w * 3 / 5, h / 7, h / 6, colours, bars);
    }
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x)
            c.tint(x, y, clouds(x, y, 9, c.seed()) > 0.6 ? moss[3] : khaki[2], clouds(x, y, 9, c.seed()) > 0.6 ? 0.7 : 0.25);
    if (bars) {  // concrete radiates, and this is why
        crack(c, w / 2, h - 12, 1.4, 10, colours[0], c.seed());
        if (c.random() < 0.6)
            crystal_cluster(c, w * c.random(0.4, 0.6), h - (w > h ? 8 : 12), w > h ? 11 : w < 20 ? 12 : 20);
    }
    c.outline(colours[0]);
}

// A skip that has stood outside for years. Maps scatter hundreds of them, so they are dull and no two frames are alike.
void wrecked_container(canvas& c, int frame)
{
    const ramp& colours = *std::array{&olive, &paint, &brick, &steel, &khaki, &leather}[std::size_t(frame)];
    const int w = c.width(), h = c.height(), lid = h / 3;
    const double sag = c.random(-2.5, 2.5), tear = c.random(0.25, 0.75) * w;
    c.each(1, 1, w - 2, h - 2, [&](int x, int y) {
        const double down = y - 3 - sag * (2.0 * x / w - 1);
        if (down < 0)
            return clear;
        const bool on_top = down < lid;
        if (on_top && frame % 2 && down > 1.5 && down < lid - 2 && x > 2 && x < w - 4)
            return down < 4 ? ink : hills(x, y, 3, c.seed()) > 0.55 ? moss[3] : colours[1];  // the lid is gone
        if (const double hole = std::hypot((x - tear) / 5, (y - h * 0.68) / 4) + hills(x, y, 3, c.seed() + 1);
            hole < 1.4 && frame % 3 != 1)
            return hole < 1.1 ? ink : rust[3];
        if (y > h - 3 - 5 * hills(x, 0, 4, c.seed() + 2))
            return moss[2];
        const int light = on_top ? (down < 1 || down > lid - 1.5 ? 5 : 4) : down < lid + 1.5 || x > w - 4 ? 1 : x % 4 < 2 ? 3 : 2;
        return hills(x, y, 6, c.seed() + 3) > 0.62 ? rust[std::max(light - 1, 1)] : colours[light];
    });
    c.outline(colours[0]);
}

void log_pile(canvas& c, bool lying)
{
    const int w = c.width(), h = c.height();
    if (lying) {
        for (int row = 0; row < 4; ++row) {
            c.tube(2 + row * 3, h - 9 - row * 7, w - 9 - row * 6, 8, bark, 1, 4, false);
            c.disk(w - 7 - row * 3, h - 5 - row * 7, 3, 4, wood[5]);
            c.disk(w - 7 - row * 3, h - 5 - row * 7, 1.6, 2.3, wood[3]);
        }
    } else {
        for (int x = 2; x + 9 < w; x += 9)
            c.each(x, 4, 9, h - 12, [&](int i, int) { return bark[std::array{2, 4, 4, 3, 3, 3, 2, 2, 1}[std::size_t(i - x)]]; });
        for (int row = 0; row < 2; ++row)
            for (int x = 6 - row; x + 3 < w; x += 9) {
                c.disk(x + 0.5, h - 6 - row * 7, 4, 4, wood[5]);
                c.disk(x + 0.5, h - 6 - row * 7, 2.4, 2.4, wood[4]);
                c.disk(x + 0.5, h - 6 - row * 7, 1, 1, wood[2]);
            }
    }
    c.outline(bark[0]);
}

void barrier(canvas& c, bool across)
{
    const int w = c.width(), h = c.height();
    if (across)
        slab(c, 1, h - 17, w - 2, 4, 12, stone);
    else
        slab(c, 3, 2, w - 6, h - 12, 9, stone);
    for (int x = 3; x < w - 4; x += 8)
        if (across)
            c.box(x, h - 10, 4, 3, crimson[3]);
    c.outline(stone[0]);
}

void bench(canvas& c, const ramp& colours)
{
    const int w = c.width(), h = c.height();
    for (const int x : {3, w - 6})
        c.box(x, h - 8, 2, 7, steel[3]);
    for (int y = 0; y < 3; ++y)
        c.box(1, h - 18 + y * 3, w - 2, 2, colours[4 - (y == 2)]);
    c.box(1, h - 9, w - 2, 2, colours[5]);
    c.box(1, h - 7, w - 2, 1, colours[2]);
    c.outline(colours[0]);
}

void wheelie_bin(canvas& c, const ramp& colours)
{
    const int w = c.width(), h = c.height();
    side_box(c, 1, 6, w - 2, h - 9, colours);
    c.box(0, 3, w, 3, colours[5]);
    c.box(0, 6, w, 1, colours[1]);
    for (int x = 6; x < w - 4; x += 7)
        c.box(x, 9, 1, h - 14, colours[2]);
    for (const int x : {3, w - 6})
        c.disk(x + 1.5, h - 2.5, 2, 2, ink);
    c.outline();
}

}

void yard(album& art)
{
    art.draw("s_barrel", burning_barrel);
    art.draw("s_stick", campfire);
    art.draw("s_falo_1", campfire);
    art.draw("s_barile_red", [](canvas& c, int) {
        barrel(c, 1, 23, crimson, 18, 14);
        c.outline();
    });
    art.draw("s_bidone_metal", [](canvas& c, int) {
        barrel(c, 1, 23, steel, 18, 14);
        c.outline();
    });
    art.draw("s_bidone_wood", [](canvas& c, int) {
        barrel(c, 1, 23, wood, 18, 14);
        c.outline();
    });
    art.draw("s_bidone_piccolo", [](canvas& c, int) {
        barrel(c, 1, 15, paint, 11, 10);
        c.outline();
    });
    art.draw("s_lampione1", [](canvas& c, int) { street_lamp(c, 4, {6}, true, wood); });
    art.draw("s_lampione_2", [](canvas& c, int) { street_lamp(c, 4, {6}, true); });
    art.draw("s_streetlight_l", [](canvas& c, int) { street_lamp(c, 17, {-12}, false); });
    art.draw("s_streetlight_r", [](canvas& c, int) { street_lamp(c, 5, {12}, false); });
    art.draw("s_streetlight_double", [](canvas& c, int) { street_lamp(c, 19, {-14, 14}, false); });

    art.draw("s_concrete_16x32", [](canvas& c, int) { rubble(c, stone, true); });
    art.draw("s_concrete_32x16", [](canvas& c, int) { rubble(c, stone, true); });
    art.draw("s_concrete_32x48", [](canvas& c, int) { rubble(c, stone, true); });
    for (const std::string size : {"1x2", "2x1", "2x2"})
        art.draw("s_brick_" + size, [](canvas& c, int) { rubble(c, brick, false); });
    art.draw("s_container_distrutto_big", wrecked_container);
    art.draw("s_container_distrutto_small", wrecked_container);

    art.draw("s_wood_pile_orizzontale", [](canvas& c, int) { log_pile(c, true); });
    art.draw("s_wood_pile_verticale", [](canvas& c, int) { log_pile(c, false); });
    art.draw("s_legna", [](canvas& c, int) { log_pile(c, false); });
    art.draw("s_sawmill_tronco_verticale", [](canvas& c, int) { log_pile(c, false); });
    for (const std::string side : {"sx", "dx"})
        art.draw("s_barrier_" + side, [](canvas& c, int) { barrier(c, true); });
    for (const std::string side : {"su", "giu"})
        art.draw("s_barrier_" + side, [](canvas& c, int) { barrier(c, false); });

    art.draw("s_panchina", [](canvas& c, int) { bench(c, wood); });
    art.draw("s_panchina_wood", [](canvas& c, int) { bench(c, wood); });
    art.draw("s_bench_metallic_green", [](canvas& c, int) { bench(c, moss); });
    art.draw("s_bench_metallic_grey", [](canvas& c, int) { bench(c, steel); });
    art.draw("s_cassonetto", [](canvas& c, int) { wheelie_bin(c, moss); });
    art.draw("s_recycle_bin", [](canvas& c, int) { wheelie_bin(c, blue); });
    art.draw("s_cono", [](canvas& c, int) {
        c.polygon({{4, 1}, {6, 1}, {8.4, 10}, {1.6, 10}}, rust[4]);
        c.box(3, 5, 4, 2, linen[6]);
        c.box(1, 10, 8, 1, rust[3]);
        c.outline();
    });
    art.draw("s_fire_hydrant", [](canvas& c, int) {
        barrel(c, 3, 15, crimson, 10, 6);
        c.disk(6, 5, 3, 2.4, crimson[5]);
        c.box(1, 8, 10, 3, crimson[4]);
        c.outline();
    });
    art.draw("s_postal_letter", [](canvas& c, int) {
        side_box(c, 1, 3, 12, 12, blue);
        c.box(1, 2, 12, 2, blue[5]);
        c.box(3, 6, 8, 1, ink);
        c.box(3, 15, 2, 4, steel[3]);
        c.box(9, 15, 2, 4, steel[2]);
        c.outline();
    });
}
