// Camps, workshops, factories and barracks. The door of each frame stands where the game puts the way in.

#include "album.h"
#include "growth.h"
#include "ironwork.h"
#include "masonry.h"
#include "weathering.h"

namespace {

void edge(canvas& c) { c.outline(stone[0]); }

void stack(canvas& c, int x, int top, int foot, const ramp& colours, int width = 14)
{
    for (int y = top; y < foot; ++y) {
        const int half = width / 2 - 2 + (y - top) * 3 / std::max(1, foot - top);
        c.tube(x - half, y, half * 2, 1, colours, 1, 5);
    }
    for (int band = 0; band < 2; ++band)
        c.tube(x - width / 2 + 1, top + 4 + band * 10, width - 2, 4, crimson, 2, 4);
    c.disk(x, top, width / 2.0 - 1, 2, colours[5]);
    c.disk(x, top, width / 2.0 - 2.5, 1, ink);
}

block_look workshop(int frame)
{
    const surface_of walls[] = {bricks(brick, 1), plaster(linen, brick, 2), sheet_metal(paint, 3), bricks(stone, 4)};
    const ramp* frames[] = {&paint, &wood, &steel};
    block_look look{walls[frame % 4], sheet_metal(steel, 5 + std::uint32_t(frame)), stone, *frames[frame % 3],
        frame % 2 ? roof_kind::ridge : roof_kind::saw, 48, 14, 14, 22, 26};
    look.lamp = true;
    return look;
}

// A raised strip of glass, which lit the benches below it.
void roof_lantern(canvas& c, int x, int foot, int width)
{
    c.box(x + 3, foot, width, 4, with_alpha(ink, 110));
    cuboid(c, x, foot, width, 18, 12, steel, 4);
    c.each(x, foot - 30, width, 17, sheet_metal(rust, c.seed()));
    c.box(x, foot - 30, width, 1, rust[5]);
    for (int left = x + 3; left + 11 < x + width; left += 13)
        window(c, left, foot - 10, 11, 8, steel, speck(left, 1, c.seed()) < 0.5 ? pane::dark : pane::broken);
}

// Steel steps from the yard up to the roof.
void outside_stair(canvas& c, int x, int top)
{
    const int foot = c.height() - 3, steps = (foot - top) / 4;
    for (int step = 0; step < steps; ++step) {
        const int left = x + step * 2 / 3 * 2 - steps / 2, y = foot - step * 4;
        c.box(left, y + 1, 12, 3, with_alpha(ink, 120));
        c.box(left, y, 12, 2, step % 7 == 5 ? rust[3] : steel[4]);
        c.box(left, y, 12, 1, steel[5]);
        if (step % 3 == 0)
            c.box(left + 11, y - 10, 1, 10, steel[3]);
    }
    c.line(x - steps / 2 + 11, foot - 11, x + steps * 2 / 3 - steps / 2 + 12, top - 8, brass[4]);
}

// A pipe with a valve runs along the free part of the front, to the left or right of the door.
void dress_works(canvas& c, int number, int from, int to)
{
    const int foot = c.height(), valve = from + (to - from) * 2 / 3;
    pipe(c, from, foot - 12, to, foot - 12, 5, number % 2 ? rust : steel);
    for (const int end : {from, to - 5})
        pipe(c, end, foot - 12, end, foot - 4, 5, number % 2 ? rust : steel);
    wheel_valve(c, valve, foot - 14, 4, crimson);
}

// Where the doors stand, frame by frame; -1 has none.
constexpr int factory_doors[] = {48, 34, 34, -1, 26, 72, -1, -1, 120}, large_factory_doors[] = {150, 115, 96, 224, 150};

void factory(canvas& c, int frame)
{
    const int door = factory_doors[frame];
    block(c, workshop(frame), door, frame % 3 ? -1 : 90, 30);
    grass_at_the_wall(c, door);
    if (frame % 3)
        dress_works(c, frame, door > 80 || door < 0 ? 12 : door + 30, door > 80 ? door - 18 : 150);
    edge(c);
}

// The same works under a flat roof, with a lantern along it and an outside stair.
void flat_factory(canvas& c, int frame)
{
    const int door = factory_doors[frame];
    block_look look = workshop(frame + 1);
    look.top = roof_kind::flat;
    look.roof = tar_paper(stone, c.seed());
    block(c, look, door);
    roof_lantern(c, 30, 48, 96);
    if (door < 100)
        outside_stair(c, 128, 62);
    grass_at_the_wall(c, door);
    edge(c);
}

void large_factory(canvas& c, int frame)
{
    const int door = large_factory_doors[frame];
    block_look look = workshop(frame + 2);
    look.front = 62;
    block(c, look, door, 24, 48);
    stack(c, 246 - frame * 12, 2, 76, brick);
    grass_at_the_wall(c, door);
    edge(c);
}

void tank(canvas& c, const ramp& colours, bool ladder = true)
{
    const int w = c.width(), h = c.height();
    const double top = w * 0.2;
    c.tube(1, int(top), w - 2, h - int(top) - 6, colours, 1, 5);
    c.disk(w / 2.0, h - 6, w / 2.0 - 1, top * 0.45, colours[2]);
    c.tube(1, int(top), w - 2, h - int(top) - 6, colours, 1, 5);
    c.disk(w / 2.0, top, w / 2.0 - 1, top - 2, colours[5]);
    c.disk(w / 2.0, top + 1, w / 2.0 - 4, top - 4, colours[4]);
    c.disk(w / 2.0, top, 4, 2.5, colours[2]);
    for (int y = int(top) + 10; y < h - 12; y += 14)
        c.tube(1, y, w - 2, 1, colours, 0, 3);
    corrode(c, 0, 0, w, h, 0.4);
    streaks(c, 1, int(top * 1.8), w - 2, h / 2, ink, 0.35, c.seed());
    // The lid has caved in at its far edge, and a vent stands askew.
    c.each(w / 2, 0, w / 2, int(top * 1.3), [&](int x, int y) {
        const double torn =
            std::hypot((x - w * 0.72) / (w * 0.2), (y - top * 0.4) / (top * 0.7)) + 0.5 * hills(x, y, 3, c.seed());
        if (torn < 1.1 && y < top * 0.55)
            c.set(x, y, clear);
        return !c.filled(x, y) || torn > 1.3 ? clear : torn > 1.1 ? rust[3] : ink;
    });
    c.line(w * 0.24, top, w * 0.17, 2, steel[2], 3);
    c.line(w * 0.24 - 1, top, w * 0.17 - 1, 2, steel[4]);
    if (ladder) {
        const int x = w * 2 / 3;
        c.box(x, int(top), 1, h - int(top) - 4, steel[5]);
        c.box(x + 5, int(top), 1, h - int(top) - 4, steel[5]);
        for (int y = int(top) + 2; y < h - 5; y += 4)
            c.box(x + 1, y, 4, 1, steel[4]);
    }
    edge(c);
}

// A mast of struts, narrower at the top.
void lattice(canvas& c, const ramp& colours, double foot_width, double top_width, bool lit)
{
    const int w = c.width(), h = c.height();
    const auto half = [&](double y) { return (top_width + (foot_width - top_width) * y / h) / 2; };
    for (int y = 6; y < h - 8; y += 12) {
        c.line(w / 2.0 - half(y), y, w / 2.0 + half(y + 12), y + 12, colours[2]);
        c.line(w / 2.0 + half(y), y, w / 2.0 - half(y + 12), y + 12, colours[3]);
        c.line(w / 2.0 - half(y), y, w / 2.0 + half(y), y, colours[4]);
    }
    c.line(w / 2.0 - half(4), 4, w / 2.0 - half(h), h - 2, colours[5], 2);
    c.line(w / 2.0 + half(4), 4, w / 2.0 + half(h) - 1, h - 2, colours[2], 2);
    if (lit)
        c.box(w / 2 - 1, 1, 3, 3, crimson[5]);
}

void church(canvas& c, bool front_view)
{
    const int w = c.width(), h = c.height();
    if (front_view) {
        gable_house(c, 10, h, w - 20, 44, 30, 34, planks(linen, 21), shingles(moss, 22), wood);
        sill(c, 14, h - 5, w - 28, stone);
        for (const int x : {20, w - 30})
            window(c, x, h - 36, 10, 20, wood, pane::broken);
        door(c, w / 2 - 10, h, wood, false, 20, 30);
    } else {
        front(c, 6, h - 44, w - 12, 44, planks(linen, 23));
        sill(c, 6, h - 5, w - 12, stone);
        ridge_roof(c, 2, 40, w - 4, h - 82, shingles(moss, 24), wood);
        for (int x = 16; x < w - 20; x += 26)
            window(c, x, h - 36, 10, 20, wood, x % 3 ? pane::broken : pane::boarded);
    }
    // The tower and its dome.
    const int x = w / 2;
    c.each(x - 9, 22, 18, 26, [&, wall = planks(linen, 25)](int i, int j) { return i > x + 5 ? linen[2] : wall(i, j); });
    c.box(x - 3, 30, 6, 12, ink);
    c.ball(x, 15, 10, 9, brass, 0.15, 0.95);
    c.polygon({{x - 5.0, 9}, {double(x), 1}, {x + 5.0, 9}}, brass[4]);
    c.box(x - 1, 0, 2, 6, brass[6]);
    c.box(x - 3, 2, 6, 1, brass[6]);
    edge(c);
}

void watchtower(canvas& c, int)
{
    const int w = c.width();
    lattice(c, wood, w - 12, w - 18, false);
    c.box(4, 20, w - 8, 16, wood[2]);
    c.each(4, 22, w - 8, 14, [wall = planks(olive, 26)](int x, int y) { return wall(x, y); });
    c.box(6, 12, w - 12, 10, ink);
    c.box(6, 12, 2, 10, wood[4]);
    c.box(w - 8, 12, 2, 10, wood[2]);
    // A hipped roof that has lost a sheet, an aerial, and a camouflage net that hangs over the rail.
    c.polygon({{1.0, 16}, {4.0, 5}, {w - 4.0, 5}, {w - 1.0, 16}}, steel[3]);
    c.polygon({{1.0, 16}, {14.0, 8}, {w - 14.0, 8}, {w - 1.0, 16}}, steel[4]);
    c.box(14, 7, w - 28, 1, steel[5]);
    c.box(1, 15, w - 2, 2, steel[2]);
    corrode(c, 0, 0, w, 36, 0.45);
    for (int y = 5; y < 11; ++y)
        c.erase(w - 13 + (y - 5) / 2 * 2, y, w, 1);
    c.line(9, 9, 7, 0, steel[5]);
    c.each(1, 23, 17, 28,
        [&](int x, int y) { return y < 52 - x - 12 * hills(x, 0, 2, 27) ? moss[2 + int(3 * hills(x, y, 2, 28))] : clear; });
    c.disk(w - 14, 20, 3, 3, lamp[6]);
    edge(c);
}

void lighthouse(canvas& c, int)
{
    constexpr int x = 48, gallery = 48, foot = 186;
    const auto half_at = [](int y) { return 13 + (y - gallery) / 12; };
    c.disk(x, foot - 1, 27, 6, stone[1]);
    c.disk(x, foot - 3, 27, 6, stone[4]);
    for (int y = gallery; y < foot - 2; ++y) {
        const int half = half_at(y);
        const ramp& colours = (y - gallery) / 27 % 2 ? linen : crimson;
        c.tube(x - half, y, half * 2, 1, colours, 1, 5);
        for (int i = x - half + 2; i < x + half - 2; ++i)  // where paint has come off, bricks show
            if (clouds(i, y * 0.8, 11, 5) > 0.64)
                c.set(i, y, brick[(i > x + half / 2 ? 2 : 4) - (y % 3 == 0)]);
    }
    for (const int side : {-1, 1})  // rust has run down from the gallery
        streaks(c, x + side * 8 - 4, gallery, 9, 34, rust[2], 0.5, std::uint32_t(side + 3));

    c.box(x - 18, gallery - 4, 36, 3, steel[5]);
    c.box(x - 18, gallery - 1, 36, 3, steel[2]);
    c.box(x - 9, gallery - 24, 18, 20, lamp[1]);
    c.disk(x, gallery - 13, 7, 8, lamp[3]);
    c.disk(x, gallery - 13, 4.5, 5.5, lamp[5]);
    c.disk(x - 0.5, gallery - 14, 2, 3, lamp[6]);
    for (const int bar : {-9, -4, 3, 8})
        c.box(x + bar, gallery - 24, 1, 20, steel[bar < 0 ? 5 : 3]);
    c.box(x - 18, gallery - 11, 36, 1, steel[5]);  // the rail
    for (int post = -18; post < 18; post += 5)
        c.box(x + post, gallery - 11, 1, 8, steel[4]);
    canvas dome(c.width(), gallery - 24);
    dome.ball(x, gallery - 24, 12, 9, crimson, 0.2, 0.9);
    c.draw(dome, 0, 0);
    c.box(x - 12, gallery - 25, 24, 3, steel[4]);
    c.box(x - 12, gallery - 25, 24, 1, steel[6]);
    c.box(x - 1, gallery - 38, 2, 6, steel[5]);

    for (const int y : {76, 106, 136})
        window(c, x - 4, y, 8, 11, steel, pane::broken);
    door(c, x - 7, foot, wood, false, 14, 24);
    c.box(x - 9, foot, 18, 2, stone[5]);
    ivy(c, x - 28, 118, 54, 70, pine, 0.6);
    edge(c);
}

void manhole(canvas& c, bool open)
{
    c.disk(8, 8, 7.6, 7.2, steel[1]);
    c.disk(8, 8, 6.4, 6, open ? ink : steel[4]);
    if (open) {
        for (int y = 4; y < 13; y += 3)
            c.box(6, y, 4, 1, steel[4]);
        return;
    }
    for (int y = 3; y < 14; y += 3)
        for (int x = 3; x < 14; x += 3)
            if (c.get(x, y) == steel[4])
                c.box(x, y, 2, 1, steel[2]);
    c.box(4, 7, 2, 2, ink);
    c.box(10, 7, 2, 2, ink);
}

void tube_piece(canvas& c, bool down, bool up, bool left, bool right)
{
    const int w = c.width(), h = c.height(), y = h - 11, x = w / 2 - 4;
    if (left || right)
        c.tube(left ? 0 : x, y, left && right ? w : left ? x + 8 : w - x, 9, rust, 1, 5, false);
    if (up)
        c.tube(x, 0, 9, y + 4, rust, 1, 5);
    if (down)
        c.tube(x, y, 9, h - y, rust, 1, 5);
    c.box(x - 1, y - 1, 11, 2, steel[4]);
    c.box(x - 1, y + 8, 11, 2, steel[2]);
}

// A piece of a long pipe, which runs on in its neighbours.
void level_pipe(canvas& c, int state)
{
    const int w = c.width(), h = c.height(), top = h - 11;
    tube_piece(c, false, false, true, true);
    corrode(c, 0, top, w, 9, 0.2);
    switch (state) {
    case 1:  // it drips
        c.box(7, top + 4, 3, 2, ink);
        c.box(8, top + 6, 1, 4, rot[4]);
        c.disk(8.5, h - 1.5, 4, 1.2, rot[3]);
        break;
    case 2:  // patched with a sleeve
        c.tube(3, top - 1, 8, 11, steel, 2, 5, false);
        rivets(c, 3, top, 8, 9, steel);
        break;
    case 3:  // moss has settled on it
        c.each(0, top - 1, w, 6,
            [&](int x, int y) { return y - top + 1 < 6 * hills(x, 0, 5, c.seed()) - 1 ? moss[y < top + 1 ? 4 : 3] : clear; });
        break;
    case 4:  // its lagging hangs down
        c.tube(18, top - 1, 12, 11, linen, 1, 4, false);
        c.polygon({{20, h - 3.0}, {28, h - 3.0}, {26, h - 0.0}, {23, h - 1.0}}, linen[2]);
        break;
    default: break;
    }
}

}

