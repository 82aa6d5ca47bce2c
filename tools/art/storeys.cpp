/*
 * Paints fronts by walking a grid of storeys and bays. Each letter of a front is looked up in one
 * table, which holds the width of its bay and the function that draws it. The same cells then go
 * through several passes, since drips, shadows and soot spill into neighbouring cells and must
 * find those painted already. Chance comes from a cell's place and the canvas's seed, so the
 * passes agree with one another. Storeys count from the top, with 0 under the eaves. Shop fronts
 * stand apart from this grid.
 */
#include "storeys.h"

#include "ironwork.h"
#include "weathering.h"

#include <stdexcept>

namespace {

constexpr int plinth = 4;

struct front_cell;

// What a letter of `panel_front::bays` stands for.
struct bay_kind {
    char letter;
    int width;
    bool has_column = false;  // of the accent's colour, where a front is painted in columns
    // Null leaves the bare panel, as for blank.
    void (*draw)(canvas& c, const panel_front& look, const front_cell& at) = nullptr;
};

// One storey of one bay.
struct front_cell {
    // Refers to blank or to an entry of kinds, both of which outlive the cell.
    const bay_kind& kind;
    int x, y, width, bay, storey;
    bool ground, burnt;
    std::uint32_t seed;
    // One fixed number for each question asked about a cell. Two questions with the same `what`
    // get the same answer, so choices that should be independent need different ones.
    double fate(int what) const { return speck(bay * 31 + what, storey, seed); }
    int middle() const { return x + width / 2; }
};

// Here v counts pixels down from the top of the storey. Bands take rows 0 to 4 and 19 to 23, which
// join with the next storey to a stripe of 10 px. The zigzag accents bays 0 and 3 in storey 0,
// bays 1 and 5 in storey 1, and repeats every six bays.
bool is_accent(const panel_front& look, const front_cell& at, int v)
{
    switch (look.painted) {
    case pattern::plain: return false;
    case pattern::bands: return v < 5 || v > 18;
    case pattern::chequered: return (at.bay + at.storey) % 2;
    case pattern::columns: return at.kind.has_column;
    case pattern::zigzag: return (std::abs(at.bay % 6 - 3) + at.storey) % 3 == 0;
    case pattern::steps: return at.storey * 2 > at.bay;
    }
    return false;
}

// Each panel has aged in its own way. Where the tiles have come off, one sees concrete, and bars where that is gone as well.
void panel(canvas& c, const panel_front& look, const front_cell& at)
{
    // The ground storey's panel also covers the plinth. Its tone of 0, 1 or 2 fades the whole
    // panel by 0, 0.3 or 0.6 towards a darker shade.
    const int height = at.ground ? storey_height + plinth : storey_height, tone = int(at.fate(1) * 3);
    c.each(at.x, at.y, at.width, height, [&](int x, int y) {
        const int u = x - at.x, v = y - at.y;
        const ramp& colours = is_accent(look, at, v) ? look.accent : look.wall;
        if (u == 0 || v == 0)
            return mix(colours[2], ink, 0.25);
        // The noise follows the canvas's own x and y, so a bare patch runs on across the joints.
        // From low to high it gives a hole with bars, a thin edge, concrete, a rim of tiles and
        // whole tiles. The tests must stay in this order, as each relies on those before it.
        const double sound = clouds(x, y, 26, at.seed + 3);
        if (sound < 0.22)
            return x % 5 == 0 || y % 6 == 0 ? rust[2] : stone[1];
        if (sound < 0.31)
            return stone[sound < 0.235 ? 5 : speck(x / 3, y / 2, at.seed) < 0.2 ? 2 : 3];
        if (sound < 0.32)
            return colours[2];
        const rgba colour = v == 1 ? colours[5] : colours[4];
        return mix(colour, colours[3], tone * 0.3 + (speck(x / 4, y / 3, at.seed + 4) < 0.08 ? 0.4 : 0));
    });
}

pane pane_in(const front_cell& at) { return pane_of(at.fate(2), {0.13, 0.32, 0.022}); }

void drips(canvas& c, int x, int y, int width, const front_cell& at)
{
    // Only numbers above 0.6 leave a trace, so a drip is 5 to 8 px long.
    for (int i = x; i < x + width; i += 2)
        if (const double run = speck(i, at.storey, at.seed + 5); run > 0.6)
            c.box(i, y, 1, int(run * 9), with_alpha(ink, 55));
}

// The sill lies 19 px below the top of the storey, and drips start at 21 and may run 8 px, past
// the storey's 24. The panel below therefore has to be painted first.
void plain_window(canvas& c, const panel_front& look, const front_cell& at, int width)
{
    const int x = at.middle() - width / 2, y = at.y + 6;
    static const ramp* frames[] = {&linen, &linen, &paint, &wood, &steel};
    if (at.burnt) {
        c.box(x, y, width, 13, ink);
        c.box(x, y + 12, width, 1, rust[1]);
        return;
    }
    window(c, x, y, width, 13, *frames[int(at.fate(3) * 5)], pane_in(at));
    c.box(x - 1, y + 13, width + 2, 1, look.trim[5]);
    c.box(x - 1, y + 14, width + 2, 1, with_alpha(ink, 110));
    drips(c, x, y + 15, width, at);
}

// Everybody has closed in the loggia with what there was.
void glaze(canvas& c, int x, int y, int width, const front_cell& at)
{
    static const ramp* frames[] = {&wood, &linen, &paint, &blue, &steel};
    const ramp& frame = *frames[int(at.fate(5) * 5)];
    c.box(x, y, width, 12, frame[4]);
    // A pane is 5 px wide and must end inside the frame. With a width of 23 they start at x + 1, x
    // + 7 and x + 13; one at x + 19 would need 24.
    for (int left = x + 1; left + 4 < x + width; left += 6)
        for (const int top : {y + 1, y + 5}) {
            const int height = top == y + 1 ? 3 : 7;
            const bool gone = speck(left, top, at.seed + 6) < 0.3;
            c.box(left, top, 5, height, gone ? ink : old_glass[1]);
            if (!gone)
                c.line(left, top + height - 1, left + 2, top, old_glass[3]);
        }
}

void washing(canvas& c, int x, int y, int width, const front_cell& at)
{
    static const ramp* cloth[] = {&linen, &crimson, &blue, &brass};
    c.box(x, y, width, 1, steel[4]);
    for (int i = x + 2, piece = 0; i + 4 < x + width; i += 6, ++piece)
        c.box(i, y + 1, 4, 6 + piece % 2 * 3, (*cloth[int(speck(i, y, at.seed) * 4)])[4]);
}

void loggia(canvas& c, const panel_front& look, const front_cell& at)
{
    if (at.ground)
        return plain_window(c, look, at, 18);
    const int x = at.x + 2, width = at.width - 3, top = at.y + 2, rail = at.y + 13;
    c.box(x, top, width, 13, mix(look.wall[2], ink, at.burnt ? 0.9 : 0.5));
    c.box(x, top, width, 2, ink);
    c.box(x, top, 1, 13, ink);
    c.box(x + 3, top + 3, 6, 10, ink);
    c.box(x + 11, top + 3, width - 14, 6, at.burnt ? ink : old_glass[1]);
    // One number decides the state of the loggia, so glazing, washing, greenery and a fallen
    // parapet exclude one another. A burnt one gets 1, which passes by the first three, and the
    // test for the parapet asks for the fire again so that it stays up.
    const double fate = at.burnt ? 1 : at.fate(4);
    if (fate < 0.42)
        glaze(c, x, top, width, at);
    else if (fate < 0.52)
        washing(c, x, top + 1, width, at);
    else if (fate < 0.62)
        for (int i = 0; i < 12; ++i)
            c.box(x + 2 + int(at.fate(20 + i) * (width - 5)), rail - int(at.fate(40 + i) * 8), 3, 2, pine[3 + i % 3]);
    const ramp& colours = look.painted == pattern::plain ? look.trim : look.accent;
    if (fate > 0.93 && !at.burnt) {  // the parapet has fallen, its bars are left
        for (int i = x + 1; i < x + width; i += 4)
            c.box(i, rail + 1, 1, 7, rust[3]);
    } else {
        c.each(x - 1, rail, width + 2, 8, [&](int i, int j) {
            return colours[j == rail ? 6 : (i - x) % 4 == 3 ? 2 : 4 - (j > rail + 5)];
        });
        if (at.fate(7) < 0.35)
            corrode(c, x - 1, rail, width + 2, 8, 0.35);
    }
    c.box(x - 1, rail + 8, width + 2, 1, look.trim[5]);
    c.box(x, rail + 9, width + 2, 2, with_alpha(ink, 130));
    c.box(x + 2, rail + 11, width + 1, 2, with_alpha(ink, 60));
    drips(c, x, rail + 10, width, at);
}

void balcony(canvas& c, const panel_front& look, const front_cell& at)
{
    plain_window(c, look, at, 12);
    if (at.ground)
        return;
    const int x = at.x + 1, width = at.width - 2, rail = at.y + 13;
    if (at.fate(8) < 0.12) {  // only its beams are left
        c.box(x + 3, rail + 6, 2, 3, rust[3]);
        c.box(x + width - 5, rail + 6, 2, 3, rust[3]);
        return;
    }
    // Hung before the railing is drawn, so the lower ends of the cloth show behind the bars.
    if (at.fate(9) < 0.15)
        washing(c, x, rail - 7, width, at);
    for (int i = x; i < x + width; i += 2)
        c.box(i, rail, 1, 6, look.trim[4]);
    c.box(x, rail - 1, width, 1, look.trim[6]);
    c.box(x - 1, rail + 6, width + 2, 2, look.trim[4]);
    c.box(x, rail + 8, width + 2, 2, with_alpha(ink, 130));
    c.box(x + 2, rail + 10, width + 1, 2, with_alpha(ink, 60));
}

// Where people once went in: bricks up to the canopy, and a heap of what has fallen off it.
void bricked_up(canvas& c, const panel_front& look, const front_cell& at)
{
    // Measured from the lower edge of the canvas and not from the cell, so the bricks reach down
    // over the plinth. Only cells of the ground storey may come here. The top four rows are
    // darker, in the shadow of the canopy.
    const int x = at.middle() - 8, foot = c.height();
    c.each(x, foot - 21, 16, 21,
        [&, wall = bricks(stone, at.seed)](int i, int j) { return mix(wall(i, j), ink, j < foot - 17 ? 0.5 : 0.15); });
    c.box(x - 6, foot - 26, 28, 3, look.trim[5]);
    c.box(x - 6, foot - 23, 28, 2, look.trim[2]);
    for (int i = 0; i < 6; ++i)
        c.box(x - 4 + int(at.fate(50 + i) * 20), foot - 3 - i % 2 * 2, 4, 3, stone[3 + i % 3]);
}

// Its windows lie half a storey below those of the flats.
void stairs(canvas& c, const panel_front& look, const front_cell& at)
{
    if (at.ground)
        return bricked_up(c, look, at);
    const pane in = pane_in(at);
    // A boarded pane becomes a dark one here, so stairs never show boards.
    window(c, at.middle() - 6, at.y + 13, 12, 9, look.trim, in == pane::boarded ? pane::dark : in);
}

void glazed_stairs(canvas& c, const panel_front& look, const front_cell& at)
{
    if (at.ground)
        return bricked_up(c, look, at);
    const int left = at.middle() - 7;
    c.each(left, at.y, 14, storey_height, [&](int i, int j) {
        const double fate = speck(i / 4, j / 4, at.seed + 8);
        if ((i - left) % 4 == 0 || (j - at.y) % 4 == 0)
            return steel[2];
        return fate < 0.2 ? ink : old_glass[fate > 0.9 ? 3 : fate > 0.6 ? 2 : 1];
    });
}

// It is as high as several storeys, and drawn with the lowest of them.
template <motif Shown> void tall_mosaic(canvas& c, const panel_front&, const front_cell& at)
{
    // The picture begins 90 px above the ground storey and ends 6 px above it, so the front needs
    // four storeys over the ground, which make 96 px.
    if (at.ground)
        mosaic(c, at.x + 3, at.y - 90, 64, 84, Shown);
}

// The table holds plain function pointers of one signature, so the width has to go in as a
// template argument.
template <int Width> void window_bay(canvas& c, const panel_front& look, const front_cell& at)
{
    plain_window(c, look, at, Width);
}

constexpr bay_kind blank{'.', 14};
constexpr bay_kind kinds[] = {
    blank,
    {'w', 20, false, window_bay<12>},
    {'W', 28, false, window_bay<20>},
    {'l', 26, true, loggia},
    {'b', 22, true, balcony},
    {'s', 24, true, stairs},
    {'g', 24, true, glazed_stairs},
    {'1', 70, false, tall_mosaic<motif::atom>},
    {'2', 70, false, tall_mosaic<motif::rocket>},
    {'3', 70, false, tall_mosaic<motif::sea>},
};

// The reference points into the table and stays valid, so cells can keep it. An unknown letter
// throws, and so stops the drawing of the whole front.
const bay_kind& kind_of(char letter)
{
    const auto kind = std::ranges::find(kinds, letter, &bay_kind::letter);
    if (kind == std::end(kinds))
        throw std::runtime_error(std::string("no bay of a front is called '") + letter + "'");
    return *kind;
}

int width_of(std::string_view bays)
{
    int width = 0;
    for (const char bay : bays)
        width += kind_of(bay).width;
    return width;
}

// The fire took the flat where it began, two above it, and those beside these two.
bool has_burnt(const panel_front& look, int bay, int storey)
{
    // Above is positive for higher storeys, since these have smaller numbers. A fire at bay 4,
    // storey 5 takes storeys 5, 4 and 3 of that bay, and storeys 4 and 3 of bays 3 and 5. A
    // negative burnt_bay means no fire.
    const int aside = std::abs(bay - look.burnt_bay), above = look.burnt_storey - storey;
    return look.burnt_bay >= 0 && aside <= 1 && above >= aside && above < 3;
}

// Soot has run up the wall over each window that burned.
void soot(canvas& c, const front_cell& at, int eaves)
{
    const double reach = 14 + 16 * at.fate(9);
    c.each(at.x - 2, at.y - 26, at.width + 4, 33, [&](int x, int y) {
        // This is 0 at the top of the window and 1 where the soot ends, 14 to 30 px higher. The
        // plume is widest half way up, where it reaches 8.5 + 5 * 0.25 = 9.75 px to each side.
        const double up = std::max(0, at.y + 7 - y) / reach;
        const double aside = std::abs(x - at.middle() + 0.5) / (8.5 + 5 * up * (1 - up));
        const double thick = 1 - up - 0.5 * aside * aside + 0.5 * (hills(x, y / 3.0, 4, at.seed + 5) - 0.5);
        return thick < 0.2 || aside > 1.2 || y < eaves + 3 ? clear : with_alpha(ink, thick < 0.45 ? 90 : 165);
    });
}

// Whole columns of loggias and stairs stand out of a front. Their left edge is lit, and they throw a slanting shadow onto the
// bays beside them.
void stand_out(canvas& c, const panel_front& look, const front_cell& at)
{
    constexpr int reach = 7;
    const auto stands_out = [&](int bay) {
        return bay >= 0 && bay < int(look.bays.size()) && kind_of(look.bays[std::size_t(bay)]).has_column;
    };
    if (!stands_out(at.bay))
        return;
    const int height = storey_height + (at.ground ? plinth : 0);
    // Neighbouring bays that both stand out form one block, so only the first gets the lit edge
    // and only the last throws a shadow.
    if (!stands_out(at.bay - 1))
        c.each(at.x, at.y, 2, height, [&](int x, int) { return with_alpha(look.trim[6], x == at.x ? 170 : 70); });
    if (!stands_out(at.bay + 1))
        c.each(at.x + at.width, at.y, reach, height, [&](int x, int y) {
            const int out = x - at.x - at.width;
            // Lit panes are left out, as a shadow would dim their light. In the top storey the
            // shadow starts 2 px lower for each px outwards, which gives its slanting upper end.
            const bool is_lit = keeps_its_light(c.get(x, y)) || (at.storey == 0 && y - at.y < 2 * out);
            return is_lit ? clear : with_alpha(ink, out < reach - 2 ? 105 : 55);
        });
}

// From the eaves' shadow down to the damp at the foot.
void weather(canvas& c, int eaves)
{
    const int w = c.width(), foot = c.height();
    weather_front(c, eaves, foot);
    c.each(0, eaves, w, foot - eaves, [&](int x, int y) {
        if (keeps_its_light(c.get(x, y)))
            return clear;
        if (y < eaves + 5)
            return with_alpha(ink, y < eaves + 3 ? 140 : 70);
        if (x >= w - 2)
            return with_alpha(ink, 90);
        // Without the noise, damp grows from 0 at 16 px above the foot to nearly 1 at the foot:
        // stone shows in the lowest 11 rows or so, and moss in the lowest 6. The noise makes both
        // edges uneven.
        const double damp = (y - foot + 16) / 16.0 + 0.7 * (hills(x, y, 12, c.seed() + 7) - 0.5);
        return damp > 0.6 ? with_alpha(moss[1], 120) : damp > 0.25 ? with_alpha(stone[1], 80) : clear;
    });
}

}

