/*
 * Draws and sizes the buttons of the game's screens. Screens set properties through the setters
 * from `list_members`, and those that affect the size of a toggle button's text measure it again
 * at once, through the virtual `UpdateSize`. Constructors hook the sounds and the drawing into the
 * framework's slots. The `draw` methods are not virtual, so a derived class sets the draw slot
 * again after its base has done so. Toggle buttons draw in two steps: the background returns the
 * colour that the label or icon on it then uses.
 */
#include "game_ui/widgets/buttons.h"

#include "engine/audio/audio.h"
#include "engine/text/text_layout.h"
#include "game_ui/control_glyphs.h"
#include "game_ui/widgets/look.h"
#include "player/input/gamepad.h"
#include "ui/layers.h"
#include "ui/text_fitting.h"

namespace {

constexpr double button_priority = 15;
constexpr const char* button_picture = "s_button_background";
constexpr double frame_margin = 16;  // beside the text of a context menu's entry

constexpr char hover_sound[] = "snd_button_hover_rad", click_sound[] = "snd_button_click_rad";

// The sound is a template argument, so that a plain function without captured state can go into
// the slot. The inherited handler runs first, and its answer is passed on.
template <const auto& Sound> value with_sound(uiClassCommon&, const value&, const value&)
{
    const value answer = uiCallInherited();
    play_sound(sound_by_name(Sound), button_priority);
    return answer;
}

void add_sounds(uiClassButton& button)
{
    button.CallbackSet(ui_slot::hover_start, with_sound<hover_sound>);
    button.CallbackSet(ui_slot::button_click, with_sound<click_sound>);
}

// Draws the gamepad's button for an action to the right of the label, while a gamepad is in use.
void draw_control_after(point label_end, const std::optional<int>& action, double alpha)
{
    // An action outside the known range is ignored, so the cast below never gets a number that is
    // no action.
    if (!action || *action < 0 || *action >= input_action_count || last_input_keyboard())
        return;
    const draw_scope scope;
    drawing().alpha = alpha;
    constexpr double from_label = 40;  // to the picture's middle
    draw_gamepad_action_button(input_action(*action), label_end.x + from_label, label_end.y, art_scale);
}

// Lists a property that changes the size of the button, so the size is updated when a screen sets it.
template <auto Member> void list_measured(ui_class& m, std::string_view name)
{
    using button = class_ui_toggle_button;
    m.bind<button>(
        name, [](button& b) { return b.*Member; },
        [](button& b, const value& v) {
            read_field(v, b.*Member);
            // The call is virtual, so an icon button without a label measures its sprite instead
            // of the text.
            b.UpdateSize();
        });
}

}

// Text button

void class_ui_text_button::list_members(ui_class& m)
{
    using button = class_ui_text_button;
    uiClassButton::list_members(m);
    // The label is kept translated, so reading it back gives the translation and not the text that
    // was set.
    m.bind<button>(
        "label", [](button& b) { return b.label; }, [](button& b, const value& v) { b.label = uiHost().translate(to_text(v)); });
    m.bind<button>(
        "font", [](button& b) { return b.font; }, [](button& b, const value& v) { b.font = ui_font_name(v); });
    m.add<&button::input_action>("input_action");
    m.add<&button::input_image_index>("input_image_index");
    m.add<&button::oversize>("oversize");
}

class_ui_text_button::class_ui_text_button()
{
    font = game_font;
    hover_invert_color = true;
    const sprite_facts& picture = sprite_info(button_picture);
    resize(x_scale_ * picture.width, y_scale_ * picture.height);
    add_sounds(*this);
    CallbackSet(ui_slot::on_close, ui_method<&class_ui_text_button::finish_building>);
    CallbackSet(ui_slot::draw, ui_method<&class_ui_text_button::draw>);
}

