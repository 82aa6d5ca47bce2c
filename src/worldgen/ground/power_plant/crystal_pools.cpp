#include "worldgen/ground/power_plant/crystal_pools.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "environment/light/scenery_light.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/power_plant/pool_depths.h"
#include "worldgen/ground/power_plant/shining_places.h"
#include "worldgen/ground/power_plant/sinter_terraces.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

using namespace worldgen;
using namespace pool_depths;

namespace {

// A half cell in view. Its patch looks the same in all layers.
struct spot {
    cell half;
    int depth;
    double frame, flip;
    point aside;
    random_source looks;  // of what lies there besides
    double sulphur, dryness;
    point to_the_land;
};

// Every pool has its place between two kinds: violet basins, and hot springs, which are amber at the edge and turquoise in their
// middle.
double share_of_sulphur(point place)
{
    constexpr double from = -0.32, to = -0.12;
    return std::clamp((meander(place * 0.13 + point{200, 70}) - from) / (to - from), 0.0, 1.0);
}

// Some basins have dried up, and plates of crust show their bottom. From 0 to 1. Springs never dry up.
double dryness_of(point place)
{
    constexpr double from = 0.28, to = 0.5;
    const double dry = std::clamp((meander(place * 0.42 + point{150, 20}) - from) / (to - from), 0.0, 1.0);
    return dry * (1 - share_of_sulphur(place));
}

// Where the land lies as seen from a half cell at the edge of a pool.
point way_to_the_land(cell half, const pool_test& is_soaked)
{
    point way;
    constexpr int around = 3;  // half cells: fewer would turn the way by an eighth at a time
    each_cell(area_of(half).grown(around), [&](cell other) {
        if (depth_at(other, is_soaked) == 0)
            way = way + point{double(other.column - half.column), double(other.row - half.row)};
    });
    const double length = std::hypot(way.x, way.y);
    return length > 0 ? way * (1 / length) : way;
}

// The light comes from the upper left.
double share_of_light(point to_the_land) { return std::clamp(-0.65 * to_the_land.x - 0.75 * to_the_land.y, 0.0, 1.0); }

// A pool has a thin lip, which shines towards the light, and one sees the far bank below it. The water is shallow and pale at
// its edge, and has more tones the deeper it is.
struct pool_layer {
    enum class part { lip, bank, water };

    int depth;
    part shown;
    point shift;
    tones_of_pools own;
    double scale = 1;

