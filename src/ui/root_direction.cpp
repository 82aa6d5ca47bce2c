// Moving through a screen with the pad: along links, to what lies in the direction, or cell by cell while something is carried.

#include "core/find.h"
#include "ui/work.h"

#include <cmath>

// Turns a push of the pad into a new pointer position and hover. uiInputDirection() has
// begin_move() reduce the push to a side and a unit vector, or to nothing while it is merely held.
// A captured element with the focus gets the push itself, or goes cell by cell if it is the
// dragged one; otherwise move_hover() picks the next element and rest_pointer_on_hover() takes the
// pointer there. The last search looks at root.pointer, so the pointer has to be moved before it.
ui_side ui_side_of(point push)
{
    if (std::abs(push.x) > std::abs(push.y))
        return push.x < 0 ? ui_side::left : ui_side::right;
    return push.y < 0 ? ui_side::up : ui_side::down;
}

namespace {

struct push_move {
    ui_side side;
    point towards;
};

std::optional<push_move> begin_move(uiClassRoot& root, const ui_push& push)
{
    const double length = std::hypot(push.towards.x, push.towards.y);
    if (length < push.threshold)
        root.direction_held = false;
    // A push counts once until it drops under the threshold, unless it asks to be repeated. The
    // test for 0 keeps 1 / length finite when the threshold itself is 0.
    if (length < push.threshold || length == 0 || (root.direction_held && !push.again))
        return {};
    root.direction_held = true;
    return push_move{ui_side_of(push.towards), push.towards * (1 / length)};
}

// Carries the dragged element one cell in a direction. False when it would reach over the edge of what it is carried over.
bool carry_by_cells(uiClassRoot& root, ui_side side, uiClassCommon& carried)
{
    const double step = uiHost().carry_step;
    // Indexed by the number of the side, so the order has to follow that of ui_side.
    static constexpr point directions[] = {{1, 0}, {0, -1}, {-1, 0}, {0, 1}};
    const point ahead = directions[static_cast<std::size_t>(side)];
    const double wide = std::ceil(carried.width() / step), high = std::ceil(carried.height() / step);
    const point next = root.pointer + ahead * step;
    // The leading side of the carried element after the step, in whole cells: with cells of 40 and
    // a width of 70, wide is 2 and the edge lies 40 ahead of next.
    const point edge = next + point{ahead.x * wide, ahead.y * high} * (step / 2);

    // Shuts out whatever ends a pixel or more before the edge, while an element that ends exactly
    // there can still be found.
    rectangle before_edge = ui_everywhere;
    switch (side) {
    case ui_side::right: before_edge.left = edge.x - 1; break;
    case ui_side::up: before_edge.bottom = edge.y + 1; break;
    case ui_side::left: before_edge.right = edge.x + 1; break;
    case ui_side::down: before_edge.top = edge.y - 1; break;
    }
    const bool one_cell = wide <= 1 && high <= 1;
    const ui_element found =
        one_cell ? root.HoverSearch({next, &carried, false}) : root.HoverSearch({edge, &carried, false}, before_edge);
    const uiClassCommon* const hovered = root.hover.get();
    if (!found || (hovered && hovered != found.get()))
        return false;
    root.pointer = next;
    uiHoverSet(root, found.get(), true);
    return true;
}

// False when nothing outside of the skipped group lies in that direction. The hover stays where it is then.
bool move_hover(uiClassRoot& root, const push_move& move, bool skip_group)
{
    const ui_element hovered = root.hover.lock();
    if (!hovered)
        return true;
    ui_element next(hovered->neighbour(move.side));
    if (!next && !hovered->navigationLock) {
        const value group = skip_group ? hovered->hoverGroup : value();
        uiClassCommon::candidate best;
        root.HoverSearchInDirection({root.pointer, move.towards, hovered.get(), root.dragged, group}, best);
        next = best.element;
        // Only a skip that finds nothing stops the caller. After a plain push the hover stays and
        // the pointer still settles on it.
        if (!group.is_undefined() && !next)
            return false;
    }
    if (next)
        uiHoverSet(root, next.get(), true);
    return true;
}

void rest_pointer_on_hover(uiClassRoot& root)
{
    uiClassCommon* hovered = root.hover.get();
    if (!hovered)
        return;
    const auto& centred = uiHost().centred_elements;
    if (!hovered->centreOnHover && contains(centred, hovered->identifier))
        hovered->centreOnHover = true;
    root.pointer = hovered->centreOnHover ? hovered->world.centre() : hovered->pad_centre();
}

}

void uiInputDirection(uiClassRoot& root, const ui_push& push)
{
    const ui_root_scope at_work(root);
    // Comes before the early return below, so that letting go of the direction is noted even while
    // the pad may not carry.
    const std::optional<push_move> move = begin_move(root, push);
    const ui_element carried = root.dragged.lock(), captured = root.capture.element.lock();
    const bool locked = captured && root.capture.focus;
    if (carried && !uiHost().pad_may_carry())
        return;

    bool moves_freely = !locked;
    if (locked && move) {
        const uiClassCommon* hovered = root.hover.get();
        if (captured != carried)
            captured->Call(ui_slot::push, ui_degrees(move->side));
        else
            moves_freely = (hovered && hovered->centreOnHover) || !carry_by_cells(root, move->side, *carried);
    }
    if (moves_freely || push.skip_group) {
        if (move && !move_hover(root, *move, push.skip_group))
            return;
        rest_pointer_on_hover(root);
    }
    uiHoverSet(root, root.HoverSearch({root.pointer, root.dragged, true}).get(), true);
}
