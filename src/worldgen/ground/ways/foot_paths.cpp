#include "worldgen/ground/ways/foot_paths.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/meadow_centrepieces.h"
#include "worldgen/map_generator.h"

#include <algorithm>

using namespace worldgen;

namespace {

// The kinds of frames of s_floor_park_path.
enum path_part { edge, middle, stone, grass, path_parts };

struct path_layer {
    path_part what;
    int every;  // steps
    double chance, to_a_side;
    double from = -1, to = 1;  // how worn the path is there
};

// `strength(layer, step)` says how much one sees of a layer, from 0 to 1, `tint_at(step)` in which colour.
template <typename Strength, typename Tint>
void add_path(std::span<const path_layer> layers, std::span<const step_of_track> steps, std::vector<laid_picture>& laid,
    Strength strength, Tint tint_at)
{
    static const sprite_id path("s_floor_park_path");
    const int variants = std::max(1, sprite_info(path).frames / path_parts);
    for (const path_layer& one : layers)
        for (const step_of_track& step : steps) {
            random_source looks = looks_of({step.number, int(one.what) + cell_at(step.place).row});
            if (step.number % one.every || !looks.chance(one.chance))
                continue;
            const double shown = strength(one, step);
            if (shown <= 0)
                continue;
            const point at = step.beside(looks.chance(50) ? one.to_a_side : -one.to_a_side);
            const double frame = double(one.what * variants + looks.whole(0, variants - 1));
            laid.push_back({path, frame, nearest_pixel(at), 1, tint_at(step), shown});
        }
}

}

// Some stretches were laid with stones, which have sunk in.
void add_park_paths(const map_generator& map, std::span<const step_of_track> steps, std::vector<laid_picture>& laid)
{
    constexpr int stretch = 40;         // steps
    constexpr double with_stones = 45;  // percent
    constexpr path_layer layers[] = {{edge, 1, 100, 0}, {middle, 1, 92, 0}, {stone, 4, 88, 0}, {grass, 2, 45, 11}};
    const auto strength = [&](const path_layer& one, const step_of_track& step) {
        return one.what != stone || looks_of({cell_of(step.number, stretch), int(path_parts)}).chance(with_stones) ? 1.0 : 0.0;
    };
    add_path(
        layers, steps, laid, strength, [&](const step_of_track& step) { return ground_shown_on(map, cell_at(step.place)).tint; });
}

// Some stretches are wide, and in others grass has nearly closed again. A path gets lost where it has led to its place.
void add_glade_paths(const map_generator& map, std::span<const step_of_track> steps, std::vector<laid_picture>& laid)
{
    constexpr colour calm = rgb(216, 216, 210), clay = rgb(255, 234, 196);
    constexpr double fades_over = 26, soft = 0.4;  // steps, and how slowly a layer begins
    constexpr double narrow = 0.14;                // and never gone, since scraps of a path would look like stains
    const colour tint = has_wide_meadows() ? clay : calm;
    constexpr path_layer layers[] = {{edge, 3, 70, 2, -0.55, 1}, {edge, 2, 100, 0, -0.3, 1}, {edge, 3, 100, 5, 0.25, 1},
        {middle, 2, 100, 1, -0.1, 1}, {middle, 3, 90, 5, 0.25, 1}, {grass, 5, 45, 12, -0.3, 1}, {grass, 3, 60, 5, -0.7, -0.1}};
    const auto strength = [&](const path_layer& one, const step_of_track& step) {
        const cell c = cell_at(step.place);
        const double lost = 1 - std::min(1.0, step.number / fades_over),
                     worn = std::max(narrow, meander(step.place * 0.45)) - lost;
        if (worn > one.to || is_paved(ground_shown_on(map, c).floor) || !map.is_walkable(c) || map.is_water(c)
            || lies_on_a_football_field(map, c))
            return 0.0;
        const double shown = std::clamp((worn - one.from) / soft, 0.0, 1.0);
        return shown * shown;  // as the pictures of some steps lie upon each other
    };
    add_path(layers, steps, laid, strength, [&](const step_of_track&) { return tint; });
}
