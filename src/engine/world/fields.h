#pragma once
// The fields that scripts see by name. A class lists its typed members once; all other names are kept in
// the instance's spill record.
//
//     static void list_fields(field_table& fields)
//     {
//         npc::list_fields(fields);                   // a child names its parent's first
//         fields.add("hp", &wolf::hp);
//         fields.compute<wolf>("pack_size", [](const wolf& w) { return w.pack.size(); });
//     }

#include "core/value.h"

#include <cmath>
#include <functional>
#include <limits>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>

class instance;

// These functions turn a member into a value and back. Types of the game have their overloads beside the type.
inline value field_value(const value& v) { return v; }
inline value field_value(const std::string& v) { return value(v); }
inline value field_value(key v) { return value(v); }
inline value field_value(asset_id v) { return v.index >= 0 ? value(v) : value(-1); }  // scripts see "none" as -1
inline value field_value(instance_id v) { return v.id ? value(v) : value(-1); }
template <typename T>
requires std::is_arithmetic_v<T> value field_value(T v) { return value(v); }
template <typename T>
requires std::is_enum_v<T> value field_value(T v) { return value(static_cast<int>(v)); }
template <typename T> value field_value(const ref<T>& v) { return value(v); }

inline void read_field(const value& from, value& into) { into = from; }
inline void read_field(const value& from, std::string& into) { into = std::string(from.text()); }
inline void read_field(const value& from, key& into) { into = from.is_text() ? key(from.as_text()) : key(); }
inline void read_field(const value& from, asset_id& into) { into = from.asset(); }
inline void read_field(const value& from, instance_id& into) { into = from.instance(); }
inline void read_field(const value& from, bool& into) { into = from.truthy(); }
inline void read_field(const value& from, double& into) { into = from.number(); }
inline void read_field(const value& from, float& into) { into = static_cast<float>(from.number()); }
// Cut toward zero and kept inside T.
template <typename T>
requires std::is_integral_v<T>
void read_field(const value& from, T& into)
{
    constexpr T least = std::numeric_limits<T>::min(), most = std::numeric_limits<T>::max();
    const double n = from.number();
    into = n >= double(most) ? most : n > double(least) ? static_cast<T>(n) : std::isnan(n) ? T() : least;
}
template <typename T>
requires std::is_enum_v<T>
void read_field(const value& from, T& into) { into = static_cast<T>(from.whole()); }
inline void read_field(const value& from, ref<record>& into) { into = ref<record>(from.as_record()); }
inline void read_field(const value& from, ref<array>& into) { into = ref<array>(from.as_array()); }
inline void read_field(const value& from, ref<function>& into) { into = ref<function>(from.as_function()); }

class field_table {
public:
    using getter = std::function<value(const instance&)>;
    using setter = std::function<void(instance&, const value&)>;
    struct field {
        getter get;
        setter set;  // may be empty: writes are dropped then
    };

    template <typename Class, typename Member> void add(std::string_view name, Member Class::*member)
    {
        add_field(name,
            {[member](const instance& i) { return field_value(static_cast<const Class&>(i).*member); },
                [member](instance& i, const value& v) { read_field(v, static_cast<Class&>(i).*member); }});
    }

    // Adds a field that `get(const Class&)` computes. Without `set(Class&, const value&)` scripts can only read it.
    template <typename Class, typename Get> void compute(std::string_view name, Get get)
    {
        add_field(name, {[get](const instance& i) { return field_value(get(static_cast<const Class&>(i))); }, {}});
    }
    template <typename Class, typename Get, typename Set> void compute(std::string_view name, Get get, Set set)
    {
        add_field(name,
            {[get](const instance& i) { return field_value(get(static_cast<const Class&>(i))); },
                [set](instance& i, const value& v) { set(static_cast<Class&>(i), v); }});
    }

    const field* find(key name) const;
    const std::unordered_map<const shared_text*, field>& all() const { return fields_; }

private:
    void add_field(std::string_view name, field f);  // a child's replaces its parent's
    std::unordered_map<const shared_text*, field> fields_;
};

// These look for the name in the fields of the class, then in the built-in ones, then in the spill record. A missing field
// reads as undefined. When the instance is gone, reads give undefined and writes are dropped. When it sleeps, both work.
value get_field(instance_id of, key name);
void set_field(instance_id of, key name, const value& v);
bool has_field(instance_id of, key name);
