/*
 * Builds people from small text grids, whose letters a legend made from the look turns into
 * colours. The public functions for the living choose legs, arm positions and a sinking of the
 * shoulders, and pass these as a bearing to `figure`, which stacks the parts from back to front
 * and outlines the result once. The dead come from whole-body grids instead, split into clothes
 * and head so that the head can have colours of its own. Frame numbers index the tables unchecked,
 * so callers must stay within the length of each animation.
 */
#include "figure.h"

#include <string>

namespace wardrobe {

namespace {

// Columns and rows of the canvas at which trunk and legs begin. The legs stay at `hips` even when
// the shoulders sink.
constexpr int grid_left = 2, shoulders = 8, hips = 14;

// --- legs

constexpr std::string_view legs_together = R"(
...qrrqqp...
...rrq.qp...
...rq..qp...
...Oo..ok...
...OOo.ook..
)";
constexpr std::string_view legs_apart = R"(
..qrrqqqqp..
..rrq..qqp..
..xxw..wwv..
..Ooo..ook..
.OOOo..oook.
)";
constexpr std::string_view legs_running[] = {R"(
...pqrrq....
..ppp.rrrq..
.kpp....rq.O
kk......OOO.
k........o..
)",
    R"(
....qrrq....
.kkpppqrq...
.k.pp..rq...
.......Oo...
.......OOo..
)",
    R"(
....rrqpp...
....rrq.qp..
...rrq.kpp..
...Oo..kk...
...OOo......
)",
    R"(
...qrrqpp...
..rrq..ppq..
.Orq....pq.k
OO......kok.
o........k..
)",
    R"(
....rrqp....
.OOrrrqpp...
.o.rq..qp...
.......ok...
.......ook..
)",
    R"(
....pqrrr...
....ppq.rq..
...ppp.Orq..
...ok..OO...
...ook......
)"};

// --- arms, which swing against the legs

enum swing { back, hanging, forward, holding };
// One entry for each running frame. The values of `swing` also index both tables of arms, so their
// order must match the enum.
constexpr swing near_swings[] = {back, hanging, forward, forward, hanging, back};

// The shoulder is in columns 3 and 4.
constexpr std::string_view near_arms[] = {R"(
...dd
.ddcbi
dcbii
cb
Ss
)",
    R"(
...dd
..ddci
..dci
..cbi
..Ss#
..sz
)",
    R"(
...dd
...dcci
...idci.Ss
....iccbsz
.....iiii
)",
    R"(
...dd
..ddci
..dci
..cbi
)"};
// The shoulder is in column 0.
constexpr std::string_view far_arms[] = {"b\na", R"(
b
ab
ib
ib
#sz
.z
)",
    R"(
b
ab.s
ibbz
.aa
)",
    "b\nab\nib\nib"};

// --- builds

struct frame_of_body {
    std::string_view trunk;
    // When empty, a runner keeps the ordinary trunk.
    std::string_view flying = {};  // the trunk of a runner, where the hem moves
    std::string_view cape = {};    // over the arms
    int broad = 0;                 // how far the arms stand off
    int head_forward = 0, head_down = 0;
    std::string_view legs = legs_together;
};

// In the order of `build`.
// clang-format off
const frame_of_body builds[] = {
    {.trunk = R"(
...cddccb...
...cdccbb...
...ccccba...
...bccbba...
...ooOyok...
...bcbbaa...
)"},
    {.trunk = R"(
...cddccb...
...cdccbb...
...ccbba....
...bcbba....
...oOyok....
....rqqp....
)", .head_forward = 1},
    {.trunk = R"(
..cdddccbb..
..cddcccbb..
..ccccccba..
..bccccbba..
...oOOyok...
...bcbbaa...
)", .cape = R"(
.xx.......w.
xxxw.....wwv
wwwv......vv
)", .broad = 1, .legs = legs_apart},
    {.trunk = R"(
...cddccb...
..cdddccbb..
..cddccccbb.
..ccccccbba.
..oooOOyook.
...bccbbaa..
)", .broad = 1},
    {.trunk = R"(
..dcddccbc..
...cdcibb...
...cccibb...
...bccibb...
...ooOyok...
..cdcbibba..
..cdcb.bba..
.cdcb...baa.
.bcb.....a..
)", .flying = R"(
..dcddccbc..
...cdcibb...
...cccibb...
...bccibb...
..cooOyok...
cdddcbiba...
.bccb...a...
..ba........
)"},
    {.trunk = R"(
...cddccb...
...cdccbb...
...cdcbba...
...cdcbba...
...wxwwvv...
..cdcbcwba..
..cdcbcwba..
..dccbcbba..
.cdcbbcbaba.
.cc.bab.aba.
.b...a...a..
)", .flying = R"(
...cddccb...
...cdccbb...
...cdcbba...
..ccdcbba...
..cwxwwvv...
cddccbcwba..
.cccbccwba..
ccbbcbbbaa..
.b.ba.ba.a..
)"},
    {.trunk = R"(
...cddccb...
..ccdccbbb..
..cdcbcbba..
..bccbcbaba.
..cbcdbcba..
.cdbccbabba.
.c.bcb.ab.a.
...b....a...
)", .cape = R"(
x.xxw...ww.v
.xxwxw.wwvv.
xw.wv...v.vv
w..v.......v
)"},
    {.trunk = R"(
..cddc......
.cddcccb....
..cccbbba...
..bSzSzba...
...zSzba....
...b.qba....
)", .head_forward = 2, .head_down = 2},
};
// clang-format on

