#include "worldgen/ground/wild/glades.h"

#include "core/lifetime.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/land/tints.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/ways/field_railways.h"
#include "worldgen/ground/ways/meadows_on_ways.h"
#include "worldgen/ground/wild/carpet_pictures.h"
#include "worldgen/ground/wild/glade_plants.h"
#include "worldgen/ground/wild/meadow_light.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace worldgen;
using namespace glade_land;

namespace {

constexpr bool is_dead(carpet kind) { return kind == dead_thicket || kind == straw; }
constexpr carpet living(carpet kind) { return is_dead(kind) ? carpet(kind - 1) : kind; }

carpet_pictures::region pictures_on(area_id area)
{
    using enum carpet_pictures::region;
    return area == area_id::mall ? mall : area == area_id::makeshift_camp ? camp : works;
}

// The half cells in view.
class wild_land {
public:
    template <typename Choice> wild_land(const cell_area& halves, Choice choose) : lands_(halves, choose) {}

    land at(cell half) const { return lands_.at(half); }

    // The neighbours with the same carpet, in any tone.
    neighbours same_around(cell half) const
    {
        return around(half, [own = at(half).lies](land other) { return other.lies == own; });
    }

    // Those where the tone goes on, or a lighter one lies on top of it.
    neighbours tone_around(cell half) const
    {
        return around(half, [own = at(half)](land other) { return other.lies == own.lies && other.tone >= own.tone; });
    }

    // Those with the same carpet, whether it is alive or dead.
    neighbours kin_around(cell half) const
    {
        return around(half, [own = living(at(half).lies)](land other) { return living(other.lies) == own; });
    }

    // Those where the carpet is alive.
    neighbours living_around(cell half) const
    {
        return around(half, [own = living(at(half).lies)](land other) { return other.lies == own; });
    }

    // Does one carpet cover the whole cell and what is next to it?
    bool is_calm(cell c) const
    {
        const land own = at({c.column * 2, c.row * 2});
        bool is_calm = own.lies != bare;
        each_cell(block_of(c, 2),
            [&](cell half) { is_calm = is_calm && at(half) == own && same_around(half).all() && tone_around(half).all(); });
        return is_calm;
    }

private:
    template <typename Test> neighbours around(cell half, Test test) const
    {
        return neighbours(half, [&](cell near) { return test(lands_.at(near)); });
    }

    seen_cells<land> lands_;
};

// Roads, car parks and yards lie on top of the land.
bool is_covered(const map_generator& map, point place)
{
    const cell c = cell_at(place);
    const std::array ways{map.layer_tileset_road, map.layer_tileset_parking};
    return has_slabs(map, c) || std::ranges::any_of(ways, [&](const tile_map* layer) { return layer->at(place) != 0; });
}

// Is this a bed that is hardly larger than a slab?
bool lies_among_slabs(const map_generator& map, cell c)
{
    constexpr int around = 3, half = (2 * around + 1) * (2 * around + 1) / 2;
    int paved = 0;
    each_cell(area_of(c).grown(around), [&](cell near) { paved += has_slabs(map, near); });
    return paved > half;
}

// The flat tones of a carpet, from the darkest up.
using tones_of_carpet = std::array<colour, tones>;
struct region_look {
    int first_of_works;  // from this tone on, glades have the works' pale pictures, and so have all dead thickets
    std::array<tones_of_carpet, carpets> of;  // by carpet
};
// Shade is cool and moss is warm, so that a view has few greens and each of them is clear.
constexpr region_look of_the_mall{2,
    {{{rgb(176, 184, 192), rgb(214, 212, 194), rgb(246, 230, 186)}, {rgb(206, 178, 178), rgb(232, 202, 198), rgb(255, 226, 218)},
        {rgb(192, 193, 178), rgb(229, 225, 185), rgb(160, 200, 136), rgb(180, 210, 140)},
        {rgb(190, 202, 186), rgb(206, 214, 192), rgb(216, 222, 194), rgb(224, 228, 196)}}}};
constexpr region_look of_the_camp{tones,
    {{{rgb(216, 230, 206), rgb(224, 234, 212), rgb(242, 246, 230)}, {rgb(190, 208, 214), rgb(216, 226, 222), rgb(242, 244, 230)},
        {rgb(126, 172, 168), rgb(132, 178, 170), rgb(138, 183, 172), rgb(144, 188, 174)},
        {rgb(134, 186, 186), rgb(142, 194, 188), rgb(150, 200, 190), rgb(156, 206, 192)}}}};
constexpr region_look of_the_works{tones,
    {{{rgb(172, 192, 214), rgb(204, 214, 216), rgb(236, 238, 220)}, {rgb(176, 196, 200), rgb(202, 216, 206), rgb(230, 238, 214)},
        {rgb(152, 184, 174), rgb(174, 204, 176), rgb(194, 216, 180), rgb(210, 226, 186)},
        {rgb(146, 188, 184), rgb(172, 208, 184), rgb(196, 218, 182), rgb(216, 226, 186)}}}};

const region_look& look_of(area_id area)
{
    return area == area_id::mall ? of_the_mall : area == area_id::makeshift_camp ? of_the_camp : of_the_works;
}

// A carpet's edge is a lip of turf: its foot is dark where earth or another carpet begins, and hardly darker than the ground
// where only the tone changes. Its far rim lies in the light.
enum class part { foot, rim, body };
constexpr std::array layers{part::foot, part::rim, part::body};
constexpr std::array<point, layers.size()> shifts{{{1, 2}, {-1, -1}, {0, 1}}};
constexpr colour dark_foot = rgb(112, 132, 138), soft_foot = rgb(206, 216, 220), lit_rim = rgb(255, 252, 236);

// How a picture of a carpet lies: where the carpet and its tone go on.
struct edges {
    neighbours same, tone;
};

// Puts the carpets together out of small pictures. All pictures of a tone share their layers, so that they look like one piece.
class carpet_layer {
public:
    explicit carpet_layer(const map_generator& map) : look_(look_of(map.area)), own_pictures_(pictures_on(map.area)), map_(map) {}

