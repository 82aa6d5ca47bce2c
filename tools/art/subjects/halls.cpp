// Factories, barracks, sawmills and other houses outside the city. The door of each frame stands where the game puts the way in.

#include "album.h"
#include "growth.h"
#include "ironwork.h"
#include "masonry.h"
#include "weathering.h"

namespace halls {

namespace {

constexpr ramp old_rust = faded(rust, earth, 0.45);

// Comes last in each drawing of these halls, because the outline has to follow the finished
// silhouette. dull runs before it, so the stone[0] line itself keeps its full colour.
void edge(canvas& c)
{
    dull(c);
    c.outline(stone[0]);
}

// Builds the shaft from tubes one pixel high so that it can widen downwards. With width 14, top 2
// and foot 76, half is 5 at the top, 6 from y = 27 and 7 from y = 52, so the shaft grows from 10
// to 14 pixels. The product comes before the integer division; the other way round the quotient
// would stay 0.
void stack(canvas& c, int x, int top, int foot, const ramp& colours, int width = 14)
{
    for (int y = top; y < foot; ++y) {
        const int half = width / 2 - 2 + (y - top) * 3 / std::max(1, foot - top);
        c.tube(x - half, y, half * 2, 1, colours, 1, 5);
    }
    for (int band = 0; band < 2; ++band)
        c.tube(x - width / 2 + 1, top + 4 + band * 10, width - 2, 4, crimson, 2, 4);
    // The mouth is two ellipses, the ink one smaller; what is left of the bright one forms the
    // lip, so their order matters.
    c.disk(x, top, width / 2.0 - 1, 2, colours[5]);
    c.disk(x, top, width / 2.0 - 2.5, 1, ink);
}

// Mixes the parts of a works by remainders, so a non-negative frame picks a valid entry in each
// table and the mix of wall, trim and roof shape repeats after 12 frames. Wall and roof shape go
// together, since 4 is even: frame 5 gives plaster, steel trim and a ridge, frame 6 sheet metal,
// paint and a saw roof. The roof's seed moves with the frame.
block_look workshop(int frame)
{
    const surface_of walls[] = {bricks(brick, 1), plaster(linen, brick, 2), sheet_metal(paint, 3), bricks(stone, 4)};
    const ramp* frames[] = {&paint, &wood, &steel};
    block_look look{walls[frame % 4], sheet_metal(steel, 5 + std::uint32_t(frame)), stone, *frames[frame % 3],
        frame % 2 ? roof_kind::ridge : roof_kind::saw, 48, {14, 14, 22, 26}};
    look.lamp = true;
    return look;
}

// A raised strip of glass, which lit the benches below it.
void roof_lantern(canvas& c, int x, int foot, int width)
{
    c.box(x + 3, foot, width, 4, with_alpha(ink, 110));
    cuboid(c, x, foot, width, 18, 12, steel, 4);
    // The 30 is the sum of the 18 and 12 given to cuboid above, so these numbers have to change
    // together.
    c.each(x, foot - 30, width, 17, sheet_metal(old_rust, c.seed()));
    c.box(x, foot - 30, width, 1, rust[5]);
    // Panes are 11 wide with a gap of 2, and the test keeps the last one inside the lantern. For x
    // = 30 and width 96 they start at 33, 46 and so on up to 111, seven in all.
    for (int left = x + 3; left + 11 < x + width; left += 13)
        window(c, left, foot - 10, 11, 8, steel, speck(left, 1, c.seed()) < 0.5 ? pane::dark : pane::broken);
}

// Steel steps from the yard up to the roof.
void outside_stair(canvas& c, int x, int top)
{
    const int foot = c.height() - 3, steps = (foot - top) / 4;
    for (int step = 0; step < steps; ++step) {
        // Integer division makes the treads move sideways unevenly: steps 0 to 5 are shifted by 0,
        // 0, 2, 4, 4 and 6 pixels, while each rises by 4. Starting steps / 2 to the left spreads
        // the flight around x.
        const int left = x + step * 2 / 3 * 2 - steps / 2, y = foot - step * 4;
        c.box(left, y + 1, 12, 3, with_alpha(ink, 120));
        // Steps 5, 12, 19 and so on are rusty, but just in their lower row, as the next box lays
        // bright steel over the upper one.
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
    // Needs from to be well below to. The valve sits at two thirds of the run: 12 to 54 puts it at
    // 40.
    const int foot = c.height(), valve = from + (to - from) * 2 / 3;
    pipe(c, from, foot - 12, to, foot - 12, 5, number % 2 ? rust : steel);
    // The second leg starts 5 before the end, which is its own width, so that it finishes flush
    // with the pipe.
    for (const int end : {from, to - 5})
        pipe(c, end, foot - 12, end, foot - 4, 5, number % 2 ? rust : steel);
    wheel_valve(c, valve, foot - 14, 4, crimson);
}

// Where the doors stand, frame by frame; -1 has none.
constexpr int factory_doors[] = {48, 34, 34, -1, 26, 72, -1, -1, 120}, large_factory_doors[] = {150, 115, 96, 224, 150};

void factory(canvas& c, int frame)
{
    // The table is read without a check, so a tenth frame needs a tenth entry. flat_factory reads
    // the same table, and a changed number moves the door in both.
    const int door = factory_doors[frame];
    block(c, workshop(frame), door, frame % 3 ? -1 : 90, 30);
    grass_at_the_wall(c, door);
    // Frames divisible by 3 have a gate at 90 and no room for pipes. The others get the longer
    // free side: door 34 leaves 64 to 150, door 120 leaves 12 to 102, and without a door the pipe
    // runs from 12 to 150.
    if (frame % 3)
        dress_works(c, frame, door > 80 || door < 0 ? 12 : door + 30, door > 80 ? door - 18 : 150);
    edge(c);
}

// The same works under a flat roof, with a lantern along it and an outside stair.
void flat_factory(canvas& c, int frame)
{
    const int door = factory_doors[frame];
    // The shifted frame gives this hall other walls than factory has under the same number. Roof
    // shape and covering are then replaced, because workshop itself yields just ridge or saw.
    block_look look = workshop(frame + 1);
    look.top = roof_kind::flat;
    look.roof = tar_paper(stone, c.seed());
    block(c, look, door);
    roof_lantern(c, 30, 48, 96);
    // The stair stands around x = 128 and would cover the door at 120. Frames without a door hold
    // -1, pass the test and get their stair.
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
    // The gate takes 24 to 71. The leftmost door in the table is at 96, so the two stay apart;
    // keep that in mind when adding a frame.
    block(c, look, door, 24, 48);
    stack(c, 246 - frame * 12, 2, 76, brick);
    grass_at_the_wall(c, door);
    edge(c);
}

// Both views draw the body first and then share the tower, which is centred on the canvas and has
// to come after the roof to stand in front of it.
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
        // The remainder boards up every third window, starting with the second: 16, 68 and 94 are
        // broken, 42 and 120 boarded.
        for (int x = 16; x < w - 20; x += 26)
            window(c, x, h - 36, 10, 20, wood, x % 3 ? pane::broken : pane::boarded);
    }
    // The tower and its dome.
    const int x = w / 2;
    // The lambda receives canvas coordinates, so the last three columns, x + 6 to x + 8, can be
    // painted as the shaded side of the tower.
    c.each(x - 9, 22, 18, 26, [&, wall = planks(linen, 25)](int i, int j) { return i > x + 5 ? linen[2] : wall(i, j); });
    c.box(x - 3, 30, 6, 12, ink);
    c.ball(x, 15, 10, 9, brass, 0.15, 0.95);
    c.polygon({{x - 5.0, 9}, {double(x), 1}, {x + 5.0, 9}}, brass[4]);
    c.box(x - 1, 0, 2, 6, brass[6]);
    c.box(x - 3, 2, 6, 1, brass[6]);
    edge(c);
}

}

