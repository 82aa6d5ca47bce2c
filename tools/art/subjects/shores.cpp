// Water: its tile set, whose banks wander over a square of 4 x 4 cells, the pools that ponds are made of, and what they mirror.

#include "album.h"
#include "pond.h"
#include "tiles.h"

namespace shores {

namespace {

using namespace pond;

constexpr int side = 4, period = side * cell, phases = 4;
constexpr int tiles_a_block = 30, natural_block = 2 * tiles_a_block;

// Snow lies on the ice along the bank; further out it is thin, and the water shows through.
constexpr rgba ice = mix(mix(snow[2], water[3], 0.3), snow[3], 0.2), thin_ice = mix(mix(snow[1], water[3], 0.45), snow[2], 0.15);

// The swamp's water, and the silt around it.
constexpr rgba teal = mix(mix(lamp[2], breath[3], 0.3), water[4], 0.15),
               deep_teal = mix(mix(lamp[1], lamp[2], 0.55), breath[2], 0.35);
constexpr rgba wet_silt = mix(mix(earth[4], khaki[4], 0.5), water[4], 0.25), lit_rim = mix(water[5], lamp[4], 0.4),
               dry_silt = mix(wet_silt, khaki[5], 0.3);
constexpr rgba peat_face = mix(mix(earth[1], bark[1], 0.5), water[1], 0.2), hanging_root = mix(bark[3], peat_face, 0.3);

// The ground of a clear lake, seen through a hand's breadth of water.
constexpr rgba gravel = mix(murk, khaki[4], 0.28), pale_gravel = mix(gravel, khaki[5], 0.25),
               lit_edge = mix(water[6], lamp[4], 0.35);

// Algae drift in clots, and one sees the water between them.
rgba scum(int x, int y)
{
    const double thickness = clouds(x, y * 1.3, 7, 47);
    return thickness < 0.4 ? clear : thickness > 0.6 ? mix(moss[4], birch[3], 0.4) : mix(moss[3], olive[3], 0.5);
}

// Water that men have walled in or painted: the sky on it, and ripples that swell and sink, each at its own time.
rgba open_water(int x, int y, int phase)
{
    const int lane = y / 4, ripple = x / 16, age = (phase + int(speck(ripple, lane, 51) * phases)) % phases;
    const int half = std::array{1, 3, 4, 2}[std::size_t(age)];
    if (speck(ripple, lane, 52) < 0.12 && y % 4 == 1 && std::abs(x % 16 - 7) < half)
        return mix(murk, glint, age == 2 ? 0.45 : 0.2);
    const double cloud = clouds(x, y * 2, 32, 53, period);
    return cloud > 0.62 ? mix(murk, sky, 0.4) : cloud > 0.54 ? mix(murk, sky, 0.2) : murk;
}

// `land_side` is how far a pixel lies from the water's edge, towards the land.
rgba shore(int x, int y, int phase, double land_side, double sway)
{
    const double d = land_side + sway * (clouds(x, y, 16, 41, period) - 0.5) * 2.4;
    const double lap = 0.7 * std::sin(6.2832 * (double(phase) / phases + hills(x, y, 16, 45, side)));
    if (d < -5 - lap)
        return open_water(x, y, phase);
    if (d < -1 - lap * 0.6)
        return shallows;
    return d < 0.6 ? bank_face : d < 3.5 ? mud(x, y, d) : clear;
}

// Short reeds, of which every other tuft has snapped.
void reeds(canvas& c, int x, int foot, int kind)
{
    constexpr std::string_view tufts[] = {R"(
...r....
.r.r..r.
.r.l..r.
.l.l..g.
.lgl.lg.
dlgldlg.
.dgddgd.
)",
        R"(
.....ll.
.r..l...
.r.l..ll
.l.l.l..
.lglg.g.
dlgldgd.
.dgddgd.
)"};
    c.draw(picture({{"g", olive[3]}, {"l", olive[4]}, {"d", olive[2]}, {"r", khaki[4]}}, tufts[kind % 2]), x, foot - 7, kind > 1);
}

// How far each edge of a tile lies from the water.
struct banks {
    int left, right, upper, lower;
};

void draw_block(canvas& set, int first, int frame, const banks& b)
{
    constexpr double sway = 6, roundness = 11;
    const int phase = frame / (side * side);
    const auto tile = [&](int number, auto land_side) {
        if (first == natural_block)  // the game draws it as pools
            return;
        canvas c =
            patterned_tile(frame, side, [&](int i, int j, int x, int y) { return shore(x, y, phase, land_side(i, j), sway); });
        if (number != 5 && number < 15 && speck(frame % (side * side), number, 53) < 0.22)
            reeds(c, 4, 12, 0);
        place(set, first + number, c);
    };
    const auto width = [](int bank) { return bank * 0.55; };
    const auto left = [&](int x, int) { return width(b.left) - x; };
    const auto right = [&](int x, int) { return width(b.right) - (cell - 1 - x); };
    const auto upper = [&](int, int y) { return width(b.upper) - y; };
    const auto lower = [&](int, int y) { return width(b.lower) - (cell - 1 - y); };
    const auto corner = [&](auto one, auto other) {
        return [=](int x, int y) {
            const double s = one(x, y), t = other(x, y), cut = std::max(0.0, roundness / 2 - std::abs(s - t) / 2);
            return std::max(s, t) + cut * cut / roundness * 1.2;
        };
    };
    // A corner of land reaches into the water, as far as the banks beside it.
    const auto spit = [&](int corner_x, int corner_y) {
        return [=, reach = width(b.left)](int x, int y) { return reach - std::hypot(x - corner_x, y - corner_y); };
    };
    tile(1, corner(left, upper));
    tile(2, upper);
    tile(3, corner(right, upper));
    tile(5, [](int, int) { return -99.0; });
    tile(6, left);
    tile(8, right);
    tile(11, corner(left, lower));
    tile(12, lower);
    tile(13, corner(right, lower));
    tile(15, spit(cell - 1, cell - 1));
    tile(16, spit(0, cell - 1));
    tile(20, spit(cell - 1, 0));
    tile(21, spit(0, 0));
}

// One layer of a pool of about 16 px radius. `colour` gets a pixel's place and how far it lies outside the edge of the land. The
// water lies `below` that edge, so that one sees the face of the far bank. Pictures of layers that cover less are smaller.
template <typename Colour> void pool_layer(album& art, const char* name, bool laps, double below, Colour colour)
{
    art.draw(name, [=](canvas& c, int frame) {
        constexpr int whole = 48;
        const int shape = laps ? frame / phases : frame, phase = laps ? frame % phases : 0, inset = (whole - c.width()) / 2;
        c.each(0, 0, c.width(), c.height(), [&](int column, int row) {
            const int i = column + inset, j = row + inset, x = i + shape * whole;
            const double outside = std::hypot(i - 23.5, j - 23.5 - below) - 16.5 + 4 * (clouds(x, j, 12, 41) - 0.5);
            const double lap = 0.8 * std::sin(6.2832 * (double(phase) / phases + hills(x, j, 16, 45)));
            return colour(x, j, outside + (laps ? lap : 0));
        });
    });
}

// A patch of deeper water, wide enough to join those of the cells beside it. It ends in level strokes of uneven length.
void depths(canvas& c, double radius, rgba colour)
{
    const double middle = c.width() / 2.0 - 0.5;
    for (int y = 0; y < c.height(); ++y) {
        const double down = (y - middle) / (radius + 1.5);
        if (std::abs(down) >= 1)
            continue;
        const auto reach = [&](int side) { return radius * std::sqrt(1 - down * down) + 6 * speck(y / 2, side, c.seed()) - 2; };
        const int left = int(middle - reach(0)), right = int(middle + reach(1));
        c.box(left, y, right - left, 1, colour);
    }
}

// The sky between the ripples: level dashes, one below the other, which are longest in the middle. Each has a light core, and
// they shift a little against each other. Long ones are broken. `frame` counts shapes and their phases.
void reflected_sky(canvas& c, int frame)
{
    constexpr int apart = 3;
    const int shape = frame / phases, phase = frame % phases;
    const auto of = [&](int row, std::uint32_t seed) { return speck(row, shape, seed); };
    const double widest = c.width() * 0.46;
    const int first = 2 + int((c.height() - 16) * 0.4 * of(0, 91)), rows = (c.height() - first - 3) / apart;
    for (int row = 0; row < rows; ++row) {
        const double v = 2.0 * (row + 0.5) / rows - 1, half = widest * (1 - v * v) * (0.3 + 0.7 * of(row, 92));
        const int sway = std::array{0, 1, 0, -1}[std::size_t((phase + row) % phases)], y = first + row * apart;
        const int left = int(c.width() / 2.0 - half + (of(row, 93) - 0.5) * (widest - half)) + sway, length = int(2 * half);
        if (length < 4)
            continue;
        c.box(left, y, length, 1, with_alpha(sky, 120));
        c.box(left + 2, y + 1, std::max(1, length - 5), 1, with_alpha(sky, 60));
        if (length > 12)
            c.box(left + length / 4, y, length / 3, 1, with_alpha(sky, 215));
        if (length > 16 && (row + phase) % phases == 0)
            c.box(left + length / 3, y, 3, 1, with_alpha(glint, 190));
        if (length > 30)
            c.erase(left + int(length * (0.6 + 0.3 * of(row, 94))), y, 5, 2);
    }
}

// The far bank as a ragged band, and in most frames a fir or a leafy tree, whose crown the ripples break.
void mirrored(canvas& c, int frame)
{
    const rgba dark = mix(mix(pine[1], pine[2], 0.4), deep, 0.4);
    const double foot = c.random(9, 15), length = frame % 4 == 0 ? 0 : c.random(20, 31);
    const bool is_fir = frame % 4 != 3;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double aside = std::abs(x - 11.5) / 12, u = std::abs(x - foot);
        const double bough = is_fir ? 9 * (1 - y / length) * (0.65 + 0.35 * (y % 6) / 5.0)
            : y < length - 16       ? 1.2
                                    : 8 * std::sqrt(std::max(0.0, 1 - std::pow((y - length + 8) / 8, 2.0)));
        const bool is_bank = y < 9 * (1 - aside * aside) * (0.5 + hills(x, 0, 4, c.seed()));
        return is_bank || (y < length && u < bough) ? mix(dark, deep, y / 60.0) : clear;
    });
    const canvas still = c;
    c.erase(0, 0, c.width(), c.height());
    for (int y = 0; y < c.height(); ++y)
        if (y < 8 || y * 5 % 13 > y / 6)
            c.draw(still.part(0, y, c.width(), 1), int(std::lround(1.3 * std::sin(y * 0.8 + frame))), y);
}

