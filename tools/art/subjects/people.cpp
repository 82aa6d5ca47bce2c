// People: one body in layers. A look names the clothes' colours, a head and what is worn over the jacket: a new armour is a row.

#include "album.h"

namespace {

// Letters of the grids below:  1234 head gear, dark to light   sSz skin, lit and shaded   abcd jacket   pqr trousers   ok boots
// vwx what is worn over the jacket   eE lenses   t a scarf or badge
constexpr std::string_view bare = R"(
....3433....
...343322...
...3322221..
...32zssss..
...2ss#s#s..
....zsssss..
.....zzss...
)";
constexpr std::string_view bald = R"(
....sSSs....
...sSSsss...
...sSssssz..
...ssszsss..
...zss#s#s..
....zsssss..
.....zzss...
)";
constexpr std::string_view bearded = R"(
....3433....
...343322...
...3322221..
...32zssss..
...2ss#s#s..
....222222..
.....2212...
)";
// A dark cap and a kerchief over the face, its ends blowing behind: bandits.
constexpr std::string_view kerchief = R"(
....2332....
...232221...
...2222211..
...12zsssz..
.tt2ss#s#s..
tt.tttttttt.
t...tttttt..
)";
constexpr std::string_view hood = R"(
...443......
...34443....
...344333...
..34321112..
..3321ssss1.
..332z#s#s1.
..3222sss1..
)";
constexpr std::string_view pointed_hood = R"(
.....44.....
....3443....
...344332...
..34321112..
..332ttEe1..
..332tEet1..
..3222ttt1..
)";
constexpr std::string_view cap = R"(
....3443....
...344332...
...33322222.
...3zssz11..
...2ss#s#s..
....zsssss..
.....zzss...
)";
// Worn low over one ear.
constexpr std::string_view beret = R"(
..34444.....
.344433333..
.3333322221.
..2232zssss.
...2ss#s#s..
....zsssss..
.....zzss...
)";
// A steel pot with a wide brim.
constexpr std::string_view helmet = R"(
...344443...
..34444333..
..34443332..
..34433332..
.33333222222
...1ss#s#s..
...11zzss...
)";
constexpr std::string_view combat_helmet = R"(
....34443...
...3444332..
..344333322.
..333222221.
..3222eeEE..
...221tttt..
....11ttt...
)";
// A comb from front to back, a visor down to the jaw: the Crimson Corporation.
constexpr std::string_view crested_helmet = R"(
..334444433.
...33444333.
..344333332.
..333eeeEE1.
..3322eeee1.
...22211111.
....11111...
)";
constexpr std::string_view wireless_helmet = R"(
.4..........
.3..3444....
.3.344433...
..344333322.
..4332eeEE1.
..4332eeee1.
...3221111..
)";
// One lens, closed all round: the heaviest armour of every army.
constexpr std::string_view cyclops = R"(
..3344443...
.344443332..
.3443333321.
.333211111..
.3321eEEEe1.
.3322eeee11.
..32222221..
)";
constexpr std::string_view fur_hat = R"(
...334443...
..334443332.
..334222333.
..33tttttt3.
...3ss#s#s..
...22sssss..
....2zzss...
)";
constexpr std::string_view respirator = R"(
....3433....
...343322...
...3322221..
...32zssss..
...2eEe#Ee..
....1tttxxx.
.....ttt.x..
)";
// A clear dome over the whole head.
constexpr std::string_view dome = R"(
....EEEee...
...Ee3332e..
..Ee3zssszE.
..ee2ss#s#e.
..ee2zssszz.
..4eezzsse4.
..344444432.
)";
constexpr std::string_view hunter_hat = R"(
.....3443...
....343322..
....ttttttt.
.33333322221
...3ss#s#s..
....zsssss..
.....zzss...
)";
constexpr std::string_view skull = R"(
....sSSs....
...sSSSss...
...sSsssss..
...sseEseE..
...zs##s##..
....zsssz...
.....zs#s...
)";

constexpr std::string_view jacket = R"(
..bcdccb..
.abddcccba
.abcdccbba
.abccccbba
.aabccbbba
..aabbbba.
)";
constexpr std::string_view coat = R"(
..bcdccb..
.abddcccba
.abcdacbba
.abccacbba
.abccacbba
.aabbabbba
.aabbabba.
)";

