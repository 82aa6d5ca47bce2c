#include "worldgen/ground/wild/glade_plants.h"

#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/leading_flowers.h"
#include "worldgen/ground/places/meadow_centrepieces.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/wild/scenery_looks.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <optional>

using namespace worldgen;
using namespace glade_land;
using namespace flower_field;

namespace {

constexpr int ferns = 4;  // the first frames of `s_floor_scatter`

carpet carpet_at(const map_generator& map, cell c) { return land_on(map, {c.column * 2, c.row * 2}).lies; }

laid_picture calm_picture(sprite_id picture, double frame, cell c, random_source& looks)
{
    constexpr colour calm = rgb(206, 208, 204);  // so that people stand out from a field in the sun
    return {picture, frame, c.middle(), either_way(looks), calm};
}

// Ferns, logs, fungi and flecks of sun lie in groups, with calm ground between them. Along the wood they stand close together.
void add_finds(const map_generator& map, const cell_area& view, std::vector<laid_picture>& laid)
{
    static const sprite_id scatter("s_floor_scatter"), find("s_floor_thicket_find"), sun("s_floor_sun_flecks");
    constexpr int withered_leaves = 28, variants = 4;  // frames of `scatter`
    constexpr double heaps_from = 0.4;                 // so that most dead ground is plain
    constexpr box_of_places undergrowth{5, 3, 70}, flecks{5, 4, 85}, at_the_wood{3, 2, 85};
    each_large_place(view, flecks, 1, [&](cell c, random_source& looks) {
        if (carpet_at(map, c) == thicket && meander(c.middle() * 0.3) < 0.1) {
            const double frame = any_frame(sun, looks);
            laid.push_back(calm_picture(sun, frame, c, looks));
        }
    });
    each_large_place(view, undergrowth, 3, [&](cell c, random_source& looks) {
        const carpet lies = carpet_at(map, c);
        const bool is_in_a_group = meander(c.middle() * 0.3) > 0.3;
        if (lies == dead_thicket && meander(c.middle() * 0.3) > heaps_from) {
            const double frame = double(withered_leaves + looks.whole(0, variants - 1));
            laid.push_back(calm_picture(scatter, frame, c, looks));
        } else if (lies == thicket && is_in_a_group && looks.chance(60)) {
            const double frame = any_frame(find, looks);
            laid.push_back(calm_picture(find, frame, c, looks));
        } else if (lies == thicket && looks.chance(is_in_a_group ? 100 : 8)) {
            const double frame = double(looks.whole(0, ferns - 1));
            laid.push_back(calm_picture(scatter, frame, c, looks));
        }
    });
    each_large_place(view, at_the_wood, 6, [&](cell c, random_source& looks) {
        constexpr int kinds_of_fern = 2;  // in both pictures
        if (carpet_at(map, c) == thicket && is_beside_wood(map, c.middle()))
            laid.push_back(
                {looks.chance(65) ? find : scatter, double(looks.whole(0, kinds_of_fern - 1)), c.middle(), either_way(looks)});
    });
}

// Cornflowers and poppies want healthy soil.
bool stands_poison(leading_colour flowers) { return flowers != leading_colour::blue && flowers != leading_colour::red; }

std::optional<int> flowers_in_scene(const map_generator& map, cell c, carpet lies, random_source& looks)
{
    constexpr double thin = 0.55;  // single flowers around a drift would only be specks
    const double thickness = flowers_of_scene(c.middle());
    if (lies == thicket || lies == dead_thicket || !ground_shown_on(map, c).is_wild || !is_natural_soil(map, c)
        || (ground_shown_on(map, c).poison >= blight::withered && !stands_poison(nearest_scene(c.middle()).flowers))
        || thickness < thin || !looks.chance(300 * thickness) || (thickness > 0 && lies_on_a_football_field(map, c)))
        return {};
    const auto [own, largest] = flowers_in(nearest_scene(c.middle()).flowers);
    return frame_of(own, std::clamp(int(thickness * sizes), 0, largest));
}

// Calm grass parts the stretches of two kinds, so that one sees them one after the other.
bool lies_between_two_kinds(point place)
{
    constexpr double half_a_gap = 120;
    return std::ranges::any_of(headings, [&](cell way) {
        const point aside{way.column * half_a_gap, way.row * half_a_gap};
        return bloom_that_leads(place + aside) != bloom_that_leads(place);
    });
}

// The mall's flowers lie in long drifts that run down to the lower right and thin out on both sides. None grow before what draws
// the eye.
double in_drifts(double thickness, point place)
{
    constexpr double half_a_drift = 0.02, full = 0.5, thick = 0.55;
    const double along = place.x + 0.6 * place.y, across = place.y - 0.6 * place.x;
    const double inside = (meander({along * 0.2, across * 0.5}) + half_a_drift) / full;
    return thickness < thick || draws_the_eye(place) ? 0 : std::min(thickness, inside);
}

// The frame of the flowers on a cell, if it has any. They are thickest in the middle of a glade.
std::optional<int> flowers_on(const map_generator& map, cell c, random_source& looks)
{
    constexpr double fullness = 1.4;
    const carpet lies = carpet_at(map, c);
    if (has_wide_meadows())
        return flowers_in_scene(map, c, lies, looks);
    if (lies != glade)
        return {};
    const bloom own = bloom_that_leads(c.middle());
    if (own == poppies || lies_between_two_kinds(c.middle()))  // red keeps to its fields
        return {};
    const double thickness = in_drifts(flowers_at(c.middle()).thickness, c.middle());
    if (thickness <= 0)
        return {};
    return frame_of(own, std::clamp(int(thickness * fullness * sizes), 0, sizes - 1));
}

}