// A field of lily pads, which lie close together in the middle. Some of them bloom.
void lily_field(canvas& c, int frame)
{
    constexpr ramp pads = faded(faded(moss, pine, 0.45), birch, 0.15);
    const double across = c.width() / 2.0, down = c.height() / 2.0;
    for (int row = 2; row < c.height() - 2; row += 3)
        for (int column = 4; column < c.width() - 3; column += 6) {
            const double x = column + row / 3 % 2 * 3 + c.random(-1, 1), y = row + c.random(-0.6, 0.6);
            const double out = std::hypot((x - across) / across, (y - down) / down) + 0.5 * (hills(x, y, 8, c.seed()) - 0.5);
            if (out > c.random(0.7, 1.05))
                continue;
            const double size = out < 0.6 ? 3 : 2.2;
            const int light = c.random_whole(3, 4);
            c.disk(x, y + 0.9, size, 1.3, with_alpha(deepest, 190));
            c.disk(x, y, size, 1.3, pads[light]);
            c.line(x - size + 1, y - 1, x, y - 1, pads[light + 1]);
            if (frame % 2 == 0 && c.random() < 0.16) {
                c.box(int(x) - 1, int(y) - 2, 4, 2, mix(linen[5], flesh[5], 0.5));
                c.box(int(x), int(y) - 3, 2, 2, linen[6]);
            }
        }
}

