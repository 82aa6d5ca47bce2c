#include "sandbags.h"

namespace {

constexpr int length = 11, thickness = 5;
constexpr ramp jute = faded(khaki, stone, 0.3), canvas_cloth = faded(olive, khaki, 0.5), faded_jute = faded(khaki, linen, 0.16);

// Its own weight has pressed it flat. One end is sewn up, and the seam has left a fold.
void sack(canvas& c, int x, int y, int width, int height, bool sewn_right)
{
    const double own = speck(x, y, c.seed());
    const ramp& cloth = own < 0.2 ? canvas_cloth : own < 0.45 ? faded_jute : jute;
    const int seam = sewn_right ? x + width - 3 : x + 2;
    c.each(x, y, width, height, [&](int i, int j) {
        const int to_end = std::min(i - x, x + width - 1 - i), up = j - y, down = y + height - 1 - j;
        if (to_end == 0 && (up == 0 || down == 0))
            return cloth[1];
        const int step = up == 0 ? 5 : down == 0 ? 2 : down == 1 ? 3 : 4;
        const bool fold = i == seam && down > 0;
        return cloth[step - fold - (i == x + width - 1)];
    });
}

}

void sandbags(canvas& c, int left, int right, int courses, int gap)
{
    const int foot = c.height() - 1;
    const auto lay = [&](int course, int y, int height) {
        int number = 0;
        for (int x = left - course % 2 * length / 2; x < right; x += length, ++number) {
            const int from = std::max(x, left), to = std::min(x + length - 1, right);
            if (to - from < 3 || (course >= courses - 1 && number == gap))
                continue;
            const int slip = int(speck(number, course, c.seed()) * 2);
            c.box(from - (from > left), y + 1, to - from + 1, height, jute[1]);
            sack(c, from, y - (course == courses - 1 ? slip : 0), to - from, height, (number + course) % 2);
        }
    };
    lay(courses, foot - courses * thickness - 2, 4);  // the row behind, of which one sees the tops
    for (int course = 0; course < courses; ++course)
        lay(course, foot - (course + 1) * thickness, thickness);
}