    void lay(land what, point middle, const edges& goes_on, random_source looks)
    {
        const bool is_inside = goes_on.tone.all(), ends = !goes_on.same.all() && ends_at(what, middle, goes_on.same),
                   has_foot = ends || (goes_on.same.all() && !is_inside && meander(middle * 0.6) > 0);
        const double flip = either_way(looks);
        const colour tint = look_.of[what.lies][std::size_t(what.tone)];
        const int frame = carpet_pictures::frame_of(pictures_of(what), what.lies, variant_at(what, middle, is_inside, looks));
        for (std::size_t number = 0; number < layers.size(); ++number) {
            const part where = layers[number];
            const colour shade = where == part::body ? tint
                : where == part::rim                 ? mix_colours(tint, lit_rim, 0.2)
                                                     : in_light(tint, ends ? dark_foot : soft_foot);
            if (where == part::body || (has_foot && !is_dead(what.lies)))
                laid_[what.lies][std::size_t(what.tone)][number].push_back(
                    {carpet_, double(frame), middle + shifts[number], flip, shade});
        }
        constexpr double ferns = 16, grass = 38;  // percent
        if (!is_inside && meander({middle.y, middle.x}) > 0 && looks.chance(what.lies < glade ? ferns : grass))
            lay_clump(what, middle, goes_on.tone, flip, looks);
    }

    // It hangs over the edge.
    void lay_clump(land what, point middle, const neighbours& same, double flip, random_source& looks)
    {
        const double outwards = looks.real(3, 8);
        const point way{double(same.left - same.right), double(same.up - same.down)};
        const int variant = int(looks.whole(0, carpet_pictures::edge_variants - 1));
        const int frame = carpet_pictures::frame_of_edge(pictures_of(what), what.lies, variant);
        const colour tint = look_.of[what.lies][std::size_t(what.tone)];
        clumps_[what.lies].push_back({edge_, double(frame), middle + way * outwards, flip, tint});
    }

    void add_to(std::vector<laid_picture>& pictures) const
    {
        for (std::size_t kind = 0; kind < carpets; ++kind) {
            for (const auto& tone : laid_[kind])
                for (const std::vector<laid_picture>& layer : tone)
                    pictures.insert(pictures.end(), layer.begin(), layer.end());
            pictures.insert(pictures.end(), clumps_[kind].begin(), clumps_[kind].end());
        }
    }

private:
    // What grows on ways and yards goes over into the land beside them.
    bool ends_at(land what, point middle, const neighbours& same) const
    {
        const point beyond = middle + point{double(same.left - same.right), double(same.up - same.down)} * half_cell;
        return is_covered(map_, beyond) || living(land_on(map_, cell_at(beyond, half_cell)).lies) != living(what.lies);
    }