// Light where the water touches what rises from it.
void waterline(canvas& c, int left, int right, int y)
{
    for (int x = left; x < right; ++x)
        if (speck(x / 4, y, c.seed()) < 0.7)
            c.set(x, y, with_alpha(sky, 170));
}

// A trunk that has sunk in so far that only its back looks out.
void back_of_a_trunk(canvas& c)
{
    for (int x = 3; x < c.width() - 3; ++x) {
        const double along = 2.0 * x / c.width() - 1, rise = 4.6 * (1 - along * along) + 1.4 * hills(x, 0, 6, c.seed());
        const int top = 11 - int(rise);
        const bool is_mossy = hills(x, 2, 6, c.seed() + 1) > 0.5;
        for (int y = top; y < 11; ++y)
            c.set(x, y,
                is_mossy && y < top + 2 ? moss[y == top ? 4 : 3]
                                        : mix(bark[y == top         ? 4
                                                      : y < top + 3 ? 3
                                                                    : 1],
                                            olive[2], 0.2));
    }
    waterline(c, 2, c.width() - 2, 11);
}

void trunk_with_boughs(canvas& c)
{
    c.line(13, 7, 8, 1, bark[3], 2);
    c.line(10, 4, 13, 1, bark[3]);
    c.line(25, 7, 32, 2, bark[3]);
    back_of_a_trunk(c);
}

