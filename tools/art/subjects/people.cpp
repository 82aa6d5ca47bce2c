// People: one body in layers. A look names its clothes' colours, a head and what is worn over the jacket; a new armour is one row.

#include "album.h"

namespace {

// Letters of the grids below:  1234 head gear, dark to light   sSz skin, lit and shaded   abcd jacket   pqr trousers   ok boots
// vwx what is worn over the jacket   eE lenses   t a scarf or badge
constexpr std::string_view bare = R"(
..3433..
.343322.
.3322221
.32zssss
.2ss#s#s
..zsssss
...zzss.
)";
constexpr std::string_view bald = R"(
..sSSs..
.sSSsss.
.sSssssz
.ssszsss
.zss#s#s
..zsssss
...zzss.
)";
constexpr std::string_view bearded = R"(
..3433..
.343322.
.3322221
.32zssss
.2ss#s#s
..222222
...2212.
)";
constexpr std::string_view balaclava = R"(
..3433..
.3433322
.3332222
.332zssz
.322#s#s
.2222222
..22221.
)";
constexpr std::string_view hood = R"(
..34433..
.3443322.
.34321112
.3321sss1
.332z#s#1
.3222sss1
..322221.
)";
constexpr std::string_view masked_hood = R"(
..34433..
.3443322.
.34321112
.332ttEe1
.332tEet1
.3222tttk
..322221k
)";
constexpr std::string_view cap = R"(
..3443...
.344332..
.33322222
.3zssz11.
.2ss#s#s.
..zsssss.
...zzss..
)";
constexpr std::string_view helmet = R"(
..34443..
.3444332.
.34433322
.33322221
.1zss#s#.
.21zssss.
..1zzss..
)";
constexpr std::string_view combat_helmet = R"(
..34443..
.3444332.
.34433322
.33222221
.322eeEE1
.2221tttk
..211ttt.
)";
// One lens, closed all round: the heaviest armour of every army.
constexpr std::string_view cyclops = R"(
.334443..
33444332.
344333322
333211111
3321eEEe1
33221ee1.
.3222221.
)";
constexpr std::string_view fur_hat = R"(
.334443..
334443332
334222333
33tttttt3
.3ss#s#s.
.22sssss.
..2zzss..
)";
constexpr std::string_view respirator = R"(
..3433..
.343322.
.3322221
.32zssss
.2eEe#Ee
..1tttxx
...ttt..
)";
constexpr std::string_view hunter_hat = R"(
...3443..
..343322.
..ttttttt
333322221
.3ss#s#s.
..zsssss.
...zzss..
)";
constexpr std::string_view skull = R"(
..sSSs..
.sSSSss.
.sSsssss
.ss##s##
.zs##s##
..zsssz.
...zs#s.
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
)", R"(
...pqqr...
..ppqqqr..
..pp.qqr..
..kk..qr..
..k...oooo
)", R"(
...qqrp...
...qqrpp..
...qqr.pkk
...qqr..k.
...oooo...
)", R"(
...qqppp..
..qqr.ppp.
.qqr...pp.
ooq.....kk
oo......kk
)", R"(
...qqpp...
..qqrppp..
..qqr.pp..
..oo...p..
..o....kkk
)", R"(
...ppqqr..
...pppqqr.
...ppp.qoo
...pp...o.
...kkkk...
)"};

struct look {
    std::string_view name;                 // the sprites are s_NAME_idle, _run, _dead
    std::string_view head;
    const ramp& head_colours;
    const ramp& jacket_colours;
    const ramp& trousers_colours;
    std::string_view over;
    const ramp& over_colours;
    rgba badge = clear;                    // scarf, mask, hat band
    const ramp& lens = lamp;
    const ramp& skin_colours = skin;
    std::string_view torso = jacket;
};

const look looks[] = {
    {"pg1", bare, bark, paint, wool, scarf, khaki, rust[4]},
    {"bandit_novice", balaclava, wool, leather, wool, straps, khaki, crimson[4]},
    {"hunter", hood, khaki, khaki, olive, straps, leather},
    {"green_army", helmet, olive, olive, olive, vest, moss},
    {"green_army_officer", cap, olive, olive, olive, straps, leather, crimson[4]},
    {"barman", bearded, rust, linen, wool, apron, crimson},
    {"medic", bald, bark, linen, blue, nothing, linen, crimson[4], lamp, skin, coat},
    {"networker", cap, wool, blue, wool, straps, steel},
    {"capotreno", cap, blue, blue, wool, nothing, brass, brass[4], lamp, skin, coat},
    {"trader", fur_hat, fur, rust, wool, vest, khaki, fur[5]},
};

legend colours_of(const look& l)
{
    const ramp& j = l.jacket_colours;
    const ramp& h = l.head_colours;
    const ramp& t = l.trousers_colours;
    const ramp& o = l.over_colours;
    const ramp& s = l.skin_colours;
    return {{"1", h[1]}, {"2", h[2]}, {"3", h[3]}, {"4", h[4]}, {"z", s[3]}, {"s", s[4]}, {"S", s[5]}, {"a", j[1]}, {"b", j[2]}, {"c", j[3]},
        {"d", j[4]}, {"p", t[1]}, {"q", t[2]}, {"r", t[3]}, {"o", leather[2]}, {"k", leather[1]}, {"v", o[2]}, {"w", o[3]}, {"x", o[4]},
        {"e", l.lens[4]}, {"E", l.lens[6]}, {"t", l.badge.a ? l.badge : steel[3]}};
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
    c.draw(picture(colours, l.head), 4, 1 + sink);
    return c;
}

canvas edged(canvas c)
{
    c.outline();
    return c;
}

canvas lying(const look& l)
{
    canvas c(24, 16);
    c.disk(13, 10, 9, 4.5, blood[1]);
    c.disk(12, 10, 6, 3, blood[2]);
    canvas person(24, 16);
    person.draw(body(l, standing, 0).turned(1), 2, 0);
    person.outline();
    c.draw(person, 0, 0);
    return c;
}

}

void people(album& art)
{
    art.draw("s_shadow", [](canvas& c, int) { c.disk(7, 3, 7, 3, white); });

    for (const look& l : looks) {
        const std::string name = "s_" + std::string(l.name);
        std::vector<canvas> idle, run;
        for (int frame = 0; frame < 4; ++frame)
            idle.push_back(edged(body(l, standing, frame >= 2)));
        for (int frame = 0; frame < 6; ++frame)
            run.push_back(edged(body(l, running[frame], frame >= 3)));
        art.draw(name + "_idle", idle);
        art.draw(name + "_run", run);
        art.draw(name + "_dead", lying(l));
    }
}
