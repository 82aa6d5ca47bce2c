#pragma once
// The names by which screens know a class of elements: its own, and those of its properties and methods. They are listed once
// for the whole class.
//
//     class uiClassLamp : public uiClassCommon {
//     public:
//         static constexpr std::string_view class_name = "uiClassLamp";
//         static void list_members(ui_class& members)
//         {
//             uiClassCommon::list_members(members);        // a child names its parent's first
//             members.add<&uiClassLamp::brightness>("brightness");
//             members.bind<uiClassLamp>("lit", [](uiClassLamp& l) { return l.brightness > 0; },
//                                              [](uiClassLamp& l, const value& v) { l.brightness = v.truthy(); });
//             members.method<uiClassLamp>("Blink", [](uiClassLamp& l, arguments given) { return l.blink(argument(given,
//             0).whole()); });
//         }
//         double brightness = 1;
//     };
//     uiAddBoxType<uiClassLamp>("UiLamp");
//
// Names that no class lists become plain members of the one element that they are written to.

#include "core/find.h"
#include "core/value.h"
#include "engine/graphics/sprites.h"
#include "engine/world/fields.h"
#include "ui/callbacks.h"

#include <optional>
#include <string_view>
#include <unordered_map>

class uiClassCommon;
void ui_push_callback(uiClassCommon& element, ui_slot slot, const value& written);

inline value field_value(sprite_id v) { return v ? value(static_cast<asset_id>(v)) : value(); }
template <typename T> value field_value(const std::optional<T>& v) { return v ? field_value(*v) : value(); }
inline void read_field(const value& from, sprite_id& into)
{
    into = from.is_text() ? sprite_by_name(from.text()) : sprite_id(from.asset());
}
template <typename T> void read_field(const value& from, std::optional<T>& into)
{
    if (from.is_undefined())
        into.reset();
    else
        read_field(from, into.emplace());
}

// A class is a function too: calling it makes an element inside the one that is open.
class ui_class final : public function {
public:
    using getter = value (*)(uiClassCommon&);
    using setter = void (*)(uiClassCommon&, const value&);
    using method_body = value (*)(uiClassCommon&, arguments);
    // Either may be null. Such a read or write is a fatal error.
    struct property {
        getter get;
        setter set;
        bool is_field = false;  // when an element binds the name only for reading or only for writing, this still does the other
    };

    // A typed member under its name.
    template <auto Member> void add(std::string_view name)
    {
        []<typename Class, typename T>(ui_class& c, std::string_view name, T Class::*) {
            c.set_property(name,
                {[](uiClassCommon& e) { return field_value(static_cast<Class&>(e).*Member); },
                    [](uiClassCommon& e, const value& v) { read_field(v, static_cast<Class&>(e).*Member); }, true});
        }(*this, name, Member);
    }

    // `get(Class&)` and `set(Class&, const value&)`, without captures.
    template <typename Class, typename Get, typename Set> void bind(std::string_view name, Get, Set)
    {
        static_assert(std::is_empty_v<Get> && std::is_empty_v<Set>);
        set_property(name,
            {[](uiClassCommon& e) { return field_value(Get()(static_cast<Class&>(e))); },
                [](uiClassCommon& e, const value& v) { Set()(static_cast<Class&>(e), v); }});
    }
    template <typename Class, typename Get> void read_only(std::string_view name, Get)
    {
        static_assert(std::is_empty_v<Get>);
        set_property(name, {[](uiClassCommon& e) { return field_value(Get()(static_cast<Class&>(e))); }, nullptr});
    }
    template <typename Class, typename Set> void write_only(std::string_view name, Set)
    {
        static_assert(std::is_empty_v<Set>);
        set_property(name, {nullptr, [](uiClassCommon& e, const value& v) { Set()(static_cast<Class&>(e), v); }});
    }

    // Screens assign a function, which lies on top of the slot from then on.
    template <ui_slot Slot> void callback(std::string_view name)
    {
        set_property(name, {nullptr, [](uiClassCommon& e, const value& v) { ui_push_callback(e, Slot, v); }});
    }

    // `body(Class&, arguments)`: what scripts call as `element.Name(...)`.
    template <typename Class, typename Body> void method(std::string_view name, Body)
    {
        static_assert(std::is_empty_v<Body>);
        set_method(name, [](uiClassCommon& e, arguments given) -> value {
            if constexpr (std::is_void_v<std::invoke_result_t<Body, Class&, arguments>>) {
                Body()(static_cast<Class&>(e), given);
                return value();
            } else
                return field_value(Body()(static_cast<Class&>(e), given));
        });
    }

    void set_property(std::string_view name, property p);  // a child's replaces its parent's
    void set_method(std::string_view name, method_body body);

    const property* find(key name) const { return find_in(properties_, name.text()); }
    function* find_method(key name) const
    {
        const auto* found = find_in(methods_, name.text());
        return found ? found->get() : nullptr;
    }

    // The class of T, made at its first use.
    template <typename T> static ui_class& of()
    {
        // clang-format off
        static const ref<ui_class> the_class = [] {
            auto made = make_ref<ui_class>(T::class_name, []() -> uiClassCommon* { return new T; });
            T::list_members(*made);
            return made;
        }();
        // clang-format on
        return *the_class;
    }

    using maker = uiClassCommon* (*)();
    ui_class(std::string_view name, maker make) : make(make), name_(name) {}
    value call(const value& self, arguments given) override;
    std::string_view name() const override { return name_.view(); }

    const maker make;

private:
    key name_;
    std::unordered_map<const shared_text*, property> properties_;
    std::unordered_map<const shared_text*, ref<function>> methods_;
};
