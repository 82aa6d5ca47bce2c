// The power plant: the shell over the reactor, which the crystal has burst, the halls around it and what stands in them.

#include "facades.h"
#include "growth.h"
#include "ironwork.h"
#include "weathering.h"

namespace {

surface_of panels(const ramp& colours, std::uint32_t seed)
{
    return [&colours, seed](int x, int y) {
        if (x % 32 == 0 || y % 20 == 0)
            return colours[2];
        return mix(colours[3], colours[4], 0.2 + 0.6 * speck(x / 32, y / 20, seed));
    };
}

// The way in, in the colour of its sector's switch.
void airlock(canvas& c, int middle, std::string_view sector, const ramp& colours)
{
    const int foot = c.height();
    hazard_stripes(c, middle - 20, foot - 34, 40, 34);
    c.box(middle - 15, foot - 29, 30, 29, steel[3]);
    c.box(middle - 8, foot - 27, 16, 27, ink);
    c.box(middle - 8, foot - 4, 16, 4, colours[2]);
    signboard(c, middle, foot - 53, sector, colours);
}

void hall(canvas& c, int wall_height, const ramp& band)
{
    const int w = c.width(), h = c.height(), eaves = h - wall_height;
    front(c, 0, eaves, w, wall_height, panels(stone, c.seed()));
    flat_roof(c, 0, 0, w, eaves + 2, tar_paper(stone, c.seed()), stone);
    for (int x = 16; x < w - 30; x += 48) {
        drum(c, x, eaves / 2 + c.random_whole(0, 12), 18, 12, steel);
        for (int y = eaves + 10; y < h - 66; y += 13)  // tall strips of glass
            window(c, x + 2, y, 14, 14, steel, c.random() < 0.35 ? pane::broken : pane::dark);
    }
    c.box(0, h - 50, w, 9, band[3]);
    pipe(c, 0, h - 24, w, h - 24, 6, steel);
    pipe(c, 0, h - 14, w, h - 14, 4, rust);
    streaks(c, 0, eaves + 3, w, wall_height - 6, rust[1], 0.22, c.seed());
    sill(c, 0, h - 4, w, stone);
}

void sarcophagus(canvas& c, int)
{
    const int w = c.width(), h = c.height();
    // Three steps of lead and steel, the highest at the back.
    for (int step = 0; step < 3; ++step) {
        const int inset = 72 - step * 36, top = 40 + step * 96, depth = step == 0 ? 70 : 36, width = w - 2 * inset;
        const int wall = step == 2 ? h - top - depth : 110;
        c.each(inset, top, width, depth, sheet_metal(steel, 3));
        c.box(inset, top + depth - 2, width, 2, steel[5]);
        front(c, inset, top + depth, width, wall, panels(gunmetal, 5));
        streaks(c, inset, top + depth, width, wall, rust[2], 0.4, std::uint32_t(step));
        for (int x = inset; x < inset + width; x += (width - 12) / 7) {
            const double left = x, foot = top + depth + wall, shoulder = top + depth - 6;
            c.polygon({{left + 2, shoulder}, {left + 9, shoulder}, {left + 12, foot}, {left, foot}}, steel[3]);
            c.line(left + 2, shoulder, left, foot, steel[5]);
            c.line(left + 9, shoulder, left + 12, foot, steel[1], 2);
        }
    }
    c.disk(w / 2.0, 84, 70, 24, ink);
    c.disk(w / 2.0, 88, 58, 17, violet[2]);
    for (const auto& [x, size] : {std::pair{-44, 40}, {40, 48}, {0, 92}})
        crystal_cluster(c, w / 2 + x, 100, size);
    for (const int x : {60, 150, 310, 390}) {
        crack(c, x, h - 6, -1.5, 90, violet[4], std::uint32_t(x));
        crystal_cluster(c, x, h - 2, 20 + x % 23);
    }
    trefoil(c, w / 2.0, h - 80, 18);
    airlock(c, w / 2, "SECTOR 4", violet);
}

void vent_stack(canvas& c, int)
{
    const int h = c.height();
    for (int y = 4; y < h - 30; y += 28)
        c.tube(20, y, 24, 28, y / 28 % 2 ? linen : crimson, 2, 4);
    c.disk(32, 5, 12, 4, ink);
    const auto spread = [&](int y) { return 14 + 16.0 * y / h; };
    for (int y = 30; y < h - 50; y += 42) {
        for (const int side : {-1, 1}) {
            c.line(32 + side * spread(y), y, 32 + side * spread(y + 42), y + 42, steel[4 - side], 2);
            c.line(32 + side * spread(y), y, 32 - side * spread(y + 42), y + 42, steel[3]);
        }
        c.box(int(29 - spread(y)), y, int(2 * spread(y)) + 6, 3, steel[5]);
    }
    cuboid(c, 1, h - 1, 62, 14, 32, stone, 4);
    corrode(c, 0, 0, 64, h, 0.2);
}

void cooling_tower(canvas& c, int)
{
    constexpr double waist = 110, squash = 0.3;
    const auto radius_at = [&](double y) { return 72 * std::hypot(1, (y - waist) / 122); };
    for (int level = 280; level >= 28; --level) {  // ring upon ring
        const double radius = radius_at(level);
        for (int x = int(128 - radius); x < 128 + radius; ++x) {
            const double across = std::clamp((x - 128) / radius, -1.0, 1.0), angle = std::asin(across);
            const int y = level + int(radius * squash * std::cos(angle)), rib = int(angle * 22 + 50);
            const double light = 0.6 - 0.22 * across - 0.15 * (level < 60 + 150 * speck(rib, 0, 2) * speck(rib, 1, 2));
            const ramp& colours = level < 52 && rib / 4 % 2 ? crimson : stone;
            const bool is_gap = level > 262 && (x + (rib % 2 ? level : -level) / 3) % 9 > 2;
            c.box(x, y - 1, 1, 2, is_gap ? ink : colours.at(light - 0.12 * (level % 18 == 0) + 0.05 * (dither(x, y) - 0.5)));
        }
    }
    c.disk(128, 28, radius_at(28), radius_at(28) * squash, stone[5]);
    c.disk(128, 28, radius_at(28) - 3, radius_at(28) * squash - 2, stone[1]);
    c.disk(122, 35, radius_at(28) - 16, radius_at(28) * squash - 10, ink);
}

void lamps(canvas& c, int x, int y, int across, int down)
{
    for (int one = 0; one < across * down; ++one) {
        const double fate = c.random();
        c.box(x + one % across * 4, y + one / across * 3, 2, 2,
            fate < 0.15      ? fire[4]
                : fate < 0.3 ? rot[5]
                : fate < 0.6 ? linen[4]
                             : steel[1]);
    }
}

void control_desk(canvas& c, int frame)
{
    cuboid(c, 1, 16, 46, 2, 12, paint);
    cuboid(c, 1, 29, 46, 10, 8, linen, 4);
    lamps(c, 4, 13, 10, 2);
    for (int place = 0; place < 3; ++place)
        if (place == frame)
            c.box(6 + place * 14, 5, 9, 5, lamp[4]);
        else
            gauge(c, 8 + place * 14, 6);
}

void mimic_panel(canvas& c, int frame)
{
    cuboid(c, 0, 43, 48, 4, 37, linen, 5);
    if (frame == 0) {  // the core, channel by channel
        c.each(10, 9, 28, 28, [](int x, int y) {
            if (std::hypot(x - 24, y - 23) > 13.5)
                return clear;
            return x % 3 && y % 3 ? (speck(x / 3, y / 3, 1) < 0.4 ? violet[5] : steel[3]) : ink;
        });
        return;
    }
    c.box(3, 9, 42, 14, steel[2]);
    lamps(c, 5, 10, 10, 4);
    for (int x = 7; x < 42; x += 10 + frame)
        gauge(c, x, 29);
    c.box(3, 37, 42, 1, crimson[3]);
}

void switchgear(canvas& c, int frame)
{
    cuboid(c, 1, 41, 30, 6, 33, paint);
    c.box(16, 9, 1, 30, paint[1]);
    lamps(c, 4, 11, 3, 2);
    c.polygon({{9, 21}, {13, 29}, {5, 29}}, brass[5]);
    c.box(19, 11, 9, 26, frame ? ink : paint[4]);
    for (int wire = 0; frame && wire < 3; ++wire)
        c.line(20 + wire * 3, 12, 26 - wire * 2, 38, wire == 1 ? crimson[4] : brass[4]);
    corrode(c, 1, 2, 30, 39, 0.15);
}

void grid_transformer(canvas& c, int frame)
{
    cuboid(c, 1, 59, 54, 6, 3, stone);
    cuboid(c, 6, 54, 44, 12, 22, frame ? olive : steel);
    for (int x = 9; x < 48; x += 3)
        c.box(x, 35, 1, 16, ink);
    for (const int x : {14, 28, 42})
        for (int y = 5; y < 26; y += 3) {
            c.box(x - 1, y - 2, 2, 4, steel[2]);
            c.box(x - 3, y, 6, 2, brick[4 + y % 2]);
        }
    c.polygon({{28, 38}, {33, 47}, {23, 47}}, brass[5]);
    corrode(c, 6, 20, 44, 34, 0.2);
}

void waste_cask(canvas& c, int frame)
{
    const ramp& colours = frame % 2 ? brass : stone;
    if (frame == 4) {  // it has rolled off its stand
        c.tube(1, 16, 19, 18, colours, 1, 5, false);
        for (const int band : {6, 13})
            c.tube(band, 16, 1, 18, colours, 1, 4, false);
        c.disk(18.5, 25, 4.5, 9, colours[5]);
        c.disk(18.5, 25, 3.3, 7.5, colours[3]);
        trefoil(c, 9, 25, 4);
        corrode(c, 1, 16, 22, 18, 0.35);
        return;
    }
    drum(c, 1, 35, 22, 21, colours);
    if (frame == 2) {  // whatever was in it has gone
        c.disk(12, 8.5, 9, 4.4, ink);
        c.disk(12, 10, 7.5, 2.6, rot[2]);
    }
    trefoil(c, 11, 23, 5);
    corrode(c, 1, 2, 22, 33, frame == 2 ? 0.45 : 0.15);
    if (frame == 3)  // the crystal has burst it
        crystal_cluster(c, 13, 13, 12);
    if (frame == 5)
        c.each(1, 20, 22, 16, [&](int x, int y) {
            return c.filled(x, y) && hills(x, y, 5, c.seed()) > 0.95 - (y - 20) / 24.0 ? moss[x < 10 ? 4 : 3] : clear;
        });
}

struct shard {
    double x, foot, height, lean;
};
using growth = std::vector<shard>;  // those in front come last

const growth growths[] = {
    {{14, 41, 20, -6}, {25, 41, 22, 6}, {20, 43, 34, 1}, {10, 44, 11, -5}, {29, 45, 12, 6}, {17, 46, 9, -2}},
    {{12, 42, 31, -5}, {20, 42, 24, 3}, {28, 43, 15, 6}, {8, 45, 12, -4}, {23, 46, 10, 2}},
    {{8, 41, 17, -4}, {15, 40, 24, -3}, {23, 40, 30, 2}, {31, 42, 20, 5}, {12, 45, 9, -3}, {20, 46, 13, 0}, {28, 46, 8, 4}},
    {{27, 42, 38, 4}, {19, 43, 20, -4}, {12, 44, 13, -6}, {33, 45, 12, 3}, {24, 46, 8, -1}},
    {{20, 42, 40, -2}, {12, 43, 16, -7}, {28, 43, 18, 7}, {16, 46, 11, -3}, {25, 46, 12, 3}},
    {{9, 43, 26, -2}, {30, 42, 28, 3}, {20, 43, 14, 0}, {14, 46, 9, -2}, {25, 46, 10, 3}, {34, 46, 7, 2}},
};

const growth shards[] = {
    {{8, 15, 6, -3}, {14, 15, 7, 2}, {11, 16, 10, 0}, {16, 17, 4, 2}},
    {{5, 15, 9, -2}, {9, 17, 5, 1}, {17, 16, 6, 3}},
    {{12, 14, 14, 1}, {8, 16, 6, -3}, {16, 16, 8, 4}, {11, 17, 4, -1}},
    {{6, 14, 5, -3}, {18, 14, 5, 3}, {10, 13, 6, -1}, {14, 13, 7, 1}, {8, 17, 5, -3}, {16, 17, 6, 2}},
    {{8, 16, 13, -5}, {13, 16, 9, 3}, {17, 17, 4, 1}},
    {{15, 15, 12, 5}, {11, 16, 8, 0}, {7, 17, 5, -2}, {19, 17, 3, 1}},
    {{4, 16, 5, -1}, {11, 15, 8, 2}, {19, 16, 10, 1}, {15, 17, 4, -2}},
    {{9, 15, 14, -2}, {14, 15, 12, 3}, {5, 17, 6, -3}, {19, 17, 6, 3}, {12, 17, 7, 0}},
};

void grow(canvas& c, const growth& crystals)
{
    for (const shard& s : crystals) {  // it has pushed the ground up
        const double wide = 2.2 + s.height * 0.2;
        c.disk(s.x, s.foot, wide, wide * 0.45, stone[2]);
        c.disk(s.x - 0.5, s.foot - 0.5, wide - 1, wide * 0.45 - 0.6, stone[4]);
    }
    for (const shard& s : crystals)
        crystal(c, s.x, s.foot, s.height, 2.4 + s.height * 0.22, s.lean, violet, c.random());
}

void crystal_growth(canvas& c, int frame) { grow(c, growths[frame]); }
void crystal_shards(canvas& c, int frame) { grow(c, shards[frame]); }

void watcher_shrine(canvas& c, int)
{
    c.box(15, 1, 2, 36, bark[4]);
    watcher_banner(c, 6, 3, 30);
    cuboid(c, 1, 47, 30, 7, 7, stone, 4);
    for (int x = 4; x < 30; x += 5) {
        c.box(x, 33 + x % 3, 2, 4, linen[5]);
        c.box(x, 31 + x % 3, 2, 2, fire[5]);
    }
}

void warning_post(canvas& c, int)
{
    c.box(7, 12, 2, 15, steel[4]);
    c.box(1, 1, 14, 14, brass[4]);
    trefoil(c, 8, 8, 6.5);
}

void plant_stele(canvas& c, int)
{
    cuboid(c, 1, 55, 94, 8, 4, stone);
    cuboid(c, 4, 48, 88, 4, 20, linen);
    lettering(c, 56, 33, "ZAZUZ AES", crimson[3], 2);
    c.polygon({{5, 48}, {9, 2}, {16, 10}, {18, 48}}, linen[5]);
    c.ball(13, 9, 5, 5, brass, 0.4, 1);
    streaks(c, 4, 28, 88, 20, stone[2], 0.2, 1);
}

}

