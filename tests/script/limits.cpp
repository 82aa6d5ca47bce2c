/*
 * Checks that runaway scripts are stopped by the limits on time, call depth, source nesting, text
 * and array size, and memory. Scripts go through run_script, whose text is either the value or the
 * error. The cases about time swap in a manual clock through test_clock, so the outcome does not
 * hang on the speed of the machine.
 */
#include "run_script.h"

#include "core/clock.h"
#include "core/json.h"
#include "core/log.h"
#include "core/value_memory.h"

#include <memory>

namespace {

// Puts a manual clock in place of the game clock while it lives. The order of the members matters:
// clock must be made first, because the initializer of before installs it and keeps the earlier
// clock for the destructor to put back.
struct test_clock {
    std::shared_ptr<manual_clock> clock = std::make_shared<manual_clock>();
    std::shared_ptr<time_source> before = set_game_clock(clock);
    ~test_clock() { set_game_clock(before); }
};

}

TEST_CASE("endless loops and recursion end with an error")
{
    test_clock t;
    // The manual clock counts microseconds, so each reading moves it by 5 ms and about 200
    // readings use up 1000 ms.
    t.clock->per_reading = 5000;
    CHECK(run_script("while true {}", test_environment(mod_dialect)) == "process exceeded allowed time of 1000 ms");
    CHECK(run_script("while true {}", test_environment(screen_dialect)) == "process exceeded allowed time of 100000 ms");
    CHECK(run_script("let i = 0 while true { while i < 10 { i += 1 } continue }", test_environment(mod_dialect))
        == "process exceeded allowed time of 1000 ms");
    // With the clock standing still, time can't run out first, and these recursions have to end at
    // the depth limit. They recurse directly, inside an operand, through a native function and
    // inside an array or index.
    t.clock->per_reading = 0;
    for (const char* text : {"f = function { f() } f()", "f = function (n) { 1 + f(n + 1) } f(1)", "f = function { Call(f) } f()",
             "r = {} f = function { [f()] } r[f()]"}) {
        CAPTURE(std::string(text));
        const auto names = test_environment(mod_dialect);
        names->expose("Call", make_function("Call", [](arguments given) { return given[0].as_function()->call({}, {}); }));
        CHECK(run_script(text, names).find("calls nested too deeply") != std::string::npos);
    }
}

TEST_CASE("time counts for each function from its outermost running call")
{
    test_clock t;
    const auto names = test_environment(mod_dialect);
    // Wait takes milliseconds, hence the factor 1000.
    names->expose("Wait", make_function("Wait", [&](arguments given) -> value {
        t.clock->time += given[0].number() * 1000;
        return {};
    }));
    // No loop turn or recursion of any single function comes more than a second after it began.
    CHECK(run_script("f = function { let i = 0 while i < 90 { Wait(10) i += 1 } 1 } f() + f() + f()", names) == "3");
    // A single wait of 60 s passes, since the loop ends without another turn. Likewise the three
    // calls above take 900 ms each, 2700 ms together, but each call of f is timed from its own
    // start.
    CHECK(run_script("let shown = false while !shown { Wait(60000) shown = true } shown", names) == "1");
    CHECK(run_script("let i = 0 while i < 300 { Wait(10) i += 1 }", names) == "process exceeded allowed time of 1000 ms");
    // Each call of f takes only 50 ms, but the loop around the calls belongs to the file's own
    // function, which would run for 100 * 50 = 5000 ms.
    CHECK(run_script("f = function { let i = 0 while i < 50 { Wait(1) i += 1 } } let n = 0 while n < 100 { f() n += 1 }", names)
        == "process exceeded allowed time of 1000 ms");
}

TEST_CASE("texts, arrays and nesting have limits")
{
    const test_clock standing_still;  // on a busy machine the limit of time would come first
    const auto names = test_environment(mod_dialect);
    CHECK(run_script("let s = \"abcdefgh\" while true { s = s + s }", names).find("text too long") != std::string::npos);
    CHECK(run_script("let a = [] a[100000000] = 1", names).find("has no such place") != std::string::npos);
    const auto repeat = [](const char* text, int times) {
        std::string all;
        while (times-- > 0)
            all += text;
        return all;
    };
    // None of these openings is ever completed, so the depth error has to come before the parser
    // reaches the end and misses a closing bracket.
    for (const char* opening :
        {"(", "[", "{a: ", "f(", "do {", "if a {} else {", "a = ", "function {", "a[", "1 + (", "match a { case "}) {
        CAPTURE(std::string(opening));
        CHECK(run_script(repeat(opening, 50000), names).find("nested too deeply") != std::string::npos);
    }
    // No brackets are needed to nest: each link builds on the expression before it.
    for (const char* link : {" +\n1", ".a\n", "()\n", " or\n1"})
        CHECK(run_script("a" + repeat(link, 50000), names).find("nested too deeply") != std::string::npos);
    // Long is not deep: a ladder of 2000 branches and a list of 5000 elements must pass. The line
    // breaks keep columns small, as a column of 4096 is refused.
    CHECK(run_script("let n = 7 " + repeat("if n == 1 { 1 } else\n", 2000) + "{ 2 }", names) == "2");
    CHECK(run_script("let a = [" + repeat("1\n", 5000) + "] a[4999] + a[0]", names) == "2");
    // Nesting made at run time is not held to the limit for source text.
    CHECK(run_script("let a = [] let i = 0 while i < 200000 { a = [a] i += 1 } i", names) == "200000");
}

