// Road signs and traffic lights: a board of one shape on a post, with a mark that speaks without words.

#include "album.h"

namespace signs {

namespace {

enum class board { round, square, diamond, triangle, octagon };
enum class seen { front, back, from_left, from_right };

// One row of the table. `colours` is a reference, so an entry owns no ramp, and the ramp it names
// must outlive it. An empty `mark` leaves the plate bare.
struct road_sign {
    std::string_view name;
    board shape;
    const ramp& colours;
    seen side;
    std::string_view mark;  // w white, k black, r red, y yellow, g green
};

// Each mark is rows of equal length parted by line breaks, with a dot where nothing is painted.
// draw_sign centres a mark by its own width and height, so a new one needs no offsets here.
constexpr std::string_view arrow_right = "...w..\n...ww.\nwwwwww\n...ww.\n...w..";
constexpr std::string_view arrow_left = "..w...\n.ww...\nwwwwww\n.ww...\n..w...";
constexpr std::string_view arrow_up = "..ww..\n.wwww.\nwwwwww\n..ww..\n..ww..\n..ww..";
constexpr std::string_view up_and_left = "...w...\n..www..\n.w.w...\nwwww...\n.w.w...\n...w...";
constexpr std::string_view up_and_right = "...w...\n..www..\n...w.w.\n...wwww\n...w.w.\n...w...";
constexpr std::string_view hand = "..w.w..\n.ww.ww.\n.wwwww.\nwwwwwww\n.wwwww.\n..www..";
constexpr std::string_view letter_p = "wwww.\nww.ww\nwwww.\nww...\nww...";
constexpr std::string_view walker = "..ww..\n..ww..\n.wwww.\nw.ww.w\n.w..w.\nww..ww";

// clang-format off
const road_sign boards[] = {
    {"signal_stop", board::octagon, rust, seen::front, hand},
    {"signal_pedoni", board::diamond, blue, seen::front, walker},
    {"rd_precedence_f", board::diamond, brass, seen::front, ""},
    {"rs_notres_f", board::round, crimson, seen::front, "wwwwwwww\nwwwwwwww"},
    {"rs_stop_f", board::octagon, crimson, seen::front, hand},
    {"rs_arrow_l_f", board::round, blue, seen::front, arrow_left},
    {"rs_arrow_r_f", board::round, blue, seen::front, arrow_right},
    {"rs_arrow_up_f", board::round, blue, seen::front, arrow_up},
    {"rs_arrow_up_l_f", board::round, blue, seen::front, up_and_left},
    {"rs_arrow_up_r_f", board::round, blue, seen::front, up_and_right},
    {"rs_parking", board::square, blue, seen::front, letter_p},
    {"rs_pedestrians", board::square, blue, seen::front, walker},
    {"rs_traffic_light_f", board::triangle, linen, seen::front, "rr\nyy\ngg"},
    {"rs_traffic_light_b", board::triangle, steel, seen::back, ""},
    {"rs_circle_back", board::round, steel, seen::back, ""},
    {"rs_circle2_back", board::round, rust, seen::back, ""},
    {"rs_square_back", board::square, steel, seen::back, ""},
    {"rs_circle_l_side", board::round, crimson, seen::from_left, ""},
    {"rs_circle_r_side", board::round, crimson, seen::from_right, ""},
    {"rs_circle2_l_side", board::round, blue, seen::from_left, ""},
    {"rs_circle2_r_side", board::round, blue, seen::from_right, ""},
    {"rs_square_l", board::square, blue, seen::from_left, ""},
    {"rs_square_r", board::square, blue, seen::from_right, ""},
};
// clang-format on

// `r` from the middle to the edge; `narrow` when it is seen from the side.
void plate(canvas& c, board shape, double r, double narrow, rgba colour)
{
    constexpr double x = 8, y = 8;
    // Only the width shrinks in a side view; `r` keeps the full height. `cut` is half the
    // octagon's flat edge: 0.42 is close to the tangent of 22.5 degrees, so in a front view its
    // eight sides come out nearly equal.
    const double w = r * narrow, cut = r * 0.42;
    switch (shape) {
    case board::round: return c.disk(x, y, w, r, colour);
    case board::square: return c.polygon({{x - w, y - r}, {x + w, y - r}, {x + w, y + r}, {x - w, y + r}}, colour);
    case board::diamond: return c.polygon({{x, y - r - 0.6}, {x + w + 0.6, y}, {x, y + r + 0.6}, {x - w - 0.6, y}}, colour);
    case board::triangle:
        return c.polygon({{x - 0.6, y - r}, {x + 0.6, y - r}, {x + w + 0.6, y + r}, {x - w - 0.6, y + r}}, colour);
    case board::octagon:
        return c.polygon({{x - cut, y - r}, {x + cut, y - r}, {x + w, y - cut}, {x + w, y + cut}, {x + cut, y + r},
                             {x - cut, y + r}, {x - w, y + cut}, {x - w, y - cut}},
            colour);
    }
}

// `foot` is the row just below the post: 10 to 31 fills rows 10 to 30. The second box darkens the
// right one of the two columns.
void post(canvas& c, int x, int top, int foot)
{
    c.box(x, top, 2, foot - top, steel[4]);
    c.box(x + 1, top, 1, foot - top, steel[2]);
}

void draw_sign(canvas& c, const road_sign& s)
{
    const double narrow = s.side == seen::front || s.side == seen::back ? 1 : 0.42;
    const bool warning = s.shape == board::triangle && s.side == seen::front;
    // From the front or the side the post goes down first, so that the plate hides its top. From
    // behind it is painted after both plates and crosses them from row 5.
    if (s.side != seen::back)
        post(c, 7, 10, 31);
    // The rim is a larger plate that the smaller one below leaves showing: 6 against 4.9 gives
    // about one pixel, and 6 against 3.4 gives the warning triangle its broad red border.
    plate(c, s.shape, 6, narrow, s.side == seen::back ? s.colours[3] : warning ? crimson[4] : linen[5]);
    plate(c, s.shape, warning ? 3.4 : 4.9, narrow, s.colours[s.side == seen::back ? 2 : warning ? 5 : 4]);
    if (s.side == seen::back)
        post(c, 7, 5, 31);
    // Seen from the left, a pixel is lit when its right neighbour is empty; from the right, when
    // its left one is. Rows from 13 down are left alone, so the bare post gets no such edge.
    if (s.side == seen::from_left || s.side == seen::from_right)  // the metal's edge
        for (int y = 2; y < 14; ++y)
            for (int x = 0; x < 16; ++x)
                if (const int step = s.side == seen::from_left ? 1 : -1; c.filled(x, y) && !c.filled(x + step, y) && y < 13)
                    c.set(x, y, steel[5]);
    if (!s.mark.empty()) {
        const canvas mark = picture({{"w", linen[6]}, {"r", crimson[4]}, {"y", brass[4]}, {"g", rot[3]}}, s.mark);
        // Halves are rounded down: a mark of 6 by 5 starts at column 5, row 6. On the warning
        // triangle the middle moves down to row 10, where the shape is wider, so its three lamps
        // take rows 9 to 11.
        c.draw(mark, 8 - mark.width() / 2, (warning ? 10 : 8) - mark.height() / 2);
    }
    for (const int y : {12, 22})  // rust runs down from the screws
        if (s.side != seen::back && c.filled(8, y))
            c.set(8, y, rust[3]);
    c.outline();
}

void traffic_light(canvas& c, char way)
{
    post(c, 7, 16, 47);
    c.box(4, 2, 8, 17, steel[2]);
    c.box(4, 2, 1, 17, steel[4]);
    // The lamps shift two pixels towards the side that the light faces; the housing stays as it
    // is.
    const double x = way == 'l' ? 6 : way == 'r' ? 10 : 8;
    const rgba lamps[] = {crimson[3], brass[3], rot[3]};
    // For 'b' the loop ends before its first turn, which leaves a plain housing. Otherwise the
    // lamps sit at heights 5.5, 10.5 and 15.5, each on a slightly larger dark disk that remains as
    // a ring.
    for (int i = 0; way != 'b' && i < 3; ++i) {
        c.disk(x, 5.5 + i * 5, 2.2, 2.2, steel[0]);
        c.disk(x, 5.5 + i * 5, 1.6, 1.6, lamps[i]);
    }
    c.outline();
}

}

void draw(album& art)
{
    // `s` may be captured by reference because `boards` lasts as long as the program.
    for (const road_sign& s : boards)
        art.draw("s_" + std::string(s.name), [&s](canvas& c, int) { draw_sign(c, s); });
    art.draw("s_street_sign", [](canvas& c, int) {  // the name of a street, which nobody can read any more
        post(c, 7, 8, 31);
        c.box(1, 3, 14, 8, linen[5]);
        c.box(2, 4, 12, 6, blue[3]);
        c.box(3, 5, 7, 1, linen[6]);
        c.box(5, 7, 8, 1, linen[5]);
        c.box(11, 8, 3, 2, rust[3]);
        c.outline();
    });
    // `way` is captured by value, since the loop variable is gone after each turn.
    for (const char way : {'b', 'f', 'l', 'r'})
        art.draw(std::string("s_traffic_light_") + way, [way](canvas& c, int) { traffic_light(c, way); });
}

}