    carpet_pictures::region pictures_of(land what) const
    {
        const bool is_pale = what.lies == dead_thicket || (what.lies == glade && what.tone >= look_.first_of_works);
        return is_pale && look_.first_of_works < tones ? carpet_pictures::works : own_pictures_;
    }

    // Plants stand along the edges of a tone, and the ground inside is calm. Leaves lie in drifts below groups of old trees.
    int variant_at(land what, point middle, bool is_inside, random_source& looks) const
    {
        constexpr double old_trees = 0.5, thick = 0.35, lush = 0.55, lush_with_ferns = 0.8;
        const int more = int(looks.whole(0, 1));
        if (const double drift = meander({middle.x * 0.7, middle.y * 1.3}); what.lies == dead_thicket)
            return stature_at(middle) < old_trees || drift < 0 ? 0 : drift < thick ? 1 + more : 3;
        if (!is_inside && lies_among_slabs(map_, cell_at(middle)))  // where a plain bed would be a green disc
            return 2 + more;
        const double enough = what.lies == thicket ? lush_with_ferns : lush;
        return is_inside ? 0 : ground_shown_on(map_, cell_at(middle)).growth > enough ? 2 + more : more;
    }

    const region_look& look_;
    const carpet_pictures::region own_pictures_;
    const map_generator& map_;
    const sprite_id carpet_ = "s_floor_carpet", edge_ = "s_floor_carpet_edge";
    std::array<std::array<std::array<std::vector<laid_picture>, layers.size()>, tones>, carpets> laid_;
    std::array<std::vector<laid_picture>, carpets> clumps_;
};

// What is dead has no rim of its own: it thins out into what is alive.
void lay_half(const wild_land& lands, cell half, carpet_layer& layer)
{
    const land what = lands.at(half);
    if (what.lies == bare)
        return;
    const neighbours same = lands.tone_around(half), kin = lands.kin_around(half);
    if (same.all() && (half.column + half.row) % 2)  // the others cover it
        return;
    random_source looks = looks_of(half);
    const int swing = same.all() ? 2 : 4;
    const point aside{double(looks.whole(-swing, swing)), double(looks.whole(-swing, swing))};
    const point middle = middle_of(half) + aside;
    if (is_dead(what.lies) && lands.living_around(half).any())
        layer.lay({living(what.lies), what.tone}, middle, {kin, kin}, looks);
    layer.lay(what, middle, {kin, same}, looks);
}

// Carpets reach into the cells beside them.
cell_area halves_around(const cell_area& view)
{
    return {view.left * 2 - 2, view.top * 2 - 2, view.right * 2 + 3, view.bottom * 2 + 3};
}

void add_carpets(const map_generator& map, const cell_area& view, std::vector<laid_picture>& laid)
{
    const wild_land lands(halves_around(view), [&](cell half) { return land_on(map, half); });
    carpet_layer layer(map);
    each_cell(view.grown(1), [&](cell c) {
        const cell first = c * 2;
        if (lands.is_calm(c))  // one picture is enough
            layer.lay(lands.at(first), c.middle(), {lands.same_around(first), lands.same_around(first)}, looks_of(first));
        else
            each_cell(block_of(c, 2), [&](cell half) { lay_half(lands, half, layer); });
    });
    layer.add_to(laid);
}

// Tongues lie on top of water, too, where they would look like hedges.
bool lies_at_water(const map_generator& map, cell c)
{
    const neighbours wet(c, [&](cell near) { return map.is_water(near); });
    return map.is_water(c) || wet.any();
}

// A tongue of a half cell's carpet reaches `far` px over its edge.
void lay_tongue(const land& what, cell half, cell way, double far, carpet_layer& layer, random_source& looks)
{
    constexpr double root = half_cell / 2.0, stride = 6;
    constexpr int clumps = 65;  // percent
    const point middle = middle_of(half), outwards = way.as_point();
    const neighbours inside(half, [](cell) { return true; });
    const neighbours ends(half, [&](cell near) { return near != half + way; });
    const edges plain{inside, inside}, tip_of_it{way.row < 0 ? inside : ends, ends};  // the foot of one that points up is covered
    for (double out = root; out < far; out += stride)
        layer.lay(what, middle + outwards * out, plain, looks);
    const point tip = middle + outwards * std::max(root, std::round(far));
    layer.lay(what, tip, tip_of_it, looks);
    if (looks.chance(clumps)) {
        const double flip = either_way(looks);
        layer.lay_clump(what, tip, ends, flip, looks);
    }
}

// What of a tongue's picture lies beyond the edge of the land. The rest would hide the flowers and the light that lie there.
laid_part beyond_the_edge(const map_generator& map, const laid_picture& one, cell way)
{
    const sprite_facts& facts = sprite_info(one.picture);
    const bool is_mirrored = one.x_scale < 0;
    const double left = one.at.x - (is_mirrored ? facts.width - facts.origin.x : facts.origin.x), top = one.at.y - facts.origin.y;
    constexpr double around = 2;  // the layers of a picture lie beside its place, and all have to end at the same edge
    const auto edge = [](double at, int heading) {
        return (heading > 0 ? std::floor((at + around) / tile_size) : std::ceil((at - around) / tile_size)) * tile_size;
    };
    double from_x = left, to_x = left + facts.width, from_y = top, to_y = top + facts.height;
    if (way.column)
        (way.column > 0 ? from_x : to_x) = edge(one.at.x, way.column);
    else
        (way.row > 0 ? from_y : to_y) = edge(one.at.y, way.row);
    const double width = std::max(0.0, to_x - from_x), height = std::max(0.0, to_y - from_y);
    const double first = is_mirrored ? left + facts.width - to_x : from_x - left;
    const colour lit = in_light_of_land(map, one.tint, one.at);
    return {one.picture, one.frame, first, from_y - top, width, height, {is_mirrored ? to_x : from_x, from_y}, one.x_scale, lit};
}

struct tongues_of_land {
    std::vector<laid_part> tongues;
    std::vector<laid_picture> plants;
};

// Ferns and tansy grow on some tongues.
tongues_of_land tongues_in(const map_generator& map, const cell_area& view)
{
    constexpr double longest = 9, bay = -0.25;
    constexpr int herbs = 14;  // percent
    tongues_of_land found;
    for (const cell way : headings) {
        const point outwards = way.as_point();
        carpet_layer layer(map);
        each_cell(halves_around(view), [&](cell half) {
            const point middle = middle_of(half);
            const double reach = longest * (meander(middle * 0.9 + outwards * 40) - bay);
            if (reach <= 0 || !is_covered(map, middle + outwards * half_cell) || is_covered(map, middle)
                || meadows_on_ways::green_on(map, half + way).lies != bare)
                return;
            const land what = land_on(map, half);
            // A small bed keeps to its joints, or it would look like a bush that has no height.
            if (what.lies == bare || lies_among_slabs(map, cell_at(middle)) || lies_at_water(map, cell_at(middle)))
                return;
            random_source looks = looks_of(half + way);
            const double far = std::min(reach, longest) * looks.real(0.5, 1);
            lay_tongue(what, half, way, far, layer, looks);
            if (looks.chance(herbs))
                found.plants.push_back(single_herb(what.lies, middle, looks));
        });
        std::vector<laid_picture> laid;
        layer.add_to(laid);
        for (const laid_picture& one : laid)
            found.tongues.push_back(beyond_the_edge(map, one, way));
    }
    return found;
}

room_state<kept_for_view<tongues_of_land>> tongues;

}

void draw_tongues_of_land(const map_generator& map)
{
    const cell_area view = cells_in_view(map);
    const tongues_of_land& shown = tongues->in(view, [&] { return tongues_in(map, view); });
    draw_all(shown.tongues);
    draw_all(shown.plants);
}

void add_carpets_of(const map_generator& map, const cell_area& halves, const std::function<land(cell half)>& choose,
    std::vector<laid_picture>& laid)
{
    const wild_land lands(halves, choose);
    carpet_layer layer(map);
    each_cell(halves, [&](cell half) { lay_half(lands, half, layer); });
    layer.add_to(laid);
}

void add_glades(const map_generator& map, const cell_area& view, std::vector<laid_picture>& laid)
{
    add_carpets(map, view, laid);
    add_glade_plants(map, view, laid);
    if (map.area == area_id::industrial_area)
        add_field_railways(map, view, laid);
}
