#include "worldgen/ground/wild/rock_gardens.h"

#include "engine/world/scenery.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/leading_flowers.h"
#include "worldgen/ground/wild/overgrowth.h"

using namespace worldgen;

namespace {

void draw_rock_garden(const scenery_piece& rock)
{
    static const sprite_id moss("s_floor_under_rock"), find("s_floor_thicket_find"), field("s_floor_flower_field");
    constexpr double overhang = 22, lower = 6;
    constexpr int mosses = 6, ferns = 2;  // the first frames
    const rectangle& area = rock.area;
    const point foot{(area.left + area.right) / 2, area.bottom - lower};
    random_source looks = looks_of(cell_at(foot));
    const double wide = (area.width() + 2 * overhang) / sprite_info(moss).width;
    draw_sprite(moss, double(looks.whole(0, mosses - 1)), foot.x, foot.y, wide * either_way(looks), 1, 0, rock.tint, 0.8);
    const double side = either_way(looks);
    const bool is_living = poison_around(foot)<blight::withered, blooms = meander(foot * 0.35)> - 0.2;
    if (is_living && looks.chance(70))
        draw_sprite(find, double(looks.whole(0, ferns - 1)), foot.x + side * area.width() * 0.5, foot.y, side, 1, 0, rock.tint);
    if (is_living && blooms)
        draw_sprite(field, double(flowers_that_lead(foot) + looks.whole(0, 1)), foot.x - side * (area.width() * 0.5 + 2),
            foot.y + double(looks.whole(0, 6)), side, 1, 0, rock.tint);
}

}

void draw_rock_gardens(const cell_area& view)
{
    constexpr double overhang = 60;
    const point from = cell{view.left, view.top}.corner(), to = cell{view.right + 1, view.bottom + 1}.corner();
    each_scenery_in({from.x - overhang, from.y - overhang, to.x + overhang, to.y + overhang}, [](const scenery_piece& piece) {
        if (is_rock_of_wild_land(piece.sprite, int(piece.frame)))
            draw_rock_garden(piece);
    });
}
