// The buttons of three makers' pads, all from one program: a cap, a symbol, and two states.

#include "album.h"

namespace glyphs {

namespace {

// The values double as frame numbers and as indexes into the three-entry arrays below, so the rows
// of those tables must keep this order.
enum maker { xbox, playstation, nintendo };

struct face_button {
    std::string_view name;
    std::string_view symbols[3];
    // For playstation this ramp colours the symbol on a plain wool cap; for the other two it
    // colours the cap under a pale symbol.
    const ramp* colours[3];
};

// Letters and shapes of our own; the colours help to find them.
constexpr std::string_view letter_a = ".www.\nw...w\nwwwww\nw...w\nw...w", letter_b = "wwww.\nw...w\nwwww.\nw...w\nwwww.",
                           letter_x = "w...w\n.w.w.\n..w..\n.w.w.\nw...w", letter_y = "w...w\n.w.w.\n..w..\n..w..\n..w..";
constexpr std::string_view cross = letter_x, disc = ".www.\nw...w\nw...w\nw...w\n.www.",
                           square = "wwwww\nw...w\nw...w\nw...w\nwwwww", triangle = "..w..\n..w..\n.w.w.\n.w.w.\nwwwww";

// clang-format off
const face_button faces[] = {
    {"face_south", {letter_a, cross, letter_b}, {&moss, &blue, &brass}},
    {"face_east", {letter_b, disc, letter_a}, {&crimson, &crimson, &crimson}},
    {"face_west", {letter_x, square, letter_y}, {&blue, &violet, &moss}},
    {"face_north", {letter_y, triangle, letter_x}, {&brass, &lamp, &blue}},
};
// clang-format on

struct side_button {
    std::string_view name, texts[3];
    bool trigger;
};
// clang-format off
const side_button sides[] = {
    {"side_left_top", {"LB", "L1", "L"}, false},
    {"side_left_bottom", {"LT", "L2", "ZL"}, true},
    {"side_right_top", {"RB", "R1", "R"}, false},
    {"side_right_bottom", {"RT", "R2", "ZR"}, true},
};
// clang-format on

struct state {
    std::string_view name;
    bool pressed, outlined;
};
constexpr state states[] = {
    {"standard", false, false}, {"standard_outline", false, true}, {"pressed", true, false}, {"pressed_outline", true, true}};

// Comes after a button is drawn. A pressed one is copied aside, then put back one row lower on a
// new canvas, and the outline goes on last so that it follows the moved shape. The new canvas is
// 15 by 15 whatever the old one measured.
void finish(canvas& c, const state& s)
{
    if (s.pressed) {
        const canvas before = c;
        c = canvas(15, 15);
        c.draw(before, 0, 1);
    }
    c.outline(s.outlined ? white : ink);
}

// The face ends at 7 + 5.6 = 12.6 and the darker disk under it at 8.2 + 5.4 = 13.6, which leaves a
// thin lower edge in view. When pressed, that disk is left out and the face is a step lighter;
// finish then lowers it by 1, so it ends at 13.6 as well and seems pushed down to its base.
void cap(canvas& c, const ramp& colours, const state& s)
{
    if (!s.pressed)
        c.disk(7.5, 8.2, 5.9, 5.4, colours[1]);
    c.disk(7.5, 7, 5.9, 5.6, colours[s.pressed ? 3 : 2]);
    c.disk(7.3, 6.7, 5, 4.7, colours[s.pressed ? 4 : 3]);
}

// Centres the symbol on pixel 7, the middle of 15: one of 5 by 5 starts at 7 - 2 = 5 and covers 5
// to 9.
void sign(canvas& c, std::string_view lines, rgba colour)
{
    const canvas drawn = picture({{"w", colour}}, lines);
    c.draw(drawn, 7 - drawn.width() / 2, 7 - drawn.height() / 2);
}

// The cross of the pad; `lit` is the arm that is meant: 0 none, 1 up, 2 down, 3 left, 4 right.
void cross_pad(canvas& c, int lit, const state& s)
{
    c.box(5, 1, 5, 13, steel[3]);
    c.box(1, 5, 13, 5, steel[3]);
    c.box(5, 1, 5, 1, steel[5]);
    c.box(1, 5, 4, 1, steel[5]);
    c.box(10, 5, 4, 1, steel[5]);
    c.box(1, 9, 4, 1, steel[1]);
    c.box(10, 9, 4, 1, steel[1]);
    c.box(5, 13, 5, 1, steel[1]);
    // The empty first entry lets `lit` serve as the index unchanged; a value outside 0 to 4 would
    // read beyond the array.
    constexpr struct {
        int x, y, w, h;
    } arms[] = {{0, 0, 0, 0}, {5, 1, 5, 5}, {5, 9, 5, 5}, {1, 5, 5, 5}, {9, 5, 5, 5}};
    const auto& a = arms[lit];
    if (lit) {
        c.box(a.x, a.y, a.w, a.h, s.pressed ? lamp[6] : linen[6]);
        c.box(a.x + 1, a.y + a.h - 1, a.w - 2, 1, s.pressed ? lamp[4] : linen[4]);
    }
}

}

void draw(album& art)
{
    for (const state& s : states) {
        // Puts finish behind each drawing, so the buttons below must not outline themselves.
        const auto draw = [&](std::string_view button, frame_drawing how) {
            art.draw("s_gamepad_button_" + std::string(button) + "_" + std::string(s.name), [how, s](canvas& c, int frame) {
                how(c, frame);
                finish(c, s);
            });
        };
        for (const face_button& f : faces)
            draw(f.name, [&f, s](canvas& c, int frame) {
                cap(c, frame == playstation ? wool : *f.colours[frame], s);
                sign(c, f.symbols[frame], frame == playstation ? (*f.colours[frame])[5] : linen[6]);
            });
        for (const side_button& b : sides)
            draw(b.name, [&b, s](canvas& c, int frame) {
                // A trigger body covers rows 2 to 12, a top button rows 4 to 11; the light line
                // sits one row above either.
                const int top = b.trigger ? 2 : 4, height = b.trigger ? 11 : 8;
                c.box(1, top, 13, height, steel[s.pressed ? 4 : 3]);
                c.box(2, top - 1, 11, 1, steel[5]);
                c.box(1, top + height - 2, 13, 2, steel[1]);
                c.text(8 - canvas::text_width(b.texts[frame]) / 2 - 1, top + height / 2 - 3, b.texts[frame], linen[6]);
            });
        // Counted up before it is stored, so the four names get 1 to 4 in the order of the arms in
        // cross_pad.
        int lit = 0;
        for (const std::string_view way : {"dpad_north", "dpad_south", "dpad_west", "dpad_east"})
            draw(way, [s, arm = ++lit](canvas& c, int) { cross_pad(c, arm, s); });
        draw("select", [s](canvas& c, int frame) {
            cap(c, steel, s);
            // The nintendo picture has four rows, so sign starts it at row 5 and its bar lands on
            // row 7, the middle.
            sign(c,
                frame == xbox              ? "www..\nw.w..\nwwwww\n..w.w\n..www"
                    : frame == playstation ? "..w..\nw.w.w\n.....\n..w..\n..w.."
                                           : ".....\n.....\nwwwww\n.....",
                linen[6]);
        });
        draw("start", [s](canvas& c, int frame) {
            cap(c, steel, s);
            sign(c, frame == nintendo ? "..w..\n..w..\nwwwww\n..w..\n..w.." : "wwwww\n.....\nwwwww\n.....\nwwwww", linen[6]);
        });
    }
    // Stands outside the loop over states and bypasses finish, hence its own outline.
    art.draw("s_gamepad_button_dpad_none", [](canvas& c, int) {
        cross_pad(c, 0, states[0]);
        c.outline();
    });
    for (int slice = 1; slice <= 6; ++slice)
        art.draw("s_gamepad_radial_" + std::to_string(slice), [slice](canvas& c, int) {
            c.each(0, 0, 15, 15, [slice](int x, int y) {
                // Turns the offset from the centre into degrees, with 7 - y because rows count
                // downwards. Of the 382.5, 360 keeps the sum positive for fmod and 22.5 is half a
                // slice, so slice 1 is centred on the right. Straight up gives 90 + 382.5 = 472.5,
                // then 112.5, and 112.5 / 45 is 2, which is slice 3.
                const double d = std::hypot(x - 7, y - 7), turn = std::fmod(std::atan2(7 - y, x - 7) * 57.29578 + 382.5, 360);
                return d > 7.3 || d < 2.6 ? clear : int(turn / 45) == slice - 1 ? lamp[6] : steel[3];
            });
            c.outline();
        });
}

}
