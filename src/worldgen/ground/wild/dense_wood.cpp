#include "worldgen/ground/wild/dense_wood.h"

#include "engine/graphics/draw.h"
#include "engine/world/scenery.h"
#include "world/location.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/cliffs.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/props.h"
#include "worldgen/ground/wild/wind.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace worldgen;

namespace {

constinit kind_ref props{"vertex_props"};

// The frames of s_wood: eight of each kind, of which the trees grow by 8 pixels.
constexpr int plant_sizes = 8, smallest = 18, growth = 8;
enum kind_of_plant { fir, slim_fir, leafy, withered, misty_fir, small_plant, outcrop, before_rock };
constexpr int fern = 0, stones = 6;  // among the small plants
// The frames of s_old_wood, of which the first six are mighty trees.
constexpr int mighty_trees = 6;
enum old_picture { silver_tree = mighty_trees, silver_stump, leaning_silver_tree, tall_stump, mist, fallen_giant, old_birches };
// How much nearer than its foot a plant is drawn, to be seen before the rock below it.
constexpr double over_rock = 2 * tile_size;
constexpr int rows_of_a_tree = 8;  // that the tallest covers above its foot

// The wood goes on beyond the map's edge.
bool is_wood(const map_generator& map, cell c)
{
    return is_rock(map, {std::clamp(c.column, 0, map.grid_tile_w - 1), std::clamp(c.row, 0, map.grid_tile_h - 1)});
}
bool is_wood(const map_generator& map, point p) { return is_wood(map, cell_at(p)); }

// Trees stand behind the front of a cliff, which is two cells high.
bool is_on_top(const map_generator& map, cell c)
{
    return is_wood(map, c) && is_wood(map, c + cell{0, 1}) && is_wood(map, c + cell{0, 2});
}

// The trees that one sees whole, from the crown to the foot.
bool is_front_row(const map_generator& map, cell c) { return !is_on_top(map, c + cell{0, 1}); }

// The far rim of the wood would be a straight line. So its crowns stay behind it in bays, where one sees the moss below them. At
// the power plant, groups of trees rise over the rim before the pale dunes.
double height_over_the_rim(const map_generator& map, point foot)
{
    constexpr double highest = 40, gap = -0.16, deepest_bay = 13, farthest = 3;
    if (map.area == area_id::power_plant)
        return highest * std::clamp(meander({foot.x * 1.3, 40}) - gap, 0.0, 1.0);
    return std::clamp(16 * meander({foot.x * 0.9, foot.y * 0.2}) - 3, -deepest_bay, farthest);
}

// How far the boughs reach out of the wood at its sides, where they hang over in some places and leave bays in others.
double swing_of_flank(point place) { return 7.5 * meander({place.x * 0.3, place.y * 1.1}) - 2; }

bool is_flank(const map_generator& map, cell c) { return map.is_walkable(c + cell{-1, 0}) || map.is_walkable(c + cell{1, 0}); }

// True when a tree of that height hides no more than a few pixels of the ground beside and behind the rock.
bool fits(const map_generator& map, point foot, int height, double overhang)
{
    const double over_the_rim = height_over_the_rim(map, foot);
    const double half_width = 3 + 0.24 * height - overhang;
    for (const double side : {-1.0, 1.0})
        if (!is_wood(map, foot + point{side * half_width, -4})
            || !is_wood(map, foot + point{side * half_width / 2, std::min(-4.0, 10 + over_the_rim - height / 2.0)}))
            return false;
    return is_wood(map,
        foot + point{0, std::min(-4.0, 10.0 + over_the_rim - height)});  // the rim of the rock hides some ground behind it anyway
}

// From 0 at the edge of the wood to 1 where it is deepest.
double depth_in_wood(const map_generator& map, cell c)
{
    constexpr int deepest = 7;
    for (int ring = 1; ring < deepest; ++ring)
        for (const cell way : {cell{1, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, 1}, {-1, 1}, {1, -1}, {-1, -1}})
            if (!is_wood(map, c + way * ring))
                return double(ring - 1) / (deepest - 1);
    return 1;
}

// From 0 to 1, and the same for a place and a seed.
double random_share(random_source& looks) { return double(looks.whole(0, 999)) / 1000; }

constexpr double farthest_from_a_place = 74;

// How the places that one remembers change the trees around them.
struct surroundings {
    int tallest = plant_sizes - 1;  // below 0 where none grows
    double light = 1;
    bool is_misty = false;
};

// Trees before a place are small enough for it to be seen, and those behind it lie in the shade.
surroundings surroundings_of(point foot, const std::vector<place_in_wood>& places)
{
    constexpr double shade = 0.66;
    surroundings found;
    for (const place_in_wood& place : places) {
        const bool is_tree = place.kind == wood_place::mighty_tree;
        const double half_width = is_tree ? 34 : 44, behind = is_tree ? -6 : -24, trunk_in_sight = is_tree ? 26 : -2;
        const point way = foot - place.middle;
        if (std::abs(way.x) > half_width || std::abs(way.y) > farthest_from_a_place)
            continue;
        if (way.y < behind) {
            found.light = shade;
            continue;
        }
        found.tallest = std::min(found.tallest, int(std::floor((way.y + trunk_in_sight - smallest) / growth)));
        found.is_misty |= place.kind == wood_place::misty_hollow;
    }
    return found;
}

// Poison reaches into the wood from the ground beside it.
double share_of_withered(const map_generator& map, point place)
{
    const double everywhere = sprite_id(map.plan.area_tileset_wall) == sprite_id("ts_wall") ? 0.15 : 0.01;
    const blight poison = blight_at(place);
    return everywhere + (poison == blight::none ? 0 : poison == blight::fringe ? 0.1 : 0.45);
}

// Where a tree stands. The wood lies in light and dark masses of many trees.
struct foothold {
    point foot;
    bool is_in_front;
    double mass;   // from -1 in the heart of a dark one to 1 in that of a light one
    double depth;  // in the wood, from 0 to 1
    surroundings around;
};

foothold foothold_in(const map_generator& map, cell c, const std::vector<place_in_wood>& places, random_source& looks)
{
    const bool is_in_front = is_front_row(map, c);
    const double down = is_in_front ? 13 + 6 * random_share(looks) : 14 * random_share(looks);
    const point foot = c.corner() + point{std::floor(16 * random_share(looks)), std::floor(down)};
    return {foot, is_in_front, meander(foot * 0.7), depth_in_wood(map, c), surroundings_of(foot, places)};
}

// Below 0 where none has room.
int size_of_tree(const map_generator& map, const foothold& here, random_source& looks)
{
    const double wanted = 3.6 + here.is_in_front + 2.6 * here.mass + 2.5 * random_share(looks);
    int size = std::min(std::clamp(int(wanted), 0, plant_sizes - 1), here.around.tallest);
    while (size >= 0 && !fits(map, here.foot, smallest + growth * size, swing_of_flank(here.foot)))
        --size;
    return size;
}

kind_of_plant kind_grown_at(const map_generator& map, const foothold& here, random_source& looks)
{
    const double choice = random_share(looks);
    if (choice < share_of_withered(map, here.foot) * (1 - 0.8 * here.depth))
        return withered;
    const bool is_in_a_hollow = here.mass < -0.3 && here.depth > 0.3;
    if (here.around.is_misty || is_in_a_hollow)
        return misty_fir;
    if (choice > 0.9 - 0.2 * meander(here.foot * 0.4))
        return leafy;
    return choice > 0.5 ? slim_fir : fir;
}

// It gets darker towards the depth of the wood.
colour tint_of_tree(const map_generator& map, const foothold& here, int size, random_source& looks)
{
    const bool is_in_the_sun = here.mass > 0.2 && size >= 6 && looks.chance(30);
    double light = here.around.light;
    if (!is_in_the_sun)
        light *= std::clamp(0.74 - 0.3 * here.depth + 0.34 * here.mass + 0.08 * random_share(looks), 0.25, 1.0);
    // The golden light of the power plant's dunes reaches the edge of the wood and its highest crowns.
    const double golden = map.area != area_id::power_plant ? 0 : is_in_the_sun ? 0.9 : std::max(0.0, 1 - 2.5 * here.depth);
    const auto part = [&](double warmth) { return int(255 * std::min(1.0, light * warmth)); };
    return rgb(part(0.7 + 0.3 * light + 0.7 * golden), part(1 + 0.25 * golden), part(1.2 - 0.3 * light - 0.35 * golden));
}

}

