/*
 * Runs texts and values through the JSON parser and the compact and pretty writers and compares
 * the results as text. Reading is checked by writing the result out again, so those cases exercise
 * both directions at once. Failures are checked by their line and column, and by the content
 * staying undefined.
 */
#include "core/json.h"

#include <doctest/doctest.h>

#include <cmath>

TEST_CASE("compact JSON reads back as it was written")
{
    // clang-format off
    const char* texts[] = {
        R"({"b":1,"a":[true,false,null,0.1,-3,1e+300],"text":"\"\\\n\u0001é"})",
        R"([{"id":"a","n":1},{"id":"b","n":2},{"n":3,"id":"c"},{"id":"d","n":4,"more":{}}])",
        "[]", "{}", "7", "\"\"", "9007199254740991",
    };
    // clang-format on
    for (const std::string text : texts) {
        const auto read = json_parse(text);
        CHECK(read.error == "");
        CHECK(json_write_compact(read.content) == text);
    }
}

TEST_CASE("a repeated key keeps its last value, also where the record before had the same keys")
{
    // The 4 replaces the 3 but stays in the first position of "a", ahead of "b".
    CHECK(json_write_compact(json_parse(R"([{"a":1,"b":2},{"a":3,"a":4,"b":5}])").content) == R"([{"a":1,"b":2},{"a":4,"b":5}])");
    // The record that served as a pattern is replaced while its successor is read.
    CHECK(json_write_compact(json_parse(R"({"x":{"a":1},"x":{"a":2,"c":3},"y":{"a":5}})").content)
        == R"({"x":{"a":2,"c":3},"y":{"a":5}})");
}

TEST_CASE("errors name their place")
{
    // Lines and columns count from 1. For unfinished input the place is just past the end: "[1,2"
    // has four characters and fails at column 5. The é counts as one column here, though the check
    // below lets the column be off by one.
    struct {
        std::string text;
        int line, column;
    } cases[] = {
        {"", 1, 1},
        {"{\"a\":1,\n  b}", 2, 3},
        {"[1,2", 1, 5},
        {"[\"é\", x]", 1, 7},
        {"{} {}", 1, 4},
        {"[\"\xff\"]", 1, 3},
        {"nul", 1, 1},
    };
    for (const auto& c : cases) {
        const auto read = json_parse(c.text);
        CAPTURE(c.text);
        CHECK_FALSE(read.ok());
        CHECK(read.content.is_undefined());
        CHECK(read.line == c.line);
        CHECK(std::abs(read.column - c.column) <= 1);
    }
    // 256 nested arrays are the deepest accepted. The million brackets must come back as an error
    // too, not exhaust the stack.
    CHECK(json_parse(std::string(256, '[') + std::string(256, ']')).ok());
    CHECK_FALSE(json_parse(std::string(257, '[') + std::string(257, ']')).ok());
    CHECK_FALSE(json_parse(std::string(1'000'000, '[')).ok());
    CHECK(json_read("there is no such file").error_text() == "The file can't be read.");  // without a line
}

TEST_CASE("pretty JSON sorts members, indents with tabs and escapes keys")
{
    const auto r = make_ref<record>(std::initializer_list<std::pair<std::string_view, value>>{{"b", 0.1 + 0.2},
        {"a\"", make_ref<array>()}, {"list", make_ref<array>(std::initializer_list<value>{1, make_ref<record>()})}});
    CHECK(json_write_pretty(r) == "{\n\t\"a\\\"\" : [],\n\t\"b\" : 0.3,\n\t\"list\" : [\n\t\t1,\n\t\t{}\n\t]\n}");
}

TEST_CASE("what JSON can't hold becomes null")
{
    const auto r = make_ref<record>();
    r->set("self", r);
    r->set("nan", NAN);
    r->set("infinite", INFINITY);
    r->set("function", make_function("f", [](arguments) { return value(); }));
    CHECK(json_write_compact(r) == R"({"self":null,"nan":null,"infinite":null,"function":null})");
    // The record holds a reference to itself, so its count would never reach zero unless the ring
    // is broken by hand.
    r->clear();
}
