/*
 * Lays rugs, fires and trodden earth around certain pieces of scenery, each time the ground is
 * drawn. One pass over the scenery near the view picks the work by sprite: a rug before a home,
 * worn soil and a rug below goods, a whole fixed yard around one house. What is random comes from
 * the looks of a cell near the piece, and nothing is kept between calls. Each helper tests the
 * ground first, so that nothing lies where it would not fit.
 */
#include "worldgen/ground/town/squatters_yards.h"

#include "core/find.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/sprites.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"

#include <array>
#include <vector>

using namespace worldgen;

namespace {

struct laid {
    sprite_id picture;
    int frame;
    point from_house;  // whose place is its lower left corner
};

// The order is that of drawing: hearths first, then rugs, then the eagle carpet, so a later
// picture covers an earlier one where they meet.
const std::vector<laid>& yard_of_orel()
{
    static const sprite_id hearth("s_floor_hearth"), rug("s_floor_rug"), eagle("s_floor_eagle_carpet");
    static const std::vector<laid> yard{
        {hearth, 0, {-24, 28}},
        {hearth, 1, {152, 28}},
        {hearth, 1, {-212, 32}},
        {hearth, 0, {180, 328}},
        {rug, 0, {38, 16}},
        {rug, 1, {-62, 40}},
        {rug, 2, {182, 48}},
        {rug, 0, {-180, 62}},
        {rug, 1, {140, 334}},
        {rug, 3, {222, 334}},
        {eagle, 0, {62, 98}},
    };
    return yard;
}

bool is_yard(const map_generator& map, point place) { return ground_shown_on(map, cell_at(place)).floor == floor_kind::dirt; }

void lay_rug_before(const map_generator& map, const scenery_piece& home)
{
    static const sprite_id rug("s_floor_rug");
    constexpr int with_a_rug = 55;  // percent
    constexpr double from_the_wall = 13;
    random_source looks = looks_of(cell_at(home.place));
    // Up to 12 px to either side of the middle, and 13 px below the lower edge of the home. The
    // shift is drawn before the chance, so swapping the two would change the rugs of a map.
    const point at{home.area.centre().x + double(looks.whole(-12, 12)), home.area.bottom + from_the_wall};
    if (looks.chance(with_a_rug) && is_yard(map, at))
        draw_sprite(rug, any_frame(rug, looks), nearest_pixel(at));
}

// What the scrap dealers sell lies on rugs, around which feet have trodden the grass down.
void lay_rug_below(const map_generator& map, const scenery_piece& goods)
{
    static const sprite_id rug("s_floor_rug"), trodden("s_floor_park_path");
    constexpr std::array<point, 7> steps{{{-26, 3}, {-14, 12}, {-9, -7}, {3, 13}, {12, -6}, {17, 11}, {27, 2}}};
    constexpr colour clay = rgb(255, 234, 196);
    const point at{goods.area.centre().x, goods.area.bottom - 3};
    random_source looks = looks_of(cell_at(at));
    if (!is_natural_soil(map, cell_at(at)))
        return;
    // The seven patches go down before the rug, which covers their middle.
    for (const point step : steps)
        draw_sprite(trodden, double(looks.whole(0, 3)), nearest_pixel(at + step), 1, 1, 0, clay);
    draw_sprite(rug, any_frame(rug, looks), nearest_pixel(at));
}

}

void draw_squatters_yards(const map_generator& map)
{
    static const sprite_id house_of_orel("s_mil_house");
    static const std::array homes{sprite_id("s_shanty"), sprite_id("s_tent"), sprite_id("s_caravan")};
    static const std::array goods{sprite_id("s_lavatrice"), sprite_id("s_tv_2")};
    // These margins must exceed the farthest offsets in the yard's table, 222 across and 334 down.
    // Otherwise a rug would vanish while still in view, as soon as its house is too far outside.
    constexpr double across = 260, down = 400;
    const rectangle view = visible_area();
    const rectangle near{view.left - across, view.top - down, view.right + across, view.bottom + down};
    each_scenery_in(near, [&](const scenery_piece& piece) {
        if (contains(homes, piece.sprite))
            lay_rug_before(map, piece);
        if (contains(goods, piece.sprite))
            lay_rug_below(map, piece);
        if (piece.sprite != house_of_orel)
            return;
        // Each thing is tested at its own place, so one that would fall off the dirt is left out
        // and the others stay.
        for (const auto& [picture, frame, from_house] : yard_of_orel())
            if (const point at = piece.place + from_house; is_yard(map, at))
                draw_sprite(picture, frame, nearest_pixel(at));
    });
}
