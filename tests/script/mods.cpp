/*
 * Pins down the mod dialect, mostly with tables of scripts and the exact text each must give, run
 * by check_cases. The tables go from literals and operators over statements, records and calls to
 * error messages with their places. The later cases use the parts directly: one compiles a single
 * tree twice to show what the two functions share, and the last gives the environment a host with
 * three instances for "with" to visit.
 */
#include "run_script.h"

// Colours put red in the lowest byte and alpha in the highest, so #0000FF80 is 0x80FF0000, or
// 2164195328. "//" drops the fraction towards zero: 7 // 2 is 3 and -7 // 2 is -3, which add up to
// 0. Comparisons allow for rounding, so 0.1 + 0.2 equals 0.3 and is not greater. "+" binds tighter
// than "<<", giving 1 << 3 = 8, and "&" tighter than "==". As a condition 0.5 is false and 0.6 is
// true.
TEST_CASE("mods: values and operators")
{
    // clang-format off
    static constexpr script_case cases[] = {
        {"", "undefined"}, {"42", "42"}, {"42;", "42"}, {"let x = 5", "undefined"}, {"x = 5", "undefined"},
        {"#F00", "255"}, {"#00FF00", "65280"}, {"#0000FF80", "2164195328"}, {"0x_FF", "255"}, {"0x", "0"}, {"0b1010", "10"},
        {"'A'", "65"}, {"'é", "233"},
        {"1_0.5_0 * 2", "21"}, {"infinity", "infinity"}, {"NaN == NaN", "0"},
        {R"("a\\nb")", "a\\\nb"}, {R"("\t\q\"")", "\t\\q\""}, {R"(@"a\n" + "b")", "a\\nb"}, {"\"open", "open"},
        {"1 + 2 * 3 - 4 / 2", "5"}, {"7 // 2 + -7 // 2", "0"}, {"-7 % 3", "-1"}, {"7.5 % 2", "1.50"},
        {"1 // 0", "infinity"}, {"1 % 0 == 1 % 0", "0"}, {"1 << 64", "0"}, {"-1 >> 99", "-1"}, {"5 << -1", "5"},
        {"1 << 2 + 1", "8"}, {"6 & 3 == 2", "1"}, {"5 ^ 1 | 8", "12"}, {"~5", "-6"}, {"~infinity < 0", "1"},
        {"true or false and false", "1"}, {"true xor true", "0"}, {"!0.5", "1"}, {"!0.6", "0"}, {"!\"text\"", "1"},
        {"0.1 + 0.2 == 0.3", "1"}, {"0.1 + 0.2 > 0.3", "0"}, {"0.3 <= 0.1 + 0.2", "1"}, {"infinity <= infinity", "1"},
        {"true == 1", "1"}, {"\"1\" == 1", "0"}, {"\"b\" > \"a\"", "1"}, {"undefined == undefined", "1"},
        {"f = function (x) { x * 3 } 2 |> f |> f", "18"}, {"f = function (x) { x * 3 } f <| 2", "6"},
        {"Min(Seven, 9)", "7"}, {"Min(8 3)", "3"}, {"let Min = 4 Min", "4"},
    };
    // clang-format on
    check_cases(cases, mod_dialect);
}

