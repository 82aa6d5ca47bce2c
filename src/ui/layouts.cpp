// Built-in layouts. They run when an element is closed and never change its own size.

#include "ui/work.h"

namespace {

// How far along the free room a child lies: 0, 0.5 or 1.
double share_of(const value& alignment, const char* kind, std::string_view start, std::string_view middle, std::string_view end)
{
    const std::string_view text = alignment.text();
    if (text == start)
        return 0;
    if (text == middle)
        return 0.5;
    if (text == end)
        return 1;
    uiError("Unknown ", kind, " list alignment \"", alignment, "\"");
}

void list_vertically(uiClassCommon& list, const ui_layout& layout)
{
    const double share = share_of(layout.alignment, "vertical", "left", "center", "right");
    double y = 0;
    uiClassCommon* above = nullptr;
    for (const ui_element& child : list.children()) {
        child->move_to(mix(child->width() / 2, list.width() - child->width() / 2, share), y + child->height() / 2);
        if (layout.link_children)
            child->NavigationLink(ui_side::up, above);
        y += child->height() + layout.spacing;
        above = child.get();
    }
}

void list_horizontally(uiClassCommon& list, const ui_layout& layout)
{
    const double share = share_of(layout.alignment, "horizontal", "top", "middle", "bottom");
    double x = 0;
    for (const ui_element& child : list.children()) {
        child->move_to(x + child->width() / 2, mix(child->height() / 2, list.height() - child->height() / 2, share));
        x += child->width() + layout.spacing;
    }
}

// A row takes cells as long as their centres lie inside the grid.
void lay_out_grid(uiClassCommon& grid, const ui_layout& layout)
{
    double x = layout.cell_width / 2, y = layout.cell_height / 2;
    for (const ui_element& child : grid.children()) {
        child->move_to(x, y);
        x += layout.cell_width;
        if (x > grid.width()) {
            x = layout.cell_width / 2;
            y += layout.cell_height;
        }
    }
}

}

// The layout given last decides, also for callbacks that an earlier one left.
void uiClassCommon::run_layout()
{
    switch (layout_.type) {
    case ui_layout::kind::vertical_list: return list_vertically(*this, layout_);
    case ui_layout::kind::horizontal_list: return list_horizontally(*this, layout_);
    case ui_layout::kind::grid: return lay_out_grid(*this, layout_);
    case ui_layout::kind::none: return;
    }
}

void uiClassCommon::set_layout(ui_layout layout)
{
    layout_ = std::move(layout);
    CallbackSet(ui_slot::layout_execute, ui_method<&uiClassCommon::run_layout>);
    // Always asks for another pass: when a screen's own layout has changed sizes, those around it need one more to follow.
    CallbackSet(ui_slot::layout_check, [](uiClassCommon&, const value&, const value&) { return value(false); });
}

void uiClassCommon::LayoutAsVerticalList(const value& alignment, double spacing, bool link_children)
{
    set_layout(
        {.type = ui_layout::kind::vertical_list, .alignment = alignment, .spacing = spacing, .link_children = link_children});
}
