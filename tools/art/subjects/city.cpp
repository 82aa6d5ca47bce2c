// The city's low and public buildings: the petrol station, police and fire brigade, the railway station and cafes.

#include "album.h"
#include "facades.h"
#include "growth.h"
#include "ironwork.h"
#include "rooftops.h"
#include "storeys.h"
#include "weathering.h"

namespace city {

namespace {

constexpr ramp old_red = faded(crimson, brick, 0.55);

// They stand side by side along the whole front. The last has stuck half way up.
void garage_doors(canvas& c, int count, int height, const ramp& colours)
{
    // Whole pixels per door, so count must not be 0 and a bay must be wider than the 16 pixels
    // left between gates. What the division leaves over stays at the right: three doors on 100
    // pixels get 33 each, and one pixel remains.
    const int bay = c.width() / count, foot = c.height();
    // The stone stands 5 pixels higher than the gates and so shows as a lintel above them.
    side_box(c, 0, foot - height - 5, c.width(), height + 5, stone);
    for (int x = 0; x + bay <= c.width(); x += bay) {
        rolling_gate(c, x + 8, foot, bay - 16, height, colours);
        corrode(c, x + 8, foot - height, bay - 16, height, 0.3);
    }
    // Painted over the finished gate of the last bay. A third of the height is opened: 10 rows of
    // 30, or 14 of 44.
    c.box((count - 1) * bay + 8, foot - height / 3, bay - 16, height / 3, ink);
}

// A door of -1 means a front without door or shop windows; from 0 on it is the door's x and turns
// the shop on. Garage doors and signs are added by the callers afterwards, and so come after dull.
void petrol_station(canvas& c, const ramp& colours, int door = -1)
{
    block_look look{sheet_metal(linen, 2), tar_paper(stone, 3), linen, colours};
    look.front = 64;
    look.lamp = true;
    look.shop = door >= 0;
    block(c, look, door);
    // The stripes take the rows from 58 to 53 above the ground, well clear of garage doors 30 high
    // with their lintel of 5.
    hazard_stripes(c, 0, c.height() - 58, c.width(), 5);
    dull(c);
}

void police(canvas& c, std::string_view bays, int door = -1)
{
    constexpr int far = panel_roof_far;
    const int eaves = panel_eaves(c);
    draw_panels(c, eaves, {old_blue, linen, linen, pattern::bands, bays}, door);
    cluttered_roof(c, far, eaves, tar_paper(wool, 4), linen);
    if (door < 0) {
        crumble(c, 0, c.width(), far, linen);
        roof_letters(c, c.width() / 2, far, "POLICE", linen[6]);
    } else {  // it stands beside the other, and has its sign above the door
        skyline(c, 0, c.width(), far, linen);
    }
    dull(c);
    grass_at_the_wall(c);
    // Without a door there is nothing left to place, and -1 must not reach the entrance below.
    if (door < 0)
        return;
    // Drawn after the grass, so that none grows across the doorway.
    entrance(c, door, c.height(), blue);
    signboard(c, door + 8, c.height() - 50, "POLICE", blue);
}

// Red bricks under slate. In the tower hoses were dried.
void fire_brigade(canvas& c, int front, int door = -1)
{
    block_look look{bricks(old_red, 4), shingles(steel, 4), linen, linen, roof_kind::ridge};
    look.front = front;
    look.lamp = true;
    look.headroom = 18;
    block(c, look, door);
    // Chimneys keep at least 12 pixels from either end. The step of 24 or more keeps them apart
    // and makes sure that the loop ends.
    for (int x = 12 + c.random_whole(0, 14); x + 12 < c.width(); x += c.random_whole(24, 60))
        chimney(c, x, 9 + c.random_whole(0, 6), brick);
    dull(c);
}

// The unused number is the frame; with it the function has the shape album::draw takes and can be
// handed over without a lambda.
void railway_station(canvas& c, int)
{
    block_look look{plaster(khaki, brick, 7), shingles(rust, 8), linen, wood, roof_kind::ridge};
    look.front = 128;
    look.windows = {12, 17, 26, 29};
    look.headroom = 24;
    block(c, look, -1, 30, 54);
    const int middle = c.width() / 2, foot = c.height();
    // The tower is put together on a layer of its own, from the wall up to the hands of the clock,
    // and takes part in the dulling below.
    c.layer(ink, [&](canvas& tower) {  // its clock has stopped
        front(tower, middle - 22, 34, 44, foot - 34 - 34, plaster(linen, brick, 9));
        // The roof widens from 4 pixels at the tip to 46 in row 33, one more on each side than the
        // wall of 44 beneath it. Multiplying before dividing matters, as 22 / 34 in whole numbers
        // would be 0.
        for (int y = 0; y < 34; ++y)
            tower.box(middle - 2 - y * 22 / 34, y, 4 + y * 44 / 34, 1, rust[y % 4 == 3 ? 1 : 3]);
        tower.disk(middle, 60, 15, 15, wool[1]);
        tower.disk(middle, 60, 13, 13, linen[6]);
        // The long hand points straight up and the short one right and a little down, so it is
        // about four o'clock.
        tower.line(middle, 60, middle, 51, ink, 2);
        tower.line(middle, 60, middle + 7, 63, ink, 2);
    });
    dull(c);
    signboard(c, middle, foot - 60, "ZAZUZ", blue);
}

// One floor of shop windows under a flat roof, on which the name stands in letters.
void pavilion(canvas& c, int door, const ramp& colours)
{
    block_look look{plaster(linen, stone, 6), tar_paper(stone, 7), colours, steel};
    look.front = 40;
    look.lamp = true;
    look.shop = true;
    look.windows.height = 16;
    block(c, look, door);
    dull(c);
    // The sign hangs 8 to the right of the door's x, and 50 above the ground, which is 10 more
    // than look.front.
    signboard(c, door + 8, c.height() - 50, "CAFE", colours);
}

}

void draw(album& art)
{
    art.draw("s_city_building_gas_1", [](canvas& c, int) {
        petrol_station(c, blue);
        // The building has to be finished first: doors and sign are painted onto its front.
        garage_doors(c, 2, 30, old_blue);
        signboard(c, c.width() / 2, c.height() - 54, "WASH", blue);
    });
    art.draw("s_city_building_gas_2", [](canvas& c, int) {
        petrol_station(c, crimson, 40);
        signboard(c, 112, c.height() - 56, "BENZIN", crimson);
    });
    art.draw("s_city_building_gas_3", [](canvas& c, int) {
        petrol_station(c, steel);
        garage_doors(c, 2, 30, steel);
        signboard(c, c.width() / 2, c.height() - 54, "TYRES", gunmetal);
    });
    art.draw("s_city_police_station_1", [](canvas& c, int) { police(c, "WWlWWlWW"); });
    art.draw("s_city_police_station_2", on_paving(184, [](canvas& c) { police(c, "WwwwW", 64); }));
    art.draw("s_city_firestation_1", [](canvas& c, int) {
        fire_brigade(c, 102);
        garage_doors(c, 3, 44, old_red);
    });
    art.draw("s_city_firestation_2", [](canvas& c, int) { fire_brigade(c, 160); });
    art.draw("s_city_firestation_3", on_paving(160, [](canvas& c) {
        fire_brigade(c, 102, 40);
        // The 48 is the door's 40 plus 8, as with the other signs over doors, so the two numbers
        // move together.
        signboard(c, 48, c.height() - 50, "FIRE", blood);
    }));
    art.draw("s_city_railroad_entrance", railway_station);
    art.draw("s_city_park_cafe", [](canvas& c, int) { pavilion(c, 56, paint); });
    art.draw("s_city_block_cafe_1", [](canvas& c, int) { pavilion(c, 168, rust); });
}

}