legend colours_of(const look& l)
{
    const ramp& j = l.jacket_colours;
    const ramp& h = l.head_colours;
    const ramp& t = l.trousers_colours;
    const ramp& o = l.over_colours;
    const ramp& s = l.skin_colours;
    // Each letter of the grids stands for one step of a ramp, so the same grid serves every look.
    // A badge with an alpha of 0 counts as none and gives way to steel.
    return {{"1", h[1]}, {"2", h[2]}, {"3", h[4]}, {"4", h[5]}, {"z", s[3]}, {"s", s[4]}, {"S", s[5]}, {"i", j[1]}, {"a", j[2]},
        {"b", j[3]}, {"c", j[4]}, {"d", j[5]}, {"p", t[2]}, {"q", t[3]}, {"r", t[4]}, {"O", leather[3]}, {"o", leather[2]},
        {"k", leather[1]}, {"v", o[2]}, {"w", o[3]}, {"x", o[5]}, {"y", brass[4]}, {"e", l.lens[4]}, {"E", l.lens[6]},
        {"t", l.badge.a ? l.badge : steel[3]}, {"B", blood[3]}};
}

struct bearing {
    std::string_view legs;
    swing near_arm, far_arm;
    // In rows. Trunk, arms, cape and head move down by it, and the legs do not, which makes the
    // body breathe or bob over still soles.
    int sink;
    bool running;
};

canvas figure(const look& l, const bearing& b)
{
    // Indexed by the value of `build`, so a new build needs its entry at the same position.
    const frame_of_body& body = builds[int(l.shape)];
    const legend colours = colours_of(l);
    const int top = shoulders + b.sink;
    canvas c(16, 20);
    const auto put = [&](std::string_view grid, int x, int y) { c.draw(picture(colours, grid), x, y); };
    // The order is the depth: legs and far arm lie behind the trunk, the near arm in front of it,
    // then the cape over the arms and the head over everything.
    put(b.legs, grid_left, hips);
    // A broad build moves this arm one column outward, except when it swings forward. The near arm
    // does the same on its side, except when it swings back.
    put(far_arms[b.far_arm], 11 + body.broad * (b.far_arm != forward), top);
    put(b.running && !body.flying.empty() ? body.flying : body.trunk, grid_left, top);
    // The stooped trunk takes nothing over it.
    if (l.shape != build::stooped)
        put(l.over, grid_left, top);
    put(near_arms[b.near_arm], 1 - body.broad * (b.near_arm != back), top);
    put(body.cape, grid_left, top - 1);
    put(l.head, grid_left + body.head_forward, 1 + b.sink + body.head_down);
    // A hem ends at the soles, however low the shoulders are.
    for (int x = 0; x < c.width(); ++x)
        c.set(x, c.height() - 1, clear);
    // Comes after the bottom row was cleared, which leaves the edge room below the soles, and
    // after all parts, so that no line runs between them.
    c.outline();
    return c;
}

// --- the dead: H and G are the back of the head, F the face

constexpr std::string_view on_the_back = R"(
...........Ss.........
...........dc.........
............dc........
.O..........dc........
.OOrrr...cddcc.HHH....
..o.qrrrocwxxwiFFHH...
......qqycwwBBiF#FG...
....rrqqobvBBbiFFFG...
...rqp.pobbbBa.zzG....
.Orq.....aiiba........
OOo........cb.........
.o.......Scb..........
.........s............
)";
constexpr std::string_view on_the_face = R"(
......................
...................Ss.
................ddcs..
..............ddc.....
.........cddddci.HH...
O...rrrrocwxxwciHHHG..
OOrrrqqqocwBBwbiHHGG..
.o..ppppobvBBvbzGGGG..
.....rqqobbbBba.zz....
..Orrqp..iicba........
.OOqp..Ssccb..........
.o.....s..............
)";
constexpr std::string_view doubled_up = R"(
......................
......................
........cdddc.........
......ocdwxxwc..HH....
.....rocwwwwdciHHHG...
....rrqobvBidciHFFG...
....rrqppaBBidczF#F...
.....rrrq.B..dc.zF....
..O.ppqrrq....cdSs....
..OOrrrqq..ab...s.....
.kk.pp......bsz.......
.k....................
)";

