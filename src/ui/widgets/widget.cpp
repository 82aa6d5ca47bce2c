/*
 * Gives widgets their shared members and the helpers by which they paint areas and sprites. Fills
 * and outlines meet in draw_area, which borrows the global drawing state and puts back its colour
 * and alpha. Pictures are placed by the element's `drawn` corner, either at their own size or
 * stretched over it.
 */
#include "ui/widgets/widget.h"

void uiClassWidget::list_members(ui_class& m)
{
    uiClassCommon::list_members(m);
    m.add<&uiClassWidget::color>("color");
    m.add<&uiClassWidget::alpha>("alpha");
    m.add<&uiClassWidget::scale>("scale");
}

void uiClassWidget::notice_hover()
{
    CallbackSet(ui_slot::hover_start, [](uiClassCommon& e, const value&, const value&) {
        e.HoverStateSet(true);
        return value();
    });
    CallbackSet(ui_slot::hover_end, [](uiClassCommon& e, const value&, const value&) {
        e.HoverStateSet(false);
        return value();
    });
}

namespace {

void draw_area(const rectangle& area, colour tint, double alpha, bool outline)
{
    // Callers rely on this to pass empty or reversed areas without a test of their own.
    if (alpha <= 0 || area.right <= area.left || area.bottom <= area.top)
        return;
    draw_state& state = drawing();
    const colour colour_before = std::exchange(state.colour, tint);
    const double alpha_before = std::exchange(state.alpha, alpha);
    // The last pixel is part of what draw_rectangle paints, so an area from 10 to 20 is drawn from
    // 10 to 19, ten pixels wide.
    draw_rectangle(area.left, area.top, area.right - 1, area.bottom - 1, outline);
    state.colour = colour_before;
    state.alpha = alpha_before;
}

}

void ui_fill(const rectangle& area, colour tint, double alpha) { draw_area(area, tint, alpha, false); }
void ui_outline(const rectangle& area, colour tint, double alpha) { draw_area(area, tint, alpha, true); }
rectangle ui_moved(const rectangle& area, double dx, double dy)
{
    return {area.left + dx, area.top + dy, area.right + dx, area.bottom + dy};
}

void ui_draw_picture(const uiClassCommon& on, sprite_id sprite, double image, bool stretch, colour tint, double alpha)
{
    if (!sprite_exists(sprite))
        return;
    // An unscaled sprite is placed by its origin, so that is added to the corner: with an origin
    // of 16 and a corner at 100, it is drawn at 116 and its left edge lies at 100.
    const sprite_facts& facts = sprite_info(sprite);
    if (stretch)
        draw_sprite_stretched(sprite, image, on.drawn.left, on.drawn.top, on.width(), on.height(), tint, alpha);
    else
        draw_sprite(sprite, image, {on.drawn.left + facts.origin.x, on.drawn.top + facts.origin.y}, 1, 1, 0, tint, alpha);
}

void ui_size_to_sprite(uiClassCommon& element, sprite_id sprite)
{
    const sprite_facts& facts = sprite_info(sprite);
    element.resize(facts.width, facts.height);
}
