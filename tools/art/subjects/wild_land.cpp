// The large forms of wild land: glades of tall grass, floors of fern and moss, and what becomes of both where the soil is
// poisoned.

#include "album.h"
#include "growth.h"
#include "weathering.h"

#include <array>

namespace {

// For a tall look, petal is the colour of the flowers. For a low one it also acts as a switch:
// low_plant takes a petal that isn't clear as the sign of a withered floor, and draws fallen
// leaves mixed from it. A low look that should stay green must therefore keep a clear petal.
struct carpet_look {
    rgba base;
    ramp plants;  // steps 2 to 4
    rgba petal;   // clear where nothing is in flower
    bool is_tall;
};

constexpr ramp fern = faded(pine, moss, 0.25), golden = faded(birch, brass, 0.3), hay = faded(khaki, brass, 0.5),
               litter = faded(bark, rust, 0.4), heath = faded(moss, rust, 0.12), late = faded(brass, birch, 0.45);

constexpr rgba floor_of_ferns = mix(mix(moss[2], pine[3], 0.55), birch[2], 0.25),
               dead_leaves = mix(mix(bark[3], brass[3], 0.2), rust[3], 0.2);

// A thicket's floor, the same where it is withered, a glade, and straw: for the mall, the camp and the industrial area.
const std::array<carpet_look, 12> looks{{
    {floor_of_ferns, fern, clear, false},
    {dead_leaves, litter, mix(rust[4], brass[4], 0.3), false},
    {mix(mix(birch[3], birch[4], 0.2), moss[3], 0.12), golden, linen[4], true},
    {mix(mix(brass[3], birch[4], 0.35), khaki[3], 0.2), hay, clear, true},

    {mix(floor_of_ferns, moss[3], 0.25), fern, clear, false},
    {mix(dead_leaves, rust[3], 0.15), litter, brass[4], false},
    {mix(mix(birch[3], brass[3], 0.36), moss[3], 0.12), late, crimson[4], true},
    {mix(mix(brass[3], rust[3], 0.25), khaki[3], 0.42), hay, clear, true},

    {mix(mix(floor_of_ferns, birch[2], 0.25), earth[2], 0.15), heath, clear, false},
    {mix(dead_leaves, stone[2], 0.4), litter, rust[4], false},
    {mix(mix(birch[3], moss[4], 0.3), moss[3], 0.15), faded(birch, moss, 0.4), mix(flesh[4], violet[4], 0.4), true},
    {mix(mix(rust[3], khaki[3], 0.5), brass[3], 0.2), faded(hay, rust, 0.25), clear, true},
}};

// A frame number holds both look and variant. Carpet frame 22 is look 22 / 4 = 5 at fullness 22 %
// 4 = 2, and an edge frame is split by 2 in the same way. Twelve looks thus serve carpet frames 0
// to 47 and edge frames 0 to 23; a higher number would read past the table.
constexpr int variants = 4, edges = 2;

void blade(canvas& c, int x, int y, int tall, const carpet_look& look, bool leans)
{
    // Row y is the ground under the blade, and the stalk takes the rows above it: with y 10 and
    // tall 4, rows 6 to 9. The tip lies beside the top pixel, so the blade seems to bend.
    c.box(x - 1, y, 3, 1, mix(look.base, look.plants[2], 0.6));
    c.box(x, y - tall, 1, tall, look.plants[3]);
    c.set(x + (leans ? 1 : -1), y - tall, look.plants[4]);
}

// Ferns and ivy have leaves on both sides of a stalk. Where they are dead, fallen leaves lie instead.
void low_plant(canvas& c, int x, int y, const carpet_look& look, int kind)
{
    constexpr std::array<std::string_view, 4> living{
        ".l.l.\nlmlml\n.mdm.\n..d..", "l...l\nml.lm\n.mlm.\n..d..", ".ll.\nlmml\n.mmd\n..d.", "..l..\n.lml.\nlm.ml\n.d.d."};
    constexpr std::array<std::string_view, 4> fallen{"ll.\n.ld\n", ".l\nld", "mm.\n.md", "m.\nmd"};
    const bool is_dead = look.petal.a != 0;
    const canvas leaves = picture({{"l", is_dead ? mix(look.petal, look.base, 0.35) : mix(look.plants[4], look.base, 0.4)},
                                      {"m", mix(look.plants[3], look.base, 0.4)}, {"d", mix(look.base, look.plants[0], 0.5)}},
        (is_dead ? fallen : living)[std::size_t(kind % 4)]);
    // The plant is centred on x and y, not stood on them. Shape goes by kind % 4 and the last
    // argument by kind % 3, so the pairs repeat after 12 kinds.
    c.draw(leaves, x - leaves.width() / 2, y - leaves.height() / 2, kind % 3 == 1);
}

void carpet(canvas& c, int frame)
{
    const carpet_look& look = looks[std::size_t(frame / variants)];
    const int fullness = frame % variants;
    constexpr double middle = 15.5;
    for (int i = 0; i < 3 + (look.is_tall ? 4 : 3) * fullness; ++i) {
        // The remainders scatter the plants without clumps, since 7 shares no factor with 19, nor
        // 5 with 17. Plant 3 gets 21 % 19 = 2 and 15 % 17 = 15, so it starts from x 8, y 23 before
        // chance moves it.
        const int x = 6 + i * 7 % 19 + c.random_whole(0, 2), y = 8 + i * 5 % 17 + c.random_whole(0, 2);
        if (look.is_tall)
            blade(c, x, y, 2 + fullness / 2, look, i % 2);
        else
            low_plant(c, x, y, look, i + frame);
        // The fullest tall variant has 15 blades, of which 1, 6 and 11 carry a flower. Its blades
        // are 3 high, so the petal at y - 4 sits just above the tip.
        if (look.is_tall && look.petal.a && fullness == variants - 1 && i % 5 == 1)
            c.box(x, y - 4, 2, 1, look.petal);
    }
    // The ground is laid after the plants, and this copy tells where they are: the base colour
    // goes just where the copy is empty.
    const canvas plants = c;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        // The rim wavers with the hills: where they give 0.5, it lies 10.7 + 1.8 = 12.5 pixels
        // from the middle.
        const double out = std::hypot(x - middle, y - middle) - 10.7 - 3.6 * hills(x, y, 6, c.seed());
        if (out > 0)
            return clear;
        const rgba drawn = plants.get(x, y);
        return drawn.a ? drawn : look.base;
    });
}

