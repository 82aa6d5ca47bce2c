/*
 * Mirrors a picture at random, shifts it by up to four pixels and picks a frame within its part.
 */
#include "worldgen/ground/land/ragged.h"

using namespace worldgen;

laid_picture ragged(sprite_id picture, cell c, random_source& looks, point shift, const laying& how)
{
    const point flip{either_way(looks), either_way(looks)};
    const point middle = c.middle() + point{double(looks.whole(-4, 4)), double(looks.whole(-4, 4))} + shift;
    const int variants = std::max(1, sprite_info(picture).frames / how.parts), any = int(looks.whole(0, variants - 1));
    // With a fullness of 0.5 and 8 variants this gives 3, 4 or 5; the clamp keeps both ends inside
    // the part.
    const int variant = how.fullness < 0 ? any : std::clamp(int(how.fullness * variants) + any % 3 - 1, 0, variants - 1);
    return {
        picture, double(how.part * variants + variant), middle - flip * (tile_size / 2.0), flip.x, how.tint, how.alpha, flip.y};
}
