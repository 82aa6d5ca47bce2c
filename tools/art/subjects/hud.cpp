// The raid HUD, pointers and marks. White pictures are tinted by the game.

#include "album.h"

namespace hud {

namespace {

// Letters missing from a legend, such as # and the dot, are left to picture itself. Most signs use
// w alone; v is the grey for details inside a sign.
const legend white_ink{{"w", white}, {"v", hex(0xc8ccd0)}, {"u", hex(0x8a9098)}};

// The name lacks the prefix s_, which draw adds. Both views point into string literals and stay
// valid as long as the program runs.
struct simple {
    std::string_view name, lines;
};
// clang-format off
const simple symbols[] = {
    {"status_fatigue", R"(
......wwww..
.........w..
www.....w...
..w....w....
.w....wwww..
www.........
w...........
w..wwww.....
w.wwwwwww...
wwwwwwwwwww.
w.........w.
w.........w.
)"},
    {"status_hunger", R"(
w.w.w...ww.
w.w.w..www.
w.w.w..www.
w.w.w..www.
wwwww..www.
.www...www.
..w....ww..
..w.....w..
..w.....w..
..w.....w..
..w.....w..
..w.....w..
)"},
    {"status_thirst", R"(
..www..
.......
..www..
..www..
.wwwww.
wwwwwww
w.....w
wwwwwww
wwwwwww
w.....w
wwwwwww
wwwwwww
)"},
    {"status_rad", R"(
.www...www.
wwww...wwww
wwww...wwww
wwwww.wwwww
.www.w.www.
.....w.....
....www....
...wwwww...
..wwwwwww..
..wwwwwww..
...wwwww...
)"},
    {"status_weapon", R"(
............
wwwwwwwwwwww
wwwwwwwwwwww
wwwwwwwww...
.www..w.....
.www.w......
wwwww.......
www.........
www.........
www.........
)"},
    {"status_armor", R"(
www....www
wwww..wwww
wwwwwwwwww
wwwwwwwwww
.wwwwwwww.
.wvvwwvvw.
.wvvwwvvw.
.wwwwwwww.
.wwwwwwww.
.wwwwwwww.
..wwwwww..
)"},
    {"status_overloaded", R"(
....wwww....
...w....w...
...w....w...
..wwwwwwww..
..www..www..
.wwww..wwww.
.wwww..wwww.
.wwww..wwww.
wwwwwwwwwwww
wwwww..wwwww
wwwwwwwwwwww
)"},
    {"status_sprint", R"(
.......ww..
.......ww..
...wwww....
..w.www.w..
..w.wwwww..
....www....
...www.....
...w.ww....
..ww..ww...
.ww....w...
ww.....w...
.......ww..
)"},
    {"bleed_icon", R"(
....w....
....w....
...www...
..wwwww..
..wwwww..
.wwwwwww.
wwwwwwwww
wwwwwwwww
wwwwwwwww
wwwwwwwww
.wwwwwww.
..wwwww..
)"},
    {"radial_icon_weapon_closeup", R"(
..wwww......
.w....w.....
w..ww..w....
w.w..w.w....
w..ww..w....
.w....w.....
..wwwwww....
.......ww...
........ww..
.........ww.
..........w.
)"},
    {"radial_icon_quick_move", R"(
....w.......
....ww......
wwwwwww.....
wwwwwwww....
wwwwwww.....
....ww......
....w..w....
......ww....
.....wwwwwww
....wwwwwwww
.....wwwwwww
......ww....
.......w....
)"},
    {"menu_ugc_tick", R"(
..........ww
.........www
........www.
.......www..
ww....www...
www..www....
.wwwwww.....
..wwww......
...ww.......
)"},
    {"hud_trader_icon", R"(
....wwww....
...w....w...
...w....w...
.wwwwwwwwww.
.wwwwwwwwww.
.wwwvwwvwww.
.wwwwwwwwww.
.wwwwwwwwww.
.wwwwwwwwww.
..wwwwwwww..
)"},
};
// clang-format on

// --- bars and counters

// Frame 0 is the frame with holes for both bars, frame 1 the colours of their fill, read in single columns.
void health_bars(canvas& c, int frame)
{
    if (frame == 1) {
        // Paints one column of a gradient from light to dark. It divides by to - from, so the two
        // must differ. For rows 2 to 13 the shades are 6 for two rows, 5 for three, 4 for four and
        // 3 for three.
        const auto column = [&](int x, int from, int to, const ramp& colours, int lighter) {
            for (int y = from; y <= to; ++y) {
                const double t = double(y - from) / (to - from);
                c.set(x, y, colours[(t < 0.1 ? 6 : t < 0.45 ? 5 : t < 0.8 ? 4 : 3) - lighter]);
            }
        };
        for (int x = 23; x < 61; ++x) {
            column(x, 2, 13, crimson, 0);
            column(x, 18, 22, breath, 0);
        }
        column(61, 2, 13, crimson, -1);
        column(61, 18, 22, breath, -1);
        // Frame 1 holds nothing but the fill; a border or sign in it would be taken for bar
        // colour.
        return;
    }
    c.box(0, 0, 66, 16, gunmetal[1]);
    c.box(0, 16, 66, 9, gunmetal[1]);
    c.box(1, 1, 64, 1, gunmetal[4]);
    c.box(1, 14, 64, 1, gunmetal[3]);
    c.box(1, 17, 64, 1, gunmetal[3]);
    c.box(1, 23, 64, 1, gunmetal[2]);
    c.box(1, 1, 1, 23, gunmetal[4]);
    c.box(64, 1, 1, 23, gunmetal[2]);
    c.box(2, 2, 20, 21, gunmetal[2]);
    c.draw(picture({{"w", crimson[5]}, {"v", crimson[6]}, {"u", crimson[3]}}, R"(
..ww...ww..
.wvww.wwww.
wvwwwwwwwww
wwwwwwwwwww
wwwwwwwwwwu
.wwwwwwwwu.
..wwwwwwu..
...wwwwu...
....wwu....
.....u.....
)"),
        6, 3);
    c.draw(picture({{"w", breath[5]}, {"v", breath[6]}}, "...ww..\n..ww...\n.wwwww.\n...ww..\n..ww..."), 8, 16);
    // The corners are cleared after the panel is painted, which rounds the frame.
    c.set(0, 0, clear);
    c.set(65, 0, clear);
    c.set(0, 24, clear);
    c.set(65, 24, clear);
    // Cuts the holes out of the finished panel, so it has to stay behind all the boxes above. Rows
    // 2 to 13 and 18 to 22 are the same ones that frame 1 fills; change them in both places.
    for (const auto& [from, to] : {std::pair{2, 13}, {18, 22}})
        for (int x = 24; x <= 61; ++x) {
            for (int y = from; y <= to; ++y)
                c.set(x, y, clear);
            // Goes on after the column is emptied, or clear would wipe it out again. Both shadow
            // rows are translucent, so the bar behind them still shows.
            c.set(x, from, with_alpha(ink, 120));  // the frame's shadow
            c.set(x, from + 1, with_alpha(ink, 50));
        }
}

// A fired round keeps its shape and just loses its colours, so swapping the two does not make the
// row of rounds jump. The drawing covers x - 1 to x + 11, one pixel more to the left than x
// suggests.
void round_of_ammunition(canvas& c, int x, int y, bool spent)
{
    c.box(x, y + 1, 8, 2, spent ? gunmetal[3] : brass[5]);
    c.box(x, y + 2, 8, 1, spent ? gunmetal[2] : brass[3]);
    c.box(x, y + 1, 1, 2, spent ? gunmetal[4] : brass[2]);
    c.box(x + 8, y + 1, 2, 2, spent ? gunmetal[2] : rust[4]);
    c.set(x + 10, y + 1, spent ? gunmetal[2] : rust[5]);
    c.frame(x - 1, y, 13, 4, ink);
}

// --- blows and wounds at the edge of the sight

void rim(canvas& c, const ramp& colours, double reach, double strength)
{
    c.each(0, 0, 480, 270, [&](int x, int y) {
        // Distance to the nearest edge of a 480 by 270 screen. Dividing by 1.3 makes the stain
        // reach farther in from the sides than from above and below. The 1.0 turns y into a
        // double, as all values in the list need one type.
        const double inside = std::min({x / 1.3, y * 1.0, (479 - x) / 1.3, 269.0 - y});
        // splash is 1 at the very edge and 0 where the stain ends. With both noises at 0.5 the
        // factor is 1.125, so a reach of 34 ends about 38 pixels from the top and 50 from the
        // sides. reach must not be 0.
        const double splash = 1 - inside / (reach * (0.55 + 0.9 * hills(x, y, 26, 3) + 0.25 * hills(x, y, 7, 4)));
        if (splash <= 0)
            return clear;
        // Opacity comes in steps of a fifth, and dither breaks up the borders between them. The
        // cap of 0.92 holds alpha at 234, so the scene is not hidden completely even at the edge.
        const double shown = std::floor((splash * 5) + dither(x, y)) / 5;
        return with_alpha(colours[splash > 0.6 ? 2 : 3], int(255 * std::clamp(shown * strength, 0.0, 0.92)));
    });
}

// --- frames in screen pixels: blocks of four, like everything else

void ring(canvas& c, double diameter, rgba colour)
{
    // One middle serves both axes, so the canvas has to be square. Pixels are measured at their
    // centres, and a band about one pixel wide along the radius is kept. Diameter 5 takes
    // distances above 1.5 and up to 2.7.
    const double middle = c.width() / 2.0;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double d = std::hypot(x + 0.5 - middle, y + 0.5 - middle);
        return d <= diameter / 2 + 0.2 && (d > diameter / 2 - 1 || diameter < 4) ? colour : clear;
    });
}