// Rounds down to whole storeys, and what is left over goes to the roof. A house 250 px high has
// 250 - 4 - 66 = 180 px for storeys, which is 7 of them or 168 px, so the eaves are at 250 - 4 -
// 168 = 78.
int panel_eaves(const canvas& house)
{
    constexpr int least_roof = 66;
    return house.height() - plinth - (house.height() - plinth - least_roof) / storey_height * storey_height;
}

void draw_panels(canvas& c, int eaves, const panel_front& look, int door_at)
{
    // The bays must not be wider than the canvas, or spare turns negative. On 200 px, bays of 66
    // px leave 67 at each end. If an odd pixel remains, it shows the trim between the last bay and
    // the right end.
    const int foot = c.height(), storeys = (foot - plinth - eaves) / storey_height, spare = (c.width() - width_of(look.bays)) / 2;
    const auto each_cell = [&](auto visit) {
        for (int storey = 0; storey < storeys; ++storey) {
            const int y = foot - plinth - (storeys - storey) * storey_height;
            const bool ground = storey == storeys - 1;
            for (int i = 0, x = spare; i < int(look.bays.size()); ++i) {
                const bay_kind& kind = kind_of(look.bays[std::size_t(i)]);
                visit(front_cell{kind, x, y, kind.width, i, storey, ground, has_burnt(look, i, storey), c.seed()});
                x += kind.width;
            }
            // The blank ends need bay numbers of their own for their chances and patterns. As -1
            // and 99 lie outside the letters of an ordinary front, stand_out passes them by.
            visit(front_cell{blank, 0, y, spare, -1, storey, ground, false, c.seed()});
            visit(front_cell{blank, c.width() - spare, y, spare, 99, storey, ground, false, c.seed()});
        }
    };
    c.box(0, eaves, c.width(), foot - eaves, look.trim[3]);
    // Each pass covers the whole front before the next begins. Were a cell finished in one go, the
    // panels drawn after it would paint over its drips, its shadow and its soot.
    each_cell([&](const front_cell& at) { panel(c, look, at); });
    each_cell([&](const front_cell& at) {
        // The door is taken to be 16 px wide. A ground bay that it touches keeps its bare panel,
        // and with -1 no bay does.
        const bool has_the_door = door_at >= 0 && at.ground && at.x + at.width >= door_at && at.x <= door_at + 16;
        if (at.kind.draw && !has_the_door)
            at.kind.draw(c, look, at);
    });
    each_cell([&](const front_cell& at) { stand_out(c, look, at); });
    each_cell([&](const front_cell& at) {
        if (at.burnt)
            soot(c, at, eaves);
    });
    weather(c, eaves);
    sill(c, 0, foot - plinth, c.width(), stone);
}

