#include "worldgen/ground/wild/glades.h"

#include "core/lifetime.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/wild/carpet_pictures.h"
#include "worldgen/ground/wild/field_railways.h"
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
enum class part { foot, rim, outside, heart };
struct layer {
    part where;
    point shift;
    std::array<colour, 2> tints;  // of the rims of thickets and of glades
};
constexpr layer foot{part::foot, {1, 2}, {rgb(112, 118, 136), rgb(112, 118, 136)}},
    lit_rim{part::rim, {-1, -1}, {white, rgb(232, 232, 224)}};
constexpr std::array<layer, 4> layers{foot, lit_rim, {part::outside, {0, 1}, {}}, {part::heart, {0, 1}, {}}};

// Thickets are darkest in the middle, and the sun lies in the middle of glades.
struct shading {
    colour edge, middle;
};
constexpr shading of_leaves{rgb(240, 240, 236), rgb(196, 206, 204)}, of_grass{rgb(188, 208, 192), rgb(218, 222, 204)},
    of_hay{rgb(126, 168, 140), rgb(228, 217, 199)};  // in the camp, where it is still green along the thickets
// Floors of fern are cool in hollows and mossy where it is dry, by the lie of the land.
constexpr std::array<shading, 3> of_fern{{{rgb(222, 230, 232), rgb(204, 216, 220)}, {rgb(234, 234, 232), rgb(212, 220, 218)},
    {rgb(248, 242, 216), rgb(224, 224, 202)}}};

// The mall's ground goes over from dark hollows to warm plateaus, without any edge: from moss by clover to short, dry grass on
// lawns, and from ferns to moss in thickets. The warm half of these tones is laid with the industrial area's pictures. Both
// halves have the same colour where they meet.
struct tones_of_land {
    colour hollow, slope, cool_end, warm_end, plateau;
};
constexpr tones_of_land of_lawns{
    rgb(210, 200, 170), rgb(226, 222, 176), rgb(236, 232, 193), rgb(141, 195, 137), rgb(182, 198, 114)};
constexpr tones_of_land of_thickets{
    rgb(200, 198, 190), rgb(232, 220, 182), rgb(255, 236, 178), rgb(199, 226, 203), rgb(255, 242, 190)};

struct tone_of_land {
    bool is_warm = false;
    colour tint = white;
};
tone_of_land tone_at(const tones_of_land& tones, double height)
{
    constexpr double lowest = 0.08, slope_at = 0.3, warm_from = 0.5, highest = 0.85;
    const auto between = [height](colour from, colour to, double low, double high) {
        return mix_colours(from, to, std::clamp((height - low) / (high - low), 0.0, 1.0));
    };
    if (height > warm_from)
        return {true, between(tones.warm_end, tones.plateau, warm_from, highest)};
    return {false,
        height > slope_at ? between(tones.slope, tones.cool_end, slope_at, warm_from)
                          : between(tones.hollow, tones.slope, lowest, slope_at)};
}

colour shade_on(area_id area, carpet lies, const ground_shown& ground, int lie)
{
    constexpr double darkest = 0.26, sunniest = 0.7;
    const bool is_open = lies >= glade;
    const double inside = is_open ? (ground.openness - meadow_from()) / (sunniest - meadow_from())
                                  : (thicket_below - ground.openness) / (thicket_below - darkest);
    const shading& open = area == area_id::makeshift_camp ? of_hay : of_grass;
    const auto [edge, middle] = is_open ? open : lies == dead_thicket ? of_leaves : of_fern[std::size_t(lie)];
    return mix_colours(edge, middle, std::clamp(inside, 0.0, 1.0));
}

// The ground is calm and bright around what draws the eye.
constexpr colour in_sunny_hay = rgb(244, 232, 208), in_sunny_grass = rgb(220, 218, 204);
constexpr double bright_ground = 60;  // px from its middle

// How much a place belongs to that ground, from 0 to 1.
double stage_at(point place)
{
    constexpr double fades_over = 45;
    const double inside = bright_ground + fades_over / 2 - distance_to_scene(place);
    return std::clamp(inside / fades_over, 0.0, 1.0);
}

// The camp's hay stays green along the thickets, however near the middle of a scene is, or it would end there in a hard edge.
double sun_in_hay(area_id area, carpet lies, double openness)
{
    constexpr double green_belt = 0.14;
    return area == area_id::makeshift_camp && lies >= glade ? std::clamp((openness - meadow_from()) / green_belt, 0.0, 1.0) : 1;
}

