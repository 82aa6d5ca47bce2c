/*
 * Turns the text of a plan into a grid of cells and a list of strokes, and tells which cell lies
 * under a pixel. The constructor works line by line: `room` and `floor` lines fill rectangles of
 * cells, a later one replacing what an earlier one set, while `paint` and `lamp` lines are kept in
 * their order as strokes. A floor or wall name that isn't in the tables throws.
 */
#include "hub/plan.h"

#include <algorithm>
#include <span>
#include <sstream>
#include <stdexcept>

namespace hub {

namespace {

// In the order of their enums.
constexpr std::string_view floor_names[] = {"", "concrete", "slabs", "boards", "tiles", "metal", "grating", "earth"};
constexpr std::string_view wall_names[] = {"bunker", "bricks", "laboratory", "dug"};

template <typename Kind> Kind named(std::span<const std::string_view> names, const std::string& name)
{
    const auto found = std::ranges::find(names, name);
    if (found == names.end())
        throw std::runtime_error("the hub's plan names " + name + ", which nobody paints");
    return Kind(found - names.begin());
}

}

plan::plan(const std::string& text) : cells(columns * rows)
{
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line.substr(0, line.find('#')));
        std::string what, floor, walls;
        int column = 0, row = 0, width = 0, height = 0;
        words >> what;
        if (what == "room") {
            words >> column >> row >> width >> height >> floor >> walls;
        } else if (what == "floor") {
            words >> floor >> column >> row >> width >> height;
        } else if (what == "paint" || what == "lamp") {
            // For `paint steel-like` lines the second word replaces `what`, so `paint pipe steel
            // 6` is kept as a pipe named steel, while a `lamp` line stays a lamp.
            stroke& s = strokes.emplace_back();
            s.what = what;
            if (what == "paint")
                words >> s.what;
            words >> s.name;
            for (int number = 0; words >> number;)
                s.numbers.push_back(number);
        }
        // Lines without a rectangle leave width and height at 0 and fill nothing. A `floor` line
        // has no wall name, so the cells keep the walls they had.
        for (int j = row; j < row + height; ++j)
            for (int i = column; i < column + width; ++i) {
                plan_cell& cell = cells.at(std::size_t(j * columns + i));
                cell.floor = named<floor_kind>(floor_names, floor);
                if (!walls.empty())
                    cell.walls = named<wall_kind>(wall_names, walls);
            }
    }
}

plan_cell plan::at(int x, int y) const
{
    // Outside the grid, and from the yard down, the answer is a cell without floor, so is_face may
    // look 32 pixels below the last row.
    return x < 0 || y < 0 || x >= columns * 16 || y >= yard_begins ? plan_cell() : cells[std::size_t(y / 16 * columns + x / 16)];
}

}
