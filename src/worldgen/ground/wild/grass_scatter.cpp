#include "worldgen/ground/wild/grass_scatter.h"

#include "environment/hazards/anomalies.h"
#include "environment/weather/forecast.h"
#include "foundation/settings.h"
#include "world/families.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/hills.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/power_plant/pool_depths.h"
#include "worldgen/ground/swamp/moorland.h"
#include "worldgen/ground/ways/cart_tracks.h"
#include "worldgen/ground/wild/high_grass.h"
#include "worldgen/ground/wild/scenery_looks.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

namespace worldgen {

namespace {

// clang-format off
enum grass_kind : std::uint8_t {
    forest, forest_tall, camp_low, camp_tall, swamp_low, swamp_medium, swamp_tall, dead_medium, dead_low, sapling, violet,
    forest_snow_low, forest_snow_medium, camp_snow_low, camp_snow_medium, swamp_snow_low, swamp_snow_medium, snow_low, snow_medium,
    high,
    kinds_of_grass
};
constexpr const char* image_names[] = {
    "s_grass_forest", "s_grass_forest_tall", "s_grass_camp_low", "s_grass_camp_tall", "s_grass_swamp_low", "s_grass_swamp_medium",
    "s_grass_swamp_tall", "s_grass_dead_medium", "s_grass_dead_low", "s_tree5", "s_grass_viola_medium",
    "s_grass_forest_snow_low", "s_grass_forest_snow_medium", "s_grass_camp_snow_low", "s_grass_camp_snow_medium",
    "s_grass_swamp_snow_low", "s_grass_swamp_snow_medium", "s_grass_snow_low", "s_grass_snow_medium",
    "s_grass_high",
};
static_assert(std::size(image_names) == kinds_of_grass);

// The number of tufts of a kind that are tried: `always`, plus `bare` times the share of the map without snow, plus `snowed`
// times the share under snow.
struct sowing {
    grass_kind kind;
    double always = 0, bare = 0, snowed = 0;
};
constexpr sowing prologue_grass[] = {{dead_medium, 8}, {forest, 325000}, {forest_tall, 90000}, {camp_low, 225000}};
constexpr sowing forest_grass[] = {
    {dead_medium, 8},
    {snow_low, 0, 0, 150000}, {snow_medium, 0, 0, 50000}, {forest_snow_medium, 0, 0, 100000}, {forest_snow_low, 0, 0, 250000},
    {forest, 75000, 325000}, {forest_tall, 50000, 90000}, {camp_low, 75000, 225000},
};
constexpr sowing camp_grass[] = {
    {dead_medium, 8},
    {camp_snow_low, 0, 0, 150000}, {forest_snow_low, 0, 0, 100000}, {camp_snow_medium, 0, 0, 125000},
    {snow_low, 0, 0, 150000}, {snow_medium, 0, 0, 100000},
    {camp_low, 75000, 260000}, {camp_tall, 50000, 150000}, {forest, 50000, 100000},
};
constexpr sowing swamp_grass[] = {
    {dead_medium, 8}, {violet, 2000},
    {snow_low, 0, 0, 125000}, {snow_medium, 0, 0, 75000}, {swamp_snow_low, 0, 0, 15000}, {swamp_snow_medium, 0, 0, 125000},
    {swamp_low, 50000, 350000}, {swamp_medium, 50000, 250000}, {swamp_tall, 75000, 100000},
};
constexpr sowing town_grass[] = {
    {dead_medium, 8},
    {camp_snow_low, 0, 0, 150000}, {forest_snow_low, 0, 0, 100000}, {camp_snow_medium, 0, 0, 125000},
    {snow_low, 0, 0, 150000}, {snow_medium, 0, 0, 100000},
    {camp_low, 75000, 260000}, {camp_tall, 50000, 100000}, {forest, 50000, 125000},
};
// clang-format on

constexpr double usual_amount = 0.6;  // of the setting, by default
constexpr double fully_snowed = 0.6;  // the share of snow from which the pure white kinds grow
constexpr double container_clearance = 16;
constexpr int piece_of_walk = 6;
constexpr double half_a_walk = 7;
constexpr int patch_size = tile_size;         // within a patch, all ground is the same for grass
constexpr double calm_below = 0.3;            // the growth below which hardly a blade stands
constexpr double calm_below_wild = 0.6;       // the same where wild land has glades and thickets
constexpr double calm_below_in_parks = 0.62;  // the same on the city's lawns, which are calm around what lies on them
constexpr double calm_on_the_moor = 0.66;     // the same between the clumps of sedge on the swamp's lawns of moss
constexpr double smooth_on_the_moor = 0.55;   // where not even single tufts stand
constexpr double calm_glade = 0.6;            // how open a glade is where it is bare of tufts
constexpr double smothered_below = 0.93;      // the growth that it takes to rise out of the plant's ash

struct meadow {
    std::span<const sowing> kinds;
    cell_area bare_ground = {0, 0, -1, -1};  // under a large building or a ship
};

meadow meadow_of(area_id area)
{
    switch (area) {
    case area_id::forest: return {forest_grass};
    case area_id::makeshift_camp: return {camp_grass};
    case area_id::industrial_area: return {std::span(camp_grass).subspan(1), {185, 22, 290, 74}};
    case area_id::swamp: return {swamp_grass, {212, 89, 220, 93}};
    case area_id::mall: return {town_grass, {89, 59, 230, 133}};
    case area_id::city: return {town_grass};
    case area_id::power_plant: return {town_grass, {10, 59, 87, 111}};
    case area_id::prologue: return {prologue_grass};
    }
    return {};
}

struct patch {
    blight poison = blight::none;
    float growth = 0;
    bool is_sunny = false;  // only in the swamp
    bool is_shady = false;  // where ferns keep pale grass down
    bool is_calm = false;   // in the middle of a glade, before what draws the eye on short meadows, and among the swamp's flowers
    bool is_plain = false;  // between the islands of tufts in the forest and on the moor
    bool is_known = false;
};

class sower {
public:
    sower(const map_generator& map, grass_regions& regions)
        : map_(map), regions_(regions), bare_ground_(meadow_of(map.area).bare_ground),
          near_container_(map.grid_tile_w, map.grid_tile_h, false, false), dead_ground_(near_container_),
          patches_(map.plan.area_width / patch_size + 2, map.plan.area_height / patch_size + 2, {}, {}),
          walks_(map.plan.area_width / piece_of_walk + 1, map.plan.area_height / piece_of_walk + 1, false, false),
          random_(std::uint32_t(game_random().next()))
    {
        for (const instance& container : each(family::chest_general)) {
            containers_.push_back(container.position());
            fill(near_container_, area_of(cell_at(container.position())).grown(1), true);
        }
        for (const instance& patch : each(kind_by_name("anomaly_emitter_parent")))
            fill(dead_ground_, area_of(cell_at(patch.position())).grown(1), true);
        if (map.area == area_id::swamp)
            for (const step_of_track& step : tracks_on(map))
                for (const double side : {-half_a_walk, 0.0, half_a_walk}) {
                    const point place = step.beside(side);
                    walks_.set(cell_of(place.x, piece_of_walk), cell_of(place.y, piece_of_walk), true);
                }
    }