// Carries its own dark edge, so it is used without with_edge. The tip is the top left pixel, which
// matters where the arrow is placed in s_cursor.
constexpr std::string_view pointer = R"(
#.........
##........
#w#.......
#ww#......
#www#.....
#wwww#....
#wwwww#...
#wwwwww#..
#wwwww##..
#ww#ww#...
###.#ww#..
.....##...
)";

void overlays(album& art)
{
    art.draw("s_hud_bleed", [](canvas& c, int) { rim(c, blood, 34, 0.8); });
    // Higher frames reach farther and are denser: 26, 48 and 70 pixels for frames 0 to 2. The
    // noise in rim does not depend on the frame, so the stain grows in place instead of
    // flickering.
    art.draw("s_hud_bleed_all", [](canvas& c, int frame) { rim(c, blood, 26 + frame * 22, 0.6 + frame * 0.15); });
    art.draw("s_hud_get_hit_flesh", [](canvas& c, int frame) { rim(c, crimson, 30 + frame * 22, 0.7 + frame * 0.1); });
    art.draw("s_hud_get_hit", [](canvas& c, int) { rim(c, steel, 34, 0.7); });
    art.draw("s_hud_get_hit_absorb", [](canvas& c, int) { rim(c, lamp, 34, 0.7); });
}