TEST_CASE("errors are told to the mod system, jumps are not")
{
    const auto names = test_environment(mod_dialect);
    std::string told;
    names->on_error = [&](const std::exception& error) { told = error.what(); };
    // Here break and return are used as meant, and the next script has a break outside a loop;
    // neither may reach on_error.
    run_script("f = function { while true { break } return 1 } f() return 2", names);
    run_script("break", names);
    CHECK(told.empty());
    run_script("f = function { g() } f()", names);
    CHECK(told
        == "Morvast script 1: runtime error in a file at (line 1, column 16) -- variable 'g' is not a function, got 'undefined'");
}

TEST_CASE("calls that fan out without a loop are ended")
{
    test_clock t;
    t.clock->per_reading = 1000;
    // Each level calls the next one twice, so f0 would need 2^40 calls of f40 while never going
    // deeper than 41 functions. Neither a loop check nor the depth limit would stop it, so time
    // must be checked on calls too.
    std::string text = "f40 = function { 1 }\n";
    for (int level = 39; level >= 0; --level)
        text += join_text({"f", level, " = function { f", level + 1, "() + f", level + 1, "() }\n"});
    CHECK(run_script(text + "f0()", test_environment(mod_dialect)) == "process exceeded allowed time of 1000 ms");
    // At 1 ms per reading this bounds how far the run may go on past its limit of one second.
    CHECK(t.clock->time < 6e6);
}

TEST_CASE("memory is charged before it is taken, also across calls")
{
    const auto names = test_environment(mod_dialect);
    const std::size_t before = value_memory_in_use();
    // This index is allowed as a place, unlike 100000000 in the case above, so it is memory that
    // refuses it.
    CHECK(run_script("let a = [] a[16000000] = 1", names) == "process exceeded allowed memory");
    CHECK(run_script("let r = {} r[[1]] = 2", names).find("has no such place") != std::string::npos);
    // The key is joined at run time, so its whole text never stands in the script. Looking it up
    // must not make it a known key.
    CHECK(run_script("let r = {} r[\"never \" + \"a key\"] == undefined", names) == "1");
    CHECK_FALSE(is_known_key("never a key"));
    CHECK(value_memory_in_use() < before + 100000);

    // The test keeps the rings only to open them again.
    const auto rings = make_ref<array>();
    names->expose("Keep", make_function("Keep", [&](arguments given) {
        rings->push(given[0]);
        return value();
    }));
    std::string answer;
    // Each array holds itself, so counting references can't free it and the memory adds up from
    // call to call. By the eighth call the limit must have been reached.
    for (int call = 0; call < 8; ++call)
        answer = run_script("let a = [] a[2000000] = a Keep(a) 1", names);
    CHECK(answer == "process exceeded allowed memory");
    CHECK(run_script("1 + 1", test_environment(screen_dialect)) == "2");
    // Emptying the arrays cuts their references to themselves, so they can be freed.
    for (const value& ring : *rings)
        ring.as_array()->items.clear();
}

TEST_CASE("rings and deep chains can be merged, but are not written as if they were whole")
{
    const auto ring = make_ref<record>(), other = make_ref<record>();
    ring->set("next", ring);
    other->set("next", other);
    other->set("mark", 1);
    // Each record is its own "next", so the merge meets the same pair again one step down and has
    // to stop there.
    deep_merge(*ring, *other);
    CHECK(ring->get("mark") == value(1));
    CHECK_FALSE(json_write_whole(ring, false));
    ring->clear();
    other->clear();

    ref<record> chain = make_ref<record>();
    // Every turn wraps the chain in a new record, ending 200000 deep. Copying and merging must
    // cope with that depth, while writing it whole is refused even without a ring.
    for (int link = 0; link < 200000; ++link)
        chain = ref<record>(new record{{"next", chain}});
    const value copy = deep_copy(chain);
    deep_merge(*chain, *copy.as_record());
    CHECK_FALSE(json_write_whole(chain, false));
}