// A clump that hangs over the rim.
void edge_of_carpet(canvas& c, int frame)
{
    const carpet_look& look = looks[std::size_t(frame / edges)];
    for (int i = 0; i < 7 + 3 * (frame % edges); ++i) {
        const int x = 12 + c.random_whole(-8, 8), y = 14 + c.random_whole(-2, 2);
        if (look.is_tall) {
            blade(c, x, y, c.random_whole(4, 7), look, i % 2);
            if (look.petal.a && i % 3 == 1)
                c.box(x, y - 7, 2, 2, look.petal);
        } else {
            low_plant(c, x, y - i % 3, look, i + frame);
        }
    }
}

// Flowers of one kind on stalks of their own height: daisies, poppies and willowherb.
struct bloom {
    std::string_view shape;
    legend colours;
    ramp stalk;
    int tall;
    double fullness;
};
const std::array<bloom, 3> blooms{{
    {".w.\nwyw\n.v.", {{"w", mix(linen[4], birch[5], 0.3)}, {"v", mix(linen[3], birch[4], 0.5)}, {"y", brass[4]}}, golden, 3,
        0.55},
    {".rR.\nrRRr\n.dr.", {{"R", mix(crimson[4], fire[3], 0.45)}, {"r", mix(crimson[3], blood[4], 0.5)}, {"d", crimson[2]}}, late,
        4, 1},
    {".p.\n.P.\npP.\n.Pp\npPq\nqpq",
        {{"P", mix(flesh[4], violet[5], 0.35)}, {"p", mix(crimson[4], violet[4], 0.55)}, {"q", mix(crimson[3], violet[3], 0.5)}},
        faded(birch, moss, 0.5), 4, 0.8},
}};

void flower_field(canvas& c, int frame)
{
    constexpr int sizes = 3;
    const bloom& kind = blooms[std::size_t(frame / sizes)];
    const canvas flower = picture(kind.colours, kind.shape);
    // The three sizes scale a kind's fullness by 0.35, 0.65 and 0.95, so the fullest daisies come
    // to 0.55 * 0.95, about 0.52.
    const double full = kind.fullness * (0.35 + 0.3 * (frame % sizes));
    for (int y = 10; y < c.height() - 2; y += 4)
        for (int x = 4 + y / 4 % 2 * 3; x < c.width() - 4; x += 6) {
            const double out = std::hypot((x - 32) / 32.0, (y - 22) / 19.0), grown = hills(x, y * 1.4, 10, c.seed());
            // The same hills widen the patch and thicken it. At 0.5 the rim is at 0.85 of the
            // ellipse, and a flower is left out where speck exceeds full.
            if (out > 0.6 + 0.5 * grown || speck(x, y, c.seed()) > full + 0.5 * (grown - 0.5))
                continue;
            const int i = x + c.random_whole(-1, 1), j = y + c.random_whole(-1, 1);
            c.box(i - 1, j, 3, 1, kind.stalk[2]);
            c.box(i, j - kind.tall, 1, kind.tall, kind.stalk[3]);
            // The lowest row of the flower covers the top pixel of its stalk, so no gap opens
            // between them.
            c.draw(flower, i - 1, j - kind.tall - flower.height() + 1);
        }
}

}

void wild_land(album& art)
{
    art.draw("s_floor_flower_field", flower_field);
    art.draw("s_floor_carpet", carpet);
    art.draw("s_floor_carpet_edge", edge_of_carpet);
}