// Worn over the jacket, at the same place.
constexpr std::string_view nothing = "";
constexpr std::string_view scarf = R"(
..tttttt..
....tt....
)";
constexpr std::string_view straps = R"(
...w...w..
...wv..w..
....w.v...
..........
..vwwwwwv.
)";
constexpr std::string_view vest = R"(
...w..w...
..vwwwwwv.
..vxwwwwv.
..vwvwvwv.
..vvwvwvv.
)";
constexpr std::string_view plates = R"(
.xxw..wxw.
vwxxxwwwwv
.vwxwwwwv.
..vwvwvwv.
..vwwwwwv.
...vvvvv..
)";
constexpr std::string_view apron = R"(
..........
...wwwww..
..vwxwwwv.
..vwxwwwv.
..vwwwwwv.
..vwwwwwv.
..vwwwwwv.
)";

constexpr std::string_view standing = R"(
..pqqpqqr.
..pqq.qqr.
..pqp.pqr.
..oo..ooo.
..ooo.oooo
)";
constexpr std::string_view running[] = {R"(
...pqqqr..
..pp.qqqr.
.pp...qqr.
kkp....qoo
kk......oo
)",
    R"(
...pqqr...
..ppqqqr..
..pp.qqr..
..kk..qr..
..k...oooo
)",
    R"(
...qqrp...
...qqrpp..
...qqr.pkk
...qqr..k.
...oooo...
)",
    R"(
...qqppp..
..qqr.ppp.
.qqr...pp.
ooq.....kk
oo......kk
)",
    R"(
...qqpp...
..qqrppp..
..qqr.pp..
..oo...p..
..o....kkk
)",
    R"(
...ppqqr..
...pppqqr.
...ppp.qoo
...pp...o.
...kkkk...
)"};

struct look {
    std::string_view name; // the sprites are s_NAME_idle, _run, _dead
    std::string_view head;
    const ramp& head_colours;
    const ramp& jacket_colours;
    const ramp& trousers_colours;
    std::string_view over;
    const ramp& over_colours;
    rgba badge = clear; // scarf, mask, hat band
    const ramp& lens = lamp;
    const ramp& skin_colours = skin;
    std::string_view torso = jacket;
};

