// What flies, flashes, drips and shines. Particles and lights are white: the game colours them.

#include "album.h"

#include <cmath>
#include <numbers>

namespace effects {

namespace {

// Fills the album with small pictures of shots, particles and lights, registered by name in three
// groups that don't depend on each other. Small shapes are written as rows of characters, which a
// legend turns into colours; the others are painted by short functions that get a canvas and a
// frame. The lights are formulas of distance, multiplied together and put through one easing
// curve, so that they end without a rim. What moves takes its change from the frame number and
// from noise, not from anything kept between frames.
canvas one_pixel(rgba c)
{
    canvas result(1, 1);
    result.set(0, 0, c);
    return result;
}

// Digits are steps of opacity, 3 being solid, so the pictures below can be read as heights.
const legend whites{{"1", white_alpha(0.35)}, {"2", white_alpha(0.65)}, {"3", white}};

void shots(album& art)
{
    // Here a digit is the step in the fire ramp, 6 being the hottest.
    const legend hot{{"0123456", fire}};
    art.draw("s_muzzle_fire",
        std::vector{picture(hot, R"(
..3.......
.454..3...
5665443...
6666655443
6666655443
5665443...
.454..3...
..3.......
)"),
            picture(hot, R"(
....3.....
.3454.....
56655433..
66666555..
6666665543
5665543...
.3454.....
...3......
)"),
            picture(hot, R"(
.3........
..44.3....
5665543...
6666655433
66666554..
56654433..
..44......
....3.....
)")});

    // Pistol, rifle, large rifle, red and green shot cartridge.
    std::vector<canvas> shells;
    // In the order of the lengths below: the fifth shell takes the fifth ramp.
    const ramp* colours[] = {&brass, &brass, &rust, &crimson, &moss};
    for (int i = 0; i < 5; ++i) {
        canvas shell(4, 2);
        // Pixels from end to end: 2, 3, and 4 for the remaining three.
        const int length = i == 0 ? 2 : i == 1 ? 3 : 4;
        shell.box(0, 0, length, 1, (*colours[i])[5]);
        shell.box(0, 1, length, 1, (*colours[i])[3]);
        // The two shot cartridges get a brass base, painted over the first column of their case.
        if (i > 2)
            shell.box(0, 0, 1, 2, brass[4]);
        shells.push_back(shell);
    }
    art.draw("s_bullet_shell", shells);
    // A trail from a quarter of full opacity at the left to solid white at the right end.
    art.draw("s_bullet_regular",
        [](canvas& c, int) { c.each(0, 0, 8, 1, [](int x, int) { return white_alpha(0.25 + 0.75 * x / 7); }); });
    art.draw("s_bullet_shotgun", [](canvas& c, int) {
        c.disk(2, 2, 1.8, 1.8, linen[5]);
        c.set(1, 1, white);
    });
    art.draw("s_bullet_ghoul", [](canvas& c, int) {
        c.disk(3, 3, 3, 3, rot[3]);
        c.disk(2.8, 2.8, 2, 2, rot[5]);
        c.set(2, 2, rot[6]);
    });
    // The hot core sits right of the middle, the end at which the plain bullet is brightest too.
    art.draw("s_bullet_wraith_fire", [](canvas& c, int) {
        c.disk(4, 4, 4, 4, fire[3]);
        c.disk(4.4, 4, 2.7, 2.7, fire[5]);
        c.disk(5, 4, 1.3, 1.3, fire[6]);
    });
    art.draw("s_bullet_crystal_violet", [](canvas& c, int) {
        c.polygon({{4, 0}, {8, 4}, {4, 8}, {0, 4}}, violet[4]);
        c.polygon({{4, 1}, {4, 7}, {1, 4}}, violet[6]);
    });
    art.draw("s_bolt", picture({{"0123456", steel}}, ".5.\n563\n.32"));
    art.draw("s_particle_muzzle_fire", [](canvas& c, int frame) {
        for (int i = 0; i < 5; ++i) {
            // About a fifth of a turn between the rays, and the whole star turns by half a radian
            // per frame. The length comes from a speck of ray and frame, so it is the same
            // whenever the picture is drawn.
            const double angle = i * 1.26 + frame * 0.5, far = 2 + speck(i, frame) * 2;
            c.line(4, 4, 4 + std::cos(angle) * far, 4 + std::sin(angle) * far, i % 2 ? fire[5] : fire[4]);
        }
        c.set(4, 4, fire[6]);
        c.set(3, 4, fire[6]);
    });
    art.draw("s_grenade_mine_pmn", [](canvas& c, int frame) {
        c.disk(4, 3.4, 4, 2.6, olive[2]);
        c.disk(4, 2.6, 3, 1.8, olive[4]);
        c.set(4, 2, frame ? crimson[5] : olive[2]);
    });
}

void particles(album& art)
{
    art.draw("s_blood", [](canvas& c, int frame) {
        // The frame is the index and isn't checked: the picture must not have more frames than
        // there are strings.
        constexpr std::string_view drops[] = {
            ".3.\n343.\n.2", "33\n342\n.2", ".2\n33.2", "3343\n.332", "2..3\n.33\n2", ".3\n.3\n32"};
        c.draw(picture({{"2", blood[2]}, {"3", blood[3]}, {"4", blood[4]}}, drops[frame]), 0, 0);
    });
    art.draw("s_particles_1px", one_pixel(white));
    art.draw("s_wraith_fire_particles", [](canvas& c, int frame) {  // a puff that frays
        c.each(0, 0, 8, 8, [&](int x, int y) {
            // Distance from the centre with noise on it, so the rim frays. The frame is the seed,
            // which gives every frame another edge.
            const double d = std::hypot(x - 3.5, y - 3.5) / 4 + 0.7 * (hills(x, y, 2.2, std::uint32_t(frame)) - 0.5);
            return d > 0.92 ? clear : d > 0.55 ? white_alpha(0.55) : white;
        });
    });
    art.draw("s_rain_drop", std::vector{picture(whites, "123332"), picture(whites, ".12321")});
    // A drop bursts on the ground: a dot, then the two ends of a ring that never closes.
    art.draw("s_rain_terra",
        std::vector{picture(whites, ".....\n.....\n..2..\n.....\n....."), picture(whites, ".....\n.....\n.12..\n...1.\n....."),
            picture(whites, ".....\n..11.\n1....\n.1.1.\n....."), picture(whites, ".....\n.....\n....1\n.1...\n.....")});
    art.draw("s_particle_snow",
        std::vector{picture(whites, "...\n.3.\n..."), picture(whites, ".2.\n232\n.2."), picture(whites, "...\n.32\n.2.")});
    art.draw("s_particles_cirle_11", [](canvas& c, int frame) {
        // Falls in a straight line from the centre. In the corners it goes below zero, 1 - 7.07 /
        // 5.4 = -0.31, so white_alpha has to cope with that.
        c.each(0, 0, 11, 11, [&](int x, int y) { return white_alpha((frame ? 0.8 : 1) - std::hypot(x - 5, y - 5) / 5.4); });
    });
    art.draw("s_particles_spider", [](canvas& c, int frame) {
        c.line(frame, 0, 7 - frame, 7, white_alpha(0.7));
        c.line(0, 5 - frame, 7, 3 + frame, white_alpha(0.5));
    });
    art.draw("s_particles_poltergeist2", [](canvas& c, int frame) {
        double y = 2 + frame;
        for (int x = 0; x < 8; ++x) {
            // Each column goes on where the last one ended, which makes one unbroken, jagged line.
            // The clamp keeps it within the eight rows.
            const double next = std::clamp(y + (speck(x, frame, 4) - 0.5) * 5, 0.0, 7.0);
            c.line(x, y, x, next, x % 3 ? white_alpha(0.7) : white);
            y = next;
        }
    });
    art.draw("s_particle_bubble",
        std::vector{picture(whites, ".....\n.....\n..2..\n.....\n....."), picture(whites, ".....\n.232.\n.3.2.\n.222.\n....."),
            picture(whites, ".222.\n23..2\n2...2\n2...2\n.222."), picture(whites, "2...2\n..3..\n.....\n2...2\n..2.."),
            picture(whites, "1...1\n.....\n.....\n.....\n1...1")});
    art.draw("s_particle_explosion_1", [](canvas& c, int frame) {  // from a white core to brown smoke
        c.seed(77);
        // Age runs from 0 to 1 over eight frames. The square root makes the ball grow fast at
        // first: 10 at the start, 21 in frame 2, 31 in frame 7, which still fits a picture of 64.
        const double age = frame / 7.0, size = 10 + 21 * std::sqrt(age);
        c.each(0, 0, 64, 64, [&](int x, int y) {
            // The centre rises by 5 pixels over the whole time, and the coarse noise climbs 3
            // pixels per frame, so the smoke seems to roll upwards.
            const double d = std::hypot(x - 31.5, y - 31.5 + age * 5) / size,
                         rough = hills(x, y + frame * 3, 8, 77) + 0.4 * hills(x, y, 3, 78);
            // Cools outwards and with age. Where the noise is 0.7, the centre starts at 1.35, the
            // whitest step, and ends at 0.4, a dull fire; further out the last frame falls to the
            // bark colours.
            const double heat = 1.35 - d - age * 0.95 + 0.55 * (rough - 0.7);
            // The first part frays the rim. The second starts after half the time and eats growing
            // holes into the smoke, wherever the noise is low.
            if (d + 0.75 * (0.7 - rough) > 1 || (age > 0.5 && rough < age * 0.95))
                return clear;
            return heat > 0.95 ? fire[6]
                : heat > 0.7   ? fire[5]
                : heat > 0.5   ? fire[4]
                : heat > 0.3   ? fire[3]
                : heat > 0.12  ? fire[2]
                : heat > -0.1  ? bark[2]
                               : bark[1];
        });
    });
    art.draw("s_cristallo_viola_small",
        std::vector{picture({{"0123456", amethyst}}, ".5\n564\n563\n.54\n.43\n.3"),
            picture({{"0123456", amethyst}}, "....\n..5\n.564\n.54\n.3"),
            picture({{"0123456", amethyst}}, "....\n....\n.6\n654\n.4")});
    art.draw(
        "s_particles_forest", std::vector{picture(whites, ".3\n32"), picture(whites, "33\n.2"), picture(whites, ".2\n23\n.2")});
    art.draw("s_cloud_small", [](canvas& c, int frame) {
        // The small puff behind drifts half a pixel per frame, while the white one stays.
        c.disk(3 + frame * 0.5, 3.5, 3, 2.3, white_alpha(0.8));
        c.disk(5.5, 3, 2.4, 2.4, white);
    });
    art.draw("s_particle_flies", std::vector{picture({}, "#"), picture({}, "#\n.#"), picture({}, "##")});
    art.draw("s_vuoto", one_pixel(clear));
    art.draw("s_1pixel", one_pixel(white));
    art.draw("s_solid", [](canvas& c, int) { c.box(0, 0, 16, 16, white); });  // nobody sees it: the shape of a wall cell
    art.draw("s_testo_box", one_pixel(white));
}

// --- lights

double eased(double t)
{
    // Callers count on this clamp: they pass values far above 1 for "fully lit" and below 0 for
    // "dark". In between, 0.25 becomes 0.16 and 0.5 stays 0.5, and the curve is flat at both ends.
    t = std::clamp(t, 0.0, 1.0);
    return t * t * (3 - 2 * t);
}

// Core is the share of the radius that stays at full strength. It must be below 1, or the formula
// divides by zero.
void glow(album& art, const std::string& name, double core, double strength = 1)
{
    art.draw("s_glow_" + name, [=](canvas& c, int) {
        const double radius = c.width() / 2.0;
        c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
            const double far = std::hypot(x + 0.5 - radius, y + 0.5 - radius) / radius;
            // With a core of 0.35, a point at 0.675 of the radius gets 0.325 / 0.65 = 0.5, half
            // the light. At the rim it is 0, and the corners beyond stay dark.
            return white_alpha(strength * eased((1 - far) / (1 - core)));
        });
    });
}

// From the lamp at the left edge towards the right; `spread` is half the angle in degrees. The light is strongest a step before
// the glass, where its bearer doesn't stand any more, and has no rim: it thins out to all sides, also before the picture ends
// above and below.
void cone(album& art, const std::string& name, double spread)
{
    art.draw("s_glow_" + name, [=](canvas& c, int) {
        constexpr double half_a_lens = 3;
        // Degrees become radians by the division. The tangent is how much half the cone widens per
        // pixel.
        const double middle = c.height() / 2.0, reach = c.width(), opening = std::tan(spread / 57.29578);
        c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
            const double u = x + 0.5, v = std::abs(y + 0.5 - middle), far = std::hypot(u, v) / reach;
            // The cone starts 3 pixels wide on either side of the axis. At 26 degrees and 100
            // pixels out, half of it is about 52. The square makes it bright over a broad middle
            // and soft at the sides.
            const double aside = std::min(1.0, v / (half_a_lens + u * opening)), across = 1 - aside * aside;
            // Three parts: the fade over the last 42 percent of the reach, a little extra light
            // near the lamp, and a rise from the glass that is complete 10.5 pixels out.
            const double along = eased((1 - far) * 2.4) * (0.8 + 0.2 * std::exp(-6 * far)) * eased(u / 14 + 0.25);
            // The last part darkens the outer 30 rows above and below, so a wide cone isn't cut
            // off by the picture.
            return white_alpha(across * along * eased((middle - v) / 30));
        });
    });
}