void marks(album& art)
{
    // One picture per frame, so the order of the list is the frame number. The pictures differ in
    // size.
    art.draw("s_spot_enemies",
        std::vector{picture({{"w", linen[4]}}, "#####\n#www#\n#www#\n#www#\n#####"),
            picture({{"w", crimson[5]}}, "#######\n#wwwww#\n.#www#.\n..#w#..\n...#..."),
            picture({{"w", rot[4]}}, ".#####.\n#w###w#\n#ww#ww#\n#wwwww#\n.#www#.\n..#w#..\n...#...")});
    art.draw("s_hud_selector", picture(white_ink, "w\nww\nwww\nww\nw"));
    art.draw("s_hud_freccia", picture(white_ink, "..w.....\n..ww....\nwwwww...\nwwwwww..\nwwwww...\n..ww....\n..w....."));
    art.draw("s_minimap_marker", [](canvas& c, int) {
        c.disk(8, 5.5, 4.6, 4.6, white);
        c.polygon({{4, 7}, {12, 7}, {8, 15}}, white);
        c.disk(8, 5.5, 1.8, 1.8, ink);
        c.outline();
    });
    art.draw("s_minimap_highlight", [](canvas& c, int) {
        c.each(0, 0, 16, 16, [](int x, int y) { return white_alpha(0.75 * (1 - std::hypot(x - 7.5, y - 6.5) / 8)); });
    });
    art.draw("s_minimap_circle_extraction", [](canvas& c, int) {
        // Rings are made by laying smaller disks on larger ones; in another order the largest
        // would hide the rest.
        c.disk(6, 6, 5.6, 5.6, ink);
        c.disk(6, 6, 4.6, 4.6, rot[4]);
        c.disk(6, 6, 3, 3, moss[1]);
        c.box(5, 3, 2, 4, rot[5]);
        c.box(4, 5, 4, 1, rot[5]);
        c.box(5, 7, 2, 2, rot[5]);
    });
    art.draw("s_minimap_player", picture(white_ink, "..#..\n.#w#.\n.#w#.\n#www#\n#www#\n#w#w#\n##.##"));
    art.draw("s_minimap_center", picture(white_ink, "...w...\n..www..\n.w...w.\nww.w.ww\n.w...w.\n..www..\n...w..."));
    // The frame is the radius in cells, so that a quest's target lies inside its ring.
    art.draw("s_marker_cerchio", [](canvas& c, int frame) { ring(c, 2 * std::max(2, frame) + 1, white); });
    // A ramp under a key of several letters gives one shade to each, so the digits here are steps
    // of brass from dark 0 to light 6.
    art.draw("s_roubles_8x8",
        picture({{"0123456", brass}}, "..####..\n.#5665#.\n#566655#\n#563365#\n#563354#\n#555544#\n.#4433#.\n..####.."));
}

