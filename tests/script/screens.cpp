/*
 * Checks the screen dialect of the script language: operators, calls and accessors first, then
 * error texts with their places, then build blocks, callbacks and jumps that cross a call. Plain
 * cases go through run_script. Where elements matter, a fixture exposes a Box that makes a record,
 * hangs it under the current self and becomes self in its place, until the closer that it returned
 * pops it again. The statements of a block therefore write their fields into the element that is
 * open at that moment.
 */
#include "run_script.h"

#include "core/log.h"

// Several cases pin down precedence. `or` and `and` rank equally and go from left to right, so
// true or true and false is (true or true) and false, which gives 0. Comparison binds tighter than
// bit operators and shifts: 1 << 2 == 2 is 1 << (2 == 2), which gives 2. A colon calls a function
// as if it were a field: :f = 6 passes 6, and :f += 6 first calls f without a value, gets 2, then
// calls it with 8.
TEST_CASE("screens: what differs from mods")
{
    // clang-format off
    static constexpr script_case cases[] = {
        {"", "undefined"}, {"var x = 1 // comment\nx", "1"}, {"7 div 2", "3"}, {"-7 mod 3", "-1"}, {"7 % 4", "3"},
        {"1_000", "1000"}, {"2.", "2"},
        {"'A", "65"}, {"@\"a\\n\"", "a\\n"}, {"\"a\\\\nb\"", "a\\\nb"},
        {"true or true and false", "0"}, {"true || false && false", "0"}, {"not false", "1"}, {"1 | 2 == 2", "1"},
        {"2 & 3 == 3", "0"}, {"1 << 2 == 2", "2"},
        {"var f = fn(a b) { a - b } f(5 3)", "2"}, {"var f = func { 4 } f()", "4"}, {"var x = 1 ... x", "1"},
        {"var a = {x: 1, `build`: 2} a.`build`", "2"}, {"var let = 5 let", "5"},
        {"var x = 1 do { x = 2 } x", "2"}, {"var a = [] a[0] = 1 do { a[1] = a[0] } a[2] = 3 a", "[1,1,3]"},
        {"var f = fn(v) { 5 } :f", "5"}, {"var f = fn(v) { v } :f = 6", "6"},
        {"var f = fn(v) { if v == undefined { 2 } else { v } } :f += 6", "8"},
        {"var r = {Get: fn(n) { n + \"?\" }} r.width + r[\"x\"]", "width?x?"},
        {"var seen = [] var r = {seen: seen, Set: Note} r.width = 5 seen", "[\"width\",5]"},
        {"var r = {f: Self, Get: fn(n) { 1 }} r.f() == r", "1"},
    };
    // clang-format on
    const auto note = make_function("Note", [](const value& self, arguments given) -> value {
        // Self is the record r of the case, whose field `seen` is the same array as the script's
        // variable, so the script can read which name and value Set was given.
        self.as_record()->get("seen").as_array()->items.assign(given.begin(), given.end());
        return "noted";
    });
    // The loop of check_cases is written out here because Note has to be exposed in each new
    // environment.
    for (const script_case& c : cases) {
        CAPTURE(std::string(c.text));
        const auto names = test_environment(screen_dialect);
        names->expose("Note", note);
        CHECK(run_script(c.text, names) == c.gives);
    }
}

TEST_CASE("screens: operators that run together are one unknown token")
{
    // Each pair is a script and the token that its error must name. The lexer takes the longest
    // run of operator characters, so x=-1 without a space holds the token =- and not an assignment
    // of -1.
    static constexpr const char* tokens[][2] = {{"var x=-1", "=-"}, {"1 ==-1", "==-"}, {"var r = {a:-1}", ":-"}, {"1;;2", ";;"},
        {"1 /// 2", "///"}, {"1 //- 2", "//-"}, {"1 -- 2", "--"}, {"0.5 =@\"a\"", "=@"}};
    for (const auto& [text, token] : tokens) {
        CAPTURE(std::string(text));
        CHECK(run_script(text, test_environment(screen_dialect)).find("got token '" + std::string(token) + "' (64)")
            != std::string::npos);
    }
    // A comma doesn't join the minus after it, so a negative argument needs no space.
    CHECK(run_script("Min(5,-1)", test_environment(screen_dialect)) == "-1");
    for (const char* reserved : {"for", "new", "params", "loop", "constructor"})
        CHECK(run_script(reserved, test_environment(screen_dialect))
                  .find("malformed expression, expected: '(', '[' or '{', got token")
            != std::string::npos);
    // Columns count from 1 and point just past the word at fault: Min ends in column 3, so the
    // error gives column 4.
    CHECK(run_script("var x = 1\nMin = 1", test_environment(screen_dialect))
        == "in a file at (line 2, column 4) -- invalid assignment target, cannot assign to built-in function or constant");
    // `function` is no reserved word here. An unknown name is assigned as a field of self, and
    // outside an element self is undefined, hence this message about self.
    CHECK(run_script("function = 1", test_environment(screen_dialect))
        == "runtime error in a file at (line 1, column 13) -- variable 'self' is not indexable, got 'undefined'");
    CHECK(run_script("var f = fn() {} f(:5)", test_environment(screen_dialect))
        == "runtime error in a file at (line 1, column 21) -- variable '5' is not a function, got '5'");
}

