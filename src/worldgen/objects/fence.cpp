#include "worldgen/objects/fence.h"

#include "world/families.h"
#include "worldgen/objects/decor.h"

void set_wall_building(int column, int row, sprite_id fence, int frame)
{
    constexpr double thrown_over = 15;
    const double x = column * 16, y = row * 16;
    instance& piece = create(wall_building, x, y, -y - 17);
    piece.set_sprite(fence);
    piece.set_frame_speed(0);
    piece.frame = frame;
    create_as<decor>(family::solid, x, y).my_height = thrown_over;
}