// How many rows of a head are a hat that rolls away; 0 for what stays on.
int hat_rows(std::string_view head)
{
    // The comparison is by text, so a head counts as a hat only if its grid equals one of these
    // exactly.
    return head == helmet || head == hunter_hat || head == top_hat ? 5
        : head == cap || head == fur_hat                           ? 4
        : head == beret                                            ? 3
                                                                   : 0;
}

}

canvas standing_figure(const look& l, int frame)
{
    const swing arms = l.shape == build::stooped ? forward : hanging;
    // The comparison becomes the sinking: 0 rows in frames 0 and 1, one row from frame 2 on.
    return figure(l, {builds[int(l.shape)].legs, arms, arms, frame >= 2, false});
}

canvas running_figure(const look& l, int frame)
{
    const swing near = near_swings[frame];
    if (l.shape == build::stooped)
        return figure(l, {legs_running[frame], forward, forward, frame >= 3, true});
    // Subtracting mirrors the swing: back (0) gives forward (2), and hanging (1) stays hanging.
    // This works for the first three values only, not for `holding`.
    return figure(l, {legs_running[frame], near, swing(forward - near), frame >= 3, true});
}

canvas armed_figure(const look& l, int frame, bool running)
{
    const std::string_view legs = running ? legs_running[frame] : builds[int(l.shape)].legs;
    // The holding arms have no hands; the forearm is a picture of its own, so that it can be drawn
    // apart from the body. The shoulders sink from frame 3 on when running, else from frame 2.
    return figure(l, {legs, holding, holding, frame >= (running ? 3 : 2), running});
}

canvas forearm(const look& l, int frame)
{
    // Sleeve and hand have the same size of 10 x 4, so both can be placed at the same point.
    constexpr std::string_view sleeve = "...iiiii..\n.dcccccci.\n.cbbbbbba.\n.########.";
    constexpr std::string_view hand = "..........\n.Ss.......\n.sz.......\n.##.......";
    return picture(colours_of(l), frame == 0 ? sleeve : hand);
}

canvas fallen_figure(const look& l, bool in_blood)
{
    // The name decides the pose, so a person lies the same way each time: a seed of 7 leaves 1,
    // the one on the face.
    const std::string_view grid = std::array{on_the_back, on_the_face, doubled_up}[seed_of(l.name) % 3];
    const int hat = hat_rows(l.head);
    // A head whose grid has a letter for lenses is masked, and shows lens colour in place of the
    // face.
    const bool masked = l.head.find_first_of("eE") != l.head.npos;
    // Under a hat the ramp of the head belongs to the hat, so the hair becomes bark; a bald head
    // takes the skin.
    const ramp& hair = hat ? bark : l.head == bald ? l.skin_colours : l.head_colours;
    const legend colours = colours_of(l);

    // Both start as full copies, and each letter is then blanked in the one where it does not
    // belong: an H in the clothes, a d in the head. Line breaks stay in both, so the two still fit
    // together.
    std::string clothes(grid), head(grid);
    for (std::size_t i = 0; i < grid.size(); ++i)
        if (grid[i] != '\n')
            (std::string_view("HGF").find(grid[i]) == grid.npos ? head : clothes)[i] = '.';
    canvas person(24, 16);
    // The offset of 1 leaves a margin for the outline.
    person.draw(picture(colours, clothes), 1, 1);
    person.draw(picture({{"H", hair[4]}, {"G", hair[2]}, {"F", masked ? l.lens[2] : l.skin_colours[5]}}, head), 1, 1);
    person.outline();

    canvas c(24, 16);
    // The pool goes on a second canvas, so that the outline follows the person and not the blood.
    if (in_blood) {
        c.disk(13, 10.5, 7, 3.5, blood[1]);
        c.disk(15, 12.5, 5, 2.6, blood[2]);
        c.box(5, 14, 2, 1, blood[2]);
    }
    c.draw(person, 0, 0);
    // A beret rolls away as a flat shape of two rows, other hats as one of three.
    if (hat && in_blood)
        c.draw(with_edge(picture(colours, hat == 3 ? ".344.\n33332" : ".343.\n.3332\n22222")), 17, 11);
    return c;
}

}
