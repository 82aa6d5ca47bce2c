/*
 * Gives scripts their basic tools for texts, arrays and structs, and for showing messages. Arrays
 * and structs are changed in place, so the script sees the result in the object that it passed.
 * Where the cost grows with the input, functions report it through `script_count_work`, and memory
 * through `script_need_memory` before the array grows. The message streak is the only state here
 * that lasts from one call to the next.
 */
#include "mods/api/mod_api.h"

#include "core/clock.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "core/text.h"
#include "core/value_memory.h"
#include "engine/system/system.h"
#include "engine/world/frame.h"
#include "foundation/helpers.h"
#include "mods/api/mod_arguments.h"
#include "script/host_calls.h"
#include "script/waiting.h"

namespace {

std::string text_of(arguments given)
{
    // Takes a value of any type. The work is counted afterwards, because the length is only known
    // once the text exists.
    std::string text = to_text(argument(given, 0));
    script_count_work(text.size());
    return text;
}

// Limits the message boxes that follow each other closely. The player has to close each one, so a loop or a step script that
// shows them all the time would block the game.
struct message_streak {
    static constexpr int most_boxes = 20;
    static constexpr std::uint64_t frames_of_quiet = frames_a_second;

    bool allows_another()
    {
        // The exchange stores the current frame on every call, also on one that is refused. The
        // quiet is therefore measured from the last attempt and not from the last box shown: a
        // script that keeps asking in every frame stays blocked.
        const bool was_quiet = frame_number() - std::exchange(last_frame, frame_number()) >= frames_of_quiet;
        // The cap keeps the counter from growing without end. The 20th box gives 20 and is
        // allowed, the next gives 21 and is refused, and from then on min(21, 20) + 1 stays at 21
        // until a quiet second sets it back to 1.
        boxes = was_quiet ? 1 : std::min(boxes, most_boxes) + 1;
        return boxes <= most_boxes;
    }

