#pragma once
// A grid whose children lie in its cells, each over as many as it needs.
//
// An element that is exactly one cell wide takes two columns, so elements are made a little smaller than the cells they fill.

#include "ui/widgets/drag_and_drop.h"

class uiClassDnDInventory : public uiClassDnDTarget {
public:
    static constexpr std::string_view class_name = "uiClassDnDInventory";
    static void list_members(ui_class& members);
    uiClassDnDInventory();

    double cellWidth = 16, cellHeight = 16;
    int cellCountX = 6, cellCountY = 8;
    void UpdateSize();            // makes the grid as large as its cells
    double overlapTolerance = 3;  // px that a child may reach into cells without taking them
    bool showGridLines = true;

    // Merges the element into the stacks that lie here. True when nothing is left of it.
    bool Merge(uiClassCommon& element);

    struct room {
        point centre;  // relative to the grid
        bool turned;   // the element fits only when it is turned by 90 degrees
    };
    std::optional<room> FindRoom(const uiClassCommon& element, bool rotate) const;

    // The centre of the cells that an element would get if it were dropped now. With `probe` taken cells count too: they are
    // highlighted in red.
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
