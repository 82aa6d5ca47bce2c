// What is left of houses. In towns it lies about in heaps of broken concrete and bricks; in wild land, boulders have come out of
// the ground in its place. It stops whoever walks into it, so it covers its box to the edges.

#include "album.h"
#include "boulders.h"
#include "broken_rocks.h"
#include "clutter.h"
#include "outcrops.h"
#include "shrubs.h"
#include "weathering.h"

namespace rubble {

namespace {

// The painted ramp is mixed from concrete, so a change to concrete shifts both. Low steps serve as
// the dark ones and high steps as the light ones: the pipe's hollow takes step 0, its rim step 5.
constexpr ramp concrete = shaded(faded(stone, khaki, 0.42), 0.5), painted = faded(concrete, paint, 0.4),
               old_brick = faded(brick, rust, 0.15), iron = faded(rust, stone, 0.25);

// Plates and blocks on what has crumbled already.
rock_forms heaps(spot size, std::vector<broken_rocks> all)
{
    // The mound is measured from the size of the form. For 16 x 34, top is 6.8 and foot is 33, so
    // its outline peaks at (6.4, 6.8) and falls to 9.8 at the left edge and 11.8 at the right.
    const double right = size.x, top = 0.2 * size.y, foot = size.y - 1;
    // The mound goes in at the front of each list, ahead of the plates that lie on it.
    for (broken_rocks& heap : all)
        heap.insert(heap.begin(),
            {{rock_side::shade,
                {{0, top + 3}, {0.4 * right, top}, {right, top + 5}, {right, foot - 4}, {0.8 * right, foot}, {0.2 * right, foot},
                    {0, foot - 3}}}});
    return {size, std::move(all)};
}

broken_rock wall_with_window()
{
    // The window's corners must stay inside this outline, and its face is added after those of the
    // plate, since it is a hole in them.
    broken_rock wall = plate({{0, 13}, {22, 2}, {32, 26}, {10, 39}}, 5);
    wall.push_back({rock_side::hollow, {{9, 15}, {18, 11}, {22, 20}, {13, 25}}});
    return wall;
}

// It lies with its end towards the viewer. Of bricks, it is a chimney.
broken_rocks sewer_pipe()
{
    using enum rock_side;
    // Four upright strips, from x 1 to 15, form the barrel. The open end is a second rock, which
    // overlaps them from y 19 to 26. Together they reach down to y 33, the last row of a form 34
    // high, and take up its full width of 16.
    return {{{left, {{1, 4}, {4, 2}, {4, 26}, {1, 26}}}, {sky, {{4, 2}, {9, 2}, {9, 26}, {4, 26}}},
                {front, {{9, 2}, {12, 2}, {12, 26}, {9, 26}}}, {right, {{12, 2}, {15, 4}, {15, 26}, {12, 26}}}},
        {{sky, {{0, 24}, {4, 19}, {12, 19}, {16, 24}, {16, 28}, {12, 33}, {4, 33}, {0, 28}}},
            {hollow, {{3, 25}, {6, 22}, {10, 22}, {13, 25}, {13, 28}, {10, 31}, {6, 31}, {3, 28}}}}};
}

// Corners are in pixels of the form's size. For each plate in these four tables, the lowest corner
// plus the number after the corners comes to at most the height less one, as in 29 + 4 = 33 here.
// Keep to that when adding plates.
const rock_forms narrow = heaps({16, 34},
    {
        {plate({{0, 8}, {10, 1}, {16, 11}, {15, 15}, {4, 19}}, 5), plate({{0, 23}, {11, 17}, {16, 21}, {15, 27}, {4, 29}}, 4)},
        {plate({{0, 9}, {7, 1}, {12, 4}, {16, 19}, {14, 25}, {5, 26}}, 4), plate({{0, 25}, {6, 23}, {10, 28}, {2, 30}}, 3)},
        {plate({{3, 4}, {13, 2}, {14, 10}, {4, 12}}, 14), plate({{0, 16}, {9, 11}, {16, 23}, {6, 29}}, 4)},
        {plate({{1, 6}, {8, 3}, {10, 9}, {3, 11}}, 4), plate({{8, 9}, {14, 7}, {16, 13}, {9, 15}}, 4),
            plate({{0, 15}, {7, 13}, {10, 20}, {2, 22}}, 4), plate({{9, 19}, {15, 17}, {16, 26}, {9, 27}}, 5),
            plate({{0, 25}, {6, 23}, {9, 28}, {2, 30}}, 3)},
        sewer_pipe(),
        {plate({{8, 6}, {14, 4}, {16, 9}, {9, 11}}, 8), plate({{1, 5}, {7, 2}, {11, 16}, {3, 18}}, 5),
            plate({{0, 17}, {13, 9}, {16, 13}, {2, 22}}, 5), plate({{5, 22}, {14, 20}, {16, 27}, {7, 29}}, 4)},
    });
// Of the four sizes, this one alone is wider than high, a shape that draw_heap and grow_crystals
// treat apart.
const rock_forms low = heaps({32, 22},
    {
        {plate({{16, 10}, {29, 5}, {32, 12}, {20, 17}}, 4), plate({{0, 9}, {17, 1}, {27, 7}, {10, 16}}, 4)},
        {plate({{0, 4}, {14, 1}, {16, 8}, {1, 10}}, 10), plate({{11, 10}, {25, 3}, {32, 11}, {18, 17}}, 4)},
        {plate({{3, 4}, {12, 2}, {15, 8}, {4, 9}}, 8), plate({{0, 13}, {28, 2}, {32, 6}, {4, 17}}, 4),
            plate({{15, 16}, {27, 12}, {32, 16}, {20, 19}}, 2)},
    });
const rock_forms broad = heaps({32, 34},
    {
        {plate({{6, 6}, {25, 1}, {32, 12}, {13, 19}}, 4), plate({{0, 17}, {20, 13}, {30, 24}, {7, 29}}, 4),
            plate({{21, 25}, {29, 22}, {32, 27}, {23, 30}}, 3)},
        {plate({{0, 9}, {23, 1}, {32, 19}, {9, 28}}, 5), plate({{0, 23}, {8, 21}, {11, 27}, {2, 30}}, 3),
            plate({{20, 24}, {30, 21}, {32, 27}, {22, 30}}, 3)},
        {plate({{1, 4}, {16, 2}, {17, 10}, {2, 12}}, 14), plate({{10, 13}, {28, 5}, {32, 18}, {15, 28}}, 5),
            plate({{0, 25}, {9, 24}, {11, 29}, {1, 30}}, 3)},
    });
// The mound peaks at y 10 here, so slabs whose corners start at y 1 or 2 stand well clear of it.
const rock_forms high = heaps({32, 50},
    {
        {plate({{4, 8}, {25, 1}, {32, 16}, {11, 26}}, 5), plate({{0, 24}, {22, 19}, {31, 33}, {8, 40}}, 5),
            plate({{0, 39}, {9, 38}, {12, 43}, {2, 45}}, 4), plate({{18, 40}, {30, 35}, {32, 42}, {20, 45}}, 4)},
        {wall_with_window(), plate({{0, 35}, {9, 33}, {12, 41}, {1, 44}}, 5), plate({{17, 39}, {30, 34}, {32, 41}, {19, 45}}, 4)},
        {plate({{2, 6}, {17, 3}, {18, 14}, {3, 17}}, 24), plate({{9, 23}, {27, 11}, {32, 28}, {15, 41}}, 5),
            plate({{0, 40}, {10, 38}, {12, 44}, {1, 45}}, 4), plate({{21, 41}, {30, 38}, {32, 43}, {23, 45}}, 4)},
        {plate({{0, 10}, {12, 6}, {16, 15}, {2, 19}}, 14), plate({{2, 33}, {22, 2}, {31, 7}, {11, 39}}, 6),
            plate({{17, 34}, {28, 28}, {32, 35}, {20, 40}}, 8), plate({{0, 40}, {9, 38}, {12, 43}, {1, 45}}, 4)},
    });

// Mortar between the courses of whatever is there.
void lay_in_courses(canvas& c)
{
    // A row is mortar where y divides by 3. Upright joints shift by half a brick in every other
    // course: at x 0, 6, 12 in the first and at 3, 9, 15 in the second.
    constexpr int high = 3, wide = 6;
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x)
            c.tint(x, y, old_brick[1], y % high == 0 || (x + y / high % 2 * wide / 2) % wide == 0 ? 0.45 : 0);
}

void draw_pipe(canvas& c)
{
    // On a canvas of 32 x 22 the pipe is 26 long and 16 high. Its end is centred at x 27, y 12 and
    // reaches 4 further, to x 31, so the margin of 6 makes room for it.
    const int wide = c.width() - 6, high = c.height() - 6;
    const double half = high / 2.0, middle = 4 + half;
    c.layer(concrete[1], [&](canvas& one) {
        one.tube(1, 4, wide, high, concrete, 2, 5, false);
        one.box(c.random_whole(8, 16), 4, 1, high, concrete[2]);
        // The light rim comes first, then a smaller dark disk a little to the right, which leaves
        // the rim thicker on the left.
        one.disk(wide + 1, middle, 4, half, concrete[5]);
        one.disk(wide + 1.4, middle, 2.4, half - 2, concrete[0]);
    });
}

// Bars that held the concrete together stick out where it broke.
void bare_bars(canvas& c)
{
    // The search below reads this copy, so that a bar drawn earlier is not taken for the edge of
    // the concrete.
    const canvas bare = c;
    for (int x = 3 + c.random_whole(0, 3); x < c.width() - 4; x += c.random_whole(5, 14)) {
        int top = 0;
        while (top < c.height() / 2 && !bare.filled(x, top))
            ++top;
        // Limiting the length by the room above keeps the bent tip at row 1 or lower. With top at
        // 10 the bar runs from y 11 up to 8 and its tip sits at 7; with top at 2 the tip sits at
        // 1.
        const int bent = x % 2 ? 1 : -1, long_ones = std::min(top, 4);
        c.line(x, top + 1, x, top + 2 - long_ones, iron[3]);
        c.set(x + bent, top + 1 - long_ones, iron[5]);
    }
}

void draw_heap(canvas& c, int variant, bool of_bricks)
{
    // Concrete is painted for variants 1, 4, 7 and so on.
    const rock_surface surface{of_bricks ? old_brick : variant % 3 == 1 ? painted : concrete, moss, 0.3};
    draw_broken_rocks(c, that_fit(c, narrow, low, broad, high), variant, surface);
    if (of_bricks)
        lay_in_courses(c);
    else if (variant / 2 % 2 && c.width() > c.height())  // others would seem to stand
        draw_pipe(c);
    else
        bare_bars(c);
    // Bricks have their joints instead. The crack follows the pipe or the bars, so it may run
    // across them.
    if (!of_bricks)
        crack(c, c.width() * 0.4, c.height() * 0.2, c.random(0, 3), c.height() / 3, concrete[2], c.seed());
}

void grow_crystals(canvas& c)
{
    // A wide canvas gets a cluster of 12, set 3 px above the lower edge. Others get 13 if narrower
    // than 20 and 20 if not, and stand at four fifths of the height.
    const double w = c.width(), h = c.height(), x = w * c.random(0.42, 0.58), size = w > h ? 12 : w < 20 ? 13 : 20;
    const double foot = h - (w > h ? 3 : h * 0.2);
    c.disk(x, foot, size * 0.42, 2.5, stone[0]);
    crystal_cluster(c, x, foot, size);
}

// Every other picture of concrete has a crystal.
void draw_rubble(album& art, const std::string& name, bool is_brick)
{
    // Frames run look by look. Look 0 is the heap of the towns; 1 to 3 are wild land, where 2
    // takes the last kind of meadow.
    constexpr int looks = 4, in_green = 1, in_a_meadow = 3;  // see `let_overgrow`
    // Concrete has two pictures of each form, one after the other: variants 4 and 5 are both form
    // 2, the first with crystals.
    const int states = is_brick ? 1 : 2, variants = states * forms_of_outcrop;
    const bool has_idol = name == "s_brick_1x2";
    const auto draw = [=](canvas& c, int frame) {
        const int look = frame / variants, variant = frame % variants, form = variant / states;
        const bool has_crystals = !is_brick && variant % 2 == 0;
        if (look > 0) {
            const ramp& growth =
                look == in_a_meadow ? blades_of_any_meadow() : blades_of_meadow(look == in_green ? 1 : kinds_of_meadow - 1);
            // The idol takes the place of the last form, in the green look alone. Crystals are
            // passed on here, because the return below skips grow_crystals.
            draw_rock_of_wild_land(
                c, has_idol && look == in_green && form == forms_of_outcrop - 1 ? idol : form, growth, has_crystals);
            return;
        }
        draw_heap(c, form, is_brick);
        // This comes before the crystals, so that it alters the heap alone; sink_in comes last and
        // takes in both.
        recede(c, 0.1);
        if (has_crystals)
            grow_crystals(c);
        sink_in(c, 6);
    };
    // The count must match how the lambda splits up a frame.
    art.draw(name, draw).count(looks * variants);
}

}

void draw(album& art)
{
    for (const char* name : {"s_concrete_32x16", "s_concrete_16x32", "s_concrete_32x48"})
        draw_rubble(art, name, false);
    // With one state for each form, these have half as many frames as the concrete ones.
    for (const char* name : {"s_brick_2x1", "s_brick_1x2", "s_brick_2x2"})
        draw_rubble(art, name, true);
}

}
