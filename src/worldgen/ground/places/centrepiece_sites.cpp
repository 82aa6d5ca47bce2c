#include "worldgen/ground/places/centrepiece_sites.h"

#include "core/lifetime.h"
#include "engine/space/masks.h"
#include "engine/world/instance.h"
#include "engine/world/scenery.h"
#include "engine/world/tiles.h"
#include "world/families.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/places/car_park_edges.h"
#include "worldgen/ground/swamp/moorland.h"
#include "worldgen/ground/ways/cart_tracks.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <functional>
#include <optional>

using namespace worldgen;

namespace centrepiece_sites {

namespace {

constinit kind_ref anomaly_fire{"anomaly_fire"}, anomaly_gas{"anomaly_gas"};

room_state<std::optional<std::vector<rectangle>>> covered;
room_state<std::optional<std::vector<site>>> clearings, gaps;

bool is_car_park(const map_generator& map, cell c) { return map.layer_tileset_parking->at(c.middle()) != 0; }

bool is_muddy(cell c)
{
    constexpr double muddy_bank = -9;
    return depth_of_pool(c.middle()) > muddy_bank;
}

bool is_railway(const map_generator& map, cell c)
{
    return map.grid_floor2.get(c) == floor_kind::rail_bed || map.layer_tileset_railroad->at(c.middle()) != 0;
}

bool is_built_up(const map_generator& map, cell c)
{
    return map.is_road(c / tiles_a_way) || map.grid_building.get(c) == occupied;
}

// What centrepieces keep clear of differs from map to map.
bool is_off_limits(const map_generator& map, cell c)
{
    switch (map.area) {
    case area_id::forest: return is_built_up(map, c);
    case area_id::swamp: return is_built_up(map, c) || is_muddy(c);
    case area_id::industrial_area: return is_railway(map, c);
    default: return false;
    }
}

// Roads and parking spaces are drawn over the ground.
bool is_free(const map_generator& map, cell c, bedding wanted)
{
    return !is_off_limits(map, c) && is_bedding(map, c, wanted) && map.is_walkable(c)
        && map.layer_tileset_road->at(c.middle()) == 0 && is_car_park(map, c) == (wanted == bedding::car_park);
}

std::vector<rectangle> areas_of_pictures()
{
    constexpr double smallest = 24;  // px across
    std::vector<rectangle> all;
    const auto add = [&all](const rectangle& area) {
        if (area.width() > smallest)
            all.push_back(area);
    };
    for (int number = 0; number < scenery_count(); ++number)
        if (const scenery_piece* piece = scenery(number))
            add(piece->area);
    for (const instance& piece : each(family::decor_parent, who::asleep_too))
        add(picture_area(piece));
    return all;
}

// What cars, trees, houses, fires and cart tracks cover when the first ground is drawn. To go through all of them takes some
// milliseconds.
const std::vector<rectangle>& covered_ground(const map_generator& map)
{
    constexpr double scorched = 50, half_a_track = 14, across_the_camp = 150, down_the_camp = 120;  // px to each side
    constexpr int steps_apart = 4;
    if (*covered)
        return **covered;
    std::vector<rectangle>& all = covered->emplace(areas_of_pictures());
    for (const kind_ref& hazard : {anomaly_fire, anomaly_gas})
        for (const instance& one : each(hazard, who::asleep_too))
            all.push_back(square_around(one.position(), scorched));
    // These tracks depend on the land alone. So whatever lies in a clearing stays there when a wreck moves and a track with it.
    for (const step_of_track& step : former_tracks_on(map))
        if (step.number % steps_apart == 0)
            all.push_back(square_around(step.place, half_a_track));
    if (map.area == area_id::prologue)
        all.push_back(area_around(first_fire.corner(), across_the_camp, down_the_camp));
    return all;
}

// How much one would see of a centrepiece on each cell of an area, from 0 to 1. A cell below 0 speaks against the whole place.
class open_ground {
public:
    explicit open_ground(const cell_area& area)
        : area_(area), shares_(area.right - area.left + 1, area.bottom - area.top + 1, 1, 0)
    {
    }

    float at(cell c) const { return shares_.get(own(c)); }
    void limit(cell c, float most) { shares_.set(own(c), std::min(at(c), most)); }

private:
    cell own(cell c) const { return {c.column - area_.left, c.row - area_.top}; }

