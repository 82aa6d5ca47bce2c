#include "worldgen/ground/ponds_in_view.h"

#include "engine/world/camera.h"
#include "world/seeds.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/water_plants.h"

#include <algorithm>
#include <cmath>
#include <tuple>

using namespace worldgen;

namespace {

constexpr double pool_radius = 16;

bool lies_in_a_small_pond(const tile_map& water, cell c)
{
    constexpr int around = 4, largest = 12;  // cells
    int wet = 0;
    each_cell(area_of(c).grown(around), [&](cell near) { wet += water.get(near) != 0; });
    return wet <= largest;
}

pool pool_at(const tile_map& water, cell c)
{
    constexpr int wet_at_straight_bank = 15;  // of the 5 x 5 cells around
    constexpr double reach_a_cell = 2.2, usual = 5, bay = 11, notch = 5;
    int wet = 0;
    point to_land;
    each_cell(area_of(c).grown(2), [&](cell other) {
        if (water.get(other))
            ++wet;
        else
            to_land = to_land + (other.middle() - c.middle());
    });
    const double length = std::hypot(to_land.x, to_land.y);
    const point outwards = length > 0 ? to_land * (1 / length) : point{};
    // Within these limits the shore's colliders stay under water, and the pool hides the straight edge of the open water.
    const double sway = bay * meander(c.middle()) + notch * meander(c.middle() * 2.3);
    const double reach = std::clamp(reach_a_cell * (wet - wet_at_straight_bank) + sway + usual, -3.0, 18.0);
    // Shifted sideways, since a small pond would otherwise be a clover leaf of four equal circles.
    const double aside = 7 * meander(point{c.middle().y, c.middle().x} * 1.7);
    const auto at = [&](double distance) {
        return nearest_pixel(c.middle() + outwards * distance + point{-outwards.y, outwards.x} * aside);
    };
    constexpr double clear_bank = 60;  // in a narrow pond, land lies on all sides, and no side is the bank
    return {c, at(reach - pool_radius), at(reach - 2), outwards, length > clear_bank ? outwards : point{}, looks_at(c),
        lies_in_a_small_pond(water, c)};
}

// How far each cell of a view lies from the nearest land, in halves of a cell and up to a few cells. Corners are round.
class distances_to_land {
public:
    static constexpr int most = 12, margin = most / 2;

    distances_to_land(const tile_map& water, const cell_area& view)
        : area_(view.grown(margin)), across_(area_.right - area_.left + 1)
    {
        const int down = area_.bottom - area_.top + 1;
        cells_.resize(std::size_t(across_ * down));
        const auto measure = [&](int column, int row, int back) {
            int& here = cells_[std::size_t(row * across_ + column)];
            const auto step = [&](int aside, int along) {
                const int x = column + aside, y = row + along;
                if (x >= 0 && y >= 0 && x < across_ && y < down)
                    here = std::min(here, cells_[std::size_t(y * across_ + x)] + (aside && along ? 3 : 2));
            };
            step(back, 0);
            for (const int aside : {-1, 0, 1})
                step(aside, back);
        };
        for (int row = 0; row < down; ++row)
            for (int column = 0; column < across_; ++column) {
                cells_[std::size_t(row * across_ + column)] =
                    is_open_water(water.get(area_.left + column, area_.top + row)) ? most : 0;
                measure(column, row, -1);
            }
        for (int row = down - 1; row >= 0; --row)
            for (int column = across_ - 1; column >= 0; --column)
                measure(column, row, 1);
    }

    int at(cell c) const { return cells_[std::size_t((c.row - area_.top) * across_ + c.column - area_.left)]; }

private:
    cell_area area_;
    int across_;
    std::vector<int> cells_;
};

class pond_survey {
public:
    pond_survey(const tile_map& water, const pond_look& look, const cell_area& view) : water_(water), look_(look), view_(view) {}

