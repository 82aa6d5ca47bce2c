// The dead city. Parts of one building share a letter and a look, because they stand side by side and must join.

#include "album.h"
#include "facades.h"
#include "ironwork.h"
#include "weathering.h"

#include <algorithm>

namespace {

// How the buildings of a letter look; the numbers pick among walls, roofs and colours.
block_look quarter(std::string_view kind, int height)
{
    const std::uint32_t seed = seed_of(kind);
    static const ramp* plasters[] = {&linen, &khaki, &paint, &brick, &stone, &earth};
    static const ramp* trims[] = {&stone, &linen, &brick, &steel};
    static const ramp* frames[] = {&linen, &paint, &wood, &steel};
    const ramp& colour = *plasters[seed % 6];
    block_look look{seed % 4 == 3 ? bricks(brick, seed) : plaster(colour, brick, seed), tar_paper(stone, seed + 1),
        *trims[seed / 7 % 4], *frames[seed / 31 % 4]};
    look.front = std::min(height - 50, 30 + 24 * std::max(2, height / 44));
    look.across = 20 + int(seed / 3 % 3) * 2;
    look.boarded = 0.16;
    look.broken = 0.3;
    look.lit = 0.012;
    look.shop = seed % 3 == 0;
    look.overgrown = 0.24;
    look.balconies = height > 120 ? 2 + int(seed / 5 % 3) : 0;
    return look;
}

constexpr ramp faded(const ramp& colour, const ramp& with, double share)
{
    ramp r = colour;
    for (std::size_t i = 0; i < 7; ++i)
        r.steps[i] = mix(colour.steps[i], with.steps[i], share);
    return r;
}
constexpr ramp ochre = faded(brass, stone, 0.55), rose = faded(flesh, stone, 0.5), sky = faded(blue, linen, 0.35);
constexpr ramp old_tar = faded(earth, stone, 0.6), mint = faded(moss, linen, 0.45), chalk = faded(linen, stone, 0.45);

// Blocks of flats were cast in the same moulds, but each was painted in its own way.
enum class pattern { plain, bands, chequered, stairwells };
struct flats {
    std::string_view name;
    const ramp &wall, &accent, &trim;
    pattern painted;
    int balconies;
    int burnt = -1;  // the storey, from above, in which it burned
};
// clang-format off
const flats blocks_of_flats[] = {
    {"s_city_block_A_1", ochre, chalk, linen, pattern::bands, 2},
    {"s_city_block_A_2", stone, chalk, linen, pattern::chequered, 0},
    {"s_city_block_B_1", chalk, rose, brick, pattern::stairwells, 3},
    {"s_city_block_B_2", rose, chalk, linen, pattern::plain, 2, 3},
    {"s_city_block_B_3", stone, brick, stone, pattern::bands, 0},
    {"s_city_block_B_4", sky, stone, steel, pattern::stairwells, 3},
    {"s_city_block_B_5", mint, chalk, linen, pattern::chequered, 2},
    {"s_city_block_random_18x18", paint, chalk, linen, pattern::stairwells, 3, 2},
    {"s_city_block_market_2", chalk, olive, olive, pattern::bands, 2},
    {"s_city_block_market_1", stone, ochre, linen, pattern::chequered, 3},
    {"s_zaton_grattacielo", khaki, rose, stone, pattern::stairwells, 2, 3},
    {"s_zaton_grattacielo_12x12", olive, chalk, linen, pattern::bands, 2},
    {"s_zaton_grattacielo2", brick, chalk, stone, pattern::plain, 2},
    {"s_zaton_grattacielo2_12x12", brick, ochre, stone, pattern::chequered, 3},
};
// clang-format on

void paint_flats(block_look& look, const flats& look_of, std::uint32_t seed)
{
    look.balconies = look_of.balconies;
    look.roof = tar_paper(*std::array{&stone, &wool, &steel, &old_tar}[seed % 4], seed + 1);
    look.wall = [&look_of, across = look.across, wall = plaster(look_of.wall, brick, seed),
                    accent = plaster(look_of.accent, brick, seed)](int x, int y) {
        constexpr int storey = 24, ledge = 9;
        const int column = x / (across * 2), row = (y + ledge + storey - 8) / storey, u = x % (across * 5);
        switch (look_of.painted) {
        case pattern::bands: return (y + ledge + storey - 8) % storey < 7 ? accent(x, y) : wall(x, y);
        case pattern::chequered: return (column + row) % 2 ? accent(x, y) : wall(x, y);
        case pattern::stairwells: return u < across * 2 ? accent(x, y) : wall(x, y);
        default: return wall(x, y);
        }
    };
}

// Every so many windows, a strip of glass bricks lights the stairs.
void stairwells(canvas& c, const block_look& look, const ramp& trim)
{
    const int eaves = c.height() - look.front, count = (c.width() - 8) / look.across;
    for (int i = 2; i < count; i += 5)
        c.each((c.width() - count * look.across) / 2 + i * look.across + 2, eaves + 6, look.across - 4, look.front - 12,
            [&](int x, int y) {
                const int brick_x = x / 4, brick_y = (y - eaves) / 5;
                if (x % 4 == 0 || (y - eaves) % 5 == 0)
                    return trim[2];
                const double fate = speck(brick_x, brick_y, c.seed());
                return fate < 0.25 ? ink : lamp[fate > 0.85 ? 2 : 1];
            });
}

// Six flats burned out, between two stairwells: windows without frames, and soot where the flames came out.
void burn(canvas& c, const block_look& look, int storey)
{
    const int count = (c.width() - 8) / look.across, wide = look.window_width, high = look.window_height;
    const int first = (c.width() - count * look.across + look.across - wide) / 2 + 3 * look.across;
    for (int i = 0; i < 6; ++i) {
        const int x = first + i % 3 * look.across, y = c.height() - look.front + 8 + (storey + i / 3) * look.storey;
        const double reach = 16 + 16 * speck(i, 5, c.seed());
        c.each(x - 6, y - 32, wide + 12, 32 + high, [&](int u, int v) {
            const double up = std::max(0, y + 3 - v) / reach,
                         aside = std::abs(u - x - wide / 2.0 + 0.5) / (wide / 2.0 + 1.5 + 4 * up * (1 - up));
            const double soot = 1 - up - 0.5 * aside * aside + 0.5 * (hills(u, v / 3.0, 4, c.seed() + 5) - 0.5);
            return soot < 0.2 || aside > 1.1 || v < c.height() - look.front + 3 ? clear : with_alpha(ink, soot < 0.45 ? 80 : 150);
        });
        c.box(x, y, wide, high, ink);
        c.box(x, y + high - 1, wide, 1, rust[1]);
    }
}

struct way_in {
    std::string_view name;
    int door;
};

// Px from the left edge, where the game puts the way in.
// clang-format off
constexpr way_in doors[] = {
    {"s_city_building_A_2", 134},
    {"s_city_building_B_3", 58},
    {"s_city_building_C_1", 86},
    {"s_city_building_D_1", 280},
    {"s_city_building_E_2", 100},
    {"s_city_building_F_2", 60},
    {"s_city_building_G_2", 120},
    {"s_city_building_gas_2", 40},
    {"s_city_building_H_4", 118},
    {"s_city_building_I_1", 34},
    {"s_city_police_station_2", 64},
    {"s_city_firestation_3", 40},
    {"s_warehouse_single2", 200},
    {"s_city_park_cafe", 56},
    {"s_city_block_school", 168},
    {"s_city_block_cafe_1", 168},
    {"s_city_block_market_1", 112},
    {"s_city_block_B_1", 246},
    {"s_city_office_A_3", 224},
    {"s_city_headquarter_1", 705},
};
// clang-format on

int door_of(std::string_view name)
{
    for (const way_in& w : doors)
        if (w.name == name)
            return w.door;
    return -1;
}

// The old town has tiled roofs, tall windows and shops at street level.
block_look old_town(std::string_view kind, int height)
{
    static const ramp* plasters[] = {&khaki, &flesh, &paint, &linen, &brick, &brass, &olive};
    const std::uint32_t seed = seed_of(kind), letter = std::uint32_t(kind.back());
    block_look look{
        plaster(*plasters[letter % 7], brick, seed), shingles(letter % 3 ? rust : steel, seed), linen, wood, roof_kind::ridge};
    look.front = 8 + 29 * std::max(2, height * 6 / 10 / 29);
    look.window_width = 11;
    look.window_height = 17;
    look.across = 24;
    look.storey = 29;
    look.boarded = 0.14;
    look.lit = 0.012;
    look.shop = true;
    look.overgrown = 0.2;
    look.headroom = 20;
    return look;
}

void pilasters_and_chimneys(canvas& c, const block_look& look)
{
    const int eaves = c.height() - look.front;
    for (const int x : {0, c.width() - 5})
        for (int y = eaves + 6; y < c.height() - 6; y += 6)
            side_box(c, x, y, 5, 5, linen);
    for (int x = 2; x < c.width() - 2; x += 4)
        c.box(x, eaves + 5, 2, 2, linen[5]);
    for (int x = 18; x < c.width() - 20; x += 52)
        chimney(c, x + c.random_whole(0, 12), eaves / 4 + c.random_whole(0, 8), brick);
    // Stacks on the ridge and a turret at one end: they also give the house's shadow its edge.
    for (int x = 12 + c.random_whole(0, 20); x < c.width() - 30; x += c.random_whole(40, 90)) {
        const int wide = c.random_whole(9, 20), tall = c.random_whole(10, 20);
        cuboid(c, x, 30, wide, 5, tall, brick, 4);
        for (int pot = x + 2; pot < x + wide - 3; pot += 5)
            c.box(pot, 25 - tall, 3, 4, rust[3]);
    }
}

struct name_board {
    std::string_view sprite, text;
    const ramp& colours;
};
// clang-format off
const name_board name_boards[] = {
    {"s_city_building_A_2", "POST", blue}, {"s_city_building_B_3", "BAKERY", rust}, {"s_city_building_C_1", "LIBRARY", pine},
    {"s_city_building_D_1", "APTEKA", rot}, {"s_city_building_E_2", "TRATTORIA", crimson}, {"s_city_building_F_2", "BRIKKO", brass},
    {"s_city_building_G_2", "KAFFELUND", wood}, {"s_city_building_H_4", "THEATRE", violet}, {"s_city_building_I_1", "BANK", gunmetal},
    {"s_city_building_gas_2", "BENZIN", crimson}, {"s_city_police_station_2", "POLICE", blue}, {"s_city_firestation_3", "FIRE", blood},
    {"s_warehouse_single2", "DEPOT", steel}, {"s_city_park_cafe", "CAFE", paint}, {"s_city_block_school", "SCHOOL 3", pine},
    {"s_city_block_cafe_1", "CAFE", rust}, {"s_city_block_market_1", "MARKET", crimson}, {"s_city_office_A_3", "ENERGO", blue},
    {"s_city_hotel_2", "HOTEL", violet}, {"s_zaton_ospedale", "HOSPITAL", paint}, {"s_zaton_negozi", "SHOES", leather},
    {"s_city_railroad_entrance", "ZAZUZ", blue}, {"s_city_block_market_2", "MILK", paint}, {"s_city_block_cafe_2", "RADIO", gunmetal},
    {"s_city_building_gas_1", "WASH", blue}, {"s_city_building_gas_3", "TYRES", gunmetal},
};
// clang-format on

// Side by side along the whole front. The last has stuck half way up.
void garage_doors(canvas& c, int count, int height, const ramp& colours)
{
    const int bay = c.width() / count, foot = c.height();
    side_box(c, 0, foot - height - 5, c.width(), height + 5, stone);
    for (int x = 0; x + bay <= c.width(); x += bay)
        rolling_gate(c, x + 8, foot, bay - 16, height, colours);
    c.box((count - 1) * bay + 8, foot - height / 3, bay - 16, height / 3, ink);
}

// What tells one house from the next at street level, where the player sees it.
void dress(canvas& c, std::string_view name)
{
    const int door = door_of(name), foot = c.height();
    for (const name_board& board : name_boards)
        if (board.sprite == name)
            signboard(c, door >= 0 ? door + 8 : c.width() / 2, foot - 48, board.text, board.colours);
    for (const auto& [house, shown] :
        {std::pair{"s_city_block_school", motif::atom}, {"s_city_block_A_2", motif::rocket}, {"s_city_block_B_3", motif::sea}})
        if (name == house)
            mosaic(c, 12, foot - 92, 64, 84, shown);
    if (name == "s_city_headquarter_1")
        for (int x = 60; x < c.width() - 40; x += 96)
            watcher_banner(c, x, foot - 110, 72);
    if (name == "s_city_block_infestated")
        for (int x = 20; x < c.width(); x += 44)
            crystal_cluster(c, x, foot - c.random_whole(0, 50), c.random(14, 30));
    if (name.find("gas") != name.npos)
        hazard_stripes(c, 0, foot - 58, c.width(), 5);
    if (name == "s_city_building_gas_1" || name == "s_city_building_gas_3")
        garage_doors(c, 2, 30, name.back() == '1' ? blue : steel);
    if (name == "s_city_firestation_1")
        garage_doors(c, 3, 44, crimson);
}

// "s_city_building_A_2" and "s_city_building_A_1" are one building.
std::string family(std::string_view name) { return std::string(name.substr(0, name.find_last_of('_'))); }

// Glass from floor to floor: panes mirror the sky in long streaks, some have fallen out, behind one or two there is still light.
void office(canvas& c, const block_look& look, int door_at)
{
    block_look tower = look;
    tower.wall = [seed = c.seed()](int x, int y) {
        const int column = x / 12, storey = y / 16, u = x % 12, v = y % 16;
        if (v < 3)
            return v == 0 ? steel[4] : steel[2];
        if (u == 0)
            return steel[3];
        const double fate = speck(column, storey, seed);
        if (fate < 0.1)
            return u < 3 && v > 12 ? lamp[2] : ink;
        if (fate > 0.992)
            return fire[v < 9 ? 5 : 4];
        const int streak = (x + y * 2) % 190;
        return streak < 26 ? lamp[3] : streak < 34 || fate > 0.8 ? mix(lamp[2], lamp[1], 0.3) : mix(lamp[1], lamp[2], 0.35);
    };
    tower.across = c.width() * 2;
    tower.overgrown = 0.05;
    tower.balconies = 0;
    tower.shop = false;
    tower.storey = 16;
    tower.window_height = 4;  // a ledge runs under each row of panes
    block(c, tower, door_at);
}

}