void aim(album& art)
{
    constexpr rgba edge = with_alpha(ink, 190);  // one sees the strokes over blossom and snow, too
    const canvas arrow = picture(white_ink, pointer);
    art.draw("s_menu_cursor", arrow);
    // The lambda copies the arrow, so it does not depend on the local variable. Frame 8 alone is
    // the aiming cross; the other frames share the arrow.
    art.draw("s_cursor", [=](canvas& c, int frame) {
        if (frame == 8) {  // aims
            // Each arm gets its outer pixel and the one next to it towards the middle: for x = 3
            // these are 15 and 14, for -3 they are 9 and 10. Pixels 11 and 13 stay free around the
            // red centre at 12, and the outline then closes round all parts.
            for (const auto& [x, y] : {std::pair{-3, 0}, {3, 0}, {0, -3}, {0, 3}}) {
                c.set(12 + x, 12 + y, white);
                c.set(12 + x - (x > 0) + (x < 0), 12 + y - (y > 0) + (y < 0), white);
            }
            c.set(12, 12, crimson[5]);
            c.outline(edge);
        } else
            c.draw(arrow, 12, 12);
    });
    // The position in this list is the frame number, so new pointers belong at the end. The two
    // edged pictures are the bars, lying and standing.
    art.draw("s_mouse",
        std::vector{picture(white_ink, "w"), picture(white_ink, "w"), with_edge(picture(white_ink, "wwwww"), edge),
            with_edge(picture(white_ink, "w\nw\nw\nw\nw"), edge), picture(white_ink, "ww\nww"),
            picture(white_ink, "w.w\n.w.\nw.w"), picture(white_ink, ".w.\nw.w\n.w."),
            picture({{"w", crimson[5]}}, "w...w\n.w.w.\n..w..\n.w.w.\nw...w")});
    art.draw("s_scope_reticle", [](canvas& c, int) {
        c.box(0, 7, 5, 1, white);
        c.box(10, 7, 5, 1, white);
        c.box(7, 10, 1, 5, white);
        c.box(7, 0, 1, 4, white);
        c.set(7, 7, crimson[5]);
    });
    art.draw("s_scope_range_mark", picture(white_ink, "www\n.w.\n.w.\n.w.\n.w.\n.w.\n.w.\n.w.\nwww"));
    art.draw("s_scope_beyond_range",
        picture({{"w", crimson[5]}},
            "w.......w\n.w.....w.\n..w...w..\n...w.w...\n....w....\n...w.w...\n..w...w..\n.w.....w.\nw.......w"));
    art.draw("s_scope_aim_rectangle", [](canvas& c, int) {
        // Each of the four passes draws one corner. For x = 15 and y = 0 the strokes cover 11 to
        // 15 along the top row and 0 to 4 down the last column.
        for (const int x : {0, 15})
            for (const int y : {0, 15}) {
                c.box(x ? 11 : 0, y, 5, 1, white);
                c.box(x, y ? 11 : 0, 1, 5, white);
            }
    });
    art.draw("s_aim_pointer_ani", [](canvas& c, int frame) { ring(c, 5 + frame * 2, white); });

    // The round hole through which one sees, with the reticle of each optic.
    for (const std::string optic : {"kobra", "leupold", "mrs", "pso", "pu"})
        art.draw("s_scope_" + optic, [optic](canvas& c, int) {
            // Tested from the outside in, so each line needs just its inner limit. Between 62 and
            // 73 the dark thickens by 16 per pixel, reaching 160 at distance 72, before the metal
            // of the tube begins.
            c.each(0, 0, 160, 160, [](int x, int y) {
                const double d = std::hypot(x - 79.5, y - 79.5);
                return d > 78 ? black
                    : d > 75  ? gunmetal[3]
                    : d > 73  ? gunmetal[1]
                    : d > 62  ? with_alpha(black, int((d - 62) * 16))
                              : clear;
            });
            const rgba mark = optic == "kobra" || optic == "mrs" ? crimson[5] : with_alpha(ink, 230);
            // The two red dot sights end here with a return; everything below is for optics with a
            // drawn cross. mrs has the dot alone, kobra three bars around it.
            if (optic == "kobra" || optic == "mrs") {
                c.disk(80, 80, 1.6, 1.6, mark);
                if (optic == "kobra") {
                    c.box(68, 79, 8, 2, mark);
                    c.box(84, 79, 8, 2, mark);
                    c.box(79, 84, 2, 8, mark);
                }
                return;
            }
            // Leaves the middle free for the target. For pu the thick bars run from 10 to 67 and
            // from 92 to 149.
            c.box(10, 80, optic == "pu" ? 58 : 62, optic == "pu" ? 3 : 1, mark);
            c.box(optic == "pu" ? 92 : 88, 80, 58, optic == "pu" ? 3 : 1, mark);
            if (optic == "pu") {
                c.box(78, 84, 4, 66, mark);
                // Sharpens the top of the post, whose flat end at 84 lies beneath this triangle;
                // the point is the centre, 80, 80.
                c.polygon({{76, 88}, {80, 80}, {84, 88}}, mark);
            } else if (optic == "pso")
                for (int i = 0; i < 4; ++i) {
                    c.line(76, 86 + i * 13, 80, 81 + i * 13, mark);
                    c.line(80, 81 + i * 13, 84, 86 + i * 13, mark);
                }
            else {
                c.box(80, 10, 1, 62, mark);
                c.box(80, 88, 1, 62, mark);
                c.set(80, 80, crimson[5]);
                // What remains is leupold. It gets ticks every 10 pixels from 20 to 60 away from
                // the centre, to the left, right and below, none above.
                for (int i = 20; i < 70; i += 10) {
                    c.box(80 - i, 78, 1, 5, mark);
                    c.box(80 + i, 78, 1, 5, mark);
                    c.box(78, 80 + i, 5, 1, mark);
                }
            }
        });
}

}