void add_glade_plants(const map_generator& map, const cell_area& view, std::vector<laid_picture>& laid)
{
    static const sprite_id field("s_floor_flower_field");
    constexpr box_of_places in_fields{3, 2, 92}, in_a_long_drift{2, 1, 96};
    constexpr double in_the_heart = 0.85;
    constexpr point beside_it{23, 13};
    const box_of_places& flowers = map.area == area_id::industrial_area ? in_a_long_drift : in_fields;
    each_cell(view.grown(1), [&](cell c) {
        if (carpet_at(map, c) != bare)
            add_blades(c, laid);
    });
    add_finds(map, view, laid);
    each_large_place(view, flowers, 0, [&](cell c, random_source& looks) {
        const std::optional<int> frame = flowers_on(map, c, looks);
        if (!frame)
            return;
        laid.push_back(calm_picture(field, *frame, c, looks));
        if (has_wide_meadows() && flowers_of_scene(c.middle()) >= in_the_heart) {  // where no gap is left
            laid.push_back(calm_picture(field, *frame, c, looks));
            laid.back().at = laid.back().at + beside_it;
        }
    });
}

void add_blades(cell c, std::vector<laid_picture>& laid)
{
    static const sprite_id blades("s_floor_blades");
    constexpr double usual = 50, more = 44;  // percent
    random_source looks = looks_of(c + cell{0, 53});
    if (!looks.chance(usual + more * meander(c.middle() * 0.6)))
        return;
    const point aside{double(looks.whole(-6, 6)), double(looks.whole(-6, 6))};
    laid.push_back({blades, any_frame(blades, looks), c.middle() + aside, either_way(looks)});
}

laid_picture single_herb(carpet lies, point place, random_source& looks)
{
    static const sprite_id scatter("s_floor_scatter"), field("s_floor_flower_field");
    const bool is_fern = lies == thicket;
    const double frame = is_fern ? double(looks.whole(0, ferns - 1)) : double(flowers_that_lead(place));
    return {is_fern ? scatter : field, frame, place, either_way(looks)};
}
