// The script engine beside Lua 5.4, which runs the same programs in the same process.

#include "script/script.h"
#include "measure.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <string>

extern "C" {
#include <lauxlib.h>
#include <lualib.h>
}

namespace {

// One task written twice. Either text has to define a function named run that takes nothing and
// returns a number, since compare calls it by that name and checks that both numbers agree.
struct program {
    const char* name;
    const char* ours;
    const char* lua;
};

// clang-format off
constexpr program programs[] = {
    {"calls", R"(
        fib = function (n) { if n < 2 { return n } fib(n - 1) + fib(n - 2) }
        run = function () { fib(27) })",
     R"(
        function fib(n) if n < 2 then return n end return fib(n - 1) + fib(n - 2) end
        function run() return fib(27) end)"},
    {"loops", R"(
        run = function () {
            let sum = 0 let i = 0
            while i < 2000000 { if i % 3 == 0 { sum += i } else { sum -= 1 } i += 1 }
            sum
        })",
     R"(
        function run()
            local sum, i = 0, 0
            while i < 2000000 do if i % 3 == 0 then sum = sum + i else sum = sum - 1 end i = i + 1 end
            return sum
        end)"},
    {"fields", R"(
        run = function () {
            let item = {name: "rifle", weight: 3, wear: 0, owner: {money: 10, level: 1}} let i = 0
            while i < 1000000 {
                item.wear = item.wear + item.weight
                item.owner.money += item.owner.level
                i += 1
            }
            item.wear + item.owner.money
        })",
     R"(
        function run()
            local item, i = {name = "rifle", weight = 3, wear = 0, owner = {money = 10, level = 1}}, 0
            while i < 1000000 do
                item.wear = item.wear + item.weight
                item.owner.money = item.owner.money + item.owner.level
                i = i + 1
            end
            return item.wear + item.owner.money
        end)"},
    {"arrays", R"(
        run = function () {
            let prime = [] let i = 0 let count = 0
            while i <= 300000 { prime[i] = true i += 1 }
            i = 2
            while i <= 300000 {
                if prime[i] {
                    count += 1
                    let j = i + i
                    while j <= 300000 { prime[j] = false j += i }
                }
                i += 1
            }
            count
        })",
     R"(
        function run()
            local prime, i, count = {}, 0, 0
            while i <= 300000 do prime[i] = true i = i + 1 end
            i = 2
            while i <= 300000 do
                if prime[i] then
                    count = count + 1
                    local j = i + i
                    while j <= 300000 do prime[j] = false j = j + i end
                end
                i = i + 1
            end
            return count
        end)"},
    {"texts", R"(
        run = function () {
            let i = 0 let length = 0
            while i < 20000 {
                let line = "" let j = 0
                while j < 20 { line = line + "item " + ", " j += 1 }
                if line == "" { length += 1 }
                i += 1
            }
            length
        })",
     R"(
        function run()
            local i, length = 0, 0
            while i < 20000 do
                local line, j = "", 0
                while j < 20 do line = line .. "item " .. ", " j = j + 1 end
                if line == "" then length = length + 1 end
                i = i + 1
            end
            return length
        end)"},
};
// clang-format on

template <typename Run> double milliseconds_of(Run run)
{
    // The steady clock never goes backwards, so a change of the system's time can't spoil a run.
    const auto start = std::chrono::steady_clock::now();
    run();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// Takes a copy, because nth_element reorders what it works on and compare uses each list twice.
// The list mustn't be empty; of 11 times it returns the sixth in order.
double median(std::vector<double> times)
{
    std::nth_element(times.begin(), times.begin() + times.size() / 2, times.end());
    return times[times.size() / 2];
}

// Each program gets an environment and a Lua state of its own, so nothing that one leaves behind
// can slow or help the next.
void compare(const program& p)
{
    const auto file = script_compile(*script_parse(p.ours, mod_dialect), make_ref<script_environment>(mod_dialect));
    // Running the file's top level is what assigns run. Before this call there is no function to
    // look up.
    file->call({}, {});
    // A reference into the file's variables, so file has to stay alive for as long as run is
    // called.
    function& run = *file->file().variables()->get("run").as_function();

    lua_State* lua = luaL_newstate();
    luaL_openlibs(lua);
    // This both compiles and runs the text, which defines the global functions. On an error it
    // returns true and leaves the message on top of the stack.
    if (luaL_dostring(lua, p.lua))
        std::puts(lua_tostring(lua, -1));

    double our_result = 0, lua_result = 0;
    std::vector<double> ours, peers;
    // The engines take turns within a round, so a slow spell of the machine falls on both. Parsing
    // and compiling are done by now and aren't timed.
    for (int round = 0; round < 11; ++round) {
        ours.push_back(milliseconds_of([&] { our_result = run.call({}, {}).number(); }));
        // Looking up run pushes it, the call replaces it with one result, and the pop takes that
        // away, so the stack is as high after a round as before it.
        peers.push_back(milliseconds_of([&] {
            lua_getglobal(lua, "run");
            lua_pcall(lua, 0, 1, 0);
            lua_result = lua_tonumber(lua, -1);
            lua_pop(lua, 1);
        }));
    }
    lua_close(lua);
    // Guards against comparing programs that do different work. The results are whole numbers
    // small enough for a double to hold exactly, so a plain comparison will do: fields gives
    // 3,000,000 + 1,000,010 = 4,000,010 in both.
    if (our_result != lua_result)
        std::printf("script.%s: the results differ: %g and %g\n", p.name, our_result, lua_result);
    std::printf("script.%s %.2f ms, Lua %.2f ms\n", p.name, median(ours), median(peers));
    // Below 1 we are faster than Lua. It is a ratio of two medians, while print_ratio takes the
    // median of the ratios of single rounds.
    std::printf("script.%s ratio %.2f\n", p.name, median(ours) / median(peers));
}

}

int main()
{
    begin_benchmark();
    for (const program& p : programs)
        compare(p);
}
