/*
 * Measures, wraps, translates and draws labels. Setting a label or a measured member leads to
 * UpdateSize, which breaks the text into `lines_` and resizes the element; drawing then uses those
 * stored lines. The boxed variant overrides how lines are broken and draws a line and a box
 * beneath the text. When the language changes, a walk over the open layers sets each label again
 * from its untranslated source.
 */
#include "ui/widgets/text.h"

#include "core/find.h"
#include "core/text.h"
#include "engine/text/text_layout.h"
#include "ui/drawing_helpers.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "ui/text_fitting.h"

#include <array>

namespace {

struct alignment_name {
    std::string_view name;
    int place;
};
// ui_name_of uses `place` as an index, so the first three entries must stay in the order of their
// numbers. The second spelling of the centre comes last and is accepted, but never given back.
constexpr alignment_name across[] = {{"left", 0}, {"center", 1}, {"right", 2}, {"centre", 1}};
constexpr alignment_name upright[] = {{"top", 0}, {"middle", 1}, {"bottom", 2}};

int read_alignment(std::span<const alignment_name> names, const char* property, const value& wanted)
{
    const auto* found = find_in(names, wanted.text(), &alignment_name::name);
    // Relies on uiError not returning, since `found` is null here.
    if (!found)
        uiError("Unhandled value for .", property, " \"", wanted, "\"");
    return found->place;
}

// Without the blanks at which lines are broken: they would push centred lines aside.
std::string wrapped(const std::string& text, double width)
{
    // A break after "one" in "one two" leaves "one \ntwo", which becomes "one\ntwo". A width of 0
    // or less leaves the text as it is.
    return width > 0 ? replace_all(text_split(text, width, true), " \n", "\n") : text;
}

// A member that changes how large the text is.
template <auto Member> void list_measured(ui_class& m, std::string_view name)
{
    m.bind<uiClassText>(
        name, [](uiClassText& t) { return t.*Member; },
        [](uiClassText& t, const value& v) {
            read_field(v, t.*Member);
            t.UpdateSize();
        });
}

}

horizontal ui_horizontal(const value& name) { return horizontal(read_alignment(across, "hAlign", name)); }
vertical ui_vertical(const value& name) { return vertical(read_alignment(upright, "vAlign", name)); }
std::string_view ui_name_of(horizontal place) { return across[int(place)].name; }
std::string_view ui_name_of(vertical place) { return upright[int(place)].name; }

void uiClassText::list_members(ui_class& m)
{
    uiClassWidget::list_members(m);
    m.bind<uiClassText>(
        "label", [](uiClassText& t) { return t.label_; }, [](uiClassText& t, const value& v) { t.set_label(v); });
    // Merely stored: a change takes effect when the label is next set.
    m.add<&uiClassText::translateLabel>("translateLabel");
    m.bind<uiClassText>(
        "font", [](uiClassText& t) { return t.font; },
        [](uiClassText& t, const value& v) {
            t.font = ui_font_name(v);
            t.UpdateSize();
        });
    list_measured<&uiClassText::margin>(m, "margin");
    list_measured<&uiClassText::wrap>(m, "wrap");
    list_measured<&uiClassText::wrapWidth>(m, "wrapWidth");
    ui_list_alignment<uiClassText>(m);
    m.method<uiClassText>("__UpdateSize", [](uiClassText& t, arguments) { t.UpdateSize(); });
}

uiClassText::uiClassText() { CallbackSet(ui_slot::draw, ui_method<&uiClassText::draw_label>); }

void uiClassText::set_label(const value& text)
{
    // The source is kept apart, so that retranslate starts from the original words and not from an
    // earlier translation.
    source_ = label_ = to_text(text);
    if (translateLabel)
        label_ = uiHost().translate(label_);
    UpdateSize();
}

std::string uiClassText::broken(const std::string& label) const { return wrap ? wrapped(label, wrapWidth) : label; }

void uiClassText::UpdateSize()
{
    const ui_font looks = ui_font_of(font);
    // Puts the drawing state back afterwards, as measuring needs the font to be set in it.
    const draw_scope scope;
    drawing().font = looks.font;
    lines_ = broken(label_);
    const point size = text_size(lines_, {.separation = looks.line_height});
    // The margin counts on both sides: a text of 120 by 32 with a margin of 8 makes an element of
    // 136 by 48.
    resize(size.x + 2 * margin, size.y + 2 * margin);
}

void uiClassText::draw_lines(colour tint, point shift)
{
    const ui_font looks = ui_font_of(font);
    // The alignment decides which part of the text lies on this point, so a left-aligned text
    // starts at the element's centre.
    const point at = drawn.centre() + looks.offset + shift;
    const draw_scope scope;
    drawing().align_x = hAlign;
    drawing().align_y = vAlign;
    draw_text(at, lines_, {.separation = looks.line_height, .font = looks.font, .tint = tint, .alpha = opacity()});
}

void uiClassTextBoxed::list_members(ui_class& m)
{
    uiClassText::list_members(m);
    m.bind<uiClassTextBoxed>(
        "linePoint",
        [](uiClassTextBoxed& t) {
            // Each read makes a new array, so changing its entries does not move the line.
            return t.line_point ? value(ref<array>(new array{t.line_point->x, t.line_point->y})) : value();
        },
        [](uiClassTextBoxed& t, const value& v) {
            // Any value that is not an array removes the line.
            t.line_point.reset();
            if (v.is_array())
                t.line_point = point{v.at(0).number(), v.at(1).number()};
        });
}

uiClassTextBoxed::uiClassTextBoxed()
{
    font = "font_munro_32px";
    CallbackSet(ui_slot::draw, ui_method<&uiClassTextBoxed::draw>);
}

// Unlike the base class, pays no heed to `wrap`.
std::string uiClassTextBoxed::broken(const std::string& label) const { return wrapped(label, wrapWidth); }

void uiClassTextBoxed::draw()
{
    constexpr double rim = 8, line_width = 8;

    // The box follows the text, whose anchor stays in the middle.
    const double dx = drawn.width() * (1 - int(hAlign)) / 2, dy = drawn.height() * (1 - int(vAlign)) / 2;
    // For a width of 100, left alignment moves the box by 50, centred by 0 and right by -50, which
    // matches where draw_lines puts the text.
    const rectangle inside = ui_moved(drawn, dx, dy).grown(rim);
    const draw_scope scope;
    drawing().colour = white;
    drawing().alpha = 1;
    if (line_point) {
        // The point of the box nearest to the target. The line is drawn before the box, which then
        // covers its beginning.
        const point from{
            std::clamp(line_point->x, inside.left, inside.right), std::clamp(line_point->y, inside.top, inside.bottom)};
        draw_line(from, *line_point, line_width);
    }
    draw_box("s_box_testo_pop_up", inside.left, inside.top, inside.width(), inside.height(), 1);
    draw_label();
}

namespace {

void retranslate_below(uiClassCommon& element)
{
    if (auto* text = dynamic_cast<uiClassText*>(&element))
        text->retranslate();
    // Goes on below texts as well, since any element may have children.
    for (const ui_element& child : element.children())
        retranslate_below(*child);
}

}

void ui_retranslate_open_screens()
{
    // Reaches the layers of the default onion; trees held elsewhere keep their old words.
    for (const ui_layer& layer : uiDefaultOnion().layers())
        retranslate_below(*layer->root);
}
