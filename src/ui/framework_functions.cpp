// The framework's functions for screens: layers, elements, files, the pointer. `self` is the element whose callback runs.

#include "core/data_formats.h"
#include "ui/arguments.h"
#include "ui/building.h"
#include "ui/environment.h"
#include "ui/files.h"
#include "ui/text_fitting.h"
#include "ui/work.h"

#include <cmath>

namespace {

// Layers are opened, closed and changed on the stack that is at work; from elsewhere, on the game's.
uiClassOnion& onion() { return uiOnionCurrent() ? *uiOnionCurrent() : uiDefaultOnion(); }

// Takes the name of a layer and then what to look for in it. A layer that doesn't exist is an
// error, not an empty result.
value find_in_layer(const value&, arguments given)
{
    uiClassRoot* root = onion().GetStruct(name(given, 0));
    if (!root)
        uiError("Root struct invalid (datatype=undefined)");
    return uiFindRelaxed(root, argument(given, 1));
}

// A tooltip with another text is another layer.
value tooltip(const value&, arguments given)
{
    static const key tooltip_text("tooltip_text");
    if (uiClassOnion* current = uiOnionCurrent())
        current->TooltipEnsureOver(
            text(given, 0), key(text(given, 1) + " " + md5(to_text(uiGetData().get(tooltip_text)))), uiOnionCurrentLayer());
    return {};
}

// Moves the pointer of the element's root onto the element and sets the hover to what a search
// from this element finds there. Without an element, or for one without a root, nothing happens.
value focus_me(const value& self, arguments)
{
    const ui_element element(ui_element_in(self));
    if (uiClassRoot* root = element ? element->root() : nullptr) {
        // While the world rectangle is all zero its centre would be the origin, whatever the
        // element's place, so x and y are used instead.
        const bool stepped = element->world != rectangle{};
        root->pointer = stepped ? element->world.centre() : point{element->x(), element->y()};
        const ui_root_scope at_work(*root);
        // The search is given the pointer's new place, so the pointer has to be moved before it.
        uiHoverSet(*root, element->HoverSearch({root->pointer, root->dragged, false}).get(), false);
    }
    return {};
}

value directional_override(const value& self, arguments given)
{
    if (uiClassCommon* element = ui_element_in(self)) {
        // Turns degrees into one of four sides: 90 gives 1 and 270 gives 3. The mask wraps full
        // turns and negative angles, so 360 gives 4 and then 0, and -90 gives -1 and then 3.
        const int side = static_cast<int>(nearest_whole(argument(given, 0).number() / 90));
        element->directional_override[side & 3] = argument(given, 1);
    }
    return {};
}

// The arguments are two numbers for string_clip, the text, the font's name and a line height. The
// font's own setting is the fallback for the last.
value clip_text(const value&, arguments given)
{
    ui_font font = ui_font_of(ui_font_name(argument(given, 3)));
    font.line_height = argument(given, 4).number(font.line_height);
    return string_clip(argument(given, 0).number(), argument(given, 1).number(), text(given, 2), font);
}

value language_names(const value&, arguments)
{
    // The names come in the order of the record's members.
    auto names = make_ref<array>();
    for (const record::member& m : uiHost().languages()->members())
        names->push(m.name);
    return names;
}

// The setter is a template argument because the table holds plain function pointers, which can't
// carry a captured one. Each setter thus gets a function of its own.
template <void (*Set)(bool)> value debug_switch(const value&, arguments given)
{
    Set(argument(given, 0).truthy());
    return value();
}

// The bodies are plain function pointers, so a lambda here can't capture anything. What an entry
// needs comes from its arguments, from `self` or from the framework's current state.
constexpr ui_exposed_function framework_functions[] = {
    {"UiUsingMouse", [](const value&, arguments) -> value { return !uiHost().using_pad(); }},
    {"UiUsingGamepad", [](const value&, arguments) -> value { return uiHost().using_pad(); }},
    {"FocusMe", focus_me},
    {"DirectionalOverride", directional_override},

    {"Onion", [](const value&, arguments) -> value { return value(static_cast<record*>(uiOnionCurrent())); }},
    {"OnionLayer", [](const value&, arguments) -> value { return field_value(uiOnionCurrentLayer()); }},
    {"OnionLayerIsTop", [](const value&, arguments) -> value { return uiOnionCurrentLayerIsTop(); }},
    {"OnionLayerAddTop",
        [](const value&, arguments g) -> value { return field_value(onion().LayerAddTop(argument(g, 0), name(g, 1))); }},
    {"OnionLayerDelete",
        [](const value&, arguments g) -> value {
            // Without a name the layer at work is deleted. When no stack is at work nothing
            // happens; this entry doesn't turn to the game's stack as its neighbours do through
            // onion().
            if (uiClassOnion* current = uiOnionCurrent())
                current->LayerDelete(name(g, 0) ? name(g, 0) : uiOnionCurrentLayer());
            return {};
        }},
    {"OnionLayerDeleteCurrent",
        [](const value&, arguments) -> value {
            onion().LayerDelete(uiOnionCurrentLayer());
            return value();
        }},
    {"OnionLayerSensitivity",
        [](const value&, arguments g) -> value {
            // The second argument is read as a whole number.
            onion().LayerSensitivity(name(g, 0), argument(g, 1).whole());
            return value();
        }},
    {"OnionFind", find_in_layer},
    {"Tooltip", tooltip},
    {"UiOpen", [](const value&, arguments g) -> value { return field_value(uiDefaultOnion().LayerAddTop(argument(g, 0))); }},

    {"UiDebugShowPointer", debug_switch<uiDebugShowPointer>},
    {"UiDebugShowSkeleton", debug_switch<uiDebugShowSkeleton>},
    {"UiDebugRelaxedSprites", debug_switch<uiDebugRelaxedSprites>},
    {"UiDebugShowNavigation", debug_switch<uiDebugShowNavigation>},
    {"UiDebugShowFreeNav", debug_switch<uiDebugShowFreeNav>},
    {"DebugBreak",
        [](const value&, arguments) -> value {
            uiDebugBreak();
            return value();
        }},
    {"DebugLog",
        [](const value&, arguments g) -> value {
            // The parts are joined without a separator, so spaces have to be in the parts
            // themselves. Without arguments an empty line is logged.
            std::string line;
            for (const value& part : g)
                line += ui_text(part);
            uiTrace(line);
            return value();
        }},

    {"UiStringClip", clip_text},
    {"UiModAuthorIDIsValid", [](const value&, arguments g) -> value { return uiHost().may_own_mod(text(g, 0)); }},
    {"LanguageDataGetNames", language_names},
    {"LanguageGetData", [](const value&, arguments g) -> value { return uiHost().languages()->get(text(g, 0)); }},

    {"FileExecute", [](const value&, arguments g) -> value { return uiFileExecute(text(g, 0)); }},
    {"UiReplace",
        [](const value&, arguments g) -> value {
            // The element is looked up under the current root and held in a handle while the file
            // replaces its content.
            const ui_element element(&uiFind(uiCurrentRoot(), argument(g, 0)));
            element->ReplaceFromFile(text(g, 1));
            return value();
        }},
    {"UiFind", [](const value&, arguments g) -> value { return &uiFind(uiCurrentRoot(), argument(g, 0)); }},
    {"UiFindRelaxed", [](const value&, arguments g) -> value { return uiFindRelaxed(uiCurrentRoot(), argument(g, 0)); }},
    {"UiAddBoxType",
        [](const value&, arguments g) -> value {
            // A missing third argument means overwriting, as in the C++ function. The size is
            // tested first because g[2] exists only with three arguments.
            uiAddBoxType(text(g, 0), argument(g, 1), g.size() < 3 || g[2].truthy());
            return value();
        }},
    {"CallInherited", [](const value&, arguments) { return uiCallInherited(); }},
    {"UiClick",
        [](const value&, arguments g) -> value {
            // A first argument that is no element makes this do nothing.
            if (const ui_element element{ui_element_in(argument(g, 0))})
                uiClick(*element, argument(g, 1));
            return {};
        }},
    {"UiConsume",
        [](const value&, arguments g) -> value {
            // Outside a root there is no input to consume, so the call is ignored.
            if (uiClassRoot* root = uiCurrentRoot())
                uiInputButtonConsume(*root, name(g, 0));
            return {};
        }},

    {"GetPointerX", [](const value&, arguments) -> value { return uiPointer().x; }},
    {"GetPointerY", [](const value&, arguments) -> value { return uiPointer().y; }},
    {"GetPointerStartX", [](const value&, arguments) -> value { return uiPointerStart().x; }},
    {"GetPointerStartY", [](const value&, arguments) -> value { return uiPointerStart().y; }},
    {"GetCaptureLocalX", [](const value&, arguments) -> value { return uiPointerCapture().x; }},
    {"GetCaptureLocalY", [](const value&, arguments) -> value { return uiPointerCapture().y; }},
};

}

// Has to run before a screen that uses these names is compiled, because compiling looks them up in
// the same table.
void ui_add_framework_functions() { uiAddFunctions(framework_functions); }