    bool shows(const spot& one) const { return one.depth == depth; }
    colour tint_at(const spot& one) const
    {
        constexpr colour plates = rgb(118, 112, 126);
        constexpr tones_of_pools dull_lip{rgb(92, 74, 114), rgb(122, 82, 56)};
        const colour whole = own.at(one.sulphur);
        switch (shown) {
        case part::lip: return mix_colours(dull_lip.at(one.sulphur), whole, share_of_light(one.to_the_land));
        case part::water: return mix_colours(whole, plates, one.dryness * (1 - 0.08 * depth));
        default: return whole;
        }
    }
};
constexpr auto water = pool_layer::part::water;
constexpr pool_layer layers[] = {
    {1, pool_layer::part::lip, {0, 0}, {rgb(206, 178, 222), rgb(222, 174, 102)}, 1.18},
    {1, pool_layer::part::bank, {0, 1}, {rgb(24, 12, 40), rgb(44, 20, 22)}, 1.1},
    {1, water, {0, 2}, {rgb(84, 74, 92), rgb(132, 76, 38)}},
    {2, water, {0, 0}, {rgb(118, 92, 142), rgb(196, 148, 58)}, 1.14},
    {2, water, {0, 1}, {rgb(74, 56, 92), rgb(74, 98, 66)}},
    {3, water, {0, 1}, {rgb(68, 46, 94), rgb(44, 104, 88)}},
    {4, water, {0, 2}, {rgb(56, 32, 90), rgb(20, 98, 110)}},
    {5, water, {0, 2}, {rgb(45, 22, 80), rgb(12, 80, 108)}},
    {6, water, {0, 3}, {rgb(32, 10, 68), rgb(8, 48, 88)}},
};

// The pools shine from every third half cell each way: by day out of their depths alone, and at night up to their rims.
constexpr int reach_of_glow = 6;
bool is_glowing(cell half, int depth) { return depth > 0 && half.column % 3 == 0 && half.row % 3 == 0; }

// What is drawn in violet takes on the colours of a spring: rusty veins, and a turquoise gleam.
constexpr colour rusty = rgb(255, 176, 56), turquoise = rgb(60, 255, 146), clear_water = rgb(176, 255, 190);
colour tint_in_spring(colour in_spring, double sulphur) { return mix_colours(white, in_spring, sulphur); }

struct laid_plate {
    point at;
    double share;
    colour tint;
};

struct pools_in_view {
    std::vector<shore> shores;
    std::vector<laid_picture> water, details;  // below the plates and on them
    std::vector<laid_plate> plates;
    std::vector<laid_picture> hearts;
};
room_state<shining_places> glowing_hearts;

void lay_now_and_then(int chance, sprite_id picture, const spot& one, colour in_spring, std::vector<laid_picture>& pictures)
{
    random_source looks = one.looks;
    if (looks.chance(chance))
        pictures.push_back(
            {picture, any_frame(picture, looks), middle_of(one.half), one.flip, tint_in_spring(in_spring, one.sulphur)});
}

constexpr int shallowest_heart = 2;

// The deepest of some half cells. A little less deep will do if it is nearer to their middle.
std::optional<cell> deepest_in(const cell_area& part, cell middle, const pool_test& is_soaked)
{
    constexpr int step = 2;
    constexpr double as_good_as_one_deeper = 30;  // half cells nearer to the middle
    std::optional<cell> found;
    double best = 0;
    for (int row = part.top; row <= part.bottom; row += step)
        for (int column = part.left; column <= part.right; column += step) {
            const cell half{column, row};
            const int depth = depth_at(half, is_soaked);
            const double worth = depth - distance(half.as_point(), middle.as_point()) / as_good_as_one_deeper;
            if (depth >= shallowest_heart && worth > best) {
                best = worth;
                found = half;
            }
        }
    return found;
}

laid_picture heart_at(cell half, const pool_test& is_soaked)
{
    static const sprite_id heart("s_floor_violet_pool");
    const int largest = std::min(sprite_info(heart).frames - 1, 2 * (depth_at(half, is_soaked) - shallowest_heart));
    const point at = middle_of(half);
    return {heart, double(looks_of(half).whole(0, largest)), at, 1, tint_in_spring(turquoise, share_of_sulphur(at))};
}

// The crystal glows at the deepest place of each basin. Of the pools on irradiated soil, one at most does in each box of half
// cells.
std::vector<laid_picture> hearts_in(const cell_area& halves, const pool_test& is_soaked)
{
    constexpr int width = 30, height = 22, margin = 4, around = 8;
    std::vector<laid_picture> hearts;
    for (const cell basin : middles_of_basins({halves.left / 2, halves.top / 2, halves.right / 2, halves.bottom / 2}))
        if (const cell middle = basin * 2; halves.contains(middle))
            if (const auto heart = deepest_in(area_of(middle).grown(around), middle, is_soaked))
                hearts.push_back(heart_at(*heart, is_soaked));
    const cell_area boxes{
        cell_of(halves.left, width), cell_of(halves.top, height), cell_of(halves.right, width), cell_of(halves.bottom, height)};
    each_cell(boxes, [&](cell box) {
        const cell first{box.column * width, box.row * height}, middle = first + cell{width / 2, height / 2};
        const cell_area inner{
            first.column + margin, first.row + margin, first.column + width - margin, first.row + height - margin};
        if (const auto heart = deepest_in(inner, middle, is_soaked); heart && !lies_in_a_basin(middle_of(*heart)))
            hearts.push_back(heart_at(*heart, is_soaked));
    });
    return hearts;
}

// Terraces are widest on one side of a pool, where the water runs over.
std::vector<shore> shores_at(const std::vector<spot>& spots)
{
    constexpr double widest = 26;  // pixels
    std::vector<shore> found;
    for (const spot& one : spots)
        if (one.depth == 1) {
            const point at = middle_of(one.half);
            const double turn = 1.6 * meander(at * 0.2 + point{10, 140}) - 2.2;
            const double downhill = one.to_the_land.x * std::cos(turn) + one.to_the_land.y * std::sin(turn);
            const double share = std::clamp(0.45 + 0.55 * downhill + 0.5 * meander(at * 1.1), 0.0, 1.0);
            found.push_back({at, one.to_the_land, widest * share, one.sulphur});
        }
    return found;
}

// Banks of mud lie under the water, so that a pool isn't deepest in its middle.
int with_shoals(cell half, int depth)
{
    const double mud = meander(middle_of(half) * 1.2 + point{90, 20});
    return std::max(std::min(depth, 2), depth - (mud > 0.45 ? 2 : mud > 0.1 ? 1 : 0));
}

std::vector<spot> spots_in(const cell_area& halves, const pool_test& is_soaked)
{
    const int variants = sprite_info(sprite_id("s_floor_slag")).frames;
    std::vector<spot> spots;
    each_cell(halves, [&](cell c) {
        const int depth = depth_at(c, is_soaked);
        const auto is_wet = [&](cell way) { return depth_at(c + way, is_soaked) > 0; };
        if (depth == 0 && std::ranges::none_of(headings, is_wet))
            return;
        random_source looks = looks_of(c);
        const double flip = looks.chance(50) ? -1 : 1, frame = double(looks.whole(0, variants - 1));
        const point aside{double(looks.whole(-3, 3)), double(looks.whole(-2, 2))}, middle = middle_of(c);
        const point to_the_land = depth == 1 ? way_to_the_land(c, is_soaked) : point{};
        spots.push_back({c, depth ? with_shoals(c, depth) : 0, frame, flip, aside, looks, share_of_sulphur(middle),
            dryness_of(middle), to_the_land});
    });
    return spots;
}

// Rust veins the shores, and the water lies over them, layer by layer.
std::vector<laid_picture> water_on(const std::vector<spot>& spots, const rectangle& view)
{
    const sprite_id patch("s_floor_slag"), veins("s_floor_slag_veins");
    std::vector<laid_picture> water;
    for (const spot& one : spots)
        if (one.depth == 1)
            lay_now_and_then(40, veins, one, rusty, water);
    for (const pool_layer& layer : layers)
        for (const spot& one : spots)
            if (layer.shows(one)) {
                const point at = middle_of(one.half) + one.aside + layer.shift;
                water.push_back({patch, one.frame, at, one.flip * layer.scale, layer.tint_at(one), 1, layer.scale});
            }
    std::erase_if(water, [&](const laid_picture& one) {
        const double far = sprite_info(one.picture).width / 2.0 * one.y_scale;
        return one.at.x < view.left - far || one.at.x > view.right + far || one.at.y < view.top - far
            || one.at.y > view.bottom + far;
    });
    return water;
}

// Plates of crust lie bare where the water has dried up, and show through it where it is shallow.
std::vector<laid_plate> plates_on(const std::vector<spot>& spots)
{
    std::vector<laid_plate> plates;
    for (const spot& one : spots) {
        const double seen_through = one.depth > 1 && one.depth < deepest ? 0.56 - 0.14 * one.depth : 0;
        if (const double share = std::max(one.dryness, seen_through); one.depth > 0 && share > 0)
            plates.push_back({{double(one.half.column * half_cell), double(one.half.row * half_cell)}, share,
                tint_in_spring(clear_water, one.sulphur)});
    }
    return plates;
}

std::vector<laid_picture> details_on(const std::vector<spot>& spots)
{
    const sprite_id reflections("s_floor_slag_cracks"), clutter("s_floor_slag_shore");
    std::vector<laid_picture> details;
    for (const spot& one : spots)
        if (one.depth > 1 && one.dryness < 0.5)
            lay_now_and_then(16, reflections, one, clear_water, details);
        else if (one.depth < 2)
            lay_now_and_then(one.depth ? 3 : 5, clutter, one, white, details);
    return details;
}

pools_in_view pools_in(const cell_area& view, const pool_test& is_soaked)
{
    constexpr int reach_of_terraces = 4, reach_of_hearts = 8;  // half cells
    const cell_area halves{view.left * 2, view.top * 2, view.right * 2 + 1, view.bottom * 2 + 1};
    const std::vector<spot> spots = spots_in(halves.grown(reach_of_terraces), is_soaked);
    return {shores_at(spots), water_on(spots, pixels_of(view)), details_on(spots), plates_on(spots),
        hearts_in(halves.grown(reach_of_hearts), is_soaked)};
}

// Their light fills the water around them.
void draw_hearts(const std::vector<laid_picture>& hearts)
{
    draw_all(hearts);
    for (const laid_picture& heart : hearts) {
        draw_light_in_steps(heart.at, 64, mix_colours(rgb(130, 44, 190), rgb(10, 78, 70), share_of_sulphur(heart.at)));
        glowing_hearts->add(heart.at);
    }
}

// One picture of cracks goes on from spot to spot.
void draw_plates(const std::vector<laid_plate>& plates)
{
    const sprite_id cracks("s_floor_slag_plates");
    const double width = sprite_info(cracks).width, height = sprite_info(cracks).height;
    for (const auto& [at, share, tint] : plates)
        draw_sprite_part(cracks, 0, std::fmod(at.x, width), std::fmod(at.y, height), half_cell, half_cell, at, 1, 1, tint, share);
}

}