void class_ui_text_button::finish_building()
{
    // Runs when the element's block ends, so a `font` set in the block of an oversize button is
    // replaced, wherever `oversize` stood.
    if (!oversize)
        return;
    font = large_font;
    x_scale_ = y_scale_ = art_scale;
    const sprite_facts& picture = sprite_info(button_picture);
    resize(art_scale * picture.width, art_scale * picture.height);
}

void class_ui_text_button::draw()
{
    const ui_font looks = ui_font_of(font);
    const double width = text_width(label, {.font = looks.font});
    const point centre = drawn.centre();
    colour tint = blended(color);
    if (GetHover()) {
        const double picture = sprite_info(button_picture).width;
        // For a sprite 100 wide, the scale of 2.8 covers 280; a text 300 wide raises it to 3.1,
        // which leaves 5 on either side. A later, shorter label does not shrink it again.
        if (width > x_scale_ * picture)
            x_scale_ = width / picture + 0.1;
        draw_sprite(button_picture, 0, centre, x_scale_, y_scale_, 0,
            sprite_color.is_number() ? colour(sprite_color.whole()) : tint, opacity());
        // Comes only after the bar is drawn, because the bar itself may use `tint`.
        if (hover_invert_color.truthy())
            tint = black;
    }
    const draw_scope scope;
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::middle;
    draw_text(centre + looks.offset, label, {.font = looks.font, .tint = enabled ? tint : ui_dark_grey, .alpha = opacity()});
    draw_control_after(centre + point{width / 2, 0}, input_action, opacity());
}

// Toggle button

void class_ui_toggle_button::list_members(ui_class& m)
{
    using button = class_ui_toggle_button;
    uiClassButton::list_members(m);
    m.bind<button>(
        "label", [](button& b) { return b.label_; }, [](button& b, const value& v) { b.set_label(v); });
    m.bind<button>(
        "font", [](button& b) { return b.font; },
        [](button& b, const value& v) {
            b.font = ui_font_name(v);
            b.UpdateSize();
        });
    // Has to be set before the label: `set_label` reads it once and does not keep the untranslated
    // text.
    m.add<&button::translateLabel>("translateLabel");
    list_measured<&button::marginH>(m, "marginH");
    list_measured<&button::marginV>(m, "marginV");
    list_measured<&button::wrap>(m, "wrap");
    list_measured<&button::wrapWidth>(m, "wrapWidth");
    ui_list_alignment<button>(m);
    m.add<&button::backgroundColor>("backgroundColor");
    m.add<&button::backgroundAlpha>("backgroundAlpha");
    m.add<&button::input_action>("input_action");
    m.add<&button::input_image_index>("input_image_index");
}

class_ui_toggle_button::class_ui_toggle_button()
{
    font = game_font;
    class_ui_toggle_button::UpdateSize();
    add_sounds(*this);
    CallbackSet(ui_slot::draw, ui_method<&class_ui_toggle_button::draw>);
}

void class_ui_toggle_button::set_label(const value& text)
{
    label_ = to_text(text);
    if (translateLabel)
        label_ = uiHost().translate(label_);
    UpdateSize();
}

void class_ui_toggle_button::UpdateSize()
{
    const point size = text_size(label_, {.wrap_width = wrap ? wrapWidth : -1, .font = ui_font_of(font).font});
    resize(size.x + 2 * marginH, size.y + 2 * marginV);
}

colour class_ui_toggle_button::draw_background() const
{
    if (GetHover()) {
        ui_fill(drawn, blended(color), opacity());
        return black;
    }
    ui_fill(drawn, backgroundColor, backgroundAlpha);
    return blended(color);
}

