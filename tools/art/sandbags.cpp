#include "sandbags.h"

namespace {

constexpr int length = 15, thickness = 5;
constexpr ramp jute = faded(khaki, stone, 0.1), greened = faded(jute, olive, 0.3), bleached = faded(jute, linen, 0.3);

// Its own weight has pressed it flat. `s` is the seam at the end that is sewn up.
constexpr std::string_view sack = R"(
..4555555554...
.455555555554s.
44444444444443s
44444444444433s
.3333333333322.
...22222222....
)";
constexpr std::string_view end_of_sack = R"(
..455..
.455s4.
4444s43
3444s33
.33332.
..222..
)";

}

void sandbags(canvas& c, int left, int right, int courses, int gap)
{
    const int foot = c.height() - 1;
    const auto lay = [&](int course, int y) {
        int number = 0;
        for (int x = left; x + length / 2 <= right; ++number) {
            const bool shows_end = x + length > right || (course % 2 && number == 0);
            const int width = shows_end ? length / 2 : length;
            if (course < courses - 1 || number != gap) {
                const double own = speck(number, course, c.seed());
                const ramp& cloth = own < 0.2 ? greened : own < 0.45 ? bleached : jute;
                const canvas bag = picture({{"012345", cloth}, {"s", cloth[1]}}, shows_end ? end_of_sack : sack);
                c.box(x + 1, y + 1, width - 1, thickness - 1, cloth[1]);
                c.draw(bag, x, y, !shows_end && speck(course, number, c.seed()) < 0.4);
            }
            x += width;
        }
    };
    lay(courses, foot - courses * thickness - 3);  // the row behind, of which one sees the tops
    for (int course = courses - 1; course >= 0; --course)
        lay(course, foot - (course + 1) * thickness);
    for (int x = left; x < right; ++x)  // rain has splashed mud onto them
        for (int up = 0; up < 1 + 4 * hills(x, 0, 5, c.seed()); ++up)
            c.tint(x, foot - up, earth[1], up < 2 ? 0.5 : 0.25);
}
