/*
 * Lays out and draws the rows of a tooltip. The base row keeps the label and font, follows the
 * width of its parent and offers draw_cell(), with which the meter and the text row write their
 * columns. Setters that affect the height call fit_height(); since it is virtual, a change of
 * label or font also reaches the version of the text row, which can shrink to nothing. Other
 * members are plain fields that draw() reads when the row is next drawn.
 */
#include "game_ui/widgets/tooltip_rows.h"

#include "engine/text/text_layout.h"
#include "game_ui/widgets/look.h"
#include "ui/state.h"
#include "ui/text_fitting.h"

void class_ui_tooltip_row::list_members(ui_class& m)
{
    using row = class_ui_tooltip_row;
    uiClassWidget::list_members(m);
    m.bind<row>(
        "label", [](row& r) { return r.label; },
        [](row& r, const value& v) {
            r.label = uiHost().translate(to_text(v));
            r.fit_height();
        });
    m.bind<row>(
        "font", [](row& r) { return r.font; },
        [](row& r, const value& v) {
            r.font = ui_font_name(v);
            r.fit_height();
        });
}

class_ui_tooltip_row::class_ui_tooltip_row() : font(game_font)
{
    // A row is as wide as its parent, measured from its own left edge. When it has no parent, it
    // keeps the width it had.
    CallbackSet(ui_slot::parent_changed, [](uiClassCommon& e, const value&, const value&) {
        if (e.parent())
            e.local.right = e.local.left + e.parent()->width();
        return value();
    });
}

// Measures a single letter, so the height depends on the font and not on the wording, and an empty
// label still gets a full line.
void class_ui_tooltip_row::fit_height() { resize(width(), text_height("M", {.font = ui_font_of(font).font})); }

void class_ui_tooltip_row::draw_cell(double x, const std::string& text, colour tint) const
{
    const ui_font looks = ui_font_of(font);
    const draw_scope scope;
    drawing().align_x = horizontal::left;
    drawing().align_y = vertical::middle;
    draw_text({x + looks.offset.x, drawn.centre().y + looks.offset.y}, text,
        {.font = looks.font, .tint = blended(tint), .alpha = opacity()});
}

void class_ui_tooltip_meter::list_members(ui_class& m)
{
    class_ui_tooltip_row::list_members(m);
    m.add<&class_ui_tooltip_meter::amount>("value");
    m.add<&class_ui_tooltip_meter::valueMax>("valueMax");
    m.add<&class_ui_tooltip_meter::inverse>("inverse");
    m.add<&class_ui_tooltip_meter::valueLabel>("valueLabel");
}

class_ui_tooltip_meter::class_ui_tooltip_meter() { CallbackSet(ui_slot::draw, ui_method<&class_ui_tooltip_meter::draw>); }

void class_ui_tooltip_meter::draw()
{
    constexpr double meter_column = 250, before_value = 20;
    const sprite_id picture("s_hud_inv_stat");
    const point size = point{double(sprite_info(picture).width), double(sprite_info(picture).height)} * art_scale;
    const point corner{std::floor(drawn.left + meter_column), std::floor(drawn.centre().y - size.y / 2)};
    draw_cell(drawn.left, label, color);
    draw_sprite(picture, 0, corner, art_scale, art_scale);
    // The test on valueMax keeps the division below from dividing by zero.
    if (amount > 0 && valueMax > 0) {
        // With amount 25 and valueMax 100 the share is 0.25, or 0.75 if inverse is set. The clamp
        // keeps an amount above valueMax from filling past the end of the picture.
        const double share = std::clamp(inverse ? 1 - amount / valueMax : amount / valueMax, 0.0, 1.0);
        // Rounds the length to whole sprite pixels and leaves one free at the right. In a picture
        // 26 sprite pixels wide, a share of 0.4 fills 10 of the 25 that remain.
        const double filled = nearest_whole(share * (size.x - art_scale) / art_scale) * art_scale;
        ui_fill({corner.x, corner.y, corner.x + filled, corner.y + size.y}, blended(color), opacity());
    }
    // The second frame goes on after the fill, so that its lines stay visible over the colour.
    draw_sprite(picture, 1, corner, art_scale, art_scale);
    draw_cell(corner.x + size.x + before_value, to_text(valueLabel), color);
}

void class_ui_tooltip_text::list_members(ui_class& m)
{
    using row = class_ui_tooltip_text;
    class_ui_tooltip_row::list_members(m);
    m.bind<row>(
        "value", [](row& r) { return r.amount; },
        [](row& r, const value& v) {
            r.amount = v;
            r.fit_height();
        });
    m.bind<row>(
        "collapsible", [](row& r) { return r.collapsible; },
        [](row& r, const value& v) {
            r.collapsible = v.truthy();
            r.fit_height();
        });
    m.add<&row::valueLabel>("valueLabel");
    m.add<&row::colorize>("colorize");
    m.add<&row::inverse>("inverse");
    m.add<&row::addPlusSign>("addPlusSign");
}

class_ui_tooltip_text::class_ui_tooltip_text() { CallbackSet(ui_slot::draw, ui_method<&class_ui_tooltip_text::draw>); }

bool class_ui_tooltip_text::collapsed() const
{
    // A text counts as zero only if it is exactly "0"; a text such as "0.0" keeps the row open.
    return collapsible && (amount.is_text() ? amount.text() == "0" : amount.number() == 0);
}

void class_ui_tooltip_text::fit_height()
{
    if (collapsed())
        resize(width(), 0);
    else
        class_ui_tooltip_row::fit_height();
}

void class_ui_tooltip_text::draw()
{
    constexpr colour good = rgb(147, 214, 147), bad = rgb(236, 89, 89);
    if (collapsed())
        return;
    const double number = amount.number();
    // Example: 5 is good, but bad if inverse is set; -5 is bad, but good if inverse is set. Zero
    // is white in both cases.
    const colour rated = number == 0 ? white : (number > 0) != inverse ? good : bad;
    const std::string sign = addPlusSign && number > 0 ? "+" : "";
    draw_cell(drawn.left, label, white);
    // The plus is joined on after the translation, so that the label is looked up without it. The
    // column's place comes from the shared interface data, which lets the values of several rows
    // line up.
    draw_cell(drawn.left + uiGetData().get("tooltip_column_x").number(), sign + uiHost().translate(to_text(valueLabel)),
        colorize ? rated : color);
}
