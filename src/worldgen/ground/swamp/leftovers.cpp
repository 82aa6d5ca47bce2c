#include "worldgen/ground/swamp/leftovers.h"

#include "engine/space/masks.h"
#include "world/families.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <vector>

using namespace worldgen;

namespace {

constexpr int kinds = 11, in_water = 5;  // the first kinds also stand in water

// How far each kind's nearest one lies from a place, in views.
class distances_to_kinds {
public:
    explicit distances_to_kinds(point place) : place_(place) { nearest_.fill(std::numeric_limits<double>::infinity()); }

    void add(point other, int kind)
    {
        constexpr point view{480, 270};
        double& nearest = nearest_[std::size_t(kind)];
        nearest = std::min(nearest, std::hypot((other.x - place_.x) / view.x, (other.y - place_.y) / view.y));
    }

    // The kind that was drawn stays if it has no neighbour of its kind.
    int best(int drawn, int among) const
    {
        constexpr double apart = 0.9;
        const auto farthest = std::max_element(nearest_.begin(), nearest_.begin() + among);
        return nearest_[std::size_t(drawn)] > apart ? drawn : int(farthest - nearest_.begin());
    }

private:
    point place_;
    std::array<double, kinds> nearest_;
};

}

void tell_leftovers_apart(const map_generator& map)
{
    static const std::array<sprite_id, 2> pictures{"s_bog_shack_big", "s_bog_shack_small"};
    if (map.area != area_id::swamp)
        return;
    struct leftover {
        point place;
        int kind;
    };
    std::vector<leftover> chosen;
    for (instance& piece : each(family::decor_parent, who::asleep_too)) {
        if (std::ranges::find(pictures, piece.sprite()) == pictures.end() || sprite_info(piece.sprite()).frames != kinds)
            continue;
        const rectangle area = picture_area(piece);
        const point place{(area.left + area.right) / 2, area.bottom};
        const cell left = cell_at({area.left, area.bottom - 1}), right = cell_at({area.right - 1, area.bottom - 1});
        const bool is_wet = map.is_water(left.column, left.row) || map.is_water(right.column, right.row);
        distances_to_kinds near(place);
        for (const leftover& other : chosen)
            near.add(other.place, other.kind);
        const int kind = near.best(int(piece.frame) % kinds, is_wet ? in_water : kinds);
        piece.frame = kind;
        chosen.push_back({place, kind});
    }
}