void display_window(canvas& c, int x, int y, int width, int height, const ramp& frame)
{
    // One number chooses the state: below 0.3 a shutter, below 0.5 boards, otherwise broken glass.
    // Place and width go into it, so shops along one street differ.
    const double fate = speck(x, width, c.seed() + 21);
    c.box(x, y, width, height, ink);
    if (fate < 0.3) {
        rolling_gate(c, x, y + height, width, height, steel);
        corrode(c, x, y, width, height, 0.35);
        return;
    }
    if (fate < 0.5) {
        for (int board = y; board < y + height - 2; board += 4) {
            c.line(x, board + 1, x + width - 1, board, wood[4], 2);
            c.line(x, board + 3, x + width - 1, board + 2, wood[2]);
        }
        return;
    }
    c.each(x, y, width, height, [&](int i, int j) {
        // Below 0.75 the slope is strong: it takes 0.25 from the noise at the top and adds nearly
        // as much at the bottom, so shards are left mostly in the lower part. Otherwise glass is
        // missing all over. Where it is clear, the ink from before shows.
        const double shard = hills(i, j, 9, c.seed() + 22) + (fate < 0.75 ? 0.5 : 0.1) * (double(j - y) / height - 0.5);
        return shard < 0.42 ? clear : old_glass[(i + j) % 34 < 7 ? 3 : j < y + height / 2 ? 2 : 1];
    });
    for (int post = x + 14; post < x + width - 4; post += 15)
        c.box(post, y, 1, height, frame[4]);
}

const ramp& shop_colours(std::uint32_t number)
{
    static const ramp* colours[] = {&blue, &crimson, &pine, &wood, &gunmetal};
    return *colours[number % std::size(colours)];
}

void shop_front(canvas& c, int x, int foot, int width, std::string_view name, const ramp& colours)
{
    // The window is drawn before the board above it, so that the board's shadow, the two rows from
    // foot - 19, falls on the glass.
    c.box(x, foot - 28, width, 28, mix(colours[1], stone[2], 0.4));
    display_window(c, x + 2, foot - 19, width - 4, 16, colours);
    c.box(x, foot - 28, width, 8, colours[3]);
    c.box(x, foot - 29, width, 1, colours[5]);
    c.box(x, foot - 20, width, 1, colours[1]);
    c.box(x, foot - 19, width, 2, with_alpha(ink, 130));
    streaks(c, x, foot - 28, width, 8, rust[3], 0.2, c.seed() + 23);
    c.text(x + (width - canvas::text_width(name)) / 2, foot - 27, name, speck(x, foot, c.seed() + 24) < 0.22 ? neon : linen[6]);
}
