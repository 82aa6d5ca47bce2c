/*
 * Picks the picture for a cell of fence from its neighbours, and builds the cell from two
 * instances, one to be seen and one to block.
 */
#include "worldgen/objects/fence.h"

#include "world/families.h"
#include "worldgen/objects/decor.h"

std::optional<int> frame_of_fence(area_id area, worldgen::cell place, const worldgen::neighbours& joined)
{
    constexpr int links_by_pattern[16] = {0, 14, 11, 3, 16, 8, 2, 5, 17, 7, 1, 4, 9, 10, 15, 13};  // see fences.cpp in tools/art
    const int links = links_by_pattern[joined.pattern()];
    if (!links)
        return {};
    constexpr int all_links = 18, stretch = cells_of_a_stretch;
    const bool is_withered = area == area_id::power_plant;  // the second half of the pictures
    // Pattern 15 has links 13. At column 5, row 6 the stretch is at 11 % 8 = 3, so the frame is 13
    // + 3 * 18 = 67, or 13 + 11 * 18 = 211 when withered.
    return links + ((place.column + place.row) % stretch + is_withered * stretch) * all_links;
}

void set_wall_building(worldgen::cell place, sprite_id fence, int frame)
{
    constexpr double thrown_over = 15;
    const point corner = place.corner();
    instance& piece = create(wall_building, corner, -corner.y - 17);
    piece.set_sprite(fence);
    piece.set_frame_speed(0);
    piece.frame = frame;
    create_as<decor>(family::solid, corner).my_height = thrown_over;
}