void lights(album& art)
{
    glow(art, "general", 0.35);
    glow(art, "256x256", 0.05);
    glow(art, "128x128_2", 0.2);
    glow(art, "wall_lamp", 0.25);
    glow(art, "fow", 0.5);
    glow(art, "night_vision", 0.72);
    glow(art, "night_vision_aim", 0.6);
    cone(art, "torch", 26);
    cone(art, "torch_3", 28);
    art.draw("s_clouds", [](canvas& c, int frame) {  // the gaps between them, and the clouds
        c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
            // Bent, so that nobody notices the lattice of the noise. It still repeats without a seam.
            const double turn = 2 * std::numbers::pi / c.width();
            // The waves have 2 and 5 whole periods over the width, so the bending meets itself at
            // the edges. Any other number of periods has to be whole as well. The same turn serves
            // both directions, which needs a square picture.
            const double u = x + 14 * std::sin(2 * turn * y + 1) + 6 * std::sin(5 * turn * y);
            const double v = y + 14 * std::sin(2 * turn * x) + 6 * std::sin(5 * turn * x + 2);
            // 4 cells of 64 and 8 cells of 32 both make 256 pixels, so the two noises repeat
            // together. Change a cell size and its count as a pair.
            const double cover = 0.7 * hills(u, v, 64, 3, 4) + 0.3 * hills(u, v, 32, 4, 8);
            // Gaps and clouds overlap a little: at a cover of 0.49 both are faintly there, so no
            // hard line parts them.
            return white_alpha(eased((frame == 0 ? 0.52 - cover : cover - 0.46) / 0.34));
        });
    });
    art.draw("s_glow_faro_swamp", [](canvas& c, int) {  // a fan that opens up the map; the light is never turned
        c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
            // Counted from the bottom edge upwards, where the light comes from.
            const double aside = x + 0.5 - c.width() / 2.0, ahead = c.height() - y - 0.5;
            // Half the fan is 70 pixels at the bottom and widens by 0.75 per row. It stays fully
            // lit across a little more than half of that.
            const double off_axis = std::abs(aside) / (70 + ahead * 0.75);
            return white_alpha(eased((1 - off_axis) * 2.2) * eased((1 - ahead / c.height()) * 3) * eased(ahead / 50));
        });
    });
    art.draw("s_glow_square_80x80", [](canvas& c, int) {
        c.each(0, 0, 80, 80, [](int x, int y) {
            // Distance to the nearest edge, so the light keeps the shape of a square. It is full
            // from 12 pixels inwards.
            return white_alpha(0.85 * eased(std::min({x + 1, y + 1, 80 - x, 80 - y}) / 12.0));
        });
    });
    art.draw("s_glow_pumpkin", [](canvas& c, int) {  // what a carved face throws on a wall
        c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
            // Dividing by the distance spreads the face as it gets further from the candle: 100
            // pixels out, the eyes lie 22 rows above and below row 100.
            const double far = (x + 1) / 256.0, aside = (y + 0.5 - 100) / (far * 100 + 1);
            const auto spot_at = [&](double where, double size) { return eased(1.4 - std::abs(aside - where) / size); };
            // Bands of 14 columns alternate between 0.6 and full light, which break the mouth up
            // into teeth.
            const double grin = eased(1.3 - std::abs(aside) / 0.16) * (0.6 + 0.4 * (x / 14 % 2));
            return white_alpha(
                std::max({spot_at(-0.55, 0.18), spot_at(0.55, 0.18), grin}) * eased((1 - far) * 1.6) * eased(far * 12));
        });
    });
    art.draw("s_glow_laser", [](canvas& c, int) {
        c.each(0, 0, 16, 8, [](int, int y) { return white_alpha(y == 3 || y == 4 ? 1 : y == 2 || y == 5 ? 0.35 : 0.08); });
    });
}
}

void draw(album& art)
{
    shots(art);
    particles(art);
    lights(art);
}

}
