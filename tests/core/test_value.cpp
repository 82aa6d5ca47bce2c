/*
 * Pins down how script values behave: equality, text forms, member order in records, weak
 * references, deep copying, merging and release. Records and arrays are shared through counted
 * references, so several cases turn on identity and on who still holds an object. Cases that build
 * rings of records take them apart again at their end.
 */
#include "core/value.h"

#include <doctest/doctest.h>

#include <cmath>

TEST_CASE("equality follows the rules of scripts and saves")
{
    const auto shared = make_ref<record>();
    // Numbers are equal within a small tolerance that lies between 0.000001 and 0.0001 for values
    // near 1. Booleans compare with numbers but not with text, and records compare by identity, so
    // two empty ones differ. Two infinities need care, because their difference is NaN and would
    // fail a tolerance test.
    struct {
        value a, b;
        bool equal;
    } cases[] = {
        {1, 1.000001, true},
        {1, 1.0001, false},
        {true, 1, true},
        {false, 0, true},
        {true, "1", false},
        {"a", "a", true},
        {value(), value(), true},
        {value(), 0, false},
        {shared, shared, true},
        {make_ref<record>(), make_ref<record>(), false},
        {INFINITY, INFINITY, true},
        {NAN, NAN, false},
    };
    for (const auto& c : cases) {
        CAPTURE(to_text(c.a));
        CAPTURE(to_text(c.b));
        CHECK((c.a == c.b) == c.equal);
    }
}

TEST_CASE("text forms")
{
    CHECK(value(key()).is_undefined());
    // Whole numbers are written without decimals and 0.5 with two. Text stands bare on its own but
    // is quoted inside an array.
    struct {
        value v;
        const char* text;
    } cases[] = {
        {3, "3"},
        {0.5, "0.50"},
        {-0.0, "0"},
        {1e15, "1000000000000000"},
        {true, "1"},
        {"as it is", "as it is"},
        {value(), "undefined"},
        {make_ref<array>(std::initializer_list<value>{1, "two"}), "[1,\"two\"]"},
    };
    for (const auto& c : cases)
        CHECK(to_text(c.v) == c.text);
}

TEST_CASE("records keep order, tell absent from undefined, and find members at any size")
{
    record r;
    for (int i = 0; i < 100; ++i)
        r.set("member " + std::to_string(i), i);
    // Setting undefined keeps the member, so 99 of the 100 remain after the single erase, and
    // index 50 then holds "member 51".
    r.set("member 7", value());
    CHECK(r.erase("member 50"));
    CHECK_FALSE(r.erase("member 50"));

    CHECK(r.size() == 99);
    CHECK(r.has("member 7"));
    CHECK_FALSE(r.has("member 50"));
    CHECK(r.get("member 99").number() == 99);
    CHECK(r.members()[50].name.view() == "member 51");
}

TEST_CASE("weak references see the end of what they watch")
{
    auto r = make_ref<record>();
    const weak<record> w(r), copy = w;
    CHECK(w.get() == r.get());
    // This was the only strong reference; the two weak ones don't keep the record alive.
    r = nullptr;
    CHECK_FALSE(w.alive());
    CHECK_FALSE(copy.lock());
}

TEST_CASE("deep copies keep what is shared and what goes round")
{
    const auto inner = make_ref<record>();
    const auto outer = make_ref<record>();
    outer->set("one", inner);
    outer->set("two", inner);
    inner->set("back", outer);

    const value copied = deep_copy(outer);
    CHECK_FALSE(copied == value(outer));
    CHECK(copied["one"] == copied["two"]);
    CHECK(copied["one"]["back"] == copied);
    // Original and copy each form a ring of their own, so both have to be broken before their
    // records can be released.
    inner->clear();
    copied["one"].as_record()->clear();
}

TEST_CASE("merging goes into records and replaces all else")
{
    record into{
        {"keep", 1}, {"part", make_ref<record>(std::initializer_list<std::pair<std::string_view, value>>{{"a", 1}, {"b", 2}})}};
    const record from{
        {"part", make_ref<record>(std::initializer_list<std::pair<std::string_view, value>>{{"b", 3}})}, {"new", "x"}};
    deep_merge(into, from);
    CHECK(to_text(into.get("part")) == R"({"a":1,"b":3})");
    CHECK(into.get("keep").number() == 1);
    CHECK(into.get("new").text() == "x");
}

TEST_CASE("a chain of a million records falls without using the stack")
{
    value chain;
    for (int i = 0; i < 1'000'000; ++i)
        chain = make_ref<array>(std::initializer_list<value>{chain});
    // Dropping the outermost array releases the one inside it, and so on down; done by plain
    // recursion, that would nest a million calls.
    chain = value();
    CHECK(chain.is_undefined());
}
