#include "worldgen/ground/wild/glades.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace worldgen;

namespace {

// In the order in which they are laid. Each map has these four in `s_floor_carpet`.
enum carpet { thicket, dead_thicket, glade, straw, carpets, bare = carpets };
constexpr bool is_dead(carpet kind) { return kind == dead_thicket || kind == straw; }
constexpr carpet living(carpet kind) { return is_dead(kind) ? carpet(kind - 1) : kind; }

constexpr int half_cell = tile_size / 2;  // carpets are cut out in half cells, which give them a round outline
constexpr double heart_of_thicket = 0.31, heart_of_glade = 0.65;

// The mall's pictures come first, then those of the camp and of the industrial area.
int place_of(area_id area) { return area == area_id::mall ? 0 : area == area_id::makeshift_camp ? 1 : 2; }

struct land {
    carpet lies = bare;
    bool is_heart = false;
    friend bool operator==(land, land) = default;
};

land land_on(const map_generator& map, cell half)
{
    const cell own{cell_of(half.column, 2), cell_of(half.row, 2)};
    const ground_shown ground = ground_shown_on(map, own);
    if (!ground.is_wild)
        return {};
    // A half cell lies three times as close to the middle of its own cell as to those of its neighbours.
    const int across = half.column % 2 ? 1 : -1, down = half.row % 2 ? 1 : -1;
    const auto openness = [&](int column, int row) { return ground_shown_on(map, own + cell{column, row}).openness; };
    const double here = std::lerp(
        std::lerp(ground.openness, openness(across, 0), 0.25), std::lerp(openness(0, down), openness(across, down), 0.25), 0.25);
    const bool is_poisoned = ground.poison >= blight::withered;
    if (here < thicket_below)
        return {is_poisoned ? dead_thicket : thicket, here < heart_of_thicket};
    if (here > glade_from)
        return {is_poisoned ? straw : glade, here > heart_of_glade};
    return {};
}

// The half cells in view.
class wild_land {
public:
    wild_land(const map_generator& map, const cell_area& halves) : lands_(halves, [&](cell half) { return land_on(map, half); })
    {
    }

    land at(cell half) const { return lands_.at(half); }

    // The neighbours with the same carpet.
    neighbours same_around(cell half) const
    {
        return around(half, [own = at(half).lies](carpet other) { return other == own; });
    }

    // The same, whether it is alive or dead.
    neighbours kin_around(cell half) const
    {
        return around(half, [own = living(at(half).lies)](carpet other) { return living(other) == own; });
    }

    // Those where the carpet is alive.
    neighbours living_around(cell half) const
    {
        return around(half, [own = living(at(half).lies)](carpet other) { return other == own; });
    }

    // Does one carpet cover the whole cell and what is next to it?
    bool is_calm(cell c) const
    {
        const land own = at({c.column * 2, c.row * 2});
        bool is_calm = own.lies != bare;
        each_cell(block_of(c, 2), [&](cell half) { is_calm = is_calm && at(half) == own && same_around(half).all(); });
        return is_calm;
    }

private:
    template <typename Test> neighbours around(cell half, Test test) const
    {
        return neighbours(half, [&](int column, int row) { return test(lands_.at(column, row).lies); });
    }