    cell_area area_;
    grid<float> shares_;
};
constexpr float hidden = 0, in_the_way = -1;

// How much one sees of the cells below a car, a tree or a house.
float seen_below(const rectangle& picture, const map_generator& map, bedding below)
{
    constexpr double house_width = 80, house_height = 60;  // px
    constexpr float much = 0.6F, little = 0.1F;            // of a large centrepiece, and of a small one
    const bool is_wide = picture.width() > house_width;
    if (is_wide && picture.height() > house_height)
        return hidden;
    if (is_wide && map.area == area_id::city)
        return in_the_way;  // a lorry would stand in the middle of a figure
    return map.area == area_id::swamp || below == bedding::car_park ? little : much;
}

open_ground ground_for(const map_generator& map, const cell_area& area, bedding below)
{
    open_ground open(area);
    for (const rectangle& one : covered_ground(map))
        if (one.overlaps(pixels_of(area))) {
            const float seen = seen_below(one, map, below);
            each_cell(cells_under({one.left, one.top, one.right - 1, one.bottom - 1}), [&](cell c) { open.limit(c, seen); });
        }
    each_cell(area, [&](cell c) {
        if (!is_free(map, c, below))
            open.limit(c, hidden);
    });
    return open;
}

// The share of a centrepiece that one would see.
double room_around(const open_ground& open, cell middle)
{
    double room = 0;
    int cells = 0;
    each_cell_around(middle, [&](cell c) {
        room += open.at(c);
        ++cells;
    });
    return room / cells;
}

// Grows towards the middle of a clearing, as it also counts cells that lie twice as far away.
double room_far_and_wide(const open_ground& open, cell middle)
{
    double room = 0;
    each_cell_around(middle, [&](cell c) {
        const cell aside{c.column - middle.column, c.row - middle.row};
        room += open.at(c);
        room += open.at(c + aside);
    });
    return room;
}

// A lake would lie on top of what is in the middle.
bool is_clear_in_the_middle(const map_generator& map, const open_ground& open, cell middle)
{
    constexpr int width = 7, height = 5;  // cells
    constexpr double enough = 0.88, cut_off = -5;
    double room = 0;
    each_cell(area_of(middle + cell{-width / 2, -height / 2}, width, height),
        [&](cell c) { room += map.is_water(c) ? cut_off : open.at(c); });
    return room / (width * height) > enough;
}

// Where a map's clearings lie: how much of the ground has to be free, how far they are apart in px, and at which of the cells
// one looks for them.
struct clearing_rule {
    double enough, across, down;
    int step;
};
constexpr clearing_rule in_the_woods{0.52, 384, 256, 3};
constexpr clearing_rule by_the_works{0.47, 340, 216, 3};  // where yards part the meadows
constexpr clearing_rule in_the_bog{0.28, 290, 180, 2};    // whose places are smaller, and have nothing in their middle
constexpr clearing_rule between_cars{0.6, 330, 200, 1};

const clearing_rule& rule_for(const map_generator& map, bedding below)
{
    if (below == bedding::car_park)
        return between_cars;
    switch (map.area) {
    case area_id::swamp: return in_the_bog;
    case area_id::industrial_area:
    case area_id::mall: return by_the_works;
    default: return in_the_woods;
    }
}

bool are_too_close(const site& one, const site& other, const clearing_rule& rule)
{
    const point aside = other.middle.corner() - one.middle.corner();
    return std::hypot(aside.x / rule.across, aside.y / rule.down) < 1;
}

// All places with enough room, those in the middle of large clearings first.
std::vector<site> roomy_places(const map_generator& map, bedding below, const clearing_rule& rule)
{
    struct candidate {
        site where;
        double far_and_wide;
    };
    std::vector<candidate> found;
    const open_ground open = ground_for(map, whole(map.grid_tile), below);
    for (cell c{half_width, half_height}; c.row < map.grid_tile_h - half_height; c.row += rule.step)
        for (c.column = half_width; c.column < map.grid_tile_w - half_width; c.column += rule.step) {
            if (open.at(c) == hidden)
                continue;
            const double room = room_around(open, c);
            if (room > rule.enough && (map.area != area_id::swamp || is_clear_in_the_middle(map, open, c)))
                found.push_back({{c, below, room}, room_far_and_wide(open, c)});
        }
    std::ranges::stable_sort(found, std::greater{}, &candidate::far_and_wide);
    std::vector<site> places;
    std::ranges::transform(found, std::back_inserter(places), &candidate::where);
    return places;
}

std::vector<site> find_clearings(const map_generator& map, bedding below)
{
    const clearing_rule& rule = rule_for(map, below);
    std::vector<site> clearings;
    if (map.area == area_id::prologue)
        clearings.push_back({first_fire, bedding::lawn, 1, {8, -5}});
    for (const site& place : roomy_places(map, below, rule))
        if (std::ranges::none_of(clearings, [&](const site& other) { return are_too_close(place, other, rule); }))
            clearings.push_back(place);
    return clearings;
}

}

bool is_bedding(const map_generator& map, cell c, bedding wanted)
{
    if (wanted == bedding::car_park)
        return is_car_park(map, c) && !is_bed_in_a_car_park(c);
    const bool is_slab = has_slabs(map, c);
    return map.grid_tile.inside(c) && is_slab == (wanted == bedding::paving) && !map.is_water(c)
        && (map.area == area_id::city || map.is_walkable(c));
}

site best_among(
    const map_generator& map, const cell_area& middles, std::span<const bedding> beddings, cell_test is_taken, int step)
{
    const cell_area reached = middles.grown(half_width);
    site best;
    for (const bedding below : beddings) {
        open_ground open = ground_for(map, reached, below);
        each_cell(reached, [&](cell c) {
            const bool lies_beyond_the_rim = map.area == area_id::city && !map.is_inside_the_ring(c);
            if (lies_beyond_the_rim || (is_taken && is_taken(map, c)))
                open.limit(c, in_the_way);  // two pictures would lie on top of each other
        });
        each_cell(middles, [&](cell middle) {
            if (middle.column % step || middle.row % step)
                return;
            if (const double room = room_around(open, middle); room > best.room)
                best = {middle, below, room};
        });
    }
    return best;
}

site best_in(const map_generator& map, cell number)
{
    constexpr cell apart{8, 6};  // from the next stretch
    constexpr std::array beddings{bedding::paving, bedding::lawn};
    const cell_area around = area_of({number.column * stretch.column, number.row * stretch.row}, stretch.column, stretch.row);
    return best_among(map,
        {around.left + apart.column, around.top + apart.row, around.right - apart.column, around.bottom - apart.row}, beddings);
}

const std::vector<site>& clearings_on(const map_generator& map)
{
    if (!*clearings)
        *clearings = find_clearings(map, bedding::lawn);
    return **clearings;
}

const std::vector<site>& gaps_in_car_parks(const map_generator& map)
{
    if (!*gaps)
        *gaps = find_clearings(map, bedding::car_park);
    return **gaps;
}

}
