#include "worldgen/ground/water_plants.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/meander.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

using namespace worldgen;

namespace {

constexpr std::uint32_t shapes = 4, heights = 3;  // tools/art/subjects/water_plants.cpp
constexpr double tall[heights] = {6, 16, 24};     // in px; the bank shows above them
constexpr double apart = 6, anywhere = std::numeric_limits<double>::infinity();

class planting {
public:
    planting(const tile_map& water, sprite_id picture, double bare) : water_(water), picture_(picture), bare_(bare) {}

    // A drift swells and thins out along the bank. Water lies between it and the land, so that one sees where the land ends.
    void plant_along(const pool& p)
    {
        constexpr double row = 5, narrowest = 5, thinned_out = 65;  // percent, at the outer edge
        const double near_bank = std::max(0.0, p.outwards.y);       // it can't be hidden, so reeds are thick before it
        const double grown = meander(p.middle * 0.9 + point{70, 10}) + 0.35 * (meander(p.middle * 2.3) + near_bank) - bare_,
                     widest = room_before(p);
        if (grown < 0 || widest == 0)
            return;
        const double thickness = std::min(0.1 + 1.3 * grown, 1.0), wide = narrowest + widest * thickness,
                     off_shore = 6 - 3 * near_bank;
        random_source looks = looks_of(p.at);
        for (double out = 0; out < wide; out += row)
            for (const double aside : {-apart, 0.0, apart}) {
                const double far = off_shore + out + looks.real(-2, 2), along = aside + looks.real(-2.5, 2.5);
                const point at = p.bank - p.outwards * far + point{-p.outwards.y, p.outwards.x} * along;
                const double crest = std::sin(std::numbers::pi * (out + 5) / (wide + 8)) * (0.3 + 0.7 * thickness);
                const double below_far_bank = p.outwards.y < -0.25 ? far / -p.outwards.y - 2 : anywhere;
                if (!looks.chance(thinned_out * out / wide))
                    plant(at, crest, below_far_bank, looks);
            }
    }

    // It is highest in the middle.
    void plant_islet(islet one)
    {
        constexpr double row = 4;
        for (double y = -one.deep; y <= one.deep; y += row)
            for (double x = -one.half; x <= one.half; x += apart) {
                const point at = one.middle + point{x + one.looks.real(-2, 2), y + one.looks.real(-1, 1)};
                const double out =
                    std::hypot((at.x - one.middle.x) / one.half, (at.y - one.middle.y) / one.deep) + 0.3 * meander(at * 2.2);
                if (out < 1)
                    plant(at, 1.2 - 1.05 * out, anywhere, one.looks);
            }
    }

    std::vector<on_a_pond> all()
    {
        std::ranges::stable_sort(found_, {}, [](const on_a_pond& one) { return one.at.y; });  // or they flicker as one walks
        return std::move(found_);
    }

private:
    // How far a drift may reach into a pond, so that open water is left behind it.
    double room_before(const pool& p) const
    {
        struct size {
            double open_at, room;
        };
        constexpr size sizes[] = {{64, 29}, {36, 9}};
        for (const auto& [open_at, room] : sizes)
            if (p.outwards != point{} && is_open_around(water_, area_of(cell_at(p.bank - p.outwards * open_at)).grown(1)))
                return room;
        return 0;
    }

    // `crest` is how high the drift is there, from 0 to 1, and `room` how much water one sees above its foot, in px.
    void plant(point at, double crest, double room, random_source& looks)
    {
        const bool blooms = meander(at * 0.9 + point{10, 60}) > -0.6;  // as the first shape of the irises does
        const auto shape = std::uint32_t(looks.whole(blooms ? 0 : 1, shapes - 1));
        const double gap = std::max(0.0, 1.6 * meander(at * 4.1) - 0.3);
        const double high = crest + 0.2 * meander(at * 2.6) + looks.real(-0.12, 0.12) - gap;
        if (high < 0.1 || tall[0] > room)
            return;
        auto height = std::min(std::uint32_t(high * heights), heights - 1);
        while (tall[height] > room)
            --height;
        found_.push_back({picture_, height * shapes + shape, nearest_pixel(at)});
    }

    const tile_map& water_;
    sprite_id picture_;
    double bare_;
    std::vector<on_a_pond> found_;
};

}

std::vector<islet> islets_in(const tile_map& water, const cell_area& area, const std::vector<on_a_pond>& far_out, double share)
{
    constexpr int across = 14, down = 10, tries = 6;  // there is one of them at most in a box of so many cells
    constexpr double clear_of_others = 90;
    const auto is_free = [&](cell at) {
        return is_open_around(water, {at.column - 3, at.row - 3, at.column + 3, at.row + 2})
            && std::ranges::none_of(
                far_out, [&](const on_a_pond& other) { return distance(other.at, at.middle()) < clear_of_others; });
    };
    std::vector<islet> found;
    each_cell({cell_of(area.left, across), cell_of(area.top, down), cell_of(area.right, across), cell_of(area.bottom, down)},
        [&](cell box) {
            const cell corner{box.column * across, box.row * down};
            random_source looks = looks_of(corner + cell{1, 1});
            if (!looks.chance(share))
                return;
            for (int i = 0; i < tries; ++i)
                if (const cell at = corner + cell{int(looks.whole(1, across - 2)), int(looks.whole(1, down - 2))}; is_free(at)) {
                    const double half = looks.real(12, 38), deep = half * looks.real(0.32, 0.45);
                    found.push_back({at.middle(), half, deep, looks});
                    return;
                }
        });
    return found;
}

std::vector<on_a_pond> water_plants(
    const tile_map& water, sprite_id picture, double bare, const std::vector<pool>& banks, const std::vector<islet>& islets)
{
    planting plants(water, picture, bare);
    for (const pool& p : banks)
        plants.plant_along(p);
    for (const islet& one : islets)
        plants.plant_islet(one);
    return plants.all();
}

std::vector<on_a_pond> foremost_of(const std::vector<on_a_pond>& plants)
{
    constexpr double beside = 5, before = 8;
    std::vector<on_a_pond> foremost;
    for (auto plant = plants.begin(); plant != plants.end(); ++plant) {
        const auto out_of_reach =
            std::find_if(plant, plants.end(), [&](const on_a_pond& other) { return other.at.y > plant->at.y + before; });
        if (std::none_of(
                plant + 1, out_of_reach, [&](const on_a_pond& other) { return std::abs(other.at.x - plant->at.x) < beside; }))
            foremost.push_back(*plant);
    }
    return foremost;
}
