/*
 * Paints signs, emblems and cloth for buildings, mostly by asking a function for the colour of
 * each pixel from its place. A mosaic picks one of three such functions, which test their shapes
 * from front to back and return at the first hit, so the order of the tests decides what covers
 * what. A pixel answered with `clear` keeps what was there before. The last two functions wrap the
 * drawings of others: one sets a house above a strip of paving, the other adds an edge and hands
 * the result to the album.
 */
#include "facades.h"

#include "weathering.h"

void lettering(canvas& c, int middle, int y, std::string_view text, rgba colour, int scale)
{
    canvas small(canvas::text_width(text), 5);
    small.text(0, 0, text, colour);
    const canvas letters = small.scaled(scale);
    canvas shadow = letters;
    shadow.silhouette(ink);
    const int left = middle - letters.width() / 2;
    c.draw(shadow, left + 1, y + 1);
    c.draw(letters, left, y);
}

void signboard(canvas& c, int middle, int y, std::string_view text, const ramp& colours)
{
    // Letters are doubled, so the 10 px leave 5 on either side: a text of 20 px gets a board of
    // 50. Their 10 rows begin 3 below the top, which leaves 3 beneath.
    const int width = 2 * canvas::text_width(text) + 10, left = middle - width / 2;
    c.box(left + 1, y + 2, width, 16, with_alpha(ink, 120));
    c.box(left, y, width, 16, colours[2]);
    c.frame(left, y, width, 16, colours[4]);
    lettering(c, middle, y + 3, text, linen[5], 2);
    streaks(c, left, y, width, 16, rust[2], 0.15, c.seed());
}

namespace {

// The stone at a place of a mosaic, measured from the middle of what it shows.
rgba atom_stone(int u, int v, int height)
{
    const int shade = speck(u, v, 3) < 0.3;
    // At a height of 40 the field begins around v = 14, and its edge waves by 3 either way.
    if (v > height * 0.35 + 3 * std::sin(u * 0.2))
        return (u % 6 == 0 ? olive : brass)[4 - shade];
    if (std::hypot(u, v) < 7)
        return brass[5 - shade];
    // Three ellipses, turned by 0, 60 and 120 degrees in radians. The one test draws a thin line,
    // since it accepts only places near the rim.
    for (const double turn : {0.0, 1.047, 2.094}) {
        const double along = u * std::cos(turn) + v * std::sin(turn), across = v * std::cos(turn) - u * std::sin(turn);
        if (std::abs(std::hypot(along / 26, across / 10) - 1) < 0.11)
            return linen[6 - shade];
    }
    // Adding 4 keeps the angle positive, as truncation would otherwise merge the two sectors
    // around 0. A turn holds about 16 sectors, an even number, so the two colours also alternate
    // where the angle wraps.
    return (int((std::atan2(v, u) + 4) * 2.55) % 2 ? crimson : blue)[3 - shade];
}

rgba rocket_stone(int u, int v, int height)
{
    const int shade = speck(u, v, 3) < 0.3, up = v + height / 6;
    // The hull widens from 1.5 at the nose to 7.5 sixteen rows below, and stops at 8.
    const double half = std::min(8.0, 1.5 + std::sqrt(std::max(0, up + 14)) * 1.5);
    if (up > -14 && up < 26 && std::abs(u) < half)
        return std::hypot(u, up - 2) < 4 ? blue[2] : up > 19 ? crimson[4 - shade] : u < -2 ? linen[6] : linen[5 - shade];
    if (up >= 12 && up < 32 && std::abs(u) < half + (up - 10) * 0.5)
        return crimson[3 - shade];
    if (up >= 26 && std::abs(u) < 9 - (up - 26) * 0.25 + 2 * std::sin(up))
        return (std::abs(u) < 4 ? brass : rust)[5 - shade];
    if (const double ring = std::hypot(u + 10, (up + 4) * 1.3); ring > 24 && ring < 28)
        return brass[4 - shade];
    return speck(u / 2, v / 2, 9) < 0.05 ? linen[5] : blue[(u + v + 200) / 18 % 2 ? 2 : 3];
}

rgba sea_stone(int u, int v, int height)
{
    const int shade = speck(u, v, 3) < 0.3;
    if (v > height * 0.2)
        return int(v + 3 * std::sin(u * 0.3) + 40) / 5 % 3 == 0 ? linen[5 - shade] : (v / 8 % 2 ? blue : paint)[4 - shade];
    // Both wings are one curve, mirrored by abs: it starts 5 below the gull's y, rises to 1 above
    // it nearly 5 px out, and droops again towards the tip.
    for (const spot gull : {spot{-12, -18}, {10, -9}, {15, -24}})
        if (const double along = std::abs(u - gull.x), drop = v - gull.y - 5 + 6 * std::sin(std::min(along, 9.0) * 0.33);
            along < 9 && drop > -2 && drop < 2)
            return linen[6];
    // The sun is centred on the horizon, and its lower half never shows because the sea was tested
    // first.
    if (std::hypot(u + 2, v - height * 0.2) < 15)
        return brass[5 - shade];
    return int((std::atan2(v - height * 0.2, u + 2) + 4) * 3.8) % 2 ? rust[4 - shade] : brass[4 - shade];
}

}