// From 0 on calm ground to 1. Leaves lie thick below groups of old trees, and the middle of a glade is calm.
double fullness_of(const map_generator& map, land what, point place)
{
    constexpr double saplings = 0.4, old_trees = 0.85, thickest = 0.5, calm = 0.4, lively = 0.8;
    const bool is_mall = map.area == area_id::mall;
    const double single_leaves = is_mall ? 0.38 + 0.3 * meander(place * 0.45) : 0, mown = is_mall ? 0.6 : 1;
    if (what.lies == dead_thicket)
        return std::max(single_leaves, thickest * (stature_at(place) - saplings) / (old_trees - saplings));
    const double blades = (what.is_heart ? calm : lively) * (is_dead(what.lies) || what.lies == glade ? mown : 1);
    return ground_shown_on(map, cell_at(place)).growth * blades * (1 - stage_at(place));
}

// Puts the carpets together out of small pictures. All pictures of a kind share their layers, so that they look like one piece.
class carpet_layer {
public:
    explicit carpet_layer(const map_generator& map) : map_(map) {}

    // `same` says where the carpet goes on.
    void lay(land what, point middle, const neighbours& same, random_source looks)
    {
        using carpet_pictures::variants;
        constexpr colour sunlit = rgb(255, 246, 200), sunlit_and_warm = rgb(182, 203, 116);
        constexpr double uneven = 0.12;
        constexpr double ragged = 20;  // so that no straight line parts cool floors from mossy ones
        const double fullness = variants * fullness_of(map_, what, middle) + looks.real(-0.7, 0.7);
        const int variant = std::clamp(int(fullness), 0, variants - 1);
        const double flip = either_way(looks);
        const point beside = middle + point{looks.real(-ragged, ragged), looks.real(-ragged, ragged)};
        const int lie = ground_shown_on(map_, cell_at(beside)).lie;
        const ground_shown& ground = ground_shown_on(map_, cell_at(middle));
        const bool has_tones = map_.area == area_id::mall && !is_dead(what.lies);
        const tone_of_land tone = has_tones
            ? tone_at(what.lies == glade ? of_lawns : of_thickets, height_at(beside) + uneven * meander(beside * 0.4))
            : tone_of_land{};
        const colour shade = has_tones
            ? mix_colours(tone.tint, tone.is_warm && what.lies == glade ? sunlit_and_warm : sunlit, stage_at(middle))
            : mix_colours(shade_on(map_.area, what.lies, ground, lie),
                map_.area == area_id::makeshift_camp ? in_sunny_hay : in_sunny_grass,
                stage_at(middle) * sun_in_hay(map_.area, what.lies, ground.openness));
        const colour rim = tone.is_warm && what.lies == glade ? rgb(183, 211, 148) : white;  // as green as the mall's own
        const bool has_rim = !same.all() && !is_dead(what.lies) && meander(middle * 0.6) > 0;
        const int frame = carpet_pictures::frame_of(tone.is_warm ? carpet_pictures::works : own_pictures_, what.lies, variant);
        for (std::size_t number = 0; number < layers.size(); ++number) {
            const auto& [where, shift, tints] = layers[number];
            const bool shows = where <= part::rim ? has_rim : what.is_heart == (where == part::heart);
            const colour tint = where == part::foot ? foot_of(what.lies) : where == part::rim ? rim & rim_of(what.lies) : shade;
            if (shows)
                laid_[what.lies][number].push_back({carpet_, double(frame), middle + shift, flip, tint});
        }
        constexpr double in_groups = 70, between = 6;  // percent
        if (!same.all() && looks.chance(meander({middle.y, middle.x}) > -0.1 ? in_groups : between))
            lay_clump(what.lies, middle, same, flip, looks);
    }

    // It hangs over the edge.
    void lay_clump(carpet kind, point middle, const neighbours& same, double flip, random_source& looks)
    {
        const double outwards = looks.real(6, 12);
        const point way{double(same.left - same.right), double(same.up - same.down)};
        const int variant = int(looks.whole(0, carpet_pictures::edge_variants - 1));
        const int frame = carpet_pictures::frame_of_edge(own_pictures_, kind, variant);
        clumps_[kind].push_back({edge_, double(frame), middle + way * outwards, flip, rim_of(kind)});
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
    // Hay and pale grass are still green at their rim, which would glow along the thickets otherwise.
    colour rim_of(carpet kind) const
    {
        constexpr colour green_hay = rgb(152, 186, 156);
        return kind >= glade && has_wide_meadows() ? green_hay : lit_rim.tints[kind >= glade];
    }

    // The camp's hay is low, so that its foot is hardly darker than the moss that it stands in.
    colour foot_of(carpet kind) const
    {
        constexpr colour mossy_foot = rgb(112, 160, 138);
        return kind >= glade && map_.area == area_id::makeshift_camp ? mossy_foot : foot.tints[kind >= glade];
    }

    const map_generator& map_;
    const carpet_pictures::region own_pictures_ = pictures_on(map_.area);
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
    const int swing = same.all() ? 2 : 4;
    const point aside{double(looks.whole(-swing, swing)), double(looks.whole(-swing, swing))};
    const point middle = middle_of(half) + aside;
    if (is_dead(what.lies) && lands.living_around(half).any())
        layer.lay({living(what.lies), what.is_heart}, middle, kin, looks);
    layer.lay(what, middle, is_dead(what.lies) ? same : kin, looks);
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
            layer.lay(lands.at(first), c.middle(), lands.same_around(first), looks_of(first));
        else
            each_cell(block_of(c, 2), [&](cell half) { lay_half(lands, half, layer); });
    });
    layer.add_to(laid);
}