void halls(album& art)
{
    const auto plain = [&](const std::string& name, const block_look& look, int door_at = -1, int gate_at = -1,
                           int gate_width = 0) {
        art.draw(name, [=](canvas& c, int) {
            block(c, look, door_at, gate_at, gate_width);
            edge(c);
        });
    };
    art.draw("s_factory", factory);
    art.draw("s_factory_diagonale2", flat_factory);
    art.draw("s_factory_big", large_factory);
    plain("s_mil_hangar", {sheet_metal(olive, 8), sheet_metal(olive, 9), moss, olive, roof_kind::ridge, 52}, -1, 50, 76);
    plain("s_mil_building", {plaster(olive, stone, 10), tar_paper(stone, 11), stone, olive, roof_kind::flat, 52}, 72);
    plain("s_mil_house", {plaster(olive, stone, 12), shingles(moss, 13), stone, olive, roof_kind::ridge, 34}, 40);
    plain("s_lab_building_quest", {plaster(linen, stone, 14), tar_paper(stone, 15), steel, lamp, roof_kind::flat, 44}, 56);
    plain("s_cargo_train_building", {bricks(brick, 18), sheet_metal(rust, 19), stone, wood, roof_kind::ridge, 48}, -1, 40, 80);
    plain("s_house_burnt", {planks(wool, 20), shingles(wool, 21), bark, bark, roof_kind::ridge, 32, 11, 11, 18, 24, 0.1, 0.9, 0},
        32);
    plain("s_house_diagonale", {planks(wood, 22), shingles(brick, 23), wood, linen, roof_kind::ridge, 34, 11, 11, 18, 24}, 32);
    plain("s_house_container", {sheet_metal(blue, 24), sheet_metal(blue, 25), steel, steel, roof_kind::flat, 28, 10, 10, 20, 24},
        24);
    art.draw("s_house5x3", [](canvas& c, int frame) {
        const ramp* walls[] = {&paint, &linen, &khaki};
        block(c, {planks(*walls[frame], 28), sheet_metal(rust, 29), wood, linen, roof_kind::ridge, 36, 11, 12, 18, 24},
            std::array{62, 41, 18}[std::size_t(frame)]);
        edge(c);
    });
    for (int i = 0; i < 7; ++i) {
        const ramp* walls[] = {&bark, &wool, &wood, &khaki};
        const ramp* roofs[] = {&brick, &stone, &moss, &bark};
        plain(i ? "s_house_dark_d" + std::to_string(i) : "s_house_dark2",
            {i % 2 ? logs(*walls[i % 4], 30) : planks(*walls[i % 4], 31), shingles(*roofs[i % 4], 32 + std::uint32_t(i)), bark,
                i % 3 ? paint : linen, roof_kind::ridge, 31, 11, 11, 18, 24, 0.4, 0.4, 0, false, 0.4},
            std::array{24, 30, 44, 12, 24, 52, 34}[std::size_t(i)]);
    }
    for (const std::string name : {"1", "2", "4", "5", "6", "7"})
        plain("s_sawmill" + name,
            {planks(bark, 40 + seed_of(name) % 9), sheet_metal(name == "4" || name == "6" ? rust : steel, 41), wood, wood,
                name == "5" ? roof_kind::saw : roof_kind::ridge, 42},
            24, name == "1" ? -1 : 60, 40);
    plain("s_sawmill_3", {planks(bark, 42), sheet_metal(steel, 43), wood, wood, roof_kind::ridge, 32}, 24);

    plain("s_ind_oil_casello",
        {plaster(linen, brick, 58), tar_paper(stone, 59), rust, steel, roof_kind::flat, 34, 12, 11, 18, 26}, 14);
    plain("s_ind_crimson_trader",
        {plaster(linen, brick, 60), tar_paper(stone, 61), crimson, steel, roof_kind::flat, 34, 12, 11, 18, 26, 0, 0, 1, false, 0},
        14);

    art.draw("s_church_front", [](canvas& c, int) { church(c, true); });
    art.draw("s_church_lato", [](canvas& c, int) { church(c, false); });
    for (const std::string name : {"s_mil_tower", "s_mil_tower_no_solid"})
        art.draw(name, watchtower);
    art.draw("s_faro", lighthouse);
    art.draw("s_ind_tank1", [](canvas& c, int) { tank(c, linen); });
    art.draw("s_cisterna", [](canvas& c, int) { tank(c, steel); });
    art.draw("s_sawmill_torre_acqua", [](canvas& c, int) {
        canvas top(56, 52, c.seed());
        tank(top, wood, false);
        for (const int x : {8, 24, 44})
            c.line(x, 48, x + (x > 28 ? 4 : -4), 94, wood[x > 28 ? 2 : 4], 3);
        c.line(6, 90, 46, 56, wood[3], 2);
        c.line(48, 90, 8, 56, wood[2], 2);
        c.draw(top, 0, 0);
        edge(c);
    });
    art.draw("s_tower_radio_1", [](canvas& c, int) {
        lattice(c, crimson, 52, 10, true);
        c.disk(22, 40, 7, 8, linen[5]);
        c.disk(20, 40, 4, 5, linen[3]);
        edge(c);
    });

    for (const std::string name : {"s_tombino_city_subway", "s_tombino_mw_bunker"})
        art.draw(name, [name](canvas& c, int) { manhole(c, name != "s_tombino_city_subway"); });
    const auto pipe = [&](const std::string& name, bool down, bool up, bool left, bool right) {
        art.draw("s_tubo_" + name, [=](canvas& c, int) { tube_piece(c, down, up, left, right); });
    };
    pipe("verticale1", true, true, false, false);
    art.draw("s_tubo_orizzontale1", level_pipe);
    pipe("dx_giu", true, false, false, true);
    pipe("dx_su", false, true, false, true);
    pipe("sx_giu", true, false, true, false);
    pipe("sx_su", false, true, true, false);
}