void trunk_with_sprouts(canvas& c)
{
    back_of_a_trunk(c);
    for (int i = 0; i < 8; ++i)
        c.line(17 + i, 6, 14 + 2 * i, 1 + (i * 5 + 1) % 4, mix(moss[i % 3 ? 4 : 5], birch[4], 0.3));
}

// What is left of a landing stage.
void old_posts(canvas& c)
{
    for (const auto& [x, top] : {std::array{9, 4}, std::array{17, 1}, std::array{26, 6}, std::array{32, 3}}) {
        c.box(x, top, 3, 11 - top, bark[2]);
        c.box(x, top, 1, 11 - top, bark[4]);
        c.box(x, top, 3, 1, khaki[4]);
        c.box(x, 9, 3, 2, mix(moss[2], bark[1], 0.4));
        waterline(c, x - 2, x + 5, 11);
    }
}

void ducks(canvas& c)
{
    const legend colours{{"g", pine[4]}, {"d", pine[2]}, {"o", brass[4]}, {"w", linen[5]}, {"l", mix(bark[5], khaki[4], 0.4)},
        {"b", mix(bark[3], khaki[2], 0.3)}, {"y", mix(brass[4], khaki[4], 0.5)}, {"s", mix(bark[3], brass[3], 0.4)}};
    const canvas mother = picture(colours, R"(
........gg..
.......gggoo
.......ddg..
b.......w...
bblllllbb...
.bblllbbbb..
..bbbbbbb...
)"),
                 young = picture(colours, R"(
..yo
syy.
sss.
)");
    c.draw(mother, 23, 4);
    waterline(c, 22, 35, 11);
    for (const int x : {14, 5}) {
        c.draw(young, x, 7);
        waterline(c, x - 1, x + 5, 10);
    }
}

constexpr void (*on_the_water[])(canvas&) = {trunk_with_boughs, ducks, trunk_with_sprouts, old_posts};

void lilies(canvas& c, int frame)
{
    const legend colours{{"d", moss[2]}, {"m", mix(moss[3], pine[4], 0.4)}, {"l", mix(moss[4], pine[5], 0.3)}, {"w", linen[5]},
        {"p", mix(linen[4], flesh[4], 0.5)}};
    constexpr std::string_view pads[] = {R"(
..llllm..
.llmmm.mm
lmmmm.mmm
dmmmmmmmd
.ddddddd.
)",
        R"(
.llm.
lm.md
.ddd.
)",
        R"(
...w.....
.wwpww...
llwwwmmm.
lmmmmmmmm
dmmmmmmmd
.ddddddd.
)"};
    for (int i = 0; i < 3 + frame % 2; ++i)
        c.draw(picture(colours, pads[i == 0 && frame % 3 == 0 ? 2 : c.random_whole(0, 1)]), c.random_whole(i * 6, i * 6 + 4),
            c.random_whole(0, 9), c.random() < 0.5);
}

// A few short waves that swell and sink one after the other.
void ripples(canvas& c, int frame)
{
    const int shape = frame / phases, phase = frame % phases;
    for (int i = 0; i < 3; ++i) {
        const int half = std::array{1, 3, 4, 2}[std::size_t((phase + i + shape) % phases)];
        const int x = 6 + int(speck(i, shape, 54) * 8), y = 1 + i * 2 + int(speck(i, shape, 55) * 2);
        c.box(x - half, y, 2 * half, 1, with_alpha(sky, half > 2 ? 190 : 110));
        if (half == 4)
            c.box(x - 1, y, 2, 1, with_alpha(glint, 170));
    }
}

