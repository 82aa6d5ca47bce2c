// Houses of forest and camps. The door of each frame stands where the game puts the way in: see the offsets in `door_of`.

#include "album.h"
#include "boulders.h"
#include "masonry.h"
#include "weathering.h"

namespace houses {

namespace {

// Goes on after walls, roof and trimmings, since it follows the outer shape as it is at that
// moment.
void edge(canvas& c) { c.outline(bark[0]); }

// The ridge lies along the street; `x` is where the door begins.
void cottage(canvas& c, int door_x, const surface_of& wall, const surface_of& roof, const ramp& trim, const ramp& frame,
    pane left, pane right, bool ruined, double overgrown = 0.35)
{
    // All heights hang on the eaves, 30 above the foot, while windows and the hole in the roof
    // hang on door_x. A house with its door elsewhere therefore needs one changed number.
    const int w = c.width(), h = c.height(), eaves = h - 30;
    front(c, 4, eaves, w - 8, 30, wall);
    sill(c, 4, h - 4, w - 8, stone);
    // The left corner post is light and the right one dark: light falls from the left.
    c.box(4, eaves, 3, 30, trim[3]);
    c.box(w - 7, eaves, 3, 30, trim[1]);
    // Left of the door there is room for a window only from 19 on. Door 24 puts it at 9 to 19,
    // clear of the door, which starts at 25; with door 16 the pane given as left is not drawn at
    // all.
    if (door_x > 18)
        window(c, door_x / 2 - 3, eaves + 8, 11, 11, frame, left);
    for (int x = door_x + 22; x + 14 < w; x += 20)
        window(c, x, eaves + 8, 11, 11, frame, right);
    ridge_roof(c, 0, 12, w, eaves - 8, roof, trim);
    chimney(c, w - 24, 4, brick);
    if (ruined) {
        // The roof has fallen in: one looks at the rafters.
        c.each(door_x + 20, 20, 24, 18, [&](int x, int y) {
            // Distance from the middle of the hole, scaled so that 1 is its rim, 12 pixels away
            // sideways and 8 up or down; the noise frays it. From 0.86 to 1 lies a broken edge,
            // and inside it rafters two pixels wide stand every eight. With door_x = 24, the
            // middle pixel at 56, 29 falls on a rafter and 60, 29 on darkness.
            const double hole = std::hypot((x - door_x - 32) / 12.0, (y - 29) / 8.0) + 0.5 * (hills(x, y, 4, 3) - 0.5);
            return hole > 1 ? clear : hole > 0.86 ? trim[1] : (x - door_x) % 8 < 2 ? trim[2] : ink;
        });
    }
    // The door follows the roof and the hole, and the ivy follows the door, so that leaves may
    // hang over all of them.
    door(c, door_x + 1, h, frame, ruined);
    ivy(c, w / 2, eaves - 6, w / 2 - 4, 34, pine, overgrown);
    edge(c);
}

void gabled(canvas& c, int door_x, const surface_of& wall, const surface_of& roof, const ramp& trim, const ramp& frame, pane look)
{
    // Here the gable faces the street. The small window under it is centred and stays dark
    // whatever look says; look is for the windows beside the door.
    const int w = c.width(), h = c.height(), middle = w / 2;
    gable_house(c, 2, h, w - 4, 26, 20, 30, wall, roof, trim);
    chimney(c, w - 18, h - 72, brick);
    sill(c, 5, h - 4, w - 10, stone);
    window(c, middle - 4, h - 42, 8, 8, frame, pane::dark);
    if (door_x > 18)
        window(c, 8, h - 20, 11, 11, frame, look);
    for (int x = door_x + 20; x + 14 < w; x += 18)
        window(c, x, h - 20, 11, 11, frame, look);
    door(c, door_x + 1, h, frame);
    ivy(c, 4, h - 34, w / 3, 34, pine, 0.3);
    edge(c);
}

void draw_dark_house(canvas& c, int frame)
{
    // The door is at 24 in all three variants, so the way in does not move with the frame. Frames
    // from 2 on all give the ruin.
    switch (frame) {
    case 0: cottage(c, 24, logs(bark, 1), shingles(stone, 2), bark, paint, pane::broken, pane::boarded, false); break;
    case 1: gabled(c, 24, planks(bark, 3), shingles(brick, 4), bark, linen, pane::dark); break;
    default:
        cottage(c, 24, planks(faded(stone, linen, 0.3), 5), shingles(faded(bark, stone, 0.3), 6), bark, wood, pane::boarded,
            pane::broken, true);
        break;
    }
}

void draw_shed(canvas& c, int)
{
    const int w = c.width(), h = c.height();
    front(c, 3, h - 30, w - 6, 30, planks(wood, 7));
    // Starting at 12 with a height of h - 38, the roof ends at h - 26, four pixels below the top
    // of the wall, so no gap opens between them.
    ridge_roof(c, 0, 12, w, h - 38, sheet_metal(steel, 8), bark);
    door(c, 25, h, bark, false, 14, 23);
    c.line(27, h - 2, 36, h - 19, bark[4]);
    // Tools lean against the wall.
    c.line(8, h - 2, 11, h - 20, wood[4]);
    c.box(9, h - 23, 5, 3, steel[4]);
    c.line(50, h - 2, 50, h - 18, wood[3]);
    c.box(48, h - 21, 5, 4, rust[4]);
    edge(c);
}

void draw_police_post(canvas& c, int)
{
    const int w = c.width(), h = c.height();
    front(c, 4, h - 40, w - 8, 40, plaster(linen, brick, 9));
    // The blue band ends at h - 5, exactly above the sill, which begins at h - 4.
    c.box(4, h - 16, w - 8, 12, blue[2]);
    c.box(4, h - 17, w - 8, 1, blue[4]);
    sill(c, 4, h - 4, w - 8, stone);
    // The gap between 40 and 74 is left for the door at 51 and its shield. Just the window at 92
    // is lit.
    for (const int x : {10, 28, 74, 92, 108})
        window(c, x, h - 33, 12, 14, paint, x == 92 ? pane::cold : pane::boarded);
    ridge_roof(c, 0, 14, w, h - 50, shingles(blue, 10), stone);
    door(c, 51, h, blue, false, 15, 25);
    c.box(46, h - 36, 24, 8, blue[3]);  // the shield over the door
    c.frame(46, h - 36, 24, 8, linen[5]);
    c.disk(58, h - 32, 2.6, 2.6, brass[5]);
    // The two lamps stand two pixels off either end of the shield, which covers 46 to 69.
    c.box(72, h - 36, 3, 4, crimson[5]);
    c.box(41, h - 36, 3, 4, blue[5]);
    chimney(c, 100, 6, brick);
    edge(c);
}

void draw_trader_house(canvas& c, int)
{
    const int h = c.height();
    // The cottage has already drawn its outline when this returns, so lantern, antlers and furs
    // lie on top without a dark edge of their own.
    cottage(c, 16, logs(wood, 11), shingles(moss, 12), wood, wood, pane::warm, pane::warm, false, -1);
    // A lantern, antlers over the door, furs on a line: somebody lives here.
    c.box(14, h - 24, 3, 4, fire[5]);
    c.set(15, h - 25, ink);
    // One antler is drawn and mirrored by the sign of side; the tips land at 19 and 29.
    for (const int side : {-1, 1}) {
        c.line(24 + side, h - 25, 24 + side * 5, h - 29, linen[5]);
        c.set(24 + side * 3, h - 29, linen[5]);
    }
    c.line(34, h - 10, 74, h - 12, ink);
    for (int i = 0; i < 3; ++i) {
        c.box(40 + i * 12, h - 11, 7, 8, (i == 1 ? fur : leather)[4 - i % 2]);
        c.box(41 + i * 12, h - 4, 4, 2, fur[2]);
    }
}

// A burrow below the roots of a tree that has fallen. Its earth lies in clods, turf hangs over it, and boulders hold its foot.
void draw_lair(canvas& c, int)
{
    const int w = c.width(), h = c.height();
    c.each(0, 0, w, h, [&](int x, int y) {
        // u runs from -1 to 1 across the lair, v from 0 at the foot to 1 at the top.
        const double u = (x - w / 2 + 0.5) / (w / 2.0), v = (h - y) / double(h);
        // The mound is a parabola: with middling noise it reaches 0.9 of the height in the centre
        // and 0.2 at the sides. The noise depends on x alone, so each column has one clear upper
        // end. inside is the depth below it, negative in the open air.
        const double top = 0.9 - 0.7 * u * u + 0.3 * (hills(x, 0, 9, 13) - 0.5), inside = top - v;
        if (inside < 0)
            return clear;
        // The turf has an uneven thickness and gets darker with depth; its brightest line stops at
        // u = 0.5, on the side turned from the light.
        if (const double turf = 0.1 + 0.2 * hills(x, 5, 3, 16); inside < turf)
            return inside < 0.05 && u < 0.5 ? moss[5] : inside < 0.6 * turf ? moss[u < 0.3 ? 4 : 3] : moss[2];
        const facet clod = facet_at(x, y, 9, 6, 14);
        // Light fades to the right and downwards, then varies from clod to clod. The sum can leave
        // the ramp, hence the clamp to 1 to 4.
        const double light = 3.7 - 1.1 * u - 1.3 * (1 - v) - 1.1 * (clod.dx + clod.dy) + 0.8 * (clod.tone - 0.5);
        return clod.edge < 0.07 ? earth[1] : earth[std::clamp(int(light), 1, 4)];
    });
    c.each(13, h - 27, 22, 27, [&](int x, int y) {
        // The burrow is an ellipse around 23.5, h - 8, and the lower edge of the canvas cuts it
        // off. It is painted over the earth and before the roots and eyes, which have to show
        // against its darkness.
        const double d = std::hypot((x - 23.5) / 10.0, (y - h + 8) / 18.0) + 0.12 * (hills(x, y, 3, 15) - 0.5);
        return d > 1 ? clear : d > 0.86 ? earth[1] : ink;
    });
    for (const int x : {15, 19, 28, 32})
        c.line(x, h - 24 + std::abs(x - 23) / 2, x + (x % 3 - 1) * 2, h - 15 + x % 4, bark[3]);
    c.set(20, h - 10, rot[5]);
    c.set(23, h - 10, rot[5]);  // somebody looks out
    for (const int x : {38, 44, 51}) {
        c.box(x, h - 3 - x % 2, 4, 1, linen[5]);
        c.set(x, h - 4 - x % 2, linen[4]);
    }
    c.disk(48, h - 8, 3, 2.6, linen[5]);
    c.set(47, h - 8, ink);
    c.set(49, h - 8, ink);
    constexpr rock_surface stones{faded(stone, earth, 0.3), moss, 0.5};
    // The first entry names its type so that the braced ones after it are read as boulders, too.
    // They come late because they cover the foot of the mound.
    for (const boulder& one : {boulder{0, h - 1.0, 13, 17}, {9, h - 1.0, 6, 8}, {52, h - 1.0, 12, 14, boulder_form::worn}})
        draw_boulder(c, one, stones);
    c.outline(earth[0]);
}

void draw_sawmill(canvas& c, int)
{
    const int w = c.width(), h = c.height();
    front(c, 4, h - 46, w - 8, 46, planks(bark, 16));
    sill(c, 4, h - 4, w - 8, stone);
    ridge_roof(c, 0, 16, w, h - 58, sheet_metal(steel, 17), bark);
    c.box(60, 8, 52, 12, bark[2]);  // the skylight on the ridge
    c.box(58, 6, 56, 4, steel[4]);
    for (int x = 63; x < 108; x += 9)
        c.box(x, 12, 6, 5, lamp[2]);
    door(c, 25, h, wood, true, 15, 26);
    // The hall is painted from back to front: darkness, blade, bench, log. The bench begins at h -
    // 12, the height of the axle, and so hides the lower half of the blade; drawn earlier it would
    // lie behind it.
    c.box(64, h - 34, 56, 34, ink);  // the gate of the saw hall
    c.frame(63, h - 35, 58, 35, wood[3]);
    c.disk(92, h - 12, 11, 11, steel[3]);
    c.disk(92, h - 12, 9, 9, steel[5]);
    c.disk(92, h - 12, 2, 2, ink);
    c.box(66, h - 12, 52, 3, wood[4]);
    c.box(66, h - 9, 52, 9, wood[1]);
    c.tube(70, h - 19, 20, 7, bark, 2, 4, false);
    for (const int x : {130, 148})
        window(c, x, h - 32, 13, 12, wood, pane::broken);
    window(c, 44, h - 32, 12, 12, wood, pane::boarded);
    edge(c);
}

}

void draw(album& art)
{
    art.draw("s_house_dark", draw_dark_house);
    art.draw("s_house_dark3", draw_shed);
    art.draw("s_house_dark_police", draw_police_post);
    art.draw("s_house_trader_forest", draw_trader_house);
    art.draw("s_lair_ghoul", draw_lair);
    art.draw("s_sawmill8", draw_sawmill);
}

}
