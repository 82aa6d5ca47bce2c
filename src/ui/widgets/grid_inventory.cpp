/*
 * Lays children out in equal cells without keeping a table of taken ones: each search tests
 * rectangles against the children that lie there. Sizes in pixels are turned into blocks of cells,
 * and blocks back into rectangles whose centre is where the element goes. FindRoom scans for the
 * first free block, while HandleDnD takes the block nearest to the pointer. During a drag
 * HandleDnD answers both the test and the drop, and leaves its result in highlight for draw and
 * pad_centre.
 */
#include "ui/widgets/grid_inventory.h"

#include "ui/host.h"
#include "ui/root.h"

namespace {

template <auto Member> void list_sizing(ui_class& m, std::string_view name)
{
    m.bind<uiClassDnDInventory>(
        name, [](uiClassDnDInventory& g) { return g.*Member; },
        [](uiClassDnDInventory& g, const value& v) {
            read_field(v, g.*Member);
            g.UpdateSize();
        });
}

value find_empty_place(uiClassDnDInventory& grid, arguments given)
{
    const ui_element element(ui_element_in(argument(given, 0)));
    if (!element)
        return {};
    // A stack that merges in part goes on to the search with what is left. Unlike AutoPlace this
    // leaves the element where it is and hands back x, y and 1 or 0 for turned.
    if (argument(given, 1).truthy() && grid.Merge(*element))
        return true;
    const auto place = grid.FindRoom(*element, argument(given, 2).truthy());
    return place ? value(ref<array>(new array{place->centre.x, place->centre.y, place->turned ? 1 : 0})) : value();
}

}

void uiClassDnDInventory::list_members(ui_class& m)
{
    uiClassDnDTarget::list_members(m);
    list_sizing<&uiClassDnDInventory::cellWidth>(m, "cellWidth");
    list_sizing<&uiClassDnDInventory::cellHeight>(m, "cellHeight");
    list_sizing<&uiClassDnDInventory::cellCountX>(m, "cellCountX");
    list_sizing<&uiClassDnDInventory::cellCountY>(m, "cellCountY");
    m.add<&uiClassDnDInventory::overlapTolerance>("overlapTolerance");
    m.add<&uiClassDnDInventory::showGridLines>("showGridLines");
    m.method<uiClassDnDInventory>(
        "FindEmptyPlace", [](uiClassDnDInventory& g, arguments given) { return find_empty_place(g, given); });
    m.method<uiClassDnDInventory>("__UpdateSize", [](uiClassDnDInventory& g, arguments) { g.UpdateSize(); });
}

uiClassDnDInventory::uiClassDnDInventory()
{
    centreOnHover = false;
    UpdateSize();
    // Replaces the one-child rule of the base. The probe accepts taken cells too, so that they can
    // be shown in red; receive tests again and refuses them.
    CallbackSet(ui_slot::dnd_can_receive, [](uiClassCommon& e, const value& dragged, const value&) {
        const ui_element carried(ui_element_in(dragged));
        return value(carried && static_cast<uiClassDnDInventory&>(e).HandleDnD(*carried, true));
    });
    CallbackSet(ui_slot::dnd_on_receive, ui_method<&uiClassDnDInventory::receive>);
    CallbackSet(ui_slot::step, [](uiClassCommon& e, const value&, const value&) {
        if (!e.GetAnyDragging())
            static_cast<uiClassDnDInventory&>(e).highlight = {};
        return value();
    });
    CallbackSet(ui_slot::draw, ui_method<&uiClassDnDInventory::draw>);
}

void uiClassDnDInventory::UpdateSize() { resize(cellWidth * cellCountX, cellHeight * cellCountY); }

// Placing

bool uiClassDnDInventory::Merge(uiClassCommon& element)
{
    const ui_element alive(&element);
    const std::vector<ui_element> lying = children();  // stacks that are used up disappear
    // Stops at the first stack that takes the rest. The element may itself be among the children,
    // and an earlier merge may have destroyed a later entry, so both are skipped.
    return std::any_of(lying.begin(), lying.end(),
        [&](const ui_element& other) { return other != alive && !other->destroyed() && uiHost().merge_stacks(element, *other); });
}

uiClassDnDInventory::block uiClassDnDInventory::block_of(double width, double height) const
{
    // With 16 px cells a width of 15 gives 1 + 0 = 1 column, 16 gives 1 + 1 = 2 and 30 also 2.
    return {1 + cell_of(width, cellWidth), 1 + cell_of(height, cellHeight)};
}

