#pragma once
// Turn lists and grids into text for the log, such as "[1] [2] ".

#include "core/grid.h"
#include "foundation/helpers.h"

#include <span>
#include <string>

template <typename List> std::string list_print(const List& list)
{
    std::string text;
    for (const auto& item : list)
        text += concat("[", item, "] ");
    return text;
}

template <typename T> std::string grid_print(const grid<T>& cells)
{
    std::string text;
    for (int row = 0; row < cells.rows(); ++row)
        text += list_print(std::span(cells.cells()).subspan(row * cells.columns(), cells.columns())) + "\n";
    return text;
}