    ponds_in_view all()
    {
        each_cell(view_, [&](cell c) {
            if (const tile shown = water_.get(c); is_open_water(shown))
                found_.open.push_back(c);
            else if (is_natural_water(shown))
                found_.banks.push_back(pool_at(water_, c));
        });
        find_pools();
        if (!found_.open.empty()) {
            find_depths();
            find_mirrored();
            find_far_out();
            find_water_plants();
            find_sky();
            find_adrift();
        }
        return std::move(found_);
    }

private:
    // Between two pools that lie far apart, a third one rounds off the shore. It lies a little aside, as nothing is less natural
    // than a round pond. The smallest ponds get a bay on one side if they have room.
    void find_pools()
    {
        constexpr double far = 11, aside = 6;
        constexpr point bay{9, 3};
        found_.pools = found_.banks;
        for (auto one = found_.banks.begin(); one != found_.banks.end(); ++one) {
            if (one->outwards == point{})
                add_pool(*one, one->middle + (meander(one->middle * 0.2) > 0 ? bay : bay * -1.0));
            for (auto other = one + 1; other != found_.banks.end() && other->at.row <= one->at.row + 1; ++other) {
                const point middle = (one->middle + other->middle) * 0.5;
                if (std::abs(other->at.column - one->at.column) <= 1 && distance(one->middle, other->middle) >= far)
                    add_pool(*other, middle + point{meander(middle * 2.1), meander(point{middle.y, middle.x} * 2.1)} * aside);
            }
        }
    }

    // One can walk on whatever lies beyond the cells of a small pond, so its bays hardly leave them.
    bool keeps_to_water(point middle) const
    {
        constexpr double most_on_land = 7;
        return std::ranges::all_of(headings, [&](cell way) {
            const cell end = cell_at(middle + way.as_point() * (pool_radius - most_on_land));
            return water_.get(end) != 0;
        });
    }

    void add_pool(const pool& like, point middle)
    {
        constexpr double covered = 7;
        if (like.outwards == point{} && !keeps_to_water(middle))
            return;
        if (std::ranges::any_of(found_.pools, [&](const pool& p) { return distance(p.middle, middle) < covered; }))
            return;
        found_.pools.push_back(like);
        found_.pools.back().middle = nearest_pixel(middle);
    }

    void find_depths()
    {
        const distances_to_land to_land(water_, view_);
        for (const cell c : found_.open) {
            const double far = to_land.at(c), shoal = shoal_at(c);
            const double bay = far > 3 ? meander(c.middle() * 0.8) : 0;  // deep water has bays of its own
            const point middle = c.middle() + point{std::round(10 * bay), std::round(-7 * bay)};
            if (far > shoal)
                found_.deep.push_back({look_.deep, looks_at(c), middle});
            if (far > shoal + 2.5)
                found_.deepest.push_back({look_.deepest, looks_at(c), middle});
        }
    }

    // The far bank and its trees stand on their heads in the water.
    void find_mirrored()
    {
        static const sprite_id picture("s_pond_mirrored");
        for (const pool& p : found_.banks)
            if (p.outwards.y < -0.8 && !water_.get(p.at.column, p.at.row - 1)
                && is_open_around(water_, area_of(p.at + cell{0, 1}, 1, 2)))
                found_.mirrored.push_back({picture, p.looks, p.bank + point{0, 6}});
    }

    // The sky lies on the water in broad patches, and in small ones where a pond has no room for those.
    void find_sky()
    {
        static const sprite_id broad("s_pond_sky"), small("s_pond_sky_small");
        constexpr double gathered = -0.15;     // broad patches lie together, with plain water between them
        constexpr int width = 10, height = 5;  // there is one broad patch, or four small ones, in a box of so many cells
        each_cell({cell_of(view_.left, width) - 1, cell_of(view_.top, height) - 1, cell_of(view_.right, width),
                      cell_of(view_.bottom, height)},
            [&](cell box) {
                const cell corner{box.column * width, box.row * height + box.column % 2 * 2};
                const std::uint32_t looks = looks_at(corner);
                const cell at = corner + cell{int(looks % 3), int(looks / 3 % 2)};
                if (is_open_around(water_, area_of(at, 7, 3))) {
                    if (meander(at.corner() * 0.35) > gathered && !has_reeds(area_of(at, 7, 3)))
                        found_.sky.push_back({broad, looks, at.corner() + point{56, 24}});
                    return;
                }
                for (const cell part : {cell{0, 0}, cell{5, 0}, cell{0, 3}, cell{5, 3}})
                    for (const cell shift : {cell{0, 0}, cell{1, 0}, cell{2, 0}, cell{0, 1}, cell{1, 1}, cell{2, 1}})
                        if (const cell place = corner + part + shift; is_open_around(water_, area_of(place, 2, 1))) {
                            const std::uint32_t own = looks_at(place);
                            const point shift{double(own / 64 % 13) - 6, double(own / 1024 % 9) - 4};
                            if (own / 16384 % 3 && !has_reeds(area_of(place, 2, 1)))
                                found_.sky.push_back({small, own, place.corner() + point{16, 8} + shift});
                            break;
                        }
            });
    }