// Operands are read from left to right: a + (do { a = 10 a }) takes 3 before the block runs and
// gives 13. An assignment has the value undefined, which shows as null inside an array, as in
// [3,null,5]. Functions see the variables of the file but not the locals around them. A line break
// does not end "return", so the assignment on the next line still runs, while a semicolon does end
// it. An "else" arm is taken where it stands, even before a case that would match.
TEST_CASE("mods: statements, blocks and names")
{
    // clang-format off
    static constexpr script_case cases[] = {
        {"let a = 1 let b = 2 a + b", "3"},
        {"let x = 1 let y = do { let x = x + 1 x } [x y]", "[1,2]"},
        {"f = function (a) { function (b) { b } } f(1)\n(5)", "5"},
        {"let r = if false { 1 } else if true { 2 } else { 3 } r", "2"}, {"if false { 1 }", "undefined"},
        {"if true { let x = 1 }", "undefined"},
        {"let i = 0 while i < 5 { i += 1 if i == 3 { break i * 10 } }", "30"},
        {"let i = 0 while i < 5 { i += 1 } ", "undefined"},
        {"let i = 0 let s = 0 while i < 5 { i += 1 if i == 3 { continue } s += i } s", "12"},
        {"let i = 0 while true { i += 1 while true { break } if i > 3 { break } } i", "4"},
        {"while true { break (while true { break (with {} { break }) }) }", "undefined"},
        {"while true { break (while true { break 5 }) }", "5"},
        {"match 2 { case 1 { \"a\" } case 1 + 1 { \"b\" } }", "b"}, {"match 2 { else { \"a\" } case 2 { \"b\" } }", "a"},
        {"match 2 { case 3 { 1 } }", "undefined"},
        {"f = function { return\nx = 1 } f() x", "1"}, {"f = function { return; 5 } f()", "undefined"},
        {"f = function (x) { x } f(6 7)", "6"}, {"f = function (x y) { y } f(6)", "undefined"},
        {"let local = 1 f = function { local } f()", "undefined"},
        {"shared = 1 f = function { shared += 1 } f() f() shared", "3"},
        {"x = 4 self.x", "4"}, {"self.x = 4 x", "4"}, {"`for` = 3 `for`", "3"}, {"let r = {`if`: 3} r.`if`", "3"},
        {"case = 3 case", "3"},
        {"true and (do { x = 1 true }) x", "1"}, {"false and (do { x = 1 true }) x", "undefined"},
        {"let n = 0 fact = function (n) { if n < 2 { 1 } else { n * fact(n - 1) } } fact(10)", "3628800"},
        {"let a = 3 a + (do { a = 10 a })", "13"}, {"let a = 3; [a, (a = 5), a]", "[3,null,5]"},
        {"let a = [1 2] a[do { a = 0 1 }]", "2"},
        {"let x = 5 x = [x x] x", "[5,5]"}, {"let x = 5 x = if x > 2 { x + 1 } else { x } x", "6"},
        {"let x = 7 x = x and x x", "1"}, {"a = b = 3 b", "3"},
        {"1 + (if true { 2 })", "3"}, {"-- only a comment", "undefined"}, {"1 -- one\n+ 2", "3"},
    };
    // clang-format on
    check_cases(cases, mod_dialect);
}

// Writing past the end of an array fills the gap with undefined, shown as null, and an index of
// 1.9 reads place 1. In a[f()] += 1 the index runs once, so n ends at 1. The call decides self:
// r.f() gets r and a[0]() gets a, but the same function taken into a local gets the file's self.
// Leaving a "with" by break or return brings the earlier self back. A function run by "new" still
// writes plain names to the file, so x becomes 2.
TEST_CASE("mods: arrays, records and calls")
{
    // clang-format off
    static constexpr script_case cases[] = {
        {"let a = [1, 2 3,] a[1] = 5 a[4] = 6 a", "[1,5,3,null,6]"}, {"[1 2][5]", "undefined"}, {"[1 2][-1]", "undefined"},
        {"[1 2][1.9]", "2"},
        {"let r = {a: 1, \"b c\": 2 3: 4, [\"d\" + \"e\"]: 5} r", "{\"a\":1,\"b c\":2,\"3\":4,\"de\":5}"},
        {"let x = 2 let r = {x} r", "{\"x\":2}"},
        {"let r = {n: 1, f: function (x) { x + 1 }} r.f(r.n)", "2"}, {"let r = {f: Self} r.f() == r", "1"},
        {"let r = {f: Self} let f = r.f f() == self", "1"},
        {"let a = [Self] a[0]() == a", "1"}, {"let r = {} r.missing", "undefined"},
        {"let r = {a: {b: [1]}} r.a.b[0] += 4 r", "{\"a\":{\"b\":[5]}}"},
        {"n = 0 f = function { n += 1 0 } let a = [1] a[f()] += 1 n", "1"},
        {"let make = function (a b) { self.sum = a + b } let made = new make(1 2) made.sum", "3"}, {"new Self", "{}"},
        {"self.x = 1 let f = function { x = 2 } new f() x", "2"},
        {"let r = {v: 1} with r { self.v = 2 x = self.v } r.v + x", "4"}, {"with {v: 1} { break } self.v", "undefined"},
        {"let f = function (r) { with {v: 8} { with r { return self.v } } } f({v: 9}) == 9 and self.v == undefined", "1"},
        {"with 5 { x = 1 } x", "undefined"}, {"let r = {Get: function (n) { 5 }} r.x", "undefined"},
    };
    // clang-format on
    check_cases(cases, mod_dialect);
}

