// Weapons and what is mounted on them. The origin of a weapon in the hand lies below its grip, so that it is held at the belt.
// Its points are where attachments touch it, measured from the picture's upper left corner, as the weapons' records want them.

#include "album.h"
#include "guns.h"

#include <algorithm>

namespace weapons {

namespace {

// Paints the inventory pictures of long guns, pistols and what is mounted on them, and records the
// points where part meets weapon. Long guns come from a table of measures that the inner draw
// turns into strokes, pistols from pictures in characters, and small attachments from lambdas. The
// outer draw runs through these tables first; whatever mod names are then still undrawn go to
// draw_part, which reads shape, colour and size from the id and the weapon that gun_for finds. The
// measures of a long gun thus serve its picture, its points and its parts.
enum class under_barrel { nothing, second_barrel, cartridges };
enum class sights { irons, rail, handle, long_handle, scoped, none };

// Rows are filled by position, so a new field belongs at the end with a default, or the values
// would shift. The five places are x in pixels and rise from butt to muzzle in every row. The
// ramps are held by reference and must outlive the table.
struct long_gun {
    std::string_view id;
    const ramp& furniture;
    const ramp& metal;
    stock_kind stock;
    magazine_kind magazine;
    double magazine_length;
    // Along the gun: end of the stock, receiver, end of the handguard, muzzle.
    double butt, rear, front, guard, muzzle;
    int barrel_thickness = 3;
    sights top = sights::irons;
    bool gas_tube = true, shroud = false, brake = false;
    under_barrel tube = under_barrel::nothing;
};

// A silencer covers the end of the barrel, or it would lie across the things beside the weapon. It is mounted this far behind the
// muzzle, where barrels that can be changed end.
constexpr int before_muzzle = 10;

// Black steel would sink into the inventory's panels: it is drawn worn bright, inside an edge.
void set_off(canvas& c)
{
    // Each step of gunmetal moves to steel one step brighter, 0 to steel[1] and 5 to steel[6];
    // steel ends there, so step 6 takes linen[6]. Both calls work on what is already painted, so
    // the picture must be finished first.
    constexpr ramp worn{{steel[1], steel[2], steel[3], steel[4], steel[5], steel[6], linen[6]}};
    c.recolour(gunmetal, worn);
    c.outline();
}

// Row of the bore: 6 on a sheet 16 px high, 12 on any other. The outer draw repeats this rule for
// the points; both must change together, or parts would sit above or below the gun.
double bore_of(const canvas& c) { return c.height() == 16 ? 6 : 12; }

void draw(canvas& c, const long_gun& g)
{
    const double bore = bore_of(c);
    const ramp& m = g.metal;
    // Here the body itself reaches back to the butt, and magazine and grip change places. ash12
    // (rear 26, front 52) has its magazine at x 22 and its grip at 46; ak_74 has them at 41 and
    // 29.
    const bool bullpup = g.stock == stock_kind::none && g.butt < g.rear;
    // The barrel comes first and the receiver late, so that the receiver covers the inner ends of
    // the other pieces. Starting one pixel inside the handguard leaves no gap between the two.
    barrel(c, g.guard - 1, g.muzzle, bore, g.barrel_thickness, m);
    if (g.brake) {
        barrel(c, g.muzzle - 6, g.muzzle, bore, g.barrel_thickness + 2, m);
        c.box(int(g.muzzle) - 4, int(bore) - 1, 1, 3, m[1]);
        c.box(int(g.muzzle) - 2, int(bore) - 1, 1, 3, m[1]);
    }
    // One dark line along the bore splits a single thick barrel in two.
    if (g.tube == under_barrel::second_barrel)
        c.box(int(g.guard), int(bore), int(g.muzzle - g.guard), 1, m[1]);
    if (g.tube == under_barrel::cartridges)
        barrel(c, g.guard - 1, g.muzzle - 8, bore + 3, 3, m);
    if (g.gas_tube)
        barrel(c, g.front - 2, g.guard + 3, bore - 3, 2, m);
    draw_magazine(c, g.magazine, bullpup ? g.rear - 4 : g.front - 5, bore + 4, g.magazine_length,
        g.magazine == magazine_kind::drum ? gunmetal : m);
    if (bullpup)
        plate(c,
            {{g.butt, bore - 3}, {g.rear, bore - 4}, {g.front, bore - 2}, {g.front, bore + 5}, {g.butt + 2, bore + 6},
                {g.butt, bore + 5}},
            g.furniture);
    else
        draw_stock(c, g.stock, g.rear, bore, g.rear - g.butt, g.furniture);
    // Classic and thumbhole stocks get no separate grip, only a line two rows under the receiver's
    // lower edge.
    if (g.stock != stock_kind::classic && g.stock != stock_kind::thumbhole)
        draw_grip(c, bullpup ? g.front - 6 : g.rear + 5, bore + 4, g.furniture);
    else
        c.line(g.rear + 6, bore + 6, g.rear + 11, bore + 6, m[2]);
    draw_handguard(c, g.front, g.guard, bore, g.furniture, g.top == sights::rail);
    // Holes 2 px wide, one every 4 px: ppsh_41_1 has guard 49 and muzzle 77 and gets six, from x
    // 51 to x 71.
    if (g.shroud)
        for (double x = g.guard + 2; x < g.muzzle - 3; x += 4)
            c.box(int(x), int(bore), 2, 1, m[1]);
    // On a bullpup the furniture plate already reaches to the front, and a receiver would paint
    // over it.
    if (!bullpup) {
        plate(c, {{g.rear, bore - 3}, {g.front, bore - 3}, {g.front, bore + 4}, {g.rear, bore + 4}}, m);
        c.box(int(g.front) - 8, int(bore) - 2, 5, 2, m[1]);  // where the cases fly out
        c.box(int(g.front) - 5, int(bore) - 2, 3, 1, m[6]);
        c.box(int(g.rear) + 3, int(bore) + 2, 1, 1, m[5]);
    }
    switch (g.top) {
    case sights::irons: {
        const int height = g.muzzle > 67 ? 2 : 4;  // on long barrels so low that a silencer hides it
        c.box(int(g.front) - 1, int(bore) - 5, 3, 2, m[3]);
        // With a brake the post moves from 4 to 9 px behind the muzzle, because the brake fills
        // the last 6. The shortest silencer covers the last 12, so either place lies within its
        // reach.
        c.box(int(g.muzzle) - (g.brake ? 9 : 4), int(bore) - 1 - height, 2, height, m[4]);
        break;
    }
    case sights::rail:
        for (int x = int(g.rear) + 1; x < g.guard; x += 2)
            c.box(x, int(bore) - 4, 1, 1, m[4]);
        break;
    case sights::handle:
        barrel(c, g.rear + 2, g.front + 3, bore - 7, 2, m);
        c.box(int(g.rear) + 2, int(bore) - 6, 2, 3, m[3]);
        c.box(int(g.front) + 1, int(bore) - 6, 2, 3, m[3]);
        c.polygon({{g.guard + 1, bore - 1}, {g.guard + 3, bore - 7}, {g.guard + 5, bore - 7}, {g.guard + 6, bore - 1}}, m[4]);
        break;
    case sights::long_handle:
        barrel(c, g.rear + 1, g.guard, bore - 7, 3, m);
        c.box(int(g.rear) + 1, int(bore) - 6, 4, 3, m[3]);
        // One row deeper than the rear post, since it stands over the handguard and not over the
        // receiver.
        c.box(int(g.guard) - 3, int(bore) - 6, 3, 4, m[3]);
        break;
    case sights::scoped: draw_scope(c, g.rear + 9, bore - 2, 20); break;
    case sights::none: break;
    }
}

// clang-format off
const long_gun long_guns[] = {
    {"ak_74", rust, gunmetal, stock_kind::solid, magazine_kind::curved, 12, 3, 24, 46, 59, 77},
    {"ak_101", wool, gunmetal, stock_kind::solid, magazine_kind::curved, 12, 3, 24, 46, 59, 77},
    {"akm", wood, gunmetal, stock_kind::solid, magazine_kind::curved, 13, 3, 24, 46, 59, 75},
    {"ak_12", olive, gunmetal, stock_kind::telescopic, magazine_kind::curved, 12, 4, 24, 46, 61, 77, 3, sights::rail, true,
        false, true},
    {"ak_15", khaki, gunmetal, stock_kind::telescopic, magazine_kind::curved, 13, 4, 24, 46, 61, 77, 3, sights::rail, true,
        false, true},
    {"ak_74u_1", wood, gunmetal, stock_kind::skeleton, magazine_kind::curved, 11, 4, 22, 42, 52, 62, 3, sights::irons, true,
        false, true},
    {"santa_ak", crimson, linen, stock_kind::solid, magazine_kind::curved, 12, 3, 24, 46, 59, 77},
    {"rpk", wood, gunmetal, stock_kind::solid, magazine_kind::drum, 12, 3, 25, 47, 60, 94, 3},
    {"as_val", wool, gunmetal, stock_kind::skeleton, magazine_kind::straight, 10, 4, 24, 45, 52, 77, 6, sights::irons,
        false},
    {"ash12", khaki, gunmetal, stock_kind::none, magazine_kind::straight, 11, 4, 26, 52, 62, 77, 5, sights::handle, false,
        false, true},
    {"famas", steel, gunmetal, stock_kind::none, magazine_kind::straight, 10, 3, 22, 42, 50, 62, 3, sights::long_handle, false},
    {"g36", stone, gunmetal, stock_kind::skeleton, magazine_kind::curved, 11, 3, 24, 46, 62, 76, 3, sights::long_handle, false},
    {"m4a1", wool, gunmetal, stock_kind::telescopic, magazine_kind::straight, 11, 4, 25, 45, 61, 76, 3, sights::handle,
        false},
    {"mk47", khaki, gunmetal, stock_kind::telescopic, magazine_kind::curved, 12, 4, 25, 45, 63, 76, 3, sights::rail, false,
        false, true},
    {"m1a", wood, gunmetal, stock_kind::classic, magazine_kind::straight, 8, 3, 27, 49, 68, 93, 3, sights::irons, true},
    {"sks", wood, gunmetal, stock_kind::classic, magazine_kind::box, 3, 3, 25, 44, 60, 77, 3, sights::irons, true},
    {"tapco", olive, gunmetal, stock_kind::telescopic, magazine_kind::curved, 11, 4, 25, 45, 61, 77, 3, sights::irons, true},
    {"mosin", wood, gunmetal, stock_kind::classic, magazine_kind::none, 0, 3, 26, 42, 74, 94, 3, sights::irons, false},
    {"sv98_1", moss, gunmetal, stock_kind::thumbhole, magazine_kind::box, 5, 3, 28, 46, 62, 93, 4, sights::rail, false,
        false, true},
    {"svd", wood, gunmetal, stock_kind::thumbhole, magazine_kind::straight, 7, 3, 28, 49, 64, 94, 3, sights::irons, true,
        false, true},
    {"dvl", stone, gunmetal, stock_kind::skeleton, magazine_kind::box, 6, 3, 27, 46, 58, 93, 6, sights::rail, false},
    {"barret_m82", khaki, gunmetal, stock_kind::solid, magazine_kind::box, 8, 3, 26, 54, 66, 94, 4, sights::rail, false,
        false, true},
    {"mp5", wool, gunmetal, stock_kind::solid, magazine_kind::slim, 12, 3, 21, 39, 51, 60, 3, sights::irons, true},
    {"ump_1", steel, gunmetal, stock_kind::skeleton, magazine_kind::deep, 13, 3, 21, 40, 50, 60, 3, sights::irons, false},
    {"vector", wool, gunmetal, stock_kind::skeleton, magazine_kind::swept, 13, 3, 20, 41, 47, 60, 4, sights::rail, false},
    {"pp19_bizon", wool, gunmetal, stock_kind::skeleton, magazine_kind::helical, 14, 3, 21, 39, 50, 60, 3, sights::irons,
        true},
    {"pp19_bizon_9x19", olive, gunmetal, stock_kind::skeleton, magazine_kind::helical, 14, 3, 21, 39, 50, 60, 3,
        sights::irons, true},
    {"pp91", wool, gunmetal, stock_kind::folded, magazine_kind::slim, 12, 4, 21, 40, 46, 58, 3, sights::irons, false},
    {"ppsh_41_1", wood, gunmetal, stock_kind::classic, magazine_kind::drum, 12, 3, 26, 46, 49, 77, 5, sights::irons, false,
        true},
    {"mp_133", wood, gunmetal, stock_kind::classic, magazine_kind::none, 0, 3, 27, 45, 62, 93, 3, sights::none, false,
        false, false, under_barrel::cartridges},
    {"mp153", wool, gunmetal, stock_kind::classic, magazine_kind::none, 0, 3, 25, 43, 60, 77, 3, sights::none, false,
        false, false, under_barrel::cartridges},
    {"toz34", wood, gunmetal, stock_kind::classic, magazine_kind::none, 0, 3, 27, 40, 52, 93, 5, sights::none, false,
        false, false, under_barrel::second_barrel},
    {"sawed_off_double_shotgun", wood, gunmetal, stock_kind::classic, magazine_kind::none, 0, 14, 24, 36, 46, 61, 5,
        sights::none, false, false, false, under_barrel::second_barrel},
};
// clang-format on

// Pistols are small enough to be set pixel by pixel.
struct pistol {
    std::string_view id;
    const ramp& slide;
    const ramp& grip;
    // Digits 0 to 6 choose a step of the slide's ramp, letters a to g a step of the grip's.
    std::string_view picture;
    int lower = 0;  // px below the middle, to leave room for a sight
};

// clang-format off
const pistol pistols[] = {
    {"makarov", gunmetal, wood, R"(
.3555555555555555.
345444444444444443
234333323232344443
.2222222222222222.
..1bccb2..2.......
..bcdcb.22........
..bcdcb...........
.bcddcb...........
.bbccb............
)"},
    {"tt_tokarev", gunmetal, bark, R"(
.45555555555555555555.
4333232323344444444444
3333232323333444444443
.222222222222222222...
..bcccb2..2...........
..bdcdb.22............
..bcccb...............
..bdcdb...............
..bbbbb...............
)"},
    {"aps", gunmetal, wood, R"(
..3...................3.
3555555555555555555555..
344444343434344444444455
233333343434333333333333
.2222222222222222222....
..bccb2..2..............
.bcddcb22...............
.bcddcb.................
bcddcb..................
bbcccb..................
.222....................
)"},
    {"fn57", gunmetal, khaki, R"(
.4555555555555555555555.
344434343444444444444443
344434343333333333333443
.33333333333333333333...
..cbbbc3...3............
..cbcbc..33.............
..cbbbc.................
.ccbcbc.................
.ccbbcc.................
)",
        3},
};
// clang-format on

struct attachment {
    std::string_view id;
    spot mount;
    // A plain function pointer, so the lambdas in the table can capture nothing. Their coordinates
    // are written out, and mount has to be changed along with them.
    void (*draw)(canvas& c);
};

// `mount` touches the weapon. What hangs below the barrel is turned over by the game.
const attachment attachments[] = {
    {"mod_scope_pu", {16, 13}, [](canvas& c) { draw_scope(c, 16, 13, 22); }},
    {"mod_scope_pso", {16, 13},
        [](canvas& c) {
            draw_scope(c, 16, 13, 26, wool);
            c.box(14, 11, 6, 3, wool[3]);
        }},
    {"mod_scope_leupold", {16, 13},
        [](canvas& c) {
            draw_scope(c, 16, 13, 28);
            c.box(15, 5, 3, 2, steel[5]);
        }},
    {"mod_scope_kobra", {8, 13},
        [](canvas& c) {
            plate(c, {{3, 9}, {13, 9}, {13, 13}, {3, 13}}, wool);
            c.frame(8, 3, 5, 6, wool[4]);
            c.set(10, 6, crimson[5]);
        }},
    {"mod_scope_mrs", {8, 13},
        [](canvas& c) {
            plate(c, {{4, 10}, {12, 10}, {12, 13}, {4, 13}}, steel);
            c.frame(6, 4, 6, 6, steel[5]);
            c.set(8, 7, crimson[5]);
        }},
    {"mod_foregrip_1", {8, 2},
        [](canvas& c) {
            plate(c, {{5, 3}, {11, 3}, {10, 13}, {6, 13}}, wool);
            c.box(4, 2, 8, 2, steel[4]);
        }},
    {"mod_foregrip_2", {8, 2},
        [](canvas& c) {
            plate(c, {{3, 5}, {13, 5}, {11, 7}, {11, 9}, {8, 10}, {8, 12}, {4, 13}, {3, 11}}, wool);
            c.box(2, 2, 12, 3, steel[4]);
            for (int x = 3; x < 14; x += 3)
                c.box(x, 2, 1, 1, steel[1]);
        }},
    {"mod_laser_rosso", {8, 11},
        [](canvas& c) {
            // The lower edge of the body, y 11, is the row of the mount. The foregrips are drawn
            // hanging instead, with the mount at their top, y 2.
            plate(c, {{3, 5}, {12, 5}, {12, 11}, {3, 11}}, wool);
            c.box(12, 7, 2, 2, crimson[5]);
        }},
    {"mod_laser_verde", {8, 11},
        [](canvas& c) {
            plate(c, {{3, 5}, {12, 5}, {12, 11}, {3, 11}}, wool);
            c.box(12, 7, 2, 2, rot[5]);
        }},
    {"mod_torch_1", {8, 11},
        [](canvas& c) {
            barrel(c, 3, 11, 8, 5, wool);
            barrel(c, 10, 14, 8, 7, wool);
            c.box(13, 6, 1, 5, fire[6]);
        }},
    {"mod_torch_2", {8, 10},
        [](canvas& c) {
            barrel(c, 2, 11, 8, 4, steel);
            barrel(c, 10, 14, 8, 6, steel);
            c.box(13, 6, 1, 4, lamp[6]);
        }},
};

// What a mount replaces tells its shape; the colour sets it apart from its neighbours.
const ramp& colour_of(std::string_view id)
{
    // The tests run from top to bottom and the first hit wins: an id with both "rail" and "black"
    // turns steel, as "rail" is asked first.
    const auto has = [id](std::string_view word) { return id.find(word) != id.npos; };
    if (has("green") || has("ghillie"))
        return moss;
    if (has("desert") || has("_y"))
        return khaki;
    if (has("grey") || has("hexagon") || has("rail"))
        return steel;
    if (has("_b") || has("black") || has("uas") || has("moe"))
        return wool;
    const ramp* cloth[] = {&wool, &rust, &olive, &steel, &khaki};
    // The remainder picks the cloth: a seed of 13 gives 13 % 5 = 3, steel. Another number of
    // cloths would deal the colours anew.
    return *cloth[seed_of(id) % std::size(cloth)];
}

// The weapon for which a part is made, by the beginning of its name.
const long_gun& gun_for(std::string_view id)
{
    // The first fitting start wins, so mod_ak74u must stand before mod_ak74, with which it also
    // begins. Every name on the right has a row in long_guns and must keep it, since the search
    // counts on a hit.
    constexpr std::pair<std::string_view, std::string_view> families[] = {{"mod_ak74u", "ak_74u_1"}, {"mod_ak74", "ak_74"},
        {"mod_ar15", "m4a1"}, {"mod_famas", "famas"}, {"mod_g36", "g36"}, {"mod_m1a", "m1a"}, {"mod_mosin", "mosin"},
        {"mod_mp5", "mp5"}, {"mod_mp153", "mp153"}, {"mod_pp91", "pp91"}, {"mod_rpk", "rpk"}, {"mod_sks", "sks"},
        {"mod_svd", "svd"}, {"mod_tapco", "tapco"}, {"mod_val", "as_val"}, {"mod_vector", "vector"}};
    for (const auto& [start, gun] : families)
        if (id.starts_with(start))
            return *std::find_if(std::begin(long_guns), std::end(long_guns), [&](const long_gun& g) { return g.id == gun; });
    // Parts of no listed family take the measures of the first row, ak_74, so that row must keep
    // its place.
    return long_guns[0];
}

// Searches the columns from the right and stops at the first painted pixel. If that lies in column
// 22 the answer is 23; an empty canvas gives 0.
int drawn_width(const canvas& c)
{
    for (int x = c.width() - 1; x >= 0; --x)
        for (int y = 0; y < c.height(); ++y)
            if (c.filled(x, y))
                return x + 1;
    return 0;
}

struct silencer {
    std::string_view calibre;
    int length, thickness;
};
constexpr silencer silencers[] = {{"12x70", 22, 7}, {"45", 14, 7}, {"545x39_pbs", 17, 7}, {"57x28", 12, 5}, {"762x25", 12, 5},
    {"762x39", 18, 7}, {"762x51", 22, 7}, {"762x54", 22, 7}, {"9x18", 12, 5}, {"9x19", 14, 5}, {"9x39", 22, 7}, {"", 17, 6}};

// Draws a part and answers the point by which it is mounted. Parts cover what the bare weapon has in their place; what a
// weapon hides, such as a thread, is seen only when they lie alone.
spot draw_part(canvas& c, std::string_view id, bool mounted)
{
    const auto has = [id](std::string_view word) { return id.find(word) != id.npos; };
    const ramp& colours = colour_of(id);
    const long_gun& gun = gun_for(id);
    // The first word found decides the kind and each branch returns, so an id that matches none of
    // them ends as a grip.
    if (has("silencer")) {
        // Rows are tried in order, each calibre with an underscore before it. The underscore keeps
        // 45 from matching inside 545x39, because "_45" does not occur in "_545x39_pbs".
        const silencer& s = *std::find_if(
            std::begin(silencers), std::end(silencers), [&](const silencer& k) { return has("_" + std::string(k.calibre)); });
        // Mounted, it begins at x 1 and leaves a column for the edge. Alone it is 3 px longer and
        // stands 2 px further right to make room for the thread: 9x19 on a canvas 32 px wide is 17
        // long and starts at (32 - 17) / 2 + 2 = 9, with the thread in columns 5 to 8.
        const int length = s.length + (mounted ? 0 : 3), left = mounted ? 1 : (c.width() - length) / 2 + 2;
        if (!mounted)
            for (int i = 1; i <= 4; ++i)
                c.box(left - i, 7, 1, 3, gunmetal[i % 2 ? 2 : 5]);
        draw_silencer(c, left, 8, length, s.thickness, box_colour(has("762x54") ? "_762x54R" : id),
            has("ghillie")   ? moss
                : has("pbs") ? wool
                             : gunmetal);
        // The weapon's brake point is as far behind the muzzle as this point is behind the
        // silencer's end, so the two ends meet and the gun does not grow. A silencer 17 px long
        // has its mount at 1 + 17 - 10 = 8; on ak_74 that lies at x 67, and the silencer covers 60
        // to 77.
        return {double(left + length - before_muzzle), 8};
    }
    if (has("barrel")) {
        const bool heavy = has("_2");
        if (mounted) {  // as long as its picture is wide
            barrel(c, 0, c.width(), 8, 3);
            c.box(c.width() - 5, 4, 2, 4, gunmetal[4]);
            return {0, 8};
        }
        barrel(c, 2, 6, 8, heavy ? 7 : 5);  // the chamber
        barrel(c, 6, 30, 8, heavy ? 5 : 3);
        if (has("ar15"))
            c.polygon({{21, 7}, {23, 2}, {25, 2}, {27, 7}}, gunmetal[4]);
        else if (has("g36"))
            for (int x = 10; x < 26; x += 6)
                c.box(x, 8, 4, 1, gunmetal[0]);
        else
            c.box(25, 3, 2, 4, gunmetal[4]);
        return {0, 8};
    }
    if (has("handguard")) {
        // Taken from the weapon, so that the part, with its left end on the handguard point, is as
        // long as the bare one. ak_74 gives 59 - 46 = 13; on a canvas 32 px wide the left end
        // falls at 9, the half being cut off.
        const double length = gun.guard - gun.front;
        const int left = int(c.width() - length) / 2;
        draw_handguard(c, left, left + length, 8, colours, has("rail") || has("moe") || has("hexagon") || has("_3"));
        return {double(left), 8};
    }
    if (has("stock")) {
        const double length = gun.rear - gun.butt;
        // The stock runs left from its joint with the receiver, so the mount is its right end: for
        // ak_74 the length is 24 - 3 = 21 and the mount lies at x 24. A weapon with a skeleton
        // stock gets a solid one here.
        draw_stock(c, gun.stock == stock_kind::skeleton ? stock_kind::solid : gun.stock, 3 + length, 5, length, colours);
        if (has("_3") || has("uas") || has("tactical"))
            plate(c, {{5.0, 2}, {length - 6, 2}, {length - 5, 4}, {5.0, 4}}, colours);  // a rest for the cheek
        return {3 + length, 5};
    }
    if (has("magazine") || has("mag_")) {
        const bool drum = has("rpk") || has("m1a_magazine_50"), large = has("60") || has("35");
        const bool curved = gun.magazine == magazine_kind::curved || gun.magazine == magazine_kind::slim || has("sks");
        // The floor of 6 gives weapons with a short magazine or none a piece that can be seen: sks
        // has 3 and gets 6 + 3 = 9. ak_74 gets 12 + 3 = 15, or 20 if the id contains "60".
        const double length = std::max(gun.magazine_length, 6.0) + (large ? 8 : 3);
        // Mounted, it must begin at 7, 3, the point returned below. Alone it lies three rows
        // lower, which leaves rows 1 to 4 for the cartridge and row 5 for the two pixels that hold
        // it.
        const int x = mounted || !curved ? 7 : 5, y = mounted ? 3 : 6;
        draw_magazine(c,
            drum         ? magazine_kind::drum
                : curved ? magazine_kind::curved
                         : magazine_kind::straight,
            x, y, length, has("ak74") ? rust : gunmetal);
        if (!mounted) {  // the next cartridge lies on top
            const canvas next = picture({{"0123456", brass}, {"abcdefg", rust}}, "5.......\n466665ff\n3444443eef\n2.......");
            c.draw(next, x - 4, 1);
            c.box(x - 3, 5, 1, 1, gunmetal[5]);
            c.box(x + 2, 5, 1, 1, gunmetal[3]);
        }
        return {7, 3};
    }
    if (mounted)
        draw_grip(c, 7, 3, colours);
    else {
        plate(c, {{4, 3}, {14, 3}, {14, 5}, {11, 6}, {9, 14}, {2, 14}, {4, 8}}, colours);
        for (int y = 7; y < 13; ++y)
            c.set(y % 2 ? 7 : 5, y, colours[1]);  // chequered
    }
    return {7, 3};
}

}

