#pragma once
// Parts that the mall, the city and the power plant share: lettering, emblems and the edge of their props.

#include "album.h"
#include "masonry.h"

// Paint and tar that the sun has bleached.
constexpr ramp old_blue = faded(blue, stone, 0.3), old_tar = faded(earth, stone, 0.6);

// The small letters, `scale` times as large and with a shadow, around `middle`.
void lettering(canvas& c, int middle, int y, std::string_view text, rgba colour, int scale);
void signboard(canvas& c, int middle, int y, std::string_view text, const ramp& colours);  // 16 px high
// With stones missing: the atom as a sun over a field of wheat, a rocket, or gulls over the sea.
enum class motif { atom, rocket, sea };
void mosaic(canvas& c, int x, int y, int width, int height, motif shown = motif::atom);
enum class hanging { whole, torn, twisted, by_a_corner };
void watcher_banner(canvas& c, int x, int y, int length, hanging how = hanging::whole);  // 20 px wide
void trefoil(canvas& c, double x, double y, double radius);

// Some houses have a strip of paving before their door, which begins at `foot`.
frame_drawing on_paving(int foot, std::function<void(canvas&)> draw_house);

// Draws each of them, and gives it the edge of scenery.
using prop_drawing = std::pair<std::string_view, void (*)(canvas&, int frame)>;
void draw_props(album& art, std::initializer_list<prop_drawing> props);