namespace {

// Elements as the framework builds them: opened by a box type, the file's self until they are closed.
struct screen_test {
    ref<script_environment> names = test_environment(screen_dialect);
    std::vector<std::string> log;
    bool executing = true;

    screen_test()
    {
        set_log_echo(false);
        set_log_listener([this](const std::string& line) { log.push_back(line); });
        names->expose("Box", make_function("Box", [this](arguments) -> value {
            auto element = make_ref<record>();
            element->set("children", make_ref<array>());
            // Without a running script there is no self to hang the element under, and nothing to
            // push.
            if (running_script() && executing) {
                if (const value parent = running_script()->self(); parent.is_record())
                    parent["children"].as_array()->push(element);
                running_script()->push_self(element);
            }
            // The closer holds the element itself, marks it as closed and returns it, which makes
            // the element the value of the whole build block.
            return make_function("Close", [this, element](arguments) -> value {
                if (running_script() && executing)
                    running_script()->pop_self();
                element->set("closed", true);
                return element;
            });
        }));
    }
    ~screen_test()
    {
        // The listener and the functions of Box hold `this`, so files and listener are let go
        // while the members still exist.
        names->forget_files();
        set_log_listener({});
        set_log_echo(true);
    }

    ref<script_function> compile(const char* text) { return script_compile(*script_parse(text, screen_dialect), names, "a"); }
};

}

// Each inner block is left early in another way: by return, an error, break, and a continue that
// comes out of a called function. The name after the jump must not be set, yet the element must be
// closed and the root must go on.
TEST_CASE("screens: build blocks open elements, and close them whatever happens inside")
{
    screen_test t;
    const value root = t.compile(R"(
        build Box {
            name = "root"
            width = Seven
            build Box { name = "returns" return 5 name = "never" }
            build Box { name = "fails" Seven() name = "never" }
            while true { build Box { name = "breaks" break } break }
            var f = fn { continue }
            build Box { name = "calls" f() name = "never" }
            var i = 0
            while i < 2 { i += 1 f() }
            after = width + 1
        })")
                           ->call({}, {});
    // `width` is read after the inner blocks. It gives 7 + 1 = 8 only if self is the root again by
    // then.
    CHECK(root["after"].number() == 8);
    REQUIRE(root["children"].size() == 4);
    for (int i = 0; i < 4; ++i) {
        const char* const names[] = {"returns", "fails", "breaks", "calls"};
        CHECK(root["children"].at(i)["name"].text() == names[i]);
        CHECK(root["children"].at(i)["closed"].truthy());
    }
    // An error inside a block is logged and ends that block alone; it doesn't reach the caller of
    // the file.
    CHECK(t.log.size() == 4);
    CHECK(t.log[1]
        == "a: Morvast script 1: runtime error in a file at (line 6, column 45) -- variable 'Seven' is not a function, got '7'");
    CHECK(run_script("build Seven {}", t.names).find("variable 'Seven' is not a function, got '7'") != std::string::npos);
    // No element is open, so Self returns undefined and there is no closer to call. That must not
    // be reported as a call of undefined.
    CHECK(run_script("build Self {}", t.names).find("is not a function, got 'undefined'") == std::string::npos);
}

TEST_CASE("screens: a callback runs for its element and leaves the file where it was")
{
    screen_test t;
    ref<record> other = make_ref<record>();
    value callback;
    t.names->expose("Keep", make_function("Keep", [&](arguments given) { return callback = given[0]; }));
    // Fire runs the kept callback for `other` while the Box of the file is still open. The name
    // and the child that follow in the script must go to the Box again.
    t.names->expose(
        "Fire", make_function("Fire", [&](arguments) { return script_call_for(*callback.as_function(), other, {}); }));
    const auto file = t.compile(
        "build Box { Keep(fn { fired = true inner = self if fail { Seven() } }) Fire() name = \"mine\" build Box { name = \"child\" } }");
    const value root = file->call({}, {});
    CHECK(other->get("fired").truthy());
    CHECK(other->get("inner") == value(other));
    CHECK(!other->has("name"));
    CHECK(root["name"].text() == "mine");
    CHECK(root["children"].size() == 1);

    const value before = file->file().self();
    // The first run skipped Seven() because `fail` was not set. Now the same callback throws, and
    // self and the running script must be restored on that way out too.
    other->set("fail", true);
    CHECK_THROWS_AS(script_call_for(*callback.as_function(), other, {}), script_error);
    CHECK(file->file().self() == before);
    CHECK(running_script() == nullptr);
    // The callback stored self in `inner`, so `other` refers to itself; clearing it undoes that
    // circle.
    other->clear();
}

// In the first case f(3) breaks the loop of its caller with 3 * 2, and 6 becomes the value of the
// while. In the second, the continue at i = 3 skips n += 1 once in five rounds, which leaves 4.
TEST_CASE("screens: break and continue reach the loop around the call")
{
    // clang-format off
    static constexpr script_case cases[] = {
        {"var f = fn(i) { if i == 3 { break i * 2 } } var i = 0 var r = while true { i += 1 f(i) } r", "6"},
        {"var f = fn(i) { if i == 3 { continue } } var i = 0 var n = 0 while i < 5 { i += 1 f(i) n += 1 } n", "4"},
        {"var f = fn { break } f()", "runtime error in a file at (line 1, column 19) -- 'break' outside a running loop"},
    };
    // clang-format on
    check_cases(cases, screen_dialect);
}
