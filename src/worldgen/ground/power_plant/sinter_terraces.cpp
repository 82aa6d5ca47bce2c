/*
 * Lays sinter around the waters in passes, from the terrace furthest out to the nearest, so that
 * the inner one lies on top where two overlap. In each pass, a shore that passes the tests gives
 * one patch. Its foot, rim, pan and perhaps a film of water go into separate lists, which are
 * drawn from the bottom up.
 */
#include "worldgen/ground/power_plant/sinter_terraces.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/power_plant/open_land.h"

#include <array>

using namespace worldgen;

namespace {

struct terrace {
    double from_the_water;  // pixels
    tones_of_pools pan;
};
constexpr std::array terraces{
    terrace{19, {rgb(104, 96, 122), rgb(120, 92, 84)}},
    terrace{12, {rgb(130, 118, 150), rgb(158, 122, 90)}},
    terrace{5, {rgb(160, 142, 182), rgb(182, 150, 106)}},
};

}

// Each terrace is a row of round patches, which gives it the scallops of a hot spring. Its rim shines towards the light.
void draw_sinter_terraces(const map_generator& map, const cell_area& view, const std::vector<shore>& shores)
{
    constexpr double free_of_ways = 1.1;  // cells
    constexpr tones_of_pools rim{rgb(226, 210, 238), rgb(236, 206, 154)}, foot{rgb(46, 34, 62), rgb(58, 36, 40)};
    constexpr tones_of_pools water{rgb(190, 130, 255), rgb(90, 200, 190)};
    constexpr int wet = 30;  // percent
    const sprite_id patch("s_floor_slag"), film("s_floor_slag_cracks");
    const double far = sprite_info(patch).width / 2.0;
    const rectangle area = pixels_of(view);
    for (const terrace& one : terraces) {
        std::vector<laid_picture> feet, rims, pans, films;
        for (const shore& edge : shores) {
            const point at = edge.at + edge.to_the_land * one.from_the_water;
            if (edge.reach < one.from_the_water || at.x < area.left - far || at.x > area.right + far || at.y < area.top - far
                || at.y > area.bottom + far || distance_from_ways(map, at) < free_of_ways)
                continue;
            // The source starts again from the same shore on each terrace, so the patches of one
            // shore share their frame and flip.
            random_source looks = looks_of(cell_at(edge.at, 4));
            const double frame = any_frame(patch, looks), flip = either_way(looks);
            // As y grows downwards, land towards (0.7, 0.7) sums to 1.4 and gets a foot without a
            // rim, (-0.7, -0.7) gets a rim without a foot, and (0.7, -0.7) gets both.
            if (edge.to_the_land.x + edge.to_the_land.y > -0.4)  // elsewhere the terrace hides it
                feet.push_back({patch, frame, at + point{1, 3}, flip, foot.at(edge.sulphur), 0.8});
            if (edge.to_the_land.x + edge.to_the_land.y < 0.8)
                rims.push_back({patch, frame, at, flip, rim.at(edge.sulphur)});
            pans.push_back({patch, frame, at + point{1, 1}, flip, one.pan.at(edge.sulphur)});
            if (looks.chance(wet))
                films.push_back({film, any_frame(film, looks), at, flip, water.at(edge.sulphur)});
        }
        // Drawing list by list keeps the rim of one patch from crossing the pan of its neighbour.
        draw_all(feet);
        draw_all(rims);
        draw_all(pans);
        draw_all(films);
    }
}