// The leftovers must come last: undrawn is asked only after the tables are done, so that
// attachments with a drawing of their own are not painted over as parts.
void draw(album& art)
{
    for (const long_gun& g : long_guns) {
        const std::string name = "s_item_" + std::string(g.id);
        sheet& s = art.draw(name, [&g](canvas& c, int) {
            draw(c, g);
            set_off(c);
        });
        const int bore = s.height == 16 ? 6 : 12;
        // These repeat places from the inner draw, such as guard - 1 for the barrel and front for
        // the handguard, so a measure changed there must change here. Of the att points, the odd
        // ones lie below the bore and the even ones above it.
        s.point("stock", g.rear, bore)
            .point("grip", g.rear + 5, bore + 4)
            .point("barrel", g.guard - 1, bore)
            .point("handguard", g.front, bore)
            .point("magazine", g.front - 5, bore + 4)
            .point("scope", g.rear + 11, bore - 3)
            .point("brake", g.muzzle - before_muzzle, bore)
            .point("att_1", g.guard - 4, bore + 3)
            .point("att_2", g.guard - 4, bore - 2)
            .point("att_3", g.front + 4, bore + 3)
            .point("att_4", g.front + 4, bore - 2);
        art.same(name + "_game", name).origin(int(g.rear) + 3, bore + (s.width > 64 ? 11 : 9));
    }
    for (const pistol& p : pistols) {
        const std::string name = "s_item_" + std::string(p.id);
        const canvas bare = picture({{"0123456", p.slide}, {"abcdefg", p.grip}}, p.picture);
        canvas gun(32, 16);
        // Centred in a field of 30 by 14, which keeps one pixel free on every side for the
        // outline. makarov is 18 by 9 and starts at 7, 3; fn57 is 24 by 9 and, being 3 px lower,
        // fills rows 6 to 14.
        gun.draw(bare, (30 - bare.width()) / 2 + 1, (14 - bare.height()) / 2 + 1 + p.lower);
        set_off(gun);
        art.draw(name, gun)
            .point("magazine", 9, 13)
            .point("brake", 31 - before_muzzle, 5 + p.lower)
            .point("att_1", 20, 8 + p.lower)
            .point("scope", 12, 3 + p.lower);
        art.same(name + "_game", name).origin(-6, 12 + p.lower);  // held out, or the body would hide it
    }
    for (const attachment& a : attachments) {
        const std::string name = "s_item_" + std::string(a.id);
        art.draw(name, [&a](canvas& c, int) {
            a.draw(c);
            set_off(c);
        });
        art.same(name + "_game", name).origin(int(a.mount.x), int(a.mount.y));
    }
    for (const std::string& name : art.undrawn("s_item_mod_")) {
        const sheet* part = art.find(name);
        // Cuts off the 7 characters of "s_item_" and leaves the "mod_" with which gun_for's
        // families begin.
        const std::string id = name.substr(7);
        const auto draw = [&art, id](const std::string& sprite, bool mounted) -> sheet& {
            return art.draw(sprite, [id, mounted](canvas& c, int) {
                draw_part(c, id, mounted);
                set_off(c);
            });
        };
        // A mounted barrel has a size of its own: its width is its length.
        draw(name, name.ends_with("_game"));
        const sheet* on_weapon = art.find(name + "_game");
        // Only a sprite that exists and so far repeats another gets a mounted picture of its own
        // here.
        if (!on_weapon || on_weapon->same_as.empty())
            continue;
        // The drawing lambda drops the mount that draw_part answers, so a trial on a canvas of the
        // same size fetches it, and the width with it. The trial is not set off, so the edge does
        // not count in that width.
        canvas trial(part->width, part->height);
        const spot mount = draw_part(trial, id, true);
        draw(name + "_game", true)
            .size(part->width, part->height)
            .in(part->group)
            .origin(int(mount.x), int(mount.y))
            .box(0, 0, drawn_width(trial), trial.height());  // the flash sits on the end of a silencer
    }
}

}