void city(album& art)
{
    std::vector<std::string> names;
    for (const std::string_view start : {"s_city_", "s_zaton_", "s_warehouse_single"})
        for (std::string& name : art.undrawn(start))
            names.push_back(std::move(name));
    for (const std::string& name : names) {
        const sheet* s = art.find(name);
        const int foot = s->origin_y > 0 ? s->origin_y : s->height;  // some have a strip of ground before their door
        art.draw(name, [name, foot](canvas& c, int) {
            canvas house(c.width(), foot, seed_of(name));
            const auto has = [&](std::string_view word) { return name.find(word) != name.npos; };
            const bool is_old = has("s_city_building") && !has("gas");
            block_look look = is_old ? old_town(family(name), foot) : quarter(family(name), foot);
            if (has("gas") || has("warehouse")) {
                look.wall = sheet_metal(has("gas") ? linen : paint, 2);
                look.front = 64;
                look.balconies = 0;
                look.shop = has("gas");
            } else if (has("police")) {
                look.wall = plaster(blue, brick, 3);
                look.balconies = 0;
            } else if (has("firestation")) {
                look.wall = bricks(crimson, 4);
                look.front = has("firestation_2") ? 176 : 102;  // the tower in which hoses were dried
                look.top = roof_kind::ridge;
                look.roof = shingles(steel, 4);
                look.balconies = 0;
                look.shop = false;
            } else if (has("ospedale"))
                look.wall = plaster(linen, brick, 5);
            else if (has("infestated")) {
                look.wall = plaster(earth, brick, 6);
                look.overgrown = 0.7;
            } else if (has("hotel")) {
                look.wall = plaster(khaki, brick, 8);
                look.balconies = 2;
                look.shop = true;
            }
            const auto one_of_the_flats = std::ranges::find(blocks_of_flats, std::string_view(name), &flats::name);
            const bool is_flats = one_of_the_flats != std::end(blocks_of_flats);
            if (is_flats)
                paint_flats(look, *one_of_the_flats, seed_of(name));
            const int gate = has("warehouse") || has("railroad") ? 30 : -1;
            if (has("office") || has("headquarter"))
                office(house, look, door_of(name));
            else
                block(house, look, door_of(name), gate, 54);
            if (is_flats && one_of_the_flats->painted == pattern::stairwells)
                stairwells(house, look, one_of_the_flats->trim);
            if (is_flats && one_of_the_flats->burnt >= 0)
                burn(house, look, one_of_the_flats->burnt);
            if (is_old)
                pilasters_and_chimneys(house, look);
            dress(house, name);
            if (has("broken") || has("infestated"))
                house.each(house.width() / 3, 0, house.width() * 2 / 3, foot / 2, [&](int x, int y) {
                    const double hole = y - foot * 0.3 * (double(x) / house.width()) - 30 * (hills(x, 0, 9, 7) - 0.4);
                    return hole > 6 ? clear : hole > 3 ? stone[2] : with_alpha(ink, 1);
                });
            c.draw(house, 0, 0);
            c.each(
                0, foot, c.width(), c.height() - foot, [](int x, int y) { return stone[(x % 16 == 0 || y % 16 == 0) ? 3 : 4]; });
            if (has("ospedale")) {
                c.disk(c.width() / 2.0, foot - 66, 10, 10, linen[6]);
                c.box(c.width() / 2 - 2, foot - 73, 4, 14, crimson[4]);
                c.box(c.width() / 2 - 7, foot - 68, 14, 4, crimson[4]);
            }
        });
    }
}