void draw(album& art)
{
    // All signs of the table get an edge, because white alone would be lost on a bright ground.
    for (const simple& s : symbols)
        art.draw("s_" + std::string(s.name), with_edge(picture(white_ink, s.lines)));
    art.draw("s_hp_bar", health_bars);
    art.draw("s_ammo_counter_small", [](canvas& c, int frame) {
        round_of_ammunition(c, 1, 0, frame == 1);
        // With x = 1 the tip of the bullet falls on 11, 1. These two pixels cover it with ink, and
        // so close the small round one column earlier than the function itself does.
        c.set(11, 1, ink);
        c.set(11, 2, ink);
    });
    art.draw("s_ammo_counter_fired_small", [](canvas& c, int frame) {  // spins away to the right
        // The case turns by 0.7 radians and moves 2 pixels a frame, along an arc that slowly
        // sinks. Frame 3 has its centre at 11, about 2.3.
        const double angle = frame * 0.7, x = 5 + frame * 2, y = 5 - std::sin(frame * 0.45) * 4 + frame * 0.4;
        // Alpha falls by 28 a frame and is 3 at frame 9. A longer animation would take it below
        // zero, so the fading has to be slowed along with it.
        c.line(x - std::cos(angle) * 4, y - std::sin(angle) * 4, x + std::cos(angle) * 3, y + std::sin(angle) * 3,
            with_alpha(brass[5], 255 - frame * 28), 2);
    });
    art.draw(
        "s_hud_fire_mode_single", with_edge(picture({{"0123456", brass}, {"r", rust[4]}}, ".r.\nrrr\n565\n565\n454\n454\n343")));
    art.draw("s_hud_fire_mode_auto",
        with_edge(picture(
            {{"0123456", brass}, {"r", rust[4]}}, ".r..r..r\n.r..r..r\n56.56.56\n56.56.56\n45.45.45\n45.45.45\n34.34.34")));
    overlays(art);
    marks(art);
    aim(art);
}

}
