// Armour and backpacks, laid out for the inventory; backpacks also as they are worn.

#include "album.h"
#include "wardrobe.h"

namespace outfits {

namespace {

using namespace wardrobe;

// Headgear with a shape of its own returns early. Whatever is left falls through to a round cap
// with a band, on which helmets, masks and visors are laid.
void lay_out_headgear(canvas& c, const look& l)
{
    const ramp& h = l.head_colours;
    const auto visor = [&](int x, int y, int width, int height) {
        c.box(x, y, width, height, ink);
        c.box(x + 1, y + 1, width - 2, height - 2, l.lens[4]);
        c.box(x + 2, y + 1, width / 3, 1, l.lens[6]);
    };
    if (l.head == beret) {
        c.ball(22, 8.5, 12, 6, h, 0.2, 0.95);
        c.box(15, 12, 17, 3, h[1]);
        c.disk(29, 9, 2, 2, brass[5]);
        return;
    }
    // Both hats share the brim. The band comes after the crown, since it runs across its foot.
    if (l.head == hunter_hat || l.head == top_hat) {
        c.disk(24, 13.5, 15, 3.5, h[2]);
        c.disk(23.5, 12.5, 14, 2.5, h[4]);
        if (l.head == top_hat) {
            c.box(17, 1, 15, 11, h[3]);
            c.box(18, 1, 4, 11, h[5]);
            c.box(28, 1, 4, 11, h[2]);
        } else {
            c.ball(24, 7.5, 7.5, 6.5, h, 0.25, 0.95);
        }
        c.box(17, 10, 15, 2, l.badge);
        return;
    }
    if (l.head == fur_hat) {
        c.ball(24, 7, 9, 6, h, 0.3, 0.95);
        // The badge colour doubles as a switch here: exactly linen[6] makes the brim linen, and
        // any other colour makes it fur.
        c.ball(24, 11, 12, 4, l.badge == linen[6] ? linen : fur, 0.35, 0.95, 0.25);
        return;
    }
    // The dome is drawn from the lens colours alone; head_colours play no part in it.
    if (l.head == dome) {
        c.ball(24, 10, 10, 9.5, l.lens, 0.45, 1);
        c.disk(25, 11, 7.5, 7, l.lens[2]);
        c.line(18, 7, 21, 4, l.lens[6], 2);
        return;
    }
    // There is no return here: the horns come first and the hood below is drawn over their roots.
    if (l.head == horned)
        for (const int side : {-1, 1})
            c.polygon({{24.0 + side * 5, 7}, {24.0 + side * 14, 1}, {24.0 + side * 13, 8}, {24.0 + side * 7, 12}}, l.lens[4]);
    if (l.head == pointed_hood || l.head == plain_hood || l.head == horned) {
        // Only the upper points move with tip, so a plain hood leans 6 px to the left while its
        // lower edge stays in place.
        const double tip = l.head == plain_hood ? 18 : 24;
        c.polygon({{tip, 1}, {tip + 6, 3}, {34, 12}, {33, 18}, {15, 18}, {14, 12}, {tip - 4, 4}}, h[3]);
        c.polygon({{tip, 1}, {tip + 2, 2}, {19, 9}, {17, 17}, {15, 18}, {14, 12}, {tip - 4, 4}}, h[5]);
        c.disk(24.5, 12, 5.5, 5.5, h[0]);
        if (l.head != plain_hood)  // two lenses in the dark
        {
            c.box(21, 10, 3, 2, l.lens[5]);
            c.box(26, 10, 3, 2, l.lens[5]);
        }
        return;
    }
    if (l.head == cyclops) {
        c.ball(24, 9.5, 11, 9, h, 0.25, 0.95);
        c.box(14, 9, 20, 8, h[3]);
        c.disk(25, 10.5, 6, 5, ink);
        c.disk(25, 10.5, 4.5, 3.5, l.lens[4]);
        c.box(22, 8, 3, 2, l.lens[6]);
        return;
    }
    c.ball(24, 9.5, 8.5, 8.5, h, 0.2, 0.95);
    c.box(16, 11, 16, 3, h[2]);
    if (l.head == helmet) {
        c.box(13, 11, 22, 2, h[4]);
        c.box(13, 13, 22, 1, h[1]);
    } else if (l.head == kerchief)
        c.box(17, 10, 14, 3, skin[2]);
    else if (l.head == crested_helmet) {
        c.box(21, 1, 6, 2, h[5]);
        c.box(25, 1, 2, 6, h[2]);
        c.polygon({{18, 8}, {31, 8}, {29, 15}, {21, 15}}, ink);
        c.polygon({{20, 9}, {30, 9}, {28, 13}, {22, 13}}, l.lens[4]);
        c.box(21, 9, 4, 1, l.lens[6]);
    } else if (l.head == respirator) {
        visor(17, 9, 7, 5);
        visor(24, 9, 7, 5);
        c.disk(24, 16, 3.5, 2.5, steel[4]);
    } else
        visor(18, 9, 12, 5);
    // This one has already got the common visor from the last else, and adds an aerial and an
    // earpiece.
    if (l.head == wireless_helmet) {
        c.line(15, 2, 15, 12, h[5]);
        c.box(14, 9, 3, 5, h[3]);
    }
}

// The same clothes laid out for the inventory, 3 x 3 cells.
void draw_armour(canvas& c, const look& l)
{
    const ramp& j = l.jacket_colours;
    const ramp& o = l.over_colours;
    // The sleeves come before the body, which covers their inner edges. Light falls from the left,
    // so the right sleeve is a tone darker.
    c.polygon({{15, 17}, {8, 21}, {4, 39}, {11, 41}, {16, 28}}, j[3]);
    c.polygon({{33, 17}, {40, 21}, {44, 39}, {37, 41}, {32, 28}}, j[2]);
    c.line(8, 21, 5, 37, j[5]);
    c.box(4, 38, 7, 2, j[1]);
    c.box(37, 38, 7, 2, j[1]);
    c.each(14, 16, 20, 28, [&](int x, int y) { return j[x < 17 ? 4 : x > 30 ? 2 : y > 40 ? 2 : 3]; });
    c.box(23, 18, 1, 26, j[1]);
    c.box(14, 42, 20, 2, leather[3]);
    c.box(22, 42, 4, 2, brass[5]);
    // Vest, plates and apron share one panel of 20 rows; for plates it sits 2 px higher, at 18 to
    // 37.
    if (l.over == vest || l.over == plates || l.over == apron) {
        const int top = l.over == plates ? 18 : 20;
        c.each(15, top, 18, 20, [&](int x, int y) {
            // Tested in order: a light top and left edge, then a dark right edge and the last two
            // rows. In between, the comparison counts as 1, so columns 26 to 30 drop from tone 4
            // to 3.
            return o[y == top || x == 15 ? 5 : x > 30 || y > top + 17 ? 2 : 4 - (x > 25)];
        });
        c.box(17, 15, 3, 5, o[3]);
        c.box(28, 15, 3, 5, o[2]);
        // Three pouches, at 16, 21 and 26; the next would start at 31 and run off the panel.
        for (int x = 16; x < 31; x += 5) {
            c.box(x, 31, 4, 6, o[3]);
            c.box(x, 31, 4, 2, o[5]);
            c.box(x + 3, 33, 1, 4, o[1]);
        }
        if (l.over == plates) {
            c.box(17, 20, 14, 8, o[5]);
            c.box(18, 21, 12, 6, o[4]);
            c.box(18, 27, 13, 1, o[2]);
            c.ball(12, 20, 5, 4, o, 0.3, 0.95);
            c.ball(36, 20, 5, 4, o, 0.2, 0.7);
        }
    } else if (l.over == straps) {
        for (const int x : {17, 29}) {
            c.box(x, 16, 2, 26, o[4]);
            c.box(x + 1, 16, 1, 26, o[2]);
        }
        c.box(15, 33, 18, 2, o[4]);
        c.box(16, 35, 5, 5, o[3]);
        c.box(27, 35, 5, 5, o[2]);
    }
    lay_out_headgear(c, l);
    // An alpha of zero means no badge. It comes after the headgear, so that a hood reaching down
    // to the collar can't hide it.
    if (l.badge.a)
        c.box(17, 15, 14, 3, l.badge);
    // Last, so that one line runs around clothes and headgear together.
    c.outline();
}

// size is in px and matters only to the worn pack; the one for the inventory takes its measures
// from the canvas.
struct pack_look {
    std::string_view name;
    const ramp& cloth;
    const ramp& roll;
    int size;
};

// On the back of somebody who looks to the right: the body hides its inner half.
void draw_pack(canvas& c, const pack_look& look)
{
    // The two add up to 14 for any size, so the lower edge stays put and a larger pack grows
    // upwards: size 5 covers rows 6 to 13, size 7 rows 4 to 13.
    const int top = 11 - look.size, height = 3 + look.size;
    c.each(1, top, 8, height, [&](int x, int y) { return look.cloth[y == top ? 5 : y > top + height - 3 ? 2 : x < 3 ? 4 : 3]; });
    c.box(1, top + 2, 8, 1, look.cloth[2]);  // the flap
    c.box(2, top + 2, 1, 2, brass[4]);
    // The whole division adds a row to the blanket only from size 6 on: 2 px for sizes 4 and 5, 3
    // px for 7.
    c.tube(1, top - 2, 7, 2 + look.size / 6, look.roll, 2, 5, false);
    c.outline();
}

// For the inventory: straps, pockets, the rolled blanket on top.
void draw_packed(canvas& c, const pack_look& look)
{
    const int w = c.width(), h = c.height();
    const ramp& r = look.cloth;
    c.tube(7, 3, w - 14, 8, look.roll, 2, 6, false);
    c.each(5, 9, w - 10, h - 13, [&](int x, int y) { return r[x < 9 ? 5 : x > w - 10 || y > h - 8 ? 2 : 4 - (x > w * 2 / 3)]; });
    c.box(5, 9, w - 10, 9, r[5]);
    c.box(5, 18, w - 10, 1, r[1]);
    c.box(5, 9, w - 10, 1, r[6]);
    // The straps run over both the blanket and the flap, so they have to follow them. Each stands
    // 12 px in from its side.
    for (const int x : {12, w - 15}) {
        c.box(x, 4, 3, 18, leather[4]);
        c.box(x + 2, 4, 1, 18, leather[2]);
        c.box(x, 19, 3, 3, brass[5]);
    }
    c.box(11, h - 19, w - 22, 12, r[3]);
    c.box(11, h - 19, w - 22, 3, r[5]);
    c.box(11, h - 8, w - 22, 1, r[1]);
    c.box(w / 2 - 1, h - 17, 3, 2, brass[5]);
    // The side pockets fill the 4 px beside the body and leave one free column at each edge for
    // the outline. x > 9 only tells the right pocket, which lies in shade, from the left.
    for (const int x : {1, w - 5}) {
        c.box(x, h / 2 + 2, 4, 12, r[x > 9 ? 2 : 4]);
        c.box(x, h / 2 + 2, 4, 2, r[5]);
    }
    c.outline();
}

}

void draw(album& art)
{
    for (const look& l : everybody())
        if (l.name.starts_with("armor_"))
            art.draw("s_item_" + std::string(l.name), [&l](canvas& c, int) { draw_armour(c, l); });

    // Static, because the callbacks below keep references to its elements, which then stay valid
    // after this function has returned.
    static constexpr pack_look packs[] = {
        {"backpack_un", blue, linen, 5}, {"backpack9", olive, khaki, 4}, {"backpack_santa", crimson, linen, 7}};
    for (const pack_look& p : packs) {
        // Each pack gives two sprites: the worn one has _game after its name, the one for the
        // inventory has the bare name.
        art.draw("s_item_" + std::string(p.name) + "_game", [&p](canvas& c, int) { draw_pack(c, p); });
        art.draw("s_item_" + std::string(p.name), [&p](canvas& c, int) { draw_packed(c, p); });
    }
}

}
