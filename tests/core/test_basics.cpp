/*
 * Pins down the exact behaviour of the core helpers: random numbers, angles, grids, lookups, text,
 * dates and the log. The cases are independent of one another and need no running game. Many of
 * them sit on an edge, such as an empty list, swapped bounds, a position just outside or a broken
 * byte, because callers rely on a defined answer there.
 */
#include "core/clock.h"
#include "core/find.h"
#include "core/geometry.h"
#include "core/grid.h"
#include "core/log.h"
#include "core/random.h"
#include "core/text.h"

#include <doctest/doctest.h>

#include <map>

TEST_CASE("a seed gives the same numbers on every machine")
{
    random_source random(1234);
    CHECK(random.next() == 0xbb0cf61b2f181cdbu);
    CHECK(random.whole(1, 6) >= 1);

    int counts[6] = {};
    // The bounds may come in either order, and both can be drawn. 60,000 rolls over six values
    // give about 10,000 each.
    for (int i = 0; i < 60'000; ++i)
        ++counts[random.whole(6, 1) - 1];
    for (const int count : counts)
        CHECK(count == doctest::Approx(10'000).epsilon(0.05));
    CHECK(random.chance(100));
    CHECK_FALSE(random.chance(-1));
}

TEST_CASE("every roll draws exactly once")
{
    random_source a(7), b(7);
    a.chance(0);
    a.chance(100);
    a.real(5);
    a.whole(0, 0);
    a.real(3, 3);
    std::vector<int> none, some{1, 2};
    CHECK(a.pick(none) == nullptr);
    CHECK(a.pick(some) != nullptr);
    // Seven calls were made above, but picking from an empty list draws nothing, so the other
    // source has to advance six times.
    for (int i = 0; i < 6; ++i)
        b.next();
    CHECK(a.next() == b.next());
}

TEST_CASE("angles run counter-clockwise with y down")
{
    CHECK(direction({0, 0}, {0, -5}) == doctest::Approx(90));
    CHECK(direction({0, 0}, {-5, 0}) == doctest::Approx(180));
    CHECK(direction({0, 0}, {0, 5}) == doctest::Approx(270));
    CHECK(angle_difference(10, 350) == doctest::Approx(20));
    CHECK(angle_difference(350, 10) == doctest::Approx(-20));
    const point step = step_towards(90, 2);
    CHECK(step.y == doctest::Approx(-2));
    // Halves round away from zero on both sides.
    CHECK(nearest_whole(0.5) == 1);
    CHECK(nearest_whole(-0.5) == -1);
    // An excess this small counts as rounding noise and doesn't push the result up to 4.
    CHECK(round_up(3.0000000001) == 3);
    // A hair below 0 is 0, never 360.
    CHECK(wrap_angle(-1e-20) == 0);
    CHECK(direction({0, 0}, {1, 1e-20}) == 0);
}

TEST_CASE("grids forgive what lies outside")
{
    // Four columns by three rows, filled with 0, and -5 for whatever is read outside.
    grid<int> g(4, 3, 0, -5);
    g.set(9, 9, 5);
    // Clipped to columns 0 and 1 of rows 1 and 2.
    g.fill(-2, 1, 1, 8, 7);
    CHECK(g.get(1, 2) == 7);
    CHECK(g.get(-1, 0) == -5);
    // Fractions are cut off to column 1, row 2. Cells are stored row by row, so that is 2 * 4 + 1
    // = 9.
    CHECK(g.find(1.9, 2.9) == &g.cells()[9]);
    CHECK(g.find(-0.1, 0.0) == nullptr);
    CHECK(g.holds(0, 0, 3, 2, 7));
    CHECK_FALSE(g.holds(2, 0, 9, 9, 7));
    CHECK(g.minimum(0, 1, 1, 2) == 7);
    CHECK(g.minimum(8, 8, 9, 9) == -5);
    CHECK(g.maximum(0, 0, 3, 2) == 7);
    CHECK(g.maximum(8, 8, 9, 9) == -5);
    // -0.5 is outside and isn't cut off to column 0, so the write is ignored.
    g.set(-0.5, 0.0, 9);
    CHECK(g.get(0, 0) == 0);
    CHECK(g.get(1.9, 2.9) == 7);
    CHECK(g.get(-0.5, 1.0) == -5);
    CHECK(grid<int>(-3, 2, 0, -5).get(0, 0) == -5);
    g.clear();
    g.fill_disk(1, 1, 1, 1);
    // A radius of 1 reaches the four direct neighbours but not the diagonals, which are about 1.41
    // away.
    CHECK(g.cells() == std::vector<int>{0, 1, 0, 0, 1, 1, 1, 0, 0, 1, 0, 0});

    grid<bool> wet(4, 3, false, true);
    wet.fill(1, 1, 2, 2, true);
    CHECK((wet.get(1, 1) && wet.get(-1, 0) && !wet.get(0, 0)));
}

TEST_CASE("a lookup gives the thing itself, and never one of a list that is gone after the line")
{
    std::vector<int> numbers{3, 5, 5};
    CHECK(find_in(numbers, 5) == &numbers[1]);
    CHECK(find_in(numbers, 4) == nullptr);
    std::map<int, int> squares{{5, 25}};
    CHECK(find_in(squares, 5) == &squares[5]);
    // A map is searched by its keys, not its values.
    CHECK(find_in(squares, 25) == nullptr);

    const auto takes = [](auto&& list) {
        // Asks whether the call compiles at all. find_in returns a pointer into the list, which
        // would dangle with a temporary one.
        return requires { find_in(std::forward<decltype(list)>(list), 5); };
    };
    CHECK(takes(numbers));
    CHECK_FALSE(takes(std::vector{5}));
    CHECK_FALSE(takes(std::map<int, int>{{5, 25}}));
}

TEST_CASE("a weighted choice follows its weights and never takes one of 0")
{
    struct prize {
        double weight;
        int taken = 0;
    };
    // Negative weights count as 0, so only 1 and 3 take part: of 4000 draws about 1000 and 3000.
    std::vector<prize> prizes{{0}, {1}, {-2}, {3}, {0}};
    random_source dice(7);
    for (int draw = 0; draw < 4000; ++draw)
        ++dice.pick_weighted(prizes, &prize::weight)->taken;
    CHECK(prizes[1].taken + prizes[3].taken == 4000);
    CHECK(prizes[1].taken == doctest::Approx(1000).epsilon(0.1));
    CHECK(dice.pick_weighted(prizes, [](const prize&) { return 0; }) == nullptr);
}

TEST_CASE("text is counted in characters, and broken bytes harm nothing")
{
    CHECK(character_count("żółw") == 4);
    CHECK(substring("żółw", 1, 2) == "ół");
    CHECK(substring("ab", 5, 2) == "");
    // Each byte that isn't valid UTF-8 counts as one character.
    CHECK(character_count("a\xff\xc3") == 3);
    CHECK(upper("straße żółw мир ÿ") == "STRAßE ŻÓŁW МИР Ÿ");
    CHECK(lower("İ ĄĆĘ ЁЖ Ğ") == "i ąćę ёж ğ");
    CHECK(string_make_first_uppercase("élan vital") == "Élan vital");
    CHECK(split("a,,b", ",") == std::vector<std::string>{"a", "", "b"});
    CHECK(parse_number(" -2.50x") == -2.5);
    CHECK(parse_number("-.5") == -0.5);
    // Words that begin like "inf" or "nan" aren't numbers and give the fallback.
    for (const char* none : {"x", "", "-", "information", "-nanny", "x1"})
        CHECK(parse_number(none, 9) == 9);
    CHECK(format_number(1.50, 3) == "1.5");
    // A value that rounds to zero loses its minus sign.
    CHECK(format_number(-0.0001, 2) == "0");
}

TEST_CASE("dates and day numbers")
{
    CHECK(days_of({1899, 12, 30}) == 0);
    // The fraction is the time of day, so noon adds 0.5. Likewise, 1.25 days after 28 February
    // 2024 is 6:00 on the leap day.
    CHECK(days_of({2026, 2, 28, 12}) == 46081.5);
    const auto next = date_of(days_of({2024, 2, 28}) + 1.25);
    CHECK(next.day == 29);
    CHECK(next.hour == 6);
    CHECK(date_of_unix(-1).year == 1969);
}

TEST_CASE("a fatal error is logged, then thrown")
{
    std::string heard;
    set_log_echo(false);
    set_log_listener([&](const std::string& line) { heard = line; });
    // The thrown text ends in a line break and a space that the logged line lacks. Fractions are
    // written with two decimals, whole numbers without.
    CHECK_THROWS_WITH_AS(trace_error("No item ", 5, " of ", 0.5), "No item 5 of 0.50\n ", fatal_error);
    CHECK(heard == "No item 5 of 0.50");
    // The listener holds a reference to the local string, so it has to go before the test returns.
    set_log_listener(nullptr);
    set_log_echo(true);
}
