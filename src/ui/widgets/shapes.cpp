/*
 * Draws rectangles, sprites and progress bars from the element's area `drawn`, each through a
 * function that its constructor puts into the draw slot. A box differs from a rectangle by its
 * starting values alone. A progress bar takes its members and its size from the sprite class, but
 * paints two plain fills.
 */
#include "ui/widgets/shapes.h"

void uiClassRectangle::list_members(ui_class& m)
{
    uiClassWidget::list_members(m);
    m.add<&uiClassRectangle::fillColor>("fillColor");
    m.add<&uiClassRectangle::fillAlpha>("fillAlpha");
    m.add<&uiClassRectangle::borderColor>("borderColor");
    m.add<&uiClassRectangle::borderAlpha>("borderAlpha");
}

uiClassRectangle::uiClassRectangle() { CallbackSet(ui_slot::draw, ui_method<&uiClassRectangle::draw>); }

void uiClassRectangle::draw()
{
    ui_fill(drawn, blended(fillColor), fillAlpha * animAlpha);
    ui_outline(drawn, blended(borderColor), borderAlpha * animAlpha);
}

uiClassBox::uiClassBox()
{
    set_visible(false);
    // Even when a screen makes the box visible, it paints nothing until one of these is raised as
    // well.
    fillAlpha = borderAlpha = 0;
}

void uiClassSprite::list_members(ui_class& m)
{
    uiClassWidget::list_members(m);
    // Goes through set_sprite, so that a sprite given by a screen resizes the element too.
    m.bind<uiClassSprite>(
        "sprite", [](uiClassSprite& s) { return s.sprite_; },
        [](uiClassSprite& s, const value& v) {
            sprite_id sprite;
            read_field(v, sprite);
            s.set_sprite(sprite);
        });
    m.add<&uiClassSprite::image>("image");
    m.add<&uiClassSprite::stretch>("stretch");
}

uiClassSprite::uiClassSprite() { CallbackSet(ui_slot::draw, ui_method<&uiClassSprite::draw>); }

void uiClassSprite::set_sprite(sprite_id sprite)
{
    sprite_ = sprite;
    // Overwrites the present size, so another size has to be set after the sprite.
    ui_size_to_sprite(*this, sprite);
}

void uiClassSprite::draw() { ui_draw_picture(*this, sprite_, image, stretch, blended(color), opacity()); }

void uiClassHorizontalProgressBar::list_members(ui_class& m)
{
    uiClassSprite::list_members(m);
    m.add<&uiClassHorizontalProgressBar::filled>("value");
    m.add<&uiClassHorizontalProgressBar::colour_inside>("colour_inside");
    m.add<&uiClassHorizontalProgressBar::colour_outside>("colour_outside");
    m.add<&uiClassHorizontalProgressBar::border>("border");
}

uiClassHorizontalProgressBar::uiClassHorizontalProgressBar()
{
    CallbackSet(ui_slot::draw, ui_method<&uiClassHorizontalProgressBar::draw>);
}

void uiClassHorizontalProgressBar::draw()
{
    ui_fill(drawn, colour_outside);
    rectangle bar = drawn.grown(-border);
    // With an area 200 wide and a border of 4, `filled` 0.25 gives a bar of 192 * 0.25 = 48.
    // Without the clamp, a value above 1 would run over the border.
    bar.right = bar.left + bar.width() * std::clamp(filled, 0.0, 1.0);
    ui_fill(bar, colour_inside);
}
