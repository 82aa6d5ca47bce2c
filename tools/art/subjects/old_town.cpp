// The old town: rows of narrow houses, each with its own plaster, height and roof, and shops at street level.

#include "album.h"
#include "facades.h"
#include "growth.h"
#include "ironwork.h"
#include "rooftops.h"
#include "ruins.h"
#include "storeys.h"
#include "weathering.h"

namespace old_town {

namespace {

// In px. A window with its sill and shadow takes 20 px and starts 9 px below the top of its
// storey, so it fills the 29 exactly; a taller window needs a taller storey.
constexpr int storey = 29, street_floor = 32;

enum class crown { chimneys, dormers, turret, gable, burnt };
using enum crown;

// The ramps are held by reference and have to outlive the table. draw_house mixes its own faded
// plaster from them and leaves them as they are.
struct town_house {
    int width;
    const ramp &plaster, &roof;
    crown top;
    int lower;  // storeys less than its row has room for
    // Empty for a house without a shop, which gets plain windows from ground_floor.
    std::string_view shop;
};

struct row_of_houses {
    std::string_view name;
    std::vector<town_house> houses;
    // -1 stands for no door. draw_row then leaves out the signboard too, so the two board fields
    // count only together with a door.
    int door = -1;  // px from the left edge, where the game puts the way in
    std::string_view board = {};
    const ramp& board_colours = blue;
};

// clang-format off
const row_of_houses rows[] = {
    {"s_city_building_A_1", {{88, brass, rust, dormers, 0, "TEA"}, {72, flesh, steel, burnt, 1, "HATS"}}},
    {"s_city_building_A_2", {{104, paint, rust, turret, 0, "STAMPS"}, {96, linen, steel, gable, 0, ""}, {88, brick, rust, chimneys, 1, "BOOKS"}}, 134, "POST", blue},
    {"s_city_building_B_1", {{88, linen, steel, dormers, 0, "MILK"}, {72, olive, rust, chimneys, 0, "BUTTONS"}}},
    {"s_city_building_B_2", {{160, flesh, rust, gable, 0, "TAILOR"}}},
    {"s_city_building_B_3", {{112, khaki, rust, dormers, 0, ""}, {48, paint, steel, chimneys, 0, "JAM"}}, 58, "BAKERY", rust},
    {"s_city_building_B_4", {{72, brick, steel, chimneys, 0, "SALT"}, {88, brass, rust, turret, 0, "HONEY"}}},
    {"s_city_building_C_1", {{192, brick, rust, gable, 0, ""}}, 86, "LIBRARY", pine},
    {"s_city_building_D_1", {{112, brass, rust, turret, 0, "OPTICS"}, {88, linen, steel, burnt, 1, "RADIO"}, {136, flesh, rust, gable, 0, ""},
        {96, olive, steel, dormers, 1, "FISH"}, {144, paint, rust, dormers, 0, "FURS"}}, 280, "APTEKA", pine},
    {"s_city_building_E_1", {{80, olive, rust, chimneys, 0, "WOOL"}, {80, linen, rust, dormers, 0, "LAMPS"}}},
    {"s_city_building_E_2", {{144, crimson, steel, dormers, 0, ""}, {80, khaki, rust, chimneys, 0, "WINE"}}, 100, "TRATTORIA", crimson},
    {"s_city_building_F_1", {{72, flesh, steel, chimneys, 1, "KEYS"}, {88, brass, rust, dormers, 0, "PIANOS"}}},
    {"s_city_building_F_2", {{104, paint, rust, gable, 0, ""}, {56, linen, steel, chimneys, 0, "TOYS"}}, 60, "BRIKKO", brass},
    {"s_city_building_G_1", {{80, linen, rust, turret, 0, "CLOCKS"}, {80, brick, steel, chimneys, 1, "SOAP"}}},
    {"s_city_building_G_2", {{88, olive, steel, chimneys, 0, "COATS"}, {88, brass, rust, gable, 0, ""}, {80, flesh, rust, burnt, 1, "PIPES"}}, 120, "KAFFELUND", wood},
    {"s_city_building_H_1", {{88, khaki, rust, dormers, 0, "MAPS"}, {72, paint, steel, burnt, 1, "CAKES"}}},
    {"s_city_building_H_2", {{160, flesh, steel, turret, 0, "GLOVES"}}},
    {"s_city_building_H_3", {{72, brass, rust, chimneys, 1, "CHEESE"}, {88, linen, steel, dormers, 0, "SHIRTS"}}},
    {"s_city_building_H_4", {{72, brick, rust, chimneys, 1, "MASKS"}, {112, linen, steel, gable, 0, ""}, {72, paint, rust, dormers, 1, "VIOLINS"}}, 118, "THEATRE", violet},
    {"s_city_building_I_1", {{160, linen, steel, gable, 0, ""}}, 34, "BANK", gunmetal},
    {"s_city_building_I_2", {{80, olive, rust, chimneys, 1, "CARPETS"}, {80, flesh, rust, turret, 0, "CIGARS"}}},
    {"s_city_building_I_3", {{88, brass, rust, turret, 0, "SILVER"}, {72, brick, steel, chimneys, 1, "SHOES"}}},
    {"s_city_building_L_1", {{80, paint, steel, dormers, 0, "SEEDS"}, {80, khaki, rust, burnt, 1, "ROPES"}}},
    {"s_city_building_M_1", {{160, brick, steel, turret, 0, "PHOTOS"}}},
    {"s_city_building_N_1", {{72, linen, rust, chimneys, 1, "BROOMS"}, {88, flesh, steel, dormers, 0, "BEER"}}},
    {"s_city_building_O_1", {{88, brass, steel, dormers, 0, "CHESS"}, {72, paint, rust, chimneys, 1, "EGGS"}}},
    {"s_city_building_O_2", {{160, olive, rust, gable, 0, "HATS"}}},
    {"s_city_building_random_18x18", {{104, brick, rust, chimneys, 1, "WATCHES"}, {96, linen, steel, turret, 0, "BARBER"}, {88, brass, rust, dormers, 2, "NEWS"}}},
};
// clang-format on

// Its hood differs from storey to storey.
void tall_window(canvas& c, int x, int y, int above_street, pane look)
{
    window(c, x, y, 11, 17, linen, look);
    c.box(x - 1, y + 17, 13, 2, linen[5]);
    c.box(x - 1, y + 19, 13, 1, with_alpha(ink, 110));
    // Its rows are 3, 7, 11 and 15 px wide and stay centred on x + 5, the middle of the 11 px
    // window.
    if (above_street == 0)  // a pediment
        for (int row = 0; row < 4; ++row)
            c.box(x + 4 - row * 2, y - 5 + row, 3 + row * 4, 1, linen[row == 3 ? 3 : 5]);
    else
        c.box(x - 1, y - 2, 13, 2, linen[above_street % 2 ? 5 : 4]);
}

// Bars stand 3 px apart from the left end, so a width one above a multiple of 3 also gets a bar at
// its right end: 19 puts the last at x + 18.
void iron_balcony(canvas& c, int x, int y, int width)
{
    for (int i = x; i < x + width; i += 3)
        c.box(i, y, 1, 7, wool[1]);
    c.box(x, y, width, 1, wool[3]);
    c.box(x - 1, y + 7, width + 2, 2, linen[5]);
    c.box(x, y + 9, width, 2, with_alpha(ink, 120));
}

void storeys_of(canvas& c, int eaves, int floors)
{
    // One window for each 22 px between the edges, but at least two; the pitch then stretches to
    // use up what the division left. A house of 88 px has 76 / 22 = 3 windows at a pitch of 76 / 3
    // = 25; one of 48 px would get only 36 / 22 = 1 and is raised to 2.
    const int count = std::max(2, (c.width() - 12) / 22), pitch = (c.width() - 12) / count, middle = count / 2;
    // Half of what the windows leave free goes to the left, not counting a gap after the last one.
    // For 88 px that is (88 - 75 + 25 - 11) / 2 = 13, with 14 left over on the right.
    const int margin = (c.width() - count * pitch + pitch - 11) / 2;
    for (int floor = 0; floor < floors; ++floor) {
        // Floor 0 is the one under the eaves, while above_street counts from the bottom, so
        // pediments and balconies keep their height above the shops whatever the number of floors.
        const int y = eaves + 9 + floor * storey, above_street = floors - 1 - floor;
        for (int i = 0; i < count; ++i) {
            const pane look = pane_of(speck(i, floor, c.seed() + 5), {0.13, 0.29, 0.03});
            tall_window(c, margin + i * pitch, y, above_street, look);
        }
        // Drawn after the windows, because it stands in front of the lower part of the middle one.
        // Its 19 px are the window's 11 and 4 more on either side. With fewer than three floors
        // there is only the lower balcony.
        if (above_street == 0 || above_street == 2)
            iron_balcony(c, margin + middle * pitch - 4, y + 11, 19);
        // The top floor has the cornice above it already, so these lines start with the floor
        // below.
        if (floor)
            c.box(0, y - 7, c.width(), 1, with_alpha(ink, 70));
    }
}

void dress_front(canvas& c, int eaves, const ramp& plaster_colour)
{
    const int foot = c.height(), w = c.width();
    // Corner stones at both edges. A step of 7 raises y / 7 by exactly one, so 5 and 4 alternate
    // all the way down.
    for (const int x : {0, w - 5})
        for (int y = eaves + 6; y < foot - street_floor; y += 7)
            side_box(c, x, y, y / 7 % 2 ? 5 : 4, 6, linen);
    c.box(0, eaves + 2, w, 3, linen[5]);
    for (int x = 1; x < w - 2; x += 4)
        c.box(x, eaves + 5, 2, 2, linen[4]);
    c.box(0, eaves + 7, w, 2, with_alpha(ink, 100));
    c.box(0, foot - street_floor - 1, w, 2, linen[5]);
    c.box(0, foot - street_floor + 1, w, 2, with_alpha(ink, 110));
    const int pipe = w - 8;  // a drainpipe, and what it has done to the plaster
    c.tube(pipe, eaves + 3, 2, foot - eaves - 5, steel, 2, 5);
    c.box(pipe - 1, eaves + 30, 4, 1, rust[3]);
    // The noise breaks the rectangle around the foot of the pipe into patches; clear leaves the
    // plaster between them as it was.
    c.each(pipe - 5, foot - 26, 12, 26,
        [&](int x, int y) { return hills(x, y, 5, c.seed()) > 0.55 ? with_alpha(plaster_colour[1], 120) : clear; });
}

// Chimneys on the wall between two houses; the soot of a hundred winters has blackened their pots.
void stack(canvas& c, int x, int foot, int width, int height)
{
    // The stack gets a canvas of its own, so that the outline follows it alone and its shape can
    // be cast on the roof. The canvas ends at foot, which cuts off anything lower.
    canvas one(c.width(), foot);
    cuboid(one, x, foot, width, 4, height, brick, 4);
    one.each(x + 1, foot - height + 3, width - 2, height - 3, [&, wall = bricks(brick, 5)](int i, int j) {
        return i == x + 1 ? brick[4] : i > x + width * 2 / 3 ? mix(wall(i, j), ink, 0.35) : wall(i, j);
    });
    one.box(x - 1, foot - height - 1, width + 2, 2, brick[5]);
    // A pot is 3 px wide and the next begins 5 px on; one that would touch the right edge is left
    // out. A width of 14 gives two pots, 19 gives three.
    for (int pot = x + 1; pot + 3 < x + width; pot += 5)
        one.box(pot, foot - height - 8, 3, 5, rust[3]);
    one.outline(brick[0]);
    // The shadow goes onto the roof first, so that the stack lies over it.
    cast_on_roof(c, one, 0, foot);
    c.draw(one, 0, 0);
}

// It rises from the eaves at the corner of the house, under a cone of copper.
void corner_turret(canvas& c, int eaves, int top, const ramp& plaster_colour)
{
    constexpr int width = 30;
    // The shoulder is at least 30 px below the top, so cone can't be zero where the rows are
    // divided by it. With eaves at 100 and top at 20 the shoulder is max(50, 54) = 54 and the cone
    // 34 px high.
    const int x = 4, middle = x + width / 2, shoulder = std::max(top + 30, eaves - 46), cone = shoulder - top;
    c.layer(ink, [&](canvas& one) {
        one.tube(x + 2, shoulder, width - 4, eaves + 7 - shoulder, plaster_colour, 2, 5);
        for (const int at : {x + 5, x + 17})
            window(one, at, shoulder + 7, 8, 14, linen, pane::dark);
        one.box(x + 1, eaves + 4, width - 2, 3, linen[5]);
        for (int y = 0; y < cone; ++y) {
            // Grows from 1 at the tip to just under 17 at the shoulder. The 1 keeps the division
            // by half from meeting zero, and an exponent below 1 makes the sides bulge.
            const double half = 1 + (width / 2.0 + 1) * std::pow(double(y) / cone, 0.8);
            one.each(int(middle - half), top + y, int(2 * half), 1, [&](int i, int) {
                const double across = (i - middle) / half;
                return paint[(across < -0.5 ? 5 : across < 0.1 ? 4 : across < 0.6 ? 3 : 2) - (y % 6 == 5)];
            });
        }
        one.box(middle - 1, std::max(0, top - 4), 2, 5, brass[4]);
    });
}

void dormer(canvas& c, int x, int foot, const ramp& roof)
{
    c.polygon(
        {{x + 20.0, foot - 22.0}, {x + 29.0, foot - 10.0}, {x + 29.0, foot + 1.0}, {x + 20.0, foot + 1.0}}, with_alpha(ink, 110));
    gable_house(c, x, foot, 22, 13, 8, 12, planks(linen, 3), shingles(roof, 4), linen);
    window(c, x + 7, foot - 13, 8, 11, linen, pane::dark);
}

// A stepped gable over the middle of the house, with a round window.
void stepped_gable(canvas& c, int eaves, int top, const surface_of& wall)
{
    // At most 40 px to each side, and on narrower houses 6 px short of the edges.
    const int middle = c.width() / 2, height = eaves + 3 - top, half = std::min(c.width() / 2 - 6, 40);
    c.layer(ink, [&](canvas& one) {
        constexpr int steps = 5;
        for (int step = 0; step < steps; ++step) {
            // From the narrow top to the widest step, each filled from its own y down, so that
            // they join into one wall. With half 40 and height 50 they reach 8, 16, 24, 32 and 40
            // px to each side, each 10 px lower than the last.
            const int reach = half * (step + 1) / steps, y = top + height * step / steps;
            one.each(middle - reach, y, 2 * reach, eaves + 3 - y, [&](int i, int j) { return wall(i, j); });
            one.box(middle - reach - 1, y, half / steps + 2, 3, linen[6]);
            one.box(middle + reach - half / steps - 1, y, half / steps + 2, 3, linen[5]);
        }
        // The top step has none above it, so one light stone covers the seam between its two
        // halves.
        one.box(middle - half / steps, top, 2 * half / steps, 3, linen[6]);
        one.disk(middle, top + height * 0.45, 8, 8, linen[5]);
        one.disk(middle, top + height * 0.45, 6, 6, lamp[1]);
        one.box(middle - 6, int(top + height * 0.45), 12, 1, linen[4]);
        one.box(middle, int(top + height * 0.45) - 6, 1, 12, linen[4]);
    });
}

canvas draw_house(const town_house& look, int height, std::uint32_t seed)
{
    canvas c(look.width, height, seed);
    const ramp plaster_colour = faded(look.plaster, stone, 0.25);
    const surface_of wall = plaster(plaster_colour, brick, seed);
    // The street floor and the storeys may take about six tenths of the height. For 200 px that is
    // (120 - 32) / 29 = 3 storeys; a house with lower 1 gets 2, and none gets fewer than one.
    const int most = std::max(1, (height * 6 / 10 - street_floor) / storey), floors = std::max(1, most - look.lower);
    // Reckoned from most rather than floors, so the roofs of a row are equally deep and a lower
    // house simply sits lower. For 200 px it is (200 - 32 - 87) * 6 / 10 = 48.
    const int depth = std::min(60, (height - street_floor - most * storey) * 6 / 10);
    const int eaves = height - street_floor - floors * storey, ridge = eaves - depth;
    front(c, 0, eaves, c.width(), height - eaves, wall);
    storeys_of(c, eaves, floors);
    dress_front(c, eaves, plaster_colour);
    weather_front(c, eaves + 9, height - street_floor);
    climbing_ivy(c, height - eaves, 0.3);
    // A burnt house has no roof or chimneys, so it leaves before they are drawn.
    if (look.top == burnt) {
        soot_over_front(c, eaves, height - street_floor);
        burnt_shell(c, eaves, ridge);
        return c;
    }
    ridge_roof(c, 0, ridge, c.width(), depth, shingles(look.roof, seed), linen);
    // Stacks shrink where there is little room above the ridge. With the ridge at 20 the first is
    // 20 * 2 / 3 = 13 px high, and its pots begin at 32 - 13 - 8 = 11, still on the canvas.
    const int tallest = std::min(ridge, 34);
    stack(c, c.width() - 17, ridge + 12, 14, std::max(10, tallest * 2 / 3));
    switch (look.top) {
    case chimneys: stack(c, c.width() / 3 - 8, ridge + 10, 19, std::max(8, tallest / 2)); break;
    case dormers:
        // A house of 88 px has room for two, at 8 and 42; one of 144 px for three.
        for (int x = 8; x + 40 < c.width(); x += 34)
            dormer(c, x, eaves - 5, look.roof);
        break;
    case turret: corner_turret(c, eaves, std::max(5, ridge - 30), plaster_colour); break;
    case gable: stepped_gable(c, eaves, std::max(3, ridge - 14), wall); break;
    case burnt: break;
    }
    return c;
}

// A shop, or the plain windows of what has a board over its door.
void ground_floor(canvas& c, int x, const town_house& look, int door)
{
    // The front ends 11 px before the right edge of the house, which leaves the drainpipe in view.
    if (!look.shop.empty())
        return shop_front(c, x + 6, c.height(), look.width - 17, look.shop, shop_colours(seed_of(look.shop)));
    constexpr int width = 22;
    // Windows that would crowd the door are left out. In a house of 192 px with its door at 86
    // they would start at 8, 36, 64, 92, 120 and 148, and those at 64 and 92 go.
    for (int left = x + 8; left + width + 12 < x + look.width; left += width + 6)
        if (left + width < door - 12 || left > door + 24)
            window(c, left, c.height() - 24, width, 17, linen, speck(left, 1, c.seed()) < 0.4 ? pane::boarded : pane::broken);
}

void draw_row(canvas& c, const row_of_houses& row)
{
    int x = 0;
    for (const town_house& look : row.houses) {
        // Adding x gives each house in the row a seed of its own. The ground floor follows on the
        // shared canvas, because the door is measured from the left edge of the row.
        c.draw(draw_house(look, c.height(), c.seed() + std::uint32_t(x)), x, 0);
        ground_floor(c, x, look, row.door);
        x += look.width;
    }
    dull(c);
    sill(c, 0, c.height() - 3, c.width(), stone);
    grass_at_the_wall(c);
    // After dull and the grass, so that the door and its board keep their own colours and stand in
    // front.
    if (row.door >= 0) {
        entrance(c, row.door, c.height(), wood);
        signboard(c, row.door + 8, c.height() - 48, row.board, row.board_colours);
    }
}

}

void draw(album& art)
{
    // The callback holds a reference into the table, which lives as long as the program.
    for (const row_of_houses& row : rows)
        art.draw(row.name, [&row](canvas& c, int) { draw_row(c, row); });
}

}