const look looks[] = {
    {"pg1", bare, bark, paint, wool, scarf, khaki, rust[4]},
    {"bandit_novice", kerchief, wool, leather, wool, straps, khaki, crimson[4]},
    {"hunter", hood, khaki, khaki, olive, straps, leather},
    {"green_army", helmet, olive, olive, olive, vest, moss},
    {"green_army_officer", cap, olive, olive, olive, straps, leather, crimson[4]},
    {"barman", bearded, rust, linen, wool, apron, crimson},
    {"medic", bald, bark, linen, blue, nothing, linen, crimson[4], lamp, skin, coat},
    {"networker", cap, wool, blue, wool, straps, steel},
    {"capotreno", cap, blue, blue, wool, nothing, brass, brass[4], lamp, skin, coat},
    {"trader", fur_hat, fur, rust, wool, vest, khaki, fur[5]},

    {"crimson", crested_helmet, wool, crimson, wool, vest, wool, steel[2], fire},
    {"crimson_officer", beret, crimson, crimson, wool, straps, wool, brass[4], fire, skin, coat},
    {"watcher", pointed_hood, violet, wool, wool, straps, violet, steel[2], violet},
    {"scientist", dome, linen, linen, linen, nothing, linen, lamp[3], lamp, skin, coat},
    {"mercenary", combat_helmet, khaki, wool, khaki, plates, khaki, steel[2]},
    {"horizon", wireless_helmet, steel, steel, wool, plates, blue, steel[2], lamp},
    {"zombie", skull, water, wool, wool, straps, rust, clear, rot, water},
    {"unknown_sewer", pointed_hood, water, water, wool, scarf, water, rust[3], rot},
    {"forest_trader", hunter_hat, fur, moss, leather, vest, leather, rust[4]},
    {"junk_trader", respirator, rust, khaki, wool, apron, rust, steel[3], brass},
    {"guide", hunter_hat, khaki, olive, khaki, straps, leather, crimson[4]},
    {"santa", fur_hat, crimson, crimson, crimson, scarf, linen, linen[6]},
    {"tovmark", bearded, wool, violet, blue, scarf, linen, linen[5]},

    {"arman", combat_helmet, rust, leather, wool, plates, rust, steel[2], fire},
    {"killa", combat_helmet, steel, wool, wool, plates, linen, steel[1], linen},
    {"phantom", pointed_hood, moss, moss, olive, vest, pine, moss[2], rot},
    {"rotking", skull, water, moss, wool, plates, rust, clear, rot, water},
    {"orel", fur_hat, wool, leather, khaki, plates, khaki, fur[5]},
    {"lazar", kerchief, crimson, leather, wool, plates, wool, crimson[3]},
    {"valentin", hunter_hat, wool, wool, wool, scarf, crimson, crimson[4], lamp, skin, coat},
    {"watcher_devil", cyclops, violet, wool, violet, plates, violet, steel[1], fire},
    {"voss", wireless_helmet, blue, steel, steel, plates, brass, steel[1], fire},

    {"armor_bandit_1", kerchief, leather, leather, wool, vest, wool, crimson[4]},
    {"armor_loner_0", hood, leather, khaki, wool, straps, leather},
    {"armor_loner_1", hood, olive, olive, khaki, vest, leather},
    {"armor_loner_2", respirator, khaki, khaki, olive, vest, olive, steel[3]},
    {"armor_loner_3", combat_helmet, khaki, khaki, khaki, plates, olive, steel[2]},
    {"armor_loner_cyclops", cyclops, khaki, khaki, olive, plates, steel, steel[2], fire},
    {"armor_faction1_0", helmet, olive, olive, olive, vest, moss},
    {"armor_faction1_1", combat_helmet, olive, olive, olive, plates, moss, steel[2], rot},
    {"armor_faction1_cyclops", cyclops, olive, olive, olive, plates, olive, steel[2], rot},
    {"armor_faction2_0", beret, crimson, crimson, wool, vest, wool},
    {"armor_faction2_1", crested_helmet, crimson, crimson, wool, plates, wool, steel[2], fire},
    {"armor_faction2_cyclops", cyclops, crimson, crimson, wool, plates, crimson, steel[2], fire},
    {"armor_arman", combat_helmet, rust, leather, wool, plates, rust, steel[2], fire},
    {"armor_boss_city", hunter_hat, wool, wool, wool, plates, crimson, crimson[4]},
    {"armor_ghillie", pointed_hood, moss, moss, olive, vest, birch, moss[3], rot},
    {"armor_horizon", wireless_helmet, steel, steel, wool, plates, blue, steel[2], lamp},
    {"armor_horizon_boss", wireless_helmet, blue, steel, steel, plates, brass, steel[1], fire},
    {"armor_killa", combat_helmet, steel, wool, wool, plates, linen, steel[1], linen},
    {"armor_killa_2", crested_helmet, wool, crimson, wool, plates, linen, steel[1], fire},
    {"armor_lazar", kerchief, crimson, leather, wool, plates, wool, crimson[3]},
    {"armor_natale", fur_hat, crimson, crimson, crimson, scarf, linen, linen[6]},
    {"armor_orel", fur_hat, wool, leather, khaki, plates, khaki, fur[5]},
    {"armor_police", helmet, blue, blue, wool, plates, wool},
    {"armor_rotking", pointed_hood, water, moss, wool, plates, rust, rust[2], rot},
    {"armor_scientist_2", dome, brass, brass, brass, straps, steel, steel[2], lamp},
    {"armor_un_2", helmet, blue, khaki, khaki, plates, blue},
    {"armor_watcher_devil", cyclops, violet, wool, violet, plates, violet, steel[1], fire},
};

// Those who only lie about.
const look fallen[] = {
    {"cc_standard_0", beret, crimson, crimson, wool, vest, wool},
    {"cc_standard_1", bare, wool, crimson, wool, vest, wool},
    {"cc_standard_2", crested_helmet, crimson, crimson, wool, plates, wool, steel[2], steel},
    {"cc_standard_3", kerchief, wool, crimson, wool, straps, wool},
    {"cc_cyclops", cyclops, crimson, crimson, wool, plates, crimson, steel[2], steel},
    {"pg_scientist_1", bald, linen, linen, linen, nothing, linen, clear, lamp, skin, coat},
    {"pg_scientist_2", dome, linen, linen, linen, nothing, linen, lamp[3], lamp, skin, coat},
    {"pg_scientist_3", bare, rust, linen, blue, nothing, linen, clear, lamp, skin, coat},
};

// Two figures of the hub that wander.
const look wanderers[] = {
    {"guy2", bearded, wool, khaki, blue, straps, leather}, {"guy3", bare, brass, violet, wool, scarf, linen, linen[5]}};

