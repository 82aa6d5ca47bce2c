#include "worldgen/ground/ways/track_pictures.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/wild/trodden_yards.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cmath>

using namespace worldgen;

namespace {

// The parts of s_floor_cart_track. Ruts and what edges them have the same sizes, the narrowest first.
enum part { worn_grass, shade, light, rut, crown, withered_crown, puddle, parts };

struct layer {
    part what;
    int every;  // steps
    double chance, to_a_side;
    point shift;
    double narrowest, widest = 9;  // of the ruts where it lies
};
constexpr double half_a_gauge = 8.5, lost = 0.06, thin = 0.3, deep = 0.68;
// Each rut has a dark lip towards the light and a bright one on its far side. Both are lost before the rut is, where grass closes
// over it.
constexpr layer layers[] = {{worn_grass, 2, 60, half_a_gauge, {}, lost}, {shade, 1, 100, half_a_gauge, {-1, -1}, thin},
    {light, 1, 100, half_a_gauge, {1, 1}, thin}, {rut, 1, 100, half_a_gauge, {}, lost}, {puddle, 11, 45, half_a_gauge, {}, deep},
    {crown, 2, 75, 0, {}, lost}, {crown, 2, 70, half_a_gauge, {}, lost, thin}};

// From 0, where grass has closed over the ruts, to 1 in mud.
double width_of_ruts(const ground_shown& ground, const step_of_track& step, double side)
{
    constexpr int fades_over = 34;  // steps
    const double swing = meander(step.place * 1.9 + point{side * 9, 0}), wet = ground.poison == blight::mire ? 0.3 : 0;
    const double end = std::min(1.0, double(step.to_an_end) / fades_over);
    return end * (0.57 + 0.34 * swing + wet - 0.12 * ground.growth);
}

}

void add_tracks(const map_generator& map, std::span<const step_of_track> steps, std::vector<laid_picture>& laid)
{
    static const sprite_id track("s_floor_cart_track");
    const int variants = std::max(1, sprite_info(track).frames / parts);
    constexpr double level = 0.8;  // a puddle is longer than a rut is wide
    for (const auto& [what, every, chance, to_a_side, shift, narrowest, widest] : layers)
        for (const step_of_track& step : steps) {
            if (step.number % every || (what == puddle && std::abs(step.ahead.x) < level))
                continue;
            const ground_shown& ground = ground_shown_on(map, cell_at(step.place));
            if ((what == worn_grass || what == crown) && is_yard_in_the_woods(map, cell_at(step.place)))
                continue;  // where no grass is left
            random_source looks = looks_of({step.number, int(what)});
            for (double side = -to_a_side; side <= to_a_side; side += 2 * half_a_gauge) {
                const double width = width_of_ruts(ground, step, side);
                const bool is_edged = what == shade || what == light || what == rut;
                const int any = int(looks.whole(0, variants - 1)), size = std::clamp(int(width * variants), 0, variants - 1);
                const part shown = what == crown && ground.poison >= blight::withered ? withered_crown : what;
                const point at = step.beside(side) + shift;
                if (!looks.chance(chance) || width <= narrowest || width > widest)
                    continue;
                for (const double ahead : {0, 2})  // closer than the steps, so that their edges are smooth
                    if (is_edged || ahead == 0)
                        laid.push_back({track, double(shown * variants + (is_edged ? size : any)),
                            {std::round(at.x + ahead * step.ahead.x), std::round(at.y + ahead * step.ahead.y)}, 1, ground.tint});
            }
        }
}
