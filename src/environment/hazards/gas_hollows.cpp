#include "environment/hazards/gas_hollows.h"

#include "core/lifetime.h"
#include "environment/hazards/anomaly_emitters.h"
#include "environment/hazards/hazard_land.h"
#include "worldgen/ground/land/meander.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numbers>
#include <utility>
#include <vector>

namespace {

struct piece {
    point place;
    int look;  // a number of its own, which chooses its frames
};

// Vents stay where they are, so the land is kept while none is added or ends.
struct sunken_land {
    std::uint64_t stamp = 0;  // of the vents
    std::vector<piece> around_vents, between_vents, puddles, sulphur, tufts;
};
room_state<sunken_land> hollows;

// Most pieces are too far away in one direction alone, which is quick to find out.
bool lies_within(double reach, point a, point b)
{
    return std::abs(a.x - b.x) < reach && std::abs(a.y - b.y) < reach && distance(a, b) < reach;
}

int look_at(point place) { return std::abs(int(place.x) * 7 + int(place.y) * 13) / 5; }

// Land that has sunk already needs no other piece.
void sink(point place, sunken_land& sunken)
{
    constexpr double apart = 15;
    const auto is_close = [&](const piece& other) { return lies_within(apart, place, other.place); };
    if (std::ranges::none_of(sunken.around_vents, is_close) && std::ranges::none_of(sunken.between_vents, is_close)
        && hazard_land_has_room(place))
        sunken.between_vents.push_back({place, look_at(place)});
}

// Where hollows are close, the land between them has sunk as well.
void join(point from, point to, sunken_land& sunken)
{
    constexpr double nearest = 26, farthest = 92, stride = 26;
    const double length = distance(from, to);
    if (length < nearest || length > farthest)
        return;
    const int pieces = int(length / stride);
    for (int i = 1; i <= pieces; ++i)
        sink(from + (to - from) * (double(i) / (pieces + 1)), sunken);
}

// Around vents that lie by themselves, land has sunk farther to one side or two, so that these hollows differ in outline.
void reach_out(const piece& vent, sunken_land& sunken)
{
    constexpr double lonely = 70;
    constexpr int a_group = 4;
    constexpr point arms[][2] = {
        {{20, 7}, {30, -2}}, {{-19, -7}, {-22, 8}}, {{-17, 9}, {16, -6}}, {{18, -8}, {25, 6}}, {{-21, 4}, {}}};
    const auto is_close = [&](const piece& other) { return lies_within(lonely, vent.place, other.place); };
    if (std::ranges::count_if(sunken.around_vents, is_close) >= a_group)
        return;
    for (const point& arm : arms[std::size_t(vent.look) % std::size(arms)])
        sink(vent.place + arm, sunken);
}

// Crystals frame a hollow: they stand behind the vents on its far edge, in a few groups.
bool grows_sulphur(point vent, const sunken_land& sunken)
{
    constexpr double aside = 22, behind = 64, apart = 110;
    const auto is_behind = [&](const piece& other) {
        return std::abs(other.place.x - vent.x) < aside && other.place.y < vent.y - 2 && other.place.y > vent.y - behind;
    };
    const auto is_close = [&](const piece& crystals) { return lies_within(apart, crystals.place, vent); };
    return std::ranges::none_of(sunken.around_vents, is_behind) && std::ranges::none_of(sunken.sulphur, is_close);
}

// Withered grass leans over the edge of the land that has sunk, in groups with gaps between them.
std::vector<piece> tufts_along_edge(const std::vector<piece>& sunken)
{
    constexpr double wide = 35, high = 26;
    constexpr int ways = 14;
    std::vector<piece> tufts;
    for (const piece& one : sunken)
        for (int way = 0; way < ways; ++way) {
            const double angle = 2 * std::numbers::pi * way / ways;
            const point edge = one.place + point{wide * std::cos(angle), high * std::sin(angle)};
            const bool is_within = std::ranges::any_of(sunken, [&](const piece& other) {
                const point away = edge - other.place;
                return std::abs(away.x) < wide && std::abs(away.y) < high && std::hypot(away.x / wide, away.y / high) < 0.98;
            });
            if (!is_within && (one.look + way / 3) % 5 < 2)
                tufts.push_back({edge, look_at(edge)});
        }
    std::ranges::sort(tufts, {}, [](const piece& tuft) { return tuft.place.y; });
    return tufts;
}

// Shallow water has gathered in a few places where the land sank between vents.
void collect_water(sunken_land& sunken)
{
    constexpr double from_vent = 20, low = 0.3;
    for (const piece& one : sunken.between_vents) {
        const auto is_close = [&](const piece& vent) { return lies_within(from_vent, vent.place, one.place); };
        if (meander(one.place) < low || std::ranges::any_of(sunken.around_vents, is_close))
            continue;
        const point bay{one.look % 2 ? 15.0 : -15.0, one.look % 3 * 5.0 - 5};  // no pool is round
        sunken.puddles.push_back(one);
        sunken.puddles.push_back({one.place + bay, one.look + 1});
    }
}

std::vector<piece> lasting_vents()
{
    std::vector<piece> vents;
    for (const instance& vent : each(anomaly_gas_kind, who::asleep_too))
        if (const point place = middle_of_hazard(vent); hazard_lasts(vent) && hazard_land_has_room(place))
            vents.push_back({place, look_at(place)});
    return vents;
}

void sink_around_vents(sunken_land& sunken)
{
    constexpr point behind_vent{0, -19};
    for (const piece& one : sunken.around_vents) {
        reach_out(one, sunken);
        for (const piece& other : sunken.around_vents)
            if (other.place.y > one.place.y)
                join(one.place, other.place, sunken);
        if (grows_sulphur(one.place, sunken))
            sunken.sulphur.push_back({one.place + behind_vent + point{double(one.look % 17 - 8), 0}, one.look});
    }
    collect_water(sunken);
    std::vector<piece> all = sunken.around_vents;
    all.insert(all.end(), sunken.between_vents.begin(), sunken.between_vents.end());
    sunken.tufts = tufts_along_edge(all);
}

// The gas of grenades comes and goes without any change to the land.
const sunken_land& land_now()
{
    if (const std::uint64_t stamp = stamp_of_lasting_hazards(anomaly_gas_kind); stamp != hollows->stamp) {
        *hollows = {stamp, lasting_vents(), {}, {}, {}, {}};
        sink_around_vents(*hollows);
    }
    return *hollows;
}

// The same shapes lie on top of each other in several colours. Seen together, they are a hollow with a lit lip at the lower
// right, a wall in the shade at the upper left, and a floor that is wet with poison around the vents.
struct hollow_layer {
    int first_frame;
    point shift;
    colour tint;
    double alpha;
    bool joins;  // it also lies between vents
};
constexpr hollow_layer layers[] = {
    {0, {2, 3}, rgb(112, 100, 62), 0.8, true},
    {0, {0, 0}, rgb(50, 46, 38), 1, true},
    {4, {2, 3}, rgb(70, 67, 50), 1, true},
    {8, {1, 3}, rgb(44, 58, 42), 1, false},
};
constexpr hollow_layer shallow_water[] = {{8, {0, 0}, rgb(48, 47, 38), 1, false}, {8, {1, 2}, rgb(57, 66, 54), 1, false}};

void lay(const std::vector<piece>& pieces, const rectangle& around, sprite_id picture, const hollow_layer& how, int frames)
{
    for (const piece& one : pieces)
        if (around.contains(one.place))
            draw_sprite(picture, how.first_frame + one.look % frames, one.place + how.shift, 1, 1, 0, how.tint, how.alpha);
}

}

void draw_gas_hollows()
{
    static const sprite_id grass("s_fuming_grass"), soil("s_fuming_soil"), sulphur("s_fuming_sulphur"), tuft("s_fuming_tuft");
    constexpr hollow_layer plain{0, {0, 0}, white, 1, true};
    const sunken_land& sunken = land_now();
    const rectangle around = around_view(grass, 0);
    for (const std::vector<piece>& pieces : {std::cref(sunken.around_vents), std::cref(sunken.between_vents)})
        lay(pieces, around, grass, plain, sprite_info(grass).frames);
    for (const hollow_layer& one : layers) {
        lay(sunken.around_vents, around, soil, one, soil_shapes);
        if (one.joins)
            lay(sunken.between_vents, around, soil, one, soil_shapes);
    }
    for (const hollow_layer& one : shallow_water)
        lay(sunken.puddles, around, soil, one, soil_shapes);
    lay(sunken.tufts, around, tuft, plain, sprite_info(tuft).frames);
    lay(sunken.sulphur, around, sulphur, plain, sprite_info(sulphur).frames);
}
