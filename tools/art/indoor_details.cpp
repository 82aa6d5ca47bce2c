#include "indoor_tiles.h"

namespace {

constexpr int cell = indoor_tiles::cell, columns = indoor_tiles::columns;

// Puts one tile after the other.
class tile_writer {
public:
    tile_writer(indoor_tiles& set, int first) : set_(set), next_(first) {}
    template <typename Picture> void add(const Picture& picture) { set_.put(next_++, picture); }
    void draw(void (*draw_on)(canvas&))
    {
        canvas c(cell, cell);
        draw_on(c);
        add(c);
    }

private:
    indoor_tiles& set_;
    int next_;
};

void draw_stains(tile_writer& out)
{
    struct stain {
        rgba colour, rim;
    };
    const stain stains[] = {
        {with_alpha(ink, 150), with_alpha(ink, 105)},            // oil
        {with_alpha(blood[2], 225), with_alpha(blood[1], 235)},  // blood
        {with_alpha(rust[2], 200), with_alpha(rust[2], 120)},    // rust
        {with_alpha(moss[3], 210), with_alpha(moss[2], 190)},    // mould
    };
    for (int i = 0; i < 4; ++i)
        for (int variant = 0; variant < 2; ++variant)
            out.add([&](int x, int y) {
                const auto seed = std::uint32_t(i * 7 + variant);
                const double reach = std::hypot((x - 7.5) / 8, (y - 7.5) / 6.5) + 1.1 * (hills(x, y, 3.5, seed) - 0.5);
                const bool drop = reach > 0.95 && speck(x / 2, y / 2, seed + 60) < 0.07;
                return reach < 0.62 ? stains[i].colour : reach < 0.82 || drop ? stains[i].rim : clear;
            });
}

void draw_cables(tile_writer& out)
{
    out.draw([](canvas& c) {
        c.box(0, 7, 16, 2, ink);
        c.box(0, 7, 16, 1, wool[3]);
    });
    out.draw([](canvas& c) {
        c.box(7, 0, 2, 16, ink);
        c.box(7, 0, 1, 16, wool[3]);
    });
    out.draw([](canvas& c) {
        c.box(7, 7, 9, 2, ink);
        c.box(7, 7, 2, 9, ink);
        c.box(8, 7, 8, 1, wool[3]);
    });
    out.draw([](canvas& c) {
        c.box(0, 7, 9, 2, ink);
        c.box(7, 7, 2, 9, ink);
        c.box(0, 7, 8, 1, wool[3]);
    });
}

rgba puddle(int x, int y)
{
    const double reach = std::hypot((x - 7.5) / 8, (y - 8) / 5.5) + 0.5 * (hills(x, y, 4, 61) - 0.5);
    if (reach > 0.95)
        return clear;
    if (reach > 0.78)
        return mix(water[1], stone[2], 0.5);
    const bool glints = reach < 0.5 && (y == 6 || y == 9) && hills(x, y, 3, 62) > 0.5;
    return glints ? water[5] : mix(water[2], stone[3], 0.35);
}

void draw_litter(tile_writer& out)
{
    out.draw([](canvas& c) {  // rubble
        for (int i = 0; i < 9; ++i)
            c.box(int(speck(i, 0) * 13), int(speck(i, 1) * 13), 2 + i % 2, 2, stone[3 + i % 3]);
    });
    out.draw([](canvas& c) {  // papers
        for (int i = 0; i < 6; ++i)
            c.box(int(speck(i, 2) * 11), int(speck(i, 3) * 12), 4, 3, linen[4 + i % 2]);
    });
    out.draw([](canvas& c) {  // broken glass
        for (int i = 0; i < 8; ++i)
            c.set(int(speck(i, 4) * 15), int(speck(i, 5) * 15), lamp[5]);
    });
    out.add(puddle);
    out.draw([](canvas& c) {  // casings
        for (int i = 0; i < 7; ++i)
            c.box(int(speck(i, 6) * 12), int(speck(i, 7) * 14), 3, 1, brass[4]);
    });
    out.draw([](canvas& c) {  // moss in the joints
        for (int i = 0; i < 10; ++i)
            c.box(int(speck(i, 8) * 13), int(speck(i, 9) * 13), 2, 1, moss[3 + i % 2]);
    });
}

// What grows in the open, to lay where one ground ends.
void draw_plants(tile_writer& out)
{
    const legend green{{"g", moss[4]}, {"l", moss[5]}, {"d", moss[3]}, {"y", brass[5]}, {"w", linen[6]}};
    const auto grow = [&](std::string_view tuft, std::initializer_list<std::pair<int, int>> places) {
        canvas c(cell, cell);
        bool mirrored = false;
        for (const auto& [x, y] : places)
            c.draw(picture(green, tuft), x, y, std::exchange(mirrored, !mirrored));
        out.add(c);
    };
    grow("..l..\ng.l.l\n.glg.\n.dgd.", {{9, 0}, {1, 5}, {8, 11}});
    grow("l...l.\n.g.l..\ngdgdg.\n.ddd..", {{1, 1}, {10, 6}, {3, 11}});
    grow(".w...\nwyw..\n.g.w.\n.gwyw\n..gg.", {{1, 1}, {9, 10}});
}

// A colour and a shape, never a word.
void draw_signs(tile_writer& out)
{
    const auto board = [&](const ramp& ground, std::string_view sign, rgba mark) {
        canvas c(cell, cell);
        c.box(2, 3, 12, 11, ground[4]);
        c.frame(2, 3, 12, 11, ground[2]);
        c.box(2, 3, 12, 1, ground[5]);
        c.draw(picture({{"m", mark}}, sign), 4, 5);
        out.add(c);
    };
    board(brass, "..mm..\n..mm..\n.mmmm.\n.m..m.\nmm..mm\nmmmmmm", ink);         // danger
    board(brass, "m....m\n.mmmm.\nm.mm.m\n.mmmm.\nm....m", ink);                 // radiation
    board(crimson, ".mm.\n.mm.\nmmmm\nmmmm\n.mm.", linen[6]);                    // fire
    board(linen, "..mm..\n..mm..\nmmmmmm\nmmmmmm\n..mm..\n..mm..", crimson[4]);  // help
    board(moss, "...m..\n...mm.\nmmmmmm\n...mm.\n...m..", linen[6]);             // way out, right
    board(moss, "..m...\n.mm...\nmmmmmm\n.mm...\n..m...", linen[6]);             // way out, left
    board(brass, "...mm\n..mm.\n.mmmm\n..mm.\n.mm..\n.m...", ink);               // current
}

void draw_posters(tile_writer& out)
{
    const ramp* const inks[] = {&rust, &paint, &violet, &khaki};
    for (int i = 0; i < 4; ++i) {
        canvas c(cell, cell);
        const ramp& colours = *inks[i];
        c.box(3, 1, 10, 14, colours[4]);
        c.box(4, 2, 8, 6, colours[5]);
        c.disk(8, 7 + i % 2, 2.6, 3, colours[2]);
        c.box(4, 11, 8, 1, colours[2]);
        c.box(4, 13, 5, 1, colours[2]);
        c.box(12, 13, 1, 2, clear);
        out.add(c);
    }
}

void draw_clock(canvas& c)
{
    c.disk(8, 8, 5.5, 5.5, steel[3]);
    c.disk(8, 8, 4.4, 4.4, linen[6]);
    c.line(8, 8, 8, 5, ink);
    c.line(8, 8, 10, 9, ink);
}

void draw_floor_plan(canvas& c)
{
    c.box(1, 3, 14, 10, linen[5]);
    c.frame(1, 3, 14, 10, wood[3]);
    c.line(3, 10, 8, 6, crimson[4]);
    c.line(8, 6, 12, 8, crimson[4]);
    c.box(10, 5, 3, 2, moss[4]);
}

}

void draw_indoor_details(indoor_tiles& set)
{
    tile_writer on_floors(set, 24 * columns);
    draw_stains(on_floors);
    draw_cables(on_floors);
    draw_litter(on_floors);
    draw_plants(on_floors);

    tile_writer on_walls(set, 32 * columns);
    draw_signs(on_walls);
    draw_posters(on_walls);
    on_walls.draw(draw_clock);
    on_walls.draw(draw_floor_plan);
}
