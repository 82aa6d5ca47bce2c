// The place and size of an element, and its collisions with others.

#include "ui/work.h"

#include "core/text.h"
#include "engine/world/rooms.h"

#include <algorithm>
#include <cmath>

// Both edges of an axis move by the same amount, so the size stays.
void uiClassCommon::move_by(double dx, double dy)
{
    local.left += dx;
    local.right += dx;
    local.top += dy;
    local.bottom += dy;
}

// x() and y() are the centre here: from a centre at 10, a move to 25 shifts the edges by 15.
void uiClassCommon::move_to(double centre_x, double centre_y) { move_by(centre_x - x(), centre_y - y()); }

void uiClassCommon::resize(double new_width, double new_height)
{
    // Each side takes half of the change, so the centre stays. From a width of 100 to 140, left
    // moves by -20 and right by +20; shrinking makes dx negative.
    const double dx = (new_width - width()) / 2, dy = (new_height - height()) / 2;
    local.left -= dx;
    local.right += dx;
    local.top -= dy;
    local.bottom += dy;
}

namespace {

// Shares are of the size that the parent has now; later changes of it don't matter.
double resolve_length(
    uiClassCommon& element, const value& v, const char* axis, double (uiClassCommon::*length)() const, double (*of_room)())
{
    // A number is a length already and needs no parent.
    if (v.is_number())
        return v.number();
    const std::string_view text = v.text();
    if (!text.ends_with('%'))
        uiError("Invalid parameter for ", axis, "-axis \"", v, "\"");
    // NAN as the fallback tells unreadable text from a real "0%". "50%" gives 0.5, which is 100 in
    // a parent 200 wide.
    const double share = parse_number(text.substr(0, text.size() - 1), NAN) / 100;
    if (std::isnan(share))
        uiError("Failed to parse percentage string \"", v, "\"");
    if (const uiClassCommon* parent = element.parent())
        return (parent->*length)() * share;
    uiTrace("Warning! No parent found for root element percentage calculation, using room size");
    return of_room() * share;
}

}

double uiClassCommon::PercentageWidth(const value& v) { return resolve_length(*this, v, "x", &uiClassCommon::width, room_width); }
double uiClassCommon::PercentageHeight(const value& v)
{
    return resolve_length(*this, v, "y", &uiClassCommon::height, room_height);
}

bool uiClassCommon::RectangleCollides(const rectangle& area, double margin) const
{
    // The margin shrinks the area on each side: 0 to 100 with a margin of 10 counts as 10 to 90.
    // Edges that just touch collide.
    return !(local.left > area.right - margin || local.top > area.bottom - margin || local.right < area.left + margin
        || local.bottom < area.top + margin);
}

uiClassCommon* uiClassCommon::RectangleCollidesWithChildren(
    const rectangle& area, const uiClassCommon* exclude, double margin) const
{
    // The first match in the order of the children wins, not the nearest.
    for (const ui_element& child : children_)
        if (child.get() != exclude && child->RectangleCollides(area, margin))
            return child.get();
    return nullptr;
}

bool uiClassCommon::CollidesWith(const uiClassCommon* other, double margin) const
{
    // Both rectangles are local, so the answer is meaningful only for elements whose coordinates
    // have the same origin, such as siblings.
    return other && other->RectangleCollides(local, margin);
}

bool uiClassCommon::CollidesWithSiblings(double margin) const
{
    // The element leaves itself out, since it would otherwise collide with its own rectangle. A
    // root has no siblings and gives false.
    return parent() && parent()->RectangleCollidesWithChildren(local, this, margin);
}
