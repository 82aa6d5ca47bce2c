#pragma once
// The hub's plan, as far as it is painted: content/rooms/hub.txt explains its lines.

#include "canvas.h"

#include <string>
#include <vector>

namespace hub {

constexpr int columns = 128, rows = 94, face_height = 32;
constexpr int yard_begins = 1120;  // in pixels; the view never shows bunker and yard together

enum class floor_kind { none, concrete, slabs, boards, tiles, metal, grating, earth };
enum class wall_kind { bunker, bricks, laboratory, dug };

struct plan_cell {
    floor_kind floor = floor_kind::none;
    wall_kind walls = wall_kind::bunker;
};

// A `paint` or `lamp` line.
struct stroke {
    std::string what, name;
    std::vector<int> numbers;
};

struct plan {
    explicit plan(const std::string& text);

    plan_cell at(int x, int y) const;  // by pixels
    bool is_floor(int x, int y) const { return at(x, y).floor != floor_kind::none; }
    bool is_face(int x, int y) const { return !is_floor(x, y) && (is_floor(x, y + 16) || is_floor(x, y + 32)); }

    std::vector<plan_cell> cells;
    std::vector<stroke> strokes;
};

void paint_bunker(canvas& c, const plan& rooms);
void paint_yard(canvas& c);
void paint_stroke(canvas& c, const stroke& s);

// The mouth of the tunnel and the hill over it, in a canvas of its own; `near_half` leaves out what the train passes in front of.
canvas tunnel(bool near_half);

}
