// What lies in the inventory: one cell is 16 px. Drawn as grids of letters, without their edge; `item` adds it.

#include "album.h"

namespace {

// Sets the picture into the middle of the item's cells and draws the edge around it.
void item(album& art, std::string_view id, const canvas& drawn)
{
    art.draw("s_item_" + std::string(id), [drawn](canvas& c, int) {
        c.draw(drawn, (c.width() - drawn.width()) / 2, (c.height() - drawn.height()) / 2);
        c.outline();
    });
}

}

void items(album& art)
{
    const legend food{{"0123456", wood}, {"abcdefg", rust}, {"w", linen[5]}};
    item(art, "bread", picture(food, R"(
...44555....
.4455665554.
445655566554
455566555544
345555555443
334444444433
.2333333322.
)"));

    const legend cloth{{"0123456", linen}, {"r", crimson[4]}, {"R", crimson[3]}};
    item(art, "bandage", picture(cloth, R"(
..345655..
.35666554.
3566r65543
356rrR5543
3466R65432
2455554432
.23444332.
..222222..
)"));
}