rectangle uiClassDnDInventory::area_of(int column, int row, block size) const
{
    return {column * cellWidth, row * cellHeight, (column + size.columns) * cellWidth, (row + size.rows) * cellHeight};
}

std::optional<point> uiClassDnDInventory::find_free(block size, const uiClassCommon& element) const
{
    // Goes row by row from the top left. A block of 2 columns in a grid of 6 is tried at columns 0
    // to 4; one larger than the grid is tried nowhere.
    for (int row = 0; row + size.rows <= cellCountY; ++row)
        for (int column = 0; column + size.columns <= cellCountX; ++column)
            if (const rectangle area = area_of(column, row, size);
                !RectangleCollidesWithChildren(area, &element, overlapTolerance))
                return area.centre();
    return {};
}

std::optional<uiClassDnDInventory::room> uiClassDnDInventory::FindRoom(const uiClassCommon& element, bool rotate) const
{
    // A turned place is looked for after the whole grid has failed unturned, so that elements are
    // not turned without need.
    const block size = block_of(element.width(), element.height());
    if (const auto centre = find_free(size, element))
        return room{*centre, false};
    if (rotate)
        if (const auto centre = find_free({size.rows, size.columns}, element))
            return room{*centre, true};
    return {};
}

// Dropping

std::optional<rectangle> uiClassDnDInventory::cells_under(const uiClassCommon& element, point centre) const
{
    const block size = block_of(element.width(), element.height());
    const int last_column = cellCountX - size.columns, last_row = cellCountY - size.rows;
    // A NaN would pass through the clamp below, and converting it to int is undefined.
    if (last_column < 0 || last_row < 0 || !std::isfinite(centre.x + centre.y))
        return {};
    const auto nearest_cell = [](double corner, double cell, int last) {
        return static_cast<int>(std::clamp(nearest_whole(corner / cell), 0.0, double(last)));
    };
    // For a 30 px wide element centred at x 50 the left corner is 35, and 35 / 16 rounds to column
    // 2. At x 94 it rounds to 5, which is clamped to 4, the last column where 2 fit into 6.
    return area_of(nearest_cell(centre.x - element.width() / 2, cellWidth, last_column),
        nearest_cell(centre.y - element.height() / 2, cellHeight, last_row), size);
}

std::optional<point> uiClassDnDInventory::HandleDnD(uiClassCommon& dragged, bool probe)
{
    highlight = {};
    highlight_taken = false;
    const point centre = uiPointer() - uiPointerCapture() - point{world.left, world.top};
    const bool over_grid = 0 <= centre.x && centre.x <= width() && 0 <= centre.y && centre.y <= height();
    const std::optional<rectangle> area = over_grid ? cells_under(dragged, centre) : std::nullopt;
    if (!area)
        return {};
    highlight_taken = RectangleCollidesWithChildren(*area, &dragged, overlapTolerance);
    if (highlight_taken && !probe)
        return {};
    highlight = *area;
    return area->centre();
}

void uiClassDnDInventory::receive(const value& dragged)
{
    const ui_element taken(ui_element_in(dragged));
    const auto place = taken ? HandleDnD(*taken, false) : std::nullopt;
    // A refused drop leaves the element with its present parent.
    if (!place)
        return;
    taken->ParentChange(this);
    taken->move_to(place->x, place->y);
}

point uiClassDnDInventory::pad_centre() const { return highlight.centre() + point{world.left, world.top}; }

void uiClassDnDInventory::draw()
{
    const colour lines = blended(color);
    ui_fill(drawn, black, opacity());
    ui_outline(drawn, lines, opacity());
    ui_fill(ui_moved(highlight, drawn.left, drawn.top), highlight_taken ? rgb(255, 0, 0) : white, 0.3 * opacity());
    if (!showGridLines)
        return;
    // The outline covers the outer edges, so 6 columns need 5 lines.
    for (int column = 1; column < cellCountX; ++column)
        ui_fill(
            {drawn.left + column * cellWidth, drawn.top, drawn.left + column * cellWidth + 1, drawn.bottom}, lines, opacity());
    for (int row = 1; row < cellCountY; ++row)
        ui_fill({drawn.left, drawn.top + row * cellHeight, drawn.right, drawn.top + row * cellHeight + 1}, lines, opacity());
}
