/*
 * Finds room for fires near the middles of scenes, lays trodden ground, paths and a rug around
 * each as pictures, and draws the camps close to the view. The search runs at the first draw and
 * `camps` holds its result, so cars that move afterwards don't change a camp. Pictures vary by
 * seeds taken from their places.
 */
#include "worldgen/ground/places/car_camps.h"

#include "core/lifetime.h"
#include "engine/space/collision.h"
#include "world/families.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/centrepieces.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

struct camp {
    point fire;
    std::vector<laid_picture> laid;
};
// The optional tells a map not yet searched from one without camps, whose empty list must not
// start the search again with every draw.
room_state<std::optional<std::vector<camp>>> camps;

constexpr double reach = 116;  // from a fire to the cars around it

bool is_free(const map_generator& map, point place, double around)
{
    const cell c = cell_at(place);
    return map.grid_tile.inside(c) && map.is_walkable(c) && is_natural_soil(map, c)
        && !in_rectangle(area_around(place, 1.6 * around, around), family::solid, {.seen = who::asleep_too});
}

// The place nearest to the middle of a scene where a fire has room.
std::optional<point> place_for_fire(const map_generator& map, point middle)
{
    constexpr double room = 20, farthest = 56, apart = 8;
    // Offsets from -56 to 56 in steps of 8, 225 in all, sorted once by distance, so the first free
    // one is also the nearest. The corners lie about 79 away.
    static const std::vector<point> asides = [] {
        std::vector<point> all;
        for (double y = -farthest; y <= farthest; y += apart)
            for (double x = -farthest; x <= farthest; x += apart)
                all.push_back({x, y});
        std::ranges::stable_sort(all, {}, [](point aside) { return std::hypot(aside.x, aside.y); });
        return all;
    }();
    const auto free = std::ranges::find_if(asides, [&](point aside) { return is_free(map, middle + aside, room); });
    return free != asides.end() ? std::optional(middle + *free) : std::nullopt;
}

// The nearest ones.
std::vector<rectangle> cars_around(point fire)
{
    constexpr double narrowest = 50, widest = 70;
    constexpr std::size_t most = 3;
    static hit_list solids;
    hits_in_circle(fire, reach, family::solid, solids, {.seen = who::asleep_too});
    std::vector<rectangle> cars;
    for (const hit& one : solids)
        if (const rectangle box = one.object->bounding_box();
            cars.size() < most && box.width() >= narrowest && box.width() <= widest)
            cars.push_back(box);
    return cars;
}

// The kinds of frames of s_floor_park_path.
enum ground { soil, trodden, slab };

void tread(const map_generator& map, camp& own, ground kind, point place, double shown = 1)
{
    static const sprite_id path("s_floor_park_path");
    constexpr int kinds = 4;
    const int variants = std::max(1, sprite_info(path).frames / kinds);
    const cell c = cell_at(place);
    if (!is_natural_soil(map, c) || !map.is_walkable(c))
        return;
    // The seed is the place itself plus the kind, so that soil and trodden ground at one place can
    // differ. With 12 frames there are 3 variants, and trodden ground takes frames 3 to 5.
    random_source looks = looks_of({int(place.x), int(place.y) + kind});
    own.laid.push_back(
        {path, double(kind * variants + looks.whole(0, variants - 1)), nearest_pixel(place), either_way(looks), white, shown});
}

void tread_around_fire(const map_generator& map, camp& own)
{
    constexpr point bare{46, 27};
    // Soil goes down in rings from 1 inwards, then trodden ground from 0.72. The step of the angle
    // grows as a ring shrinks, which keeps pictures about equally far apart: 18 on the outermost
    // ring, 10 at 0.52.
    for (const ground kind : {soil, trodden})
        for (double out = kind == soil ? 1 : 0.72; out > 0; out -= 0.24)
            for (double angle = out; angle < out + 2 * std::numbers::pi; angle += 0.36 / out)
                tread(map, own, kind, own.fire + point{bare.x * std::cos(angle), bare.y * std::sin(angle)} * out,
                    kind == soil ? 1 : 0.8);
}

