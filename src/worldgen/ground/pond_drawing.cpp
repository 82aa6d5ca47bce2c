#include "worldgen/ground/pond_drawing.h"

#include "engine/graphics/draw.h"
#include "engine/world/frame.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"
#include "worldgen/steps/water_tiles.h"

#include <algorithm>
#include <cmath>
#include <vector>

using namespace worldgen;

namespace {

constexpr double pool_radius = 16;
constexpr tile below_depths = natural_shore + tiles_a_block - 1;  // plain water, which no map shows by itself
constexpr int phases = 4;  // of everything that moves: each shape has a frame for each of them

struct pool {
    cell at;
    point middle, bank, to_land;
    point outwards;  // the same, but 0 where no side is the bank
    std::uint32_t looks;
};

std::uint32_t looks_at(cell c) { return std::uint32_t(looks_of(c).next() >> 32); }

bool is_natural(tile shown) { return (shown & tile_index_mask) / tiles_a_block == natural_shore / tiles_a_block; }

// Corners of land that reach into the water count as open water.
bool is_open(tile shown)
{
    constexpr tile first_corner_of_land = 15;
    const tile number = (shown & tile_index_mask) % tiles_a_block;
    return is_natural(shown) && (number == open_water || number >= first_corner_of_land);
}

pool pool_at(const tile_map& water, cell c)
{
    constexpr int wet_at_straight_bank = 15;  // of the 5 x 5 cells around
    constexpr double reach_a_cell = 2.2, usual = 5, bay = 11, notch = 5;
    int wet = 0;
    point to_land;
    each_cell(area_of(c).grown(2), [&](cell other) {
        if (water.get(other.column, other.row))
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
        const point place = c.middle() + outwards * distance + point{-outwards.y, outwards.x} * aside;
        return point{std::round(place.x), std::round(place.y)};
    };
    constexpr double clear_bank = 60;  // in a narrow pond, land lies on all sides, and no side is the bank
    return {c, at(reach - pool_radius), at(reach - 2), outwards, length > clear_bank ? outwards : point{}, looks_at(c)};
}

// The layers of a pond below its ice, what grows along it, and what stands far out in it.
struct pond_look {
    sprite_id murk, deep, deepest;
    colour darkest = white;  // tints the deepest water
    sprite_id rim = no_sprite;
    sprite_id gravel = no_sprite;   // lies in the shallows along the bank
    double duckweed = 65;           // the share of what drifts; the rest are lilies
    unsigned reedy = 60, bare = 6;  // the shares of the bank that have reeds, where they are thick and elsewhere
    sprite_id crust = no_sprite;    // has set along the bank, in shelves
    sprite_id mat = no_sprite;      // reaches out from the bank in tongues
    unsigned tongues = 12, rare_tongues = 12;  // of a hundred places along the bank, where it is reedy and elsewhere
    sprite_id far_out = no_sprite;
    std::uint32_t first = 0, kinds = 1;  // the frames of `far_out` that this map shows
    int room = 4;                        // how many cells of water lie on either side of them
};

const pond_look& look_of_ponds()
{
    constexpr auto wild = [](std::uint32_t first, std::uint32_t kinds) {
        return pond_look{.murk = "s_pool_deep",
            .deep = "s_pool_deeper",
            .deepest = "s_pool_deepest",
            .gravel = "s_pool_gravel",
            .mat = "s_pond_reed_belt",
            .tongues = 30,
            .rare_tongues = 3,
            .far_out = "s_pond_far_out",
            .first = first,
            .kinds = kinds,
            .room = 3};
    };
    static const pond_look woods = wild(0, 4), harbour = wild(2, 4);
    static const pond_look swamp{.murk = "s_bog_water",
        .deep = "s_bog_deeper",
        .deepest = "s_bog_deeper",
        .darkest = rgb(168, 186, 206),
        .rim = "s_bog_rim",
        .duckweed = 40,
        .reedy = 85,
        .bare = 16,
        .mat = "s_bog_mat",
        .far_out = "s_bog_village",
        .kinds = 3};
    static const pond_look plant{.murk = "s_bog_water",
        .deep = "s_bog_deeper",
        .deepest = "s_bog_deeper",
        .darkest = rgb(140, 176, 206),
        .rim = "s_bog_rim",
        .crust = "s_floor_slag_crust",
        .far_out = "s_pond_far_out",
        .first = 6,
        .kinds = 2};
    const map_generator* map = raid_map();
    if (!map)
        return woods;
    switch (map->area) {
    case area_id::swamp: return swamp;
    case area_id::power_plant: return plant;
    case area_id::industrial_area: return harbour;
    default: return woods;
    }
}

// How far each cell of a view lies from the nearest land, in halves of a cell and up to a few cells. Corners are round.
class distances_to_land {
public:
    static constexpr int most = 12, margin = most / 2;

    distances_to_land(const tile_map& water, const cell_area& view) : area_(view.grown(margin)), across_(area_.right - area_.left + 1)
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
                cells_[std::size_t(row * across_ + column)] = is_open(water.get(area_.left + column, area_.top + row)) ? most : 0;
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

class pond_painter {
public:
    explicit pond_painter(const tile_map& water)
        : water_(water), phases_shown_(double(frame_number()) * sprite_info(water.tile_set()).speed)
    {
        const rectangle view = visible_area();
        const cell first = cell_at({view.left, view.top}), last = cell_at({view.right, view.bottom});
        view_ = cell_area{first.column, first.row, last.column, last.row}.grown(3);
        each_cell(view_, [&](cell c) {
            if (const tile shown = water.get(c.column, c.row); is_open(shown))
                open_.push_back(c);
            else if (is_natural(shown))
                banks_.push_back(pool_at(water, c));
        });
    }

    bool is_frozen() const { return is_frozen_; }

    void draw_water() const
    {
        static const sprite_id mud("s_pool_mud"), face("s_pool_face"), scum("s_pool_scum"), shallows("s_pool_shallows");
        const sprite_id murk = look_.murk, rim = look_.rim;
        for (const sprite_id layer : {mud, face})
            for (const pool& p : banks_)
                draw_still(layer, p.looks, p.middle);
        for (const pool& p : banks_)
            if (meander(p.middle * 0.4) > 0.5)  // algae line a fifth of the shores
                draw_still(scum, p.looks, p.middle);
        if (rim)
            for (const pool& p : banks_)
                draw_still(rim, p.looks, p.middle);
        for (const pool& p : banks_)
            draw_moving(shallows, p.looks, p.middle);
        if (look_.gravel)
            for (const pool& p : banks_)
                draw_still(look_.gravel, p.looks, p.middle);
        for (const pool& p : banks_)
            if (rim)
                draw_still(murk, p.looks, p.middle);
            else
                draw_moving(murk, p.looks, p.middle);
        for (const cell c : open_)
            if (rim)
                draw_still(murk, looks_at(c), c.middle());
            else
                draw_tile(water_.tile_set(), below_depths, c.corner(), tile_size);
        if (is_frozen_)
            draw_ice();
        struct patch {
            std::uint32_t looks;
            point middle;
        };
        std::vector<patch> deepest;
        if (open_.empty())
            return;
        const distances_to_land to_land(water_, view_);
        for (const cell c : open_) {
            const double far = to_land.at(c), shoal = shoal_at(c);
            const double bay = far > 3 ? meander(c.middle() * 0.8) : 0;  // deep water has bays of its own
            const patch own{looks_at(c), c.middle() + point{std::round(10 * bay), std::round(-7 * bay)}};
            if (far > shoal)
                draw_still(look_.deep, own.looks, own.middle);
            if (far > shoal + 2.5)
                deepest.push_back(own);
        }
        for (const patch& one : deepest)
            draw_still(look_.deepest, one.looks, one.middle, look_.darkest);
    }

    // Ice lies along the banks. It leaves the middle of a large pond open.
    void draw_ice() const
    {
        static const sprite_id ice("s_pool_ice"), thin("s_pool_thin_ice");
        for (const sprite_id layer : {ice, thin})
            for (const pool& p : banks_)
                draw_still(layer, p.looks, p.middle);
    }

    // The far bank and its trees stand on their heads in the water.
    void draw_mirrored() const
    {
        static const sprite_id picture("s_pond_mirrored");
        const double share = look_.rim ? 0.45 : 1;  // the swamp's water is lighter
        for (const pool& p : banks_)
            if (p.outwards.y < -0.8 && is_open_around(area_of(p.at + cell{0, 1}, 1, 2)))
                draw_still(picture, p.looks, p.bank + point{0, 6}, white, share);
    }

    // The sky lies on the water in broad patches, and in small ones where a pond has no room for those.
    void draw_sky() const
    {
        static const sprite_id broad("s_pond_sky"), small("s_pond_sky_small");
        constexpr double calm = 0.4, gathered = -0.15;  // broad patches lie together, with plain water between them
        constexpr int width = 10, height = 5;           // there is one broad patch, or four small ones, in a box of so many cells
        each_cell({cell_of(view_.left, width) - 1, cell_of(view_.top, height) - 1, cell_of(view_.right, width),
                      cell_of(view_.bottom, height)},
            [&](cell box) {
                const cell corner{box.column * width, box.row * height + box.column % 2 * 2};
                const std::uint32_t looks = looks_at(corner);
                const cell at = corner + cell{int(looks % 3), int(looks / 3 % 2)};
                if (is_open_around(area_of(at, 7, 3))) {
                    if (meander(at.corner() * 0.35) > gathered)
                        draw_moving(broad, looks, at.corner() + point{56, 24}, calm);
                    return;
                }
                for (const cell part : {cell{0, 0}, cell{5, 0}, cell{0, 3}, cell{5, 3}})
                    for (const cell shift : {cell{0, 0}, cell{1, 0}, cell{2, 0}, cell{0, 1}, cell{1, 1}, cell{2, 1}})
                        if (const cell place = corner + part + shift; is_open_around(area_of(place, 2, 1))) {
                            const std::uint32_t own = looks_at(place);
                            const point shift{double(own / 64 % 13) - 6, double(own / 1024 % 9) - 4};
                            if (own / 16384 % 3)
                                draw_moving(small, own, place.corner() + point{16, 8} + shift, calm);
                            break;
                        }
            });
    }

    void draw_adrift() const
    {
        static const sprite_id duckweed("s_pond_duckweed"), lilies("s_pond_lilies"), ripples("s_pond_ripples"), log("s_pond_log");
        for (const cell c : open_) {
            random_source looks = looks_of(c);
            const point place = c.middle() + point{double(looks.whole(-7, 7)), double(looks.whole(-6, 6))};
            const double overgrown = meander(c.middle() * 0.6);  // so that leaves drift together
            if (looks.chance(overgrown > 0.45 ? 45 : overgrown > 0.2 ? 8 : 0))
                draw_still(looks.chance(look_.duckweed) ? duckweed : lilies, looks_at(c), place);
            else if (looks.chance(0.5) && is_open_around({c.column - 2, c.row - 1, c.column + 2, c.row}))
                draw_still(log, looks_at(c), place);
            else if (looks.chance(7))
                draw_moving(ripples, looks_at(c), place);
        }
    }

    // Far out in a lake stands something that one remembers: a boat, a fallen tree or what is left of a drowned village.
    void draw_far_out() const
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
                    if (is_open(water_.get(at.column, at.row))
                        && is_open_around({at.column - room, at.row - room + 1, at.column + room, at.row + room - 2}))
                        return draw_sprite(look_.far_out, look_.first + looks_at(at) % look_.kinds, at.middle().x, at.middle().y);
                }
            });
    }

    // Tongues of reeds or floating moss reach out into the lakes, so that no bank runs straight for long. Reeds also fill corners.
    void draw_mats() const
    {
        if (!look_.mat || is_frozen_)
            return;
        constexpr unsigned large_ones = 3, small_ones = 2;
        struct part {
            double out, aside;  // from the bank, and along it
            bool is_large;
        };
        constexpr part tongue[] = {{2, -16, true}, {6, 12, true}, {17, 2, true}, {29, 12, false}, {42, 22, false}};
        struct piece {
            point at;
            double frame;
        };
        std::vector<piece> pieces;
        for (const pool& p : banks_) {
            constexpr double lake = 64;
            const cell beyond = cell_at(p.bank - p.outwards * lake);
            if (p.outwards == point{} || p.looks / 128 % 100 >= (is_reedy(p) ? look_.tongues : look_.rare_tongues) || !is_open_around(area_of(beyond).grown(1)))
                continue;
            const double side = p.looks % 2 ? 1 : -1;
            const auto length = std::size(tongue) - p.looks / 16 % 3;
            for (std::size_t i = 0; i < length; ++i) {
                const auto& [out, aside, is_large] = tongue[i];
                const std::size_t shape = p.looks / 32 + i;
                const point at = p.bank - p.outwards * out + point{-p.outwards.y, p.outwards.x} * (aside * side);
                pieces.push_back({{std::round(at.x), std::round(at.y)},
                    double(is_large ? shape % large_ones : large_ones + shape % small_ones)});
            }
        }
        std::ranges::sort(pieces, {}, [](const piece& one) { return one.at.y; });
        for (const piece& one : pieces)
            draw_sprite(look_.mat, one.frame, one.at.x, one.at.y);
    }

    // Lumps of crust lie close together on a third of the bank, with one underside.
    void draw_crust() const
    {
        constexpr colour underside = rgb(44, 36, 48), top = rgb(196, 172, 130);
        constexpr std::uint32_t lumps = 7;
        std::vector<std::pair<std::uint32_t, point>> shelf;
        for (const pool& p : banks_)
            if (meander(p.middle * 0.55 + point{30, 60}) > 0.12)
                for (const double along : {-5.0, 5.0})
                    shelf.push_back({(p.looks / 4 + std::uint32_t(along + 5)) % lumps,
                        p.bank + p.to_land * 5 + point{-p.to_land.y, p.to_land.x} * along});
        for (const auto& [frame, at] : shelf)
            draw_still(look_.crust, frame, {std::round(at.x) + 1, std::round(at.y) + 4}, underside);
        for (const auto& [frame, at] : shelf)
            draw_still(look_.crust, frame, {std::round(at.x), std::round(at.y)}, top);
    }

    void draw_bank_growth() const
    {
        if (look_.crust)
            draw_crust();
        static const sprite_id reeds("s_pool_reeds"), bulrushes("s_pool_bulrushes"), verge("s_pool_verge"),
            ripples("s_pond_ripples");
        for (const pool& p : banks_) {
            const point place = p.bank + point{double(p.looks / 512 % 11) - 5, double(p.looks / 8192 % 9) - 4};
            const cell beyond = cell_at(p.bank + p.to_land * tile_size);
            if (p.looks / 32 % 100 < 45 && !water_.get(beyond.column, beyond.row))
                draw_still(verge, p.looks / 16, p.bank + point{0, 2});
            else if (p.outwards == point{} && p.looks / 32 % 100 > 70)
                draw_moving(ripples, p.looks, p.middle);
            if (p.outwards != point{} && p.looks / 64 % 100 < (is_reedy(p) ? look_.reedy : look_.bare))
                draw_still(p.looks / 8 % 3 ? bulrushes : reeds, p.looks, place);
        }
    }