void power_plant(album& art)
{
    draw_props(art,
        {{"s_cnpp_reattore", sarcophagus}, {"s_cnpp_canna_fumaria", vent_stack}, {"s_cooling_tower", cooling_tower},
            {"s_control_desk", control_desk}, {"s_mimic_panel", mimic_panel}, {"s_switchgear", switchgear},
            {"s_grid_transformer", grid_transformer}, {"s_waste_cask", waste_cask}, {"s_crystal_growth", crystal_growth},
            {"s_crystal_shards", crystal_shards}, {"s_watcher_shrine", watcher_shrine}, {"s_warning_post", warning_post},
            {"s_plant_stele", plant_stele}});
    art.draw("s_cnpp_dietro", [](canvas& c, int) { hall(c, 130, steel); });
    art.draw("s_cnpp_corridoio", [](canvas& c, int) { hall(c, 60, brass); });
    art.draw("s_cnpp_mezzo", [](canvas& c, int) {
        hall(c, 110, paint);
        mosaic(c, 112, c.height() - 98, 96, 88);
    });
    for (const auto& [name, words] : {std::pair{"s_cnpp_fronte1", "THE ATOM IS"}, {"s_cnpp_fronte2", "OUR FRIEND"}})
        art.draw(name, [words](canvas& c, int) {
            hall(c, 140, crimson);
            lettering(c, c.width() / 2, c.height() - 56, words, linen[5], 4);
            watcher_banner(c, 6, c.height() - 110, 80);
            watcher_banner(c, c.width() - 26, c.height() - 110, 80);
        });
    for (int number = 1; const ramp* colours : {&blue, &rot, &blood}) {
        art.draw("s_cnpp_b_" + std::to_string(number), [colours, number](canvas& c, int) {
            hall(c, 84, *colours);
            airlock(c, c.width() / 2, "SECTOR " + std::to_string(number), *colours);
        });
        ++number;
    }
}