legend colours_of(const look& l)
{
    const ramp& j = l.jacket_colours;
    const ramp& h = l.head_colours;
    const ramp& t = l.trousers_colours;
    const ramp& o = l.over_colours;
    const ramp& s = l.skin_colours;
    return {{"1", h[1]}, {"2", h[2]}, {"3", h[3]}, {"4", h[4]}, {"z", s[3]}, {"s", s[4]}, {"S", s[5]}, {"a", j[1]},
        {"b", j[2]}, {"c", j[3]}, {"d", j[4]}, {"p", t[1]}, {"q", t[2]}, {"r", t[3]}, {"o", leather[2]}, {"k", leather[1]},
        {"v", o[2]}, {"w", o[3]}, {"x", o[4]}, {"e", l.lens[4]}, {"E", l.lens[6]}, {"t", l.badge.a ? l.badge : steel[3]}};
}

// The body alone, without its edge; `sink` lowers all above the legs.
canvas body(const look& l, std::string_view legs, int sink)
{
    const legend colours = colours_of(l);
    canvas c(16, 20);
    c.draw(picture(colours, legs), 3, 14);
    c.draw(picture(colours, l.torso), 3, 8 + sink);
    if (!l.over.empty())
        c.draw(picture(colours, l.over), 3, 8 + sink);
    c.draw(picture(colours, l.head), 2, 1 + sink);
    return c;
}

canvas edged(canvas c)
{
    c.outline();
    return c;
}

canvas lying(const look& l, bool in_blood = true)
{
    canvas c(24, 16);
    if (in_blood) {
        c.disk(13, 10, 9, 4.5, blood[1]);
        c.disk(12, 10, 6, 3, blood[2]);
    }
    canvas person(24, 16);
    person.draw(body(l, standing, 0).turned(1), 2, 0);
    person.outline();
    c.draw(person, 0, 0);
    return c;
}

}