// To its near side, or around to its end where the fire is behind it.
point door_of(const rectangle& car, point fire)
{
    constexpr double before = 7;
    // A car above the fire has its door below it: with one from 100 to 160 and a fire at 90, x
    // becomes 116. The clamp needs a width of at least 32, which cars_around ensures.
    if (car.bottom < fire.y)
        return {std::round(std::clamp(fire.x, car.left + 16, car.right - 16)), car.bottom + before};
    return {fire.x < (car.left + car.right) / 2 ? car.left - before : car.right + before, car.bottom - before};
}

void tread_to(const map_generator& map, camp& own, point door)
{
    constexpr double stride = 6, bend = 9;
    const point way = door - own.fire;
    const double length = std::hypot(way.x, way.y), side = looks_of(cell_at(door)).chance(50) ? bend : -bend;
    for (const ground kind : {soil, trodden})
        for (double along = 30; along < length; along += stride) {
            // The sine is 0 at the fire and at the door and 1 halfway, so the path bows 9 aside
            // and still meets both. Nothing divides by zero, as the loop needs a length above 30.
            const double share = along / length, aside = side * std::sin(share * std::numbers::pi);
            tread(map, own, kind, own.fire + way * share + point{-way.y, way.x} * (aside / length), kind == soil ? 0.9 : 0.7);
        }
}

camp pitch(const map_generator& map, point fire)
{
    static const sprite_id hearth("s_floor_trace"), rug("s_floor_rug");
    constexpr double enough_room = 13, from_the_fire = 52;
    constexpr point before_a_door{0, 11};
    constexpr colour faded = rgb(190, 184, 172);
    random_source looks = looks_of(cell_at(fire));
    camp own{fire, {}};
    tread_around_fire(map, own);
    std::vector<point> doors;
    for (const rectangle& car : cars_around(fire))
        doors.push_back(door_of(car, fire));
    for (const point door : doors)
        tread_to(map, own, door);
    own.laid.push_back({hearth, 0, fire});
    // At most one car gets the rug: the first whose spot has room and lies beyond the bare ground
    // around the fire.
    const auto with_a_rug = std::ranges::find_if(doors, [&](point door) {
        const point at = door + before_a_door;
        return distance(at, fire) > from_the_fire && is_free(map, at, enough_room);
    });
    if (with_a_rug != doors.end())
        own.laid.push_back({rug, any_frame(rug, looks), *with_a_rug + before_a_door, 1, faded});
    return own;
}

// Each view has one, where the sun falls.
std::vector<camp> find_camps(const map_generator& map)
{
    constexpr std::size_t fewest_cars = 2;
    constexpr double width = 290, height = 190;
    struct candidate {
        point fire;
        double from_the_sun;
    };
    std::vector<candidate> candidates;
    for (const point middle : middles_of_scenes())
        if (const std::optional<point> fire = place_for_fire(map, middle);
            fire && !lies_in_a_centrepiece(map, cell_at(*fire)) && cars_around(*fire).size() >= fewest_cars)
            candidates.push_back({*fire, distance(*fire, middle)});
    // Fires nearest to the middle of their scene choose first, and each one taken bars others from
    // an ellipse around it. One 200 aside and 100 below gives 0.87 and is dropped; at 150 below it
    // is 1.05 and stays.
    std::ranges::stable_sort(candidates, {}, &candidate::from_the_sun);
    std::vector<camp> found;
    for (const candidate& one : candidates)
        if (std::ranges::none_of(found, [&](const camp& other) {
                return std::hypot((other.fire.x - one.fire.x) / width, (other.fire.y - one.fire.y) / height) < 1;
            }))
            found.push_back(pitch(map, one.fire));
    return found;
}

}

void draw_car_camps(const map_generator& map)
{
    if (!*camps)
        camps->emplace(find_camps(map));
    // Paths spread from the fire about as far as cars are looked for, so a fire just out of view
    // can still have pictures in it.
    const rectangle view = visible_area();
    for (const camp& one : **camps)
        if (one.fire.x > view.left - reach && one.fire.x < view.right + reach && one.fire.y > view.top - reach
            && one.fire.y < view.bottom + reach)
            draw_all(one.laid);
}
