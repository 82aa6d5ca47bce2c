// The mall from outside: one long house cut into its fourteen sprites. Each shop wanted to be seen from the motorway, so every
// one has a front, a roof and a height of its own.

#include "album.h"
#include "facades.h"
#include "growth.h"
#include "ironwork.h"
#include "rooftops.h"
#include "storeys.h"
#include "weathering.h"

namespace mall_outside {

namespace {

// From left to right, as the layout puts them. The main door lies at the left edge of 13.
constexpr int parts[] = {11, 1, 2, 3, 4, 5, 12, 13, 14, 6, 7, 8, 10, 15};
// `main_door` is the middle of the entrance: 7 * 160 + 8 = 1128, which is 8 px into the eighth
// part.
constexpr int part_width = 160, mall_height = 352, eaves = 256, main_door = 7 * part_width + 8;
// The entrance takes 110 px on each side of its middle, from 1018 to 1238. The widths of the
// stores to the left must add up to 1018 (280 + 190 + 200 + 158 + 190), or a gap or an overlap
// appears beside it.
constexpr int gable_half = 110, deepest = 40;  // the houses' boxes begin there

enum class outline { straight, arch, gable, steps, wave };
enum class roof_middle { skylight, pyramids, hole, refuge };

// Colours are held by reference, so they must outlive the tables. The name is more than a label:
// it seeds the store's canvas and picks out the cinema, so a new name also changes the damage, the
// plants and the stains.
struct store {
    int width;
    std::string_view name;
    const ramp &wall, &letters, &awning, &roof;
    outline top;
    int rise;  // px of its front above the eaves
    // The y at which the roof begins at the back. A smaller value gives a deeper roof, since its
    // front edge stays at the eaves.
    int far;
    roof_middle middle;
};

constexpr ramp old_red = faded(crimson, brick, 0.4), old_pink = faded(flesh, linen, 0.3), old_green = faded(olive, stone, 0.2),
               old_gold = faded(brass, stone, 0.35);

// clang-format off
const store left_of_the_door[] = {
    {280, "MARKET", linen, crimson, old_red, stone, outline::arch, 30, 30, roof_middle::skylight},
    {190, "OLD BOAR", wood, linen, pine, old_tar, outline::gable, 36, 33, roof_middle::hole},
    {200, "ABIBAS", old_blue, linen, blue, wool, outline::straight, 12, 24, roof_middle::pyramids},
    {158, "TOYS", old_gold, crimson, old_red, stone, outline::steps, 30, 30, roof_middle::refuge},
    {190, "GUNS", old_green, linen, gunmetal, steel, outline::straight, 4, 28, roof_middle::skylight},
};
// These start at 1238, and 230 + 220 + 300 + 252 = 1002 brings them to 2240, the full width of
// fourteen parts. A store can only get wider if another gives way.
const store right_of_the_door[] = {
    {230, "MODA", old_pink, wool, old_pink, wool, outline::wave, 24, 32, roof_middle::pyramids},
    {220, "TEKNO", gunmetal, lamp, paint, stone, outline::straight, 18, 22, roof_middle::hole},
    {300, "KINO", old_red, brass, old_gold, old_tar, outline::steps, 40, 32, roof_middle::refuge},
    {252, "LIOJU", paint, brass, old_gold, stone, outline::arch, 26, 28, roof_middle::skylight},
};
// clang-format on

int height_over_eaves(const store& look, int x)
{
    // 0 in the middle of the front and 1 at its left edge. In a store 200 px wide, x 50 gives 0.5.
    const double across = std::abs(2.0 * x / look.width - 1);
    switch (look.top) {
    case outline::straight: return across < 0.72 ? look.rise : 0;
    // Half an ellipse that ends at 0.85. Beyond that the root would be of a negative number, hence
    // std::max.
    case outline::arch: return int(look.rise * std::sqrt(std::max(0.0, 1 - std::pow(across / 0.85, 2))));
    case outline::gable: return std::max(0, int(look.rise * (1 - across / 0.9)));
    // Whole, two thirds, one third and nothing. A rise of 40 gives 40, 26, 13 and 0 in whole
    // pixels.
    case outline::steps: return across < 0.3 ? look.rise : across < 0.55 ? look.rise * 2 / 3 : across < 0.8 ? look.rise / 3 : 0;
    // 9.42 is about three times pi, so there is a crest in the middle, a trough a third of the way
    // out and a lower crest at two thirds. A rise of 24 comes to about 17 there.
    case outline::wave: return int(look.rise * (0.5 + 0.5 * std::cos(across * 9.42)) * (1 - 0.4 * across));
    }
    return 0;
}

void skylight(canvas& c, int x, int y, int width, int height)
{
    c.box(x + 3, y + 3, width, height, with_alpha(ink, 100));
    c.each(x, y, width, height, [&](int i, int j) {
        const int u = i - x, v = j - y;
        if (u % 12 == 0 || v % 14 == 0 || v == height - 1)
            return steel[v < height / 2 ? 5 : 4];
        const double fallen = hills(i / 12, v / 14, 3, c.seed() + 30) + 0.3 * speck(i / 12, v / 14, 5);
        // Panes that have not fallen are a shade lighter in the upper half, and a slanting gleam
        // 10 px wide returns after 31 px.
        return fallen > 0.78 ? ink : old_glass[(v < height / 2 ? 3 : 2) - ((u + v) % 31 > 9)];
    });
    // A tree from the hall below has broken through the panes.
    const int tree = x + width / 4 + int(speck(1, 31, c.seed()) * width / 2), foot = y + height * 3 / 4;
    // The dark gap is painted before the trees. The tallest one comes last and stands lowest, so
    // it is in front of the two beside it.
    c.disk(tree, foot - 4, 20, 13, ink);
    for (const auto& [aside, high] : {std::pair{-11, 34}, {10, 38}, {0, 48}})
        roof_birch(c, tree + aside, foot + 5 - std::abs(aside) / 3, high);
}

// The roof has come down into the shop: one sees its beams, and a floor with shelves far below.
void hole(canvas& c, int x, int y, int width, int height)
{
    c.each(x, y, width, height, [&](int i, int j) {
        // Distance from the middle, about 1 where the ellipse touches its box, with clouds() added
        // to make the rim ragged. The tests below go from the outside inwards and the first that
        // fits wins: roof, broken rim, beams, shelves, then darkness or floor.
        const double out =
            std::hypot((i - x) * 2.0 / width - 1, (j - y) * 2.0 / height - 1) + 0.7 * (clouds(i, j, 20, c.seed() + 9) - 0.5);
        if (out > 0.85)
            return clear;
        if (out > 0.78)
            return stone[j < y + height / 2 ? 1 : 5];
        // Each beam is 3 px wide and breaks off at its own distance from the middle, because
        // hills() is asked once per beam and not per pixel.
        if (i % 23 < 3 && out > 0.3 * hills(i / 23, 0, 1, c.seed()))
            return rust[i % 23 == 0 ? 4 : 2];
        return j % 13 < 3 && i % 37 > 9 ? wool[2] : out > 0.66 ? ink : wool[clouds(i, j, 9, c.seed()) > 0.6 ? 1 : 0];
    });
    // The remainders stand in for chance: with a width of 140 the birches at 46, 70 and 93 get the
    // heights 60, 50 and 56.
    for (const int birch_at : {width / 3, width / 2, width * 2 / 3})
        roof_birch(c, x + birch_at, y + height * 3 / 4 - birch_at % 9, 48 + birch_at % 17);
}

// It stands with its lower edge on `foot`, and throws its shadow onto the roof.
void put_on_roof(canvas& c, canvas thing, int x, int foot)
{
    // `thing` came by value, so the caller's picture keeps its looks. The outline has to be there
    // before the shadow is cast, and the shadow before the thing itself, which would otherwise be
    // darkened by it.
    thing.outline(stone[0]);
    cast_on_roof(c, thing, x, foot);
    c.draw(thing, x, foot - thing.height());
}

// Small roofs of glass, each over a stair or a bench with palms.
void pyramids(canvas& c, int x, int y)
{
    constexpr int width = 34, height = 26;
    for (int i = 0; i < 6; ++i) {
        canvas glass(width, height);
        const spot tip{width / 2.0, 5};
        const double right = width - 1.0, foot = height - 1.0;
        // Only the front pane of a smashed roof turns dark; its sides and bars are drawn over it
        // as usual.
        const bool smashed = speck(i, 3, c.seed()) < 0.3;
        glass.polygon({{1, foot}, tip, {right, foot}}, smashed ? ink : old_glass[2]);
        glass.polygon({{1, foot - 9}, tip, {1, foot}}, old_glass[4]);
        glass.polygon({{right, foot - 9}, tip, {right, foot}}, old_glass[1]);
        for (const double end : {1.0, 9.0, 17.0, 25.0, right})
            glass.line(end, foot, tip.x, tip.y, steel[end < 17 ? 5 : 3]);
        glass.box(1, height - 3, width - 2, 2, stone[4]);
        // Three in a row, 42 px apart, and the second row 38 px lower: number 4 stands at x + 42
        // with its foot at y + 64.
        put_on_roof(c, glass, x + i % 3 * 42, y + height + i / 3 * 38);
    }
}

// The lowest points lie in the last row of the canvas, so put_on_roof() sets the tent down without
// a gap. The outline is added there as well.
canvas tent(const ramp& cloth)
{
    canvas c(36, 22);
    c.polygon({{1, 21}, {9, 5}, {28, 3}, {35, 19}, {17, 21}}, cloth[3]);
    c.polygon({{17, 21}, {9, 5}, {28, 3}, {35, 19}}, cloth[4]);
    c.line(9, 5, 28, 3, cloth[5], 2);
    c.polygon({{5, 21}, {9, 9}, {13, 21}}, ink);
    c.box(22, 10, 5, 4, cloth[2]);  // a patch
    return c;
}

// Customers who couldn't leave any more lived up here until the end.
void refuge(canvas& c, int x, int y)
{
    static constexpr ramp canvases[] = {faded(olive, stone, 0.3), faded(blue, stone, 0.4), faded(khaki, stone, 0.3)};
    // The canvas is as wide as the store. One of 158 px gets the short call and two tents, one of
    // 300 the long call and three. There are three cloths, so a fourth tent would need another.
    const bool crowded = c.width() > 200;
    write_on_roof(c, x + 60, y, crowded ? "HELP US" : "SOS", 5);
    for (int i = 0; i < (crowded ? 3 : 2); ++i)
        put_on_roof(c, tent(canvases[i]), x + i * 40 + c.random_whole(-3, 3), y + 62 + i % 2 * 9);
    c.disk(x + 62, y + 84, 10, 6, with_alpha(ink, 120));  // where they had their fire
    c.disk(x + 62, y + 84, 5, 3, ink);
    for (const int log : {52, 67})
        c.line(x + log, y + 88, x + log + 6, y + 83, wood[2], 2);
}

// Moss has spread from one parapet in a broad cushion, which ends in a lit edge. Grass and birches followed it.
void roof_meadow(canvas& c, const store& look)
{
    static constexpr ramp cushion = faded(faded(moss, olive, 0.35), earth, 0.3);
    constexpr int margin = 9, bottom = eaves - 5;
    constexpr double reach = 92, rim = 0.05;
    const bool is_on_the_left = speck(1, 21, c.seed()) < 0.5;
    const auto depth_at = [&](int x, int y) {  // more than 0 within the moss
        // `away` grows by 1 for each 92 px from the mossy side. With clouds at 0.5, halfway down
        // the roof, the depth is 0.34 at the wall and -0.08 after 92 px, where the moss has ended.
        // `down` makes it reach further near the eaves.
        const double away = (is_on_the_left ? x : look.width - x) / reach, down = double(y - look.far) / (bottom - look.far);
        return 0.7 * clouds(x, y * 1.3, 44, c.seed() + 22) + 0.3 * down - 0.42 * away - 0.16;
    };
    c.each(margin, look.far + margin, look.width - 2 * margin, bottom - look.far - margin, [&](int x, int y) {
        const double depth = depth_at(x, y);
        // Just outside the moss a narrow band gets a thin shadow, which lifts the cushion off the
        // roof.
        if (depth < 0)
            return depth > -rim ? with_alpha(ink, 70) : clear;
        // If the spot 2 px up and to the left is bare, this is the side towards the light.
        if (depth_at(x - 2, y - 2) < 0)
            return cushion[5];
        const double tuft = hills(x, y * 1.5, 5, c.seed() + 23), swell = hills(x, y * 1.4, 26, c.seed() + 24);
        const bool is_in_flower = swell > 0.55 && speck(x / 2, y, c.seed() + 25) < 0.035;
        // The comparisons count as 0 or 1 and take off a shade each, so the index stays between 1
        // and 4. The noises use seeds of their own; with a shared one, tufts and swellings would
        // follow the same pattern.
        return is_in_flower ? brass[4] : cushion[(swell > 0.5 ? 4 : 3) - (tuft < 0.38) - (depth < 0.03)];
    });
    for (int i = 0; i < 3; ++i) {
        const int aside = 20 + i * 17, foot = bottom - 14 - int(speck(i, 26, c.seed()) * 70);
        const int x = is_on_the_left ? aside : look.width - aside;
        // A birch grows only where its foot is well inside the moss, so a roof may have fewer than
        // three.
        if (depth_at(x, foot) > 0.02)
            roof_birch(c, x, foot, 30 + int(speck(i, 27, c.seed()) * 20));
    }
}

void roof(canvas& c, const store& look)
{
    static constexpr ramp sunlit = faded(linen, brass, 0.4);
    flat_roof(c, 0, look.far, look.width, eaves + 2 - look.far, tar_paper(look.roof, c.seed()), sunlit);
    skyline(c, 0, look.width, look.far, sunlit, deepest);
    roof_meadow(c, look);
    // Left edge of the middle piece, about 120 px wide and up to 12 px off centre. The things on
    // both sides keep clear of the strip from x - 14 to x + 132, into which even the hole fits.
    const int x = look.width / 2 - 60 + c.random_whole(-12, 12);
    things_on_roof(c, 0, x - 14, look.far + 10, 220);
    things_on_roof(c, x + 132, look.width, look.far + 10, 220);
    switch (look.middle) {
    // 121 and 57 are ten times 12 and four times 14, plus 1, so the frame of the last pane falls
    // on the outer edge.
    case roof_middle::skylight: skylight(c, x, 108, 121, 57); break;
    case roof_middle::pyramids: pyramids(c, x, 98); break;
    case roof_middle::hole: hole(c, x - 10, 96, 140, 96); break;
    case roof_middle::refuge: refuge(c, x, 100); break;
    }
    if (speck(0, 28, c.seed()) < 0.6) {
        // The foot lies above y 96, where the highest of the middle pieces begins, so the cooling
        // unit stands behind them.
        constexpr int foot = 84;
        canvas cooling(82, 31, c.seed() + std::uint32_t(foot));
        cuboid(cooling, 1, 30, 34, 16, 12, steel, 4);
        cooling.disk(11, 10, 6, 5, steel[1]);
        cooling.disk(25, 10, 6, 5, steel[1]);
        pipe(cooling, 35, 20, 80, 20, 5, steel);
        corrode(cooling, 0, 0, 82, 31, 0.25);
        put_on_roof(c, cooling, x + c.random_whole(-8, 44), foot);
    }
}

void mannequin_behind_glass(canvas& c, int x, int top, const ramp& dress)
{
    c.disk(x + 3, top + 7, 2, 2.4, linen[3]);
    c.box(x, top + 10, 6, 12, dress[2]);
}

// Pillars, and between them panes, shutters and boards; an awning, which has lost some of its cloth, hangs over them.
void street_front(canvas& c, const store& look)
{
    // As many windows as fit at 46 px or more, with the rest shared between both ends. 158 px give
    // three windows 52 px apart, starting at x 5. A store narrower than 46 px would divide by zero
    // here.
    const int count = look.width / 46, pitch = look.width / count, top = mall_height - 36;
    for (int i = 0, x = (look.width - count * pitch) / 2 + 4; i < count; ++i, x += pitch) {
        display_window(c, x, top, pitch - 8, 33, steel);
        if (speck(i, 1, c.seed() + 3) > 0.7)
            mannequin_behind_glass(c, x + 7, top, i % 2 ? crimson : linen);
    }
    for (int x = 4; x < look.width - 4; ++x) {
        const double torn = hills(x, 0, 13, c.seed() + 4);
        // Column by column: where the cloth is torn 1 px is left, elsewhere it hangs 9 px or a
        // little more. The shadow below follows that edge.
        const int hangs = torn < 0.3 ? 1 : 9 + int(3 * hills(x, 1, 3, c.seed() + 5));
        // The condition picks a ramp, striped every 7 px, and the index then picks its shade,
        // lighter in the upper three rows.
        c.each(x, top - 6, 1, hangs, [&](int, int y) { return (x / 7 % 2 ? linen : look.awning)[y < top - 3 ? 5 : 4]; });
        c.box(x, top - 6 + hangs, 1, 2, with_alpha(ink, 110));
    }
}

void store_front(canvas& c, const store& look)
{
    for (int x = 0; x < look.width; ++x) {
        // The upper edge differs from column to column, so the wall is painted in strips 1 px
        // wide. This also lets the lit edge follow the shape of the gable.
        const int top = eaves - height_over_eaves(look, x);
        c.each(x, top, 1, mall_height - top, [&](int, int y) {
            if (y < top + 3)
                return look.wall[6];
            if (y < top + 5 || x < 2 || x >= look.width - 2)
                return look.wall[2];
            const double flaked = clouds(x, y, 30, c.seed() + 6);
            // The 100 only shifts the courses, which lie at y 240, 261, 282 and so on.
            const bool seam = x % 38 == 0 || (y - eaves + 100) % 21 == 0;
            // Below 0.28 the plaster is gone, up to 0.31 there is a dark rim around the bare
            // place, and above that the wall is whole, a shade darker beyond 0.62.
            return flaked < 0.28 ? (y % 6 == 0 ? rust[2] : stone[2])
                : flaked < 0.31  ? look.wall[1]
                                 : look.wall[seam ? 2 : 4 - (flaked > 0.62)];
        });
    }
    // Weathering comes before the sign and the windows, which stay free of it.
    weather_front(c, eaves, mall_height - 36);
    // A front that rises higher carries its name higher: y is 254 for a rise of 40 and 272 for a
    // rise of 4. The board allows 20 px for each letter.
    const int y = eaves + 18 - look.rise / 2;
    c.box(look.width / 2 - int(look.name.size()) * 10 - 6, y - 5, int(look.name.size()) * 20 + 8, 35, look.wall[1]);
    lettering(c, look.width / 2, y, look.name, look.name == "KINO" ? neon : look.letters[5], 5);
    street_front(c, look);
}

// A row of lamps runs around the programme, which nobody has taken down.
void programme(canvas& c, int middle)
{
    const int top = mall_height - 60;
    c.box(middle - 62, top, 124, 22, linen[5]);
    c.text(middle - canvas::text_width("LAST SHOW 22.00") / 2, top + 4, "LAST SHOW 22.00", ink);
    c.text(middle - canvas::text_width("DAWN OVER MORVAST") / 2, top + 12, "DAWN OVER MORVAST", crimson[3]);
    // The same x runs along both edges of the board. The seed is fixed, so the same lamps are out
    // each time.
    for (int x = middle - 64; x < middle + 64; x += 5)
        for (const int y : {top - 2, top + 22})
            c.box(x, y, 3, 2, speck(x, y, 3) < 0.2 ? wool[1] : brass[4]);
}

// Ribs of steel over the main hall; many of its panes have fallen in.
void dome(canvas& c, int x, int foot, int radius)
{
    // Tells which pane a point of the flat picture belongs to, as if it lay on a ball: `v` gives
    // the row, and `u`, measured against the half width at that height, the column. Panes
    // therefore get narrower towards the sides. The 50 keeps the columns positive.
    const auto pane_at = [&](double u, double v) {
        // At the very top the half width goes to 0. The lower bound of 1 prevents a division by
        // zero, and the clamps keep asin() within its range when the neighbour of a rim pixel is
        // asked for.
        const double along = std::sqrt(std::max(1.0, radius * radius - v * v));
        return std::pair{int(std::floor(std::asin(std::clamp(u / along, -1.0, 1.0)) * 4.4 + 50)),
            int(std::asin(std::clamp(v / radius, -1.0, 1.0)) * 4.6)};
    };
    // As wide as the whole mall, so that x means the same on both canvases and the dome can be put
    // down at 0.
    canvas glass(c.width(), foot + 16);
    glass.each(x - radius, foot - radius, 2 * radius, radius, [&](int i, int j) {
        const double u = i + 0.5 - x, v = foot - j - 0.5;
        if (std::hypot(u, v) > radius)
            return clear;
        const auto here = pane_at(u, v);
        const double light = 0.5 - 0.45 * u / radius + 0.35 * v / radius;
        // A rib is where the pane to the right or above is another one. No rib is drawn as a line,
        // so they bend with the dome by themselves.
        if (here != pane_at(u + 1, v) || here != pane_at(u, v + 1))
            return steel[light > 0.5 ? 6 : 4];
        return speck(here.first, here.second, c.seed() + 8) < 0.3 ? ink : old_glass.at(0.15 + 0.55 * light);
    });
    glass.box(x - radius - 3, foot, 2 * radius + 6, 7, linen[5]);
    for (int i = x - radius - 3; i < x + radius + 3; ++i)
        glass.box(i, foot + 7, 1, 8, (i - x + radius) % 14 < 8 ? old_glass[1] : linen[3]);
    put_on_roof(c, glass, 0, foot + 16);
}

void main_entrance(canvas& c)
{
    // The roof starts here and the dome is set on it afterwards. All of this follows the stores,
    // so it covers whatever reaches over from them.
    flat_roof(c, main_door - gable_half, 34, 2 * gable_half, eaves + 2 - 34, tar_paper(wool, 12), linen);
    c.box(main_door - gable_half, eaves, 2 * gable_half, mall_height - eaves, linen[3]);
    dome(c, main_door, 92, 84);
    for (int y = 0; y < 170; ++y) {  // a glazed gable
        // The slope widens by 2 px on either side per row, from 8 to the full 104 at row 48. Below
        // that the sides are upright.
        const int half = std::min(104, 8 + y * 2);
        c.each(main_door - half, mall_height - 170 + y, 2 * half, 1, [&](int x, int) {
            const int u = x - main_door + 104;
            if (std::abs(x - main_door) > half - 5 || y < 3)
                return linen[x < main_door ? 6 : 3];
            // Asked per pane of 16 by 20 px, so a pane is broken or dim as a whole. The gleam
            // ignores the panes and runs across them.
            const double fate = speck(u / 16, y / 20, 8);
            return u % 16 == 0 || y % 20 == 0 ? steel[4]
                : fate < 0.22                 ? ink
                                              : old_glass[(u + y) % 60 < 14 ? 3
                                                      : fate > 0.7          ? 1
                                                                            : 2];
        });
    }
    c.box(main_door - 108, mall_height - 82, 216, 36, old_red[2]);
    c.frame(main_door - 108, mall_height - 82, 216, 36, brass[4]);
    // The space keeps the place of the lost letter, so the others stay where they were.
    lettering(c, main_door, mall_height - 79, "GALAKT KA", brass[5], 6);  // one letter has come down
    streaks(c, main_door - 108, mall_height - 82, 216, 36, rust[1], 0.2, 3);
    c.box(main_door - 40, mall_height - 44, 80, 5, linen[6]);
    c.box(main_door - 40, mall_height - 39, 80, 3, linen[2]);
    c.box(main_door - 28, mall_height - 36, 56, 36, steel[5]);
    c.box(main_door - 26, mall_height - 34, 52, 34, old_glass[2]);
    c.box(main_door - 11, mall_height - 34, 22, 34, ink);
    for (const int x : {-34, 30})
        c.box(main_door + x, mall_height - 37, 4, 3, fire[6]);
}

void draw_store(canvas& whole, int x, const store& look)
{
    // A canvas for each store, so the functions can count from x 0 and have their own seed. Moving
    // a store in the row doesn't change its looks.
    canvas c(look.width, mall_height, seed_of(look.name));
    roof(c, look);
    store_front(c, look);
    // After the front, because the board lies over the upper rows of the awning.
    if (look.name == "KINO")
        programme(c, look.width / 2);
    climbing_ivy(c, 64, 0.35);  // it leaves the names free
    whole.draw(c, x, 0);
}

canvas whole_mall()
{
    canvas c(int(std::size(parts)) * part_width, mall_height, 11);
    int x = 0;
    for (const store& s : left_of_the_door) {
        draw_store(c, x, s);
        x += s.width;
    }
    // Skips the 220 px of the entrance, which is drawn once the stores on both sides are there.
    x = main_door + gable_half;
    for (const store& s : right_of_the_door) {
        draw_store(c, x, s);
        x += s.width;
    }
    main_entrance(c);
    // Once over the finished row, so the stores fade alike. The sills follow and leave out the 56
    // px of the door.
    dull(c);
    sill(c, 0, mall_height - 3, main_door - 28, stone);
    sill(c, main_door + 28, mall_height - 3, c.width(), stone);
    return c;
}

}

void draw(album& art)
{
    const canvas whole = whole_mall();
    // `place` counts along the row while `number` goes into the name: part 13 is at place 7 and is
    // cut out at x 1120. Cutting one finished picture makes roofs, signs and ivy run on across the
    // borders of the sprites.
    for (int place = 0; const int number : parts)
        art.draw("s_mall_" + std::to_string(number), whole.part(part_width * place++, 0, part_width, mall_height));
}

}
