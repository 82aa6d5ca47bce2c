/*
 * Keeps the framework's single state and gives out its parts, and turns values into text for
 * errors and traces. The rest of the framework reaches the state through ui(), which starts it on
 * first use. start_up_ui() replaces the whole state, so a reference taken from uiGetData(),
 * uiHost() or ui_debug() must not be kept across a new start.
 */
#include "ui/work.h"

#include "core/clock.h"
#include "core/log.h"
#include "engine/system/system.h"

#include <algorithm>
#include <cmath>

namespace {

std::unique_ptr<ui_state> the_state;

void set_flag(bool& flag, std::string_view what, bool on)
{
    flag = on;
    uiTrace("Set " + std::string(what) + " = " + (on ? "1" : "0"));
}

}

void start_up_ui(std::unique_ptr<ui_host> host)
{
    // Has to be in place before the steps below: one that calls ui() while the_state is still
    // empty would start the framework again from within.
    the_state = std::make_unique<ui_state>();
    uiTrace("Initializing UI (v1.0.12  2023-08-24)");
    the_state->host = host ? std::move(host) : std::make_unique<ui_host>();
    the_state->names = make_ref<script_environment>(screen_dialect);
    the_state->default_onion = uiOnionCreate(key("master"));
    ui_forget_files();
    the_state->names->expose("data", the_state->data);
    ui_add_basic_functions();
    ui_add_framework_functions();
    ui_add_widgets();
}

// The first use starts the framework.
ui_state& ui()
{
    if (!the_state) [[unlikely]]
        start_up_ui();
    return *the_state;
}

record& uiGetData() { return *ui().data; }
ui_host& uiHost() { return *ui().host; }
ui_debug_flags& ui_debug() { return ui().debug; }

// Elements, stacks and layers by their names.
std::string ui_text(const value& part)
{
    record* r = part.as_record();
    if (!r)
        return to_text(part);
    if (const auto* element = dynamic_cast<uiClassCommon*>(r))
        return element->toString();
    if (const auto* onion = dynamic_cast<uiClassOnion*>(r))
        return onion->toString();
    if (const auto* layer = dynamic_cast<uiClassOnionLayer*>(r))
        return layer->toString();
    return to_text(part);
}

void ui_error_line(const std::string& text) { trace_error_line("UI:\n" + text); }

void uiTrace(const std::string& text)
{
    const std::string time = to_text(std::round(milliseconds()));
    // Pads the time to 8 places, so 1234 gets 4 blanks. Without the min, a longer time would wrap
    // the unsigned subtraction to a huge count.
    debug_output(std::string(8 - std::min<std::size_t>(time.size(), 8), ' ') + time + " UI: " + text);
}

void uiDebugShowPointer(bool on) { set_flag(ui().debug.show_pointer, "DebugShowPointer", on); }
void uiDebugShowSkeleton(bool on) { set_flag(ui().debug.show_skeleton, "DebugShowSkeleton", on); }
void uiDebugRelaxedSprites(bool on) { set_flag(ui().debug.relaxed_sprites, "DebugRelaxedSprites", on); }
void uiDebugShowNavigation(bool on) { set_flag(ui().debug.show_navigation, "DebugShowNavigation", on); }
void uiDebugShowFreeNav(bool on) { set_flag(ui().debug.show_free_navigation, "DebugShowFreeNav", on); }

void uiDebugBreak()
{
    // Does not halt the program; it only writes the call stack, and only with a debugger attached.
    if (debugger_attached())
        uiTrace("uiDebugBreak() " + call_stack());
}

void ui_open_scope::leave_above(std::size_t count)
{
    auto& open = ui().open;
    while (open.size() > count) {
        // Taken off the stack before its reference is released, so the stack is already in order
        // if that ends the element's life.
        const ui_opened left = std::move(open.back());
        open.pop_back();
        // Pops only if this element is still the script's current self, which leaves any other
        // self alone.
        if (left.script && left.script->self().as_record() == left.element.get())
            left.script->pop_self();
    }
}

ui_font ui_host::resolve_font(std::string_view design_font)
{
    const font_id font = font_by_name(design_font);
    return {font_exists(font) ? font : font_id(), {}, -1};
}