    seen_cells<land> lands_;
};

// Where a carpet is thick, its foot lies in its own shade, and its far rim in the light. Then come its outer part and its heart.
enum class part { rim, outside, heart };
struct layer {
    part where;
    point shift;
    std::array<colour, 2> tints;  // of thickets, whose heart is the darkest, and of glades, whose heart is the brightest
};
constexpr layer foot{part::rim, {1, 2}, {rgb(112, 118, 136), rgb(112, 118, 136)}},
    lit_rim{part::rim, {-1, -1}, {white, rgb(232, 232, 224)}};
constexpr std::array<layer, 4> layers{foot, lit_rim, {part::outside, {0, 1}, {rgb(232, 232, 232), rgb(178, 186, 192)}},
    {part::heart, {0, 1}, {rgb(188, 196, 200), rgb(200, 204, 204)}}};

// Floors of fern are cool in hollows and mossy where it is dry, by the lie of the land: first their outer parts, then their
// hearts.
constexpr std::array<std::array<colour, 3>, 2> tints_of_fern{
    {{rgb(218, 226, 232), rgb(232, 232, 232), rgb(248, 242, 216)}, {rgb(178, 190, 200), rgb(188, 196, 200), rgb(206, 206, 186)}}};

// Puts the carpets together out of small pictures. All pictures of a kind share their layers, so that they look like one piece.
class carpet_layer {
public:
    explicit carpet_layer(const map_generator& map) : map_(map) {}

    // `same` says where the carpet goes on.
    void lay(land what, point middle, const neighbours& same, random_source looks)
    {
        constexpr int variants = 4;
        constexpr double ragged = 20;  // so that no straight line parts cool floors from mossy ones
        const int variant = variant_by(ground_shown_on(map_, cell_at(middle)).growth, variants, looks);
        const double flip = either_way(looks);
        const point beside = middle + point{looks.real(-ragged, ragged), looks.real(-ragged, ragged)};
        const int lie = ground_shown_on(map_, cell_at(beside)).lie;
        const bool has_rim = !same.all() && !is_dead(what.lies) && meander(middle * 0.6) > 0;
        for (std::size_t number = 0; number < layers.size(); ++number) {
            const auto& [where, shift, tints] = layers[number];
            const bool shows = where == part::rim ? has_rim : what.is_heart == (where == part::heart);
            const colour tint = what.lies == thicket && where != part::rim ? tints_of_fern[what.is_heart][std::size_t(lie)]
                                                                           : tints[what.lies >= glade];
            if (shows)
                laid_[what.lies][number].push_back({carpet_, frame_of(what.lies, variant, variants), middle + shift, flip, tint});
        }
        if (!same.all())
            lay_clump(what.lies, middle, same, flip, looks);
    }

    void add_to(std::vector<laid_picture>& pictures) const
    {
        for (std::size_t kind = 0; kind < carpets; ++kind) {
            for (const std::vector<laid_picture>& layer : laid_[kind])
                pictures.insert(pictures.end(), layer.begin(), layer.end());
            pictures.insert(pictures.end(), clumps_[kind].begin(), clumps_[kind].end());
        }
    }

private:
    // Clumps hang over the edge, in groups with few between them.
    void lay_clump(carpet kind, point middle, const neighbours& same, double flip, random_source& looks)
    {
        constexpr int variants = 2;
        constexpr double in_groups = 80, between = 18;  // percent
        if (!looks.chance(meander({middle.y, middle.x}) > -0.1 ? in_groups : between))
            return;
        const double outwards = looks.real(6, 12);
        const point way{double(same.left - same.right), double(same.up - same.down)};
        const int variant = int(looks.whole(0, variants - 1));
        clumps_[kind].push_back(
            {edge_, frame_of(kind, variant, variants), middle + way * outwards, flip, lit_rim.tints[kind >= glade]});
    }

    double frame_of(carpet kind, int variant, int variants) const
    {
        return double((place_of(map_.area) * carpets + kind) * variants + variant);
    }