void draw_crystal_pools(const map_generator& map, const cell_area& view, const pool_test& is_soaked)
{
    prepare(map);
    const pools_in_view pools = pools_in(view, is_soaked);
    draw_sinter_terraces(map, view, pools.shores);
    draw_all(pools.water);
    draw_plates(pools.plates);
    draw_hearts(pools.hearts);
    draw_all(pools.details);
}

std::vector<point> hearts_of_pools_in(const rectangle& area) { return glowing_hearts->around(area); }

colour light_of_pool_at(point place) { return mix_colours(rgb(190, 86, 255), rgb(40, 146, 134), share_of_sulphur(place)); }

int depth_of_crystal_pool(point place) { return depth_at(cell_at(place, half_cell)); }

int depth_of_crystal_pool(point place, const pool_test& is_soaked) { return depth_at(cell_at(place, half_cell), is_soaked); }

std::vector<point> glows_of_pools_in(const rectangle& area)
{
    std::vector<point> found;
    each_cell(cells_under(area, half_cell).grown(reach_of_glow), [&](cell c) {
        if (is_glowing(c, depth_at(c)))
            found.push_back(middle_of(c));
    });
    return found;
}
bool is_dry_crystal_pool(point place) { return dryness_of(middle_of(cell_at(place, half_cell))) >= 0.5; }
