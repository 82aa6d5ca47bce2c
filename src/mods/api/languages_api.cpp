/*
 * Lets scripts add languages and change the fonts of those they added. `create_language` checks
 * all of its arguments, builds one record and enters it in both `Mods_Languages` and the game's
 * table. The two setters find that record again by name and change it in place, so a language has
 * to be created before its fonts can be set. Failed checks throw `mod_misuse`, which the wrappers
 * in the function table turn into a report. `forget_languages` empties the mods' own table before
 * the mods are loaded again.
 */
#include "core/lifetime.h"
#include "foundation/helpers.h"
#include "foundation/language.h"
#include "mods/api/misuse.h"
#include "mods/mod_data.h"

namespace {

// What one of the font sizes gets by default: its size in pixels, its vertical shift and the
// distance between its lines.
struct font_slot {
    int size, y, linebreak_height;
};
// The position carries the meaning: the first row stands for the game's size 8, the last for 64.
// In each row the line distance is the size plus 5, such as 13 and 18. The signature of
// LanguageSetFontSizes repeats these sizes as text, so change both together.
constexpr font_slot usual_slots[language_font_slots] = {
    {13, 2, 18}, {15, 2, 20}, {18, 3, 23}, {27, 5, 32}, {36, 6, 41}, {68, 10, 73}};
// `largest_font` also limits the offsets, in both directions: x and y may be from -256 to 256.
constexpr double largest_font = 256, tallest_line = 512;

// The languages that mods have made, by name. The game's table of languages contains the same records.
run_state<record> Mods_Languages;

// Makes a new array at each call, so no two languages are given the same one.
value usual_sizes()
{
    const ref<array> sizes = make_ref<array>();
    for (const font_slot& slot : usual_slots)
        sizes->push(slot.size);
    return sizes;
}

value font_offset(double x, double y, double linebreak_height)
{
    return ref<record>(new record{{"x", x}, {"y", y}, {"linebreak_height", linebreak_height}});
}

// Only y and the line distance differ from the defaults of zero: the first entry is x 0, y 2,
// linebreak_height 18.
value usual_offsets()
{
    const ref<array> offsets = make_ref<array>();
    for (const font_slot& slot : usual_slots)
        offsets->push(font_offset(0, slot.y, slot.linebreak_height));
    return offsets;
}

// Returns the resolved path of a file that the language needs. `sort` appears twice in the
// message: for a CSV it reads "with a CSV file that does not exist, "<name>", missing CSV,
// <path>".
std::string file_of_language(key name, const value& path, std::string_view sort)
{
    const std::optional<std::string> file = mods_resolve_file(path.text());
    if (!file)
        throw mod_misuse{concat(
            "tried to create a language with a ", sort, " file that does not exist, \"", name, "\", missing ", sort, ", ", path)};
    return *file;
}

// Returns undefined also on success, while the setters return true.
value create_language(arguments given)
{
    const key name = required_id(argument(given, 0), "the name of a language");
    // Looks only at languages made by mods. The name of one of the game's own passes, which is how
    // a mod replaces it.
    if (Mods_Languages->has(name))
        throw mod_misuse{concat("tried to create a language that already exists, \"", name, "\"")};
    // Both files are resolved before anything is stored, so a missing file leaves the two tables
    // as they were.
    const std::string csv = file_of_language(name, argument(given, 2), "CSV");
    const std::string font = file_of_language(name, argument(given, 3), "font");
    const ref<record> language(new record{{"display_name", required_text(argument(given, 1), "the display name of a language")},
        {"csv", csv}, {"font", font}, {"font_sizes", usual_sizes()}, {"font_offset", usual_offsets()}});
    // Both tables get the same reference. With a copy in one of them, later calls of the setters
    // would not reach the game.
    Mods_Languages->set(name, language);
    language_add(name, language);
    return {};
}

// Finds a language for changing. A name that isn't a text becomes an empty id, which
// `create_language` never stores, so it ends in the same error as an unknown name. The game's own
// languages are not found here either.
record& language_of_a_mod(const value& name)
{
    record* const language = Mods_Languages->get(id_in(name)).as_record();
    if (!language)
        throw mod_misuse{concat("tried to modify a language that doesn't exists, \"", name, "\"")};
    return *language;
}

// Returns a reference into the array that `list` holds, so the caller has to keep that value alive
// while it loops. This is why both setters store the argument in `wanted` first.
const value_list& one_for_each_font(const value& list, std::string_view role)
{
    if (!list.is_array() || list.size() != language_font_slots)
        refuse_value(list, role, "a list of six");
    return list.as_array()->items;
}

// Without a list, or with undefined, the usual sizes are put back.
value set_font_sizes(arguments given)
{
    record& language = language_of_a_mod(argument(given, 0));
    const value wanted = argument_or(given, 1, usual_sizes());
    // The checked sizes go into a new array, which replaces the old one only after the loop. One
    // bad size, such as 0 or 300, therefore leaves all the earlier sizes in place.
    const ref<array> sizes = make_ref<array>();
    for (const value& size : one_for_each_font(wanted, "font sizes"))
        sizes->push(number_between(size, "a font size", 1, largest_font));
    language.set("font_sizes", sizes);
    return true;
}

value set_font_offsets(arguments given)
{
    record& language = language_of_a_mod(argument(given, 0));
    const value wanted = argument(given, 1);
    const ref<array> offsets = make_ref<array>();
    for (const value& offset : one_for_each_font(wanted, "font offsets")) {
        const double x = number_between(offset["x"], "the x of a font", -largest_font, largest_font);
        const double y = number_between(offset["y"], "the y of a font", -largest_font, largest_font);
        // Builds a new record from the three checked numbers, so other fields of the mod's struct
        // are not taken over.
        offsets->push(font_offset(x, y, number_between(offset["linebreak_height"], "a linebreak_height", 1, tallest_line)));
    }
    language.set("font_offset", offsets);
    return true;
}

// Without this, a mod that creates its language again after a reload would be refused because the
// name is taken.
void forget_languages() { Mods_Languages->clear(); }

// clang-format off
constexpr mod_function language_functions[] = {
    {"LanguageCreate(name, display_name, csv, font)", "Adds a language to the menu, or replaces the game's of that name. Both files lie in the mod's folder.", reporting_misuse<create_language>},
    {"LanguageSetFontSizes(name, sizes = [13, 15, 18, 27, 36, 68])", "The sizes in pixels that stand for the game's 8, 12, 16, 24, 32 and 64.", reporting_misuse<set_font_sizes>},
    {"LanguageSetFontOffsets(name, offsets)", "Six `{x, y, linebreak_height}`, one for each size: how far text is shifted, and the distance between lines.", reporting_misuse<set_font_offsets>},
};
// clang-format on

}

// `extern` is needed because a constexpr object is otherwise visible only in its own file, and
// mod_api.cpp refers to this one by name.
extern constexpr mod_api_family languages_api{"Languages",
    "Your texts can follow the player's language. `init.script` sees from the name of one of the game's items which it is: "
    "`ItemGetName(\"bandage\") == \"Бинт\"` is true in Russian. When he changes the language in the menu, your texts change at the next "
    "*Reload*.\n\n"
    "These functions add a whole language. The CSV has the columns Number, Descriptor and Text, like `ZU_vuvudad/texts/english.csv`. A row is skipped unless its number has "
    "five digits. What the file lacks is shown in English, and letters that the font lacks come from the game's. A change to the "
    "language in use shows when the player next selects it. The font is a .ttf, .otf or .otb file. To write like the game does, copy "
    "`content/fonts/morvast.otb` into the mod; it wants the sizes 8, 12, 16, 24, 32 and 64, and the offsets that English has in "
    "`gamedata/languages.json`.",
    language_functions, forget_languages};