void dense_wood::on_create()
{
    depth = -1;
    rows_.resize(std::size_t(raid_map()->grid_tile_h));
}

// Outcrops, ferns and flowers hide the straight lines along which the rock ends.
class dense_wood::edge {
public:
    edge(const map_generator& map, cell c, const neighbours& floor, random_source& looks, plants& row)
        : map_(map), c_(c), floor_(floor), looks_(looks), row_(row), share_(55 + 30 * meander(c.middle() * 1.9))
    {
    }

    void cover()
    {
        for (const int side : {-1, 1})
            if (side < 0 ? floor_.left : floor_.right) {
                if (floor_.down)
                    plant_corner(side);
                else
                    plant_flank(side);
            }
        if (floor_.down)
            plant_foot();
        if (floor_.up)
            plant_far_rim();
    }

private:
    static double x_of_side(int side) { return side < 0 ? 0 : tile_size; }

    void put(double x, double y, int frame, colour tint, double over)
    {
        row_.push_back({c_.corner() + point{std::floor(x), std::floor(y)}, frame, tint, over});
    }

    void grow(double x, double y, double over = over_rock)
    {
        int kind = int(looks_.whole(0, plant_sizes - 1));
        if (kind == stones && !floor_.down)  // a flank is a wall, not a row of stones
            kind = fern;
        const bool dries = kind != stones && blight_at(c_.middle()) >= blight::withered;
        put(x, y, small_plant * plant_sizes + kind, dries ? rgb(255, 190, 130) : white, over);
    }

