/*
 * Fills and reads the table of names that screens use, and turns an element constructor into
 * something that a `build` block can call. Such a block calls the stored box_type first, which
 * opens an element and hands back a closing that remembers it. The call of that closing at the end
 * works on the shared stack of open elements. Looking up a type goes the other way, from the name
 * through its box_type to the class.
 */
#include "ui/environment.h"

#include "ui/building.h"
#include "ui/work.h"

#include <algorithm>

namespace {

// The function that a `build` block calls at its end. It closes the block's element, also when an error left others open in it.
class closing final : public function {
public:
    explicit closing(ui_element element) : element_(std::move(element)) {}

    value call(const value&, arguments) override
    {
        // The search runs from the top of the stack down. With A, B and C open and B to be closed,
        // `rend() - place` is 2, the count of B and what lies below it, so B is on top when
        // uiClose runs.
        const auto& open = ui().open;
        const auto place = std::find_if(open.rbegin(), open.rend(), [this](const ui_opened& o) { return o.element == element_; });
        if (place == open.rend())
            uiError("Box stack already empty - check number of open/close command matches");
        ui_open_scope::leave_above(open.rend() - place);
        return uiClose();
    }

private:
    ui_element element_;
};

// The function that a `build` block calls at its beginning.
class box_type final : public function {
public:
    box_type(key name, value constructor) : name_(name), constructor_(std::move(constructor)) {}

    value call(const value&, arguments) override
    {
        // An element left in `refilled` is built into again instead of a new one. Taking it also
        // clears it, so a `build` nested in this block creates its own.
        ui_element element = std::exchange(ui().refilled, {});
        if (!element)
            element = uiCreate(constructor_);
        uiOpenExisting(element);
        return make_ref<closing>(element);
    }
    std::string_view name() const override { return name_.view(); }
    const ui_class* made_class() const { return dynamic_cast<const ui_class*>(constructor_.as_function()); }

private:
    key name_;
    value constructor_;
};

std::string described(const value& v) { return v.is_function() ? std::string(v.as_function()->name()) : to_text(v); }

}

script_environment& uiScriptGetEnvironment() { return *ui().names; }

void uiAddBoxType(std::string_view name, const value& constructor, bool overwrite)
{
    script_environment& names = uiScriptGetEnvironment();
    if (const value* old = names.find(key(name))) {
        uiTrace(std::string("Warning! ") + (overwrite ? "Overwriting" : "Cannot overwrite") + " old box type \""
            + std::string(name) + "\" constructor " + described(*old) + " with constructor " + described(constructor)
            + (overwrite ? "" : ", overwrite permission denied"));
        if (!overwrite)
            return;
    }
    names.expose(name, make_ref<box_type>(key(name), constructor));
}

const ui_class* uiFindBoxType(std::string_view name)
{
    const value* known = uiScriptGetEnvironment().find(key(name));
    // The table holds plain functions too; for those the cast gives null.
    const auto* type = known ? dynamic_cast<const box_type*>(known->as_function()) : nullptr;
    return type ? type->made_class() : nullptr;
}

void uiAddFunction(std::string_view name, const value& function) { uiScriptGetEnvironment().expose(name, function); }

void uiAddFunctions(std::span<const ui_exposed_function> functions)
{
    for (const ui_exposed_function& f : functions)
        uiAddFunction(f.name, f.body);
}