TEST_CASE("mods: every error says what and where")
{
#define AT(line, column) "in a file at (line " #line ", column " #column ")"
#define MALFORMED "malformed expression, expected: '(', '[' or '{', got "
    // clang-format off
    static constexpr script_case cases[] = {
        {"let 5", AT(1, 5) " when parsing -- expected identifier after 'let' keyword, got token '5' (60)"},
        {"f = function 5", AT(1, 14) " when parsing -- expected opening '(' after 'fun' keyword, got token '5' (60)"},
        {"f = function (5", AT(1, 15) " when parsing -- expected identifier in function arguments, got token '5' (60)"},
        {"f = function (a", AT(1, 16) " when parsing -- expected closing ')' after function arguments, got end of file"},
        {"f = function (a) 1", AT(1, 18) " when parsing -- expected opening '{' at the start of 'function' block, got token '1' (60)"},
        {"do 1", AT(1, 4) " when parsing -- expected opening '{' at the start of 'do' block, got token '1' (60)"},
        {"if a;", AT(1, 5) " when parsing -- expected opening '{' at the start of 'if' block, got line break ';'"},
        {"if a {} else ;", AT(1, 14) " when parsing -- expected opening '{' at the start of 'else' block, got line break ';'"},
        {"while a {", AT(1, 10) " when parsing -- expected closing '}' after 'while' block, got end of file"},
        {"with a {", AT(1, 9) " when parsing -- expected closing '}' after 'with' block, got end of file"},
        {"match a 1", AT(1, 9) " when parsing -- expected opening '{' before 'match' arms, got token '1' (60)"},
        {"match a { 1", AT(1, 11) " when parsing -- expected 'case' keyword before non-default match arm, got token '1' (60)"},
        {"match a { case 1 2", AT(1, 18) " when parsing -- expected opening '{' at the start of 'case' block, got token '2' (60)"},
        {"match a { else {}", AT(1, 18) " when parsing -- expected closing '}' after 'match' arm, got end of file"},
        {"f(1", AT(1, 4) " when parsing -- expected closing ')' after function arguments, got end of file"},
        {"a[1", AT(1, 4) " when parsing -- expected closing ']' after accessor expression, got end of file"},
        {"x.if", AT(1, 3) " when parsing -- expected identifier after '.' operator, got token 'if' (43)"},
        {"(1", AT(1, 3) " when parsing -- expected closing ')' after group expression, got end of file"},
        {"[1", AT(1, 3) " when parsing -- expected closing ']' after array literal, got end of file"},
        {"x = {[1: 2}", AT(1, 8) " when parsing -- expected closing ']' after computed struct key, got token ':' (6)"},
        {"x = {+: 2}", AT(1, 6) " when parsing -- expected identifier or value as struct key, got token '+' (23)"},
        {"x = {1 2}", AT(1, 8) " when parsing -- expected ':' between key and value of struct literal, got token '2' (60)"},
        {"x = {a: 2", AT(1, 10) " when parsing -- expected closing '}' after struct literal, got end of file"},
        {"for", AT(1, 1) " when parsing -- " MALFORMED "token 'for' (46)"},
        {"return", AT(1, 7) " when parsing -- " MALFORMED "end of file"},
        {"!!x", AT(1, 2) " when parsing -- " MALFORMED "token '!' (30)"},
        {"1 + if c { 2 }", AT(1, 5) " when parsing -- " MALFORMED "token 'if' (43)"},
        {"a && b", AT(1, 4) " when parsing -- " MALFORMED "token '&' (34)"},
        {"#12345", AT(1, 1) " when parsing -- " MALFORMED "token '#12345' (64)"},
        {"\xef\xbb\xbfx = 1", AT(1, 1) " when parsing -- " MALFORMED "token '\xef\xbb\xbf' (64)"},
        {"x = 1\r\n\r  é", AT(3, 3) " when parsing -- " MALFORMED "token 'é' (64)"},
        {"if true {\n  let x = 1 let x = 2 }", AT(2, 17) " -- a local variable with the name 'x' is already defined in this scope"},
        {"function (a) { let a = 1 }", AT(1, 20) " -- a local variable with the name 'a' is already defined in this scope"},
        {"\nMin = 1", AT(2, 1) " -- invalid assignment target, cannot assign to built-in function or constant"},
        {"f() = 1", AT(1, 1) " -- invalid assignment target, must be an identifier or accessor expression"},
        {"\n  foo()", "runtime error " AT(2, 3) " -- variable 'foo' is not a function, got 'undefined'"},
        {"Seven()", "runtime error " AT(1, 1) " -- variable 'Seven' is not a function, got '7'"},
        {"let a = true a()", "runtime error " AT(1, 14) " -- value is not a function, got 'bool'"},
        {"self.b()", "runtime error " AT(1, 1) " -- value is not a function, got 'undefined'"},
        {"x = \"short text\" x.y.z", "runtime error " AT(1, 18) " -- variable 'x' is not indexable, got 'short text'"},
        {"x = \"a text of 16 let\" x.y = 1", "runtime error " AT(1, 24) " -- variable 'x' is not indexable, got 'string'"},
        {"x = 5 new x", "runtime error " AT(1, 11) " -- variable 'x' is not constructible, got '5'"},
        {"new Self(1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 16 17)", "runtime error " AT(1, 5) " -- variable 'Self' cannot exceed 16 arguments in 'new' expression, got 'undefined'"},
        {"\"a\" * 2", "runtime error " AT(1, 1) " -- value is not a number, got 'a'"},
    };
    // clang-format on
    check_cases(cases, mod_dialect);
#undef AT
#undef MALFORMED

    const auto environment = test_environment(mod_dialect);
    // After 4094 spaces the line break stands at column 4095, the last that fits in 12 bits. One
    // space more makes it 4096, which is refused.
    CHECK(run_script(std::string(4094, ' ') + "\n1", environment) == "1");
    CHECK(run_script(std::string(4095, ' ') + "\n1", environment)
        == "argument 'column' is too large (4096) it must fit within 12 bits");
    // The end of the text lies one line below the last break, on row 1048576, or 2^20, just too
    // large for 20 bits.
    CHECK(run_script(std::string(1048575, '\n'), environment)
        == "argument 'row' is too large (1048576) it must fit within 20 bits");
    // The script ends at the zero byte, or the brackets behind it would be a syntax error. The
    // length must be given, since a view made from the pointer alone would stop at the zero by
    // itself.
    CHECK(run_script(std::string_view("5\0]]]", 5), environment) == "5");
}