    // The frame of the last attempt. That it starts at 0 does no harm: the first call counts as
    // box 1, whether or not it seems quiet.
    std::uint64_t last_frame = 0;
    int boxes = 0;
};
run_state<message_streak> streak;

value show_message(const value&, arguments given)
{
    // Asking already counts as a box, so it must be asked just once for each message.
    if (streak->allows_another())
        script_while_waiting([&] { message_box(text_of(given)); });
    else
        trace(text_of(given));
    return {};
}

value show_debug_message(const value&, arguments given)
{
    debug_output(text_of(given));
    return {};
}

value as_text(const value&, arguments given)
{
    const std::string text = text_of(given);
    script_need_memory(text.size());
    return text;
}

value as_number(const value&, arguments given)
{
    const value written = argument(given, 0);
    // A value that isn't a text has to be a number already, and is returned unchanged.
    if (!written.is_text())
        return number_argument(given, 0);
    // NaN as the fallback tells a text without a number from one that says 0.
    const double number = parse_number(written.text(), NAN);
    if (std::isnan(number))
        refuse_argument(given, 0, "a text that holds a number");
    return number;
}

value first_character(const value&, arguments given)
{
    const std::string text = text_of(given);
    std::size_t position = 0;
    // An empty text gives 0. Otherwise only the first character is decoded, so "East" gives 69,
    // the same as "E".
    return text.empty() ? 0 : static_cast<int>(next_character(text, position));
}

void make_room(array& list, std::size_t length)
{
    // Asks for memory only when the array would outgrow its capacity, and then for at least double
    // its size, since it may grow by more than is needed. With 100 elements and a capacity of 100,
    // one more asks for room for 200. It reserves nothing itself.
    if (length > list.items.capacity())
        script_need_memory(std::max(length, 2 * list.size()) * sizeof(value));
}

value array_length(const value&, arguments given) { return array_argument(given, 0).size(); }

value array_push(const value&, arguments given)
{
    array& list = array_argument(given, 0);
    // The first argument is the array itself, hence the 1 less.
    make_room(list, list.size() + given.size() - 1);
    list.items.insert(list.end(), given.begin() + 1, given.end());
    return {};
}

value array_delete(const value&, arguments given)
{
    array& list = array_argument(given, 0);
    const auto length = static_cast<std::ptrdiff_t>(list.size());
    const std::ptrdiff_t index = whole_argument(given, 1);
    // Both ends are clamped to the array. With 5 elements, index 3 and count 10 remove the last
    // two; index -1 and count 2 remove only the first, because the range from -1 to 1 is cut off
    // at 0. A negative count removes nothing.
    const std::ptrdiff_t first = std::clamp<std::ptrdiff_t>(index, 0, length);
    const std::ptrdiff_t end = std::clamp<std::ptrdiff_t>(index + whole_argument(given, 2), first, length);
    // Counts everything from the first removed element on, since the elements behind the gap have
    // to move up.
    script_count_work((length - first) * sizeof(value));
    list.items.erase(list.begin() + first, list.begin() + end);
    return {};
}

value array_first(const value&, arguments given) { return array_argument(given, 0).at(0); }

value array_last(const value&, arguments given)
{
    const array& list = array_argument(given, 0);
    // `back()` must not be called on an empty vector.
    return list.items.empty() ? value() : list.items.back();
}

value array_resize(const value&, arguments given)
{
    array& list = array_argument(given, 0);
    const double wanted = number_argument(given, 1);
    // Written as a negated range so that NaN, which fails every comparison, is refused too. The
    // cast below needs a number in range; it cuts 2.7 down to 2.
    if (!(wanted >= 0 && wanted <= largest_mod_number))
        refuse_argument(given, 1, "a length that an array can have");
    const auto length = static_cast<std::size_t>(wanted);
    make_room(list, length);
    // Only the difference costs work, in either direction: from 10 to 4 elements it is 6, just as
    // from 4 to 10.
    script_count_work((std::max(length, list.size()) - std::min(length, list.size())) * sizeof(value));
    list.items.resize(length, 0);
    return {};
}

value array_contains(const value&, arguments given)
{
    const array& list = array_argument(given, 0);
    // Charges for the whole array, even if the value is found early.
    script_count_work(list.size() * sizeof(value));
    return array_contains_our(list, argument(given, 1));
}

// Reads a field of a record. It doesn't create a key for an unknown name, because keys are never freed.
std::optional<value> find_field(arguments given)
{
    record* const fields = argument(given, 0).as_record();
    // Read before the struct is checked, so the name is examined even when the first argument is
    // no struct.
    const std::string name = name_argument(given, 1);
    if (!fields || !is_known_key(name))
        return std::nullopt;
    const key field(name);
    // A record that computes members is asked first. Its stored fields count only when it doesn't
    // answer for this name.
    if (value computed; fields->computes_members() && fields->read_member(field, computed))
        return computed;
    // A field that holds `undefined` still counts as found: `struct_exists` gives true for it,
    // while `struct_get` can't tell it from a missing one.
    return fields->has(field) ? std::optional(fields->get(field)) : std::nullopt;
}

value struct_get(const value&, arguments given) { return find_field(given).value_or(value()); }
value struct_exists(const value&, arguments given) { return find_field(given).has_value(); }

value struct_set(const value&, arguments given)
{
    record& fields = record_argument(given, 0);
    // Unlike a read, this may create a key, as the name is about to be stored.
    const key field(name_argument(given, 1));
    if (!fields.computes_members() || !fields.write_member(field, argument(given, 2)))
        fields.set(field, argument(given, 2));
    return {};
}

value struct_remove(const value&, arguments given)
{
    record& fields = record_argument(given, 0);
    script_count_work(fields.size() * sizeof(record::member));
    // A name that was never made a key can't be a field of any record, so there is nothing to
    // erase.
    if (const std::string name = name_argument(given, 1); is_known_key(name))
        fields.erase(name);
    return {};
}

value struct_names(const value&, arguments given)
{
    const record& fields = record_argument(given, 0);
    auto names = make_ref<array>();
    make_room(*names, fields.size());
    script_count_work(fields.size() * sizeof(value));
    for (const record::member& field : fields.members())
        names->push(field.name);
    return names;
}

// clang-format off
constexpr mod_function value_functions[] = {
    {"ShowMessage(text)", "Shows the text in a window. The game waits until the player closes it. After 20 without a second of quiet, the texts only go to the log.", show_message},
    {"ShowDebugMessage(text)", "Writes the text as one line to the debug output.", show_debug_message},
    {"String(value)", "The value as text. A number that isn't whole gets two decimals.", as_text},
    {"Real(text)", "The number that the text begins with. An error when it holds none.", as_number},
    {"Ord(text)", "The code of the text's first character. `Ord(\"E\")` is the E key.", first_character},
    {"ArrayLength(array)", "The number of elements.", array_length},
    {"ArrayPush(array, value, ...)", "Appends the values.", array_push},
    {"ArrayDelete(array, index, count)", "Removes so many elements from the index on.", array_delete},
    {"ArrayFirst(array)", "The first element; `undefined` of an empty array.", array_first},
    {"ArrayLast(array)", "The last element; `undefined` of an empty array.", array_last},
    {"ArrayResize(array, length)", "Gives the array that length. New elements are 0.", array_resize},
    {"ArrayContains(array, value)", "True when an element equals the value.", array_contains},
    {"StructGet(struct, name)", "The field of that name; `undefined` without one, and for anything but a struct.", struct_get},
    {"StructExists(struct, name)", "True when the struct has a field of that name.", struct_exists},
    {"StructSet(struct, name, value)", "Sets the field of that name.", struct_set},
    {"StructRemove(struct, name)", "Removes the field of that name.", struct_remove},
    {"StructGetNames(struct)", "A new array with the names of the struct's fields.", struct_names},
};
// clang-format on

}

extern constexpr mod_api_family values_api{
    "Texts, arrays and structs", "An argument of the wrong type is an error of the script, and ends its call.", value_functions};