    void plant_corner(int side)
    {
        const bool is_earthen = sprite_id(map_.plan.area_tileset_wall) == sprite_id("ts_wall");
        if (!looks_.chance(45))
            return;
        const int size = int(looks_.whole(0, plant_sizes - 1)), half_width = 6 + size;
        put(x_of_side(side) - side * (half_width - 4 * random_share(looks_)), 17, outcrop * plant_sizes + size,
            is_earthen ? rgb(255, 212, 160) : white, over_rock);
    }

    void plant_flank(int side)
    {
        if (looks_.chance(share_))
            grow(x_of_side(side) - side * (1 + 8 * random_share(looks_)), 16 * random_share(looks_));
        plant_bush(side);
        const double bay = 9 * std::max(0.0, meander(c_.middle() * 0.8));
        for (const double beside : {3.0, 8.0, 8.0})  // on the ground at its foot, densest next to it
            if (looks_.chance(share_ * (6 + bay) / (beside + 3)))
                grow(x_of_side(side) + side * (beside + bay) * random_share(looks_), 16 * random_share(looks_), 0);
    }

    // Bushes stand in the corners, and here and there before a flank, so that the wood doesn't end in a straight line.
    void plant_bush(int side)
    {
        const bool is_corner = is_wood(map_, c_ + cell{side, -1});
        if (!looks_.chance(is_corner ? 100 : 42 + 45 * meander(c_.middle() * 0.9)))
            return;
        const double out = is_corner ? 5 + 4 * random_share(looks_) : swing_of_flank(c_.middle()) - 2 * random_share(looks_);
        put(x_of_side(side) + side * out, 8 + 8 * random_share(looks_),
            leafy * plant_sizes + int(looks_.whole(0, is_corner ? 2 : 1)), rgb(215, 235, 220), 0);
    }

    void plant_foot()
    {
        if (looks_.chance(share_))
            grow(16 * random_share(looks_), 15 + 3 * random_share(looks_), 0);
        if (looks_.chance(share_))
            grow(16 * random_share(looks_), -8 + 4 * random_share(looks_));
    }

