// Drawing a whole tree, and what developers may want to see over it.

#include "ui/building.h"
#include "ui/work.h"

#include "engine/graphics/draw.h"

#include <algorithm>
#include <cmath>

namespace {

void mark_pointer(point p)
{
    draw_circle(p, 10, true);
    draw_triangle(p, p + point{15, 5}, p + point{5, 15}, true);
}

// Four black copies, each shifted by one pixel, make an edge around the tinted arrow, which has to
// come last to lie on top.
void draw_edged_arrow(point from, point to, colour tint)
{
    static constexpr point around[] = {{-1, 0}, {0, -1}, {1, 0}, {0, 1}};
    constexpr double head = 20;
    drawing().colour = black;
    for (const point& d : around)
        draw_arrow(from + d, to + d, head);
    drawing().colour = tint;
    draw_arrow(from, to, head);
}

// Where a push of the stick could lead: green arrows to the best answers, red ones to the worst.
void show_ways(uiClassRoot& root, const uiClassCommon& hovered)
{
    const point from = hovered.drawn.centre(), stick = uiHost().pad_stick();
    const double length = std::hypot(stick.x, stick.y);
    // Besides ignoring a slight tilt, this keeps the division below away from zero. A stick at
    // (0.3, 0.4) has length 0.5 and gives the unit vector (0.6, 0.8).
    if (length <= 0.25)
        return;
    const point towards = stick * (1 / length);
    std::vector<uiClassCommon::candidate> found;
    root.HoverFreeSearchDebug({from, towards, &hovered, root.dragged, {}}, found);
    if (!found.empty()) {
        const auto [nearest, farthest] =
            std::minmax_element(found.begin(), found.end(), [](const auto& a, const auto& b) { return a.distance < b.distance; });
        // The floor matters when there is one candidate or all are equally far: the share is then
        // 0 / 1e-9, plain green. With distances 100, 150 and 300 the middle one gets 50 / 200, a
        // quarter of the way to red.
        const double span = std::max(farthest->distance - nearest->distance, 1e-9), start = nearest->distance;
        for (const auto& c : found)
            draw_edged_arrow(
                from, c.element->drawn.centre(), mix_colours(rgb(0, 255, 0), rgb(255, 0, 0), (c.distance - start) / span));
    }
    draw_edged_arrow(from, from + towards * 80, white);
}

}

void uiDraw(uiClassCommon& tree)
{
    const ui_element alive(&tree);
    // Declared out here so that the scope lasts until the function ends, not just for the block
    // that fills it.
    std::optional<ui_root_scope> at_work;
    uiClassRoot* root = tree.is_root() ? static_cast<uiClassRoot*>(&tree) : nullptr;
    if (root)
        at_work.emplace(*root);
    tree.Draw(0, 0, false);
    tree.Draw_End(0, 0, false);
    if (!root)
        return;
    // Comes after the tree's Draw and Draw_End, so the dragged element lies over the rest of it.
    if (const ui_element dragged = root->dragged.lock())
        dragged->Draw(0, 0, true);
    if (!root->active() || !root->visible() || !(ui_debug().show_pointer || ui_debug().show_free_navigation))
        return;

    const draw_scope scope;
    drawing().colour = white;
    drawing().alpha = 1;
    if (ui_debug().show_pointer)
        mark_pointer(root->pointer);
    if (const ui_element hovered = root->hover.lock(); hovered && ui_debug().show_free_navigation)
        show_ways(*root, *hovered);
}
