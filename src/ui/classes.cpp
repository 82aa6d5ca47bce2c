/*
 * Fills the tables in which scripts look up a class's properties and methods, and makes an element
 * when the class itself is called. Both tables go by the address of a name's text, not by its
 * letters.
 */
#include "ui/building.h"

namespace {

// One function for all elements of a class; the element is its self.
class element_method final : public function {
public:
    element_method(key name, ui_class::method_body body) : name_(name), body_(body) {}

    value call(const value& self, arguments given) override
    {
        const ui_element element(ui_element_in(self));
        // A self that holds no element gives undefined.
        return element ? body_(*element, given) : value();
    }
    std::string_view name() const override { return name_.view(); }

private:
    const key name_;
    const ui_class::method_body body_;
};

}

void ui_class::set_property(std::string_view name, property p) { properties_[key(name).text()] = p; }

void ui_class::set_method(std::string_view name, method_body body)
{
    methods_[key(name).text()] = make_ref<element_method>(key(name), body);
}

value ui_class::call(const value&, arguments) { return uiCreate(value(this)); }
