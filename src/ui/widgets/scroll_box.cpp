#include "ui/widgets/scroll_box.h"

#include "engine/graphics/draw.h"
#include "engine/input/input.h"
#include "ui/host.h"
#include "ui/layers.h"
#include "ui/widgets/widget.h"

namespace {

using box = uiClassScrollBox;

constexpr double right_part = 800;  // the x at which the right part of the screen begins

template <auto Axis, auto Part> void list_scroll(ui_class& m, std::string_view name)
{
    m.bind<box>(
        name, [](box& b) { return b.*Axis.*Part; }, [](box& b, const value& v) { b.*Axis.*Part = v.number(); });
}

}

void uiClassScrollBox::list_members(ui_class& m)
{
    uiClassCommon::list_members(m);
    list_scroll<&box::scroll_x, &scroll::at>(m, "scrollX");
    list_scroll<&box::scroll_x, &scroll::min>(m, "scrollXMin");
    list_scroll<&box::scroll_x, &scroll::max>(m, "scrollXMax");
    list_scroll<&box::scroll_y, &scroll::at>(m, "scrollY");
    list_scroll<&box::scroll_y, &scroll::min>(m, "scrollYMin");
    list_scroll<&box::scroll_y, &scroll::max>(m, "scrollYMax");
    m.add<&box::draggableX>("draggableX");
    m.add<&box::draggableY>("draggableY");
    m.add<&box::mouseWheelScrollEnabled>("mouseWheelScrollEnabled");
    m.add<&box::mouseWheelScrollAmount>("mouseWheelScrollAmount");
}

uiClassScrollBox::uiClassScrollBox(ways w) : ways_(w)
{
    clip_children_ = true;
    if (!w.by_dragging)
        return;
    // An element can only be hovered when it has a callback for it, even an empty one.
    CallbackSet(ui_slot::hover_start, [](uiClassCommon&, const value&, const value&) { return value(); });
    CallbackSet(ui_slot::button_start, ui_method<&uiClassScrollBox::begin_drag>);
    CallbackSet(ui_slot::button, ui_method<&uiClassScrollBox::drag>);
}

void uiClassScrollBox::DestroyInner()
{
    surface_.free();
    uiClassCommon::DestroyInner();
}

// Scrolling

void uiClassScrollBox::scroll_by_wheel()
{
    const point p = uiPointer();
    if (!mouseWheelScrollEnabled || p.x < world.left || p.x > world.right || p.y < world.top || p.y > world.bottom)
        return;
    scroll_y.move_to(scroll_y.at + mouseWheelScrollAmount * (wheel_down() - wheel_up()));
}

// Scrolls by the stick or the cross. The cross may have opened the screen, so it scrolls nothing until it was let go once.
void uiClassScrollBox::pan()
{
    const point cross = uiHost().pad_scrolling();
    cross_is_free_ = cross_is_free_ || cross == point{};
    const point way = uiHost().pad_stick() + (cross_is_free_ ? cross : point{});
    scroll_by({double((way.x > 0.5) - (way.x < -0.5)), double((way.y > 0.5) - (way.y < -0.5))});
}

// The element inside this box that a push from `element` would lead to; null when there is none. When `element` lies outside the
// box, only the part that shows is searched.
ui_element uiClassScrollBox::next_from(uiClassRoot& top, const uiClassCommon& element, point way)
{
    candidate next;
    const point from = element.world.centre();
    HoverSearchInDirection({from, way * (1 / std::hypot(way.x, way.y)), &element, top.dragged.get(), {}}, next);
    return next.element.get() == this ? ui_element() : next.element;
}

// Scrolls while the pad also moves through the buttons. A button that it points at stays in sight as long as a push leads on to
// another one. While the pad points at something outside, the box scrolls only if it shows no button that the pad could go to:
// a long text could not be read to its end otherwise.
void uiClassScrollBox::scroll_along(uiClassRoot& top)
{
    const point held = uiHost().pad_scrolling();
    const ui_element hovered(top.hover.get());
    const bool is_here = holds(hovered.get());
    if (held != point{} && hovered && !is_here)
        if (const ui_element way_in = next_from(top, *hovered, world.centre() - hovered->world.centre());
            way_in && shows(*way_in))
            return;
    const bool in_sight = is_here && shows(*hovered);
    scroll_by(held);
    if (held != point{} && in_sight && !shows(*hovered) && next_from(top, *hovered, held))
        reveal(*hovered);
}