    const map_generator& map_;
    const sprite_id carpet_ = "s_floor_carpet", edge_ = "s_floor_carpet_edge";
    std::array<std::array<std::vector<laid_picture>, layers.size()>, carpets> laid_;
    std::array<std::vector<laid_picture>, carpets> clumps_;
};

// What is dead has no rim of its own: it thins out into what is alive.
void lay_half(const wild_land& lands, cell half, carpet_layer& layer)
{
    const land what = lands.at(half);
    const neighbours same = lands.same_around(half), kin = lands.kin_around(half);
    const bool others_cover_it = same.all() && (half.column + half.row) % 2;
    if (what.lies == bare || others_cover_it)
        return;
    random_source looks = looks_of(half);
    const point aside{double(looks.whole(-2, 2)), double(looks.whole(-2, 2))};
    const point middle = point{(half.column + 0.5) * half_cell, (half.row + 0.5) * half_cell} + aside;
    if (is_dead(what.lies) && lands.living_around(half).any())
        layer.lay({living(what.lies), what.is_heart}, middle, kin, looks);
    layer.lay(what, middle, is_dead(what.lies) ? same : kin, looks);
}

void add_carpets(const map_generator& map, const cell_area& view, std::vector<laid_picture>& laid)
{
    const wild_land lands(map, {view.left * 2 - 2, view.top * 2 - 2, view.right * 2 + 3, view.bottom * 2 + 3});
    carpet_layer layer(map);
    each_cell(view.grown(1), [&](cell c) {
        const cell first{c.column * 2, c.row * 2};
        if (lands.is_calm(c))  // one picture is enough
            layer.lay(lands.at(first), c.middle(), lands.same_around(first), looks_of(first));
        else
            each_cell(block_of(c, 2), [&](cell half) { lay_half(lands, half, layer); });
    });
    layer.add_to(laid);
}

// Ferns, logs, fungi and flecks of sun lie in groups in thickets, with calm ground between them. Glades have fields of flowers,
// which are thickest in the middle, and a few stray ones around.
void add_plants(const map_generator& map, const cell_area& view, std::vector<laid_picture>& laid)
{
    static const sprite_id scatter("s_floor_scatter"), field("s_floor_flower_field"), find("s_floor_thicket_find"),
        sun("s_floor_sun_flecks");
    constexpr int ferns = 0, leaves = 12, variants = 4, withered = 16, sizes = 3, lupins = 3;  // frames of these
    constexpr box_of_places undergrowth{4, 3, 80}, flowers{2, 1, 80}, flecks{5, 4, 85};
    constexpr double stray = 7;
    const auto add = [&](sprite_id picture, double frame, cell c, random_source& looks) {
        constexpr colour calm = rgb(206, 208, 204);  // so that people stand out from a field in the sun
        laid.push_back({picture, frame, c.middle(), either_way(looks), calm});
    };
    const auto land_at = [&](cell c) { return land_on(map, {c.column * 2, c.row * 2}).lies; };
    each_large_place(view, flecks, 1, [&](cell c, random_source& looks) {
        if (land_at(c) == thicket && meander(c.middle() * 0.3) < 0.1)
            add(sun, any_frame(sun, looks), c, looks);
    });
    each_large_place(view, undergrowth, 3, [&](cell c, random_source& looks) {
        const carpet lies = land_at(c);
        const bool is_in_a_group = meander(c.middle() * 0.3) > 0;
        if (lies == dead_thicket && is_in_a_group)
            add(scatter, int(looks.whole(0, variants - 1)) + leaves + withered, c, looks);
        else if (lies == thicket && is_in_a_group && looks.chance(60))
            add(find, any_frame(find, looks), c, looks);
        else if (lies == thicket && looks.chance(is_in_a_group ? 100 : 25))
            add(scatter, int(looks.whole(0, variants - 1)) + ferns, c, looks);
    });
    each_large_place(view, flowers, 0, [&](cell c, random_source& looks) {
        const auto [thickness, kind] = flowers_at(c.middle());
        if (land_at(c) != glade || (thickness == 0 && !looks.chance(stray)))
            return;
        const int place = map.area == area_id::mall && kind == 1 ? lupins : place_of(map.area);
        add(field, place * sizes + std::min(int(thickness * 2 * sizes), sizes - 1), c, looks);
    });
}

}

void add_glades(const map_generator& map, const cell_area& view, std::vector<laid_picture>& laid)
{
    add_carpets(map, view, laid);
    add_plants(map, view, laid);
}
