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

bool is_seen_at(const layer& one, const map_generator& map, const step_of_track& step)
{
    constexpr double level = 0.8;  // a puddle is longer than a rut is wide
    if (step.number % one.every || (one.what == puddle && std::abs(step.ahead.x) < level))
        return false;
    const bool is_grass = one.what == worn_grass || one.what == crown;
    return !is_grass || !is_yard_in_the_woods(map, cell_at(step.place));  // where no grass is left
}

// Adds what a layer shows at a step, `side` px from the middle of the track.
void add_piece(const layer& one, const ground_shown& ground, const step_of_track& step, double side, random_source& looks,
    std::vector<laid_picture>& laid)
{
    static const sprite_id track("s_floor_cart_track");
    const int variants = std::max(1, sprite_info(track).frames / parts);
    const double width = width_of_ruts(ground, step, side);
    const int any = int(looks.whole(0, variants - 1)), size = std::clamp(int(width * variants), 0, variants - 1);
    if (!looks.chance(one.chance) || width <= one.narrowest || width > one.widest)
        return;
    const part shown = one.what == crown && ground.poison >= blight::withered ? withered_crown : one.what;
    const point at = step.beside(side) + one.shift;
    const auto lay = [&](int frame, double ahead) {
        laid.push_back({track, double(shown * variants + frame), nearest_pixel(at + step.ahead * ahead), 1, ground.tint});
    };
    if (one.what != shade && one.what != light && one.what != rut)
        return lay(any, 0);
    for (const double ahead : {0, 2})  // closer than the steps, so that their edges are smooth
        lay(size, ahead);
}

}

void add_tracks(const map_generator& map, std::span<const step_of_track> steps, std::vector<laid_picture>& laid)
{
    for (const layer& one : layers)
        for (const step_of_track& step : steps) {
            if (!is_seen_at(one, map, step))
                continue;
            const ground_shown& ground = ground_shown_on(map, cell_at(step.place));
            random_source looks = looks_of({step.number, int(one.what)});
            for (double side = -one.to_a_side; side <= one.to_a_side; side += 2 * half_a_gauge)
                add_piece(one, ground, step, side, looks, laid);
        }
}
