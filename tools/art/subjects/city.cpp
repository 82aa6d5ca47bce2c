// The dead city. Parts of one building share a letter and a look, because they stand side by side and must join.

#include "album.h"
#include "masonry.h"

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
            block_look look = quarter(family(name), foot);
            const auto has = [&](std::string_view word) { return name.find(word) != name.npos; };
            if (has("police"))
                look.wall = plaster(blue, brick, 3);
            else if (has("firestation"))
                look.wall = bricks(crimson, 4);
            else if (has("ospedale"))
                look.wall = plaster(linen, brick, 5);
            else if (has("infestated")) {
                look.wall = plaster(earth, brick, 6);
                look.overgrown = 0.7;
            } else if (has("hotel")) {
                look.wall = plaster(khaki, brick, 8);
                look.balconies = 2;
                look.shop = true;
            }
            const int gate = has("firestation_1") || has("firestation_2") || has("warehouse") || has("railroad") ? 30 : -1;
            if (has("office") || has("headquarter"))
                office(house, look, door_of(name));
            else
                block(house, look, door_of(name), gate, 54);
            if (has("broken") || has("infestated"))
                house.each(house.width() / 3, 0, house.width() * 2 / 3, foot / 2, [&](int x, int y) {
                    const double hole = y - foot * 0.3 * (double(x) / house.width()) - 30 * (hills(x, 0, 9, 7) - 0.4);
                    return hole > 6 ? clear : hole > 3 ? stone[2] : with_alpha(ink, 1);
                });
            c.draw(house, 0, 0);
            c.each(
                0, foot, c.width(), c.height() - foot, [](int x, int y) { return stone[(x % 16 == 0 || y % 16 == 0) ? 3 : 4]; });
            if (has("police")) {
                c.box(c.width() / 2 - 14, foot - 44, 28, 9, linen[6]);
                c.disk(c.width() / 2.0, foot - 39.5, 3, 3, brass[5]);
            }
            if (has("ospedale")) {
                c.disk(c.width() / 2.0, foot - 60, 10, 10, linen[6]);
                c.box(c.width() / 2 - 2, foot - 67, 4, 14, crimson[4]);
                c.box(c.width() / 2 - 7, foot - 62, 14, 4, crimson[4]);
            }
        });
    }
    // The mall is one long house: shops below, its name long gone.
    names.clear();
    for (char digit = '1'; digit <= '8'; ++digit)
        for (std::string& name : art.undrawn(std::string("s_mall_") + digit))
            names.push_back(std::move(name));
    for (const std::string& name : names)
        art.draw(name, [name](canvas& c, int) {
            block_look look{plaster(linen, stone, 11), tar_paper(stone, 12), crimson, steel, roof_kind::flat, 62, 14, 14, 20, 28,
                0.1, 0.4, 0, true, 0.15};
            block(c, look, -1);
            if (name == "s_mall_13") {  // the main entrance, in the middle
                c.box(48, 66, 64, 62, ink);
                c.frame(46, 64, 68, 64, steel[5]);
                c.box(79, 66, 2, 62, steel[4]);
                c.box(50, 70, 26, 54, lamp[1]);
                c.box(40, 58, 80, 6, crimson[4]);
            }
            if (name == "s_mall_11") {
                c.box(10, 100, 30, 28, ink);
                c.frame(8, 98, 34, 30, brass[4]);
            }
        });
}
