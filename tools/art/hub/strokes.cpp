// What the plan's `paint` lines add to floors and walls.

#include "hub/plan.h"
#include "ironwork.h"
#include "pond.h"

#include <map>
#include <stdexcept>

namespace hub {

namespace {

// Painters that use the name for something else, such as the text of a stencil, must not pass
// their stroke here, as an unknown colour throws.
const ramp& ramp_of(const stroke& s)
{
    static const std::map<std::string, const ramp*> ramps{{"steel", &steel}, {"rust", &rust}, {"red", &crimson},
        {"green", &paint}, {"yellow", &brass}, {"moss", &moss}, {"oil", &gunmetal}, {"stone", &stone}, {"violet", &violet},
        {"olive", &olive}, {"cold", &lamp}, {"warm", &fire}, {"blood", &blood}, {"white", &linen}};
    const auto found = ramps.find(s.name);
    if (found == ramps.end())
        throw std::runtime_error("the hub's plan names the colour " + s.name + ", which nobody knows");
    return *found->second;
}

// Seeds come from the place alone, so a thing looks the same each time it is painted, and moving
// it changes its look.
std::uint32_t seed_at(int x, int y) { return std::uint32_t(x * 31 + y); }

// Calls `leg` for each piece of a line whose corners begin at that number.
template <typename Leg> void each_leg(const stroke& s, std::size_t first, Leg leg)
{
    // Steps of two let the end of one piece be the start of the next: the numbers 0 0 10 0 10 20
    // give two pieces. A single corner gives none, and an odd number left at the end is ignored.
    for (std::size_t i = first; i + 3 < s.numbers.size(); i += 2)
        leg(s.numbers[i], s.numbers[i + 1], s.numbers[i + 2], s.numbers[i + 3]);
}

void pipe_run(canvas& c, const stroke& s)
{
    const int bore = s.numbers.at(0);
    each_leg(s, 1, [&](int x, int y, int to_x, int to_y) { pipe(c, x, y, to_x, to_y, bore, ramp_of(s)); });
    // A ball on each corner, the two ends included, covers the seam where pieces meet. Corners
    // start at number 1 because number 0 is the bore, and half the bore leads from a corner to the
    // middle of the pipe.
    for (std::size_t i = 1; i + 1 < s.numbers.size(); i += 2)
        c.ball(
            s.numbers[i] + bore / 2.0, s.numbers[i + 1] + bore / 2.0, bore / 2.0 + 1.2, bore / 2.0 + 1.2, ramp_of(s), 0.1, 0.8);
}

void cable(canvas& c, const stroke& s)
{
    each_leg(s, 0, [&](int x, int y, int to_x, int to_y) {
        // Two steps for each pixel of length keep the line free of gaps.
        const int steps = 2 * int(std::hypot(to_x - x, to_y - y));
        for (int i = 0; i <= steps; ++i) {
            // Half a sine wave is 0 at both ends and 5 in the middle, so the pieces still meet at
            // their corners. On a steep piece a downward sag would merely slide along the line, so
            // beyond a drop of 20 it bulges sideways too.
            const double share = double(i) / steps, slack = 5 * std::sin(share * 3.1416);
            const int u = int(x + (to_x - x) * share + (std::abs(to_y - y) > 20 ? slack : 0)),
                      v = int(y + (to_y - y) * share + slack);
            c.set(u, v, ramp_of(s)[3]);
            c.set(u, v + 1, ink);
        }
    });
}

void guide_line(canvas& c, const stroke& s)
{
    each_leg(s, 0, [&](int x, int y, int to_x, int to_y) {
        // This fills the whole rectangle between two corners, so a piece has to run straight
        // across or straight down: from (10, 20) to (50, 20) it is 42 by 2 pixels.
        c.each(std::min(x, to_x), std::min(y, to_y), std::abs(to_x - x) + 2, std::abs(to_y - y) + 2,
            [&](int i, int j) { return clouds(i, j, 10, 40) > 0.38 ? with_alpha(ramp_of(s)[4], 150) : clear; });
    });
}

void stain(canvas& c, const stroke& s)
{
    const int x = s.numbers.at(0), y = s.numbers.at(1), size = s.numbers.at(2);
    c.each(x - 2 * size, y - 2 * size, 4 * size, 4 * size, [&](int i, int j) {
        // Distance is counted in units of `size`, and the vertical part is stretched so that the
        // stain is wider than high. The noise moves the rim in and out.
        const double far = std::hypot(i - x, (j - y) * 1.5) / size + 1.5 * (clouds(i, j, 10, 41) - 0.5);
        return far > 1 ? clear : with_alpha(ramp_of(s)[2], far > 0.7 ? 80 : 150);
    });
}

void pool(canvas& c, const stroke& s)
{
    const int x = s.numbers.at(0), y = s.numbers.at(1), size = s.numbers.at(2);
    // `acid` and `muddy` are kinds of pool and not colours. Other names aren't looked up and give
    // the green water below.
    if (s.name == "acid")
        return puddle(c, x, y, size, size * 0.5, seed_at(x, y));
    if (s.name == "muddy")
        return pond::paint(c, x, y, size, size * 0.5, seed_at(x, y));
    const auto wet = [&](int i, int j) { return std::hypot(i - x, (j - y) * 2) / size + clouds(i, j, 10, 42) < 1.4; };
    c.each(x - 2 * size, y - size, 4 * size, 2 * size, [&](int i, int j) {
        // A dry pixel is darkened if there is water two pixels below it or to either side, but not
        // above it, so the rim shows at the top and sides and the pool seems to lie deeper than
        // the floor.
        if (!wet(i, j))
            return wet(i, j + 2) || wet(i - 2, j) || wet(i + 2, j) ? with_alpha(ink, 70) : clear;
        // The lowest wet pixel of each column is lighter, as are scattered short glints.
        return !wet(i, j + 1) || speck(i / 4, j, 43) < 0.08 ? paint[4] : with_alpha(paint[2], 210);
    });
}

void debris(canvas& c, const stroke& s)
{
    const int x = s.numbers.at(0), y = s.numbers.at(1), size = s.numbers.at(2);
    for (int i = 0; i < size; ++i) {
        // `size` is both the number of pieces and the radius they are strewn over. Pieces near the
        // middle are larger: at `far` 0.5 one is 2 + 1 = 3 pixels wide.
        const double angle = speck(i, x, 44) * 6.2832, far = speck(i, y, 45);
        const int u = int(x + std::cos(angle) * far * size), v = int(y + std::sin(angle) * far * size * 0.55),
                  wide = 2 + int(3 * (1 - far));
        // The shadow lies a row lower and is a pixel wider, so it shows below and to the right. A
        // piece two wide is a single row high, and its shadow gets an additional row.
        c.box(u, v + 1, wide + 1, wide - 1 + (wide < 3), with_alpha(ink, 150));
        c.box(u, v, wide, wide - 1, ramp_of(s)[3 + i % 2]);
        c.box(u, v, wide - 1, 1, ramp_of(s)[5]);
    }
}

void outbreak(canvas& c, const stroke& s)
{
    const int x = s.numbers.at(0), y = s.numbers.at(1), size = s.numbers.at(2);
    stain(c, s);
    // Six steps of 1.05 radians make about a full turn, so the cracks spread evenly. Arms 0 and 3
    // are violet, the others dark.
    for (int arm = 0; arm < 6; ++arm)
        crack(c, x, y, arm * 1.05, size, arm % 3 ? stone[0] : violet[3], seed_at(x, arm));
    debris(c, {"", "stone", {x, y, size * 2 / 3}});
    // The crystals get a canvas of their own, so that the outline follows them and not what lies
    // on the floor. Their base at (1.5 size, 2 size - 3) lands on (x, y) when the canvas is drawn.
    canvas cluster(3 * size, 2 * size, seed_at(x, y));
    crystal_cluster(cluster, size * 1.5, 2 * size - 3, size);
    cluster.outline(violet[0]);
    c.draw(cluster, x - size * 3 / 2, y - 2 * size + 3);
}

// Letters three times their size, through a stencil.
void stencil(canvas& c, const stroke& s)
{
    canvas word(canvas::text_width(s.name), 5);
    word.text(0, 0, s.name, white);
    const int x = s.numbers.at(0), y = s.numbers.at(1), scale = s.numbers.at(2);
    c.each(x, y, word.width() * scale, 5 * scale, [&](int i, int j) {
        // Dividing by the scale turns each letter pixel into a square block: with scale 3, the
        // seventh pixel from the left reads column 2. The noise leaves gaps in the paint.
        return word.filled((i - x) / scale, (j - y) / scale) && clouds(i, j, 6, 46) > 0.3 ? with_alpha(linen[5], 170) : clear;
    });
}

// A steel threshold between two jambs. The numbers are the opening on the floor.
void door_frame(canvas& c, const stroke& s)
{
    const int x = s.numbers.at(0), y = s.numbers.at(1), length = s.numbers.at(2);
    const auto jamb = [&](int left, int foot, int height) { cuboid(c, left, foot, 8, 8, height, steel); };
    if (s.name == "across") {
        // Here the wall runs across the picture and the jambs stand left and right of the opening.
        // In the other case the wall runs down it, and they stand above and below.
        hazard_stripes(c, x, y - 7, length, 6, 70);
        jamb(x - 8, y, face_height);
        jamb(x + length, y, face_height);
    } else {
        // Anything bolder on the floor would look like a shut door.
        for (const int rail : {x + 4, x + 11})
            c.box(rail, y, 1, length, with_alpha(ink, 60));
        cuboid(c, x + 2, y + 1, 12, 9, face_height, steel);
        // The near jamb has height 0, unlike the far one, so that it doesn't rise in front of the
        // opening.
        cuboid(c, x + 2, y + length + 12, 12, 12, 0, steel);
        hazard_stripes(c, x + 4, y - 12, 8, 10, 220);
    }
}

void wall_lamp(canvas& c, const stroke& s)
{
    // Unlike the other strokes, a lamp is placed by cell: cell (3, 5) gives x = 56 and y = 60,
    // which is 20 pixels above the top of that cell and so on the wall face over a floor.
    const int x = s.numbers.at(0) * 16 + 8, y = s.numbers.at(1) * 16 - 20;
    c.box(x, y - 10, 1, 8, ink);
    c.box(x - 5, y - 3, 10, 7, steel[1]);
    c.box(x - 5, y - 4, 10, 2, steel[4]);
    c.box(x - 4, y - 2, 8, 5, ramp_of(s)[5]);
    c.box(x - 3, y - 1, 6, 2, ramp_of(s)[6]);
}

void fan(canvas& c, const stroke& s)
{
    const int x = s.numbers.at(0), y = s.numbers.at(1);
    streaks(c, x - 11, y + 10, 22, 8, rust[2], 0.5, 47);
    cuboid(c, x - 12, y + 12, 24, 1, 23, ramp_of(s));
    c.each(x - 10, y - 10, 20, 20, [&](int i, int j) {
        // Five times the angle gives five blades, and the term that grows with the distance bends
        // them. Half a pixel is added so that the ring is measured from pixel centres.
        const double far = std::hypot(i + 0.5 - x, j + 0.5 - y), blade = std::sin(5 * std::atan2(j - y, i - x) + far * 0.3);
        return far > 10 ? clear : far > 9 || far < 2 ? steel[5] : blade > 0.1 ? steel[blade > 0.7 ? 4 : 3] : ink;
    });
}

// The way out: a door as thick as the wall, with a wheel.
void blast_door(canvas& c, const stroke& s)
{
    const int x = s.numbers.at(0), foot = s.numbers.at(1);
    // Painted from back to front: frame, stripes, dark opening, leaf, fittings. The opening is 38
    // wide and the leaf 36, which leaves a dark gap of one pixel on each side.
    cuboid(c, x - 27, foot + 1, 54, 7, 35, gunmetal);
    hazard_stripes(c, x - 25, foot - 33, 50, 33, 230);
    c.box(x - 19, foot - 30, 38, 31, ink);
    cuboid(c, x - 18, foot, 36, 1, 28, ramp_of(s));
    rivets(c, x - 16, foot - 26, 32, 24, ramp_of(s));
    wheel_valve(c, x, foot - 14, 8, linen);
    for (const int y : {foot - 25, foot - 9})
        cuboid(c, x + 14, y + 5, 8, 1, 4, steel);
}

void lay_rug(canvas& c, const stroke& s)
{
    const int x = s.numbers.at(0), y = s.numbers.at(1), width = s.numbers.at(2), height = s.numbers.at(3);
    const ramp& dye = ramp_of(s);
    c.each(x - 2, y, width + 4, height, [&](int i, int j) {
        // Distance to the nearest side. It is negative just in the two columns added left and
        // right, where every other row becomes a thread of the fringe.
        const int edge = std::min({i - x, j - y, x + width - 1 - i, y + height - 1 - j});
        if (edge < 0)
            return j % 2 ? khaki[4] : clear;
        // Sums of the distances across and down make diamonds nested in each other, repeated every
        // 24 pixels; the value 4 is their golden line.
        const int lozenge = (std::abs((i - x) % 24 - 12) + std::abs(j - y - height / 2) * 3 / 2) % 12;
        const rgba colour = edge == 0 ? dye[1]
            : edge == 2 || edge == 6  ? brass[3]
            : edge < 6                ? dye[(i + j) / 2 % 2 + 1]
            : lozenge == 4            ? brass[3]
                                      : dye[lozenge < 4 ? 2 : 3];
        return mix(colour, khaki[2], clouds(i, j, 16, 48) > 0.55 ? 0.5 : 0.15);
    });
}

// A square where a machine once stood: worn marks at its corners, and the bolts that held it.
void bay(canvas& c, const stroke& s)
{
    constexpr int side = 48, mark = 11;
    const int x = s.numbers.at(0), y = s.numbers.at(1);
    c.each(x - 1, y - 1, side + 2, side + 2, [&](int i, int j) {
        const int across = std::min(i - x, x + side - 1 - i), down = std::min(j - y, y + side - 1 - j);
        const int edge = std::min(across, down);
        if (edge < 0)
            return with_alpha(ink, 130);
        // The floor crumbles from the sides inward, at most as far as `edge` 5, since the noise is
        // added to the distance.
        if (edge + 14 * clouds(i, j, 12, 49) < 5.5)  // crumbled
            return earth[1 + (speck(i / 2, j, 50) < 0.3)];
        // Eight or nine pixels in from two sides at once is true near each of the four corners, so
        // this gives four bolts of two by two pixels.
        if (across / 2 == 4 && down / 2 == 4)
            return (i + j) % 2 ? rust[4] : ink;
        const bool marked = edge / 2 == 1 && std::max(across, down) < mark;
        return marked && clouds(i, j, 6, 46) > 0.3 ? with_alpha(ramp_of(s)[4], 200) : clear;
    });
}

// A cloth that was dropped on the floor.
void sheet(canvas& c, const stroke& s)
{
    const int x = s.numbers.at(0), y = s.numbers.at(1), width = s.numbers.at(2), height = s.numbers.at(3);
    canvas cloth(width + 2, height + 2);
    // White is just a mask: the next step asks which pixels are filled and gives them their real
    // colour.
    cloth.polygon({{4, 1}, {width - 1.0, 4}, {width + 1.0, height - 7.0}, {width - 9.0, height + 1.0}, {1, height - 3.0}}, white);
    cloth.each(0, 0, width + 2, height + 2, [&](int i, int j) {
        // The folds depend on the place on the floor, so that two sheets of one size differ.
        const double fold = std::sin((i + j) * 0.42 + 7 * hills(i + x, j + y, 14, 51));
        return cloth.filled(i, j) ? mix(ramp_of(s)[3], ramp_of(s)[fold > 0 ? 4 : 2], std::abs(fold) > 0.8 ? 0.6 : 0) : clear;
    });
    cloth.outline(ramp_of(s)[1]);
    c.draw(cloth, x, y);
}

void hatch(canvas& c, const stroke& s)
{
    const int x = s.numbers.at(0), y = s.numbers.at(1);
    c.disk(x, y, 13, 10, ink);
    c.disk(x, y, 12, 9, ramp_of(s)[4]);
    c.disk(x, y + 0.5, 10, 7.5, ramp_of(s)[2]);
    // The slots follow the round rim: the middle one is 11 pixels long, the next ones 9 and the
    // outer ones 7.
    for (int slot = -2; slot <= 2; ++slot)
        c.box(x + slot * 3 - 1, y - 5 + std::abs(slot), 1, 11 - 2 * std::abs(slot), ink);
}

// A board of tools on a wall.
void tool_board(canvas& c, const stroke& s)
{
    const int x = s.numbers.at(0), y = s.numbers.at(1), width = s.numbers.at(2);
    c.box(x, y, width, 17, ramp_of(s)[2]);
    c.frame(x, y, width, 17, ramp_of(s)[4]);
    // The step of 5 is odd, so `i % 2` alternates and wooden handles take turns with steel ones.
    for (int i = x + 4; i < x + width - 4; i += 5) {
        const int length = 6 + int(speck(i, y, 52) * 6);
        c.box(i, y + 3, 1, length, i % 2 ? wood[5] : steel[5]);
        c.box(i - 1, y + 3, 3, 1 + i % 3, i % 4 ? steel[5] : crimson[4]);
    }
}

}

// Looks up the painter by the first word of the stroke; an unknown word throws. A painter that
// reads its numbers with at() throws as well if the line gives too few.
void paint_stroke(canvas& c, const stroke& s)
{
    static const std::map<std::string, void (*)(canvas&, const stroke&)> painters{{"pipe", pipe_run}, {"cable", cable},
        {"line", guide_line}, {"stain", stain}, {"pool", pool}, {"debris", debris}, {"crystal", outbreak}, {"stencil", stencil},
        {"frame", door_frame}, {"lamp", wall_lamp}, {"fan", fan}, {"door", blast_door}, {"rug", lay_rug}, {"bay", bay},
        {"sheet", sheet}, {"hatch", hatch}, {"tools", tool_board},
        {"valve", [](canvas& c, const stroke& s) { wheel_valve(c, s.numbers.at(0), s.numbers.at(1), 4.5, ramp_of(s)); }},
        {"crack", [](canvas& c, const stroke& s) {
             // These calls to at() come first and check that both numbers exist, so the plain
             // indexing below can rely on them.
             const std::uint32_t seed = seed_at(s.numbers.at(0), s.numbers.at(1));
             crack(c, s.numbers[0], s.numbers[1], speck(0, 0, seed) * 3, s.numbers.at(2), with_alpha(ramp_of(s)[0], 170), seed);
         }}};
    const auto found = painters.find(s.what);
    if (found == painters.end())
        throw std::runtime_error("the hub's plan wants " + s.what + " painted, which nobody knows");
    found->second(c, s);
}

}
