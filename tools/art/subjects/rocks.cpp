// Boulders and stones that lie about in woods and bogs. Every frame is another one.

#include "album.h"
#include "boulders.h"

namespace {

using enum boulder_form;

// A little paler than the floor of a wood, so that one sees what one would stumble over.
constexpr ramp grey = shaded(faded(stone, khaki, 0.38), 0.15), old_moss = shaded(moss, 0.5);

const std::vector<pile> large{
    {{0.06, 0.94, 0.9, 0.94, worn}, {0, 1, 0.32, 0.34, worn}},
    {{0, 0.84, 0.6, 0.68, worn}, {0.36, 0.94, 0.64, 0.94, worn}, {0.1, 1, 0.46, 0.4, worn}},
    {{0.2, 0.92, 0.8, 0.92, block}, {0, 0.96, 0.46, 0.6, worn}},
    {{0, 0.94, 0.76, 0.86, block}, {0.56, 0.9, 0.44, 0.56, worn}, {0.4, 1, 0.4, 0.34, worn}},
    {{0.04, 0.97, 0.94, 0.9, worn}, {0.6, 1, 0.4, 0.4, worn}, {0, 0.98, 0.24, 0.3, worn}},
    {{0, 0.94, 0.62, 0.94, pointed}, {0.44, 0.96, 0.56, 0.66, worn}},
};
const std::vector<pile> small{
    {{0.04, 0.96, 0.9, 0.96, worn}, {0.6, 1, 0.4, 0.46, worn}},
    {{0, 0.92, 0.62, 0.92, worn}, {0.4, 1, 0.6, 0.66, worn}},
    {{0.3, 0.94, 0.7, 0.94, pointed}, {0, 1, 0.56, 0.62, worn}},
    {{0, 0.9, 0.5, 0.66, worn}, {0.3, 0.97, 0.7, 0.97, worn}, {0, 1, 0.42, 0.5, worn}},
    {{0.1, 0.8, 0.7, 0.8, worn}, {0, 1, 0.54, 0.6, worn}, {0.46, 1, 0.54, 0.66, worn}},
    {{0, 0.96, 0.8, 0.96, pointed}, {0.5, 0.98, 0.5, 0.56, worn}},
};

void draw_rock(canvas& c, const std::vector<pile>& all, int form)
{
    draw_pile(c, all, form, {grey, old_moss, c.random(0.15, 0.4)});
    lay_on_soil(c, c.height() / 2);
}

// Red between white: people once walked here for pleasure.
void mark_trail(canvas& c)
{
    for (int x = 8; x < 13; ++x)
        for (int y = 16; y < 22; ++y)
            c.tint(x, y, y / 2 == 9 ? crimson[4] : linen[5], 0.7);
}

}

void rocks(album& art)
{
    constexpr int variants = 12, with_crystals = 4;  // these come last
    art.draw("s_rock_small", [](canvas& c, int frame) { draw_rock(c, small, frame); }).count(variants);
    art.draw("s_rock_big",
           [](canvas& c, int frame) {
               draw_rock(c, large, frame);
               if (frame == 3)
                   mark_trail(c);
               if (frame >= variants - with_crystals)
                   split_with_crystals(c, {grey, old_moss, 0.3});
           })
        .count(variants);
}
