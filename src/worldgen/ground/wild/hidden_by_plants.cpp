#include "worldgen/ground/wild/hidden_by_plants.h"

#include "engine/space/collision.h"
#include "environment/hazards/anomalies.h"
#include "world/families.h"

#include <algorithm>

namespace {

// Do rocks, rubble or whatever else stops people lie in a part of the picture of what stands on `foot`?
bool small_obstacle_lies_in(const rectangle& part, point foot)
{
    constexpr double small = 32;  // px: wider things, such as cars, look out
    static hit_list solids;
    hits_in_rectangle({foot.x + part.left, foot.y + part.top, foot.x + part.right, foot.y + part.bottom}, family::solid, solids,
        {.seen = who::asleep_too});
    return std::ranges::any_of(solids,
        [](const hit& one) { return one.object->kind() != family::solid && one.object->bounding_box().width() <= small; });
}

}

bool hides_a_hazard(point foot)
{
    constexpr double middle_of_crown = 32, reach = 34;
    return anomaly_hazard_near_point(foot - point{0, middle_of_crown}, reach);
}

bool hides_an_obstacle(point foot, const rectangle& crown)
{
    constexpr double large = 700, most_of_large = 0.42, most_of_small = 0.34, most_of_foot = 0.55;  // large: px², as a car
    const rectangle covered{foot.x + crown.left, foot.y + crown.top, foot.x + crown.right, foot.y + crown.bottom};
    static hit_list solids;
    hits_in_rectangle(covered, family::solid, solids, {.seen = who::asleep_too});
    return std::ranges::any_of(solids, [&](const hit& one) {
        const rectangle box = one.object->bounding_box();
        const double wide = std::min(box.right, covered.right) - std::max(box.left, covered.left),
                     high = std::min(box.bottom, covered.bottom) - std::max(box.top, covered.top);
        const double area = box.width() * box.height();
        const bool lies_on_foot = covered.bottom > box.bottom - box.height() / 4;
        return one.object->kind() != family::solid
            && (wide * high > (area < large ? most_of_small : most_of_large) * area
                || (lies_on_foot && wide > most_of_foot * box.width()));
    });
}

// Would a clump of high grass hide fire, gas, rocks or rubble?
bool high_grass_hides(point foot)
{
    constexpr rectangle clump{-18, -16, 18, 0};
    return hides_a_hazard(foot) || small_obstacle_lies_in(clump, foot);
}