// The broken ring that runs out from the feet of whoever wades.
void wading_ring(canvas& c, int frame)
{
    const double across = 9 + 2.2 * frame, down = 3.4 + 0.9 * frame;
    for (double turn = 0; turn < 6.28; turn += 0.04)
        if (std::sin(turn * 4 + frame) > -0.55)
            c.box(int(16 + across * std::cos(turn)), int(7 + down * std::sin(turn)), 1, 1,
                with_alpha(std::sin(turn) > 0 ? glint : sky, 220 - 45 * frame));
}

// What breaks the line of a bank: sedge that hangs over it, roots, and stones that have slid down.
void verge(canvas& c, int frame)
{
    const int foot = c.height() - 2, middle = c.width() / 2;
    c.disk(middle, foot - 1.0, middle - 2.0, 3, with_alpha(mix(earth[1], water[1], 0.5), 150));
    if (frame % 4 == 3) {
        for (int i = c.random_whole(1, 3); i > 0; --i) {
            const double x = middle + c.random(-7, 7), y = foot - 1 - c.random(0, 3), size = c.random(1.2, 1.6 + i);
            c.disk(x, y + 0.8, size + 0.6, size * 0.8, stone[1]);
            c.disk(x, y, size, size * 0.7, mix(stone[3], olive[2], 0.4));
            c.disk(x - 0.4, y - 0.8, size * 0.7, size * 0.3, mix(moss[3], stone[4], 0.3));
        }
        return;
    }
    if (frame % 4 == 2)
        for (int i = -2; i < 3; ++i)
            c.line(middle + i, foot - 6, middle + i * 4, foot - std::abs(i) % 2, bark[i < 0 ? 3 : 2], 1 + (i % 2 == 0));
    for (int i = 0; i < 14; ++i) {
        const double aside = c.random(-1, 1), root = middle + aside * (middle - 5),
                     up = (c.height() - 3) * (1 - 0.55 * aside * aside) * c.random(0.5, 1);
        c.line(root, foot, root + aside * 3, foot - up, mix(moss[i < 9 ? 2 : 3], olive[2], 0.35));
        if (i > 10)
            c.line(root + aside * 3, foot - up, root + aside * 2, foot - up + 2, mix(moss[4], khaki[4], 0.35));
    }
}