    void plant_far_rim()
    {
        if (looks_.chance(share_ + 20))
            grow(16 * random_share(looks_), 2 + 6 * random_share(looks_));
        const double tongue = 9 * std::max(0.0, meander(c_.middle() * 0.6));  // of ferns that reach out of the wood
        for (const double beyond : {3.0, 6.0, 8.0})
            if (tongue > 0 && looks_.chance(share_ * (4 + tongue) / (beyond + 3)))
                grow(16 * random_share(looks_), -(beyond / 2 + tongue) * random_share(looks_), 0);
    }

    const map_generator& map_;
    cell c_;
    neighbours floor_;  // where there is open ground
    random_source& looks_;
    plants& row_;
    double share_;  // percent of the places that have a plant
};

const dense_wood::plants& dense_wood::plants_in(int row) const
{
    std::optional<plants>& kept = rows_[std::size_t(row)];
    if (kept)
        return *kept;
    const map_generator& map = *raid_map();
    kept.emplace();
    if (!places_)
        places_ = places_in_wood(map);
    std::vector<place_in_wood> near;
    std::ranges::copy_if(*places_, std::back_inserter(near), [&](const place_in_wood& place) {
        return std::abs(place.middle.y - cell{0, row}.middle().y) < farthest_from_a_place + tile_size;
    });
    for (const place_in_wood& place : near)
        plant_place(place, row, *kept);
    for (cell c{0, row}; c.column < map.grid_tile_w; ++c.column) {
        if (!is_rock(map, c))
            continue;
        random_source looks = looks_of(c);
        if (is_on_top(map, c)
            && ((c.column + c.row) % 2 == 0 || (is_front_row(map, c) && looks.chance(50))
                || (is_flank(map, c) && looks.chance(50))))
            plant_tree(map, c, near, looks, *kept);
        if (const neighbours floor(c, [&](cell near) { return map.is_walkable(near); }); floor.any())
            edge(map, c, floor, looks, *kept).cover();
        if (is_cliff_front(map, c))
            plant_before_rock(map, c, looks, *kept);
    }
    std::ranges::stable_sort(*kept, {}, foot_x);
    return *kept;
}

void dense_wood::plant_tree(
    const map_generator& map, cell c, const std::vector<place_in_wood>& places, random_source& looks, plants& row)
{
    const foothold here = foothold_in(map, c, places, looks);
    const int size = size_of_tree(map, here, looks);
    const bool is_hidden = here.depth > 0.4 && size < 5 && looks.chance(25);  // by the taller ones before it
    if (size < 0 || is_hidden)
        return;
    const int kind = kind_grown_at(map, here, looks);
    row.push_back({here.foot, kind * plant_sizes + size, tint_of_tree(map, here, size, looks),
        over_rock + (here.is_in_front ? tile_size : 0)});
}

// What one remembers of the wood. Each plant belongs to the row of cells on which its foot stands.
void dense_wood::plant_place(const place_in_wood& place, int row_of_cells, plants& row)
{
    const auto put = [&](double x, double y, int picture, colour tint, bool is_old = true) {
        const point foot = place.middle + point{x, y};
        if (cell_at(foot).row == row_of_cells)
            row.push_back({foot, picture, tint, over_rock, is_old});
    };
    const auto put_fir = [&](double x, double y, int size) {
        put(x, y, misty_fir * plant_sizes + size, rgb(150, 165, 185), false);
    };
    constexpr colour in_the_gloom = rgb(165, 180, 198);
    const double way = place.variant % 2 ? 1 : -1;
    const bool is_second = place.variant % 4 >= 2;
    switch (place.kind) {
    case wood_place::mighty_tree: return put(0, 0, place.variant % mighty_trees, rgb(235, 240, 235));
    case wood_place::misty_hollow:
        put(way * -14, -12, mist, white);
        put(way * 10, -6, is_second ? leaning_silver_tree : silver_tree, in_the_gloom);
        put(way * 14, 4, is_second ? fallen_giant : mist, white);
        put(way * -17, 6, is_second ? silver_stump : tall_stump, in_the_gloom);
        put_fir(way * -31, -6, 3);
        put_fir(way * 29, -14, 4);
        put_fir(way * -4, -18, 2);
        put_fir(way * 27, 9, 1);
        if (!is_second)  // or it would hide the giant
            put(way * -6, 16, mist, white);
        return;
    case wood_place::sunny_gap: return put(0, 6, old_birches + is_second, rgb(178, 190, 185));
    }
}

