/*
 * Draws bedrock, moss and plants for the rocks and park beds in and near a view. One pass over the
 * scenery gathers their feet, widths and tints. Then come bedrock for pairs closer than 48 px,
 * moss, ferns and flowers at the single rocks, and last plants between pairs 48 to 78 px apart.
 * Chance is drawn from the cell of a foot or of a pair's middle, so it depends on the place and
 * not on the view.
 */
#include "worldgen/ground/wild/rock_gardens.h"

#include "engine/world/scenery.h"
#include "world/location.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/leading_flowers.h"
#include "worldgen/ground/wild/scenery_looks.h"

#include <vector>

using namespace worldgen;

namespace {

struct garden_rock {
    point foot;
    double wide;
    colour light;
};

void draw_ferns(point at, double way, colour light)
{
    static const sprite_id find("s_floor_thicket_find");
    constexpr int ferns = 2;  // its first frames
    draw_sprite(find, double(looks_of(cell_at(at)).whole(0, ferns - 1)), at, way, 1, 0, light);
}

void draw_flowers(point at, double way, colour light, int size)
{
    static const sprite_id field("s_floor_flower_field");
    // The place picks the flowers and size moves on from their first picture: callers pass 0 or 1,
    // so it is that one or the next.
    draw_sprite(field, double(flowers_that_lead(at) + size), at, way, 1, 0, light);
}

bool blooms(point at) { return meander(at * 0.35) > 0.25; }

void draw_rock_garden(const garden_rock& rock)
{
    static const sprite_id moss("s_floor_under_rock");
    constexpr double overhang = 22;
    constexpr int mosses = 6;
    const double moss_seen = map_is(area_id::makeshift_camp) ? 0.2 : 0.45;  // more would be a dark stain, most of all in hay
    random_source looks = looks_of(cell_at(rock.foot));
    // The moss is stretched until it sticks out 22 px on both sides: a rock 32 px wide under a
    // picture of 76 px gives (32 + 44) / 76 = 1. Ferns take this side and flowers the other.
    const double wide = (rock.wide + 2 * overhang) / sprite_info(moss).width, side = either_way(looks);
    draw_sprite(moss, double(looks.whole(0, mosses - 1)), rock.foot, wide * either_way(looks), 1, 0, rock.light, moss_seen);
    // Moss stays on poisoned ground, but ferns and flowers don't grow there.
    if (poison_around(rock.foot) >= blight::withered)
        return;
    if (looks.chance(60))
        draw_ferns(rock.foot + point{side * rock.wide / 2, 0}, side, rock.light);
    if (blooms(rock.foot))
        draw_flowers(
            rock.foot + point{-side * (rock.wide / 2 + 2), double(looks.whole(0, 6))}, side, rock.light, int(looks.whole(0, 1)));
}

// Those that stand close stick out of the same rock.
void draw_bedrock(const garden_rock& one, const garden_rock& other)
{
    static const sprite_id bedrock("s_floor_bedrock");
    const point middle = (one.foot + other.foot) * 0.5;
    random_source looks = looks_of(cell_at(middle));
    const double frame = any_frame(bedrock, looks);
    draw_sprite(bedrock, frame, nearest_pixel(middle), either_way(looks), 1, 0, one.light);
}

// What grows from one rock to the next makes them a group.
void draw_between(const garden_rock& one, const garden_rock& other)
{
    constexpr double nearest = 48, farthest = 78;
    const point middle = (one.foot + other.foot) * 0.5;
    const double apart = distance(one.foot, other.foot);
    // Both ends of the range count. Bedrock needs less than 48 px, so no pair gets both it and
    // plants.
    if (apart < nearest || apart > farthest || poison_around(middle) >= blight::withered)
        return;
    random_source looks = looks_of(cell_at(middle));
    const double way = either_way(looks);
    if (!looks.chance(70))
        return;
    if (blooms(middle))
        draw_flowers(middle, way, one.light, int(looks.whole(0, 1)));
    else
        draw_ferns(middle, way, one.light);
}

}

void draw_rock_gardens(const cell_area& view)
{
    constexpr double overhang = 110;  // to a rock that shares a garden with one out of view
    const point from = cell{view.left, view.top}.corner(), to = cell{view.right + 1, view.bottom + 1}.corner();
    std::vector<garden_rock> rocks;
    each_scenery_in({from.x - overhang, from.y - overhang, to.x + overhang, to.y + overhang}, [&](const scenery_piece& piece) {
        constexpr double lower = 6;
        const rectangle& area = piece.area;
        // Rubble counts once its frame shows an overgrown look, park beds at any frame. The foot
        // is the middle of the lower edge, 6 px up: an area from x 100 to 132 with its bottom at
        // 200 gives (116, 194).
        if (is_rock_of_wild_land(piece.sprite, int(piece.frame)) || is_bed_in_a_park(piece.sprite))
            rocks.push_back({{(area.left + area.right) / 2, area.bottom - lower}, area.width(), piece.tint});
    });
    constexpr double close = 48;
    for (std::size_t i = 0; i < rocks.size(); ++i)
        for (std::size_t j = i + 1; j < rocks.size(); ++j)
            if (distance(rocks[i].foot, rocks[j].foot) < close)
                draw_bedrock(rocks[i], rocks[j]);
    for (const garden_rock& rock : rocks)
        draw_rock_garden(rock);
    for (std::size_t i = 0; i < rocks.size(); ++i)
        for (std::size_t j = i + 1; j < rocks.size(); ++j)
            draw_between(rocks[i], rocks[j]);
}