// Roads, car parks and yards lie on top of the land.
bool is_covered(const map_generator& map, point place)
{
    const cell c = cell_at(place);
    const std::array ways{map.layer_tileset_road, map.layer_tileset_parking};
    return has_slabs(map, c.column, c.row)
        || std::ranges::any_of(ways, [&](const tile_map* layer) { return layer->at(place) != 0; });
}

// A bed that is hardly larger than a slab keeps to its joints, or it would look like a bush that has no height.
bool lies_among_slabs(const map_generator& map, cell c)
{
    constexpr int around = 3, half = (2 * around + 1) * (2 * around + 1) / 2;
    int paved = 0;
    each_cell(area_of(c).grown(around), [&](cell near) { paved += has_slabs(map, near.column, near.row); });
    return paved > half;
}

// Tongues lie on top of water, too, where they would look like hedges.
bool lies_at_water(const map_generator& map, cell c)
{
    const neighbours wet(c, [&](int column, int row) { return map.is_water(column, row); });
    return map.is_water(c.column, c.row) || wet.any();
}

// A tongue of a half cell's carpet reaches `far` px over its edge.
void lay_tongue(const land& what, cell half, cell way, double far, carpet_layer& layer, random_source& looks)
{
    constexpr double root = half_cell / 2.0, stride = 6;
    constexpr int clumps = 65;  // percent
    const point middle = middle_of(half), outwards = way.as_point();
    const neighbours inside(half, [](int, int) { return true; });
    const neighbours ends(half, [&](int column, int row) { return cell{column, row} != half + way; });
    for (double out = root; out < far; out += stride)
        layer.lay(what, middle + outwards * out, inside, looks);
    const point tip = middle + outwards * std::max(root, std::round(far));
    layer.lay(what, tip, ends, looks);
    if (looks.chance(clumps)) {
        const double flip = either_way(looks);
        layer.lay_clump(what.lies, tip, ends, flip, looks);
    }
}

// What of a tongue's picture lies beyond the edge of the land. The rest would hide the flowers and the light that lie there.
laid_part beyond_the_edge(const laid_picture& one, cell way)
{
    const sprite_facts& facts = sprite_info(one.picture);
    const bool is_mirrored = one.x_scale < 0;
    const double left = one.at.x - (is_mirrored ? facts.width - facts.origin.x : facts.origin.x), top = one.at.y - facts.origin.y;
    const auto edge = [](double at, int heading) {
        return (heading > 0 ? std::floor(at / tile_size) : std::ceil(at / tile_size)) * tile_size;
    };
    double from_x = left, to_x = left + facts.width, from_y = top, to_y = top + facts.height;
    if (way.column)
        (way.column > 0 ? from_x : to_x) = edge(one.at.x, way.column);
    else
        (way.row > 0 ? from_y : to_y) = edge(one.at.y, way.row);
    const double width = std::max(0.0, to_x - from_x), height = std::max(0.0, to_y - from_y);
    const double first = is_mirrored ? left + facts.width - to_x : from_x - left;
    const colour lit = mix_colours(one.tint, in_light_of_meadow(one.tint, one.at), 0.5);  // there is sky above yards and ways
    return {one.picture, one.frame, first, from_y - top, width, height, {is_mirrored ? to_x : from_x, from_y}, one.x_scale, lit};
}

struct tongues_of_land {
    std::vector<laid_part> tongues;
    std::vector<laid_picture> plants;
};

// Ferns and tansy grow on some tongues.
tongues_of_land tongues_in(const map_generator& map, const cell_area& view)
{
    constexpr double longest = 15, bay = -0.25;
    constexpr int herbs = 14;  // percent
    tongues_of_land found;
    for (const cell way : headings) {
        const point outwards = way.as_point();
        carpet_layer layer(map);
        each_cell(halves_around(view), [&](cell half) {
            const point middle = middle_of(half);
            const double reach = longest * (meander(middle * 0.9 + outwards * 40) - bay);
            if (reach <= 0 || !is_covered(map, middle + outwards * half_cell) || is_covered(map, middle))
                return;
            const land what = land_on(map, half);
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
            found.tongues.push_back(beyond_the_edge(one, way));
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
