// Bottles, 16 x 32: each has an outline of its own, so that none needs its label read.

#include "album.h"
#include "masonry.h"

namespace bottles {

namespace {

// Paints twelve pictures of bottles and other containers, each registered under an item name of
// its own. Most shapes come from `turn`, which stacks rows of varying width around a common axis.
// Contents, caps and labels are then laid over the glass at fixed rows, so a longer or shorter
// profile means moving them too. The outline is drawn last, around the finished shape.
constexpr int axis = 8, foot = 31;

// Turned on a lathe: a digit is half the width of a row, from the top down. `raised` rows lie below the last.
void turn(canvas& c, std::string_view profile, const ramp& colours, int dark, int light, int raised = 0)
{
    // The last digit lands on row 30 - raised, and a profile of 25 digits starts on row 6. With
    // `raised` at 0 this leaves row 31 free below the bottle.
    int y = foot - raised - int(profile.size());
    for (const char digit : profile) {
        const int half = digit - '0';
        c.tube(axis - half, y++, 2 * half, 1, colours, dark, light);
    }
}

// `half` should equal the profile's digit on these rows, or the paper ends short of the glass or
// sticks out from it.
void label(canvas& c, int top, int height, int half, const ramp& paper)
{
    c.tube(axis - half, top, 2 * half, height, paper, 4, 6);
}

void water_bottle(canvas& c, const ramp& content, bool crushed)
{
    turn(c, crushed ? "2345554322345554555543" : "2234555545555555554555554", lamp, 4, 6);
    // The content repeats the last digits of the glass profile, 17 of 25 or 12 of 22 when crushed,
    // so it fills the bottle exactly up to that row. Change both strings together.
    turn(c, crushed ? "345554555543" : "45555555554555554", content, 3, 5);
    if (crushed) {
        c.box(6, 25, 3, 2, rot[2]);
        c.box(9, 22, 2, 1, rot[2]);
        c.tube(6, 7, 4, 2, blue, 2, 4);
        return;
    }
    // The whole bottle starts on row 6, right under this cap. The crushed one is three rows
    // shorter, so its cap above ends on row 8, and it returns early without a label.
    c.tube(6, 3, 4, 3, blue, 3, 5);
    label(c, 18, 5, 5, linen);
    c.draw(picture({{"b", blue[4]}}, ".b.\nbbb\nbbb"), 6, 19);
}

void vodka(canvas& c)
{
    turn(c, "1111111123444444444444444443", snow, 2, 6);
    c.tube(6, 1, 4, 3, crimson, 3, 5);
    c.tube(4, 16, 8, 10, crimson, 3, 5);
    c.draw(picture({{"w", brass[6]}}, "..w..\nwwwww\n.www.\n.w.w."), 5, 18);
    c.box(5, 24, 6, 1, linen[6]);
}

void whisky(canvas& c)
{
    turn(c, "222256666666666666666", fire, 1, 4);
    c.tube(5, 7, 6, 3, wood, 3, 5);
    c.box(4, 19, 8, 9, linen[5]);
    c.frame(4, 19, 8, 9, brass[4]);
    c.disk(8, 22.5, 2, 2, moss[3]);
    c.box(6, 25, 4, 1, leather[2]);
    c.box(3, 16, 1, 9, fire[6]);
}

// In a basket of straw.
void wine(canvas& c)
{
    turn(c, "11111111111223456677777766543", blood, 1, 4);
    c.tube(7, 1, 2, 3, wood, 4, 6);
    // The basket takes the last nine digits of the flask, so it hugs it from row 22 down. The
    // straws draw in to 0.6 of their distance from the axis, as the flask narrows from 7 to 3.
    turn(c, "777766543", brass, 2, 5);
    for (int x = 3; x < 14; x += 3)
        c.line(x, 23, axis + (x - axis) * 0.6, 30, brass[2]);
    c.box(1, 22, 14, 1, wood[5]);
    c.box(4, 18, 2, 2, blood[6]);
}

void milk(canvas& c, bool sour)
{
    // It has to come before the bottle, whose neck starts on row 10 and hides the lower half of
    // the lump.
    if (sour)
        c.ball(8, 10, 5, 3, birch, 0.5, 1);  // what has pushed off the lid
    turn(c, "433344555555555555554", sour ? birch : linen, sour ? 3 : 4, 6);
    if (sour) {
        turn(c, "5555554", olive, 2, 4);
        c.box(4, 10, 1, 6, rot[4]);
    } else
        c.tube(4, 9, 8, 2, blue, 4, 6);
    c.tube(3, 18, 10, 6, blue, 3, 5);
    c.disk(8, 21, 2.2, 2.2, linen[6]);
}

void juice(canvas& c)
{
    // The straw goes first, so that the green top on rows 10 to 12 covers its lower end.
    c.line(10, 11, 10, 5, linen[6]);
    c.line(10, 5, 13, 3, crimson[5]);
    side_box(c, 2, 12, 12, 19, brass);
    c.box(2, 10, 12, 3, moss[5]);
    c.ball(8, 21, 4, 4, fire, 0.3, 0.7);
    c.box(8, 16, 3, 2, moss[4]);
    c.box(3, 27, 10, 2, linen[6]);
}

void spirit(canvas& c)
{
    turn(c, "32222222334455667776", lamp, 4, 6);
    // Again the tail of the glass profile: the lowest seven rows hold the blue.
    turn(c, "5667776", blue, 4, 6);
    c.tube(6, 8, 4, 3, crimson, 2, 4);
    c.text(4, 25, "96", ink);
}

void peroxide(canvas& c)
{
    turn(c, "224555555555554", leather, 1, 4);
    // The body has 15 rows, and raising the neck by 15 sets it right on top, on rows 8 to 15. The
    // shampoo's pump does the same with 21.
    turn(c, "11112333", linen, 4, 6, 15);
    label(c, 21, 8, 5, linen);
    c.box(7, 22, 2, 6, lamp[3]);
    c.box(5, 24, 6, 2, lamp[3]);
}

void shampoo(canvas& c)
{
    turn(c, "345555544444455555554", violet, 3, 6);
    turn(c, "111122", linen, 4, 6, 21);
    c.box(6, 3, 7, 2, linen[6]);
    c.box(12, 5, 1, 1, linen[4]);
    c.disk(7, 24, 2.2, 2.2, linen[6]);
    c.disk(10, 20, 1.3, 1.3, lamp[6]);
}

void bug_spray(canvas& c)
{
    turn(c, "2344444444444444444444444", steel, 3, 6);
    // It stops at row 28, so two rows of bare steel show at the foot.
    c.tube(4, 10, 8, 19, rot, 2, 4);
    c.box(7, 3, 3, 3, crimson[4]);
    c.box(4, 15, 8, 9, brass[5]);
    c.draw(picture({}, ".#..#.\n..##..\n######\n.####.\n######\n..##.."), 5, 16);
}

}

void draw(album& art)
{
    const auto one = [&](const char* id, std::function<void(canvas&)> how) {
        // `how` is captured by value, so the stored painter does not depend on this call's
        // argument. The frame number is ignored, as each item has one look.
        art.draw("s_item_" + std::string(id), [how](canvas& c, int) {
            how(c);
            c.outline();
        });
    };
    one("water_bottle", [](canvas& c) { water_bottle(c, blue, false); });
    one("water_bottle_rotten", [](canvas& c) { water_bottle(c, olive, true); });
    one("vodka", vodka);
    one("whisky", whisky);
    one("red_wine", wine);
    one("milk", [](canvas& c) { milk(c, false); });
    one("milk_rotten", [](canvas& c) { milk(c, true); });
    one("fruit_juice", juice);
    one("alchool", spirit);
    one("acqua_ossigenata", peroxide);
    one("shampoo", shampoo);
    one("spray_bug", bug_spray);
}

}
