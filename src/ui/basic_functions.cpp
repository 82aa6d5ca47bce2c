// Functions for every screen: arithmetic, types, lists and drawing.

#include "core/files.h"
#include "engine/graphics/draw.h"
#include "engine/text/text_layout.h"
#include "ui/arguments.h"
#include "ui/environment.h"
#include "ui/work.h"

#include <algorithm>
#include <cmath>

namespace {

bool yes(arguments given, std::size_t place) { return argument(given, place).truthy(); }
colour tint(arguments given, std::size_t place) { return colour(argument(given, place).whole()); }

// read_field fills a variable that exists already, so this wraps it for use inside an argument
// list. The sprite has to be the first argument.
sprite_id sprite(arguments given)
{
    sprite_id id;
    read_field(argument(given, 0), id);
    return id;
}

// An array and a place in it, which may be its end.
array* list(arguments given) { return argument(given, 0).as_array(); }
// Limits a place to 0 up to the size, which stands for the end. In an array of three, 7 becomes 3
// and -2 becomes 0, so negative places don't count from the end.
std::ptrdiff_t place_in(const array& items, const value& place)
{
    return std::clamp<std::ptrdiff_t>(place.whole(), 0, items.size());
}

// Puts everything from the third argument on before the given place, in the same order: x and y at
// place 1 of [a, b, c] give [a, x, y, b, c]. The size check also makes given[1] and begin() + 2
// valid.
value insert(const value&, arguments given)
{
    if (array* items = list(given); items && given.size() > 2) {
        const value_list added(given.begin() + 2, given.end());
        items->items.insert(items->items.begin() + place_in(*items, given[1]), added.begin(), added.end());
    }
    return {};
}

value erase(const value&, arguments given)
{
    if (array* items = list(given)) {
        const auto first = items->items.begin() + place_in(*items, argument(given, 1));
        // The count is limited to what is left from the place on. In an array of four, place 2 and
        // count 5 remove the last two; a negative count removes none.
        items->items.erase(first, first + std::clamp<std::ptrdiff_t>(argument(given, 2).whole(), 0, items->items.end() - first));
    }
    return {};
}

value pop(const value&, arguments given)
{
    array* items = list(given);
    // back() and pop_back() need an element, so an empty array gives an empty value, as does an
    // argument that is no array.
    if (!items || items->items.empty())
        return {};
    value last = std::move(items->items.back());
    items->items.pop_back();
    return last;
}

// Pairs the name that a script uses with its function. None of them looks at its first parameter,
// the self. Clamp takes a value, the lower and the upper limit and applies the lower one last, so
// that one wins if the two are crossed: Clamp(5, 10, 3) gives 10. Sign gives 0 for zero, and
// IsNumeric accepts booleans too.
constexpr ui_exposed_function basic_functions[] = {
    {"Min", [](const value&, arguments g) -> value { return std::min(number(g, 0), number(g, 1)); }},
    {"Max", [](const value&, arguments g) -> value { return std::max(number(g, 0), number(g, 1)); }},
    {"Clamp", [](const value&, arguments g) -> value { return std::max(std::min(number(g, 0), number(g, 2)), number(g, 1)); }},
    {"Lerp", [](const value&, arguments g) -> value { return mix(number(g, 0), number(g, 1), number(g, 2)); }},
    {"Floor", [](const value&, arguments g) -> value { return std::floor(number(g, 0)); }},
    {"Ceil", [](const value&, arguments g) -> value { return std::ceil(number(g, 0)); }},
    {"Round", [](const value&, arguments g) -> value { return nearest_whole(number(g, 0)); }},
    {"Abs", [](const value&, arguments g) -> value { return std::abs(number(g, 0)); }},
    {"Sign", [](const value&, arguments g) -> value { return (number(g, 0) > 0) - (number(g, 0) < 0); }},
    {"String", [](const value&, arguments g) -> value { return to_text(argument(g, 0)); }},
    {"IsStruct", [](const value&, arguments g) -> value { return argument(g, 0).is_record(); }},
    {"IsArray", [](const value&, arguments g) -> value { return argument(g, 0).is_array(); }},
    {"IsString", [](const value&, arguments g) -> value { return argument(g, 0).is_text(); }},
    {"IsNumeric", [](const value&, arguments g) -> value { return argument(g, 0).is_number() || argument(g, 0).is_boolean(); }},

    {"ArrayLength", [](const value&, arguments g) -> value { return list(g) ? list(g)->size() : 0; }},
    {"ArrayPush",
        [](const value&, arguments g) -> value {
            // Finding an array means there is a first argument, so begin() + 1 is valid. If
            // nothing follows it, the range is empty and the array stays as it is.
            if (array* items = list(g))
                items->items.insert(items->items.end(), g.begin() + 1, g.end());
            return {};
        }},
    {"ArrayPop", pop},
    {"ArrayInsert", insert},
    {"ArrayDelete", erase},

    {"DrawRectangle",
        [](const value&, arguments g) -> value {
            draw_rectangle(number(g, 0), number(g, 1), number(g, 2), number(g, 3), yes(g, 4));
            return value();
        }},
    {"DrawCircle",
        [](const value&, arguments g) -> value {
            draw_circle({number(g, 0), number(g, 1)}, number(g, 2), yes(g, 3));
            return value();
        }},
    {"DrawText",
        [](const value&, arguments g) -> value {
            draw_text({number(g, 0), number(g, 1)}, to_text(argument(g, 2)));
            return value();
        }},
    {"DrawTextExt",
        [](const value&, arguments g) -> value {
            // The first three arguments are those of DrawText; options not named here keep their
            // defaults.
            const text_options layout{.separation = number(g, 3), .wrap_width = number(g, 4)};
            draw_text({number(g, 0), number(g, 1)}, to_text(argument(g, 2)), layout);
            return value();
        }},
    {"DrawSprite",
        [](const value&, arguments g) -> value {
            draw_sprite(sprite(g), number(g, 1), {number(g, 2), number(g, 3)});
            return value();
        }},
    {"DrawSpriteExt",
        [](const value&, arguments g) -> value {
            // The tint is argument 7 here but 6 in DrawSpriteStretchedExt, which takes one number
            // fewer before it.
            draw_sprite(sprite(g), number(g, 1), {number(g, 2), number(g, 3)}, number(g, 4), number(g, 5), number(g, 6),
                tint(g, 7), number(g, 8));
            return {};
        }},
    {"DrawSpriteStretched",
        [](const value&, arguments g) -> value {
            draw_sprite_stretched(sprite(g), number(g, 1), number(g, 2), number(g, 3), number(g, 4), number(g, 5));
            return value();
        }},
    {"DrawSpriteStretchedExt",
        [](const value&, arguments g) -> value {
            draw_sprite_stretched(
                sprite(g), number(g, 1), number(g, 2), number(g, 3), number(g, 4), number(g, 5), tint(g, 6), number(g, 7));
            return {};
        }},

    // Screens ask only about files of the game.
    {"FileExists",
        [](const value&, arguments g) -> value {
            // A path that can't be resolved inside the working root leaves `path` empty, and the
            // && then gives false without looking for a file.
            const auto path = resolve_inside(file_root_path(file_root::working), argument(g, 0).text());
            return path && file_exists(*path);
        }},
};

}

void ui_add_basic_functions() { uiAddFunctions(basic_functions); }
