#pragma once
// The scenery that can be entered: which interiors lie behind it, and where each frame of its sprite shows the door.

#include "core/geometry.h"

#include <optional>
#include <span>
#include <string_view>
#include <vector>

namespace worldgen {

constexpr point before_the_door{8, 10};  // from an entrance to where the player comes out

struct building_def {
    int decor_id;
    std::vector<std::string_view> b_list;         // templates; one that is listed twice is twice as likely
    int b_width, b_height;                        // of the interior, in cells
    int b_indoor_light;                           // see grid_light_indoor
    std::vector<std::optional<point>> entrances;  // by frame, from the building's position; none where a frame has no door

    // The interior that takes the list's place once the story has moved on.
    std::string_view later_interior = {};
    bool (*is_later)() = nullptr;

    std::optional<point> entrance(double frame) const;
    std::span<const std::string_view> interiors() const;  // by the present state of the story, which counts only in a raid
};

std::span<const building_def> building_rows();
const building_def* find_building(int decor_id);  // null for scenery that is no building

}