void mosaic(canvas& c, int x, int y, int width, int height, motif shown)
{
    // Indexed by the value of the motif, so the order here must match the enum.
    const auto stone_of = std::array{atom_stone, rocket_stone, sea_stone}[std::size_t(shown)];
    c.each(x, y, width, height, [&](int i, int j) {
        // Halving and doubling whole numbers makes stones of 2 x 2 px: offsets 4 and 5 both give
        // 4. The origin lies two fifths down.
        const int u = (i - x) / 2 * 2 - width / 2, v = (j - y) / 2 * 2 - height * 2 / 5;
        return clouds(u, v, 18, c.seed()) > 0.7 ? stone[3] : stone_of(u, v, height);
    });
    c.frame(x - 1, y - 1, width + 2, height + 2, stone[4]);
}

void watcher_banner(canvas& c, int x, int y, int length, hanging how)
{
    constexpr ramp cloth = faded(violet, wool, 0.62);
    constexpr int width = 20;
    const double eye = 0.55;
    c.each(x - 12, y, width + 24, length, [&](int i, int j) {
        const double down = double(j - y) / length;
        double half = width / 2.0, middle = x + half + 1.2 * std::sin(down * 7 + x);
        // The cloth is narrowest, 0.4 of its width, at 45% of its length, and full again 30% above
        // and below that.
        if (how == hanging::twisted)
            half *= std::min(1.0, 0.4 + 2 * std::abs(down - 0.45));
        if (how == hanging::by_a_corner) {
            // Starts at 0.3 of the width and is full from 62.5% down. The middle moves along with
            // it, so that the left edge slides only 5 px.
            half *= 0.3 + 0.7 * std::min(1.0, 1.6 * down);
            middle = x + half + 5 * down;
        }
        const double across = (i + 0.5 - middle) / half;
        const double end =
            how == hanging::torn ? 0.4 + 0.12 * across + 0.16 * hills(i, 0, 3, std::uint32_t(x)) : 1 - 0.05 * speck(i / 2, x, 4);
        if (std::abs(across) > 1 || down > end)
            return clear;
        const double u = across * 1.25, v = (down - eye) * length / 4.5;
        if (const double out = std::hypot(u, v); out < 1 && (how == hanging::whole || how == hanging::by_a_corner))
            return std::abs(across) < 0.16 && std::abs(v) < 0.5 ? ink
                : std::abs(across) < 0.36 && std::abs(v) < 0.9  ? cloth[4]
                                                                : linen[4];
        const bool is_reverse = how == hanging::twisted && down > 0.45;
        const int fold = int((across + 1) * 3.4 + 0.6 * std::sin(down * 5));
        return cloth[std::max(0, (fold % 3 == 0 ? 3 : fold % 3 == 1 ? 2 : 1) - is_reverse)];
    });
    c.box(x - 2, y, width + 4, 2, steel[4]);
}

void trefoil(canvas& c, double x, double y, double radius)
{
    c.disk(x, y, radius, radius, brass[5]);
    c.each(int(x - radius), int(y - radius), int(2 * radius + 1), int(2 * radius + 1), [&](int i, int j) {
        const double u = i + 0.5 - x, v = j + 0.5 - y, out = std::hypot(u, v) / radius;
        // Six sectors of 60 degrees, of which the odd ones are blades; the added turn keeps the
        // angle positive.
        const bool blade = int((std::atan2(v, u) + 6.283) / 1.047) % 2 == 1;
        return out < 0.16 || (blade && out > 0.3 && out < 0.86) ? ink : clear;
    });
}

frame_drawing on_paving(int foot, std::function<void(canvas&)> draw_house)
{
    return [foot, draw_house = std::move(draw_house)](canvas& c, int) {
        // The house gets a canvas that ends at `foot`, so what it aligns to its lower edge stands
        // on the paving. It takes over the seed as well.
        canvas house(c.width(), foot, c.seed());
        draw_house(house);
        c.draw(house, 0, 0);
        c.each(0, foot, c.width(), c.height() - foot, [](int x, int y) { return stone[x % 16 == 0 || y % 16 == 0 ? 3 : 4]; });
    };
}

void draw_props(album& art, std::initializer_list<prop_drawing> props)
{
    for (const auto& [name, drawing] : props)
        art.draw(name, edged(drawing, stone[0]));
}
