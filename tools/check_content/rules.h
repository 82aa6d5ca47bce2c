#pragma once
// Rules that say which words name something, and where it has to exist. Add
// a row when a new table of the game names things of another.

#include <span>
#include <string_view>

// Where names of a kind come from. Besides these, the records of game data are names of the kind USAGE, "item", and the members
// of a record of the kind "USAGE RECORD", "weather type".
enum class holder { json_members, csv_column, files };
struct source_rule {
    std::string_view kind;
    holder how;
    std::string_view where;   // below content/
    std::string_view detail;  // the member that holds the records ("" the file itself), the column, the files' ending
};

// A text in quotes in code, or any text or bare word in data and screens, names something of that kind when it begins and ends
// so. The first row that fits counts; an empty kind means that it names nothing.
struct word_rule {
    std::string_view begins, ends, kind;
};

// The first argument of a call to that function names something of that kind, in code and screens.
struct call_rule {
    std::string_view function, kind;
};

// A member of the records of a usage: "weapon.ammo"; "*" is any member or element.
struct field_rule {
    std::string_view usage, path, kind;
};

// Each name of that kind has a picture: the sprite that begins so and goes on with the name.
struct picture_rule {
    std::string_view kind, sprite;
};

// Words that mean "nothing" or name something of the program's own.
struct exception_rule {
    std::string_view kind, word;
};

std::span<const source_rule> source_rules();
std::span<const word_rule> word_rules();
std::span<const call_rule> call_rules();
std::span<const field_rule> field_rules();
std::span<const picture_rule> picture_rules();
std::span<const exception_rule> exception_rules();
