// Blocks of flats, the hotel and whatever else in the city was cast in panels. They came out of the same moulds, but each was
// painted, furnished and ruined in its own way. Houses that stand wall to wall keep their common end whole.

#include "album.h"
#include "facades.h"
#include "growth.h"
#include "rooftops.h"
#include "ruins.h"
#include "storeys.h"
#include "weathering.h"

namespace blocks_of_flats {

namespace {

// Each takes a basic ramp and draws it towards linen or stone by the given share. They are
// constants of compile time, so the table below can use them whatever the order in which globals
// are set up.
constexpr ramp ochre = faded(brass, linen, 0.4), rose = faded(flesh, linen, 0.35), sky = faded(blue, linen, 0.3),
               mint = faded(moss, linen, 0.4), chalk = faded(linen, stone, 0.35), slate = faded(wool, stone, 0.5),
               teal = faded(paint, linen, 0.2), clay = faded(rust, linen, 0.35), raspberry = faded(crimson, stone, 0.4),
               cornflower = faded(blue, stone, 0.35), mustard = faded(brass, stone, 0.45);

// One row of the table, which is one frame of a sprite. The rows fill the fields by position, so a
// new field belongs at the end, and a row that needs a late field writes `{}` or the default for
// those before it.
struct block_of_flats {
    std::string_view name;
    panel_front front;
    // A reference, so the ramp has to live as long as the table.
    const ramp& roof = stone;
    int fallen = 0;                 // storeys that have come down at the right end, or at the left if below 0
    std::string_view letters = {};  // on the roof
    std::string_view shops = {};    // their names, with a bar between them
    int door = -1;                  // px from the left edge, where the game puts the way in
    // Clusters of crystal along the foot of the wall.
    bool crystals = false;
};

using enum pattern;
// Several rows of one name are its frames.
// clang-format off
const block_of_flats blocks[] = {
    {"s_city_block_A_1", {ochre, chalk, linen, bands, ".wlgllglw.", 4, 3}, wool},
    {"s_city_block_A_1", {slate, raspberry, linen, columns, "lwswlwswl"}, stone, -2},
    {"s_city_block_A_1", {chalk, teal, steel, zigzag, "wwwgwwgwww"}, old_tar},
    {"s_city_block_A_2", {chalk, sky, linen, chequered, "llllllll"}, stone},
    {"s_city_block_A_2", {brick, linen, linen, columns, "2lwswlw"}, steel},
    {"s_city_block_A_2", {mint, linen, linen, bands, "WWlWWlWW"}, wool, 2},
    {"s_city_block_B_2", {rose, linen, linen, columns, "lwswlwswl", 4, 3}, stone, -2},
    {"s_city_block_B_2", {sky, cornflower, linen, steps, "wwwgwwgwww"}, wool},
    {"s_city_block_B_3", {teal, linen, linen, plain, "bwsbwbswb."}, old_tar, 2},
    {"s_city_block_B_3", {clay, linen, linen, bands, "wlwswl3"}, stone},
    {"s_city_block_B_3", {chalk, mustard, stone, chequered, "WWlWWlWW", 3, 2}, steel},
    {"s_city_block_B_4", {sky, linen, steel, columns, ".wlgllglw."}, stone, -2},
    {"s_city_block_B_4", {linen, raspberry, linen, zigzag, "wwwgwwgwww"}, old_tar},
    {"s_city_block_B_5", {mint, linen, linen, columns, "lwswlwswl", 5, 3}, wool},
    {"s_city_block_B_5", {brick, ochre, linen, plain, "bwsbwbswb."}, stone, 2},
    {"s_city_block_B_5", {chalk, olive, linen, bands, "llllllll"}, steel},
    {"s_city_block_random_18x18", {teal, linen, linen, columns, "wlwslwwlswlw", 5, 4}, stone, 0, "PEACE TO ALL"},
    {"s_city_block_random_18x18", {ochre, brick, linen, steps, "wlwslwwlswlw"}, wool, 2},
    {"s_city_block_B_1", {rose, linen, linen, columns, "lwslwwlswlslwslwwlswl", 15, 4}, stone, 2, {}, {}, 246},
    {"s_city_block_market_1", {ochre, linen, linen, bands, ".lwlglwl."}, old_tar, 0, "MARKET", "MEAT|BREAD", 112},
    {"s_city_block_market_2", {chalk, olive, linen, columns, "bwbwbwbwbw"}, stone, 0, {}, "MILK|FISH|KEYS"},
    {"s_city_block_cafe_2", {sky, linen, linen, chequered, "WWlWWlWW"}, wool, 0, {}, "RADIO|WATCHES"},
    {"s_city_hotel_1", {linen, teal, linen, bands, "WWWWWWW"}, stone, -2, {}, "BAR|BARBER"},
    {"s_city_hotel_2", {teal, linen, linen, columns, "llllllll"}, wool, 0, "HOTEL", "HOTEL MORVAST"},
    {"s_city_hotel_3", {linen, teal, linen, bands, "WWWWWWW", 3, 3}, stone, 0, {}, "FLOWERS|BILLIARDS"},
    {"s_city_block_school", {chalk, ochre, linen, bands, "1WWWsWWW2"}, old_tar, 0, "SCHOOL 3", {}, 168},
    {"s_zaton_grattacielo", {khaki, rose, stone, columns, "wlwswlw", 1, 3}, stone, 2},
    {"s_zaton_grattacielo", {slate, sky, linen, zigzag, "bbwsbbw"}, wool},
    {"s_zaton_grattacielo_12x12", {olive, linen, linen, bands, "lwlslwlw"}, old_tar},
    {"s_zaton_grattacielo2", {brick, linen, linen, plain, "bbwsbbw"}, stone, -2},
    {"s_zaton_grattacielo2_12x12", {clay, linen, stone, columns, "bbgbbgbb", 4, 2}, wool},
    {"s_zaton_grattacielo_broken", {chalk, brick, stone, columns, "wlwswlw", 2, 4}, stone, 3},
    {"s_zaton_ospedale", {linen, teal, linen, bands, "WwswwW"}, wool, 0, "HOSPITAL"},
    {"s_zaton_polizia", {cornflower, linen, linen, bands, "wWwswWw"}, stone, 0, "POLICE"},
    {"s_city_block_infestated", {slate, olive, stone, columns, "lwswlwswl", 6, 4}, old_tar, -3, {}, {}, -1, true},
    {"s_zaton_negozi", {mint, linen, linen, columns, "wlwswlw"}, stone, 0, {}, "SHOES|TOYS"},
};
// clang-format on

void draw_shops(canvas& c, std::string_view names, int door)
{
    // One bar parts two names, so "MEAT|BREAD" makes two shops of equal width. Pixels left over by
    // the division stay at the right end.
    const int count = 1 + int(std::ranges::count(names, '|')), width = c.width() / count;
    for (int i = 0; i < count; ++i) {
        const std::size_t end = names.find('|');
        int left = i * width + 4, right = left + width - 8;
        // The way in takes the px from door - 10 to door + 26, and a shop that meets it gives way.
        // On a canvas 256 px wide with the door at 112, the first shop would reach from 4 to 124
        // and now ends at 102, and the second would begin at 132 and now begins at 138.
        if (door >= 0 && left < door && right > door - 10)
            right = door - 10;
        else if (door >= 0 && left >= door - 10 && left < door + 26)
            left = door + 26;
        // The seed comes from the names that are still to be drawn, this one included, so a change
        // to a later name also changes the seed of the shops before it.
        shop_front(c, left, c.height(), right - left, names.substr(0, end), shop_colours(seed_of(names) + std::uint32_t(i)));
        // The last name has no bar after it and uses up the rest.
        names.remove_prefix(end == names.npos ? names.size() : end + 1);
    }
}

// Paints one frame from the wall upwards, then ruins it, then adds what stands in front. The order
// matters, since each step paints over or changes what the earlier ones have left.
void draw_block(canvas& c, const block_of_flats& look)
{
    constexpr int far = panel_roof_far;
    const int eaves = panel_eaves(c);
    draw_panels(c, eaves, look.front, look.door);
    climbing_ivy(c, c.height() - eaves, 0.4);
    cluttered_roof(c, far, eaves, tar_paper(look.roof, c.seed()), look.front.trim);
    // The ruin is one room wider than the number of fallen storeys: with -2, three rooms at the
    // left end are left out of the roof's edge. The sign only chooses the end.
    const int ruin = look.fallen ? (std::abs(look.fallen) + 1) * ruined_room : 0;
    const int left = look.fallen < 0 ? ruin : 0, right = c.width() - (look.fallen > 0 ? ruin : 0);
    if (look.letters.empty()) {
        skyline(c, left, right, far, look.front.trim);
    } else {
        // Letters take the place of the skyline, so that nothing else stands among them. They are
        // centred on the whole width and not on the part that still stands; the rows with letters
        // have no fallen end.
        crumble(c, left, right, far, look.front.trim);
        roof_letters(c, c.width() / 2, far, look.letters, crimson[4]);
    }
    // This comes after the roof and its edge, so that the break goes through them too, but before
    // the shops, which are painted over the result.
    if (look.fallen)
        break_off(c, far, eaves, std::abs(look.fallen), look.fallen > 0);
    if (!look.shops.empty())
        draw_shops(c, look.shops, look.door);
    // Only what is painted so far gets duller. Grass, entrance and crystals follow and keep their
    // full colours.
    dull(c);
    grass_at_the_wall(c);
    if (look.door >= 0)
        entrance(c, look.door, c.height(), wood);
    // One cluster for every 44 px, the first at 20, each with its foot at a random height near the
    // lower edge.
    if (look.crystals)
        for (int x = 20; x < c.width(); x += 44)
            crystal_cluster(c, x, c.height() - c.random_whole(0, 50), c.random(14, 30));
}

}

// Draws each run of neighbouring rows with the same name as one sprite, with the rows as its
// frames in the order of the table. The three rows of s_city_block_A_1 thus become three frames.
// Rows of one name have to stay together, or the name would be drawn once for each run.
void draw(album& art)
{
    for (auto row = std::begin(blocks); row != std::end(blocks);) {
        // The search starts at `row` itself, which matches its own name, so `next` lies at least
        // one further and the loop moves on.
        const auto next = std::find_if(row, std::end(blocks), [&](const block_of_flats& b) { return b.name != row->name; });
        art.draw_each(row->name, std::span(row, next), draw_block);
        row = next;
    }
}

}
