// The layer stack as scripts see it: what `Onion()` gives them.

#include "core/find.h"
#include "ui/arguments.h"
#include "ui/work.h"

#include <algorithm>
#include <unordered_map>

namespace {

// `otherwise` is handed on as the fallback. The table gives modal for layers and input for
// tooltips.
int sensitivity(arguments given, std::size_t place, int otherwise) { return argument(given, place).whole(otherwise); }

using method = value (*)(uiClassOnion&, arguments);
// The body is a plain function pointer, which a lambda without captures converts to, so the whole
// table can be constexpr. A lambda that captures something would not fit in here.
struct named_method {
    const char* name;
    method body;
};

// The table passes each argument on explicitly, so the C++ default arguments in layers.h don't
// apply to scripts. A default that changes there has to be changed here too.
constexpr int input = ui_sensitivity::input, modal = ui_sensitivity::modal;

// Arguments are taken by position. Entries that return `&o` let a script chain calls, those that
// change a layer return an empty value, and those that add one return its name.
constexpr named_method methods[] = {
    {"toString", [](uiClassOnion& o, arguments) -> value { return o.toString(); }},
    {"LayerAdd",
        [](uiClassOnion& o, arguments g) {
            return field_value(o.LayerAdd(argument(g, 0), name(g, 1), number(g, 2), sensitivity(g, 3, modal)));
        }},
    {"LayerAddTop",
        [](uiClassOnion& o, arguments g) {
            // Sensitivity comes before the number here, the other way round than in LayerAdd. The
            // arguments (screen, "menu", 1, 5) mean sensitivity 1 and offset 5 here, but priority
            // 1 and sensitivity 5 there.
            return field_value(o.LayerAddTop(argument(g, 0), name(g, 1), sensitivity(g, 2, modal), number(g, 3)));
        }},
    {"LayerAddOver",
        [](uiClassOnion& o, arguments g) {
            return field_value(o.LayerAddOver(argument(g, 0), name(g, 1), name(g, 2), sensitivity(g, 3, modal)));
        }},
    {"TooltipEnsure",
        [](uiClassOnion& o, arguments g) {
            return field_value(o.TooltipEnsure(text(g, 0), name(g, 1), number(g, 2), sensitivity(g, 3, input)));
        }},
    {"TooltipEnsureTop",
        [](uiClassOnion& o, arguments g) {
            return field_value(o.TooltipEnsureTop(text(g, 0), name(g, 1), sensitivity(g, 2, input), number(g, 3)));
        }},
    {"TooltipEnsureOver",
        [](uiClassOnion& o, arguments g) {
            return field_value(o.TooltipEnsureOver(text(g, 0), name(g, 1), name(g, 2), sensitivity(g, 3, input)));
        }},
    {"OverwriteNext", [](uiClassOnion& o, arguments g) -> value { return &o.OverwriteNext(g.empty() || g[0].truthy()); }},
    {"OverwriteAlways", [](uiClassOnion& o, arguments g) -> value { return &o.OverwriteAlways(argument(g, 0).truthy()); }},
    {"LayerMove",
        [](uiClassOnion& o, arguments g) {
            o.LayerMove(name(g, 0), number(g, 1));
            return value();
        }},
    {"LayerMoveTop",
        [](uiClassOnion& o, arguments g) {
            o.LayerMoveTop(name(g, 0), number(g, 1));
            return value();
        }},
    {"LayerMoveOver",
        [](uiClassOnion& o, arguments g) {
            o.LayerMoveOver(name(g, 0), name(g, 1));
            return value();
        }},
    {"LayerSensitivity",
        [](uiClassOnion& o, arguments g) {
            o.LayerSensitivity(name(g, 0), sensitivity(g, 1, modal));
            return value();
        }},
    {"LayerDelete",
        [](uiClassOnion& o, arguments g) {
            o.LayerDelete(name(g, 0));
            return value();
        }},
    {"Clear",
        [](uiClassOnion& o, arguments) {
            o.Clear();
            return value();
        }},
    {"LayerExists", [](uiClassOnion& o, arguments g) -> value { return o.LayerExists(name(g, 0)); }},
    {"LayerFindName",
        [](uiClassOnion& o, arguments g) {
            // A value that is no root element becomes null in the cast. The stack holds no layer
            // with a null root, so the result is then an empty name.
            return field_value(o.LayerFindName(dynamic_cast<uiClassRoot*>(argument(g, 0).as_record())));
        }},
    {"GetLayerCount", [](uiClassOnion& o, arguments) -> value { return o.layers().size(); }},
    {"GetStruct", [](uiClassOnion& o, arguments g) -> value { return o.GetStruct(name(g, 0)); }},
    {"GetPriority",
        [](uiClassOnion& o, arguments g) {
            // A missing layer gives an empty value, so a script may ask without checking
            // LayerExists first. The calls that move a layer stop with an error instead.
            const auto* l = o.GetLayer(name(g, 0));
            return l ? value(l->priority) : value();
        }},
    {"GetSensitivity",
        [](uiClassOnion& o, arguments g) {
            const auto* l = o.GetLayer(name(g, 0));
            return l ? value(l->sensitivity) : value();
        }},
    {"HasInputReceiver", [](uiClassOnion& o, arguments) -> value { return o.HasInputReceiver(); }},
    {"HasModal", [](uiClassOnion& o, arguments) -> value { return o.HasModal(); }},
    {"InputGetMode", [](uiClassOnion& o, arguments) -> value { return o.directional() ? "directional" : "pointer"; }},
    {"GetTopLayer", [](uiClassOnion& o, arguments) { return o.GetTopLayer() ? value(o.GetTopLayer()) : value(); }},
    {"GetIndex",
        [](uiClassOnion& o, arguments g) {
            // The index counts from the top, so 0 is the topmost layer. GetLayer gives null for a
            // missing name, which matches no entry, and the search then ends at end().
            const auto found = std::ranges::find(o.layers(), o.GetLayer(name(g, 0)), &ui_layer::get);
            return found == o.layers().end() ? value() : value(found - o.layers().begin());
        }},
    {"SetLTRB", [](uiClassOnion& o, arguments) -> value { return &o; }},  // does nothing: a stack has no rectangle
    {"InputPointer", [](uiClassOnion& o, arguments g) -> value { return &o.InputPointer(number(g, 0), number(g, 1)); }},
    {"InputDirection",
        [](uiClassOnion& o, arguments g) -> value {
            const bool again = argument(g, 2).truthy(), skip_group = argument(g, 4).truthy();
            return &o.InputDirection(number(g, 0), number(g, 1), again, argument(g, 3).number(0.3), skip_group);
        }},
    {"InputButtonTarget",
        [](uiClassOnion& o, arguments g) -> value { return &o.InputButtonTarget(name(g, 0), argument(g, 1).truthy()); }},
    {"InputButtonCast",
        [](uiClassOnion& o, arguments g) -> value { return &o.InputButtonCast(name(g, 0), argument(g, 1).truthy()); }},
    {"InputSetMode",
        [](uiClassOnion& o, arguments g) {
            // Any text other than "directional" selects the pointer.
            o.InputSetMode(text(g, 0) == "directional");
            return value();
        }},
    // When the stack is at work already, these do nothing: it would run the caller again, without end.
    {"Step",
        [](uiClassOnion& o, arguments) {
            // Step, StepNewLayers and Draw each put their stack in ui().onion, so this test covers
            // callbacks from all three. Only the same stack is refused; a callback can still step
            // another one.
            if (uiOnionCurrent() != &o)
                o.Step();
            return value();
        }},
    {"Draw",
        [](uiClassOnion& o, arguments) {
            if (uiOnionCurrent() != &o)
                o.Draw();
            return value();
        }},
};

// The map compares the address of a key's shared text, not its characters, so a lookup relies on
// equal names sharing one text. If two entries had the same name, the later one would win.
std::unordered_map<const shared_text*, ref<function>> make_functions()
{
    std::unordered_map<const shared_text*, ref<function>> functions;
    for (const named_method& m : methods)
        functions[key(m.name).text()] = make_function(m.name, [body = m.body](const value& self, arguments given) {
            // The stack comes from `self` at the call, not from the lookup, so one function serves
            // all stacks. Called on something else, the cast gives null and the result is an empty
            // value. The ref holds on to the stack while the body runs.
            const ref<uiClassOnion> onion(dynamic_cast<uiClassOnion*>(self.as_record()));
            return onion ? body(*onion, given) : value();
        });
    return functions;
}

}

bool uiClassOnion::read_method(key name, value& result)
{
    // Built on the first lookup and then shared by all stacks for the rest of the program.
    static const auto functions = make_functions();
    const auto* found = find_in(functions, name.text());
    if (!found)
        return false;
    // `result` is written only when the name is known; on false the caller's value is unchanged.
    result = *found;
    return true;
}
