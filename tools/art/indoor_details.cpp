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

// Each kind of litter has several looks, of which its cell chooses one (`strewn` in worldgen/templates/indoor_tiles.h).
constexpr int looks = 6;

// A piece that lies flat: lit above, and dark below where it throws a shadow.
void lay(canvas& c, int x, int y, int width, int height, const ramp& colours, int step)
{
    c.box(x, y + 1, width, height, with_alpha(ink, 110));
    c.box(x, y, width, height, colours[step]);
    c.box(x, y, width, 1, colours[step + 1]);
}

// Calls `put(x, y, i)` for places around the middle of a look's heap. The first ones lie closest together.
template <typename Put> void heap(int look, int count, std::uint32_t seed, Put put)
{
    const double x = 5 + 5 * speck(look, 0, seed), y = 5 + 5 * speck(look, 1, seed), wide = look % 2 ? 1.3 : 0.8;
    for (int i = count - 1; i >= 0; --i) {
        const double way = 2.4 * i + look, out = 7 * std::sqrt(double(i) / count);
        put(std::clamp(int(x + wide * out * std::cos(way)), 0, 12), std::clamp(int(y + out * std::sin(way) / wide), 0, 12), i);
    }
}

void rubble(canvas& c, int look)
{
    heap(look, 5 + look % 3 * 3, 10, [&](int x, int y, int i) {
        const ramp& colours = look % 3 == 1 && i % 2 ? brick : stone;
        lay(c, x, y, i < 2 ? 4 : 2, i < 3 ? 2 : 1, colours, 3 - i % 2);
    });
    if (look % 3 == 2)
        lay(c, 2, look == 2 ? 11 : 3, 11, 1, wood, 3);
}

void papers(canvas& c, int look)
{
    heap(look, 2 + look % 4, 20, [&](int x, int y, int i) {
        const bool is_newspaper = look == 3 && i == 0, is_folder = look == 4 && i == 0, is_upright = (i + look) % 2;
        if (look == 5)  // crumpled
            return lay(c, x, y, 2, 2, linen, 3 + i % 2);
        const int width = is_newspaper ? 6 : is_upright ? 3 : 4, height = is_newspaper || is_upright ? 4 : 3;
        lay(c, x, y, width, height, is_folder ? khaki : linen, 4);
        if (!is_folder)
            c.box(x + 1, y + 2, width - 2, 1, linen[is_newspaper ? 1 : 3]);
    });
}

void broken_glass(canvas& c, int look)
{
    const ramp& colours = look % 3 == 2 ? moss : lamp;  // of a bottle, or of a pane
    heap(look, 4 + look, 30, [&](int x, int y, int i) {
        c.box(x, y, 1 + i % 2, 1, colours[3 + i % 3]);
        if (i < 2) {
            c.box(x, y + 1, 2, 1, colours[3]);
            c.set(x, y, colours[5]);
        }
    });
}

// Water on a floor, with a damp rim. It mirrors the dark wall behind it, and before that the pale light of the room.
void puddle(canvas& c, int look)
{
    constexpr rgba damp = with_alpha(stone[0], 90), deep = with_alpha(mix(stone[1], paint[2], 0.5), 215),
                   pale = with_alpha(mix(stone[3], paint[3], 0.4), 205);
    const double wide = 4.6 + 1.6 * speck(look, 0, 40), high = 3 + 2 * speck(look, 1, 40), bay = 6.3 * speck(look, 2, 40);
    const auto depth = [&](int x, int y) {
        const double u = (x - 7.5) / wide, v = (y - 7.5) / high;
        const double second = std::hypot(u - 0.5 * std::cos(bay), v - 0.7 * std::sin(bay)) + 0.35;
        return 1 - std::min(std::hypot(u, v), second) + 0.5 * (hills(x, y, 4, 41 + std::uint32_t(look)) - 0.5);
    };
    c.each(0, 0, cell, cell, [&](int x, int y) {
        const double here = depth(x, y);
        return here < -0.14 ? clear : here < 0.08 ? damp : depth(x, y - 2 - x / 3 % 2) < 0.08 ? deep : pale;
    });
}

void casings(canvas& c, int look)
{
    heap(look, 3 + look, 50, [&](int x, int y, int i) {
        const bool is_shell = look % 3 == 2, is_upright = (i + look) % 3 == 0;
        c.box(x, y, is_upright ? 1 : 3, is_upright ? 2 : 1, is_shell ? crimson[3] : brass[3 + i % 2]);
        c.set(x, y, brass[5]);
    });
}

void moss_in_joints(canvas& c, int look)
{
    heap(look, 7 + look, 60, [&](int x, int y, int i) { c.box(x, y, i < 4 ? 3 : 2, 1 + (i < 2), moss[i < 3 ? 4 : 3]); });
}

void draw_litter(indoor_tiles& set)
{
    constexpr int first = 780, first_of_others = first + 2 * columns;
    for (int look = 0; look < looks; ++look) {
        tile_writer out(set, look ? first_of_others + (look - 1) * columns : first);
        for (const auto& kind : {rubble, papers, broken_glass, puddle, casings, moss_in_joints}) {
            canvas c(cell, cell);
            kind(c, look);
            out.add(c);
        }
    }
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
    draw_litter(set);
    tile_writer behind_the_litter(set, 786);
    draw_plants(behind_the_litter);

    tile_writer on_walls(set, 32 * columns);
    draw_signs(on_walls);
    draw_posters(on_walls);
    on_walls.draw(draw_clock);
    on_walls.draw(draw_floor_plan);
}