    void find_adrift()
    {
        static const sprite_id field("s_pond_duckweed"), lilies("s_pond_lilies"), ripples("s_pond_ripples"), log("s_pond_log");
        for (const cell c : found_.open) {
            random_source looks = looks_of(c);
            const point place = c.middle() + point{double(looks.whole(-7, 7)), double(looks.whole(-6, 6))};
            const double overgrown = meander(c.middle() * 0.42);  // so that leaves gather, and leave wide water calm
            if (looks.chance(overgrown > 0.5 ? 55 : overgrown > 0.3 ? 8 : 0))
                found_.adrift.push_back({looks.chance(look_.lily_fields) ? field : lilies, looks_at(c), place});
            else if (looks.chance(0.5) && is_open_around(water_, {c.column - 2, c.row - 1, c.column + 2, c.row}))
                found_.adrift.push_back({log, std::uint32_t(c.column / 8 + c.row / 4), place});  // neighbours differ
            else if (looks.chance(7))
                found_.adrift.push_back({ripples, looks_at(c), place, true});
        }
    }

    // Far out in a lake stands something that one remembers: a boat, a fallen tree or what is left of a drowned village.
    void find_far_out()
    {
        constexpr int across = 26, down = 17, tries = 12;  // there is one of them at most in a box of so many cells
        const int room = look_.room;
        const cell_area near = view_.grown(3);
        each_cell({cell_of(near.left, across), cell_of(near.top, down), cell_of(near.right, across), cell_of(near.bottom, down)},
            [&](cell box) {
                random_source looks = looks_of({box.column * across, box.row * down});
                for (int i = 0; i < tries; ++i) {
                    const cell at{
                        box.column * across + int(looks.whole(3, across - 4)), box.row * down + int(looks.whole(3, down - 3))};
                    if (!is_open_around(water_, {at.column - room, at.row - room + 1, at.column + room, at.row + room - 2}))
                        continue;
                    const auto kind =
                        std::uint32_t(box.column + box.row * int(look_.kinds / 2)) % look_.kinds;  // neighbours differ
                    found_.far_out.push_back({look_.far_out, look_.first + kind, at.middle()});
                    return;
                }
            });
    }

    void find_water_plants()
    {
        constexpr int broad_sky = 7;  // it must not lie on an islet beside the view either
        if (!look_.water_plants)
            return;
        islets_ = islets_in(water_, view_.grown(broad_sky), found_.far_out, look_.islets);
        found_.water_plants = water_plants(water_, look_.water_plants, look_.bare_of_plants, found_.banks,
            islets_in(water_, view_, found_.far_out, look_.islets));
        found_.foremost_plants = foremost_of(found_.water_plants);
    }

    // How wide the shallows are before the bank, in halves of a cell, so that they don't end in a straight line.
    static double shoal_at(cell c)
    {
        return std::max(1.0, 3 + 3 * meander(c.middle() * 1.05 + point{50, 20}) + 1.8 * meander(c.middle() * 2.7));
    }

    // The sky and the moon would lie on them.
    bool has_reeds(const cell_area& area) const
    {
        constexpr int reach = 3;
        const bool is_on_an_islet =
            std::ranges::any_of(islets_, [&](const islet& one) { return one.area().overlaps(pixels_of(area)); });
        return is_on_an_islet || (is_reedy(cell{area.left, area.top}.middle()) && !is_open_around(water_, area.grown(reach)));
    }

    const tile_map& water_;
    const pond_look& look_;
    cell_area view_;
    std::vector<islet> islets_;
    ponds_in_view found_;
};

}

std::uint32_t looks_at(cell c) { return std::uint32_t(looks_of(c).next() >> 32); }

bool is_reedy(point place) { return meander(place * 0.5 + point{90, 40}) > 0; }

const ponds_in_view& ponds_seen(const tile_map& water, const pond_look& look)
{
    static kept_for_view<ponds_in_view> kept;
    static std::tuple<const tile_map*, const pond_look*, std::uint32_t, std::uint32_t> kept_of;
    if (const std::tuple now{&water, &look, water.version(), map_seed()}; now != kept_of) {
        kept = {};
        kept_of = now;
    }
    // `visible_area()` is rounded for the land but not for the moonlight, so each might have the ponds worked out anew.
    const cell_area view = cells_under(camera_view()).grown(3);
    return kept.in(view, [&] { return pond_survey(water, look, view).all(); });
}