private:
    static bool is_reedy(const pool& p) { return meander(p.middle * 0.5 + point{90, 40}) > 0; }

    // How wide the shallows are before the bank, in halves of a cell, so that they don't end in a straight line.
    static double shoal_at(cell c)
    {
        return std::max(1.0, 3 + 3 * meander(c.middle() * 1.05 + point{50, 20}) + 1.8 * meander(c.middle() * 2.7));
    }

    bool is_open_around(const cell_area& area) const
    {
        for (int row = area.top; row <= area.bottom; ++row)
            for (int column = area.left; column <= area.right; ++column)
                if (!is_open(water_.get(column, row)))
                    return false;
        return true;
    }

    static void draw_still(sprite_id picture, std::uint32_t looks, point at, colour tint = white, double alpha = 1)
    {
        draw_sprite(picture, double(looks % std::uint32_t(sprite_info(picture).frames)), at.x, at.y, 1, 1, 0, tint, alpha);
    }
    void draw_moving(sprite_id picture, std::uint32_t looks, point at, double pace = 1) const
    {
        const auto shapes = std::uint32_t(sprite_info(picture).frames / phases);
        const auto phase = std::uint64_t(phases_shown_ * pace) % phases;
        draw_sprite(picture, double(looks % shapes * phases + phase), at.x, at.y);
    }

    const tile_map& water_;
    const pond_look& look_ = look_of_ponds();
    double phases_shown_;  // since the game began
    bool is_frozen_ = snow_in_view() > 0.3;
    cell_area view_{};
    std::vector<pool> banks_;
    std::vector<cell> open_;
};

}

void draw_ponds(const tile_map& water)
{
    const pond_painter ponds(water);
    ponds.draw_water();
    if (!ponds.is_frozen())
        ponds.draw_mirrored();
    ponds.draw_sky();
    if (!ponds.is_frozen())
        ponds.draw_adrift();
    ponds.draw_far_out();
    ponds.draw_mats();
    ponds.draw_bank_growth();
}

void draw_moon_on_ponds(const tile_map& water) { pond_painter(water).draw_sky(); }
