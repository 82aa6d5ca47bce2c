#include "worldgen/ground/town/container_rows.h"

#include "world/seeds.h"

int container_at(point foot, int frames)
{
    constexpr int calm = 12, paints = 6, related = 2;  // the second half of the calm ones shows a ship's line
    constexpr double apart = 48, rows_apart = 84, view_width = 480, view_height = 270;
    constexpr int shift = 8, line_shift = 3;  // so that stories and signs below each other differ
    const int seed = int(map_seed() % 1000);
    const int column = cell_of(foot.x, apart), row = cell_of(foot.y, rows_apart);
    const int turn = column + 2 * row + seed;
    if (frames <= calm)  // a mod's picture
        return turn % frames;
    if (turn % 3 == 0)
        return calm + (turn / 3 + shift * row) % (frames - calm);
    if (turn % 3 == 1 && turn / 3 % 2 == 0)
        return paints + (turn / 6 + line_shift * row) % paints;
    const int pair = (cell_of(foot.x, view_width) + cell_of(foot.y, view_height) + seed) % (paints / related);
    return pair * related + column % related;
}

int container_stack_at(point foot, int frames)
{
    constexpr double apart = 160, rows_apart = 112;
    return (cell_of(foot.x, apart) + 2 * cell_of(foot.y, rows_apart) + int(map_seed() % 1000)) % frames;
}

int scrap_heap_at(point foot, int frames)
{
    constexpr double apart = 40, rows_apart = 64;
    return (cell_of(foot.x, apart) + 2 * cell_of(foot.y, rows_apart)) % frames;
}

int tank_at(point foot, int frames)
{
    constexpr double apart = 240, rows_apart = 128;  // the refinery's tanks
    const bool has_its_turn = cell_of(foot.x, apart) % 2 == 0 && cell_of(foot.y, rows_apart) % 2 == 0;
    return has_its_turn ? frames - 1 : 0;
}

int hangar_at(point foot, int frames)
{
    constexpr double apart = 160;
    return cell_of(foot.x, apart) % frames;
}