void class_ui_toggle_button::draw_label(colour tint) const
{
    const ui_font looks = ui_font_of(font);
    // The alignment serves as a number from 0 to 2: 1 gives half, so the anchor lies in the
    // middle, and 0 and 2 put it on the edges.
    const point at{mix(drawn.left, drawn.right, int(hAlign) / 2.0), mix(drawn.top, drawn.bottom, int(vAlign) / 2.0)};
    const draw_scope scope;
    drawing().align_x = hAlign;
    drawing().align_y = vAlign;
    draw_text(
        at + looks.offset, label_, {.wrap_width = wrap ? wrapWidth : -1, .font = looks.font, .tint = tint, .alpha = opacity()});
    // The part of the text to the right of the anchor: for a width of 80 it is 80, 40 or 0 for the
    // alignments 0, 1 and 2.
    const double behind_anchor = text_width(label_, {.font = looks.font}) * (1 - int(hAlign) / 2.0);
    draw_control_after({at.x + behind_anchor, drawn.centre().y}, input_action, opacity());
}

// Context menu

class_ui_context_menu_button::class_ui_context_menu_button()
{
    marginH = 12;
    reset_action(input_action::cancel);  // the press that opened the menu does not close it
    CallbackSet(ui_slot::step, [](uiClassCommon& entry, const value&, const value&) {
        if (gamepad_get(input_action::cancel).released)
            entry.Call(ui_slot::button_close);
        return value();
    });
    // Every entry gets the release of the button. The first one resets the action, so that only one layer is deleted.
    CallbackSet(ui_slot::button_close, [](uiClassCommon&, const value&, const value&) {
        reset_action(input_action::cancel);
        uiDefaultOnion().LayerDelete(uiOnionCurrentLayer());
        return value();
    });
    CallbackSet(ui_slot::draw, ui_method<&class_ui_context_menu_button::draw>);
}

void class_ui_context_menu_button::draw()
{
    // A text 60 wide gives half = 46, so the frame is 92 wide, 8 more than the 84 that the margins
    // of 12 give the button. The middle stays put, so repeating this in a later frame does not
    // widen it further.
    const double half = text_width(label(), {.font = ui_font_of(font).font}) / 2 + frame_margin, middle = drawn.centre().x;
    drawn.left = middle - half;
    drawn.right = middle + half;
    draw_sprite_stretched(
        "s_context_menu_9slice", 0, drawn.left, drawn.top, drawn.width(), drawn.height(), blended(color), opacity());
    // Comes after the frame, which would otherwise cover the hover bar and the label.
    class_ui_toggle_button::draw();
}

// Icon button

void class_ui_icon_toggle_button::list_members(ui_class& m)
{
    class_ui_toggle_button::list_members(m);
    ui_list_picture<class_ui_icon_toggle_button>(m);
}

class_ui_icon_toggle_button::class_ui_icon_toggle_button()
{
    hoverAlpha.reset();
    CallbackSet(ui_slot::draw, ui_method<&class_ui_icon_toggle_button::draw>);
}

void class_ui_icon_toggle_button::set_sprite(sprite_id sprite)
{
    sprite_ = sprite;
    if (label().empty())
        ui_size_to_sprite(*this, sprite);
}

void class_ui_icon_toggle_button::UpdateSize()
{
    if (shows_icon())
        ui_size_to_sprite(*this, sprite_);
    else
        class_ui_toggle_button::UpdateSize();
}

void class_ui_icon_toggle_button::draw()
{
    const colour on_background = draw_background();
    if (!shows_icon())
        return draw_label(on_background);
    // A disabled button takes grey here while held or hovered, and dark grey otherwise. An enabled
    // one takes the background's answer, black under the pointer, as the colour for when
    // `heldColor` and `hoverColor` do not apply.
    const colour resting = enabled ? on_background : GetButton() || GetHover() ? ui_grey : ui_dark_grey;
    const colour tint = now(heldColor, hoverColor, resting);
    ui_draw_picture(*this, now(heldSprite, hoverSprite, sprite_), now(heldImage, hoverImage, image), stretch,
        enabled ? blended(tint) : tint, now(heldAlpha, hoverAlpha, opacity()));
}

class_ui_sprite_button::class_ui_sprite_button() { add_sounds(*this); }
