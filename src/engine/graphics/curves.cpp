#include "core/find.h"
#include "core/geometry.h"
#include "core/log.h"
#include "engine/input/input.h"

#include <algorithm>
#include <string_view>
#include <vector>

namespace {

struct curve_point {
    double position, strength;
};
struct curve {
    std::string_view name;
    std::vector<curve_point> points;
};

const curve* find_curve(std::string_view name)
{
    // How strongly a gamepad shakes. The curves are played from 1 to 0: a blow that ebbs away, a short kick, and two soft
    // pulses when a pad is connected.
    // clang-format off
    static const curve curves[] = {
        {"hurt", {{0, 0}, {0.4, 0.25}, {0.8, 0.7}, {1, 1}}},
        {"shoot", {{0, 0}, {1, 0.7}}},
        {"connected", {{0, 0}, {0.5, 0}, {0.65, 0.35}, {0.75, 0}, {0.85, 0}, {1, 0.6}}},
    };
    // clang-format on
    return find_in(curves, name, &curve::name);
}

}

double curve_value(const std::string& name, double position)
{
    const curve* found = find_curve(name);
    if (!found) {
        if (first_time("curve " + name))
            trace("Curve \"", name, "\" is unknown.");
        return 0;
    }
    const std::vector<curve_point>& points = found->points;
    position = std::clamp(position, 0.0, 1.0);
    const auto reaches = [&](const curve_point& p) { return position <= p.position; };
    const auto next = std::find_if(points.begin() + 1, points.end() - 1, reaches);
    const curve_point& last = *(next - 1);
    return map_value(position, last.position, next->position, last.strength, next->strength);
}
