// Boulders and stones that lie about in woods and bogs. Every frame is another one.

#include "album.h"
#include "outcrops.h"

namespace rocks {

namespace {

// A little paler than the floor of a wood, so that one sees what one would stumble over.
constexpr ramp grey = shaded(faded(stone, khaki, 0.38), 0.15), old_moss = shaded(moss, 0.5);

void draw_rock_in_soil(canvas& c, int form)
{
    draw_rock(c, form, {grey, old_moss, c.random(0.1, 0.5)});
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

void draw(album& art)
{
    constexpr int variants = 12, with_crystals = 4;  // these come last
    art.draw("s_rock_small", [](canvas& c, int frame) { draw_rock_in_soil(c, frame); }).count(variants);
    art.draw("s_rock_big",
           [](canvas& c, int frame) {
               draw_rock_in_soil(c, frame);
               if (frame == 3)
                   mark_trail(c);
               if (frame >= variants - with_crystals)
                   split_with_crystals(c, {grey, old_moss, 0.3});
           })
        .count(variants);
}

}
