/*
 * Feeds damaged scripts, damaged JSON and badly typed operands to the interpreter and checks that
 * they end in an error or a value. The first two cases draw input from generators started with
 * fixed numbers. The third hands operations to check_places, which also demands that runtime
 * errors name the right line.
 */
#include "run_script.h"

#include "core/log.h"
#include "fuzz/json_mutation.h"
#include "fuzz/mutation.h"

namespace {

// Runs the operation on line 3 with operands of every type, first in its file and after a call. Gives how often it was refused.
int check_places(const std::string& operation, const dialect& language)
{
    // Seven operands in pairs, under two prefixes, make 7 * 7 * 2 = 98 scripts for each operation.
    static constexpr const char* operands[] = {"5", "-1", "\"text\"", "true", "[1]", "{x: 1}", "undefined"};
    const auto names = test_environment(language);
    // The dialect is told by its address, so a copy of mod_dialect would get "var".
    const std::string local = &language == &mod_dialect ? "let " : "var ";
    int refused = 0;
    for (const std::string before : {"\n\n", "Self()\n\n"})
        for (const std::string a : operands)
            for (const std::string b : operands) {
                const std::string text = before + local + "a = " + a + " " + local + "b = " + b + " " + operation;
                const std::string gives = run_script(text, names);
                // Operand pairs that work are skipped here; the callers check that at least one
                // was refused.
                if (!gives.starts_with("runtime error"))
                    continue;
                ++refused;
                CHECK_MESSAGE(gives.find("(line 3, ") != std::string::npos, text, " gives ", gives);
            }
    return refused;
}

}

TEST_CASE("broken scripts and JSON end with an error or a value")
{
    set_log_echo(false);
    mutation fuzz(2026);
    for (int i = 0; i < 400; ++i)
        fuzz.run(fuzz.next());
    set_log_echo(true);
    CHECK(fuzz.ended() > 0);
}

TEST_CASE("broken JSON is refused with a place, and what is read survives being written")
{
    random_source random(1);
    for (int input = 0; input < 5000; ++input) {
        const std::string text = broken_json(random);
        REQUIRE_MESSAGE(json_survives(text), text);
    }
}

TEST_CASE("whatever an operation refuses, the error names its line")
{
    // clang-format off
    static constexpr const char* operations[] = {
        "a + b", "a - b", "a * b", "a / b", "a % b", "a & b", "a << b", "a + 1", "a - 1", "a * 2", "a / 2", "a % 2", "-a", "+a",
        "~a", "a < b", "a <= b", "a < 1", "a <= 1", "a > 1", "a >= 1", "{[a]: b}",
        "a.x", "a[b]", "a.x = b", "a[b] = 1", "a.x += b", "a[b] += 1", "a(b)", "a.x(b)", "a[b](1)", "a |> b",
    };
    static constexpr const char* operations_of_mods[] = {"a // b", "new a(b)", "with a { self.x = b() }"};
    // clang-format on
    for (const std::string operation : operations) {
        CAPTURE(operation);
        CHECK(check_places(operation, mod_dialect) > 0);
        CHECK(check_places(operation, screen_dialect) > 0);
    }
    for (const std::string operation : operations_of_mods)
        CHECK(check_places(operation, mod_dialect) > 0);
}