namespace {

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
    if (l.head == hunter_hat) {
        c.disk(24, 13.5, 15, 3.5, h[2]);
        c.disk(23.5, 12.5, 14, 2.5, h[4]);
        c.ball(24, 7.5, 7.5, 6.5, h, 0.25, 0.95);
        c.box(17, 10, 15, 2, l.badge);
        return;
    }
    if (l.head == fur_hat) {
        c.ball(24, 7, 9, 6, h, 0.3, 0.95);
        c.ball(24, 11, 12, 4, l.badge == linen[6] ? linen : fur, 0.35, 0.95, 0.25);
        return;
    }
    if (l.head == dome) {
        c.ball(24, 10, 10, 9.5, l.lens, 0.45, 1);
        c.disk(25, 11, 7.5, 7, l.lens[2]);
        c.line(18, 7, 21, 4, l.lens[6], 2);
        return;
    }
    if (l.head == pointed_hood || l.head == hood) {
        const double tip = l.head == hood ? 18 : 24;
        c.polygon({{tip, 1}, {tip + 6, 3}, {34, 12}, {33, 18}, {15, 18}, {14, 12}, {tip - 4, 4}}, h[3]);
        c.polygon({{tip, 1}, {tip + 2, 2}, {19, 9}, {17, 17}, {15, 18}, {14, 12}, {tip - 4, 4}}, h[5]);
        c.disk(24.5, 12, 5.5, 5.5, h[0]);
        if (l.head == pointed_hood) // two lenses in the dark
            c.box(21, 10, 3, 2, l.lens[5]), c.box(26, 10, 3, 2, l.lens[5]);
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
    c.polygon({{15, 17}, {8, 21}, {4, 39}, {11, 41}, {16, 28}}, j[3]);
    c.polygon({{33, 17}, {40, 21}, {44, 39}, {37, 41}, {32, 28}}, j[2]);
    c.line(8, 21, 5, 37, j[5]);
    c.box(4, 38, 7, 2, j[1]);
    c.box(37, 38, 7, 2, j[1]);
    c.each(14, 16, 20, 28, [&](int x, int y) { return j[x < 17 ? 4 : x > 30 ? 2 : y > 40 ? 2 : 3]; });
    c.box(23, 18, 1, 26, j[1]);
    c.box(14, 42, 20, 2, leather[3]);
    c.box(22, 42, 4, 2, brass[5]);
    if (l.over == vest || l.over == plates || l.over == apron) {
        const int top = l.over == plates ? 18 : 20;
        c.each(15, top, 18, 20, [&](int x, int y) {
            return o[y == top || x == 15 ? 5 : x > 30 || y > top + 17 ? 2 : 4 - (x > 25)];
        });
        c.box(17, 15, 3, 5, o[3]);
        c.box(28, 15, 3, 5, o[2]);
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
    if (l.badge.a)
        c.box(17, 15, 14, 3, l.badge);
    c.outline();
}

struct pack_look {
    std::string_view name;
    const ramp& cloth;
    const ramp& roll;
    int size;
};

// Seen from behind the body, which covers its middle.
void draw_pack(canvas& c, const pack_look& look)
{
    const int top = 11 - look.size, height = 4 + look.size;
    c.each(2, top, 12, height, [&](int x, int y) { return look.cloth[x < 4 ? 4 : y > top + height - 3 ? 2 : 3]; });
    c.box(1, top + height / 2, 2, height / 2, look.cloth[3]);
    c.tube(2, top - 2, 12, 3, look.roll, 2, 5, false);
    c.outline();
}

// For the inventory: straps, pockets, the rolled blanket on top.
void draw_packed(canvas& c, const pack_look& look)
{
    const int w = c.width(), h = c.height();
    const ramp& r = look.cloth;
    c.tube(7, 3, w - 14, 8, look.roll, 2, 6, false);
    c.each(5, 9, w - 10, h - 13, [&](int x, int y) {
        return r[x < 9 ? 5 : x > w - 10 || y > h - 8 ? 2 : 4 - (x > w * 2 / 3)];
    });
    c.box(5, 9, w - 10, 9, r[5]);
    c.box(5, 18, w - 10, 1, r[1]);
    c.box(5, 9, w - 10, 1, r[6]);
    for (const int x : {12, w - 15}) {
        c.box(x, 4, 3, 18, leather[4]);
        c.box(x + 2, 4, 1, 18, leather[2]);
        c.box(x, 19, 3, 3, brass[5]);
    }
    c.box(11, h - 19, w - 22, 12, r[3]);
    c.box(11, h - 19, w - 22, 3, r[5]);
    c.box(11, h - 8, w - 22, 1, r[1]);
    c.box(w / 2 - 1, h - 17, 3, 2, brass[5]);
    for (const int x : {1, w - 5}) {
        c.box(x, h / 2 + 2, 4, 12, r[x > 9 ? 2 : 4]);
        c.box(x, h / 2 + 2, 4, 2, r[5]);
    }
    c.outline();
}

const look& look_of(std::string_view name)
{ return *std::find_if(std::begin(looks), std::end(looks), [=](const look& l) { return l.name == name; }); }

// A clearing for the pages of help: three people in a row, four times as large as life.
void draw_row_of_three(canvas& c, const std::array<canvas, 3>& people)
{
    c.each(0, 0, 240, 135, [](int x, int y) {
        const double light = 1 - std::hypot((x - 120) / 150.0, (y - 84) / 80.0) + 0.25 * (hills(x, y, 9, 71) - 0.5);
        return light > 0.45 ? moss[3] : light > 0.1 ? moss[2] : moss[1];
    });
    for (int i = 0; i < 70; ++i) {
        const int x = int(speck(i, 1, 72) * 236), y = int(speck(i, 2, 72) * 130);
        c.box(x, y, 1, 2, moss[4]);
        c.box(x + 1, y + 1, 1, 2, moss[3]);
    }
    for (int i = 0; i < 3; ++i) {
        c.disk(46 + i * 74, 91, 24, 5, moss[1]);
        c.draw(people[i].scaled(4), 14 + i * 74, 12);
    }
}

// The same man in one's sights, from standing, walking and running.
void draw_aiming(canvas& c)
{
    const canvas target = edged(body(look_of("bandit_novice"), standing, 0));
    draw_row_of_three(c, {target, target, target});
    const look& shooter = look_of("hunter");
    const std::array<canvas, 3> paces{body(shooter, standing, 0), body(shooter, running[1], 0), body(shooter, running[3], 1)};
    for (int i = 0; i < 3; ++i) {
        const int x = 46 + i * 74, y = 58, gap = 4 + i * 7, length = 7;
        for (const auto& [tint, wide] : {std::pair{ink, 3}, {white, 1}}) {
            const int more = wide / 2;
            c.box(x - gap - length - more, y - more, length + 2 * more, wide, tint);
            c.box(x + gap + 1 - more, y - more, length + 2 * more, wide, tint);
            c.box(x - more, y - gap - length - more, wide, length + 2 * more, tint);
            c.box(x - more, y + gap + 1 - more, wide, length + 2 * more, tint);
        }
        c.draw(edged(paces[i]).scaled(2), x - 16, 92);
    }
}

// Nothing, a vest, plates: the better it is, the fewer rounds go through.
void draw_armour_lesson(canvas& c)
{
    draw_row_of_three(c, {edged(body(look_of("bandit_novice"), standing, 0)), edged(body(look_of("green_army"), standing, 0)),
                             edged(body(look_of("mercenary"), standing, 0))});
    for (int i = 0; i < 3; ++i)
        for (int plate = 0; plate < 3; ++plate) {
            const int x = 25 + i * 74 + plate * 15, y = 104;
            c.box(x, y, 13, 17, ink);
            c.box(x + 1, y + 1, 11, 15, plate <= i ? steel[4] : gunmetal[1]);
            if (plate <= i) {
                c.box(x + 1, y + 1, 11, 1, steel[6]);
                c.box(x + 1, y + 14, 11, 2, steel[3]);
            }
        }
}

// Several people thrown on a heap.
void draw_heap(canvas& c, int frame, int columns, int rows)
{
    c.disk(c.width() / 2.0, c.height() - 5, c.width() * 0.47, 4.4, blood[1]);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const int who = (frame * 3 + row * 2 + column) % int(std::size(fallen));
            canvas person = lying(fallen[who], false);
            c.draw(person, columns == 1 ? -4 : column * (c.width() - 24) / std::max(1, columns - 1),
                c.height() - 15 - (rows - 1 - row) * 12 - column % 2 * 2, (frame + column) % 2);
        }
}

}

