/*
 * Puts paintings on some panels of level concrete fences. Each cell in view decides for itself,
 * from a random source that its whole stretch shares, so nothing has to be kept between cells.
 */
#include "worldgen/ground/town/painted_walls.h"

#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/fence.h"
#include "worldgen/steps/cells.h"

#include <array>

using namespace worldgen;

void draw_painted_walls(const map_generator& map)
{
    static const sprite_id wall("s_tileset_fence_concrete1"), painting("s_wall_painting");
    constexpr std::array whole_panels{1, 5};  // of a stretch: those cells lie between two posts, and their panel stands whole
    constexpr int panels = int(whole_panels.size());
    constexpr double share_of_stretches = 60, before_the_wall = 17.5;
    const auto is_wall = [&](cell c) { return map.grid_fence.get(c) == wall; };
    const draw_scope scope;
    each_cell(cells_under(visible_area()).grown(1), [&](cell c) {
        if (!is_wall(c))
            return;
        const int along = c.column + c.row;
        random_source looks = looks_of({along / cells_of_a_stretch, c.row});
        const int panel = int(looks.whole(0, panels - 1)),
                  picture = int(looks.whole(0, sprite_info(painting).frames / panels - 1));
        const neighbours joined(c, is_wall);
        // The cells of a stretch all draw the same panel number, so at most one of them matches it
        // and a stretch gets no second painting.
        if (along % cells_of_a_stretch != whole_panels[std::size_t(panel)] || !joined.left || !joined.right || joined.up
            || joined.down || !looks.chance(share_of_stretches))
            return;
        drawing().depth = -c.corner().y - before_the_wall;
        // Frames go picture by picture, one for each panel: picture 2 on panel 1 is frame 2 * 2 +
        // 1 = 5.
        draw_sprite(painting, picture * panels + panel, c.corner());
    });
}
