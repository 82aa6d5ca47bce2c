#pragma once
// A grid whose children lie in its cells, each over as many as it needs.
//
// What is exactly one cell wide needs two columns: things that are to fill their cells are made a little narrower.

#include "ui/widgets/drag_and_drop.h"

class uiClassDnDInventory : public uiClassDnDTarget {
public:
    static constexpr std::string_view class_name = "uiClassDnDInventory";
    static void list_members(ui_class& members);
    uiClassDnDInventory();

    double cellWidth = 16, cellHeight = 16;
    int cellCountX = 6, cellCountY = 8;
    void UpdateSize();            // from the cells
    double overlapTolerance = 3;  // px that a child may reach into cells without taking them
    bool showGridLines = true;

    // Lays the element onto the stacks that lie here. True when nothing is left of it.
    bool Merge(uiClassCommon& element);

    struct room {
        point centre;
        bool turned;
    };  // in the grid, as the element is or turned by 90 degrees
    std::optional<room> FindRoom(const uiClassCommon& element, bool rotate) const;

    // Where the element would lie now that is carried over the grid. A probe also finds taken cells.
    virtual std::optional<point> HandleDnD(uiClassCommon& dragged, bool probe);

    point pad_centre() const override;

protected:
    // The nearest cells for an element whose centre is at that point of the grid; none when it is larger than the grid.
    std::optional<rectangle> cells_under(const uiClassCommon& element, point centre) const;

    rectangle highlight;  // the cells under what is carried, in the grid
    bool highlight_taken = false;

private:
    struct block {
        int columns, rows;
    };
    block block_of(double width, double height) const;
    rectangle area_of(int column, int row, block size) const;
    std::optional<point> find_free(block size, const uiClassCommon& element) const;
    void receive(const value& dragged);
    void draw();
};
