// People: one body in layers. A look names the clothes' colours, a head and what is worn over the jacket: a new armour is a row.

#include "album.h"
#include "wardrobe.h"

using namespace wardrobe;

namespace {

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

// clang-format off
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
// clang-format on

// Those who only lie about.
// clang-format off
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
// clang-format on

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
    return {{"1", h[1]}, {"2", h[2]}, {"3", h[3]}, {"4", h[4]}, {"z", s[3]}, {"s", s[4]}, {"S", s[5]}, {"a", j[1]}, {"b", j[2]},
        {"c", j[3]}, {"d", j[4]}, {"p", t[1]}, {"q", t[2]}, {"r", t[3]}, {"o", leather[2]}, {"k", leather[1]}, {"v", o[2]},
        {"w", o[3]}, {"x", o[4]}, {"e", l.lens[4]}, {"E", l.lens[6]}, {"t", l.badge.a ? l.badge : steel[3]}};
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

const look& look_of(std::string_view name)
{
    return *std::find_if(std::begin(looks), std::end(looks), [=](const look& l) { return l.name == name; });
}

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
    draw_row_of_three(c,
        {edged(body(look_of("bandit_novice"), standing, 0)), edged(body(look_of("green_army"), standing, 0)),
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

std::span<const look> wardrobe::everybody() { return looks; }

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
    }
    for (const look& l : wanderers)
        moving(l, "_move");
    for (const look& l : fallen)
        art.draw("s_" + std::string(l.name) + "_dead", lying(l));

    struct heap {
        std::string_view name;
        int columns, rows;
    };
    for (const heap h :
        {heap{"1x1", 1, 1}, {"2x1", 2, 1}, {"3x2", 3, 2}, {"cover", 1, 1}, {"cover_sx", 1, 1}, {"cover_dx", 1, 1}})
        art.draw("s_bodies_" + std::string(h.name), [h](canvas& c, int frame) { draw_heap(c, frame, h.columns, h.rows); });
}
