// The city's glass: the offices of Energo, three towers wall to wall, and the ministry that the Watchers have made their
// headquarters.

#include "album.h"
#include "facades.h"
#include "growth.h"
#include "ironwork.h"
#include "rooftops.h"
#include "ruins.h"
#include "weathering.h"

namespace offices {

namespace {

constexpr ramp blue_glass = faded(blue, steel, 0.5), green_glass = faded(paint, steel, 0.4);

// Panes between mullions, and a band of panels under each storey's panes.
struct curtain_wall {
    // These are references, so a ramp must outlive each wall that names it.
    const ramp &glass, &frame, &band;
    // A storey includes its band: with a storey of 18 and a band of 3, the glass is 15 px high.
    int pane, storey, band_height;
    int fin = 0;  // a pillar stands before the glass every so many panes
};

// All panes together mirror one sky and the dark houses below it. Groups of them are broken.
rgba pane_colour(const curtain_wall& look, int x, int y, int column, int floor, std::uint32_t seed)
{
    // Fate belongs to a single pane, while group changes slowly from pane to pane, so that broken
    // ones lie together.
    const double fate = speck(column, floor, seed), group = hills(column, floor, 3.5, seed + 7);
    const int v = y % look.storey;
    // Inside a broken group this is decided for each pixel, which gives jagged edges. The second
    // term runs from -0.25 at the top of a storey to almost 0.25 at its foot, so glass tends to
    // stay in the lower part of the frame.
    const bool shattered = group > 0.68 && hills(x, y, 11, seed + 4) + 0.5 * (double(v) / look.storey - 0.5) < 0.5;
    if ((group > 0.68 && fate < 0.4) || shattered)  // one sees a ceiling and what hangs from it
        return v < look.band_height + 2 ? stone[2] : speck(x / 2, column, seed) < 0.1 && v < look.storey / 2 + 3 ? steel[2] : ink;
    // Each pane is set slightly askew and shifts its reflection, by 2 px for a fate of 0.9, so the
    // mirrored sky breaks at the mullions.
    const double askew = 5 * (fate - 0.5), cloud = clouds(x + askew, y * 1.7 + 0.5 * x, 150, seed + 1) - 0.0012 * y;
    // The mirrored houses are 42 px wide, and their roofs start 96 px or more below the eaves,
    // from where y is counted.
    const int opposite = int(x + askew) / 42, roofs = 96 + int(74 * speck(opposite, 1, seed + 6));
    if (y + askew > roofs)
        return mix(look.glass[int(y + askew) % 13 < 5 && int(x + askew) % 9 < 4 ? 0 : 1], earth[2], 0.2);
    // The sky darkens downwards: 100 px take 0.12 from cloud, a little more than one step between
    // these tones.
    return mix(look.glass[cloud > 0.5 ? 5 : cloud > 0.4 ? 4 : cloud > 0.3 ? 3 : 2], earth[2], 0.2);
}

void hang_glass(canvas& c, int eaves, const curtain_wall& look)
{
    const int width = c.width(), foot = c.height();
    c.each(0, eaves, width, foot - eaves, [&](int x, int j) {
        const int y = j - eaves, u = x % look.pane, v = y % look.storey;
        const int w = look.fin * look.pane;
        // A wall without pillars has w = 0, and testing w first keeps it from being a divisor here
        // and in the next condition.
        const bool is_gone = w && speck(x / w, y / (2 * look.storey), c.seed() + 8) < 0.08;  // a piece of a pillar
        if (w && x % w < 6 && !is_gone)
            return look.band[x % w == 0 ? 6 : x % w < 4 ? 5 - (speck(x / 2, y / 9, c.seed()) < 0.15) : 2];
        if (v < look.band_height)
            return look.band[v == 0             ? 6
                    : v == look.band_height - 1 ? 2
                                                : 4 - (speck(x / look.pane, y / look.storey, c.seed() + 2) < 0.25)];
        return u == 0 ? look.frame[3] : pane_colour(look, x, y, x / look.pane, y / look.storey, c.seed());
    });
    // The number drawn here is the fate of pane_colour, with the same seed. A pane above 0.9955
    // can't be one that is wholly gone, which needs less than 0.4. Lights end at least 20 px above
    // the ground.
    for (int y = eaves, floor = 0; y + look.storey < foot - 20; y += look.storey, ++floor)
        for (int column = 0; column < width / look.pane; ++column)
            if (speck(column, floor, c.seed()) > 0.9955)
                window(c, column * look.pane, y + look.band_height, look.pane + 1, look.storey - look.band_height, look.frame,
                    pane::lamplit);
    // Dirt and shade come after the lit windows, so they lie over these too.
    streaks(c, 0, eaves, width, foot - eaves, with_alpha(ink, 60), 0.1, c.seed() + 3);
    light_front(c, eaves, foot);
    c.box(0, eaves, width, 4, with_alpha(ink, 120));
    c.box(width - 3, eaves, 3, foot - eaves, with_alpha(ink, 110));
}

// A part of a larger house, from its own far edge down to the ground.
struct tower {
    int left, width, far, depth;
    curtain_wall wall;
    const ramp& roof;
    int eaves() const { return far + depth; }
};

void build(canvas& c, const tower& t)
{
    // hang_glass fills the whole width of its canvas, so each tower gets its own. Its full height
    // keeps the feet level, and adding left to the seed gives towers side by side different panes.
    canvas one(t.width, c.height(), c.seed() + std::uint32_t(t.left));
    hang_glass(one, t.eaves(), t.wall);
    cluttered_roof(one, t.far, t.eaves(), tar_paper(t.roof, one.seed()), t.wall.band);
    c.draw(one, t.left, 0);
}

// Doors that nobody will open again, behind a grille.
void barred_lobby(canvas& c, int x, int foot)
{
    c.box(x, foot - 26, 60, 26, ink);
    for (int i = x; i < x + 60; i += 4)
        c.box(i, foot - 26, 1, 26, steel[3]);
    for (const int y : {foot - 18, foot - 8})
        c.box(x, y, 60, 1, steel[2]);
    c.box(x - 4, foot - 31, 68, 4, stone[5]);
    c.box(x - 4, foot - 27, 68, 2, stone[1]);
}

void finish(canvas& c, double ivy_share)
{
    // Ivy is dulled with the house. The sill and the grass come after dull and keep their full
    // colours, as do the doors, signs and banners that callers add after finish.
    climbing_ivy(c, 150, ivy_share);
    dull(c);
    sill(c, 0, c.height() - 4, c.width(), stone);
    grass_at_the_wall(c);
}

void side_office(canvas& c, const curtain_wall& wall, const ramp& roof)
{
    constexpr int far = 64, depth = 64;
    build(c, {0, c.width(), far, depth, wall, roof});
    skyline(c, 0, c.width(), far, stone);
    shell_hole(c, c.width() * c.random(0.3, 0.7), c.height() * 0.58, 30, 34, wall.storey);
    barred_lobby(c, c.width() / 2 - 30, c.height());
    finish(c, 0.35);
}

// The ministry's tower, banners and porch are all placed from its door, so moving that moves them
// too.
constexpr int energo_door = 224, ministry_door = 705;

void energo(canvas& c, int)
{
    const curtain_wall glass{old_glass, steel, steel, 12, 18, 3}, core{blue_glass, linen, linen, 16, 18, 5, 3};
    build(c, {0, c.width(), 66, 62, glass, stone});
    // The middle tower covers x from 140 to 324 of the house behind it, so the skylines below
    // leave out that stretch. Its eaves are at 36 + 60 = 96, above the 128 of its neighbours.
    build(c, {140, 184, 36, 60, core, wool});
    skyline(c, 0, 140, 66, steel);
    skyline(c, 324, c.width(), 66, steel);
    crumble(c, 140, 324, 36, linen);
    roof_letters(c, 232, 36, "ENERGO", neon);
    finish(c, 0.25);
    entrance(c, energo_door, c.height(), steel);
    signboard(c, energo_door + 8, c.height() - 48, "ENERGO", blue);
}

// Two wings, and a tower over the door.
void ministry(canvas& c, int)
{
    const curtain_wall wing{green_glass, steel, linen, 11, 24, 8, 3}, hall{old_glass, gunmetal, stone, 13, 24, 4, 4};
    // The tower is centred 8 px right of the door's x, as is the porch, and spans 563 to 863. Both
    // shell holes lie outside it, in the wings.
    constexpr int tower_width = 300, tower_left = ministry_door + 8 - tower_width / 2;
    build(c, {0, c.width(), 96, 84, wing, stone});
    build(c, {tower_left, tower_width, 44, 78, hall, wool});
    skyline(c, 0, tower_left, 96, stone);
    skyline(c, tower_left, tower_left + tower_width, 44, stone);
    skyline(c, tower_left + tower_width, c.width(), 96, stone);
    shell_hole(c, 345, 300, 46, 40, wing.storey);
    shell_hole(c, 905, 262, 26, 30, wing.storey);
    // Ivy is grown on a piece cut from the tower's left edge, then laid back at the same place, so
    // it climbs high there and nowhere else.
    canvas corner = c.part(tower_left, 44, 74, c.height() - 44);  // which ivy has climbed up to the roof
    climbing_ivy(corner, corner.height() - 60, 0.95);
    c.draw(corner, tower_left, 44);
    finish(c, 0.2);
    // A step of 99 is three times the 33 px between the wing's pillars, so each banner hangs at
    // the same distance from one. Every third is whole, and those in front of the tower are left
    // out.
    for (int x = 42; x < c.width() - 40; x += 99)
        if (std::abs(x - ministry_door) > tower_width / 2)
            watcher_banner(c, x, c.height() - 150, 92, x / 99 % 3 ? hanging::torn : hanging::whole);
    constexpr std::pair<int, hanging> banners[] = {
        {-104, hanging::whole}, {-56, hanging::torn}, {52, hanging::twisted}, {100, hanging::by_a_corner}};
    for (const auto& [side, how] : banners)
        watcher_banner(c, ministry_door + side, c.height() - 250, 170, how);
    // The porch follows finish, so no ivy grows over it.
    cuboid(c, ministry_door - 40, c.height() - 34, 96, 8, 8, stone);
    for (const int x : {-38, -22, 30, 46})
        c.tube(ministry_door + x, c.height() - 34, 8, 34, stone, 2, 6);
    entrance(c, ministry_door, c.height(), violet);
}

}

void draw(album& art)
{
    static constexpr ramp bronze_glass = faded(brass, earth, 0.5);
    // These are static, as is bronze_glass, because the lambdas below keep references to the
    // walls, and the walls to their ramps.
    static const curtain_wall ribbons{old_glass, steel, linen, 14, 20, 9}, bronze{bronze_glass, wood, brick, 12, 22, 5, 4},
        slim{blue_glass, steel, stone, 8, 20, 4, 3};
    const auto side = [&](std::string_view name, const curtain_wall& wall, const ramp& roof) {
        art.draw(name, [&](canvas& c, int) { side_office(c, wall, roof); });
    };
    side("s_city_office_A_1", ribbons, wool);
    side("s_city_office_A_2", slim, stone);
    side("s_city_office_A_4", bronze, stone);
    side("s_city_office_A_5", ribbons, steel);
    side("s_city_headquarter_2", slim, wool);
    side("s_city_headquarter_3", ribbons, stone);
    art.draw("s_city_office_A_3", energo);
    art.draw("s_city_headquarter_1", ministry);
}

}
