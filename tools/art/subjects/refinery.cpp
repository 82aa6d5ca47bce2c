// The industrial area's oil yard: its halls, vessels and pipes.

#include "album.h"
#include "growth.h"
#include "ironwork.h"
#include "masonry.h"
#include "weathering.h"

namespace refinery {

namespace {

// The last step of most painters here. The outline comes after the dulling, so that it keeps its
// full darkness. What is drawn after this call gets neither.
void edge(canvas& c)
{
    dull(c, 0.5);
    warm_above(c);
    c.outline(stone[0]);
}

// Five columns wide from x on, with a rung on each third row. The foot is the first row below the
// ladder.
void ladder(canvas& c, int x, int top, int foot)
{
    c.box(x, top, 1, foot - top, steel[5]);
    c.box(x + 4, top, 1, foot - top, steel[5]);
    for (int y = top + 2; y < foot; y += 3)
        c.box(x + 1, y, 3, 1, steel[4]);
}

// y is the row of the deck. The rail lies five rows above it, so y has to be at least 5. Posts
// stand four columns apart, and a width such as 17 or 41 puts one at both ends.
void gallery(canvas& c, int x, int y, int width)
{
    c.box(x, y, width, 2, steel[2]);
    c.box(x, y - 5, width, 1, brass[4]);
    for (int post = x; post < x + width; post += 4)
        c.box(post, y - 4, 1, 4, brass[3]);
}

// An upright vessel with a domed head.
void column(canvas& c, int x, int top, int foot, int width, const ramp& colours)
{
    // The dome is a flattened ball whose top touches `top`. Its lower half disappears behind the
    // shell, which is drawn next and begins at the dome's widest row.
    c.ball(x + width / 2.0, top + width / 3.0, width / 2.0, width / 3.0, colours, 0.3, 0.9);
    c.tube(x, top + width / 3, width, foot - top - width / 3, colours, 1, 5);
    // Seams start 8 rows below the dome and keep clear of the foot. With top 2, width 26 and foot
    // 84 they fall on rows 18, 31, 44, 57 and 70.
    for (int y = top + width / 3 + 8; y < foot - 4; y += 13)
        c.tube(x, y, width, 1, colours, 0, 3);
    corrode(c, x, top, width, foot - top, 0.3);
}

void lying_vessel(canvas& c, int x, int y, int length, int bore, const ramp& colours)
{
    // The ends bulge by a third of the bore and stay inside the length. With a length of 84 and a
    // bore of 24, the ends take 8 columns each and the shell the 68 between them, covering their
    // inner halves.
    for (const int end : {x + bore / 3, x + length - bore / 3})
        c.ball(end, y + bore / 2.0, bore / 3.0, bore / 2.0, colours, 0.2, 0.8);
    c.tube(x + bore / 3, y, length - bore * 2 / 3, bore, colours, 1, 5, false);
    for (int seam = x + bore / 3; seam < x + length - bore / 4; seam += 22)
        c.tube(seam, y, 1, bore, colours, 0, 3, false);
    corrode(c, x, y, length, bore, 0.3);
    streaks(c, x + length / 2 - 8, y, 16, bore, ink, 0.8, c.seed());
}

// A hall that leaves `headroom` above its roof for what stands on it.
void hall(canvas& c, int headroom, const surface_of& wall, int height, int door_at = -1, int gate_at = -1, int gate_width = 0)
{
    // The hall is built on a lower canvas of its own and then laid on at row `headroom`. Painters
    // call this first, since what stands on the roof has to be drawn over it. The seed is handed
    // on, so the hall follows that of the picture.
    canvas house(c.width(), c.height() - headroom, c.seed());
    block_look look{
        wall, tar_paper(stone, c.seed()), stone, steel, roof_kind::flat, height, {18, 12, 28, 30}, {0.1, 0.5, 0}, false, 0};
    look.lamp = true;
    block(house, look, door_at, gate_at, gate_width);
    // Begins at the top row of the wall, so the roof gets no streaks.
    streaks(house, 0, house.height() - height, house.width(), height, ink, 0.3, c.seed());
    c.draw(house, 0, headroom);
}

void cracking_plant(canvas& c, int)
{
    hall(c, 30, bricks(stone, 50), 66, 272, 60, 70);
    // Left column, top row and width of the vessels. The feet share row 84, so the tops alone make
    // them differ in height.
    for (const auto& [x, top, width] : {std::array{20, 2, 26}, {56, 18, 20}, {170, 8, 30}}) {
        column(c, x, top, 84, width, x == 56 ? rust : cream);
        gallery(c, x - 3, top + 26, width + 6);
        ladder(c, x + width - 8, top + 26, 84);
    }
    // Joins the second vessel, which ends at column 76, to the third, which begins at 170. A pipe
    // reaches its own bore beyond the end given: 166 + 4 = 170 for the thinner one below.
    pipe(c, 76, 50, 166, 50, 6, paint);
    pipe(c, 76, 64, 166, 64, 4, brass);
    lying_vessel(c, 222, 52, 84, 24, steel);
    pipe(c, 6, 96, 326, 96, 5, rust);
    for (const int x : {146, 238, 322})
        pipe(c, x, 96, x, 153, 5, rust);
    // Sits on the first down pipe: 146 plus half its bore of 5 is about 148.
    wheel_valve(c, 148, 142, 5, crimson);
    hazard_stripes(c, 264, 130, 32, 3);
    climbing_ivy(c, 56, 0.3);
    grass_at_the_wall(c);
    edge(c);
}

void cooling_house(canvas& c, int)
{
    hall(c, 6, sheet_metal(steel, 52), 48);
    for (const int x : {10, 58, 106}) {
        drum(c, x, 58, 42, 14, paint);
        c.disk(x + 21, 33, 18, 9, ink);
        // 1.257 is a fifth of a full turn in radians. Adding x turns the fans to different angles,
        // and the radii of 16 and 8 keep the blades within the dark opening.
        for (int blade = 0; blade < 5; ++blade)
            c.line(x + 21, 33, x + 21 + 16 * std::cos(blade * 1.257 + x), 33 + 8 * std::sin(blade * 1.257 + x), steel[4], 2);
    }
    // A louvre: one row in three is lighter, and posts two columns wide cross it at 37, 74, 111
    // and 148.
    c.each(6, 90, 148, 16, [](int x, int y) { return x % 37 < 2 ? steel[4] : y % 3 ? steel[1] : steel[3]; });
    climbing_ivy(c, 40, 0.35);
    grass_at_the_wall(c);
    edge(c);
}

void boiler_house(canvas& c, int)
{
    hall(c, 26, bricks(brick, 54), 50, -1, 100, 40);
    for (const auto& [x, top] : {std::pair{18, 2}, {44, 10}, {70, 5}}) {
        // The length is 54 - top, so the stacks end on the same row whatever their height. The
        // collar drawn last hides that end.
        c.tube(x, top, 12, 54 - top, rust, 1, 4);
        c.tube(x, top, 12, 8, wool, 0, 3);
        c.disk(x + 6, top, 5, 1.5, ink);
        c.tube(x - 2, 50, 16, 4, steel, 1, 4);
    }
    pipe(c, 8, 98, 84, 98, 6, cream);
    climbing_ivy(c, 44, 0.3);
    grass_at_the_wall(c);
    edge(c);
}

void pump_house(canvas& c, int)
{
    hall(c, 8, plaster(paint, brick, 56), 56, 158, 20, 44);
    for (const int x : {84, 104, 124}) {
        pipe(c, x, 34, x, 119, 8, x == 104 ? brass : rust);
        wheel_valve(c, x + 4, 106, 5, crimson);
    }
    // Drawn after the upright pipes and covering rows 28 to 36, so it hides their ends at row 34.
    pipe(c, 40, 28, 170, 28, 9, steel);
    climbing_ivy(c, 50, 0.3);
    grass_at_the_wall(c);
    edge(c);
}

// Craters in the light from the upper left.
void paint_moon(canvas& c, double radius)
{
    constexpr ramp dust = faded(linen, stone, 0.55);
    c.ball(32, 33, radius, radius, dust, 0.25, 0.85);
    for (const auto& [at, size] : {std::pair{spot{22, 22}, 6.0}, {{41, 18}, 3.5}, {{36, 36}, 8.0}, {{18, 41}, 4.5},
             {{50, 34}, 4.0}, {{30, 53}, 4.0}, {{46, 50}, 5.0}}) {
        // Craters darken towards the lower right: the one at 22, 22 gets 5, the one at 46, 50 gets
        // 2. The limits 2 and 5 keep lit - 1 and lit + 1 inside the ramp.
        const int lit = std::clamp(int(5.4 - (at.x + at.y - 40) / 18), 2, 5);
        // The light disk peeps out at the lower right, as the wall that faces the light, the dark
        // one is the wall in shadow, and the last is the floor.
        c.disk(at.x + 0.7, at.y + 0.7, size, size * 0.85, dust[lit + 1]);
        c.disk(at.x, at.y, size - 0.5, size * 0.8, dust[lit - 1]);
        c.disk(at.x + 1, at.y + 1, size * 0.6, size * 0.5, dust[lit]);
    }
}

void paint_earth(canvas& c, double radius)
{
    constexpr ramp sea = faded(blue, lamp, 0.25), land = faded(birch, moss, 0.3);
    c.ball(32, 33, radius, radius, sea, 0.3, 0.95);
    c.each(2, 3, 60, 60, [&](int x, int y) {
        // Position on the disk as fractions of the radius, taken at the middle of the pixel; v
        // grows downwards.
        const double u = (x + 0.5 - 32) / radius, v = (y + 0.5 - 33) / radius, out = std::hypot(u, v);
        if (out > 0.98)
            return clear;
        // Turns the distance on the flat picture into the angle on the sphere, so that the land
        // masses are squeezed towards the rim. The factor is nearly 1 in the middle and about 1.4
        // at 0.98. The two limits guard the arcsine and the division.
        const double bulge = std::asin(std::min(out, 1.0)) / std::max(out, 0.01), across = u * bulge, down = v * bulge;
        // Light from the upper left: the middle gets 4, u + v = -1 gives 6, and u + v = 1 gives 2.
        const int step = std::clamp(int(4.6 - 1.7 * (u + v)), 2, 6);
        if (v < -0.86 + 0.05 * std::sin(across * 9))
            return linen[std::min(step + 1, 6)];
        // The land is made of ellipses: a value of 1 lies on the border, less is inside. They are
        // measured in the stretched coordinates.
        const double africa = std::hypot((across - 0.2) / 0.42, (down - 0.12) / 0.3),
                     cape = std::hypot((across - 0.3) / 0.24, (down - 0.55) / 0.42),
                     europe = std::hypot((across - 0.25) / 0.75, (down + 0.62) / 0.26),
                     america = std::hypot((across + 1.0) / 0.32, (down - 0.35) / 0.55);
        // The noise shifts the border in or out, so that the coasts are ragged. Pixels beyond it
        // are returned as clear, for the sea painted before.
        const double coast = 1 + 0.45 * (hills(x, y, 6, 5) - 0.5);
        if (std::min({africa, cape, europe, america}) > coast)
            return clear;
        // The belt between -0.25 and 0.12 turns to sand, except where the northern ellipse reaches
        // into it.
        return europe > coast && down < 0.12 && down > -0.25 ? brass[step] : land[step];
    });
}

// The workers' children have painted the earth on one, and the moon on the next.
void gas_sphere(canvas& c, int frame)
{
    cuboid(c, 3, 79, 58, 20, 7, stone, 4);  // a basin for what leaks
    cuboid(c, 6, 71, 52, 12, 1, earth, 3);
    // These legs stand behind the sphere and so precede it. The three in front follow after the
    // rust, and the middle one reaches lower because it is nearest.
    for (const int x : {16, 44})
        c.box(x, 44, 3, 28, steel[2]);
    constexpr double radius = 30;
    (frame ? paint_moon : paint_earth)(c, radius);
    corrode(c, 0, 0, 64, 64, 0.12);
    for (const int x : {3, 30, 57})
        c.tube(x, x == 30 ? 52 : 38, 4, x == 30 ? 27 : 38, steel, 1, 5);
    c.line(6, 56, 30, 76, steel[3]);
    c.line(58, 56, 33, 76, steel[2]);
    gallery(c, 23, 7, 17);
    edge(c);
}

// Its roof is gone, and what it held stands open to the rain.
void open_tank(canvas& c, int)
{
    drum(c, 2, 98, 92, 44, rust);
    c.disk(48, 30, 42, 22, rust[1]);
    // The contents lie lower than the opening and are smaller, so about eleven rows of inner wall
    // show at the back and one at the front.
    c.disk(48, 35, 38, 16, wool[1]);
    c.disk(40, 36, 16, 5, mix(violet[2], wool[1], 0.4));
    c.disk(43, 36, 10, 3, mix(lamp[2], wool[1], 0.3));
    streaks(c, 2, 50, 92, 40, ink, 0.4, c.seed());
    // The stairs climb 3 rows for 4 columns. The rail drawn afterwards has the same slope, 45 to
    // 60, and stays 8 rows above them.
    for (int step = 0; step < 15; ++step)
        c.box(26 + step * 4, 90 - step * 3, 6, 2, steel[step % 2 ? 4 : 5]);
    c.line(26, 82, 86, 37, brass[4]);
    edge(c);
}

// Painted as two crayons, whose tips point down.
void twin_silos(canvas& c, int)
{
    for (const int x : {2, 34}) {
        const ramp& paint_of_it = x == 2 ? crimson : blue;
        for (int y = 52; y < 70; ++y) {
            // The cone narrows by up to 10 columns a side, from 28 wide at row 52 to 8 at row 69.
            // The product has to come before the division, as 11 / 18 alone would be 0.
            const int in = (y - 52) * 11 / 18;
            c.tube(x + in, y, 28 - 2 * in, 1, y < 63 ? wood : paint_of_it, 2, 6);
        }
        column(c, x, 5, 53, 28, paint_of_it);
        for (const int edge_of_it : {9, 18})
            c.tube(x + edge_of_it, 24, 1, 29, paint_of_it, 1, 2);
        c.tube(x, 17, 28, 6, brass, 2, 6);
        c.tube(x, 19, 28, 1, brass, 1, 3);
        // Has to follow the column, since the teeth of wood reach up into its last three rows.
        for (int tooth = 0; tooth < 4; ++tooth)  // where the paint ends above the wood
            c.tube(x + tooth * 7 + 2, 50, 4, 3, wood, 3, 5);
        for (const int leg : {x, x + 25})
            c.tube(leg, 52, 3, 27, steel, 2, 4);
        c.line(x + 2, 76, x + 26, 56, steel[3]);
    }
    gallery(c, 12, 7, 41);
    edge(c);
}

void flare_stack(canvas& c, int frame)
{
    // A fixed seed keeps what depends on it the same from frame to frame, so that the flame alone
    // moves.
    c.seed(3);
    cuboid(c, 4, 143, 24, 7, 6, stone);
    for (int y = 26; y < 134; y += 18)
        c.tube(13, y, 6, 18, y / 18 % 2 ? crimson : linen, 1, 5);
    for (const int foot : {5, 26})
        c.line(16, 76, foot, 134, steel[3]);
    gallery(c, 8, 40, 17);
    c.tube(11, 23, 10, 5, wool, 1, 3);
    // Comes before the flame, which therefore keeps its full colour and has no outline.
    edge(c);
    c.each(4, 0, 26, 24, [&](int x, int y) {
        // 1.047 is a sixth of a full turn, so the sway repeats after six frames. It is 0 at the
        // mouth and grows with height.
        const double height = (24 - y) / 24.0, sway = 3 * height * std::sin(height * 5 - frame * 1.047) + 3 * height;
        // Heat is 1 on the flame's axis and 0 at its side. The half width is about 3.7 at the
        // mouth, 6.5 at two fifths of the height and nearly nothing at the tip, where the 0.01
        // keeps the divisor off zero.
        const double heat = 1 - std::abs(x - 15.5 - sway) / (6.5 * std::sin(0.6 + height * 2.5) + 0.01);
        // Picks shades 3 to 6: 3.9 at most becomes 3. Height takes heat away, so the axis at the
        // tip gets 4.
        return heat > 0 && heat <= 1 ? fire[3 + int(heat * 3.9 * (1 - height * 0.6))] : clear;
    });
}

void pipe_bridge(canvas& c, int)
{
    for (const int x : {2, 116}) {
        for (const int leg : {x, x + 8})
            c.box(leg, 20, 2, 43, steel[leg == x ? 4 : 3]);
        for (int y = 24; y < 56; y += 9)
            c.line(x + 1, y, x + 9, y + 8, steel[3]);
    }
    c.box(1, 21, 126, 2, steel[3]);
    for (int x = 2; x < 120; x += 12) {
        c.line(x, 22, x + 6, 28, steel[3]);
        c.line(x + 6, 28, x + 12, 22, steel[2]);
    }
    c.box(1, 28, 126, 1, steel[2]);
    // The ends differ because the bores do: 120 + 7, 123 + 4 and 121 + 6 come to the same column,
    // 127.
    pipe(c, 1, 2, 120, 2, 7, cream);
    pipe(c, 1, 10, 123, 10, 4, brass);
    pipe(c, 1, 15, 121, 15, 6, rust);
    // Creepers hang from it in strands of uneven length.
    foliage(c,
        {{14, 9, 9, 5}, {25, 13, 9, 6}, {36, 17, 7, 5}, {19, 22, 4, 6}, {28, 27, 4, 9}, {36, 25, 3, 5}, {29, 38, 2, 5},
            {88, 18, 7, 5}, {96, 20, 6, 5}, {90, 27, 3, 6}},
        ivy_leaves, 0.2, 0.95);
    edge(c);
}

void pump_set(canvas& c, int frame)
{
    cuboid(c, 1, 31, 46, 8, 3, stone);
    c.tube(4, 10, 20, 15, frame ? paint : blue, 1, 5, false);
    // Half transparent, so that the round shading of the motor shows through the ribs.
    for (int rib = 6; rib < 22; rib += 3)
        c.box(rib, 11, 1, 13, with_alpha(ink, 110));
    c.box(24, 16, 5, 3, steel[5]);
    c.tube(33, 1, 7, 12, rust, 1, 5);
    c.tube(31, 1, 11, 2, steel, 2, 5);
    // Covers the end of the shaft and the foot of the upright pipe, and so has to follow both.
    c.ball(36, 17, 9, 9, rust, 0.2, 0.85);
    c.disk(36, 17, 3, 3, steel[2]);
    gauge(c, 27, 8);
    edge(c);
}

// The lodge beside a gate, with its barrier raised.
void gatehouse(canvas& c, bool barrier_on_the_right)
{
    // Lodge and barrier change sides, but the lodge isn't mirrored: its light falls the same way
    // in both pictures.
    const int x = barrier_on_the_right ? 1 : 11, post = barrier_on_the_right ? 40 : 5;
    front(c, x + 1, 24, 34, 31, plaster(linen, brick, 62));
    flat_roof(c, x, 6, 36, 20, tar_paper(stone, 63), steel);
    window(c, x + 4, 30, 28, 13, steel, barrier_on_the_right ? pane::broken : pane::dark);
    hazard_stripes(c, x + 1, 49, 34, 5);
    // The bar leans away from the lodge, by 3 columns at the top and 0 at the foot, and changes
    // colour every 6 rows. The base drawn next hides its lower end.
    for (int y = 2; y < 46; ++y)
        c.box(post + (barrier_on_the_right ? 1 : -1) * (46 - y) / 12, y, 3, 1, y / 6 % 2 ? crimson[4] : linen[5]);
    cuboid(c, post - 2, 55, 7, 2, 10, steel);
    edge(c);
}

}

void draw(album& art)
{
    art.draw("s_ind_oil_b1", cracking_plant);
    art.draw("s_ind_oil_b2", cooling_house);
    art.draw("s_ind_oil_b3", boiler_house);
    art.draw("s_ind_oil_b4", pump_house);
    art.draw("s_ind_tank2", open_tank);
    art.draw("s_pulsanti_big", [](canvas& c, int) {
        cuboid(c, 1, 23, 14, 3, 19, paint);
        gauge(c, 8, 9);
        for (int lamp_x = 3; lamp_x < 13; lamp_x += 4)
            c.box(lamp_x, 15, 2, 2, lamp_x == 7 ? crimson[5] : rot[4]);
        edge(c);
    });
    art.draw("s_ind_tank3", gas_sphere);
    art.draw("s_ind_tank4", twin_silos);
    art.draw("s_ind_tank_orizzontale", [](canvas& c, int) {
        cuboid(c, 1, 55, 110, 7, 4, stone, 4);
        // The saddles reach up to row 37 and come first, so that the vessel, which ends at row 45,
        // rests in them.
        for (const int x : {18, 82})
            cuboid(c, x, 52, 12, 2, 13, stone);
        lying_vessel(c, 1, 12, 110, 34, cream);
        drum(c, 48, 16, 14, 6, steel);
        ladder(c, 68, 10, 55);
        c.polygon({{34, 22}, {41, 29}, {34, 36}, {27, 29}}, fire[3]);
        edge(c);
    });
    art.draw("s_tank_wagon", [](canvas& c, int frame) {
        c.box(3, 43, 106, 8, steel[0]);
        for (const int x : {14, 28, 84, 98}) {
            c.disk(x, 45, 6, 6, steel[2]);
            c.disk(x, 45, 2, 2, rust[3]);
        }
        cuboid(c, 1, 43, 110, 4, 3, steel, 4);
        // Frames 0 to 2 pick the colour, so the sprite must not have more than three. Pointers are
        // used because an array can't hold references.
        lying_vessel(c, 5, 9, 102, 29, *std::array{&wool, &brass, &paint}[std::size_t(frame)]);
        // A band of paint that has flaked, and the sky along its back.
        for (int x = 7; x < 105; ++x) {
            // Where the noise exceeds 0.62 the band is nearly gone, at 0.12 instead of 0.6. The
            // shifted seed gives the flakes a pattern of their own.
            for (int y = 21; y < 27; ++y)
                c.tint(x, y, frame ? linen[5] : crimson[4], hills(x, y, 8, c.seed() + 4) > 0.62 ? 0.12 : 0.6);
            if (x > 15 && x < 97)
                c.tint(x, 11, linen[6], 0.45);
        }
        drum(c, 48, 14, 16, 6, steel);
        ladder(c, 40, 8, 44);
        if (frame != 1)
            foliage(c,
                {{84, 12, 8, 4}, {92, 15, 8, 5}, {86, 19, 6, 5}, {97, 22, 5, 5}, {90, 26, 4, 6}, {98, 31, 3, 5}, {91, 35, 3, 5}},
                ivy_leaves, 0.2, 0.95);
        edge(c);
    });
    art.draw("s_cisterna_factory", [](canvas& c, int) {
        for (const int x : {8, 52})
            c.tube(x, 52, 4, 19, steel, 1, 4);
        // The lower half of this flat ball shows beneath the column as a rounded bottom. It also
        // hides the tops of the legs.
        c.ball(32, 54, 26, 12, paint, 0.1, 0.6);
        column(c, 6, 8, 55, 52, paint);
        cuboid(c, 25, 14, 14, 4, 9, brass);
        c.box(14, 32, 4, 18, rot[4]);
        gauge(c, 42, 40);
        pipe(c, 29, 62, 29, 66, 5, rust);
        edge(c);
    });
    art.draw("s_factory_cilindro", [](canvas& c, int) {
        column(c, 3, 3, 52, 24, rust);
        pipe(c, 26, 14, 26, 49, 4, steel);
        cuboid(c, 2, 55, 27, 1, 4, stone);
        gauge(c, 11, 24);
        wheel_valve(c, 15, 39, 5, crimson);
        edge(c);
    });
    art.draw("s_flare_stack", flare_stack);
    art.draw("s_pipe_bridge", pipe_bridge);
    art.draw("s_pump_set", pump_set);
    art.draw("s_ind_casello_sx", [](canvas& c, int) { gatehouse(c, true); });
    art.draw("s_ind_casello_dx", [](canvas& c, int) { gatehouse(c, false); });
    // A row of these is one long shed, with its pipes running through.
    for (const std::string part : {"inizio", "centro", "fine"})
        art.draw("s_ind_oil_b_modular_" + part, [part](canvas& c, int) {
            // Fills the full width, and edge() isn't called for these parts, as an outline would
            // show as a line at each joint.
            front(c, 0, 50, 64, 46, bricks(stone, 64));
            // The roof is made once and kept in the closure rather than built anew for each pixel.
            // Rows 17 to 23 hold skylights, broken by six columns of roof in every 32.
            c.each(0, 4, 64, 48, [roof = sheet_metal(steel, c.seed())](int x, int y) {
                return y < 6 || y > 49 ? stone[4] : y > 16 && y < 24 && x % 32 > 5 ? lamp[1 + (x / 4 % 2)] : roof(x, y);
            });
            if (part == "centro")
                window(c, 10, 66, 44, 14, steel, pane::broken);
            else
                rolling_gate(c, 16, 96, 32, 30, part == "fine" ? rust : paint);
            // In the middle part the pipe runs from 0 to 60 + 4 = 64 and meets its neighbours. The
            // end parts stop short, and there a second pipe leads down.
            pipe(c, part == "inizio" ? 4 : 0, 56, part == "fine" ? 55 : 60, 56, 4, brass);
            if (part != "centro")
                pipe(c, part == "fine" ? 55 : 4, 56, part == "fine" ? 55 : 4, 91, 4, brass);
        });
    art.draw("s_tubo_orizzontale2", [](canvas& c, int) {
        // Runs from border to border and is left without edge(), so that pieces laid end to end
        // join up.
        c.tube(0, 5, 32, 9, rust, 1, 5, false);
        cuboid(c, 10, 16, 12, 2, 11, steel);
        wheel_valve(c, 15, 6, 5, crimson);
    });
    art.draw("s_tubo_verticale2", [](canvas& c, int) {
        c.tube(4, 0, 9, 32, rust, 1, 5);
        c.tube(2, 12, 13, 9, steel, 1, 5);
        wheel_valve(c, 8, 15, 5, crimson);
    });
}

}