TEST_CASE("mods: each file keeps variables of its own, and names as they were when it was compiled")
{
    const auto names = test_environment(mod_dialect);
    // Every run adds Seven to a variable of the file, which counts as 0 while it is undefined.
    const auto tree = script_parse("count = (if count == undefined { 0 } else { count }) + Seven", mod_dialect);
    const auto first = script_compile(*tree, names), second = script_compile(*tree, names);
    // This comes after both compilations, so neither function may see the 100.
    names->expose("Seven", 100);
    first->call({}, {});
    first->call({}, {});
    second->call({}, {});
    // Two runs give 7 + 7 = 14, and the other function, though made from the same tree and names,
    // has its own count of 7. Had Seven been looked up at run time, these would be 200 and 100.
    CHECK(first->file().variables()->get("count").number() == 14);
    CHECK(second->file().variables()->get("count").number() == 7);

    // Once sealed, the environment takes no new names and throws instead.
    names->seal();
    CHECK_THROWS(names->expose("Later", 1));
}

namespace {

// A host with three instances, numbered 0 to 2, whose fields are kept in one record each. The id
// is used directly as the index into fields, without a range check, so only these three ids may be
// read or written.
struct zoo final : script_host {
    bool get_field(const value& owner, key name, value& result) override
    {
        if (!owner.is_instance())
            return false;
        result = fields[owner.instance().id]->get(name);
        return true;
    }
    bool set_field(const value& owner, key name, const value& content) override
    {
        if (!owner.is_instance())
            return false;
        fields[owner.instance().id]->set(name, content);
        return true;
    }
    // Any asset stands for all three instances, whichever asset it is. Other values come back as a
    // list of just themselves. An instance marked as gone is still listed, so leaving it out is up
    // to whoever asks exists.
    value_list instances(const value& named) override
    {
        if (named.is_asset())
            return {instance_id{0}, instance_id{1}, instance_id{2}};
        return {named};
    }
    bool exists(const value& instance) override { return instance.instance().id != gone; }

    ref<record> fields[3] = {make_ref<record>(), make_ref<record>(), make_ref<record>()};
    // No instance has the id 99, so at first all of them exist. Only one id can be gone at a time.
    std::uint64_t gone = 99;
};

}

TEST_CASE("mods: with visits every instance of a kind that still exists")
{
    // The host must outlive the environment, which keeps a plain pointer to it. Declared first, it
    // is destroyed last.
    zoo animals;
    const auto names = test_environment(mod_dialect);
    names->host = &animals;
    names->expose("animal", asset_id{1, 5});
    // Only marks the id as gone; its record stays, so the test can look at it afterwards.
    names->expose("Destroy", make_function("Destroy", [&](arguments given) -> value {
        animals.gone = static_cast<std::uint64_t>(given[0].number());
        return {};
    }));
    // Instance 0 gets hp 0, raises n to 1 and destroys instance 1. That one was already listed but
    // must be checked again before its turn, so instance 2 comes next, gets hp 1 and leaves n at
    // 2.
    CHECK(run_script("n = 0 with animal { self.hp = n n += 1 if n == 1 { Destroy(1) } } n", names) == "2");
    CHECK(animals.fields[2]->get("hp").number() == 1);
    CHECK(!animals.fields[1]->has("hp"));
    // Brings instance 1 back, so the next script has all three to visit.
    animals.gone = 99;
    // The first visit continues before it stores anything and the second writes place 2, which
    // leaves two gaps before it. The break must end the whole "with"; a third visit would add a
    // fourth element.
    CHECK(
        run_script(
            "let seen = [] n = 0 with animal { n += 1 if n == 1 { continue } seen[n] = Self() == self if n == 2 { break } } seen",
            names)
        == "[null,null,true]");
    // A kind can be visited by "with", but it has no fields of its own to read.
    CHECK(run_script("animal.hp", names)
        == "runtime error in a file at (line 1, column 1) -- variable 'animal' is not indexable, got 'asset'");
}
