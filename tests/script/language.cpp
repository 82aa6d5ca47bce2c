/*
 * Parses, compiles and calls a doubly recursive script without the run_script helper; fib(20) must
 * be 6765.
 */
#include <doctest/doctest.h>
#include "script/script.h"
#include <cstdio>
TEST_CASE("hello") {
    auto env = make_ref<script_environment>(mod_dialect);
    auto f = script_compile(*script_parse("fib = function(n) { if n < 2 { return n } fib(n-1) + fib(n-2) } fib(20)", mod_dialect), env);
    CHECK(f->call({}, {}).number() == 6765);
}
