#pragma once
// A default, a bound or a preset's value in the tables of settings and of difficulty.

#include "core/value.h"

struct option_value {
    enum class type : std::uint8_t { none, number, toggle };

    constexpr option_value() = default;
    constexpr option_value(double number) : number(number), kind(type::number) {}
    constexpr option_value(int number) : option_value(static_cast<double>(number)) {}
    static constexpr option_value toggle(bool on)
    {
        option_value v(on ? 1 : 0);
        v.kind = type::toggle;
        return v;
    }

    constexpr explicit operator bool() const { return kind != type::none; }
    value as_value() const
    {
        if (kind == type::none)
            return {};
        return kind == type::toggle ? value(number > 0) : value(number);
    }

    double number = 0;
    type kind = type::none;
};

constexpr option_value on = option_value::toggle(true);
constexpr option_value off = option_value::toggle(false);
constexpr option_value unset{};

// Scripts and edited files can store anything. A value that is neither a number nor a switch counts as not stored.
inline bool is_option(const value& stored) { return stored.is_number() || stored.is_boolean(); }
