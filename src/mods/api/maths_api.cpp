/*
 * Gives scripts arithmetic, geometry and random numbers. The `of_...` templates turn a plain
 * formula into a function that scripts can call: they read the arguments in order, apply the
 * formula and return its result as a value. Functions that take any count of numbers read them
 * through `sorted_numbers` instead. Whatever draws a random number asks `dice()` at that moment,
 * so the same function can use one source in a draw script and another elsewhere.
 */
#include "mods/api/mod_api.h"

#include "core/random.h"
#include "engine/graphics/presentation.h"
#include "mods/api/mod_arguments.h"

#include <numeric>

namespace {

// The formula is a template argument, not a captured object, so each row of the table gets a plain
// function pointer, as `mod_function` demands. Results are not checked: Sqrt(-1) gives NaN and
// Ln(0) gives minus infinity. Arguments after the first are ignored.
template <auto Formula> value of_one(const value&, arguments given) { return Formula(number_argument(given, 0)); }

template <auto Formula> value of_two(const value&, arguments given)
{
    // Read in a statement of its own because C++ doesn't fix the order in which the arguments of a
    // call are evaluated. When both are wrong, the error thus always names the first.
    const double first = number_argument(given, 0);
    return Formula(first, number_argument(given, 1));
}

// Clamp runs through here as min(max(n, low), high), which is defined even when the limits are
// swapped: for 5, 10 and 0 the maximum is 10, and the minimum of 10 and 0 gives 0. `std::clamp`
// must not be called with such limits.
template <auto Formula> value of_three(const value&, arguments given)
{
    // Braces evaluate from left to right, so the first wrong argument is the one reported.
    // `std::apply` then spreads the array over the three parameters.
    return std::apply(Formula, std::array{number_argument(given, 0), number_argument(given, 1), number_argument(given, 2)});
}

// Takes the coordinates as x1, y1, x2, y2. As in `of_two`, the first point is completed before the
// second is read.
template <auto Formula> value of_two_points(const value&, arguments given)
{
    const point first{number_argument(given, 0), number_argument(given, 1)};
    return Formula(first, point{number_argument(given, 2), number_argument(given, 3)});
}

// Returns the arguments in ascending order, NaN last. There has to be at least one.
std::vector<double> sorted_numbers(arguments given)
{
    // Read outside the loop, so that a call without arguments raises an error here. The callers
    // rely on this: they take the front or back, or divide by the count.
    std::vector<double> numbers{number_argument(given, 0)};
    for (std::size_t index = 1; index < given.size(); ++index)
        numbers.push_back(number_argument(given, index));
    // A plain `<` is no valid ordering for `std::ranges::sort` when there are NaNs, because NaN
    // would count as equal to every number. Here NaN counts as greater than all numbers: 3, NaN, 1
    // becomes 1, 3, NaN.
    std::ranges::sort(numbers, [](double a, double b) { return a < b || (std::isnan(b) && !std::isnan(a)); });
    return numbers;
}

// Gives NaN only when all arguments are NaN, since they stand last.
value smallest(const value&, arguments given) { return sorted_numbers(given).front(); }
// A single NaN among the arguments is the result, since it stands last.
value largest(const value&, arguments given) { return sorted_numbers(given).back(); }
// The index is rounded down: of four numbers it is 3 / 2 = 1, the second smallest, and of five it
// is 4 / 2 = 2, the one in the middle.
value median(const value&, arguments given) { return sorted_numbers(given)[(given.size() - 1) / 2]; }

value mean(const value&, arguments given)
{
    // The order doesn't matter for a mean; the call serves to read and check the arguments.
    const std::vector<double> numbers = sorted_numbers(given);
    // The start has to be 0.0. With an integer 0 the sum would be an integer as well and lose its
    // fractions at each step.
    return std::accumulate(numbers.begin(), numbers.end(), 0.0) / static_cast<double>(numbers.size());
}

// Random numbers for a draw script come from another source, because drawing must not change the course of the raid.
random_source& dice() { return picture_is_open() ? cosmetic_random() : game_random(); }

// Draws a whole number between two limits that scripts may give as any number. Fractions are cut
// off towards zero first, so Irandom(2.9) draws from 0 to 2.
double roll_whole(double low, double high)
{
    // Up to 2 to the power of 53 a double holds every whole number exactly, so the result converts
    // back without loss.
    static constexpr double largest_exact = 0x1p53;
    const auto whole = [](double n) {
        // Converting NaN or a number beyond the range of the integer type is undefined in C++. So
        // NaN becomes 0, and the rest is limited before the cast.
        return std::isnan(n) ? 0 : static_cast<std::int64_t>(std::clamp(n, -largest_exact, largest_exact));
    };
    return static_cast<double>(dice().whole(whole(low), whole(high)));
}

value choose(const value&, arguments given)
{
    // `pick` returns a pointer to one of the arguments, or null, which becomes undefined.
    const value* const chosen = dice().pick(given);
    return chosen ? *chosen : value();
}

// Used by the functions that take degrees: Dsin(30) takes the sine of about 0.5236 and gives about
// 0.5.
double radians(double degrees) { return degrees * degrees_to_radians; }
// The inverse of `radians`, applied to results: Darctan2(1, 0) turns about 1.5708 into 90.
double degrees(double radians) { return radians / degrees_to_radians; }

// clang-format off
constexpr mod_function maths_functions[] = {
    {"PointDirection(x1, y1, x2, y2)", "The direction from the first point to the second, 0 to 360.", of_two_points<[](point a, point b) { return direction(a, b); }>},
    {"PointDistance(x1, y1, x2, y2)", "The distance between the two points.", of_two_points<[](point a, point b) { return distance(a, b); }>},
    {"LengthDirX(length, direction)", "The horizontal part of a step of that length in that direction.", of_two<[](double length, double angle) { return step_towards(angle, length).x; }>},
    {"LengthDirY(length, direction)", "The vertical part of the same step.", of_two<[](double length, double angle) { return step_towards(angle, length).y; }>},
    {"DotProduct(x1, y1, x2, y2)", "`x1 * x2 + y1 * y2`.", of_two_points<[](point a, point b) { return a.x * b.x + a.y * b.y; }>},
    {"AngleDifference(a, b)", "`a - b`, brought into -180 to 180.", of_two<angle_difference>},

    {"Min(number, ...)", "The smallest.", smallest},
    {"Max(number, ...)", "The largest.", largest},
    {"Mean(number, ...)", "The arithmetic mean.", mean},
    {"Median(number, ...)", "The middle value; of an even count the smaller of the two in the middle.", median},
    {"Round(number)", "The nearest whole number. Halves go away from zero.", of_one<nearest_whole>},
    {"Floor(number)", "The next whole number down.", of_one<[](double n) { return std::floor(n); }>},
    {"Ceil(number)", "The next whole number up.", of_one<[](double n) { return std::ceil(n); }>},
    {"Frac(number)", "What stands behind the point, with the number's sign.", of_one<[](double n) { return n - std::trunc(n); }>},
    {"Abs(number)", "The number without its sign.", of_one<[](double n) { return std::abs(n); }>},
    {"Sign(number)", "-1, 0 or 1.", of_one<[](double n) { return (n > 0) - (n < 0); }>},
    {"Clamp(value, low, high)", "The value, kept between low and high.", of_three<[](double n, double low, double high) { return std::min(std::max(n, low), high); }>},
    {"Lerp(a, b, amount)", "`a + (b - a) * amount`.", of_three<mix>},
    {"Exp(number)", "e raised to the number.", of_one<[](double n) { return std::exp(n); }>},
    {"Ln(number)", "The natural logarithm.", of_one<[](double n) { return std::log(n); }>},
    {"Power(base, exponent)", "The base raised to the exponent.", of_two<[](double base, double exponent) { return std::pow(base, exponent); }>},
    {"Sqr(number)", "The square.", of_one<[](double n) { return n * n; }>},
    {"Sqrt(number)", "The square root.", of_one<[](double n) { return std::sqrt(n); }>},
    {"Log2(number)", "The logarithm to base 2.", of_one<[](double n) { return std::log2(n); }>},
    {"Log10(number)", "The logarithm to base 10.", of_one<[](double n) { return std::log10(n); }>},
    {"Logn(base, number)", "The logarithm to that base.", of_two<[](double base, double n) { return std::log(n) / std::log(base); }>},

    {"Choose(value, ...)", "One of the values, each as likely as the others.", choose},
    {"Random(n)", "A number from 0 up to, but never, n.", of_one<[](double n) { return dice().real(n); }>},
    {"RandomRange(low, high)", "A number between low and high.", of_two<[](double low, double high) { return dice().real(low, high); }>},
    {"Irandom(n)", "A whole number from 0 to n, both included.", of_one<[](double n) { return roll_whole(0, n); }>},
    {"IrandomRange(low, high)", "A whole number from low to high, both included.", of_two<roll_whole>},

    {"Sin(radians)", "The sine.", of_one<[](double n) { return std::sin(n); }>},
    {"Cos(radians)", "The cosine.", of_one<[](double n) { return std::cos(n); }>},
    {"Tan(radians)", "The tangent.", of_one<[](double n) { return std::tan(n); }>},
    {"Arcsin(number)", "The angle of that sine, in radians.", of_one<[](double n) { return std::asin(n); }>},
    {"Arccos(number)", "The angle of that cosine, in radians.", of_one<[](double n) { return std::acos(n); }>},
    {"Arctan(number)", "The angle of that tangent, in radians.", of_one<[](double n) { return std::atan(n); }>},
    {"Arctan2(y, x)", "The angle of the point seen from the origin, in radians.", of_two<[](double y, double x) { return std::atan2(y, x); }>},
    {"Dsin(degrees)", "The sine.", of_one<[](double n) { return std::sin(radians(n)); }>},
    {"Dcos(degrees)", "The cosine.", of_one<[](double n) { return std::cos(radians(n)); }>},
    {"Dtan(degrees)", "The tangent.", of_one<[](double n) { return std::tan(radians(n)); }>},
    {"Darcsin(number)", "The angle of that sine, in degrees.", of_one<[](double n) { return degrees(std::asin(n)); }>},
    {"Darccos(number)", "The angle of that cosine, in degrees.", of_one<[](double n) { return degrees(std::acos(n)); }>},
    {"Darctan(number)", "The angle of that tangent, in degrees.", of_one<[](double n) { return degrees(std::atan(n)); }>},
    {"Darctan2(y, x)", "The angle of the point seen from the origin, in degrees.", of_two<[](double y, double x) { return degrees(std::atan2(y, x)); }>},
    {"Degtorad(degrees)", "The same angle in radians.", of_one<radians>},
    {"Radtodeg(radians)", "The same angle in degrees.", of_one<degrees>},
};
// clang-format on

}

extern constexpr mod_api_family maths_api{"Mathematics",
    "Directions are degrees, counter-clockwise on the screen, with 0 to the right; y grows downward.", maths_functions};
