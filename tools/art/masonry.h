#pragma once
// The parts of houses. A surface is a function that gives the colour
// of a pixel by its place, so it can cover walls of any size.

#include "canvas.h"

#include <functional>

// Panes that nobody has cleaned.
constexpr ramp old_glass = faded(lamp, steel, 0.5);

using surface_of = std::function<rgba(int x, int y)>;

surface_of logs(const ramp& colours, std::uint32_t seed = 0);    // lying beams, 5 px each
surface_of planks(const ramp& colours, std::uint32_t seed = 0);  // standing boards
surface_of bricks(const ramp& colours, std::uint32_t seed = 0);
surface_of plaster(const ramp& colours, const ramp& below, std::uint32_t seed = 0);  // fallen off here and there
surface_of sheet_metal(const ramp& colours, std::uint32_t seed = 0);                 // corrugated, rusting from its bolts
surface_of shingles(const ramp& colours, std::uint32_t seed = 0);                    // overlapping rows, some gone, some mossy
surface_of tar_paper(const ramp& colours, std::uint32_t seed = 0);  // sheets of it on a flat roof, with gravel and puddles

enum class pane { dark, boarded, broken, warm, cold, lamplit };  // lamplit: a candle burns behind a curtain
// What has become of a house's windows, as shares of all.
struct window_fates {
    double boarded = 0.25, broken = 0.35, lit = 0.01;
};
pane pane_of(double fate, const window_fates& shares);  // `fate` runs from 0 to 1
void window(canvas& c, int x, int y, int width, int height, const ramp& frame, pane look);
// 16 px wide, standing on `foot`: a closed door, or the dark of an open one.
void door(canvas& c, int x, int foot, const ramp& colours, bool open = false, int width = 14, int height = 22);
// A way in that can be used: a lamp burns under its canopy. `x` is where the doorway of 16 px begins.
void entrance(canvas& c, int x, int foot, const ramp& colours);
void chimney(canvas& c, int x, int y, const ramp& colours);
void sill(canvas& c, int x, int y, int width, const ramp& colours);  // a plinth of stones along the ground
void ivy(canvas& c, int x, int y, int width, int height, const ramp& colours, double thick = 0.5);

// A stone from the fields; `shade` is how many steps darker than in the sun it lies.
void field_stone(canvas& c, const ramp& stones, double x, double y, double rx, double ry, double shade);

// A plain painted box from the front: lit edge on the left, dark to the right and below.
void side_box(canvas& c, int x, int y, int width, int height, const ramp& colours);

// The front, from its eaves down to the ground: lit above, darker towards the ground and under the eaves.
void front(canvas& c, int x, int y, int width, int height, const surface_of& wall);

// What weather and leaking gutters have done to a front: its left edge is bleached, and dirt thickens towards the ground.
void weather_front(canvas& c, int eaves, int foot);

// The sun lies warm on the left of a front. On the right falls the shadow of a house that one doesn't see, with its chimney.
// `weather_front` does this, too.
void light_front(canvas& c, int eaves, int foot);

// The ridge runs from left to right: one sees the slope that faces us.
void ridge_roof(canvas& c, int x, int y, int width, int height, const surface_of& roof, const ramp& trim);
// The gable faces us; `foot` is where the wall stands, both slopes run `depth` px back.
void gable_house(canvas& c, int x, int foot, int width, int wall, int rise, int depth, const surface_of& front,
    const surface_of& roof, const ramp& trim);
// A flat roof with a parapet, over a front with rows of windows.
void flat_roof(canvas& c, int x, int y, int width, int height, const surface_of& roof, const ramp& trim);

// A larger building: a roof seen from above over a front with rows of windows. `door` is where the doorway begins, -1 for none.
enum class roof_kind { flat, ridge, saw };
struct window_rows {
    int width = 12, height = 13, across = 20, storey = 24;  // `across` and `storey`: from one window to the next
};
struct block_look {
    surface_of wall, roof;
    const ramp& trim;
    const ramp& frame;
    roof_kind top = roof_kind::flat;
    int front = 60;  // px of its height that are front
    window_rows windows = {};
    window_fates fates = {};
    bool shop = false;  // panes instead of windows on the ground floor
    double overgrown = 0.3;
    int headroom = 0;   // px above a ridge, for what stands on it
    bool lamp = false;  // burns over the door, under a canopy
};
void block(canvas& c, const block_look& look, int door_at, int gate_at = -1, int gate_width = 0);
void rolling_gate(canvas& c, int x, int foot, int width, int height, const ramp& colours);
