/*
 * Damages sound JSON documents at random and tests that the reader copes with the result.
 * broken_json() takes a document and changes it one to three times. json_survives() reads the
 * text, writes it and reads it again.
 */
#include "fuzz/json_mutation.h"

#include "core/json.h"

namespace {

// clang-format off
constexpr std::string_view documents[] = {
    R"({"data":{"pre_raid":{"Inventory":{"items":[{"item":"bread","quantity":2,"x":16.5,"mods":{}}]}}},"timestamp":"46000.5"})",
    R"([1, -0, 2.5e3, 1E-7, 123456789012345678901234567890, true, false, null, [], {}, [[["deep"]]]])",
    R"({"text": "\u00e9\ud83d\ude00\n\t\"\\\/", "": "", "twice": 1, "twice": 2})",
    "\xef\xbb\xbf{\r\n\t\"version\" : 0,\r\n\t\"name\" : \"\xd0\x97\xd0\xbe\xd0\xbd\xd0\xb0\"\r\n}",
};
// No piece may be empty, as change() repeats the first character of one.
constexpr std::string_view json_pieces[] = {
    "{", "}", "[", "]", ",", ":", "\"", "\\", "\\u", "\\ud800", "\\u0000", "-", ".", "e", "1e999", "0", "null", "tru", "\xff", "\xe2\x82",
};
// clang-format on

void change(std::string& text, random_source& random)
{
    // The end of the text is a valid place too: erase removes nothing there, and insert and
    // replace append.
    const auto at = static_cast<std::size_t>(random.whole(0, std::int64_t(text.size())));
    const std::string_view piece = *random.pick(json_pieces);
    switch (random.whole(0, 4)) {
    case 0: text.erase(at, random.whole(1, 8)); break;
    case 1: text.insert(at, piece); break;
    case 2: text.resize(at); break;
    case 3: text.insert(at, random.whole(1, 600), piece.front()); break;
    default: text.replace(at, 1, 1, static_cast<char>(random.whole(0, 255)));
    }
}

}

std::string broken_json(random_source& random)
{
    std::string text(*random.pick(documents));
    for (auto changes = random.whole(1, 3); changes > 0; --changes)
        change(text, random);
    return text;
}

bool json_survives(const std::string& text)
{
    const json_result first = json_parse(text);
    // Being refused is a fair outcome for broken text, but the error must name a line, counted
    // from 1.
    if (!first.ok())
        return first.line >= 1;
    const std::string written = json_write_compact(first.content);
    const json_result second = json_parse(written);
    // Compares the two written texts, not the input, whose spaces and number forms may differ.
    return second.ok() && json_write_compact(second.content) == written && json_parse(json_write_pretty(first.content)).ok();
}