void ponds(album& art)
{
    // Mud reaches out in tongues, and in places the land's growth goes down to the water.
    pool_layer(art, "s_pool_mud", false, -1,
        [](int x, int y, double outside) { return outside < 11 * clouds(x, y, 9, 48) - 3.5 ? mud(x, y, outside) : clear; });
    // One only sees the face of the far bank, from which roots hang.
    pool_layer(art, "s_pool_face", false, -1, [](int x, int y, double outside) {
        const bool is_far = y < 8 + 9 * hills(x, 0, 6, 44);
        if (outside > 0 || !is_far)
            return clear;
        const bool is_lip = outside > -1.4 && hills(x, y, 4, 46) > 0.4, is_root = speck(x / 2, 0, 42) < 0.2;
        return is_lip ? mix(moss[2], moss[3], 0.5) : is_root ? mix(bark[2], olive[1], 0.5) : bank_face;
    });
    pool_layer(art, "s_pool_scum", false, 1.5, [](int x, int y, double outside) { return outside < -0.2 ? scum(x, y) : clear; });
    pool_layer(art, "s_pool_shallows", true, 2, [](int, int, double outside) { return outside < -1.8 ? shallows : clear; });
    // Light lies along the water's edge, which laps over it.
    pool_layer(art, "s_pool_edge", false, 1.5,
        [](int x, int y, double outside) { return outside > -0.6 - 1.5 * hills(x, y, 5, 60) ? clear : lit_edge; });
    // Gravel shows through the water, but only just before the bank, since nobody can stand in these ponds.
    pool_layer(art, "s_pool_gravel", false, 2, [](int x, int y, double outside) {
        const double bank = hills(x, y * 1.7, 9, 58) - 0.1 * std::abs(outside + 4), pebble = speck(x / 2, y, 59);
        return outside > -2.8 || bank < 0.42 ? clear
            : bank < 0.5                     ? with_alpha(gravel, 110)
            : pebble > 0.84                  ? pale_gravel
            : pebble < 0.14                  ? mix(gravel, murk, 0.5)
                                             : gravel;
    });
    // A narrow pond has no deeper water, so the sky lies on this layer, too.
    pool_layer(art, "s_pool_deep", true, 2, [](int x, int y, double outside) {
        if (outside > -2.4 - 8 * hills(x, y, 9, 40))
            return clear;
        const double cloud = outside < -7 ? clouds(x * 0.4, y / 2 * 2.6, 8, 56) : 0;
        return cloud > 0.6 ? mix(murk, sky, 0.42) : cloud > 0.5 ? mix(murk, sky, 0.2) : murk;
    });
    pool_layer(art, "s_pool_ice", false, 2, [](int x, int y, double outside) {
        const bool is_dusted = outside > -4.5 - 5 * hills(x, y, 6, 47);
        return outside > -1.2 ? clear : is_dusted ? snow[hills(x, y * 2, 5, 49) > 0.5 ? 4 : 3] : ice;
    });
    pool_layer(art, "s_pool_thin_ice", false, 2, [](int x, int y, double outside) {
        const double crack = std::abs(hills(x, y, 11, 50) - 0.5);
        return outside > -4.8 - 2 * hills(x, y, 5, 51) ? clear : crack < 0.018 ? ice : thin_ice;
    });
    // The far bank is a low step of peat, from which roots hang. The near one slopes down to the water, and silt lies on it, here
    // and there a wide strand of it. Light lies along the water's edge.
    pool_layer(art, "s_bog_rim", false, 1.2, [](int x, int y, double outside) {
        const double nearness = (y - 24) / 16.5 + 0.9 * (hills(x, y, 10, 61) - 0.5), uneven = hills(x, y, 7, 57);
        if (outside < -1.4)
            return lit_rim;
        if (nearness < 0.12)
            return outside > 4.4 * uneven - 0.8 ? clear : speck(x / 2, 0, 62) < 0.24 ? hanging_root : peat_face;
        const double strand = 8.5 * uneven - 2;
        return outside > strand ? clear : outside > strand - 1 ? with_alpha(wet_silt, 130) : outside > 1.2 ? dry_silt : wet_silt;
    });
    pool_layer(art, "s_bog_water", false, 2, [](int x, int y, double outside) {
        const double cloud = outside < -7 ? clouds(x * 0.4, y / 2 * 2.6, 8, 56) : 0;
        return outside > -2.6 - 5 * hills(x, y, 9, 40) ? clear
            : cloud > 0.6                              ? mix(teal, sky, 0.4)
            : cloud > 0.5                              ? mix(teal, sky, 0.18)
                                                       : teal;
    });
    art.draw("s_bog_deeper", [](canvas& c, int) { depths(c, 13, deep_teal); });
    art.draw("s_pool_deeper", [](canvas& c, int) { depths(c, 12.5, deep); });
    art.draw("s_pool_deepest", [](canvas& c, int) { depths(c, 13.5, deepest); });
    art.draw("s_pool_verge", verge);
    art.draw("s_pool_reeds", [](canvas& c, int frame) { reeds(c, 0, c.height(), frame); });
    art.draw("s_pond_mirrored", mirrored);
    art.draw("s_pond_sky", reflected_sky);
    art.draw("s_pond_sky_small", reflected_sky);
    art.draw("s_pond_duckweed", lily_field);
    art.draw("s_pond_lilies", lilies);
    art.draw("s_pond_log", [](canvas& c, int frame) { on_the_water[frame](c); });
    art.draw("s_pond_ripples", ripples);
    art.draw("s_wading_ring", wading_ring);
}

}

void draw(album& art)
{
    ponds(art);
    art.draw("ts_water", [](canvas& set, int frame) {
        constexpr banks narrow{8, 8, 8, 8}, wide{16, 16, 16, 16}, quay{8, 8, 0, 16};
        int first = 0;
        for (const banks& block : {narrow, narrow, wide, quay, narrow, wide, narrow}) {
            draw_block(set, first, frame, block);
            first += tiles_a_block;
        }
        canvas below_depths(cell, cell);
        below_depths.box(0, 0, cell, cell, murk);
        place(set, natural_block + tiles_a_block - 1, below_depths);
    });
}

}
