/*
 * Draws the three kinds of button and tracks which inputs hold them down. The base constructor
 * hooks press, release and drawing into callback slots; the derived constructors run after it and
 * put their own drawing into the draw slot. The text button still draws the plain face first and
 * sizes itself to its label, whereas the sprite button draws nothing but its picture. What they
 * show follows from GetButton() and GetHover(), with held going before hovered.
 */
#include "ui/widgets/button.h"

#include "engine/text/text_layout.h"
#include "ui/state.h"
#include "ui/text_fitting.h"

void uiClassButton::list_members(ui_class& m)
{
    uiClassWidget::list_members(m);
    m.add<&uiClassButton::enabled>("enabled");
    m.add<&uiClassButton::hoverAlpha>("hoverAlpha");
    m.add<&uiClassButton::fillColor>("fillColor");
    m.add<&uiClassButton::borderColor>("borderColor");
    m.add<&uiClassButton::borderSize>("borderSize");
    m.add<&uiClassButton::sprite_color>("sprite_color");
    m.add<&uiClassButton::hover_invert_color>("hover_invert_color");
}

uiClassButton::uiClassButton()
{
    notice_hover();
    // With a start callback always set, a button needs only a captured click to pass
    // CanCaptureClickAnyEver(), by which a push of the pad finds it.
    CallbackSet(ui_slot::button_start, ui_method<&uiClassButton::note_press>);
    CallbackSet(ui_slot::button_end, ui_method<&uiClassButton::note_release>);
    CallbackSet(ui_slot::draw, ui_method<&uiClassButton::draw_face>);
}

void uiClassButton::note_press(const value& button) { ButtonStateSet(key(button.as_text()), true); }
void uiClassButton::note_release(const value& button) { ButtonStateSet(key(button.as_text()), false); }

void uiClassButton::draw_face()
{
    const bool has_band = borderSize > 1;
    const rectangle face = has_band ? drawn.grown(-borderSize) : drawn;
    if (has_band)
        ui_fill(drawn, borderColor.value_or(blended(color)), opacity());
    ui_fill(face, fillColor, opacity());
    // Tints the fill instead of replacing it. At an opacity of 0.8 a held button gets 0.4, and a
    // hovered one 0.2 with the default hoverAlpha of 0.25.
    if (GetButton())
        ui_fill(face, shown_color(), opacity() / 2);
    else if (GetHover())
        ui_fill(face, shown_color(), hoverAlpha.value_or(1) * opacity());
    if (!has_band)
        ui_outline(drawn, borderColor.value_or(shown_color()), opacity());
}

void uiClassTextButton::list_members(ui_class& m)
{
    uiClassButton::list_members(m);
    // Bound through setters because label, margin and font each change the size. C++ code that
    // writes margin or font directly has to call UpdateSize() itself.
    m.bind<uiClassTextButton>(
        "label", [](uiClassTextButton& b) { return b.label_; }, [](uiClassTextButton& b, const value& v) { b.set_label(v); });
    m.bind<uiClassTextButton>(
        "margin", [](uiClassTextButton& b) { return b.margin; },
        [](uiClassTextButton& b, const value& v) {
            b.margin = v.number();
            b.UpdateSize();
        });
    m.bind<uiClassTextButton>(
        "font", [](uiClassTextButton& b) { return b.font; },
        [](uiClassTextButton& b, const value& v) {
            b.font = ui_font_name(v);
            b.UpdateSize();
        });
    m.method<uiClassTextButton>("__UpdateSize", [](uiClassTextButton& b, arguments) { b.UpdateSize(); });
}

uiClassTextButton::uiClassTextButton() { CallbackSet(ui_slot::draw, ui_method<&uiClassTextButton::draw>); }

void uiClassTextButton::set_label(const value& text)
{
    // Keeps the translation, not the given text, so label() returns the translated words.
    label_ = uiHost().translate(to_text(text));
    UpdateSize();
}

void uiClassTextButton::UpdateSize()
{
    const point size = text_size(label_, {.font = ui_font_of(font).font});
    // The margin counts on both sides: a label of 80 by 20 with margin 5 makes a button of 90 by
    // 30.
    resize(size.x + 2 * margin, size.y + 2 * margin);
}

void uiClassTextButton::draw()
{
    uiCallInherited();
    const draw_scope scope;
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::middle;
    const point at = drawn.centre();
    draw_text(at, label_, {.font = ui_font_of(font).font, .tint = shown_color(), .alpha = opacity()});
}

void uiClassSpriteButton::list_members(ui_class& m)
{
    uiClassButton::list_members(m);
    ui_list_picture<uiClassSpriteButton>(m);
}

uiClassSpriteButton::uiClassSpriteButton()
{
    // Drops the base's 0.25, which draw() would otherwise take as the alpha of the whole picture,
    // making it fade under the pointer.
    hoverAlpha.reset();
    CallbackSet(ui_slot::draw, ui_method<&uiClassSpriteButton::draw>);
}

void uiClassSpriteButton::set_sprite(sprite_id sprite)
{
    sprite_ = sprite;
    ui_size_to_sprite(*this, sprite);
}

void uiClassSpriteButton::draw()
{
    // The resting sprite decides: without it nothing is drawn, even if a hover or held sprite is
    // set.
    if (!sprite_exists(sprite_))
        return;
    const bool noticed = GetButton() || GetHover();
    const colour tint = now(heldColor, hoverColor, color);
    // A disabled button ignores the tint but still switches sprite and image. A held or hover
    // alpha replaces the opacity and is not multiplied with it.
    ui_draw_picture(*this, now(heldSprite, hoverSprite, sprite_), now(heldImage, hoverImage, image), stretch,
        enabled       ? blended(tint)
            : noticed ? ui_grey
                      : ui_dark_grey,
        now(heldAlpha, hoverAlpha, opacity()));
}