void draw(album& art)
{
    // Lighter than any grass beside them.
    static constexpr ramp grey_boards = faded(stone, linen, 0.35), old_slates = faded(wool, stone, 0.5);
    // Registers a hall that looks the same in each frame. The inner lambda copies its values,
    // since look may refer to a temporary that is gone once this call ends. A position of -1 means
    // no door or no gate.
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
    plain(
        "s_cargo_train_building", {bricks(brick, 18), sheet_metal(old_rust, 19), stone, wood, roof_kind::ridge, 48}, -1, 40, 80);
    plain("s_house_burnt",
        {planks(grey_boards, 20), shingles(old_slates, 21), bark, bark, roof_kind::ridge, 32, {11, 11, 18}, {0.1, 0.9, 0}}, 32);
    plain("s_house_diagonale", {planks(wood, 22), shingles(brick, 23), wood, linen, roof_kind::ridge, 34, {11, 11, 18}}, 32);
    plain("s_house_container", {sheet_metal(blue, 24), sheet_metal(blue, 25), steel, steel, roof_kind::flat, 28, {10, 10}}, 24);
    art.draw("s_house5x3", [](canvas& c, int frame) {
        const ramp* walls[] = {&paint, &linen, &khaki};
        // Wall colours and door positions are both indexed by frame and have three entries each,
        // so a new frame needs one more in both.
        block(c, {planks(*walls[frame], 28), sheet_metal(old_rust, 29), wood, linen, roof_kind::ridge, 36, {11, 12, 18}},
            std::array{62, 41, 18}[std::size_t(frame)]);
        edge(c);
    });
    for (int i = 0; i < 7; ++i) {
        const ramp* walls[] = {&bark, &grey_boards, &wood, &khaki};
        const ramp* roofs[] = {&brick, &stone, &moss, &bark};
        // i = 0 becomes s_house_dark2, the rest s_house_dark_d1 to d6. Odd numbers are log houses
        // and so meet just grey_boards and khaki; even ones are planks in bark or wood. For i = 5
        // that gives grey logs, a stone roof, paint trim and the door at 52.
        plain(i ? "s_house_dark_d" + std::to_string(i) : "s_house_dark2",
            {i % 2 ? logs(*walls[i % 4], 30) : planks(*walls[i % 4], 31), shingles(*roofs[i % 4], 32 + std::uint32_t(i)), bark,
                i % 3 ? paint : linen, roof_kind::ridge, 31, {11, 11, 18}, {0.4, 0.4, 0}, false, 0.4},
            std::array{24, 30, 44, 12, 24, 52, 34}[std::size_t(i)]);
    }
    for (const std::string name : {"1", "2", "4", "5", "6", "7"})
        plain("s_sawmill" + name,
            {planks(bark, 40 + seed_of(name) % 9), sheet_metal(name == "4" || name == "6" ? old_rust : steel, 41), wood, wood,
                name == "5" ? roof_kind::saw : roof_kind::ridge, 42},
            24, name == "1" ? -1 : 60, 40);
    plain("s_sawmill_3", {planks(bark, 42), sheet_metal(steel, 43), wood, wood, roof_kind::ridge, 32}, 24);

    plain("s_ind_oil_casello",
        {plaster(linen, brick, 58), tar_paper(stone, 59), rust, steel, roof_kind::flat, 34, {12, 11, 18, 26}}, 14);
    plain("s_ind_crimson_trader",
        {plaster(linen, brick, 60), tar_paper(stone, 61), crimson, steel, roof_kind::flat, 34, {12, 11, 18, 26}, {0, 0, 1}, false,
            0},
        14);

    art.draw("s_church_front", [](canvas& c, int) { church(c, true); });
    art.draw("s_church_lato", [](canvas& c, int) { church(c, false); });
}

}