void people(album& art)
{
    art.draw("s_shadow", [](canvas& c, int) { c.disk(7, 3, 7, 3, white); });
    art.draw("s_tutorial_crosshair", [](canvas& c, int) { draw_aiming(c); });
    art.draw("s_tutorial_enemiesandarmor", [](canvas& c, int) { draw_armour_lesson(c); });
    art.draw("spr_slowed_star", picture({{"w", white}}, "..w\n..w\nwwwww\n.www\n.w.w"));
    art.draw("spr_skill_has_vision", picture({{"w", white}}, ".wwwww\nww###ww\nww#w#ww\nww###ww\n.wwwww"));

    const auto moving = [&](const look& l, const std::string& run_name) {
        std::vector<canvas> idle, run;
        for (int frame = 0; frame < 4; ++frame)
            idle.push_back(edged(body(l, standing, frame >= 2)));
        for (int frame = 0; frame < 6; ++frame)
            run.push_back(edged(body(l, running[frame], frame >= 3)));
        const std::string name = "s_" + std::string(l.name);
        art.draw(name + "_idle", idle);
        art.draw(name + run_name, run);
    };
    for (const look& l : looks) {
        moving(l, "_run");
        art.draw("s_" + std::string(l.name) + "_dead", lying(l));
        if (l.name.starts_with("armor_"))
            art.draw("s_item_" + std::string(l.name), [&l](canvas& c, int) { draw_armour(c, l); });
    }
    for (const look& l : wanderers)
        moving(l, "_move");
    for (const look& l : fallen)
        art.draw("s_" + std::string(l.name) + "_dead", lying(l));

    static constexpr pack_look packs[] = {
        {"backpack_un", blue, linen, 5}, {"backpack9", olive, khaki, 4}, {"backpack_santa", crimson, linen, 7}};
    for (const pack_look& p : packs) {
        art.draw("s_item_" + std::string(p.name) + "_game", [&p](canvas& c, int) { draw_pack(c, p); });
        art.draw("s_item_" + std::string(p.name), [&p](canvas& c, int) { draw_packed(c, p); });
    }

    struct heap {
        std::string_view name;
        int columns, rows;
    };
    for (const heap h :
        {heap{"1x1", 1, 1}, {"2x1", 2, 1}, {"3x2", 3, 2}, {"cover", 1, 1}, {"cover_sx", 1, 1}, {"cover_dx", 1, 1}})
        art.draw("s_bodies_" + std::string(h.name), [h](canvas& c, int frame) { draw_heap(c, frame, h.columns, h.rows); });
}