void uiClassScrollBox::scroll_by(point directions)
{
    constexpr double speed = 10;  // px a frame
    scroll_x.move_to(scroll_x.at + directions.x * speed);
    scroll_y.move_to(scroll_y.at + directions.y * speed);
}

void uiClassScrollBox::begin_drag()
{
    uiCallInherited();
    drag_start_ = {scroll_x.at, scroll_y.at};
}

void uiClassScrollBox::drag()
{
    uiCallInherited();
    const point moved = uiPointer() - uiPointerStart();
    if (draggableX)
        scroll_x.move_to(drag_start_.x - moved.x);
    if (draggableY)
        scroll_y.move_to(drag_start_.y - moved.y);
}

// The nearest scroll position at which the element is in sight. One larger than the box may show any part of itself.
point uiClassScrollBox::scroll_that_shows(const uiClassCommon& below) const
{
    rectangle area = below.local;
    for (const uiClassCommon* above = below.parent(); above && above != this; above = above->parent())
        area = ui_moved(area, above->local.left, above->local.top);
    const auto nearest = [](scroll now, double from, double to) {
        now.move_to(std::clamp(now.at, std::min(from, to), std::max(from, to)));
        return now.at;
    };
    return {nearest(scroll_x, area.left, area.right - width()), nearest(scroll_y, area.top, area.bottom - height())};
}

bool uiClassScrollBox::reveal(const uiClassCommon& below)
{
    const point wanted = scroll_that_shows(below);
    const bool moves = wanted != point{scroll_x.at, scroll_y.at};
    scroll_x.at = wanted.x;
    scroll_y.at = wanted.y;
    return moves;
}

// The pad calls this in every frame for the element that it points at. Only the first call moves the box, so that the player
// can scroll on from there.
void uiClassScrollBox::ScrollTo(uiClassCommon& below)
{
    if (shown_.get() != &below) {
        shown_ = &below;
        if (reveal(below))
            step_children(world.left - scroll_x.at, world.top - scroll_y.at, false);  // the caller reads places on the screen
    }
    ScrollParentToSelf();
}

// Passes

void uiClassScrollBox::take_input(uiClassRoot& top)
{
    if (top.hover && top.hover.get() != shown_.get())
        shown_ = {};
    if (!uiOnionCurrent() || !uiOnionCurrent()->reaches(top))
        return;
    if (ways_.by_wheel && active())
        scroll_by_wheel();
    if (!uiHost().using_pad())
        return;
    switch (ways_.by_pad) {
    case pad_scrolling::none: return;
    case pad_scrolling::stick: return pan();
    case pad_scrolling::directions: return scroll_along(top);
    case pad_scrolling::directions_on_the_right:
        if (uiPointerIsDirectional() && top.pointer.x > right_part)
            scroll_along(top);
    }
}

void uiClassScrollBox::Step(double x, double y, bool run_callbacks)
{
    step_self(x, y, run_callbacks);
    if (uiClassRoot* top = run_callbacks ? root() : nullptr)
        take_input(*top);
    step_children(world.left - scroll_x.at, world.top - scroll_y.at, run_callbacks);
}

void uiClassScrollBox::Draw(double x, double y, bool drag_pass)
{
    if (!draw_self(x, y, drag_pass))
        return;
    const int wide = static_cast<int>(round_up(width())), high = static_cast<int>(round_up(height()));
    if (!surface_.exists() || surface_width(surface_) != wide || surface_height(surface_) != high)
        surface_ = owned_surface(create_surface(wide, high));
    {
        const target_scope target(surface_);
        clear_target(black, 0);
        draw_children(-scroll_x.at, -scroll_y.at, drag_pass);
        draw_end_children(-scroll_x.at, -scroll_y.at, drag_pass);
    }
    draw_surface(surface_, {drawn.left, drawn.top}, 1, 1, 0, white, 1);
}

// The children's draw-end pass has run in Draw, on the surface.
void uiClassScrollBox::Draw_End(double x, double y, bool drag_pass) { draw_end_self(x, y, drag_pass); }

uiClassScrollBoxSettings::uiClassScrollBoxSettings()
{
    CallbackSet(ui_slot::step, ui_method<&uiClassScrollBoxSettings::follow_content>);
}

void uiClassScrollBoxSettings::follow_content()
{
    double bottom = 0;
    for (const ui_element& child : children())
        bottom = std::max(bottom, child->local.bottom);
    scroll_y.max = std::max(bottom - height(), 0.01);  // scrollbars need a range above 0
    scroll_y.move_to(scroll_y.at);
}