// Single trees, curtains of ivy, scree and fallen trunks break the front of a cliff up. They stand on rock, so they hide no
// ground.
void dense_wood::plant_before_rock(const map_generator& map, cell c, random_source& looks, plants& row)
{
    enum { ivy, tendrils, blossom, fallen_trunk, birch, young_fir, tall_fir, scree };
    struct choice {
        int plant, share;
    };
    constexpr std::array<choice, 4> grove{{{birch, 14}, {young_fir, 26}, {tall_fir, 22}, {ivy, 16}}};
    constexpr std::array<choice, 4> hanging{{{ivy, 30}, {tendrils, 14}, {blossom, 20}, {scree, 6}}};
    constexpr std::array<choice, 4> bare{{{scree, 12}, {fallen_trunk, 6}, {tendrils, 6}, {young_fir, 6}}};
    if (!is_cliff_front(map, c + cell{-1, 0}) || !is_cliff_front(map, c + cell{1, 0}))
        return;
    const double lush = meander(c.middle() * 0.8);
    int chosen = int(looks.whole(0, 99));
    for (const choice& each : lush > 0.25 ? grove : lush > -0.3 ? hanging : bare)
        if ((chosen -= each.share) < 0) {
            const point foot = c.corner() + point{std::floor(16 * random_share(looks)), 15 + std::floor(3 * random_share(looks))};
            const int height = each.plant == tall_fir ? 62 : each.plant == birch ? 58 : each.plant == young_fir ? 47 : 0;
            if (fits(map, foot + point{0, -4}, height, 0))
                row.push_back({foot, before_rock * plant_sizes + each.plant, rgb(225, 235, 225), 0});
            return;
        }
}

void dense_wood::on_draw() const
{
    static const tree_thinning none;
    const auto* const scenery = first_as<vertex_props>(props);
    const tree_thinning& thinning = scenery ? scenery->thinning : none;
    thinning.draw_trees([&](bool are_thin) {
        draw_trees([&](const scenery_piece& plant) {
            const double thinness = thinning.thinness(plant);
            return (thinness > 0) == are_thin ? tree_thinning::opacity(thinness) : 0;
        });
    });
}

void dense_wood::draw_trees(const std::function<double(const scenery_piece&)>& opacity) const
{
    static const sprite_id trees("s_wood"), old_trees("s_old_wood");
    const sprite_facts &usual = sprite_info(trees), &large = sprite_info(old_trees);
    const rectangle view = visible_area();
    const int first = std::max(0, cell_of(view.top, tile_size) - 1),  // whose feet may stand below their row
        last = std::min(int(rows_.size()) - 1, cell_of(view.bottom, tile_size) + rows_of_a_tree);
    const crowns_in_wind wind;
    const double faded = map_is(area_id::power_plant) ? 0.3 : 0;  // the share of its green that the violet rain has taken
    const double reach = large.width / 2.0, from = view.left - reach, to = view.right + reach;
    for (int row = first; row <= last; ++row) {
        const plants& all = plants_in(row);
        for (auto p = std::ranges::lower_bound(all, from, {}, foot_x); p != all.end() && p->foot.x < to; ++p) {
            const sprite_facts& size = p->is_old ? large : usual;
            const double half_width = size.width / 2.0;
            const scenery_piece plant{.kind = {},
                .sprite = p->is_old ? old_trees : trees,
                .frame = double(p->frame),
                .place = p->foot,
                .depth = -(p->foot.y + p->over + 1),
                .tint = mix_colours(p->tint, p->tint & rgb(255, 0, 255), faded),
                .area = {p->foot.x - half_width, p->foot.y - size.height, p->foot.x + half_width, p->foot.y}};
            if (!plant.area.overlaps(view))
                continue;
            const double shown = opacity ? opacity(plant) : 1;
            if (shown <= 0)
                continue;
            if (p->frame < (p->is_old ? mighty_trees : small_plant * plant_sizes))
                wind.draw(plant, shown);
            else
                draw_still(plant, shown);
        }
    }
}
