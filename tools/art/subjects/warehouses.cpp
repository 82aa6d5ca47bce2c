// Long halls of sheet metal with a strip of glass under the eaves, gates with numbers, and fans along the ridge.

#include "album.h"
#include "facades.h"
#include "growth.h"
#include "ironwork.h"
#include "weathering.h"

namespace warehouses {

namespace {

// Builds a hall to fit whatever canvas it gets: the width decides how many gates there are, the
// height how many roof ridges. A row of data supplies colours, the first gate number and the door,
// and one painter works from wall to gates to roof, then adds weather and plants, and last the
// overall tone and outline. The canvas seed varies the sheets, panes and streaks, and it moves on
// with every ridge, so steps after the roof see a different seed from those before it.
struct warehouse {
    const ramp &wall, &gate, &stripe;
    int first_gate;  // its number
    int door = -1;   // px from the left edge, where the game puts the way in
};

constexpr ramp dull_blue = faded(blue, steel, 0.3), dull_green = faded(moss, steel, 0.25), dull_red = faded(crimson, rust, 0.5),
               dull_ochre = faded(brass, stone, 0.5);

constexpr int gate_width = 44, gate_height = 30;

// Cowls on the ridge, of which the wind has taken some.
void cowls(canvas& c, int ridge)
{
    c.layer(ink, [&](canvas& built) {
        // Spots lie 34 apart from a random start, and the test on x + 20 keeps the last cowl clear
        // of the right edge.
        for (int x = 16 + c.random_whole(0, 10); x + 20 < c.width(); x += 34)
            if (c.random() < 0.75) {
                built.tube(x + 3, ridge - 16, 8, 19, steel, 1, 4);
                built.ball(x + 7, ridge - 19, 8, 6, faded(steel, rust, 0.2), 0.2, 0.72);
                corrode(built, x, 0, 16, ridge + 4, 0.35);
            }
    });
}

// A strip of panes from end to end; behind most of them it is dark.
void high_glazing(canvas& c, int top)
{
    c.each(6, top, c.width() - 12, 11, [&](int x, int y) {
        if (x % 9 == 0 || y == top || y == top + 10)
            return steel[y == top + 10 ? 5 : 3];
        // Dividing by 9 gives all pixels of a pane the same fate. Below 0.45 it is dark; above
        // that it is glass with a slanting gleam, a little lighter past 0.8.
        const double fate = speck(x / 9, 1, c.seed() + 4);
        return fate < 0.45 ? ink : old_glass[(x + y) % 9 < 3 ? 3 : fate > 0.8 ? 2 : 1];
    });
}

void loading_gate(canvas& c, int x, int number, const ramp& colours, bool jammed)
{
    const int foot = c.height();
    rolling_gate(c, x, foot - 2, gate_width, gate_height, colours);
    corrode(c, x, foot - gate_height, gate_width, gate_height, 0.3);
    if (jammed) {  // bent outwards by what tried to get in; planks have been nailed across
        // The .0 matters: whole numbers held in variables may not be narrowed to double inside
        // braces.
        c.polygon({{x + 14.0, foot - 2.0}, {x + 20.0, foot - 17.0}, {x + 31.0, foot - 2.0}}, ink);
        c.line(x + 3, foot - 6, x + gate_width - 5, foot - 14, wood[4], 3);
    }
    c.box(x - 4, foot - gate_height - 7, gate_width + 8, 3, stone[5]);
    c.box(x - 4, foot - gate_height - 4, gate_width + 8, 3, with_alpha(ink, 120));
    lettering(c, x + gate_width / 2, foot - gate_height + 5, std::to_string(number), linen[6], 2);
    // The right post ends at x + 48, flush with the lintel.
    for (const int post : {x - 4, x + gate_width + 1})
        hazard_stripes(c, post, foot - 12, 3, 12);
}

void draw_warehouse(canvas& c, const warehouse& look)
{
    constexpr int front_height = 54, headroom = 14;
    const int w = c.width(), foot = c.height(), eaves = foot - front_height;
    front(c, 0, eaves, w, front_height, sheet_metal(look.wall, c.seed()));
    c.box(0, eaves + 17, w, 3, look.stripe[4]);
    high_glazing(c, eaves + 4);
    // Gates come every 80 px, and one that would crowd the door is left out but still counted.
    // With the door at 194 and first number 1, the gates at 18 and 98 are 1 and 2, the one at 178
    // is skipped, and 258 bears 4 if the wall is long enough.
    for (int x = 18, number = look.first_gate; x + gate_width + 6 < w; x += gate_width + 36, ++number)
        if (look.door < 0 || x + gate_width + 6 < look.door - 8 || x > look.door + 26)
            loading_gate(c, x, number, number % 3 ? steel : look.gate, number % 4 == 1);
    streaks(c, 0, eaves + 16, w, front_height - 18, rust[2], 0.2, c.seed() + 2);
    // A canvas 188 tall has its eaves at 134 and a depth of 120: two spans of 60. The height must
    // exceed 68, or no depth is left for a roof.
    const int depth = eaves - headroom, spans = std::max(1, depth / 50), span = depth / spans;  // a deep hall has several ridges
    // Goes from the farthest span to the nearest, so nearer roofs cover those behind. Each step
    // changes the seed to give the next roof other sheets.
    for (int i = 0; i < spans; ++i, c.seed(c.seed() + 1))
        ridge_roof(c, 0, eaves - (spans - i) * span, w, span, sheet_metal(steel, c.seed()), look.stripe);
    cowls(c, eaves - spans * span + span / 4);
    weather_front(c, eaves + 3, foot);
    climbing_ivy(c, front_height, 0.3);
    sill(c, 0, foot - 3, w, stone);
    grass_at_the_wall(c);
    // Comes after ivy and grass, so the way in is not overgrown.
    if (look.door >= 0)
        entrance(c, look.door, foot, steel);
    dull(c);
    warm_above(c);
    c.outline(stone[0]);
}

}

void draw(album& art)
{
    // These tables are static so that they outlive this call, and so that the lambdas below can
    // use them without capturing.
    static const warehouse fronts[] = {{dull_blue, crimson, linen, 1, 194}, {dull_green, blue, brass, 5, 194}};
    static const warehouse backs[] = {
        {dull_blue, brass, linen, 2}, {dull_red, steel, linen, 6}, {dull_ochre, blue, stone, 9}, {dull_green, rust, linen, 12}};
    static const warehouse of_the_city{dull_ochre, crimson, linen, 1}, depot{dull_green, steel, linen, 3, 200};
    art.draw("s_warehouse_single1", [](canvas& c, int) { draw_warehouse(c, of_the_city); });
    art.draw("s_warehouse_single2", on_paving(152, [](canvas& c) {
        draw_warehouse(c, depot);
        // Hung 4 px below the eaves, over the finished wall.
        signboard(c, 208, c.height() - 50, "DEPOT", steel);
    }));
    art.draw_each("s_warehouse1", fronts, draw_warehouse);
    art.draw_each("s_warehouse_dietro", backs, draw_warehouse);
}

}
