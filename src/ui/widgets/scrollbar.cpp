/*
 * A slider that mirrors one axis of a scroll box. The box owns the position and its limits: follow
 * copies the limits into the slider and returns the position, and scroll_to writes a changed value
 * back to the box. Without a bound box both do nothing.
 */
#include "ui/widgets/scrollbar.h"

#include "ui/state.h"

namespace {

// For an upright bar, "valueMax" points the screen to .scrollYMax and "value" to .scrollY.
[[noreturn]] void refuse(const uiClassScrollbar& bar, const char* property, const char* limit)
{
    uiError("Cannot set ", property, " for scrollbars (set .scroll", bar.is_upright() ? "Y" : "X", limit,
        " for the scrollbox instead)");
}

}

// Screens can read the value and its limits here, but have to change them at the scroll box.
void uiClassScrollbar::list_members(ui_class& m)
{
    using bar = uiClassScrollbar;
    uiClassSlider::list_members(m);
    m.bind<bar>(
        "value", [](bar& b) { return b.current; }, [](bar& b, const value&) { refuse(b, "\"value\"", ""); });
    m.bind<bar>(
        "valueMin", [](bar& b) { return b.valueMin; }, [](bar& b, const value&) { refuse(b, ".valueMin", "Min"); });
    m.bind<bar>(
        "valueMax", [](bar& b) { return b.valueMax; }, [](bar& b, const value&) { refuse(b, ".valueMax", "Max"); });
    m.bind<bar>(
        "binding", [](bar& b) { return value(b.binding()); }, [](bar& b, const value& v) { b.bind(v); });
}

uiClassScrollbar::uiClassScrollbar(bool upright) : uiClassSlider(upright)
{
    CallbackSet(ui_slot::value_update, ui_method<&uiClassScrollbar::follow>);
    CallbackSet(ui_slot::on_value_change, ui_method<&uiClassScrollbar::scroll_to>);
}

void uiClassScrollbar::bind(const value& box)
{
    auto* wanted = dynamic_cast<uiClassScrollBox*>(box.as_record());
    if (!wanted)
        uiError("Must bind to a UiScrollBox (type=", type_name(box), ")");
    binding_ = wanted;
    // Marks the step as the bar's own again, so that follow derives it from the new box.
    pushIncrement = own_push_;
    current = follow().number();
}

value uiClassScrollbar::follow()
{
    if (!binding())
        return {};
    const uiClassScrollBox::scroll& now = scroll();
    valueMin = now.min;
    valueMax = now.max;
    // A step that was set from elsewhere differs from own_push_ and is kept. Otherwise it becomes
    // a fifth of the range: limits of 0 and 500 give 100.
    if (pushIncrement == own_push_)
        pushIncrement = own_push_ = (valueMax - valueMin) / 5;
    return now.at;
}

void uiClassScrollbar::scroll_to(const value& position)
{
    // Sets the position directly, without the clamping of move_to.
    if (binding())
        scroll().at = position.number();
}