    // Dead grass grows around each anomaly and violet grass around each crystal. For these two, `count` is the number of tufts
    // for one such place, for all other kinds that for the whole map.
    void dynamic_grass(grass_kind kind, double count)
    {
        const int attempts = static_cast<int>(count * settings_get(setting::amount_grass));
        const sprite_facts& picture = sprite_info(image_names[kind]);
        if (kind == dead_medium || kind == violet) {
            constexpr double clear_of_fire = 7;
            const point picture_foot{picture.width / 2.0, picture.height - 4.0};
            for (const instance& source : each(kind_by_name(kind == violet ? "cristallo_viola" : "anomaly_emitter_parent")))
                for (int i = 0; i < attempts; ++i) {
                    const double away = random_.real(kind == violet ? 140 : 24);
                    const point place = source.position() + step_towards(random_.real(360), away);
                    if (const point foot = place + picture_foot;
                        kind == violet || !anomaly_hazard_near_point(foot, clear_of_fire))
                        sow(kind, picture, cell_of(place.x, 1), cell_of(place.y, 1));
                }
            return;
        }
        for (int i = 0; i < attempts; ++i) {
            const auto left = random_.whole(-picture.width, map_.plan.area_width);
            const auto top = random_.whole(-picture.height, map_.plan.area_height - tile_size);
            sow(kind, picture, int(left), int(top));
        }
    }

