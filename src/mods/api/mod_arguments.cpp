/*
 * Turns the arguments of a script's call into C++ types. Each reader returns a usable value or
 * ends in `refuse_argument`, which raises an error in the script and doesn't return. The readers
 * of numbers build on `number_argument`, and those for the engine add limits through
 * `bounded_argument`.
 */
#include "mods/api/mod_arguments.h"

#include "foundation/helpers.h"
#include "mods/mod_warnings.h"
#include "script/host_calls.h"

void refuse_argument(arguments given, std::size_t index, std::string_view wanted)
{
    const value got = argument(given, index);
    // Numbers are shown themselves, other values by their type. Scripts see arguments counted from
    // 1, so index 0 is reported as argument 1.
    const std::string shown = got.is_number() ? to_text(got) : std::string(type_name(got));
    script_raise(concat("argument ", index + 1, " is not ", wanted, ", got '", shown, "'"));
}

double number_argument(arguments given, std::size_t index)
{
    // The index is tested first, since reading past the end would be undefined. Booleans pass as
    // numbers.
    if (index >= given.size() || !(given[index].is_number() || given[index].is_boolean()))
        refuse_argument(given, index, "a number");
    return given[index].number();
}

double bounded_argument(arguments given, std::size_t index)
{
    const double number = number_argument(given, index);
    // `std::clamp` would return NaN unchanged, and the cast in `whole_argument` would then be
    // undefined.
    return std::isnan(number) ? 0 : std::clamp(number, -largest_mod_number, largest_mod_number);
}

double bounded_argument(arguments given, std::size_t index, double otherwise)
{
    // `otherwise` is returned as it is, without the limits.
    return argument(given, index).is_undefined() ? otherwise : bounded_argument(given, index);
}

// Cuts off fractions towards zero: -2.7 becomes -2. The limit of 1e7 fits into an int.
int whole_argument(arguments given, std::size_t index) { return static_cast<int>(bounded_argument(given, index)); }

point point_argument(arguments given, std::size_t index)
{
    return {bounded_argument(given, index), bounded_argument(given, index + 1)};
}

// Drops the opacity that a colour with eight digits has above its three parts.
colour colour_argument(arguments given, std::size_t index)
{
    std::int64_t bits = 0;
    read_field(number_argument(given, index), bits);
    return static_cast<colour>(bits & 0xffffff);
}

sprite_id sprite_argument(arguments given, std::size_t index)
{
    const value named = argument(given, index);
    // Has to come before the check that the sprite exists, so that -1 can stand for none.
    if (named == value(-1))
        return no_sprite;
    const sprite_id sprite = named.is_number() ? sprite_id(named.whole(-1)) : sprite_id(named.asset());
    if (!sprite_exists(sprite))
        refuse_argument(given, index, "a sprite");
    return sprite;
}

array& array_argument(arguments given, std::size_t index)
{
    array* const list = argument(given, index).as_array();
    if (!list)
        refuse_argument(given, index, "an array");
    return *list;
}

record& record_argument(arguments given, std::size_t index)
{
    record* const fields = argument(given, index).as_record();
    if (!fields)
        refuse_argument(given, index, "a struct");
    return *fields;
}

value function_or_empty(const value& given)
{
    return given.is_undefined() ? value(make_function("", [](arguments) { return value(); })) : given;
}

void expect_function(arguments given, std::size_t index, std::optional<bool> earlier)
{
    if (index >= given.size() || given[index].is_function() || given[index].is_number())
        return;
    // With undefined, there is no warning if `earlier` is true, or if it is false and the mods
    // have loaded. If it is false during loading, or not given at all, the warning appears.
    const bool takes_away = earlier && (*earlier || mods_have_loaded());
    if (!given[index].is_undefined() || !takes_away)
        mods_warn(concat("argument ", index + 1, " is not a function, got '", type_name(given[index]), "'"));
}

std::string name_argument(arguments given, std::size_t index)
{
    const value name = argument(given, index);
    // Counts the length of the text as work of the script before the text is copied.
    script_count_work(name.text().size());
    return name.is_array() || name.is_record() ? std::string(type_name(name)) : to_text(name);
}