    void plant_high_grass()
    {
        const point foot_in_picture = sprite_info(image_names[high]).origin;
        constexpr double closed = 0.5;  // the setting from which the grass has no gaps
        const double share = std::min(settings_get(setting::amount_grass) / closed, 1.0);
        double grown = 0;
        for (const high_tuft& one : high_grass_on(map_)) {
            grown += share;
            if (grown < 1)
                continue;
            grown -= 1;
            const point corner = one.foot - foot_in_picture;
            keep({std::int16_t(corner.x), std::int16_t(corner.y), high, std::uint8_t(one.frame)});
        }
    }

private:
    void keep(const tuft& grown)
    {
        const int column = std::clamp(grown.left / grass_region_size, 0, regions_.columns() - 1);
        const int row = std::clamp(grown.top / grass_region_size, 0, regions_.rows() - 1);
        regions_.cells()[std::size_t(row * regions_.columns() + column)].push_back(grown);
    }

    bool has_short_meadows() const { return map_.area == area_id::mall || map_.area == area_id::industrial_area; }

    // In the woods and on the moor, tufts stand together, with much wider plain grass between them. Paving stays bare, there and
    // on meadows.
    bool lies_between_islands(point place) const
    {
        constexpr double island_from = 0.25, island_on_the_moor_from = 0;
        const cell c = cell_at(place);
        if (map_.area == area_id::swamp)
            return meander(place * 0.5) < island_on_the_moor_from && !map_.is_water(c);
        const bool is_forest = map_.area == area_id::forest || map_.area == area_id::prologue;
        return (is_forest && meander(place * 0.5) < island_from)
            || ((is_forest || has_glades()) && is_paved(map_.grid_floor2.get(c)));
    }

    // On meadows, grass lies in drifts of 80 to 200 px, as the wind has laid it: from 0 at their thin ends to 1 in their heart.
    static double depth_in_drift(point foot)
    {
        constexpr double long_way = 0.36, width = 44, from = 0.6, full = 0.8, frayed = 0.16;
        const point along = turned(foot, -0.22);
        const double drift = hills({along.x * long_way, along.y}, width, 41) + frayed * (hills(foot, 9, 42) - 0.5);
        return std::clamp((drift - from) / (full - from), 0.0, 1.0);
    }

    // At the plant, grass stands together in a few places, with clean land between them.
    static bool lies_in_a_stand(point place)
    {
        constexpr double size = 130, from = 0.56;
        return hills(turned(place, 0.3), size, 48) > from && !pool_depths::lies_in_a_basin(place);
    }

    // Patches on which nothing can grow are never looked at, as that takes long.
    const patch& patch_at(cell c)
    {
        static const patch beyond_the_map;
        if (!patches_.inside(c))
            return beyond_the_map;
        patch& known = patches_.cells()[std::size_t(c.row) * std::size_t(patches_.columns()) + std::size_t(c.column)];
        if (known.is_known)
            return known;
        const auto middle_of = [](cell at) { return point{(at.column + 0.5) * patch_size, (at.row + 0.5) * patch_size}; };
        const point middle = middle_of(c), wild = has_glades() ? wandering(middle) : middle;
        const double openness = has_glades() || map_.area == area_id::forest ? openness_at(wild) : glade_from;
        const bool is_shady = openness < thicket_below;
        const bool is_short = has_short_meadows();
        const bool is_calm = openness > (is_short ? glade_from : calm_glade) || (is_short && draws_the_eye(middle));
        known = {blight_at(wild), float(growth_at(middle)), false, is_shady, is_calm, lies_between_islands(middle), true};
        constexpr float lush = 0.07f;  // so that more of a stand rises out of the ash
        if (map_.area == area_id::power_plant)
            known.growth = lies_in_a_stand(middle) ? known.growth + lush : 0;
        const cell first_of_four{c.column / 2 * 2, c.row / 2 * 2};  // the others follow it, as this takes long
        if (map_.area == area_id::swamp) {
            const bool is_first = c == first_of_four;
            known.is_sunny = is_first ? moorland_at(middle) >= moorland::sedge : patch_at(first_of_four).is_sunny;
            known.is_calm = is_first ? flowers_of_bog(middle).thickness > 0 : patch_at(first_of_four).is_calm;
        }
        return known;
    }

    // Draws whether a tuft is left out. Few stand where the land is calm, and on a park's lawns.
    bool is_left_out(const patch& here, cell c, bool is_poisoned)
    {
        if (overgrown_ >= 1 && random_.chance(overgrown_))
            return false;
        const bool is_swamp = map_.area == area_id::swamp, is_wild = has_glades(), is_park = map_.area == area_id::city;
        if (here.is_calm && random_.chance(has_short_meadows() || is_swamp ? 88 : 65))
            return true;
        if (is_swamp)
            return here.growth < calm_on_the_moor && !map_.is_water(c) && random_.chance(88);
        const double calm = is_wild ? calm_below_wild : is_park ? calm_below_in_parks : calm_below;
        if (here.growth < calm && map_.area != area_id::power_plant && random_.chance(is_wild || is_park ? 86 : 75))
            return true;
        return is_park && random_.chance(is_poisoned ? 70 : 40);  // so that the colours of lawns show
    }

    // What keeps a tuft away from here. No random number decides it, so that all others keep their places.
    bool has_to_stay_bare(grass_kind kind, const patch& here, cell c, point foot) const
    {
        if (walks_.get(cell_at(foot, piece_of_walk)))
            return true;
        if (kind == dead_medium)  // which marks an anomaly, wherever that is
            return false;
        const bool is_smooth_moor =
            map_.area == area_id::swamp && kind != violet && here.growth < smooth_on_the_moor && !map_.is_water(c);
        return dead_ground_.get(c) || (here.is_shady && kind != forest) || is_smooth_moor || here.is_plain;
    }

    bool is_straw(const patch& here, cell c, bool is_poisoned) const
    {
        if (map_.area == area_id::power_plant)  // where ash has smothered the grass between the clumps
            return here.growth < smothered_below;
        if (map_.area == area_id::swamp)  // where straw stands on sunny land and along paths
            return here.is_sunny && !map_.is_water(c);
        return is_poisoned;
    }

    void sow(grass_kind kind, const sprite_facts& picture, int left, int top)
    {
        if (!takes_root(kind, {left + picture.width / 2.0, top + picture.height / 2.0}))
            return;
        const cell c{cell_of(left, patch_size), cell_of(top + picture.height, patch_size)};
        const patch& here = patch_at(c);
        if (here.poison == blight::mire && kind != violet && kind != dead_medium && random_.chance(90))
            return;
        const bool is_poisoned = here.poison == blight::fringe ? random_.chance(50) : here.poison != blight::none;
        if (is_left_out(here, c, is_poisoned))
            return;
        const double uneven = random_.real(-0.9, 0.9);  // drawn for bare places, too, so that all other tufts keep theirs
        const point foot{left + picture.width / 2.0, double(top + picture.height)};
        if (has_to_stay_bare(kind, here, c, foot))
            return;
        // The living frames go from a few blades to a clump, and the second half of all frames is withered.
        const int living = picture.frames / 2;
        const auto grow = [&](int size, bool is_withered) {
            const int frame = living ? std::clamp(size, 0, living - 1) + (is_withered ? living : 0) : 0;
            keep({std::int16_t(left), std::int16_t(top), kind, std::uint8_t(frame)});
        };
        if (!has_glades() || kind == dead_medium)  // clumps stand together where the grass is lush
            return grow(int(std::lround(here.growth * (living - 1) + uneven)), is_straw(here, c, is_poisoned));
        const double deep = depth_in_drift(foot);
        if (deep > 0 && (kind != forest || here.is_shady))  // whose dark green would look like holes in a meadow
            grow(int(deep * living), here.poison >= blight::withered);
    }

    // The middle of a lake is a mirror, which no reed breaks.
    bool is_far_out(cell c) const
    {
        constexpr int from_the_bank = 2;
        bool all_wet = true;
        each_cell(area_of(c).grown(from_the_bank), [&](cell near) { all_wet = all_wet && map_.is_water(near); });
        return all_wet;
    }

    bool takes_root(grass_kind kind, point centre)
    {
        const cell c = cell_at(centre);
        if (!map_.grid_tile.inside(c) || bare_ground_.contains(c))
            return false;
        // Reeds stand in the swamp's water, whose cells count as walls.
        if (map_.is_water(c) ? kind != swamp_tall || random_.chance(80) : !map_.is_walkable(c))
            return false;
        if (map_.is_water(c) && is_far_out(c))
            return false;
        const floor_kind floor = map_.grid_floor2.get(c);
        const bool trodden = floor == floor_kind::dirt || floor == floor_kind::concrete || floor == floor_kind::grass
            || floor == floor_kind::rail_bed;
        if ((trodden && random_.chance(95)) || (floor == floor_kind::no_grass && kind != violet))
            return false;
        if (map_.is_road(c / tiles_a_way) && random_.chance(95))
            return false;
        return !near_container_.get(c) || std::ranges::none_of(containers_, [&](point container) {
            return std::abs(container.x - centre.x) < container_clearance && distance(container, centre) < container_clearance;
        });
    }

    const map_generator& map_;
    grass_regions& regions_;
    cell_area bare_ground_;
    std::vector<point> containers_;
    grid<bool> near_container_, dead_ground_;  // the ground around anomalies
    grid<patch> patches_;
    grid<bool> walks_;  // the swamp's planks, in smaller pieces than cells
    random_source random_;
    // The share of tufts, in percent, that also grow on calm land. It is above 0 only when the player wants more grass than
    // usual, who would hardly see a difference on meadows otherwise.
    const double overgrown_ = 100 * (settings_get(setting::amount_grass) - usual_amount) / (1 - usual_amount);
};

}

std::vector<sprite_id> grass_images()
{
    std::vector<sprite_id> images{std::begin(image_names), std::end(image_names)};
    // On the plant's grass lies ash. Its pictures are as large as those that they replace.
    if (const map_generator* map = raid_map(); map && map->area == area_id::power_plant) {
        images[forest] = "s_grass_ash_forest";
        images[camp_low] = "s_grass_ash_low";
        images[camp_tall] = "s_grass_ash_tall";
    }
    return images;
}

grass_regions scatter_grass(const map_generator& map)
{
    const auto regions_along = [](int pixels) { return (pixels + grass_region_size - 1) / grass_region_size; };
    grass_regions regions(regions_along(map.plan.area_width), regions_along(map.plan.area_height), {}, {});
    const double snow = weather_get_snow_accumulation();
    sower hand(map, regions);
    for (const sowing& row : meadow_of(map.area).kinds)
        if (row.kind < snow_low || snow >= fully_snowed)
            hand.dynamic_grass(row.kind, row.always + row.bare * (1 - snow) + row.snowed * snow);
    if (map.area == area_id::mall && snow < fully_snowed)
        hand.plant_high_grass();
    return regions;
}

}
